// The page on which a taxi driver reads what his shift brought: while its save is written, and after.
import type { DaySummarySnapshot } from '../../taxi/screens/day-summary'
import { projectSummary } from '../../taxi/screens/project-summary'
import type { TaxiDaySummary } from '../../taxi/settlement'
import type { Mount } from '../../ui/kit/mount'
import { newDemo } from '../frame/demo'
import type { Game } from '../game'

/**
 * The receipt outlives its save: last stays set after the transaction closes, so the page can be
 * drawn anew from it.
 */
export interface Summary {
  /** the receipt of the last settled shift */
  readonly last: TaxiDaySummary | null
  /**
   * While the page is already shown this just redraws it; the switch of screens happens on
   * arrival.
   */
  show(summary: TaxiDaySummary): void
  /** shows the receipt whose save is open */
  showTransaction(): void
  /** Draws it anew, if it is to be seen. */
  refresh(): void
}

/** @param mount called at the first receipt */
export function createSummary(
  game: Game,
  mount: (act: (action: string) => void) => Mount<DaySummarySnapshot>,
  scrollToTop: () => void,
): Summary {
  let view: Mount<DaySummarySnapshot> | undefined
  let last: TaxiDaySummary | null = null

  // The settlement whose save is still open. Any other open transaction gives null, so the page
  // then reads as settled.
  const openChange = () => {
    const { open } = game.transactions
    return open?.scope === 'taxi' && open.kind === 'settle' ? open : null
  }

  /** What went well enough to ask for something. */
  function moments({ lv, beat, fam }: TaxiDaySummary): string[] {
    // The keys are the names handed on: a rise from t 3 to 4 with beat false and fam.done true
    // gives ['level', 'family'].
    const held = { level: lv.to.t > lv.from.t, beat, family: fam.done }
    return Object.entries(held).flatMap(([moment, on]) => (on ? [moment] : []))
  }

  // While the settlement is open, the family is read from its candidate, because data does not
  // hold the result yet. Follow, advert trial and city king stay null until then.
  function project(summary: TaxiDaySummary): DaySummarySnapshot {
    const { adBuffs, cityKing, data, share } = game
    const pending = openChange()
    const { day, daily, dailyN, rankKey } = summary
    return projectSummary(summary, {
      family: (pending?.candidate ?? data).career.fam,
      pending: pending && { label: pending.label, busy: pending.busy, error: pending.error },
      canNote: share?.possible ?? false,
      realNote: share?.real ?? false,
      shareBusy: share?.inFlight ?? false,
      follow: (!pending && share?.receiptFollow(`taxi:${day}`, moments(summary))) || null,
      adTrial: (!pending && adBuffs.trial()) || null,
      cityKing: (!pending && cityKing?.line('taxi', `taxi:${rankKey}`, !!daily && !!dailyN)) || null,
    })
  }

  function leave(to: () => void): void {
    view?.hide()
    to()
  }

  // These run when no transaction is open; act checks that before it looks here.
  const acts: Record<string, (summary: TaxiDaySummary) => unknown> = {
    garage: () => leave(game.home.render),
    'adtrial-open': () => leave(() => game.adBuffs.act('adtrial-open')),
    'adtrial-hide': () => game.adBuffs.act('adtrial-hide'),
    cityking: ({ dailyN }) => game.cityKing?.open('taxi', !!dailyN),
    note: summary => game.share?.postDay(summary),
    follow: () => game.share?.follow(),
  }

  // An open transaction of whatever scope narrows the choice to retry and save-help. An action
  // without an entry does nothing.
  function act(action: string): void {
    const { saveHelp, sound, transactions } = game
    if (game.mode !== 'summary' || !last) return
    sound.unlock()
    if (!transactions.open) acts[action]?.(last)
    else if (action === 'retry') void transactions.retry()
    else if (action === 'save-help') saveHelp.open()
  }

  function draw(summary: TaxiDaySummary): void {
    last = summary
    view ??= mount(act)
    view.show(project(summary))
  }

  // The old mode must be read before it is overwritten, or no call would count as an arrival. A
  // later call stops after the drawing, so it neither scrolls the reader back to the top nor
  // clears toasts.
  function show(summary: TaxiDaySummary): void {
    const { cockpit, data, home, mapSheet, roadbook, orderSettings, pausePanel, screens } = game
    const arriving = game.mode !== 'summary'
    game.mode = 'summary'
    draw(summary)
    if (!arriving) return
    for (const sheet of [mapSheet, roadbook, orderSettings]) if (sheet?.isOpen()) sheet.close()
    cockpit.clearToasts()
    home.hide()
    game.family.hide?.()
    pausePanel.hide()
    screens.showOnly('summary')
    scrollToTop()
    cockpit.drawCabin()
    // A demo that already drives is kept.
    game.demo ??= newDemo(data.career)
  }

  return {
    get last() {
      return last
    },
    show,
    // The cast rests on openChange having checked scope and kind.
    showTransaction() {
      const change = openChange()
      if (change) show(change.receipt as TaxiDaySummary)
    },
    // Goes through draw, not show, so it can never bring the page up from another mode.
    refresh() {
      if (game.mode === 'summary' && last) draw(last)
    },
  }
}

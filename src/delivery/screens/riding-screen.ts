// Keeps the page as the shift is: the riding view, where its pieces lie, the pause and the keyboard.
import { isRecord } from '../../core/checks'
import type { Game } from '../../shell/game'
import { deviceInsets } from '../../ui/cockpit/layout'
import { pagePointY } from '../../ui/kit/gestures/rotation'
import { listenerScope } from '../../ui/kit/listeners'
import { mountSettings } from '../../ui/settings/mount'
import { KEYS } from '../drive/shift/frame'
import { hudModel } from '../drive/shift/models/hud-model'
import { receiptModel } from '../drive/shift/models/receipt-model'
import type { RiderShift } from '../drive/shift/shift'
import type { Screen } from '../drive/shift/stage'
import type { Movable } from './fingers/arranging'
import { mountDeliveryRide } from './mount'
import type { RiderPicture } from './picture'
import { type LayoutRow, type ScreenFacts, validRow } from './places/box'
import { type Arrangement, type Places, placesOf } from './places/places'
import type { ReceiptView } from './receipt'
import type { HudSnapshot } from './riding-hud'
import { settingsModel } from './settings-model'

export interface RidingScreen extends Screen {
  destroy(): void
}

const KEY_CODES = Object.values(KEYS).flat()

/**
 * Null until the shift has a receipt. The trial is held back while a write is open, and without a
 * share in the game both share flags are false.
 */
function receiptView({ adBuffs, data, share }: Game, { receipt, saving, shareNote }: RiderShift): ReceiptView | null {
  if (!receipt) return null
  return {
    ...receiptModel(receipt, data.career.fam),
    canShare: !!share?.possible,
    shareBusy: !!share?.inFlight,
    shareNote,
    adTrial: saving ? null : adBuffs.trial(),
  }
}

/**
 * Fingers and resizing change state here or in the shift; paint then reads all of it afresh and
 * redraws only what differs from last time, so calling it again with nothing changed redraws
 * nothing.
 */
export function createRidingScreen(
  game: Game,
  host: HTMLElement,
  shift: RiderShift,
  picture: RiderPicture,
): RidingScreen {
  // Serves only until the first resize, which openVisit calls right after building the screen.
  let size = { W: 390, H: 844, safeTop: 0, backZone: false }
  /** What a finger holds, or has let go of and is being saved. */
  let draft: { what: Movable; row: LayoutRow; isSaving: boolean } | null = null
  /** For this visit only. */
  const icons = new Map<string, LayoutRow>()
  // The JSON of what was last shown. JSON text is never empty, so the first question about each
  // entry answers yes.
  const last = { places: '', hud: '', settings: '' }
  let places: Places
  let offerShown: string | null = null

  function arrangement(low = false): Arrangement {
    const groups = shift.savedLayout('ctrlLayouts')
    const { left, right } = isRecord(groups) ? groups : { left: null, right: null }
    // The draft is spread last and so wins over the saved row of the same name: the piece under
    // the finger moves before anything is written.
    return {
      left: validRow(left),
      right: validRow(right),
      phone: validRow(shift.savedLayout('phoneLayouts')),
      icon: icons.get(shift.phoneKey()) ?? null,
      collapsed: shift.phone.collapsed,
      low,
      ...(draft && { [draft.what]: draft.row }),
    }
  }

  /** Whether it is other than when this was last asked. */
  function hasChanged(what: keyof typeof last, record: unknown): boolean {
    const before = last[what]
    // Asking also remembers, so ask only once per paint about each entry; a second question would
    // answer no.
    last[what] = JSON.stringify(record)
    return last[what] !== before
  }

  function snapshot(): HudSnapshot {
    // A dropped row stays as the draft until the write is over, so the piece doesn't depend on the
    // saved row while the save still runs.
    if (draft?.isSaving && !shift.saving) draft = null
    const screen: ScreenFacts = { ...size, rightHand: shift.prefs.hand === 'right' }
    const model = hudModel(shift)
    const moved = arrangement(model.phone.low)
    // Boxes are worked out only when the screen or the arrangement differs. The first call passes
    // here, which is why places is set before it is returned.
    if (hasChanged('places', [screen, moved])) {
      places = placesOf(screen, moved)
      picture.keepAside(places.aside)
    }
    return { model, places, receipt: receiptView(game, shift) }
  }

  function keep(what: Movable, row: LayoutRow): void {
    // Both groups live in one record, so the row of the one that stayed put is written along with
    // the moved one.
    const { left, right } = arrangement()
    if (what === 'icon') icons.set(shift.phoneKey(), row)
    else if (what === 'phone') shift.saveLayout('phoneLayouts', row)
    else shift.saveLayout('ctrlLayouts', { ...(left && { left }), ...(right && { right }), [what]: row })
  }

  const view = mountDeliveryRide(host, snapshot(), {
    allowed: () => shift.inputAllowed(),
    slideAllowed: () => shift.slideAllowed(),
    basis: picture.heading,
    onLook: picture.turn,
    onInput(input) {
      shift.input = input
    },
    onAction: act,
    onAdjust(what, row, done) {
      draft = row && { what, row, isSaving: false }
      if (draft && done) {
        const dropped = draft
        if (!shift.saving) keep(what, dropped.row)
        // Marked only after keep: snapshot drops a marked draft when no write is open, so a paint
        // before the write had begun would lose it. An icon starts no write; the paint below drops
        // its draft and takes the row from icons.
        dropped.isSaving = true
      }
      paint()
    },
  })
  picture.showMap(view.elements.minimap, () => offerShown)
  const settings = mountSettings(view.elements.settings, {
    onAction: act,
    pointY: pagePointY,
    onVolume: change => shift.paused && game.settings.setVolume(change, settings),
  })

  function act(action: string): void {
    game.sound.unlock()
    shift.action(action)
  }

  function paint(): void {
    if (shift.disposed) return
    const now = snapshot()
    const { card } = now.model.phone
    offerShown = card?.kind === 'offer' ? card.id : null
    // last.places stands for the boxes here. The snapshot above has just renewed it, so a moved
    // box alone is enough to redraw.
    if (hasChanged('hud', [now.model, now.receipt, last.places])) view.update(now)
    const isOpen = now.model.paused && !shift.pick
    // False while the settings are closed, and compared like any model, so opening, a changed row
    // and closing each pass the check below once.
    const pause = isOpen && settingsModel(shift, game.saves.statusWithCloud(), game.adBuffs.settingsRow())
    if (!hasChanged('settings', pause)) return
    if (pause) settings.show(pause)
    else settings.hide()
  }

  const { listen, dispose } = listenerScope()
  listen(window, 'keydown', event => {
    const isTyping = (event.target as Element).matches?.('input, textarea')
    if (!KEY_CODES.includes(event.code) || isTyping || !shift.inputAllowed()) return
    event.preventDefault()
    shift.keys.add(event.code)
  })
  // Not tied to inputAllowed: a key pressed before input was barred must still come up, or it
  // would count as held afterwards.
  listen(window, 'keyup', event => shift.keys.delete(event.code))
  // The receipt has no pause behind it.
  const pause = () => shift.receipt || shift.pause()
  listen(window, 'blur', pause)
  listen(window, 'pagehide', pause)
  listen(document, 'visibilitychange', () => document.hidden && pause())
  const stopWatching = game.saves.watch(paint)

  return {
    paint,
    release: view.release,
    forgetPhonePlace: () => icons.delete(shift.phoneKey()),
    resize() {
      shift.release()
      const { rotation } = game.cockpit.turnApp(shift.land)
      const [W, H] = rotation ? [innerHeight, innerWidth] : [innerWidth, innerHeight]
      // In a turned app the width runs along the window's height: a window of 390 by 844 gives W
      // 844 and H 390. Its top then lies along a side of the device, so no top inset is kept.
      size = { W, H, safeTop: rotation ? 0 : deviceInsets(1).t, backZone: rotation === 1 }
      picture.resize(W, H)
      paint()
    },
    destroy() {
      // What can call paint or pause is cut off first, so that nothing reaches the views once they
      // are taken down.
      stopWatching()
      dispose()
      settings.destroy()
      view.destroy()
    },
  }
}

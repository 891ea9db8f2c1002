// The blessings of a shift, wherever the player meets them: an App, a sheet over the pause, a badge beside the clock and
// an invitation on receipts. Without rewarded adverts there is nothing of all this.

import type { Shift } from '../../career/record'
import type { RewardedAds } from '../../channels/rewarded-ad'
import type { Game } from '../../shell/game'
import { activeKinds, type BuffId, KINDS, kindsFor, resumeShift, startShift } from '../../social/ad-buffs'
import type { GarageSheet } from '../home/models/garage-model'
import { splitAction } from '../kit/actions'
import type { AdTrial } from '../kit/receipt/ad-trial'
import type { SettingsRow } from '../settings/models/settings-model'
import { createClaims } from './claims'
import {
  type BuffBadgeModel,
  type BuffSheetModel,
  buffNames,
  buffStatus,
  projectBadge,
  projectBuffs,
  TRIAL,
} from './models/buffs'
import { adCareer, blessedShift, isPaused, totalsNow } from './moment'
import type { AdBuffSheetView } from './views'

export interface AdBuffs {
  /** rewarded adverts can be played */
  readonly available: boolean
  /** an advert covers the page, and nobody sees the game */
  readonly covering: boolean
  /** Answers of everything that shows blessings: ids that begin with "adbuff" or "adtrial". */
  act(action: string): void
  /** The blessings that wait begin to count for a shift. One that goes on is saved with them. */
  apply(shift: Shift, resumed: boolean): void
  /** The live save was written, and with it what an earlier save had failed to keep. */
  saveRecovered(): void
  /** Asks again whether there are adverts, now and then, until there are. */
  probe(): void
  /** the page of the App on the home screen */
  appSheet(refresh: boolean): GarageSheet | null
  /** the row in the pause of a drive */
  settingsRow(): SettingsRow | null
  /** the invitation on receipts */
  trial(): AdTrial | null
  /** the badge of the running shift */
  badge(): BuffBadgeModel | null
  /** Every frame: shows the badge, and tells once what blesses the shift. */
  tick(dt: number): void
}

export interface AdvertSurroundings {
  ads: RewardedAds
  /** made at its first opening */
  mountSheet(act: (action: string) => void): AdBuffSheetView
  showBadge(model: BuffBadgeModel | null, act: (action: string) => void): void
}

/** Questions whether there are adverts, and ms between two of them. */
const PROBES = { most: 5, apart: 30_000 }
/** s between two looks at the badge */
const LOOK = 0.2

const FAREWELL = '广告之神记下了你的心意'
const RETURN = '广告之神回来了，收车单上又能接受试炼'
const HIDE = '已严肃支持，不要再显示'

export function createAdBuffs(game: Game, { ads, mountSheet, showBadge }: AdvertSurroundings): AdBuffs {
  let available = false
  const probes = { busy: false, made: 0, at: Number.NEGATIVE_INFINITY }
  let note = ''
  let sheet: AdBuffSheetView | null = null
  let shownBadge = ''
  let untilLook = 0
  const claims = createClaims(game, ads, { refresh, say })

  const listOpen = (): boolean => game.mode === 'garage' && !game.delivery?.open && game.home.openApp() === 'adbuff'
  const sheetOpen = (): boolean => !!sheet?.shown()

  const list = (paused: boolean): BuffSheetModel =>
    projectBuffs({
      career: game.data.career,
      careerId: adCareer(game),
      shift: blessedShift(game),
      paused,
      locked: !!game.transactions.open,
      claim: claims.open,
      // What was said last is old as soon as the next advert begins.
      note: claims.open ? '' : note,
      fresh: claims.fresh(),
    })

  const badge = (): BuffBadgeModel | null =>
    available ? projectBadge(game.data.career, adCareer(game), blessedShift(game)) : null

  /** Everything that shows blessings is drawn again. */
  function refresh(): void {
    if (listOpen()) game.home.render()
    if (sheetOpen()) sheet!.update(list(true))
    if (game.delivery?.open) game.delivery.paint()
    else if (isPaused(game)) game.pausePanel.refresh()
  }

  function say(text: string, tone: 'good' | 'info'): void {
    note = text
    if (sheetOpen() || listOpen()) return
    if (!game.delivery?.open) game.cockpit.toast(text, tone)
    else if (tone === 'good') game.delivery.flash(text)
    else game.delivery.notice(text)
  }

  function openSheet(): void {
    if (!available || !isPaused(game)) return
    sheet ??= mountSheet(action => isPaused(game) && act(action))
    note = ''
    sheet.update(list(true))
  }

  function closeSheet(): void {
    if (!sheetOpen() || claims.open?.phase === 'saving') return
    sheet!.hide()
    note = ''
    refresh()
  }

  /** The badge stops the drive first. */
  function pressBadge(): void {
    const { delivery, mode, pausing, sim, transactions } = game
    if (transactions.open) return
    if (!isPaused(game)) {
      if (delivery?.open) delivery.pause()
      else if (mode === 'drive' && sim) pausing.pause()
    }
    openSheet()
  }

  function openList(): void {
    const { career } = game.data
    if (available && !career.adBuffSeen) {
      career.adBuffSeen = true
      void game.saves.save()
    }
    if (!claims.open) note = ''
    game.home.showApp(available ? 'adbuff' : null)
  }

  /** @param hidden the player wants no more invitations on his receipts */
  function hideTrial(hidden: boolean): void {
    const { career } = game.data
    if (hidden === !!career.adTrialOff) return
    if (hidden) career.adTrialOff = true
    else delete career.adTrialOff
    void game.saves.save()
    if (hidden) say(FAREWELL, 'info')
    else game.cockpit.toast(RETURN, 'info')
    refresh()
  }

  const acts: Record<string, () => void> = {
    'adbuff-open': openSheet,
    'adbuff-hud': pressBadge,
    'adbuff-close': closeSheet,
    'adbuff-retry': claims.retry,
    'adtrial-open': openList,
    'adtrial-hide': () => hideTrial(true),
    'adtrial-show': () => hideTrial(false),
  }

  function act(action: string): void {
    const [, kind] = splitAction(action)
    if (acts[action]) acts[action]()
    else if (available && Object.hasOwn(KINDS, kind)) void claims.watch(kind as BuffId)
  }

  function probe(): void {
    const now = game.clock.now()
    if (available || probes.busy || probes.made >= PROBES.most || now - probes.at < PROBES.apart) return
    Object.assign(probes, { busy: true, made: probes.made + 1, at: now })
    const answer = (supported: boolean): void => {
      probes.busy = false
      available = supported === true
      if (!available) return
      if (game.mode === 'garage' && game.saves.loaded && !game.delivery?.open) game.home.render()
      else refresh()
    }
    // A host may throw before it has made a promise.
    new Promise<boolean>(resolve => resolve(ads.isSupported())).then(answer, () => answer(false))
  }

  /** What blesses the shift, the first time that anybody asks. */
  function announce(): void {
    const shift = blessedShift(game)
    const active = activeKinds(shift)
    if (!shift?.adBuff || shift.adBuff.told || active.length === 0) return
    shift.adBuff.told = true
    const text = `本班加护：${buffNames(active)}`
    if (game.delivery?.open) game.delivery.flash(text)
    else game.cockpit.toast(text, 'good')
  }

  return {
    get available() {
      return available
    },
    get covering() {
      return claims.playing && (listOpen() || (sheetOpen() && isPaused(game)))
    },
    act,
    probe,
    badge,
    saveRecovered: claims.saved,

    appSheet(refresh) {
      if (!available) return null
      const content = list(false)
      const { title, sub, icon, actions } = content
      return { id: 'adbuff', refresh, title, sub, icon, content, actions: ['app-close', ...actions] }
    },

    apply(shift, resumed) {
      const { career } = game.data
      if (shift.kind === 'trip') return
      if (!resumed) startShift(career, shift, adCareer(game))
      else if (career.adBuff && resumeShift(career, shift, adCareer(game), totalsNow(game)).length > 0) {
        shift.adBuff!.told = false
        void game.saves.save()
      }
    },

    settingsRow() {
      probe()
      if (!available) return null
      const active = activeKinds(blessedShift(game))
      const sub = active.length > 0 ? `本班有${buffNames(active)}护身` : '看广告求一份加护'
      return { id: 'adbuff', label: '广告加护', sub, action: 'adbuff-open', value: '查看' }
    },

    trial() {
      const { career } = game.data
      const careerId = adCareer(game)
      const open = kindsFor(careerId).some(id => buffStatus(career, null, careerId, id).ok)
      return available && !career.adTrialOff && open ? { ...TRIAL, hide: HIDE } : null
    },

    tick(dt) {
      // The sheet belongs to a pause, and goes with it.
      if (sheetOpen() && !isPaused(game)) sheet!.hide()
      untilLook -= dt
      const isAtWork = game.mode === 'drive' || game.delivery?.open
      // The rider's screen is made anew for each visit.
      if (!isAtWork) shownBadge = ''
      if (untilLook > 0 || !available || !isAtWork) return
      untilLook = LOOK
      const model = badge()
      const key = JSON.stringify(model)
      if (key !== shownBadge) showBadge(model, act)
      shownBadge = key
      if (!isPaused(game)) announce()
    },
  }
}

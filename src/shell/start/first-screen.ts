// What the player sees first: a run that has still to be settled, the home of his career, or on the first visit the
// choice of screen and wheel side.
import { type CareerId, homeCareer, isBusInstalled, isOver, resolveStartup } from '../../career/careers'
import type { Save } from '../../career/record'
import { insideHost } from '../../channels/host'
import { taxiMapOn } from '../../taxi/shift'
import { newDemo } from '../frame/demo'
import type { Game } from '../game'
import type { Page } from '../page'
import { inspect, saveRules } from '../save/rules'

export type PickAction = 'land' | 'port' | 'wl' | 'wr' | 'go'

export interface PickSnapshot {
  portraitOnly: boolean
  /** the orientation is asked, too */
  orient: boolean
  land: boolean
  /** the wheel is on the left */
  left: boolean
  actions: readonly PickAction[]
}

export interface PickView {
  show(snapshot: PickSnapshot): void
  hide(): void
}

export interface SceneOptions {
  career: CareerId
  busProfile?: string
}

export interface FirstScreen {
  /** the first-run choice is on the screen */
  readonly picking: boolean
  /** shows the screen that is due */
  start(): void
  leavePick(): void
  /** what the player chose on his first visit */
  pickAct(action: string): void
  /** builds the home career's 3D scene early, once the home screen has been drawn */
  prepareScene(): void
  sceneOptions(career: CareerId): SceneOptions
}

function mapComesNext({ career, shift }: Save): boolean {
  if (shift) return 'taxiMap' in shift || shift.kind === 'trip' || shift.service === 'freight'
  return homeCareer(career) === 'taxi' && taxiMapOn(career)
}

/** ms between two looks whether the splash has gone */
const SPLASH = 200
const TURN_PHONE = '把手机横过来（顶部朝左）'

export function createFirstScreen(game: Game, page: Page, view: PickView, portraitOnly: boolean): FirstScreen {
  let picking = false
  let pick = { orient: true, land: true, left: true }
  let queued = false
  let triedEntries = false

  function showPick(): void {
    const actions: PickAction[] = pick.orient ? ['land', 'port', 'wl', 'wr', 'go'] : ['wl', 'wr', 'go']
    view.show({ portraitOnly, ...pick, actions })
  }

  function startPick(): void {
    const { land, orientSet, wheelL, wheelSet } = game.data.career
    picking = true
    pick = {
      orient: !portraitOnly && !orientSet,
      land: !portraitOnly && land !== false,
      left: !wheelSet || wheelL !== false,
    }
    showPick()
    game.home.hide()
    game.demo ??= newDemo(game.data.career)
  }

  function leavePick(): void {
    picking = false
    view.hide()
  }

  function acceptPick(): void {
    Object.assign(game.data.career, { land: pick.land, orientSet: true, wheelL: pick.left, wheelSet: true })
    leavePick()
    void game.saves.save()
    game.cockpit.layAsChosen()
    game.home.render()
    if (pick.land && page.upright()) game.cockpit.toast(TURN_PHONE, 'info')
    openOnRequest()
  }

  /** A finished run is settled, and a receipt that nobody has seen is shown, before anything else. */
  function showFinished(service: 'freight' | 'bus'): boolean {
    const { shift, career } = game.data
    const screens = game[service]
    if (!screens || !inspect(service, game.data).ok) return false
    if (shift?.service === service) {
      if (isOver(shift)) screens.settle(true)
      return isOver(shift)
    }
    const receipt = career[service]?.lastReceipt
    if (shift || picking || !career.orientSet || receipt?.acknowledged !== false) return false
    screens.renderReceipt(receipt)
    return true
  }

  /** Entries for tests, once for a page: straight to the rider's screen, or into a test drive of the road trip. */
  function openOnRequest(): void {
    if (triedEntries || !page.switchedOn('debug') || !game.saves.loaded || insideHost(game.channel)) return
    triedEntries = true
    const enter = (part: string, open: () => unknown) => game.mainParts.prepare(part, open) && open()
    if (page.switchedOn('delivery-sample')) enter('delivery', () => game.delivery?.openScreen())
    else if (page.switchedOn('trip')) enter('trip', () => game.trip?.startTrial())
  }

  function start(): void {
    const { data, home, saves, transactions } = game
    if (transactions.recoverFreight(start)) return
    if (saves.loaded && (showFinished('freight') || showFinished('bus'))) return
    const { career } = data
    career.homeApp = resolveStartup(data, {
      bus: isBusInstalled(career),
      freight: saveRules.freight.access(career).unlocked,
      delivery: saveRules.delivery.access(career).unlocked,
    })
    if (!career.orientSet || !career.wheelSet) {
      startPick()
      return
    }
    if (picking) leavePick()
    home.render()
    openOnRequest()
    if (saves.loaded && !transactions.open && saveRules.trip.recoverable(data)) game.trip?.offerRecovery()
  }

  const sceneOptions = (career: CareerId): SceneOptions =>
    career === 'bus' ? { career, busProfile: game.bus?.sceneryProfile() ?? 'community' } : { career }

  /** It takes a moment, and the first screen comes before it. */
  function setUpMap(): void {
    if (game.boot.covered()) game.clock.after(SPLASH, setUpMap)
    else void game.mapPackage.load()
  }

  function prepareNow(): void {
    queued = false
    const home = homeCareer(game.data.career)
    if (!game.saves.loaded || game.delivery?.open || home === 'delivery' || page.hidden()) return
    // The entry into the drive prepares again, and tells the player when that fails.
    game.renderer.prepare(sceneOptions(home)).catch(() => {})
  }

  return {
    get picking() {
      return picking
    },
    start,
    leavePick,
    sceneOptions,

    pickAct(action) {
      if (game.transactions.open || !picking) return
      game.sound.unlock()
      if (action === 'land' || action === 'port') pick.land = action === 'land' && !portraitOnly
      else if (action === 'wl' || action === 'wr') pick.left = action === 'wl'
      else if (action === 'go') return acceptPick()
      else return
      showPick()
    },

    prepareScene() {
      if (!game.saves.loaded || queued || game.boot.pending()) return
      // Who asks for it only at his press waits for it.
      if (mapComesNext(game.data)) {
        game.mapPackage.fetch()
        setUpMap()
      }
      queued = true
      page.nextFrame(() => page.nextFrame(prepareNow))
    },
  }
}

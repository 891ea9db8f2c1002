import { soundOff } from '../../cabin/drive-sound'
import type { Save } from '../../career/record'
import type { Game } from '../../shell/game'
import type { BuffTotals } from '../../social/ad-buffs'
import type { DeliveryFacts } from '../../ui/home/models/delivery-home'
import { navOf } from '../drive/routes/graph'
import { adTotals, pendingFamilyNetMinor } from '../money/close'
import { lifetime } from '../profile'
import { carried, isShift, runOf } from '../shift'
import { access } from '../shop/install'
import { world } from '../world'
import { photoOfSave } from './picture'
import { openVisit, type Visit } from './visit'

/** What the rest of the game asks of the rider. */
export interface DeliveryScreen {
  /** goes on with the saved shift */
  resume(): void
  /** what the home screen shows of it */
  home(): DeliveryFacts
  /** the rider has meals with him */
  carrying(): boolean
  /** what the running shift would bring home now */
  pendingFamilyNetMinor(): number
  /** He is at home: works out the district's streets in a moment, so that his next shift need not wait for them. */
  warmUp(): void
  /** True when it is open afterwards. */
  openScreen(): boolean
  /** opens the rider's screen, and there the end of the shift */
  finish(agreed: boolean): void
  /** the rider's screen is open */
  readonly open: boolean
  readonly paused: boolean
  /** yuan on which blessings count, so far */
  adTotals(save: Save): BuffTotals
  /** darkness of its street, 0 to 1 */
  readonly night: number
  /** lets `dt` seconds pass, and draws */
  frame(dt: number): void
  pause(): void
  /** writes the ride's checkpoint into a save */
  snapshot(save: Save): void
  releaseInput(): void
  /** the window has a new size */
  resize(): void
  paint(): void
  /** leaves a ride whose record was put back to an earlier state */
  leaveLostRide(): void
  /** that is under way: nothing is drawn until the next turn */
  readonly leaving: boolean
  /** a line for the rider: a warning, or on his receipt */
  notice(text: string): void
  /** good news on his phone */
  flash(text: string): void
  /** A street photo of rider and bike, 720 × 340, for cards that are shared. Throws when it can't be drawn. */
  posterShot(): HTMLCanvasElement
}

const SCREEN = 'delivery-sample'
/** ms */
const WARM_UP = 1500

export function createDelivery(game: Game): DeliveryScreen {
  let visit: Visit | null = null
  let leaving = false
  let isWarm = false

  function show(it: Visit | null): void {
    visit = it
    Object.assign(globalThis.VQ ?? {}, { deliveryPreview: it?.shift ?? null })
  }

  /** The page is laid out for the other careers again. */
  function leave(target?: 'adbuff'): void {
    visit?.destroy()
    show(null)
    game.mode = 'garage'
    game.adBuffs.tick(0)
    game.screens.show(SCREEN, false)
    game.loop.restartClock()
    game.cockpit.applyOrient()
    game.firstScreen.start()
    if (target && game.mode === 'garage') game.adBuffs.act('adtrial-open')
  }

  function mayOpen(): boolean {
    const { cockpit, data, home, saves, transactions } = game
    if (leaving || !saves.loaded || transactions.open || !saves.healDelivery().ok) return false
    if (data.shift) {
      if (!isShift(data.shift)) cockpit.toast('先完成当前职业的班次，再进入外卖', 'info')
      return isShift(data.shift)
    }
    if (!access(data.career).unlocked) home.act('career:delivery')
    return access(data.career).unlocked
  }

  function openScreen(): boolean {
    const { cockpit } = game
    game.preparation.cancel()
    if (visit || !mayOpen()) return !!visit
    cockpit.clearInput(true)
    cockpit.stopKingFx()
    soundOff(game.sound)
    game.sim = null
    game.mode = SCREEN
    game.home.hide()
    game.home.introduce('delivery')
    game.screens.showOnly(SCREEN)
    try {
      show(openVisit(game, document.getElementById(SCREEN)!, leave))
    } catch (error) {
      console.error('[delivery]', error)
      leave()
      cockpit.toast('外卖暂时打不开，已回到首页', 'bad')
    }
    return !!visit
  }

  async function closeFromHome({ shift }: Visit, confirmed: boolean): Promise<void> {
    shift.pause()
    const isClosed = await shift.closeShift({ confirmed, home: true })
    if (isClosed || visit?.shift !== shift || game.transactions.open) return
    // He rides on after all. Blessings that waited begin only now: a shift that ends would have used them up.
    if (game.data.shift) game.adBuffs.apply(game.data.shift, true)
  }

  return {
    resume() {
      if (!openScreen()) return
      game.adBuffs.apply(game.data.shift!, true)
      visit!.shift.action('resume')
    },
    home() {
      const { career } = game.data
      return {
        profile: career.delivery,
        lifetime: lifetime(career.delivery),
        active: runOf(game.data),
        access: access(career),
      }
    },
    carrying: () => carried(game.data).length > 0,
    pendingFamilyNetMinor: () => pendingFamilyNetMinor(game.data),
    warmUp() {
      if (isWarm) return
      isWarm = true
      game.clock.after(WARM_UP, () => {
        // A drive that has begun meanwhile must not stall for it.
        if (game.mode !== 'drive') navOf(world().map)
      })
    },
    adTotals,
    openScreen,
    finish(agreed) {
      if (!openScreen()) return
      void closeFromHome(visit!, agreed)
    },

    get open() {
      return !!visit
    },
    get leaving() {
      return leaving
    },
    get paused() {
      return !!visit?.shift.paused
    },
    get night() {
      return visit?.picture.night ?? 0
    },
    frame(dt) {
      visit?.shift.frame(dt)
      game.adBuffs.tick(dt)
    },
    pause: () => visit?.shift.pause(),
    snapshot: save => visit?.shift.snapshot(save),
    releaseInput: () => visit?.shift.release(),
    resize: () => visit?.shift.stage.screen.resize(),
    paint: () => visit?.shift.paint(),
    notice: text => visit?.shift.notice(text),
    flash: text => visit?.shift.flash(text),
    posterShot: () => visit?.picture.photo() ?? photoOfSave(game),

    // In the middle of a save, maybe of a frame: what these still use must stay until they are through.
    leaveLostRide() {
      const lost = visit
      if (!lost) return
      lost.shift.disposed = leaving = true
      show(null)
      game.clock.after(0, () => {
        leaving = false
        lost.destroy()
        if (game.mode === SCREEN) leave()
      })
    },
  }
}

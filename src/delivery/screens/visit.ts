// One visit to the rider's screen: a shift, with the game as its stage.
import type { Game } from '../../shell/game'
import { withListenerScope } from '../../ui/kit/listeners'
import { confirm } from '../../ui/kit/modals/confirm'
import { RiderShift } from '../drive/shift/shift'
import type { PageAction, Stage } from '../drive/shift/stage'
import { createPicture, type RiderPicture } from './picture'
import { createRidingScreen, type RidingScreen } from './riding-screen'

export interface Visit {
  shift: RiderShift
  picture: RiderPicture
  /** Leaves nothing behind, whatever fails on the way. */
  destroy(): void
}

/** Throws when it can't be built, and then has left nothing behind either. */
export function openVisit(game: Game, host: HTMLElement, leave: Stage['leave']): Visit {
  // Both stay undefined when building fails before them, which destroy allows for.
  let picture: RiderPicture | undefined
  let screen: RidingScreen | undefined
  const reducedMotion = matchMedia('(prefers-reduced-motion: reduce)')
  const pageActions: Record<PageAction, () => unknown> = {
    retry: () => game.transactions.retry(),
    'save-help': () => game.saveHelp.open(),
    'sound-reset': () => game.settings.apply('sound-reset'),
    'adbuff-open': () => game.adBuffs.act('adbuff-open'),
    'adtrial-hide': () => game.adBuffs.act('adtrial-hide'),
  }
  const stage: Stage = {
    // The shift gets its stage before the picture and the screen exist, so both are looked up at
    // each use. Until their create functions have returned they read as undefined, whatever the
    // type says.
    get picture() {
      return picture!
    },
    get screen() {
      return screen!
    },
    chance: Math.random,
    portraitOnly: game.channel.runtime.capabilities.portraitOnly === true,
    hidden: () => document.hidden,
    reducedMotion: () => reducedMotion.matches,
    data: () => game.data,
    save: () => game.saves.saveIfPossible(),
    transaction: () => game.transactions.open,
    transact: (...change) => game.transactions.begin('delivery', ...change),
    play: name => game.sound.play(name),
    motor: (speed, active) => game.sound.deliveryRide(speed, active),
    soundSwitched: () => game.sound.setOn(game.data.career.sound),
    tell: text => game.cockpit.toast(text, 'bad'),
    confirm,
    act: action => pageActions[action](),
    share: receipt => game.share?.postReceipt('delivery', receipt),
    leave,
  }
  const shift = new RiderShift(stage, game.data.career.land)

  function destroy(): void {
    // Set before anything is taken down: paint returns at once on a disposed shift, so a late call
    // can't draw into a view that is going.
    shift.disposed = true
    // The motor stops first, then the screen goes, then the picture it was given. Each step has
    // its own try, so a failure is logged and the rest still run. The destroy methods are called
    // detached from their objects, so they must not rely on this.
    for (const end of [() => stage.motor(0, false), screen?.destroy, picture?.destroy]) {
      try {
        end?.()
      } catch (error) {
        console.error('[delivery]', error)
      }
    }
    host.replaceChildren()
  }

  try {
    withListenerScope(() => {
      picture = createPicture(game, shift)
      screen = createRidingScreen(game, host, shift, picture)
      // Puts the window's real size in place of the starting one and paints with it.
      screen.resize()
    })
  } catch (error) {
    destroy()
    throw error
  }
  return { shift, picture: picture!, destroy }
}

// What the player is told while he drives.
import type { Windscreen } from '../../../cabin/glass'
import type { Game } from '../../../shell/game'
import type { Tone } from '../../../sim/events'
import { cockpitLayout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'

export interface Notices {
  toast(text: string, tone?: Tone): void
  clearToasts(): void
  /** What it said is no longer so. */
  withdrawToast(text: string): void
  /** a passenger's speech bubble */
  say(text: string, who?: string, tone?: string): void
  /** an enforcement camera */
  flashCamera(): void
  /** @param near 0 to 1, and s until the thunder is heard */
  thunder(near: number, delay: number): void
}

export function createNotices(game: Game, view: DrivingView, glass: Windscreen): Notices {
  /** The people of this family have names. */
  const worded = (text: string): string => game.family.fx(text)

  return {
    toast: (text, tone) => view.toast(worded(text), tone, cockpitLayout.tstMax),
    clearToasts: view.clearToasts,
    withdrawToast: view.withdrawToast,
    say: (text, who, tone) => view.say(worded(text), who, tone),
    flashCamera() {
      view.flash()
      game.sound.play('flash')
    },
    thunder(near, delay) {
      if (game.mode !== 'drive' || game.paused) return
      glass.bolt(near)
      game.sound.thunder(near, delay)
    },
  }
}

// What the player sees and hears when the top mode begins, pays and ends. Taxi drivers can switch pictures and sounds off.
import { activeCareer } from '../../../career/careers'
import { clamp } from '../../../core/math'
import type { Game } from '../../../shell/game'
import { cockpitLayout } from '../layout-record'
import type { DrivingView } from '../overlay/overlay'
import type { MoneyRain } from './money-rain'

export interface KingEffects {
  kingFxEnabled(): boolean
  /** coins and notes in the air */
  flyingMoney(): number
  showKing(on: boolean): void
  /** The top mode begins, with its bonus. */
  kingBurst(yuan: number): void
  /** It pays again. */
  trickle(): void
  /** Coins fly into the phone. */
  coinBurst(yuan: number, king?: boolean): void
  /** Every frame, in a drive or not. */
  updateEffects(dt: number): void
  /** The player switched the pictures on or off. */
  kingFxSwitched(): void
  /** The name of a city on the way into it; once, until the drive ends or the next city comes. */
  titleCity(name: string): void
  /** A drive begins or is left. */
  stopKingFx(): void
}

/** Pieces of the fountain, and when they come, ms: weak phones stall when all come in one frame. */
const WAVES = [
  { after: 0, pieces: 15 },
  { after: 70, pieces: 15 },
  { after: 140, pieces: 15 },
  { after: 350, pieces: 18 },
  { after: 750, pieces: 12 },
]
const RAIN = 3
/** ms: the first coin starts, and each one after it; it lands so much later */
const COINS = { start: 30, apart: 55, flight: 870 }

/**
 * @param phoneShown there is a phone to fly to
 * @param chance for the eye only
 */
export function createKingEffects(
  game: Game,
  view: DrivingView,
  money: MoneyRain,
  phoneShown: () => boolean,
  chance: () => number,
): KingEffects {
  /** Counts bursts and changes of the switch: waves of an earlier one stay away. */
  let burst = 0
  let titled = ''

  /** The switches are those of the taxi. */
  function ownSwitches(): boolean {
    const career = game.mode === 'drive' ? activeCareer(game.data) : 'taxi'
    return career !== 'bus' && career !== 'freight'
  }
  const enabled = (): boolean => !ownSwitches() || game.data.career.kingFx !== false
  const ring = (sound: string): void => {
    if (!ownSwitches() || game.data.career.kingSfx !== 'mute') game.sound.play(sound)
  }

  function throwWaves(): void {
    const mine = ++burst
    const { sim } = game
    const still = () => mine === burst && game.mode === 'drive' && game.sim === sim && enabled()
    for (const { after, pieces } of WAVES) {
      if (!after) money.pour(pieces, true)
      else game.clock.after(after, () => still() && money.pour(pieces, true))
    }
  }

  function coinBurst(yuan: number, king = false): void {
    if (!(yuan > 0) || game.mode !== 'drive' || !phoneShown()) return
    const { W, H, ph } = cockpitLayout
    const count = clamp(Math.round(3 + yuan / 8), 3, 12)
    for (let i = 0; i < count; i++) {
      const [x, y] = [W / 2 + (chance() - 0.5) * 80, 0.42 * H + (chance() - 0.5) * 50]
      const [dx, dy] = [ph.x + ph.vw / 2 - x, ph.y + ph.vh / 2 - y].map(Math.round)
      const start = COINS.start + COINS.apart * i
      view.coin(x, y, `translate(${dx}px,${dy}px) scale(.5)`, start, start + COINS.flight, king)
    }
  }

  return {
    kingFxEnabled: enabled,
    flyingMoney: () => money.count(),
    showKing: on => view.king(on && enabled()),
    coinBurst,

    kingBurst(yuan) {
      ring('jackpot')
      if (!enabled()) return
      view.kingBanner(yuan)
      throwWaves()
      coinBurst(yuan, true)
    },

    trickle() {
      if (enabled()) money.pour(RAIN, false)
      ring('clink')
    },

    updateEffects(dt) {
      money.update(dt)
      const on = enabled()
      const { renderer } = game
      if (renderer.kingFx !== on) renderer.setKingFx(on)
      document.getElementById('app')?.classList.toggle('king-fx-off', !on)
    },

    kingFxSwitched() {
      burst++
      if (enabled()) return
      view.king(false)
      view.hideKingBanner()
      view.clearKingCoins()
      money.clear()
    },

    titleCity(name) {
      if (name === titled) return
      titled = name
      view.cityTitle(name)
    },

    stopKingFx() {
      burst++
      titled = ''
      money.prepare()
      game.sound.cancelAnnouncement()
      game.sound.kingMusic(false)
      view.king(false)
      view.hideKingBanner()
      view.hideCityTitle()
      money.clear()
    },
  }
}

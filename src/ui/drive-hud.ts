// What the driver reads while he drives. An element is written only when what it shows has changed.
import type { Windscreen } from '../cabin/glass'
import { formatClock } from '../core/figures'
import type { Game } from '../shell/game'
import { RAIN_X, STORM_X } from '../sim/weather-plan'
import { cockpitLayout } from './cockpit/layout-record'
import { type AheadLight, signalKey } from './signal-lamp'

export interface HudView {
  setHud(clock: string, badge: string, money: string, weather: Weather, factor: number | undefined, right: number): void
  /** @param over 1 above the limit, 2 above what is tolerated */
  setSpeed(kmh: number, limit: number | 'open', over: 0 | 1 | 2, reverse: boolean): void
  /** @param factor on energy use, null while there is none worth telling */
  setSpeedDrain(factor: number | null, electric: boolean): void
  setGear(text: string, landscape: boolean): void
  setSignal(key: string, king: boolean): void
}

export type Weather = '' | 'rain' | 'storm' | 'snow'

/** Rules that a drive may have: a read-out is there as soon as its rule. */
export interface Readings {
  /** km/h; `OPEN` where there is none */
  limit?(): number
  /** km/h that are fined */
  overLim?(): number
  aheadLight?(): AheadLight | null
  sheltered?(): boolean
}

export interface DriveHud {
  /** A drive begins: all is written anew, and every reminder may come again. */
  reset(): void
  /** @param dt s that passed in the drive */
  frame(dt: number): void
}

/** s between two looks at what changes slowly */
const SLOW = 0.2
/** km/h, the limit of a road without one */
const OPEN = 999
/** factor on energy use from which it is told */
const DRAIN_SHOWN = 1.05

/** Windscreens get wet faster than drivers think of it: each reminder comes once, after so many seconds. */
const REMINDERS = {
  rain: { after: 5, text: '玻璃上全是水，看不清了：往下拨右边的雨刮拨杆' },
  storm: { after: 6, text: '雨太大，间歇档刮不过来：雨刮再往下拨一格开常速' },
}
/** film of water through which one hardly sees, 0 to 1 */
const BLIND = 0.45
const [OFF, INTERMITTENT] = [0, 1]

/** Calls a writer only when its value differs from the last one. */
function onChange() {
  const shown = new Map<string, unknown>()
  return {
    forget: () => shown.clear(),
    show(name: string, value: unknown, write: () => void): void {
      if (shown.get(name) === value) return
      shown.set(name, value)
      write()
    },
  }
}

export function createDriveHud(game: Game, view: HudView, glass: Windscreen): DriveHud {
  const { show, forget } = onChange()
  let untilSlow = 0
  let seconds = { rain: 0, storm: 0 }

  const drive = () => game.sim as NonNullable<Game['sim']> & Readings

  function weather(): Weather {
    const { wet, storm, snow } = drive()
    if (snow >= 0.5) return 'snow'
    return storm >= 0.5 ? 'storm' : wet >= 0.5 ? 'rain' : ''
  }

  function showSpeed(): void {
    const sim = drive()
    const kmh = Math.round(Math.abs(sim.p.v) * 3.6)
    const reverse = sim.p.gear === 'R'
    const limit = sim.limit?.() ?? sim.world.seg(Math.floor(sim.p.z / 5)).lim
    const open = limit >= OPEN
    const over = reverse || open || kmh <= limit ? 0 : kmh > (sim.overLim?.() ?? 1e9) ? 2 : 1
    show('speed', `${kmh} ${limit} ${over} ${reverse}`, () => view.setSpeed(kmh, open ? 'open' : limit, over, reverse))
    const told = !reverse && sim.speedDrain >= DRAIN_SHOWN
    const drain = told ? Math.round(sim.speedDrain * 10) / 10 : null
    show('drain', drain, () => view.setSpeedDrain(drain, sim.car.ev))
  }

  function showGear(): void {
    const { p, gearWant, gearLock } = drive()
    const text = `${p.gear}${gearWant ? ` want-${gearWant}` : ''}${gearLock ? ' lock' : ''}`
    show('gear', text, () => view.setGear(text, cockpitLayout.land))
  }

  function showSignal(): void {
    const sim = drive()
    const light = sim.aheadLight?.()
    const key = signalKey(light, sim.p.v)
    show('signal', key, () => view.setSignal(key, !!light?.king))
  }

  function showStatus(): void {
    const { badge, money, fares } = game.driveEntry.status()
    const clock = formatClock(drive().shift.clock)
    const now = weather()
    const factor = !fares || !now ? undefined : now === 'storm' ? STORM_X : RAIN_X
    const { hudLim } = cockpitLayout
    show('status', [clock, badge, money, now, hudLim].join('|'), () =>
      view.setHud(clock, badge, money, now, factor, hudLim),
    )
  }

  function remind(kind: keyof typeof REMINDERS, blind: boolean): void {
    const { after, text } = REMINDERS[kind]
    if (!blind || seconds[kind] > after) return
    seconds[kind] += SLOW
    if (seconds[kind] > after) game.cockpit.toast(text, 'info')
  }

  function lookSlowly(): void {
    const sim = drive()
    showStatus()
    game.cockpit.updatePhone()
    game.sound.rain(game.paused ? 0 : sim.wet * (1 + 0.6 * sim.storm) * (sim.sheltered?.() ? 0.08 : 1))
    if (game.paused) return
    remind('rain', sim.wet >= 0.5 && glass.mode() === OFF && glass.fog() > BLIND)
    remind('storm', sim.storm >= 0.5 && glass.mode() === INTERMITTENT)
  }

  return {
    reset() {
      forget()
      untilSlow = 0
      seconds = { rain: 0, storm: 0 }
    },
    frame(dt) {
      showSpeed()
      showGear()
      showSignal()
      untilSlow -= dt
      if (untilSlow > 0) return
      untilSlow = SLOW
      lookSlowly()
    },
  }
}

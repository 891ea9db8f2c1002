// What the driver reads while he drives. An element is written only when what it shows has changed.
import type { Windscreen } from '../cabin/glass'
import { formatClock } from '../core/figures'
import type { Game } from '../shell/game'
import { RAIN_X, STORM_X } from '../sim/weather-plan'
import { driven } from './cockpit/drive-commands'
import { cockpitLayout } from './cockpit/layout-record'
import type { DrivingView } from './cockpit/overlay/overlay'
import { element } from './kit/element'
import { signalKey } from './signal-lamp'
import { slowLook } from './slow-look'

type HudView = Pick<DrivingView, 'setAssist' | 'setGear' | 'setHud' | 'setSignal' | 'setSpeed' | 'setSpeedDrain'>

type Driven = NonNullable<ReturnType<typeof driven>>

/** km/h, the limit of a road without one */
const OPEN = 999
/** factor on energy use from which it is told */
const DRAIN_SHOWN = 1.05

/** Windscreens get wet faster than drivers think of it: s in which one hardly sees, and what is said then. */
const REMINDERS = {
  rain: { after: 5, text: '玻璃上全是水，看不清了：往下拨右边的雨刮拨杆' },
  storm: { after: 6, text: '雨太大，间歇档刮不过来：雨刮再往下拨一格开常速' },
}
type Reminder = keyof typeof REMINDERS
/** film of water through which one hardly sees, 0 to 1 */
const BLIND = 0.45
const [OFF, INTERMITTENT] = [0, 1]

export type Weather = '' | 'rain' | 'storm' | 'snow'

function weatherOf({ weatherState: { wet, storm, snow } }: Driven): Weather {
  if (snow >= 0.5) return 'snow'
  return storm >= 0.5 ? 'storm' : wet >= 0.5 ? 'rain' : ''
}

const LAMPS = ['', 'y', 'r']

function lightBlindSpots(left: number, right: number): void {
  element('bsm').classList.toggle('hidden', !left && !right)
  element('bsm-l').className = LAMPS[left]
  element('bsm-r').className = LAMPS[right]
}

/** Compared one by one in every frame: a text made of them would be garbage. */
function isSame(before: readonly unknown[], values: readonly unknown[]): boolean {
  for (let i = 0; i < values.length; i++) if (before[i] !== values[i]) return false
  return true
}

/** @returns to be called in every frame, with the seconds that passed */
export function createDriveHud(game: Game, view: HudView, glass: Windscreen): (dt: number) => void {
  const shown = new Map<string, unknown[]>()
  const look = slowLook(0)
  let blindFor = { rain: 0, storm: 0 }
  let drive = driven(game) as Driven

  /** Calls the writer when any of the values differs from the last time. */
  function show<Values extends unknown[]>(write: (...values: Values) => void, name: string, ...values: Values): void {
    const before = shown.get(name)
    if (before && isSame(before, values)) return
    shown.set(name, values)
    write(...values)
  }

  function showSpeed(): void {
    const { p, speedDrain, car } = drive
    const kmh = Math.round(Math.abs(p.v) * 3.6)
    const reverse = p.gear === 'R'
    const limit = drive.limit()
    const open = limit >= OPEN
    const over = reverse || open || kmh <= limit ? 0 : kmh > drive.overLim() ? 2 : 1
    show(view.setSpeed, 'speed', kmh, open ? 'open' : limit, over, reverse)
    const told = !reverse && speedDrain >= DRAIN_SHOWN
    show(view.setSpeedDrain, 'drain', told ? Math.round(speedDrain * 10) / 10 : null, car.ev)
  }

  function showControls(): void {
    const { p, t } = drive
    const { gearWant, gearLock } = drive.moveState
    const gear = `${p.gear}${gearWant ? ` want-${gearWant}` : ''}${gearLock ? ' lock' : ''}`
    show(view.setGear, 'gear', gear, cockpitLayout.land)
    const cruise = !!drive.assistEquipment().cruise
    const isRegaining = t < drive.assistState.regenUntil
    show(
      view.setAssist,
      'assist',
      cruise,
      drive.cruiseShown(),
      drive.aebHolds(),
      isRegaining,
      game.cockpit.drivingInput(),
    )
  }

  function showBlindSpots(): void {
    const on = !game.paused && drive.mirrorState() === 'on'
    const { l, r } = drive.assistState.blindSpot
    show(lightBlindSpots, 'blind spots', on ? l : 0, on ? r : 0)
  }

  function showSignal(): void {
    const light = drive.aheadLight()
    show(view.setSignal, 'signal', signalKey(light, drive.p.v), !!light?.king)
  }

  const writeStatus: HudView['setHud'] = (...line) => {
    view.setHud(...line)
    game.cockpit.fitStatusBar()
  }

  function showStatus(): void {
    const { badge, money, fares } = game.driveEntry.status()
    const weather = weatherOf(drive)
    const factor = fares ? (weather === 'storm' ? STORM_X : RAIN_X) : undefined
    show(writeStatus, 'status', formatClock(drive.shift.clock), badge, money, weather, factor, cockpitLayout.hudLim)
  }

  /** Once for a drive, or for a storm. */
  function remind(kind: Reminder, blind: boolean, slow: number): void {
    const { after, text } = REMINDERS[kind]
    if (!blind || blindFor[kind] > after) return
    blindFor[kind] += slow
    if (blindFor[kind] > after) game.cockpit.toast(text, 'info')
  }

  /** @param slow s since the last look */
  function lookSlowly(slow: number): void {
    const { wet, storm } = drive.weatherState
    showStatus()
    game.cockpit.updatePhone()
    game.sound.rain(game.paused ? 0 : wet * (1 + 0.6 * storm) * (drive.sheltered() ? 0.08 : 1))
    if (game.paused) return
    game.family.tickMessages(slow)
    game.trip?.tick()
    if (storm < 0.5) blindFor.storm = 0
    remind('rain', wet >= 0.5 && glass.mode() === OFF && glass.fog() > BLIND, slow)
    remind('storm', storm >= 0.5 && glass.mode() === INTERMITTENT, slow)
  }

  return dt => {
    const slow = look(dt)
    const now = driven(game)
    if (!now || game.mode !== 'drive') {
      show(lightBlindSpots, 'blind spots', 0, 0)
      return
    }
    const isNew = now !== drive
    if (isNew) {
      drive = now
      shown.clear()
      blindFor = { rain: 0, storm: 0 }
    }
    showSpeed()
    showControls()
    showSignal()
    showBlindSpots()
    // Its first frame may take no time.
    if (slow || isNew) lookSlowly(slow)
  }
}

// What the planned weather does to the drive now: sky, grip, lamps, notices and lightning.

import { clamp, ease } from '../core/math'
import type { Random } from '../core/random'
import { roofWeatherDialoguePool } from '../taxi/passengers/car-talk'
import type { Line } from '../taxi/talk/line-picker'
import { L } from '../taxi/talk/lines'
import type { DrivenShift } from './state'
import {
  BOLT_GAP,
  RAIN_X,
  rainGrip,
  rainOf,
  STORM_X,
  snowCoverOf,
  snowOf,
  stormOf,
  type WeatherPlan,
} from './weather-plan'
import type { WeatherRoom } from './weather-state'

/** How far the notices have gone. */
export const WARNED = 1
export const BEGUN = 2
export const OVER = 3
/** game minutes before rain and snow, and before a storm, in which they are announced */
export const RAIN_WARNING = 12
const STORM_WARNING = 10
/** From this strength on it rains, storms or snows for everyone. */
const FALLS = 0.5

/** s from the storm to its first bolt, and the longest until the next after the shortest gap */
const FIRST_BOLT = 1.5
const BOLT_MORE = 12
/** s until the thunder of a near bolt is heard, and so much longer for a far one */
const THUNDER = 0.3
const THUNDER_FAR = 3.2
/** A child is frightened by bolts as near as this, once in so many seconds. */
const FRIGHTENING = 0.55
const FRIGHT_AGAIN = 15
const FRIGHT = 3

type Talk = 'rain' | 'storm' | 'snow'
type TalkMark = 'rainSaid' | 'stormSaid' | 'snowSaid'

/** What a passenger has talked about after each kind; the first mark keeps him from starting again. */
const WEATHER_SAID: Record<Talk, readonly TalkMark[]> = {
  rain: ['rainSaid'],
  storm: ['stormSaid', 'rainSaid'],
  snow: ['snowSaid'],
}

/** m from the reference point to the driver's seat in a car */
const SEAT_LEFT = 0.35

/** The sky darkens 15 minutes ahead and clears until `after` minutes have passed. */
export const overcast = ({ a, b }: WeatherPlan, clock: number, after: number, clearing: number): number =>
  clamp(Math.min((clock - a + 15) / 15, (b + after - clock) / clearing), 0, 1)

/** What the driver was already told of rain and storm when the drive (again) begins. */
export function noticesGiven({ clock, rain }: DrivenShift): [rain: number, storm: number] {
  if (!rain) return [0, 0]
  const { a, b, sa = 0, sb } = rain
  const wet = clock >= b ? OVER : clock >= a ? BEGUN : 0
  if (!sb) return [wet, 0]
  return [wet, clock >= sb - 2.5 ? OVER : clock >= sa + 2.5 ? BEGUN : clock >= sa - STORM_WARNING ? WARNED : 0]
}

export const weather = {
  wxTick(dt: number): void {
    const { rain, clock } = this.shift
    this.weatherState.wet = this.weatherState.gloom = this.weatherState.storm = 0
    if (rain && rain.kind !== 'snow') this.rainTick(dt, rain, clock)
    this.weatherState.grip = rainGrip(this.weatherState.wet, this.weatherState.storm, this.real())
    this.snowTick(dt)
    this.lampTick(dt)
  },

  /** Another weather is planned: what it has done by now is told no more. */
  skipNotices(): void {
    ;[this.wxSaid, this.stSaid] = noticesGiven(this.shift)
  },

  rainTick(dt: number, rain: WeatherPlan, clock: number): void {
    this.weatherState.wet = rainOf(rain, clock)
    this.weatherState.gloom = overcast(rain, clock, 12, 15)
    if (!this.demo) this.tellRain(rain, clock)
    if (rain.sb) this.stormTick(dt, rain, clock)
  },

  tellRain({ a, b }: WeatherPlan, clock: number): void {
    if (this.wxSaid < WARNED && clock > a - RAIN_WARNING && clock < a) {
      this.wxSaid = WARNED
      this.emit('toast', `天阴下来了，快下雨了。下雨天打车的人多，车费 ×${RAIN_X}`, 'info')
    }
    if (this.wxSaid < BEGUN && this.raining()) {
      this.wxSaid = BEGUN
      this.emit('toast', `下雨了！新单车费 ×${RAIN_X}，往下拨右边的雨刮拨杆，不然看不清路`, 'info')
      this.emit('rain', true)
      this.talkOfWeather('rain')
    }
    if (this.wxSaid >= WARNED && this.wxSaid < OVER && clock >= b) {
      this.wxSaid = OVER
      this.emit('toast', '雨停了', 'info')
      this.emit('rain', false)
    }
  },

  stormTick(dt: number, rain: WeatherPlan, clock: number): void {
    this.weatherState.storm = stormOf(rain, clock)
    if (this.demo) return
    const { sa = 0 } = rain
    if (this.stSaid < WARNED && clock > sa - STORM_WARNING && clock < sa) {
      this.stSaid = WARNED
      this.emit('toast', `暴雨预警：马上有一阵暴雨，注意安全。暴雨时新单车费 ×${STORM_X}`, 'bad')
      this.emit('storm', WARNED)
    }
    if (this.stSaid < BEGUN && this.stormy()) {
      this.stSaid = BEGUN
      this.weatherState.boltT = FIRST_BOLT
      this.emit('toast', `暴雨来了！新单车费 ×${STORM_X}。雨刮往下拨到底开常速，刹车早点踩`, 'info')
      this.emit('storm', BEGUN)
      this.talkOfWeather('storm')
    }
    if (this.stSaid === BEGUN && !this.stormy() && clock > sa) {
      this.stSaid = OVER
      this.emit('toast', '暴雨过去了，转成小雨', 'info')
      this.emit('storm', OVER)
    }
    if (this.stormy()) this.lightning(dt, this.chance)
    if (this.weatherState.boom && this.t >= this.weatherState.boom.t) {
      const { near } = this.weatherState.boom
      this.weatherState.boom = null
      if (near >= FRIGHTENING) this.frightenChild()
    }
  },

  lightning(dt: number, R: Random): void {
    this.weatherState.boltT -= dt
    if (this.weatherState.boltT > 0) return
    const near = R()
    const delay = THUNDER + (1 - near) * THUNDER_FAR
    this.weatherState.boltT = BOLT_GAP + BOLT_MORE * R()
    this.weatherState.boom = { t: this.t + delay, near }
    this.emit('bolt', near, delay)
  },

  /** The bear on the mirror comforts a child in the thunder. */
  frightenChild(): void {
    const { order } = this
    if (order?.stage !== 'trip' || order.ep || order.pax.tag.id !== 'kid') return
    if (this.t - (order.cd.thunder ?? Number.NEGATIVE_INFINITY) < FRIGHT_AGAIN) return
    order.cd.thunder = this.t
    const comforted = this.perk === 'bear'
    if (!comforted) {
      order.comfort -= FRIGHT
      order.calm = 0
    }
    const pool = comforted ? 'thunderBear' : 'thunderKid'
    this.sayLine(pool)
  },

  /** Snow falls, stays on the road, and lets fast cars slide. */
  snowTick(dt: number): void {
    const { rain = null, clock } = this.shift
    const real = this.real()
    this.weatherState.snow = snowOf(rain, clock)
    this.weatherState.snowCover = snowCoverOf(rain, clock)
    this.weatherState.snowRisk = ease((Math.abs(this.p.v) * 3.6 - 15) / 75) * this.weatherState.snowCover
    this.weatherState.grip *=
      1 - this.weatherState.snowCover * (real ? 0.08 : 0.035) - this.weatherState.snowRisk * (real ? 0.27 : 0.14)
    if (rain?.kind !== 'snow') return
    this.weatherState.wet = this.weatherState.storm = 0
    this.weatherState.boom = null
    this.weatherState.gloom = overcast(rain, clock, 20, 20) * 0.7
    if (dt > 0 && !this.demo) this.tellSnow(rain, clock)
  },

  tellSnow({ a, b }: WeatherPlan, clock: number): void {
    if (this.wxSaid < WARNED && clock > a - RAIN_WARNING && clock < a) {
      this.wxSaid = WARNED
      this.emit('toast', '快下雪了，注意减速并提前刹车', 'info')
    }
    if (this.wxSaid < BEGUN && this.snowing()) {
      this.wxSaid = BEGUN
      this.emit('toast', snowBegins(this.shift), 'info')
    }
    if (this.wxSaid < OVER && clock >= b) {
      this.wxSaid = OVER
      this.emit('toast', '雪停了，路面还有残雪，请继续慢行', 'info')
    }
  },

  raining(): boolean {
    return this.weatherState.wet >= FALLS
  },
  snowing(): boolean {
    return this.weatherState.snow >= FALLS
  },
  stormy(): boolean {
    return this.weatherState.storm >= FALLS
  },
  precipitating(): boolean {
    return this.raining() || this.snowing()
  },

  /** Whether the driver's seat is inside a tunnel. */
  sheltered(): boolean {
    const { z, x, psi } = this.p
    const ahead = this.body?.driverForward ?? 0
    const left = this.body?.driverLeft || SEAT_LEFT
    const s = Math.sin(psi)
    const c = Math.cos(psi)
    return Boolean(this.world.tunnelAt(z + ahead * c + left * s, x + ahead * s - left * c))
  },

  /** Whether rain or snow falls on the passengers. */
  roofSoaking(): boolean {
    const isOpen = Boolean(this.car.convertible && this.shift.roofOpen)
    return isOpen && this.precipitating() && !this.sheltered()
  },

  /** The passenger remarks on what has just begun; one who tells his own story doesn't. */
  talkOfWeather(kind: Talk): void {
    const { order } = this
    if (order?.stage !== 'trip' || order.ep) return
    const pool = this.weatherPool(order, kind)
    if (pool) this.sayAs(kind, this.wordsFrom(pool))
  },

  /** Lines about the weather for a passenger who hasn't talked about it yet. */
  weatherPool(order: Partial<Record<TalkMark, boolean>>, kind: Talk): readonly Line[] | null {
    const marks = WEATHER_SAID[kind]
    if (order[marks[0]]) return null
    for (const mark of marks) order[mark] = true
    return roofWeatherDialoguePool(this, 'ride') ?? L[kind] ?? null
  },
} satisfies WeatherRoom

const snowBegins = ({ service }: DrivenShift): string =>
  service === 'bus' ? '开始下雪，雨刮可清雪，请减速进站' : `开始下雪，新单车费 ×${RAIN_X}；雨刮可清雪，慢行更稳`

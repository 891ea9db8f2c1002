// Rain in a bus driver's words. Its lightning comes from the run's own stream, and so is the same after a reload.
import { isNumber } from '../../core/checks'
import { BEGUN, OVER, overcast, RAIN_WARNING, WARNED } from '../../sim/weather'
import { rainOf, stormOf, type WeatherPlan } from '../../sim/weather-plan'
import type { WeatherRoom } from '../../sim/weather-state'
import type { BusRuntime } from '../record'
import type { BusSim } from './sim'

export const weather = {
  rainTick(dt: number, rain: WeatherPlan, clock: number): void {
    this.weatherState.wet = rainOf(rain, clock)
    this.weatherState.gloom = overcast(rain, clock, 12, 15)
    this.weatherState.storm = stormOf(rain, clock)
    // A tick of zero, as at construction, sets the state of the sky but tells nothing and draws
    // nothing from the run's stream.
    if (!dt) return
    this.tellRain(rain, clock)
    if (rain.sb) this.stormTick(dt, rain, clock)
  },

  tellRain({ a, b }: WeatherPlan, clock: number): void {
    // `wxSaid` only moves forward here, so a notice comes once. If the clock jumps past `a`, the
    // warning is skipped and the beginning is told directly.
    if (this.wxSaid < WARNED && clock > a - RAIN_WARNING && clock < a) {
      this.wxSaid = WARNED
      this.emit('toast', '天色转阴，进站时提前刹车', 'info')
    }
    if (this.wxSaid < BEGUN && this.raining()) {
      this.wxSaid = BEGUN
      this.emit('rain', true)
      this.emit('toast', '开始下雨，开启雨刮并提前制动', 'info')
    }
    // The end is told only if a warning or a beginning was: rain that passed unannounced also ends
    // in silence.
    if (this.wxSaid >= WARNED && this.wxSaid < OVER && clock >= b) {
      this.wxSaid = OVER
      this.emit('rain', false)
      this.emit('toast', '雨停了', 'info')
    }
  },

  stormTick(dt: number, { sa = 0 }: WeatherPlan, clock: number): void {
    if (this.stSaid < BEGUN && this.stormy()) {
      this.stSaid = BEGUN
      this.emit('storm', BEGUN)
      this.emit('toast', '暴雨来了，减速进站', 'info')
    }
    // An end needs a beginning that was told.
    if (this.stSaid === BEGUN && !this.stormy() && clock > sa) {
      this.stSaid = OVER
      this.emit('storm', OVER)
    }
    if (this.stormy()) this.lightning(dt, this.weatherR)
    // `boom.t` is on the run's own time, the same scale as `t`.
    if (this.weatherState.boom && this.t >= this.weatherState.boom.t) this.weatherState.boom = null
  },

  /** Takes notices and lightning up where the run left them. */
  restoreWeather({ wxSaid, stSaid, boltT, boom }: Partial<BusRuntime>): void {
    const { weatherState: weather } = this
    // A missing or unusable value leaves the present stage as it is.
    if (isNumber(wxSaid)) this.wxSaid = wxSaid
    if (isNumber(stSaid)) this.stSaid = stSaid
    if (isNumber(boltT)) weather.boltT = boltT
    // Copied, so that later changes to the live thunder do not reach into the saved record. An
    // incomplete one is dropped.
    weather.boom = boom && isNumber(boom.t) && isNumber(boom.near) ? { ...boom } : null
  },
} satisfies WeatherRoom<BusSim>

// What the planned weather comes to now.
import type { Sim } from './sim'

export interface WeatherState {
  /** rain, clouds, storm and falling snow, each 0 to 1 */
  wet: number
  gloom: number
  storm: number
  snow: number
  /** snow on the road, and how far it lets the car slide at its speed */
  snowCover: number
  snowRisk: number
  /** factor on braking and cornering */
  grip: number
  /** s to the next bolt; a bolt whose thunder is still to come */
  boltT: number
  boom: { t: number; near: number } | null
}

/** `weather.ts`, or what a career has in its place: they alone may write `sim.weatherState`, and these fields of the drive. */
export type WeatherRoom<Drive = Sim> = ThisType<Drive & { weatherState: WeatherState; wxSaid: number; stSaid: number }>

export const newWeatherState = (): WeatherState => ({
  ...{ wet: 0, gloom: 0, storm: 0, snow: 0, snowCover: 0, snowRisk: 0 },
  grip: 1,
  boltT: 3,
  boom: null,
})

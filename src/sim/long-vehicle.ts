import type { Sim } from './sim'

/** How a bus or truck drives; what is absent is as in a car. */
export interface LongPhysics {
  /** m */
  wheelbase?: number
  /** s²/m: the same wheel turns the car less at speed */
  understeer?: number
  /** per second, how fast the heading returns to the road */
  assist?: number
  /** m/s² */
  acc?: number
  /** m/s */
  vmax?: number
  /** km/h, hard limit */
  topKph?: number
  speedMultiplier?(sim: Sim): number
  /** 0 to 1 */
  load?: number | ((sim: Sim) => number)
  /** fractions lost at full load */
  loadAccelerationReduction?: number
  loadBrakeReduction?: number
}

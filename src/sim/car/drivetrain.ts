// What the vehicle can do right now: a taxi, or a bus or truck with its load.
import { clamp } from '../../core/math'
import type { Sim } from '../sim'
import type { CarRoom } from './state'

/** s²/m: the same wheel turns the vehicle less at speed */
export const UNDERSTEER = 0.004
/** m, of a car */
export const WHEELBASE = 2.7

/** How a bus or truck drives; what is absent is as in a car. */
export interface LongPhysics {
  /** m */
  wheelbase?: number
  /** s²/m */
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

export interface Drivetrain {
  /** factor on all speeds */
  speedK: number
  /** factor on the brakes */
  brakeK: number
  /** m/s², full throttle at a standstill */
  acc: number
  /** m/s, where the drive fades out */
  vmax: number
  /** m/s, hard limit */
  cap: number
  /** m */
  wheelbase: number
  /** s²/m */
  understeer: number
}

/** The drivetrain of a car before anything is known of it. */
export const idle = (): Drivetrain => ({
  speedK: 1,
  brakeK: 1,
  acc: 0,
  vmax: 0,
  cap: Number.POSITIVE_INFINITY,
  wheelbase: WHEELBASE,
  understeer: UNDERSTEER,
})

export const drivetrain = {
  readDrivetrain(): void {
    const { car, drive, body, physics } = this
    if (!body) {
      drive.acc = car.acc
      drive.vmax = (this.vTop || car.vmax) * this.topK()
      return
    }
    const load = clamp((typeof physics?.load === 'function' ? physics.load(this) : physics?.load) ?? 0, 0, 1)
    drive.speedK = physics?.speedMultiplier?.(this) ?? 1
    drive.brakeK = 1 - load * (physics?.loadBrakeReduction ?? 0)
    drive.acc = (physics?.acc ?? car.acc) * (1 - load * (physics?.loadAccelerationReduction ?? 0))
    drive.vmax = physics?.vmax ?? car.vmax
    drive.cap = physics?.topKph ? physics.topKph / 3.6 : Number.POSITIVE_INFINITY
    drive.wheelbase = physics?.wheelbase ?? body.wheelbase
    drive.understeer = physics?.understeer ?? UNDERSTEER
  },
} satisfies CarRoom

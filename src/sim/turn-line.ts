/** The line that carries a car through a turn in the entertainment handling: samples along the road after the turn. */
export interface TurnLine {
  /** m along the road, rising */
  zs: number[]
  /** m from the centre line */
  xs: number[]
  /** rad in the world */
  ths: number[]
  /** 1/m, positive to the right */
  ks: number[]
  /** m along the line */
  ss: number[]
  /** first and last of `zs` */
  z0: number
  z1: number
  /** the interval last looked up */
  i: number
  /** begins at the car itself, not at a point ahead */
  fromCar: boolean
  /** m/s² of braking that it takes with the grip there is; `late` when that is not gentle */
  need: number
  late: boolean
  /** m/s² of braking with the car's own limit */
  rank: number
  /** m by which the car would leave the road on it */
  unsafe: number
  cross?: number[]
}

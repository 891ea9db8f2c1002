// Two phases, each green and then amber; one turns green as the other's amber ends.
import type { DistrictJunction, DistrictRoad } from '../../district/records'

/** s */
export const CYCLE = 34
const GREEN = 14
export const AMBER = 3
const PHASE = GREEN + AMBER

export type Axis = 'ns' | 'ew'
export type Light = 'red' | 'amber' | 'green' | 'none'

export interface SignalPhase {
  /** whose turn it is, and the seconds until it is the other's */
  axis: Axis
  amber: boolean
  left: number
}

export const axisOf = (road: DistrictRoad): Axis => (road.axis === 'z' ? 'ns' : 'ew')

const cycleTime = ({ offset }: DistrictJunction, time: number) => (((time + offset) % CYCLE) + CYCLE) % CYCLE

export const phaseLeft = (junction: DistrictJunction, time: number): number =>
  PHASE - (cycleTime(junction, time) % PHASE)

export function signalState(junction: DistrictJunction, time: number): SignalPhase {
  const left = phaseLeft(junction, time)
  return { axis: cycleTime(junction, time) < PHASE ? 'ns' : 'ew', amber: left <= AMBER, left }
}

export function deliveryTrafficLight(junction: DistrictJunction, axis: Axis, time: number): Light {
  if (!junction.lights) return 'none'
  if (cycleTime(junction, time) < PHASE !== (axis === 'ns')) return 'red'
  return phaseLeft(junction, time) <= AMBER ? 'amber' : 'green'
}

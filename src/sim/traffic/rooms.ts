import { laneChange } from './lane-change'
import { lanes } from './lanes'
import { leaderSearch } from './leader'
import { oncoming } from './oncoming'
import { parkedCars } from './parked-cars'
import { population } from './population'
import { sideRoom } from './side-room'
import { trafficStep } from './step'
import { stopLines } from './stop-lines'
import { unlocking } from './unlocking'
import { worldSearch } from './world-ahead'

export const trafficRooms = [
  trafficStep,
  leaderSearch,
  worldSearch,
  stopLines,
  laneChange,
  lanes,
  sideRoom,
  unlocking,
  population,
  oncoming,
  parkedCars,
] as const

/*
 * Gathers the method groups of the traffic simulation into one list. The groups reach each other's
 * methods through `this`: `parkedCars` calls `plainCar` of `population`, for one, so they work
 * only when joined on the same object.
 */
import { crossMeeting } from './cross-street/meeting'
import { crossStep } from './cross-street/step'
import { ghostLeaving } from './ghosts/leaving'
import { longVehicles } from './ghosts/long-vehicles'
import { oldWays } from './ghosts/old-ways'
import { ghostStep } from './ghosts/step'
import { junctionView } from './junction-view'
import { laneChange } from './lane-change'
import { lanes } from './lanes'
import { leaderSearch } from './leader'
import { oncomingLanes } from './oncoming/lanes'
import { oncomingLookAhead } from './oncoming/look-ahead'
import { oncomingPaths } from './oncoming/paths'
import { oncomingSpawning } from './oncoming/spawning'
import { oncomingStep } from './oncoming/step'
import { oncomingStopLine } from './oncoming/stop-line'
import { parkedCars } from './parked-cars'
import { population } from './population'
import { sideRoom } from './side-room'
import { trafficStep } from './step'
import { stopLines } from './stop-lines'
import { unlocking } from './unlocking'
import { worldSearch } from './world-ahead'

/**
 * `as const` makes this a readonly tuple in which each entry keeps its own type; a plain array
 * would blur them into one union.
 */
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
  junctionView,
  ghostLeaving,
  longVehicles,
  ghostStep,
  oldWays,
  crossStep,
  crossMeeting,
  oncomingLanes,
  oncomingSpawning,
  oncomingStep,
  oncomingStopLine,
  oncomingPaths,
  oncomingLookAhead,
  parkedCars,
] as const

/*
 * Gathers the method groups of this folder, which share one `this` and call each other through it,
 * into a readonly tuple that keeps each group's own type.
 */
import { lineFollowing } from './follow-line'
import { junctionFrame } from './junction-frame'
import { junctionTurn } from './junction-turn'
import { laneHold } from './lane-hold'
import { longBodyTurn } from './long-body'
import { roadSwitch } from './road-switch'
import { swing } from './swing'
import { turnSpeed } from './turn-speed'
import { turnSweeps } from './turn-sweep'

export const turningRooms = [
  lineFollowing,
  junctionFrame,
  junctionTurn,
  roadSwitch,
  turnSpeed,
  laneHold,
  longBodyTurn,
  turnSweeps,
  swing,
] as const

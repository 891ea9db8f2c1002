import { lineFollowing } from './follow-line'
import { junctionTurn } from './junction-turn'
import { laneHold } from './lane-hold'
import { longBodyTurn } from './long-body'
import { roadSwitch } from './road-switch'
import { turnSpeed } from './turn-speed'
import { turnSweeps } from './turn-sweep'

export const turningRooms = [
  lineFollowing,
  junctionTurn,
  roadSwitch,
  turnSpeed,
  laneHold,
  longBodyTurn,
  turnSweeps,
] as const

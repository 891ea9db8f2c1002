/*
 * Gathers the car's operations from its sibling modules into one list.
 */
import { autopilot } from './autopilot'
import { bodyRoom } from './body'
import { bodyMotion } from './body-motion'
import { drivetrain } from './drivetrain'
import { feel } from './feel'
import { freeMovement } from './free-movement'
import { gearbox } from './gearbox'
import { handling } from './handling'
import { stepMove } from './move'
import { movement } from './movement'
import { pedals } from './pedals'
import { topSpeed } from './top-speed'

/**
 * `as const` makes it a readonly tuple, so each entry keeps its own type instead of all merging
 * into one union.
 */
export const carRooms = [
  pedals,
  gearbox,
  drivetrain,
  handling,
  topSpeed,
  stepMove,
  movement,
  freeMovement,
  bodyMotion,
  autopilot,
  feel,
  bodyRoom,
] as const

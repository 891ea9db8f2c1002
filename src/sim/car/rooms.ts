import { autopilot } from './autopilot'
import { bodyRoom } from './body'
import { bodyMotion } from './body-motion'
import { drivetrain } from './drivetrain'
import { feel } from './feel'
import { freeMovement } from './free-movement'
import { gearbox } from './gearbox'
import { handling } from './handling'
import { junctionFrame } from './junction-frame'
import { movement } from './movement'
import { pedals } from './pedals'
import { topSpeed } from './top-speed'

export const carRooms = [
  pedals,
  gearbox,
  drivetrain,
  handling,
  topSpeed,
  movement,
  freeMovement,
  junctionFrame,
  bodyMotion,
  autopilot,
  feel,
  bodyRoom,
] as const

/*
 * Gathers the folder's groups of contact methods in one readonly tuple. The groups call one
 * another through `this`, so they have to end up on the same object: `stationEscape` needs
 * `frontEdge` from `landing`.
 */
import { bodyCollision } from './body-collision'
import { collision } from './collision'
import { contactSlide } from './contact-slide'
import { crashes } from './crash'
import { escaping } from './escape'
import { landing } from './landing'
import { laneCollision } from './lane-collision'
import { separation } from './separation'
import { stationEscape } from './station-escape'
import { targets } from './targets'
import { tow } from './tow'
import { yielding } from './yielding'

export const contactRooms = [
  targets,
  collision,
  bodyCollision,
  laneCollision,
  contactSlide,
  separation,
  yielding,
  crashes,
  escaping,
  landing,
  stationEscape,
  tow,
] as const

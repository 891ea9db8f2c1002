// Routes as everybody outside the map's package gets them: `cityMap().routing`.
import { destination, destinations } from '../../map/routes/destinations'
import * as lines from '../../map/routes/lines'
import { plan, planBack } from '../../map/routes/plan'
import { energyCost, sections } from '../../map/routes/sections'
import { energyDestination, energyStops, stopLeft } from '../../map/routes/stops'
import { hop, hubAt, isHub, speed } from '../../map/routes/trips'
import { chain, next, say } from '../../map/routes/wording'
import { guidance } from './guidance'
import { curbLeft, curbOk, curbSpot, curbTarget, pathTo } from './kerbs'
import { following, MAP_VIEWS } from './navigation'
import { open } from './position'
import { stationsAhead } from './stations'
import { turns } from './turns'

/**
 * The parts work through `this`: routeDir, for one, reads `this.nav`. So they must be called on a
 * sim that carries them, not on this plain object.
 */
const drive = { ...following, ...guidance, ...turns }

export type DriveOperations = typeof following & typeof guidance & typeof turns

/**
 * Later spreads replace earlier entries of the same name. As `lines` comes in whole, a new export
 * there called `plan` or `next` would quietly take the place of the one above.
 */
export const mapNav = {
  ...{ speed, plan, planBack, hop, hubAt, isHub, destinations, destination },
  ...{ next, say, chain },
  ...{ curbTarget, curbLeft, curbOk, curbSpot },
  ...{ energyStops, energyDestination, stopLeft, sections, energyCost, stationsAhead },
  ...lines,
  ...{ open, pathTo, MAP_VIEWS },
  drive,
}

export type MapRouting = typeof mapNav

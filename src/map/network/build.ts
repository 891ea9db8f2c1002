// The seven-city network, built from its tables. Nothing changes it afterwards, and no query fails: an id that names nothing
// gets null or an empty list.
import { MAP_VERSION } from '../../atlas/map-routes'
import { frozen } from '../../core/frozen'
import { once } from '../../core/memo'
import { dubins } from '../geometry/dubins'
import { fwd, lengthOf, right, turnBetween, walk } from '../geometry/pieces'
import { streetFit } from '../geometry/street-fit'
import { createHeights } from '../land/heights'
import { createShores } from '../land/shores'
import { createWater } from '../land/water'
import { CONTENT, type MapContent } from '../tables/content'
import { buildCrossings } from './crossings'
import { digest } from './digest'
import { buildHubs } from './hubs'
import { legBearing, turnLeg } from './legs'
import { MEASURES, OFF_RAMP } from './measures'
import { buildRoads } from './roads'
import { buildSites } from './sites'

/** Throws at the first table that contradicts another. */
export function buildNetwork(content: MapContent = CONTENT) {
  const roads = buildRoads(content)
  const ways = { ...roads, ...buildHubs(roads, content.HUBS) }
  const water = createWater(roads, content.WATER)
  const hash = once(() => digest(ways, content))
  const network = {
    version: MAP_VERSION,
    ...MEASURES,
    OFF_RAMP,
    ...{ walk, lengthOf, turnBetween, fwd, right, dubins, streetFit, turnLeg, legBearing },
    ...ways,
    ...buildSites(roads, content),
    ...buildCrossings(ways, content.OVERPASSES),
    ...createHeights(ways, content),
    ...water,
    shore: createShores(roads, water),
  }
  return Object.freeze({
    ...frozen(network),
    get hash(): string {
      return hash()
    },
  })
}

export type MapNetwork = ReturnType<typeof buildNetwork>

/** The game's own map: built when it is first asked for, and shared by all. */
export const network: () => MapNetwork = once(buildNetwork)

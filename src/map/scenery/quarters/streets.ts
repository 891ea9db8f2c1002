// Which quarter a street belongs to, and how busy it is.
import { HOME_CITY } from '../../../atlas/cities'
import { memo, once } from '../../../core/memo'
import { distance, type MapPoint } from '../../geometry/pieces'
import { network } from '../../network/build'
import type { MapEdge } from '../../network/types'
import { HOODS, type Neighbourhood } from './neighbourhoods'
import { SIGNS } from './sign-tables'

function middleOf(ids: readonly string[]): MapPoint {
  const nodes = ids.map(id => network().node(id)!)
  const mean = (axis: 'x' | 'y'): number => nodes.reduce((sum, node) => sum + node[axis], 0) / nodes.length
  return [mean('x'), mean('y')]
}

const centreOf = memo((hood: Neighbourhood) => middleOf(hood.at))

export const hoods = once(() =>
  Object.freeze(
    HOODS.map(hood => Object.freeze({ id: hood.id, name: hood.name, x: centreOf(hood)[0], y: centreOf(hood)[1] })),
  ),
)

function nearestHood([x, y]: MapPoint): Neighbourhood {
  const squared = (hood: Neighbourhood): number => (centreOf(hood)[0] - x) ** 2 + (centreOf(hood)[1] - y) ** 2
  return HOODS.reduce((nearest, hood) => (squared(hood) < squared(nearest) ? hood : nearest))
}

/** @param end of a road between cities: the city stretch at that end */
export function hoodFor(edge: MapEdge, end?: 'a' | 'b'): Neighbourhood | null {
  const ends = end ? [edge[end]] : [edge.a, edge.b]
  return ends.every(id => network().node(id)!.city === HOME_CITY) ? nearestHood(middleOf(ends)) : null
}

const homeCity = once(() => {
  const ids = network().cityNodes(HOME_CITY)
  const centre = middleOf(ids)
  return { centre, far: Math.max(...ids.map(id => distance(centre, middleOf([id])))) || 1 }
})

/** The factor on a street's chances of large signs: they thin out towards the rim of the city. */
export function busyOf({ a, b }: MapEdge, hood: Neighbourhood): number {
  const { centre, far } = homeCity()
  return SIGNS[hood.id].busy * (1.25 - 0.4 * Math.min(1, distance(centre, middleOf([a, b])) / far))
}

// A long highway run to draw, and a bus line for the panels of its stops.
import { tollName } from '../../../atlas/cities'
import { HWAY } from '../../../world/highway/destinations'
import type { HighwayRoute } from '../../../world/highway/route'
import type { World } from '../../../world/world'

/** One for each landmark. */
export const STATIONS = [
  ...Object.values(HWAY).map(way => way.tname),
  ...(['yunling', 'jiangcheng', 'qinghe', 'linchuan'] as const).map(tollName),
]

export function sampleRun(world: World, seed: number, tname = STATIONS[0]): HighwayRoute {
  const route = { seed, name: '机场高速', sign: '机场', tname, zGore: 600, zGoal: 4400 }
  world.hwRoute(30, route)
  return route
}

// Hills lift the roads between the cities; all else lies at 0. Heights follow the distance along a road, so that it agrees
// with itself in both directions.
import { clamp, ease } from '../../core/math'
import { memo } from '../../core/memo'
import type { Hubs } from '../network/hubs'
import { isIntercity } from '../network/legs'
import type { Roads } from '../network/roads'
import type { MapEdge } from '../network/types'
import type { MapContent } from '../tables/content'

/** m from a station's level back to the slope, at least */
const SHORTEST_BLEND = 120

export function createHeights(map: Roads & Hubs, { TERRAIN, STATIONS }: MapContent) {
  const { hills, cap, flat, blend, hw, stationFlat, stationBlend } = TERRAIN

  function terrain(x: number, y: number): number {
    let sum = 0
    for (const [hx, hy, height, sigma] of hills)
      sum += height * Math.exp(-((x - hx) ** 2 + (y - hy) ** 2) / (2 * sigma ** 2))
    return cap ? cap * (1 - Math.exp(-sum / cap)) : sum
  }

  const rise = (metres: number): number => ease((metres - flat) / blend)

  function ground(edge: MapEdge, c: number): number {
    const [x, y] = map.centreTrack(edge)(clamp(c, 0, edge.len))
    return terrain(x, y)
  }

  /** Where a road comes down to 0 between its ends, and where it is level on the hillside. */
  const profileOf = memo((edge: MapEdge) => {
    const rampEnds = map.hubs.flatMap(hub => [hub.from, hub.to]).filter(end => end.edge === edge.id)
    const blendWithin = (metres: number) => clamp(metres - flat - stationFlat, SHORTEST_BLEND, stationBlend)
    return {
      lows: [...edge.sa.map(area => area.s), ...rampEnds.map(end => end.ab)],
      levels: STATIONS.filter(station => station.edge === edge.id && edge.kind === 'prov').map(({ c }) => ({
        c,
        height: ground(edge, c) * rise(c) * rise(edge.len - c),
        before: blendWithin(c),
        after: blendWithin(edge.len - c),
      })),
    }
  })

  function edgeHeight(id: string, c: number): number {
    const edge = map.edge(id)
    if (!edge || !isIntercity(edge)) return 0
    const { lows, levels } = profileOf(edge)
    let share = rise(c) * rise(edge.len - c)
    for (const low of lows) share *= rise(Math.abs(c - low))
    if (!share) return 0
    let height = ground(edge, c) * share * (edge.kind === 'corridor' ? hw : 1)
    for (const level of levels) {
      const free = ease((Math.abs(c - level.c) - stationFlat) / (c < level.c ? level.before : level.after))
      height = height * free + level.height * (1 - free)
    }
    return height
  }

  return { terrain, edgeHeight }
}

// The whole network on a page that is 200 units wide. The map never changes, so this is worked out once.

import { memo } from '../../../core/memo'
import type { CityMap, MapEdge, MapLine, MapPoint } from '../../../map/loaded'
import type { CityGoal, SpotGoal } from '../../../map/routes/types'
import { boundsOf } from '../../phone/models/map-shapes'
import { type Projection, pointsOf } from '../../phone/models/point-text'

const WIDTH = 200
/** m around the roads, and between a city's last junction and its name */
const MARGIN = { x: 300, y: 1100 }
const NAME_ABOVE = 320
/** Units of the page that a name takes on each side of its middle and above its line, and that it keeps from a landmark. */
const NAME = { half: 8.5, height: 8, clear: 4.5 }

/** A line counts as driven with this road of the atlas; a connector only when the city that it leads to was reached too. */
export interface RoadLink {
  road: string
  city?: string
}

/** The connectors from a road's end to the nearest city. */
function wayToCity({ queries }: CityMap, start: string): { edges: MapEdge[]; city: string } | null {
  const ways = new Map<string, MapEdge[]>([[start, []]])
  for (const [id, edges] of ways) {
    const { city, legs } = queries.node(id)!
    if (city) return { edges, city }
    for (const edge of legs.map(queries.edge)) {
      if (edge?.kind !== 'corridor' || edge.road) continue
      const other = edge.a === id ? edge.b : edge.a
      if (!ways.has(other)) ways.set(other, [...edges, edge])
    }
  }
  return null
}

function roadLinks(map: CityMap): Map<string, RoadLink[]> {
  const links = new Map<string, RoadLink[]>()
  const link = ({ id }: MapEdge, more: RoadLink) => links.set(id, [...(links.get(id) ?? []), more])
  const { edges } = map.queries
  for (const edge of edges) {
    const { road } = edge
    if (!road) continue
    link(edge, { road })
    for (const end of [edge.a, edge.b]) {
      const goesOn = edges.some(other => other !== edge && other.road === road && (other.a === end || other.b === end))
      const way = goesOn ? null : wayToCity(map, end)
      for (const connector of way?.edges ?? []) link(connector, { road, city: way!.city })
    }
  }
  return links
}

function pointOf({ queries, routing }: CityMap, goal: CityGoal | SpotGoal): MapPoint {
  if (goal.kind === 'city') {
    const { x, y } = routing.cityLabels().find(({ city }) => city === goal.city)!
    return [x, y]
  }
  if (goal.near) return [goal.near.x, goal.near.y]
  const { x, y } = queries.node(goal.node)!
  const away = ([px, py]: MapPoint) => Math.hypot(px - x, py - y)
  const road = routing.overview().find(({ id }) => id === goal.edge)?.pts ?? []
  return road.reduce((farthest, point) => (away(point) > away(farthest) ? point : farthest), [x, y])
}

/** A name steps to the west of a landmark that it would hide. */
function clearOf(landmarks: MapPoint[], [x, y]: MapPoint): MapPoint {
  const { half, height, clear } = NAME
  const hidden = landmarks.find(at => Math.abs(at[0] - x) < half + clear && at[1] > y - height - clear && at[1] < y + 2)
  return hidden ? [hidden[0] - half - clear, y] : [x, y]
}

const everyOther = (line: MapLine): MapLine => line.filter((_, i) => i % 2 === 0 || i === line.length - 1)

export const networkMap = memo((map: CityMap) => {
  const { queries, routing } = map
  const [x0, y0, x1, y1] = boundsOf(routing.overview().map(({ pts }) => pts))!
  const scale = WIDTH / (x1 - x0 + 2 * MARGIN.x)
  const project: Projection = (x, y) => [(x - x0 + MARGIN.x) * scale, (y1 + MARGIN.y - y) * scale]
  const links = roadLinks(map)
  const northOf = (city: string) => Math.max(...queries.nodes.filter(node => node.city === city).map(({ y }) => y))
  const places = routing.destinations().map(goal => ({ goal, at: project(...pointOf(map, goal)) }))
  const landmarks = places.filter(({ goal }) => goal.kind === 'spot').map(({ at }) => at)
  return {
    project,
    view: `0 0 ${WIDTH} ${Math.round((y1 - y0 + 2 * MARGIN.y) * scale)}`,
    lines: routing
      .overview()
      .filter(({ kind }) => kind !== 'spur')
      .map(({ id, kind, pts }) => ({ kind, points: pointsOf(everyOther(pts), project), links: links.get(id) ?? [] })),
    labels: routing.cityLabels().map(({ city, name, x }) => ({
      city,
      text: name,
      at: clearOf(landmarks, project(x, northOf(city) + NAME_ABOVE)),
    })),
    places,
  }
})

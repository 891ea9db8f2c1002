// The streets around the car, for the small map on the phone.
import { once } from '../../core/memo'
import { samples, type Track } from '../geometry/pieces'
import { network } from '../network/build'
import type { StreetLine } from './queries'

/** m between two points */
const STEP = 10

/** A line with a circle of the world that holds all of it. Its points are made when that first comes near. */
function bounded(id: string, kind: StreetLine['kind'], road: Track, len: number) {
  const [x, y] = road(len / 2)
  const points = once(() => samples(road, len, STEP).map(([x, y]) => [x, -y] as const))
  return { id, kind, x, z: -y, r: len / 2, points }
}

const streetLines = once(() => {
  const map = network()
  return [
    ...map.edges.map(edge => bounded(edge.id, edge.kind, map.centreTrack(edge), edge.len)),
    ...map.hubs.map(hub => bounded(`hub:${hub.id}`, 'ramp', map.rampTrack(hub), hub.len)),
  ]
})

/** Each stretch reaches one point beyond the circle at both ends, so that it leaves the picture cleanly. */
export function streetsNear(x: number, z: number, radius: number): StreetLine[] {
  const found: StreetLine[] = []
  for (const street of streetLines()) {
    if (Math.hypot(street.x - x, street.z - z) > street.r + radius) continue
    const { id, kind } = street
    const pts = street.points()
    let first = -1
    for (let k = 0; k <= pts.length; k++) {
      const isInside = k < pts.length && (pts[k][0] - x) ** 2 + (pts[k][1] - z) ** 2 < radius ** 2
      if (isInside && first < 0) first = k
      if (isInside || first < 0) continue
      found.push({ id, kind, pts: pts.slice(Math.max(0, first - 1), k + 1) })
      first = -1
    }
  }
  return found
}

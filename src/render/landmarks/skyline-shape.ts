// What stands on the horizon in one direction. An angle `a` points along (cos a, -sin a) on the map.
import { clamp, ease } from '../../core/math'

/** m: cities show up to here; around a junction lies city; the hills' soft cap; where the land is sampled */
const SKY_FAR = 9000
const SKY_BLOCK = 350
const SKY_HILL_TOP = 38
const SKY_VIEW = [900, 1300, 1800, 2400, 3100, 3900, 4800, 5800, 7000]
const WATER_VIEW = [1300, 3100, 5800]

export interface Land {
  terrain(x: number, y: number): number
  waterAt(x: number, y: number): unknown
}

export interface Place {
  x: number
  y: number
}

/** A junction, and how tall its city is. */
export interface CitySpot extends Place {
  k: number
}

export function citySpots(nodes: readonly (Place & { city: string | null })[]): CitySpot[] {
  const size = (city: string) => nodes.filter(node => node.city === city).length
  return nodes.flatMap(({ x, y, city }) => (city ? { x, y, k: clamp(0.4 + size(city) / 110, 0.45, 1) } : []))
}

/** The share of the city's silhouette that shows. */
export function cityAt(spots: readonly CitySpot[], eye: Place, a: number): number {
  const dx = Math.cos(a)
  const dy = -Math.sin(a)
  let most = 0
  for (const { x, y, k } of spots) {
    if (k <= most) continue
    const ox = x - eye.x
    const oy = y - eye.y
    const D = Math.sqrt(ox * ox + oy * oy)
    const ahead = ox * dx + oy * dy
    if (D > SKY_FAR || (D >= SKY_BLOCK && ahead < 0)) continue
    const within = D < SKY_BLOCK ? 1 : ease((Math.atan(SKY_BLOCK / D) - Math.acos(Math.min(1, ahead / D))) / 0.05 + 0.5)
    most = Math.max(most, within * k * (0.3 + 0.7 * ease(1 - (D - 600) / SKY_FAR) ** 2))
  }
  return most
}

/** The share of water. */
export function wetAt(land: Land, { x, y }: Place, a: number): number {
  let hits = 0
  for (const d of WATER_VIEW) if (land.waterAt(x + Math.cos(a) * d, y - Math.sin(a) * d)) hits++
  return hits / WATER_VIEW.length
}

/** m, on a ring of that radius. */
export function hillAt(land: Land, eye: Place & { height: number }, a: number, wet: number, radius: number): number {
  const { sin, cos } = Math
  let top = 0
  for (const d of SKY_VIEW)
    top = Math.max(top, ((land.terrain(eye.x + cos(a) * d, eye.y - sin(a) * d) - eye.height) / d) * radius)
  top *= 0.65 + 0.35 * sin(11 * a + 0.3) * sin(5 * a + 1.7) + 0.12 * sin(23 * a + 2.6)
  const ridge = Math.max(
    3,
    12 + 9 * sin(3 * a + 0.7) + 6 * sin(7 * a + 2.1) + 4 * sin(17 * a + 0.4) + 2 * sin(31 * a + 1.9),
  )
  return Math.max(SKY_HILL_TOP * (1 - Math.exp(-top / SKY_HILL_TOP)), ridge * (1 - wet)) * (1 - 0.6 * wet)
}

/** Towns come and go slowly as one drives, and never stand before a city. */
export const townAt = ({ x, y }: Place, a: number, city: number): number =>
  (1 - ease(4 * city)) * ease(4 * (Math.sin(5 * a + x / 1300) * Math.sin(3 * a - y / 1700 + 1.3) - 0.35))

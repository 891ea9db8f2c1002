// The roads that cross over cuttings, and their traffic: a layer of its own that never meets the cars below. Where its
// cars are depends on the simulation's time alone.
import { rng } from '../../core/random'
import { C } from '../constants'
import type { World } from '../world'
import type { SurfaceCar, SurfaceRoad } from './records'

/** m either side of the crossing that are level; beyond, the road falls */
const LEVEL = 40
const FALL = 0.08
const CARS = 4

export const surfaceRoads = {
  /** The roads that cross between two positions of the road that is there. */
  surfaceRoads(from: number, to: number): SurfaceRoad[] {
    const found = new Set<SurfaceRoad>()
    if ((this.tunnelVersion ?? 0) < 3) return []
    for (let i = Math.floor(from / C.SEG) - 2; i <= Math.ceil(to / C.SEG) + 2; i++) {
      const section = this.segs[i - this.first]?.tunnelApproach
      const road = section?.version === 2 && section.surfaceRoad
      if (road && road.z >= from && road.z <= to) found.add(road)
    }
    return [...found]
  },

  /** `time` in seconds. */
  surfaceTraffic(time: number, from: number, to: number): SurfaceCar[] {
    return Number.isFinite(time) ? this.surfaceRoads(from, to).flatMap(road => carsOn(road, time)) : []
  },
} satisfies ThisType<World>

function carsOn(road: SurfaceRoad, time: number): SurfaceCar[] {
  const { frame, halfLength } = road
  const period = 2 * halfLength
  const draw = rng(road.seed)
  const cars: SurfaceCar[] = []
  for (const direction of [-1, 1]) {
    const v = 9 + 3 * draw()
    const phase = draw() * period
    for (let n = 0; n < CARS; n++) {
      const way = (phase + (n * period) / CARS + direction * v * time) % period
      const u = (way < 0 ? way + period : way) - halfLength
      const lane = (-direction * road.halfWidth) / 2
      const isFalling = Math.abs(u) > LEVEL
      cars.push({
        id: `${road.id}-${direction}-${n}`,
        layer: 'surface',
        roadId: road.id,
        roadZ: road.z,
        u,
        lane,
        x: frame.x + frame.rx * u + frame.rz * lane,
        y: frame.y - Math.max(0, Math.abs(u) - LEVEL) * FALL,
        z: frame.z + frame.rz * u - frame.rx * lane,
        heading: frame.th + (direction * Math.PI) / 2,
        slope: isFalling ? -Math.sign(u) * direction * Math.atan(FALL) : 0,
        v,
        len: 4.5,
        w: 1.8,
        col: Math.floor(draw() * 9),
        type: 'car',
      })
    }
  }
  return cars
}

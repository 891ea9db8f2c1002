// A car on a path looks along it: for the player and his next metres, and for the bodies of all others.

import { clamp } from '../../../core/math'
import { emptyFrame } from '../../../world/frames'
import { type Intersection, isTurned } from '../../../world/junction'
import { pathAt } from '../../../world/junction-path'
import { type Box, boxOverlap } from '../../contact/boxes'
import { emptyPose } from '../../pose'
import type { OncomingCar } from '../car'
import { UNLIMITED } from '../following'
import { frameX, frameY, type Neighbour } from '../junction-view'
import { type KeptList, perJunction } from '../kept-list'
import type { TrafficRoom } from '../state'

/**
 * A point of the junction's frame that somebody takes: an oncoming car, or the player. A class, for the same reason as the
 * frame of a road: among plain records there are labels whose `x` is a text.
 */
class Taken {
  x = 0
  y = 0
  by: OncomingCar | null = null
}

/** m between two looks along a path, between two points of a car, and between two of the player's body at most */
const STEP = 1.5
const SPACING = 2
const PLAYER_SPACING = 1.3
/** m beside a car's own half width that must be free of such points */
const CLEARANCE = 1.25
/** y between which cars on the road count */
const ON_ROAD = [-25, 45] as const
/** s of the player's way, m of it at least and at most, and m of the path in which a car looks for it */
const FUTURE = { time: 3, least: 6, most: 30, look: 40 }
/** m that a car stays short of that way, if it can at such braking (m/s²) */
const SHORT = 2
const GIVES_WAY = 6
/** Cosine of the angle from which two cross each other. */
const CROSSING = 0.5

const frame = emptyFrame()
const pose = emptyPose()
const onPath = { x: 0, y: 0, a: 0, k: 0 }
const block = { gap: 0, player: false }
const own: Box = { x: 0, z: 0, th: 0, len: 0, w: 0 }
const candidates: Neighbour[] = []

const newPoint = (): Taken => new Taken()

function take(list: KeptList<Taken>, x: number, y: number, by: OncomingCar | null = null): void {
  const point = list.add()
  point.x = x
  point.y = y
  point.by = by
}

const playerWay = perJunction(newPoint, (list, sim, it) => {
  const { p, world } = sim
  const { x, z, th } = sim.playerPose(pose)
  const bend = Math.abs(p.v) > 0.1 ? p.alat / (p.v * p.v) : 0
  for (let d = 0; d <= clamp(FUTURE.time * p.v, FUTURE.least, FUTURE.most); d += SPACING) {
    let wx: number
    let wz: number
    if (sim.junction) {
      // He moves freely, on a circle.
      const way = p.v < 0 ? -d : d
      const half = (bend * way) / 2
      const chord = Math.abs(half) < 1e-6 ? way : (way * Math.sin(half)) / half
      wx = x + Math.sin(th + half) * chord
      wz = z - Math.cos(th + half) * chord
    } else {
      const f = world.frame(p.z + d, frame)
      wx = f.x + f.rx * p.x
      wz = f.z + f.rz * p.x
    }
    take(list, frameX(it, wx, wz), frameY(it, wx, wz))
  }
})

const takenPoints = perJunction(newPoint, (list, sim, it) => {
  const { x, y, a, hl } = sim.plIF(it)
  const reach = hl - 0.35
  const gaps = Math.ceil((2 * reach) / PLAYER_SPACING - 0.01)
  for (let i = 0; i <= gaps; i++) {
    const along = reach * ((2 * i) / gaps - 1)
    take(list, x + Math.sin(a) * along, y + Math.cos(a) * along)
  }
  for (const car of sim.onc) {
    const front = car.z - it.zStop
    // Behind the stop line the road is the frame only as long as it hasn't turned.
    const isOnRoad = !car.it && front <= (isTurned(it) ? 0 : ON_ROAD[1]) && front + car.len >= ON_ROAD[0]
    if (!isOnRoad && car.it !== it) continue
    for (let back = 0; back <= car.len; back += SPACING) {
      if (isOnRoad) take(list, car.x, front + back, car)
      else take(list, pathAt(car.P!, car.s - back, onPath).x, onPath.y, car)
    }
  }
})

/** The first of some points, but for its own, that is in the way of a car's front `d` metres further on. */
function pointAt(car: OncomingCar, d: number, points: KeptList<Taken>): Taken | null {
  const { x, y } = pathAt(car.P!, car.s + d, onPath)
  const reach = (car.w / 2 + CLEARANCE) ** 2
  for (let i = 0; i < points.count; i++) {
    const point = points.items[i]
    if (point.by !== car && (point.x - x) ** 2 + (point.y - y) ** 2 < reach) return point
  }
  return null
}

/** A car's body with some room around it, `d` metres further on. */
function bodyAt(car: OncomingCar, d: number): Box {
  const { x, y, a } = pathAt(car.P!, car.s + d - car.len / 2, onPath)
  own.x = x
  own.z = -y
  own.th = a
  own.len = car.len + 0.6
  own.w = car.w + 0.3
  return own
}

export const oncomingLookAhead = {
  /** The player's next metres. */
  plFut(it: Intersection): KeptList<Taken> {
    return playerWay(this, it)
  },

  /** Where the player and the oncoming cars are. */
  oncPts(it: Intersection): KeptList<Taken> {
    return takenPoints(this, it)
  },

  /** m that are free of such points, and whether it is the player's body that ends them. Read it at once. */
  oncBlock(car: OncomingCar, look: number): Readonly<typeof block> {
    const it = car.it!
    const points = this.oncPts(it)
    block.gap = UNLIMITED
    block.player = false
    for (let d = 0; d <= look; d += STEP) {
      const point = pointAt(car, d, points)
      if (!point) continue
      block.gap = Math.max(0, d - STEP)
      block.player = !point.by
      return block
    }
    if (Math.abs(it.zStop - this.p.z) > 150) return block
    const way = this.plFut(it)
    for (let d = 0; d <= FUTURE.look; d += STEP) {
      if (!pointAt(car, d, way)) continue
      // Who is on top of the place already clears it, and doesn't stop across the player's way.
      if (d - SHORT > (car.v * car.v) / (2 * GIVES_WAY) + 1) block.gap = d - SHORT
      break
    }
    return block
  },

  /**
   * m until a car's body would touch another.
   * @param hasWaited it minds no cross-street car that stands: each would wait for the other for good
   */
  oncBoxBlock(car: OncomingCar, look: number, hasWaited: boolean): number {
    const line = car.s < car.sStop + 0.05 ? car.sStop - car.s : -1
    const { x, z, th } = bodyAt(car, 0)
    candidates.length = 0
    const around = this.oncTargets(car.it!)
    for (let i = 0; i < around.count; i++) {
      const other = around.items[i]
      const dx = other.x - x
      const dz = other.z - z
      if (hasWaited && other.way === 'cross' && other.o.v < 0.1) continue
      if (other.o === car || Math.abs(dx) > look + 20 || Math.abs(dz) > look + 20) continue
      const isAhead = dx * Math.sin(th) - dz * Math.cos(th) > 0
      const crosses = Math.cos(other.th - th) <= CROSSING
      // One behind gives way itself; and inside the junction, whoever crosses is gone in a moment.
      if ((other.way === 'path' && !isAhead) || (crosses && (car.toRoad || line < 0) && other.o.v >= 1)) continue
      if (!boxOverlap(own, other)) candidates.push(other)
      else if (!crosses && isAhead) return 0
    }
    for (let d = STEP; d <= look && candidates.length; d += STEP) {
      bodyAt(car, d)
      for (const other of candidates) {
        if (!boxOverlap(own, other)) continue
        const waitsAtLine = line >= 0 && Math.cos(other.th - th) <= CROSSING
        return waitsAtLine ? Math.min(d - STEP, line) : d - STEP
      }
    }
    return UNLIMITED
  },
} satisfies TrafficRoom

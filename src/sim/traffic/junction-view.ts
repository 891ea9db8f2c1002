// Who is where around a junction, in its own frame: x to the right, y forward from the stop line.

import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Intersection } from '../../world/junction'
import { pathAt } from '../../world/junction-path'
import { crossFar } from '../../world/junction-shape'
import { type Box, FRONT, REAR } from '../contact/boxes'
import { CROSS_CAR } from '../contact/targets'
import { emptyPose } from '../pose'
import type { CrossCar, GhostCar, OncomingCar, TrafficCar } from './car'
import { type KeptList, perJunction } from './kept-list'
import type { TrafficRoom } from './state'

/** A vehicle near a junction. Its box lies in the frame with z = -y, so that boxes meet as they do in the world. */
export interface Neighbour extends Box {
  o: TrafficCar | OncomingCar | CrossCar | GhostCar
  /** drives the player's way, towards him on the road, on a path through this junction, across, or off his road */
  way: 'along' | 'towards' | 'path' | 'cross' | 'ghost'
}

/** The player's body: its middle and heading, half its length and width, and half its extent along x and y. */
export interface PlayerInFrame {
  x: number
  y: number
  a: number
  hl: number
  hw: number
  hx: number
  hy: number
}

/** The ground that the player covers now and in the next moment. */
export interface Footprint {
  x0: number
  x1: number
  y0: number
  y1: number
}

/** m before the stop line and behind the junction within which cars are neighbours; and around it, ghosts */
const BEFORE = 30
const BEHIND = 60
const GHOSTS = 90
/** s of the player's way that count as taken */
const STRETCH = 1.2
/** m: a cross-street car this far from the player needs the place where he stands */
const NEEDS = 35

const frame = emptyFrame()
const pose = emptyPose()
const onPath = { x: 0, y: 0, a: 0, k: 0 }
const player: PlayerInFrame = { x: 0, y: 0, a: 0, hl: 0, hw: 0, hx: 0, hy: 0 }
const footprint: Footprint = { x0: 0, x1: 0, y0: 0, y1: 0 }

/** A point of the world in the frame; `ifLocal` without a record. */
export const frameX = ({ IF }: Intersection, x: number, z: number): number => (x - IF.x) * IF.rx + (z - IF.z) * IF.rz
export const frameY = ({ IF }: Intersection, x: number, z: number): number => (x - IF.x) * IF.rz - (z - IF.z) * IF.rx

/** Half of what a box of half length `hl` and half width `hw` covers across a direction that it is turned from by `a`. */
export const halfAcross = (hl: number, hw: number, a: number): number =>
  hl * Math.abs(Math.sin(a)) + hw * Math.abs(Math.cos(a))

function enter(list: KeptList<Neighbour>, o: Neighbour['o'], way: Neighbour['way'], x: number, y: number, a: number) {
  const one = list.add()
  const size = 'len' in o ? o : CROSS_CAR
  one.o = o
  one.way = way
  one.x = x
  one.z = -y
  one.th = a
  one.len = size.len
  one.w = size.w
}

const neighbours = perJunction<Neighbour>(
  () => ({ o: null as never, way: 'along', x: 0, z: 0, th: 0, len: 0, w: 0 }),
  (list, { world, cars, onc, ghosts }, it) => {
    const onRoad = (car: TrafficCar | OncomingCar, way: 'along' | 'towards') => {
      if (car.z + car.len < it.zStop - BEFORE || car.z > it.zEnd + BEHIND) return
      const f = world.frame(car.z + car.len / 2, frame)
      const x = f.x + f.rx * car.x
      const z = f.z + f.rz * car.x
      enter(list, car, way, frameX(it, x, z), frameY(it, x, z), f.th - it.IF.th + (way === 'along' ? 0 : Math.PI))
    }
    for (let i = 0; i < onc.length; i++) {
      const car = onc[i]
      if (!car.it) onRoad(car, 'towards')
      if (car.it !== it || !car.P) continue
      const { x, y, a } = pathAt(car.P, car.s - car.len / 2, onPath)
      enter(list, car, 'path', x, y, a)
    }
    for (const car of it.cross ?? []) {
      if (!car.gone) enter(list, car, 'cross', car.u, car.z - it.zStop, (car.dir * Math.PI) / 2)
    }
    for (let i = 0; i < cars.length; i++) onRoad(cars[i], 'along')
    for (const ghost of ghosts) {
      const x = frameX(it, ghost.x, ghost.z)
      const y = frameY(it, ghost.x, ghost.z)
      if (x * x + y * y < GHOSTS ** 2) enter(list, ghost, 'ghost', x, y, ghost.th - it.IF.th)
    }
  },
)

export const junctionView = {
  /** Every vehicle around a junction but the player's, as it stood when the first one asked in this step. */
  oncTargets(it: Intersection): KeptList<Neighbour> {
    return neighbours(this, it)
  },

  /** By the body's own heading, not the road's. Read it at once. */
  plIF(it: Intersection): Readonly<PlayerInFrame> {
    const { body } = this
    const { x, z, th } = this.playerPose(pose)
    const front = body?.front ?? FRONT
    const rear = body?.rear ?? REAR
    const ahead = (front - rear) / 2
    player.a = th - it.IF.th
    player.x = frameX(it, x, z) + ahead * Math.sin(player.a)
    player.y = frameY(it, x, z) + ahead * Math.cos(player.a)
    player.hl = (front + rear) / 2
    player.hw = (body?.width ?? CROSS_CAR.w) / 2
    player.hx = halfAcross(player.hl, player.hw, player.a)
    player.hy = halfAcross(player.hw, player.hl, player.a)
    return player
  },

  /** Read it at once. */
  playerFootprint(it: Intersection): Readonly<Footprint> {
    const { x, y, a, hx, hy } = this.plIF(it)
    const way = Math.max(0, this.p.v) * STRETCH
    footprint.x0 = x - hx + Math.min(0, way * Math.sin(a))
    footprint.x1 = x + hx + Math.max(0, way * Math.sin(a))
    footprint.y0 = y - hy + Math.min(0, way * Math.cos(a))
    footprint.y1 = y + hy + Math.max(0, way * Math.cos(a))
    return footprint
  },

  /** Whether the player is inside a junction, in the way of a cross-street car: then nobody else enters it. */
  playerClearing(it: Intersection): boolean {
    if (this.demo || !it.IF || !it.cross?.length) return false
    const { x, y, hx, hy } = this.plIF(it)
    const left = -C.HALF - Math.max(it.owIn, it.owS)
    if (y + hy <= 0.5 || y - hy >= crossFar(it) + 2 || x - hx > C.HALF + 0.5 || x + hx < left - 0.5) return false
    const { y0, y1 } = this.playerFootprint(it)
    return it.cross.some(({ gone, z, u, dir }) => {
      const lane = z - it.zStop
      const ahead = (x - u) * dir
      return !gone && lane > y0 - 1 && lane < y1 + 1 && ahead > -hx - CROSS_CAR.len / 2 && ahead < hx + NEEDS
    })
  },
} satisfies TrafficRoom

// The other carriageway of a highway: nobody drives there but pictures. Behind an entry it runs into a hill, for the
// highway's own segments begin to show it only where the merge is over.

import { C } from '../../../world/constants'
import { emptyFrame, type RoadFrame } from '../../../world/frames'
import { HW } from '../../../world/highway/constants'
import type { Gore } from '../../../world/highway/route'
import type { Segment } from '../../../world/segments'
import type { World } from '../../../world/world'
import { type Point, type Rgb, UP } from '../../geometry'
import { colors } from '../../look/colors'
import { box, CLOSED } from '../../shapes'
import type { Chunk } from '../chunk'
import { crossWall, type Span, sheet, spanOf } from '../faces'
import { GH } from '../ground'
import { TUNNEL_LOW } from '../structures/bores'
import { guard, jersey } from './barriers'
import { highwayAsphalt, paintLine } from './markings'

/** Lateral positions, m: the median's barrier, the asphalt from and to, the end of the shoulder, and of the ground */
const MEDIAN = -6
const INNER = -6.45
const OUTER = -17.75
const SHOULDER = -20.8
const GROUND = -21.1
const LANE_LINES = [-10.75, -14.25]
/** m of carriageway before the portal and inside the hill; and how many of them have a median of their own */
export const APPROACH = 70
const INSIDE = 10
const WITH_MEDIAN = 60
/** m: the portal's walls, its opening and its top; the hill's height, and how far it falls to the sides and the rear */
const PORTAL = { wall: 0.75, clear: 4.8, top: 5.4 }
const HILL = { top: 5.46, side: 4.25, rear: 12, roadSide: 3, narrows: 2 }

export function oppositeRoad(chunk: Chunk, s: Segment, asphalt: Rgb): void {
  const span = spanOf(s)
  sheet(chunk, span, [OUTER, 0], [INNER, 0], asphalt)
  sheet(chunk, span, [SHOULDER, 0], [OUTER, 0], colors.shoulder)
  paintLine(chunk, span, -7.425, 0.15, colors.yellow)
  paintLine(chunk, span, OUTER + 0.075, 0.15)
  if (s.i % 3 === 0) for (const u of LANE_LINES) paintLine(chunk, [s.z, s.z + 4], u, 0.16)
  guard(chunk, ...span, SHOULDER - 0.05, -1)
}

/** One segment of the small world that `oncomingApproach` makes. */
export function oncomingApproachRoad(chunk: Chunk, s: Segment, portal: number): void {
  oppositeRoad(chunk, s, highwayAsphalt(s))
  sheet(chunk, spanOf(s), [INNER, 0], [MEDIAN, 0], colors.shoulder)
  if (s.z < portal + WITH_MEDIAN) jersey(chunk, ...spanOf(s), MEDIAN, -1, MEDIAN - INNER)
  if (s.z === portal) portalInHill(chunk, portal)
}

function portalInHill(chunk: Chunk, z: number): void {
  const { wall, clear, top } = PORTAL
  const [left, right]: Span = [GROUND - wall, INNER + wall]
  const F = chunk.frameAt(z, 0)
  box(chunk.B, F, left, GROUND, 0, top, 0, INSIDE, colors.barrier)
  box(chunk.B, F, INNER, right, 0, top, 0, INSIDE, colors.barrier)
  box(chunk.B, F, left, right, clear, top, 0, INSIDE, colors.barrier, null, CLOSED)
  crossWall(chunk, z - INSIDE, [GROUND, INNER], 0, clear, -1, TUNNEL_LOW)

  const [front, back] = [z - 0.5, z - INSIDE - 1]
  const high = (at: number, u: number) => chunk.P(at, u, HILL.top)
  const low = (at: number, u: number) => chunk.P(at, u, GH)
  const feet = [left - HILL.side, right + HILL.roadSide] as const
  const tip = right - HILL.narrows
  const rear = back - HILL.rear
  sheet(chunk, [back, front], [left, HILL.top], [right, HILL.top], colors.grass2)
  // The slopes make way for the ramp and the street. A toll plaza is still wide at the rear: there the hill narrows.
  const slope = (...corners: [Point, Point, Point, Point]) =>
    chunk.groundQuad(...corners, UP, colors.grass2, undefined, true)
  slope(high(front, left), high(back, left), low(rear, feet[0]), low(front, feet[0]))
  slope(high(front, right), high(back, right), low(back, feet[1]), low(front, feet[1]))
  slope(high(back, right), low(rear, tip), low(back, feet[1]), low(back, feet[1]))
  slope(high(back, left), high(back, right), low(rear, tip), low(rear, feet[0]))
  crossWall(chunk, front, [feet[0], left], GH, [GH, HILL.top], -1, colors.grass2)
  crossWall(chunk, front, [right, feet[1]], GH, [HILL.top, GH], -1, colors.grass2)
}

/** Where the other carriageway comes out of the hill behind an entry, on the road that was taken there. */
export function portalBehind(road: World, { z }: Gore): { portal: number; hasPlaza: boolean } {
  const rampEnd = z + road.hwRampSegments('on') * C.SEG
  const next = road.segAt(rampEnd + C.SEG)
  const barrier = next?.hw === 'wid' ? next.zb : undefined
  if (barrier === undefined) return { portal: rampEnd, hasPlaza: false }
  return { portal: barrier + (HW.TN - HW.BAR + HW.IN_NN) * C.SEG, hasPlaza: true }
}

/**
 * The last metres of the other carriageway at an entry, as a straight road of its own; null at any other fork.
 * @param ramp that branch of the fork's scenery: where the entry was missed, the main road is another one
 */
export function oncomingApproach(world: World, gore: Gore, ramp: World): World | null {
  if (gore.kind !== 'on') return null
  const driven = gore.dir === 'S' ? ramp : world
  const { portal, hasPlaza } = portalBehind(driven, gore)
  const anchor = (hasPlaza ? driven : ramp).frame(portal - 0.01, emptyFrame())
  const frame = (z: number, out: RoadFrame): RoadFrame =>
    Object.assign(out, anchor, { x: anchor.x + anchor.rz * (z - portal), z: anchor.z - anchor.rx * (z - portal) })
  const segs = Array.from({ length: (INSIDE + APPROACH) / C.SEG }, (_, k): Partial<Segment> => {
    const z = portal - INSIDE + k * C.SEG
    const { x: X, y, z: Z, th } = frame(z, emptyFrame())
    return { i: z / C.SEG, z, X, Z, th, dth: 0, y1: y, y2: y, sp: [], oncomingApproach: portal }
  })
  return Object.assign(Object.create(ramp), { first: segs[0].i, segs, frame })
}

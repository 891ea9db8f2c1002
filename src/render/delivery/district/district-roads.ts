// The district's asphalt with its markings, kerbs and sidewalks.
import { line, type RoadLine } from '../../../delivery/district/geometry'
import { KERB_HEIGHT as CURB } from '../../../delivery/district/ground'
import type { DistrictJunction, DistrictRoad } from '../../../delivery/district/records'
import { asphalt, corridor } from '../../../delivery/district/specs'
import type { RoadFrame } from '../../../world/frames'
import type { World } from '../../../world/world'
import type { Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import type { Chunk } from '../../street/chunk'
import { KERB_W, kerb, LINE_H, MARK_H, SIDES } from '../../street/ground'

/** m from a junction's asphalt to both edges of the zebra, to the stop line, to the bike lane and to the lines between the lanes */
const ZEBRA = [0.8, 4]
const STOP = 4.4
const BIKE_FROM = 4.2
const LINES_FROM = 5.4

/** Lets the builders of the street draw along a straight line, for a camera that sees everything from all sides. */
export function drawOn(chunk: Chunk, { x, z, th, fx, fz, rx, rz }: RoadLine): Chunk {
  const frame = (at: number, o: RoadFrame) => Object.assign(o, { x: x + fx * at, y: 0, z: z + fz * at, th, rx, rz })
  chunk.world = { frame, freeCamera: true } as unknown as World
  return chunk
}

/** Along it counts as x does, and across it as z does from `z` on. */
export const eastwards = (z: number): RoadLine => line(0, z, Math.PI / 2)

export function drawRoad(chunk: Chunk, road: DistrictRoad, crossings: readonly DistrictRoad[]): void {
  drawOn(chunk, road.axis === 'z' ? line(road.at, 0, Math.PI) : eastwards(road.at))
  const half = asphalt(road.type)
  crossings.slice(1).forEach((b, k) => {
    const a = crossings[k]
    const [z0, z1] = [a.at + asphalt(a.type), b.at - asphalt(b.type)]
    chunk.strip(z0, z1, -half, half, 0, k % 2 ? colors.road2 : colors.road)
    markings(chunk, road, z0, z1)
    // The corners belong to the junctions.
    const [w0, w1] = [a.at + corridor(a.type), b.at - corridor(b.type)]
    for (const s of SIDES) {
      kerb(chunk, w0, w1, s, half)
      chunk.strip(w0, w1, s * (half + KERB_W), s * corridor(road.type), CURB, colors.walk)
      chunk.strip(w0, w1, s * (half + 1.05), s * (half + 1.35), CURB + 0.003, colors.tactile)
    }
  })
}

function markings(chunk: Chunk, { type }: DistrictRoad, z0: number, z1: number): void {
  const { car, bike, lanes } = type
  const half = asphalt(type)
  const [near, far] = ZEBRA
  for (let u = 0.4 - half; u < half - 0.4; u += 1.25) {
    chunk.strip(z0 + near, z0 + far, u, u + 0.6, LINE_H, colors.line)
    chunk.strip(z1 - far, z1 - near, u, u + 0.6, LINE_H, colors.line)
  }
  chunk.strip(z1 - STOP - 0.45, z1 - STOP, 0, car, MARK_H, colors.line)
  chunk.strip(z0 + STOP, z0 + STOP + 0.45, -car, 0, MARK_H, colors.line)

  const [m0, m1] = [z0 + LINES_FROM, z1 - LINES_FROM]
  const solid = (u: number, width: number, color: Rgb, from = m0, to = m1) =>
    chunk.strip(from, to, u - width / 2, u + width / 2, LINE_H, color)
  function dashes(u: number, color: Rgb): void {
    for (let z = m0; z < m1; z += 6) solid(u, 0.15, color, z, Math.min(z + 2, m1))
  }
  if (lanes === 1) dashes(0, colors.yellow)
  for (const s of SIDES) {
    if (lanes > 1) {
      solid(s * 0.175, 0.15, colors.yellow)
      dashes((s * car) / 2, colors.line)
    }
    if (!bike) continue
    chunk.strip(z0 + BIKE_FROM, z1 - BIKE_FROM, s * (car + 0.15), s * half, 0.006, colors.bikeLane)
    solid(s * car, 0.16, colors.line)
  }
}

export function drawJunction(chunk: Chunk, { x, z, hx, hz, cx, cz, arms }: DistrictJunction): void {
  drawOn(chunk, eastwards(z))
  const paving = (x0: number, x1: number, u0: number, u1: number) =>
    chunk.strip(x + x0, x + x1, u0, u1, CURB, colors.walk)
  /** North (-1) or south of the asphalt. */
  function kerbAlong(x0: number, x1: number, s: number): void {
    chunk.strip(x + x0, x + x1, s * hz, s * (hz + KERB_W), CURB + 0.002, colors.curb)
    chunk.curbFace(x + x0, x + x1, s * hz, -s)
  }
  /** West (-1) or east of it. */
  function kerbAcross(e: number, u0: number, u1: number): void {
    const at = (u: number, h: number) => chunk.P(x + e * hx, u, h)
    chunk.strip(x + e * hx, x + e * (hx + KERB_W), u0, u1, CURB + 0.002, colors.curb)
    chunk.B.quad(at(u0, 0), at(u1, 0), at(u1, CURB), at(u0, CURB), [-e, 0, 0], colors.curb)
  }

  chunk.strip(x - hx, x + hx, -hz, hz, 0, colors.road)
  for (const s of SIDES) {
    for (const e of SIDES) {
      paving(e * hx, e * cx, s * hz, s * cz)
      kerbAlong(e * hx, e * cx, s)
      kerbAcross(e, s * hz, s * cz)
    }
    // Where no road leaves, the sidewalk goes through.
    if (!arms[s < 0 ? 'n' : 's']) {
      paving(-hx, hx, s * hz, s * cz)
      kerbAlong(-hx, hx, s)
    }
    if (!arms[s < 0 ? 'w' : 'e']) {
      paving(s * hx, s * cx, -hz, hz)
      kerbAcross(s, -hz, hz)
    }
  }
}

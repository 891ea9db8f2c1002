// What a walker decides at the corner of a junction, and where he stands there.
import { clamp } from '../../core/math'
import { between, pick } from '../../core/random'
import type { Intersection } from '../../world/junction'
import { type Band, END_Y, kerb, sideOf, waitingKerb } from './bands'
import { STUB_LEN, walkable } from './roadside'
import type { Walkers } from './set'
import { A0, A1, type GoTo, length, type Side, type Walker } from './walker'

/** y where the exit's sidewalk is left for the main road's */
const EXIT_END = END_Y + STUB_LEN - 2
/** m between the places that two people choose */
const ROOM = 0.75

export function toIF(w: Walker, it: Intersection, x: number, y: number): void {
  Object.assign(w, { mode: 'if', it, x, y, seg: null, door: null, face: null } satisfies Partial<Walker>)
}

export function toRoad({ world }: Walkers, w: Walker, z: number, a: number, dir: Side): void {
  Object.assign(w, { mode: 'road', z, a, dir, seg: world.segAt(z), it: null, act: null } satisfies Partial<Walker>)
}

/** x of the lane that he likes on the sidewalk of the main road. */
export const laneBeside = (w: Walker, band: Band, side: Side): number =>
  side * (kerb(band, side) + clamp(w.pref, A0, A1))

export const laneAcross = ({ r }: Walkers, { y0, y1 }: Band): number => between(r, [y0 + 0.3, y1 - 0.3])

export const lineEnd = (band: Band, dir: Side): number => (dir > 0 ? EXIT_END : band.y1)

/** Along the exit's sidewalk. */
export function lineY(w: Walker, band: Band, dir: Side): void {
  const side = sideOf(w.x)
  const [inner, outer] = [side * (kerb(band, side) + A0), side * (kerb(band, side) + A1)]
  const [lo, hi] = side > 0 ? [inner, outer] : [outer, inner]
  w.side = side
  w.band = band
  w.act = { k: 'line', axis: 'y', dir, lo, hi, pref: laneBeside(w, band, side), end: lineEnd(band, dir) }
}

/** Beside the cross street. */
export function lineX(w: Walker, dir: Side): void {
  w.act = { k: 'line', axis: 'x', dir, lo: w.band!.y0, hi: w.band!.y1, pref: w.y, end: 0 }
}

/** He crosses, or goes on by a way that he didn't come. */
export function corner(set: Walkers, w: Walker, band: Band): void {
  const { r } = set
  const it = w.it!
  const side = sideOf(w.x)
  w.side = side
  w.band = band
  w.face = null
  w.stuck = 0
  if (!w.crossed) w.wantCross ??= r() < 0.5
  if (!w.crossed && w.wantCross && !band.none) {
    w.act = waitSpot(set, it, band, side)
    return
  }
  const legs: GoTo['after'][] = []
  if (w.from !== 'out' && !(side > 0 ? it.noR : it.noL)) legs.push('out')
  if (w.from !== 'main' && !band.none) legs.push('main')
  const after = pick(r, legs) ?? (band.none ? 'out' : 'main')
  const drawPoint = () => ({ y: laneAcross(set, band), x: side * (kerb(band, side) + between(r, [1.2, 3.7])) })
  let point = drawPoint()
  for (let tries = 0; tries < 6 && isCrowded(set, w, point); tries++) point = drawPoint()
  if (after === 'main') point = { x: laneBeside(w, band, side), y: band.out < 0 ? band.y0 : band.y1 }
  // The rounded kerb may reach beyond the point.
  else point.x = side * Math.max(Math.abs(point.x), waitingKerb(band, side) + 0.4)
  w.act = { k: 'to', ...point, after }
}

function isCrowded({ list }: Walkers, w: Walker, { x, y }: { x: number; y: number }): boolean {
  const isNear = (o: { x: number; y: number }) => length(o.x - x, o.y - y) < ROOM
  return list.some(o => o !== w && o.it === w.it && (isNear(o) || (o.act?.k === 'to' && isNear(o.act))))
}

/** A place at the kerb, or in a second row where that is full. */
export function waitSpot({ r, list }: Walkers, it: Intersection, band: Band, side: Side): GoTo {
  const taken = list.flatMap<{ x: number; y: number }>(o => {
    if (o.it !== it) return []
    return o.act?.k === 'wait' ? o : o.act?.k === 'to' && o.act.after === 'wait' ? o.act : []
  })
  let best = { x: 0, y: 0, room: -1 }
  for (let tries = 0; tries < 10 && best.room < ROOM; tries++) {
    const x = side * (waitingKerb(band, side) + (tries < 6 ? 0 : 0.7) + between(r, [0.45, 1.05]))
    const y = between(r, [band.c0 + 0.3, band.c1 - 0.3])
    const room = Math.min(9, ...taken.map(o => length(o.x - x, o.y - y)))
    if (room > best.room) best = { x, y, room }
  }
  return { k: 'to', x: best.x, y: best.y, after: 'wait' }
}

/** The yaw that looks across the main road from his corner. */
export const acrossRoad = ({ it, side }: Walker): number => Math.atan2(-side * it!.IF.rx, -side * it!.IF.rz)

export function arrive(set: Walkers, w: Walker, { after }: GoTo): void {
  const { world } = set
  const [it, band] = [w.it!, w.band!]
  w.vx = w.vy = w.stuck = 0
  if (after === 'wait') {
    w.act = { k: 'wait', t: 0, react: between(set.r, [0.15, 0.95]), x1: null }
    w.face = acrossRoad(w)
  } else if (after === 'out') lineX(w, w.side)
  else if (band.out > 0) lineY(w, band, 1)
  else {
    const z = it.zStop + w.y
    if (world.inters.includes(it) && walkable(world, world.segAt(it.zStop - 0.3), w.side)) {
      toRoad(set, w, z, Math.abs(w.x) - kerb(band, w.side), -1)
    } else if (set.seen(w.wx, w.wz)) {
      w.from = 'main'
      corner(set, w, band)
    } else w.dead = true
  }
}

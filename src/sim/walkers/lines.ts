// The straight ways that lead from a junction and to it: beside the cross street, and along the exit's sidewalk.
import { aligned, kerb, sceneryBoxes } from './bands'
import { corner, lineEnd, toRoad } from './corners'
import type { Blocks } from './lanes'
import { kerbOf, staticObs, walkable } from './roadside'
import type { Walkers } from './set'
import { EDGE_AHEAD } from './sidewalk'
import type { Line, Walker } from './walker'

/** m from the kerb along the cross street: the corner, where he goes when nobody sees him, and where his way ends */
const X_CORNER = 3.5
const X_OUT = 38
const X_END = 95
/** m along the line in which he minds things and people; s before a blocked way until he turns back */
const AROUND = 3
const PATIENCE = 1.5

// Spelled out: to read a number by a name that is not known beforehand makes garbage.
const along = (w: Walker, axis: Line['axis']): number => (axis === 'x' ? w.x : w.y)
const across = (w: Walker, axis: Line['axis']): number => (axis === 'x' ? w.y : w.x)

export function lineStep(set: Walkers, w: Walker, line: Line, dt: number): void {
  if (w.wait > 0) {
    w.wait -= dt
    return
  }
  const { axis, dir } = line
  const s = along(w, axis)
  const l = across(w, axis)
  const blocks = lineObs(set, w, line)
  const lane = blocks.pickLane(s, dir, l, line.pref, line.lo, line.hi)
  if (lane === null) {
    w.stuck += dt
    if (w.stuck > PATIENCE) turnBack(w, line)
    return
  }
  w.stuck = 0
  const aside = blocks.stepAcross(s, l, lane, dt)
  if (axis === 'x') w.y = aside
  else w.x = aside
  if (!isThreatened(set, w, line) && blocks.canWalkOn(s, dir, aside)) {
    if (axis === 'x') w.x += dir * w.speed * dt
    else w.y += dir * w.speed * dt
  }
  if (axis === 'x') endAcross(set, w, line)
  else if ((w.y - line.end) * dir >= 0) endAlong(set, w, line)
}

function turnBack(w: Walker, line: Line): void {
  w.stuck = 0
  w.wait = 0.5
  line.dir = line.dir > 0 ? -1 : 1
  line.end = lineEnd(w.band!, line.dir)
}

function lineObs(set: Walkers, w: Walker, { axis, dir, end }: Line): Blocks {
  const { world, list } = set
  const it = w.it!
  const s = along(w, axis)
  const l = across(w, axis)
  const blocks = set.blocks.clear()
  const [from, to] = [s - AROUND, s + AROUND]
  const things = sceneryBoxes(world, it, set.sceneOf(it))
  for (let i = 0; i < things.length; i++) {
    const thing = things[i]
    if (axis === 'x') {
      if (thing.s1 > from && thing.s0 < to) blocks.add(thing.s0, thing.s1, thing.l0, thing.l1)
    } else if (thing.l1 > from && thing.l0 < to) blocks.add(thing.l0, thing.l1, thing.s0, thing.s1)
  }
  // Near its end the exit has the things of the main road too.
  const z = it.zStop + w.y + AROUND
  const seg = axis === 'y' && w.y > (dir > 0 ? end : lineEnd(w.band!, 1)) - 8 && aligned(it) && world.segAt(z)
  if (seg) staticObs(blocks, world, seg, w.side, z, 2 * AROUND, it.zStop)
  for (let i = 0; i < list.length; i++) {
    const o = list[i]
    if (o === w || o.it !== it) continue
    const ahead = along(o, axis) - s
    if (Math.abs(ahead) >= AROUND || Math.abs(across(o, axis) - l) >= 1.5) continue
    const goesAlong = o.act?.k === 'line' && o.act.axis === axis && o.act.dir === dir
    const isFollowed = goesAlong && ahead * dir > 0.7 && o.speed >= 0.85 * w.speed
    if (!isFollowed) blocks.addPerson(along(o, axis), across(o, axis))
  }
  return blocks
}

/** Whether a vehicle is in his next step. Out of one that has come up to him he walks on. */
function isThreatened({ vehicles }: Walkers, { it, x, y }: Walker, { axis, dir }: Line): boolean {
  const step = dir * EDGE_AHEAD
  return !!vehicles.threatIn(it!.IF, axis === 'x' ? x + step : x, axis === 'y' ? y + step : y)
}

function endAcross(set: Walkers, w: Walker, line: Line): void {
  const off = Math.abs(w.x) - kerb(w.band!, w.side)
  if (line.dir === w.side) {
    w.dead = (off > X_OUT && !set.seen(w.wx, w.wz)) || (off > X_END && set.hidden(w.wx, w.wz))
    // The player has turned into this street, and would see him vanish.
    if (off > X_END) turnBack(w, line)
  } else if (off < X_CORNER) {
    w.from = 'out'
    corner(set, w, w.band!)
  }
}

function endAlong(set: Walkers, w: Walker, line: Line): void {
  const { world } = set
  const it = w.it!
  if (line.dir < 0) {
    w.from = 'main'
    corner(set, w, w.band!)
    return
  }
  const z = it.zStop + w.y
  const seg = world.segAt(z + EDGE_AHEAD)
  const isOnRoad = aligned(it) && world.inters.includes(it)
  if (isOnRoad && walkable(world, seg, w.side)) {
    const a = Math.abs(w.x) - kerbOf(seg, w.side)
    if (staticObs(set.blocks.clear(), world, seg, w.side, z, AROUND).laneFree(z - 0.35, z + 0.35, a)) {
      toRoad(set, w, z, a, 1)
      return
    }
  }
  if (!set.seen(w.wx, w.wz)) w.dead = true
  // A bridge, a ramp or a bend comes next: straight on he would walk off the sidewalk.
  else if (w.y > lineEnd(w.band!, 1) + AROUND) turnBack(w, line)
  else line.end += 0.5
}

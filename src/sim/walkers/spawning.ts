// Where new people come from: out of doors, or from where nobody looks. The draws have a fixed order.
import { between } from '../../core/random'
import { emptyFrame } from '../../world/frames'
import type { Intersection } from '../../world/junction'
import { ifPoint } from '../../world/junction-shape'
import { cycleOf, greenOf } from '../../world/signals'
import { aligned, type Band, END_Y, geo, kerb, sceneryBoxes } from './bands'
import { acrossRoad, laneAcross, laneBeside, lineX, lineY, toIF, toRoad, waitSpot } from './corners'
import { ifPose } from './junction'
import { doorFace, isWayToDoorFree, kerbOf, STUB_LEN, staticObs, stubCover, walkable } from './roadside'
import type { Walkers } from './set'
import { INSIDE, roadPose } from './sidewalk'
import { BODY, drawSide, newWalker, type Side, type Walker } from './walker'

/** attempts for one walker, and s between two rounds of them */
const TRIES = 4
const PAUSE = [0.25, 0.55] as const
/** m from the camera between which a door may open, and how often it does */
const DOORS = { from: 12, to: 110, share: 0.7 }
/** m from the player between which junctions gather people; s before the end of the green from which they do */
const CROWDS = { behind: 40, ahead: 450, before: 24 }
/** m from the camera beyond which somebody may just be there, and from the kerb where he sets off otherwise */
const UNNOTICED = 75
const WALKS_IN = [24, 36] as const

const frame = emptyFrame()
const point = { x: 0, z: 0 }

/**
 * A walker that is made and then refused still uses up an id and its draws, so ids in the list
 * have gaps.
 */
const make = (set: Walkers): Walker => newWalker(++set.id, set.r)

/**
 * Crowd members stay out of `count`, so a full corner doesn't stop the sidewalks from being
 * peopled. They do count in `list.length`, which the cap limits.
 */
export function spawn(set: Walkers, dt: number): void {
  const { list, target } = set
  let count = 0
  for (let i = 0; i < list.length; i++) if (!list[i].crowd) count++
  if (set.fill) {
    // With a target of 10 this makes at most 40 attempts, so a poor stretch of road may start with
    // fewer people.
    for (let i = 0; i < TRIES * target && count < target; i++) if (onSidewalk(set)) count++
  } else {
    set.spawnT -= dt
    // The timer runs on while the target is met, so the first gap after a long full spell is
    // filled at once.
    if (set.spawnT <= 0 && count < target && list.length < set.cap) {
      set.spawnT = between(set.r, PAUSE)
      for (let i = 0; i < TRIES; i++) if (onSidewalk(set)) break
    }
  }
  for (const it of set.world.inters) gather(set, it)
}

function onSidewalk(set: Walkers): boolean {
  const { world, r, fill } = set
  const z = between(r, [set.lo, set.hi])
  const side = drawSide(r)
  const seg = world.segAt(z)
  // Beyond a junction the sidewalk may belong to that junction's exit. There he is placed in its
  // frame, with `y` counted from `zStop`.
  const it = seg && !seg.inter && stubCover(world, z)
  if (it) return onExit(set, it, side, z - it.zStop)
  if (z < 0 || !walkable(world, seg, side)) return false

  const w = make(set)
  const face = fill ? null : doorFace(world, seg, side, z)
  w.side = side
  toRoad(set, w, z, w.pref, drawSide(r))
  const f = world.frame(z, frame)
  const u = side * (kerbOf(seg, side) + w.a)
  const [x, Z] = [f.x + f.rx * u, f.z + f.rz * u]
  const away = set.dist(x, Z)
  const blocks = staticObs(set.blocks.clear(), world, seg, side, z, 6)
  // The share is drawn only where a door is in range. If that draw fails he needs a hidden place,
  // like anyone without a door.
  if (face !== null && away > DOORS.from && away < DOORS.to && r() < DOORS.share) {
    if (!isWayToDoorFree(blocks, z, w.pref, face)) return false
    // He starts behind the house front and `doorStep` brings him to his lane. With the face at 3
    // and `pref` at 1.2 he goes from 3.5 to 1.2, about 2.3 s at 1 m/s. As `enter` is false, he
    // then walks on instead of ending.
    w.a = face + INSIDE
    w.door = { a: w.pref, enter: false }
  } else {
    if ((!fill && !set.hidden(x, Z)) || !blocks.laneFree(z - 0.4, z + 0.4, w.a)) return false
    if (set.list.some(o => o.mode === 'road' && o.side === side && Math.abs(o.z - z) < 1.2)) return false
  }
  // Yaw points along (sin, cos) in x and z, while the road runs along (sin th, -cos th), hence the
  // half turn for `dir` > 0. Out of a door he faces the road.
  w.yaw = w.door ? Math.atan2(-side * f.rx, -side * f.rz) : (w.dir > 0 ? Math.PI : 0) - f.th
  roadPose(set, w, 0)
  set.list.push(w)
  return true
}

function onExit(set: Walkers, it: Intersection, side: Side, y: number): boolean {
  const scene = set.sceneOf(it)
  if (!it.IF || !aligned(it) || !scene || it.noS) return false
  const { far } = geo(set.world, it)
  const w = make(set)
  const x = laneBeside(w, far, side)
  if (y < END_Y + 1 || y > END_Y + STUB_LEN - 3 || !(set.fill || isHidden(set, it, x, y))) return false
  const boxes = sceneryBoxes(set.world, it, scene)
  if (boxes.some(b => b.s0 < x + BODY && b.s1 > x - BODY && b.l0 < y + 0.4 && b.l1 > y - 0.4)) return false
  // Both distances must be short to refuse him: somebody 1 m to the side at the same `y` is no
  // hindrance.
  if (set.list.some(o => o.it === it && Math.abs(o.x - x) < 0.8 && Math.abs(o.y - y) < 1.2)) return false
  const dir = drawSide(set.r)
  toIF(w, it, x, y)
  lineY(w, far, dir)
  w.yaw = (dir > 0 ? Math.PI : 0) - it.IF.th
  ifPose(set, w, 0)
  set.list.push(w)
  return true
}

/**
 * Leaves the world position in the shared `point`, which `atCorner` reads right after the call.
 */
function isHidden(set: Walkers, { IF }: Intersection, x: number, y: number): boolean {
  ifPoint(IF, x, y, point)
  return set.hidden(point.x, point.z)
}

/** Once in each cycle of its lights, late in the green: so people wait there when the player meets the red. */
function gather(set: Walkers, it: Intersection): void {
  const { lastZ, crowds, r } = set
  if (!it.IF || it.kingG || it.zEnd < lastZ - CROWDS.behind || it.zStop > lastZ + CROWDS.ahead) return
  const time = set.t + it.off
  const cycle = Math.floor(time / cycleOf(it))
  // Green opens the cycle. With 30 s of green in a cycle of 60, time 130 is 10 s in and leaves 20,
  // so people gather; at time 122 the 28 left are still too many.
  const greenLeft = greenOf(it) - (time % cycleOf(it))
  // During the red only a fill still gathers people. A junction without a scene isn't marked as
  // done, so it is asked again in the next step.
  if (crowds.get(it) === cycle || greenLeft > CROWDS.before || (greenLeft <= 0 && !set.fill) || !set.sceneOf(it)) return
  crowds.set(it, cycle)
  const { near, far } = geo(set.world, it)
  const most = set.target < 12 ? 2 : 3
  // For a target of 12 or more, draws of 0.5 and 0.5 give two people near and one far. The far
  // draw is made even where that band is missing.
  const [atNear, atFar] = [1 + Math.floor(r() * most), Math.floor(r() * most)]
  for (let i = 0; i < atNear + (far.none ? 0 : atFar) && set.list.length < set.cap; i++) {
    atCorner(set, it, i < atNear ? near : far)
  }
}

function atCorner(set: Walkers, it: Intersection, band: Band): void {
  const side = drawSide(set.r)
  const w = make(set)
  const spot = waitSpot(set, it, band, side)
  Object.assign(w, { side, band, act: spot, crowd: true, wantCross: true, from: 'out' } satisfies Partial<Walker>)
  toIF(w, it, spot.x, spot.y)
  // The order matters: `isHidden` fills `point` before `dist` uses it. Only when the spot is in
  // view and within 75 m does he start further out.
  if (!isHidden(set, it, w.x, w.y) && set.dist(point.x, point.z) <= UNNOTICED) {
    w.x = side * (kerb(band, side) + between(set.r, WALKS_IN))
    w.y = laneAcross(set, band)
    const boxes = sceneryBoxes(set.world, it, set.sceneOf(it))
    // If the start out there is in view or inside a box, he is dropped before he enters the list,
    // and the cycle still counts as served.
    if (!isHidden(set, it, w.x, w.y) || boxes.some(b => b.s0 < w.x && b.s1 > w.x && b.l0 < w.y && b.l1 > w.y)) return
    lineX(w, side > 0 ? -1 : 1)
  }
  w.yaw = acrossRoad(w)
  ifPose(set, w, 0)
  set.list.push(w)
}

// Who stands on the sidewalk: those beside the road are no reason to brake.
import { C } from '../../world/constants'
import { emptyProjection, type Projection } from '../../world/frames'
import type { Intersection } from '../../world/junction'
import { cornerOut, cornersOf, crossFar, EXIT, ifLocal } from '../../world/junction-shape'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { type Box, boxOutline } from '../contact/boxes'
import type { Ebike } from '../state'

/** Someone who walks along a road, or inside a junction; the street's drawing moves them. */
export interface StreetWalker {
  /** m, on the ground of the world */
  wx: number
  wz: number
  /** rad */
  yaw?: number
  mode: 'road' | 'if' | 'loose'
  /** in mode "road" */
  z?: number
  seg?: Segment | null
  /** in mode "if" */
  it?: Intersection | null
}

/** m, the side of the square that a walker takes */
export const WALKER = 0.6
/** m from its middle to its corners */
const WALKER_REACH = Math.SQRT1_2 * WALKER
/** m that a parked e-bike keeps from the kerb, and by which it may miss its place; m/s at which it stands */
const BIKE_REACH = 0.02
const BIKE_PLACED = 0.1
const BIKE_STANDS = 0.2

const on = emptyProjection()

/** Whether the road has a kerb and a sidewalk on both sides here. */
function hasSidewalks(s: Segment): boolean {
  const { kind, inter, hw, gs, bridge, tunnel, openL, openR, energyCityStation, networkOpening } = s
  const special = inter || hw || bridge || tunnel || energyCityStation || networkOpening
  return kind === 0 && !special && gs === undefined && !openL && !openR
}

/** Whether something that reaches `radius` metres around a point of the road lies wholly on a sidewalk. */
function onSidewalk(world: World, { z, u }: Pick<Projection, 'z' | 'u'>, radius: number): boolean {
  const s = world.segAt(z)
  if (!s || !hasSidewalks(s)) return false
  const left = -C.HALF - s.ow
  if (u < left - radius) return u >= left - C.WALK
  return u > world.energyBodyRightLimit(z) + radius && u <= C.HALF + C.WALK
}

/** Whether a point of a junction's frame lies clear of its road surface; a leg that is missing counts as road too. */
function besideJunction(it: Intersection, x: number, y: number, radius: number): boolean {
  if (!Number.isFinite(x) || !Number.isFinite(y)) return false
  const right = C.HALF + radius
  const near = EXIT.R.y - right
  const far = crossFar(it) + radius
  if (y >= near && y <= far) return false
  if (y <= far && x <= right && x >= -right - it.owIn) return false
  if (y >= near && x <= right && x >= -right - it.owS) return false
  return cornersOf(it).every(corner => cornerOut(corner, x, y, radius) > 0)
}

export function pedestrianOnSidewalk(world: World, { mode, wx, wz, z, seg, it }: StreetWalker): boolean {
  if (mode === 'road') {
    if (typeof z !== 'number' || !seg || world.segAt(z) !== seg) return false
    world.project(wx, wz, z, on)
    return world.segAt(on.z) === seg && onSidewalk(world, on, WALKER_REACH)
  }
  if (mode !== 'if' || !it?.IF || !world.inters.includes(it)) return false
  const { x, y } = ifLocal(it.IF, wx, wz)
  return besideJunction(it, x, y, WALKER_REACH)
}

/** Whether the delivery rider has put his e-bike back where it came from. */
export function returnedEbikeOnSidewalk(world: World, bike: Ebike, box: Box): boolean {
  const { phase, done, hit, pass, v, x, tx, z, len } = bike
  if (phase !== 'out' || done !== true || hit || pass) return false
  if (!(v >= 0 && v < BIKE_STANDS && tx > C.HALF && Math.abs(x - tx) <= BIKE_PLACED)) return false
  return boxOutline(box).every(([px, pz]) => onSidewalk(world, world.project(px, pz, z + len / 2, on), BIKE_REACH))
}

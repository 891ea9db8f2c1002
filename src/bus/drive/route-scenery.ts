// How a manifest becomes a landscape: the swing and height of the road, its limits and signs, the country beside it, and
// its bridges and tunnels.
import { C } from '../../world/constants'
import { SIGN_U } from '../../world/limits'
import type { RoadsideObject } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import { ROW } from '../../world/street/placing'
import type { BusRoute, Span } from '../manifest'
import type { BusWorld } from './world'

/** m before and behind a place that are kept free for it */
type Room = readonly [before: number, behind: number]
export const PLATFORM_ROOM: Room = [24, 16]
export const JUNCTION_ROOM: Room = [25, 120]

/** behind the guardrail */
const HIGHWAY_SIGN_U = 9.15
/** where the tour has left one city and not reached the other */
const TOUR_COUNTRY: Span = { start: 1300, end: 9400 }
/** a highway that ends before this ends at the service area */
const LAST_HIGHWAY_END = 8000
const TEA_UNTIL = 2300
/** where a mountain stands so that its foot leaves the tea rows free */
const BEHIND_TEA = 115

/** `every` in segments; `right` and `left` are lateral positions */
const MOUNTAINS = { every: 30, right: 80, left: -90, w: 48, h: 70 }
const LOW_HILLS = { every: 42, right: 100, left: -135, w: 65, h: 13 }

/** `length` is half of it. */
const WATERS = [
  { style: 'lake', z: 3690, u: 64, length: 74 },
  { style: 'sea', z: 4800, u: 110, length: 164 },
] as const

const holds = ({ start, end }: Span, z: number): boolean => start <= z && z < end

/** Whether what stands from `from` to `to` reaches into the room around `z`. */
export const overlaps = (from: number, to: number, z: number, [before, behind]: Room): boolean =>
  from < z + behind && to > z - before

export function removeObjects({ segs }: BusWorld, isGone: (o: RoadsideObject) => boolean): void {
  for (const s of segs) if (s.sp.some(isGone)) s.sp = s.sp.filter(o => !isGone(o))
}

/** Rises from 0 at a span's start to 1 in its middle, and falls to 0 again, without a kink. */
const hump = ({ start, end }: Span, z: number): number =>
  start < z && z < end ? Math.sin((Math.PI * (z - start)) / (end - start)) ** 2 : 0

/** Of the segment that starts at `z`. */
export const meanderCurve = ({ meanders }: BusRoute, z: number): number =>
  meanders.reduce((curve, it) => curve + it.angle * (hump(it, z + C.SEG) - hump(it, z)) * 5, 0)

export const height = ({ hills = [] }: BusRoute, z: number): number =>
  hills.reduce((y, hill) => y + hill.height * hump(hill, z), 0)

/** Takes the town away from a segment, and plants the country. */
function ruralize(s: Segment, scenery: BusRoute['scenery']): void {
  const { i, z } = s
  const isScenic = scenery === 'scenic'
  Object.assign(s, { fld: 1, mh: 0, gL: 1, gR: 1 })
  s.sp = s.hw || isScenic ? [] : s.sp.filter(o => o.t === 'lamp')
  if (i % 6 === 0) {
    const tree = { t: 'tree', sp: 1, L: ROW.front } as const
    s.sp.push(
      { ...tree, z: z + 1, u: 10.75, k: (i % 17) / 17, big: 1.5 },
      { ...tree, z: z + 3, u: s.hw ? -28 : -17.25, k: (i % 13) / 13, big: 1.8 },
    )
  }
  const { every, right, left, w, h } = isScenic ? MOUNTAINS : LOW_HILLS
  const beside = isScenic && z < TEA_UNTIL ? BEHIND_TEA : right
  if (i % every === 0) s.sp.push({ t: 'hill', z, u: (i / every) % 2 ? beside : left, w, h, d: 80, k: (i % 23) / 23 })
  if (scenery === 'country' && i % 30 === 0) s.sp.push({ t: 'busLandscape', style: 'field', z, u: 50 })
  if (isScenic && z < TEA_UNTIL && i % 20 === 0) s.sp.push({ t: 'busLandscape', style: 'tea', z, u: 50 })
}

function dress(s: Segment, { limit, speedZones, highway, scenery }: BusRoute): void {
  const zone = speedZones?.findLast(span => holds(span, s.z))
  s.lim = zone?.limit ?? limit ?? s.lim
  if (zone) s.limW = zone.reason
  if (highway?.some(span => holds(span, s.z))) {
    Object.assign(s, { hw: 'hw', pL: -C.HALF, pL2: -C.HALF, eL: 'med', eR: 'hw', ow: 0, opp: 1 })
  }
  const isRural = scenery === 'country' || scenery === 'scenic' || (scenery === 'tour' && holds(TOUR_COUNTRY, s.z))
  if (isRural) ruralize(s, scenery)
}

/** The segments on which a limit begins. */
const limitChanges = ({ segs }: BusWorld): Segment[] => segs.filter((s, i) => s.lim !== segs[i - 1]?.lim)

/** A mountain that would stand in the water steps back behind it. */
function layWaters(world: BusWorld): void {
  for (const { length, ...water } of WATERS) {
    world.at({ t: 'busLandscape', ...water })
    for (const o of world.segs.flatMap(({ sp }) => sp)) {
      if (o.t === 'hill' && o.u > 0 && Math.abs(o.z - water.z) < length + o.d) o.u = 2 * water.u + o.w
    }
  }
}

/** The community line stays the street that it is. */
export function decorate(world: BusWorld): void {
  const { route } = world
  if (!route.profile) return
  for (const s of world.segs) dress(s, route)
  if (route.scenery === 'country') {
    for (let z = 180; z < route.length; z += 300) world.box('house', 1, z, z + 15, 17.25, 9, 5.5, ROW.front)
  }
  if (route.scenery === 'scenic') layWaters(world)
  for (const { z, hw, lim } of limitChanges(world)) {
    world.placeLimitSign(z + 2, hw ? HIGHWAY_SIGN_U : SIGN_U, { limit: lim, lim }, world.worldGenerationVersion >= 1)
  }
  for (const { start, end } of route.highway ?? []) {
    const sign = { t: 'hsign', u: HIGHWAY_SIGN_U } as const
    world.at({ ...sign, z: start + 30, a: '海城方向', b: '跨城高速' })
    world.at({ ...sign, z: end - 200, a: end < LAST_HIGHWAY_END ? '云岭服务区' : '海城', b: '前方减速' })
  }
}

/** For a line without a profile: each sign stands at the first free place. */
export function limitSigns(world: BusWorld): void {
  const isBlocked = (z: number): boolean => {
    const { bridge, tunnel, tunnelApproach } = world.segAt(z)!
    return (
      !!(bridge || tunnel || tunnelApproach) ||
      world.busStops.some(stop => overlaps(z, z, stop.z, PLATFORM_ROOM)) ||
      world.inters.some(it => overlaps(z, z, it.zStop, JUNCTION_ROOM))
    )
  }
  for (const { z: start, lim } of limitChanges(world)) {
    let z = Math.max(start + 2, world.routeStart + 20)
    while (z < world.serviceEnd && isBlocked(z)) z += C.SEG
    if (z < world.serviceEnd) world.placeLimitSign(z, SIGN_U, { limit: lim, lim }, true)
  }
}

export function structures(world: BusWorld): void {
  world.bridgeVersion = 1
  world.tunnelVersion = 4
  for (const { kind, start, end, name } of world.route.structures ?? []) {
    const [first, last] = [start / C.SEG, end / C.SEG]
    const built = kind === 'bridge' ? world.markBridge(first, last) : world.markTunnel(first, last)
    if (!built) throw new Error(`公交固定桥隧无法生成：${world.routeId}/${name}`)
    built.name = name
  }
}

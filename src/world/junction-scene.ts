// The stage set of a junction: its square and the first stretch of each exit, the same whichever way the player leaves.
// It is laid from the junction's own seed, in small worlds of their own, and touches no stream of the road.
import { rngc } from '../core/random'
import { C, LIM } from './constants'
import type { Direction, Intersection } from './junction'
import { cornerStub, cornersOf, crossFar, exitOf, ifPoint, lightBulge } from './junction-shape'
import type { BoxObject, RoadsideObject } from './roadside-objects'
import type { Segment } from './segments'
import type { World } from './world'

export interface JunctionScene {
  /** the four inner segments and the far zebra */
  plaza: World
  stubs: [straight: World, right: World, left: World]
}

/** m from the centre line: how far the buildings of the road ahead reach, and those of the entry road with back row */
const AHEAD_REACH = 59.4
const ENTRY_REACH = 81.4
/** m: a building cut shorter than this goes */
const SHORTEST = 3

/**
 * A small straight world of `n` segments that borrows the layout of `src` and lays nothing by itself. Both its streams
 * are one.
 */
export function stubWorld(
  src: World,
  seed: number,
  ox: number,
  oy: number,
  oz: number,
  th: number,
  n: number,
  road: string,
  ow = 0,
): World {
  const stream = rngc(seed)
  const fields: Partial<World> = {
    rs: stream,
    r: stream,
    segs: [],
    first: 0,
    lastY: oy,
    inters: [],
    obst: [],
    gores: [],
    plan: null,
    dist: src.dist,
    road,
    stats: { solved: 0, tries: 0, fallback: 0 },
    lastOld: [null, null],
    X: ox,
    Z: oz,
    th,
    after: false,
    version: 0,
    idB: 0,
    idN: 1,
    seed: 0,
    fk: null,
    ow,
    lim: LIM.city,
    limWhy: '',
    lims: [],
    ensure() {},
  }
  // Defined all at once: an object that grows to this many fields by assignment gets slow.
  const w: World = Object.create(Object.getPrototypeOf(src), Object.getOwnPropertyDescriptors(fields))
  if (src.energyVersion) w.energyVersion = src.energyVersion
  if (src.energyStationVersion) w.energyStationVersion = src.energyStationVersion
  if (src.taxiStationLayoutVersion) w.taxiStationLayoutVersion = src.taxiStationLayoutVersion
  if (src.freightSAVersion) w.freightSAVersion = src.freightSAVersion
  if (src.noEntryToll) w.noEntryToll = src.noEntryToll
  if (src.wideRamps) w.wideRamps = src.wideRamps
  if (src.mapWorld) w.mapWorld = true
  for (let i = 0; i < n; i++) w.add(0, oy, 0)
  return w
}

export const junctionScene = {
  /** A small part of the work that `interScene` would do first. True once nothing of it is left. */
  prepareInterScene(_it: Intersection): boolean {
    return true
  },

  interScene(it: Intersection): JunctionScene {
    return {
      plaza: this.junctionPlaza(it),
      stubs: [this.exitStub(it, 'S', 0), this.exitStub(it, 'R', 1), this.exitStub(it, 'L', 2)],
    }
  },

  junctionPlaza(it: Intersection): World {
    const { IF } = it
    const start = ifPoint(IF, 0, C.SEG)
    const w = stubWorld(this, it.seed, start.x, IF.y, start.z, IF.th, 0, it.road)
    const inter = { zStop: -5, zStart: 0, zEnd: 25, name: it.name, corners: cornersOf(it) } as unknown as Intersection
    for (let k = 0; k < 5; k++) w.add(0, IF.y, k < 4 ? 2 : 1, true).inter = inter
    const far = w.seg(4)
    far.ow = it.owS
    // The far half of a two-way cross street pushes the zebra out.
    far.xo = Math.max(0, crossFar(it) - 25)
    far.sp.push({ t: 'light', u: C.HALF + 0.8 + lightBulge(it), it, z: far.z })
    return w
  },

  /** The first 90 m of an exit with their buildings, and 110 m of bare road for when it isn't taken. */
  exitStub(it: Intersection, dir: Direction, n: number): World {
    const exit = exitOf(it, dir)
    const { x, z } = ifPoint(it.IF, exit.x, exit.y)
    const isStraight = dir === 'S'
    const w = stubWorld(
      this,
      it.seed + 7919 * n,
      x,
      it.IF.y,
      z,
      it.IF.th + exit.a,
      C.STUB_ROAD,
      isStraight ? it.road : it.name,
      isStraight ? it.owS : it.owX,
    )
    w.junctionStub = true
    if (isStraight && it.owS) {
      for (const s of w.segs.slice(0, 8)) s.solidO = true
      w.seg(0).stopO = true
    }
    w.street(0, C.STUB)
    for (const s of w.segs.slice(C.STUB)) s.sp = []
    if (isStraight) makeRoom(w.segs, () => crossFar(it) + C.WALK - 30 + 0.3, true)
    else makeRoom(w.segs, sideRoom(it, dir, Math.abs(exit.x)), false)
    if (dir === 'L') cornerStub(it, w.seg(0))
    return w
  },
} satisfies ThisType<World>

/** How far into a side exit the buildings of the entry road and of the road ahead reach, by side. */
function sideRoom(it: Intersection, dir: Direction, x: number): (side: -1 | 1) => number {
  const entrySide = dir === 'R' ? 1 : -1
  // To the left the oncoming lanes push those buildings further out.
  const [owIn, owS] = dir === 'L' ? [it.owIn, it.owS] : [0, 0]
  return side => (side === entrySide ? ENTRY_REACH - x + owIn : AHEAD_REACH - x + owS)
}

/** Removes cranes, the back row and what starts before `from(side)`; with `cut` buildings lose only that part. */
function makeRoom(segs: Segment[], from: (side: -1 | 1) => number, cut: boolean): void {
  const gone = new Set<BoxObject>()
  for (const o of segs.flatMap(s => s.sp)) {
    if (o.t !== 'box') continue
    const start = from(o.side)
    if (o.back || (o.z0 < start && (!cut || o.z1 - start < SHORTEST))) gone.add(o)
    else if (o.z0 < start) o.z = o.z0 = start
  }
  const isLeftOver = (o: RoadsideObject): boolean => [...gone].some(b => belongsTo(o, b))
  for (const s of segs) s.sp = s.sp.filter(o => o.t !== 'crane' && !(o.t === 'box' && gone.has(o)) && !isLeftOver(o))
}

/** A shop's sign hangs on its house or beside it; pumps stand under their canopy, and its price sign just before it. */
function belongsTo(o: RoadsideObject, b: BoxObject): boolean {
  if (o.t === 'blade') return !b.back && b.side === o.side && o.z >= b.z0 && o.z < b.z1 + 0.5
  if (o.t !== 'pump' && o.t !== 'gsign') return false
  return b.st === 'canopy' && b.side === o.side && o.z >= b.z0 - 1 && o.z < b.z1
}

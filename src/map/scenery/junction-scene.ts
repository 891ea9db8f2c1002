// The stage set of a map's junction: its square, and the first stretch of the real streets that leave it, with their fixed
// scenery. It is the same from whichever side the junction is entered.
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import type { JunctionScene } from '../../world/junction-scene'
import { cornerStub, exitOf, ifPoint } from '../../world/junction-shape'
import { SIGN_U } from '../../world/limits'
import { type RoadsideObject, startOf } from '../../world/roadside-objects'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { turnBetween } from '../geometry/pieces'
import { isIntercity } from '../network/legs'
import { CARRIAGE } from '../network/measures'
import { CITY } from '../road/intercity/cross-section'
import { aside } from '../road/intercity/decor'
import { exitsAt, isAgainst } from '../road/junctions'
import { scratch } from '../road/scratch'
import { SHORE_PROFILES, shore } from '../road/shores'
import { oncomingStop, streetEnd, streetSegment } from '../road/streets'
import { type Run, runOf, type Stretch, where } from '../road/traversal'
import { bridges } from '../road/water-bridges'
import { cityItems, NEAR } from './layout'
import { copies, place } from './placing'

const EXITS = ['S', 'R', 'L'] as const

/** The exits of a scene that is being made. They follow from the junction alone. */
const begun = new WeakMap<Intersection, World[]>()

/** Lays the next exit. True once all are there, for `interScene` to take. */
export function layExit(it: Intersection): boolean {
  const laid = begun.get(it) ?? []
  begun.set(it, laid)
  const dir = EXITS[laid.length]
  if (dir) laid.push(exitStub(it, dir, exitsAt(it.mapNode!, it.mapLeg!)[dir], laid.length))
  return laid.length === EXITS.length
}

export function interScene(w: World, it: Intersection): JunctionScene {
  while (!layExit(it));
  const stubs = begun.get(it) as JunctionScene['stubs']
  begun.delete(it)
  return { plaza: square(w, it), stubs }
}

function square(w: World, it: Intersection): World {
  const plaza = w.junctionPlaza(it)
  const { noS, noR, noL, owIn: ow } = it
  Object.assign(plaza.seg(0).inter!, { noS, noR, noL, ow, xL: exitOf(it, 'L').x, xR: exitOf(it, 'R').x })
  if (!noR && !noL) return plaza
  // The entry's row of houses goes on along the closed side.
  const out = runOf(it.mapNode!, it.mapLeg!)!
  const entry = runOf(out.to, out.toLeg)!
  const s0 = entry.len - where({ X: plaza.seg(0).X, Z: plaza.seg(0).Z }, out).s
  const stretch: Stretch = { run: entry, i0: 0, n: 5, s0, off: CARRIAGE }
  for (const o of copies(stretch, cityItems(entry.edge), (_, s1) => s1 > streetEnd(entry))) drawFrom(plaza.seg(0), o)
  return plaza
}

/** Has a thing drawn with a segment on which it doesn't begin. */
function drawFrom(s: Segment, o: RoadsideObject): void {
  if (o.t === 'box' || o.t === 'venue') o.seg0 = s.i
  if (!s.sp.includes(o)) s.sp.push(o)
}

function exitStub(it: Intersection, dir: Direction, run: Run | null, index: number): World {
  const { IF } = it
  if (!run) return scratch(IF, it.road, 0, it.seed, it.dist)
  const { edge } = run
  const exit = exitOf(it, dir)
  const { x, z } = ifPoint(IF, exit.x, exit.y)
  // The road that leaves here measures itself by the same projection: so both agree on what lies within `NEAR`.
  const s0 = where({ X: x, Z: z }, run).s
  // At a T-junction the houses reach back to the centre, and need segments to stand on.
  const pre = it.noS || it.noR || it.noL ? Math.ceil(s0 / C.SEG) : 0
  const start = aside({ x, y: IF.y, z, th: IF.th + exit.a }, -pre * C.SEG, 0)
  const w = scratch(start, edge.name, C.OW, it.seed + 7919 * index, edge.dist)
  w.junctionStub = true
  w.zOff = pre * C.SEG
  for (let k = 0; k < pre; k++) w.add(0, IF.y, 0, true).pre = true

  const n = isIntercity(edge) ? Math.max(1, Math.floor((CITY - s0) / C.SEG)) : C.STUB_ROAD
  const stretch: Stretch = { run, i0: pre, n, s0, off: CARRIAGE }
  const road = Array.from({ length: n }, (_, k) => {
    const laneS = s0 + C.SEG * k
    return Object.assign(streetSegment(w, run, laneS, turnBetween(run.pieces, laneS, laneS + C.SEG)), { mapS: laneS })
  })
  if (dir === 'S') oncomingStop(road)
  if (edge.one) w.at({ t: isAgainst(run) ? 'noentry' : 'oneway', u: SIGN_U, z: w.zOff + 2 })
  place(w, stretch, cityItems(edge), from => from < NEAR)
  bridges(w, stretch)
  shore(w, stretch, SHORE_PROFILES.street)
  // Of the exit that is taken only the first `STUB` segments stay in the picture.
  for (const s of road.slice(C.STUB)) {
    for (const o of s.sp) if (startOf(o) >= s.z) drawFrom(road[C.STUB - 1], o)
    s.sp = []
  }
  if (dir === 'L') cornerStub(it, road[0])
  return w
}

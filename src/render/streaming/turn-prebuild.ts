// The road behind a turn is fixed before the driver turns: so the streets to the right and to the left of the next junction
// are built while he drives towards it, and a turn has nothing left to build.
import { FRONT } from '../../sim/contact/boxes'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import type { World } from '../../world/world'
import type { NextTurn, SceneObject } from '../scene-object'
import { CHUNK_M, CHUNK_SIZE } from '../street/builder'
import { type BuildJob, type BuildQueue, type BuildStep, insertSteps, repeated } from './build-queue'
import { isTerrainCurrent } from './road-state'
import { chunkSteps, interJob } from './scenery-jobs'

type Side = 'L' | 'R'

/** The roads that are being prepared, by side. */
export type Prebuilds = Map<Side, { w: World; it: Intersection }>

/** m before the stop line: where work begins, and from where on it may take a frame's whole time */
const BEGIN = 700
const HURRY = 150
/** m by which prepared work stands behind what is in view */
const PATIENCE = 400
/** m: a stop line this far behind the car's front still counts */
const PASSED = 18
/** ms: laying a block of road takes a frame's first step */
const BLOCK_MS = 3
/** segments behind a junction at which no destination makes more road */
const FARTHEST = 600

/** @param view m */
export function prebuildTurns(
  queue: BuildQueue,
  known: Prebuilds,
  world: World,
  camZ: number,
  view: number,
  G: SceneObject,
): void {
  // A bus's road never forks.
  const next = (!G.demo && !world.bus && G.nextTurn?.()) || null
  const it = turnAhead(world, next, G)
  if (!it) {
    keepPrebuilds(queue, known, new Map())
    return
  }
  const sides: Side[] = next?.dir === 'L' || next?.dir === 'R' ? [next.dir] : []
  // A bus or truck turns only where its route does.
  if (!G.body) for (const side of ['R', 'L'] as const) if (!sides.includes(side)) sides.push(side)
  const kept: Prebuilds = new Map()
  for (const side of sides) {
    const w = (side === 'L' ? it.noL : it.noR) ? null : world.fork(it, side)
    if (w && !w.dead) kept.set(side, { w, it })
  }
  keepPrebuilds(queue, known, kept)

  const hasTime = it.zStop - (G.p.z + FRONT) > HURRY
  const far = it.zStop + view
  const target = segmentOfTarget(it, G)
  for (let k = 0; k < sides.length; k++) {
    const side = sides[k]
    const fork = kept.get(side)?.w
    if (fork) prebuildSide(queue, { it, side, fork, far, target, hasTime, from: camZ - PATIENCE * (k + 1) })
  }
}

/** The junction at which the driver may turn next, if it is time to prepare for it. */
function turnAhead(world: World, next: NextTurn | null, G: SceneObject): Intersection | null {
  const { demo, p, junction } = G
  if (demo || Math.cos(p.psi) < 0 || next?.bus || next?.ramp || next?.chase) return null
  const front = p.z + FRONT
  const it = next?.it ?? junction?.it ?? world.nextInter(front - PASSED)
  return it && !it.dir && it.zStop - front <= BEGIN ? it : null
}

/** The destination moves behind the turn: the road must reach there. */
function segmentOfTarget(it: Intersection, G: SceneObject): number {
  const target = G.navTarget?.()
  // These turns are taken on a copy of the road, which has junctions of its own.
  if (target?.turns[0]?.id !== it.id) return 0
  return Math.min(Math.floor(target.zs[0] / C.SEG) + 21, it.i0 + FARTHEST)
}

/** Drops what was built for roads that nobody may take any more. They are known by their worlds: ids may coincide. */
function keepPrebuilds(queue: BuildQueue, known: Prebuilds, kept: Prebuilds): void {
  for (const [side, { w }] of known) {
    if (kept.get(side)?.w === w) continue
    for (const job of queue.jobs.values()) if (job.pw === w) queue.drop(job.key)
    known.delete(side)
  }
  for (const [side, prebuild] of kept) if (!known.has(side)) known.set(side, prebuild)
}

interface SideWork {
  it: Intersection
  side: Side
  fork: World
  /** m, road position up to which scenery is built */
  far: number
  /** segment that the fork must reach */
  target: number
  /** only a little of each frame is spent on it */
  hasTime: boolean
  /** m, road position from which the distance to its jobs is counted */
  from: number
}

function want(job: BuildJob, z: number, { hasTime, from }: SideWork): void {
  job.seen = true
  job.pre = hasTime
  job.d = z - from
}

function prebuildSide(queue: BuildQueue, work: SideWork): void {
  const { it, side, fork, far, target } = work
  const last = Math.floor(far / CHUNK_M)
  const end = (ci: number) => (ci + 1) * CHUNK_SIZE + 2
  for (let ci = Math.floor((it.i0 + 6) / CHUNK_SIZE); ci <= last; ci++) {
    const known = queue.jobs.get(`p${side}${ci}`)
    want(known ?? preChunkJob(queue, fork, side, ci, end(ci)), ci * CHUNK_M, work)
  }
  // The ground around a junction makes way for the road behind it: built before that is laid, it would be built again.
  if (fork.last() < end(last)) return
  if (fork.last() < target) {
    // An order may come when all this is built already, and move its destination later.
    const key = `r${side}${target}`
    want(queue.jobs.get(key) ?? queue.add(key, laySteps(fork, target), { pw: fork }), far, work)
  }
  for (let i = 0; i < fork.inters.length; i++) {
    const other = fork.inters[i]
    if (other.zStop <= it.zStop || other.zStop > far) continue
    const job = queue.jobs.get(`i${other.id}`) ?? Object.assign(interJob(queue, fork, other), { pw: fork })
    want(job, other.zStop, work)
  }
  // So the junction itself is built anew for the turn.
  const key = `t${side}${it.id}`
  if (!isTerrainCurrent(queue.jobs.get(key)?.terrain, fork)) queue.drop(key)
  const copy = fork.inters.find(other => other.id === it.id)
  const job =
    queue.jobs.get(key) ?? (copy && Object.assign(interJob(queue, fork, copy, key), { pw: fork, turnInter: it }))
  if (job) want(job, it.zStop, work)
}

/** Lays a road up to a segment, block by block. */
function laySteps(fork: World, need: number): BuildStep[] {
  const isLaid = () => fork.dead || fork.last() >= need
  const ready = repeated(() => isLaid() || fork.prepareBlock())
  const lay = Object.assign(
    (job: BuildJob) => {
      if (isLaid()) return
      fork.block()
      if (!isLaid()) insertSteps(job, [ready, lay])
    },
    { ms: BLOCK_MS },
  )
  return [ready, lay]
}

/** A stretch of a road that is laid for it. */
function preChunkJob(queue: BuildQueue, fork: World, side: Side, ci: number, need: number): BuildJob {
  const build = (job: BuildJob) => insertSteps(job, chunkSteps(job, fork, ci))
  return queue.add(`p${side}${ci}`, [...laySteps(fork, need), build], { pw: fork, pci: ci })
}

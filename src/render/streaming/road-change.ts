// What happens to built scenery when the road ahead changes: a turn, a missed exit, a run that is planned anew. What was
// prepared for a turn takes its place; what the driver still sees of the old road stays for a moment.
import { Vector3 } from 'three'
import { C } from '../../world/constants'
import type { Intersection } from '../../world/junction'
import type { World } from '../../world/world'
import { CHUNK_M, CHUNK_SIZE } from '../street/builder'
import { isRoadCurrent, isTerrainCurrent, type RoadState } from './road-state'
import type { SceneryGroup } from './scenery-group'
import type { RoadScenery } from './streaming'

/** A piece of the old road straight on. */
export interface GhostChunk {
  g: SceneryGroup
  /** where the road turned, and when (ms) */
  it: Intersection
  t: number
}

/** ms */
const GHOST_MS = 6000

const lastOf = (ci: number): number => (ci + 1) * CHUNK_SIZE - 1
const isTurn = (it: Intersection): boolean => it.dir === 'L' || it.dir === 'R'

interface RoadChange {
  /** the last segment that stands as before */
  cut: number
  /** several changes came in one frame: each piece has to be compared with the road */
  isSkipped: boolean
  /** the world of the prepared turn whose junction was taken */
  prepared: World | undefined
  /** the road took over what had been laid for that turn */
  isAdopted: boolean
  /** the junction of that turn, where only it tells the cut */
  turned: Intersection | null
}

function changeOf({ prebuilds, version }: RoadScenery, world: World): RoadChange {
  const steps = world.version - version
  const isSkipped = steps !== 1
  const prebuild = [...prebuilds.values()].find(({ w }) => w.dead)
  const turnAt = world.turnAt ?? -1
  // After a turn onto a highway the road may be planned anew in the same step: then only the farther cut is known.
  const taken = steps === 2 && prebuild && world.inters.includes(prebuild.it) ? prebuild.it : null
  const turned = taken && isTurn(taken) && turnAt >= taken.i0 + 5 ? taken : null
  return {
    cut: !isSkipped ? turnAt : turned ? turned.i0 + 5 : -1,
    isSkipped,
    prepared: prebuild?.w,
    isAdopted: !isSkipped && !!prebuild && world.adoptW === prebuild.w,
    turned,
  }
}

export function roadChanged(scenery: RoadScenery, world: World): void {
  scenery.viewer.sceneryChanged()
  const change = changeOf(scenery, world)
  const { cut, isAdopted, isSkipped } = change
  scenery.version = world.version
  if (scenery.stale >= 0) scenery.dropChunk(scenery.stale)
  scenery.stale = isAdopted ? -1 : chunkAtTurn(scenery, cut)
  scenery.turnZ = isAdopted || isSkipped ? 0 : (cut + 1) * C.SEG + CHUNK_M
  clearOldRoad(scenery, world, change)
  takePrepared(scenery, world, change)
}

/** Takes away what stands, or is being built, on road that is gone. */
function clearOldRoad(scenery: RoadScenery, world: World, { cut, isSkipped }: RoadChange): void {
  const { chunks, queue } = scenery
  const isKept = (ci: number, state: RoadState | undefined): boolean =>
    lastOf(ci) <= cut || (isSkipped && isRoadCurrent(state, world))
  const turn = isSkipped ? undefined : world.inters.find(it => it.i0 + 5 === cut && isTurn(it))
  for (const [ci, g] of [...chunks].sort(([a], [b]) => a - b)) {
    if (ci === scenery.stale || isKept(ci, g.userData.roadState)) continue
    if (turn) {
      chunks.delete(ci)
      scenery.ghosts.push({ g, it: turn, t: Date.now() })
    } else scenery.dropChunk(ci)
  }
  for (const { key, ci, roadState } of queue.jobs.values()) {
    if (ci !== undefined && !isKept(ci, roadState)) queue.drop(key)
  }
}

/** What was built for the turn that was taken goes to its place; the rest was built for nothing. */
function takePrepared(scenery: RoadScenery, world: World, change: RoadChange): void {
  const { prebuilds, queue } = scenery
  const { cut, isAdopted, isSkipped, prepared, turned } = change
  prebuilds.clear()
  for (const job of [...queue.jobs.values()]) {
    if (!job.pw) continue
    if (job.pw !== prepared) {
      queue.drop(job.key)
      continue
    }
    job.pw = undefined
    job.pre = false
    if (job.turnInter) takeJunction(scenery, world, job.key)
    else if (job.pci !== undefined) {
      const isCurrent = isAdopted || (isSkipped && isRoadCurrent(job.roadState, world, turned))
      takeChunk(scenery, job.key, isCurrent && lastOf(job.pci) > cut)
    }
  }
}

/** The old chunk at the turn may stay while little of it lies beyond: the junction's exit covers as much. */
function chunkAtTurn({ chunks }: RoadScenery, cut: number): number {
  const ci = Math.floor(cut / CHUNK_SIZE)
  return chunks.has(ci) && lastOf(ci) - cut <= C.STUB ? ci : -1
}

/** The junction as it was prepared for the turn replaces the one that stood for the road straight on. */
function takeJunction(scenery: RoadScenery, world: World, from: string): void {
  const { queue } = scenery
  const job = queue.jobs.get(from)!
  const it = job.turnInter!
  if (!world.inters.includes(it) || !isTerrainCurrent(job.terrain, world)) {
    queue.drop(from)
    return
  }
  job.turnInter = undefined
  const key = `i${it.id}`
  queue.drop(key)
  queue.rename(job, key)
  if (!job.full) return
  scenery.placeObject(key, job, job.full)
  queue.drop(key)
}

/** A prepared chunk takes its place, or is finished there like any other. */
function takeChunk(scenery: RoadScenery, from: string, isCurrent: boolean): void {
  const { queue, chunks } = scenery
  const job = queue.jobs.get(from)!
  const ci = job.pci!
  if (!isCurrent || chunks.has(ci) || !job.roadState) {
    queue.drop(from)
    return
  }
  job.pci = undefined
  job.ci = ci
  if (job.g) scenery.placeChunk(ci, job)
  else queue.rename(job, `c${ci}`)
}

const direction = new Vector3()

/** Lets old road go: after some seconds, or as soon as the driver looks away from it. */
export function releaseGhosts(scenery: RoadScenery, world: World): void {
  const { ghosts, inObj, viewer } = scenery
  if (!ghosts.length) return
  const { x, z } = viewer.cam.getWorldDirection(direction)
  const flat = Math.hypot(x, z) || 1
  const now = Date.now()
  scenery.ghosts = ghosts.filter(({ g, it, t }) => {
    const towards = (x * Math.sin(it.IF.th) - z * Math.cos(it.IF.th)) / flat
    if (now - t < GHOST_MS && towards > 0.5 && world.inters.includes(it)) return true
    scenery.free(g)
    return false
  })
  if (scenery.ghosts.length < ghosts.length) for (const group of inObj.values()) scenery.showExits(group)
}

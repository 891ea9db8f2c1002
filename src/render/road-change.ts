// What happens to built scenery when the road ahead changes: a turn, a missed exit, a run that is planned anew. What was
// prepared for a turn takes its place; what the driver still sees of the old road stays for a moment.
import { Vector3 } from 'three'
import { C } from '../world/constants'
import type { Intersection } from '../world/junction'
import type { World } from '../world/world'
import { isRoadCurrent, isTerrainCurrent } from './road-state'
import type { SceneryGroup } from './scenery-group'
import type { RoadScenery } from './streaming'
import { CHUNK_M, CHUNK_SIZE } from './street/builder'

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

export function roadChanged(scenery: RoadScenery, world: World): void {
  const { chunks, queue, prebuilds, viewer } = scenery
  viewer.sceneryChanged()
  const steps = world.version - scenery.version
  scenery.version = world.version
  const isSkipped = steps !== 1
  const prebuild = [...prebuilds.values()].find(({ w }) => w.dead)
  const turnAt = world.turnAt ?? -1

  // After a turn onto a highway the road may be planned anew in the same step: then only the farther cut is known.
  const taken = isSkipped && steps === 2 && prebuild && world.inters.includes(prebuild.it) ? prebuild.it : null
  const turned = taken && isTurn(taken) && turnAt >= taken.i0 + 5 ? taken : null
  const cut = isSkipped ? (turned ? turned.i0 + 5 : -1) : turnAt
  const isAdopted = !isSkipped && !!prebuild && world.adoptW === prebuild.w

  if (scenery.stale >= 0) scenery.dropChunk(scenery.stale)
  scenery.stale = isAdopted ? -1 : chunkAtTurn(scenery, cut)
  scenery.turnZ = isAdopted || isSkipped ? 0 : (cut + 1) * C.SEG + CHUNK_M

  const turn = isSkipped ? undefined : world.inters.find(it => it.i0 + 5 === cut && isTurn(it))
  for (const [ci, g] of [...chunks].sort(([a], [b]) => a - b)) {
    if (lastOf(ci) <= cut || ci === scenery.stale) continue
    if (isSkipped && isRoadCurrent(g.userData.roadState, world)) continue
    if (turn) {
      chunks.delete(ci)
      scenery.ghosts.push({ g, it: turn, t: Date.now() })
    } else scenery.dropChunk(ci)
  }
  for (const job of queue.jobs.values()) {
    if (job.ci === undefined || lastOf(job.ci) <= cut) continue
    if (!isSkipped || !isRoadCurrent(job.roadState, world)) queue.drop(job.key)
  }

  const prepared = prebuild?.w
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

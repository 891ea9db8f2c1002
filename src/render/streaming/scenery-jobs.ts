// The build jobs of what stands around the road: stretches of it, junctions with their exits, highway forks, and what the
// map puts beside its roads.

import type { Decor } from '../../map/road/records'
import { C } from '../../world/constants'
import type { Gore } from '../../world/highway/route'
import type { Intersection } from '../../world/junction'
import type { JunctionScene } from '../../world/junction-scene'
import { EXIT } from '../../world/junction-shape'
import type { World } from '../../world/world'
import { atOrigin, type Chunk, createChunk } from '../street/builder'
import { oncomingApproach } from '../street/highway/opposite-road'
import { terrainMask } from '../street/terrain-mask'
import { type BuildJob, type BuildQueue, type BuildStep, insertSteps, repeated } from './build-queue'
import { layoutOf, roadStateOf, terrainStamp } from './road-state'
import type { GoreSide, SceneryData, SceneryGroup } from './scenery-group'
import { goreEnd } from './visibility'

/** segments of a small world in one step: furnished street, bare road, everything else */
const STREET_STEP = 6
const BARE_STEP = 11
const SCENE_STEP = 8

/** Leaves a finished group with its job until somebody places it. */
function finish(job: BuildJob, as: 'g' | 'simple' | 'full', group: SceneryGroup, data: Partial<SceneryData>): void {
  Object.assign(group.userData, data)
  job[as] = group
  job.gs.push(group)
}

/** The steps that build chunk `ci` of a road that is laid already. */
export function chunkSteps(job: BuildJob, world: World, ci: number): BuildStep[] {
  const made = { roadState: roadStateOf(world, ci), layout: layoutOf(world, ci) }
  Object.assign(job, made)
  return createChunk(world, ci).buildSteps(group => finish(job, 'g', group, made))
}

export function chunkJob(queue: BuildQueue, world: World, ci: number): BuildJob {
  const job = queue.add(`c${ci}`, [], { ci })
  job.steps = chunkSteps(job, world, ci)
  return job
}

/** A junction with the first stretch of its three exits: first the square alone, then everything. */
export function interJob(queue: BuildQueue, world: World, it: Intersection, key = `i${it.id}`): BuildJob {
  const terrain = terrainStamp(world)
  const simple = squareAt(it)
  const full = squareAt(it)
  const cut: number[] = []

  /** Everything around the square makes way for the roads that meet there. */
  function draw(job: BuildJob, scene: JunctionScene): void {
    const { plaza, stubs } = scene
    const mask = terrainMask(world, stubs, full)
    full.terrainMask = mask
    terrain.ground = mask.ground
    terrain.junction = { signature: mask.signature(), exits: stubs }
    const data = { z0: it.zStop, zEnd: it.zEnd + C.STUB_ROAD * C.SEG, it, terrain, scene }

    // Where the main road drives into an exit, its own surface lies on top.
    const lower = (k: number) => 0.02 + 0.005 * k
    const furnished = (k: number) => C.STUB + (stubs[k].zOff ?? 0) / C.SEG
    const bare = (k: number) => full.sceneSteps(stubs[k], lower(k), furnished(k), stubs[k].segs.length, BARE_STEP)
    const street = (k: number) => full.sceneSteps(stubs[k], lower(k), 0, furnished(k), STREET_STEP)
    const mark = () => cut.push(full.B.nv)
    const [straight, right, left] = [0, 1, 2]
    insertSteps(job, [
      () => simple.buildAll(plaza, 0),
      ...simple.meshSteps(group => finish(job, 'simple', group, data)),
      // Each choice of exits is one stretch of this order: see `SHOWN`.
      ...bare(straight),
      mark,
      ...bare(right),
      mark,
      () => full.buildAll(plaza, 0),
      ...street(straight),
      ...street(right),
      ...street(left),
      mark,
      ...bare(left),
      mark,
      ...bare(straight),
      mark,
      ...full.meshSteps(group => finish(job, 'full', group, { ...data, full: true, cut })),
    ])
  }

  const lay: BuildStep = job => {
    const scene = world.interScene(it)
    insertSteps(job, [job => draw(job, scene)])
  }
  return queue.add(key, [repeated(() => world.prepareInterScene(it)), lay], { terrain })
}

/** The exits draw the cross street from where they begin, and its lines. */
function squareAt(it: Intersection): Chunk {
  return Object.assign(atOrigin(it.IF), { crossW: EXIT.R.x + 0.5, crossMarks: false })
}

/**
 * What of a junction is shown, as a stretch between two of its cuts. The main road draws the exit that it takes by itself:
 * the sidewalks of a second one would lie across it where it bends. An S behind the direction: the old road straight on is
 * still there.
 */
const SHOWN: Record<string, readonly [from: number, to: number]> = {
  L: [-1, 2],
  S: [0, 3],
  R: [1, 4],
  LS: [0, 2],
  RS: [1, 3],
}

/** @param hasOldRoad whether scenery of the road straight on outlived a turn at this junction */
export function showExits({ userData: data }: SceneryGroup, hasOldRoad: (it: Intersection) => boolean): void {
  const { it, cut, base } = data
  if (!it || !cut || !base) return
  const turned = it.dir === 'L' || it.dir === 'R'
  const go = turned ? it.dir + (hasOldRoad(it) ? 'S' : '') : 'S'
  if (go === data.go) return
  data.go = go
  const [from, to] = SHOWN[go]
  base.show(cut[from] ?? 0, cut[to])
}

/** Both branches of a fork, as they look after the main road took side `side`. */
export function goreJob(queue: BuildQueue, world: World, gore: Gore, side: GoreSide): BuildJob {
  const terrain = terrainStamp(world)
  const chunk = atOrigin(gore.GF)
  return queue.add(
    `g${gore.id}${side}`,
    [
      job => {
        const isDecidedSo = (gore.dir === 'S') === (side === 'S')
        const drawn: Gore = isDecidedSo ? gore : { ...gore, dir: side === 'S' ? 'S' : null }
        const { ws: branches, lower } = world.goreScene(drawn)
        const approach = oncomingApproach(world, drawn, branches[0])
        const ws = approach ? [...branches, approach] : branches
        chunk.terrainMask = terrainMask(world, ws, chunk)
        terrain.ground = chunk.terrainMask.ground
        const data = { z0: gore.z, zEnd: goreEnd(gore), dir: side, terrain }
        insertSteps(job, sceneSteps(job, chunk, ws, [...lower, lower[0]], data))
      },
    ],
    { terrain },
  )
}

export function decorJob(queue: BuildQueue, world: World, { id, z0, zEnd, origin, scene }: Decor): BuildJob {
  const chunk = atOrigin(origin)
  return queue.add(`m${id}`, [
    job => {
      const { ws, lower } = scene()
      chunk.terrainMask = terrainMask(world, ws, chunk, true)
      insertSteps(job, sceneSteps(job, chunk, ws, lower, { z0, zEnd }))
    },
  ])
}

function sceneSteps(
  job: BuildJob,
  chunk: Chunk,
  worlds: readonly World[],
  lower: readonly number[],
  data: Partial<SceneryData>,
): BuildStep[] {
  return [
    ...worlds.flatMap((small, k) => chunk.sceneSteps(small, lower[k], 0, Number.POSITIVE_INFINITY, SCENE_STEP)),
    ...chunk.meshSteps(group => finish(job, 'g', group, data)),
  ]
}

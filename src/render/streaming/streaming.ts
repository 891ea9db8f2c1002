// The scenery around the car: what comes into view is built ahead of time, what is gone is freed. `update` is the list of
// what happens in a frame.
import type { Camera, Scene } from 'three'
import { C } from '../../world/constants'
import type { Gore } from '../../world/highway/route'
import type { Intersection } from '../../world/junction'
import type { JunctionScene } from '../../world/junction-scene'
import type { World } from '../../world/world'
import { groundTexture } from '../look/ground'
import { flora } from '../look/plants'
import { uniforms } from '../look/uniforms'
import type { SceneObject } from '../scene-object'
import { CHUNK_M, CHUNK_SIZE, disposeGeometry, startScenery } from '../street/builder'
import { type BuildJob, BuildQueue, hasFull, hasG, hasSimple, realNow } from './build-queue'
import { type GhostChunk, releaseGhosts, roadChanged } from './road-change'
import { hasLayout, isTerrainCurrent } from './road-state'
import { createRoadView, type RoadView } from './road-view'
import type { SceneryGroup } from './scenery-group'
import { chunkJob, decorJob, goreJob, interJob, showExits } from './scenery-jobs'
import { type Prebuilds, prebuildTurns } from './turn-prebuild'
import { goreEnd, type Ranges } from './visibility'

/** m from the camera: what is nearer is finished at once, whatever it costs */
const NEAR = 300
/** m: a junction with all its exits replaces the square alone from here on, and is finished at once */
const FULL = 400
const FULL_NEAR = 200
/** m: small details are hidden beyond */
const DETAIL = 160
/** m at the end of the view that lie in the fog */
const FOGGED = 200
/** m before the place where a loop comes back across the player's lanes */
const LOOP_CLEAR = 50
/** Where nothing is being built, the street is looked through again after so many m or frames. */
const REST = { way: 1.5, frames: 6 }

/** Whoever looks at the scenery. */
export interface Viewer {
  scene: Scene
  cam: Camera
  /** road segments in view */
  view(): number
  visibleRanges(z: number, yaw: number): Ranges
  /** other scenery stands there than before: pictures taken of it are old */
  sceneryChanged(): void
}

/** The stretch of a frame. */
interface Window {
  world: World
  road: RoadView
  camZ: number
  isReversed: boolean
  from: number
  to: number
  /** m ahead where the fog is thick */
  fog: number
}

export class RoadScenery {
  readonly queue: BuildQueue
  /** stretches of 200 m by index */
  readonly chunks = new Map<number, SceneryGroup>()
  /** junctions as "i", forks as "g", decor of the map as "m", with their ids */
  readonly inObj = new Map<string, SceneryGroup>()
  /** old road ahead that stays for a moment after a turn */
  ghosts: GhostChunk[] = []
  readonly prebuilds: Prebuilds = new Map()
  /** the road that all this shows; null builds everything anew */
  world: World | null = null
  roadView: RoadView | null = null
  /** of the road, when last looked at */
  version = 0
  /** the old chunk at a turn that stays until the new one is there; -1 for none */
  stale = -1
  /** after a turn: from here on nothing is finished at once; 0 for none */
  turnZ = 0
  /** street behind the start of a new road, for the mirrors */
  backdrop: SceneryGroup | null = null
  /** where the street was looked through last, which way the driver faced, and how many frames ago */
  private looked = { z: 0, isReversed: false, frames: 0 }

  constructor(
    readonly viewer: Viewer,
    now: () => number = realNow,
  ) {
    this.queue = new BuildQueue(disposeGeometry, now)
  }

  update(world: World, camZ: number, G: SceneObject): void {
    this.queue.spent = 0
    if (this.rests(world, camZ, Math.cos(G.p.psi) < 0)) return
    const road = world === this.world && this.roadView ? this.roadView : this.enter(world)
    if (world.first > 0) this.dropBackdrop()
    if (world.version !== this.version) roadChanged(this, world)
    releaseGhosts(this, world)
    const w = this.look(world, road, camZ, G.p.psi)
    this.checkLayouts(w)
    this.tidyChunks(w)
    for (const job of this.queue.jobs.values()) job.seen = false
    this.placeChunks(w)
    const used = new Set<string>()
    for (const it of road.inters) this.placeJunction(w, it, used)
    for (const gore of road.gores) this.placeGore(w, gore, used)
    this.placeDecor(w, used)
    this.tidyObjects(w, used)
    prebuildTurns(this.queue, this.prebuilds, world, camZ, this.viewer.view() * C.SEG, G)
    for (const job of this.queue.jobs.values()) if (!job.seen) this.queue.drop(job.key)
    this.queue.run()
  }

  private rests(world: World, z: number, isReversed: boolean): boolean {
    const { looked, queue, ghosts } = this
    const isKnown = world === this.world && world.version === this.version && isReversed === looked.isReversed
    if (isKnown && queue.idle && !ghosts.length && Math.abs(z - looked.z) < REST.way && ++looked.frames < REST.frames)
      return true
    this.looked = { z, isReversed, frames: 0 }
    return false
  }

  /** What stands around a junction, once that is built. */
  readonly sceneOf = (it: Intersection): JunctionScene | undefined => {
    for (const { userData } of this.inObj.values()) if (userData.it === it) return userData.scene
    return undefined
  }

  /** Another road: nothing of the old one stays. */
  private enter(world: World): RoadView {
    this.viewer.sceneryChanged()
    for (const ci of this.chunks.keys()) this.dropChunk(ci)
    for (const key of this.inObj.keys()) this.dropObject(key)
    for (const key of this.queue.jobs.keys()) this.queue.drop(key)
    for (const { g } of this.ghosts) this.free(g)
    this.dropBackdrop()
    if (world.first === 0) {
      this.backdrop = startScenery(world)
      this.viewer.scene.add(this.backdrop)
    }
    this.ghosts = []
    this.prebuilds.clear()
    this.world = world
    this.version = world.version
    this.stale = -1
    this.turnZ = 0
    this.roadView = createRoadView(world)
    this.dressCountry(world)
    return this.roadView
  }

  /** Open country of the map has textured ground and plants, once their pictures are there. */
  private dressCountry(world: World): void {
    uniforms.groundOn.value = 0
    if (!world.mapWorld) return
    groundTexture().then(isThere => {
      if (isThere && this.world === world) uniforms.groundOn.value = 1
    })
    if (flora.ready()) return
    flora.load().then(isThere => {
      if (isThere && this.world === world) this.world = null
    })
  }

  private dropBackdrop(): void {
    if (this.backdrop) this.free(this.backdrop)
    this.backdrop = null
  }

  private look(world: World, road: RoadView, camZ: number, yaw: number): Window {
    const { main, from, to } = this.viewer.visibleRanges(camZ, yaw)
    // The only place where a picture makes road: two segments into the chunk after the last one in view.
    world.ensure((Math.floor(to / CHUNK_M) + 1) * CHUNK_SIZE + 2)
    if (this.backdrop) this.backdrop.visible = main.from < 0
    const fog = this.viewer.view() * C.SEG - FOGGED
    const end = Math.min(to, beforeLoop(world))
    return { world, road: road.update(from, end), camZ, isReversed: Math.cos(yaw) < 0, from, to: end, fog }
  }

  /** Stations and destination buildings may have changed road that is built already. */
  private checkLayouts({ road }: Window): void {
    for (const [ci, { userData }] of this.chunks) if (!hasLayout(road, ci, userData.layout)) this.dropChunk(ci)
    for (const { key, ci, layout } of this.queue.jobs.values()) {
      if (ci !== undefined && !hasLayout(road, ci, layout)) this.queue.drop(key)
    }
  }

  private range({ road, from, to }: Window): [first: number, last: number] {
    return [Math.floor(Math.max(road.first * C.SEG, from) / CHUNK_M), Math.floor(to / CHUNK_M)]
  }

  private tidyChunks(w: Window): void {
    const [first, last] = this.range(w)
    for (const [ci, group] of this.chunks) {
      if (ci < first - 1 || ci > last + 1) this.dropChunk(ci)
      else showDetail(group, distance(w, ci * CHUNK_M, (ci + 1) * CHUNK_M))
    }
  }

  private placeChunks(w: Window): void {
    const { queue } = this
    const [first, last] = this.range(w)
    let isComplete = true
    for (let k = 0; k <= last - first; k++) {
      const ci = w.isReversed ? last - k : first + k
      const isStale = ci === this.stale
      if (this.chunks.has(ci) && !isStale) continue
      const job = queue.jobs.get(`c${ci}`) ?? chunkJob(queue, w.road, ci)
      const isLater = isStale || (this.turnZ > 0 && ci * CHUNK_M >= this.turnZ)
      if (this.want(w, job, ci * CHUNK_M, (ci + 1) * CHUNK_M) && !isLater) queue.until(job, hasG)
      if (!job.g) {
        isComplete = false
        continue
      }
      if (isStale) this.stale = -1
      this.placeChunk(ci, job)
    }
    if (isComplete) this.turnZ = 0
  }

  /** Keeps a job alive. True when it has to be finished now: it is near, or nothing else was built in this frame. */
  private want(w: Window, job: BuildJob, start: number, end: number): boolean {
    job.seen = true
    job.d = distance(w, start, end)
    return job.d < NEAR || (job.d < w.fog && this.queue.spent === 0)
  }

  placeChunk(ci: number, job: BuildJob): void {
    this.dropChunk(ci)
    this.chunks.set(ci, this.add(job, job.g!))
    this.queue.drop(job.key)
  }

  private placeJunction(w: Window, it: Intersection, used: Set<string>): void {
    const { queue } = this
    if (it.zEnd < w.from) return
    const key = `i${it.id}`
    const isInUse = it.zStop <= w.to
    if (isInUse) used.add(key)
    const placed = this.inObj.get(key)
    if (placed?.userData.full && isTerrainCurrent(placed.userData.terrain, w.world)) return
    const job = this.currentJob(key, w.world) ?? interJob(queue, w.world, it)
    const isNear = this.want(w, job, it.zStop, it.zEnd)
    if (!isInUse) return
    if (job.d < FULL_NEAR || (job.d < FULL && queue.spent === 0 && !placed)) queue.until(job, hasFull)
    if (job.full && job.d < FULL) {
      this.placeObject(key, job, job.full)
      queue.drop(job.key)
    } else if (!placed) {
      if (isNear) queue.until(job, hasSimple)
      if (job.simple) this.placeObject(key, job, job.simple)
    }
  }

  private placeGore(w: Window, gore: Gore, used: Set<string>): void {
    const { queue } = this
    const end = goreEnd(gore)
    if (end < w.from) return
    const key = `g${gore.id}`
    const isInUse = gore.z <= w.to
    if (isInUse) used.add(key)
    const side = gore.dir === 'S' ? 'S' : 'R'
    const placed = this.inObj.get(key)
    if (placed?.userData.dir === side && isTerrainCurrent(placed.userData.terrain, w.world)) return
    const job = this.currentJob(key + side, w.world) ?? goreJob(queue, w.world, gore, side)
    const isNear = this.want(w, job, gore.z, end)
    if (isInUse) this.finishObject(key, job, isNear || !!placed)
  }

  /** Map roads carry scenery in the segments that it spans. */
  private placeDecor(w: Window, used: Set<string>): void {
    const { world, from, to } = w
    let last: unknown
    for (let i = Math.max(world.first, Math.floor(from / C.SEG)); i <= Math.min(world.last(), to / C.SEG); i++) {
      const decor = world.segs[i - world.first].decor
      if (!decor || decor === last) continue
      last = decor
      const key = `m${decor.id}`
      if (used.has(key)) continue
      used.add(key)
      if (this.inObj.has(key)) continue
      const job = this.queue.jobs.get(key) ?? decorJob(this.queue, world, decor)
      this.finishObject(key, job, this.want(w, job, decor.z0, decor.zEnd))
    }
  }

  private finishObject(key: string, job: BuildJob, now: boolean): void {
    if (now) this.queue.until(job, hasG)
    if (!job.g) return
    this.placeObject(key, job, job.g)
    this.queue.drop(job.key)
  }

  /** The job, unless the roads changed around which its ground was cut. */
  private currentJob(key: string, world: World): BuildJob | undefined {
    const job = this.queue.jobs.get(key)
    if (!job || isTerrainCurrent(job.terrain, world)) return job
    this.queue.drop(key)
    return undefined
  }

  placeObject(key: string, job: BuildJob, group: SceneryGroup): void {
    this.dropObject(key)
    this.inObj.set(key, this.add(job, group))
    this.showExits(group)
  }

  private tidyObjects(w: Window, used: Set<string>): void {
    for (const [key, group] of this.inObj) {
      if (!used.has(key)) {
        this.dropObject(key)
        continue
      }
      const { z0 } = group.userData
      showDetail(group, distance(w, z0, z0))
      // The driver may have decided here where to go.
      this.showExits(group)
    }
  }

  showExits(group: SceneryGroup): void {
    showExits(group, it => this.ghosts.some(ghost => ghost.it.id === it.id))
  }

  private add(job: BuildJob, group: SceneryGroup): SceneryGroup {
    // Before its first picture: the details of a far street would flash up in it.
    showDetail(group, job.d)
    this.viewer.scene.add(this.queue.take(job, group))
    return group
  }

  free(group: SceneryGroup): void {
    this.viewer.scene.remove(group)
    disposeGeometry(group)
  }

  dropChunk(ci: number): void {
    const group = this.chunks.get(ci)
    if (group) this.free(group)
    this.chunks.delete(ci)
  }

  dropObject(key: string): void {
    const group = this.inObj.get(key)
    if (group) this.free(group)
    this.inObj.delete(key)
  }
}

/** Road position up to which it can be drawn: a loop that is not taken yet would stand across the lanes. */
function beforeLoop({ gores }: World): number {
  const fork = gores.find(({ loop, dir }) => loop && !dir)
  return fork ? Math.floor((fork.z + fork.loop! - LOOP_CLEAR) / CHUNK_M) * CHUNK_M - 1 : Number.POSITIVE_INFINITY
}

/** m from the camera to the nearer end; negative once that is behind it. */
const distance = ({ isReversed, camZ }: Window, start: number, end: number): number =>
  isReversed ? camZ - end : start - camZ

function showDetail({ userData }: SceneryGroup, d: number): void {
  if (userData.detail) userData.detail.visible = d < DETAIL
}

/*
 * Drives a simulated car through generated and map roads and checks the scenery around it: that
 * the road ahead stands, that a turn costs little in its own frame, and that what was placed is
 * freed. `drive` joins a world, an empty scene, a camera and a `RoadScenery` that reads a
 * simulated clock. The tests move `p.z` themselves and call `picture` for each frame, since
 * nothing advances by itself. `world`, `p` and `G` are shared and mutated in place, so a change
 * shows at the next `picture`.
 */
import { queryObjects } from 'node:v8'
import { Material, type Object3D, PerspectiveCamera, Scene } from 'three'
import { expect, test, vi } from 'vitest'
import { roadFrom } from '../../map/road/drives.fixture'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import type { Direction } from '../../world/junction'
import type { BoxObject } from '../../world/roadside-objects'
import { World } from '../../world/world'
import { Buf } from '../geometry'
import type { RoutePreview, SceneObject } from '../scene-object'
import { CHUNK_M } from '../street/builder'
import { backVisible } from '../street/buildings/buildings'
import type { Chunk } from '../street/chunk'
import { createRoadView } from './road-view'
import { RoadScenery } from './streaming'
import { ranges } from './visibility'

// Materials need a page to paint their atlases on.
vi.mock('../look/materials', () => {
  // One material answers for whatever name is asked of the proxy, so geometry is built without any
  // texture.
  const material = new Material()
  return { materials: () => new Proxy({}, { get: () => material }), venueCell: () => [0, 0, 1, 1] }
})

/**
 * Counted in road segments, so it is multiplied by `C.SEG` wherever metres are needed.
 */
const VIEW = 140
/** m between two pictures */
const STEP = 3

/** A drive as the scenery sees it. Looking at the clock takes half of `stepMs`. */
function drive(road: number | World, stepMs = 0.3) {
  const world = typeof road === 'number' ? new World(road, 1, 4, 1, 1, 2) : road
  const scene = new Scene()
  const cam = new PerspectiveCamera()
  const p = { z: 30, x: 0, v: 20, psi: 0 }
  // Without `nextTurn`, `junction` or `body`, the prebuild falls back on the world's next junction
  // and prepares both of its sides.
  const G = { world, p } as unknown as SceneObject
  let clock = 0
  const viewer = {
    scene,
    cam,
    view: () => VIEW,
    visibleRanges: (z: number, yaw: number) => ranges(z, yaw, VIEW * C.SEG),
    sceneryChanged() {},
  }
  const scenery = new RoadScenery(viewer, () => {
    // Time passes only when the queue reads the clock, so a frame's cost does not depend on the
    // machine.
    clock += stepMs / 2
    return clock
  })
  const picture = () => {
    const f = world.frame(p.z, emptyFrame())
    cam.position.set(f.x, f.y, f.z)
    cam.rotation.set(0, -(f.th + p.psi), 0)
    scenery.update(world, p.z, G)
  }
  picture()
  return { world, scene, scenery, p, G, viewer, picture }
}

type Drive = ReturnType<typeof drive>

/** Takes the next junction, decided where the car is 5 m inside. */
function takeTurn({ world, p, picture }: Drive, dir: Direction): void {
  const it = world.nextInter(p.z)!
  for (; p.z < it.zStop + 5; p.z += STEP) picture()
  world.turn(it, dir)
  // The frame of the turn has to be the last one: `update` sets `queue.spent` back to 0, so
  // afterwards it holds what this frame alone has cost.
  picture()
}

/** Stretches of road that are not there, from the car to `ahead` metres before it. */
function gaps({ scenery, p }: Drive, ahead: number): number[] {
  const missing: number[] = []
  // Begins with the stretch under the car. With stretches of 200 m, a car at 450 m looking 300 m
  // ahead needs 2 and 3.
  for (let ci = Math.floor(p.z / CHUNK_M); ci * CHUNK_M < p.z + ahead; ci++)
    if (!scenery.chunks.has(ci)) missing.push(ci)
  return missing
}

/** All that stands, with its size. */
const standing = ({ chunks, inObj }: RoadScenery): Record<string, number> =>
  Object.fromEntries(
    [...chunks, ...inObj].map(([key, { userData }]) => [key, userData.base?.geometry.attributes.position.count ?? 0]),
  )

test('no street is missing before the driver, whichever way he takes, and all of it is freed once', () => {
  const d = drive(3)
  const { scene, scenery, p, picture } = d
  // Counts how often each object was removed; what stands since the first picture was added before
  // the listeners and is entered by hand.
  const placed = new Map<Object3D, number>(scene.children.map(child => [child, 0]))
  scene.addEventListener('childadded', ({ child }) => placed.set(child, 0))
  scene.addEventListener('childremoved', ({ child }) => placed.set(child, placed.get(child)! + 1))
  for (const dir of ['R', 'L', 'S'] as const) {
    const it = d.world.nextInter(p.z)!
    for (; p.z < it.zStop + 5; p.z += STEP) {
      picture()
      expect(gaps(d, 300)).toEqual([])
    }
    d.world.turn(it, dir)
    picture()
    expect(gaps(d, 300)).toEqual([])
  }
  // He turns round: the road behind him is still there.
  p.psi = Math.PI
  picture()
  for (const start = p.z; p.z > start - 190; p.z -= STEP) {
    picture()
    expect(scenery.chunks.has(Math.floor(p.z / CHUNK_M))).toBe(true)
  }
  const last = drive(4)
  // The same scenery gets another world, which makes `update` drop everything of the old road.
  Object.assign(d.G, { world: last.world, p: last.p })
  scenery.update(last.world, 30, d.G)
  const left = new Set(scene.children)
  // What is still in the scene must never have been removed, everything else exactly once.
  expect([...placed].filter(([child, removed]) => removed !== (left.has(child) ? 0 : 1))).toEqual([])
})

test.each([
  ['prepared', 0.3, false],
  ['half prepared', 1.4, false],
  ['unprepared', 0.3, true],
])('after a turn that was %s the same street stands as for someone who begins there', (_, stepMs, alone) => {
  const d = drive(3, stepMs)
  // Without a fork nothing can be prebuilt, so the street behind the turn is built only after it.
  if (alone) vi.spyOn(d.world, 'fork').mockReturnValue(null)
  takeTurn(d, 'R')
  const { scenery, world, p, G, viewer } = d
  // Nothing that was prepared is built in the frame of the turn.
  if (stepMs < 1 && !alone) expect(scenery.queue.spent).toBeLessThan(3)
  expect(scenery.ghosts.length).toBeGreaterThan(0)
  vi.useFakeTimers({ now: Date.now() + 7000 })
  for (const end = p.z + 60; p.z < end; p.z += 0.5) d.picture()
  vi.useRealTimers()
  expect(scenery.ghosts).toEqual([])

  // A clock that stands still makes every step look free.
  const fresh = new RoadScenery({ ...viewer, scene: new Scene() }, () => 0)
  // The second `update` places what `buildAll` finished after the first.
  for (let i = 0; i < 2; i++) {
    fresh.update(world, p.z, G)
    fresh.queue.buildAll()
  }
  // The driven scenery may hold more, such as road already passed, but whatever the fresh one has
  // must be there with as many vertices.
  expect(standing(scenery)).toMatchObject(standing(fresh))
})

test('what stands keeps none of the buffers that it was drawn into', async () => {
  const { scenery, picture } = drive(3)
  for (let i = 0; i < 2; i++) {
    scenery.queue.buildAll()
    picture()
  }
  // Finishes the jobs that the last picture may have queued, as a half-built one would still hold
  // its buffers.
  scenery.queue.buildAll()
  expect(scenery.chunks.size + scenery.inObj.size).toBeGreaterThan(4)
  // Calls that have just returned may still hold the last one for a moment.
  await expect.poll(() => queryObjects(Buf)).toBe(0)
})

test('a turn on the map finds the junctions behind it built', () => {
  const d = drive(roadFrom({ node: 'lc-r4c5', leg: 1, s: 20 }))
  takeTurn(d, 'R')
  // Makes sure that the junction after the turn is near enough to be among the prepared ones.
  expect(d.world.nextInter(d.p.z + 100)!.zStop - d.p.z).toBeLessThan(VIEW * C.SEG)
  expect(d.scenery.queue.spent).toBeLessThan(3)
})

test('a destination behind a turn finds its road laid, also when it comes late', () => {
  const d = drive(3)
  const it = d.world.nextInter(d.p.z)!
  for (; d.p.z < it.zStop - 100; d.p.z += STEP) d.picture()
  for (const metres of [900, 1500]) {
    const target = it.zEnd + metres
    // The junction is a copy because the destination is matched by the junction's id, not by
    // identity.
    d.G.navTarget = () => ({ turns: [{ ...it }], zs: [target] }) as unknown as RoutePreview
    for (const end = d.p.z + 40; d.p.z < end; d.p.z += STEP) d.picture()
    for (const dir of ['L', 'R'] as const) expect(d.world.fork(it, dir)!.last() * C.SEG).toBeGreaterThan(target + 100)
  }
  takeTurn(d, 'R')
  expect(d.scenery.queue.spent).toBeLessThan(3)
})

test('the details of a far street never flash up', () => {
  const d = drive(3)
  const [first] = d.world.inters
  for (; d.p.z < first!.zStop; d.p.z += STEP) {
    d.picture()
    const { chunks } = d.scenery
    const shown = [...chunks].filter(([, { userData }]) => userData.detail?.visible)
    // With no details visible the maximum is -Infinity, which passes too.
    expect(Math.max(...shown.map(([ci]) => ci * CHUNK_M - d.p.z))).toBeLessThan(160)
  }
})

test('a corner house gets its back although its junction is not in view yet', () => {
  const { world } = drive(3)
  const it = world.inters.at(-1)!
  // The view ends 60 m before the stop line, so the house at 40 to 20 m before it lies beyond as
  // well.
  const road = createRoadView(world).update(0, it.zStop - 60)
  const house = { z0: it.zStop - 40, z1: it.zStop - 20 } as BoxObject
  expect(road.inters).not.toContain(it)
  expect(backVisible({ world: road } as unknown as Chunk, house)).toBe(true)
})

test('a loop that comes back across the lanes is drawn there only once it is taken', () => {
  const d = drive(roadFrom({ node: 'hz-r1c2', leg: 0, s: 20 }))
  const { world, p, picture, scenery } = d
  // Lays road until the first fork exists.
  while (!world.gores[0]) world.block()
  const [fork] = world.gores
  const crossing = Math.floor((fork.z + fork.loop!) / CHUNK_M)
  p.z = fork.z - 60
  // The car stands still, so an idle scenery skips frames; 50 are enough for several looks at the
  // street.
  for (let i = 0; i < 50; i++) picture()
  expect([scenery.chunks.has(crossing), gaps(d, 260)]).toEqual([false, []])
  // Once decided, the fork no longer limits how far road is drawn. The road's version is not
  // touched here, so an idle scenery notices only at its next look.
  fork.dir = 'R'
  for (let i = 0; i < 50; i++) picture()
  expect(scenery.chunks.has(crossing)).toBe(true)
})

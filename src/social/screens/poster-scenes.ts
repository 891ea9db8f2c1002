// The photos of the cards are taken when they are needed: a small drive is set up, and drawn once. It has a road, a
// career and a stream of chance of its own, so it is the same picture every time, and the live game notices nothing.
import { PerspectiveCamera, Vector3 } from 'three'
import { TOLL_PLAZA } from '../../atlas/cities'
import type { BusWorld } from '../../bus/drive/world'
import type { BusStop } from '../../bus/manifest'
import type { Career } from '../../career/record'
import { newToday } from '../../career/today'
import { rng } from '../../core/random'
import { type PosterCamera, posterShot } from '../../render/pictures'
import type { Renderer } from '../../render/renderer'
import type { SceneObject } from '../../render/scene-object'
import { Sim } from '../../sim/sim'
import type { DrivenShift } from '../../sim/state'
import { carById } from '../../taxi/garage/cars'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { World } from '../../world/world'

/** "taxi", "freight", "trip", or "bus-" and the id of a line. */
export type SceneKey = string

/** Null for a line that the game doesn't have. */
export type BusRoads = (routeId: string) => BusWorld | null | undefined

interface Staged {
  sim: SceneObject
  /** else the driver's eye */
  camera?: PosterCamera
}

/** px; the horizon's row and the focal length */
const POSTER = { w: 1080, h: 510 }
const LAYOUT = { hz: 255, f: 760 }
const SEED = { road: 711, traffic: 204, highway: 132, flakes: 97 }
/** game minutes */
const DAY = { kind: 'day', clock: 660 }
const NIGHT = { kind: 'night', clock: 1320 }
const SNOW = { kind: 'snow', a: 540, b: 800 } as const
/** m along the tour: where the camera stands above the road, and where it looks */
const OVERLOOK = { from: 6860, to: 7000 }
/** m ahead of the taxi */
const COMPANY = [9, 15, 24, 34]
/** Behind a stop in open country: m along the road and to its right, and the size of a hill or a tree. */
const HILLS = [
  [300, 130, 1],
  [210, 220, 1.4],
  [130, 260, 0.8],
  [70, 300, 1.1],
]
const TREES = [
  [74, 24, 1.5],
  [80, 36, 1.9],
  [72, 58, 1.6],
  [52, 64, 2],
  [40, 61, 1.5],
  [24, 58, 1.8],
]
/** The same from the overlook, and m of height. */
const FAR_SHORE = [
  [470, -520, 60],
  [540, -360, 85],
  [600, -190, 55],
  [600, 190, 70],
  [540, 350, 95],
  [470, 500, 60],
]

function drive(world: World, shift: Pick<DrivenShift, 'kind' | 'clock' | 'rain'>): Sim {
  const sim = new Sim({
    shift: { ...shift, start: shift.clock, end: 1200, today: newToday([]) },
    career: { grow: 0 } as Career,
    car: carById('c1'),
    chance: rng(SEED.traffic),
    demo: true,
    world,
  })
  sim.p.x = C.LANE
  sim.t = 60
  return sim
}

function snowyStreet(): Staged {
  const sim = drive(new World(SEED.road), { ...DAY, rain: SNOW })
  const { z } = sim.p
  // A drive begins with a free road before it; a photo wants company.
  for (const ahead of COMPANY) sim.spawnCar(z + ahead, z + ahead + 4)
  for (const ahead of COMPANY) sim.oncSpawn(z + 2 * ahead)
  return { sim }
}

function exitGantry(): Staged | null {
  const sim = drive(new World(SEED.road), DAY)
  const { world, p } = sim
  // A sign can say only what the atlas of texts holds.
  world.hwRoute(80, { seed: SEED.highway, name: '城际高速', sign: '出口', tname: TOLL_PLAZA, zGore: 650, zGoal: 4000 })
  const gantry = world.segs
    .flatMap(({ sp }) => sp)
    .find(it => it.t === 'gantry' && it.kind === 'exit' && it.a === '1 km')
  if (gantry?.t !== 'gantry') return null
  p.z = gantry.z - 56
  sim.cars = []
  sim.onc = []
  for (let i = 0; i < 5; i++) sim.spawnCar(p.z + 40, p.z + 240)
  // Nothing may hide the sign.
  for (const car of sim.cars) if (car.z < gantry.z) car.x = -C.LANE
  return { sim }
}

/** A place by the road: m to the right of `z`, above it, and on along its heading. */
function beside(world: World, z: number, right: number, up: number, on = 0): Vector3 {
  const f = world.frame(z, emptyFrame())
  return new Vector3(f.x + f.rx * right + Math.sin(f.th) * on, f.y + up, f.z + f.rz * right - Math.cos(f.th) * on)
}

const looking =
  (from: Vector3, at: Vector3): PosterCamera =>
  ({ cam }, aspect) => {
    const camera = new PerspectiveCamera(45, aspect, 0.1, cam.far)
    camera.position.copy(from)
    camera.lookAt(at)
    return camera
  }

function atTheSign(world: World, { z, edgeU }: BusStop): PosterCamera {
  const [signZ, signU] = [z + 8.1, edgeU + 1.05]
  return looking(beside(world, signZ, signU - 2.8, 2.7, -5.8), beside(world, signZ, signU + 1.1, 2.1))
}

/** The camera looks across the fields, where no driver does: they would be bare up to the horizon. */
function plantBackdrop(world: BusWorld, z: number): void {
  const isScenic = world.route.scenery === 'scenic'
  world.at({ t: 'busLandscape', style: isScenic ? 'tea' : 'field', z: z + 38, u: 34 })
  HILLS.forEach(([on, u, size], i) => {
    world.at({ t: 'hill', z: z + on, u, w: 90, d: 80, h: size * (isScenic ? 50 : 20), k: i / HILLS.length, wood: true })
  })
  TREES.forEach(
    ([on, u, big], i) => void world.at({ t: 'tree', z: z + on, u, big, k: i / TREES.length, sp: i % 2, L: 0 }),
  )
}

/** From above one sees where the water ends. */
function raiseFarShore(world: BusWorld): void {
  FAR_SHORE.forEach(([on, u, h], i) => {
    world.at({ t: 'hill', z: OVERLOOK.from + on, u, w: 130, d: 90, h, k: i / FAR_SHORE.length, wood: true })
  })
}

function busStop(world: BusWorld): Staged {
  const { routeId, busStops } = world
  const isTour = routeId === 'T1'
  const stop = busStops[routeId === '501' ? 2 : 0]
  if (isTour) raiseFarShore(world)
  else if (world.segAt(stop.z)?.fld) plantBackdrop(world, stop.z)
  const sim = drive(world, routeId === '402' ? NIGHT : DAY)
  Object.assign(sim.p, { z: isTour ? OVERLOOK.from : stop.z + 3, x: stop.edgeU - 4 })
  // The traffic was laid out around the start of the road.
  sim.cars = []
  sim.onc = []
  sim.fillRoad()
  const run = { runId: 'share-station', stations: busStops.map(() => ({ boardCursor: 0 })) }
  return {
    sim: Object.assign(sim, { run, busWaitingCount: (index: number) => (index ? 0 : 4) }),
    camera: isTour
      ? looking(beside(world, OVERLOOK.from, 16, 13), beside(world, OVERLOOK.to, 0, 3))
      : atTheSign(world, stop),
  }
}

/** On the windscreen. */
function sprinkleSnow(photo: HTMLCanvasElement): void {
  const g = photo.getContext('2d')!
  const random = rng(SEED.flakes)
  g.fillStyle = 'rgba(255,255,255,.9)'
  for (let i = 0; i < 70; i++) {
    g.beginPath()
    g.arc(random() * photo.width, random() * photo.height, 1.2 + random() * random() * 3.2, 0, 2 * Math.PI)
    g.fill()
  }
}

/** Null for a key that has no scene, and when nothing can be drawn. */
export async function renderScene(
  renderer: Renderer,
  key: SceneKey,
  busRoads: BusRoads,
): Promise<HTMLCanvasElement | null> {
  const [app, routeId = '101'] = key.split('-')
  // Snow would give the lie to the weather on a road trip's card.
  const career = app === 'trip' ? 'freight' : app
  const road = career === 'bus' ? busRoads(routeId) : null
  if (!road && career !== 'taxi' && career !== 'freight') return null
  await renderer.prepare({ career, busProfile: road?.route.profile })
  const staged = road ? busStop(road) : career === 'taxi' ? snowyStreet() : exitGantry()
  const photo = staged && posterShot(renderer, staged.sim, POSTER.w, POSTER.h, LAYOUT, staged.camera)
  if (photo && career === 'taxi') sprinkleSnow(photo)
  return photo
}

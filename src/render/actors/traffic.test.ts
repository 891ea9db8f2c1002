/*
 * Checks where Traffic puts vehicles, how it turns them and what it frees, by reading instance
 * matrices back instead of comparing pictures. Records go through show(), which freezes them and
 * runs one update() on a straight road; placed() then turns the matrices of one batch back into x,
 * z and heading. A Traffic kept over several show() calls remembers angles between frames, so the
 * tests of gradual turning advance t and hand in the same record each time. WheelAngles and
 * VehicleLamps are also tested directly, without Traffic.
 */
import { Euler, Matrix4, MeshBasicMaterial, PerspectiveCamera, Quaternion, Scene, Texture, Vector3 } from 'three'
import { expect, test, vi } from 'vitest'
import { once } from '../../core/memo'
import type { VehicleType } from '../../sim/traffic/car'
import { path } from '../../world/junction-path'
import type { SceneObject } from '../scene-object'
import { ranges } from '../streaming/visibility'
import { straightRoad } from '../street/roadside.fixture'
import { Traffic } from './traffic'
import { colOf } from './vehicle-colors'
import { VehicleLamps } from './vehicle-lamps'
import { CARDEF } from './vehicles/table'
import { WheelAngles } from './wheel-angles'

/**
 * Made once, so that the materials the code under test receives are the very objects on which the
 * last test sets its spies.
 */
const kit = once(() => ({
  ...Object.fromEntries(['base', 'brake', 'carBody', 'vehicleFixed'].map(name => [name, new MeshBasicMaterial()])),
  glowTex: new Texture(),
}))
// vi.mock is hoisted above the declaration of `kit`, so the factory may only touch it inside the
// inner function, which runs later.
vi.mock('../look/materials', () => ({ materials: () => kit() }))

/**
 * Modules run in strict mode, so a write to a frozen record throws and fails the test. The
 * recursion has no guard against cycles: a record must not refer back to itself.
 */
const frozen = <T>(value: T): T => {
  if (typeof value === 'object' && value) for (const part of Object.values(value)) frozen(part)
  return Object.freeze(value)
}

/**
 * Without a segment no other carriageway lies beside the road, and without surface traffic
 * overhead() has nothing to place, so the expected lists hold only what a test hands in.
 */
const BARE = { segAt: () => null, surfaceTraffic: () => [] }

/** A straight, level road to -Z; the driver stands at its beginning. Nobody may write into the records. */
function show(
  traffic: Traffic,
  drive: object,
  { obst = [], inters = [], sinceStep = 0 }: { obst?: object[]; inters?: object[]; sinceStep?: number } = {},
) {
  const world = straightRoad({ obst: frozen(obst), inters: frozen(inters), tunnelCover: () => 0, ...BARE })
  traffic.update(
    { world, t: 0, cars: [], p: { z: 0 }, playerPose: () => {}, ...frozen(drive) } as unknown as SceneObject,
    {
      eye: new Vector3(),
      road: world,
      ranges: ranges(0, 0, 300),
      q: 2,
      light: { lampN: 0, gloom: 0 },
      sinceStep,
    },
  )
}

/**
 * Adding 0 turns -0 into 0, which toEqual tells apart; a negated heading of 0 would otherwise
 * fail.
 */
const rounded = (v: number): number => Math.round(v * 1000) / 1000 + 0

/** Where the vehicles of a kind stand, and where they head: 0 to -Z, right positive. */
function placed(traffic: Traffic, type: VehicleType) {
  // The order is that in which update() placed the vehicles, and `count` leaves out the unused
  // rows of the batch.
  const { body } = traffic.batches.get(type)!
  return Array.from({ length: body.count }, (_, i) => {
    const transform = new Matrix4()
    const [at, turn, size] = [new Vector3(), new Quaternion(), new Vector3()]
    body.getMatrixAt(i, transform)
    transform.decompose(at, turn, size)
    // place() stores the negated heading as the Y angle of a 'YXZ' Euler, so the same order and
    // sign are needed to get it back.
    const heading = -new Euler().setFromQuaternion(turn, 'YXZ').y
    return [at.x, at.z, heading].map(rounded)
  })
}

/**
 * `z` is the near end and the centre lies half a length on: 20 + 4 / 2 = 22, which is -22 in the
 * world.
 */
const car = (more: object = {}) => ({
  kind: 'car',
  type: 'car',
  z: 20,
  x: 3,
  tx: 3,
  v: 10,
  len: 4,
  w: 1.8,
  col: 0,
  ...more,
})
/**
 * `zStop` and the frame's z name the same place, so a crossing car at z 115 is 15 m past it and
 * stands at -115.
 */
const it = { IF: { x: 0, y: 0, z: -100, th: 0, rx: 1, rz: 0 }, zStop: 100, cross: [] as object[] }
const BACK = rounded(Math.PI)

// The lane change gives atan2(1, 10), about 0.1; at v 0 the factor v / 3 removes the angle. In the
// junction the centre lies at s - len / 2 = -1 on the path, 1 m before its start, hence -99
// instead of -100.
test.each<[string, object, { obst?: object[]; inters?: object[] }, number[]]>([
  ['a car ahead', { cars: [car()] }, {}, [3, -22, 0]],
  ['a car that changes lanes', { cars: [car({ xv: 1 })] }, {}, [3, -22, 0.1]],
  ['a car that is pushed aside', { cars: [car({ xv: 1, v: 0 })] }, {}, [3, -22, 0]],
  ['a parked car', {}, { obst: [car({ parked: true, v: 0 })] }, [3, -22, 0]],
  ['a car that comes', { onc: [car({ x: -7 })] }, {}, [-7, -22, BACK]],
  ['a car that went on', { ghosts: [{ type: 'car', col: 0, x: 5, y: 0, z: -50, th: 0.5, v: 9 }] }, {}, [5, -50, 0.5]],
  [
    'a car on the cross street',
    {},
    { inters: [{ ...it, cross: [{ dir: -1, u: 12, z: 115, v: 8, col: 0, dead: 0 }] }] },
    [12, -115, -1.571],
  ],
  [
    'a car that has just entered a junction',
    { onc: [car({ it, P: path(5, 0, 0, [[30, 0]]), s: 1 })] },
    {},
    [5, -99, 0],
  ],
])('%s stands at its place', (_, drive, roads, place) => {
  const traffic = new Traffic()
  show(traffic, drive, roads)
  expect(placed(traffic, 'car')).toEqual([place])
})

test('between two steps of the drive every vehicle goes on its way', () => {
  const traffic = new Traffic()
  const crossing = { dir: -1, u: 12, z: 115, v: 8, col: 0, dead: 0 }
  const inters = [{ ...it, cross: [crossing, { ...crossing, u: 20, dead: 3 }] }]
  const ghosts = [{ type: 'car', col: 0, x: 5, y: 0, z: -50, th: Math.PI / 2, v: 9 }]
  const onc = [car({ x: -7 }), car({ it, P: path(5, 0, 0, [[30, 0]]), s: 1 })]
  // The parked car keeps v 10 in its record, to show that `parked` alone holds it in place.
  show(traffic, { cars: [car()], onc, ghosts }, { inters, obst: [car({ z: 60, parked: true })], sinceStep: 0.01 })
  const places = placed(traffic, 'car').map(([x, z]) => [x, z])
  // Listed in the order of update(): cars, obstacles, cross street, ghosts, oncoming. In 0.01 s a
  // car at 10 m/s gains 0.1 m, the crossing one 0.08 m and the ghost 0.09 m, while the crossing
  // car with `dead` above 0 stays.
  expect(places).toEqual([
    [3, -22.1],
    [3, -62],
    [11.92, -115],
    [20, -115],
    [5.09, -50],
    [-7, -21.9],
    [5, -99.1],
  ])
})

test('what is no vehicle, or out of sight, is not drawn; what is unknown is a car', () => {
  const traffic = new Traffic()
  const things = [car({ kind: 'work' }), car({ kind: 'tunnelWall' }), car({ z: 400 }), car({ z: -30 })]
  show(traffic, { cars: [car({ type: 'tram', z: 50 })] }, { obst: things })
  expect(placed(traffic, 'car')).toEqual([[3, -52, 0]])
})

test('a mirror shows who drives behind, and leaves the picture of the windscreen as it was', () => {
  const traffic = new Traffic()
  show(traffic, { cars: [car({ z: 60 }), car({ z: 10 }), car({ z: -60 })], onc: [car({ z: -90, x: -7 })] })
  const ahead = placed(traffic, 'car')
  expect(ahead).toHaveLength(2)
  const camera = new PerspectiveCamera(18, 5, 0.5, 220)
  // The camera looks to -Z by default, so half a turn points it at the cars behind.
  camera.rotation.y = Math.PI
  // The check has to run inside the draw callback, because the mirror's instances are gone once
  // inMirror() returns.
  const look = () => traffic.inMirror(camera, () => expect(placed(traffic, 'car').map(([, z]) => z)).toEqual([58, 88]))
  look()
  expect(placed(traffic, 'car')).toEqual(ahead)
  const fail = () => {
    throw new Error('lost')
  }
  // A draw that throws must still restore the windscreen's picture, and the look() after it shows
  // that the next mirror pass works too.
  expect(() => traffic.inMirror(camera, fail)).toThrow('lost')
  expect(placed(traffic, 'car')).toEqual(ahead)
  look()
})

test('the nose of a car turns into a change of lanes bit by bit', () => {
  const traffic = new Traffic()
  let across = 0
  const record = {
    ...car(),
    // A getter still changes what a frozen record reports, while the record stays the same object,
    // under which its nose angle is remembered.
    get xv() {
      return across
    },
  }
  const headings = Array.from({ length: 60 }, (_, i) => {
    across = i ? 1.4 : 0
    show(traffic, { t: i / 60, cars: [record] })
    return placed(traffic, 'car')[0][2]
  })
  const steps = headings.slice(1).map((heading, i) => heading - headings[i])
  // The full angle is atan2(1.4, 10), about 0.139, so a nose that turned at once would make a
  // single step far above 0.015.
  expect(Math.max(...steps)).toBeLessThan(0.015)
  expect(Math.min(...steps)).toBeGreaterThanOrEqual(0)
  expect(headings.at(-1)).toBeCloseTo(0.14, 2)
})

test('a car that leaves the road while it changes lanes turns straight bit by bit', () => {
  const traffic = new Traffic()
  show(traffic, { t: 0, cars: [car({ xv: 1.4 })] })
  const [[x, z, before]] = placed(traffic, 'car')
  // The ghost is a new object without an angle of its own. `z0` is the road position of the car's
  // centre, 22, by which the angle last seen there is passed on; `z` is already a world
  // coordinate.
  const ghost = { ...car(), x, y: 0, z, th: 0, z0: car().z + car().len / 2 }
  const headings = Array.from({ length: 60 }, (_, i) => {
    show(traffic, { t: (i + 1) / 60, ghosts: [ghost] })
    return placed(traffic, 'car')[0][2]
  })
  expect(before).toBeGreaterThan(0.13)
  expect(before! - headings[0]).toBeLessThan(0.015)
  expect(headings.at(-1)).toBeCloseTo(0, 2)
})

test('a kind without room drops the last ones, and no other kind', () => {
  const traffic = new Traffic()
  const queue = Array.from({ length: 60 }, (_, i) => car({ z: i, type: 'car' }))
  show(traffic, { cars: queue, onc: [car(), car({ type: 'taxi' })] })
  expect(placed(traffic, 'car')).toHaveLength(CARDEF.car.cap)
  // The last car drawn has its centre at 49, so it is the one with z 47, the 48th. The oncoming
  // car finds no room because `cars` are placed first; the taxi has its own batch.
  expect(placed(traffic, 'car').at(-1)).toEqual([3, -49, 0])
  expect(placed(traffic, 'taxi')).toHaveLength(1)
})

test('wheels roll with their car, never backwards to the eye, and rest over a pause', () => {
  const wheels = new WheelAngles()
  const record = { z: 1, x: 0 }
  const start = wheels.roll(record, 'car', 1, 10)
  const turned = (speed: number, t: number) => wheels.roll(record, 'car', speed, t) - start
  // Half a second at 1 m/s over a radius of 0.33 m gives about 1.52 rad, and the same time in
  // reverse takes it back.
  expect(turned(1, 10.5)).toBeCloseTo(0.5 / 0.33)
  expect(turned(-1, 11)).toBeCloseTo(0)
  // Unlimited, 30 m/s would turn the wheel by about 45 rad here; the step is held to 3, just under
  // half a turn, beyond which it would seem to run backwards. The gap of 1.5 s and the earlier
  // time that follow add nothing.
  expect(turned(30, 11.5)).toBeCloseTo(3)
  expect(turned(30, 13)).toBeCloseTo(3)
  expect(turned(30, 12)).toBeCloseTo(3)
})

// `lit` counts instances of brake lamps, headlamps and wet reflections. The brake mesh also serves
// as tail lamps, hence 2 at night without braking, and a snow cover of 0.2 removes the reflections
// of the same rainy night.
test.each([
  { at: 'noon', light: {}, vehicle: {}, lit: [0, 0, 0] },
  { at: 'noon, braking', light: {}, vehicle: { brake: true }, lit: [2, 0, 0] },
  { at: 'noon, in a tunnel', light: {}, vehicle: { cover: 1 }, lit: [2, 1, 0] },
  { at: 'rain, braking', light: { gloom: 0.2 }, vehicle: { brake: true }, lit: [2, 0, 1] },
  { at: 'night', light: { lampN: 0.31 }, vehicle: {}, lit: [2, 1, 0] },
  { at: 'a rainy night', light: { lampN: 1, gloom: 1 }, vehicle: {}, lit: [2, 1, 2] },
  { at: 'a snowy night', light: { lampN: 1, gloom: 1, snowCover: 0.2 }, vehicle: {}, lit: [2, 1, 0] },
])('lamps and reflections at $at', ({ light, vehicle, lit }) => {
  const lamps = new VehicleLamps()
  lamps.begin({ t: 0, lampN: 0, gloom: 0, snowCover: 0, ...light })
  const transform = new Matrix4()
  const plain = {
    type: 'car',
    def: CARDEF.car,
    color: colOf('car'),
    brake: false,
    signal: 0,
    spin: 0,
    cover: 0,
  } as const
  lamps.add({ ...plain, transform, ...vehicle })
  expect([lamps.brake, lamps.head, lamps.wetR].map(({ mesh }) => mesh.count)).toEqual(lit)
})

test('a display that is destroyed frees both details once, and nothing of the street', () => {
  const traffic = new Traffic()
  const scene = new Scene().add(traffic.group)
  const bus = traffic.batches.get('bus')!
  // Hiding the detail first proves that destroy() also frees the geometries which are not on show.
  bus.showDetail(false)
  const freed = [bus.geometries(), Object.values(kit())].map(things => things.map(one => vi.spyOn(one, 'dispose')))
  traffic.destroy()
  traffic.destroy()
  // Each digit is the number of dispose() calls on one object: once for the four bus geometries
  // despite two destroy() calls, and none for the five shared materials and textures.
  expect(freed.map(spies => spies.map(spy => spy.mock.calls.length).join(''))).toEqual(['1111', '00000'])
  expect(scene.children).toEqual([])
})

/*
 * Checks the district's sky, lighting, rider, guide ribbon, traffic and mirrors without a browser
 * or a renderer: the views are built on stubbed canvases, and the tests read back numbers,
 * visibility and matrices. `posed` runs a fresh rider through enough frames for his eased values
 * to settle, and the tests of what is seen and where the wrists are rest on it. The map is shared
 * by all tests, and so are the uniforms that the sky writes, which is why one test fills them with
 * leftovers on purpose. Ownership of resources is followed through dispose events.
 */
import { Box3, Group, Matrix4, Mesh, MeshLambertMaterial, type Object3D, Scene, ShaderLib, Vector3 } from 'three'
import { afterAll, beforeAll, expect, test, vi } from 'vitest'
import { DeliveryRide } from '../../delivery/drive/ride'
import type { GuideState } from '../../delivery/drive/routes/guide'
import { busyStreet } from '../../delivery/drive/test-rider.fixture'
import { world } from '../../delivery/world'
import { buildBike } from '../actors/ebike/bike'
import { wrist } from '../actors/ebike/gloves'
import { ebikeGeom } from '../actors/ebike/in-traffic'
import { FEW, lighting, uniforms } from '../look/uniforms'
import { Resources } from '../resources'
import { envAt } from '../sky/daylight'
import { DistrictSky, skyAt } from './district/sky'
import { DeliveryGuideView } from './guide/guide-ribbon'
import { deliveryMirrorLevel, HandlebarMirrors } from './rider/mirrors'
import { RiderParts } from './rider/rider-parts'
import { RiderPose } from './rider/rider-pose'
import { ScopedResources } from './rider/scopes'
import { Scene as District } from './scene'
import { DeliveryTrafficView } from './street/traffic-view'

const { map } = world()

// Reading any property of the pen gives a function that returns the pen again, so chained calls,
// as on a gradient, work too. Values assigned to it are simply stored.
beforeAll(() => {
  // Canvases on which every stroke is lost.
  const pen: object = new Proxy({}, { get: () => () => pen })
  vi.stubGlobal('document', { createElement: () => ({ getContext: () => pen }) })
  vi.stubGlobal('Path2D', class {})
})
afterAll(() => void vi.unstubAllGlobals())

test.each([
  [18.8, false, { night: 0.45, ambient: 1.1, sun: 1.025, fogNear: 67.5, fogFar: 334.5, lampGlow: 0.204, beam: 0.4 }],
  [12, true, { night: 0, ambient: 1.2, sun: 0.75, fogNear: 60.3, fogFar: 260.4, beam: 0 }],
  [24, true, { ambient: 0.4675, sun: 0.125, fogNear: 26.8, fogFar: 142.6, beam: 1 }],
  [-1, false, { night: 1, glow: 0.96 }],
])('the sky at %f, rain %s', (hour, rain, numbers) => {
  // Only the fields named in a row are compared, each to within 0.005; a row may leave out the
  // others.
  const expected = Object.entries(numbers).map(([name, value]) => [name, expect.closeTo(value)])
  expect(skyAt(hour, rain)).toMatchObject(Object.fromEntries(expected))
})

test.each([
  [12, false],
  [17, false],
  [22, false],
  [17, true],
])('at %f, rain %s, the sky has the fog’s colour below the horizon and is deeper overhead', (hour, rain) => {
  const scene = new Scene()
  new DistrictSky(scene, new Resources()).set(hour, rain)
  // The first vertex is taken for the one below the horizon and the last for the one overhead, so
  // this depends on the order in which the dome is built.
  const { color } = (scene.children.find(child => 'geometry' in child) as Mesh).geometry.attributes
  const fog = skyAt(hour, rain).color
  expect(color.getX(0)).toBeCloseTo(fog.r, 5)
  expect(color.getX(color.count - 1)).toBeLessThan(0.75 * fog.r)
})

test('the district mirrors nothing of the last drive: not its sky in the windows, nor its traffic light on wet roads', () => {
  const sky = new DistrictSky(new Scene(), new Resources())
  const light = lighting.mirrored.value[FEW.lamps]
  // Both rounds ask for the same sky at 14 h, but start from the colours of different hours. Were
  // any of the old colour left, the two results would differ.
  const high = [2, 12].map(hour => {
    uniforms.waterTop.value.setRGB(...envAt(hour).top)
    // A fourth component of 1 stands for a light left from the last drive; the update has to bring
    // it to 0.
    light.set(5, 5, -20, 1)
    sky.set(14, false)
    sky.update({ x: 0, z: 0 }, true, 0.1, false)
    return uniforms.waterTop.value.toArray()
  })
  expect(high[0]).toEqual(high[1])
  expect(light.w).toBe(0)
})

test('houses shade and lamps light everything in the district', () => {
  const district = new District(map)
  const { traffic, walkers } = busyStreet(map, new DeliveryRide(map), 1)
  district.attachTraffic(traffic)
  district.attachWalkers(walkers)
  // A set, since many meshes share a material. Groups have none and fall through the `instanceof`
  // check.
  const lit = new Set<MeshLambertMaterial>()
  district.scene.traverse(it => {
    const { material } = it as Mesh
    if (material instanceof MeshLambertMaterial) lit.add(material)
  })
  // Without this the loop below would pass on an empty scene.
  expect(lit.size).toBeGreaterThan(10)
  for (const material of lit) {
    const { vertexShader, fragmentShader } = ShaderLib.lambert
    const shader = { uniforms: {}, vertexShader, fragmentShader }
    // Calls the hook as three.js would before compiling, but with the plain Lambert source, so the
    // patched text can be read without a GPU.
    material.onBeforeCompile(shader as never, null as never)
    expect(shader.fragmentShader).toContain('planAt(spot')
  }
  district.destroy()
})

test('a scope frees its own once, and a shared material with its last user', () => {
  const resources = new ScopedResources()
  const parts = new RiderParts(resources)
  const street = new Group()
  const freed: string[] = []
  // Asked for outside any scope, so it has to outlive both scopes, although they use this colour
  // too.
  resources.mat('#00f').addEventListener('dispose', () => freed.push('permanent'))
  parts.bag.geometry.addEventListener('dispose', () => freed.push('bag'))
  const [first, second] = ['first', 'second'].map(name => {
    const root = new Group()
    const scope = resources.beginScope(root)
    street.add(root)
    for (const color of ['#f00', '#00f']) parts.box(root, 0, 0, 0, 1, 1, 1, color)
    parts.paperBag(root)
    resources.keep({ dispose: () => freed.push(name) })
    // Listens in the first round only: the second gets the same material, and a second listener
    // would log its end twice.
    if (name === 'first') resources.mat('#f00').addEventListener('dispose', () => freed.push('shared'))
    return resources.finishScope(scope)
  })
  resources.releaseScope(first)
  // The repeat must do nothing. If it counted down again, the red material would lose its second
  // user here and be freed while the other model still draws it.
  resources.releaseScope(first)
  expect([freed, street.children]).toEqual([['first'], [second.root]])
  resources.releaseScope(second)
  // A scope frees what it owns before it counts down what it shares, hence "second" before
  // "shared".
  expect(freed).toEqual(['first', 'second', 'shared'])
  resources.dispose()
  // Sorted, because the order within the final dispose does not matter. The first three entries
  // are checked above, and nothing already freed may turn up again.
  expect(freed.slice(3).sort()).toEqual(['bag', 'permanent'])
})

/**
 * The ride itself is not stepped, so the given state holds through all 30 frames: 1.5 s, in which
 * lean, pitch and run settle. The bag is always asked for, and whether it shows is up to the pose.
 */
function posed(state: Partial<DeliveryRide>, firstPerson: boolean, withBike = true): RiderParts {
  const parts = new RiderParts(new ScopedResources())
  const pose = new RiderPose(parts, map)
  const ride = Object.assign(new DeliveryRide(map), state)
  for (let frame = 0; frame < 30; frame++) pose.update(ride, 0.05, false, withBike, { firstPerson, holdBag: true })
  return parts
}

test('an e-bike of the traffic is as large as the player’s own', () => {
  const { fixed, body } = ebikeGeom()
  const own = buildBike(new Resources()).bike
  // The two models face opposite ways along z; without the half turn, front would be compared with
  // rear.
  own.rotation.y = Math.PI
  // The `true` measures the vertices themselves. Boxes around turned boxes would come out too
  // large for a tolerance of 3 cm.
  const [large, small] = [[own], [new Mesh(fixed), new Mesh(body)]].map(parts =>
    parts.reduce((box, part) => box.expandByObject(part, true), new Box3()),
  )
  for (const end of ['min', 'max'] as const) {
    expect(Math.abs(large[end].x - small[end].x)).toBeLessThan(0.03)
    expect(Math.abs(large[end].z - small[end].z)).toBeLessThan(0.03)
  }
  expect(small.min.y).toBeCloseTo(large.min.y)
})

// The last row asks for first person indoors and still expects his body: the pose grants that view
// only together with the bike.
test.each([
  ['riding', 8, true, true, 'sleeves gloves cuffs'],
  ['riding', 8, false, true, 'body legs gloves cuffs'],
  ['walking', 1.8, true, true, ''],
  ['walking', 4.5, false, true, 'body legs hands bag'],
  ['walking', 1.8, true, false, 'body legs hands bag'],
] as const)('%s at %f m/s, first person %s, outside %s, shows "%s"', (mode, v, firstPerson, outside, expected) => {
  const { rider, sleeves, gripHands: gloves, wristCuffs, bag } = posed({ mode, v }, firstPerson, outside)
  const [{ body }, [{ upper: legs }], [{ hand: hands }]] = [rider, rider.legs, rider.arms]
  // The order of these keys is the order of the words in the expected text. One leg, one arm and
  // one cuff speak for both sides.
  const parts: Record<string, Object3D> = { body, legs, hands, bag, sleeves, gloves, cuffs: wristCuffs[0] }
  expect(
    Object.keys(parts)
      .filter(name => parts[name].visible)
      .join(' '),
  ).toBe(expected)
})

test.each([
  [-0.65, 0],
  [0, 0],
  [0.65, 0],
  [0.3, 9],
])('with the wheel at %f rad and %f m/s his wrists are at the gloves', (steer, v) => {
  const { wristCuffs, model } = posed({ steer, v }, true)
  wristCuffs.forEach((cuff, i) => {
    // The same sum as `WRISTS` in the pose, with 0.56 where that takes `HALF_BASE`. Cuff 0 belongs
    // to side -1 and cuff 1 to side 1.
    const glove = model.steeringParts.localToWorld(new Vector3(...wrist(i ? 1 : -1)).sub(new Vector3(0, 0, 0.56)))
    expect(cuff.getWorldPosition(new Vector3()).distanceTo(glove)).toBeLessThan(0.01)
  })
})

test('the ribbon is cut off behind him, and follows a new guide to the same goal', () => {
  const view = new DeliveryGuideView(new Group(), map)
  const poi = { x: 0, z: 30 }
  // The first point comes twice, so the line has a piece of no length, which must not upset the
  // ribbon.
  const route = (x: number) =>
    ({
      poi,
      version: 1,
      line: [
        [x, 0],
        [x, 0],
        [x, 30],
      ],
      s: [0, 0, 30],
      progress: 10,
      arrived: false,
    }) as unknown as GuideState
  view.update(route(1), 0.1, false)
  // Six indices to a piece: five pieces behind him are skipped and fourteen are drawn.
  expect(view.ribbon.geometry.drawRange).toEqual({ start: 6 * 5, count: 6 * 14 })
  // Goal and version are unchanged and only the line has moved, so neither of them alone may
  // decide whether the ribbon is rebuilt.
  view.update(route(20), 0.1, false)
  expect(view.ribbon.geometry.boundingSphere!.center.x).toBeCloseTo(20)
  view.update({ ...route(20), arrived: true }, 0.1, false)
  expect([view.ribbon.visible, view.beam.visible]).toEqual([false, true])
})

test('who gets an order right at its door has a beam there, and no ribbon', () => {
  const view = new DeliveryGuideView(new Group(), map)
  const poi = { x: 5, z: 30 }
  // A line of a single point has no piece from which a ribbon or a direction could be made.
  const there = { poi, version: 1, line: [[5, 30]], s: [0], progress: 0, arrived: true } as unknown as GuideState
  view.update(there, 0.1, false)
  expect([view.ribbon.visible, view.beam.visible, view.beam.position.z]).toEqual([false, true, 30])
})

test('all e-bikes within 80 m are drawn', () => {
  const { traffic } = busyStreet(map, new DeliveryRide(map), 1)
  const view = new DeliveryTrafficView(new Group(), traffic)
  const [first] = traffic.agents
  function drawnOf(...places: number[]): number[] {
    // Replaces the agents within the same array, since the view was given this traffic before. The
    // copies differ only in type and place.
    traffic.agents.splice(0, 99, ...places.map(x => ({ ...first, type: 'ebike' as const, x, z: 0 })))
    view.update({ x: 0, z: 0 })
    const { mesh } = view.parts.get('ebike')![0]
    const place = new Matrix4()
    // Element 12 of a column-major matrix is its shift along x, so this gives back the places in
    // the order drawn.
    return Array.from({ length: mesh.count }, (_, i) => mesh.getMatrixAt(i, place).elements[12])
  }
  expect(drawnOf(70, 10, 50, 75, 30, 20)).toEqual([70, 10, 50, 75, 30, 20])
  expect(drawnOf(81)).toEqual([])
})

// A stored level counts only under "auto", and there "7" and "x" fall back to 0. Of 16 frames,
// level 0 takes every second, level 4 every fourth and level 5 every eighth.
test.each([
  ['high', '5', 0, 8],
  ['smooth', null, 4, 4],
  ['auto', '5', 5, 2],
  ['auto', '7', 0, 8],
  ['auto', 'x', 0, 8],
])('"%s" with %s stored is mirror level %i: %i pictures in 16 frames', (setting, stored, level, pictures) => {
  const mirrors = new HandlebarMirrors(new Resources())
  const taken = (isHeld: boolean) => Array.from({ length: 16 }, () => mirrors.isDue(isHeld, 0)).filter(Boolean).length
  expect(deliveryMirrorLevel(setting, stored)).toBe(level)
  mirrors.setLevel(level)
  // Before `show(true)` no picture is due at any level; afterwards, holding still stops them.
  expect(taken(false)).toBe(0)
  mirrors.show(true)
  expect([taken(false), taken(true)]).toEqual([pictures, 0])
})

/*
 * Builds the road of each bus line from its manifest and checks what came out against that same
 * manifest, then pins single lines with exact numbers. Most tests read one shared world per line
 * through `worldOf`, so they must not change it; the ones that need other options, or that make
 * the road longer, build their own. Roadside objects are gathered from the segments by `objects`
 * and narrowed by kind in `all`, while `heading` reads the road's direction from its frame.
 */
import { describe, expect, test } from 'vitest'
import { signTexts } from '../../render/look/atlases/sign-texts'
import { emptyFrame } from '../../world/frames'
import { nearEdge, type RoadsideKinds, type RoadsideObject, startOf } from '../../world/roadside-objects'
import { routeIds, routes } from '../routes'
import { BusWorld, type BusWorldOptions } from './world'

const TODAY: BusWorldOptions = { bridgeVersion: 1, tunnelVersion: 4, worldGenerationVersion: 1, energyVersion: 1 }

/**
 * Filled on first use and kept for the whole run of tests, so anything that alters one of these
 * worlds shows up in later tests.
 */
const built = new Map<string, BusWorld>()
const worldOf = (id: string): BusWorld => built.get(id) ?? built.set(id, new BusWorld(routes[id].route, TODAY)).get(id)!

/**
 * One object can be listed by several segments; the Set counts it once.
 */
const objects = (world: BusWorld): RoadsideObject[] => [...new Set(world.segs.flatMap(s => s.sp))]
const all = <Kind extends keyof RoadsideKinds>(world: BusWorld, t: Kind) =>
  objects(world).filter((o): o is RoadsideKinds[Kind] => o.t === t)
const heading = (world: BusWorld, z: number): number => world.frame(z, emptyFrame()).th

describe.each(routeIds)('line %s', id => {
  const { route } = routes[id]

  test('is the same road every time', () => {
    // Comparing the strings first leaves a plain true or false, so a failure doesn't print two
    // whole roads.
    expect(JSON.stringify(new BusWorld(route, TODAY)) === JSON.stringify(worldOf(id))).toBe(true)
  })

  test('has all that its manifest names', () => {
    const world = worldOf(id)
    expect(all(world, 'busPlatform').map(({ z, index }) => [index, z])).toEqual(route.stops.map(it => [it.index, it.z]))
    expect(all(world, 'bstop')).toEqual([])
    expect(world.inters.map(it => [it.zStop, it.dir])).toEqual(route.signals.map(it => [it.z, it.dir ?? 'S']))
    // `signal` empties the segments from the stop line on, and an empty array in `toMatchObject`
    // matches only an empty one.
    for (const it of world.inters) expect(world.segAt(it.zStop)).toMatchObject({ stop: true, inter: it, sp: [] })
    for (const { kind, start, end, name } of route.structures ?? []) {
      expect(world.segAt((start + end) / 2)![kind === 'bridge' ? 'bridge' : 'tunnel']?.name).toBe(name)
    }
    const stations = world.energyStations(0, world.serviceEnd)
    expect(stations.map(({ name, layoutVersion }) => [name, layoutVersion])).toEqual(
      (route.fuel ?? []).map(({ name }) => [name, 2]),
    )
    if (route.fuel) expect(all(world, 'gsign').filter(({ side }) => side > 0)).toHaveLength(stations.length)
    // A junction turn takes its curve from `turnD` and not from `angle`, so this also holds the
    // two in step.
    for (const { start, end, angle } of route.turns)
      expect(heading(world, end) - heading(world, start)).toBeCloseTo(angle)
    for (const { start, end } of route.meanders) expect(heading(world, end)).toBeCloseTo(heading(world, start))
    // A zone ends just before `end`, so its last metre is looked up and not `end` itself.
    for (const { start, end, limit } of route.speedZones ?? []) {
      expect([world.segAt(start)!.lim, world.segAt(end - 1)!.lim]).toEqual([limit, limit])
    }
  })

  test('keeps its platforms free and level with the road', () => {
    const world = worldOf(id)
    for (const { z } of route.stops) {
      const near = world.segmentsBetween(z - 20, z + 10)
      expect(near.filter(s => s.hw || s.bridge || s.tunnelApproach || s.inter)).toEqual([])
      // Both bounds are strict: an object whose near edge lies at exactly 5.25 or 8.45 passes. A
      // segment may reach past z + 10, hence the check of where the object starts.
      const onIt = near.flatMap(s => s.sp).filter(o => nearEdge(o) > 5.25 && nearEdge(o) < 8.45 && startOf(o) < z + 10)
      expect(onIt).toEqual([])
    }
  })

  test('has a cell in the atlas for every word on its signs', () => {
    const world = worldOf(id)
    const words = [
      ...all(world, 'sign').map(({ lim }) => String(lim)),
      ...all(world, 'hsign').flatMap(({ a, b }) => [a, b]),
      ...all(world, 'sasign').map(({ name }) => name),
      ...world.inters.map(({ name }) => name),
      ...world.segs.flatMap(({ tunnel }) => tunnel?.name ?? []),
    ]
    // With no words at all the next check would pass, so at least the line's own limit must be
    // among them.
    expect(words).toContain(String(route.limit ?? 55))
    expect(signTexts()).toEqual(expect.arrayContaining([...new Set(words)]))
  })
})

test('line 101 finds a bridge and a tunnel, also around the truck of a market day; an empty list means none', () => {
  const truck = { kind: 'car', z: 645, x: 3.5, len: 6, w: 2.1, parked: true, v: 0 } as const
  const market = new BusWorld(routes[101].route, { ...TODAY, obstacles: [truck] })
  for (const world of [worldOf('101'), market]) {
    expect([world.segs.some(s => s.bridge), world.segs.some(s => s.tunnel)]).toEqual([true, true])
    expect(world.energyStations(0, world.serviceEnd)).toHaveLength(1)
  }
  // The world clones its obstacles, so the truck is equal but not the same object.
  expect(market.obst).toContainEqual(truck)
  // An empty array is still truthy: the constructor lays that list and doesn't seek places of its
  // own, although TODAY asks for both structures.
  expect(worldOf('301').segs.some(s => s.bridge || s.tunnel)).toBe(false)
})

test('the road never turns or forgets, and goes on flat beyond its end', () => {
  const world = new BusWorld(routes[101].route)
  // (6170 + 1000) / 5 gives 1434, and one more segment makes 1435, so the last index is 1434.
  expect([world.serviceEnd, world.last(), world.turn(), world.fork()]).toEqual([6170, 1434, false, null])
  world.trim()
  expect(world.first).toBe(0)
  // Index 1500 lies past the laid road, so `ensure` has to add the segments up to it.
  expect(world.seg(1500)).toMatchObject({ curve: 0, y2: 0, ow: 7, dist: 3, sp: [] })
  expect(world.energyStations(0, 7000)).toEqual([])
  // The scenery of a junction is made of small worlds of the same class.
  expect(world.interScene(world.inters[1]).stubs[0].segs.some(s => s.sp.length)).toBe(true)
})

test('the scenic line climbs, and reaches the sea at the sidewalk', () => {
  const world = worldOf('501')
  expect([world.segAt(1990)!.y1, world.segAt(3640)!.y1]).toEqual([22, 0])
  const sea = all(world, 'busLandscape').find(({ style }) => style === 'sea')!
  expect(sea.u - 99).toBe(11)
})

test('the tour has its highways, and a service area of its generation when it keeps a fuel level', () => {
  const world = worldOf('T1')
  // Samples 5 m apart show that the first highway includes its start at 1450 and excludes its end
  // at 5000.
  expect([1445, 1450, 4995, 5000, 6000, 9200].map(z => !!world.segAt(z)!.hw)).toEqual([
    false,
    true,
    true,
    false,
    true,
    false,
  ])
  expect(world.segAt(3500)!.tunnel).toMatchObject({ version: 1, bores: [expect.anything(), expect.anything()] })
  // `flatMap` keeps a returned string whole and drops the empty array, so only marked boxes leave
  // their `st`.
  const marked = (it: BusWorld) => all(it, 'box').flatMap(o => (o.serviceArea || o.busEnergy ? o.st : []))
  expect(marked(world)).toEqual(['canopy', 'mart'])
  // Without a generation the service area is laid before signals and structures, and has no mart.
  expect(marked(new BusWorld(routes.T1.route, { energyVersion: 1 }))).toEqual(['canopy'])
  expect(marked(new BusWorld(routes.T1.route, { worldGenerationVersion: 1 }))).toEqual([])
})

test('a structure that does not fit is named', () => {
  const structures = [{ kind: 'tunnel' as const, start: 850, end: 950, name: '太短' }]
  expect(() => new BusWorld({ ...routes[402].route, structures })).toThrow('公交固定桥隧无法生成：402/太短')
})

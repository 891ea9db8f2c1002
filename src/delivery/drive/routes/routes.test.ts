/*
 * Checks routes and guidance against the district that create() builds, so the expected numbers
 * are places, metres and seconds on that map. The district, its navigation and two sets of routes
 * are made once as the file loads, and the tests share them. The first tests look at finished
 * routes: their length, clearance, wording and shape. The guide's tests then feed it rider
 * positions and time steps, some with a mocked route function, to see when it keeps a route and
 * when it takes another.
 */
import { describe, expect, test, vi } from 'vitest'
import { strHash } from '../../../core/hash'
import { distance, type Pose } from '../../district/geometry'
import { create, DISTRICT_VERSION } from '../../district/grid'
import { DeliveryRide } from '../ride'
import { alongTheLine } from '../test-rider.fixture'
import { navOf } from './graph'
import { Guide } from './guide'
import { apart, mixed } from './polyline'
import type { NavRoute } from './route-line'

const map = create()
const nav = navOf(map)
/**
 * forwardOf(π) is [0, −1], so a rider with this yaw moves towards smaller z.
 */
const NORTH = Math.PI
/**
 * The `!` only quiets the type checker: a null still comes through, and the tests for unreachable
 * places rely on that.
 */
const routeTo = (id: string, { x, z, yaw }: Pose, moving = false) => nav.route(x, z, yaw, id, moving)!
const hints = ({ steps }: NavRoute) => steps.map(({ text, road, side }) => [text, road, side].join(' ').trim())

const toShops = map.merchants.map(({ id }) => routeTo(`merchant:${id}`, map.start))
const toAddresses = map.merchants.flatMap(({ door }) =>
  map.addresses.map(({ id }) => routeTo(`address:${id}`, { ...door, yaw: 0 })),
)

test('the district and its routes are those that saves were made with', () => {
  const places = [...map.merchants, ...map.addresses, ...map.cabinets].map(({ id, door }) => [id, door.x, door.z])
  const solids = map.solids.map(({ id, x0, x1, z0, z1, h }) => [id, x0, x1, z0, z1, h])
  // Numbers are hashed as whole hundredths. The 0.001 keeps a half from tipping either way on
  // float noise: 8612.49999 and 8612.5 both become 8613.
  const text = JSON.stringify([places, solids, toAddresses.map(route => route.total)], (_, value) =>
    typeof value === 'number' ? Math.round(value * 100 + 0.001) : value,
  )
  expect([DISTRICT_VERSION, strHash(text)], 'This is another district: it needs a new version.').toEqual([
    1, -721730437,
  ])
})

test('every shop is reached from the start, and every address from every shop, through nothing solid', () => {
  const faults = new Set<string>()
  for (const { line, poi } of [...toShops, ...toAddresses]) {
    // Drawing.add drops a point within 0.05 m of the last one, so a line may end that much short
    // of its goal.
    if (apart(line.at(-1)!, [poi.x, poi.z]) > 0.05) faults.add(`${poi.id} not reached`)
    line.slice(1).forEach((to, i) => {
      // Samples lie at most 0.5 m apart: 1.2 m gives 3 parts and samples at 0, 0.4, 0.8 and 1.2 m.
      // Neighbouring points are never closer than 0.05 m, so parts is at least 1 and the division
      // holds.
      const parts = Math.ceil(apart(line[i], to) / 0.5)
      for (let part = 0; part <= parts; part++) {
        const contact = map.contact(...mixed(line[i], to, part / parts), 0.2)
        if (contact) faults.add(`${contact.id} on the way to ${poi.id}`)
      }
    })
  }
  expect([...faults]).toEqual([])
})

test('a route keeps to the right and names each turn once', () => {
  const route = routeTo('address:blk00:1', { x: 2.5, z: 90, yaw: NORTH })
  expect(hints(route)).toEqual(['右转 桂花街', '右转进小区 和平里', '到达 和平里 1 号楼'])
  // Point 0 is the rider at z 90. The line joins the lane 4 m on, at z 86, and the right turn of
  // radius 3.5 begins at z 6, before a corner at z 2.5.
  expect(route.line.slice(1, 3)).toEqual([
    [2.5, 86],
    [2.5, 6],
  ])

  const shop = routeTo('merchant:mala', map.start)
  expect(hints(shop)).toEqual(['左转 滨河大道', '到达 巷口麻辣烫 在左侧'])
  expect(shop.line.at(-8)![1]).toBeCloseTo(110 - 8.25)

  for (const { steps } of toAddresses) {
    // Alley steps have an empty road name. They are dropped first, so that a name told before and
    // after an alley counts as a repeat.
    const told = steps.map(step => step.road).filter(Boolean)
    expect(told.filter((road, i) => road === told[i - 1])).toEqual([])
  }
})

test('who rides the wrong way is led round in a half circle, and who stands is not', () => {
  const pose = { x: 132.5, z: 170, yaw: NORTH }
  const riding = routeTo('address:blk12:1', pose, true)
  const standing = routeTo('address:blk12:1', pose)
  expect(riding.steps[0]).toMatchObject({ text: '掉头', road: '文昌路', s: 2 })
  // Index 1 is where the half circle begins, 2 m ahead at z 168, and indices 2 to 9 are its
  // eighths. With a radius of 2.5 it ends 5 m to the left, at x 127.5.
  expect(riding.line[9]).toEqual([expect.closeTo(127.5), expect.closeTo(168)])
  expect(riding.cost - standing.cost).toBeCloseTo(9)
  expect(standing.steps[0].kind).not.toBe('uturn')
})

test('within its block a door is walked to, and another block is reached through the gate', () => {
  const court = { x: 65, z: 50, yaw: 0 }
  expect(routeTo('address:blk00:4', court).chain).toEqual([])
  const out = routeTo('merchant:noodle', court)
  expect(out.line.some(point => apart(point, [65, 7]) < 4)).toBe(true)
})

test('a rider who is wedged in is routed from the nearest road, and nowhere has no route', () => {
  expect(routeTo('merchant:tea', { x: 40, z: 168, yaw: 0 }).total).toBeGreaterThan(0)
  expect(routeTo('merchant:nobody', map.start)).toBeNull()
  expect(routeTo('merchant:tea', { x: Number.NaN, z: 0, yaw: 0 })).toBeNull()
})

describe('the guide', () => {
  const rider = (x: number, z: number) => ({ x, z, yaw: NORTH, v: 5, mode: 'riding' as const })

  test('brings a rider who steers at its line to all 52 doors', () => {
    const missed = [...toShops, ...toAddresses.slice(0, 32)].filter(({ poi }) => {
      const ride = new DeliveryRide(map)
      const guide = new Guide(nav, poi.id)
      // The limit of 200 s of ride time ends the loop for a rider who gets stuck. Ride and guide
      // take the same 0.05 s step, so their clocks agree.
      while (ride.time < 200 && distance(ride, poi) > 7) ride.step(0.05, alongTheLine(ride, guide.update(ride, 0.05)!))
      return distance(ride, poi) > 7 || ride.impactCount > 0
    })
    expect(missed.map(route => route.poi.id)).toEqual([])
  })

  test('never counts backwards, and gives a new route to who has left the line for a moment', () => {
    const guide = new Guide(nav, 'merchant:mala')
    guide.update(rider(268.25, 165), 0.1)
    expect(guide.update(rider(268.25, 145), 0.1)).toMatchObject({ progress: expect.closeTo(20), version: 1 })
    expect(guide.update(rider(268.25, 150), 0.1)!.progress).toBeCloseTo(20)
    // This place is far off the line. Eight updates make 0.72 s and leave version 1; the ninth
    // makes 0.81 s and brings version 2.
    const versions = Array.from({ length: 10 }, () => guide.update(rider(392.5, 200), 0.09)!.version)
    expect(versions).toEqual([1, 1, 1, 1, 1, 1, 1, 1, 2, 2])
    expect(guide.state()!.line[0]).toEqual([392.5, 200])
  })

  test.each([
    [83, 1],
    [81, 2],
  ])('with 100 s to go, a route of %d s is version %d', (cost, version) => {
    // The first call answers 100 s and later ones `cost`. The rider stands at the start of the
    // line, so only the saving can bring a new version: 17 s is too little, 19 s is enough.
    const route = vi.fn(() => ({ ...toShops[0], cost })).mockReturnValueOnce({ ...toShops[0], cost: 100 })
    const guide = new Guide({ poi: id => nav.poi(id), route }, 'merchant:noodle')
    for (let step = 0; step < 32; step++) guide.update(rider(map.start.x, map.start.z), 0.1)
    expect(guide.version).toBe(version)
  })

  test('asks once a second while there is no route', () => {
    const route = vi.fn(() => null)
    const guide = new Guide({ poi: id => nav.poi(id), route }, 'merchant:noodle')
    // 40 steps of 1/16 s are 2.5 s, which leaves room for requests at 0, 1 and 2 s. Sixteenths add
    // up exactly in binary, so no request slips by a step.
    for (let step = 0; step < 40; step++) expect(guide.update(rider(0, 0), 1 / 16)).toBeNull()
    expect(route).toHaveBeenCalledTimes(3)
    expect(new Guide(nav, 'address:none').update(rider(0, 0), 1)).toBeNull()
  })
})

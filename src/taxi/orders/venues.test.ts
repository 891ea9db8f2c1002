/*
 * Checks how a destination's building finds its stretch of road, is put up and is taken away
 * again. The first tests call the layout functions directly on a world; those in the drive go
 * through a sim, where `venueSync` decides from the car's distance and the order whether to build,
 * keep or undo. State is carried from one sync to the next, so the order of calls within a test
 * matters.
 */
import { describe, expect, test } from 'vitest'
import { rng } from '../../core/random'
import type { Sim } from '../../sim/sim'
import { EmptyRoadSim, StraightWorld, testOptions } from '../../sim/test-drive.fixture'
import type { BoxObject } from '../../world/roadside-objects'
import { venueKind, venueLabel } from '../../world/venues/kinds'
import { World } from '../../world/world'
import type { TaxiOrder } from '../types'
import { type Venue, venueApply, venueLive, venueSpan, venueUndo } from './venue-layout'

const straight = (length = 3000): World => {
  const w = new StraightWorld(1)
  w.ensure(length / 5)
  return w
}

const house = (z: number, style = 'shop', more: Partial<BoxObject> = {}): BoxObject => ({
  ...{ t: 'box', st: style, side: 1, z, z0: z, z1: z + 10, u0: 10, d: 10, h0: 0, h: 6, seed: 1, col: 0 },
  ...more,
})

// The ending alone doesn't decide: 妇产医院 is a hospital, while 宠物医院 is a shop.
test.each([
  ['老厂区', 'factory', '振兴机械'],
  ['小区东门', 'resi', '东门'],
  ['新家小区门口', 'resi', '新家小区'],
  ['体育馆后台', 'stadium', '体育馆'],
  ['机场 T2', 'airport', 'T2 航站楼'],
  ['云湖景区', 'park', '云湖景区'],
  ['城南体育中心', 'stadium', '城南体育中心'],
  ['妇产医院', 'hospital', '妇产医院'],
  ['宠物医院', 'shop', '宠物医院'],
  ['公安局', 'office', '公安局'],
  ['门口', 'shop', '门口'],
])('%s is a %s that is signed %s', (name, kind, label) => {
  expect([venueKind(name), venueLabel(name, venueKind(name))]).toEqual([kind, label])
})

describe('the stretch of a venue', () => {
  const span = (...objects: BoxObject[]) => {
    const w = straight()
    // One segment is enough here, since the search reads an object's own start and end; removal,
    // however, goes by the segments that list it.
    for (const o of objects) w.segAt(o.z)!.sp.push(o)
    return venueSpan(w, 1000)
  }

  // Without a station the stretch is 1000 - 24 to 1000 + 16. A canopy from 970 to 980 blocks up to
  // 983 with its 3 m margin, and the 7 m lost behind are added ahead: 1023. One from 985 blocks up
  // to 998, which leaves less than the 9 m needed before the entrance. On the left side it doesn't
  // count for an ordinary venue.
  test('is around the entrance, and moves on for a station', () => {
    expect(span(house(960))).toEqual([976, 1016])
    expect(span(house(970, 'canopy'))).toEqual([983, 1023])
    expect(span(house(985, 'canopy'))).toBeNull()
    expect(span(house(985, 'canopy', { side: -1 }))).toEqual([976, 1016])
  })
})

test('a venue comes and goes without a trace, and a copy of the road never sees it', () => {
  const R = rng(5)
  const places = ['人民医院', '机场 T2', '云湖景区', '老城区', '大学城', 'KTV']
  const built: string[] = []
  for (const seed of [1, 2, 3, 4]) {
    const w = new World(seed, 1, 4, 1, 1, 2)
    w.ensure(1200)
    const shadow = w.shadow(true)
    // Copies the list but keeps the segments themselves, so the later comparison by identity shows
    // that the old objects are back, not lookalikes.
    const before = [...w.segs]
    // Identity can't reveal a shared segment that was changed in place; this record of its
    // contents can.
    const contents = JSON.stringify(w.segs.map(s => [s.gL, s.gR, s.sp.length, s.venueStamp]))
    for (const name of places) {
      const venue = venueApply(w, 300 + 5000 * R(), name, `v${name}`)
      if (!venue) continue
      built.push(name)
      expect(venueLive(w, venue)).toBe(true)
      expect(w.segAt(venue.z0)!.sp.some(o => o.t === 'venue' && o.name === name)).toBe(true)
      venueUndo(w, venue)
      expect(w.segs.every((s, i) => s === before[i])).toBe(true)
    }
    expect(shadow.segs.every((s, i) => s === before[i])).toBe(true)
    expect(JSON.stringify(shadow.segs.map(s => [s.gL, s.gR, s.sp.length, s.venueStamp]))).toBe(contents)
  }
  // Places without room are skipped above, so this makes sure that each name was built at least
  // once.
  expect(new Set(built).size).toBe(places.length)
})

test('a row of shops keeps what is long enough beside a venue', () => {
  const w = straight()
  const row = house(940, 'shop', { z1: 1020, seed: 77 })
  for (let z = 940; z < 1020; z += 5) w.segAt(z)!.sp.push(row)
  venueApply(w, 1000, 'KTV', 'v1')
  const left = new Set(w.segs.flatMap(s => s.sp).filter(o => o.t === 'box' && o.seed === 77))
  // The venue covers 976 to 1016. With a gap of 0.5 m, 940 to 975.5 remains on one side; the 3.5 m
  // from 1016.5 to 1020 are less than the 6 m a piece needs and vanish.
  expect([...left]).toEqual([{ ...row, z1: 975.5 }])
})

describe('in the drive', () => {
  function ride(destZ: number): { sim: Sim; order: TaxiOrder; standing(): Venue[] } {
    const sim = new EmptyRoadSim(testOptions(1, { world: straight() }))
    const order = {
      stage: 'trip',
      destZ,
      pax: { dest: '人民医院' },
      flags: {},
      fareRoute: null,
    } as unknown as TaxiOrder
    sim.order = order
    // Without a marker of this kind `venueWanted` refuses, and no sync would build anything.
    sim.setMarker('dest', destZ)
    return { sim, order, standing: () => sim.rideState.venues?.list ?? [] }
  }

  test('no venue appears before the eyes of the driver, but at the start', () => {
    const { sim, order, standing } = ride(600)
    sim.venueSync()
    expect(standing()).toEqual([])
    sim.venueStart(order)
    // The first sync has already noted 600 as tried, although it built nothing. Only a changed
    // destination gets another attempt on the same road.
    order.destZ += 5
    sim.venueSync()
    expect(standing()).toHaveLength(1)
  })

  test('a venue that is no longer wanted goes only far away', () => {
    const near = ride(800)
    const far = ride(1400)
    for (const { sim, order } of [near, far]) {
      sim.venueSync()
      order.destZ += 700
      sim.venueSync()
    }
    // The scene at 800 begins less than 900 m ahead, so it stays in the list beside its successor;
    // the one at 1400 is far enough away to be undone.
    expect(near.standing().map(({ z }) => z)).toEqual([800, 1500])
    expect(far.standing().map(({ z }) => z)).toEqual([2100])
  })

  test('a destination moves a little for its building, and the fare knows', () => {
    const { sim, order, standing } = ride(1500)
    // With its margin the canopy blocks 1485 to 1501, entrance included. Of the offsets tried in
    // turn, +5 and -5 fail and +10 is the first that leaves 9 m before the entrance.
    sim.world.segAt(1500)!.sp.push(house(1488, 'canopy'))
    order.startZ = sim.p.z
    order.expect = 200
    // The route has to exist before the sync, because `destShift` leaves an order without one
    // alone.
    sim.startTripRoute(order)
    const [length] = order.fareRoute!.legs
    sim.venueSync()
    const [venue] = standing()
    const moved = order.destZ - 1500
    expect([venue!.z, sim.marker!.z]).toEqual([order.destZ, order.destZ])
    expect(Math.abs(moved)).toBeGreaterThan(0)
    expect(order.fareRoute!.legs).toEqual([length! + moved])
    expect(Math.sign(order.expect - 200)).toBe(Math.sign(moved))
    // The building now matches the destination in place and name, so another sync returns early
    // and must not add a second one.
    sim.venueSync()
    expect(standing()).toEqual([venue])
  })
})

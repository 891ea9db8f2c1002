/*
 * Tests how vehicles stay in the picture after the drive has dropped them, and how the timed cars
 * of the other carriageway are spread. A Departures has to be updated while a vehicle is still in
 * the sim and again once it is gone, so the scenes keep to that order: update, change, update.
 * Oncoming cars drive towards smaller z, so z is the front of such a car and z + len its rear.
 */
import { expect, it } from 'vitest'
import { distance } from '../../sim/contact/boxes'
import { driveFrom } from '../../sim/on-map/guided-drive.fixture'
import type { Sim } from '../../sim/sim'
import { brake, drive, trafficCar } from '../../sim/test-drive.fixture'
import { aloneAtJunction } from '../../sim/traffic/city-tour.fixture'
import { oncCar } from '../../sim/traffic/oncoming/spawning'
import { emptyFrame } from '../../world/frames'
import type { Gore } from '../../world/highway/route'
import type { Intersection } from '../../world/junction'
import { APPROACH, portalBehind } from '../street/highway/opposite-road'
import { Departures } from './departures'
import { oppositeFlow } from './timed-traffic'
import { CARDEF } from './vehicles/table'

/**
 * The random source is fixed at 0, so that every run gets the same car.
 */
const towards = (z: number, x = -7) =>
  Object.assign(
    oncCar('car', () => 0),
    { z, x, v: 10 },
  )

/** For how many s of pictures something is drawn that the drive has dropped. */
function drawnOn(furnish: (sim: Sim, it: Intersection) => void, meanwhile?: (sim: Sim) => void): number {
  const { sim, it } = aloneAtJunction({ before: -60, x: 0, phase: 5 })
  const departures = new Departures()
  it.dir = 'S'
  furnish(sim, it)
  let pictures = 0
  // 300 pictures, 0.1 s apart, are 30 s of driving.
  for (let i = 0; i < 300; i++) {
    departures.update(sim, sim.world)
    pictures += departures.onRoad.length + departures.atJunctions.length
    // By now three pictures have seen the vehicle, so its loss is one that departures can notice.
    if (i === 2) meanwhile?.(sim)
    drive(sim, 0.1, brake)
  }
  // Whatever was drawn on must be gone by the end, or the time returned would be cut short by the
  // loop.
  expect([...departures.onRoad, ...departures.atJunctions]).toEqual([])
  return pictures / 10
}

const oncoming = (sim: Sim) => void sim.onc.push(towards(sim.p.z - 80))

it.each<[string, Parameters<typeof drawnOn>, least: number, most: number]>([
  ['an oncoming car, to the end of the mirrors', [oncoming], 2, 4],
  [
    'a bus that passes him at the very start of the road',
    [
      sim => {
        // The player is put at z 24 and the bus reaches from 4 to 4 + 11 = 15, so it has passed
        // him already and is about to run out of road.
        sim.p.z = 24
        sim.onc.push(Object.assign(towards(4), { type: 'bus', len: 11 }))
      },
    ],
    14,
    18,
  ],
  ['not one that is towed away', [oncoming, sim => void sim.onc.pop()], 0, 0],
  ['not those of a list that was replaced', [oncoming, sim => void Object.assign(sim, { onc: [] })], 0, 0],
  [
    'not a car that was left behind: the mirrors have lost it',
    [
      sim => void sim.cars.push(trafficCar({ z: sim.p.z - 140, v: 10 })),
      sim => void Object.assign(sim.p, { z: sim.p.z + 65 }),
    ],
    0,
    0,
  ],
  [
    'a car far down the cross street before the player',
    [
      (sim, it) => {
        sim.p.z -= 100
        it.cross.push({
          kind: 'xcar',
          dir: 1,
          u: 250,
          z: it.zStop + 15,
          v: 15,
          v0: 15,
          col: 0,
          honk: false,
          dead: 0,
        })
      },
    ],
    12,
    18,
  ],
  [
    'one that has turned into it',
    [
      (sim, it) => {
        it.tIn = 0
        sim.onc.push(towards(it.zEnd + 5, -10.5))
      },
    ],
    8,
    15,
  ],
])('drawn on: %s', (_, scene, least, most) => {
  const seconds = drawnOn(...scene)
  expect(seconds).toBeGreaterThanOrEqual(least)
  expect(seconds).toBeLessThanOrEqual(most)
})

it('one that drives off behind a corner is drawn until it is far away, however long its road', () => {
  const { sim, it } = aloneAtJunction({ before: -60, x: 0, phase: 5 })
  const departures = new Departures()
  const frame = emptyFrame()
  sim.world.turn(it, 'R')
  sim.p.z = it.zEnd + 90
  // 90 - 145 puts the car 55 m before the end of the junction, which is round the corner from the
  // player.
  sim.onc.push(towards(sim.p.z - 145))
  let farthest = 0
  for (let i = 0; i < 300; i++) {
    departures.update(sim, sim.world)
    for (const { z } of departures.onRoad)
      farthest = Math.max(farthest, distance(sim.world.frame(z, frame), sim.playerPose()))
    drive(sim, 0.1, brake)
  }
  expect(farthest).toBeGreaterThan(180)
  expect(departures.onRoad).toEqual([])
})

it('a faster one does not drive through the one before it', () => {
  const { sim } = aloneAtJunction({ before: -60, x: 0, phase: 5 })
  const departures = new Departures()
  const pace = (v: number) => ({ v, vd: v, v6: v })
  // The slow one leads by 23 m, less its own length. At 13 against 6 m/s the other would close
  // that in little more than 3 s and drive through it well within the 10 s of the test.
  sim.onc.push(Object.assign(towards(sim.p.z - 153), pace(6)), Object.assign(towards(sim.p.z - 130), pace(13)))
  let nearest = Number.POSITIVE_INFINITY
  for (let i = 0; i < 100; i++) {
    departures.update(sim, sim.world)
    const [first, second] = departures.onRoad
    if (second) nearest = Math.min(nearest, second.z - first.z - first.len)
    drive(sim, 0.1, brake)
  }
  expect(nearest).toBeGreaterThan(0)
  // nearest starts at infinity, so this also proves that both cars were drawn at once.
  expect(nearest).toBeLessThan(30)
})

it('a delivery rider who is dropped while he rides goes on, one who stands at the kerb does not', () => {
  const drawn = [5.5, 0].map(v => {
    const { sim } = aloneAtJunction({ before: -60, x: 0, phase: 5 })
    const departures = new Departures()
    Object.assign(sim, { ebike: { z: sim.p.z - 125, len: 1.8, v } })
    departures.update(sim, sim.world)
    Object.assign(sim, { ebike: null })
    departures.update(sim, sim.world)
    // 2 s at 5.5 m/s are 11 m, which takes the rider from -125 to -114. The one with v 0 gives
    // null.
    sim.t += 2
    departures.update(sim, sim.world)
    return departures.bike && departures.bike.z - sim.p.z
  })
  expect(drawn).toEqual([expect.closeTo(-114), null])
})

it('a delivery rider stays on the street that the player turns off, until that is out of sight', () => {
  const { sim, it } = aloneAtJunction({ before: -1, x: 3.5, phase: 5 })
  const departures = new Departures()
  Object.assign(sim, { ebike: { z: it.zEnd + 60, x: 5, len: 1.8, v: 5 } })
  departures.update(sim, sim.world)
  sim.applyTurn(it, 'R')
  // The seconds add up: the pictures are 0, 2 and 7 s after the turn. At 5 m/s the rider has gone
  // from 60 to 70 m in the second, and in the third he is no longer drawn.
  const ahead = [0, 2, 5].map(seconds => {
    sim.t += seconds
    departures.update(sim, sim.world)
    return departures.bikeLeft && departures.bikeLeft.z - it.zEnd
  })
  expect(ahead).toEqual([60, 70, null])
})

it('a car that comes out of a city drives on along the road beside, where its street ends', () => {
  const { sim } = driveFrom({ node: 'lx-n', leg: 2, s: 20 })
  const { world } = sim
  const isStreet = (i: number) => world.seg(i).ow > 0
  let i = 1
  // Stops at the first segment that is a street while the one before it is not. Coming the other
  // way, an oncoming car leaves the street there.
  while (isStreet(i - 1) || !isStreet(i)) i++
  const car = towards(world.seg(i).z - 2)
  const at = (z: number) => {
    const f = world.frame(z, emptyFrame())
    return { x: f.x + f.rx * car.x, z: f.z + f.rz * car.x }
  }
  sim.p.z = car.z - 60
  sim.onc = [car]
  const departures = new Departures()
  departures.update(sim, world)
  // One metre further on in its own direction before it is dropped; the measuring below adds that
  // metre back to start from where the car was first seen.
  car.z -= 1
  sim.onc.pop()
  /** m from where it left the street, after so many seconds */
  const way = [0.1, 1, 3].map(t => {
    sim.t = t
    departures.update(sim, world)
    const [{ place }] = departures.besideRoad
    const from = at(car.z + 1 + car.len / 2)
    return Math.hypot(place.x - from.x, place.z - from.z)
  })
  // At 10 m/s, and to within half a metre.
  expect(way).toEqual([1, 10, 30].map(m => expect.closeTo(m, 0)))

  // A faster one stays behind it.
  const faster = Object.assign(towards(car.z + 1), { v: 20 })
  sim.onc.push(faster)
  departures.update(sim, world)
  faster.z -= 1
  sim.onc.pop()
  sim.t = 10
  departures.update(sim, world)
  const [first, second] = departures.besideRoad.map(({ place }) => place)
  // The second car is dropped at 3 s, when the first is 30 m ahead. Free to go at 20 m/s it would
  // have made 140 m by 10 s, against about 100 m for the first. The distance is still 30, give or
  // take 5, because it was held to the pace of the one before it.
  expect(distance(first, second)).toBeCloseTo(30, -1)
})

it('the other carriageway has nine cars a kilometre, and a street has none', () => {
  const { world } = aloneAtJunction({ before: 0, x: 0, phase: 0 }).sim
  const count = () => {
    let cars = 0
    oppositeFlow(world, 77, { from: 0, to: 999.9 }, () => cars++)
    return cars
  }
  expect(count()).toBe(0)
  for (const s of world.segs) s.opp = 1
  expect(count()).toBe(9)
  // Where the road leaves it, the highway goes on.
  for (const s of world.segs) if (s.z >= 500) s.opp = undefined
  const fork = { kind: 'off', dir: null, z: 500 } as Gore
  world.gores = [fork]
  expect(count()).toBe(9)
  world.gores = [{ ...fork, dir: 'S' }]
  expect(count()).toBe(4)
})

it('behind an entry the cars of the other carriageway drive into the tunnel', () => {
  const { world } = aloneAtJunction({ before: 0, x: 0, phase: 0 }).sim
  world.gores = [{ kind: 'on', dir: 'R', z: 300 } as Gore]
  const { portal } = portalBehind(world, world.gores[0])
  for (const s of world.segs) if (s.z >= portal + APPROACH) s.opp = 1
  const last = new Map<string, number>()
  for (let t = 0; t < 40; t += 0.02) {
    oppositeFlow(world, t, { from: 0, to: 900 }, (car, z, phase) => {
      // Overwritten at every step, so in the end it holds where the rear of each car was when last
      // drawn, in metres from the portal.
      last.set(`${car.offset} ${phase}`, z + CARDEF[car.type].L / 2 - portal)
    })
  }
  /** m before the tunnel at which those were seen last that have come there */
  const gone = [...last.values()].filter(m => m < 30)
  // Without this the next check could pass on a handful of cars or none. Cars still on their way
  // when the 40 s end are left out by the 30 m limit.
  expect(gone.length).toBeGreaterThan(5)
  expect(Math.max(...gone)).toBeLessThan(1)
})

/*
 * Drives a ride step by step, on endless flat ground or on the generated district, and checks the
 * state it ends in. The steering cases skip the stepping and look only at the command an intent
 * turns into. A helper steps one ride through a span of time and hands the same ride back, so
 * later checks go on from where earlier ones left it. The expected numbers follow from the ride's
 * config, so a change there moves them. The last part swaps the ground for a building's interior
 * and walks the rider through it.
 */
import { describe, expect, test } from 'vitest'
import { rng } from '../../core/random'
import { distance, type Point, rect } from '../district/geometry'
import { create } from '../district/grid'
import { CAPS, type RideMap, type Surface } from '../district/ground'
import { contactWith, type StaticSolid } from '../district/solids'
import { DeliveryInterior } from './interior'
import { DeliveryRide } from './ride'
import { deliveryRideConfig } from './ride-config'
import { deliveryRideInput, type RideIntent } from './ride-input'
import { DeliveryTraffic } from './street/traffic'
import { DeliveryWalkers } from './street/walkers'
import { FRAME } from './test-rider.fixture'

const map = create()
/**
 * A key gives a throttle of exactly 1. Creeping beyond the comfortable speed needs the full 1,
 * which a stick's computed length might just miss.
 */
const GAS = { source: 'keys', y: 1 }
const degrees = (angle: number) => (angle * Math.PI) / 180
/**
 * The angle is from straight up, positive to the right, and the push has length 1: 90 gives x = 1
 * and y = 0.
 */
const push = (angle: number) => ({ x: Math.sin(degrees(angle)), y: Math.cos(degrees(angle)) })
const wall = (...box: Parameters<typeof rect>): StaticSolid => ({ kind: 'rect', id: 'wall', ...rect(...box) })

/** Endless ground of one kind; he faces south. */
const field = (surface: Surface, ...solids: StaticSolid[]): RideMap => ({
  start: { x: 0, z: 0, yaw: 0 },
  // The list is not narrowed to the place asked about, and `contact` ignores the one it is handed,
  // so the solids count wherever he is.
  nearby: () => solids,
  contact: (x, z, radius) => contactWith(solids, x, z, radius),
  surface: () => surface,
  cap: () => CAPS[surface] ?? Infinity,
  junctionAt: () => null,
})

/**
 * Rounding keeps a quotient such as 119.999 from losing a frame. The ride is changed in place.
 */
function run(ride: DeliveryRide, seconds: number, intent: RideIntent, dt = FRAME): DeliveryRide {
  for (let frame = 0; frame < Math.round(seconds / dt); frame++) ride.step(dt, intent)
  return ride
}

// Half over is (30.5 − 6) / (55 − 6) = 0.5, negative to the left. The rows at 109.9° and 111° lie
// on either side of the 110° at which a push becomes a pull. With the brake button `pull` stays
// true while `back` is cleared.
test.each<[string, RideIntent, object]>([
  ['stick nearly straight', push(5), { throttle: expect.closeTo(1), steer: 0 }],
  ['stick half over', push(-30.5), { steer: expect.closeTo(-0.5) }],
  ['stick below sideways', push(109.9), { throttle: expect.closeTo(1), steer: 1, back: false }],
  ['stick pulled', push(111), { throttle: 0, brake: expect.closeTo(1), back: true }],
  ['keys', { source: 'keys', x: -1, y: -1 }, { brake: 1, steer: -1, back: true, keys: true }],
  ['handlebar', { source: 'bar', x: 0.4, throttle: true }, { throttle: 1, steer: 0.4 }],
  ['handlebar pulled with gas', { source: 'bar', y: -0.5, throttle: true }, { throttle: 0, brake: 0.5, back: false }],
  ['brake button', { ...push(180), brake: true }, { brake: 1, back: false, pull: true }],
  ['no numbers', { x: Number.NaN, y: Infinity }, { throttle: 0, brake: 0, steer: 0 }],
])('%s', (_, intent, command) => {
  expect(new DeliveryRide(map).command(intent)).toMatchObject(command)
})

test('a lower sensitivity steers less', () => {
  const ride = Object.assign(new DeliveryRide(map), { steerFull: deliveryRideConfig.steerLevels.low })
  expect(ride.command({ source: 'bar', x: 1 }).steer).toBeCloseTo(55 / 70)
})

// In the wet, 5 m/s gives (1.7 + 1 + 0.5) × 1.15 = 3.68 m, and the way back solves the same
// quadratic.
test('a circle leads back to the speed that is its tightest', () => {
  const { speedFor, turnRadius } = deliveryRideInput
  expect(speedFor(turnRadius(5, undefined, true), undefined, true)).toBeCloseTo(5)
})

// The factor 1.33 is 1 + `overShare`. The creep weakens with the square of the remaining gap, so
// the limit is approached but not reached, which is why it takes 90 s and a margin of 1 km/h. The
// last row starts above its limit and is slowed to it, with no share on top.
test.each<[Surface, Partial<DeliveryRide>, number]>([
  ['car', {}, 50 * 1.33],
  ['car', { rain: true }, 45 * 1.33],
  ['walk', {}, 25 * 1.33],
  ['alley', {}, 28 * 1.33],
  ['court', {}, 19 * 1.33],
  ['car', { limit: 12 / 3.6, v: 14 }, 12],
])('full throttle on %s with %o ends just below %d km/h', (surface, state, kmh) => {
  const { v } = run(Object.assign(new DeliveryRide(field(surface)), state), 90, GAS, 0.1)
  expect(v * 3.6).toBeLessThanOrEqual(kmh + 1e-6)
  expect(v * 3.6).toBeGreaterThan(kmh - 1)
})

// A throttle of 0.9 stays below the comfortable speed, where the factor is 1 and the distance
// counted equals the distance covered. At full throttle the factor reaches its largest, 1 + 1,
// once 0.9 of the way to the limit is done, after roughly 32 s.
test('the battery pays for speeding, and nothing for walking', () => {
  const easy = run(new DeliveryRide(field('car')), 30, { y: 0.9 })
  expect(easy.rideDistance).toBeCloseTo(easy.z)
  const fast = run(new DeliveryRide(field('car')), 35, GAS)
  expect(fast.drain).toBe(2)
  expect(fast.rideDistance).toBeGreaterThan(fast.z * 1.4)

  // The number is taken out before he walks, because `run` returns the same ride and comparing its
  // own field later would prove nothing.
  const { rideDistance } = run(easy, 3, { brake: true })
  expect(easy.dismount()).toBe(true)
  expect(run(easy, 2, { y: 1 }).rideDistance).toBe(rideDistance)
})

// From 6.3 m/s the brake's 6 m/s² needs about 1 s to stop him, and then the longer hold of 0.8 s
// applies because the pull began as braking.
test.each<[string, RideIntent, number, number]>([
  ['a key', { source: 'keys', y: -1 }, 0, 0.15],
  ['the stick', push(180), 0, 0.4],
  ['the handlebar, from 6.3 m/s', { source: 'bar', y: -1 }, 6.3, 1.8],
])('pulling %s backs after a moment', (_, intent, v, seconds) => {
  const ride = Object.assign(new DeliveryRide(field('car')), { v })
  while (!ride.backing && ride.time < 5) ride.step(FRAME, intent)
  expect(ride.time).toBeCloseTo(seconds, 1)
  expect(run(ride, 2, intent).v * 3.6).toBeCloseTo(-8)
})

test('pulling with the throttle held only brakes, and says so', () => {
  const ride = run(new DeliveryRide(field('car')), 2, { source: 'bar', y: -1, throttle: true })
  expect(ride).toMatchObject({ v: 0, braking: true, backWait: { gas: true } })
})

// Yaw 0 looks along +z with −x to the right, so a right turn lowers the yaw. The alignment window
// is 12°: 11° is straightened, 13° is left as it is.
test('he turns right when steered right, and lines up with the street when left alone', () => {
  expect(run(new DeliveryRide(field('car')), 1, push(90)).yaw).toBeLessThan(-0.5)
  const askew = (angle: number) => run(new DeliveryRide(field('car'), { x: 0, z: 0, yaw: degrees(angle) }), 3, GAS).yaw
  expect([askew(11), askew(13)]).toEqual([expect.closeTo(0), expect.closeTo(degrees(13))])
})

test('a ride ends at the same place at any frame rate', () => {
  const [slow, ...others] = [30, 60, 144].map(rate => {
    const ride = new DeliveryRide(field('car'))
    for (const intent of [GAS, push(25), push(-40), { brake: true }]) run(ride, 2, intent, 1 / rate)
    return ride
  })
  for (const ride of others) expect(distance(ride, slow!)).toBeLessThan(0.2)
})

describe('contacts', () => {
  // Angles are measured from the wall's face, and the front circle starts just touching it. At 60°
  // the sine 0.866 is above `glance`, which leaves 10 × 0.268 × 0.75 = 2. At 29.9° he slides and
  // keeps 1 − 0.5 × 0.4985 of his speed. At 5° he closes at only 0.87 m/s, below the 1 m/s that an
  // impact takes.
  test.each([
    [90, 0, 10],
    [60, 2, 8.66],
    [29.9, 7.5, 5],
    [5, 9.56, undefined],
  ])('at %d° into a wall %d of 10 m/s are left', (angle, left, impact) => {
    const pose = { x: 0, z: -0.3 - 0.55 * Math.sin(degrees(angle)), yaw: degrees(90 - angle) }
    const ride = Object.assign(new DeliveryRide(field('out', wall(-99, 99, 0, 9)), pose), { v: 10 })
    ride.step(1 / 500)
    expect(ride.v).toBeCloseTo(left, 1)
    expect(ride.impacts[0]?.speed).toEqual(impact && expect.closeTo(impact, 1))
    expect(ride.yaw).toBeCloseTo(angle < 30 ? Math.PI / 2 : pose.yaw)
  })

  // He stands still, so his share of the closing speed is 0 and the car's is 5; `byOther` compares
  // the two.
  test('a car that drives into him is the one to blame', () => {
    const traffic = new DeliveryTraffic(map)
    const car = Object.assign(traffic.add('taxi', traffic.segments[0], 30, 5), { v: 5 })
    const ride = Object.assign(new DeliveryRide(map, { x: car.x, z: car.z + 2.8, yaw: 0 }), { traffic })
    run(ride, 0.2, {})
    const scene = { rider: { v: 0 }, car: { v: 5, type: 'taxi', turning: false } }
    expect(ride.impacts).toMatchObject([{ id: `traffic:${car.id}`, speed: 5, byOther: true, scene }])
  })

  test('a person stops him', () => {
    const walkers = new DeliveryWalkers(map, { count: 1 })
    walkers.seed(map.start.x, map.start.z)
    Object.assign(walkers.list[0], { px: 0, pz: 3 })
    const ride = run(Object.assign(new DeliveryRide(field('car')), { traffic: walkers, v: 6 }), 1, {})
    expect(ride).toMatchObject({ v: 0, impacts: [{ id: 'walker:1', byOther: false }] })
    expect([walkers.bump(ride.impacts[0].id), walkers.bump('walker:2')]).toEqual([true, false])
  })

  // The seed makes a failure repeatable. About one value in ten is an odd one, for the frame time
  // as well as for the intent.
  test('no input and no frame time gets him into a wall or out of the numbers', () => {
    const random = rng(4)
    const odd = [Number.NaN, Infinity, -Infinity, -1, 0, 1e300]
    const some = () => (random() < 0.1 ? odd[Math.floor(random() * odd.length)] : random() * 2 - 0.7)
    const ride = new DeliveryRide(map, { x: 65, z: 130, yaw: 0 })
    for (let turn = 0; turn < 1500; turn++) {
      const intent = { source: ['keys', 'bar', ''][turn % 3], x: some(), y: some(), basis: some(), throttle: true }
      for (let frame = 0; frame < 4; frame++) ride.step(some(), intent)
      if (turn % 20 === 0 && !ride.dismount() && ride.mode === 'walking') ride.mount(true)
      expect(Number.isFinite(ride.x + ride.z + ride.yaw + ride.v)).toBe(true)
      // The radius is smaller than the bike's 0.3 and the walker's 0.24, so a slight touch passes
      // while real overlap does not.
      expect(map.contact(ride.x, ride.z, 0.2)).toBeNull()
    }
    // Without a single impact the checks above would have shown nothing about walls.
    expect(ride.impactCount).toBeGreaterThan(0)
  })
})

describe('on foot', () => {
  // He prefers the right, at x = −0.8. A wall starting 0.1 m beyond that leaves no room for his
  // radius of 0.24, so he takes the left, and with both sides blocked there is no spot.
  test('he gets off where there is room, once he stands', () => {
    const [right, left] = [wall(-9, -0.9, -9, 9), wall(0.9, 9, -9, 9)]
    const spot = (...walls: StaticSolid[]) => new DeliveryRide(field('walk', ...walls)).dismountSpot()?.x
    expect([spot(), spot(right), spot(right, left)]).toEqual([-0.8, 0.8, undefined])
    expect(Object.assign(new DeliveryRide(map), { v: 0.3 }).dismount()).toBe(false)
  })

  test('he walks and runs by the camera, and gets on again beside the bike', () => {
    const ride = new DeliveryRide(field('walk'))
    ride.dismount()
    expect(run(ride, 1, { x: 1, y: 1 }).v).toBeCloseTo(1.8)
    expect(run(ride, 1, { y: 1, sprint: true, basis: 2 })).toMatchObject({
      v: expect.closeTo(4.5),
      yaw: expect.closeTo(2),
    })
    expect(run(ride, 1, {}).mount()).toBe(false)
    walkTo(ride, { x: 1, z: 0 })
    expect(run(ride, 1, {}).mount()).toBe(true)
    expect(ride).toMatchObject({ mode: 'riding', x: 0, z: 0, yaw: 0 })
  })

  // He heads straight for the goal without finding a way round corners. The frame count ends the
  // walk when the goal can't be reached.
  function walkTo(walker: DeliveryRide, goal: Point): void {
    for (let frame = 0; frame < 900 && distance(walker, goal) > 0.2; frame++) {
      walker.step(FRAME, { y: 1, basis: Math.atan2(goal.x - walker.x, goal.z - walker.z) })
    }
  }

  const visit = { building: 'b11', name: '', floor: 7, room: 703, lift: 'elevator', elevator: true } as const

  test.each([
    ['b11', 'I'],
    ['b9', 'L'],
  ])('in %s he finds the lift, each door of the %s and the way out', (building, shape) => {
    // Floor 7 has doors 701 to 704, so 712 exists only because the constructor gives the last door
    // the room that was ordered.
    for (const room of [701, 702, 703, 712]) {
      const inside = new DeliveryInterior({ ...visit, building, room })
      const walker = Object.assign(new DeliveryRide(inside), { mode: 'walking' })
      const spotAfter = (goal: Point) => {
        walkTo(walker, goal)
        return inside.spotAt(walker.x, walker.z)
      }
      expect([inside.shape, spotAfter(inside.start)]).toEqual([shape, null])
      expect(spotAfter(inside.goal('lobby'))).toEqual({ kind: 'elevator' })
      expect(spotAfter(Object.assign(walker, inside.landing))).toBeNull()
      // The last two doors of the L lie round the bend, and a straight line from the landing would
      // run into the inner wall.
      if (shape === 'L' && room > 702) walkTo(walker, { x: 106.8, z: 1.2 })
      expect(spotAfter(inside.goal('corridor'))).toMatchObject({ kind: 'door', door: { room } })
      walkTo(walker, { x: 106.8, z: 1.2 })
      expect(spotAfter(inside.exit)).toEqual({ kind: 'exit' })
      Object.assign(walker, inside.start)
      expect(inside.outside(walker.x, walker.z)).toBe(false)
      // The goal lies beyond the porch's outer wall, which holds him at a place that counts as
      // outside though its floor still belongs to the lobby.
      walkTo(walker, { x: 4, z: -9 })
      expect([inside.outside(walker.x, walker.z), inside.zoneAt(walker.x, walker.z)]).toEqual([true, 'lobby'])
    }
  })

  // A broken lift is still there but is not the goal. A missing one has no spot either, and the
  // stairs are too far from its place to be found instead.
  test('a lift that is broken or missing leaves the stairs', () => {
    const broken = new DeliveryInterior({ ...visit, lift: 'stairs' })
    const none = new DeliveryInterior({ ...visit, elevator: false })
    expect([broken.goal('lobby'), none.goal('lobby'), none.spotAt(5.5, 5)]).toEqual([broken.stairs, none.stairs, null])
  })
})

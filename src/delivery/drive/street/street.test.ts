/*
 * Runs the traffic and the walkers frame by frame on one shared map and checks what they did. The
 * short tests place a single vehicle or person by hand on empty roads, so that only one rule
 * decides the outcome. The long ones let a crowd move, note whatever goes wrong in any frame, and
 * expect an empty list at the end. Each test builds its own traffic or walkers, since stepping
 * changes them; only the map is shared.
 */
import { describe, expect, test } from 'vitest'
import { distance, type Point } from '../../district/geometry'
import { create } from '../../district/grid'
import { isAsphalt } from '../../district/ground'
import { DeliveryRide } from '../ride'
import { navOf } from '../routes/graph'
import { Guide } from '../routes/guide'
import { alongTheLine, busyStreet } from '../test-rider.fixture'
import { directionInto } from './lanes'
import { axisOf, CYCLE } from './signals'
import { DeliveryTraffic } from './traffic'
import { STOP_GAP, type TrafficAgent, toJunction } from './vehicles'
import { DeliveryWalkers } from './walkers'
import { watchedRide } from './watched-ride.fixture'

const map = create()
const DT = 1 / 30
/**
 * cos(π) is -1, so heading north means falling z; yaw 0 heads south.
 */
const NORTH = Math.PI
const centre = map.junctions[9]
const times = (seconds: number, step: () => void) => {
  for (let frame = 0; frame < seconds / DT; frame++) step()
}

/** Empty roads, with the lights of the middle junction `phase` seconds into their cycle. */
function emptyRoads(phase = 0) {
  const traffic = new DeliveryTraffic(map, { cars: 0, bikes: 0 })
  // The signals add the offset back, so the cycle stands at 34 + phase, which wraps to the phase
  // itself. -1 becomes 33, the last second of the second amber.
  traffic.time = CYCLE - centre.offset + phase
  return traffic
}

// Each row gives state and seconds for 'ns', then for 'ew'. A green counts down to its amber, a
// red to the other axis's end: at 0 that is 14 against 14 + 3 = 17.
test.each([
  [0, 'green', 14, 'red', 17],
  [14, 'amber', 3, 'red', 3],
  [17, 'red', 17, 'green', 14],
  [-1, 'red', 1, 'amber', 1],
])('%d s into the cycle', (phase, ...lights) => {
  const shown = (['ns', 'ew'] as const).map(axis => emptyRoads(phase).countdown(centre, axis, 0))
  expect(shown.flatMap(({ state, left }) => [state, left])).toEqual(lights)
  expect(emptyRoads(phase).light(map.junctions[0], 'ns')).toBe('none')
})

// At 15 s the phase has 2 s left, so at 10 m/s a car is held when its entry is more than 10 * 2 -
// 0.5 = 19.5 m away. 25 m is held, 18 m drives on. The red rows differ in whether the braking
// distance still fits.
test.each([
  ['red', 18, 20, true],
  ['red', 18, 5, false],
  ['amber', 15, 25 - STOP_GAP, true],
  ['amber', 15, 18 - STOP_GAP, false],
])('at %s (%d s), %d m before the line, a car stops: %s', (_, phase, before, stops) => {
  const traffic = emptyRoads(phase)
  const lane = traffic.segments.find(({ to, road }) => to === centre && road.axis === 'z')!
  // Who turns is slower.
  const next = lane.exits.find(({ road }) => road === lane.road)
  const car = Object.assign(traffic.add('car', lane, lane.length - STOP_GAP - 2.25 - before, 10), { v: 10, next })
  times(6, () => traffic.step(DT))
  // The six seconds end at 24 or 21 s of the cycle. North-south turns green only at 34, so a car
  // that stopped must still be at its line.
  expect(car.seg === lane && Math.abs(toJunction(car) - STOP_GAP) < 0.3).toBe(stops)
})

test.each([
  ['at the kerb', 'car', -3.1, true],
  ['where the guide leads it', 'truck', -2.5, true],
  ['in the middle of the lane', 'car', -1.75, false],
] as const)('a bike parked %s is passed by a %s', (_, type, x, passes) => {
  const traffic = emptyRoads()
  const car = traffic.add(type, traffic.segments[0], 10, 8)
  const bike = { x, z: 50 }
  // Contact is checked after every step, as a brush in passing would no longer show at the end.
  times(16, () => {
    traffic.step(DT, [bike])
    expect(traffic.contact(bike.x, bike.z, 0.3)).toBeNull()
  })
  expect(car).toMatchObject(passes ? { blocked: false, shift: 0 } : { blocked: true, v: 0 })
  expect(car.z > bike.z).toBe(passes)
})

test('the lane tells the wrong side, and a circle in the middle of a car is pushed out', () => {
  const traffic = emptyRoads()
  // Heading north flips the sign of u: 2 m west of the centre line is on his left, hence -2 and
  // the wrong side.
  expect(traffic.lane(258, 165, NORTH)).toMatchObject({ u: -2, kind: 'car', road: { name: '落霞大道' } })
  expect([traffic.lane(260, 110, 0), traffic.lane(272, 165, 0)]).toEqual([null, null])
  const { x, z } = traffic.add('car', traffic.segments[0], 10, 8)
  expect(traffic.contact(x, z, 0.3)).toMatchObject({ nx: 1, depth: expect.closeTo(1.1), id: 'traffic:1' })
})

test.each([
  ['noon', 1, 7],
  ['dinner', 1.2, 5],
])(
  'at %s nobody drives into the rider or through anybody, slides, comes or goes in sight, and nothing jams',
  (_, crowd, seed) => {
    expect(watchedRide(map, seed, 5, crowd)).toEqual([])
  },
)

describe('people', () => {
  /** One person, walking south on the sidewalk at `x`. */
  function oneAt(x: number, z: number) {
    const walkers = new DeliveryWalkers(map, { count: 1 })
    walkers.seed(x, z)
    // The walker's place, ends and path are all set by hand, so nothing of his seeding decides
    // where he goes.
    const [from, to] = walkers.nodes.filter(node => node.x === x && node.block.j === 1)
    const walker = Object.assign(walkers.list[0], { x, z, px: x, pz: z, yaw: 0, from, to, path: [to] })
    const pass = (seconds: number, blockers: Point[] = []) =>
      times(seconds, () => walkers.step(DT, blockers, null, x, z))
    return { walkers, walker, pass }
  }

  test('step aside at the horn', () => {
    const { walkers, walker, pass } = oneAt(273, 160)
    // He stands at z 160: behind a rider who heads north from 150, but 10 m ahead of one at 170.
    expect([walkers.ring(272, 150, NORTH, 12), walkers.ring(272, 170, NORTH, 12)]).toEqual([0, 1])
    pass(0.5)
    expect([walker.v, walker.px > 273.3]).toEqual([0, true])
  })

  test('wait for a rider in their way, and then turn back', () => {
    const { walker, pass } = oneAt(273, 160)
    pass(4, [{ x: 272.7, z: 163 }])
    expect(walker.v).toBe(0)
    pass(6, [{ x: 272.7, z: 163 }])
    expect(walker.z).toBeLessThan(160)
  })

  test.each([
    [136, 132.5, 124],
    [6, 2.5, 6],
  ])('from x %d one runs across, and is minded wherever he is on the road', (x, lane, end) => {
    const { walkers, walker, pass } = oneAt(x, 160)
    // From 210 the walker is 50 m ahead, outside 24 to 34; from 190 he is 30 m ahead, within it.
    expect(walkers.dart(lane, 210, NORTH, [24, 34], 0.8)).toBeNull()
    expect(walkers.dart(lane, 190, NORTH, [24, 34], 0.8)).toBe(walker)
    let crossed = false
    times(60, () => {
      // Exactly one step, so that he is looked at in each frame. Frames with `via` set are left
      // out.
      pass(DT)
      if (!isAsphalt(map.surface(walker.x, walker.z)) || walker.via) return
      crossed = true
      expect(walkers.onRoad()).toHaveLength(1)
    })
    expect([crossed, walker.from!.x]).toEqual([true, end])
  })

  test('one who is about to run thinks better of it at the horn', () => {
    const { walkers, walker, pass } = oneAt(136, 160)
    walkers.dart(132.5, 190, NORTH, [24, 34], 0.8)
    expect(walkers.ring(132.5, 170, NORTH, 12)).toBe(1)
    pass(5)
    expect([walker.x, walker.z > 164]).toEqual([expect.closeTo(136), true])
  })

  test('one who is walled in on the road goes back', () => {
    const { walkers, walker, pass } = oneAt(136, 160)
    walkers.dart(132.5, 190, NORTH, [24, 34], 0.8)
    pass(12, [{ x: 131, z: 160 }])
    expect(walker).toMatchObject({ x: expect.closeTo(136, 0), crossing: false })
  })
})

test('five minutes of dinner traffic around a rider who stands, rides and walks', () => {
  const ride = new DeliveryRide(map, { x: 272, z: 126, yaw: NORTH })
  const { traffic, walkers, step } = busyStreet(map, ride, 1)
  // The faults form a set because one that lasts would otherwise be listed for every frame.
  const guide = new Guide(navOf(map), 'address:blk02:1')
  const faults = new Set<string>()
  // Counts of what was really met: without a red light, a turn or a crossing, the checks on them
  // would pass without testing anything.
  const seen = { red: 0, turns: 0, crossings: 0 }
  const beforeLine = new Map<TrafficAgent, boolean>()
  const onRoad = new Set<number>()

  function watchVehicle(agent: TrafficAgent): void {
    const { id, seg, curve } = agent
    const sharesLane = (other: TrafficAgent) => other !== agent && other.seg === seg && other.curve === curve
    // The half metre is tolerance: two vehicles of 4 m overlap once their middles are less than
    // 3.5 m apart.
    if (traffic.agents.some(it => sharesLane(it) && distance(it, agent) < (it.length + agent.length) / 2 - 0.5)) {
      faults.add(`${id} overlaps`)
    }
    if (agent.stopped > 2 * CYCLE) faults.add(`${id} is stuck`)
    if (!curve && !isAsphalt(map.surface(agent.x, agent.z))) faults.add(`${id} left the road`)
    if (curve && seg.kind === 'car' && seg.road.type.lanes === 2 && directionInto(seg, curve.to) !== 'S') seen.turns++

    const isBefore = !curve && toJunction(agent) > STOP_GAP - 0.5
    // Both readings must be red, so whoever slips over the line just as amber ends is not blamed.
    const isRed = [0, 1].every(ago => traffic.light(seg.to, axisOf(seg.road), ago) === 'red')
    if (isRed && agent.v === 0) seen.red++
    // Only the frame in which it passes the line counts. A vehicle seen for the first time has no
    // entry yet and can't be at fault.
    if (isRed && !isBefore && beforeLine.get(agent)) faults.add(`${id} ran a red light`)
    beforeLine.set(agent, isBefore)
  }

  times(300, () => {
    // He stands until 80 s, then follows the guide and brakes once there. From 200 s on,
    // dismounting is tried in each frame, and he is stepped only in those where it returns false.
    if (ride.time < 80) ride.step(DT)
    else if (ride.time < 200)
      ride.step(DT, guide.arrived ? { brake: true } : alongTheLine(ride, guide.update(ride, DT)!))
    else if (!ride.dismount()) ride.step(DT, { y: 1, basis: ride.time / 9, brake: true })
    step(DT)
    traffic.agents.forEach(watchVehicle)
    for (const { id, px, pz, crossing, via } of walkers.list) {
      if ((traffic.contact(px, pz, 0.05)?.agent.v ?? 0) > 1) faults.add(`walker ${id} was driven through`)
      // Only the first frame of a crossing is judged, which is why `onRoad` is updated after this.
      if (crossing && !onRoad.has(id) && via?.j.lights) {
        seen.crossings++
        // Who crosses a north-south road walks along with the east-west traffic and needs its
        // green. With 7 of 14 s required, he must set out in the first half.
        const { state, left } = traffic.countdown(via.j, axisOf(via.road) === 'ns' ? 'ew' : 'ns', 0)
        if (state !== 'green' || left < 7) faults.add(`walker ${id} crossed late`)
      }
      onRoad[crossing ? 'add' : 'delete'](id)
    }
  })
  expect([...faults]).toEqual([])
  expect(Math.min(...Object.values(seen))).toBeGreaterThan(0)
  expect([ride.mode, guide.arrived]).toEqual(['walking', true])
  expect(Math.min(traffic.agents.length, walkers.list.length)).toBeGreaterThan(35)
})

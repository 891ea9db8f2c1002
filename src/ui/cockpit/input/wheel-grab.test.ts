/*
 * Checks how a grabbed steering wheel turns finger angles into steering, tells a horn press from a
 * grip, and returns once released. Each case drives a fresh wheel through grab, turn and letGo
 * with made-up timestamps, so no real clock is involved. One helper replays a finger's path and
 * another steps time with pass; both hand over a wheel whose state carries on into the next call.
 */
import { expect, test } from 'vitest'
import { createSteeringWheel, type SteeringWheel } from './wheel-grab'

const LOCK = (270 * Math.PI) / 180
const RIM = 0.45
const finger = { pointerId: 1, pointerType: 'touch', captured: true }
const free = { key: 0, speed: 0, realistic: false }
const lifted = { lifted: true, atEdge: false }
const deg = (degrees: number): number => (degrees * Math.PI) / 180

/** Puts a finger on the rim and leads it through these places, 20 ms apart: degrees, and the distance from the middle. */
function led(path: (number | [number, number])[]): SteeringWheel {
  const wheel = createSteeringWheel()
  const points = path.map(place => (Array.isArray(place) ? place : [place, RIM]))
  points.forEach(([degrees, reach], i) => {
    // Angles arrive as the arc tangent gives them.
    const angle = Math.atan2(Math.sin(deg(degrees)), Math.cos(deg(degrees)))
    if (i) wheel.turn({ angle, reach }, LOCK, 20 * i)
    else wheel.grab(finger, { angle, reach }, 0)
  })
  return wheel
}

// In the flick, 60 to 250 wraps to -170 degrees; being over 150 and against the clockwise
// direction, it becomes +190. Through the middle, reach 0.05 marks the finger lost, so 200 only
// sets a new base: 20 + 30 = 50.
test.each<[string, (number | [number, number])[], number]>([
  ['a quarter turn', [0, 45, 90], 90],
  ['a turn over the seam of the angles', [150, 200, 250], 100],
  ['more than a full turn, as far as the lock', [0, 90, 180, 270, 360, 450], 270],
  ['there and back', [0, 90, 180, 90, 0], 0],
  ['a flick that is seen only after most of a turn', [0, 60, 250], 250],
  ['through the middle and out on the other side', [0, 20, [60, 0.05], 200, 230], 50],
])('%s', (_, path, degrees) => {
  expect(led(path).steer * 270).toBeCloseTo(degrees, 6)
})

test.each<[string, number, number, boolean]>([
  ['a short press on the hub sounds the horn', 0.15, 200, true],
  ['a long one does not', 0.15, 400, false],
  ['nor does a press on the rim', RIM, 200, false],
])('%s', (_, reach, ms, sounds) => {
  const wheel = createSteeringWheel()
  wheel.grab(finger, { angle: 0, reach }, 0)
  expect(wheel.letGo({ ...lifted, now: ms })).toBe(sounds)
})

test('a turn that began on the hub is no horn, and neither is a touch that the system took', () => {
  // Reach 0.19 still counts as hub, but 20 degrees is about 0.35 rad of travel, over the horn's
  // 0.15.
  const wheel = led([[0, 0.19], 20])
  expect(wheel.letGo({ ...lifted, now: 100 })).toBe(false)
  wheel.grab(finger, { angle: 0, reach: 0.15 }, 0)
  expect(wheel.letGo({ lifted: false, atEdge: false, now: 100 })).toBe(false)
})

function returned(wheel: SteeringWheel, seconds: number, rules = free): number {
  // The small margin stops rounding in the summed steps from adding one pass too many.
  for (let t = 0; t < seconds - 1e-9; t += 0.05) wheel.pass(0.05, rules)
  return wheel.steer
}

test('a finger that slid off finds the wheel where it was; a lifted one lets it return', () => {
  const slid = led([0, 135])
  slid.letGo({ ...lifted, atEdge: true, now: 900 })
  expect(returned(slid, 0.3)).toBeCloseTo(0.5)
  expect(returned(slid, 0.5)).toBeLessThan(0.1)

  const gone = led([0, 135])
  // The last turn was at 20 ms, so 880 ms have passed and no slip hold starts; six passes then
  // leave 0.5 × 0.7^6, about 0.06.
  gone.letGo({ ...lifted, now: 900 })
  expect(returned(gone, 0.3)).toBeLessThan(0.1)
})

test('the realistic wheel returns with the speed, and stays on a car that stands', () => {
  const wheel = led([0, 135])
  wheel.letGo({ ...lifted, now: 900 })
  expect(returned(wheel, 2, { ...free, realistic: true })).toBeCloseTo(0.5)
  // At 20 m/s each pass takes off 16 percent.
  expect(returned(wheel, 0.5, { key: 0, speed: 20, realistic: true })).toBeLessThan(0.15)
})

test('keys reach full lock after 1.25 s, also while a finger holds the wheel', () => {
  const wheel = led([0])
  expect(returned(wheel, 0.5, { ...free, key: 1 })).toBeCloseTo(0.4)
  wheel.letGo({ ...lifted, now: 900 })
  expect(returned(wheel, 0.75, { ...free, key: 1 })).toBeCloseTo(1)
  // The key's slower return rate outlasts the key: 1 - 0.05 × 3 = 0.85.
  expect(returned(wheel, 0.05)).toBeCloseTo(0.85)
})

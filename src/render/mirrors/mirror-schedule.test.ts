/*
 * Checks the mirrors' timetable with plain records: a moment and each mirror's freshness go in,
 * and full, lite or nothing comes out. The helpers default to a recent picture and a roomy budget,
 * so a case names just what differs.
 */
import { expect, test } from 'vitest'
import {
  type Freshness,
  framesBetween,
  type Moment,
  neverDrawn,
  rearView,
  sideDetail,
  sideView,
} from './mirror-schedule'

/** A frame in which the windscreen's picture leaves room for everything. */
const frame = (more: Partial<Moment> = {}): Moment => ({
  now: 1000,
  drawn: 20_000,
  isLow: false,
  every: 2,
  held: '',
  ...more,
})
const drawn = (more: Partial<Freshness> = {}): Freshness => ({ ...neverDrawn(), age: 1, at: 990, ...more })

// A full picture of 20,000 triangles needs 20,000 * 1.3 + 3,000 = 29,000. With 95,000 of 100,000
// drawn only 5,000 are left, so nothing is drawn until age 8 makes the picture old and forces a
// lite one.
test.each([
  ['its turn', drawn(), 2, frame(), 'full'],
  ['not its turn', drawn(), 3, frame(), null],
  ['never drawn', neverDrawn(), 3, frame(), 'full'],
  ['a slow device', drawn({ at: 700 }), 3, frame(), 'full'],
  ['the lowest quality', drawn(), 8, frame({ isLow: true, every: 8 }), 'lite'],
  ['no triangles left', drawn(), 2, frame({ drawn: 95_000 }), null],
  ['no triangles left, and an old picture', drawn({ age: 8 }), 2, frame({ drawn: 95_000 }), 'lite'],
  ['a pause begins', drawn(), 3, frame({ held: 'a', drawn: 95_000 }), 'full'],
  ['the pause goes on', drawn({ held: 'a', age: 99, at: 0 }), 2, frame({ held: 'a' }), null],
] as const)('rear-view mirror: %s', (_, mirror, count, moment, wanted) => {
  expect(rearView(mirror, count, [], moment)).toBe(wanted)
})

test('a side mirror that waited too long gets two frames from the rear-view mirror, not more', () => {
  const late = drawn({ age: 16 })
  // Frame 2 is the rear-view mirror's turn, yet at age 2 it yields; at age 3 it no longer does.
  expect(rearView(drawn({ age: 2 }), 2, [late], frame())).toBeNull()
  expect(rearView(drawn({ age: 3 }), 2, [late], frame())).toBe('full')
})

test('of the side mirrors the one that waited longest is drawn, and never left out for the budget', () => {
  const [left, right] = [drawn({ age: 5 }), drawn({ age: 9 })]
  expect(sideView([left, right], frame())).toBe(right)
  // With every at 2, a side mirror is due from age 4 or after 400 ms.
  expect(sideView([drawn({ age: 3 }), drawn({ age: 2 })], frame())).toBeNull()
  expect(sideView([drawn({ age: 3 }), drawn({ at: 500 })], frame())).not.toBeNull()
  expect(sideDetail(right, frame({ drawn: 99_000 }))).toBe('lite')
  expect(sideDetail(right, frame())).toBe('full')
})

test('lower quality draws the mirrors more rarely', () => {
  expect([framesBetween(false, 2), framesBetween(false, 0), framesBetween(true, 0)]).toEqual([2, 4, 8])
})

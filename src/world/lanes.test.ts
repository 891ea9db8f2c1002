/*
 * Runs the lane arrows and the turning choice of traffic cars on plain records, without building a
 * world.
 */
import { expect, test } from 'vitest'
import { keepTurnRoll, laneDirections, npcTurnDirection, npcTurnRoll, trafficTurnAllowed } from './lanes'

// Lane 0 of 5 is marked L alone, so exits SR leave nothing of it and the fallback gives S.
test.each([
  [1, 0, 'LSR', 'LSR'],
  [2, 0, 'LSR', 'LS'],
  [2, 1, 'LSR', 'SR'],
  [3, 1, 'LR', 'L'],
  [3, 2, 'LS', 'S'],
  [5, 0, 'LSR', 'L'],
  [5, 0, 'SR', 'S'],
  [5, 2, 'LSR', 'LS'],
])('of %i lanes, lane %i with exits %s leads to %s', (count, index, exits, expected) => {
  expect(laneDirections(count, index, exits)).toBe(expected)
})

// A readiness of 0.01 lies below the 0.05 chance of turning from the middle lane, 0.5 above it.
test.each([
  ['LR', 'L', 0.5, 'L'],
  ['LR', 'L', 0.01, 'R'],
  ['LSR', 'R', 0.01, 'R'],
  ['LSR', 'R', 0.5, 'S'],
] as const)('in the middle lane with exits %s, a car for %s with readiness %f goes %s', (exits, wanted, roll, way) => {
  expect(npcTurnDirection(3, 1, exits, wanted, roll)).toBe(way)
})

test('a lateral position belongs to the nearest lane, a half to the right one', () => {
  const it = { dir: null }
  expect([-9, -3.5, -1.75, 3.5, 9].map(x => trafficTurnAllowed(it, x))).toEqual(['LS', 'LS', 'S', 'SR', 'SR'])
  // With five lanes the index is the rounded quotient plus 3, so -10.5 m is index 0 and 3.5 m
  // index 4.
  expect([-10.5, -7, -3.5, 0, 3.5].map(x => trafficTurnAllowed({ ...it, oneIn: true }, x))).toEqual([
    'L',
    'L',
    'LS',
    'S',
    'SR',
  ])
  expect(trafficTurnAllowed({ dir: 'S', fixed: true }, -3.5)).toBe('S')
})

test('a restored car is as ready to turn as before, and so is what it becomes', () => {
  const car = { col: 4, v6: 11.25, vd: 13, len: 4.5 }
  const ghost = { col: 4, vd: 13, len: 4.5 }
  // The ghost lacks `v6`: its own hash would start from 13 instead of 11.25.
  keepTurnRoll(car, ghost)
  expect(npcTurnRoll({ ...car })).toBe(npcTurnRoll(car))
  expect(npcTurnRoll(ghost)).toBe(npcTurnRoll(car))
  expect(npcTurnRoll({ ...car, col: 5 })).not.toBe(npcTurnRoll(car))
})

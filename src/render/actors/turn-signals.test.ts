/*
 * Checks which way a road user signals, against a table of cases at one fixed time, and then the
 * blink rhythm at a handful of moments. `car` and `onPath` fill in what a row leaves out, so a row
 * states little more than what decides it.
 */
import { expect, test } from 'vitest'
import { path } from '../../world/junction-path'
import { type Signalling, signalDirection, signalLit } from './turn-signals'

const car = (more: Partial<Signalling> = {}): Signalling => ({
  kind: 'car',
  z: 0,
  x: 0,
  tx: 0,
  v: 10,
  len: 4.5,
  ...more,
})
/** The player turns right here. */
const road = { inters: [{ dir: 'R' as const, zStart: 100, zEnd: 125 }] }
/** 20 m ahead, a quarter turn to the left, and on. */
const P = path(0, 0, 0, [
  [20, 0],
  [12, -Math.PI / 24],
  [20, 0],
])
/**
 * An empty `it` is enough, as the rule merely asks whether there is one. The bend runs from s = 20
 * to 32, so with 15 m of lead and a 4.5 m car the signal lasts from 5 to just below 36.5.
 */
const onPath = (s: number) => car({ it: {}, P, s })

const RIGHT = 1
const LEFT = -1
const BOTH = 2

test.each<[string, Signalling, number]>([
  ['parked in a lane', car({ parked: true, tx: 3.5 }), BOTH],
  ['roadworks', car({ kind: 'work', parked: true }), 0],
  ['hit a moment ago, in a lane change', car({ hazardUntil: 55, tx: 3.5 }), BOTH],
  ['hit long ago, in a lane change', car({ hazardUntil: 45, tx: 3.5 }), RIGHT],
  ['a lane to the left', car({ x: 3.5 }), LEFT],
  ['as good as in its lane', car({ x: 3.495, tx: 3.5 }), 0],
  ['far before the turn', car({ z: 80.4 }), 0],
  ['15 m before the turn at 10 m/s', car({ z: 80.6 }), RIGHT],
  ['its rear still in the turn', car({ z: 124.9 }), RIGHT],
  ['behind the turn', car({ z: 125 }), 0],
  ['a bus, which goes straight on', car({ z: 100, type: 'bus' }), 0],
  ['the bus to follow', car({ z: 100, type: 'bus', target: true }), RIGHT],
  ['scenery without a lane', car({ z: 100, tx: undefined }), 0],
  ['on a path, far before its bend', onPath(4.9), 0],
  ['on a path, before its bend', onPath(5.1), LEFT],
  ['on a path, its rear in the bend', onPath(36.4), LEFT],
  ['on a path, behind its bend', onPath(36.6), 0],
])('%s', (_, record, direction) => {
  // At t = 50 a hazard until 55 still runs, and one until 45 is over.
  expect(signalDirection(record, road, 50)).toBe(direction)
})

test('signals are lit and dark for 0.4 s in turn, from the beginning', () => {
  expect([0, 0.39, 0.41, 0.79, 0.81].map(signalLit)).toEqual([true, true, false, false, true])
})

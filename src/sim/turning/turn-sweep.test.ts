/*
 * Drives six long bodies through one right turn and pins how far right of the road's centre line
 * their sides reach.
 */
import { expect, it } from 'vitest'
import { TURN_D } from '../../world/junction-shape'
import { DELTA_MAX } from '../car/handling'
import type { LongBody } from '../state'
import { TURN_DELTA } from './long-body'
import { sweepOf } from './turn-sweep'

it.each<[name: string, size: number[], max: number, hi: number]>([
  ['short bus', [6, 1.2, 2.2, 4.2], DELTA_MAX, 5.74],
  ['large bus', [7.5, 2, 2.5, 5.5], DELTA_MAX, 6.23],
  ['van', [2.1, 3, 1.92, 2.9], TURN_DELTA, 5.19],
  ['pickup', [2.3, 3, 1.9, 3.1], TURN_DELTA, 5.26],
  ['box van', [2.25, 4.2, 2.2, 3.6], TURN_DELTA, 5.64],
  ['heavy truck', [2.4, 6.1, 2.5, 5], TURN_DELTA, 6.52],
])('how far a %s reaches out when it turns right from the right lane', (_, size, max, hi) => {
  // The cast checks no lengths, so each row must hold exactly four numbers in this order.
  const [front, rear, width, wheelbase] = size as [number, number, number, number]
  const body: LongBody = { front, rear, width, wheelbase }
  // Two digits allow less than 0.005 m: 5.74 fails at 5.75.
  expect(sweepOf([...TURN_D], 3.5, body, max).hi).toBeCloseTo(hi, 2)
})

/*
 * Damages what the truck's drive rests on, with the run only just begun.
 */
import { expect, test } from 'vitest'
import { whatHolds } from './sweep.fixture'

test('no damaged truck, road or time of a waybill holds its driver', async () => {
  const within = /^shift\.(energy\.profile|freight\.(vehicle|route|elapsedSeconds))\b/
  expect(await whatHolds('freight', within, true)).toEqual([])
})

/*
 * Damages what a bus run needs for driving, and has him drive on from its start.
 */
import { expect, test } from 'vitest'
import { whatHolds } from './sweep.fixture'

test('no damaged rule, road or place of a bus run holds its driver', async () => {
  const within = /^shift\.(energy\.profile|bus\.(cfgSnapshot|routeSnapshot|p|elapsedSeconds))\b/
  expect(await whatHolds('bus', within, true)).toEqual([])
})

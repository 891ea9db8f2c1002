/*
 * Feeds career records and a running shift to checkVersions and compares the code of the refusal,
 * where undefined means accepted. Limits come from the game's own constants, so most rows stay
 * valid when a version rises.
 */
import { expect, test } from 'vitest'
import { MAP_VERSION } from '../../atlas/map-routes'
import { WORLD_GENERATION } from '../../bus/config'
import { newestManifest } from '../../bus/routes'
import { rules } from '../../freight/terms'
import { SCHEMA } from '../../trip/record'
import { checkVersions } from './known-versions'

// Delivery schema 4 passes in the career, where older schemas are accepted, but not in a shift,
// which takes only 1 or the current one. A growth of 'x' is damage, not a newer version, and
// passes. An empty delivery record alone would give save-version, but the freight map is checked
// first, so that row gives save-newer.
test.each([
  [{ delivery: { schemaVersion: 4 } }, null, undefined],
  [{}, { delivery: { schemaVersion: 4 } }, 'save-version'],
  [{}, { bus: { schemaVersion: 1, worldGenerationVersion: WORLD_GENERATION } }, undefined],
  [{}, { bus: { schemaVersion: 1, worldGenerationVersion: WORLD_GENERATION + 1 } }, 'save-version'],
  [{ bus: { schemaVersion: 1, routes: { 101: { routeVersion: newestManifest() + 1 } } } }, null, 'save-version'],
  [{ bus: { schemaVersion: 1, lastReceipt: { schemaVersion: 1, fun: { version: 1 } } } }, null, undefined],
  [{ bus: { schemaVersion: 1, lastReceipt: { schemaVersion: 1, fun: { version: 2 } } } }, null, 'save-version'],
  [{ bus: { schemaVersion: 1, lastReceipt: { schemaVersion: 2 } } }, null, 'save-version'],
  [{ bus: { schemaVersion: 1, lastReceipt: {} }, freight: { schemaVersion: 1, growth: 'x' } }, null, undefined],
  [{ freight: { schemaVersion: 1, titles: { version: 2 } } }, null, 'save-version'],
  [{ trip: { schemaVersion: SCHEMA + 1 } }, null, 'save-version'],
  [{ delivery: {} }, { freight: { schemaVersion: 1, map: { version: MAP_VERSION + 1 } } }, 'save-newer'],
  [{}, { freight: { schemaVersion: 1, map: { version: MAP_VERSION }, rules: { version: rules.version } } }, undefined],
  [{}, { freight: { schemaVersion: 1, rules: { version: rules.version + 1 } } }, 'save-version'],
])('records %j with the run %j', (career, shift, code) => {
  let refused: unknown
  try {
    checkVersions({ career, shift })
  } catch (error) {
    refused = (error as { code: string }).code
  }
  expect(refused).toBe(code)
})

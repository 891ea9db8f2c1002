import { expect, test } from 'vitest'
import { MAP_VERSION } from '../atlas/map-routes'
import { newestManifest } from '../bus/routes'
import { activeCareer, type CareersContext, canStart, canSwitch, checkVersions, resolveStartup } from './careers'

const idle: CareersContext = { pending: false, blocked: false, busInstalled: false }
const access = { unlocked: true, installed: true }
const all: CareersContext = { ...idle, busInstalled: true, freightAccess: access, deliveryAccess: access }

test.each([
  [null, 'bus', { bus: false }, 'taxi'],
  [{ service: 'bus' }, 'taxi', { bus: false }, 'bus'],
  [{ service: 'freight' }, undefined, {}, 'freight'],
  [{ kind: 'delivery' }, undefined, {}, 'delivery'],
  [{ kind: 'trip', trip: {} }, 'bus', {}, 'taxi'],
  [null, 'toString', {}, 'taxi'],
  [null, 'freight', {}, 'freight'],
])('shift %j and home %s start on %4$s', (shift, homeApp, available, home) => {
  expect(resolveStartup({ career: { homeApp }, shift }, available)).toBe(home)
  if (shift) expect(activeCareer({ shift })).toBe(home)
})

test.each([
  ['taxi', null, undefined, idle, 'ok'],
  ['taxi', null, 'freight', idle, 'WRONG_CAREER'],
  ['taxi', { kind: 'day' }, undefined, idle, 'ACTIVE_SHIFT'],
  ['taxi', null, undefined, { ...idle, pending: true }, 'SAVE_PENDING'],
  ['taxi', null, undefined, { ...idle, blocked: true }, 'INVALID_SAVE'],
  ['plane', null, undefined, { ...idle, pending: true }, 'UNKNOWN_CAREER'],
  ['delivery', null, 'delivery', idle, 'DELIVERY_LOCKED'],
  ['freight', null, 'freight', idle, 'FREIGHT_LOCKED'],
  ['freight', null, 'freight', all, 'ok'],
] as const)('starting %s during %j from home %s', (target, shift, homeApp, context, answer) => {
  const result = canStart({ career: { homeApp }, shift }, target, context)
  expect(result.ok ? 'ok' : result.reason).toBe(answer)
})

test('the home may always be that of the running shift', () => {
  const save = { career: {}, shift: { service: 'bus' } }
  expect(canSwitch(save, 'bus', all)).toEqual({ ok: true, needsInstall: false })
  expect(canSwitch(save, 'taxi', all)).toEqual({ ok: false, reason: 'ACTIVE_SHIFT', active: 'bus' })
  expect(canSwitch({ career: {}, shift: null }, 'freight', idle)).toEqual({ ok: true, needsInstall: true })
})

test.each([
  [{ delivery: { schemaVersion: 4 } }, null, undefined],
  [{}, { delivery: { schemaVersion: 4 } }, 'save-version'],
  [{}, { bus: { schemaVersion: 1, worldGenerationVersion: 1 } }, undefined],
  [{}, { bus: { schemaVersion: 1, worldGenerationVersion: 2 } }, 'save-version'],
  [{ bus: { schemaVersion: 1, routes: { 101: { routeVersion: newestManifest() + 1 } } } }, null, 'save-version'],
  [{ bus: { schemaVersion: 1, lastReceipt: { schemaVersion: 1, fun: { version: 1 } } } }, null, undefined],
  [{ bus: { schemaVersion: 1, lastReceipt: { schemaVersion: 1, fun: { version: 2 } } } }, null, 'save-version'],
  [{ trip: { schemaVersion: 2 } }, null, 'save-version'],
  [{ delivery: {} }, { freight: { schemaVersion: 1, map: { version: MAP_VERSION + 1 } } }, 'save-newer'],
  [{}, { freight: { schemaVersion: 1, map: { version: MAP_VERSION }, rules: { version: 2 } } }, undefined],
])('records %j with the run %j', (career, shift, code) => {
  let refused: unknown
  try {
    checkVersions({ career, shift })
  } catch (error) {
    refused = (error as { code: string }).code
  }
  expect(refused).toBe(code)
})

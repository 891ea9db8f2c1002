/*
 * Small literal saves go through the career rules, and the answers are compared with a fixed
 * table. The rules keep no state, so a case depends only on its own row and the shared contexts,
 * which are spread into new objects rather than changed.
 */
import { expect, test } from 'vitest'
import { activeCareer, type CareersContext, canStart, canSwitch, resolveStartup } from './careers'

const idle: CareersContext = { pending: false, blocked: false, busInstalled: false }
const access = { unlocked: true, installed: true }
const all: CareersContext = { ...idle, busInstalled: true, freightAccess: access, deliveryAccess: access }

// A running shift outranks the home, even one marked unavailable. Only an explicit false closes a
// home, so freight opens with an empty table; 'toString' falls back to taxi because inherited keys
// don't count.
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

// Order matters: 'plane' with a pending save answers UNKNOWN_CAREER, since the target is checked
// before the context. Missing access counts as locked.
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
  // Without freightAccess the switch is still allowed, but asks for an install.
  expect(canSwitch({ career: {}, shift: null }, 'freight', idle)).toEqual({ ok: true, needsInstall: true })
})

/*
 * Checks the pure functions behind the driving display with plain objects, without a game or a
 * page. Partial records are enough, since each function reads just a few fields; the figures also
 * pin down constants that live elsewhere, such as the scale of distances and the length of a
 * loading.
 */
import { expect, test } from 'vitest'
import type { StreetRace } from '../../../sim/play/state'
import type { FreightStatus } from '../drive-commands'
import { lineOpacity } from './speed-lines'
import { freightRings, raceText } from './status-bar'

test('a race counts in the metres of the signs, from nose to nose', () => {
  // The noses are at 202 and 193.8 + 4.6 = 198.4, so the lead is 3.6 × 4 = 14.4, shown as 14.
  const race = { state: 'go', finish: 415, car: { z: 193.8, len: 4.6 } } as StreetRace
  expect(raceText(race, 200)).toEqual(['领先 14 米 · 还有 850 米', false])
  expect(raceText(race, 190)).toEqual(['落后 26 米 · 还有 870 米', true])
  expect(raceText({ ...race, state: 'wait' }, 200)).toEqual(['绿灯后冲 400 米', false])
})

test('a truck shows its load, and its work while it loads', () => {
  const status: FreightStatus = {
    phase: 'transit',
    operationSeconds: 0,
    swaying: false,
    health: 88,
    fatigue: 71.4,
    cargo: '瓷器',
  }
  const short = (more: Partial<FreightStatus>) =>
    freightRings({ ...status, ...more }).map(({ label, value, tone }) => `${label} ${value} ${tone}`)
  expect(short({})).toEqual(['完整 88 warn', '疲劳 71 bad'])
  expect(short({ swaying: true })[0]).toBe('完整 88 bad')
  // One second of an operation of three is 33.3 percent, rounded down.
  expect(short({ phase: 'loading', operationSeconds: 1 })[0]).toBe('装货 33 load')
  expect(short({ phase: 'pickup' })[0]).toBe('空载 null off')
})

test('lines come with speed, and in the top mode earlier', () => {
  const figures = [49, 100, 130, 220].map(kmh => lineOpacity(kmh, false))
  expect(figures.map(figure => Number(figure.toFixed(2)))).toEqual([0, 0.42, 0.55, 0.63])
  expect([lineOpacity(30, true), lineOpacity(31, true)]).toEqual([0, 0.15])
})

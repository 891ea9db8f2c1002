/*
 * Pins down the texts for range, distance, money and level at the values where their form changes,
 * and the choice of station in the freight hint. It also checks that sprite lookups answer null
 * for unknown names.
 */
import { expect, test } from 'vitest'
import type { EnergyView, StationAhead } from '../../../energy/view'
import { atlasSprite, vehicleSprite } from '../pictures/sprites'
import {
  formatEnergyRange,
  formatLevelLine,
  formatMoneyMinor,
  formatStationDistance,
  projectEnergyFreightLine,
  projectEnergyVehicle,
} from './energy-texts'

// The texts are computed while the table is built, and each one also names its test. 9.96 is still
// below 10 and so keeps its decimal, and -0.4 rounds to zero and must not show a minus.
test.each([
  [formatEnergyRange(9.96), '10.0 km'],
  [formatEnergyRange(-3), '0.0 km'],
  [formatEnergyRange(10.4), '10 km'],
  [formatStationDistance(94), '90 米'],
  [formatStationDistance(95), '100 米'],
  [formatStationDistance(100), '0.1 km'],
  [formatStationDistance(Number.NaN), '0 米'],
  [formatMoneyMinor(-1234), '-¥123.4'],
  [formatMoneyMinor(500), '¥50'],
  [formatMoneyMinor(-0.4), '¥0'],
])('%s', (text, wanted) => {
  expect(text).toBe(wanted)
})

// 0.084 is 8.4 percent, above the limit of 8, but it is shown as 8 and so counts as critical.
test('the tone of a level follows the percent that is shown', () => {
  expect(projectEnergyVehicle({ level: 0.084 })).toMatchObject({ percent: 8, tone: 'critical' })
  expect(projectEnergyVehicle({ level: 0.255 })).toMatchObject({ percent: 26, tone: 'normal' })
})

const station = {
  compatible: true,
  distanceM: 1234,
  kind: 'sa',
  typeLabel: '',
  name: '东湖',
  onRoute: true,
  reachable: true,
}
/**
 * The cast lets a test give only the fields it needs; the formatters see the rest as undefined.
 */
const view = (near: Partial<EnergyView['near']>, more: Partial<EnergyView> = {}) =>
  ({
    enabled: true,
    kind: 'ev',
    career: 'freight',
    near: { routeSearch: false, ahead: [], ...near },
    ...more,
  }) as EnergyView

test('the hint names the first station that serves the vehicle', () => {
  // The nearer entry doesn't fit the vehicle, so it must be passed over; alone it gives an empty
  // hint.
  const ahead = [{ ...station, compatible: false }, station] as StationAhead[]
  expect(projectEnergyFreightLine(view({ ahead }))).toBe('前方 1.2 km 服务区 · 充电')
  expect(projectEnergyFreightLine(view({ ahead, routeSearch: true }))).toBe('前方 1.2 km 东湖 · 电够')
  expect(projectEnergyFreightLine(view({ ahead: ahead.slice(0, 1) }))).toBe('')
  expect(projectEnergyFreightLine(null)).toBe('')
})

// The 3 percent given here must not show, because `reserve` wins over both `percent` and `level`.
// The empty label falls back to the word for charge.
test('on reserve the level is empty and the reserve counts', () => {
  const reserve = { label: '', percent: 3, level: 0.03, reserve: true, reserveKm: 4, rangeKm: 0 }
  expect(formatLevelLine(view({}, reserve))).toBe('电量 0% · 备用 4.0 km')
})

// `constructor` and `toString` are inherited by ordinary objects, so a plain property lookup would
// find something for them.
test('only the table’s own names are pictures', () => {
  expect(vehicleSprite('c5')?.viewBox).toBe('2 70 96 64')
  expect(vehicleSprite('freight_van')?.viewBox).toBe('186 126 180 120')
  expect(atlasSprite('home-photos', 'train')?.viewBox).toBe('286 644 280 210')
  expect([vehicleSprite('c9'), atlasSprite('charms', 'constructor'), atlasSprite('toString', 'bear')]).toEqual([
    null,
    null,
    null,
  ])
})

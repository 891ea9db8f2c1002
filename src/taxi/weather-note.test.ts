/*
 * Pins the weather note through forecast, warning, fall and aftermath, with an empty text where
 * there is no plan or no shift.
 */
import { expect, test } from 'vitest'
import type { Shift } from '../career/record'
import { rainNote } from './weather-note'

const rain = { a: 600, b: 720 }
const storm = { ...rain, sa: 640, sb: 670 }
const snow = { ...rain, kind: 'snow' }

// The storm rows sit near its edges: the warning begins at 640 - 10 = 630, and at 668 the storm is
// over, past 670 - 2.5 = 667.5.
test.each([
  [null, 590, ''],
  [rain, 590, '预报 10:00 前后有雨'],
  [storm, 590, '预报 10:00 前后有雨，有暴雨'],
  [storm, 620, '下雨 ×1.2 · 10:30 前后有暴雨'],
  [storm, 632, '暴雨预警 · 注意安全'],
  [storm, 650, '暴雨 ×1.5 · 注意安全'],
  [storm, 668, '下雨 · 车费 ×1.2'],
  [rain, 720, ''],
  [snow, 590, '预报 10:00 前后有雪'],
  [snow, 660, '下雪 · 车费 ×1.2 · 慢行'],
  [snow, 760, '雪已停 · 残雪路滑'],
  [snow, 810, ''],
])('%j at minute %i: %s', (plan, clock, note) => {
  expect(rainNote({ rain: plan, clock } as Shift)).toBe(note)
})

test('snow brings a bus no better fares', () => {
  expect(rainNote({ rain: snow, clock: 660, service: 'bus' } as unknown as Shift)).toBe('下雪 · 慢行')
  expect(rainNote(null)).toBe('')
})

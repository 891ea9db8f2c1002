import { expect, test } from 'vitest'
import type { CockpitLayout } from '../layout-record'
import { arrange } from './arrange'
import { collide } from './boxes'
import { hintColumn } from './hint-column'
import { phoneBox } from './phone'
import { placedParts } from './wheel'

function screen(W: number, H: number, wheelLeft = true): CockpitLayout {
  const layout = {} as CockpitLayout
  const none = { t: 0, r: 0, b: 0, l: 0 }
  const car = { career: 'taxi', busKing: false, convertible: false, cruiseWidth: null, card: 'other' } as const
  const facts = { W, H, rotation: 0, scale: 1, device: none, safeTop: 0, wheelLeft, ...car } as const
  arrange(layout, facts, () => ({ spW: 92, spH: 70, spHE: 96, kW: 110, kH: 34 }))
  return layout
}

test.each([
  [390, 844],
  [844, 390],
  [568, 320],
])('at %i × %i hints cover neither the wheel nor what is pressed', (W, H) => {
  for (const wheelLeft of [true, false]) {
    const layout = screen(W, H, wheelLeft)
    const { x, right, bottom, capacity } = hintColumn(layout)
    const [wheel] = placedParts(layout.wu)
    const column: [number, number, number, number] = [x, bottom - 60, right, bottom]
    for (const control of [wheel, layout.pedalB, phoneBox(layout.ph)]) expect(collide(column, control)).toBe(false)
    expect(right - x).toBeGreaterThanOrEqual(90)
    expect(capacity).toBe(layout.tstMax)
  }
})

test('only a wheel that stands in the column moves it', () => {
  const layout = screen(390, 844)
  const before = hintColumn(layout)
  layout.wu.y = 640
  expect(hintColumn(layout)).toEqual(before)
  layout.wu.y = 400
  expect(hintColumn(layout)).not.toEqual(before)
})

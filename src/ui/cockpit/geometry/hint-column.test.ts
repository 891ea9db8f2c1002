/*
 * Lays out a taxi's screen with the fixture and asks for the hint column again, once to see that
 * it keeps clear of the controls, once to see when a moved wheel displaces it.
 */
import { expect, test } from 'vitest'
import { arranged } from './arranged.fixture'
import { collide } from './boxes'
import { hintColumn } from './hint-column'
import { phoneBox } from './phone'
import { placedParts } from './wheel'

test.each([
  [390, 844],
  [844, 390],
  [568, 320],
])('at %i × %i hints cover neither the wheel nor what is pressed', (W, H) => {
  for (const wheelLeft of [true, false]) {
    const layout = arranged(W, H, { wheelLeft })
    const { x, right, bottom, capacity } = hintColumn(layout)
    const [wheel] = placedParts(layout.wu)
    // 60 px is less than the room of a single hint, so this strip lies within the column at any
    // capacity.
    const column: [number, number, number, number] = [x, bottom - 60, right, bottom]
    for (const control of [wheel, layout.pedalB, phoneBox(layout.ph)]) expect(collide(column, control)).toBe(false)
    expect(right - x).toBeGreaterThanOrEqual(90)
    expect(capacity).toBe(layout.tstMax)
  }
})

test('only a wheel that stands in the column moves it', () => {
  const layout = arranged(390, 844)
  const before = hintColumn(layout)
  // Only the current place changes; `wu.def`, which the usual column is built from, stays.
  layout.wu.y = 640
  expect(hintColumn(layout)).toEqual(before)
  layout.wu.y = 400
  expect(hintColumn(layout)).not.toEqual(before)
})

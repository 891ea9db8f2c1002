/*
 * Places all keepsakes on fixture layouts and compares their boxes with each other, with the
 * dashboard's edge and with the parts of the wheel that could hide them. The first test takes
 * wheel and speedometer out of the way to see the bare row; the second leaves them in.
 */
import { expect, test } from 'vitest'
import type { Box } from '../layout-record'
import { arranged } from './arranged.fixture'
import { boxAt, collide } from './boxes'
import { KEEP_POS, type KeepsakeId, keepsakePlace } from './keepsakes'
import { placedParts } from './wheel'

const ids = Object.keys(KEEP_POS) as KeepsakeId[]

const screens = [
  [390, 844],
  [844, 390],
] as const

test('keepsakes stand side by side on the edge of the dashboard', () => {
  for (const [W, H] of screens) {
    for (const wl of [true, false]) {
      const layout = arranged(W, H, { wheelLeft: wl })
      const { dash, wu, speedometer } = layout
      // Twice the height puts both below the dashboard's edge, so no ledge lifts a keepsake off
      // it.
      const nothingBefore = { ...layout, wu: { ...wu, y: 2 * H }, speedometer: { ...speedometer, y: 2 * H } }
      const places = ids.map(id => ({ id, ...keepsakePlace(id, nothingBefore) })).sort((a, b) => a.left - b.left)
      const screen = `${W} × ${H}, wheel ${wl ? 'left' : 'right'}`
      places.forEach(({ id, left, top, width, height }, i) => {
        const next = places[i + 1]
        // A pixel is lost to rounding.
        if (next) expect(left + width, `${id} and ${next.id} on ${screen}`).toBeLessThanOrEqual(next.left + 1)
        // The edge arches from dash + 26 at the sides to dash - 3 in the middle, and keepsakes
        // sink 5 into it: dash + 2 in the middle, about dash + 18 for the shell upright at 390 px.
        expect(top + height, `${id} on ${screen}`).toBeGreaterThan(dash - 5)
        expect(top + height, `${id} on ${screen}`).toBeLessThan(dash + 25)
      })
    }
  }
})

test('upright, neither the steering column nor the lamp button hides a keepsake', () => {
  for (const [W, H] of [
    [360, 640],
    [390, 664],
    [390, 844],
    [412, 915],
  ] as const) {
    for (const wheelLeft of [true, false]) {
      const layout = arranged(W, H, { wheelLeft })
      const [wheel, , wiper, lamp] = placedParts(layout.wu)
      const column: Box = [wiper[0] - 30, wiper[1] + 16, wiper[0] + 30, wheel[1]]
      for (const id of ids) {
        const { left, top, width, height } = keepsakePlace(id, layout)
        // The lowest quarter may be covered, and 2 px at either side.
        const upperPart = boxAt(left + 2, top, width - 4, 0.75 * height)
        const hidden = [column, lamp].some(part => collide(part, upperPart))
        // A soft expectation lets the loops run on, so one run names every hidden keepsake.
        expect.soft(hidden, `${id} on ${W} × ${H}, wheel ${wheelLeft ? 'left' : 'right'}`).toBe(false)
      }
    }
  }
})

import { expect, test } from 'vitest'
import { KEEP_POS, type KeepsakeId, keepsakePlace } from './keepsakes'
import { windscreen } from './screen'

const screens = [
  [390, 844],
  [844, 390],
] as const

test('keepsakes stand side by side on the edge of the dashboard', () => {
  for (const [W, H] of screens) {
    for (const wl of [true, false]) {
      const { dash } = windscreen(W, H, 0)
      const places = (Object.keys(KEEP_POS) as KeepsakeId[])
        .map(id => ({ id, ...keepsakePlace(id, { W, land: W > H, wl, dash }) }))
        .sort((a, b) => a.left - b.left)
      const screen = `${W} × ${H}, wheel ${wl ? 'left' : 'right'}`
      places.forEach(({ id, left, top, width, height }, i) => {
        const next = places[i + 1]
        // A pixel is lost to rounding.
        if (next) expect(left + width, `${id} and ${next.id} on ${screen}`).toBeLessThanOrEqual(next.left + 1)
        expect(top + height, `${id} on ${screen}`).toBeGreaterThan(dash - 5)
        expect(top + height, `${id} on ${screen}`).toBeLessThan(dash + 25)
      })
    }
  }
})

/*
 * Checks the sign picture when cells are as wide as their texts, and the texts that the real map,
 * bus route and corridors bring to it. The layout test works with invented names and widths, and
 * marks covered squares in a grid to find overlaps. The later tests read the world's own data, so
 * a change to the map can move the picture's size towards its limit. Expected signs are derived
 * from that same data and not written out, except for a few fixed ones.
 */
import { expect, test } from 'vitest'
import { cities, tollName } from '../../../atlas/cities'
import { corridors } from '../../../atlas/links'
import { BUS_CONFIG } from '../../../bus/config'
import { mapParts } from '../../../shell/packages/map-parts'
import { bringMap } from '../../../sim/on-map/city-map'
import { SHOPS } from '../../../world/names'
import type { Cell } from '../../geometry'
import { padWoods } from '../plants'
import { boardTexts, signTexts } from './sign-texts'
import { BOARD_H, CELL_H, layoutTexts, PANELS_X, SHOP_H, type TextDemand } from './text-layout'

const names = (count: number) => Array.from({ length: count }, (_, i) => `路${i}`)
const demand = (more: Partial<TextDemand>): TextDemand => ({
  texts: names(100),
  boards: names(3),
  shops: names(20),
  stops: 0,
  // Invented widths from 0 to 276 by the number in the name: `路5` gets 230, `路7` gets 0. Both very
  // short and overlong texts thus occur in each case.
  widthOf: text => 46 * (Number(text.slice(1)) % 7),
  ...more,
})

test.each([
  ['a bare road', {}],
  ['bus and freight', { stops: 10 }],
  ['the whole map', { texts: names(600), boards: names(24), stops: 10 }],
  ['many boards', { texts: names(700), boards: names(60) }],
])('%s: every text has a cell of its own inside the picture', (_, more) => {
  const wanted = demand(more)
  const { width, height, texts, boards, shops } = layoutTexts(wanted)
  expect([...texts, ...boards].map(({ text }) => text).sort()).toEqual([...wanted.texts].sort())
  const taken = new Uint8Array((width / 8) * (height / 64))
  const heights = [
    [texts, CELL_H],
    [boards, BOARD_H],
    [shops, SHOP_H],
  ] as const
  for (const [places, h] of heights) {
    for (const { text, x, y, w } of places) {
      // The upper right belongs to the panels of bus stops.
      const right = y < Math.max(1024, 128 * wanted.stops) ? PANELS_X : width
      expect(x + w <= right && y + h <= height, text).toBe(true)
      for (let i = 0; i < w; i += 8) for (let j = 0; j < h; j += 64) taken[((y + j) / 64) * (width / 8) + (x + i) / 8]++
    }
  }
  expect(Math.max(...taken)).toBe(1)
  // A cell holds its text and 16 pixels more, but need not exceed 256: `路5` needs 246, `路6` with
  // 276 just 256.
  expect(texts.filter(({ text, w }) => w < Math.min(256, wanted.widthOf(text) + 16))).toEqual([])
})

test('with all texts of the map the picture fits an old phone, were every letter as wide as a Chinese one', () => {
  // The map has to be brought before the texts are gathered from it.
  bringMap()
  const { width, height } = layoutTexts({
    texts: [...signTexts(), ...mapParts.signTexts()],
    boards: boardTexts(),
    shops: SHOPS,
    stops: BUS_CONFIG.route.stops.length,
    widthOf: text => 46 * text.length,
  })
  expect(Math.max(width, height)).toBeLessThanOrEqual(4096)
})

test('the signs of buses and freight join those of the road', () => {
  const { name, stops } = BUS_CONFIG.route
  // Some corridors may have an empty highway name, which would give no sign to look for, so the
  // first with a name is taken.
  const { highwayName, cities: ends } = Object.values(corridors).find(link => link.highwayName)!
  const stations = ends.map(id => tollName(id))
  const city = cities[ends[0]]
  const bus = [name, stops.at(-1)!.name, '55', '30']
  const freight = [`${city.name} · ${city.district}`, city.warehouse, highwayName, ...stations]
  expect(signTexts()).toEqual(expect.arrayContaining([...bus, ...freight, '槐树巷', '机场高速']))
  expect(boardTexts()).toEqual(expect.arrayContaining(['机场收费站', '城区收费站', ...stations]))
})

test('bands of wood move down behind their gaps, and nothing else moves', () => {
  const plant: Cell = [0, 0.25, 1 / 3, 0.25]
  const tiles: Cell[] = [plant, [0, 0.125, 1, 0.125], [0, 0, 1, 0.125]]
  const { height, strips, tiles: moved } = padWoods(['reeds', 'woods-a', 'woods-b'], tiles, 1024)
  expect(height).toBe(1024 + 128)
  // `from` is a row in the old picture, `to` in the new one. The strips' 768, 128 and 128 rows
  // make up the old 1024; the two gaps add the other 128.
  expect(strips).toEqual([
    { from: 0, to: 0, rows: 768 },
    { from: 768, to: 832, rows: 128 },
    { from: 896, to: 1024, rows: 128 },
  ])
  // Cells count from the bottom in fractions of the height, so even the plant that stays at row
  // 512 needs new fractions once the picture has grown.
  const top = ([, bottom, , h]: Cell) => Math.round((1 - bottom - h) * height)
  expect(moved.map(top)).toEqual([512, 832, 1024])
  // The list passed in must still hold the very same cell.
  expect(tiles[0]).toBe(plant)
})

/*
 * Checks that the sign picture is laid out without overlaps, that careers add their texts to it,
 * and that bands of wood are spread apart. The layout test marks the squares each text covers in a
 * coarse grid and wants none marked twice. The text test passes in a small made-up pair of
 * careers, so its expected strings can be read off the input. The tests share no state and can run
 * in any order.
 */
import { expect, test } from 'vitest'
import { BUS_CONFIG } from '../../bus/config'
import { stopsAt } from '../../bus/manifest'
import type { Cell } from '../geometry'
import { padWoods } from './plants'
import { boardTexts, type SignCareers, signTexts } from './sign-texts'
import { BOARD_H, BOARD_W, CELL_H, CELL_W, layoutTexts, SHOP_H, SHOP_W, type TextDemand } from './text-layout'

/**
 * A shorter list is the start of a longer one, so the three boards are also the first three of the
 * hundred texts.
 */
const names = (count: number) => Array.from({ length: count }, (_, i) => `路${i}`)
const demand = (more: Partial<TextDemand>): TextDemand => ({
  texts: names(100),
  boards: names(3),
  shops: names(20),
  stops: 0,
  freight: false,
  ...more,
})

test.each([
  ['a bare road', {}],
  ['bus and freight', { stops: 10, freight: true }],
  ['the whole map', { texts: names(300), stops: 10, freight: true }],
  ['many boards', { texts: names(700), boards: names(60) }],
])('%s: every text has a cell of its own inside the picture', (_, more) => {
  const wanted = demand(more)
  const { width, height, texts, boards, shops } = layoutTexts(wanted)
  // A text that is a board must leave the ordinary cells: both lists together hold each wanted
  // text once.
  expect([...texts, ...boards].map(({ text }) => text).sort()).toEqual([...wanted.texts].sort())
  const taken = new Uint8Array((2048 / 64) * (height / 64))
  const sizes = [
    [texts, CELL_W, CELL_H],
    [boards, BOARD_W, BOARD_H],
    [shops, SHOP_W, SHOP_H],
  ] as const
  for (const [places, w, h] of sizes) {
    for (const { text, x, y } of places) {
      // Columns from 2048 on belong to the panels of bus stops.
      expect(x + w <= 2048 && y + h <= height, text).toBe(true)
      for (let i = 0; i < w; i += 64) for (let j = 0; j < h; j += 64) taken[((y + j) / 64) * 32 + (x + i) / 64]++
    }
  }
  // 2 would mean that two cells overlap, 0 that nothing was placed.
  expect(Math.max(...taken)).toBe(1)
  expect(width).toBe(wanted.stops ? 2560 : 2304)
})

test('the signs of buses and freight join those of the road', () => {
  const careers: SignCareers = {
    bus: {
      route: { ...BUS_CONFIG.route, name: '环城线', stops: stopsAt({ 东门: 30 }) },
      routes: { a: { route: { ...BUS_CONFIG.route, speedZones: [{ start: 0, end: 5, limit: 30, reason: '' }] } } },
    },
    freight: {
      cities: {
        x: { name: '甲', district: '北', warehouse: '甲仓' },
        y: { name: '乙', district: '南', warehouse: '乙仓' },
      },
      corridors: { l: { cities: ['x', 'y'], highwayName: '甲乙高速' }, s: { cities: ['x', 'y'], highwayName: '' } },
      // Called with the city's id, hence `x收费站` below and not `甲收费站`.
      tollName: city => `${city}收费站`,
      renamed: {},
    },
  }
  expect(signTexts(careers)).toEqual(
    expect.arrayContaining([
      '环城线',
      '东门',
      '55',
      '30',
      '甲 · 北',
      '乙仓',
      '甲乙高速',
      'x收费站',
      '槐树巷',
      '机场高速',
    ]),
  )
  expect(boardTexts(careers)).toEqual(expect.arrayContaining(['机场收费站', '城区收费站', 'x收费站', 'y收费站']))
})

test('bands of wood move down behind their gaps, and nothing else moves', () => {
  const plant: Cell = [0, 0.25, 1 / 3, 0.25]
  const tiles: Cell[] = [plant, [0, 0.125, 1, 0.125], [0, 0, 1, 0.125]]
  const { height, strips, tiles: moved } = padWoods(['reeds', 'woods-a', 'woods-b'], tiles, 1024)
  expect(height).toBe(1024 + 128)
  // Rows count from the top. Each band gets 64 rows of gap above it: the first goes from 768 to
  // 832 and ends at 960, the second starts at 1024.
  expect(strips).toEqual([
    { from: 0, to: 0, rows: 768 },
    { from: 768, to: 832, rows: 128 },
    { from: 896, to: 1024, rows: 128 },
  ])
  const top = ([, bottom, , h]: Cell) => Math.round((1 - bottom - h) * height)
  expect(moved.map(top)).toEqual([512, 832, 1024])
  expect(tiles[0]).toBe(plant)
})

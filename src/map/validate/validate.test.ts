/*
 * Runs the whole validation on the real tables and compares its totals, then swaps in damaged
 * copies of some tables and expects the fault to be named. Rows are copied before they are
 * changed, so CONTENT stays whole for the next case. As validate stops at its first fault, a
 * damaged table must pass the checks that run before the one it is meant for.
 */
import { expect, test } from 'vitest'
import { CONTENT, type MapContent } from '../tables/content'
import type { CityRow } from '../tables/rows'
import { validate } from './validate'

const { CITIES, DEPOTS, HUBS, JUNCTIONS, LINKS, OVERPASSES, PLACES, START, STATIONS, TERRAIN } = CONTENT

const changed = <Row extends { id: string }>(rows: readonly Row[], id: string, change: Partial<Row>): Row[] =>
  rows.map(row => (row.id === id ? { ...row, ...change } : row))
const city = (id: keyof typeof CITIES, change: Partial<CityRow>) => ({
  CITIES: { ...CITIES, [id]: { ...CITIES[id], ...change } },
})
const serviceArea = (s: number) => ({ LINKS: changed(LINKS, 'huwan', { sa: [{ id: 'sa', name: '服务区', s }] }) })

test('the map is sound', () => {
  // These totals follow the tables: a road, place or hub that is added on purpose changes them
  // here too.
  expect(validate()).toMatchObject({
    nodes: 136,
    edges: 267,
    oneway: 10,
    tees: 11,
    depots: 7,
    places: 57,
    hubs: 11,
    overpasses: 5,
  })
})

// Each text need only be a part of the message. The reachability case empties STATIONS because one
// of the streets that it makes one-way has a station, and oneWayStreets, which runs earlier, would
// stop at that.
test.each<[string, Partial<MapContent>]>([
  ['hz-r2c2 腿 1 是断头路', city('haizhou', { gaps: ['r2c2-r2c3', 'r2c2-r3c2'] })],
  ['hz-t 从腿 1 开进来没有出路', { JUNCTIONS: changed(JUNCTIONS, 'hz-t', { moves: { 0: 2, 2: 0 } }) }],
  ['hz-t 从腿 1 接到腿 0 不相切', { JUNCTIONS: changed(JUNCTIONS, 'hz-t', { moves: { 0: 2, 1: 0, 2: 0 } }) }],
  ['linjiang 走线接不上 lx-w', { JUNCTIONS: changed(JUNCTIONS, 'lx-w', { y: 160 }) }],
  ['S101 弯道太急', { LINKS: changed(LINKS, 'S101', { kind: 'corridor' }) }],
  ['hz-trunk2 路口附近不是直路', { LINKS: changed(LINKS, 'hz-trunk2', { leads: [700, 40] }) }],
  ['huwan 服务区前后不是直路', serviceArea(900)],
  ['服务区 离城市端太近', serviceArea(200)],
  ['坡', { TERRAIN: { ...TERRAIN, blend: 600 } }],
  ['是单行道，街上有加油站或货运仓库', city('haizhou', { oneway: { 'r1c2-r1c3': 1 } })],
  ['linchuan 的出发点逆着单行道', { START: { ...START, linchuan: ['lc-r3c2', 3, 60] } }],
  [
    '顺着单行道到不了城里所有路口',
    {
      STATIONS: [],
      ...city('haizhou', { oneway: { 'r2c2-r3c2': -1, 'r3c1-r3c2': -1, 'r3c2-r3c3': 1, 'r3c2-r4c2': 1 } }),
    },
  ],
  ['lc-st1 离路口太近', { STATIONS: changed(STATIONS, 'lc-st1', { c: 169 }) }],
  ['linchuan 的货运仓库不止一座', { DEPOTS: [...DEPOTS, { ...DEPOTS[0] }] }],
  ['（KTV）挨着货运仓库', { PLACES: changed(PLACES, 'lc-ktv', { edge: DEPOTS[0].edge, c: DEPOTS[0].c }) }],
  ['（地铁站）和 lc-ktv 挤在同一侧', { PLACES: changed(PLACES, 'lc-ktv', { side: -1 }) }],
  ['lx-w-s2j 离城（主线收费站那一套）或分岔点太近', { HUBS: changed(HUBS, 'lx-w-s2j', { dA: 99 }) }],
  ['haijiang 和 S101 相交', { OVERPASSES: OVERPASSES.filter(row => row.upper !== 'S101') }],
])('a broken table is found: %s', (reason, change) => {
  expect(() => validate({ ...CONTENT, ...change })).toThrow(reason)
})

/*
 * Holds the atlas to fixed answers: its tables must agree, routes must come out with known roads,
 * tolls and seconds, and unknown names must give null. Numbers here follow from the link and
 * schematic tables, so a change there can move them.
 */
import { expect, test } from 'vitest'
import { atlas } from './atlas'
import { SCHEMATIC } from './schematic'
import { validate } from './validate'

test('the tables agree with each other', () => {
  expect(validate()).toBe(true)
  const moved = { ...SCHEMATIC, yunling: { ...SCHEMATIC.yunling, point: [95, 95] as const } }
  expect(() => validate({ schematic: moved })).toThrow('全图数据有误：示意图上')
})

// The first row: 18 km shown are 4500 m driven, about 155 s at 29 m/s; with 60 s through the city
// and 30 s for leaving the last motorway that makes 245. The same 30 s part the two directions
// between haizhou and yunling, 621 and 651, as only one ends on a motorway.
test.each([
  ['linchuan', 'haizhou', 'scenic', 'linhai:hw', 200, 245],
  ['linchuan', 'haizhou', 'noToll', 'linhai:prov', 0, 325],
  ['linchuan', 'yunhu', 'highway', 'linhai:hw,haiwan:hw,huwan:hw', 580, 578],
  ['linchuan', 'yunhu', 'noToll', 'qinglin:prov,yunqing:prov,linghu:prov', 0, 812],
  ['haizhou', 'yunling', 'highway', 'haijiang:hw,jiangyun:prov', 260, 621],
  ['yunling', 'haizhou', 'highway', 'jiangyun:prov,haijiang:hw', 260, 651],
  ['qinghe', 'qinghe', 'highway', '', 0, 0],
])('from %s to %s, %s', (from, to, prefer, roads, tollMinor, seconds) => {
  const route = atlas.route(from, to, prefer)!
  expect([`${route.legs.map(leg => leg.road)}`, route.tollMinor, route.seconds]).toEqual([roads, tollMinor, seconds])
})

test('what does not exist is null', () => {
  // `constructor` is inherited by every plain object, so a lookup without an own-property check
  // would find it. `linhai` lacks its kind, and yunhu is not an end of that road.
  const answers = [
    atlas.city('constructor'),
    atlas.road('linhai'),
    atlas.route('linchuan', 'haizhou', 'constructor'),
    atlas.routeSeed('linhai:hw', 'yunhu'),
    atlas.mapPoint({ road: 'linhai:hw', from: 'yunhu' }),
  ]
  expect(answers.filter(answer => answer !== null)).toEqual([])
})

test('a traveller stays between the ends of his road', () => {
  const at = (progress: unknown) => atlas.mapPoint({ road: 'linhai:hw', from: 'haizhou', progress })
  // Halfway lies between both points, 1.5 is clamped to the far end, and NaN counts as 0, the
  // start in haizhou.
  expect([0.5, 1.5, Number.NaN].map(at)).toEqual([
    [58, 73],
    [44, 64],
    [72, 82],
  ])
})

test('bus markers carry the name of their line where it is known', () => {
  expect(atlas.city('qinghe')!.pois.map(poi => poi.name)).toEqual(['秋水农产配送中心', '202 路'])
  expect(atlas.city('haizhou', () => '城际线')!.pois[1]).toMatchObject({ line: 'T1 城际线', name: '海城游客中心' })
})

/*
 * Checks the finished network against known counts, names and positions, and then its geometry
 * against itself: fits are searched again, and drives are walked to their far ends. One shared
 * network serves all the tests but the last, and as it is frozen they can run in any order. The
 * last test builds networks of its own from altered tables and expects each build to throw.
 */
import { expect, test } from 'vitest'
import { distance, track, walk } from '../geometry/pieces'
import { streetFit } from '../geometry/street-fit'
import { CONTENT } from '../tables/content'
import { FIT } from '../tables/fit'
import { buildNetwork, network } from './build'

const map = network()

test('saves hold places on this very map: a change of it raises the version', () => {
  expect([map.version, map.hash]).toEqual([8, '380517c'])
})

test('the tables make the whole network', () => {
  const count = (kind: string) => map.edges.filter(edge => edge.kind === kind).length
  expect(map.cityIds.map(city => map.cityNodes(city).length)).toEqual([74, 15, 14, 4, 8, 8, 8])
  expect(['street', 'loop', 'corridor', 'prov', 'spur'].map(count)).toEqual([192, 47, 13, 10, 5])
  expect([map.nodes, map.hubs, map.stations, map.depots, map.places].map(list => list.length)).toEqual([
    136, 11, 45, 7, 57,
  ])
  // The slice cuts off `hz-loop-` and leaves the two joined legs, each as a side and a column or
  // row. W2W1 joins the west legs of rows 2 and 1, in the clockwise order of the ring.
  expect(
    map.edgeIds
      .filter(id => id.startsWith('hz-loop'))
      .map(id => id.slice(8))
      .sort(),
  ).toEqual(['E2E3', 'N4E1', 'S1W4', 'S3S2', 'S4E4', 'W2W1'])
  // The order counts: overpasses from the table come first, then cloverleaves, then motorways that
  // a hub's ramp crosses. The last pair is such a ramp, so `hz-trunk` sees it below with a deck of
  // 9 m.
  expect(map.crossings.map(({ a, b }) => `${a.id} ${b.id}`)).toEqual([
    'haiwan S106',
    'S101 haijiang',
    'lx-ring-n S103',
    'linjiang lx-ring-n',
    'hz-t1-hj hz-trunk',
  ])
  expect(map.crossingsOn('hz-trunk')).toMatchObject([{ other: 'hz-t1-hj', kind: 'hub', w: 9 }])
  expect(map.hubsFrom('haijiang', false).map(hub => hub.id)).toEqual(['hz-hj-city'])
  expect(map.stationsOn('lc-r3c4-lc-r3c5')).toMatchObject([
    { id: 'lc-st1+', name: '顺路能源 · 和平街站' },
    { id: 'lc-st1-' },
  ])
})

test('every street is found in the table of fits, which holds what the search finds', () => {
  expect(map.fitLog.filter(entry => entry.hit)).toHaveLength(220)
  expect(Object.keys(FIT)).toHaveLength(206)
  expect(FIT).toMatchObject({
    z3iifi: ['2', 140, 130, 500],
    cs57hr: ['b', 170, expect.closeTo(204.38678278411524, 9)],
    '126bc1': ['2', 160, 160, expect.closeTo(186.25201116197323, 9)],
    '18gwg5w': ['1', expect.closeTo(269.4385073696547, 9)],
  })
  // Every twelfth fit is searched afresh. Numbers may differ by rounding, but any other value must
  // be the same.
  for (const { start, end, o, fit } of map.fitLog.filter((_, i) => i % 12 === 0)) {
    expect(streetFit(start, end, o)).toEqual(
      fit.map(value => (typeof value === 'number' ? expect.closeTo(value, 6) : value)),
    )
  }
})

test('the lane line of every drive ends beside the far junction', () => {
  for (const node of map.nodes) {
    for (const leg of node.legs.keys()) {
      const way = map.traverse(node.id, leg)
      if (!way) continue
      // `track` and `walk` must give the very same pose, which then has to lie within 5 cm of the
      // far junction's stop line.
      const stop = track(way.start, way.pieces)(way.len - map.STOP)
      expect(stop).toEqual(walk(way.start, way.pieces, way.len - map.STOP))
      expect(distance(stop, map.stopLine(way.to, way.toLeg)!)).toBeLessThan(0.05)
    }
  }
})

test('water gives way to roads, unless they have a bridge', () => {
  expect(map.waterCrossings('haiwan').map(bridge => bridge.name)).toContain('海')
  expect(map.waterCrossings('S106').map(bridge => bridge.name)).not.toContain('海')
  const [bridge] = map.waterCrossings('haiwan')
  // The middle of the bridge is measured, well away from the ends where land begins. A precision
  // of 0 allows half a metre either way.
  expect(map.shore('haiwan', (bridge.c0 + bridge.c1) / 2).R).toMatchObject([
    expect.closeTo(-9.4, 0),
    expect.any(Number),
    'sea',
    '海',
  ])
  expect(map.shore('lc-r4c1-lc-r4c2', 100)).toEqual({ L: null, R: null })
  expect(map.waterAt(-150, 7075)?.name).toBe('云湖')
})

test('a station on a hillside stands on level road', () => {
  const heights = [-60, 0, 60].map(metres => map.edgeHeight('S201', 3800 + metres))
  // The set compares exactly, so the 120 m must be level to the last digit. The height above 20
  // shows that this isn't simply flat lowland.
  expect(new Set(heights).size).toBe(1)
  expect(heights[0]).toBeGreaterThan(20)
})

// A plain object inherits the first two names, so a bare lookup by id would find something there.
// The queries are also called detached from the map and can't rely on `this`.
test.each(['constructor', '__proto__', ''])('"%s" names nothing', id => {
  const single = [map.node, map.edge, map.hub, map.place, map.depot, map.start]
  const lists = [map.cityNodes, map.stationsOn, map.placesIn, map.depotsOn, map.crossingsOn, map.waterCrossings]
  for (const query of single) expect(query(id)).toBeNull()
  for (const query of lists) expect(query(id)).toEqual([])
  expect([map.hop(id, 0), map.against(id, 0), map.edgeHeight(id, 5)]).toEqual([null, false, 0])
})

test.each([
  [{ renames: { 'r5c2-r5c3': '无名路' } }, 'linchuan 没有 r5c2-r5c3 这段街，改不了名'],
  [{ oneway: { 'r5c2-r5c3': 1 as const } }, 'linchuan 没有 r5c2-r5c3 这段街，或者去掉的街又标了单行'],
  [{ open: [] }, 'linchuan 城边剩下的腿是奇数条'],
  [{ open: [['S', 11] as const] }, '找不到城边的腿 linchuanS11'],
])('a city with %j stops the build', (change, reason) => {
  // The spread replaces a whole field of the city, not single entries in it. An empty `open` thus
  // leaves an odd run of free legs, which `closeRing` can't pair.
  const CITIES = { ...CONTENT.CITIES, linchuan: { ...CONTENT.CITIES.linchuan, ...change } }
  expect(() => buildNetwork({ ...CONTENT, CITIES })).toThrow(`真地图：${reason}`)
})

/*
 * Carves cuttings, bridges and tunnels into roads and checks their measures, heights, obstacles
 * and cleared scenery. Most tests use a bare level road, so the expected numbers can be worked out
 * by hand with segments of 5 m. One test compares whole generated worlds with and without
 * structures, and the last one follows the cars on a surface road.
 */
import { expect, test } from 'vitest'
import { World } from '../world'

/** A straight, level city road without anything on it. */
function plainRoad(tunnelVersion: number, segments = 400): World {
  const w = new World(3, 1, tunnelVersion)
  w.ow = 7
  while (w.last() < segments) w.add(0, 0, 0)
  // Starts without obstacles, so later counts hold only what a structure adds.
  w.obst = []
  return w
}

const heights = (w: World): number[] => w.segs.flatMap(s => [s.y1, s.y2])

test('a cutting needs room for two ramps and its cover', () => {
  const w = plainRoad(3)
  // The copy is deep because carving may alter segments in place; of the roadside objects only the
  // number is compared.
  const before = structuredClone(w.segs.map(({ sp, ...s }) => [s, sp.length]))
  expect(w.markCutting(100, 155)).toBeNull()
  expect(w.segs.map(({ sp, ...s }) => [s, sp.length])).toEqual(before)
  expect(w.obst).toEqual([])

  const cutting = w.markCutting(100, 158)!
  // The ramps take 115 m each and the cover 60 m: 290 m, or 58 segments. The 55 tried above are
  // three too few.
  expect(cutting).toMatchObject({ approachFrom: 500, from: 615, to: 675, approachTo: 790, bottomY: -4.75 })
  expect(Math.min(...heights(w))).toBe(-4.75)
  expect(cutting.surfaceRoad).toMatchObject({ z: 645, frame: { y: 0.2 } })
  expect(w.tunnelSectionAt(520)).toBe(cutting)
  expect(w.tunnelAt(520)).toBeNull()
  expect(w.tunnelAt(650, 9.9)).toBe(cutting)
  expect(w.tunnelAt(650, 10)).toBeNull()
  expect([615, 625, 640, 675].map(z => w.tunnelCover(z))).toEqual([0, 0.5, 1, 0])
  expect(w.obst).toHaveLength(2 * 58)
})

test('a bridge between level banks rises over its middle', () => {
  const w = plainRoad(1)
  // The bridge is 150 m long, so it rises 150 * 0.012 = 1.8 m. Of its 30 segments 24 are ramps, 12
  // on each side, which puts the level part between 560 and 590.
  expect(w.markBridge(100, 130)).toMatchObject({ rise: expect.closeTo(1.8), upEnd: 560, downStart: 590 })
  // Every second segment gets a pair of rails, and the left one stands `ow` = 7 m further out.
  expect(w.obst).toHaveLength(2 * 15)
  expect(w.obst.slice(0, 2).map(o => o.x)).toEqual([9.87, expect.closeTo(-16.87)])
})

test('signs stay beside a structure, everything else makes room', () => {
  const w = plainRoad(2)
  w.at({ t: 'sign', z: 700, u: 6 })
  w.at({ t: 'tree', z: 700, u: 7, k: 0 })
  // The tunnel ends at 800, so this tree is 9 m past it and stays.
  w.at({ t: 'tree', z: 809, u: 7, k: 0 })
  w.markTunnel(100, 160)
  const kinds = w.segs.slice(100).flatMap(s => s.sp.filter(o => o.t !== 'lamp'))
  expect(kinds.map(o => [o.t, 'z' in o && o.z])).toEqual([
    ['sign', 700],
    ['tree', 809],
  ])
  expect(w.surfaceRoads(0, 2000)).toEqual([])
})

test('the search goes on behind a stretch that is too steep', () => {
  const w = plainRoad(4, 100)
  // A ridge with a kink that no ramp can take over, then level road.
  for (let i = 0; i < 60; i++) w.add(0, w.lastY + (i < 30 ? 0.4 : -0.4), 0)
  w.add(1, 0, 0)
  while (w.last() < 400) w.add(0, 0, 0)
  const bridge = w.bridgeRun(101, 300, 30, 44)!
  // The search starts at 101, and 60 segments of ridge and the one added with a 1 lie before 162.
  expect(bridge.from).toBe(162 * 5)
})

test('structures are gentle wherever they stand, and leave streams and streets alone', () => {
  const grades: number[] = []
  const steps: number[] = []
  for (let seed = 0; seed < 12; seed++) {
    const w = new World(seed, 1, 3)
    const plain = new World(seed)
    for (const world of [w, plain]) world.ensure(1200)
    // Equal stream states show that structures leave the scenery's draws as they were.
    expect(w.r.a).toBe(plain.r.a)
    expect(w.segs.map(s => [s.X, s.Z, s.lim, s.ow])).toEqual(plain.segs.map(s => [s.X, s.Z, s.lim, s.ow]))
    // Carried over from segments outside structures too, so the step onto a structure is also
    // measured.
    let before = 0
    for (const s of w.segs) {
      const grade = (s.y2 - s.y1) / 5
      if (s.tunnelApproach || s.bridge) {
        grades.push(Math.abs(grade))
        steps.push(Math.abs(grade - before))
      }
      before = grade
    }
  }
  // Without this, empty lists would pass: the maximum of nothing is -Infinity.
  expect(grades.length).toBeGreaterThan(200)
  expect(Math.max(...grades)).toBeLessThanOrEqual(0.08)
  expect(Math.max(...steps)).toBeLessThanOrEqual(0.0250001)
})

test('cars on a surface road depend on the time alone and come round again', () => {
  const w = plainRoad(3)
  w.markCutting(100, 160)
  const start = w.surfaceTraffic(0, 0, 2000)
  expect(start).toHaveLength(8)
  const [car] = start as [(typeof start)[0]]
  // After the time a car needs for 240 m it is back where it was.
  const again = w.surfaceTraffic(240 / car.v, 0, 2000)
  expect(again[0]).toMatchObject({ u: expect.closeTo(car.u), x: expect.closeTo(car.x), z: expect.closeTo(car.z) })
  expect(w.surfaceTraffic(Number.NaN, 0, 2000)).toEqual([])
})

/*
 * Lays roads from fixed seeds and checks where energy stations end up, both at the kerb and with
 * forecourts. Spacing and clear ground are measured on finished roads. The later tests change a
 * world after laying it, by copying, cutting or docking a warehouse, and then look for leftovers
 * in its segments.
 */
import { expect, test } from 'vitest'
import { C } from '../constants'
import { World } from '../world'
import type { EnergyStation } from './station'
import { supplies } from './station'

const FORECOURTS = 2
/** m of road for each seed */
const LENGTH = 20_000

function world(seed: number, layoutVersion?: number): World {
  const w = new World(seed, 1, 4, 1, 1, layoutVersion)
  w.ensure(LENGTH / C.SEG)
  return w
}

/** The longest way between two stations of the road that supply something. */
function longestGap(w: World, supply: 'fuel' | 'charge'): number {
  const places = w.energyStations(0, LENGTH).filter(st => supplies(st, supply))
  // Both road ends count as stations, so stations at 3000 and 7000 give gaps of 3000, 4000 and
  // 13000; with none, the gap is all 20000.
  const ends = [0, ...places.map(st => st.z), LENGTH]
  return Math.max(...ends.slice(1).map((z, i) => z - ends[i]))
}

const seeds = Array.from({ length: 10 }, (_, i) => i * 7919 + 1)

test.each(seeds)('fuel and charge are never much more than 4 km away (seed %i)', seed => {
  for (const layoutVersion of [undefined, FORECOURTS]) {
    const w = world(seed, layoutVersion)
    // A station up to 4500 m away can make a fallback needless, so the limit must exceed that.
    expect(longestGap(w, 'fuel')).toBeLessThan(5000)
    expect(longestGap(w, 'charge')).toBeLessThan(5000)
  }
})

test.each(seeds)('forecourts lie apart on plain road, and cars can leave them (seed %i)', seed => {
  const w = world(seed, FORECOURTS)
  // At the end of the road a station still waits for its place.
  const stations = w.energyStations(0, LENGTH - 500)
  // Without enough stations the loop below would prove little.
  expect(stations.length).toBeGreaterThan(10)
  let before = 0
  for (const st of stations) {
    // Throwing also narrows the type, which makes `bounds` available below.
    if (st.layoutVersion !== 2) throw new Error(`${st.id} has no forecourt`)
    expect(st.z - before).toBeGreaterThanOrEqual(110)
    before = st.z
    for (let z = st.bounds.z0; z < st.bounds.z1; z += C.SEG) {
      const s = w.segAt(z)!
      expect([s.kind, s.hw, s.bridge, s.tunnelApproach, s.energyCityStation]).toEqual([
        0,
        undefined,
        undefined,
        undefined,
        st,
      ])
    }
    // The stretch matches what `energyCityFits` keeps clear: 38 m before the centre and 90 m after
    // it for merging.
    const inTheWay = w.obst.filter(o => o.x > 0 && o.z < st.z + 90 && o.z + o.len > st.z - 38)
    expect(inTheWay).toEqual([])
    // The exit of a junction would draw its houses over the forecourt.
    const exits = w.inters.filter(it => it.zEnd < st.bounds.z1 && it.zEnd + C.STUB * C.SEG > st.bounds.z0)
    expect(exits.map(it => it.zEnd)).toEqual([])
  }
})

test('stations change neither the road nor its other scenery', () => {
  const plain = new World(5, 1, 4)
  const served = new World(5, 1, 4, 1, 1)
  for (const w of [plain, served]) w.ensure(2000)
  const shape = (w: World): unknown => w.segs.map(s => [s.curve, s.y2, s.lim, s.X, s.mh])
  // Only the left side is compared, since a fallback station clears trees on the right.
  const trees = (w: World): unknown => w.segs.map(s => s.sp.filter(o => o.t === 'tree' && o.u < 0))
  expect(shape(served)).toEqual(shape(plain))
  expect(trees(served)).toEqual(trees(plain))
  expect(served.energyStations(0, 10_000).length).toBeGreaterThan(2)
  expect(plain.energyStations(0, 10_000)).toEqual([])
})

test('a copy of the world lays forecourts without touching the records it shares', () => {
  const source = world(3)
  // Taken as text, because a change made in place to a shared segment would alter both sides of an
  // object comparison.
  const before = JSON.stringify(source.segs)
  const copy = source.shadow(false)
  copy.taxiStationLayoutVersion = 2
  copy.energyCityLayouts(0, copy.last())
  expect(copy.segs.some(s => s.energyCityStation)).toBe(true)
  expect(JSON.stringify(source.segs)).toBe(before)
})

/** What is left of a station on the road. */
const remains = (w: World, { id }: EnergyStation): unknown[] =>
  w.segs.filter(s => s.energyCityStation?.id === id || s.sp.some(o => 'energyCity' in o && o.energyCity === id))

test('a cut takes the forecourt that reaches beyond it, and no other', () => {
  const w = world(11, FORECOURTS)
  const [kept, cut] = w.energyStations(3000, LENGTH) as [EnergyStation, EnergyStation]
  // The cut runs through the station's middle, so its forecourt reaches beyond; the one before
  // lies at least 110 m back and ends short of it.
  w.cutAfter(Math.floor(cut.z / C.SEG))
  expect(remains(w, cut)).toEqual([])
  expect(remains(w, kept)).not.toEqual([])
  expect(w.energyStations(3000, LENGTH)).toEqual([kept])
})

test.each([undefined, FORECOURTS])('a warehouse sends stations elsewhere (layout %s)', layoutVersion => {
  for (const seed of seeds.slice(0, 4)) {
    // Without forecourts a warehouse removes only fallback stations, so the others may stay.
    const isMovable = (w: World, st: EnergyStation): boolean =>
      layoutVersion === 2 || !!w.energySign(st)?.energyFallback
    const plan = world(seed, layoutVersion)
    const st = plan.energyStations(4000, LENGTH - 5000).find(found => isMovable(plan, found))
    if (!st) continue
    const w = new World(seed, 1, 4, 1, 1, layoutVersion)
    // The road stops soon after the station, so docking happens before the rest is laid.
    w.ensure(st.z / C.SEG + 100)
    w.energyStationDock(st.z)
    expect(remains(w, st)).toEqual([])
    w.ensure(LENGTH / C.SEG)
    // Docked segments reach 90 m and a kerbside station needs 20 m more, so nothing new fits
    // within 109 m.
    expect(w.energyStations(st.z - 109, st.z + 109).filter(found => isMovable(w, found))).toEqual([])
    expect(longestGap(w, 'fuel')).toBeLessThan(5000)
    expect(longestGap(w, 'charge')).toBeLessThan(5000)
  }
})

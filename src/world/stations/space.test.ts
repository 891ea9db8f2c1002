/*
 * Checks where cars and long bodies may be at one combo station, found once and shared by all
 * tests here. Sample points are offsets from its own bounds and layout lines, so they follow the
 * station wherever it stands. Cars are tested against the exact areas, long bodies against the
 * widening right limit.
 */
import { expect, test } from 'vitest'
import { C } from '../constants'
import { World } from '../world'
import { energyBayApproach, energyStationAreaNearest, stationAreaOutside } from './space'
import type { DriveInStation } from './station'

const w = new World(4, 1, 4, 1, 1, 2)
w.ensure(2000)
/**
 * If the range holds no such station, the destructuring below throws before a test runs.
 */
const st = w.energyStations(0, 9000).find(found => found.kind === 'combo') as DriveInStation
const { z0, z1 } = st.bounds
const { nose, islandZ0, islandZ1, islandEnd } = st.layout

test.each([
  ['the way in', (z0 + nose) / 2, 6, true],
  ['the apron beside the inner bay', st.z, 12, true],
  ['the way out', (islandEnd + z1) / 2, 6, true],
  ['the kerb where the way in ends', z0 + 4.5, 9.75, true],
  ['the island', st.z, 7, false],
  ['the corner before the slanted kerb', z0 + 1, 12, false],
  ['the corner behind it', z1 - 1, 12, false],
  ['the shop', st.z, 26, false],
  ['the lane', st.z, 5.2, false],
  ['the sidewalk before the station', z0 - 1, 6, false],
])('a car on %s', (_, z, u, inside) => {
  expect(w.energyCityStationAt(z, u)).toBe(inside ? st : null)
  const outside = w.energyStationPointOutside(z, u, 0)
  // The lane at 5.2 belongs to no station, yet it is road, so the distance there is 0 as well.
  if (inside || u < C.HALF) expect(outside).toBeCloseTo(0)
  else expect(outside).toBeGreaterThan(0.1)
})

test('a margin adds room on every side, also past the last segment', () => {
  const z = (islandZ0 + islandZ1) / 2
  expect(stationAreaOutside(st.apron, z, 24.7, 0)).toBeCloseTo(0.2)
  expect(stationAreaOutside(st.apron, z, 24.7, 0.3)).toBeLessThanOrEqual(0)
  // The kerb is 5.25 from the middle, so this is 2.75 m; 6 m past the end the road is nearer than
  // the station.
  const beside = 8 - C.HALF
  expect(w.energyStationPointOutside(z1 + 0.2, 8, 0)).toBeLessThan(beside - 0.2)
  expect(w.energyStationPointOutside(z1 + 6, 8, 0)).toBe(beside)
})

test('a point outside an area finds back into it', () => {
  for (const [dz, u] of [
    [1, 20],
    [-3, 5],
    [74, 24],
  ] as const) {
    const move = energyStationAreaNearest(st.apron, z0 + dz, u, 0)
    expect(stationAreaOutside(st.apron, z0 + dz + move.z, u + move.u, 0)).toBeLessThan(0.1)
  }
  expect(energyStationAreaNearest(st.apron, st.z, 12, 0)).toEqual({ z: 0, u: 0 })
})

test('for a long body the road widens and narrows slowly around a station', () => {
  // The limit rises by 1 per metre from z0 - 10, so z0 gives 15.25. It falls by 0.35 until z1 +
  // 25, so z1 gives 5.25 + 8.75 = 14.
  const limits = [z0 - 10, z0, z0 + 9.25, z1 - 30, z1, z1 + 25].map(z => w.energyBodyRightLimit(z))
  expect(limits).toEqual([5.25, 15.25, 24.5, 24.5, 14, 5.25].map(u => expect.closeTo(u)))
  expect(w.energyBodyStationAt(st.z, 7)).toBe(st)
  expect(w.energyBodyStationAt(z0 - 5, 6)).toEqual({ mouth: true })
  expect(w.energyBodyStationAt(z0 - 5, 11)).toBeNull()
  expect(w.energyBodyStationAt(st.z, 5)).toBeNull()
})

test('the way into a bay leaves the lane where the station begins', () => {
  const [inner, outer] = st.bays.map(bay => energyBayApproach(st, bay)!)
  expect(inner).toEqual({ start: st.entrances[0].road, end: st.z - 3, u: expect.closeTo(13.2), stop: st.z })
  expect(outer).toEqual({ start: z0 + 1, end: st.z - 3, u: expect.closeTo(19.8), stop: st.z })
  expect(energyBayApproach(st, null)).toBeNull()
})

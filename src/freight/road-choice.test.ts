/*
 * Checks the roads offered between two cities, the tolls a vehicle pays, the mask of road kinds
 * and the raising of a save's version. Expected rows are literal numbers, so a change to the road
 * data or to toll rates shows up here. The map's version is imported instead, and has to agree
 * with the one that the routes carry.
 */
import { expect, test } from 'vitest'
import { renamed } from '../atlas/former-names'
import { MAP_VERSION } from '../atlas/map-routes'
import { raiseSaveVersion, roadMask, routesFor } from './road-choice'
import { tollFor, tollRoute } from './tolls'

// 850 seconds read "13–15": 14.2 minutes are rounded down less one, and rounded up. 'constructor',
// a name that plain objects inherit, must find no link.
test.each([
  ['haizhou', 'jiangcheng', true, [['highway', 70.9, 850, '13–15', 303081, 260]]],
  [
    'haizhou',
    'jiangcheng',
    false,
    [
      ['highway', 24, 440, '6–8', 303081, 260],
      ['provincial', 24, 520, '7–9', 303101, 0],
    ],
  ],
  ['yunling', 'jiangcheng', false, [['provincial', 20, 496, '7–9', 603101, 0]]],
  ['linchuan', 'linchuan', true, []],
  ['linchuan', 'yunling', false, []],
  ['linchuan', 'constructor', false, []],
])('roads from %s to %s, on the map: %s', (origin, destination, onMap, expected) => {
  const found = routesFor(origin, destination, onMap)
  expect(found.map(it => [it.id, it.km, it.dueSeconds, it.minutes, it.seed, it.tollMinor])).toEqual(expected)
  for (const route of found) expect(route.map).toEqual(onMap ? { version: MAP_VERSION } : undefined)
})

// Nothing stays nothing, yet 5 becomes 10 for a car. An unknown vehicle pays the base.
test.each([
  [200, 'car', 90],
  [260, 'freight_box', 310],
  [0, 'freight_heavy', 0],
  [5, 'car', 10],
  [200, 'constructor', 200],
])('a base toll of %i costs a %s %i', (base, vehicle, toll) => {
  expect(tollFor(base, vehicle)).toBe(toll)
})

test('a route of several legs pays their sum, and the offer keeps its base', () => {
  const legs = [140, 200, 260, 0].map(tollMinor => ({ id: tollMinor ? 'highway' : 'provincial', tollMinor }))
  const route = { id: 'highway', tollMinor: 600, legs }
  expect(tollRoute(route, 'freight_box').tollMinor).toBe(720)
  // The conversion must not write into the legs it was given.
  expect(legs[0].tollMinor).toBe(140)
  expect(roadMask({ route })).toBe(3)
})

// A city counts as a whole value at any depth, but not as a key or inside a longer text. Version 9
// is not lowered to 6.
test.each([
  [3, { lastReceipt: { legs: [{ origin: 'nanwan' }] } }, 6],
  [9, { city: 'yunhu' }, 9],
  [3, { nanwan: 'from nanwan' }, 3],
])('a save of version %i with %j is written as %i', (v, freight, written) => {
  const save = { v, career: { freight }, shift: null }
  raiseSaveVersion(save)
  expect(save.v).toBe(written)
})

test('only names that changed are translated', () => {
  expect(Object.keys(renamed)).toHaveLength(11)
  expect(renamed).toHaveProperty('清河城际收费站', '秋水城际收费站')
})

/*
 * Checks on a straight road where a stop settles and when a car counts as standing at it. `drive`
 * lays the road, lets a test put its obstacles there and hands back a sim to ask. The expected
 * metres come from the distances in spots.ts, so a change to those shows up here.
 */
import { expect, test } from 'vitest'
import { EmptyRoadSim, StraightWorld, testOptions } from '../../sim/test-drive.fixture'
import { C } from '../../world/constants'
import { intersection } from '../../world/junction'
import type { Obstacle } from '../../world/segments'
import type { Cutting } from '../../world/structures/records'
import type { World } from '../../world/world'

const obstacle = (kind: Obstacle['kind'], z: number, len: number): Obstacle => ({
  kind,
  z,
  x: C.LANE,
  v: 0,
  len,
  w: 1.8,
  parked: true,
})

function drive(prepare: (w: World) => void, freight = false) {
  const world = new StraightWorld(1, 1, 4)
  // The road has to be laid before `prepare` runs, because bridges and cuttings are written into
  // segments that exist already.
  world.ensure(300)
  prepare(world)
  const sim = new EmptyRoadSim(testOptions(1, { world }))
  if (freight) sim.shift.freight = {}
  return sim
}

const junction = (w: World) => w.inters.push(intersection({ id: 1, zStop: 400, off: 0 }))
const works = (w: World) => w.obst.push(obstacle('work', 500, 40))
const parked = (z: number) => (w: World) => w.obst.push(obstacle('car', z, 4.5))
const bridge = (w: World) => {
  for (const s of w.segs) if (s.z >= 400 && s.z < 500) s.bridge = { from: 400, to: 500 } as typeof s.bridge
}
const cutting = (w: World) => {
  // The tunnel ends at 470 but its walls at 500, so the expected 560 is 500 + 60; 530 would mean
  // that the approach was overlooked.
  const tunnel = { from: 430, to: 470, approachFrom: 400, approachTo: 500 } as Cutting
  for (const s of w.segs) if (s.z >= 400 && s.z < 500) s.tunnelApproach = tunnel
}

// The junction ends at 430: a pickup keeps 60 m from it (490), a destination 116 m (546).
// Roadworks give 500 + 40 + 25 = 565, the parked car 270 + 4.5 + 60 = 334.5.
test.each<[string, (w: World) => unknown, z: number, pickup: number, dest: number]>([
  ['nothing', () => {}, 300, 300, 300],
  ['a junction ahead', junction, 380, 490, 546],
  ['a junction just behind', junction, 470, 490, 546],
  ['a junction far enough behind', junction, 550, 550, 550],
  ['roadworks ahead', works, 485, 565, 565],
  ['a parked car that is seen', parked(270), 300, 334.5, 334.5],
  ['a bridge', bridge, 350, 560, 560],
  ['the open part of a cutting', cutting, 350, 560, 560],
])('with %s people stand and leave where a car can stop', (_, prepare, z, pickup, dest) => {
  const sim = drive(prepare)
  expect(sim.spotZ(z)).toBe(pickup)
  expect(sim.fixZ(z)).toBe(pickup)
  expect(sim.fixZ(z, 30, sim.world, true)).toBe(dest)
})

test('freight has no building to keep clear of the junction', () => {
  expect(drive(junction, true).fixZ(470, 30, undefined, true)).toBe(490)
})

test('parked cars that nobody has seen make room, but for a copy of the road only in the copy', () => {
  const sim = drive(w => {
    for (const z of [560, 600, 650]) parked(z)(w)
    w.obst.push(obstacle('bridgeRail', 600, 10))
  })
  const shadow = sim.world.shadow(true)
  expect(sim.spotZ(600)).toBe(600)
  // From 30 the driver sees as far as 350, so the cars from 560 on don't push the spot away.
  expect(sim.fixZ(600, 30, shadow)).toBe(600)
  const left = (w: World) => w.obst.map(o => [o.kind, o.z])
  expect(left(sim.world)).toHaveLength(4)
  expect(sim.fixZ(600)).toBe(600)
  // The cars at 560 and 600 are within 45 m of the spot and go; the one at 650 is 50 m away, and a
  // rail stays at any distance.
  expect(left(sim.world)).toEqual([
    ['car', 650],
    ['bridgeRail', 600],
  ])
  expect(left(shadow)).toEqual(left(sim.world))
})

// `perfect` looks only at the distance, |ahead - 1| <= 2.5, so it holds even at x = 0, where
// `arrived` fails for want of the kerb.
test.each([
  [2, 3.5, true, true],
  [-3, 3.5, true, false],
  [-9, 3.5, false, false],
  [2, 0, false, true],
])('a car %i m before the spot and %f m beside the middle', (ahead, x, arrived, perfect) => {
  const sim = drive(() => {})
  Object.assign(sim.p, { z: 200 - ahead, x })
  expect([sim.arrived(200), sim.perfect(200)]).toEqual([arrived, perfect])
})

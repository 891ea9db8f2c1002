/*
 * Drives a simulated car over laid pieces of the city map and watches the traffic around it: wrong
 * ways, overlaps, cars that appear beside the player or come back across his road. The tests step
 * the sim, gather faults as text and expect none at the end. Most also check the turns taken, the
 * distance covered or the number of cars seen, so that a drive on which nothing happened cannot
 * pass. The tours by junction share tourOf, which steers by a string of ways; the others lay their
 * road and place the cars themselves.
 */
import { expect, test } from 'vitest'
import { network } from '../../map/network/build'
import { roadAlong, roadFrom } from '../../map/road/drives.fixture'
import { runAlong } from '../../map/road/traversal'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import { ifLocal } from '../../world/junction-shape'
import { distance, overlapDepth } from '../contact/boxes'
import { coast, dayShift, drive, testOptions, trafficCar } from '../test-drive.fixture'
import { comeOrGo, overlaps, TourSim, vehicles } from '../traffic/city-tour.fixture'

/** Takes the given ways, in the rush hour. */
function tourOf(node: string, leg: number, ways: string) {
  const told: string[] = []
  // Its methods use `turned`, which is declared further down but before the sim is built, so it
  // exists even if a constructor asks for a wish.
  class MapTour extends TourSim {
    override wishAt(it: Intersection): Direction {
      // The index is the number of taken junctions that lie before this one, not the length of
      // `turned`, so a junction gets the same answer after it has been taken. With 'RS' the first
      // gets R; the second, with one behind it, gets S. Beyond the string it is straight on.
      return (ways[turned.filter(other => other.zStop < it.zStop).length] ?? 'S') as Direction
    }
    override afterTurn(it: Intersection): void {
      turned.push(it)
    }
  }
  const turned: Intersection[] = []
  // The far end keeps the shift from running out during the drive.
  const shift = dayShift({ clock: 8 * 60, end: 1e6 })
  const world = roadFrom({ node, leg, s: 40 }, { incidentDay: 2 })
  const sim = new MapTour(
    testOptions(3, { world, shift, emit: (type, ...[text]) => void (type === 'toast' && told.push(`${text}`)) }),
  )
  return { sim, told, turned }
}

test.each([
  ['one-way streets', 'lc-r3c1', 1, 'SSS'],
  ['past a one-way cross street', 'lc-r2c2', 2, 'SS'],
  ['a T-junction from its stem, and one along its head', 'lc-r5c1', 1, 'RS'],
  ['along a closed side', 'lc-r4c2', 2, 'SS'],
  ['a scenic road', 'nw-r2c3', 1, 'R'],
])('traffic keeps to the ways that there are: %s', (_, node, leg, ways) => {
  const { sim, told, turned } = tourOf(node, leg, ways)
  const faults = new Set<string>()
  // The number of letters is also the number of junctions to pass. The cap on steps ends a drive
  // that got stuck, and the check of the turns then fails instead of the loop hanging.
  for (let step = 0; step < 30_000 && turned.length < ways.length; step++) {
    sim.tourStep()
    if (step % 15) continue
    for (const car of sim.onc.filter(({ it }) => !it)) {
      // The middle of the car decides which segment it is on, so one that straddles a border is
      // judged once.
      const under = sim.world.segAt(car.z + car.len / 2)
      if (under && !under.inter && (under.one || !under.ow || under.noOnc || under.dead))
        faults.add(`oncoming on ${under.mapAt?.edge}`)
    }
    for (const it of sim.world.inters) {
      // `noX` bars both directions, `xd` only the one against it: with xd 1, a car of dir -1 is a
      // fault and one of dir 1 is not.
      const isBarred = (way: number) => it.noX || it.xd === -way
      if (it.cross.some(car => isBarred(car.dir))) faults.add(`crossing ${it.mapNode}`)
    }
    if (sim.cars.some(car => sim.world.segAt(car.z)?.dead)) faults.add('beyond a T-junction')
    for (const [a, b] of overlaps(vehicles(sim))) faults.add(`${a.kind} in ${b.kind}`)
  }
  expect([...faults]).toEqual([])
  expect(turned.map(it => it.dir).join('')).toBe(ways)
  // No toast may tell of a crash (撞) or of driving against the traffic (逆行): the player's own way
  // has to be legal too.
  expect(told.filter(text => /撞|逆行/.test(text))).toEqual([])
})

test('those on the street that the player turns off drive on until he has looked away', () => {
  const { sim, turned } = tourOf('lc-r7c1', 1, 'SL')
  const faults: string[] = []
  // Before that some leave by the beginning of the road, and the picture lets them drive on.
  while (sim.p.z < 150) sim.tourStep()
  for (let step = 0; step < 30_000 && turned.length < 2; step++) faults.push(...comeOrGo(sim, () => sim.tourStep()))
  // Faults of side-street traffic and of people on foot are left out here; the test is about the
  // cars on the street itself.
  const ofSideStreets = /^(crossing|path)/
  expect(turned.map(it => it.dir).join('')).toBe('SL')
  expect(faults.filter(fault => !ofSideStreets.test(fault))).toEqual([])
})

test('those on a ring road that the player turns off do not come back across his new street', () => {
  const { sim, turned } = tourOf('lc-r2c2', 0, 'R')
  while (!turned.length) sim.tourStep()
  // A copy, taken at the moment of the turn. Ghosts are compared by identity, so those that join
  // later do not count.
  const ring = new Set(sim.ghosts)
  expect(ring.size).toBeGreaterThan(3)
  const near: string[] = []
  for (let step = 0; step < 45 * 60; step++) {
    sim.tourStep()
    // Just after the turn the ring is still close by, so steps 0 to 900 of the 2700 are exempt.
    for (const ghost of sim.ghosts)
      if (ring.has(ghost) && step > 900 && distance(ghost, sim.playerPose()) < 200)
        near.push(`${ghost.type} at ${sim.t}`)
  }
  expect(near).toEqual([])
})

test('whoever enters a one-way street from its end is fined, once', () => {
  const { sim, told, turned } = tourOf('lc-r3c5', 3, 'SS')
  for (let step = 0; step < 30_000 && turned.length < 2; step++) sim.tourStep()
  // Comparing the whole list, not just looking for the text, is what proves that the fine comes
  // once.
  expect(told.filter(text => text.startsWith('逆行'))).toEqual(['逆行！和平街是单行道，罚款 ¥30'])
})

test('on the way to the airport nobody comes back in the lane of those who drive out, or appears beside them', () => {
  class Airport extends TourSim {
    override goalLane = () => -C.LANE
  }
  const edge = network().edges.find(({ id }) => id === 'lc-airport')!
  const world = roadAlong(runAlong(edge, true))
  const sim = new Airport(testOptions(6, { world, shift: dayShift({ clock: 8 * 60, end: 1e6 }) }))
  // The order matters: empty the lists, move the car, then fill the road, so that the traffic is
  // laid for z 1250.
  Object.assign(sim, { cars: [], onc: [] })
  Object.assign(sim.p, { z: 1250, x: -C.LANE })
  sim.fillRoad()
  const faults = new Set<string>()
  const known = new Set(sim.cars)
  for (let step = 0; step < 4200; step++) {
    sim.tourStep()
    for (const car of sim.cars) {
      const box = sim.roadBox(car)
      // Only the first sight of a car is judged, since it joins `known` below; later it may come
      // as near as it likes.
      if (!known.has(car) && distance(box, sim.playerPose()) < 100) faults.add('appears')
      if (overlapDepth(box, sim.playerBox())) faults.add('head-on')
      known.add(car)
    }
  }
  expect([...faults]).toEqual([])
  // At least 550 m from the start at 1250, so standing still does not pass.
  expect(sim.p.z).toBeGreaterThan(1800)
})

test('where a lane leads into those who drive out, a car looks for a gap in the next before, or waits for one', () => {
  const edge = network().edges.find(({ id }) => id === 'nw-spur')!
  const world = roadAlong(runAlong(edge, true))
  const sim = new TourSim(testOptions(1, { world, shift: dayShift() }))
  sim.density = () => 0
  const end = world.segs.find(({ under }) => under)!.z
  const car = trafficCar({ z: end - 200, x: -C.LANE, v: 12, vd: 12 })
  // Standing cars every 7 m from 250 m before the end to 23 m past it (39 × 7 = 273), which leaves
  // no gap along the car's whole way.
  const queue = Array.from({ length: 40 }, (_, i) => trafficCar({ z: end - 250 + 7 * i, x: 0, vd: 0 }))
  sim.cars = [car, ...queue]
  sim.onc = []
  sim.p.z = end - 350
  drive(sim, 30, coast)
  expect(car.v).toBeCloseTo(0)
  expect(car.x).toBe(-C.LANE)
  expect(car.z + car.len).toBeLessThan(end)
  // With the queue gone the same car must now change over and drive on, which shows that it was
  // waiting and not stuck for good.
  sim.cars = [car]
  drive(sim, 15, coast)
  expect(car.z).toBeGreaterThan(end)
  expect(car.x).toBe(0)
})

test.each([
  ['on its ramp', 'hz-r1c2', 0, 'hz-t1-hj'],
  ['on the motorway that it joins', 'jc-r3c4', 1, 'lx-w-j2n'],
])('nobody comes back across the lanes of who passes a loop, %s', (_, node, leg, hub) => {
  const world = roadFrom({ node, leg, s: 40 })
  // Passes one undecided fork after another until the wanted one is next, and lays more road
  // whenever none is left. The wanted fork itself stays undecided, which the loop below relies on.
  for (let fork = world.gores[0]; fork?.hub !== hub; fork = world.gores.find(({ dir }) => !dir)!) {
    if (fork) world.goreMiss(fork)
    else world.block()
  }
  const fork = world.gores.find(gore => gore.hub === hub)!
  const sim = new TourSim(testOptions(2, { world, shift: dayShift({ clock: 8 * 60, end: 1e6 }) }))
  Object.assign(sim, { cars: [], onc: [] })
  sim.p.z = fork.z - 800
  sim.setOutHere()
  sim.fillRoad()
  const faults = new Set<string>()
  let met = 0
  while (!fork.dir) {
    for (const fault of comeOrGo(sim, () => sim.tourStep())) faults.add(fault)
    for (const car of sim.cars) {
      const box = sim.roadBox(car)
      const { x, y } = ifLocal(fork.GF, box.x, box.z)
      // In the fork's own frame, keeps the cars on or close to the road that leads up to it. One
      // found here whose own z is past the fork has come round the loop and back over these lanes.
      if (Math.abs(x) > C.HALF + 2 || y > 0) continue
      met++
      if (car.z > fork.z) faults.add(`${car.type} crosses`)
    }
  }
  expect([...faults]).toEqual([])
  // `met` counts sightings, one per car and step, and shows that there was traffic to judge.
  expect(met).toBeGreaterThan(1000)
})

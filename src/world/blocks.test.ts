/*
 * Checks the rules that city blocks keep on generated road: streets that can be driven, cross
 * traffic that fits the two-way roads, lanes that can be passed and a mix of districts. The first
 * test compares a full world with its shadow; the others share the worlds built once on loading
 * and only read them.
 */
import { expect, test } from 'vitest'
import { World } from './world'

/** 8 km of road for each of 40 seeds. */
const worlds = Array.from({ length: 40 }, (_, seed) => {
  const w = new World(seed * 7919, 1, 4, 1, 1, 2)
  w.ensure(1600)
  return w
})

test('a road without scenery has the same streets, junctions, cars and works', () => {
  const full = new World(6, 1, 4)
  const lite = full.shadow(true)
  for (const w of [full, lite]) w.ensure(2500)
  expect(lite.segs.map(({ sp, mh, gL, gR, inter, ...s }) => s)).toEqual(
    full.segs.map(({ sp, mh, gL, gR, inter, ...s }) => s),
  )
  expect(lite.inters).toEqual(full.inters)
  expect(lite.obst).toEqual(full.obst)
  expect(lite.lims).toEqual(full.lims)
  // Equal stream states also reveal a draw that left no trace in the road so far but would change
  // later streets.
  expect(lite.rs.a).toBe(full.rs.a)
})

test('streets bend, climb and end so that a car can follow them', () => {
  for (const w of worlds) {
    let from = 0
    for (const it of w.inters) {
      const street = w.segs.slice(from, it.i0)
      expect(street.length).toBeGreaterThanOrEqual(50)
      const exit = street.slice(0, 40)
      // The first street has no junction behind it, so it may climb and bend earlier.
      if (from) expect(exit.every(s => s.y2 === exit[0].y1)).toBe(true)
      if (from) expect(street.slice(0, 20).every(s => s.curve === 0)).toBe(true)
      expect(street.slice(-12).every(s => s.curve === 0)).toBe(true)
      const halves = [street.filter(s => s.curve > 0), street.filter(s => s.curve < 0)]
      // Right and left bends are summed apart, for those of an S-shaped street would cancel out.
      for (const bend of halves) expect(Math.abs(bend.reduce((sum, s) => sum + s.dth, 0))).toBeLessThan(1.3)
      const height = Math.abs(w.seg(it.i0).y1)
      expect(height).toBeLessThanOrEqual(16)
      expect(it.name).not.toBe(it.road)
      from = it.i0 + 6
    }
  }
})

test('a one-way cross street leads the oncoming cars in or away', () => {
  for (const { owIn, owS, owX, xd } of worlds.flatMap(w => w.inters)) {
    if (owX) expect(xd).toBe(0)
    else if (owIn && !owS) expect(xd).toBe(1)
    else if (!owIn && owS) expect(xd).toBe(-1)
    else expect(Math.abs(xd)).toBe(1)
  }
})

test('what blocks a lane leaves a way past it', () => {
  const obstacles = worlds.flatMap(w => w.obst)
  const cars = obstacles.filter(o => o.kind === 'car')
  const works = obstacles.filter(o => o.kind === 'work')
  const blocks = worlds.flatMap(w => w.inters).length
  expect(cars.length / blocks).toBeGreaterThan(0.14)
  expect(cars.length / blocks).toBeLessThan(0.26)
  expect(works.length).toBeGreaterThan(10)
  for (const w of worlds) {
    for (const work of w.obst.filter(o => o.kind === 'work')) {
      for (const car of w.obst) {
        if (car.kind !== 'car' || car.z > work.z + work.len + 10 || car.z + car.len < work.z - 10) continue
        // Works in the right lane clash with the car (3.8 - 3.5 = 0.3, below 2.5) and are dropped.
        // In the middle the distance of 3.8 would pass as no clash, so they move to the left lane
        // at -3.5.
        expect([work.x, car.x]).toEqual([-3.5, 3.8])
      }
    }
  }
  expect(cars.every(car => car.parkingViolation === 'lane' && !Object.keys(car).includes('parkingViolation'))).toBe(
    true,
  )
})

test('every district turns up, the old town least', () => {
  const count = [0, 0, 0, 0]
  for (const it of worlds.flatMap(w => w.inters)) count[it.dist]++
  expect(Math.min(...count)).toBe(count[0])
  expect(count[0]).toBeGreaterThan(20)
})

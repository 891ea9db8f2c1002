/*
 * Checks the generated street at three levels: the tile rows that `STREET.solve` returns, the
 * objects of ten finished worlds, and single steps on hand-made segments. The ten worlds are
 * shared and only read; a test that changes a segment or the hood makes its own world. Most checks
 * collect offenders and compare the list with an empty one, so a failure shows what broke.
 */
import { expect, test } from 'vitest'
import { rng } from '../../core/random'
import { DISTRICTS, type Hood, S_W } from '../districts'
import type { BoxObject, RoadsideKinds, RoadsideObject } from '../roadside-objects'
import { World } from '../world'
import {
  B_CRANE,
  F_ALLEY,
  F_GAS,
  F_MALLA,
  F_MALLB,
  F_OFFICE,
  F_OLD,
  F_PARK,
  F_RESI,
  F_SHOP,
  F_SITE,
  S_DRIVE,
  S_HEDGE,
  STREET,
} from './tiles'

const worlds = Array.from({ length: 10 }, (_, seed) => {
  const w = new World(seed)
  w.ensure(1500)
  return w
})

/**
 * The set keeps an object that several segments list from being counted twice.
 */
const objectsOf = (w: World): RoadsideObject[] => [...new Set(w.segs.flatMap(s => s.sp))]

function ofKind<T extends RoadsideObject['t']>(objects: RoadsideObject[], t: T): RoadsideKinds[T][] {
  return objects.filter((o): o is RoadsideKinds[T] => o.t === t)
}

test('neighbours along the street suit each other in every district', () => {
  const faults: string[] = []
  for (let seed = 0; seed < 2000; seed++) {
    // The seeds take the four districts in turn, 500 each.
    const { F, B } = DISTRICTS[seed % 4]
    const [walk, front, back] = STREET.solve(10, rng(seed), [S_W, F, B]) as unknown as [number[], number[], number[]]
    front.forEach((f, c) => {
      const next = front[c + 1]
      // The last cell has no neighbour to judge by, so a mall or an alley may begin there.
      const isLast = next === undefined
      const demand = (holds: boolean, what: string): void => void (holds || faults.push(`${what}: ${seed}, ${c}`))
      // Works both ways: a first half needs its second, and a second half may not follow anything
      // else.
      demand(isLast || (f === F_MALLA) === (next === F_MALLB), 'half a mall')
      demand((walk[c] === S_DRIVE) === (f === F_GAS), 'a driveway to nowhere')
      demand(walk[c] !== S_HEDGE || f === F_PARK, 'a hedge without a park')
      demand(back[c] !== B_CRANE || f === F_SITE, 'a crane without a site')
      demand(f !== F_GAS || next !== F_GAS, 'two gas stations')
      demand(f !== F_ALLEY || isLast || [F_OLD, F_SHOP, F_RESI].some(tile => tile === next), 'a lost alley')
      demand(f !== F_OLD || ![F_OFFICE, F_MALLA, F_MALLB].some(tile => tile === next), 'old beside new')
    })
  }
  expect(faults).toEqual([])
})

test('on two-way roads the left side stands behind the oncoming lanes, once', () => {
  for (const w of worlds) {
    for (const it of w.inters.slice(0, -1)) {
      const street = w.segs.slice(it.i0 + 30, it.i0 + 45)
      const left = ofKind(
        street.flatMap(s => s.sp),
        'box',
      ).filter(b => b.side < 0 && b.st !== 'rail')
      // With no box found the minimum is Infinity, and the upper bound below fails, so an empty
      // left side cannot pass.
      const nearest = Math.min(...left.map(b => b.u0))
      expect(nearest).toBeGreaterThanOrEqual(5.25 + it.owS + 2)
      expect(nearest).toBeLessThan(5.25 + it.owS + 10)
    }
  }
})

test('what stands beside the road leaves it free', () => {
  const inTheWay = worlds.flatMap(objectsOf).filter(o => {
    if (o.t === 'tree' || o.t === 'ped' || o.t === 'bstop' || o.t === 'lamp') return Math.abs(o.u) <= 5.25
    // Shop buildings and old houses must stay behind 9.75 m; other boxes may stand closer, from 7
    // m.
    return o.t === 'box' && o.u0 < (o.st === 'shop' || o.st === 'old' ? 9.75 : 7)
  })
  expect(inTheWay).toEqual([])
})

test('people never stand in poles, trunks, shelters or each other', () => {
  const squeezed: unknown[] = []
  let people = 0
  for (const w of worlds) {
    const objects = objectsOf(w)
    const poles = [...ofKind(objects, 'lamp'), ...ofKind(objects, 'bstop'), ...ofKind(objects, 'tree')]
    const sheds = ofKind(objects, 'box').filter(b => b.st === 'kiosk' || b.st === 'shelter')
    const crowd = ofKind(objects, 'ped')
    people += crowd.length
    for (const p of crowd) {
      const touches = (o: { z: number; u: number }, dz: number, du: number): boolean =>
        o !== p && Math.abs(o.z - p.z) < dz && Math.abs(o.u - p.u) < du
      // Depth behind the box's face. Multiplying by the side makes it work on the left too, where
      // `u` is negative.
      const away = (b: BoxObject): number => p.u * b.side - b.u0
      const isInside = (b: BoxObject): boolean => p.z > b.z0 && p.z < b.z1 && away(b) > 0 && away(b) < b.d
      // Just within what `declutter` guarantees: two people are kept 0.25 + 0.25 = 0.5 m apart
      // along the road or 0.64 m across it, so rounding does not count as a touch.
      if (poles.some(o => touches(o, 0.4, 0.45)) || crowd.some(o => touches(o, 0.49, 0.63)) || sheds.some(isInside)) {
        squeezed.push(p)
      }
    }
  }
  // Without a crowd the check below would pass for nothing.
  expect(people).toBeGreaterThan(500)
  expect(squeezed).toEqual([])
})

test('a sign steps out from behind a lamp', () => {
  const w = new World(1)
  const s = w.segAt(100)!
  s.sp = [
    { t: 'lamp', z: 100, u: 5.75, side: 1 },
    { t: 'sign', z: 100, u: 6.15 },
    { t: 'wsign', z: 100, u: -6.15 },
  ]
  // The sign is within 1.3 m of a lamp on its own side and moves by 2.5 m; the one across the road
  // stays.
  w.declutter(20, 1)
  expect(s.sp.map(o => 'z' in o && o.z)).toEqual([100, 102.5, 100])
})

test('a person without any free place goes', () => {
  const w = new World(1)
  const s = w.segAt(100)!
  // With its 0.25 m of clearance the kiosk blocks 94.75 to 107.25. From 101 no step of up to 3 m
  // gets out; from 104.9 the step of 2.4 still touches it, and 3 leads to 107.9.
  const shed = { t: 'box', st: 'kiosk', side: 1, z: 95, z0: 95, z1: 107, u0: 6, d: 3, h0: 0, h: 3, seed: 0, col: 0 }
  s.sp = [shed as RoadsideObject, { t: 'ped', z: 101, u: 7, ci: 0 }, { t: 'ped', z: 104.9, u: 7, ci: 1 }]
  w.declutter(20, 1)
  expect(s.sp.slice(1)).toEqual([{ t: 'ped', z: expect.closeTo(107.9), u: 7, ci: 1 }])
})

test('a side that no tiles fit gets plain shops, and a street of the map dresses its cells', () => {
  const cells: [number, number, number][] = []
  const hood: Hood = {
    ...DISTRICTS[1],
    S: [0, 0, 0, 0, 0, 0, 0],
    dress: (_, { F, side, made }) => void cells.push([F, side, made.length]),
  }
  const w = new World(1)
  w.hood = hood
  // Cleared so that only the call below counts: one fallback for each side.
  w.stats.fallback = 0
  w.street(0, 30)
  expect(w.stats.fallback).toBe(2)
  expect(cells).toHaveLength(20)
  expect(cells.every(([F, , made]) => F === F_SHOP && made > 3)).toBe(true)
  // Ten cells per side, and the first of the right side comes after all ten of the left.
  expect(cells.map(([, side]) => side).indexOf(1)).toBe(10)
})

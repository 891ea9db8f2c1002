import { describe, expect, test } from 'vitest'
import { overlapDepth } from '../contact/boxes'
import { TICK } from '../test-drive.fixture'
import { aloneAtJunction, tour, vehicles } from '../traffic/city-tour.fixture'
import { geo, pastKerb, sceneryBoxes } from './bands'
import { toIF } from './corners'
import { Blocks } from './lanes'
import { staticObs } from './roadside'
import type { Walkers } from './set'
import { peopleAround } from './street.fixture'
import { newWalker, type Side, type Walker } from './walker'

const FRAME = 2 * TICK

function isInThing({ world, sceneOf }: Walkers, w: Walker): boolean {
  const { it, x, y } = w
  if (it) return sceneryBoxes(world, it, sceneOf(it)).some(b => b.s0 < x && b.s1 > x && b.l0 < y && b.l1 > y)
  if (w.mode !== 'road' || w.door) return false
  return !staticObs(new Blocks(), world, w.seg!, w.side, w.z, 1).laneFree(w.z - 0.1, w.z + 0.1, w.a, 0.1)
}

describe('four minutes through town', () => {
  test.each([1, 2, 19])('on road %i people keep to their ways, and come and go unnoticed', seed => {
    const sim = tour(seed)
    const { set, update } = peopleAround(sim)
    const faults = new Set<string>()
    const did = new Set<string>()
    const lastMoved = new Map<Walker, { t: number; x: number; z: number }>()
    let people = 0
    const frames = 240 / FRAME
    for (let frame = 0; frame < frames; frame++) {
      sim.tourStep()
      sim.tourStep()
      const before = new Map(set.list.map(w => [w, { x: w.wx, z: w.wz }]))
      update(FRAME)
      people += set.out.length
      if (set.list.length > 26) faults.add('too many')
      const cars = frame % 10 ? [] : [sim.playerBox(), ...vehicles(sim).map(({ box }) => box)]
      for (const w of set.list) {
        const doing = w.door ? (w.door.enter ? 'in' : 'out') : (w.act?.k ?? w.mode)
        const fault = (what: string) => faults.add(`${w.id} (${doing}) ${what}`)
        const was = before.get(w)
        before.delete(w)
        did.add(doing)
        if (!was && frame && !w.door && w.d2 < (set.seen(w.wx, w.wz) ? 75 : 20)) fault('pops up')
        if (was && Math.hypot(was.x - w.wx, was.z - w.wz) > 0.3 && w.d2 < 100) fault('jumps')
        if (w.it ? doing !== 'cross' && pastKerb(sim.world, w.it, w.x, w.y) < -0.1 : w.a < 0) fault('is on the road')
        if (frame % 10) continue
        if (isInThing(set, w)) fault('is in a thing')
        if (cars.some(box => overlapDepth(box, { x: w.wx, z: w.wz, th: 0, len: 0.3, w: 0.3 }) > 0)) fault('is in a car')
        const last = lastMoved.get(w)
        if (!last || doing === 'wait' || Math.hypot(last.x - w.wx, last.z - w.wz) > 1) {
          lastMoved.set(w, { t: sim.t, x: w.wx, z: w.wz })
        } else if (sim.t - last.t > 8 && doing !== 'cross') fault('gets nowhere')
      }
      for (const w of before.keys())
        if (w.life > 0 && w.d2 < 90 && set.seen(w.wx, w.wz))
          faults.add(`${w.id} (${w.act?.k ?? w.mode}) vanishes ${Math.round(w.d2)} m away`)
    }
    expect([...faults]).toEqual([])
    expect([...did]).toEqual(expect.arrayContaining(['road', 'line', 'to', 'wait', 'cross', 'out']))
    expect(people / frames).toBeGreaterThan(8)
  })

  test('the drive is the same without them', () => {
    const [alone, watched] = [tour(9), tour(9)]
    const { update } = peopleAround(watched)
    for (let step = 0; step < 60 / TICK; step++) {
      alone.tourStep()
      watched.tourStep()
      update(TICK)
    }
    expect([watched.p, watched.cars, watched.world.last()]).toEqual([alone.p, alone.cars, alone.world.last()])
  })
})

describe('at a red light', () => {
  /** People from these sides wait at the near crosswalk; red begins in a second, and the player stands. */
  function cross(before: number, sides: Side[], red = 8) {
    const { sim, it } = aloneAtJunction({ before, x: 0, phase: 47 })
    it.cycle = 48 + red
    const { set, update } = peopleAround(sim)
    update(0)
    const { near } = geo(sim.world, it)
    const people = sides.map((side, i) => {
      const w = newWalker(100 + i, set.r)
      toIF(w, it, side > 0 ? near.wk[1] + 0.6 : -near.wk[0] - 0.6, 2 + 0.7 * Math.floor(i / 2))
      return Object.assign(w, { side, band: near, act: { k: 'wait', t: 0, react: 0.2, x1: null } })
    })
    set.list.splice(0, set.list.length, ...people)
    const passed: number[] = []
    let touches = false
    let jogs = false
    while (sim.t < red + 6) {
      sim.t += FRAME
      update(FRAME)
      for (const w of people.filter(one => one.it)) {
        if (Math.abs(w.x) < 0.5) passed.push(w.y)
        touches ||= overlapDepth(sim.playerBox(), { x: w.wx, z: w.wz, th: 0, len: 0.5, w: 0.5 }) > 0
        jogs ||= w.amp > 0.4
      }
    }
    return { crossed: people.filter(w => w.crossed).length, passed, touches, jogs }
  }

  test.each([
    ['walk with plenty of time', 20, 1, false],
    ['jog with little', 8, 1, true],
    ['wait with too little', 5, 0, false],
  ])('people %s', (_, red, crossed, jogs) => {
    expect(cross(3, [1], red)).toMatchObject({ crossed, jogs })
  })

  test.each([
    ['half of the stripes: on the free half', -2.5, [2.9, 4.7]],
    ['all of them: behind it', -5, [-2.7, 0]],
  ])('they pass each other and a car on %s', (_, before, [from, to]) => {
    const { crossed, passed, touches } = cross(before, [1, -1, 1, -1], 16)
    expect({ crossed, touches }).toEqual({ crossed: 4, touches: false })
    expect(passed.filter(y => y < from! || y > to!)).toEqual([])
  })
})

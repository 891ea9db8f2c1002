/*
 * Runs whole simulated drives and checks the traffic around the player. The tour notes breaches as
 * text while it steps and asserts only after the loop, so a failure tells what happened and when.
 * A second test builds two drives on one road with different chance and compares their first
 * oncoming cars.
 */
import { expect, it } from 'vitest'
import { rng } from '../../core/random'
import { light } from '../../world/signals'
import { World } from '../../world/world'
import { distance } from '../contact/boxes'
import { Sim, type SimOptions } from '../sim'
import { TICK, testOptions } from '../test-drive.fixture'
import { BUS_BODY, overlaps, tour, vehicles } from './city-tour.fixture'

/** m of an oncoming car's front before the line of the junction ahead of the player; null when it has none there. */
const toLine = (sim: Sim, car: Sim['onc'][number]): number | null => {
  const it = sim.world.nextInter(sim.p.z)
  // Oncoming cars drive towards smaller z, so a positive result means the front has not reached
  // the line yet.
  return it && !car.it ? car.z - it.zEnd : null
}

it.each<[string, number, Partial<SimOptions>]>([
  ['a taxi', 21, {}],
  ['another taxi', 17, {}],
  ['a bus', 8, { body: BUS_BODY, bodyJunction: true }],
])('%s turns through the rush hour: no overlap, nobody enters on red or stands for long', (_, seed, options) => {
  const sim = tour(seed, options)
  // Keyed by the car's own record, because `vehicles` wraps it in a new object on each call.
  const stood = new WeakMap<object, number>()
  const met = new Set<string>()
  const faults: string[] = []
  let [wanted, there] = [0, 0]
  for (let step = 0; step < 480 / TICK; step++) {
    const it = sim.world.nextInter(sim.p.z)!
    // Taken before the step: a car listed here whose front is below `zEnd` afterwards crossed the
    // line in this very step.
    const waiting = sim.onc.filter(car => (toLine(sim, car) ?? 0) > 0)
    sim.tourStep()
    // Whoever could not stop for yellow may be late by a moment.
    const isRed = !it.dir && light(it, sim.t) === 'r' && light(it, sim.t - 1.5) === 'r'
    if (isRed && waiting.some(car => car.z < it.zEnd)) faults.push(`into red at ${sim.t}`)
    if (step % 15) continue
    const near = vehicles(sim).filter(({ box }) => distance(box, sim.playerPose()) < 220)
    for (const [a, b] of overlaps(near)) faults.push(`${a.kind} in ${b.kind} at ${sim.t}`)
    for (const { o, kind } of near) {
      met.add(kind.split(' ')[0])
      // Sampled every 15 steps, so each standing sample adds 0.25 s, and any movement resets the
      // sum.
      stood.set(o, o.v < 0.1 ? (stood.get(o) ?? 0) + 15 * TICK : 0)
      if (stood.get(o)! > 60) faults.push(`${kind} stands at ${sim.t}`)
    }
    if (sim.ghosts.some(ghost => ghost.t > 150)) faults.push(`an old ghost at ${sim.t}`)
    wanted += sim.oncWant()
    there += sim.onc.length
  }
  expect(faults.slice(0, 5)).toEqual([])
  expect([...met]).toEqual(expect.arrayContaining(['oncoming', 'path', 'ghost']))
  expect(sim.p.z).toBeGreaterThan(3000)
  // Compares sums over the whole drive, so short gaps in the oncoming traffic do no harm.
  expect(there / wanted).toBeGreaterThan(0.7)
  expect(() => structuredClone([sim.onc, sim.ghosts])).not.toThrow()
})

it('a road has the same first oncoming cars, whatever chance gives', () => {
  const first = (chance: number) => new Sim(testOptions(1, { world: new World(4), chance: rng(chance) })).onc
  expect(first(1).length).toBeGreaterThan(2)
  expect(first(2)).toEqual(first(1))
})

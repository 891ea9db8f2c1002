import { expect, it } from 'vitest'
import { light } from '../../world/signals'
import { boxOverlap } from '../contact/boxes'
import { Sim } from '../sim'
import { brake, dayShift, TICK, testOptions } from '../test-drive.fixture'
import type { TrafficCar } from './car'

const MODERN = { bridgeVersion: 1, tunnelVersion: 4, energyVersion: 1, energyStationVersion: 1 }

/** Who stands inside whom, the player included. */
function overlapping(sim: Sim): string[] {
  const boxes = [sim.playerBox(), ...sim.cars.map(car => sim.roadBox(car))]
  return boxes.flatMap((box, i) =>
    boxes.slice(0, i).flatMap((other, k) => (boxOverlap(box, other) ? [`${i} in ${k}`] : [])),
  )
}

/** The index finds whom a look at everybody finds. */
function expectSameLeaders(sim: Sim): void {
  const leaders = () => sim.cars.flatMap(car => [-3.5, 0, 3.5].map(lane => Math.min(90, sim.leader(car, lane))))
  const all = leaders()
  sim.trafficState.leaders.sort(sim.cars, TICK)
  expect(leaders()).toEqual(all)
  sim.trafficState.leaders.forget()
}

it('ten minutes of rush hour: nobody drives through anybody or into red, and nobody stands for ever', () => {
  const sim = new Sim(testOptions(5, { shift: dayShift({ clock: 8 * 60, ...MODERN }) }))
  const waits = new Map<TrafficCar, number>()
  let wanted = 0
  let there = 0
  let stands = false
  for (let i = 0; i < 36_000; i++) {
    // Whoever draws the road lays it that far: a junction must not appear under a car.
    sim.world.ensure(Math.floor((sim.p.z + 1100) / 5))
    const driver = { steer: 0, gas: false, brake: false }
    sim.autoInput(driver)
    const fronts = new Map(sim.cars.map(car => [car, car.z + car.len]))
    // For the last minutes the player stands in the way, just behind a junction.
    stands ||= i >= 21_600 && sim.world.inters.some(({ zEnd }) => sim.p.z > zEnd - 3 && sim.p.z < zEnd)
    sim.step(TICK, stands ? brake : driver)
    for (const car of sim.cars) {
      waits.set(car, car.v < 0.1 ? (waits.get(car) ?? 0) + TICK : 0)
      const front = fronts.get(car) ?? Number.POSITIVE_INFINITY
      const it = sim.world.inters.find(({ zStop }) => front < zStop && car.z + car.len >= zStop)
      // Whoever could not stop for yellow may be late by a moment.
      if (it && light(it, sim.t) === 'r') expect(light(it, sim.t - 1), `a ${car.type} at ${sim.t}`).not.toBe('r')
    }
    wanted += sim.density()
    there += sim.cars.filter(car => car.z > sim.p.z - 90 || car.back).length
    if (i % 20 === 0) expect(overlapping(sim), `at ${sim.t}`).toEqual([])
    if (i % 3000 === 0) expectSameLeaders(sim)
  }
  expect(stands).toBe(true)
  expect(sim.p.z).toBeGreaterThan(1500)
  expect(Math.abs(there / wanted - 1)).toBeLessThan(0.15)
  expect(Math.max(...waits.values())).toBeLessThan(120)
})

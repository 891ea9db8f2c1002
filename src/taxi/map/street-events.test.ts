/*
 * Drives a taxi through three city maps step by step and checks what the street does around it.
 * `cruising` builds a shift on one map and returns the simulation with a `step` that lays road,
 * answers offers and drives. Each test calls that `step` until the event it looks for has come or
 * its time is up.
 */
import { expect, test } from 'vitest'
import { newGame } from '../../shell/save/defaults'
import { bringMap } from '../../sim/on-map/city-map'
import { coast, dayShift, drive, testOptions } from '../../sim/test-drive.fixture'
import { watchPeople } from '../../sim/walkers/street.fixture'
import { cabbie } from './cabbie.fixture'
import { TaxiMapSim } from './sim'

/** A taxi in the traffic of a city. Nothing happens to it by lot, and it takes whatever ride is offered. */
function cruising(city: string, seed: number) {
  bringMap()
  const roads = { bridgeVersion: 1, tunnelVersion: 4, energyStationVersion: 1, taxiStationLayoutVersion: 2 } as const
  const shift = dayShift({ day: 1, end: 1e5, taxiMap: { city }, ...roads })
  const sim = new TaxiMapSim(testOptions(seed, { shift, career: { ...newGame().career, days: 12, trips: 5 } }))
  // A countdown of 1e9 does not run out within a test, so an ambulance or an angry driver appears
  // only when a test spawns it.
  Object.assign(sim.eventState, { nextIn: 1e9 })
  Object.assign(sim.playState, { raceIn: 1e9 })
  function step(): void {
    // The road is laid 1000 m ahead before the car moves: at z = 500 this asks for index 300.
    sim.world.ensure(Math.floor((sim.p.z + 1000) / 5))
    // An offer to follow another car is left alone.
    if (sim.offer && !sim.offer.chase) sim.accept()
    cabbie(sim)
  }
  return { sim, step }
}

test.each([
  ['linchuan', 2],
  ['qinghe', 2],
])('in %s people keep to their ways, and come and go unnoticed', (city, seed) => {
  const { sim, step } = cruising(city, seed)
  const { faults, did, people } = watchPeople(sim, 120, step)
  expect(faults).toEqual([])
  expect(did).toEqual(expect.arrayContaining(['road', 'line', 'wait', 'out']))
  expect(people).toBeGreaterThan(8)
})

test.each([
  ['spawnAmb', (sim: TaxiMapSim) => sim.eventState.ambulance.passed],
  ['spawnRage', (sim: TaxiMapSim) => sim.shift.today.rageCalm],
] as const)('%s waits for a street behind the car, and then takes its course', (spawn, isOver) => {
  const { sim, step } = cruising('haizhou', 3)
  // At the start there is no suitable street behind the car, so this first call must leave both
  // `amb` and `rage` empty.
  sim[spawn]()
  expect(sim.amb ?? sim.rage).toBeNull()
  for (let steps = 0; sim.t < 150 && !isOver(sim); steps++) {
    step()
    // Another attempt comes only every 300 steps, and only while neither vehicle is there, so a
    // running event isn't started twice.
    if (steps % 300 === 0 && !sim.amb && !sim.rage && sim.suitsEvent()) sim[spawn]()
  }
  expect(isOver(sim)).toBeTruthy()
})

test('an accident has its triangle 50 m before it, which falls when it is driven over', () => {
  const { sim, step } = cruising('linchuan', 1)
  const ahead = () => sim.world.obst.find(o => o.warning && !o.warning.opposite && o.z - sim.p.z < 80)
  while (sim.t < 300 && !ahead()) step()
  const { z, warning } = ahead()!
  // Rounding to tens accepts a distance from 45 m to just under 55 m.
  expect([Math.round((z - warning!.z) / 10), warning!.fallen]).toEqual([5, false])
  Object.assign(sim.p, { x: warning!.x, psi: 0, v: 10 })
  drive(sim, 4, coast)
  expect(warning!.fallen).toBe(true)
})

/*
 * Drives a ride straight past an entrance, exit or service area in dense traffic and collects
 * whatever a witness would find odd. The set-up puts the player, an ambulance and rows of cars
 * around the fork by hand. The pilot then drives step by step until 900 steps after the choice,
 * with each step run inside the check for cars that come or go. Faults are gathered rather than
 * thrown, so a failure shows them together.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import type { GoreKind } from '../../world/highway/route'
import { Sim } from '../sim'
import { dayShift, testOptions, trafficCar } from '../test-drive.fixture'
import { comeOrGo, overlaps, vehicles } from '../traffic/city-tour.fixture'
import { boardForHighway, pilot } from './pilot.fixture'

const MODERN = { bridgeVersion: 1, tunnelVersion: 4, energyVersion: 1, energyStationVersion: 1 }

/** The rush hour, 250 m before a fork of his ride: cars everywhere, and an ambulance on its way to the ramp. */
function beforeFork(seed: number, kind: GoreKind) {
  const shift = dayShift({ clock: 8 * 60, end: 1e6, ...MODERN })
  const sim = new Sim(testOptions(seed, { shift, career: { score: 4.8, days: 1 } as Career }))
  boardForHighway(sim, 18, seed)
  const fork = sim.world.gores.find(gore => gore.kind === kind)!
  // Forks left behind by the move would still be undecided, and the car could be asked to choose
  // at them.
  for (const other of sim.world.gores) if (other.z < fork.z) other.dir = 'R'
  Object.assign(sim.p, { z: fork.z - 250, x: 3.5, v: 14 })
  sim.setOutHere()
  const amb = trafficCar({ z: fork.z - 150, v: 14, vd: 21, type: 'amb', len: 5.4, w: 2.05, amb: true })
  Object.assign(sim, { amb, cars: [amb], onc: [] })
  for (let z = fork.z - 220; z < fork.z + 240; z += 20) sim.spawnTrafficCar(z, z + 20, sim.chance, true)
  return { sim, fork }
}

it.each<[string, GoreKind, number]>([
  ['the entrance', 'on', 1],
  ['the entrance', 'on', 2],
  ['the exit', 'off', 1],
  ['the exit before a bend', 'off', 2],
  ['the service area', 'sa', 1],
])('nobody comes or goes in sight of who passes %s, or drives through anybody (%s, %i)', (_, kind, seed) => {
  const { sim, fork } = beforeFork(seed, kind)
  const faults: string[] = []
  let passed = 0
  // Counting starts with the step that decides the fork, so slow traffic before it takes nothing
  // from the 15 s watched behind it.
  for (let step = 0; passed < 15 * 60; step++) {
    if (step > 60 * 60) throw new Error(`stuck at ${sim.p.z - fork.z} m`)
    faults.push(...comeOrGo(sim, () => pilot(sim, { pass: { [kind]: 1 } })))
    if (fork.dir) passed++
    // The first count is the very step in which the road is laid anew and cars change between
    // traffic and ghosts.
    if (passed === 1 && sim.sirenAway() === null) faults.push('the siren falls silent')
    if (step % 10 === 0) for (const [a, b] of overlaps(vehicles(sim))) faults.push(`${a.kind} in ${b.kind}`)
  }
  expect(fork.dir).toBe('S')
  expect(faults).toEqual([])
})

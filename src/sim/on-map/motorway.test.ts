/*
 * Drives past one motorway fork per case, with traffic on the road, and checks where the car ends
 * up and what it was told. throughFork lays road until a fork of the wanted kind turns up, puts
 * the car 150 m before it and leaves the steering to the pilot.
 */
import { expect, test } from 'vitest'
import { network } from '../../map/network/build'
import { pilot } from '../highway/pilot.fixture'
import { MapSim } from '../map-drive'
import { driveFrom } from './guided-drive.fixture'

/** Drives by wheel and pedals, in traffic, from shortly before the first fork of a kind until it is 900 m behind. */
function throughFork(node: string, leg: number, kind: 'hub' | 'sa', takes: boolean) {
  const { sim, told } = driveFrom({ node, leg, s: 20 })
  const { world, p } = sim
  const isWanted = (fork: (typeof world.gores)[number]) => (kind === 'hub' ? fork.hub : fork.kind === 'sa')
  // Undecided forks of the other kind are passed first; more road is laid only when none is open.
  while (!world.gores.some(isWanted)) {
    const other = world.gores.find(({ dir }) => !dir)
    if (other) world.goreMiss(other)
    else world.block()
  }
  const fork = world.gores.find(isWanted)!
  Object.assign(p, { z: fork.z - 150, x: 3.5, v: 15 })
  sim.setOutHere()
  // The fixture's class empties traffic, so the real method is put on the instance to shadow it.
  Object.assign(sim, { traffic: MapSim.prototype.traffic })
  const motorway = () => network().edge(sim.navAt()!.edge)!.name
  const from = motorway()
  const pass = takes ? {} : { [fork.kind]: 1 }
  for (let step = 0; step < 9000 && p.z < fork.z + 900; step++) pilot(sim, { pass })
  return { sim, told, fork, changed: motorway() !== from }
}

test.each([
  ['hub', true, 'jc-r3c4', 1, /^进.+：匝道限速 60，前面汇入.+高速$/],
  ['hub', false, 'jc-r3c4', 1, null],
  ['sa', true, 'nw-r1c3', 0, /^进入.+：限速 40/],
  ['sa', false, 'nw-r1c3', 0, null],
] as const)('a fork (%s), taken: %s', (kind, takes, node, leg, notice) => {
  const { sim, told, fork, changed } = throughFork(node, leg, kind, takes)
  expect(sim.p.z).toBeGreaterThanOrEqual(fork.z + 900)
  expect(fork.dir).toBe(takes ? 'R' : 'S')
  // The pattern also catches 撞, so a toast about a crash fails the case.
  expect(told.filter(text => /^进.*限速|撞/.test(text))).toEqual(notice ? [expect.stringMatching(notice)] : [])
  expect(changed).toBe(kind === 'hub' && takes)
  expect(told.some(text => text.includes('绕城'))).toBe(changed)
})

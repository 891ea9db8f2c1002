/*
 * Drives a car in the real handling into the first junction of seeded roads. Leaving by an exit
 * has to commit that direction without moving the car in the world, and backing out has to commit
 * none.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import { wrapAngle } from '../../core/math'
import { ifLocal } from '../../world/junction-shape'
import type { Sim } from '../sim'
import { drive, gas, TICK, testDrive } from '../test-drive.fixture'

/** A car in the real handling, 30 m before the first junction of a road. */
function approach(seed: number): Sim {
  const sim = testDrive(seed, { career: { steerReal: true } as Career })
  sim.world.ensure(200)
  sim.p.z = sim.world.inters[0].zStop - 30
  return sim
}

/** Steers towards a heading relative to the entry road from `y` metres behind the stop line on. */
function turn(sim: Sim, heading: number, y: number): void {
  const it = sim.world.inters[0]
  // Gives up after 60 s of simulated time, so a car that finds no exit fails the check of the
  // direction instead of looping forever.
  for (let i = 0; i < 60 / TICK && !it.dir; i++) {
    const pose = sim.playerPose()
    const inside = ifLocal(it.IF, pose.x, pose.z).y > y
    const steer = 1.5 * wrapAngle(it.IF.th + (inside ? heading : 0) - pose.th)
    sim.step(TICK, { steer: Math.max(-1, Math.min(1, steer)), gas: sim.p.v < 5, brake: false })
    const now = sim.playerPose()
    // Covers the step in which the direction is committed too: a car thrown aside by the change
    // from frame to road would show here.
    expect(Math.hypot(now.x - pose.x, now.z - pose.z)).toBeLessThan(0.1)
  }
}

it.each([
  ['R', Math.PI / 2, 2],
  ['L', -Math.PI / 2, 8],
  ['S', 0, 0],
] as const)('leaving a junction by %s turns the road that way, and the car stays where it is', (dir, heading, y) => {
  for (const seed of [3, 4, 11]) {
    const sim = approach(seed)
    turn(sim, heading, y)
    expect(sim.world.inters[0].dir).toBe(dir)
    expect(sim.junction).toBe(null)
    expect(Math.abs(sim.p.psi)).toBeLessThan(0.8)
    expect(Math.abs(sim.p.x)).toBeLessThan(6 + sim.world.owAt(sim.p.z))
  }
})

it('a car that backs out of a junction has decided nothing', () => {
  const sim = approach(3)
  drive(sim, 6, gas)
  expect(sim.junction?.it).toBe(sim.world.inters[0])
  sim.p.v = 0
  // In reverse, finishJunction wants the nose still pointing along the entry road and the car more
  // than 12 m before the stop line.
  sim.setGear('R')
  drive(sim, 15, gas)
  expect(sim.junction).toBe(null)
  expect(sim.turnState.isInside).toBe(false)
  expect(sim.world.inters[0].dir).toBe(null)
})

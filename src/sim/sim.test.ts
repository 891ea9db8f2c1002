/*
 * Builds drives and looks at what the constructor leaves behind: the counters of a daily
 * challenge, the weather notices counted as given, and what a variant has prepared. None of the
 * drives takes a step; the pose test moves its car by writing the road position. Random draws are
 * compared with freshly seeded streams.
 */
import { expect, it } from 'vitest'
import type { DailyRun } from '../career/record'
import { rng } from '../core/random'
import { Sim, type SimOptions } from './sim'
import { dayShift, straightDrive, testDrive, testOptions } from './test-drive.fixture'

const daily = (seed: number): DailyRun => ({ key: 20260105, seed, name: '', h0: 10, n: 0, e: 0, today: true })

it('a challenge goes on where it stopped: events count on, orders are untouched', () => {
  const shift = dayShift({ kind: 'daily', daily: daily(123456) })
  const first = testDrive(1, { shift })
  expect([shift.daily!.e, shift.daily!.n]).toEqual([1, 0])
  expect(first.eventState.nextIn).toBe(25 + 15 * rng(1709859)())
  // Both drives share one daily record, so this one takes its road from that seed and not from its
  // own 2. Building it raises `e` again, while `n` waits until `oR` is called.
  const resumed = testDrive(2, { shift })
  expect([shift.daily!.e, shift.daily!.n]).toEqual([2, 0])
  expect(resumed.world.seed).toBe(123456)
  expect(resumed.oR()()).toBe(rng(872212)())
  expect(shift.daily!.n).toBe(1)
})

it('seeds beyond 32 bits wrap', () => {
  const sim = straightDrive({ shift: dayShift({ kind: 'daily', daily: daily(900000000) }) })
  expect(sim.eventState.nextIn).toBe(25 + 15 * rng(-1184796957)())
  expect(sim.oR()()).toBe(rng(2005040724)())
})

const rain = { a: 600, b: 700, sa: 620, sb: 660 }
it.each([
  [580, [0, 0]],
  [599, [1, 0]],
  [609, [2, 0]],
  [610, [2, 1]],
  [622.5, [2, 2]],
  [657.5, [2, 3]],
  [700, [3, 3]],
])('a drive resumed at minute %f repeats no weather notice', (clock, given) => {
  const sim = straightDrive({ shift: dayShift({ clock, rain }) })
  expect([sim.wxSaid, sim.stSaid]).toEqual(given)
})

it('a variant has what it needs before anything asks for it', () => {
  // `prepare` runs before the constructor calls `eR`. `declare` emits no field, which could
  // otherwise reset `run` to undefined after `super`. Five characters give a draw of 0.5: 25 + 15
  // * 0.5 = 32.5.
  class Variant extends Sim {
    declare run: { road: string }
    override prepare(options: SimOptions): void {
      this.run = { road: String(options.charm) }
    }
    override eR(): () => number {
      return () => this.run.road.length / 10
    }
  }
  const { run, eventState } = new Variant(testOptions(1, { charm: '12345' }))
  expect([run.road, eventState.nextIn]).toEqual(['12345', 32.5])
})

it('a world pose leads back to the same place on a bend', () => {
  const sim = testDrive(3)
  for (let z = 40; z < 3000; z += 37) {
    Object.assign(sim.p, { z, x: -3 + (z % 7), psi: (z % 5) / 4 - 0.5 })
    const pose = sim.playerPose()
    // The second argument is 15 m short of the true place, so merely adopting it would miss the
    // tolerance.
    sim.setPlayerPose(pose, z - 15)
    const again = sim.playerPose()
    expect(Math.hypot(again.x - pose.x, again.z - pose.z)).toBeLessThan(1e-5)
    expect(Math.sin(again.th - pose.th)).toBeCloseTo(0, 8)
  }
})

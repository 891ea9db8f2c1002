/*
 * Checks the shift's books: the perks of a tier, the rounding of small sums and the factor on
 * style tips.
 */
import { expect, it } from 'vitest'
import type { Career, DailyRun } from '../career/record'
import { dayShift, straightDrive } from './test-drive.fixture'

function books(grow = 0, daily = false) {
  const heard: unknown[][] = []
  const shift = dayShift(daily ? { kind: 'daily', daily: { seed: 1, n: 0, e: 0 } as DailyRun } : {})
  const sim = straightDrive({
    shift,
    career: { grow } as Career,
    charm: 'clover',
    emit: (...event: unknown[]) => void heard.push(event),
  })
  return { sim, today: shift.today, heard }
}

// A challenge levels commission and top mode to 0.1 and 25 s, yet motorway and big orders still
// follow the tier: 3 and 4 at growth 1000.
it.each([
  [0, false, [0.1, 1, 0, 25]],
  [22, false, [0.08, 2, 2, 29]],
  [1000, false, [0.06, 3, 4, 35]],
  [1000, true, [0.1, 3, 4, 25]],
])('with growth %i (in a challenge: %s) the tier gives its perks', (grow, daily, perks) => {
  const { sim } = books(grow, daily)
  expect([sim.comm(), sim.hwLeft(), sim.bigLeft(), sim.kingDur()]).toEqual(perks)
  expect(sim.ordinaryCharm('clover')).toBe(!daily)
})

it('small change is rounded once and nothing is booked for nothing', () => {
  const { sim, today, heard } = books()
  const order = {}
  sim.addBonus('task', 0)
  // 0.04 rounds to 0, so books and order stay as they are and no event goes out.
  sim.addServiceFee(order, 0.04)
  expect([today.bk, today.serviceFees, heard]).toEqual([undefined, 0, []])
  // Rounding after each addition gives 0.3 and not 0.30000000000000004.
  for (let i = 0; i < 3; i++) sim.addBonus('task', 0.1)
  sim.addBonus('turf', 10)
  sim.addServiceFee(order, 2.25)
  expect([today.bonus, today.bk]).toEqual([10.3, { task: 0.3, turf: 10 }])
  expect([today.serviceFees, order, heard]).toEqual([2.3, { serviceFees: 2.3 }, [['service-fee', 2.3]]])
})

it('style pays up to three times as much', () => {
  const { sim } = books()
  // Two moves give 1 + 0.25; nine reach the cap of 1 + 0.25 * 8 = 3, so twenty pay no more.
  const factors = [0, 1, 2, 9, 20].map(streak => {
    Object.assign(sim.playState, { streak })
    return sim.mult()
  })
  expect(factors).toEqual([1, 1, 1.25, 3, 3])
})

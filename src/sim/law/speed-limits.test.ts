/*
 * Puts the car at chosen places before and behind a limit sign, then compares the limit, the
 * speeding threshold and the number of announcements.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import { straightDrive } from '../test-drive.fixture'
import { UNLIMITED } from '../traffic/following'

/** A limit of 80 km/h, and another one from 200 m on. */
function approach(lim: number, career = {} as Career) {
  const told: unknown[] = []
  const sim = straightDrive({ career, emit: (...event: unknown[]) => void told.push(event) })
  sim.world.ensure(120)
  for (const s of sim.world.segs) s.lim = s.z < 200 ? 80 : lim
  sim.world.lims = [{ z: 200, lim, why: lim < 80 ? 'sch' : '' }]
  return { sim, told }
}

// Behind a lower sign the old limit still counts for 40 m: at 230 m that gives 80 * 1.2 = 96, at
// 245 m 60 * 1.2 = 72. A toll limit of 20 has no such grace and gives 35 at once.
it.each([
  [60, 100, 80, 96],
  [60, 230, 60, 96],
  [60, 245, 60, 72],
  [20, 201, 20, 35],
  [120, 210, 120, UNLIMITED],
])('with a limit of %i ahead, at %i m the limit is %i and too fast begins at %i', (lim, z, limit, over) => {
  const { sim } = approach(lim)
  sim.p.z = z
  expect([sim.limit(), sim.overLim()]).toEqual([limit, over])
})

it('the real handling forgives less', () => {
  const { sim } = approach(60, { steerReal: true } as Career)
  expect(sim.overLim()).toBeCloseTo(88)
})

it('a lower limit is announced in time to brake, once, and one that was passed before not at all', () => {
  const { sim, told } = approach(60)
  sim.p.v = 80 / 3.6
  const at = (z: number) => {
    sim.p.z = z
    sim.limTick()
    return told.splice(0).length
  }
  told.length = 0
  // At 80 km/h, 5 s are 111 m, more than the 90 m minimum, so the notice falls due between 86 and
  // 88 m.
  expect([80, 86, 88, 200].map(at)).toEqual([0, 0, 1, 0])
  sim.world.lims = [
    { z: 300, lim: 60, why: 'old' },
    { z: 410, lim: 80, why: 'oldEnd' },
  ]
  expect([400, 407, 408].map(at)).toEqual([0, 0, 1])
})

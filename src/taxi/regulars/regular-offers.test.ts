/*
 * Checks who regOffer lets call, and what the offer carries, with made-up regulars pushed into the
 * shared REGULARS list. The career is on day 7 throughout, so a record last touched on day 3 is
 * free to call and one from day 7 is not. Each test fills the list itself, and it is emptied
 * afterwards.
 */
import { afterEach, expect, test } from 'vitest'
import type { Career, Regular } from '../../career/record'
import { newEstate } from '../../family/home/estate'
import { dayShift, straightDrive } from '../../sim/test-drive.fixture'
import { REGULARS, type RegularPassenger } from './regulars'

const regular = (id: string, more: Partial<RegularPassenger> = {}): RegularPassenger => ({
  id,
  name: id,
  tail: '1234',
  col: '#3498db',
  sex: 'female',
  ageGroup: 'young',
  look: 1,
  rides: 8,
  eps: [
    { dest: '老城面馆', km: [3, 6], memo: '吃面' },
    {
      // Reads the answer stored under episode 0. Both ends of `km` are 4, so the random distance
      // can be checked exactly.
      pick: ({ 0: choice }) => ({
        dest: choice === 'go' ? '机场 T3' : '科技园',
        km: [4, 4],
        tag: 'pet',
        label: '带猫',
      }),
    },
  ],
  ...more,
})

const told = (more: Partial<Regular> = {}): Regular => ({ ep: 1, last: 3, f: { 0: 'go' }, reunions: 0, ...more })

/** Who calls at two in the afternoon of the seventh day. */
function callers(regs: Record<string, Regular> = {}, career: Partial<Career> = {}): string[] {
  const sim = straightDrive({ career: { days: 7, regs, ...career } as Career, shift: dayShift() })
  // One caller is picked at random per offer, so a hundred draws make it very unlikely that
  // somebody able to call is missed. Making an offer doesn't mark the regular as having ridden, so
  // the pool stays the same; no offer would show as an empty name.
  const names = Array.from({ length: 100 }, () => sim.regOffer(14)?.pax.name ?? '')
  return [...new Set(names)].sort()
}

afterEach(() => {
  // Empties the array in place, because the offers read this same one.
  REGULARS.length = 0
})

test('a story goes on with what the driver has answered', () => {
  REGULARS.push(regular('mei'))
  const sim = straightDrive({ career: { days: 7, regs: { mei: told() } } as unknown as Career })
  const { pax, km, ttl, big } = sim.regOffer(14)!
  // One told episode makes 8 + 3 × 1 = 11 rides, and the memo is that of episode 0, the one
  // before. The multiplier comes from the pet kind, as the episode sets none.
  expect(pax).toMatchObject({
    ...{ dest: '机场 T3', rides: 11, look: 1, rating: '5.0' },
    tag: { id: 'pet', label: '带猫', mul: 1.3 },
    reg: { id: 'mei', ep: 1, n: 2, memo: '吃面' },
  })
  expect([km, ttl, big]).toEqual([4, 20, false])
})

test('regulars come at their hour, once a day, and only if they can', () => {
  const evening = { dest: '酒吧街', km: [2, 5], h: [17, 22] } as const
  // At 14 "later" is before its 17 o'clock and "night" before 19. "today" has ridden on day 7,
  // "done" has no episode left, "far" has a city, and "guest" needs a home.
  REGULARS.push(
    ...[
      regular('now'),
      regular('later', { eps: [evening] }),
      regular('night', { eps: [{ ...evening, h: undefined, night: 1 }] }),
    ],
    ...[regular('today'), regular('done'), regular('far', { city: 'haizhou' }), regular('guest', { need: 'home' })],
  )
  const regs = { today: told({ last: 7 }), done: told({ ep: 2 }) }
  expect(callers(regs)).toEqual(['now'])
  // With a home estate homeStage is no longer "none", which lets the guest in.
  expect(callers(regs, { homeEstate: { ...newEstate(), foundation: { source: 'wish-reno' } } })).toEqual([
    'guest',
    'now',
  ])
})

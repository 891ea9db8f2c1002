import { expect, test } from 'vitest'
import type { Career } from '../career/record'
import { newFam } from './record'
import { fix } from './repair'

const fixed = (fam: unknown) => fix({ fam } as Career)

test.each([undefined, null, 7, [], 'x'])('%j is no family: a new one moves in', stored => {
  expect(fixed(stored)).toEqual(newFam())
})

test('the bills of an old save count for the week', () => {
  const bills = [{ amt: 300, paid: 120 }, { amt: 200, paid: 250 }, null, { amt: 'x', paid: 1 }]
  const family = fixed({ bills, loan: 3 })
  expect(family).toMatchObject({ hh: 'kid', got: 320 })
  expect(family).not.toHaveProperty('bills')
  expect(family).not.toHaveProperty('loan')
})

test('whatever is damaged costs no more than itself', () => {
  const message = { w: 'mom', t: '旺财呢', d: 2, s: 3 }
  const family = fixed({
    who: 'x',
    hh: 'couple',
    pet: '<b>',
    picked: 1,
    week: 3.9,
    day: 9,
    got: 1500,
    streak: -2,
    wishes: { dog: 4, ring: 5, honeymoon: 6 },
    keeps: { draw: 1, photo: 'x', shell: 1.5 },
    big: { honeymoon: { r: 7, a: 99 }, ring: { r: 1 }, lift: { r: 1, a: 1 } },
    stories: { anniv: { chapter: 99, days: 3, lastReadDay: 8 }, unknown: {} },
    log: [...Array.from({ length: 55 }, () => message), { w: 'nobody', t: 'x' }],
    busLog: 'x',
    freightLog: [null, { w: 'toString', t: 'x' }, message],
    festSeen: [1, '2027-chuxi'],
    pendingCar: 'c1',
  })
  expect(family).toMatchObject({
    who: 'ba',
    picked: false,
    week: 3,
    day: 6,
    full: true,
    streak: 0,
    keeps: { draw: 1, photo: 0, shell: 1 },
    dogStory: { chapter: 1, days: 0, lastReadDay: -1, rough: false },
    busLog: [],
    freightLog: [{ ...message, t: '年糕呢' }],
    deliveryLog: [],
    festSeen: ['2027-chuxi'],
    pendingCar: null,
  })
  expect(family.log).toHaveLength(40)
  expect(family.big).toEqual({ honeymoon: { r: 1, a: 3 } })
  expect(family.stories).toEqual({ anniv: { chapter: 4, days: 3, lastReadDay: 3 } })
  expect(family).not.toHaveProperty('pet')
})

test('what is sound stays as it is', () => {
  const family = fixed({ ...newFam(), hh: 'pup', pet: '小黑', picked: true, got: 12.3 })
  expect(fixed(structuredClone(family))).toEqual(family)
})

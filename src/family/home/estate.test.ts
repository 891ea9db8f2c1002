/*
 * Runs the home's commands, its mortgage and the reading of saves against whole saves built by the
 * fixture. The first test walks one career through purchase, instalments, furniture and a new
 * life, and since each step goes on from the cash, ledger and revision left by the one before, its
 * order matters. The later tests start afresh and damage one thing at a time. Refusals are held to
 * two rules: the right code or message comes back, and the save stays as it was.
 */
import { expect, test } from 'vitest'
import type { Save } from '../../career/record'
import { parseSave } from '../../shell/save/parse'
import { HH_ORDER } from '../households'
import { fulfil } from '../wishes/fulfil'
import { shareMilestones } from '../wishes/milestones'
import { wish } from '../wishes/wishes'
import { HOME_ITEMS, visualOf } from './catalogue'
import { buyHousingWish, quote, reborn, view } from './commands'
import { hasHousing, inspect, isWishOwned } from './estate'
import { buy, contextOf, familyMan, homeOwner } from './home.fixture'
import { mortgageView, settleMortgage } from './mortgage'
import { remarkOn } from './remarks'

/** Cash, what the ledger has for the home's wish, pieces and instalments, the revision, and the save's version. */
function books({ v, career }: Save) {
  // With the estate inspected first, every comparison of figures also proves that the step before
  // it left a record that can be read.
  expect(inspect(career)).toEqual({ ok: true })
  // A group that has had no spending yet counts as 0.
  const { wish = 0, home = 0, mortgage = 0 } = career.led?.sp ?? {}
  return [career.cash, wish, home, mortgage, career.homeEstate.revision, v]
}

function expectRefusal(save: Save, code: string, command: () => unknown): void {
  // The command comes as a function so that this snapshot is taken before it runs; a half-applied
  // purchase would show up as a different text.
  const before = JSON.stringify(save)
  expect(command()).toMatchObject({ ok: false, code })
  expect(JSON.stringify(save)).toBe(before)
}

test('one life: a home is bought, paid for, furnished, paid off and given up', () => {
  // A tenth of a yuan below the price of 19800. It would pay for the lamp many times over, so
  // LOCKED there comes from the missing home and not from the money.
  const save = familyMan(19799.9)
  const buyHome = () => buyHousingWish(save, 'home', contextOf(save))
  expectRefusal(save, 'LOCKED', () => buy(save, 'living-light'))
  expectRefusal(save, 'INSUFFICIENT_FUNDS', buyHome)
  expect(settleMortgage(save.career)).toBeNull()

  // 439.9 is left after the down payment: enough for one instalment of 220, while the remaining
  // 219.9 is a tenth short of the second.
  save.career.cash = 20239.9
  expect(buyHome()).toMatchObject({ changed: true, receipt: { paidMinor: 198000, balanceMinor: 4399 } })
  expect(books(save)).toEqual([439.9, 19800, 0, 0, 1, 9])
  expect(buyHome()).toMatchObject({ ok: true, changed: false, duplicate: true })

  expect(settleMortgage(save.career)).toEqual({ paidMinor: 2200, remainingTerms: 149, deferred: false })
  // A deferred term leaves the revision at 2, so quotes taken before it stay good.
  expect(settleMortgage(save.career)).toEqual({ paidMinor: 0, remainingTerms: 149, deferred: true })
  expect(books(save)).toEqual([219.9, 19800, 0, 220, 2, 9])

  // The quote's age is told before the lack of money.
  expectRefusal(save, 'STALE_QUOTE', () => buy(save, 'living-sofa', 1))
  expectRefusal(save, 'INSUFFICIENT_FUNDS', () => buy(save, 'living-sofa'))
  expectRefusal(save, 'UNKNOWN_ITEM', () => buy(save, 'toString'))
  // Exactly 2200 for the sofa and 770 for the lamp, which also shows that a price equal to the
  // savings can be paid.
  save.career.cash = 2970
  buy(save, 'living-sofa')
  expect(quote(save.career, 'living-light')?.status).toBe('available')
  buy(save, 'living-light')
  // Ownership is looked at before the quote's age, so repeating a purchase with an old revision is
  // answered as a duplicate and costs nothing.
  expect(buy(save, 'living-sofa', 0)).toMatchObject({ ok: true, changed: false })
  expect(books(save)).toEqual([0, 19800, 2970, 220, 4, 9])
  expect(save.career.fam.log[0].t).toContain('这灯好')
  expect(shareMilestones(save.career).map(({ id }) => id)).toEqual([
    'build:living-light',
    'build:living-sofa',
    'solo:wish:home:1',
  ])

  // One term is paid already, so 149 remain. The last six of the 155 calls find nothing owed and
  // must leave the 500 alone; the revision goes from 4 to 153.
  save.career.cash = 149 * 220 + 500
  for (let shift = 0; shift < 155; shift++) settleMortgage(save.career)
  expect(books(save)).toEqual([500, 19800, 2970, 33000, 153, 9])
  expect(mortgageView(save.career)).toEqual({ installment: 220, remainingTerms: 0 })
  expect(save.career.fam.log.filter(({ t }) => t.includes(' 期了'))).toHaveLength(2)
  // A loan that is paid off stays in the estate with paidTerms at 150, and reading must accept
  // that upper bound.
  expect(parseSave(JSON.stringify(save)).career.homeEstate).toEqual(save.career.homeEstate)

  reborn(save.career)
  // Only the estate starts again at revision 0. The save's version stays at 9, as do the cash and
  // the sums already booked.
  expect(books(save)).toEqual([500, 19800, 2970, 33000, 0, 9])
  expect([hasHousing(save.career), mortgageView(save.career), save.career.fam.picked]).toEqual([false, null, false])
})

test('the parents’ home is renovated without a loan, and only its bedroom needs a newer game', () => {
  const save = familyMan(20000, 'folks')
  expectRefusal(save, 'UNKNOWN_WISH', () => buyHousingWish(save, 'home', contextOf(save)))
  expectRefusal(save, 'UNKNOWN_WISH', () => buyHousingWish(save, 'rod', contextOf(save)))
  expectRefusal(save, 'INVALID_SAVE', () => buyHousingWish(save, 'reno', { ...contextOf(save), hh: 'kid' }))
  // An empty shift is enough, because only its presence is checked together with paused.
  const driving = { ...save, shift: {} as Save['shift'] }
  expectRefusal(driving, 'ACTIVE_SHIFT', () => buyHousingWish(driving, 'reno', { ...contextOf(save), paused: false }))

  buyHousingWish(save, 'reno', contextOf(save))
  buy(save, 'living-light')
  expect(books(save)).toEqual([3830, 15400, 770, 0, 2, 3])
  buy(save, 'bedroom-nook')
  // The bedroom piece raises the save from 3 to 5. Either housing wish counts as having a home,
  // hence true for 'home' after a renovation.
  expect([save.v, settleMortgage(save.career), isWishOwned(save.career, 'home')]).toEqual([5, null, true])
})

test('a save from before there were estates keeps the home that it had wished for, free of debt', () => {
  const { career, ...save } = familyMan(900)
  career.fam.wishes.home = 12
  // Stringify drops a key that is undefined, so the career is read as one without any estate.
  const read = parseSave(JSON.stringify({ ...save, career: { ...career, homeEstate: undefined } })).career
  expect(read.homeEstate).toEqual({
    version: 1,
    revision: 0,
    foundation: { source: 'legacy-home' },
    owned: {},
    goalId: null,
  })
  expect(settleMortgage(read)).toBeNull()
})

test('the older contract is paid at its own price', () => {
  const { career } = homeOwner(200)
  // Both contracts run for 150 terms, so replacing these three sums gives the whole older one;
  // 2000 tenths take exactly the 200 yuan.
  Object.assign(career.homeEstate.mortgage!, { principalMinor: 150000, interestMinor: 150000, installmentMinor: 2000 })
  expect([settleMortgage(career)?.paidMinor, career.cash]).toEqual([2000, 0])
})

const loan = homeOwner(0).career.homeEstate.mortgage
/**
 * The sequence equals the revision of a fresh home owner, the highest that is still valid; the row
 * with 2 goes past it.
 */
const sofa = { paidMinor: 22000, catalogVersion: 5, acquiredSeq: 1 }

// Each row is laid over a valid estate at revision 1, and its reason names the first check that
// fails. Undefined and null differ here: undefined loses its key in the JSON, which gets version 1
// past the mortgage check and on to the wish, whereas a null mortgage keeps the key and is
// refused.
test.each([
  [{ version: 3 }, '格式或版本'],
  [{ revision: -1 }, '格式或版本'],
  [{ owned: [] }, '格式或版本'],
  [{ foundation: { source: 'gift' } }, '住房资格无效'],
  [{ foundation: { source: 'wish-reno' } }, '房贷记录'],
  [{ version: 1, mortgage: null }, '房贷记录'],
  [{ mortgage: { ...loan, installmentMinor: 2000 } }, '房贷记录'],
  [{ mortgage: { ...loan, paidTerms: 151 } }, '房贷记录'],
  [{ version: 1, mortgage: undefined, foundation: null }, '心愿记录不一致'],
  [{ owned: { pool: sofa } }, '建设资产'],
  [{ owned: { 'living-sofa': { ...sofa, acquiredSeq: 2 } } }, '建设资产'],
  [{ goalId: undefined }, '建设目标'],
  [{ goalId: 'living-sofa', owned: { 'living-sofa': sofa } }, '建设目标'],
])('an estate with %j is refused', (damage, reason) => {
  const save = homeOwner(5000)
  Object.assign(save.career.homeEstate, damage)
  expect(() => parseSave(JSON.stringify(save))).toThrow(reason)
})

// Both ledger groups are spoiled in the last row because the instalment checks `mortgage` and the
// sofa checks `home`.
test.each<[string, (save: Save) => unknown, string]>([
  ['savings finer than a tenth of a yuan', ({ career }) => (career.cash = 5000.05), '房贷记录或存款无效'],
  ['a revision that can’t rise', ({ career }) => (career.homeEstate.revision = 2 ** 53 - 1), '超出安全范围'],
  ['sums below zero', ({ career }) => Object.assign(career.led!.sp, { mortgage: -1, home: -1 }), '房贷账目无效'],
])('with %s nothing is paid', (_, damage, message) => {
  const save = homeOwner(5000)
  damage(save)
  const before = JSON.stringify(save)
  expect(() => settleMortgage(save.career)).toThrow(message)
  expect(buy(save, 'living-sofa').ok).toBe(false)
  expect(JSON.stringify(save)).toBe(before)
})

test('a wish is paid once and comes true; who has too little keeps it, and a home has a contract of its own', () => {
  const save = familyMan(30000, 'pup')
  const { career } = save
  const price = wish('bone', career.fam)!.price
  expect(['home', 'bone', 'bone', 'nothing'].map(id => fulfil(career, id))).toEqual([false, true, false, false])
  expect([career.cash, career.led!.sp.wish, career.fam.wishes.bone]).toEqual([30000 - price, price, 1])
  career.cash = 1
  expect([fulfil(career, 'dog'), career.cash]).toEqual([false, 1])
})

test('wishes that take up a place, and keepsakes, are on display in their rooms', () => {
  const { career } = familyMan(0)
  // The bike has no place in the home and a shell of 0 counts as not kept, so neither appears.
  // Photo comes before draw by the order of the keepsake table, not of this object.
  Object.assign(career.fam, { hh: 'kid', wishes: { piano: 3, bike: 2 }, keeps: { draw: 2, photo: 1, shell: 0 } })
  expect(view(career, career.fam).displays).toEqual([
    { id: 'piano', name: '给朵朵买台电子琴', space: 'study' },
    { id: 'photo', name: '家人的合照', space: 'study' },
    { id: 'draw', name: '家人的纪念', space: 'study' },
  ])
})

test('each household sees a piece in its own way, and says something of it', () => {
  const desk = HOME_ITEMS.find(({ id }) => id === 'study-desk')!
  expect(visualOf(desk, 'kid')).toEqual({ key: 'study-desk-kid', name: '朵朵的画桌' })
  const said = HOME_ITEMS.flatMap(({ id }) => HH_ORDER.map(household => remarkOn(id, household)))
  expect(said.filter(([by, text]) => !by || !text)).toEqual([])
})

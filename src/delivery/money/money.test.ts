/*
 * Plays the money side of a delivery shift through the real functions: handing over, mishaps,
 * battery, closing and the shop. Most cases build a new save with `newRider` or `workingRider`,
 * act on it, then compare what was returned with what was booked in `career`, so both sides must
 * agree. Amounts ending in `Minor` are tenths of a yuan, while `career.cash` and the ledger `led`
 * are in whole yuan, hence the divisions by 10. The expected figures come from the game's
 * configuration, so retuning a price or a threshold breaks rows here. Refusals are matched by
 * their exact player-facing text.
 */
import { describe, expect, test } from 'vitest'
import { homeOwner } from '../../family/home/home.fixture'
import type { Handoff } from '../constants'
import { receiptModel } from '../drive/shift/models/receipt-model'
import { accept } from '../orders/orders'
import { nextPeriod } from '../periods'
import type { DeliveryOrder, DeliveryProfile } from '../record'
import { carry, handOver, newRider, poseAt, someOffer, UPSTAIRS, workingRider } from '../rider.fixture'
import { snapshot, startPose } from '../run'
import { runOf } from '../shift'
import { bannerSeconds, buyGear, look, useLook } from '../shop/gear'
import { shopModel, titlesModel } from '../shop/models'
import { titleConfig } from '../shop/titles'
import { rank } from '../standing'
import { world } from '../world'
import { canSpare, canSwap, swap, useSpare } from './battery'
import { close, pendingFamilyNetMinor, pendingNetMinor } from './close'
import { energyOf, postCosts } from './costs'
import { crash, injure, settleCollision, violate } from './mishaps'
import { tip } from './rating'
import { rushView } from './rush'

const here = startPose()
const cabinet = poseAt(world().cabinets[0].door)

/**
 * The test takes `rain` and `handoff` out; the remaining fields go to `newRider` as the rider's
 * profile.
 */
interface Moment extends Partial<DeliveryProfile> {
  rain?: true
  /**
   * Left out when he made no choice at the door. A note on the order can then cost no star,
   * because `rate` compares only when both are present.
   */
  handoff?: Handoff
}

/** Of an order for ¥16 that is due after 100 s: seconds taken, stars, bonus, title, reasons. */
const HANDOVERS: [Partial<DeliveryOrder>, Moment, number, number, number, string, string][] = [
  [{}, {}, 70, 5, 48, 'rider', ''],
  [{}, {}, 100, 5, 32, 'rider', ''],
  [{}, {}, 101, 4, 0, 'rider', '超时'],
  [{}, {}, 160, 4, 0, 'rider', '超时'],
  [{}, {}, 161, 3, 0, 'rider', '超时'],
  [{ call: 'replied' }, {}, 160, 5, 0, 'rider', ''],
  [{ call: 'replied' }, {}, 80, 5, 32, 'call', ''],
  [{}, { gear: { heatBag: true } }, 130, 5, 0, 'rider', ''],
  [{}, { gear: { heatBag: true } }, 131, 4, 0, 'rider', '超时'],
  [{}, { rain: true }, 80, 4, 32, 'rider', '雨天没穿雨衣'],
  [{}, { rain: true, gear: { raincoat: true } }, 80, 5, 32, 'rain', ''],
  [{ damaged: true, repaired: true }, {}, 10, 4, 32, 'spill', '餐洒了'],
  [{ damaged: true, excused: true, repaired: true }, {}, 10, 5, 48, 'repair', ''],
  [{ water: 'got' }, {}, 101, 4, 0, 'water', '超时'],
  [{ gate: true, violations: 3 }, {}, 80, 4, 32, 'gate', '路上违章'],
  [{ ...UPSTAIRS, note: 0 }, { handoff: 'door' }, 80, 5, 32, 'note', ''],
  [{ ...UPSTAIRS, note: 0 }, { handoff: 'knock' }, 80, 4, 32, 'rider', '没按备注'],
  [{ ...UPSTAIRS, note: 9 }, { handoff: 'knock' }, 80, 5, 32, 'door', ''],
  [{ along: true }, { period: 'night' }, 80, 5, 32, 'night', ''],
  [{ along: true }, {}, 80, 5, 32, 'along', ''],
  [
    { damaged: true, violations: 1, water: 'need' },
    { rain: true },
    200,
    1,
    0,
    'spill',
    '超时 餐洒了 路上违章 答应的水没带',
  ],
]

describe('a hand-over', () => {
  // The last row of the table shows the floor: 100 s late costs two stars, the spill, the
  // violation and the missing water one each, which makes 0, raised to 1. Its rain gives no
  // reason, since a missing raincoat counts only while all five stars are left.
  test.each(HANDOVERS)('of %o with %o after %d s', (marks, { rain, handoff, ...rider }, seconds, ...expected) => {
    const save = newRider(rider)
    const order = Object.assign(carry(save), marks)
    if (rain) runOf(save)!.weather = 'rain'
    const { stars, bonusMinor, title, reasons, ...paid } = handOver(save, order, seconds, handoff)
    expect([stars, bonusMinor, title, reasons.join(' ')]).toEqual(expected)
    expect(paid).toMatchObject({ payMinor: 160, newTitle: true, waterMinor: marks.water === 'got' ? 40 : 0 })
    // Cash is in yuan and income in tenths, and the rider starts with 1000. Marks such as
    // `violations` are set on the order alone, so no fine is taken from the cash here.
    expect(save.career.cash).toBe(1000 + paid.incomeMinor / 10)
    // A late or imperfect delivery gets no drawn tip, but the water is still paid for: the row
    // with `water: 'got'` at 101 s keeps its 40.
    if (stars < 5 || !paid.onTime) expect(paid.tipMinor ?? 0).toBe(paid.waterMinor)
  })

  test('can earn every title but the limited one', () => {
    const open = titleConfig.filter(title => !title.limited).map(title => title.id)
    // Equality works both ways: a new title that isn't limited needs a row in the table that earns
    // it, and a row can't expect a title missing from the configuration.
    expect(new Set(HANDOVERS.map(row => row[5]))).toEqual(new Set(open))
  })

  test('earns more in a streak, and the prizes of the rush', () => {
    const save = newRider()
    // One save is used for all twelve, so streak and rush carry over. The 101 s delivery is late
    // and sets the streak back to 0.
    const results = [1, 1, 101, 1, 1, 1, 1, 1, 1, 1, 1, 1].map(seconds => handOver(save, carry(save), seconds))
    // After the late third delivery the streak restarts at 1 with the fourth, so the sixth reaches
    // 3 and pays 30, the ninth reaches 6 and pays 60, the twelfth reaches 9 and pays 90.
    expect(results.map(it => it.comboMinor ?? 0)).toEqual([0, 0, 0, 0, 0, 30, 30, 30, 60, 60, 60, 90])
    // The rush counts late deliveries too: the fourth delivery wins 150 although the third was
    // late. A prize is paid once, at the exact count of 4, 7 or 10, and not again for the counts
    // between.
    expect(results.map(it => it.rushMinor ?? 0)).toEqual([0, 0, 0, 150, 0, 0, 300, 0, 0, 500, 0, 0])
    expect(rushView(save)).toEqual({ name: '午高峰', count: 12, next: null, prizeMinor: 0 })
  })

  test.each<[Partial<DeliveryProfile>, number]>([
    [{}, 0.35],
    [{ gear: { 'sticker:heart': true }, look: { sticker: 'heart' } }, 0.4],
    [{ period: 'night' }, 0.5],
  ])('with %o is tipped ¥2 to ¥6 with a chance of %d', (fields, chance) => {
    const save = newRider(fields)
    const [order, profile] = [carry(save), save.career.delivery]
    // The order's id is part of the seed, so varying it gives 10000 separate draws, while the same
    // profile and ids give the same tips again.
    const tips = Array.from({ length: 10000 }, (_, n) =>
      tip(profile, { ...order, id: `run:${n}` }, true, 5, nextPeriod(profile)),
    )
    expect(new Set(tips)).toEqual(new Set([0, 20, 30, 40, 50, 60]))
    // A tip of 0 means none was given, so `filter(Boolean)` counts the tipped ones. The margin is
    // about three standard deviations for this many draws.
    expect(Math.abs(tips.filter(Boolean).length / tips.length - chance)).toBeLessThan(0.015)
  })
})

describe('mishaps', () => {
  // Fees are in tenths of a yuan, so 150 is ¥15. A vehicle makes a slower crash cost money, and a
  // speed that isn't a number costs nothing instead of spreading NaN into the accounts.
  test.each([
    [5.4, false, 0],
    [6.5, false, 150],
    [20, false, 440],
    [3.5, true, 170],
    [Number.NaN, true, 0],
  ])('a crash at %d m/s, into a vehicle: %s, costs %d', (speed, vehicle, fee) =>
    expect(crash(workingRider(), speed, vehicle)).toBe(fee),
  )

  test.each([
    ['them', 240, 0],
    ['themMain', 170, 80],
    ['even', 0, 0],
    ['youMain', 70, 190],
    ['you', 0, 260],
  ] as const)('the verdict %s at 5 m/s brings %d and costs %d', (verdict, claimMinor, repairMinor) => {
    const save = workingRider()
    expect(settleCollision(save, verdict, 5)).toMatchObject({ claimMinor, repairMinor, spilled: 1 })
    // Only when the other side bears all the blame is the spill excused, and `isSpilled` then no
    // longer charges it to the rider in stars.
    expect(!!runOf(save)!.orders[0].excused).toBe(verdict === 'them')
    // With the last argument set, nothing is paid out and the sum he would have had is told in
    // `wantMinor`; the repair is charged as before.
    expect(settleCollision(save, verdict, 5, true)).toMatchObject({ claimMinor: 0, wantMinor: claimMinor, repairMinor })
  })

  test('insurers pay ¥100 in a shift, and the liner saves the meal', () => {
    const save = workingRider({ gear: { liner: true } })
    // 800 of the 1000 is used up, so the next claim is cut to 200 and the one after it to 0. The
    // two speeds also mark the liner's limit: 4.99 m/s keeps the meal, 5 m/s spills it.
    runOf(save)!.claimMinor = 800
    expect(settleCollision(save, 'them', 4.99)).toMatchObject({ claimMinor: 200, capped: true, spilled: 0 })
    expect(settleCollision(save, 'them', 5)).toMatchObject({ claimMinor: 0, capped: true, spilled: 1 })
  })

  test('fines, repairs and electricity are posted once, each in its column', () => {
    const save = workingRider()
    const { career, shift } = save
    Object.assign(shift.delivery, { energy: 'meter', rideDistance: 5400 })
    // `violate` returns how many violations there are, while `injure` and `crash` return fees, so
    // these four numbers can't be summed.
    expect([violate(save), injure(save, 2.9), injure(save, 4), crash(save, 6.5, false)]).toEqual([1, 0, 220, 150])
    const post = () => postCosts(career, career.delivery, shift.delivery)
    // The second posting finds nothing new and gives 0. The first agrees with the ledger: 42 + 15
    // + 2 = ¥59, which is 590 in tenths.
    expect([post(), post()]).toEqual([590, 0])
    expect(career.led).toMatchObject({ fines: 42, repair: 15, energy: 2 })
    expect(energyOf({ ...shift.delivery, priceK: undefined })).toBe(16)
  })
})

describe('the battery', () => {
  test.each([
    [{}, 0.9],
    [{ battery: true }, 1 - 1.4 / 24],
  ] as const)('with %o holds %d after 1.4 km', (gear, level) => {
    const save = workingRider({ gear })
    // The later 900 and NaN must not turn the distance back or charge the battery again: 1400 m
    // stays, and a tenth of the plain battery is used.
    for (const rideDistance of [1400, 900, Number.NaN]) snapshot(save, { ...here, rideDistance }, 90)
    expect(runOf(save)).toMatchObject({ battery: expect.closeTo(level), rideDistance: 1400 })
  })

  test('is swapped at a cabinet, with what else is due; the spare one once', () => {
    const save = workingRider({ gear: { spare: true } })
    const run = save.shift.delivery
    // Two separate refusals: the first is about the place, the second about the battery, which is
    // still full at the cabinet.
    expect([canSwap(save, here).reason, canSwap(save, cabinet).reason]).toEqual(['到换电柜旁边再换', '电是满的'])
    run.battery = 0.95
    crash(save, 3.5, true)
    // The swap settles the crash as well: 170 of the 210 is the repair, which leaves 40 for the
    // swap itself.
    expect(swap(save, 90, cabinet)).toEqual({ costMinor: 210, otherMinor: 170, claimMinor: 0 })
    expect(canSpare(save)).toBe(false)
    run.battery = 0
    expect([useSpare(save, 91), run.battery]).toEqual([true, 1])
    run.battery = 0
    // The battery is empty again, so it is the spent spare that refuses here, not the charge.
    expect(() => useSpare(save, 92)).toThrow('现在不能换备用电池')
    run.energy = 'meter'
    expect(() => swap(save, 93, cabinet)).toThrow('现在不能换电')
  })
})

describe('the close', () => {
  test.each([
    [false, [5, 3, 3, 1], 0.5],
    [true, [5], 1],
  ])('cancels what is in hand; excused: %s', (excused, service, rate) => {
    // The rider already carries one meal, and the big box gives room for the two orders added
    // below.
    const save = workingRider({ gear: { bigBox: true } })
    for (const _ of [1, 2]) accept(save, someOffer(), 80)
    // Only the meal already picked up is named in the refusal; the two orders that are merely
    // accepted are not counted in it.
    expect(() => close(save, 90)).toThrow('手上还有 1 份餐没送')
    // The fourth argument lets the close go ahead with orders in hand. Without an excuse the three
    // cancelled ones add 3, 3 and 1 to the service marks beside the earlier 5; with one, they
    // leave no mark.
    expect(close(save, 90, null, true, excused)).toMatchObject({ cancelled: 3, delivered: 1, playSeconds: 90 })
    expect(save.career.delivery).toMatchObject({ service, period: 'dinner', pose: { x: 500 } })
    expect(rank(save.career.delivery).rate).toBe(rate)
    expect(() => close(save, 90)).toThrow('当前没有外卖班次')
  })

  test('tells which instalment of the home the savings lost', () => {
    const save = workingRider()
    save.career.homeEstate = homeOwner(0).career.homeEstate
    // Copied before the close, because `close` changes `save.career` in place.
    const { cash } = save.career
    const receipt = close(save, 90, null, true)
    expect(save.career.cash).toBeCloseTo(cash - 220)
    expect(receiptModel(receipt).facts).toContainEqual(['房贷还款', '-¥220.0'])
  })

  test('without a delivery uses up no period and no day, and claims reach the family', () => {
    const save = newRider()
    accept(save, someOffer(), 0)
    // Claims stay out of `netMinor`: the shift itself ends at -30, while the family gets 100 - 30
    // = 70 tenths, or ¥7, and cash goes from 1000 to 1007.
    Object.assign(runOf(save)!, { repairMinor: 30, claimMinor: 100 })
    expect([pendingNetMinor(save), pendingFamilyNetMinor(save)]).toEqual([0, 70])
    const receipt = close(save, 9, here)
    expect(receipt).toMatchObject({ netMinor: -30, claimMinor: 100, family: { add: 7, day: 0 } })
    expect(receiptModel(receipt)).toMatchObject({
      net: '-¥3.0',
      facts: expect.arrayContaining([['对方保险赔的', '¥10.0']]),
    })
    expect(save.career).toMatchObject({
      cash: 1007,
      led: { shifts: 0, bk: { ins: 10 } },
      delivery: { totals: { runs: 0 } },
    })
    // A shift without a delivery doesn't use up its meal period, so lunch can be played again.
    expect(nextPeriod(save.career.delivery).id).toBe('lunch')
  })
})

describe('the shop', () => {
  test('refuses with its reason, and changes nothing', () => {
    const save = newRider()
    // One tenth of a yuan short of the ¥2420 for the big box, to test the edge of the price check.
    save.career.cash = 2419.9
    Object.assign(save.career, { energy: { enabled: false } })
    const before = JSON.stringify(save)
    // Plain objects inherit a `constructor`, so a lookup by bare key would find something that
    // isn't gear.
    expect(() => buyGear(save, 'constructor')).toThrow('没有这件装备')
    expect(() => buyGear(save, 'paint:teal')).toThrow('已经有原厂青了')
    expect(() => buyGear(save, 'battery')).toThrow('现在用不上长续航电池')
    expect(() => buyGear(save, 'bigBox')).toThrow('存款不足，需要 ¥2420')
    expect(() => useLook(save, 'bigBox')).toThrow('没有这款外观')
    expect(() => useLook(save, 'paint:sky')).toThrow('还没买天空蓝')
    expect(JSON.stringify(save)).toBe(before)
    expect(shopModel(save).gear.at(-1)).toMatchObject({ idle: true, action: null, note: '打开油电玩法后才用得上' })
  })

  test('shows what is worn, owned and for sale; an unknown or unpaid look is the free one', () => {
    // The paint and the bell that are set here were not bought, so `look` falls back to the free
    // styles. The chime is owned but not worn and is therefore offered for use, not for sale.
    const save = newRider({ gear: { 'bell:chime': true, earbuds: true }, look: { paint: 'gold', bell: 'retro' } })
    expect(look(save.career.delivery)).toMatchObject({ paint: { style: 'teal' }, bell: { value: 'bike-bell' } })
    const horns = shopModel(save).looks[2].items
    expect(horns.map(it => it.action)).toEqual([
      null,
      'dgear-buy:bell:dingdong',
      'dgear-use:bell:chime',
      'dgear-buy:bell:retro',
    ])
    expect([bannerSeconds(null), bannerSeconds(save.career.delivery)]).toEqual([8, 14])
  })

  test('the wall keeps the names of titles to those who have them, or the guide', () => {
    const { career } = newRider({ titles: { rain: 2, comet: 1 } })
    const titles = [
      { name: '？？？', hint: '' },
      { name: '风雨骑士', count: 2, action: 'dtshare:rain' },
    ]
    expect(titlesModel(career, true).titles.slice(0, 2)).toMatchObject(titles)
    const guided = titlesModel({ ...career, titleGuideUnlocked: true }, false)
    // Two titles are stored but `got` is 1, so `comet` isn't counted.
    expect([guided.got, guided.total, guided.titles.filter(it => it.hint).length]).toEqual([1, 12, 11])
  })
})

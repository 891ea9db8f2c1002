/*
 * Checks the texts and figures on the cards of a taxi driver, from the offer through waiting and
 * the ride to the bill. Drives and orders come from the shared fixture, and a test overrides only
 * what its case is about before handing them to the projecting functions. Many expected values are
 * worked out from several fields, so the numbers in a record have to fit together: changing one of
 * them can move a sum, a share or a chip elsewhere.
 */
import { describe, expect, test } from 'vitest'
import type { Challenge } from '../../../career/record'
import { trafficCar } from '../../../sim/test-drive.fixture'
import { newChase } from '../../../taxi/chase/record'
import type { TaxiBill, TaxiOffer } from '../../../taxi/types'
import { paidChips, projectFareBill } from './fare-bill'
import { challengeLine, projectIdleCard } from './idle-card'
import { projectOfferCard } from './offer-card'
import { projectChaseState, projectOrderCard } from './order-cards'
import { energyView, onOrder, options, phoneDrive, ringing, toStation } from './phone-drive.fixture'

/**
 * Makes an offer with nothing special about it, so that a badge or note can come only from what
 * the caller adds. The same energy view is given to the drive, for the warning about range.
 */
const offered = (more: Partial<TaxiOffer>, energy = energyView()) => {
  const sim = ringing({ energyView: () => energy })
  const offer: TaxiOffer = {
    ...sim.offer!,
    ...{ surge: 1, rain: 1, big: false, chase: false, hwy: '', serviceMultiplier: undefined, ...more },
  }
  // A passenger in the overrides has already replaced the whole one of the fixture, so name and
  // tag are filled in again. His own fields come last, or the undefined reg would wipe out a
  // regular's story.
  offer.pax = { ...offer.pax, name: '老周', tag: { id: 'normal', label: '', mul: 1 }, reg: undefined, ...more.pax }
  return projectOfferCard(sim, offer, options)
}
/**
 * The story counts from zero here and from one on the card: ep 1 of n 5 reads 2/5.
 */
const reg = { id: 'zhou', ep: 1, n: 5, memo: '修好了收音机' }
const pax = (part: Partial<TaxiOffer['pax']>) => part as TaxiOffer['pax']

describe('an offer', () => {
  // Surcharges are added, 1 + 0.4 + 0.5 = 1.9, but under fareVersion 1 they are multiplied, 1.2 ×
  // 1.2 = 1.44. A regular takes the badge even when there is a surcharge. The service of a family
  // is told in the note and leaves the badge empty.
  test.each<[string, Partial<TaxiOffer>, badge: string | undefined, note: string]>([
    ['ordinary', {}, undefined, ''],
    ['in a storm at rush hour', { surge: 1.4, rain: 1.5 }, '暴雨加价 1.9 倍', ''],
    ['in snow', { rain: 1.2, weatherKind: 'snow' }, '雪天加价 1.2 倍', ''],
    ['of an older rule', { surge: 1.2, rain: 1.2, fareVersion: 1 }, '雨天加价 1.44 倍', ''],
    ['of a regular', { surge: 1.4, pax: pax({ reg }) }, '熟客', '熟客老周 · 故事 2/5 · 上次：修好了收音机'],
    ['far away', { big: true, hwy: '机场 T2' }, '走高速 · 远途 ×1.3', '走机场高速 · 区间测速 120 · 高速费乘客出'],
    [
      'of a family',
      { serviceMultiplier: 1.2, serviceLabel: '多人家庭接送', pax: pax({ partySize: 4 }) },
      ...([undefined, '多人家庭接送 · 4 人 · 整单加价 ×1.2'] as const),
    ],
  ])('%s', (_, offer, badge, note) => {
    const card = offered(offer)
    expect(card.badge?.text).toBe(badge)
    expect(card.note).toBe(note)
  })

  test('counts down, and warns of a ride that is too far', () => {
    const energy = energyView({ rangeKm: 8.4 })
    // The 0.2 s left are rounded up to a full second. The ring's offset is the share of time gone:
    // 81.7 × (1 - 0.2 / 15) = 80.6. The ride of 9.5 km alone is longer than the range of 8.4 km.
    expect(offered({ ttl: 0.2, ttl0: 15, km: 9.5, pickKm: 0.8 }, energy)).toMatchObject({
      ...{ seconds: 1, dash: '81.7', dashOffset: '80.6', rangeNote: '续航约 8.4 km，本单约 10 km' },
    })
  })
})

describe('waiting for orders', () => {
  test('rests while the car refuels', () => {
    const sim = phoneDrive()
    expect(projectIdleCard(sim, options, toStation).go).toMatchObject({ disabled: true, label: '补能期间暂停新单' })
    // Set on the same drive, which is still refuelling: the end of the shift outweighs that, and
    // the button goes away instead of being disabled.
    Object.assign(sim, { ending: true })
    expect(projectIdleCard(sim, options, toStation)).toMatchObject({ go: null, status: 'ending' })
  })

  test('counts the hours of a night shift from six', () => {
    const sim = phoneDrive()
    // With no start of its own the shift is counted from 18:00, minute 1080, so 1145 gives 65
    // minutes.
    Object.assign(sim.shift, { kind: 'night', start: undefined, clock: 1145 })
    expect(projectIdleCard(sim, options, null).online).toBe('1:05')
  })

  test('measures the driver by his friend, in the same challenge only', () => {
    const sim = phoneDrive()
    // Fines count against the day's result, which may fall below zero.
    sim.shift.today.fines = 12.5
    const friend = { n: 300 } as Challenge
    expect(challengeLine(friend, sim)).toBe('挑战目标 ¥300 · 当前 -¥12.5')
    // The friend's record differs only in its dd, and that is enough to drop the line.
    expect(challengeLine({ ...friend, dd: 20260101 }, sim)).toBeNull()
  })
})

describe('an order', () => {
  // In the first row the car is both in the wrong lane and still moving; the lane is told first,
  // since stopping there wouldn't help.
  test.each([
    [{ x: 0, v: 5 }, '请停到最右侧车道'],
    [{ x: 3.5, v: 5 }, '停稳，等乘客上车'],
    [{ x: 3.5, v: 0 }, ''],
  ])('tells how to stop 20 m before the passenger: %o', (p, warn) => {
    const sim = onOrder('pickup', { z: 120 })
    Object.assign(sim.p, p)
    expect(projectOrderCard(sim, sim.order, options)).toMatchObject({ warn })
  })

  test('shows a song as it is called, and the other answers in the words of the family', () => {
    // With song set, the first answer is a title and must stay as written, even where it holds a
    // placeholder; the question and the other answer go through familyText. The bar shows 3 of 12
    // seconds, 25%.
    const chatQ = { src: { q: '', a: [] }, q: '{ba}听歌吗？', a: ['{ba}', '{ba}的歌'], left: 3, left0: 12, song: true }
    const sim = onOrder('trip', { chatQ })
    const card = projectOrderCard(sim, sim.order, { ...options, familyText: text => text.replace('{ba}', '爸爸') })
    expect(card).toMatchObject({
      chat: { question: '爸爸听歌吗？', answers: ['{ba}', '爸爸的歌'], width: '25%' },
      chase: null,
    })
  })

  test('tells what the ride earns and costs beside the fare', () => {
    // The service fees of 35 include the 30 for cleaning; the 5 that remain are the charge for the
    // missed destination.
    const order = { flags: { sec: true }, toll: 18, serviceFees: 35, cleaningFee: 30, missedDest: 1, expect: 90 }
    const sim = onOrder('trip', order, { energyView: () => energyView({ tone: 'critical' }) })
    sim.t = sim.order.startT + 40
    const card = projectOrderCard(sim, sim.order, options)
    // Checking the kind narrows the union to the card that has chips; any other card would give
    // false and fail the comparison.
    expect(card.kind === 'trip' && card.chips.map(({ text }) => text)).toEqual([
      ...['快送 1:00', '区间超速', '高速费 ¥18 乘客付', '错过终点 1 次 · 扣费 ¥5.0', '吐车清洁费 ¥30', '电量低'],
    ])
  })

  test('sees a followed car slip away', () => {
    // 30 of 70 seconds make 42.8 percent, shown as 42. The bar shrinks as the gap grows, yet the
    // first state warns although its bar is full.
    const chase = { ...newChase(), state: 'on', t: 30, dur: 70, lost: 1.2 } as const
    const states = [15, 90, 140].map(gap =>
      projectChaseState(phoneDrive(), { ...chase, car: trafficCar({ z: 102 + gap, len: 4.5 }) }),
    )
    expect(states).toMatchObject([
      { width: '100%', className: '', distance: 60, progress: 42, warn: '要跟丢了！' },
      { width: '35%', className: 'mid' },
      { width: '0%', className: 'low', distance: 560 },
    ])
  })
})

/**
 * Totals here contain their parts: the tip of 37 holds 5 for style, 4 for the chat and the gift of
 * 8, and the fees of 40 hold 30 for cleaning.
 */
const rich: TaxiBill = {
  ...{ fare: 100, km: 12, mins: 20, detoured: true, waivedMins: 3, elapsedMins: 23, carProduct: '专车', mult: 1.9 },
  ...{ surge: 1.4, rain: 1.2, weatherKind: 'rain', big: true, fareVersion: 2, bigMultiplier: 1.3 },
  ...{ missedDest: 2, serviceFees: 40, cleaningFee: 30, comm: 0.08, income: 92, tip: 37, styleTip: 5, chatTip: 4 },
  ...{ regGift: 8, racerTip: 0, speedBonus: 6, lawBonus: 7.5, fastR: 1.25, chase: '', stars: 5, comment: '稳' },
  ...{ pax: {} as TaxiBill['pax'], rated: 0, hwy: '', toll: 18, grow: 2, score: 4.9 },
  reg: { id: 'zhou', name: '老周', ep: 2, n: 5, revisit: false, bye: '', gift: 8 },
}

describe('the bill', () => {
  const rows = (bill: TaxiBill) =>
    projectFareBill(phoneDrive(), bill, options).rows.map(({ label, amount }) => `${label} ${amount}`)

  test('says how the fare came about, and what is left of it', () => {
    // The last row is 92 + 6 + 7.5 - 10 - 30 = 65.5. The toll is the passenger's and the tips
    // aren't fare, so neither is in it.
    expect(rows(rich)).toEqual([
      ...['起步价（含 2 公里） ¥15.00', '里程费 10.0 公里 ¥40.00', '时长费 20 分钟 ¥10.00', '车型（专车） ×1.9'],
      ...['时段加价 +40%', '雨天加价 +20%', '远途大单 +30%', '加价合计 · 先相加再计费 ×1.9'],
      ...['绕行里程与耗时 不收费', '实际用时 23 分钟', '长时间停留减免 3 分钟不收费', '合计车费 ¥100.0'],
      ...['高速费（乘客承担） ¥18.0', '铜牌服务费 8% -¥8.0', '极速送达奖励 +¥6.0', '全程不超速奖励 +¥7.5'],
      ...['错过终点扣费 · 2 次 -¥10.0', '乘客吐车清洁费 -¥30.0', '本单收入 ¥65.5'],
    ])
  })

  test('multiplies the factors of an order from before', () => {
    const old = rows({ ...rich, fareVersion: undefined, bigMultiplier: undefined })
    // The slice skips the base fare, distance, time and car. That the detour follows the three
    // factors directly shows that the row with their sum is left out.
    expect(old.slice(4, 8)).toEqual(['时段加价 ×1.4', '雨天加价 ×1.2', '远途大单 ×1.8', '绕行里程与耗时 不收费'])
  })

  test('splits the tips by what they were given for', () => {
    // What no reason accounts for becomes the plain tip: 37 - 5 - 4 - 8 = 20. A racerTip of 0 gets
    // no chip.
    expect(paidChips(rich).map(({ label, amount }) => [label, amount])).toEqual([
      ...[['车费', 92] as const, ['极速送达', 6] as const, ['不超速', 7.5] as const, ['技术打赏', 5] as const],
      ...[['聊得投机', 4] as const, ['老周的心意', 8] as const, ['乘客小费', 20] as const],
      ...[['错过终点扣费', -10] as const, ['清洁费', -30] as const],
    ])
  })

  test('may leave the driver with less than nothing', () => {
    const sim = onOrder('paid', { result: { ...rich, income: 10, serviceFees: 80, tip: 0 } })
    // 10 + 6 + 7.5 - 80 = -56.5; the total is given without its sign, which totalNegative carries.
    // The passenger pays 118, the fare of 100 and the toll of 18, whatever the driver is left
    // with.
    expect(projectOrderCard(sim, sim.order, options)).toMatchObject({
      total: '56.5',
      totalNegative: true,
      paid: '118.0',
    })
  })
})

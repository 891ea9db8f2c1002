/*
 * Follows an order from the drawn offer through the waiting pool and acceptance to the planned
 * route. Offers depend on the profile's seed and a sequence number, so the tests can expect exact
 * figures and compare draws. Times are seconds passed in by hand; no real clock is involved. The
 * pool is given its own time, while the end of the period and the surge follow the run that
 * `snapshot` moves on. The route planner is held against a plain search through all sequences,
 * which repeats its timing rules independently, so a change to those rules must be made in both.
 */
import { describe, expect, test } from 'vitest'
import { rng } from '../../core/random'
import { parseSave } from '../../shell/save/parse'
import { deliveryConfig } from '../constants'
import { gridDistance, type Point } from '../district/geometry'
import { period } from '../periods'
import type { DeliveryOrder, DeliveryProfile } from '../record'
import { atShop, carry, newRider, poseAt, someOffer, UPSTAIRS } from '../rider.fixture'
import { snapshot, start, startPose } from '../run'
import { runOf } from '../shift'
import { serviceScore } from '../standing'
import { address, gateOf, merchant } from '../world'
import { answerWater } from './customers'
import { errandSeconds, gateWalk, upSeconds } from './estimates'
import { type OfferPool, refill } from './offer-pool'
import { type Job, type OfferModifiers, offer, termsOf } from './offers'
import { accept, canPickup, orderFrom, pickup, report, transfer } from './orders'
import { forecast, plan, planFor } from './plan'

const here = startPose()
const lunch = deliveryConfig.periods[0]
/**
 * Shared by many tests, which spread it into a copy when they need other fields.
 */
const profile = newRider().career.delivery
/**
 * Draws with the sequence numbers 0 to 999 from one place and one time, so the sample is the same
 * in each run for the same seed.
 */
const many = (modifiers: OfferModifiers) =>
  Array.from({ length: 1000 }, (_, seq) => offer(profile, seq, here, 0, modifiers)!)
/**
 * A sticker has to be owned as well as worn, since a look that wasn't bought has no effect.
 */
const wearing = (style: string): Partial<DeliveryProfile> => ({
  gear: { [`sticker:${style}`]: true },
  look: { sticker: style },
})

describe('an offer', () => {
  // A hundred past deliveries, enough for the far order to carry the tag 高价.
  const diamond = { history: { delivered: 100, incomeMinor: 0 } }
  test.each<[Partial<Job>, OfferModifiers, Partial<DeliveryProfile>, number[], string]>([
    [{}, {}, {}, [461, 92, 21, 189], ''],
    [{ type: 'urgent' }, {}, {}, [645, 258, 21, 141], '加急'],
    [{ type: 'urgent' }, { surge: true }, {}, [675, 270, 21, 141], '加急 爆单'],
    [{ gate: true }, {}, {}, [567, 113, 21, 221], '门禁'],
    [{ prep: 70, slow: true, type: 'soup' }, {}, {}, [507, 101, 70, 199], '汤品'],
    [UPSTAIRS, {}, {}, [637, 127, 21, 242], ''],
    [{}, { rain: true }, {}, [524, 105, 21, 189], '雨天'],
    [{}, { rain: true }, wearing('dots'), [536, 107, 21, 189], '雨天'],
    [{ type: 'far' }, {}, diamond, [593, 119, 21, 189], '远单 高价'],
  ])('over 400 m with %o, %o, %o', (job, modifiers, rider, figures, tags) => {
    const terms = termsOf(
      { kind: 'door', distance: 400, prep: 20.5, ...job },
      { ...profile, ...rider },
      { peak: true, ...modifiers },
    )
    // In the first row the bonus is a fifth of the pay, 92 of 461, and the 20.5 s of cooking are
    // rounded up to 21. An urgent order has a bonus of two fifths, 258 of 645, and less time.
    expect([terms.payMinor, terms.bonusMinor, terms.prepSeconds, terms.promiseSeconds]).toEqual(figures)
    expect(terms.tags.join(' ')).toBe(tags)
  })

  test('is the same after a reload, and in every version', () => {
    // Goes through text and the parser as a stored save does, so the seed has to survive both.
    const reloaded = parseSave(JSON.stringify(newRider())).career.delivery!
    const drawn = offer(profile, 3, here, 5, { peak: true, period: lunch })
    expect(offer(reloaded, 3, here, 5, { peak: true, period: lunch })).toEqual(drawn)
    // Pins the outcome of one draw. Adding, removing or reordering random draws shows up here,
    // because the later fields would then get other numbers.
    expect(drawn).toMatchInlineSnapshot(`
      {
        "addressId": "blk02:2",
        "bonusMinor": 113,
        "createdAt": 5,
        "distance": 394,
        "expiresAt": 45,
        "floor": 8,
        "id": "offer:3",
        "kind": "up",
        "lift": "elevator",
        "merchantId": "coffee",
        "note": 0,
        "payMinor": 567,
        "prepSeconds": 78,
        "promiseSeconds": 231,
        "room": 801,
        "seq": 3,
        "tags": [],
      }
    `)
  })

  test('fits its address', () => {
    const offers = many({})
    const homeOf = (it: (typeof offers)[number]) => address(it.addressId)!
    // Joins the kind of home, the way of delivery and the lift. `trim` removes the space that a
    // missing lift leaves, and the set must match exactly, so a new combination fails too.
    const ways = new Set(offers.map(it => [homeOf(it).kind, it.kind, it.lift].join(' ').trim()))
    expect([...ways].sort().join()).toBe(
      'backrow door,office desk,office locker,tower door,tower up elevator,tower up stairs,walkup door,walkup up stairs',
    )
    for (const it of offers) {
      expect(gridDistance(merchant(it.merchantId)!.door, homeOf(it).door)).toBeGreaterThanOrEqual(
        it.type === 'far' ? 480 : 150,
      )
      // An offer has at most one of these extras.
      expect([it.gate, it.call, it.water].filter(Boolean).length).toBeLessThan(2)
      expect(!it.gate || !!gateOf(homeOf(it))).toBe(true)
    }
  })

  test.each([
    [4.8, false, 0.2],
    [4.8, true, 0.4],
    [4.6, false, 0.1],
    [4.59, true, 0],
  ])('at a score of %d, in a surge: %s, is urgent with a chance of %d', (service, surge, share) => {
    // Far orders are taken out first: `type` holds one value, so they can't be urgent and would
    // lower the share.
    const near = many({ period: lunch, service, surge }).filter(it => it.type !== 'far')
    // One digit allows a difference of just under 0.05, enough for a sample. For a share of 0 nine
    // digits are asked, so a single urgent offer fails.
    expect(near.filter(it => it.type === 'urgent').length / near.length).toBeCloseTo(share, share ? 1 : 9)
  })
})

describe('the pool', () => {
  test('holds three, lets them expire, and is emptied when the period is over', () => {
    const save = newRider()
    const pool: OfferPool = { offers: [] }
    for (let time = 0; time < 39; time += 0.5) refill(save, pool, time, here)
    // Three offers took three numbers, so each was found on the first attempt. At 39.5 the pool is
    // full and nothing has expired, hence `false`.
    expect([pool.offers.length, save.career.delivery.offerSeq, refill(save, pool, 39.5, here)]).toEqual([3, 3, false])
    // At 40 the offer numbered 0 runs out, and its place is filled in the same call by number 3.
    expect([refill(save, pool, 40, here), pool.offers.map(it => it.seq)]).toEqual([true, [1, 2, 3]])
    start(save, here)
    snapshot(save, here, 900)
    // The run stands at 900 s, when the period is over. The first call reports the loss of the
    // offers; the later one has nothing left to lose.
    expect([refill(save, pool, 41, here), pool.offers, refill(save, pool, 99, here)]).toEqual([true, [], false])
  })

  test('fills sooner with the star and in a surge, and a bad score shortens its offers', () => {
    // `time` moves only the run, to 360 s for the surge, while `refill` is given 0. So `nextAt` is
    // the wait itself and `expiresAt` the life of the offer.
    const first = (fields: Partial<DeliveryProfile>, time = 0) => {
      const save = newRider(fields)
      const pool: OfferPool = { offers: [] }
      start(save, here)
      snapshot(save, here, time)
      refill(save, pool, 0, here)
      return { wait: pool.nextAt!, life: pool.offers[0].expiresAt }
    }
    const { wait, life } = first({})
    // The same seed and sequence number give the same basic wait, so the quotients show the bare
    // factors: 0.9 for the star and 0.5 for the surge.
    expect([first(wearing('star')).wait / wait, first({}, 360).wait / wait]).toEqual([expect.closeTo(0.9), 0.5])
    expect([life, first({ service: [3, 3, 3] }).life]).toEqual([40, 28])
    // The clock counts minutes of the day and wraps: 1440 + 700 is lunch on the next day. A time
    // between periods and one before zero have no period.
    expect([810, 1440 + 700, -30].map(clock => period(clock)?.id)).toEqual([undefined, 'lunch', undefined])
  })
})

describe('an order', () => {
  test.each<[Partial<DeliveryProfile>, number[]]>([
    [{}, [100, 160]],
    [{ gear: { bigBox: true } }, [100, 160, 220]],
    [{ gear: { bigBox: true }, history: { delivered: 60, incomeMinor: 0 } }, [100, 160, 220, 280]],
  ])('is stacked with more time, as far as %o can carry', (fields, due) => {
    const save = newRider(fields)
    const orders = due.map(() => accept(save, someOffer(), 0, atShop(someOffer())))
    // Each order on top of the first gets 60 s more and is marked `along`, so three fall due at
    // 100, 160 and 220.
    expect(orders.map(it => [it.dueAt, !!it.along])).toEqual(due.map((time, index) => [time, index > 0]))
    // The row above has filled the rider's capacity: two orders, three with the big box, four with
    // 60 past deliveries as well.
    expect(() => accept(save, someOffer(), 0)).toThrow('手上的单满了')
  })

  test('that is refused leaves the save as it was', () => {
    const save = newRider()
    const order = accept(save, someOffer({ prepSeconds: 20 }), 0, here)
    // Taken after the accepted order, so all the refusals below are tried on a save with a running
    // shift.
    const before = JSON.stringify(save)
    // Accepting at exactly `expiresAt` is already too late.
    expect(() => accept(save, someOffer({ expiresAt: 5 }), 5)).toThrow('这张单已经被抢走了')
    expect(() => accept(save, someOffer(), 900)).toThrow('饭点结束了，不再接新单')
    expect(() => pickup(save, order.id, 30, here)).toThrow('到店再取餐')
    // A time that isn't a number must not count as past the moment the meal is ready.
    expect(() => pickup(save, order.id, Number.NaN, atShop(order))).toThrow('出餐中')
    expect(() => transfer(save, 'none', 30)).toThrow('取了餐的单不能转')
    expect(() => start(save, here)).toThrow('先完成当前职业的班次')
    expect(canPickup(save, order.id, 5, atShop(order)).wait).toBe(15)
    // These two don't throw; the bad position and the endless time are ignored. Had they been
    // stored, JSON would write them as `null` and the comparison would fail.
    snapshot(save, { ...here, x: Number.NaN }, 50)
    snapshot(save, here, Infinity)
    expect(JSON.stringify(save)).toBe(before)
  })

  test.each([
    [5, 40],
    [50, 20],
    [61, 0],
  ])('of a kitchen that takes 70 s, reported at %d, gains %d s once', (time, extra) => {
    const save = newRider()
    const order = accept(save, someOffer({ prepSeconds: 70 }), 0, here)
    // With 65 s of cooking left the report gains 40 s, with 20 s left it gains 20. With 9 s left
    // it is refused, so that row tests only the error below.
    if (extra) expect(report(save, order.id, time, atShop(order))).toBe(extra)
    // For the first two rows this is the second report on the same order, which must not add time
    // again.
    expect(() => report(save, order.id, time, atShop(order))).toThrow('现在不能报备')
    expect(order.dueAt).toBe(100 + extra)
  })

  test('is handed on for nothing once', () => {
    const save = newRider()
    // The elements are evaluated from left to right, so the score is read after the transfer. The
    // second one isn't free and lowers it from 4.8 to 4.71.
    const handOn = () => [transfer(save, accept(save, someOffer(), 0).id, 0).free, serviceScore(save.career.delivery)]
    expect([handOn(), handOn()]).toEqual([
      [true, 4.8],
      [false, 4.71],
    ])
  })
})

describe('the plan', () => {
  test('counts what the rider does on foot, with his gear', () => {
    const seconds = (visit: object) => Object.values(visit).map(value => Number(value.toFixed(2)))
    const quick = { ...profile, ...wearing('bolt') }
    // Handing over takes 0.8 s whatever the pace; only the 1.4 s of walking shrink with the
    // sticker, to 1.27.
    expect([errandSeconds(profile), errandSeconds(quick)].map(seconds)).toEqual([
      [2.2, 1.4],
      [2.07, 1.27],
    ])
    // A lift takes the same time for any floor. The way up is longer here partly because the lift
    // must be called.
    expect(seconds(upSeconds({ lift: 'elevator', floor: 6 }, profile))).toEqual([14, 13.8])
    expect(seconds(upSeconds(UPSTAIRS, profile))).toEqual([14.2, 13.4])
    // Going down counts half the climb, so the pads save 1.08 s on the way up and 0.54 s on the
    // way down.
    expect(seconds(upSeconds(UPSTAIRS, { ...profile, gear: { kneePads: true } }))).toEqual([13.12, 12.86])
  })

  /** Late orders, late seconds and the end of each sequence, worked out the slow way. */
  function allScores(left: DeliveryOrder[], at: Point, now: number, shop = '', late = 0, seconds = 0): number[][] {
    // Seconds are rounded at the end only, so that tiny differences in adding up don't decide
    // which sequence is best.
    if (left.length === 0) return [[late, Math.round(seconds), now]]
    return left.flatMap(order => {
      const others = left.filter(it => it !== order)
      // The next stop follows from the stage: the customer's door once the meal is picked up, the
      // shop before that.
      const { door } = order.stage === 'picked' ? address(order.addressId)! : merchant(order.merchantId)!
      const arrival = now + gridDistance(at, door) / 5.5
      if (order.stage === 'accepted') {
        // He waits for a meal that isn't ready. The 3.6 s for going in and out, 2.2 + 1.4, are
        // counted once for meals taken one after another at the same shop.
        const end = Math.max(arrival, order.readyAt) + (shop === order.merchantId ? 0 : 3.6)
        // The order stays in the list as picked, so its delivery can come at any later point. Four
        // accepted orders make 8 stops and 2520 sequences.
        return allScores([...others, { ...order, stage: 'picked' }], door, end, order.merchantId, late, seconds)
      }
      const { to, back } = order.kind === 'up' ? upSeconds(order, profile) : errandSeconds(profile)
      const gate = gateWalk(order, profile)
      // Lateness is measured when the meal changes hands, so just the walk in from the gate
      // counts, half of the total. The way back delays the following stops.
      const behind = Math.max(0, arrival + to + gate / 2 - order.dueAt)
      return allScores(others, door, arrival + to + back + gate, '', late + Math.sign(behind), seconds + behind)
    })
  }

  test('is the best of all sequences', () => {
    // A fixed seed, so a failing round can be repeated.
    const random = rng(9)
    for (let round = 0; round < 40; round++) {
      const orders = Array.from({ length: 1 + (round % 4) }, (_, index): DeliveryOrder => {
        // The index serves as id, which lets the last stop of the path be looked up in `orders`
        // again below.
        const order = orderFrom(offer(profile, round * 4 + index, here, 0)!, `${index}`, 0, 0)
        return { ...order, stage: random() < 0.3 ? 'picked' : 'accepted', dueAt: 40 + random() * 400 }
      })
      // Fewest late orders come first, then the fewest seconds late, then the earliest end.
      const [best] = allScores(orders, here, 0).sort((a, b) => a[0] - b[0] || a[1] - b[1] || a[2] - b[2])
      const { path, done } = planFor(orders, profile, here, 0)
      // `done` holds the moment of each hand-over, so the end of the route needs the way back and
      // the other half of the gate walk added.
      const behind = orders.map(it => Math.max(0, done[it.id] - it.dueAt))
      const last = orders[Number(path.at(-1)!.id)]
      const end =
        done[last.id] + (last.kind === 'up' ? upSeconds(last, profile).back : 1.4) + gateWalk(last, profile) / 2
      expect([behind.filter(Boolean).length, Math.round(behind.reduce((a, b) => a + b)), expect.closeTo(end)]).toEqual(
        best,
      )
    }
  })

  test('goes by the water shop', () => {
    const save = newRider()
    const order = carry(save, { water: true, promiseSeconds: 80 })
    const at = poseAt({ x: 42, z: 0 })
    const doneAt = () => planFor([order], profile, at, 0).done[order.id]
    // Rides 28.32 m at 5.5 m/s and takes 2.2 s to hand over, about 7.35 s in all.
    expect(doneAt()).toBeCloseTo(28.32 / 5.5 + 2.2)
    answerWater(save, order.id, true, at)
    // Once the water is promised, the detour to the shop comes before the hand-over.
    expect(doneAt()).toBeGreaterThan(40)
  })

  test.each([
    [1, true],
    [100, false],
    [-1, false],
  ])('warns that an offer makes an order with %d s to spare late: %s', (spare, warns) => {
    const save = newRider()
    const order = carry(save, { addressId: 'blk32:4' })
    const at = atShop(order)
    // Sets the deadline from the planner's own result, so `spare` is exactly the slack. At -1 the
    // order is late already, and the new offer isn't blamed for it.
    order.dueAt = planFor([order], profile, at, 0).done[order.id] + spare
    const { eta, ...rest } = forecast(save, someOffer({ addressId: 'blk01:1', promiseSeconds: 20 }), at, 0)
    // Due at 80 because an order taken on top of another gets 60 s beyond its own promise of 20.
    expect([eta < 80, rest]).toEqual([true, { due: 80, hurt: warns ? [order.id] : [] }])
  })

  test('sorts more orders than can be searched', () => {
    const save = newRider()
    start(save, here)
    // Five orders are more than `accept` allows in these tests, so they are put into the run
    // directly.
    runOf(save)!.orders = [50, 40, 30, 20, 10].map((promiseSeconds, index) => ({
      ...orderFrom(someOffer({ promiseSeconds }), `${index}`, 0, 0),
      stage: index < 2 ? 'picked' : 'accepted',
    }))
    expect(
      plan(save, here, 0)
        .map(stop => stop.id)
        .join(''),
    ).toBe('10432')
  })
})

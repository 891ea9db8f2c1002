/*
 * Runs one shift through a test game's transactions and storage with exact sums, then plays long
 * careers made of random steps. In those, career drives the loop: act takes one step, partly by
 * way of mishap and nextStop, and returns the change in cash it expects. career adds that to a
 * count of its own and compares it with the save's books after each step. The steps are drawn from
 * one seeded stream, so a career can be repeated exactly, which the last test relies on.
 */
import { expect, test } from 'vitest'
import type { Save } from '../career/record'
import { pick, type Random, rng } from '../core/random'
import { CONTRACT } from '../family/home/estate'
import { parseSave } from '../shell/save/parse'
import { reopened, testGame } from '../shell/test-game.fixture'
import { deliveryConfig } from './constants'
import { canSpare, canSwap, swap, useSpare } from './money/battery'
import { close } from './money/close'
import { crash, damage, injure, settleCollision, spill, violate } from './money/mishaps'
import { deliver } from './money/pay'
import { answerCall, answerWater, buyWater, callRang } from './orders/customers'
import { type OfferPool, refill } from './orders/offer-pool'
import { accept, canPickup, canReport, canTransfer, pickup, report, transfer } from './orders/orders'
import { plan } from './orders/plan'
import { energyOn, periodOver } from './periods'
import { atHome, atShop, carry, newRider, poseAt } from './rider.fixture'
import { snapshot, startPose } from './run'
import { inspect } from './save/check-save'
import { orderOf, orders, runOf } from './shift'
import { buyGear, gearItem, LOOKS, look, owns, useLook } from './shop/gear'
import { install } from './shop/install'
import { capacity } from './standing'
import { world } from './world'

const FOR_SALE = [...deliveryConfig.gear, ...Object.values(LOOKS).flat()].filter(item => item.priceMinor)
const cabinet = poseAt(world().cabinets[0].door)
/**
 * Rounds, because sums of yuan in floating point can miss a tenth by a hair; 93.2 becomes 932.
 */
const minor = (yuan: number) => Math.round(yuan * 10)

function buyHome({ career }: Save): void {
  const mortgage = { version: 1, ...CONTRACT, paidTerms: 0 }
  Object.assign(career.homeEstate, { version: 2, foundation: { source: 'wish-home' }, mortgage })
}

test('the App, all of the shop and a shift go through the game’s own transactions and storage', async () => {
  const made = testGame()
  const { game, seen } = made
  const transact = (change: (save: Save) => unknown) => game.transactions.begin('delivery', 'test', '', change)
  await game.loading.load()
  // One unit of 0.1 yuan below the price, so the refusal is tested right at its edge.
  game.data.career.cash = 549.9
  expect([await transact(install), seen.toasts.at(-1)]).toEqual([false, '存款不足，安装需要 ¥550'])
  game.data.career.cash = 550
  expect(() => install({ ...game.data, shift: { kind: 'day' } } as Save)).toThrow('收班后再安装新的职业')
  // The second install also succeeds but charges nothing: cash ends at 0 and the app column at
  // 550.
  expect([await transact(install), await transact(install)]).toEqual([true, true])
  expect(game.data).toMatchObject({ v: 7, career: { cash: 0, deliveryAppInstalled: true, led: { sp: { app: 550 } } } })

  game.data.career.cash = FOR_SALE.reduce((sum, item) => sum + item.priceMinor, 0) / 10
  for (const { id } of FOR_SALE) expect(await transact(save => buyGear(save, id)), id).toBe(true)
  await transact(save => useLook(save, 'paint:mint'))
  expect(look(game.data.career.delivery)).toMatchObject({ paint: { style: 'mint' }, sticker: { style: 'dots' } })
  expect(game.data.career).toMatchObject({ cash: 0, net: 0 })

  buyHome(game.data)
  game.data.career.adBuff = { day: 0, views: {}, stored: { income: 1 } }
  const order = carry(game.data, { payMinor: 3000 })
  violate(game.data)
  expect(await game.saves.save()).toBe(true)
  await transact(save => deliver(save, order.id, 90, atHome(order)))
  await transact(save => close(save, 95, atHome(order)))

  const next = reopened(made).game
  await next.loading.load()
  // ¥300 and ¥3.2 on time, less the fine of ¥20; then the blessing's ¥30, and the instalment of ¥220.
  const lastRun = { netMinor: 2832, stars: 4, adBuff: { totalMinor: 300 }, mortgage: { paidMinor: 2200 } }
  // The shift's own result of 283.2 leaves the blessing out, net counts it and is 313.2, and the
  // instalment is spending, so cash is 313.2 - 220 = 93.2.
  expect(next.data).toMatchObject({ v: 9, shift: null })
  expect(next.data.career).toMatchObject({
    cash: 93.2,
    fam: { got: 283.2, day: 1 },
    led: { gross: 300, bonus: 3.2, fines: 20, adBuff: 30, net: 313.2, shifts: 1, sp: { mortgage: 220 } },
    delivery: { lastRun, service: [3, 4], period: 'dinner' },
  })
})

/** One allowed thing that a rider may do now. Returns what the rule says has reached his cash. */
function act(save: Save, pool: OfferPool, random: Random): number {
  const profile = save.career.delivery!
  const run = runOf(save)
  const at = run?.pose ?? startPose()
  const time = run ? run.time + random() * 30 : 0
  // One roll is tested against rising limits, and a case that is not allowed falls through to the
  // next: 0.03 during a shift tries a swap and, if canSwap refuses, becomes a mishap.
  const roll = random()
  snapshot(save, { ...at, rideDistance: (run?.rideDistance ?? 0) + random() * 200 }, time)
  refill(save, pool, time, at)

  if (!run && roll < 0.2) {
    const { id, priceMinor } = pick(random, FOR_SALE)
    const isUseless = 'energy' in gearItem(id)! && !energyOn(save.career)
    if (!owns(profile, id) && !isUseless && minor(save.career.cash) >= priceMinor) return -buyGear(save, id).priceMinor
    // When nothing is bought, energy is switched on for rolls below 0.14 and off for the rest, so
    // shifts of both kinds can follow.
    save.career.energy!.enabled = roll < 0.14
    save.career.adBuff = { day: 0, views: {}, stored: { income: 1, energy: 1, tip: 1 } }
    return 0
  }
  if (run && (roll < 0.01 || (periodOver(save) && run.orders.length === 0))) {
    // These amounts have already reached cash during the shift, while close returns totals for all
    // of it, so only the difference counts now. With 30 posted, a final cost of 50 and no claim,
    // cash falls by 20.
    const { postedCostMinor, postedClaimMinor = 0 } = run
    const { costMinor, claimMinor = 0, adBuff, mortgage } = close(save, time, at, true)
    Object.assign(pool, { offers: [], nextAt: 0 })
    const posted = postedCostMinor - costMinor + claimMinor - postedClaimMinor
    return posted + (adBuff?.totalMinor ?? 0) - (mortgage?.paidMinor ?? 0)
  }
  if (roll < 0.04 && canSwap(save, cabinet).ok) {
    const { costMinor, claimMinor } = swap(save, time, cabinet)
    return claimMinor - costMinor
  }
  // Neither a mishap nor an accepted offer may move cash at once, as the step then returns 0.
  if (roll < 0.16) mishap(save, time, random)
  else if (roll < 0.4 && pool.offers[0] && orders(save).length < capacity(profile))
    accept(save, pool.offers.shift(), time, at)
  else return nextStop(save, time, random)
  return 0
}

function mishap(save: Save, time: number, random: Random): void {
  const speed = random() * 12
  const id = orders(save)[0]?.id ?? ''
  // Only the chosen function runs and draws further numbers; the last two do nothing when their
  // checks refuse.
  pick(random, [
    () => crash(save, speed, random() < 0.5),
    () => settleCollision(save, pick(random, ['them', 'themMain', 'even', 'youMain', 'you']), speed, random() < 0.2),
    () => violate(save),
    () => injure(save, speed),
    () => damage(save, random() < 0.5),
    () => spill(save, id),
    () => canTransfer(save, id) && transfer(save, id, time),
    () => canSpare(save) && useSpare(save, time),
  ])()
}

function nextStop(save: Save, time: number, random: Random): number {
  const [stop] = plan(save, runOf(save)?.pose ?? startPose(), time)
  const order = orderOf(save, stop?.id ?? '')
  if (!order) return 0
  const { id, waterAt } = order
  const shop = atShop(order)
  if (canReport(save, id, time, shop)) report(save, id, time, shop)
  else if (canPickup(save, id, time, shop).ok) pickup(save, id, time, shop)
  else if (order.stage === 'accepted') return 0
  else if (order.call === 'due') expect(callRang(save, id) && answerCall(save, id)).toBe(true)
  else if (order.water === 'ask') answerWater(save, id, random() < 0.8, shop)
  else if (order.water === 'need' && random() < 0.8) buyWater(save, atShop({ merchantId: waterAt! }))
  else {
    const paid = deliver(save, id, time, atHome(order), pick(random, ['door', 'knock']))
    return paid.incomeMinor + (paid.claimMinor ?? 0) - paid.costMinor
  }
  return 0
}

/** Plays on until the rider has begun `shifts`, and checks the books after every step. */
function career(seed: number, shifts: number, between: (save: Save) => Save): Save {
  const random = rng(seed)
  const pool: OfferPool = { offers: [] }
  let save = parseSave(JSON.stringify(newRider({}, seed)))
  buyHome(save)
  // The test's own count in units of 0.1 yuan, moved by nothing but what act returns.
  let cash = minor(save.career.cash)
  while (save.career.delivery!.nextRun <= shifts) {
    cash += act(save, pool, random)
    const { led, net } = save.career
    const spent = Object.values(led!.sp).reduce((sum, yuan) => sum + yuan)
    const columns = led!.gross + led!.tips + led!.bonus + (led!.adBuff ?? 0) - led!.energy - led!.fines - led!.repair
    // Five things must agree: inspect gives no reason, cash equals the count, the columns add up
    // to net, both nets match, and 1550 plus net less spending gives cash.
    const books = [inspect(save).reason, save.career.cash, minor(columns), led!.net, minor(1550 + net - spent)]
    if (books.join() !== [undefined, cash / 10, minor(net), net, cash].join()) expect.fail(`${books} with ${cash}`)
    save = between(save)
  }
  return save
}

test.each([1, 2, 3])('a hundred shifts of whatever is allowed keep the save sound and the books right (%d)', seed => {
  const { delivery, led, homeEstate } = career(seed, 100, save => save).career
  expect(delivery!.totals.delivered).toBeGreaterThan(300)
  expect(Object.keys(delivery!.titles!).length).toBeGreaterThan(9)
  // The smallest of the four being above zero proves that each of them occurred.
  expect(Math.min(led!.bk.ins, led!.adBuff!, led!.sp.gear, homeEstate!.mortgage!.paidTerms)).toBeGreaterThan(0)
  expect(led!.shifts).toBe(delivery!.totals.runs)
})

test('a rider whose save is read anew at every step comes to the same end', () => {
  const periods = new Set<string | undefined>()
  const endOf = ({ career: { cash, led, delivery, fam } }: Save) => [
    cash,
    led,
    { ...delivery, lastRun: null },
    fam!.got,
  ]
  // Writing and parsing the save at every step drops whatever lives only in memory. The pool
  // stays, as career holds it outside the save.
  const reread = career(7, 6, save => {
    periods.add(save.career.delivery!.lastRun?.period)
    return parseSave(JSON.stringify(save))
  })
  expect(endOf(reread)).toEqual(endOf(career(7, 6, save => save)))
  // A Set keeps the order of first entry, so this also proves the sequence; undefined comes from
  // the steps before the first close.
  expect([...periods]).toEqual([undefined, 'lunch', 'dinner', 'night'])
})

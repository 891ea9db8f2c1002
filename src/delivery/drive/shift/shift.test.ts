/*
 * Plays the delivery shift from outside: each test opens one through the fixture, moves the rider
 * or presses actions, lets frames pass, and then reads the toast, the ban, the phone model and the
 * career. The shift runs on real saving with faked storage and timers, so a test can make writes
 * fail, reload in mid-shift, and compare what was booked with what was shown. Time moves only when
 * a test moves it, through pass, written or the fake timers. Money in fields ending in Minor is in
 * tenths of a yuan, while career.cash is in whole yuan.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newFam } from '../../../family/record'
import { OUTWARD, type Point } from '../../district/geometry'
import { newRider, someOffer } from '../../rider.fixture'
import { inspect } from '../../save/check-save'
import { gateOf, merchant, world } from '../../world'
import { insideGoal } from './building'
import { paidCard } from './models/cards'
import { receiptModel } from './models/receipt-model'
import { preferencesOf } from './preferences'
import { openShift, reloaded, type TestShift, work } from './shift.fixture'
import { nextDoor } from './targeting'

// The fake timers have to be in place before openShift, which steps them itself while the game
// loads.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Gives an empty string when no toast is up, so a test can also assert that nothing was said.
 */
const said = ({ shift }: TestShift) => shift.toast?.text ?? ''

test('a whole lunch shift, reloaded ten times, closes by itself and pays what its receipt says', async () => {
  // The same seeds are used on each run, and work() makes the same choices from the same state.
  const save = newRider({}, 2)
  save.career.fam = { ...newFam(), picked: true }
  let it = await openShift(save)
  // Orders, clock, battery and place are what a reload has to bring back unchanged.
  const state = ({ shift }: TestShift) => [shift.run?.orders, shift.time, shift.battery(), shift.at()]
  for (let reload = 0; reload < 10; reload++) {
    // Ten stretches of 83 s end at odd moments, on the road, at a door or inside a building, so
    // the reload is tried in many states. The 400 s after them are an upper limit, since pass
    // stops at the receipt.
    await it.pass(83, () => work(it.shift))
    const before = state(it)
    it = await reloaded(it)
    expect(state(it)).toEqual(before)
  }
  await it.pass(400, () => work(it.shift))

  const { receipt, data } = it.shift
  expect(receipt).toMatchObject({ period: 'lunch', cancelled: 0 })
  expect(receipt!.delivered).toBeGreaterThanOrEqual(4)
  // He starts with ¥1000, so a net of 456 minor units would have to leave ¥1045.6.
  expect(data.career.cash).toBeCloseTo(1000 + receipt!.netMinor / 10)
  // Closing must also clear the stored shift and move the career on from lunch to dinner.
  expect([data.shift, data.career.homeApp, data.career.delivery!.period]).toEqual([null, 'delivery', 'dinner'])
  expect(inspect(data).ok).toBe(true)
  expect(receiptModel(receipt!, data.career.fam).net).toBe(`¥${(receipt!.netMinor / 10).toFixed(1)}`)
  it.shift.action('receipt-done')
  await vi.advanceTimersByTimeAsync(100)
  expect(it.heard.left).toBe(true)
})

/**
 * Three ways to open a transaction, each with the direction in which it moves the cash and the
 * words that tell of a refusal. The test below puts all of them through the same failures.
 */
const HAND_OVERS: Record<string, [begin: (it: TestShift) => void, cash: 'more' | 'less', refusal: string]> = {
  delivery: [
    ({ shift, arrive }) => {
      arrive()
      shift.action('deliver')
    },
    'more',
    '没送成，停稳再点',
  ],
  swap: [
    ({ shift, put }) => {
      shift.run!.battery = 0.5
      put(world().cabinets[0].door)
      shift.action('swap')
    },
    'less',
    '这次没换成电，请停稳后再试一次',
  ],
  close: [({ shift }) => void shift.closeShift({ confirmed: true }), 'less', '没能收工，稍后再试'],
}

test.each(Object.entries(HAND_OVERS))(
  '%s: a refusal is told, and a write that fails twice is booked once',
  async (_, row) => {
    const [begin, cash, refusal] = row
    const it = await openShift()
    const { game, ls, shift } = it
    await it.fetch()
    shift.run!.repairMinor = 50
    const { transact } = shift.stage
    // First the refusal: no transaction opens at all, so the shift must say so and stay able to
    // start the same thing again.
    shift.stage.transact = async () => false
    begin(it)
    await it.pass(4.5)
    await vi.advanceTimersByTimeAsync(10)
    // The refusal may be told as a toast or as a ban, so both places are searched.
    expect([said(it), shift.ban?.text]).toContain(refusal)

    shift.stage.transact = transact
    // Both messages are cleared so that the empty ones expected below prove that nothing new was
    // said while the write was failing.
    shift.toast = shift.ban = null
    // Twenty faults are more than enough for the first write and the retry to fail both times.
    ls.faults = Array(20).fill('lose')
    begin(it)
    await it.pass(4.5)
    shift.action('retry')
    await it.written()
    // While the write is failing the cash stays at 1000 and no success is told; only the saving
    // notice asks for another try.
    expect([it.hud().saving?.error, game.data.career.cash, said(it), shift.ban]).toEqual([
      expect.stringContaining('重试'),
      1000,
      '',
      null,
    ])
    ls.faults = []
    // The open transaction already holds the finished result. The cash after the commit must equal
    // it exactly, which would not hold if the earlier failed tries had been booked too.
    const owed = game.transactions.open!.candidate.career.cash
    shift.action('retry')
    await it.written()
    await it.pass(2)
    expect([game.transactions.open, game.data.career.cash, owed > 1000 ? 'more' : 'less']).toEqual([null, owed, cash])
  },
)

// Moments noted before the first order lie on the old clock. Left as they were, a bell rung at 30
// s would be 30 s in the future once the clock is back at 0.
test('the first order sets the clock to 0 and leaves no moment in the future', async () => {
  const { shift, pass } = await openShift()
  await pass(30)
  shift.action('bell')
  shift.ride.rideDistance = 500
  shift.jayAt = 9
  // The seconds left to each offer must survive the reset: one that expires at 70 when the clock
  // shows 30 has to expire at 40 afterwards. The accepted offer is the first, hence slice(1)
  // below.
  const lives = shift.pool.offers.map(({ expiresAt }) => expiresAt - shift.time)
  shift.action(`accept:${shift.pool.offers[0].id}`)
  expect([shift.time, shift.ride.rideDistance, shift.rules.bellAt]).toEqual([0, 0, Number.NEGATIVE_INFINITY])
  expect(shift.pool.offers.map(({ expiresAt }) => expiresAt)).toEqual(lives.slice(1))
  expect(shift.jayAt, 'the first who runs across the road').toBeGreaterThanOrEqual(30)
})

test('a frame ends where a transaction opens, so that its commit undoes nothing', async () => {
  const it = await openShift()
  const { shift } = it
  await it.fetch()
  it.arrive()
  // The handling lasts 0.01 s, less than one frame, so the delivery's transaction opens in the
  // very first frame. The two lines after it make a new offer due in that same frame.
  shift.handle({ action: 'deliver', icon: 'bag', label: '', ids: [shift.target!] }, 0.01)
  shift.pool.nextAt = 0
  shift.since.pool = 1
  await it.pass(20)
  const ids = shift.pool.offers.map(({ id }) => id)
  // Had the frame gone on to add an offer after the transaction took its copy, the commit would
  // set part of that back, and an id could be given out twice.
  expect([ids.length > 1, new Set(ids).size]).toEqual([true, ids.length])
})

// The seconds still to wait are rounded up, so 12.4 reads as 13 and the button never shows 0 while
// the food is not ready.
test.each([
  [{ prepSeconds: 12.4 }, false, '出餐中 13 秒', false],
  [{}, false, '取餐', true],
  [{ kind: 'locker' }, true, '放外卖柜', true],
  [{ kind: 'up', floor: 12, room: 1203, lift: 'stairs' }, true, '进楼 · 1203', true],
] as const)('at the door of %j, picked up: %s, the button says %s', async (offer, isPicked, label, allowed) => {
  const it = await openShift()
  await (isPicked ? it.fetch(offer) : it.take(offer))
  it.arrive()
  expect(it.shift.context()).toMatchObject({ label, allowed })
  // The right door is not enough: at 1 m/s the same action is refused until he stands still.
  it.shift.ride.v = 1
  expect(it.shift.context().allowed).toBe(false)
})

test.each([
  ['a wall', { speed: 6.5, id: 'wall' }, '餐撞洒了，顾客少给一星，修车 ¥15.0', 150, { damaged: true }],
  ['a pole', { speed: 4, id: 'lamp' }, '餐撞洒了，顾客少给一星，保温内胆能防', 0, { damaged: true }],
  ['a tree, slowly', { speed: 2.5, id: 'tree' }, '蹭了一下，车速不快没撞坏；慢点骑', 0, { steady: 80 }],
  ['a walker, slowly', { speed: 2, id: 'walker:1' }, '撞到行人了，慢点骑', 0, { steady: 84 }],
  ['a walker', { speed: 3, id: 'walker:1' }, '餐撞洒了，顾客少给一星，保温内胆能防', 220, { damaged: true }],
  ['by a car', { speed: 2, id: 'traffic:1', byOther: true }, '被车蹭了一下，不用你修车', 0, { steady: 100 }],
])('hitting %s with soup on board', async (_, impact, text, fee, order) => {
  const it = await openShift()
  await it.fetch({ type: 'soup' })
  // The row is spread last, so its byOther wins over the default. Without a scene no row can lead
  // to a verdict, however fast it is.
  it.shift.bump({ at: 0, byOther: false, ...impact })
  expect([said(it), it.shift.run!.repairMinor ?? 0]).toEqual([text, fee])
  expect(it.shift.run!.orders[0]).toMatchObject(order)
})

test('a crash is booked once, waits for the folded phone, and comes back after a reload', async () => {
  const it = await openShift()
  const { shift } = it
  await it.fetch()
  const { x, z, yaw } = shift.map.start
  // The car stands 2.5 m behind the rider, facing the same way: yaw has its sine along x and its
  // cosine along z.
  const behind = { x: x - 2.5 * Math.sin(yaw), z: z - 2.5 * Math.cos(yaw) }
  const car = { ...behind, yaw, v: 8, length: 4.5, type: 'hatch', turning: false } as const
  const hit = () =>
    shift.bump({ at: 0, speed: 8, id: 'traffic:7', byOther: true, scene: { rider: { x, z, yaw, v: 0 }, car } })
  // With the phone folded the verdict must not open by itself; it may only be marked as an
  // accident and as unread.
  shift.action('phone-collapse')
  hit()
  const claim = shift.run!.claimMinor
  // The second hit stands for the contacts that follow in the same crash, and must leave the claim
  // as it was.
  hit()
  await it.pass(40)
  expect([claim! > 0, shift.run!.claimMinor]).toEqual([true, claim])
  expect(it.hud().phone).toMatchObject({ verdict: null, accident: true, unread: true })
  const again = await reloaded(it)
  // The new visit starts without the folded phone, so the waiting verdict is shown, with the
  // amount booked before the reload.
  expect(again.hud().phone.verdict).toMatchObject({ who: '网约车司机', amount: { minor: claim } })
})

test('a red light is warned of, then fined; a right turn is free', async () => {
  const it = await openShift()
  const { shift } = it
  it.take()
  const junction = shift.map.junctions.find(({ lights }) => lights)!
  // Moves the traffic clock on until the light is red now and was red 2 s before, so that the
  // grace for a fresh red cannot excuse him.
  while ([0, 2].some(ago => shift.traffic.light(junction, 'ns', ago) !== 'red')) shift.traffic.time++
  function cross(leavingYaw: number): void {
    // Three checks make one crossing: before the junction the road is noted, in its middle the red
    // light is, and beyond it the turn is judged by the leaving yaw.
    for (const [z, yaw] of [
      [-junction.hz - 3, 0],
      [0, 0],
      [junction.hz + 3, leavingYaw],
    ] as const) {
      it.put({ x: junction.x - 2, z: junction.z + z, yaw })
      shift.ride.v = 5
      shift.checkRules(0.05)
    }
  }
  // From yaw 0 a right turn ends at -π/2, which is free. The next crossing goes straight on and is
  // warned of, and the third is fined.
  cross(-Math.PI / 2)
  expect(shift.ban).toBeNull()
  cross(0)
  expect([shift.ban!.text, shift.run!.fineMinor]).toEqual(['闯红灯危险，先提醒；再犯罚 ¥20.0', undefined])
  cross(0)
  expect([shift.ban!.text, shift.run!.fineMinor]).toEqual(['闯红灯，罚 ¥20.0、扣服务分', 200])

  // At yaw 0 his own side is x - 2, as in the crossings above, so x + 2 is the oncoming side. His
  // speed is still 5 from the last crossing.
  it.put({ x: junction.x + 2, z: junction.z + 30 })
  // The first offence of this kind is only a warning, and 15 quiet seconds follow. In 23 s there
  // is room for one fine after that but not for a second, which makes 200 for the red light and
  // 200 for this.
  for (let second = 0; second < 23; second++) shift.checkRules(1)
  expect([shift.ban!.text, shift.run!.fineMinor]).toEqual(['逆行，罚 ¥20.0、扣服务分', 400])
})

test('upstairs: a wrong floor, the right one, the knock and the way out', async () => {
  const it = await openShift()
  const { shift, pass } = it
  async function goAnd(action: string, seconds: number): Promise<void> {
    // The goal is read anew on each call, since it changes with the stage of the visit: lift,
    // door, then the way out.
    const { x, z } = insideGoal(shift.inside!)
    Object.assign(shift.inside!.walker, { x, z })
    shift.action(action)
    await pass(seconds)
  }
  await it.fetch({ kind: 'up', floor: 6, room: 602, lift: 'elevator' })
  it.arrive()
  shift.action('enter')
  const cards = new Set<string>()
  await pass(1.5, () => cards.add(it.hud().phone.card!.kind))
  // A Set keeps the order in which things were first added, so this also checks that the busy card
  // comes before the inside one.
  expect([...cards]).toEqual(['busy', 'inside'])
  await goAnd('lift-call', 0)
  // Any floor but 6 will do; he must land there, be told so, and still have the panel open to
  // choose again.
  const wrong = shift.lift!.floors.find(floor => floor !== 6)
  await goAnd(`floor:${wrong}`, 2.5)
  expect(shift.lift!.note).toBe(`到了 ${wrong} 层，门牌不对，再按一次`)
  await goAnd('floor:6', 2.3)
  await goAnd('knock', 2.3)
  expect(it.hud().phone.card).toMatchObject({ kind: 'paid', stars: 5 })
  await goAnd('leave', 2.3)
  // The empty action presses nothing: he is only put at the last goal, and one second lets him
  // come out to the street, on foot.
  await goAnd('', 1)
  expect([shift.inside, shift.ride.mode, said(it)]).toEqual([null, 'walking', '回车旁上车接着送'])
})

test('who opens the game again in a building stands before its door and sees the street, not the wall', async () => {
  const it = await openShift()
  await it.fetch({ kind: 'up', floor: 6, room: 602, lift: 'elevator' })
  it.arrive()
  const { x, z, yaw } = nextDoor(it.shift.run!.orders[0])
  Object.assign(it.shift.ride, { x, z, yaw })
  // Probes the map 3 m ahead of him at a height of 1.6 m, about where his eyes are.
  const seesWall = ({ shift: { ride } }: TestShift) =>
    world().map.solidAt(ride.x + 3 * Math.sin(ride.yaw), 1.6, ride.z + 3 * Math.cos(ride.yaw))
  // Shows first that the pose at the door does face a wall; otherwise the false after the reload
  // would prove nothing.
  expect(seesWall(it)).toBe(true)
  it.shift.action('enter')
  await it.pass(1.5)
  const again = await reloaded(it)
  // The visit inside is not resumed: he is offered the entrance again, now turned away from the
  // wall.
  expect([again.shift.context().action, seesWall(again)]).toEqual(['enter', false])
})

test('by the stairs: the lift is out of order, a neighbour is not the customer, and the note is held against him', async () => {
  const it = await openShift(newRider({ gear: { kneePads: true } }, 2))
  const { shift, pass } = it
  const goTo = ({ x, z }: Point) => Object.assign(shift.inside!.walker, { x, z })
  const tower = [...world().addresses.values()].find(({ kind }) => kind === 'tower')!
  await it.fetch({ addressId: tower.id, kind: 'up', floor: 7, room: 702, lift: 'stairs', note: 2 })
  it.arrive()
  shift.action('enter')
  await pass(1.5)
  const { layout } = shift.inside!
  goTo(layout.elevator!)
  shift.action('lift-call')
  // Pressing the call button must open no panel, only point him to the stairs.
  expect([shift.lift, said(it)]).toEqual([null, '电梯检修中，去楼梯间爬楼梯'])
  goTo(layout.stairs)
  shift.action('stairs')
  expect(shift.handling!.dur).toBeCloseTo(2.94)
  await pass(3)
  // The first door on the floor is 701, a neighbour's. Dropping the meal there must start no
  // handling, and the button names the wrong door.
  goTo(layout.doors[0])
  shift.action('drop-door')
  expect([shift.handling, shift.context().label]).toEqual([null, '701 · 不是这家'])
  goTo(layout.targetDoor())
  // At the right door the same action works, but this order's note asked for something else, which
  // costs one star of the five.
  shift.action('drop-door')
  await pass(1.5)
  expect(it.hud().phone.card).toMatchObject({ kind: 'paid', stars: 4, comment: '有点不满意：没按备注' })
})

test('only on a rainy day a customer thanks for a ride through the rain', () => {
  const result = { ...someOffer(), stars: 5, reasons: [], incomeMinor: 160, costMinor: 0, onTime: true }
  // The comment is chosen by the order's id, so twenty ids are tried and the results joined, to
  // see more than one of the possible praises.
  const praises = (rain: boolean) =>
    Array.from({ length: 20 }, (_, n) => paidCard({ ...result, orderId: `a:${n}` } as never, rain).comment).join()
  expect(praises(true)).toContain('雨里跑来')
  expect(praises(false)).not.toContain('雨')
})

test('who has a meal in his box when the period ends is not told that his shift is being closed', async () => {
  const it = await openShift()
  await it.fetch()
  // At 900 s the lunch period is over, but the meal in his box keeps the shift open: there is no
  // receipt yet, and the bar asks him to deliver first.
  it.shift.time = 900
  await it.pass(1)
  expect([it.shift.receipt, it.hud().phone.bar]).toEqual([null, '午高峰结束，送完手上的单收工'])
})

test('keys ride the bike, and nothing stays held after a pause', async () => {
  const { shift, pass } = await openShift()
  // Throttle and brake are held together, and the brake wins: the speed stays 0 until ArrowDown is
  // let go.
  shift.keys.add('KeyW').add('ArrowDown')
  await pass(1)
  expect(shift.ride.v).toBe(0)
  shift.keys.delete('ArrowDown')
  await pass(1)
  const { v } = shift.ride
  // KeyW is never released by the test. If the pause did not clear it, the bike would go on
  // gaining speed after the resume instead of slowing.
  shift.action('pause')
  shift.action('resume')
  await pass(0.5)
  expect([v > 2, shift.ride.v < v]).toEqual([true, true])
})

test('a wish for water waits while the phone is folded, and leads to a shop; a call rings once', async () => {
  const it = await openShift()
  const { shift } = it
  await it.fetch({ water: true, call: true })
  shift.action('phone-collapse')
  // The wish may not be shown, nor run out, in these 30 s; the answer after unfolding must still
  // find it.
  await it.pass(30)
  shift.action('phone-expand')
  shift.action('cust-yes')
  expect(shift.guide!.poiId).toBe(`merchant:${shift.targetOrder()!.waterAt}`)
  await it.pass(0.1)
  expect(it.hud().phone.card!.kind).toBe('call')
  const again = await reloaded(it)
  await again.pass(1)
  // The call has been made before the reload, and that has to be stored, or the customer would
  // ring a second time.
  expect(again.shift.cust).toBeNull()
  again.arrive()
  // At the shop the water is handled like a pickup, so it needs the two seconds that follow before
  // it counts as got.
  again.shift.action('water')
  await again.pass(2)
  expect(again.shift.targetOrder()!.water).toBe('got')
})

test('the guard keeps the bike out of the compound, and lets him walk in', async () => {
  const it = await openShift()
  const home = [...world().addresses.values()].find(gateOf)!
  const gate = gateOf(home)!
  const out = OUTWARD[gate.side]
  await it.fetch({ addressId: home.id, gate: true })
  // Outward is a unit step away from the compound, so minus 3 puts bike and rider 3 m inside the
  // gate; the guard sets them 2 m outside it.
  it.put({ x: gate.x - 3 * out.x, z: gate.z - 3 * out.z })
  await it.pass(0.05)
  expect(it.shift.ban!.text).toBe('保安：车停门口，走进去送')
  expect(it.shift.ride).toMatchObject({ x: gate.x + 2 * out.x, z: gate.z + 2 * out.z })

  const { shift } = it
  shift.action('dismount')
  // Only the rider is moved this time. The bike stays where he got off, so the guard has no reason
  // to send him back.
  Object.assign(shift.ride, { x: home.door.x, z: home.door.z })
  shift.action('deliver')
  await it.pass(2)
  expect([shift.ride.mode, shift.profile!.titles]).toEqual(['walking', { gate: 1 }])
})

test('a flat battery slows him and leads to a cabinet, until the spare is fitted', async () => {
  const it = await openShift(newRider({ gear: { spare: true } }, 2))
  const { shift } = it
  it.take()
  shift.run!.battery = 0
  await it.pass(0.1)
  // The cabinet takes the place of the order as target, and the bike is held below 4 m/s.
  expect([shift.target, shift.ride.limit < 4]).toEqual(['swap', true])
  expect(said(it)).toBe('没电了，已导航到最近的换电柜，或换备用电池；点订单卡可以改')
  shift.action('spare')
  await it.pass(0.1)
  // With the spare in, the battery is full, the limit is gone and the order is the target again.
  expect([shift.targetOrder()?.stage, shift.battery(), shift.ride.limit]).toEqual(['accepted', 1, Infinity])
})

test('an offer on the way rings once; a slow kitchen is reported; an order is handed on after a question', async () => {
  const it = await openShift()
  const { shift, seen } = it
  it.take({ prepSeconds: 75 })
  it.put(merchant('tea')!.door)
  shift.action('report')
  expect(said(it)).toBe('已报备出餐慢，这单时限延后 8 分钟')
  // The offer lives until 40 s, while the test ends its waiting at about 31 s, so the banner goes
  // away while the offer itself could still be taken. It must have rung just once in that time.
  shift.pool.offers.push(someOffer({ id: 'offer:1', expiresAt: 40 }))
  await it.pass(1)
  expect(it.hud().phone.slide).toMatchObject({ action: 'accept:offer:1', label: '滑动抢顺路单' })
  expect([it.hud().phone.preview, shift.bannerModel()?.id]).toEqual(['offer:1', 'offer:1'])
  await it.pass(30)
  expect([shift.banner, it.heard.sounds.filter(name => name === 'order').length]).toEqual([null, 1])

  // The questions are answered in this order: the first transfer is declined and must leave the
  // order and an unpaused game, the second is confirmed and clears both order and guide.
  seen.answers.push(false, true)
  await shift.transfer(shift.target!)
  expect([shift.paused, shift.run!.orders.length]).toEqual([false, 1])
  await shift.transfer(shift.target!)
  expect([shift.run!.orders, shift.guide]).toEqual([[], null])
})

test('a beginner is sent to the shop only where the arrows lead there', async () => {
  const it = await openShift()
  it.take()
  expect(said(it)).toBe('按住油门，跟着路面箭头骑到店')
  it.arrive()
  it.shift.action('pickup')
  await it.pass(2)
  // The second order comes while the first is already in the box, so the advice is no longer to
  // ride to the shop but to deliver first.
  it.take({ prepSeconds: 60, promiseSeconds: 300 })
  expect(said(it)).toContain('；按推荐顺序先送')
})

test('beside a folded phone stands what it waits for at a shop', async () => {
  const it = await openShift()
  it.take()
  it.arrive()
  it.shift.action('phone-collapse')
  // The advice for a newcomer comes first.
  await it.pass(8)
  // By now the tip has to repeat what the slide on the folded phone would say, so he can see it
  // without unfolding.
  expect(it.hud().phone.tip?.text).toBe(it.hud().phone.slide!.label)
})

test('the family writes, the surge is announced, and someone runs across the road', async () => {
  const save = newRider({ history: { delivered: 1, incomeMinor: 0 } }, 2)
  save.career.fam = { ...newFam(), picked: true }
  const it = await openShift(save)
  const { shift } = it
  it.take({ promiseSeconds: 900 })
  // A wait of 0 makes the family's message due at once, and the folded phone lets it arrive
  // unread.
  shift.family.wait = 0
  shift.action('phone-collapse')
  await it.pass(20)
  expect(it.hud().phone).toMatchObject({ unread: true, noti: { text: expect.stringMatching(/./) } })
  shift.action('fam-open')
  expect(it.hud().phone.family!.messages.at(-1)!.text).toBe(it.hud().phone.noti!.text)
  shift.action('phone-expand')
  await it.pass(10)
  expect(it.hud().phone.unread).toBe(false)

  // 306 s is shortly before the surge and 360 s is its start: the shift's clock then stands at
  // 12:00, which leaves the 40 minutes to 12:40.
  shift.time = 306
  await it.pass(0.1)
  expect(said(it)).toBe('12:00 起爆单，每单加 ¥3')
  shift.time = 360
  await it.pass(0.1)
  expect([said(it), it.hud().phone.surge]).toEqual(['爆单了！到 12:40 单多、每单加 ¥3', '爆单中 · 每单 +¥3 · 剩 40 分'])

  let darted = false
  await it.pass(60, () => {
    // Put back to the start in each frame at 8 m/s, he counts as riding fast without ever running
    // out of road.
    it.put(shift.map.start)
    shift.ride.v = 8
    darted ||= shift.walkers.list.some(({ dart }) => dart)
  })
  expect(darted).toBe(true)
})

test('nobody leaves unsaved', async () => {
  const { shift, ls, heard, seen } = await openShift()
  ls.faults = Array(20).fill('lose')
  shift.action('garage')
  await vi.advanceTimersByTimeAsync(10_000)
  // The failed save keeps him on the page with the shift paused, and he is told why.
  expect([heard.left, shift.paused, seen.toasts.at(-1)]).toEqual([false, true, '还没保存成功，暂时没离开'])
})

test('the receipt stays in sight until he has left, and the next shift opens with his bike before him', async () => {
  const it = await openShift()
  await it.fetch()
  const { x, z } = it.shift.ride
  // The bike stands 4 m to the side along x while he looks along -z, so it is out of his sight
  // when the shift closes.
  Object.assign(it.shift.ride, { mode: 'walking', yaw: Math.PI, bike: { x: x + 4, z, yaw: 0 } })
  await it.shift.closeShift({ confirmed: true })
  await it.written()
  // The faults begin only after the closing has been written, so it is the save before leaving
  // that fails, not the receipt's own.
  it.ls.faults = Array(20).fill('lose')
  it.shift.action('receipt-done')
  await vi.advanceTimersByTimeAsync(10_000)
  const { paused, receipt, shareNote } = it.shift
  // The failure is told on the receipt through shareNote, and the receipt stays so that he can
  // press again.
  expect([it.heard.left, paused, !!receipt, shareNote]).toEqual([false, false, true, '还没保存成功，暂时没离开'])
  it.ls.faults = []
  it.shift.action('receipt-done')
  await vi.advanceTimersByTimeAsync(1000)
  expect(it.heard.left).toBe(true)
  // He has been turned to π/2, towards +x, which is where the bike was left.
  expect((await reloaded(it)).shift.ride.yaw).toBeCloseTo(Math.PI / 2)
})

test('who plays without any storage may leave', async () => {
  const { game, shift, ls, heard } = await openShift()
  ls.writable = false
  // Looks at the storage again now that it cannot be written. With no storage there is nothing to
  // wait for, so the same failing writes that held him back above no longer do.
  await game.storage.init(true)
  ls.faults = Array(20).fill('lose')
  shift.action('garage')
  await vi.advanceTimersByTimeAsync(10_000)
  expect(heard.left).toBe(true)
})

test('rubbish among the saved preferences gives the defaults', () => {
  // 'toString' is the sly one: it is found on every plain object, so a check that looks up
  // inherited names would take it for a valid camera.
  const rubbish = { view: 7, camera: 'toString', steer: null, hand: 'right', control: {} } as never
  expect(preferencesOf(rubbish)).toEqual({
    view: 'first',
    camera: 'mid',
    steer: 'mid',
    hand: 'right',
    control: 'standard',
  })
})

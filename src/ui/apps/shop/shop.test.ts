/*
 * Plays the taxi shop in a whole game with faked time and checks labels, prices, and the moment at
 * which a bought car replaces the one being driven. atHome starts a game with a given career, and
 * inARide builds on it up to a running trip with the shop open. A press is followed by settled,
 * which lets saves and timers finish before anything is compared. Lost writes are staged through
 * the faults of both stores.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import type { Career, TaxiShift } from '../../../career/record'
import { isEnergyLost, levelOf } from '../../../energy/records'
import { brake, drive } from '../../../sim/test-drive.fixture'
import { applyTaxiAsset, taxiAssetCommand } from '../../../taxi/garage/assets'
import { createEvents } from '../../cockpit/reactions/events'
import { appsGame, driver } from '../apps.fixture'

beforeEach(() => void vi.useFakeTimers())

/**
 * Moves the faked clock ten seconds on. The async form also lets promises run between timers,
 * which a save followed by a timer needs.
 */
const settled = () => vi.advanceTimersByTimeAsync(10_000)

async function atHome(career: Partial<Career>) {
  const made = appsGame(driver({ taxiLegacy: true, ...career }))
  // Started together, because the faked clock moves only in settled: a start that waits for a
  // timer would never end if awaited alone.
  await Promise.all([made.start(), settled()])
  made.seen.answers = Array(9).fill(true)
  // Looks at the latest drawing at each call, so it can be asked again after a press. A name that
  // is not on sale throws and fails the test.
  const offer = (name: string) => {
    const { cars, charms, styles } = made.shown.shop!
    return [...cars, ...charms, ...styles.flatMap(({ items }) => items)].find(item => item.name === name)!.button
  }
  const press = async (action: string) => {
    made.press(action)
    await settled()
  }
  // Both stores get the same number of losing writes, so neither can stand in for the other; 0
  // clears them.
  const setFaults = (count: number) => {
    for (const store of [made.ls, made.idb]) store.faults = Array(count).fill('lose')
  }
  return { ...made, offer, press, setFaults }
}

/** In the shop, with a passenger in the first car, whose tank is half empty. */
async function inARide() {
  const made = await atHome({ cash: 5000 })
  const { game } = made
  const parts = { notices: {}, king: {}, slowMotion: {} }
  const tell = createEvents(game, {} as never, parts as never)
  // Only these two kinds of event are passed on, as the parts given to createEvents are empty
  // stubs.
  game.cockpit.onEvent = (type, ...values) => ['trip', 'phone'].includes(type) && tell(type, ...values)
  await made.press('day')
  const sim = game.sim!
  while (!sim.offer) drive(sim, 1, brake)
  sim.accept()
  // Stages are set by hand here and in bill, which spares the test the driving between them.
  sim.order!.stage = 'ready'
  sim.startTrip()
  sim.energy!.level = 0.5
  await settled()
  game.shop!.open()
  // Closes the shop, ends the trip and returns its result. The bill is left open: collecting it is
  // up to the test.
  const bill = () => {
    game.shop!.close()
    sim.order!.stage = 'alight'
    sim.finish()
    return sim.order!.result!
  }
  return { ...made, sim, bill }
}

// An empty why means that the press must succeed. Such rows hold exactly the price, or no cash
// where nothing is paid, so all of them end at 0. Neighbouring rows probe a limit from both sides:
// 770 against 769.5, and a grow of 80 against 79.
test.each<[string, string, Partial<Career>, label: string, why: string]>([
  ['buy:c2', '新能源轿车', { cash: 770 }, '¥770 买', ''],
  ['buy:c2', '新能源轿车', { cash: 769.5 }, '¥770 买', '存款还差 ¥0.5'],
  ['buy:c2', '新能源轿车', { cash: 9000, cars: ['c1', 'c2'], car: 'c2' }, '开着呢', '正在开这辆车'],
  ['car-use:c2', '新能源轿车', { cars: ['c1', 'c2'] }, '换上', ''],
  ['car-use:c2', '新能源轿车', {}, '¥770 买', '存款还差 ¥770.0'],
  ['buy:c8', '敞篷 GT 豪车', { cash: 11_000, grow: 79 }, '白金车主解锁', '升到白金车主后可以买'],
  ['buy:c8', '敞篷 GT 豪车', { cash: 11_000, grow: 80 }, '¥11000 买', ''],
  ['charm-buy:cat', '招财猫', { cash: 330 }, '¥330 买', ''],
  ['charm-buy:citymap', '落霞城市地图', { cash: 9000 }, '路书送', '落霞路书四页都点满自动送'],
  ['charm-use:citymap', '落霞城市地图', { charms: ['ping', 'citymap'] }, '挂上', ''],
  ['sty-buy:horn:duo', '双音喇叭', { cash: 165 }, '¥165 买', ''],
  ['sty-buy:glow:ag', '银白氛围灯', { cash: 9000 }, '银牌送', '升到银牌车主自动送'],
  ['sty-use:glow:ag', '银白氛围灯', { grow: 4 }, '换上', ''],
])('%s (%s) with %o', async (action, name, career, label, why) => {
  const { game, offer, press } = await atHome(career)
  const before = JSON.stringify(game.data)
  const command = taxiAssetCommand(action)!
  game.shop!.open()
  expect(offer(name)).toMatchObject({ label, why, disabled: !!why })
  await press(action)
  // A refusal is checked twice: the press leaves the whole save as it was, and the command applied
  // directly, past the button, throws as well.
  if (why) {
    expect(JSON.stringify(game.data)).toBe(before)
    expect(() => applyTaxiAsset(game.data, command, false)).toThrow('这件商品已变更，请重新选择')
  } else {
    // The kind of the command is also the name of the career field that holds the thing in use.
    expect(game.data.career).toMatchObject({ cash: 0, [command.kind]: command.id })
    expect(offer(name).className).toBe('using')
  }
})

test('two quick presses pay once, and the family hears of the car', async () => {
  const { game, press } = await atHome({ cash: 5000 })
  await press('app:garage')
  // Sent directly, because press would wait until the first purchase is written. 5000 less 770
  // once is 4230; paid twice it would be 3460.
  game.home.act('buy:c2')
  game.home.act('buy:c2')
  await settled()
  const { cash, cars, led, fam } = game.data.career
  expect([cash, cars, led!.sp.car, fam!.pendingCar, game.demo!.car.id]).toEqual([4230, ['c1', 'c2'], 770, 'c2', 'c2'])
})

test('a car that is bought in a ride comes after its bill, also when the write fails once', async () => {
  const { game, sim, seen, shown, offer, press, bill, setFaults } = await inARide()
  setFaults(20)
  await press('buy:c3')
  // With the write lost, the cash is still 5000 and only retry and help are on offer. After the
  // retry it is 2470, so c3 cost 2530, while the ride goes on in c1.
  expect([shown.shop!.actions, game.data.career.cash]).toEqual([['asset-retry', 'save-help'], 5000])
  setFaults(0)
  await press('asset-retry')
  expect([game.data.career.cash, sim.car.id, offer('豪华行政轿车').label]).toEqual([2470, 'c1', '这单后换上'])

  expect(bill().mult).toBe(1)
  expect(seen.toasts.at(-1)).toBe('换上「豪华行政轿车」了，下一单开新车')
  expect([sim.car.id, game.data.career.car, game.paused]).toEqual(['c3', 'c3', false])
  // The new car comes with a full tank of its own, and the half tank of the old one is kept in the
  // career under its own key.
  expect((game.data.shift as TaxiShift).energy).toMatchObject({ key: 'taxi:c3', level: 1 })
  expect([levelOf(game.data.career, 'taxi:c1'), isEnergyLost(game.data)]).toEqual([0.5, false])
})

test('one that is bought over the open bill comes when that is collected', async () => {
  const { game, sim, press, bill } = await inARide()
  bill()
  await settled()
  game.shop!.open()
  await press('buy:c2')
  // The order is over but not collected, so the old car stays; closing the shop does not change it
  // either, only collect does.
  expect(sim.car.id).toBe('c1')
  await press('close')
  sim.collect()
  expect(sim.car.id).toBe('c2')
})

test('when the shift ends first, the next one begins in the new car', async () => {
  const { game, press } = await inARide()
  await press('buy:c2')
  await press('close')
  // No bill is made here: the end of the shift itself puts the waiting car on and stores both
  // levels, 0.5 for the old one and 1 for the new.
  await Promise.all([game.shifts.endShift(), settled()])
  const { career } = game.data
  expect([career.car, levelOf(career, 'taxi:c1'), levelOf(career, 'taxi:c2')]).toEqual(['c2', 0.5, 1])
  expect(game.shop!.waitingCar).toBeNull()
})

test('a car that still waits when everything begins anew is gone with the money that it cost', async () => {
  const { game, sim, press } = await inARide()
  await press('buy:c3')
  await press('close')
  // A stranded car is not changed: the new one waits at home, too.
  sim.energy!.stranded = { seq: ++sim.energy!.seq, clock: 500 }
  await Promise.all([game.leaving.leave(), settled()])
  // The drive is over, yet c3 still waits. Only the reset below may drop it; otherwise the new
  // game would put on a car that its career does not own.
  expect([game.sim, game.shop!.waitingCar]).toEqual([null, 'c3'])
  await Promise.all([game.resetGame(), settled()])
  Object.assign(game.data.career, { tut: true, whSet: true, taxiLegacy: true })
  game.firstScreen.pickAct('go')
  await press('day')
  while (!game.sim!.offer) drive(game.sim!, 1, brake)
  expect([game.data.career.cars, game.data.career.car, game.sim!.car.id]).toEqual([['c1'], 'c1', 'c1'])
})

// The same fill-up is worded differently after a change to c2 and to c3, while its amount stays:
// 300 in paidMinor reads as ¥30.0.
test.each([
  ['in a ride', '补能 1 次', 'buy:c2'],
  ['between two rides', '补能 1 次', 'buy:c2'],
  ['between two rides', '加油 1 次', 'buy:c3'],
])('whoever has filled up and changes cars %s reads "%s" on his receipt (%s)', async (when, line, action) => {
  const { game, sim, seen, press, bill } = await inARide()
  const paid = { seq: 1, kind: 'combo', venue: 'city', stationName: '', fromLevel: 0.2, toLevel: 0.5, clock: 500 }
  Object.assign(sim.energy!, { seq: 1, paidMinor: 300, receipts: [{ ...paid, paidMinor: 300, minutes: 3 }] })
  // Without an order there is no bill to wait for, so the car changes at the purchase.
  if (when === 'between two rides') sim.order = null
  await press(action)
  if (sim.order) bill()
  else await press('close')
  await Promise.all([game.shifts.endShift(), settled()])
  const { details } = seen.receipt!.moneyRows.find(({ id }) => id === 'energy')!
  expect(details![0]).toEqual({ label: line, amount: '-¥30.0' })
})

// Going to c2 and back must find c1 at 0.5 again, not at 1.
test('there and back gives no free fuel, and a stranded car stays', async () => {
  const { game, sim, seen, press } = await inARide()
  sim.order = null
  await press('buy:c2')
  expect([sim.car.id, sim.energy!.key, sim.energy!.level]).toEqual(['c2', 'taxi:c2', 1])
  await press('car-use:c1')
  expect([sim.car.id, sim.energy!.level, isEnergyLost(game.data)]).toEqual(['c1', 0.5, false])
  // The very same object, not an equal one: the drive and the saved shift have to share it after
  // the changes, or fuel used later would be missing from the save.
  expect(sim.energy).toBe((game.data.shift as TaxiShift).energy)

  sim.energy!.stranded = { seq: 1, clock: 500 }
  await press('car-use:c2')
  expect([sim.car.id, seen.toasts.at(-1)]).toEqual(['c1', '先完成补能再换车'])
})

// The passenger is still aboard, but unlike a car these do not wait for the bill.
test('charm and horn work at once', async () => {
  const { game, sim, press } = await inARide()
  await press('charm-buy:cat')
  await press('sty-buy:horn:suona')
  expect([sim.perk, game.sound.hornKind]).toEqual(['cat', 'suona'])
})

/*
 * Follows a shift to its end, or a drive to its pause or the way home, while saves fail, hang or
 * succeed. The main question is whether money, trips and instalments are counted once, both in the
 * running game and in one reopened on the same stores. Most cases start from driving(), put faults
 * on ls, and let fake time run with pass(). Answers to questions are queued in seen.answers, and
 * receipts are answered through answerReceipt.
 */
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { runningCompany } from '../../bus/company.fixture'
import type { TaxiShift } from '../../career/record'
import { CONTRACT, newEstate } from '../../family/home/estate'
import { homeOwner } from '../../family/home/home.fixture'
import type { Drive } from '../game'
import { saveRules } from '../save/rules'
import { reopened, testGame } from '../test-game.fixture'

/**
 * Moves the fake clock and lets promises settle on the way. Without it, anything that waits on a
 * timer would stand still.
 */
const pass = (ms = 3000) => vi.advanceTimersByTimeAsync(ms)

async function loaded(made: ReturnType<typeof testGame>) {
  // Not awaited at once: under fake timers a load that waits for a timer could never finish, so
  // time has to pass first.
  const loading = made.game.loading.load()
  await pass(100)
  await loading
  return made
}

/** In the middle of a shift that has brought 90 yuan so far. */
async function driving() {
  const made = testGame()
  // With idb out of the way, the faults put on ls decide whether a save holds.
  made.idb.present = made.idb.writable = false
  await loaded(made)
  const { game, seen } = made
  Object.assign(game.data.career, { orientSet: true, wheelSet: true, cash: 100 })
  game.shifts.start('day')
  await pass(100)
  // The sums behind most figures below: gross 100 less comm 10 leaves 90, and with the 100 in cash
  // that makes 190.
  Object.assign((game.data.shift as TaxiShift).today, { gross: 100, comm: 10, trips: 2, stars: [5, 5], km: 8 })
  // Saved here so that a reopened game finds this very state; the toasts of the start are then
  // cleared to keep them out of later checks.
  await game.saves.save()
  seen.toasts.length = 0
  return made
}

beforeEach(() => vi.useFakeTimers())
afterEach(() => vi.useRealTimers())

test('a shift ends with its receipt, and the money is there once, now and after a reload', async () => {
  const made = await driving()
  const { game, seen } = made
  expect(await game.shifts.endShift()).toBe(true)
  expect([seen.screen, game.mode, game.sim, game.paused]).toEqual(['summary', 'summary', null, false])
  expect(seen.receipt).toMatchObject({ net: '¥90.0', transaction: null, actions: ['garage'] })
  made.answerReceipt('garage')
  expect([seen.screen, game.data.career.cash]).toEqual(['home', 190])
  expect(game.data.career.led, 'opened before the first money came').toMatchObject({ open: 0, net: 90 })

  // A second game on the same stores stands for a reload of the page.
  const again = await loaded(reopened(made))
  expect(again.game.data).toMatchObject({ career: { cash: 190, trips: 2 }, shift: null })
})

test('a home owner pays one term with his shift, also on a retry, and outside its net and the family’s week', async () => {
  const { game, ls, seen, answerReceipt } = await driving()
  // Chosen to come out even: 130 in cash and 90 from the shift make 220, which is just the
  // instalment, so cash ends at 0. The net and the family's week still show the full 90.
  Object.assign(game.data.career, { cash: 130, homeEstate: homeOwner(0).career.homeEstate })
  ls.faults = ['lose']
  void game.shifts.endShift()
  await pass()
  expect(seen.receipt?.actions).toContain('retry')
  answerReceipt('retry')
  await pass()
  expect(seen.receipt).toMatchObject({ net: '¥90.0', transaction: null })
  expect(game.data.career).toMatchObject({
    cash: 0,
    fam: { got: 90 },
    led: { net: 90, sp: { mortgage: 220 } },
    homeEstate: { mortgage: { paidTerms: 1 } },
  })
})

test('a receipt whose save fails can be tried again, and nothing is counted twice', async () => {
  const made = await driving()
  const { game, ls, seen } = made
  ls.faults = ['lose', 'lose']
  // Kept as a promise, because time must pass before the ending can answer.
  const ending = game.shifts.endShift()
  await pass()
  expect(await ending).toBe(false)
  const receipt = seen.receipt!
  expect(receipt).toMatchObject({
    net: '¥90.0',
    actions: ['retry', 'save-help'],
    family: { heading: '第 1 周 · 第 1/7 天' },
  })
  expect(receipt.transaction?.error).toContain('保存尚未确认')
  // The browser is not asked to keep the save before one has succeeded.
  expect(seen.kept).toBe(0)
  // The page closes here: the shift goes on as if nothing had been asked.
  const before = await loaded(reopened(made))
  expect(before.game.data).toMatchObject({ career: { cash: 100 }, shift: { today: { gross: 100 } } })

  // The receipt offers only retry and save-help here. Neither garage nor a second endShift may
  // lead away from it while the result is unsaved.
  made.answerReceipt('garage')
  await game.shifts.endShift()
  expect(seen.screen).toBe('summary')
  // Retry is pressed twice, yet cash must end at 190; a shift counted twice would give 280.
  made.answerReceipt('retry')
  await pass()
  made.answerReceipt('retry')
  await pass()
  // Compared with the first receipt as a whole: a retry may change the transaction and the
  // actions, but no sum on it.
  expect(seen.receipt).toEqual({ ...receipt, transaction: null, actions: ['garage'] })
  expect(seen.kept, 'asked the browser to keep the save').toBe(1)
  expect(game.data.career).toMatchObject({ cash: 190, trips: 2, fam: { day: 1 }, led: { shifts: 1, net: 90 } })
  const after = await loaded(reopened(made))
  expect(after.game.data).toMatchObject({ career: { cash: 190 }, shift: null })
})

// The reopened page must find one of two whole states: cash 100 with the day shift still there, or
// cash 190 and no shift. A mixture of the two would lose the shift's money or pay it twice.
test.each([
  ['nothing', 'hang before writing', 100, 'day'],
  ['everything', 'hang', 190, undefined],
] as const)('a page that is closed while its receipt is written has kept %s', async (_, fault, cash, kind) => {
  const made = await driving()
  // The backup goes first.
  made.ls.faults = [undefined, fault]
  void made.game.shifts.endShift()
  // Only a short while, so that the page is reopened with the write still hanging.
  await pass(10)
  const { data } = (await loaded(reopened(made))).game
  expect([data.career.cash, data.shift?.kind]).toEqual([cash, kind])
})

test('a shift whose energy is damaged ends with its own sums, and the save as it was is kept', async () => {
  const { game } = await driving()
  // An energy record with nothing but its key is the damage. It is saved like this so that the
  // recovery copy can be compared with it afterwards.
  Object.assign(game.data.shift!, { energyVersion: 1, energy: { key: 'taxi:c7' } })
  await game.saves.save()
  expect(await game.shifts.endShift()).toBe(true)
  const [kept] = game.storage.recoveryList()
  expect([game.data.career.cash, kept.data.shift]).toMatchObject([190, { energy: { key: 'taxi:c7' } }])
})

test('a car that waited for the end of an order is driven from now on', async () => {
  const { game } = await driving()
  game.data.career.cars.push('c2')
  // Only the field that the ending reads and clears: c2 moves from waitingCar to the career's car,
  // and null stays behind.
  const shop = { waitingCar: 'c2' }
  Object.assign(game, { shop })
  await game.shifts.endShift()
  expect([game.data.career.car, shop.waitingCar]).toEqual(['c2', null])
})

/** A home that passes its check, but can take no further instalment. */
const LAST_REVISION = {
  cash: 5000,
  homeEstate: {
    ...newEstate(),
    version: 2,
    revision: Number.MAX_SAFE_INTEGER,
    foundation: { source: 'wish-home' },
    mortgage: { version: 1, ...CONTRACT, paidTerms: 0 },
  },
}

// The first row fails on the home: its revision is already the largest safe integer, so one more
// instalment would leave the safe range. The second row fails because the mocked inspection says
// no.
test.each([
  ['can not be settled', { ok: true }, LAST_REVISION, '住房资产版本超出安全范围，请保留存档'],
  ['may not be settled now', { ok: false }, {}, '存档暂时不能写入，这一班先留着，稍后再收车'],
])('a shift that %s stays, and the player learns why in his pause', async (_, busRecord, career, why) => {
  const { game, seen } = await driving()
  const { shift, sim } = { shift: game.data.shift, sim: game.sim }
  // Object.assign returns the career, so cash is what the row has put there: 5000 in the first,
  // the earlier 100 in the second.
  const { cash } = Object.assign(game.data.career, career)
  const inspector = vi.spyOn(saveRules.bus, 'inspect').mockReturnValue({ ...busRecord, reason: '' })
  // The spy sits on rules that are shared beyond this game, so it is taken off even when an
  // expectation fails.
  onTestFinished(() => inspector.mockRestore())
  expect(await game.shifts.endShift()).toBe(false)
  expect([seen.toasts, seen.screen, game.paused]).toEqual([[why], 'pause', true])
  expect([game.data.shift, game.sim, game.data.career.cash]).toEqual([shift, sim, cash])
})

test('home with a passenger on board: the player is asked, the order is gone, the shift stays', async () => {
  const { game, seen } = await driving()
  Object.assign(game.sim!, { order: { stage: 'trip' } })
  // The first question is answered with no, which leaves the drive as it is, and the second with
  // yes.
  seen.answers = [false, true]
  game.leaving.driveToGarage()
  await pass(10)
  expect(game.mode).toBe('drive')
  game.leaving.driveToGarage()
  await pass(10)
  expect([seen.screen, game.sim, game.data.shift?.kind]).toEqual(['home', null, 'day'])
})

test('a paid order holds nobody up', async () => {
  const { game, seen } = await driving()
  // At bill the order can't be lost any more, so the way home asks nothing and no answer is
  // queued.
  Object.assign(game.sim!, { order: { stage: 'bill' } })
  game.leaving.driveToGarage()
  await pass(10)
  expect(seen.screen).toBe('home')
})

test.each([
  ['trip', '提前收车？当前订单会作废。'],
  ['bill', '提前收车？'],
  ['paid', '提前收车？'],
  [null, '提前收车？'],
])('whoever ends his shift early in stage %s is asked: %s', async (stage, question) => {
  const { game } = await driving()
  // A null stage gives a null order, the case of a taxi that drives empty.
  Object.assign(game.sim!, { order: stage && { stage } })
  const ask = vi.spyOn(game, 'askConfirm')
  game.leaving.endShiftEarly()
  expect(ask.mock.calls[0][0]).toBe(question)
})

test('a bus leaves its line only when that is saved', async () => {
  const { game, ls, seen } = await driving()
  const { career, shift } = runningCompany()
  game.data.career.bus = career.bus
  game.data.shift = shift
  // One lost save: the first try stays in the drive, paused and with its reason, and the second
  // finds the store working and goes home.
  ls.faults = ['lose']
  game.leaving.driveToGarage()
  await pass()
  expect([game.mode, game.paused, seen.toasts.at(-1)]).toEqual([
    'drive',
    true,
    '请先确认当前公交进度保存成功，再离开驾驶界面',
  ])
  game.leaving.driveToGarage()
  await pass()
  expect(seen.screen).toBe('home')
})

test('a tow says why it can not help, once; and never comes for another drive', async () => {
  const { game, seen } = await driving()
  const notes: string[] = []
  // Reads the note at the moment the panel is drawn. It is cleared right after that, so a later
  // look must find an empty string.
  game.pausePanel.show = () => void notes.push(game.pausing.towNote())
  const towRescue = vi.fn(() => ({ ok: false, reason: '附近暂无安全空位，请稍后再试' }))
  // Object.assign returns its target, so stuck is the running drive itself and not a copy.
  const stuck = Object.assign(game.sim!, { towView: () => ({ ok: true, priceMinor: 220, reason: '' }), towRescue })
  seen.answers = [true, true]
  game.pausing.tow()
  await pass(10)
  expect([notes, game.pausing.towNote(), game.paused]).toEqual([['附近暂无安全空位，请稍后再试'], '', true])

  // Swaps the drive in the dark, before the tow arrives. The copy behaves alike but is another
  // object, and the tow compares identity, so towRescue keeps its one call from before.
  game.veil.cover = (async (_: string, change: () => unknown) => {
    game.sim = { ...stuck } as unknown as Drive
    return change()
  }) as typeof game.veil.cover
  game.pausing.tow()
  await pass(10)
  expect(towRescue).toHaveBeenCalledTimes(1)
})

test('a layout is reset alone', async () => {
  const { game, seen } = await driving()
  const { career } = game.data
  // Makes a new object each time, so that whPos and phPos don't share one and a deletion in one
  // can't pass for a deletion in both.
  const places = () => ({ Pl: [0, 0], Pr: [1, 1], Ll: [0, 1] }) as Record<string, [number, number]>
  Object.assign(career, { whPos: places(), speedPos: { 'taxi:Pl': [0, 0], 'bus:Pl': [0, 0] }, phPos: places() })
  seen.answers = [true, true]
  // Not paused yet, so the request is dropped without a question and all three places stay.
  game.pausing.resetLayout()
  await pass(10)
  expect(Object.keys(career.whPos!)).toHaveLength(3)
  game.pausing.pause()
  game.pausing.resetLayout()
  await pass(10)
  // Only Pl, the place for the current orientation and wheel side, is gone. For the speed display
  // the taxi's entry goes as well, while the bus keeps its own under the same Pl.
  expect([career.whPos, career.phPos].map(kept => Object.keys(kept!))).toEqual([
    ['Pr', 'Ll'],
    ['Pr', 'Ll'],
  ])
  expect(career.speedPos).toEqual({ 'bus:Pl': [0, 0] })
})

/*
 * Plays whole road trips through the sheets, from buying a ticket to settling, renewing or
 * recovering it, and checks the save, the toasts and the shown models. Each test builds its own
 * game with traveller, presses sheet actions by name, and lets fake time run so that loads and
 * writes can finish. Failures are staged in the storage or in the save itself.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { TripShift } from '../../career/record'
import { testGame } from '../../shell/test-game.fixture'
import { requireMap } from '../../sim/map-drive'
import { coast, TICK } from '../../sim/test-drive.fixture'
import { projectTripBook } from '../../ui/map-sheets/road-book/trip-book'
import { tollEnter } from '../journey'
import { newCareerTrip } from '../record'
import { driveUntil } from '../traveller.fixture'
import { tripUnderWay } from './drive'
import { installTrip } from './screens.fixture'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())
/**
 * Loads, writes and the drive's start depend on timers, so fake time must move on before a result
 * is read.
 */
const wait = () => vi.advanceTimersByTimeAsync(20_000)

async function traveller() {
  const all = testGame()
  const { game } = all
  const { shown, sheets, drive, trial, act } = installTrip(game)
  void game.loading.load()
  await wait()
  const press = (action: string) => {
    act(action)
    return wait()
  }
  const depart = () => {
    sheets.openStart()
    return press('start')
  }
  // Drives until there is a last spot, which a renewal can begin at, then moves the clock on and
  // takes one step so that the trip notices.
  function runOut(): void {
    const sim = tripUnderWay(game)!
    driveUntil(sim, () => sim.lastSpot())
    sim.shift.clock += 1500
    sim.step(TICK, coast)
  }
  return { ...all, shown, sheets, drive, trial, press, depart, runOut }
}

test('a ticket that runs out is settled once, the family hears of it, and the next one begins at the spot', async () => {
  const { game, shown, drive, depart, press, runOut } = await traveller()
  game.data.career.fam.picked = true
  await depart()
  runOut()
  // The first call starts the settlement, so the second has nothing left to end and answers false.
  expect([drive.expire(), drive.expire()]).toEqual([true, false])
  await wait()
  expect(shown.receipt!.renew).toMatchObject({ ok: false, why: expect.stringContaining('钱不够') })
  expect(JSON.stringify(game.data.career.fam)).toContain('兜了 1 公里')
  game.data.career.cash = 100
  await press('renew')
  // Cash falls from 100 to 3, so the renewal took 97 once, and resumed shows that the new drive
  // took over the old spot.
  expect([game.data.career.cash, tripUnderWay(game)!.resumed]).toEqual([3, true])
})

test('a settlement that is refused leaves the pause, and the ticket tries again afterwards', async () => {
  const { game, seen, shown, drive, depart, runOut } = await traveller()
  await depart()
  runOut()
  // While the storage claims to be restoring, the settlement isn't begun. The player must land in
  // the pause with his trip intact, and a later expiry must succeed.
  const restoring = vi.spyOn(game.storage, 'restoring', 'get').mockReturnValue(true)
  drive.expire()
  await wait()
  expect(seen.screen).toBe('pause')
  restoring.mockRestore()
  game.pausing.resume()
  drive.expire()
  await wait()
  expect(shown.receipt!.headline).toBe('停在落霞')
})

test('a departure whose write fails is tried again as it was, and paid once', async () => {
  const { game, ls, idb, shown, sheets, press } = await traveller()
  // With the free first trip used up, the departure costs money, so a double charge would show.
  Object.assign(game.data.career, { cash: 100, trip: { ...newCareerTrip(), firstFreeUsed: true } })
  sheets.openStart()
  // Both stores lose their writes, so neither can stand in for the other.
  for (const store of [ls, idb]) store.faults = Array(20).fill('lose')
  await press('start')
  // The live save still has its 100 and no shift, because the purchase exists only in the
  // candidate.
  expect([shown.start!.actions, game.data.career.cash, game.data.shift]).toEqual([['retry', 'save-help'], 100, null])
  const { seed } = (game.transactions.open!.candidate.shift as TripShift).trip
  // A second press while the transaction is open must be ignored. The retry then writes the same
  // candidate, which the unchanged seed and the single payment of 97 prove.
  await press('start')
  for (const store of [ls, idb]) store.faults = []
  await press('retry')
  expect([tripUnderWay(game)!.journey.seed, game.data.career.cash]).toEqual([seed, 3])
})

test('going back to the city charges the motorway once', async () => {
  const { game, seen, drive, depart } = await traveller()
  await depart()
  tollEnter(tripUnderWay(game)!.shift, 'linhai:hw')
  // Both returns are confirmed, but the motorway section was entered once, so its 90 is booked
  // once, shown as ¥9 in a single toast.
  for (const _ of [1, 2]) {
    seen.answers.push(true)
    drive.goBack()
    await wait()
  }
  expect(tripUnderWay(game)!.journey.costs.tollMinor).toBe(90)
  expect(seen.toasts.filter(text => text === '上一段的过路费 ¥9 已经记上')).toHaveLength(1)
})

test('a damaged trip is ended on request, and can be bought anew', async () => {
  const { game, seen, shown, sheets, depart } = await traveller()
  await depart()
  // Without its trip the shift fails inspection, so entering the drive leads to the recovery
  // question, answered yes here.
  Object.assign(game.data.shift!, { trip: null })
  seen.answers.push(true)
  game.driveEntry.enter()
  await wait()
  expect([game.data.shift, seen.toasts.at(-1)]).toEqual([null, '旅程已经结束，原来的存档另存了一份'])
  sheets.openStart()
  // Recovery clears the journey but doesn't give the free first trip back.
  expect(shown.start!.quote.free).toBe(false)
})

test('the road book knows where the trip is, and has a way to every other place', async () => {
  const { game, depart } = await traveller()
  await depart()
  const sim = tripUnderWay(game)!
  sim.navTo(sim.suggest!.id)
  const { places, nav, book } = projectTripBook(sim, requireMap(), null)
  expect(places.filter(({ here }) => here).map(({ name }) => name)).toEqual(['落霞'])
  expect(places.filter(({ here, trip }) => !here && !trip)).toEqual([])
  expect(book.labels.filter(({ visited }) => visited).map(({ city }) => city)).toEqual(['linchuan'])
  expect(nav!.dest).toBe(sim.suggest!.name)
})

test('nothing of a test drive is kept', async () => {
  const { game, ls, trial } = await traveller()
  // The save and the stored texts are compared as they were before the trial, so a write by the
  // trial to either would show.
  const [real, stored] = [JSON.stringify(game.data), [...ls.texts]]
  expect(trial.startTrial()).toBe(true)
  // The fixture asks for snow and for a time called never. The first is taken, the second isn't an
  // option and becomes dusk.
  expect(tripUnderWay(game)!.journey.options).toMatchObject({ weather: 'snow', time: 'dusk' })
  game.pausing.pause()
  trial.endTrial()
  await wait()
  expect([JSON.stringify(game.data), [...ls.texts]]).toEqual([real, stored])
})

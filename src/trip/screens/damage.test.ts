// Whatever stands in one field of a trip: its player can end it, and depart again.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { newShift } from '../../energy/records'
import { damagedCopies } from '../../shell/save/damage.fixture'
import { parseSave } from '../../shell/save/parse'
import { FakeStore } from '../../shell/storage/fake-store.fixture'
import { SAVE_KEY } from '../../shell/storage/storage'
import { testGame } from '../../shell/test-game.fixture'
import { coast, TICK } from '../../sim/test-drive.fixture'
import { homeFacts } from '../../ui/home/models/facts.fixture'
import { projectGarage } from '../../ui/home/models/garage'
import { renew } from '../departure'
import { inspect } from '../inspect'
import { tollEnter } from '../journey'
import { settle } from '../settle'
import { departed } from '../traveller.fixture'
import { installTrip } from './screens.fixture'

/** The second one, on a motorway. */
function onTrip() {
  // Two trips are needed: the settled one fills receipt, footprint and totals, the renewed one is
  // the shift under way. Fields that are absent here could not be damaged.
  const { save } = departed({ weather: 'fate', traffic: 'rush' })
  settle(save, { expired: true, place: { kind: 'spot', name: '南湾灯塔', mark: 'lighthouse' } })
  const shift = renew(save, 2)
  save.career.cash = 1000
  tollEnter(shift, 'linhai:hw')
  // Puts the optional costs on record, so that they are among the fields to be damaged.
  Object.assign(shift.today, { store: 3, tow: 22, bk: { ins: 30 } })
  Object.assign(shift, { energyVersion: 1, energy: newShift(save.career, 'taxi:c1') })
  return save
}

/** Drives, ends the trip in whichever way is offered, and departs again. */
async function travelOn(raw: string): Promise<void> {
  const { game, seen } = testGame(new FakeStore('ls', new Map([[`quarvex/${SAVE_KEY}`, raw]])))
  const { sheets, shown, act } = installTrip(game)
  await game.loading.load()
  expect(game.loading.failure).toBeNull()
  // The result is dropped; the call matters only because it would throw on figures it cannot show.
  projectGarage(homeFacts(game.data))
  if (inspect(game.data).ok) sheets.renderReceipt()
  // With a damaged trip the entry may be diverted to the recovery offer, so there may be no sim to
  // step below.
  game.driveEntry.enter()
  for (let step = 0; step < 5; step++) game.sim?.step(TICK, { ...coast, gas: true })
  await vi.advanceTimersByTimeAsync(1000)
  seen.answers.push(true)
  sheets.settle(true)
  await vi.advanceTimersByTimeAsync(1000)
  expect(game.data.shift, seen.toasts.join()).toBeNull()
  // JSON writes a bare NaN as null, so this finds figures already formatted into text.
  expect(JSON.stringify(shown.receipt ?? '')).not.toMatch(/NaN|Infinity/)
  sheets.openStart()
  act('start')
  await vi.advanceTimersByTimeAsync(1000)
  expect(game.sim, seen.toasts.join()).not.toBeNull()
  expect(await game.saves.save()).toBe(true)
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => void vi.useRealTimers())

/** Another version's save is refused before it is played. */
function isFromNewerGame(raw: string): boolean {
  try {
    // A save that parses gives false here, and so does a refusal for any other reason: both go on
    // to be played.
    return !parseSave(raw)
  } catch (refusal) {
    return (refusal as { code?: string }).code === 'save-version'
  }
}

test('no damaged field of a road trip holds its player', async () => {
  const held: string[] = []
  // `shift.kind` is left out, because without it the shift is no road trip.
  for (const [where, raw] of damagedCopies(onTrip(), /^(shift\.(?!kind)|career\.trip\b)/)) {
    // Runs one after another, since the copies share the fake timers. Failures are collected, so
    // that one run names every field that holds the player.
    if (!isFromNewerGame(raw)) await travelOn(raw).catch(error => held.push(`${where}: ${String(error).slice(0, 160)}`))
  }
  expect(held).toEqual([])
})

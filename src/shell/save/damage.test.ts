// Whatever stands in one field of a save: either the parser refuses it, or the game goes on from it.

import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { rng } from '../../core/random'
import { coast, TICK } from '../../sim/test-drive.fixture'
import { beginTaxiShift } from '../../taxi/shift'
import { homeFacts } from '../../ui/home/models/facts.fixture'
import { projectGarage } from '../../ui/home/models/garage'
import type { Game } from '../game'
import { FakeStore } from '../storage/fake-store.fixture'
import { SAVE_KEY } from '../storage/storage'
import { testGame } from '../test-game.fixture'
import { sweep } from './damage.fixture'
import { parseSave } from './parse'
import taxiOnlySave from './taxi-only-save.fixture.json'

type Fields = Record<string, unknown>

/** Fields that come up in longer play. */
function afterLongerPlay(): Fields {
  const save = structuredClone(taxiOnlySave)
  Object.assign(save, { challenge: { n: 300, t: 5, s: 4.8, d: 3 } })
  Object.assign(save.shift, { adBuff: { active: { income: { snap: 0 } } } })
  Object.assign(save.shift.today, { bk: { task: 10 }, regLog: [{ id: 'a', ep: 1 }], grow: 2, adBuff: 0, kings: 1 })
  return save
}

function inChallenge(): Fields {
  const save = parseSave(JSON.stringify(taxiOnlySave))
  return { ...save, shift: beginTaxiShift('daily', save.career, rng(1)) }
}

/** Saves from real play. `within` keeps the sweep to the fields that the save is there for. */
const SAVES: [name: string, save: Fields, within: RegExp][] = [
  ['a taxi shift', afterLongerPlay(), /./],
  ['a daily challenge', inChallenge(), /^shift\.daily/],
]

function drive({ sim }: Game): void {
  for (let step = 0; sim && step < 5; step++) sim.step(TICK, { ...coast, gas: true })
}

/** Loads, drives, settles, and drives the next shift. */
async function playOn(raw: string): Promise<void> {
  const ls = new FakeStore('ls', new Map([[`quarvex/${SAVE_KEY}`, raw]]))
  const { game, seen } = testGame(ls)
  await game.loading.load()
  expect(game.loading.failure).toBeNull()
  projectGarage(homeFacts(game.data))
  game.driveEntry.enter()
  drive(game)
  await game.shifts.endShift()
  expect(game.data.shift, seen.toasts.join()).toBeNull()
  expect(JSON.stringify(seen.receipt)).not.toMatch(/NaN|Infinity/)
  game.shifts.start('day')
  drive(game)
  expect(game.sim, seen.toasts.join()).not.toBeNull()
  expect(await game.saves.save()).toBe(true)
}

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => void vi.useRealTimers())

test.each(SAVES)('no damaged field of %s holds its player', async (_, save, within) => {
  expect(await sweep(save, within, playOn)).toEqual([])
})

/*
 * Runs the save controller through the fixture's game and reads back the text stored under
 * quarvex/save/1. One test lets a stub delivery rule refuse a record, the other gives the game a
 * stub drive whose snapshot alters the shift. The stub rule sits in the shared saveRules, so it is
 * taken out after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { Save } from '../career/record'
import { saveRules } from './save/rules'
import { testGame } from './test-game.fixture'

afterEach(() => {
  delete saveRules.delivery
})

test('a damaged delivery record costs the rider what he did since the last save, and the others nothing', async () => {
  saveRules.delivery = {
    inspect: ({ career }) => ({ ok: career.delivery?.runs !== -1, reason: '配送记录' }),
    access: () => ({ unlocked: true, installed: true }),
    migrate: () => false,
    lifetime: () => ({ runs: 0, delivered: 0 }),
  }
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { game, ls } = testGame()
  await game.loading.load()
  game.data.career.delivery = { schemaVersion: 5, runs: 3 }
  await game.saves.save()

  // The stub refuses runs of -1, so the save puts back the delivery part it last wrote (runs 3),
  // while cash 44 and the freight shift go through.
  game.data.career.delivery = { schemaVersion: 5, runs: -1 }
  Object.assign(game.data, { shift: { service: 'freight', kind: 'freight' } })
  game.data.career.cash = 44
  expect(await game.saves.save()).toBe(true)
  const { career, shift } = JSON.parse(ls.texts.get('quarvex/save/1') ?? '') as Save
  expect([career.delivery?.runs, career.cash, shift?.service]).toEqual([3, 44, 'freight'])
  expect(warn).toHaveBeenCalledOnce()
})

test('a save takes the checkpoint and is written before the caller goes on', async () => {
  const { game, ls } = testGame()
  expect(await game.saves.save()).toBe(false)
  await game.loading.load()
  Object.assign(game.data, { shift: { service: 'bus', bus: { schemaVersion: 1, at: 0 } } })
  const { bus } = game.data.shift as { bus?: { at: number } }
  Object.assign(game, { sim: { snapshot: () => Object.assign(bus ?? {}, { at: 7 }) } })
  // Not awaited on purpose: the next line drops the drive, so "at":7 is stored only if snapshot
  // and write both happen within the call.
  void game.saves.save()
  game.sim = null
  expect(ls.texts.get('quarvex/save/1')).toContain('"at":7')
})

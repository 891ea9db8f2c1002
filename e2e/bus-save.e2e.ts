/*
 * Puts a prepared bus company into localStorage, opens the game on it, and compares the stored
 * text before and after a save. A record that contradicts itself must make the save return false
 * and leave the stored text as it was.
 */
import { runningCompany, TestDriver } from '../src/bus/company.fixture'
import { settle } from '../src/bus/settle'
import type { Save } from '../src/career/record'
import type { GamePage } from './page'
import { expect, test } from './test'

const MAIN = 'quarvex/save/1'

const stored = (game: GamePage) => game.page.evaluate(key => localStorage.getItem(key)!, MAIN)

/** A company after its first run, whose driver is back in his taxi. */
function afterOneRun(): Save {
  const { save } = new TestDriver(runningCompany()).until()
  settle(save, true)
  save.career.bus!.lastReceipt!.acknowledged = true
  Object.assign(save.career, { orientSet: true, wheelSet: true })
  return save
}

async function openWith(game: GamePage, save: Save): Promise<void> {
  // An init script runs at each load of the page, so a reload would bring this save back over
  // whatever the game had written.
  await game.page.addInitScript(([key, text]) => localStorage.setItem(key, text), [MAIN, JSON.stringify(save)])
  await game.open('?debug')
  await game.until(vq => vq.dbg.demo()?.t > 0)
}

test('a bus record gets its titles at loading, and is inspected before every write', async ({ game }) => {
  const save = afterOneRun()
  delete save.career.bus!.titles
  await openWith(game, save)
  expect(await game.read(vq => vq.dbg.save())).toBe(true)
  const written = await stored(game)
  expect(JSON.parse(written).career.bus.titles.earned.first_run).toBe(true)

  // One run more than the rest of the record accounts for, so the inspection has to refuse it.
  await game.read(vq => vq.dbg.data().career.bus.totals.runs++)
  expect(await game.read(vq => vq.dbg.save())).toBe(false)
  expect(await stored(game)).toBe(written)
})

test('a damaged bus record is kept byte for byte', async ({ game }) => {
  const save = afterOneRun()
  save.career.bus!.routes[101].cycle.activeMembers++
  await openWith(game, save)
  expect(await game.read(vq => vq.dbg.save())).toBe(false)
  // Compared as text, not as parsed objects, so even a mere rewrite in another key order would
  // show.
  expect(await stored(game)).toBe(JSON.stringify(save))
})

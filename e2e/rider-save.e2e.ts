/*
 * Starts the game from a delivery save put into localStorage and compares what is stored
 * afterwards. One save is of an older form and must come out raised to the newer one, the other
 * must keep its running shift unchanged.
 */
import { NEWEST_LOG } from '../src/core/newest-log'
import { workingRider } from '../src/delivery/rider.fixture'
import { newGame } from '../src/shell/save/defaults'
import type { GamePage } from './page'
import { expect, test } from './test'

const MAIN = 'quarvex/save/1'
const SETTLED_IN = { orientSet: true, wheelSet: true, homeApp: 'delivery', seenVer: NEWEST_LOG }

async function openWith(game: GamePage, save: object) {
  // An init script runs again on reload. It writes only if the key is still empty, so the reload
  // finds what the game saved and not the seed.
  const seed = ([key, text]: string[]) => localStorage.getItem(key!) ?? localStorage.setItem(key!, text!)
  await game.page.addInitScript(seed, [MAIN, JSON.stringify(save)])
  await game.open('?debug')
  await game.page.waitForSelector('[data-act="app:settings"]')
}

const stored = (game: GamePage) => game.page.evaluate(key => JSON.parse(localStorage.getItem(key)!), MAIN)

test('a rider of the earlier edition is told of his title, and the save help counts his deliveries', async ({
  game,
}) => {
  const delivery = { schemaVersion: 2, totals: { delivered: 120, incomeMinor: 45000, costMinor: 3000, runs: 15 } }
  await openWith(game, { v: 5, career: { ...newGame().career, ...SETTLED_IN, delivery }, shift: null })
  await game.page.getByText('Ferrow赞助人').waitFor()
  // The help sums a save up where there is another to choose: that of an earlier start.
  await game.read(vq => {
    vq.dbg.data().career.cash = 5
    return vq.dbg.save()
  })
  await game.page.reload()
  await game.press('[data-act="app:settings"]')
  await game.press('[data-act="save-help"]')
  expect(await game.text('.save-help')).toContain('配送 15 班 · 送达 120 单')
  // The save went in as v 5 with delivery schema 2 and comes out as 7 and 5; titlesSeen records
  // that the title was told.
  expect(await stored(game)).toMatchObject({ v: 7, career: { delivery: { schemaVersion: 5, titlesSeen: true } } })
})

test('a rider’s running shift is read and written as it was', async ({ game }) => {
  const save = workingRider()
  Object.assign(save.career, SETTLED_IN)
  await openWith(game, save)
  expect(await game.read(vq => vq.dbg.save())).toBe(true)
  expect((await stored(game)).shift).toEqual(save.shift)
})

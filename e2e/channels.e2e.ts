// The pages of the other hosts, each on its stand-in, and an edition with a profile.
import { mkdtempSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { inject } from 'vitest'
import { crash, driveOff, goHome } from './drive'
import { pageOf } from './edition'
import type { GamePage } from './page'
import { expect, test } from './test'

/**
 * Object.assign returns an object, so the wait ends when `save()` returns something truthy. The
 * sum is set and not added, so a repeated attempt changes nothing.
 */
const earn = (game: GamePage, cash: number) =>
  game.until((vq, cash) => Object.assign(vq.dbg.data().career, { cash }) && vq.dbg.save(), cash)

/** Opens the game anew, without the named databases and the small store. */
async function comeBackWithout({ page, until }: GamePage, ...databases: string[]) {
  const address = page.url()
  // The blank page has the game's origin and so reaches its storage, while no game runs there that
  // could write a save again or hold a database open. The icon given as data spares a request for
  // a favicon.
  await page.route('**/away', route =>
    route.fulfill({ contentType: 'text/html', body: '<link rel="icon" href="data:,">' }),
  )
  await page.goto(new URL('away', address).href)
  await page.evaluate(async names => {
    // Both keys have to go, or a later 70 or 300 could come from here and not from the storage
    // under test.
    localStorage.removeItem('quarvex/save/1')
    localStorage.removeItem('quarvex/save/1/backup')
    // One database after the other; deleting one that does not exist succeeds too.
    for (const name of names)
      await new Promise(done => Object.assign(indexedDB.deleteDatabase(name), { onsuccess: done }))
  }, databases)
  await page.goto(address)
  // `demo()` comes first because the career is worth reading once the home scene is up; the object
  // after it is truthy and becomes the result.
  return until(vq => vq.dbg.demo() && { cash: vq.dbg.data().career.cash, label: vq.storage.label() })
}

test('the usual page holds nothing of the other hosts', async () => {
  const url = inject('pageUrl')
  const html = await (await fetch(url)).text()
  const scripts = [...html.matchAll(/src="([^"]+\.js)"/g)].map(([, file]) => fetch(new URL(file, url)))
  const code = (await Promise.all(scripts.map(async script => (await script).text()))).join()
  // Without this check a page in which no script was found would pass the next one with an empty
  // text.
  expect(code).toContain('浏览器本地存储')
  expect(code.match(/Sorvik本地存储|Pimbo 本地存储|云存档诊断|正在上榜|发布页未响应|stand-in\//)).toBeNull()
})

test('nembla keeps the save, vibrates at a crash, and lends no money', async ({ game }) => {
  await goHome(game, await pageOf({ CHANNEL: 'nembla' }))
  await expect(game.page.evaluate('vqBoost()')).rejects.toThrow('仅供普通浏览器测试')
  await driveOff(game)
  await crash(game)
  await game.page.waitForFunction("standIn.calls.some(([name]) => name === 'vibrateShort')")
  await earn(game, 70)
  await game.until(vq => vq.storage.label() === '平台本地存储')
  // The browser's own copies are deleted, so the 70 must come back from the storage of the host.
  expect(await comeBackWithout(game, 'quarvex')).toMatchObject({ cash: 70 })
})

test('sorvik asks for no orientation and keeps the save; a profile names the edition and its money', async ({
  game,
}) => {
  // A fresh directory per run keeps parallel or earlier runs from sharing a profile.
  const PROFILE = join(mkdtempSync(join(tmpdir(), 'profile-')), 'profile.json')
  writeFileSync(
    PROFILE,
    JSON.stringify({ edition: '试玩版', initialCash: 900, vehiclePrice: 0, storageNamespace: 'trial' }),
  )
  await game.open(await pageOf({ CHANNEL: 'sorvik', PROFILE }))
  // With the `s` flag the dot also matches line breaks: the lookahead refuses 横屏 anywhere in the
  // text, and 试玩版 has to occur somewhere.
  expect(await game.text('#pick:has(h1)')).toMatch(/^(?!.*横屏).*试玩版/s)
  await game.press('text=就这样，出发')
  await game.until(vq => vq.dbg.save())
  // The profile shows in two of these: its vehicle price of 0 replaces that of `c8`, and its
  // namespace leaves the usual save key empty.
  const found = await game.read(vq => [
    vq.carById('c8').price,
    vq.storage.label(),
    localStorage.getItem('quarvex/save/1'),
  ])
  expect(found).toEqual([0, 'Sorvik本地存储', null])
  expect(await comeBackWithout(game, 'trial')).toMatchObject({ cash: 900 })
})

test('pimbo restores from the cloud, and lets the player choose between two progresses', async ({ game }) => {
  const { page } = game
  await goHome(game, await pageOf({ CHANNEL: 'pimbo' }))
  await earn(game, 300)
  // The upload has to be finished before the device is wiped, or there would be nothing to
  // restore.
  await game.until(
    ({ channels }) => channels.cloudSave.snapshot().kind === 'synced' && !channels.cloudSave.snapshot().busy,
  )
  const forgetDevice = () => comeBackWithout(game, 'quarvex', 'stand-in/pimbo-device')
  expect(await forgetDevice()).toMatchObject({ cash: 300 })

  // A new phone begins while the cloud is away.
  await page.addInitScript(() => {
    // An init script runs before the page's own scripts at every load from now on. The flag in
    // sessionStorage, which survives loads in the same tab, switches the fault on and off without
    // removing the script.
    if (sessionStorage.offline) Object.assign(globalThis, { standIn: { faults: { getArchiveList: { error: {} } } } })
  })
  await page.evaluate(() => sessionStorage.setItem('offline', 'yes'))
  await forgetDevice()
  await game.press('text=就这样，出发')
  await earn(game, 20)
  // From the next load on the cloud answers again. It holds 300 and the device 20, so the player
  // has to choose.
  await page.evaluate(() => sessionStorage.clear())
  await page.reload()

  // Picks the choice that is not the local one without knowing its identifier.
  await game.press('[data-act^="cloud-use:"]:not([data-act="cloud-use:local"])')
  // Listens for the load before pressing, since the page may reload before the press has returned.
  await Promise.all([page.waitForEvent('load'), game.press('text=确认切换')])
  // Right after the load the debug hooks may not exist yet, hence the optional chaining.
  await game.until(vq => vq.dbg?.demo() && vq.dbg.data().career.cash === 300)
  await game.press('[data-act="app:settings"]')
  await game.press('[data-act="cloud-save"]')
  // The 20 of the progress that was not chosen must still be on offer here.
  expect(await game.text('.save-help')).toMatch(/找回的进度.*¥20\.0/s)
})

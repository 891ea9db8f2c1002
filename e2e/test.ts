// Page tests start from here: `test` hands each one the game as a new visitor finds it.
import { type Browser, chromium } from 'playwright-core'
import { test as base, inject } from 'vitest'
import { rememberNotices } from './notices'
import { BROWSER_ARGS, drawFewPixels, type GamePage, PLAIN_PAINTING, SMALL, visit } from './page'
import { drawAgain, spareDrawing } from './sparing'

export { expect } from 'vitest'

declare module 'vitest' {
  interface ProvidedContext {
    pageUrl: string
    chromiumPath: string | undefined
  }
}

interface Fixtures {
  browser: Browser
  /** Errors that the test provokes: one that fits none of these fails it. */
  expectedErrors: RegExp[]
  game: GamePage
}

export const test = base.extend<Fixtures>({
  browser: [
    // biome-ignore lint/correctness/noEmptyPattern: the runner reads from the pattern which fixtures are needed
    async ({}, use) => {
      // One for each file: a browser draws all its pages in one thread.
      const args = [...BROWSER_ARGS, ...PLAIN_PAINTING, '--webgl-antialiasing-mode=none']
      const browser = await chromium.launch({ executablePath: inject('chromiumPath'), args })
      await use(browser)
      await browser.close()
    },
    { scope: 'file' },
  ],
  // biome-ignore lint/correctness/noEmptyPattern: as above
  expectedErrors: async ({}, use) => use([]),
  game: async ({ browser, expectedErrors, task }, use) => {
    const game = await visit(browser, inject('pageUrl'), { viewport: SMALL })
    await game.page.addInitScript(drawFewPixels)
    await game.page.addInitScript(spareDrawing)
    await game.page.addInitScript(rememberNotices)
    await game.page.addInitScript(() => localStorage.setItem('quarvex/quality-level', '5'))
    await use(game)
    const surprises = game.errors.filter(error => !expectedErrors.some(expected => expected.test(error)))
    if (surprises.length > 0 || task.result?.state === 'fail') {
      const name = `${task.file.name} ${task.name}`.replace(/[^\p{L}\p{N}]+/gu, '-')
      await drawAgain(game.page)
        .then(() => game.page.screenshot({ path: `shots/failed/${name}.png` }))
        .catch(console.error)
    }
    await game.close()
    if (surprises.length > 0) throw new Error(`The page reported errors:\n${surprises.join('\n')}`)
  },
})

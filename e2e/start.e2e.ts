/*
 * Disturbs the loading of the page and checks what the player gets to see: the splash with its
 * percentages, a retry, a card with the reason, or simply the game. Routes and init scripts have
 * to be in place before the page is opened, as they cannot reach a load that is over. The tests
 * meet files that are missing, late or blocked, a phone without WebGL, a failing script of the
 * host and a browser without newer features.
 */
import { driveOff, goHome } from './drive'
import type { GamePage } from './page'
import { expect, test } from './test'

/** What the splash says from now on, also before the page reloads. */
async function splashTexts({ page }: GamePage): Promise<string[]> {
  // The caller gets this array at once and it fills while the page loads, so it is to be read only
  // after the wait for the game.
  const seen: string[] = []
  await page.exposeFunction('tell', (text: string) => {
    // The observer reports at every change in the document; only a text that differs from the last
    // one is kept.
    if (text !== seen.at(-1)) seen.push(text)
  })
  // Runs again in every document, so texts from before and after a reload land in the same list.
  await page.addInitScript(() => {
    const { tell } = globalThis as unknown as { tell(text: string): void }
    new MutationObserver(() => {
      const text = document.querySelector('.bs-text')?.textContent
      if (text) tell(text)
    }).observe(document, { childList: true, subtree: true })
  })
  return seen
}

const card = (game: GamePage) => game.text('#fatal')

test('the splash counts the files and leaves when the first screen is there', async ({ game }) => {
  const seen = await splashTexts(game)
  await goHome(game)
  await game.page.waitForSelector('#boot-splash', { state: 'detached' })
  const percents = seen.map(text => Number(/(\d+)%$/.exec(text)![1]))
  // Compared with its own sorted copy: 0, 40, 90 passes, while 0, 90, 40 would show the count
  // going back.
  expect(percents).toEqual(percents.toSorted((a, b) => a - b))
  expect(seen[0]).toBe('正在加载资源 0%')
  expect(seen).toContain('正在读取存档 90%')
  expect(seen.at(-1)).toBe('准备就绪 100%')
})

const broken = test.extend({ expectedErrors: [/启动资源未就绪|ERR_FAILED/] })

broken('a file that is missing once is fetched again, and the game starts', async ({ game }) => {
  // Only the first request is refused, so the retry finds the file.
  await game.page.route(/three/, route => route.abort(), { times: 1 })
  const seen = await splashTexts(game)
  await game.open('?debug')
  await game.until(vq => vq.dbg.demo()?.t > 0)
  expect(seen.join()).toContain('资源加载失败，正在重试 1/5')
  // The count of retries lives in the session storage. It must be gone after a good start, or a
  // later failure would begin with fewer attempts.
  expect(await game.page.evaluate(() => Object.keys(sessionStorage))).toEqual([])
})

broken('a file that never comes ends in a card with its name, and the save stays untouched', async ({ game }) => {
  await game.page.route(/street/, route => route.abort())
  await game.page.addInitScript(() => {
    // Five is the limit shown as 1/5 above. With all attempts used up, the first failure leads
    // straight to the card.
    sessionStorage.setItem(`quarvex/boot-resource-retry:${location.pathname}`, '5')
  })
  await game.open()
  expect(await card(game)).toMatch(
    /游戏资源没有完整加载.*重新加载.*启动资源未就绪：street.*\.js（加载失败）.*WebGL2: 可用/s,
  )
  // No save was created by the failed start; the quality level is the only thing stored.
  expect(await game.page.evaluate(() => Object.keys(localStorage))).toEqual(['quarvex/quality-level'])
})

test.extend({ expectedErrors: [/3D 初始化|WebGL/] })('a phone without WebGL 2 is told so', async ({ game }) => {
  await game.page.addInitScript(() => {
    // Null for every kind of context, so the card must report WebGL 1 as missing as well.
    HTMLCanvasElement.prototype.getContext = () => null
  })
  await game.open()
  expect(await card(game)).toMatch(/这台手机不支持 WebGL 2.*3D 初始化.*WebGL2: 不可用.*WebGL1: 不可用/s)
})

test('a script that the host adds may fail without stopping the start', async ({ game }) => {
  await game.page.route(/\?debug$/, async route => {
    const response = await route.fetch()
    // `$&` puts the matched tag back, so the failing script runs just before the game's own
    // module.
    const body = (await response.text()).replace(
      '<script type="module"',
      '<script>throw new Error("not ours")</script>$&',
    )
    await route.fulfill({ response, body })
  })
  // The error is thrown on purpose and must not reach the listeners for page errors.
  game.page.removeAllListeners('pageerror')
  // Listening starts before the page opens and is awaited afterwards; begun later, it could miss
  // the warning.
  const warning = game.page.waitForEvent(
    'console',
    message => message.type() === 'warning' && /已忽略/.test(message.text()),
  )
  await goHome(game)
  expect((await warning).text()).toContain('not ours')
  expect(await game.page.locator('#fatal').count()).toBe(0)
})

test('on a slow line the files get their time, and a slow save is waited for with a word', async ({ game }) => {
  const { page } = game
  let deliver = () => {}
  // The resolver is taken out of the promise, so that the test itself decides when the held file
  // may go on.
  const delivered = new Promise<void>(resolve => {
    deliver = resolve
  })
  await page.route(/three/, route => delivered.then(() => route.continue()))
  await page.clock.install()
  // Not awaited yet: opening may not finish while the file is held back.
  const opening = game.open('?debug')
  await page.waitForFunction(() => document.readyState !== 'loading' && !!globalThis.VQ)
  await page.clock.fastForward(50_000)
  // Fifty seconds on the page's clock have passed without the file, and that must not count as a
  // failure.
  expect(await game.read(vq => vq.bootFailed)).toBe(false)

  // The first screen does not tell that it is there.
  await game.read(vq => Object.assign(vq, { bootDone() {} }) && undefined)
  deliver()
  await opening
  await game.until(vq => vq.dbg.demo())
  await page.clock.fastForward(21_000)
  expect(await game.text('.bs-text')).toContain('比平时慢，请稍候')
})

/** What browsers have learnt since the oldest ones that the game is built for. */
const YOUNG = {
  Object: ['hasOwn', 'groupBy'],
  Promise: ['any', 'withResolvers', 'try'],
  String: ['replaceAll', 'at'],
  Array: ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'],
  Element: ['replaceChildren'],
}

test('the game runs in a browser that no store ever updated', async ({ game }) => {
  await game.page.addInitScript(young => {
    for (const [name, members] of Object.entries(young)) {
      const type = (globalThis as unknown as Record<string, { prototype: object }>)[name]
      // The lists mix static and instance methods: `hasOwn` sits on the constructor, `replaceAll`
      // on the prototype. Deleting from both covers either, and deleting what is not there does
      // nothing.
      for (const member of members) {
        Reflect.deleteProperty(type, member)
        Reflect.deleteProperty(type.prototype, member)
      }
    }
    for (const name of ['structuredClone', 'WeakRef', 'FinalizationRegistry']) Reflect.deleteProperty(globalThis, name)
    // Such a browser has no gaps between flex items either.
    const height = Object.getOwnPropertyDescriptor(Element.prototype, 'scrollHeight')!
    Object.defineProperty(Element.prototype, 'scrollHeight', {
      get() {
        // Only the game's probe is told 0; all other elements keep their real height, or the
        // layout would break.
        return this.hasAttribute('data-vq-flex-gap-probe') ? 0 : height.get!.call(this)
      },
    })
  }, YOUNG)
  await goHome(game)
  await driveOff(game)
  // The attribute shows that the game noticed the missing gaps and provides them itself.
  await game.page.waitForSelector('#hud[data-vq-gap-axis="row"]')
})

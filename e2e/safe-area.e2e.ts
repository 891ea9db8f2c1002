/*
 * Gives the page a made-up host object, pim, before its own scripts run, and checks that the upper
 * padding follows the host's safe area at the start and after a change.
 */
import { expect, test } from './test'

test('the page keeps clear of what its host tells, and hears when that changes', async ({ game }) => {
  await game.page.addInitScript(() => {
    const safeArea = { top: 44, left: 0, right: innerWidth, bottom: innerHeight - 34, width: innerWidth, height: 0 }
    // The height is worked out on each call, so it stays right after lower has changed top in the
    // shared object.
    const getWindowInfo = () => ({ safeArea: { ...safeArea, height: safeArea.bottom - safeArea.top }, screenTop: 0 })
    const news: (() => void)[] = []
    Object.assign(window, {
      news: 0,
      pim: { getWindowInfo, onWindowResize: (tell: () => void) => news.push(tell) },
      lower(top: number) {
        safeArea.top = top
        for (const tell of news) tell()
      },
    })
    // Counts the page's own event: none at the start, exactly one after lower(60).
    addEventListener('vq-safe-area-change', () =>
      Object.assign(window, { news: (window as never as { news: number }).news + 1 }),
    )
  })
  await game.open('?vq-safe-area')
  await game.until(vq => vq.ready)
  const top = () => game.page.evaluate(() => getComputedStyle(document.getElementById('saprobe')!).paddingTop)
  expect([await top(), await game.page.evaluate('news')]).toEqual(['44px', 0])
  expect(await game.text('pre')).toContain('source host')
  await game.page.evaluate('lower(60)')
  expect([await top(), await game.page.evaluate('news')]).toEqual(['60px', 1])
})

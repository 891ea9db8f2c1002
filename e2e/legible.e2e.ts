import { illegible } from './legible'
import { expect, test } from './test'

const SCREENS = [
  [844, 390],
  [667, 375],
  [390, 844],
  [360, 640],
]

test('every card of the phone can be read and pressed on every screen', async ({ game }) => {
  await game.page.emulateMedia({ reducedMotion: 'reduce' })
  for (const [i, [width, height]] of SCREENS.entries()) {
    if (i > 0) await game.open('tools/stage.html')
    await game.open(`tools/stage.html?phone#${width}x${height}${i % 2 ? ',color' : ''}`)
    await game.page.waitForSelector('[data-ready]', { state: 'attached' })
    const faults = await game.read(illegible, {
      screens: '#phone',
      leastText: width > height ? 8 : 9,
      exempt: '.ps, .pm-lim, svg',
      inSight: '.po-to, .po-money b, .po .ptag, .po-skip, .pb-sum, .pb-net, .pq-q, .pq-t, .pp-net, .seal, .tk-ok',
      scrolling: '#ph-card, .pc-idle-scroll, .en-near-content, .en-arrive-content, .verdict-feed',
      scrollSign: '.psb, .verdict',
    })
    expect.soft(faults, `${width} × ${height}`).toEqual([])
  }
})

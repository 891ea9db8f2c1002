/*
 * Measures a delivery shift in a real browser page: the weight of its package, the thread time
 * from a press to the first picture, and the heap it gains over a long run. Each measurement
 * starts from a page of its own. The timing drives the page through its buttons, while the memory
 * figure loads a busy shift first and then compares two heap readings.
 */
import type { GamePage } from '../../e2e/page'
import { openRider, passShift } from '../../e2e/rider'
import { newRider } from '../../src/delivery/rider.fixture'
import type { Figure } from '../figures'
import { packageSize } from './family'

/** At dinner, with four orders and the phone open. */
export async function busyDinner(game: GamePage): Promise<void> {
  await openRider(game, { period: 'dinner', gear: { bigBox: true }, history: { delivered: 60, incomeMinor: 0 } })
  for (let order = 0; order < 4; order++) {
    // Time has to pass before each acceptance, for the first offer in the pool is the one taken,
    // and with an empty pool `offers[0].id` would throw.
    await passShift(game, 8)
    await game.read(({ deliveryPreview: shift }) => shift.action(`accept:${shift.pool.offers[0].id}`))
  }
  await game.read(({ deliveryPreview: shift }) => shift.keys.add('KeyW'))
}

async function heap({ page }: GamePage): Promise<number> {
  const browser = await page.context().newCDPSession(page)
  // Collected first, so that `usedSize` counts what is still held and not garbage that happens to
  // be waiting.
  await browser.send('HeapProfiler.collectGarbage')
  return (await browser.send('Runtime.getHeapUsage')).usedSize / 1e6
}

export const shiftFigures: Figure[] = [
  packageSize('rider’s shift: its package', /delivery\.package/, game =>
    game.read((vq, { delivery }) => {
      Object.assign(vq.dbg.data().career, { delivery, deliveryAppInstalled: true })
      document.querySelector<HTMLElement>('[data-act="career:delivery"]')!.click()
    }, newRider().career),
  ),
  {
    name: 'rider’s shift: from the press to the first picture',
    unit: 'ms',
    async measure(newGame) {
      const game = await newGame()
      await openRider(game)
      await game.read(vq => {
        // The home screen's own street is not what is measured.
        vq.dbg.renderer().render = () => {}
        return vq.deliveryPreview.exit()
      })
      // The thread's own time: without its waits for a graphics card that is software here.
      const browser = await game.page.context().newCDPSession(game.page)
      await browser.send('Performance.enable')
      // `ThreadTime` is a running total in seconds, so only a difference tells anything: from 1.20
      // to 1.45 gives 250 ms.
      const seconds = async () =>
        (await browser.send('Performance.getMetrics')).metrics.find(({ name }) => name === 'ThreadTime')!.value
      const start = await seconds()
      await game.read(async vq => {
        document.querySelector<HTMLElement>('[data-act="business:delivery"]')!.click()
        // The timer hands the thread back between looks; a loop without it would keep the preview
        // from ever arriving.
        while (!vq.deliveryPreview) await new Promise(next => setTimeout(next))
        vq.deliveryPreview.frame(0)
      })
      return ((await seconds()) - start) * 1000
    },
  },
  {
    name: 'rider’s shift: memory at its end, above that of its first minute',
    unit: 'MB',
    exact: true,
    async measure(newGame) {
      const game = await newGame()
      await busyDinner(game)
      await passShift(game, 40)
      const early = await heap(game)
      await passShift(game, 840)
      return (await heap(game)) - early
    },
  },
]

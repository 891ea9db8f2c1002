// Several fingers at once, as the browser meets real ones.
import { type GamePage, lookFirst } from './page'

export interface Fingers {
  /** Puts a finger down at a place of the page. */
  down(finger: number, x: number, y: number): Promise<void>
  move(finger: number, x: number, y: number): Promise<void>
  up(finger: number): Promise<void>
  /** A press at a time by the page's clock, quick or of so many ms: however long the machine takes. */
  tap(place: readonly [x: number, y: number], at: number, lasts?: number): Promise<void>
}

/** The box of an element that has come to rest. */
export async function restingBox({ page }: GamePage, selector: string) {
  const element = (await page.waitForSelector(selector))!
  await element.waitForElementState('stable')
  return (await element.boundingBox())!
}

export async function middle(game: GamePage, selector: string) {
  const { x, y, width, height } = await restingBox(game, selector)
  return [x + width / 2, y + height / 2] as const
}

/** The middle of an element, and the time by the page's clock. */
export async function aim(game: GamePage, selector: string) {
  await game.page.locator(selector).first().scrollIntoViewIfNeeded()
  return { place: await middle(game, selector), now: await game.read(() => performance.now()) }
}

export async function fingers({ page }: GamePage): Promise<Fingers> {
  await page.evaluate(lookFirst)
  const browser = await page.context().newCDPSession(page)
  const on = new Map<number, { id: number; x: number; y: number }>()
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints = [...on.values()], timestamp?: number) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints, timestamp })
  return {
    async down(id, x, y) {
      on.set(id, { id, x, y })
      await touch('touchStart')
    },
    async move(id, x, y) {
      on.set(id, { id, x, y })
      await touch('touchMove')
    },
    async up(id) {
      const lifted = on.get(id)!
      on.delete(id)
      await touch('touchEnd', [lifted])
    },
    async tap([x, y], at, lasts = 30) {
      const down = (at + (await page.evaluate(() => performance.timeOrigin))) / 1000
      const point = { id: 9, x, y }
      const up = down + lasts / 1000
      await Promise.all([touch('touchStart', [...on.values(), point], down), touch('touchEnd', [point], up)])
    },
  }
}

/** The middle of a control, and half its width. */
export async function place({ page }: GamePage, selector: string): Promise<[x: number, y: number, half: number]> {
  const control = page.locator(selector)
  const { x, y, width, height } = (await control.boundingBox())!
  // The box of a wheel that is still turning back is wider than the wheel.
  const ownWidth = await control.evaluate((element: HTMLElement) => element.offsetWidth)
  return [x + width / 2, y + height / 2, ownWidth / 2]
}

/** Leads a finger round the wheel's rim: degrees from the top of the page. */
export async function circle(game: GamePage, hand: Fingers, from: number, to: number) {
  const [x, y, half] = await place(game, '#wheel')
  const at = (degrees: number): [number, number] => {
    const angle = (degrees * Math.PI) / 180
    return [x + 0.84 * half * Math.sin(angle), y - 0.84 * half * Math.cos(angle)]
  }
  await hand.down(2, ...at(from))
  const step = Math.sign(to - from) * 30
  for (let degrees = from; degrees !== to; degrees += step) await hand.move(2, ...at(degrees + step))
}

/** A finger draws a slide to its end, on a page that is turned or not. */
export async function slideAlong(game: GamePage, selector: string) {
  // It may still be coming in.
  await game.page.hover(selector)
  const { x, y, width, height } = (await game.page.locator(selector).boundingBox())!
  const at = (share: number): [number, number] =>
    width > height ? [x + width * share, y + height / 2] : [x + width / 2, y + height * share]
  const hand = await fingers(game)
  await hand.down(7, ...at(0.12))
  for (const share of [0.5, 0.98]) await hand.move(7, ...at(share))
  await hand.up(7)
}

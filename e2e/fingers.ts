// Several fingers at once, as the browser meets real ones.
import type { GamePage } from './page'

export interface Fingers {
  /** Puts a finger down at a place of the page. */
  down(finger: number, x: number, y: number): Promise<void>
  move(finger: number, x: number, y: number): Promise<void>
  up(finger: number): Promise<void>
}

export async function fingers({ page }: GamePage): Promise<Fingers> {
  const browser = await page.context().newCDPSession(page)
  const on = new Map<number, { id: number; x: number; y: number }>()
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints = [...on.values()]) =>
    browser.send('Input.dispatchTouchEvent', { type, touchPoints })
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
  }
}

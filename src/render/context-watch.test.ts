/*
 * Drives watchContext with a bare canvas and page that can only send events, and with fake timers,
 * so that 20 s pass at once. What the host is told gathers in two lists.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { watchContext } from './context-watch'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

function watched() {
  const page = Object.assign(new EventTarget(), { hidden: false })
  const canvas = Object.assign(new EventTarget(), { ownerDocument: page })
  const notices: (string | undefined)[] = []
  const halts: string[] = []
  const watch = watchContext(
    canvas as unknown as HTMLCanvasElement,
    { notice: text => notices.push(text), haltGame: error => halts.push(error.message) },
    () => {},
  )
  // Has to be cancelable: only then does dispatchEvent answer false once a listener has called
  // preventDefault.
  const tell = (event: string) => canvas.dispatchEvent(new Event(event, { cancelable: true }))
  const show = (isShown: boolean) => {
    // Set before the event, because the listener reads `hidden` when it is called.
    page.hidden = !isShown
    page.dispatchEvent(new Event('visibilitychange'))
  }
  return {
    watch,
    notices,
    halts,
    show,
    lose: () => tell('webglcontextlost'),
    restore: () => tell('webglcontextrestored'),
  }
}

test('a picture that is lost for 20 s in view ends the game', () => {
  const { watch, notices, halts, lose } = watched()
  // Only a page that handles the loss itself gets its context back.
  expect(lose()).toBe(false)
  expect(watch.lost).toBe(true)
  expect(notices).toEqual(['画面暂时丢失，正在恢复……'])
  vi.advanceTimersByTime(19_999)
  expect(halts).toEqual([])
  vi.advanceTimersByTime(1)
  expect(halts).toEqual(['WebGL context not restored in 20s'])
})

test('only time in view counts, and it starts anew', () => {
  const { watch, notices, halts, lose, restore, show } = watched()
  lose()
  vi.advanceTimersByTime(15_000)
  show(false)
  vi.advanceTimersByTime(600_000)
  show(true)
  // 15 s and 19 s in view make 34 s, yet nothing halts, since the count began again at 0 when the
  // page was shown.
  vi.advanceTimersByTime(19_000)
  restore()
  vi.advanceTimersByTime(60_000)
  expect(halts).toEqual([])
  expect(watch.lost).toBe(false)
  // The last notice has no text, which hides the line.
  expect(notices.at(-1)).toBeUndefined()
})

/*
 * Plays whole slides against `createPhoneSlideController` with plain event targets and a fake
 * clock. `setUp` builds the bar, a second target in place of the window, and a task that a test
 * can change in mid-slide. Presses go to the bar, moves and endings to the window; then a test
 * looks at the actions that got through, or at the view state merged from the controller's parts.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fakeElement, fire } from './pointer.fixture'
import { createPhoneSlideController, SLIDE_AT_REST, type SlideState } from './slide'

// A full slide acts only 90 ms later; on a fake clock a test can stop inside that gap.
beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/** A bar of 206 px with a knob of 50: the way is 150 px. The page is drawn at twice the size. */
function setUp() {
  const win = new EventTarget()
  const knob = { offsetWidth: 50, offsetLeft: 0 }
  const host = fakeElement({
    clientWidth: 206,
    querySelector: () => knob,
    getBoundingClientRect: () => ({ left: 20, top: 0, right: 432, bottom: 100 }),
  })
  const task = { action: 'accept' as string | null, allowed: true }
  const done: string[] = []
  let state: SlideState = SLIDE_AT_REST
  const slide = createPhoneSlideController({
    host,
    win: win as Window,
    view: {
      setSlide(part) {
        state = { ...state, ...part }
      },
    },
    // Places pass through unchanged, so the controller finds the scale from the box: (432 - 20) /
    // 206 = 2.
    point: ({ clientX, clientY }) => ({ x: clientX, y: clientY }),
    action: () => task.action,
    allowed: () => task.allowed,
    onAction: action => done.push(action),
  })
  /** Bar pixels from the left end. */
  const at = (x: number) => ({ clientX: 20 + x * 2 })
  return {
    win,
    slide,
    task,
    done,
    state: () => state,
    // 25 is the middle of the knob, so the knob starts at 0 and then stands at the finger's place
    // less 25.
    down: (x = 25) => fire(host, 'pointerdown', at(x)),
    move: (x: number) => fire(win, 'pointermove', at(x)),
    end: (type: string, x: number) => fire(win, type, at(x)),
  }
}

// Let go at 137.5, the knob is at 112.5, just 0.75 of 150. At 170 it is at 145, enough for a lift,
// so there the kind of ending alone decides.
test.each<[string, (bar: ReturnType<typeof setUp>) => void, boolean]>([
  ['three quarters of the way are enough', bar => [bar.move(60), bar.end('pointerup', 25 + 0.75 * 150)], true],
  ['less is not', bar => [bar.move(60), bar.end('pointerup', 25 + 0.74 * 150)], false],
  ['the end of the bar completes before the finger is lifted', bar => bar.move(180), true],
  ['a cancelled touch never completes', bar => [bar.move(170), bar.end('pointercancel', 170)], false],
  ['the last finger went without a word', bar => [bar.move(170), bar.end('touchend', 170)], false],
  [
    'the task changed under the finger',
    bar => {
      bar.move(60)
      bar.task.action = 'other'
      bar.move(180)
    },
    false,
  ],
  [
    'the task changed just before it is done',
    bar => {
      bar.move(180)
      vi.advanceTimersByTime(80)
      bar.task.action = 'other'
    },
    false,
  ],
  ['a reset calls a completed slide off', bar => [bar.move(180), bar.slide.reset()], false],
])('%s', (_, play, acts) => {
  const bar = setUp()
  bar.down()
  play(bar)
  vi.advanceTimersByTime(100)
  expect(bar.done).toEqual(acts ? ['accept'] : [])
})

test('a press at the right end brings the knob there, but is no slide', () => {
  const bar = setUp()
  bar.down(200)
  // 200 - 25 is 175, held to 150. The finger itself has travelled 0 px of the 16 needed.
  expect(bar.state().transform).toBe('translateX(150px)')
  bar.end('pointerup', 200)
  vi.advanceTimersByTime(100)
  expect(bar.done).toEqual([])
  expect(bar.state()).toEqual(SLIDE_AT_REST)
})

test('the knob follows the finger, and the label fades; a stray event without a place moves nothing', () => {
  const bar = setUp()
  bar.down()
  bar.move(100)
  // The knob is at 100 - 25 = 75, and 1 - 0.9 * 75 / 150 = 0.55.
  expect(bar.state()).toMatchObject({ transform: 'translateX(75px)', opacity: '0.55', transition: 'none' })
  fire(bar.win, 'pointermove', { clientX: 0, clientY: 0 })
  expect(bar.state().transform).toBe('translateX(75px)')
  expect(bar.slide.pointerId()).toBe(1)
})

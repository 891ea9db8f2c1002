/*
 * Drives the adjustment controller with made-up pointer events and a clock moved by hand, and
 * compares what its owner was told, in order. Each row of the table presses the handle, plays its
 * steps on the root, the handle or the controller, and lists the expected calls. A separate test
 * covers clicks that come without a pointer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { createAdjustmentController } from './adjust'
import { fakeElement, fire } from './pointer.fixture'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/** A handle in the page, and what its owner was told. */
function setUp(holdDelay = 0) {
  const calls: string[] = []
  const root = new EventTarget()
  const handle = fakeElement()
  const state = { allowed: true }
  const controller = createAdjustmentController({
    root,
    point: event => ({ x: event.clientX, y: event.clientY }),
    allowed: () => state.allowed,
    holdDelay: () => holdDelay,
    // Anything but null or undefined lets the gesture begin.
    start: () => 'context',
    move: (_, point) => calls.push(`move ${point.x}`),
    finish: (_, reason) => calls.push(`finish ${reason}`),
    shortPress: kind => calls.push(`press ${kind}`),
    reset: () => calls.push('reset'),
  })
  controller.bind(handle, 'size')
  return { calls, root, handle, state, controller }
}

type Gesture = ReturnType<typeof setUp>
const to = (x: number) => (g: Gesture) => fire(g.root, 'pointermove', { clientX: x })
const up = (x: number) => (g: Gesture) => fire(g.root, 'pointerup', { clientX: x })
const after = (ms: number) => () => vi.advanceTimersByTime(ms)

// Travel counts only above 6 pixels: a press begun at 100 is short when lifted at 105, but not at
// 107. A `touchend` makes a short press only on a handle with a hold delay. The end is told before
// the press.
test.each<[string, number, ((g: Gesture) => unknown)[], string[]]>([
  ['a press that hardly travels is short', 0, [up(105)], ['finish pointerup', 'press size']],
  ['a press that travels is none', 0, [up(107)], ['finish pointerup']],
  ['a drag tells every move', 0, [to(101), to(120), up(120)], ['move 101', 'move 120', 'finish pointerup']],
  ['a quick press on a handle that is held', 400, [after(300), up(100)], ['finish pointerup', 'press size']],
  ['travel before the hold is over', 400, [after(200), to(110), up(110)], ['finish hold-cancel']],
  ['hold, then drag', 400, [after(400), to(120), up(120)], ['move 120', 'finish pointerup']],
  ['hold without travel is no short press', 400, [after(400), up(100)], ['finish pointerup']],
  ['the last finger left', 0, [g => fire(g.root, 'touchend')], ['finish touchend']],
  ['the last finger left a held handle', 400, [g => fire(g.root, 'touchend')], ['finish touchend', 'press size']],
  ['the capture was lost', 0, [g => fire(g.handle, 'lostpointercapture'), up(100)], ['finish capture-lost']],
  ['the window lost the focus', 0, [g => fire(g.root, 'blur'), to(150)], ['finish blur']],
  ['another finger changes nothing', 0, [g => fire(g.root, 'pointerup', { pointerId: 2 })], []],
  [
    'a mouse let go outside',
    0,
    [g => fire(g.root, 'pointermove', { pointerType: 'mouse', buttons: 0 })],
    ['finish interrupted'],
  ],
  [
    'moving is no longer allowed',
    0,
    [
      g => {
        // No `continue` is given, so the next move asks `allowed` again and ends the gesture
        // instead of telling the move.
        g.state.allowed = false
      },
      to(120),
    ],
    ['finish interrupted'],
  ],
  [
    'a reset waits for the end',
    0,
    [g => g.controller.reset(), up(110), g => g.controller.reset()],
    ['finish pointerup', 'reset'],
  ],
  [
    'a destroyed controller hears nothing',
    0,
    [g => g.controller.destroy(), to(120), g => fire(g.handle, 'pointerdown')],
    ['finish destroy'],
  ],
])('%s', (_, hold, steps, told) => {
  const gesture = setUp(hold)
  fire(gesture.handle, 'pointerdown')
  for (const step of steps) step(gesture)
  expect(gesture.calls).toEqual(told)
  // The handle wears its class while a gesture runs. The row that tells nothing leaves its gesture
  // running, so one class remains there; in the other rows the end has removed it.
  expect(gesture.handle.classList.classes.size).toBe(told.length ? 0 : 1)
})

test('the keyboard presses a handle, but not as the echo of a gesture', () => {
  const { calls, handle, root } = setUp()
  // A click with a detail of 1 comes from a pointer, whose presses are told on `pointerup`, so it
  // must not count here.
  fire(handle, 'click', { detail: 1 })
  fire(handle, 'click', { detail: 0 })
  expect(calls).toEqual(['press size'])
  fire(handle, 'pointerdown')
  fire(root, 'pointercancel')
  // The echo lasts 700 ms from the end of the gesture: the click at 500 ms is dropped, the one at
  // 500 + 300 = 800 ms counts again.
  vi.advanceTimersByTime(500)
  fire(handle, 'click', { detail: 0 })
  expect(calls).toEqual(['press size', 'finish pointercancel'])
  vi.advanceTimersByTime(300)
  fire(handle, 'click', { detail: 0 })
  expect(calls.at(-1)).toBe('press size')
})

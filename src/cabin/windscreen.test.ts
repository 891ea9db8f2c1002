/*
 * Checks the windscreen without a browser: a stubbed document hands out canvases that paint
 * nothing, and time passes only through tick. Each test gets a fresh glass with seeded random
 * numbers, and init must come before resize, which does nothing without a canvas. The tests then
 * set weather, wipers or lightning, let time pass, and judge by the calls of wipe, the film's
 * density and the number of pictures drawn.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { rng } from '../core/random'
import type { CockpitLayout } from '../ui/cockpit/layout-record'
import type { Windscreen } from './glass'
import { createWindscreen } from './windscreen'

/** A canvas that takes every call and counts pictures: what the glass shows are numbers here, not pixels. */
function fakeCanvas() {
  const counts = { drops: 0 }
  const context: object = new Proxy(
    { canvas: { width: 0, height: 0 } },
    {
      get: (own, name) => {
        if (name === 'drawImage') return () => counts.drops++
        if (name === 'createRadialGradient' || name === 'createLinearGradient') return () => ({ addColorStop() {} })
        return name in own ? own[name as 'canvas'] : () => {}
      },
      // Assignments such as fillStyle are accepted and forgotten. Modules are strict code, where a
      // falsy result here would throw a TypeError.
      set: () => true,
    },
  )
  return {
    counts,
    canvas: { width: 0, height: 0, style: {}, getContext: () => context } as unknown as HTMLCanvasElement,
  }
}

const layout = { roof: 30, hz: 338, dash: 553, glass: { x: 110, y: 54, w: 171, h: 51 } } as CockpitLayout
let screen: ReturnType<typeof fakeCanvas>
let glass: Windscreen
const wipe = vi.fn()

beforeEach(() => {
  vi.stubGlobal('document', { createElement: () => fakeCanvas().canvas })
  wipe.mockClear()
  screen = fakeCanvas()
  glass = createWindscreen({ wipe, random: rng(7) })
  glass.init(screen.canvas)
  glass.resize(390, 844, 1, layout)
})

const weather = { rain: 0, fx: true, lite: false, storm: 0, snow: 0, roof: false }
const set = (now: Partial<typeof weather>) => {
  const { rain, fx, lite, storm, snow, roof } = { ...weather, ...now }
  glass.weather(rain, fx, 0, lite, storm, snow, roof)
}
function pass(seconds: number, kmh = 0) {
  for (let i = 0; i < seconds * 60; i++) glass.tick(1 / 60, kmh)
}
/** drops on the glass, and the film once there is one */
function shown(): number {
  screen.counts.drops = 0
  // draw skips a glass on which nothing has changed. In an even mode, going to 1.25 and back to 1
  // changes the density and so forces a repaint.
  glass.scale(glass.mode() % 2 ? 1 : 1.25)
  glass.scale(1)
  glass.draw()
  return screen.counts.drops
}

test.each([
  ['off', 0, 10, 0],
  ['intermittent, one in 4.6 s', 1, 10, 3],
  ['continuous, back to back', 2, 11.05, 11],
] as const)('strokes with the wipers %s', (_, mode, seconds, strokes) => {
  glass.setMode(mode)
  pass(seconds)
  // Switching off and waiting 2 s lets a stroke under way finish, so that its end is counted too.
  glass.setMode(0)
  pass(2)
  // Each is heard when it starts and when it ends.
  expect(Math.ceil(wipe.mock.calls.length / 2)).toBe(strokes)
})

test('after a wash three strokes take most of the water away', () => {
  glass.wash()
  pass(0.25)
  expect(wipe).not.toHaveBeenCalled()
  pass(0.4)
  expect(shown()).toBeGreaterThan(0)
  pass(4)
  expect(wipe).toHaveBeenCalledTimes(6)
  expect(shown()).toBeLessThan(70)
})

test('rain hides the road behind drops and a film; a tunnel dries them', () => {
  set({ rain: 1 })
  pass(30)
  expect(glass.fog()).toBeGreaterThan(0.8)
  expect(shown()).toBeGreaterThan(250)
  set({ rain: 1, roof: true })
  expect(glass.bolt(1)).toBe(false)
  pass(40)
  expect([glass.fog(), shown()]).toEqual([0, 0])
  // This has to follow shown: its draw clears the mark that something changed, and tick returns
  // that mark.
  expect(glass.tick(1 / 60, 0)).toBe(false)
})

test('without weather effects fewer drops stay', () => {
  set({ rain: 1 })
  pass(30)
  set({ rain: 1, fx: false })
  pass(1 / 60)
  // One tick cuts the drops to the 120 allowed without effects; the film adds one more picture.
  expect(shown()).toBeLessThanOrEqual(121)
})

test('a flash lasts 0.6 s, and the next one comes no sooner than after 8', () => {
  expect(glass.bolt(1)).toBe(true)
  pass(0.3)
  expect(glass.boltNow()).toMatchObject({ near: 1 })
  pass(0.4)
  expect(glass.boltNow()).toBeNull()
  expect(glass.bolt(1)).toBe(false)
  // By now 0.3 + 0.4 + 7.5 = 8.2 s have passed since the first flash.
  pass(7.5)
  expect(glass.bolt(1)).toBe(true)
})

test('without a canvas nothing breaks', () => {
  const bare = createWindscreen({ wipe, random: rng(1) })
  bare.init(null)
  bare.resize(390, 844, 1, layout)
  bare.wash()
  expect(bare.tick(1, 50)).toBe(false)
  bare.draw()
})

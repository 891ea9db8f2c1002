/*
 * Feeds the loop hand-picked frame times and checks how many steps the drive takes, when a picture
 * is rendered and when the game gives up. A fake drive, page and renderer count their calls, and
 * asking for a frame starts none, so time moves only when a test calls loop.frame. The cases share
 * one theme: time spent hidden, covered or preparing is not caught up afterwards.
 */
import { expect, test, vi } from 'vitest'
import type { AdBuffs } from '../../ui/adverts/ad-buffs'
import type { Game } from '../game'
import { testGame } from '../test-game.fixture'
import { createLoop } from './loop'

/** A game whose drive counts its steps, and a page that shows frames when the test says so. */
function setUp() {
  const { game } = testGame()
  const drive = {
    p: { v: 5 },
    car: {},
    shift: {},
    weatherState: { snow: 0 },
    // Quiet answers, so that sound does not disturb the cases.
    sirenAway: () => null,
    tireSqueal: () => 0,
    step: vi.fn(),
  }
  const page = {
    hidden: vi.fn(() => false),
    askFrame: vi.fn(),
    showFailure: vi.fn(),
    setUpPicture: vi.fn(),
    showReadings: vi.fn(),
  }
  const renderer = { ...game.renderer, render: vi.fn(), resize: vi.fn(), pedestrians: () => [], night: 0 }
  Object.assign(game, { mode: 'drive', sim: drive, renderer: renderer as unknown as Game['renderer'] })
  const loop = createLoop(game, page)
  /** steps that the drive took in each frame */
  const stepsAt = (...times: number[]) =>
    times.map(now => {
      // Cleared before each frame, so the numbers are steps per frame and not a running sum.
      drive.step.mockClear()
      loop.frame(now)
      return drive.step.mock.calls.length
    })
  return { game, drive, page, renderer, loop, stepsAt }
}

// The first frame has nothing to measure from and takes no step. The counts fit a step of a
// sixtieth of a second with a little tolerance, as 16 ms already earn one. With 20 ms frames about
// 3.3 ms are left over each time, until the frame at 1101 takes two. The hitch of 500 ms would be
// 30 steps, but it is cut to 6 and the rest is not carried on.
test.each([
  ['60 frames a second', [1000, 1016.7, 1033.4, 1050.1], [0, 1, 1, 1]],
  ['60 frames a second, told in whole milliseconds', [1000, 1016, 1033, 1050, 1066, 1083, 1100], [0, 1, 1, 1, 1, 1, 1]],
  ['120 of them', [1000, 1008, 1016, 1025, 1033, 1041, 1050], [0, 0, 1, 0, 1, 0, 1]],
  ['20 ms frames: a second step now and then', [1000, 1020, 1040, 1060, 1080, 1101], [0, 1, 1, 1, 1, 2]],
  ['120 frames a second', [1000, 1008.4, 1016.8, 1025.2, 1033.6], [0, 0, 1, 0, 1]],
  ['a hitch, whose rest is dropped', [1000, 1500, 1517], [0, 6, 1]],
])('%s', (_, times, steps) => {
  expect(setUp().stepsAt(...times)).toEqual(steps)
})

// The frame at 1017 is the hidden one. The frame at 1034 then counts like a first frame, and
// stepping goes on at 1051.
test('no time passes while the page is hidden, and none is caught up', () => {
  const { page, stepsAt } = setUp()
  stepsAt(1000)
  page.hidden.mockReturnValueOnce(true)
  expect(stepsAt(1017, 1034, 1051)).toEqual([0, 0, 1])
})

test('a paused drive is drawn, but does not pass', () => {
  const { game, renderer, stepsAt } = setUp()
  game.paused = true
  expect(stepsAt(1000, 1050)).toEqual([0, 0])
  expect(renderer.render).toHaveBeenCalledTimes(2)
})

// A changed W stands for the new layout; resizing a canvas wipes it, so it needs one picture even
// under the advert. The jump to 9000 brings no steps.
test('under an advert the game is drawn only when its canvas was laid out anew', () => {
  const { game, renderer, stepsAt } = setUp()
  game.adBuffs = { covering: true } as AdBuffs
  stepsAt(1000, 1017, 1034)
  expect(renderer.render).toHaveBeenCalledTimes(1)
  Object.assign(renderer, { W: 800 })
  expect(stepsAt(1050, 1067)).toEqual([0, 0])
  expect(renderer.render).toHaveBeenCalledTimes(2)
  game.adBuffs = { covering: false } as AdBuffs
  expect(stepsAt(9000, 9017)).toEqual([0, 1])
})

// Four frames give two pictures, so the waiting street is drawn more rarely than frames come.
// Without a world nothing is drawn until W changes. Once the preparing ends, the first frame takes
// no step and the next takes one.
test('while a drive is made ready the street behind the screens stands still, and none is built anew', () => {
  const { game, renderer, stepsAt } = setUp()
  Object.assign(game, { mode: 'garage', demo: game.sim })
  Object.assign(renderer, { preparing: true, world: {} })
  expect(stepsAt(1000, 1017, 1034, 1600)).toEqual([0, 0, 0, 0])
  expect(renderer.render).toHaveBeenCalledTimes(2)
  Object.assign(renderer, { world: null })
  stepsAt(2200, 2800)
  expect(renderer.render).toHaveBeenCalledTimes(2)
  Object.assign(renderer, { W: 800 })
  stepsAt(3400)
  expect(renderer.render).toHaveBeenCalledTimes(3)
  Object.assign(renderer, { preparing: false })
  expect(stepsAt(3417, 3434)).toEqual([0, 1])
})

test('who leaves a drive while pictures are made ready leaves behind its noise, and what only drivers see', () => {
  const { game, renderer, stepsAt } = setUp()
  const engine = vi.spyOn(game.sound, 'engine')
  const modes: string[] = []
  // Notes the mode at the time of the call: the cockpit must get a frame after the drive was left,
  // too, or what drivers see would stay.
  game.cockpit.frame = () => void modes.push(game.mode)
  Object.assign(renderer, { preparing: true, world: {} })
  stepsAt(1000)
  // The 5 is the speed v of the fake drive; after leaving, the engine must be told zero and false.
  expect(engine).toHaveBeenLastCalledWith(5, undefined, true, expect.anything())
  Object.assign(game, { mode: 'garage', sim: null })
  stepsAt(1017)
  expect(engine).toHaveBeenLastCalledWith(0, 0, false)
  expect(modes).toEqual(['drive', 'garage'])
})

// Two failures are thrown on to the caller, and the good frame at 3 sets the count back, so 4 and
// 5 are again the first and second. The failure at 6 is not thrown but shown.
test('the third failing frame in a row ends the game: nothing is saved any more', async () => {
  const { game, page, renderer, loop } = setUp()
  // Loaded first, so that the refused save at the end is not merely that of a game without data.
  await game.loading.load()
  const broken = () => {
    throw new Error('broken')
  }
  renderer.render.mockImplementationOnce(broken).mockImplementationOnce(broken)
  for (const now of [1, 2]) expect(() => loop.frame(now)).toThrow('broken')
  loop.frame(3)
  renderer.render.mockImplementation(broken)
  for (const now of [4, 5]) expect(() => loop.frame(now)).toThrow('broken')
  expect(page.showFailure).not.toHaveBeenCalled()
  loop.frame(6)
  expect(page.showFailure).toHaveBeenCalledExactlyOnceWith(new Error('broken'), 'frame', undefined)
  expect(await game.saves.save()).toBe(false)

  // After the end a frame asks for no further one, and a second halt shows no second failure.
  page.askFrame.mockClear()
  loop.frame(7)
  loop.halt(new Error('again'), 'webgl')
  expect([page.askFrame.mock.calls.length, page.showFailure.mock.calls.length]).toEqual([0, 1])
})

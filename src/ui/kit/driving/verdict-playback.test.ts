/*
 * Checks the staged verdict against exact times, without drawing anything. A helper starts the
 * playback with a fixed random source and records the scenes shown and the sounds cued. The tests
 * then move a fake clock and look at the newest scene or at the whole record. Fake timers must be
 * in place before a scene starts, because it sets its first timer at once.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { VerdictCard } from '../../../sim/accident/card'
import { playVerdict, type VerdictScene } from './verdict-playback'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

/**
 * Only `b` is decisive, so only it is typed first. A `p` of 25 is below 50 and counts as a win.
 */
const card: VerdictCard = {
  id: 1,
  who: '出租车师傅',
  sub: '',
  events: [
    { side: 't', text: 'a', p: 70, gap: 500 },
    { side: 'y', text: 'b', p: 30, gap: 300, key: true },
    { side: 'y', text: 'c', p: 20, gap: 200 },
  ],
  p: 25,
  c: '对方主责',
  verdict: 'themMain',
  seal: ['对方', '主责'],
  amount: { minor: 235, before: '¥', tone: 'pos' },
  lines: [],
  sound: true,
}

/**
 * With `random` at 0 the typing pause is exactly 650 ms, with none of its up to 400 ms extra.
 */
function play(change: Partial<VerdictCard> = {}, random = () => 0) {
  const scenes: VerdictScene[] = []
  const sounds: string[] = []
  const playback = playVerdict(
    { ...card, ...change },
    scene => scenes.push(scene),
    sound => sounds.push(sound),
    random,
  )
  return {
    ...playback,
    scenes,
    sounds,
    now: () => scenes.at(-1)!,
    // The async form lets promises settle between timers; the playback sets its next timer only
    // after the last wait has resolved.
    pass: (ms: number) => vi.advanceTimersByTimeAsync(ms),
  }
}

// `a` shows at 380 ms and its gap ends at 880. `b` is typed until 1530, then holds for 650 ms,
// since its own gap of 300 is shorter. `c` therefore appears at 2180, and not a millisecond
// earlier.
test('the decisive line is typed first, and holds the next one back', async () => {
  const scene = play()
  await scene.pass(380)
  expect(scene.now()).toMatchObject({ lines: 1, tug: 70 })
  await scene.pass(500)
  expect(scene.now()).toMatchObject({ lines: 1, typing: 'y' })
  await scene.pass(650)
  expect(scene.now()).toMatchObject({ lines: 2, typing: null })
  await scene.pass(649)
  expect(scene.now().lines).toBe(2)
  await scene.pass(1)
  expect(scene.now().lines).toBe(3)
})

test('while the facts are checked the bar stays within its ends and may lean the wrong way; then the verdict is out', async () => {
  const scene = play({ events: [] }, () => 0.4)
  // At 0.4 the check lasts 1200 + 0.4 * 500 = 1400 ms. After 1199 ms the last step drawn lies past
  // 0.78 of that, so the bar shows the wrong lean, 70.8, though the verdict is 25.
  await scene.pass(380 + 1199)
  expect(scene.now().status).toBe('现场核实中…')
  expect(scene.now().tug).toBeCloseTo(66 + 0.4 * 12)
  await scene.pass(4000)
  expect(scene.now()).toMatchObject({
    done: true,
    tug: 25,
    status: '对方主责',
    money: '23.5',
    result: 'win',
    coins: [],
  })
  expect(Math.max(...scene.scenes.map(({ tug }) => tug))).toBeLessThanOrEqual(94)
  // The number of blinks depends on the step times, so they are left out of the comparison.
  expect(scene.sounds.filter(sound => sound !== 'blink_on')).toEqual(['tick', 'coin'])
})

test('an even verdict ends without a flourish', async () => {
  const scene = play({ p: 50, events: [], amount: null })
  await scene.pass(9000)
  expect(scene.now()).toMatchObject({ result: '', money: '', coins: [] })
  expect(scene.sounds.filter(sound => sound !== 'blink_on')).toEqual(['tick', 'tick'])
})

// The skip comes at 400 ms, just after the first line. It leaves `result` empty, so no coins fly;
// a second skip and 20 more seconds must add neither a scene nor a sound.
test('a skipped scene stands at its end, and stays silent', async () => {
  const scene = play({ amount: { ...card.amount!, minor: 300 } })
  await scene.pass(400)
  scene.skip()
  const sounds = scene.sounds.length
  expect(scene.now()).toMatchObject({ lines: 3, done: true, tug: 25, money: '30', result: '' })
  const drawn = scene.scenes.length
  scene.skip()
  await scene.pass(20_000)
  expect([scene.scenes.length, scene.sounds.length]).toEqual([drawn, sounds])
})

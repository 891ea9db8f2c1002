/*
 * Checks how showing a rewarded video, and asking whether there are any, turn the SDK's callbacks
 * into one answer. A fake `LumoH5Ad` on the global object reports on timers, and fake time moves
 * past them, so time-outs take no real time. `play` starts a video and lets all given answers
 * arrive; a test then reads the result or moves on to see what follows it.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type AdResult, createRewardedAds } from './rewarded-ad'

const host = globalThis as { LumoH5Ad?: unknown }

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
  host.LumoH5Ad = undefined
})

/** Plays a video; the SDK reports the answers one second after another. */
async function play(...answers: unknown[]) {
  const showAd = vi.fn((_: number, callback: (answer: unknown) => void) => {
    answers.forEach((answer, i) => {
      setTimeout(() => callback(answer), (i + 1) * 1000)
    })
  })
  host.LumoH5Ad = { showAd }
  const ads = createRewardedAds()
  // Both calls come before the first answer, as a double press would.
  const results = [ads.showRewarded(), ads.showRewarded()]
  let result: AdResult | undefined
  void results[0].then(value => {
    result = value
  })
  await vi.advanceTimersByTimeAsync(answers.length * 1000 + 1)
  return { showAd, results, result: () => result }
}
const status = (status: unknown) => ({ code: 0, data: { status } })

// Numbers may come as text and under other names. The code goes first: '1001' fails although its
// data is 4, the status that grants a reward under code 0.
test.each([
  [[status(0), status(3), status(4)], { ok: true, reason: 'rewarded', status: 4 }],
  [[status(0), status(1)], { ok: false, reason: 'closed', status: 1 }],
  [[{ code: 0, data: { rewardStatus: '2' } }], { ok: false, reason: 'skipped', status: 2 }],
  [[{ data: -1 }], { ok: false, reason: 'failed', status: -1 }],
  [[{ code: '1001', data: 4 }], { ok: false, reason: 'failed', status: 4 }],
  [[{ errCode: 7 }], { ok: false, reason: 'failed', status: null }],
])('%j ends as %j', async (answers, expected) => {
  const { result } = await play(...answers)
  expect(result()).toMatchObject(expected)
})

test('two presses are one video', async () => {
  const { showAd, results } = await play(status(4))
  expect(showAd).toHaveBeenCalledTimes(1)
  expect(await results[0]).toBe(await results[1])
})

test('a reward after the time-out is never granted', async () => {
  const { result } = await play(status(0))
  expect(result()).toBeUndefined()
  await vi.advanceTimersByTimeAsync(120_000)
  expect(result()).toEqual({ ok: false, reason: 'timeout', status: 0 })
})

test('after the reward, the advert is over when the SDK says so, or half a minute later', async () => {
  for (const [later, seconds] of [
    [[status(0), status(1)], 2],
    [[], 30],
  ] as const) {
    const { result } = await play(status(4))
    const over = vi.fn()
    void result()!.closed!.then(over)
    // `play` has used up its answers, so later ones go straight to the callback that `showAd` was
    // given.
    const { showAd } = host.LumoH5Ad as { showAd: { mock: { calls: [number, (answer: unknown) => void][] } } }
    later.forEach((answer, i) => {
      setTimeout(() => showAd.mock.calls[0][1](answer), (i + 1) * 1000)
    })
    // Stops one second short, so that an end that comes too early is caught as well.
    await vi.advanceTimersByTimeAsync((seconds - 1) * 1000)
    expect(over).not.toHaveBeenCalled()
    await vi.advanceTimersByTimeAsync(1000)
    expect(over).toHaveBeenCalled()
  }
})

test('without the SDK, or with one that throws, there is an answer', async () => {
  const ads = createRewardedAds()
  // Both are asked before time moves, so the 8.1 seconds cover the two waits side by side.
  const [supported, shown] = [ads.isSupported(), ads.showRewarded()]
  await vi.advanceTimersByTimeAsync(8100)
  expect([await supported, await shown]).toEqual([false, { ok: false, reason: 'sdk_missing' }])
  const broken = () => {
    throw new Error('broken')
  }
  host.LumoH5Ad = { isAdSupport: broken, showAd: broken }
  expect([await ads.isSupported(), await ads.showRewarded()]).toEqual([
    false,
    { ok: false, reason: 'exception', status: null },
  ])
})

test.each([
  [{ code: 0, data: '1' }, true],
  [{ code: 0, data: 0 }, false],
  [{ code: 5, data: 1 }, false],
  [undefined, false],
])('an SDK that answers %j has videos: %s', async (answer, supported) => {
  host.LumoH5Ad = {
    // Here the SDK does answer, after half a second, so `undefined` stands for an empty answer and
    // not for silence.
    isAdSupport: (_: number, callback: (answer: unknown) => void) => setTimeout(() => callback(answer), 500),
  }
  const asked = createRewardedAds().isSupported()
  await vi.advanceTimersByTimeAsync(6000)
  expect(await asked).toBe(supported)
})

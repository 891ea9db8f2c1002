/*
 * Runs `wishFor` on fake time against three scripted answers: nothing, an undecodable picture, a
 * good one.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { wishFor } from './wish'

vi.mock('../../look/texture-image', () => ({
  pixelImage: async (source: string) => (source === 'torn' ? Promise.reject(new Error('undecodable')) : source),
}))

afterEach(() => vi.useRealTimers())

test('a picture that did not come, or cannot be decoded, is asked for again after 20 s, and used once', async () => {
  vi.useFakeTimers()
  const answers = [null, { picture: 'torn' }, { picture: 'whole' }]
  const askedAt: number[] = []
  const start = performance.now()
  const use = vi.fn()
  // `push` returns the new length, so the first call reads answer 0, whose null becomes a
  // rejection.
  const fetch = async () => answers[askedAt.push(performance.now() - start) - 1] ?? Promise.reject(new Error('refused'))
  const ask = wishFor('skyline', fetch, use)
  for (let second = 0; second < 90; second++) {
    // Asking twice shows that a request under way is not doubled.
    ask()
    ask()
    await vi.advanceTimersByTimeAsync(1000)
  }
  expect(askedAt).toEqual([0, 20_000, 40_000])
  expect(use.mock.calls).toEqual([['whole']])
})

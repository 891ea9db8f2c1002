/*
 * Checks the life of a package from request to release, with downloads that the test ends by hand
 * and a clock that moves only through fake timers. The entries of downloads follow the calls of
 * source, so index 0 belongs to attempt 0 and index 1 exists only once a second attempt has begun.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceClock } from '../clock'
import { createPackages } from './packages'

beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})
/**
 * The async form also lets promise callbacks run, so pass(0) delivers an outcome without moving
 * the time.
 */
const pass = (seconds: number) => vi.advanceTimersByTimeAsync(seconds * 1000)

/** Packages whose downloads end when, and as, the test says. */
function setUp() {
  const downloads: { arrive(data: unknown): void; fail(): void }[] = []
  const source = vi.fn(
    (_attempt: number) =>
      new Promise<{ default: unknown }>((resolve, reject) => {
        downloads.push({ arrive: data => resolve({ default: data }), fail: () => reject(new Error('offline')) })
      }),
  )
  const packages = createPackages({ songs: source }, deviceClock)
  /** how the request ended, or nothing yet */
  const load = () => {
    const seen: { result?: unknown } = {}
    packages.load('songs').then(
      data => {
        // A copy, because release empties the very object that was handed out.
        seen.result = { ...data }
      },
      error => {
        seen.result = error.code ?? error.message
      },
    )
    return seen
  }
  return { packages, source, downloads, load }
}

test('all who ask share one download', async () => {
  const { packages, source, downloads } = setUp()
  const [first, second] = [packages.load('songs'), packages.load('songs')]
  expect(first).toBe(second)
  downloads[0].arrive({ a: 1 })
  expect(await first).toEqual({ a: 1 })
  expect(source).toHaveBeenCalledTimes(1)
  await expect(packages.load('weather')).rejects.toThrow('Unknown package resource: weather')
})

test('nobody waits longer than 8 s; a dead download is replaced after a minute, and the first copy counts', async () => {
  const { packages, source, downloads, load } = setUp()
  const first = load()
  await pass(8)
  expect(first.result).toBe('timeout')
  const second = load()
  // The second request begins at 8 s and gives up at 16 s. The download from 0 s was then younger
  // than 60 s, so no other began; at 70 s the third request starts attempt 1.
  await pass(62)
  expect([second.result, source.mock.calls]).toEqual(['timeout', [[0]]])
  const third = load()
  const heard = vi.fn()
  packages.onArrive('songs', heard)
  // Listeners are keyed by their function, so registering the same one twice still gives one call.
  packages.onArrive('songs', heard)
  expect(source.mock.calls).toEqual([[0], [1]])
  downloads[0].arrive({ copy: 'late' })
  await pass(0)
  downloads[1].arrive({ copy: 'second' })
  await pass(0)
  expect([third.result, heard.mock.calls.length]).toEqual([{ copy: 'late' }, 1])
  expect(await packages.load('songs')).toEqual({ copy: 'late' })
})

test('a download that fails is told, and tried anew at another address', async () => {
  const { packages, source, downloads, load } = setUp()
  const request = load()
  const [arrived, failed] = [vi.fn(), vi.fn()]
  packages.onArrive('songs', arrived, failed)
  downloads[0].fail()
  await pass(0)
  expect(request.result).toBe('Package resource unavailable: songs')
  expect([arrived.mock.calls.length, failed.mock.calls.length]).toEqual([0, 1])
  // No download is under way here, so this listener is not kept.
  packages.onArrive('songs', arrived)
  const again = load()
  downloads[1].arrive(undefined)
  await pass(0)
  expect(again.result).toBe('Package resource missing data: songs')
  expect(source.mock.calls).toEqual([[0], [1]])
  expect(arrived).not.toHaveBeenCalled()
})

test('what was given back stays empty, also a copy that comes later', async () => {
  const { packages, downloads, load } = setUp()
  const request = load()
  const heard = vi.fn()
  await pass(8)
  packages.onArrive('songs', heard)
  packages.release('songs')
  // Released data is emptied in place, so this object itself must end up as {} and the listener
  // must hear nothing.
  const late = { long: 'recording' }
  downloads[0].arrive(late)
  await pass(0)
  expect([request.result, late, heard.mock.calls.length]).toEqual(['timeout', {}, 0])
})

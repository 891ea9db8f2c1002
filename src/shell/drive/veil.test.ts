/*
 * Runs the veil on fake time and compares a log of what happened at which millisecond. The veil's
 * own show calls and the changes write into the same log: a key marks the start of darkening, a
 * name the change itself, and null the light.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { deviceClock } from '../clock'
import { createVeil, type VeilKey } from './veil'

// Vitest fakes Date along with the timers, so the logged times follow the advanced clock exactly.
beforeEach(() => {
  vi.useFakeTimers()
})
afterEach(() => {
  vi.useRealTimers()
})

function setUp() {
  const began = Date.now()
  const log: [ms: number, what: unknown][] = []
  /** to ten milliseconds: no timer is faster than one */
  const note = (what: unknown) => log.push([Math.floor((Date.now() - began) / 10) * 10, what])
  // The player never does without fades here, and no tool is said to drive, so a change is covered
  // unless another is being made.
  const veil = createVeil(deviceClock, note, () => false)
  /** asks for a change that takes some time to settle */
  const change = (key: VeilKey, name: string, ms = 0) =>
    veil.cover(key, () => {
      note(name)
      return ms ? new Promise(resolve => setTimeout(() => resolve(name), ms)) : name
    })
  return { veil, log, note, change }
}

// The second 'drive' shares a key with a waiting job and is dropped; 'leave' is queued. Both get
// false, as the first caller alone receives a result.
test('what is asked for twice while it darkens happens once; something else happens in the same dark', async () => {
  const { log, change } = setUp()
  const results = [change('drive', 'drive'), change('drive', 'drive again'), change('leave', 'leave')]
  await vi.advanceTimersByTimeAsync(5000)
  expect(log).toEqual([
    [0, 'drive'],
    [180, 'drive'],
    [180, 'leave'],
    [180, null],
  ])
  expect(await Promise.all(results)).toEqual(['drive', false, false])
})

// The tow is dark at 350, settles at 450 and holds 300 more, hence 750. The save begins at 5180
// and would take until 14180, but the limit of 2500 lights the screen at 7680.
test('a tow stays dark a moment longer, a slow save not for ever', async () => {
  const { log, change } = setUp()
  void change('tow', 'towed', 100)
  await vi.advanceTimersByTimeAsync(5000)
  void change('leave', 'saving', 9000)
  await vi.advanceTimersByTimeAsync(10_000)
  expect(log).toEqual([
    [0, 'tow'],
    [350, 'towed'],
    [750, null],
    [5000, 'leave'],
    [5180, 'saving'],
    [7680, null],
  ])
})

// The slow change settles at 2580 and its limit falls at 2680, both after the new darkening began
// at 2500. Neither may light the screen, so null comes at 3680, when the second change has
// settled.
test('the light of an old change does not fall into a new one', async () => {
  const { log, change } = setUp()
  void change('leave', 'slow', 2400)
  await vi.advanceTimersByTimeAsync(2500)
  void change('drive', 'next', 1000)
  await vi.advanceTimersByTimeAsync(5000)
  expect(log.slice(2)).toEqual([
    [2500, 'drive'],
    [2680, 'next'],
    [3680, null],
  ])
})

test('a change that throws is told, after the others were made and the light is on', async () => {
  const { veil, log, change, note } = setUp()
  void veil.cover('drive', () => {
    throw new Error('no road')
  })
  void change('leave', 'leave')
  // Advanced synchronously, so that the error thrown inside the timer reaches this expect. The
  // light needs promises to settle first, which the asynchronous advance below allows.
  expect(() => vi.advanceTimersByTime(180)).toThrow('no road')
  await vi.advanceTimersByTimeAsync(0)
  note('seen')
  expect(log.map(([, what]) => what)).toEqual(['drive', 'leave', null, 'seen'])
})

// The inner call finds a change being made and runs at once, so the log has no 'leave' and a
// single null.
test('inside the dark a further change simply happens', async () => {
  const { veil, log, note } = setUp()
  void veil.cover('drive', () => veil.cover('leave', () => note('inner')))
  await vi.advanceTimersByTimeAsync(5000)
  expect(log.map(([, what]) => what)).toEqual(['drive', 'inner', null])
})

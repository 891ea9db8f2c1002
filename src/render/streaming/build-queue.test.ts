/*
 * Drives a BuildQueue with a clock that moves only when a step runs, so time limits are checked
 * without real waiting. Steps log their names in a shared list, and each frame returns that log as
 * a string. One queue carries its average step time and its failed keys from frame to frame.
 */
import { expect, test } from 'vitest'
import { type BuildJob, BuildQueue, type BuildStep, insertSteps } from './build-queue'

/** A queue whose steps take as long as they say. */
function queue() {
  let clock = 0
  const done: string[] = []
  const built = new BuildQueue(
    () => {},
    () => clock,
  )
  // Without `ms` the queue judges the step by its running average, which starts at 0.5.
  const step = (name: string, takes: number, ms?: number): BuildStep =>
    Object.assign(
      () => {
        clock += takes
        done.push(name)
      },
      { ms },
    )
  const job = (key: string, d: number, steps: BuildStep[], pre = false): BuildJob =>
    Object.assign(built.add(key, steps), { d, pre })
  const frame = () => {
    // The queue never resets this itself; at zero the next step runs whatever its length.
    built.spent = 0
    done.length = 0
    built.run()
    return done.join('')
  }
  return { built, step, job, frame, done }
}

test('the nearest work comes first, and a frame ends after 3 ms', () => {
  const { step, job, frame } = queue()
  job('far', 500, [step('f', 1), step('f', 1)])
  job('near', 50, [step('n', 1), step('n', 1), step('n', 1)])
  expect(frame()).toBe('nnn')
  expect(frame()).toBe('ff')
})

test('the first step always runs; work that has time ends after 1 ms and leaves the rest to others', () => {
  const { step, job, frame } = queue()
  job('calm', 10, [step('c', 0.8), step('c', 0.8)], true)
  job('other', 20, [step('o', 1), step('o', 1)])
  // After c, 0.8 + 0.53 exceeds 1, yet o still fits under 3.
  expect(frame()).toBe('coo')
  job('long', 5, [step('l', 9, 3), step('l', 9, 3)])
  expect(frame()).toBe('l')
  expect(frame()).toBe('l')
})

test('what was finished at once counts for the frame, and steps that a step inserts follow it', () => {
  const { built, step, job, done } = queue()
  const now = job('now', 0, [job => insertSteps(job, [step('b', 2), step('c', 2)]), step('d', 2)])
  job('later', 300, [step('l', 1)])
  built.until(now, () => false)
  // Not `frame()`, which would clear the 6 ms already spent and let l run.
  built.run()
  expect(done.join('')).toBe('bcd')
})

test('a job whose step throws is given up once, so that it is built anew; the error reaches the frame', () => {
  const { built, job, frame } = queue()
  const broken = () => {
    throw new Error('no paint')
  }
  for (const isKept of [false, true]) {
    job('c1', 0, [broken])
    expect(frame).toThrow('no paint')
    // The second failure leaves the job listed with no steps left, so it is not retried.
    expect(built.jobs.has('c1')).toBe(isKept)
  }
})

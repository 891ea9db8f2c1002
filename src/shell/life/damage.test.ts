// Whatever stands in one field of a career's record or shift: the parser or the career's inspector refuses it, or its player
// goes on, and his books add up. A trip that is refused can be ended, so it has a sweep of its own.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { rng } from '../../core/random'
import { sweep } from '../save/damage.fixture'
import fiveCareers from '../save/five-careers-save.fixture.json'
import { parseSave } from '../save/parse'
import { inspect } from '../save/rules'
import { Life } from './life.fixture'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 27) })
  vi.spyOn(Math, 'random').mockImplementation(rng(2))
  vi.spyOn(console, 'error').mockImplementation(() => {})
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

async function opened(raw: string): Promise<Life> {
  const life = new Life(rng(7), 0)
  await life.open(raw)
  return life
}

test.each(['bus', 'freight', 'delivery'] as const)(
  'no damaged field of a save in the middle of "%s" holds its player',
  { timeout: 600_000 },
  async career => {
    const life = await opened(JSON.stringify(fiveCareers))
    await life.start(career)
    let played = 0
    const held = await sweep(life.save, new RegExp(`^(shift|career\\.${career})\\b`), async raw => {
      const save = parseSave(raw)
      if (!save.shift || !inspect(career, save).ok) return
      played++
      const life = await opened(raw)
      await life.resume()
      await life.finish(career)
    })
    expect(held).toEqual([])
    expect(played).toBeGreaterThan(0)
  },
)

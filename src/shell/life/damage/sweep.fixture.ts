// Whatever stands in one field of a career's record or shift: it is put right, or the career's inspector refuses it, or its
// player goes on, and his books add up. Each sweep has a file of its own, so that they run side by side. A trip that is
// refused can be ended, so its sweep lies with its screens.
import { expect, onTestFinished, vi } from 'vitest'
import { rng } from '../../../core/random'
import { sweep } from '../../save/damage.fixture'
import fiveCareers from '../../save/five-careers-save.fixture.json'
import { parseSave } from '../../save/parse'
import { giveUpKeepsakes, inspect } from '../../save/rules'
import { Life } from '../life.fixture'

async function opened(raw: string): Promise<Life> {
  const life = new Life(rng(7), 0)
  await life.open(raw)
  return life
}

/**
 * The damages that hold a player in the middle of this career's shift.
 * @param isDriving his run has just begun, and he drives on; else most of it lies behind him
 */
export async function whatHolds(
  career: 'bus' | 'freight' | 'delivery',
  within: RegExp,
  isDriving = false,
): Promise<string[]> {
  vi.useFakeTimers({ now: new Date(2026, 11, 27) })
  vi.spyOn(Math, 'random').mockImplementation(rng(2))
  vi.spyOn(console, 'error').mockImplementation(() => {})
  onTestFinished(() => void vi.useRealTimers().restoreAllMocks())

  const working = await opened(JSON.stringify(fiveCareers))
  await working.start(career, !isDriving)
  let played = 0
  const held = await sweep(working.save, within, async raw => {
    const save = parseSave(raw)
    giveUpKeepsakes(save)
    if (!save.shift || !inspect(career, save).ok) return
    played++
    const life = await opened(raw)
    await life.resume()
    if (isDriving) expect(life.game.sim).not.toBeNull()
    await life.finish(career)
  })
  expect(played).toBeGreaterThan(0)
  return held
}

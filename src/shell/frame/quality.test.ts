/*
 * Feeds made-up frame lengths to the controller's `tick` and compares the level that comes out.
 * `device` wires it to a renderer that is a bare counter and to a store in a map, and `run` plays
 * seconds of frames. Runs on one device continue its state, so their order inside an array is part
 * of the test.
 */
import { expect, test, vi } from 'vitest'
import { QUALITY_LOW } from '../../render/quality'
import type { Game } from '../game'
import { testGame } from '../test-game.fixture'
import { createQuality } from './quality'

const KEY = 'quarvex/quality-level'
/**
 * Against the limits of 0.036 and 0.018 the first counts as slow, the second as fast, the third as
 * neither.
 */
const [SLOW, SIXTY, THIRTY] = [0.04, 1 / 60, 1 / 30]

function device(setting: 'auto' | 'smooth' | 'high' = 'auto', stored?: string) {
  const { game } = testGame()
  const renderer = {
    level: 0,
    setLevel: (level: number) => void Object.assign(renderer, { level }),
    degrade: () => renderer.level < QUALITY_LOW && !!++renderer.level,
    upgrade: () => renderer.level > 0 && renderer.level-- > 0,
  }
  const texts = new Map(stored === undefined ? [] : [[KEY, stored]])
  const storage = {
    get: (key: string) => texts.get(key) ?? null,
    set: (key: string, text: string) => texts.set(key, text),
  }
  const drive = { p: { v: 3 } }
  Object.assign(game, { renderer, channel: { storage }, mode: 'drive', sim: drive, demo: {} })
  Object.assign(game.cockpit, { pixelRatio: () => 2 })
  game.saves.loaded = true
  game.data.career.quality = setting
  const quality = createQuality(game as Game)
  quality.apply()
  /** The level after these seconds of such frames; of every ten, `often` last a sixtieth. */
  const run = (seconds: number, dt: number, often = 0) => {
    for (let frame = 0, time = 0; time < seconds; frame++) {
      const now = frame % 10 < often ? SIXTY : dt
      quality.tick(now)
      time += now
    }
    return renderer.level
  }
  return { game, drive, quality, renderer, run, texts }
}

test('slow seconds make the picture simpler, one level at a time', () => {
  const { run, texts } = device()
  // 2 s of grace and a window of 3 s bring level 1 at about 5 s; the second round ends at about 10
  // s.
  expect([run(2.1, SLOW), run(3.1, SLOW), run(2, SLOW), run(3.1, SLOW)]).toEqual([0, 1, 1, 2])
  expect(texts.get(KEY)).toBe('2')
})

test('frames of a slow screen are not slow, nor are windows with enough good ones', () => {
  expect(device().run(30, THIRTY)).toBe(0)
  // Six slow frames of ten stay below the share of 0.7.
  expect(device().run(30, SLOW, 4)).toBe(0)
})

test('a driven car gets a better picture only where it stands', () => {
  const { drive, run } = device('auto', '2')
  expect(run(30, SIXTY)).toBe(2)
  drive.p.v = 0.4
  expect(run(0.05, SIXTY)).toBe(1)
})

test('a level that fails soon after it was reached is not tried again', () => {
  const { drive, run } = device('auto', '1')
  drive.p.v = 0
  // Level 0 comes at about 23 s, after the grace and seven windows, and fails some 5 s later. That
  // is within 30 s, so level 1 becomes the floor.
  expect([run(24, SIXTY), run(6, SLOW), run(60, SIXTY)]).toEqual([0, 1, 1])
})

test('a level that held for half a minute is', () => {
  const { drive, run } = device('auto', '1')
  drive.p.v = 0
  expect([run(24, SIXTY), run(30, THIRTY), run(6, SLOW), run(30, SIXTY)]).toEqual([0, 0, 1, 0])
})

test('what the player fixed stays', () => {
  expect(device('high').run(60, SLOW)).toBe(0)
  const smooth = device('smooth')
  // Slow frames still take the fixed 4 down to 5, but only `auto` writes to the store.
  expect([smooth.run(60, SIXTY), smooth.run(8, SLOW), smooth.texts.size]).toEqual([4, 5, 0])
})

test.each(['7', '-1', 'best', ''])('a remembered level "%s" counts as the best', stored => {
  expect(device('auto', stored).renderer.level).toBe(0)
})

test('after a pause two seconds go unmeasured', () => {
  const { game, run } = device()
  run(4.5, SLOW)
  game.paused = true
  run(5, SLOW)
  game.paused = false
  // The 2.5 s measured before the pause are dropped: new grace and a whole window end at about 5
  // s.
  expect([run(4.8, SLOW), run(0.4, SLOW)]).toEqual([0, 1])
})

test('the home screen is drawn finely once it was fast for a while', () => {
  const { game, quality, run } = device()
  expect(quality.pixelRatio()).toBe(2)
  game.mode = 'garage'
  expect(quality.pixelRatio()).toBe(1)
  // At level 0 the renderer has nothing better to give, yet 20 fast seconds still prove the home
  // screen.
  run(30, SIXTY)
  expect(quality.pixelRatio()).toBe(2)
  vi.spyOn(game.boot, 'pending').mockReturnValue(true)
  expect(quality.pixelRatio()).toBe(1)
})

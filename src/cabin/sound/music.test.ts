/*
 * Follows the music through changes of place, light and switches on a fake clock. The helper
 * playing unlocks the sound, and its hear lets seconds pass and names what sounds at their end.
 * Times add up from one hear to the next, so the order of calls is part of each test.
 */
import { expect, test, vi } from 'vitest'
import { fakeSound, recording } from './fake-audio.fixture'

const bgm = { home: recording('home', 120), night: recording('night', 120), snow: recording('snow', 120) }

async function playing(tracks: Record<string, string> = bgm) {
  const game = fakeSound({ bgm: tracks })
  game.sound.unlock()
  const hear = async (seconds: number) => {
    await game.pass(seconds)
    return game.context.heard()
  }
  // The spread reads the context getter once, so unlock must come first.
  return { ...game, hear }
}

test('the music goes with the place: a new one begins after a while, and dusk changes nothing', async () => {
  const { sound, hear } = await playing()
  sound.bgmScene('home', false)
  expect(await hear(1)).toEqual([])
  expect(await hear(1.5)).toEqual(['home'])
  sound.bgmScene('night', false)
  expect(await hear(5)).toEqual([])
  expect(await hear(1.5)).toEqual(['night'])
  sound.bgmScene('day', false)
  expect(await hear(5)).toEqual(['night'])
  sound.bgmScene('day', true)
  expect(await hear(2)).toEqual(['snow'])
})

test('after a piece there are minutes of rest, then that of the present light', async () => {
  // Fixes whatever chance decides, so the seconds below hold in each run.
  vi.spyOn(Math, 'random').mockReturnValue(0)
  const { sound, hear } = await playing()
  sound.bgmScene('day', false)
  await hear(10)
  sound.bgmScene('night', false)
  // By now 127 s have passed, so the piece of 120 s is over. It is still quiet at 245 s, and at
  // 247 s the next one plays.
  expect(await hear(117)).toEqual([])
  expect(await hear(118)).toEqual([])
  expect(await hear(2)).toEqual(['night'])
  vi.restoreAllMocks()
})

test('music that was switched off goes on unheard, and is there again at once', async () => {
  const { sound, hear, desk } = await playing()
  sound.bgmScene('home', false)
  await hear(3)
  sound.setMusicOn(false)
  expect(desk.graph!.bgmGate.gain.value).toBe(0)
  sound.setMusicOn(true)
  expect([await hear(0.1), desk.graph!.bgmGate.gain.value]).toEqual([['home'], 1])
})

test('a damaged piece is tried once; for snow, the drive has another', async () => {
  const { sound, hear, context } = await playing({ ...bgm, home: btoa('noise'), snow: btoa('noise') })
  const tries = vi.spyOn(context, 'decodeAudioData')
  vi.spyOn(console, 'warn').mockReturnValue()
  sound.bgmScene('home', false)
  await hear(3)
  sound.unlock()
  sound.unlock()
  expect(await hear(0.1)).toEqual([])
  // Each unlock asks the music to play again, yet the broken piece isn't decoded a second time.
  expect(tries).toHaveBeenCalledTimes(1)
  sound.bgmScene('night', true)
  expect(await hear(3)).toEqual(['night'])
  vi.restoreAllMocks()
})

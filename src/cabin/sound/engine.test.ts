/*
 * Plays the whole sound engine against a fake browser and checks what would be heard, fetched and
 * reported. A test builds a game with fakeSound, lets unlock stand for the first touch, and awaits
 * settled so that fetching and decoding come to an end. After that it reads the sources of the
 * newest context or the diagnostics. Tests that await nothing see the state before any promise has
 * run.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { fakeSound, recording } from './fake-audio.fixture'

const short = { tick: recording('tick', 0.1), coin: recording('coin', 0.4), engine: recording('engine', 4) }

afterEach(() => void vi.restoreAllMocks())

test('before the first touch nothing sounds, and nothing fails; then it sounds as it was set', async () => {
  const game = fakeSound({ sfx: short })
  const { sound } = game
  sound.play('coin')
  sound.engine(10, 1, true, { profile: 'c1', squeal: 1 })
  sound.siren(1)
  sound.cancelAnnouncement()
  // Volumes are percent and are kept until a graph exists: 30 gives a gain of 0.3, 120.4 is cut to
  // 1 and -3 to 0. The text '50' isn't read as a number, so the road ends at 1.
  sound.setVolumes({ horn: 30, music: 120.4, voice: -3, road: '50' })
  expect(game.contexts).toEqual([])

  sound.unlock()
  await game.settled()
  const { horn, music, voice, road } = game.desk.graph!.channels
  expect([horn, music, voice, road].map(({ gain }) => gain.value)).toEqual([0.3, 1, 0, 1])
  sound.play('coin')
  expect(game.context.heard()).toEqual(['coin'])
  expect(sound.diagnostics()).toMatchObject({ engine: 'recording', recordings: { status: 'done', total: 3, ok: 3 } })
})

test('without recordings, tones stand in for them', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const game = fakeSound({ sfx: null })
  game.sound.unlock()
  await game.settled()
  expect(game.sound.diagnostics().recordings.status).toBe('failed')
  const before = game.context.sources.length
  game.sound.play('coin')
  game.sound.play('no such sound')
  // Every plain object inherits a 'constructor', so a table read without a check would find a
  // function under this name.
  game.sound.play('constructor')
  expect(game.context.sources.length - before).toBe(2)
})

test('a recording that is damaged costs only itself', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // The bytes of 'noise' aren't JSON, so the fake decoder rejects them as a browser rejects a
  // broken file.
  const game = fakeSound({ sfx: { ...short, coin: btoa('noise') } })
  game.sound.unlock()
  await game.settled()
  expect(game.sound.diagnostics().recordings).toEqual({ status: 'done', total: 3, ok: 2, bad: 1 })
})

test('with effects off nothing is fetched; switched on in a touch, it is', async () => {
  const game = fakeSound({ sfx: short })
  game.sound.setOn(false)
  game.sound.unlock()
  game.sound.play('coin')
  await game.settled()
  expect(game.page.fetched).toEqual([])

  game.sound.setOn(true)
  await game.settled()
  expect(game.page.fetched).toEqual(['sfx'])
  expect(game.sound.diagnostics()).toMatchObject({ rebuilds: 1, rebuildReason: 'toggle', context: 'running' })
})

test('switched on by a save that came later, the sound waits for the next touch', () => {
  const { sound, page, contexts } = fakeSound()
  sound.unlock()
  sound.setOn(false)
  // Outside a gesture setOn only notes that a rebuild is wanted; touched then carries it out.
  page.inGesture = false
  sound.setOn(true)
  expect(contexts).toHaveLength(1)
  sound.touched()
  // The old context still says 'running' because its close is put off by a microtask, and this
  // test never awaits.
  expect(contexts.map(({ state }) => state)).toEqual(['running', 'running'])
})

test('a career has its own recordings only, also when it changes while they are decoded', async () => {
  const sfx = { nav_left: recording('nav_left'), bus_dingdong: recording('chime'), tick: recording('tick') }
  const game = fakeSound({ sfx })
  game.sound.unlock()
  // The career changes before settled, so the loading that unlock began is still under way.
  game.sound.setMusicContext({ app: 'bus', runId: 'one' })
  await game.settled()
  expect(game.sound.diagnostics().recordings).toMatchObject({ status: 'done', ok: 2 })
  game.sound.setMusicContext({ app: 'taxi', runId: null })
  await game.settled()
  game.sound.navAnnouncement('nav_left', 3)
  await game.pass(0.3)
  expect(game.context.heard()).toEqual(['nav_left'])
})

test('a new horn cuts the last one', async () => {
  const game = fakeSound({ sfx: { horn_duo: recording('horn', 2) } })
  game.sound.unlock()
  await game.settled()
  game.sound.hornKind = 'duo'
  game.sound.play('horn')
  // The first horn lasts 2 s and would still sound here; uncut, it would be heard twice.
  await game.pass(0.2)
  game.sound.play('horn')
  expect(game.context.heard()).toEqual(['horn'])
})

test('an advert holds the sound until it is let go', async () => {
  // The context is read from a getter, so unlock must have made one before it is taken out.
  const { sound, context, contexts } = (() => {
    const game = fakeSound()
    game.sound.unlock()
    return game
  })()
  sound.hold(true)
  sound.hold(true)
  sound.unlock()
  sound.resume()
  sound.touched()
  // One microtask lets the deferred suspend arrive. Without it the context would still be running
  // at the release, and nothing would be resumed.
  await Promise.resolve()
  expect(context.resumes).toBe(0)
  sound.hold(false)
  await Promise.resolve()
  await Promise.resolve()
  expect(context.resumes).toBe(1)
  expect(contexts).toHaveLength(1)
})

test('a car that runs on current has no engine, and a bus its own', async () => {
  const game = fakeSound({ sfx: short })
  game.sound.unlock()
  await game.settled()
  const made = () => game.context.sources.length
  game.sound.engine(20, 0.5, true, { profile: 'c2' })
  const before = made()
  // Called as if in 20 frames: voices are steered, not made anew.
  for (let i = 0; i < 20; i++) game.sound.engine(20 + i, 0.5, true, { profile: 'c2' })
  expect(made()).toBe(before)
  game.sound.engine(0, 0, true, { profile: 'bus_large' })
  expect(game.context.find('engine')!.playbackRate.value).toBeCloseTo(0.66)
})

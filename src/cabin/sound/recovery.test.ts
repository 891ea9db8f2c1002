/*
 * Checks when a touch, a return to the page or a look at the diagnostics finds the sound's context
 * unusable, and when a new one takes its place. Time moves only by pass, in seconds, and the fake
 * context can be frozen or put into another state. The waits lie closely around STALL (1.2 s) and
 * REBUILD_GAP (3 s) in recovery.ts, so a change of either can upset them.
 */
import { expect, test } from 'vitest'
import { fakeSound, recording } from './fake-audio.fixture'

const bus = {
  bus_dingdong: recording('chime', 0.8),
  bus_stop_park: recording('park', 1.5),
  bus_king: recording('king', 4),
}

test('a clock that froze in a drive is found by the next touch, and all that played goes on', async () => {
  const game = fakeSound({ sfx: bus, bgm: { home: recording('home', 150) } })
  const { sound } = game
  sound.unlock()
  sound.setMusicContext({ app: 'bus', runId: 'one' })
  sound.bgmScene('day', false)
  await game.pass(10)
  sound.busKingSound(true, true)
  await game.pass(1)
  sound.busAnnouncement({ runId: 'one', index: 0, clips: ['bus_dingdong', 'bus_stop_park'] })
  await game.pass(1.2)
  expect(game.context.heard()).toEqual(['home', 'king', 'park'])

  sound.engine(10, 0, true)
  game.context.frozen = true
  // Still below the 1.2 s of a stall, so the next touch must change nothing; the 0.3 s after it
  // make 1.3 s.
  await game.pass(1)
  sound.touched()
  expect(game.contexts).toHaveLength(1)
  await game.pass(0.3)
  sound.touched()
  expect(sound.diagnostics()).toMatchObject({ rebuilds: 1, rebuildReason: 'stalled' })
  await game.pass(0.1)
  expect(game.context.heard()).toEqual(['home', 'king', 'chime'])
  // The king goes on after the 1 + 1.2 s it had played, while the announcement starts over with
  // its chime. The music began 6 s into the drive and stands near 6.2 s.
  expect(game.context.find('king')!.offset).toBeCloseTo(2.2)
  expect(game.context.find('home')!.offset).toBeGreaterThan(5)
})

test('a phone call: first the context is asked to go on, then it is replaced, and not again at once', async () => {
  const game = fakeSound()
  const { sound } = game
  sound.unlock()
  const interrupt = () => game.context.change('interrupted')
  interrupt()
  await game.pass(1.3)
  sound.touched()
  expect(game.contexts).toHaveLength(1)
  sound.touched()
  expect(game.contexts).toHaveLength(2)

  interrupt()
  // The replacement is 1.3 s old here, so both touches are in vain; 2 s more make 3.3 s.
  await game.pass(1.3)
  sound.touched()
  sound.touched()
  expect(game.contexts).toHaveLength(2)
  await game.pass(2)
  sound.touched()
  expect(game.contexts).toHaveLength(3)
})

test('a sleeping context is asked to wake in one touch, and replaced in a later one if it did not', async () => {
  const game = fakeSound()
  const { sound } = game
  sound.unlock()
  game.context.change('suspended')
  sound.touched()
  await game.pass(1)
  sound.touched()
  expect(game.contexts).toHaveLength(1)
  // Counted from the first touch, since the second takes no new sample: 1 + 0.3 s.
  await game.pass(0.3)
  sound.touched()
  expect(sound.diagnostics()).toMatchObject({ rebuilds: 1, rebuildReason: 'suspended' })
})

test('a closed context is replaced when the page comes back; while it is hidden nothing happens', () => {
  const { sound, context, contexts, page } = (() => {
    const game = fakeSound()
    game.sound.unlock()
    return game
  })()
  sound.suspend()
  context.change('closed')
  page.hidden = true
  sound.resume()
  expect(contexts).toHaveLength(1)
  page.hidden = false
  sound.resume()
  expect(sound.diagnostics()).toMatchObject({ rebuilds: 1, rebuildReason: 'closed', suspended: false })
})

test('the diagnostics see a frozen clock by looking twice', async () => {
  const game = fakeSound()
  game.sound.unlock()
  game.context.frozen = true
  game.sound.diagnostics()
  await game.pass(1.5)
  expect(game.sound.diagnostics().clock).toBe('stalled')
  game.context.frozen = false
  await game.pass(0.1)
  expect(game.sound.diagnostics().clock).toBe('moving')
})

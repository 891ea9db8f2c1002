/*
 * Waits for the taxi's recordings and the music to be ready, then changes to the bus and checks
 * that none of its recordings is bad.
 */
import { goHome } from './drive'
import { expect, test } from './test'

test('the first touch wakes the sound: every recording can be decoded, and quiet music begins', async ({ game }) => {
  await goHome(game)
  const taxi = await game.until(({ audio }) => {
    const { recordings, engine } = audio.diagnostics()
    return recordings.status === 'done' && engine === 'recording' && recordings
  })
  expect(taxi).toMatchObject({ bad: 0, ok: taxi.total })
  await game.until(({ audio }) => audio.diagnostics().music === 'playing')

  const bus = await game.until(({ audio }) => {
    audio.setMusicContext({ app: 'bus', runId: 'run' })
    const { recordings } = audio.diagnostics()
    // The status may still be the taxi's `done`, so the larger total has to show that the bus's
    // recordings are counted.
    return recordings.status === 'done' && recordings.total > 60 && recordings
  })
  expect(bus.bad).toBe(0)
})

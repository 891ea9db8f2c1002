/*
 * Runs createPhotos with a clock that doesn't wait and a mocked render, to check when a scene is
 * drawn again.
 */
import { expect, test, vi } from 'vitest'
import { createPhotos } from './photos'

const clock = {
  now: () => 0,
  after(_: number, work: () => void) {
    queueMicrotask(work)
    return () => {}
  },
}

test('a scene is drawn once for all who ask, and again after another one or a failure', async () => {
  vi.spyOn(console, 'warn').mockImplementationOnce(() => {})
  const render = vi.fn(async (id: string) => ({ id }) as HTMLCanvasElement).mockRejectedValueOnce(new Error('lost'))
  const { prepareScene } = createPhotos(clock, render)
  expect(await prepareScene('taxi')).toBeNull()
  await Promise.all([prepareScene('taxi'), prepareScene('taxi')])
  for (const key of ['taxi', 'freight', 'taxi']) expect((await prepareScene(key))?.id).toBe(key)
  // One call for the failure, one for the pair; the loop's first taxi is the kept photo, which
  // freight then replaces.
  expect(render.mock.calls.join()).toBe('taxi,taxi,freight,taxi')
})

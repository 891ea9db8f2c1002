/*
 * Counts paintings around a simulated upload, which reads the picture first and then runs the hook
 * that may drop it.
 */
import { Texture } from 'three'
import { expect, test, vi } from 'vitest'
import { letGo } from './let-go'

test('the card has the picture and the page has not, until the card asks once more', () => {
  const paint = vi.fn(() => ({ width: 8 }))
  let isFinal = false
  const texture = letGo(new Texture(paint() as never), paint, () => isFinal)
  /** as the library does */
  const upload = () => {
    const { width } = texture.image as { width: number }
    texture.onUpdate!(texture)
    return width
  }
  upload()
  upload()
  expect(paint).toHaveBeenCalledTimes(1)
  isFinal = true
  upload()
  // This upload paints a second time and drops it again; the first read paints a third, which the
  // second read reuses.
  expect([upload(), texture.image, texture.image]).toEqual([8, { width: 8 }, { width: 8 }])
  expect(paint).toHaveBeenCalledTimes(3)
  upload()
  texture.image = { width: 16 } as never
  expect(upload()).toBe(16)
  expect(paint).toHaveBeenCalledTimes(3)
})

import type { Texture } from 'three'

/**
 * Lets the picture of a texture go as soon as the graphics card has it: the largest takes 31 MB. Whoever asks for it later
 * gets it painted anew, as the library does for a card that has forgotten everything.
 * @param isFinal false while the picture may still be painted on
 */
export function letGo<T extends Texture>(texture: T, paint: () => unknown, isFinal = () => true): T {
  const { source } = texture
  const set = (data: unknown) => {
    Object.defineProperty(source, 'data', { value: data, writable: true, configurable: true })
    return data
  }
  texture.onUpdate = () => {
    if (!isFinal()) return
    const picture = source.data as { width: number }
    // Some browsers keep the memory of a canvas that nobody can reach.
    if (typeof HTMLCanvasElement !== 'undefined' && picture instanceof HTMLCanvasElement) picture.width = 0
    Object.defineProperty(source, 'data', { get: () => set(paint()), set, configurable: true })
  }
  return texture
}

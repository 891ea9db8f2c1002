import { canvas } from '../geometry'

/** Loads and decodes a picture. */
export function textureImage(source: string): Promise<HTMLImageElement> {
  return new Promise((resolve, reject) => {
    const picture = new Image()
    const settle = (how: () => void) => () => {
      picture.onload = picture.onerror = null
      how()
    }
    const loaded = settle(() => resolve(picture))
    picture.onerror = settle(() => reject(new Error('Texture image failed to load')))
    if (!picture.decode) picture.onload = loaded
    picture.src = source
    picture.decode?.().then(loaded, error => settle(() => reject(error))())
  })
}

/** Red, green, blue and opacity of a picture's pixels, top row first, stretched to a size. */
export function pixelsOf(picture: HTMLImageElement, width = picture.width, height = picture.height): Uint8ClampedArray {
  const g = canvas(width, height).getContext('2d', { willReadFrequently: true })!
  g.drawImage(picture, 0, 0, width, height)
  return g.getImageData(0, 0, width, height).data
}

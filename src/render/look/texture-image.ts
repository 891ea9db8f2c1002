import { Texture } from 'three'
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

/**
 * The texture of a large opaque WebP picture, given as a data address; its v runs down. The page's own thread would decode
 * an image element once more while the picture goes to the graphics card, and stand still for it; a bitmap has been
 * decoded beside it. After a lost context the element serves, and takes no memory until then.
 */
export async function pictureTexture(source: string): Promise<Texture> {
  const texture = new Texture()
  texture.flipY = false
  if (typeof createImageBitmap === 'undefined') {
    texture.image = await textureImage(source)
    return texture
  }
  const picture = new Image()
  picture.src = source
  const bitmap = await bitmapOf(source)
  texture.image = bitmap
  texture.onUpdate = () => {
    texture.onUpdate = null
    texture.image = picture
    bitmap.close()
  }
  return texture
}

/** From a data address. It is decoded beside the page's own thread. */
async function bitmapOf(source: string): Promise<ImageBitmap> {
  const letters = atob(source.slice(source.indexOf(',') + 1))
  const bytes = new Uint8Array(letters.length)
  for (let i = 0; i < letters.length; i++) bytes[i] = letters.charCodeAt(i)
  return createImageBitmap(new Blob([bytes], { type: 'image/webp' }))
}

/** Of pictures whose pixels nobody has read yet. */
const decoded = new WeakMap<HTMLImageElement, ImageBitmap>()

/** The same as `textureImage`, for a data address of WebP whose pixels will be read: the page doesn't stand still for it. */
export async function pixelImage(source: string): Promise<HTMLImageElement> {
  const picture = await textureImage(source)
  // Without a bitmap the element serves as well.
  const bitmap = await bitmapOf(source).catch(() => null)
  if (bitmap) decoded.set(picture, bitmap)
  return picture
}

/** Red, green, blue and opacity of a picture's pixels, top row first, stretched to a size. */
export function pixelsOf(picture: HTMLImageElement, width = picture.width, height = picture.height): Uint8ClampedArray {
  const g = canvas(width, height).getContext('2d', { willReadFrequently: true })!
  const bitmap = decoded.get(picture)
  g.drawImage(bitmap ?? picture, 0, 0, width, height)
  decoded.delete(picture)
  bitmap?.close()
  return g.getImageData(0, 0, width, height).data
}

// The pictures of the sky and the horizon are packages. Each holds a data address: the pixels of separate files may not be
// read inside a host app.
import { pixelImage } from '../../look/texture-image'

export type SkyPicture = 'clouds' | 'bands' | 'moon' | 'skyline'

export type FetchPicture = (name: SkyPicture) => Promise<Record<string, unknown>>

/** ms after a picture has failed */
const ASK_AGAIN = 20_000

/** Call the result in every frame that could show the picture: it asks until `use` has had it, once, for its pixels. */
export function wishFor(
  name: SkyPicture,
  fetch: FetchPicture | undefined,
  use: (picture: HTMLImageElement) => void,
  decode = pixelImage,
) {
  /** null while it is on its way, and after it has come */
  let due: number | null = 0
  return (): void => {
    if (due === null || !fetch || performance.now() < due) return
    due = null
    fetch(name)
      .then(({ picture }) => decode(picture as string))
      .then(use)
      // What is drawn in its place stays meanwhile.
      .catch(() => {
        due = performance.now() + ASK_AGAIN
      })
  }
}

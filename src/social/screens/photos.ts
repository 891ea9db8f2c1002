// The pictures that a card waits for.
import type { Clock } from '../../shell/clock'
import type { Photo } from './cards/common'
import type { SceneKey } from './poster-scenes'

/** ms: one frame, in which the button shows that it is busy; and how long the icon may take */
const FRAME = 16
const ICON_WAIT = 8000
const KING_ICON = './assets/freight-king-icon.webp'

export function createPhotos(clock: Clock, render: (key: SceneKey) => Promise<Photo>) {
  const loads = new Map<SceneKey, Promise<Photo>>()
  /** Each takes 2 MB: only the newest is kept. */
  let last: { key: SceneKey; photo: Photo } | null = null
  let icon: Promise<HTMLImageElement> | null = null

  async function take(key: SceneKey): Promise<Photo> {
    try {
      await new Promise<void>(go => clock.after(FRAME, go))
      const photo = await render(key)
      if (photo) last = { key, photo }
      return photo
    } catch (error) {
      console.warn('[share]', error)
      return null
    } finally {
      loads.delete(key)
    }
  }

  const loadIcon = () =>
    new Promise<HTMLImageElement>((resolve, reject) => {
      const image = new Image()
      const stop = clock.after(ICON_WAIT, fail)
      function fail(): void {
        stop()
        image.onload = image.onerror = icon = null
        reject(new Error('王者图标未能载入，请重试'))
      }
      image.onerror = fail
      image.onload = () => {
        stop()
        resolve(image)
      }
      image.src = KING_ICON
    })

  return {
    /** Never rejects. */
    async prepareScene(key: SceneKey): Promise<Photo> {
      if (last?.key === key) return last.photo
      if (!loads.has(key)) loads.set(key, take(key))
      return loads.get(key)!
    },

    prepareKingIcon(): Promise<HTMLImageElement> {
      icon ??= loadIcon()
      return icon
    },
  }
}

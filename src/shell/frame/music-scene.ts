import type { MusicScene } from '../../cabin/sound'
import type { Game } from '../game'

/** The music that fits what the player sees; null before the game has begun. */
export function musicScene({ boot, saves, mode, renderer, delivery }: Game): MusicScene | null {
  if (!saves.loaded || boot.covered()) return null
  if (delivery?.open) return delivery.night > 0.5 ? 'night' : 'day'
  if (mode !== 'drive') return 'home'
  return renderer.night > 0.5 ? 'night' : 'day'
}

/*
 * Builds the notes for sharing and hangs them on the game's share. Drawing a card comes in two
 * steps: the scene photo and, for a card with a king, an icon are fetched together, then both go
 * to the card painter. The same picture functions are also handed out under `outside`.
 */
import { cardShot, posterShot, shot } from '../../render/pictures'
import type { Card } from '../../social/notes/note'
import { drawCard, sceneKey } from '../../social/screens/cards/draw'
import { createPhotos } from '../../social/screens/photos'
import { renderScene } from '../../social/screens/poster-scenes'
import { showPreview } from '../../social/screens/preview'
import type { Game } from '../game'
import type { MainPart } from '../packages/main-parts'
import { createNotes } from './notes'

/** It shows him as he is now, so it is never kept. */
function riderPhoto({ delivery, renderer }: Game): HTMLCanvasElement | null {
  // A photo that cannot be taken gives null, so the note goes on without it.
  try {
    return delivery && !renderer.lost ? delivery.posterShot() : null
  } catch (error) {
    console.warn('[share]', error)
    return null
  }
}

export default {
  install(game) {
    // While the rider's screen is open, the renderer is his.
    const photos = createPhotos(game.clock, async key =>
      game.delivery?.open ? null : renderScene(game.renderer, key, id => game.bus?.share.world(id)),
    )

    async function draw(card: Card): Promise<string> {
      const { model } = card
      const [photo, icon] = await Promise.all([
        photos.prepareScene(sceneKey(card)),
        'king' in model ? photos.prepareKingIcon() : null,
      ])
      // The rider's photo is taken after the waiting, at the moment of drawing, and replaces the
      // scene photo.
      return drawCard(card, model.app === 'delivery' ? riderPhoto(game) : photo, icon)
    }

    game.share!.notes = createNotes(game, { draw, preview: showPreview })
  },
  outside: { pictures: { shot, cardShot, posterShot, renderScene } },
} satisfies MainPart

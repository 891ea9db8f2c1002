import type { Card } from '../../notes/note'
import type { Photo } from './common'
import { drawCover, drawRoads } from './cover'
import { drawPostcard } from './postcard'
import { drawTicket } from './ticket'

/** Which photo it wants: a bus shows a stop of its own line. */
export const sceneKey = ({ model }: Card): string => ('busRoute' in model ? `bus-${model.busRoute?.id}` : model.app)

/** A JPEG as a data address. Without a photo it shows a drawn street. */
export function drawCard({ layout, model }: Card, photo: Photo, kingIcon: HTMLImageElement | null = null): string {
  if (layout === 'roads') return drawRoads(model, photo)
  if (model.app === 'delivery') return drawPostcard(model, photo)
  return layout === 'cover' ? drawCover(model, photo) : drawTicket(model, photo, kingIcon)
}

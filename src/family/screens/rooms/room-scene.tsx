/*
 * Draws one room as a stack: its own picture first, then the glow of the lamps, then the layers in
 * the order the room gives them, and the notices last. Positions are shares of the picture turned
 * into percentages, so the pieces keep their places at any size. All the pictures share one
 * `usePictures`, so a single failure brings up the note below.
 */
import './room-scene.css'
import { Avatar } from '../../../ui/family/avatar'
import { usePictures } from '../photo'
import { BULBS } from '../pictures'
import type { JustBought, Layer, Room } from './rooms'

const percent = (share: number): string => `${share * 100}%`

/**
 * With `naturalSize` the height is left out and the picture hangs from its lower edge: y 0.51 and
 * height 0.36 give a bottom of about 13%.
 */
const placeOf = ({ box: [x, y, width, height], naturalSize }: Layer): Record<string, string> => ({
  left: percent(x),
  width: percent(width),
  ...(naturalSize ? { bottom: percent(1 - y - height) } : { top: percent(y), height: percent(height) }),
})

/** A room, with what was bought for it laid over its picture. */
export function HomeSpaceScene({
  room,
  pending,
  bought,
}: {
  room: Room
  pending: boolean
  bought?: JustBought | null
}) {
  const { picture, anyLost } = usePictures()
  const { id, title, layers, caption, complete } = room
  // Serves both as a class name and, being empty for other layers, as the test below.
  const fresh = (layer: Layer) => (layer.id === bought?.id ? 'fresh' : '')
  // The remark shows only in the room that holds the new piece, not after a switch to another.
  const remark = layers.some(fresh) && bought
  return (
    <figure class="room-scene" aria-label={`${title}布置效果`} aria-busy={pending}>
      <div class="room-picture">
        {picture({ of: id, alt: `${title}固定视角`, class: 'room' })}
        {layers.map(layer => {
          // Layers without a bulb give two undefined values and draw no light. The shares are
          // tested for truth, so they must be above 0.
          const [x, y] = BULBS[layer.assetKey] ?? []
          return (
            x &&
            y && (
              <i
                key={`${layer.id} light`}
                class={`lamplight ${fresh(layer)}`}
                style={{ left: percent(x), top: percent(y) }}
              />
            )
          )
        })}
        {layers.map(layer =>
          picture({
            of: layer.assetKey,
            alt: layer.alt,
            class: fresh(layer),
            style: placeOf(layer),
          }),
        )}
        {pending && <span class="room-pending">正在保存 · 待确认</span>}
        {remark && (
          <p class="room-remark" role="status" key={remark.id}>
            <Avatar {...remark} />
            <span>
              <b>{remark.name}</b>
              {remark.text}
            </span>
          </p>
        )}
      </div>
      <figcaption class={complete ? 'complete' : ''}>{caption}</figcaption>
      {anyLost && <p class="note">图片暂未加载，已购权益仍保留；请查看下方购买清单。</p>}
    </figure>
  )
}

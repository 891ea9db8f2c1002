/*
 * Draws the blessings of a shift as small pictures inside one button, or a single larger picture
 * for the empty slot.
 */
import './badge.css'
import type { Act } from '../kit/actions'
import type { BuffBadgeModel } from './models/buffs'

interface Props {
  model?: BuffBadgeModel | null
  onAction: Act
}

/** Beside the clock: the blessings of the running shift, or the place where one could be. */
export function AdBuffHud({ model, onAction }: Props) {
  // A missing model falls back to no icons and no slot, and so draws nothing.
  const { icons = [], empty = '' } = model ?? {}
  if (!icons.length && !empty) return null
  const names = icons.map(({ name }) => name).join('、')
  const label = names ? `本班加护：${names}，打开广告加护` : '广告加护：看广告求一份加护'
  return (
    <button
      type="button"
      class={`buff-badge ${names ? '' : 'empty'}`}
      data-act="adbuff-hud"
      aria-label={label}
      onClick={event => {
        // Keeps the press from also reaching click handlers of the elements around the badge.
        event.stopPropagation()
        onAction('adbuff-hud', event)
      }}
    >
      {icons.map(({ id, src }) => (
        <img key={id} src={src} width="16" height="16" alt="" />
      ))}
      {!names && <img src={empty} width="32" height="32" alt="" />}
    </button>
  )
}

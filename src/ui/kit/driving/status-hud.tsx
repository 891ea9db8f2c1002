import './status-hud.css'
import { ROTATE } from '../../icons/lines'
import type { Act } from '../actions'
import { StaticArt } from '../static-art'

interface DriveStatusProps {
  /** Stands before every id. Without it the buttons send nothing: the page listens to them itself. */
  prefix?: string
  model?: { clock?: string; money?: string } | null
  onAction?: Act
}

const GEAR =
  'M10.3 2.5h3.4l.5 2.7 1.9.8 2.3-1.6 2.4 2.4-1.6 2.3.8 1.9 2.7.5v3.4l-2.7.5-.8 1.9 1.6 2.3-2.4 2.4-2.3-1.6-1.9.8-.5 2.7h-3.4l-.5-2.7-1.9-.8-2.3 1.6-2.4-2.4 1.6-2.3-.8-1.9-2.7-.5v-3.4l2.7-.5.8-1.9-1.6-2.3 2.4-2.4 2.3 1.6 1.9-.8z'

/** The bar over the street: settings, orientation, the blessings of the shift, the clock and the money. */
export function DriveStatusHUD({ prefix = '', model, onAction }: DriveStatusProps) {
  const press = (action: string) => (event: Event) => {
    if (!prefix) return
    event.stopPropagation()
    onAction?.(action, event)
  }
  return (
    <div id={`${prefix}hud`} class="drive-status-hud">
      <button type="button" id={`${prefix}btn-pause`} aria-label="设置" onClick={press('pause')}>
        <svg viewBox="0 0 24 24" aria-hidden="true">
          <path d={GEAR} />
          <circle cx="12" cy="12" r="3.2" />
        </svg>
      </button>
      <button type="button" id={`${prefix}btn-rot`} aria-label="横竖屏切换" onClick={press('rotate')}>
        <StaticArt markup={ROTATE} />
      </button>
      <div id={`${prefix}hud-adbuff`} class="hud-adbuff-host" />
      <p>
        <span id={`${prefix}hud-clock`}>{model?.clock || '07:00'}</span>
        <b id={`${prefix}hud-money`}>{model?.money || '今日 ¥0'}</b>
      </p>
    </div>
  )
}

/*
 * Draws a two-option radio group for the map and the legacy roads, with a note below it. It keeps
 * no choice of its own: `legacy` says which option is checked, and a click on the unchecked option
 * or an arrow key on either hands the other one's action to `onAction`.
 */
import './roads-switch.css'
import type { Act } from '../actions'

interface RoadsSwitchProps {
  legacy: boolean
  disabled?: boolean
  label: string
  legacyLabel: string
  /** "map" or "legacy" follows it */
  actionPrefix: string
  note: string
  onAction: Act
}

/** The map of seven cities, or the generated roads. */
export function RoadsSwitch({ legacy, disabled, label, legacyLabel, actionPrefix, note, onAction }: RoadsSwitchProps) {
  const other = actionPrefix + (legacy ? 'map' : 'legacy')
  const onKeyDown = (event: KeyboardEvent) => {
    // With two options, every arrow key means the other one. Focus moves before the action goes
    // out, while `aria-checked` still marks the option to move to.
    if (!event.key.startsWith('Arrow')) return
    event.preventDefault()
    ;(event.currentTarget as HTMLElement).parentElement?.querySelector<HTMLElement>('[aria-checked=false]')?.focus()
    onAction(other)
  }
  const option = (isLegacy: boolean) => ({
    role: 'radio' as const,
    'aria-checked': legacy === isLegacy,
    'data-act': actionPrefix + (isLegacy ? 'legacy' : 'map'),
    tabIndex: legacy === isLegacy ? 0 : -1,
    disabled,
    onKeyDown,
    onClick: () => legacy !== isLegacy && onAction(other),
  })
  return (
    <div class="roads-switch">
      <div role="radiogroup" aria-label={label}>
        <button type="button" {...option(false)}>
          七城地图
        </button>
        <button type="button" {...option(true)}>
          {legacyLabel}
          <small>即将下线</small>
        </button>
      </div>
      <p>{note}</p>
    </div>
  )
}

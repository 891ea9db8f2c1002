import './button.css'
import type { ButtonHTMLAttributes, ComponentChildren } from 'preact'
import type { Act } from './actions'

interface ButtonProps extends Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'action' | 'onClick'> {
  /** The action id that a press sends. */
  action?: string
  disabled?: boolean
  /** Why the disabled button may not act: it stays pressable, and the page tells the reason. */
  why?: string
  busy?: boolean
  onAction?: Act
  children?: ComponentChildren
}

/** Every button that sends an action: `class` picks its weight (`primary`, `quiet`, `small`). */
export function Button({ action, disabled = false, why, busy, onAction, class: look, ...rest }: ButtonProps) {
  const explains = disabled && !!why
  return (
    <button
      type="button"
      {...rest}
      class={`btn ${look ?? ''}`}
      data-act={action || undefined}
      disabled={disabled && !explains}
      aria-disabled={explains || undefined}
      data-why={explains ? why : undefined}
      aria-busy={busy || undefined}
      onClick={event => {
        event.stopPropagation()
        if (!disabled && action) onAction?.(action, event)
      }}
    />
  )
}

/** Stands wherever a save has failed. */
export const SaveHelpButton = (props: Omit<ButtonProps, 'action' | 'children'>) => (
  <Button {...props} action="save-help">
    存档帮助
  </Button>
)

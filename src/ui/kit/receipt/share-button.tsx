/*
 * Wraps the shared button with the sharing icon, a default action and a default label.
 */
import { SHARE } from '../../icons/lines'
import type { Act } from '../actions'
import { Button } from '../button'
import { StaticArt } from '../static-art'

interface ShareButtonProps {
  action?: string
  label?: string
  /** The page for posting is being opened. */
  busy?: boolean
  disabled?: boolean
  compact?: boolean
  onAction: Act
}

export function ShareButton({ action = 'share', label = '分享这一程', compact, ...share }: ShareButtonProps) {
  // While `busy` is set the button is also disabled and its label gives way to the waiting text,
  // so a second press can't start another opening.
  const { busy, disabled, onAction } = share
  return (
    <Button
      class={`share-button ${compact ? 'small' : ''}`}
      action={action}
      busy={busy}
      disabled={busy || disabled}
      onAction={onAction}
    >
      <StaticArt markup={SHARE} />
      {busy ? '正在打开…' : label}
    </Button>
  )
}

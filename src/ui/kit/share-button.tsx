/*
 * Offers sharing through the common button, with an upload arrow drawn from markup kept here. The
 * caller supplies `busy` and handles the action; nothing is remembered between draws.
 */
import type { Act } from './actions'
import { Button } from './button'
import { StaticArt } from './static-art'

interface ShareButtonProps {
  action?: string
  label?: string
  /** The page for posting is being opened. */
  busy?: boolean
  disabled?: boolean
  compact?: boolean
  onAction: Act
}

/**
 * Goes into the page as raw HTML through `StaticArt`, so it must stay a fixed string.
 */
const UPLOAD =
  '<svg viewBox="0 0 24 24" width="20" height="20" fill="none" stroke="currentColor" stroke-width="2" ' +
  'stroke-linecap="round" stroke-linejoin="round" aria-hidden="true"><path d="M12 15V4M7.5 8.5 12 4l4.5 4.5M5 14v4a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2v-4"/></svg>'

export function ShareButton({ action = 'share', label = '分享这一程', compact, ...share }: ShareButtonProps) {
  // `busy` also disables the button, and its waiting text wins over any label.
  const { busy, disabled, onAction } = share
  return (
    <Button
      class={`share-button ${compact ? 'small' : ''}`}
      action={action}
      busy={busy}
      disabled={busy || disabled}
      onAction={onAction}
    >
      <StaticArt markup={UPLOAD} />
      {busy ? '正在打开…' : label}
    </Button>
  )
}

import './save-confirmation.css'
import { Button } from '../kit/button'

interface Props {
  snapshot: { label?: string; busy?: boolean; error?: string }
  compact?: boolean
  /** the action id that its button carries */
  action?: string
  onRetry(): void
}

/** A save that the player waits for, or has to try again. */
export function SaveConfirmation({ snapshot: { label, busy, error }, compact, action = 'retry-save', onRetry }: Props) {
  return (
    <div class={`save-confirmation ${compact ? 'compact' : ''}`} role="status">
      <b>{error ? '保存待确认' : '正在确认'}</b>
      <p>{error || label || '确认后继续'}</p>
      {error && (
        <Button action={action} disabled={busy} onAction={onRetry}>
          重试同一笔保存
        </Button>
      )}
    </div>
  )
}

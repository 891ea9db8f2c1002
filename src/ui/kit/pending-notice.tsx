/*
 * Draws a status box from optional parts, with the caller's children last. A press on the retry
 * button drops the action id and hands onRetry the event alone.
 */
import './pending-notice.css'
import type { ComponentChildren } from 'preact'
import { Button } from './button'

interface PendingNoticeProps {
  tag?: 'div' | 'section'
  title?: string
  message?: string
  /**
   * Without a label no retry button is drawn, whatever the other retry fields say.
   */
  retryLabel?: string
  retryAct?: string
  retryDisabled?: boolean
  retryPrimary?: boolean
  /** Without the look of a notice. */
  plain?: boolean
  messageClass?: string
  /**
   * Just an explicit false hides the paragraph; left out, it is drawn even without a message.
   */
  showMessage?: boolean
  onRetry?(event: unknown): void
  children?: ComponentChildren
}

/** A save that is being written, or that failed and can be tried again. */
export function PendingNotice({ tag: Tag = 'div', retryAct = 'retry', ...notice }: PendingNoticeProps) {
  return (
    <Tag class={`pending-notice ${notice.plain ? 'plain' : ''}`} role="status">
      {notice.title && <b>{notice.title}</b>}
      {notice.showMessage !== false && <p class={notice.messageClass}>{notice.message}</p>}
      {notice.retryLabel && (
        <Button
          class={notice.retryPrimary === false ? '' : 'primary'}
          action={retryAct}
          disabled={notice.retryDisabled}
          onAction={(_, event) => notice.onRetry?.(event)}
        >
          {notice.retryLabel}
        </Button>
      )}
      {notice.children}
    </Tag>
  )
}

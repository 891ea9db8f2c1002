// What both sheets of the road trip stand in.
import './frame.css'
import type { ComponentChildren } from 'preact'
import { useRef } from 'preact/hooks'
import { passes } from '../../ui/career-sheets'
import { hic } from '../../ui/icons/draw'
import { Button } from '../../ui/kit/button'
import { useDragScroll } from '../../ui/kit/gestures/drag-scroll'
import { AppSheetFrame } from '../../ui/kit/modals/app-sheet'
import { PendingNotice } from '../../ui/kit/pending-notice'
import type { SheetProps } from '../../ui/kit/sheet'
import type { Envelope } from './models'

/**
 * Each sheet brings its own model; the frame itself reads only what `Envelope` holds.
 */
export interface TripSheetProps<Model> extends SheetProps {
  model: Model
  /** redrawn in place */
  refresh?: boolean
}

interface FrameProps extends TripSheetProps<Envelope> {
  title: string
  sub: string
  /** what is said of a save that waits or has failed */
  notice: { title: string; message: string; retry: string }
  /** stays in sight while the rest scrolls */
  foot: ComponentChildren
  children: ComponentChildren
}

/**
 * The foot depends on the save. While it waits, or after an error, a notice stands above the usual
 * buttons. If it waits and has failed, the buttons give way to the notice with its retry and the
 * save help, so that nothing else is started first. An error with nothing pending has an empty
 * retry label, as there is nothing to repeat.
 */
export function TripFrame({ model, onAction, notice, foot, children, ...frame }: FrameProps) {
  const { pending, busy, error, transactionLabel } = model
  // Closing is an action like the others, so the owner of the sheet decides what it does.
  const close = () => onAction('back')
  const page = useRef<HTMLDivElement>(null)
  useDragScroll(page)
  return (
    <AppSheetFrame
      {...frame}
      app="trip"
      icon={hic('trip')}
      panelClass="trip-sheet"
      closeAction="back"
      closeLabel="返回"
      disabled={pending}
      onClose={close}
    >
      <div ref={page} class="trip-page">
        {children}
      </div>
      <div class="trip-foot">
        {(pending || error) && (
          <PendingNotice
            title={transactionLabel || notice.title}
            message={error || notice.message}
            retryLabel={pending ? (busy ? '正在保存…' : notice.retry) : ''}
            retryDisabled={busy}
            onRetry={() => onAction('retry')}
          >
            {pending && error && (
              <Button class="quiet" action="save-help" onAction={onAction}>
                存档帮助
              </Button>
            )}
          </PendingNotice>
        )}
        {!(pending && error) && foot}
      </div>
    </AppSheetFrame>
  )
}

/**
 * The scroll selector has to match the class of the scrolling element in `TripFrame`; rename both
 * together.
 */
export const SHEET_RULES = {
  snapshotProp: 'model',
  scrollSelectors: ['.trip-page'],
  // A body already in the host means the sheet is open, so it is redrawn in place.
  componentProps: (host: HTMLElement) => ({ refresh: !!host.querySelector('.hs-body') }),
  allowAction: passes,
} as const

import './app-sheet.css'
import type { ComponentChildren, RefObject, VNode } from 'preact'
import { useRef } from 'preact/hooks'
import { type PointY, useDragScroll } from '../gestures/drag-scroll'
import { AppIcon } from '../pictures/app-icon'
import { useDialogFocus } from './dialog-focus'

interface AppSheetProps {
  /** The App whose sheet it is; picks the colours of the icon's plate. */
  app: string
  title: string
  sub?: string
  icon?: string | VNode
  pointY?: PointY
  /** Redrawn in place: it does not slide up again. */
  refresh?: boolean
  bus?: boolean
  /** Nothing closes it now. */
  disabled?: boolean
  closeLabel?: string
  closeAction?: string
  barAction?: string
  backLabel?: string
  /** It takes the keyboard, and Escape closes it. */
  dialog?: boolean
  dialogLabel?: string
  initialFocus?: string
  returnFocus?: string
  /** Only the cover is shown. */
  covered?: boolean
  panelClass?: string
  onClose?(): void
  cover?: ComponentChildren
  /** Stands in the header after the title. */
  header?: ComponentChildren
  body?: RefObject<HTMLDivElement | null>
  panel?: RefObject<HTMLDivElement | null>
  children?: ComponentChildren
}

/** The sheet that slides up over a screen: icon, title, a button that closes it, a body that scrolls, and a grip. */
export function AppSheetFrame({
  closeAction = 'app-close',
  disabled = false,
  dialog = false,
  ...sheet
}: AppSheetProps) {
  const ownPanel = useRef<HTMLDivElement>(null)
  const ownBody = useRef<HTMLDivElement>(null)
  const { panel = ownPanel, body = ownBody } = sheet
  const close = () => {
    if (!disabled) sheet.onClose?.()
  }

  useDragScroll(body, sheet.pointY)
  useDialogFocus(panel, {
    active: dialog,
    onEscape: close,
    initialFocus: sheet.initialFocus,
    returnFocus: sheet.returnFocus,
  })

  const dialogProps = dialog && {
    role: 'dialog' as const,
    'aria-modal': true,
    'aria-label': sheet.dialogLabel || sheet.title,
    tabIndex: -1,
  }
  return (
    <div class={`hs ${sheet.bus ? 'bus' : ''}`} data-app={sheet.app}>
      <div ref={panel} class={`hs-panel ${sheet.refresh ? 'refresh' : ''} ${sheet.panelClass ?? ''}`} {...dialogProps}>
        {sheet.cover}
        <header class="hs-head" hidden={sheet.covered}>
          <AppIcon app={sheet.app} icon={sheet.icon} />
          <div class="hs-title">
            <h2>{sheet.title}</h2>
            {sheet.sub && <p>{sheet.sub}</p>}
          </div>
          {sheet.header}
          <button type="button" class="btn small" data-act={closeAction} disabled={disabled} onClick={close}>
            {sheet.closeLabel ?? '完成'}
          </button>
        </header>
        <div class="hs-body" ref={body} hidden={sheet.covered}>
          {sheet.children}
        </div>
        <button
          type="button"
          class="hs-bar"
          data-act={sheet.barAction || closeAction}
          aria-label={sheet.backLabel ?? '回到主屏'}
          hidden={sheet.covered}
          disabled={disabled}
          onClick={close}
        />
      </div>
    </div>
  )
}

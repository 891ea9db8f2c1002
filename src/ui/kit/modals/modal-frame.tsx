import './modal-frame.css'
import type { ComponentChildren, RefObject } from 'preact'
import { useLayoutEffect, useRef } from 'preact/hooks'

export interface ModalFrameProps {
  title: string
  titleId: string
  role?: 'dialog' | 'alertdialog'
  descriptionId?: string
  bodyId?: string
  panelTabindex?: number
  closeButton?: boolean
  /** Neither the close button nor a press beside the panel closes. */
  closeDisabled?: boolean
  closeAction?: string
  closeLabel?: string
  class?: string
  onClose?(): void
  /** Receives the outermost element. */
  element?: RefObject<HTMLDivElement | null>
  /** The buttons under the body. */
  actions?: ComponentChildren
  children?: ComponentChildren
}

let openFrames = 0

/** Whether a dialog lies over the page. */
export const isDialogOpen = (): boolean => openFrames > 0

/** The frame of every dialog: a dimmed page, a panel with a heading, a body and its buttons. */
export function ModalFrame({ role = 'dialog', closeDisabled = false, ...frame }: ModalFrameProps) {
  useLayoutEffect(() => {
    openFrames++
    return () => {
      openFrames--
    }
  }, [])
  // A control that answers the press opens a dialog under the finger: the click that follows is not meant for it.
  const pressed = useRef(false)
  const close = () => {
    if (!closeDisabled) frame.onClose?.()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys are the business of the dialog inside
    // biome-ignore lint/a11y/useKeyWithClickEvents: keys are the business of the dialog inside
    <div
      class={`logm ${frame.class ?? ''}`}
      ref={frame.element}
      onPointerDownCapture={() => {
        pressed.current = true
      }}
      onClickCapture={event => event.detail && !pressed.current && event.stopImmediatePropagation()}
      onClick={event => {
        if (event.target === event.currentTarget) close()
      }}
    >
      {/* biome-ignore lint/a11y/useAriaPropsSupportedByRole: the role is always one of a dialog */}
      <div
        class="logm-c"
        role={role}
        aria-modal="true"
        aria-labelledby={frame.titleId}
        aria-describedby={frame.descriptionId}
        tabIndex={frame.panelTabindex}
      >
        <div class="logm-h">
          <b id={frame.titleId}>{frame.title}</b>
          {frame.closeButton && (
            <button
              type="button"
              data-act={frame.closeAction ?? 'close'}
              aria-label={frame.closeLabel ?? '关闭'}
              disabled={closeDisabled}
              onClick={close}
            >
              ✕
            </button>
          )}
        </div>
        <div class="logm-b" id={frame.bodyId}>
          {frame.children}
        </div>
        {frame.actions}
      </div>
    </div>
  )
}

import { useRef } from 'preact/hooks'
import { useDialogFocus } from './dialog-focus'
import { ModalFrame, type ModalFrameProps } from './modal-frame'

interface ModalDialogProps extends ModalFrameProps {
  onClose(): void
  /** For a dialog in which Escape closes something else first. */
  onEscape?(): void
  /** Selector inside the dialog. */
  initialFocus?: string
}

/** A dialog that keeps the keyboard while it is open, and closes on Escape as on a press beside it. */
export function ModalDialog({ initialFocus, onEscape, ...frame }: ModalDialogProps) {
  const own = useRef<HTMLDivElement>(null)
  const element = frame.element ?? own
  useDialogFocus(element, { active: true, onEscape: onEscape ?? frame.onClose, initialFocus })
  return <ModalFrame {...frame} element={element} />
}

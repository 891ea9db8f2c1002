import { useRef } from 'preact/hooks'
import { useDialogFocus } from './dialog-focus'
import { ModalFrame, type ModalFrameProps } from './modal-frame'

interface ModalDialogProps extends Omit<ModalFrameProps, 'element'> {
  onClose(): void
  /** Selector inside the dialog. */
  initialFocus?: string
}

/** A dialog that keeps the keyboard while it is open, and closes on Escape as on a press beside it. */
export function ModalDialog({ initialFocus, ...frame }: ModalDialogProps) {
  const element = useRef<HTMLDivElement>(null)
  useDialogFocus(element, { active: true, onEscape: frame.onClose, initialFocus })
  return <ModalFrame {...frame} element={element} />
}

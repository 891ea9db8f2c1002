/*
 * A modal that holds up a change of career while a shift is running, with both career names and
 * the consequence taken from the model. It decides nothing itself: resuming, ending the shift and
 * closing each go out as an action through onAction, and Escape sends the same one as the close
 * button.
 */
import '../dialogs/question.css'
import { useRef } from 'preact/hooks'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import { useDialogFocus } from '../kit/modals/dialog-focus'
import { ModalFrame } from '../kit/modals/modal-frame'
import type { ShiftWarning } from './models/garage-model'

/** Another career has to wait until the running shift is ended. */
export function CareerShiftWarning({ model, onAction }: { model: ShiftWarning; onAction: Act }) {
  const frame = useRef<HTMLDivElement>(null)
  const close = () => onAction('career-warning-close')
  // Focus starts on the resume button, so a hasty Enter goes back to the game instead of ending
  // the shift.
  useDialogFocus(frame, { active: true, onEscape: close, initialFocus: '[data-act="career-warning-resume"]' })
  return (
    <ModalFrame
      class="career-warning"
      title="请先收班，再切换模式"
      titleId="career-warning-title"
      closeButton
      closeAction="career-warning-close"
      closeLabel="关闭警告"
      onClose={close}
      element={frame}
      actions={
        <div class="dialog-actions">
          <Button class="primary" action="career-warning-resume" onAction={onAction}>
            继续回游戏
          </Button>
          <Button class="red" action="career-warning-end" onAction={onAction}>
            收班结算
          </Button>
        </div>
      }
    >
      <p>{`《${model.active}》还有未结束的班次，收班后才能打开《${model.target}》。`}</p>
      <p>{model.consequence}</p>
    </ModalFrame>
  )
}

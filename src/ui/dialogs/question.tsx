// Small dialogs over whatever the player is doing.
import './question.css'
import type { Act, Snapshot } from '../kit/actions'
import { Button } from '../kit/button'
import { ModalDialog } from '../kit/modals/modal-dialog'
import { createModalMount } from '../kit/mount'

/**
 * Dialogs with fixed text take the general snapshot and don't read it; one that shows values names
 * its own type.
 */
interface Props<S = Snapshot> {
  snapshot: S
  onAction: Act
}

/** The realistic way to steer is hard. */
export function DrivingModeWarning({ onAction }: Props) {
  // Closing the dialog counts as a refusal, and the focus starts on the same answer, so a hasty
  // Enter keeps the easy steering.
  const cancel = () => onAction('cancel')
  return (
    <ModalDialog
      role="alertdialog"
      title="切换真实模式？"
      titleId="steer-warning-title"
      descriptionId="steer-warning-text"
      bodyId="steer-warning-text"
      onClose={cancel}
      initialFocus='[data-act="cancel"]'
      actions={
        <div class="dialog-actions">
          <Button class="primary" action="cancel" onAction={onAction}>
            保持娱乐
          </Button>
          <Button action="confirm" onAction={onAction}>
            切换真实
          </Button>
        </div>
      }
    >
      <p>
        <b>真实模式操作较困难，请谨慎选择。</b>
      </p>
      <p>方向盘随车速回正，转弯和转向灯需自行操作，会车时也要留意远光。</p>
    </ModalDialog>
  )
}

/**
 * The texts serve as keys of their paragraphs too, so no two may be the same.
 */
const EXCELLENT_STOP = [
  '提前减速靠右，摆正车身停入深色区，刹车轻重不影响评价。',
  '停稳约 0.7 秒，内框变绿才算优秀，再开门。浅色变绿可正常上下客。',
  '上下客结束并关门后计数；累计 3 站，无需连续，始发站不计。',
  '倒车超过 1 米、急转、碰撞、闯红灯或进站太慢，会失去本站优秀资格。',
]

export function BusChallengeHelp({ onAction }: Props) {
  // The button and every other way to close send the same action, so the caller has one case to
  // handle.
  const close = () => onAction('close')
  return (
    <ModalDialog
      title="优秀停靠"
      titleId="bus-help-title"
      onClose={close}
      actions={
        <div class="dialog-actions">
          <Button class="primary" action="close" onAction={onAction}>
            继续驾驶
          </Button>
        </div>
      }
    >
      {EXCELLENT_STOP.map(text => (
        <p key={text}>{text}</p>
      ))}
    </ModalDialog>
  )
}

/**
 * The owner holds the chosen size. A press sends the option's action, and the mark moves once a
 * snapshot with the new value arrives.
 */
export interface UiSizeSnapshot {
  /** the size that is shown now */
  value: string
  /**
   * The value is compared with the current size, while the action is what a press reports; an
   * empty note draws no small line.
   */
  options: readonly { value: string; label: string; note: string; action: string }[]
  actions: readonly string[]
}

/** How large everything is on a tablet; a press shows it at once. */
export function UiSizePick({ snapshot: { value, options }, onAction }: Props<UiSizeSnapshot>) {
  // Closing means taking the size, not going back: the press has already shown it, so there is
  // nothing left to cancel.
  const take = () => onAction('ok')
  return (
    <ModalDialog
      title="界面大小"
      titleId="ui-size-title"
      descriptionId="ui-size-text"
      onClose={take}
      initialFocus='[aria-pressed="true"]'
      actions={
        <div class="dialog-actions">
          <Button class="primary" action="ok" onAction={onAction}>
            就用这个
          </Button>
        </div>
      }
    >
      <p id="ui-size-text">平板屏幕大，可以把文字和按钮放大一些。点一下马上能看到效果，以后在设置里也能改。</p>
      {/* biome-ignore lint/a11y/useSemanticElements: old browsers can't lay out a fieldset as a grid */}
      <div class="ui-sizes" role="group" aria-label="界面大小">
        {options.map(({ value: size, label, note, action }) => (
          <button
            type="button"
            key={size}
            class={size === value ? 'on' : ''}
            data-act={action}
            aria-pressed={size === value}
            onClick={event => onAction(action, event)}
          >
            <b>{label}</b>
            {note && <small>{note}</small>}
          </button>
        ))}
      </div>
    </ModalDialog>
  )
}

/**
 * The callers get the bare action string; the event that some buttons pass along is not part of
 * this type.
 */
type Answer = (action: string) => void

/**
 * Each mount binds one dialog to its host, and the answers come back through onAction: here cancel
 * or confirm.
 */
export const mountDrivingModeWarning = (host: HTMLElement, onAction: Answer) =>
  createModalMount(host, DrivingModeWarning, onAction)
export const mountBusChallengeHelp = (host: HTMLElement, onAction: Answer) =>
  createModalMount(host, BusChallengeHelp, onAction)
/**
 * Besides ok, this one reports the action of each size that is tried, so it can answer many times
 * before it closes.
 */
export const mountUiSizePick = (host: HTMLElement, onAction: Answer) => createModalMount(host, UiSizePick, onAction)

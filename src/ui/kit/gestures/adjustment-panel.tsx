import './adjustment-panel.css'
import type { ComponentChildren } from 'preact'

interface AdjustmentPanelProps {
  id: string
  title: string
  /** The standing instruction. A passing hint may take its place; it comes back from `data-help`. */
  help: string
  /** Only for the first time. */
  firstHelp?: string
  resetAction: string
  doneAction: string
  /** The control has one size. */
  moveOnly?: boolean
  /** What stands beside the title, unless the host writes there itself. */
  size?: string
  children?: ComponentChildren
}

/** What the player reads while a control is moved. Its host shows it, and finds a press by `data-act`. */
export const AdjustmentPanel = ({ id, title, help, firstHelp, children, ...panel }: AdjustmentPanelProps) => (
  <div class="adjust-panel" id={id}>
    <p class="adjust-title">
      <b>{title}</b>
      {!panel.moveOnly && <span id={`${id}-s`}>{panel.size ?? '大小 100%'}</span>}
    </p>
    {firstHelp && <p class="adjust-first">{firstHelp}</p>}
    <p class="adjust-help" role="status" data-help={help}>
      {help}
    </p>
    {children}
    <div class="adjust-buttons">
      <button type="button" class="btn" data-act={panel.resetAction}>
        恢复默认
      </button>
      <button type="button" class="btn primary" data-act={panel.doneAction}>
        完成
      </button>
    </div>
  </div>
)

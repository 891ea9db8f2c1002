import './handles.css'
import type { ButtonHTMLAttributes, ComponentChildren } from 'preact'

interface AdjustmentHandlesProps {
  prefix: string
  /** The control's name. */
  label: string
  /** Without the frame around the control. */
  compact?: boolean
}

/** The handles by which a control is resized and moved; its gesture finds them by their ids. */
export const AdjustmentHandles = ({ prefix, label, compact }: AdjustmentHandlesProps) => (
  <>
    {!compact && <div id={`${prefix}-box`} class="adjust-box" aria-hidden="true" />}
    <button type="button" id={`${prefix}-size`} class="adjust-handle" aria-label={`缩放${label}`}>
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <path d="M6 18 18 6M11.5 6H18v6.5M6 11.5V18h6.5" />
      </svg>
    </button>
    <button type="button" id={`${prefix}-grip`} class="adjust-handle" aria-label={`拖动${label}`}>
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <path d="M12 3v18M3 12h18M9.5 5.5 12 3l2.5 2.5M9.5 18.5 12 21l2.5-2.5M5.5 9.5 3 12l2.5 2.5M18.5 9.5 21 12l-2.5 2.5" />
      </svg>
    </button>
  </>
)

interface PhoneToggleProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  collapsed?: boolean
  label?: string
  children?: ComponentChildren
}

/** Folds a phone away or brings it back; whoever uses it handles the press. */
export const PhoneToggleButton = ({ collapsed, label = '手机', children, class: look, ...rest }: PhoneToggleProps) => (
  <button
    type="button"
    {...rest}
    class={`phone-toggle ${look ?? ''}`}
    aria-label={`${collapsed ? '展开' : '收起'}${label}`}
  >
    <svg viewBox="0 0 24 24" aria-hidden="true">
      {collapsed ? (
        <>
          <rect x="6.5" y="2.5" width="11" height="19" rx="2.5" />
          <path d="M10.5 18.5h3" />
        </>
      ) : (
        <path d="m6 9.5 6 6 6-6" />
      )}
    </svg>
    {children}
  </button>
)

import './slide-bar.css'
import type { ButtonHTMLAttributes, RefObject } from 'preact'
import type { SlideState } from './slide'

interface SlideBarProps extends Omit<ButtonHTMLAttributes<HTMLButtonElement>, 'label'> {
  label: string
  /** Where its controller has the knob now. */
  state: SlideState
  disabled?: boolean
  /** The reason stands in place of the label while the bar is disabled. */
  why?: string
  bar?: RefObject<HTMLButtonElement | null>
}

/** What is slid to its end to act; `createPhoneSlideController` moves it. */
export function SlideBar({ label, state, disabled, why, bar, class: look, ...rest }: SlideBarProps) {
  const text = (disabled && why) || label
  return (
    <button
      type="button"
      {...rest}
      ref={bar}
      class={`psl ${state.done ? 'done' : ''} ${disabled ? 'blocked' : ''} ${look ?? ''}`}
      aria-disabled={disabled || undefined}
      aria-label={text}
    >
      <span style={{ opacity: state.opacity }}>{text}</span>
      <b class="slide-knob" style={{ transition: state.transition, transform: state.transform }}>
        »
      </b>
    </button>
  )
}

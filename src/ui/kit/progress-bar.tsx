/*
 * Shows a value as a share of its maximum by stretching the inner element sideways: 30 of 120
 * gives scaleX(0.25).
 */
import './progress-bar.css'
import { clamp } from '../../core/math'

interface ProgressBarProps {
  value: number
  max?: number
  label?: string
}

/**
 * The `|| 0` turns the NaN of 0 / 0 into an empty bar.
 */
export const ProgressBar = ({ value, max = 100, label }: ProgressBarProps) => (
  <div
    class="progress-bar"
    role="progressbar"
    aria-label={label}
    aria-valuemin={0}
    aria-valuemax={max}
    aria-valuenow={value}
  >
    <i style={{ transform: `scaleX(${clamp(value / max, 0, 1) || 0})` }} />
  </div>
)

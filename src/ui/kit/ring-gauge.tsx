/*
 * Draws a percentage as an arc around a centre that holds the rounded number, or the children if
 * there are any. Tone, size and pulse become class names, so their look is left to the stylesheet.
 * Null leaves out the arc and puts a dash in the centre.
 */
import './ring-gauge.css'
import type { ComponentChildren } from 'preact'
import { useState } from 'preact/hooks'
import { clamp } from '../../core/math'

export type RingTone = 'ok' | 'warn' | 'bad' | 'load' | 'off'

interface RingGaugeProps {
  /** Percent; null means no value. */
  value?: number | null
  tone?: RingTone
  /** On cards, or smaller over the street. */
  size?: 'card' | 'hud'
  label?: string
  pulse?: boolean
  /** Stands in the centre in place of the number. */
  children?: ComponentChildren
}

const RADIUS = 10
/**
 * The circumference, about 62.83, serves as the length of the single dash that forms the arc.
 */
const ROUND = 2 * Math.PI * RADIUS

/** Each gauge on the page has a gradient of its own. */
let gauges = 0

export function RingGauge({ value = null, tone = 'ok', size = 'card', label, pulse, children }: RingGaugeProps) {
  // Made once per mounted gauge, so the arc's reference to its gradient holds through redraws.
  const [gradient] = useState(() => `ring-${++gauges}`)
  // Not clamped, unlike the arc: 120 fills the ring but still reads 120.
  const rounded = value === null ? undefined : Math.round(value)
  // The part of the dash pushed out of sight: 25 percent leaves 62.83 × 0.75, about 47.12, hidden.
  const missing = ROUND * (1 - clamp(value ?? 0, 0, 100) / 100)
  return (
    <div
      class={`ring-gauge ${tone} ${size === 'hud' ? 'hud' : ''} ${pulse ? 'pulse' : ''}`}
      role="progressbar"
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={rounded}
      aria-label={label || undefined}
    >
      <svg viewBox="0 0 24 24" aria-hidden="true">
        <defs>
          <linearGradient id={gradient} x2="1" y2="1">
            <stop class="from" />
            <stop class="to" offset="1" />
          </linearGradient>
        </defs>
        <circle class="track" cx="12" cy="12" r={RADIUS} />
        {value !== null && tone !== 'off' && (
          <circle
            class="arc"
            cx="12"
            cy="12"
            r={RADIUS}
            transform="rotate(-90 12 12)"
            stroke={`url(#${gradient})`}
            stroke-dasharray={ROUND}
            stroke-dashoffset={missing}
          />
        )}
      </svg>
      {children ?? <b class={rounded !== undefined && rounded >= 100 ? 'narrow' : ''}>{rounded ?? '—'}</b>}
    </div>
  )
}

import './receipt.css'
import type { ComponentChildren } from 'preact'
import { useRef } from 'preact/hooks'
import { type PointY, useDragScroll } from '../gestures/drag-scroll'

interface ReceiptRowProps {
  label: string
  value?: string | number
  negative?: boolean
  tone?: string
  /** Stands in place of the value. */
  children?: ComponentChildren
}

/** An amount of nothing, with or without sign and decimals. */
const ZERO = /^[+-]?¥-?0(\.0+)?$/

export const ReceiptRow = ({ label, value = '', negative, tone, children }: ReceiptRowProps) => (
  <div class={`ln kv-row ${ZERO.test(String(value)) ? 'zero' : ''}`}>
    <span>{label}</span>
    <b class={(negative ? 'neg' : tone) || undefined}>{children ?? value}</b>
  </div>
)

/**
 * What it all comes to: the largest thing on a receipt. Until the reader has scrolled to its place it waits at the lower
 * edge, as far as its parent reaches up.
 */
export const ReceiptResult = ({ label, amount }: { label: string; amount: string }) => (
  <p class={`receipt-result ${amount.startsWith('-') ? 'loss' : ''}`}>
    {label}
    <b>{amount}</b>
  </p>
)

export interface ReceiptDetail {
  label: string
  /** Without an amount the line is a note. */
  amount?: string | number | null | false
}

export function ReceiptDetails({ details = [] }: { details?: readonly ReceiptDetail[] }) {
  if (!details.length) return null
  return (
    <div class="ln-details">
      {details.map(({ label, amount }) => {
        const paid = amount === 0 || !!amount
        return (
          <div class={`ln-detail ${paid ? '' : 'memo'}`} key={label}>
            <span>{label}</span>
            {paid && <span>{amount}</span>}
          </div>
        )
      })}
    </div>
  )
}

interface SummaryLayoutProps {
  pointY?: PointY
  actions?: ComponentChildren
  children?: ComponentChildren
}

/** The page of a receipt: the report and the buttons scroll each for itself. */
export function SummaryLayout({ pointY, actions, children }: SummaryLayoutProps) {
  const report = useRef<HTMLDivElement>(null)
  const buttons = useRef<HTMLDivElement>(null)
  useDragScroll(report, pointY)
  useDragScroll(buttons, pointY)
  return (
    <div class="wrap summary-layout">
      <div class="summary-report" ref={report}>
        <div class="receipt">{children}</div>
      </div>
      <div class="summary-actions" ref={buttons}>
        {actions}
      </div>
    </div>
  )
}

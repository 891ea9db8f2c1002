import './reverse-chip.css'

export interface ReverseState {
  /** reversing, throttle still held, about to reverse, at rest */
  kind: 'back' | 'gas' | 'hold' | 'idle'
  text: string
  /** How far the hold has come, 0 to 1. */
  p?: number
}

/** Tells the rider how to reverse, and how far the hold on the handlebar has come. */
export function DeliveryReverseChip({ r }: { r?: ReverseState | null }) {
  if (!r) return null
  return (
    <div class={`reverse-chip is-${r.kind}`}>
      {r.kind === 'hold' && <i class="fill" style={{ '--p': r.p ?? 0 }} />}
      {r.kind === 'idle' && (
        <svg viewBox="0 0 12 12" aria-hidden="true">
          <path d="M6 2v8M2.5 6.5 6 10l3.5-3.5" />
        </svg>
      )}
      <span>{r.text}</span>
    </div>
  )
}

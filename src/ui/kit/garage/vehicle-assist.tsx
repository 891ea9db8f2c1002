import './vehicle-assist.css'
import type { Act } from '../actions'
import { Button } from '../button'

/** One driver assist that a vehicle can have. */
export interface AssistRow {
  action: string
  name: string
  note: string
  /** What its button says. */
  label: string
  bought: boolean
  enabled: boolean
  disabled?: boolean
  why?: string
}

/** The assists of one vehicle, folded away; the mounts keep it open when the player opened it. */
export function VehicleAssist({ rows, onAction }: { rows: readonly AssistRow[]; onAction: Act }) {
  if (!rows.length) return null
  const bought = rows.filter(row => row.bought).length
  return (
    <details class="vehicle-assist" data-assist-key={rows[0].action}>
      <summary>
        <b>驾驶辅助</b>
        <span>{rows.map(row => row.name).join(' · ')}</span>
        <em>{bought > 0 && `已装 ${bought} 项`}</em>
        <i aria-hidden="true">›</i>
      </summary>
      {rows.map(row => (
        <div class="assist-row" key={row.action}>
          <p>
            <b>{row.name}</b>
            <small>{row.note}</small>
          </p>
          <Button
            class={`small ${row.bought ? (row.enabled ? 'using' : '') : 'buy'}`}
            action={row.action}
            disabled={row.disabled}
            why={row.why}
            aria-pressed={row.bought ? row.enabled : undefined}
            aria-label={`${row.name}，${row.label}`}
            onAction={onAction}
          >
            {row.label}
          </Button>
        </div>
      ))}
    </details>
  )
}

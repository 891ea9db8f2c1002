import './energy-row.css'
import { Phrase } from '../kit/phrase'
import { Choice } from './choice'
import type { EnergyRow } from './models/bus-card'

/** Fuel or charge of a bus or truck, and what can be done about it. */
export const EnergyLine = ({ row, text = row.text }: { row: EnergyRow; text?: string }) => (
  <div class={`ph-energy-row ${row.low ? 'low ph-pinned' : ''}`}>
    <Phrase>{text}</Phrase>
    {row.action ? (
      <Choice action={row.action}>{row.label}</Choice>
    ) : (
      row.cancelAction && <Choice action={row.cancelAction}>{row.cancelLabel}</Choice>
    )}
  </div>
)

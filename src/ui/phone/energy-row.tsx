import './energy-row.css'
import { Phrase } from '../kit/phrase'
import { Choice } from './choice'
import type { EnergyRow } from './models/bus-card'

/** Fuel or charge of a bus or truck, and what can be done about it. */
export function EnergyLine({ row, text = row.text }: { row: EnergyRow; text?: string }) {
  const { low, action = row.cancelAction, label = row.cancelLabel } = row
  return (
    <div class={`ph-energy-row ${low ? 'low' : ''}`}>
      <Phrase>{text}</Phrase>
      {!low && action && <Choice action={action}>{label}</Choice>}
    </div>
  )
}

/** The way to fuel stands below the card while the tank is low. */
export const LowTank = ({ row }: { row: EnergyRow }) => (
  <div class="ph-pinned">
    <Choice class="pc-energy-go second-action" action={row.action}>
      {row.label}
    </Choice>
  </div>
)

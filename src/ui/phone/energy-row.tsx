import './energy-row.css'
import { Phrase } from '../kit/phrase'
import { Choice } from './choice'
import type { EnergyRow } from './models/bus-card'

const Button = ({ row, class: look }: { row: EnergyRow; class?: string }) =>
  row.action ? (
    <Choice class={look} action={row.action}>
      {row.label}
    </Choice>
  ) : row.cancelAction ? (
    <Choice class={look} action={row.cancelAction}>
      {row.cancelLabel}
    </Choice>
  ) : null

/** Fuel or charge of a bus or truck, and what can be done about it. */
export const EnergyLine = ({ row, text = row.text }: { row: EnergyRow; text?: string }) => (
  <div class={`ph-energy-row ${row.low ? 'low' : ''}`}>
    <Phrase>{text}</Phrase>
    {!row.low && <Button row={row} />}
  </div>
)

/** The way to fuel stands below the card while the tank is low. */
export const LowTank = ({ row }: { row: EnergyRow }) => (
  <div class="ph-pinned">
    <Button row={row} class="pc-energy-go second-action" />
  </div>
)

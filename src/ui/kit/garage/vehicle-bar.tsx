/*
 * Shows the name of the current vehicle, with its spec when there is one, beside a button that
 * carries the `garage` action and is given `onAction`.
 */
import './vehicle-bar.css'
import type { Act } from '../actions'
import { Button } from '../button'

interface CurrentVehicleBarProps {
  name: string
  spec?: string
  disabled?: boolean
  onAction: Act
}

export const CurrentVehicleBar = ({ name, spec, disabled, onAction }: CurrentVehicleBarProps) => (
  <section class="vehicle-bar" aria-label="当前车辆">
    <p>
      <small>当前车辆</small>
      <b>{name}</b>
      {spec && <span>{spec}</span>}
    </p>
    <Button class="quiet" action="garage" disabled={disabled} onAction={onAction}>
      换车 ›
    </Button>
  </section>
)

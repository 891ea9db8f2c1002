import './lift-panel.css'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { ModalFrame } from '../../ui/kit/modals/modal-frame'
import type { LiftPanel } from '../drive/shift/records'

/** The keypad of a lift: the room's number tells the floor. */
export const DeliveryLiftPanel = ({ lift: { building, room, floors, note }, act }: { lift: LiftPanel; act: Act }) => (
  <ModalFrame
    class="rider-lift"
    title={`${building} · 电梯`}
    titleId="rider-lift-title"
    closeDisabled
    actions={
      <Button action="floor:cancel" onAction={act}>
        先不上楼
      </Button>
    }
  >
    <p class="lift-display">
      送到 <b>{room}</b> 室
    </p>
    {note && <p role="status">{note}</p>}
    {/* biome-ignore lint/a11y/useSemanticElements: old browsers can't lay out a fieldset as a grid */}
    <div class="lift-keys" role="group" aria-label="选楼层">
      {floors.map(floor => (
        <Button key={floor} action={`floor:${floor}`} aria-label={`${floor} 层`} onAction={act}>
          {floor}
        </Button>
      ))}
    </div>
  </ModalFrame>
)

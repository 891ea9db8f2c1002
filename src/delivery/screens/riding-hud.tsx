// All that lies over the district, from back to front.
import './riding-hud.css'
import { clamp } from '../../core/math'
import type { Act } from '../../ui/kit/actions'
import { Button } from '../../ui/kit/button'
import { DriveStatusHUD } from '../../ui/kit/driving/status-hud'
import { AdjustmentPanel } from '../../ui/kit/gestures/adjustment-panel'
import { AdjustmentHandles } from '../../ui/kit/gestures/handles'
import type { RiderHudModel } from '../drive/shift/models/hud-model'
import type { PendingWrite } from '../drive/shift/stage'
import { RideControls } from './controls'
import { DeliveryLiftPanel } from './lift-panel'
import { DeliveryPhone, type Knob } from './phone/phone'
import { pixels, styleOf } from './places/box'
import type { GroupBox } from './places/group-place'
import type { Places } from './places/places'
import { DeliveryShiftReceipt, type ReceiptView } from './receipt'
import { DeliveryRidePick } from './ride-choice'

/**
 * What one drawing is made from, taken in one go so that the boxes fit the model they are drawn
 * with. A receipt that is not null covers the riding pieces just as a pause does.
 */
export interface HudSnapshot {
  model: RiderHudModel
  places: Places
  receipt: ReceiptView | null
}

const HANDLE = 44

/**
 * The error alone decides the form. While it is empty the text is a quiet status without buttons;
 * once it is set the text becomes an alert with a retry and a way to the help.
 */
const Saving = ({ write: { label, error }, act }: { write: PendingWrite; act: Act }) => (
  <div class={`rider-saving ${error ? 'failed' : ''}`} role={error ? 'alert' : 'status'}>
    <p>{error || `正在${label}…`}</p>
    {error && (
      <>
        <Button class="primary small" action="retry" onAction={act}>
          重试
        </Button>
        <Button class="small" action="save-help" onAction={act}>
          存档帮助
        </Button>
      </>
    )}
  </div>
)

interface FrameProps {
  prefix: string
  label: string
  group: GroupBox
  screen: Places['screen']
}

/** The handle for the size sits at the upper corner towards the middle: within it, for the other group's may be next to it. */
function GroupFrame({ prefix, label, group, screen }: FrameProps) {
  // With innerRight the handle ends at the group's right edge, otherwise it starts at the left
  // one, and it keeps 4 pixels from either side of the screen. A group at x 200, 180 wide, on a
  // screen 390 wide gives 336, within the limit of 342; one without innerRight at x 0 gives 4.
  const x = clamp(group.x + (group.innerRight ? group.w - HANDLE : 0), 4, screen.W - HANDLE - 4)
  // Half of the handle stands above the group: y 600 gives 578. A group at the very top would push
  // it off the screen, hence the floor of 4.
  const y = Math.max(4, group.y - HANDLE / 2)
  // The two offsets count from the group's own corner: x 336 in a group at 200 becomes 136, and a
  // handle that stands above the group gets a negative --y.
  return (
    <div class="rider-group" style={{ ...styleOf(group), ...pixels({ '--x': x - group.x, '--y': y - group.y }) }}>
      <AdjustmentHandles prefix={prefix} label={label} />
    </div>
  )
}

function Adjusting({ model, places: { left, right, screen }, act }: Omit<HudSnapshot, 'receipt'> & { act: Act }) {
  const steering = model.control === 'simple' ? '摇杆' : '车把'
  // A scale of 1.254 reads as 125%.
  const percent = ({ scale }: GroupBox) => `${Math.round(scale * 100)}%`
  const press = ({ target }: Event) => {
    // The tap may land on something inside a button, so the nearest element with data-act is
    // looked up. A tap on empty ground finds none and does nothing.
    const action = (target as Element).closest<HTMLElement>('[data-act]')?.dataset.act
    if (action) act(action)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only hears the buttons of the panel
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <div class="rider-adjusting" hidden={!model.adjusting} onClick={press}>
      <GroupFrame prefix="dla" label={steering} group={left} screen={screen} />
      <GroupFrame prefix="dra" label="按钮" group={right} screen={screen} />
      <AdjustmentPanel
        id="dedit"
        title="调整按键"
        size={`左 ${percent(left)} · 右 ${percent(right)}`}
        help={`按住虚线框挪位置，拖斜箭头钮改大小（碰到手机或另一组会停住，先挪开再放大）；时速跟着${steering}走`}
        resetAction="adjust-reset"
        doneAction="adjust-done"
      >
        {model.adjusting && model.saving && <Saving write={model.saving} act={act} />}
      </AdjustmentPanel>
    </div>
  )
}

export function DeliveryRideHUD({ model, places, receipt, knob, act }: HudSnapshot & { knob?: Knob; act: Act }) {
  // An open write shows in the adjusting panel while that is open, and in the notices only when
  // the rider is neither adjusting nor paused, so the two never show it together.
  const { ban, lift, paused, pick, saving } = model
  const { W, H, rightHand, safeTop } = places.screen
  // The look surface, the controls and the phone are hidden and not taken out, so they keep their
  // elements over a pause. A ban and the lift panel give way to a receipt but not to a pause.
  const isCovered = paused || !!receipt
  return (
    <div
      class={`rider-hud ${W > H ? 'land' : ''} ${rightHand ? 'right-hand' : ''}`}
      style={pixels({ '--top': safeTop })}
    >
      <div id="delivery-look" class="rider-hold" hidden={isCovered} />
      <div hidden={isCovered}>
        <DriveStatusHUD prefix="delivery-" model={model} onAction={act} />
        <button
          type="button"
          class="rider-look-reset"
          aria-label="视角回正"
          hidden={!model.canLookBack || model.adjusting}
          disabled={!model.free}
          onClick={() => act('look-reset')}
        >
          回正
        </button>
        <RideControls model={model} places={places} act={act} />
      </div>
      <DeliveryPhone phone={model.phone} box={places.phone} hidden={isCovered} knob={knob} act={act} />
      {ban && !receipt && (
        <p key={ban.id} class="rider-ban" role="alert" style={pixels({ ...places.ban })}>
          {ban.text}
        </p>
      )}
      <Adjusting model={model} places={places} act={act} />
      {lift && !receipt && <DeliveryLiftPanel lift={lift} act={act} />}
      {receipt && <DeliveryShiftReceipt receipt={receipt} act={act} />}
      <div class={`rider-fade ${model.fading ? 'out' : ''}`} />
      {pick && <DeliveryRidePick pick={pick} land={W > H} left={!rightHand} act={act} />}
      <div class="rider-notices" style={pixels({ ...places.notices })}>
        {saving && !paused && !model.adjusting && <Saving write={saving} act={act} />}
      </div>
      <section id="delivery-settings" class="screen" aria-label="外卖设置" hidden={!paused || !!pick} />
    </div>
  )
}

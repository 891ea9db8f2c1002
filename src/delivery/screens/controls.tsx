// What the rider's fingers hold and press, and the speed above it.
import './buttons.css'
import './controls.css'
import type { ComponentChildren } from 'preact'
import type { Act } from '../../ui/kit/actions'
import { VirtualJoystick } from '../../ui/kit/driving/joystick'
import { DeliveryReverseChip } from '../../ui/kit/driving/reverse-chip'
import { DeliveryActionIcon } from '../../ui/kit/pictures/rider-icons'
import type { HudButton, RiderHudModel } from '../drive/shift/models/hud-model'
import type { Steering } from './fingers/ride-controls'
import { pixels, styleOf } from './places/box'
import type { Places } from './places/places'

/**
 * Everything drawn here comes from these props. The components keep no state of their own, so a
 * new render with a new `model` or `places` is what changes the picture.
 */
interface Props {
  model: RiderHudModel
  places: Places
  act: Act
}

/**
 * Spoken words for the light, keyed by `signal.state`. With `none` the colour drops out and the
 * label only counts: at 5 seconds it reads 前方路口，还剩 5 秒.
 */
const LIGHTS = { red: '红灯', amber: '黄灯', green: '绿灯', none: '' }
/** Characters beside which an icon has room. */
const SHORT_LABEL = 4

/**
 * Walking outweighs the chosen control: on foot with `simple` the answer is still `walk`. While
 * riding, `simple` gives `stick` and any other setting gives `bar`. mount.tsx asks this same
 * function which fingers count and when to let go of them, so the picture and the input can't
 * disagree.
 */
export const steeringOf = ({ actorMode, control }: RiderHudModel): Steering =>
  actorMode === 'walking' ? 'walk' : control === 'simple' ? 'stick' : 'bar'

/**
 * The words beside or around it already name the control, hence the empty `alt`. Without
 * `draggable={false}` a finger or mouse pulling on it could start the browser's own image drag
 * instead of a hold.
 */
const Picture = ({ name }: { name: string }) => (
  <img src={`assets/delivery-controls/${name}.webp`} alt="" draggable={false} />
)

/**
 * Hidden rather than removed unless he is riding. The badge for `drain` shows for any value but
 * null or 0: a drain of 1.5 reads ×1.5 and also marks the speed as `over`.
 */
function Speed({ model: { actorMode, drain, limit, signal, speed }, places }: Omit<Props, 'act'>) {
  // The row hangs from the left group, so it moves along when that group is dragged. Its lower
  // edge lies 6 px above the end of the group's `fixed` part: with H 400, `left.y` 250 and `fixed`
  // 30, `bottom` is 126, which is y 274.
  const { left, narrow, screen } = places
  // For a right-handed screen the row is tied to the group's right edge, so that it grows
  // leftwards when badges appear. With W 800, x 500 and w 200 that gives `right: 100`; otherwise
  // it starts at `left.x`.
  const side: Record<string, number> = screen.rightHand ? { right: screen.W - left.x - left.w } : { left: left.x }
  return (
    <div
      class={`rider-speed ${signal?.warn ? 'warn' : ''} ${narrow ? 'narrow' : ''}`}
      hidden={actorMode !== 'riding'}
      style={pixels({ ...side, bottom: screen.H - left.y - left.base.fixed + 6 })}
    >
      {signal && (
        <span
          class={`light ${signal.state}`}
          role="img"
          aria-label={`前方路口${LIGHTS[signal.state]}，还剩 ${signal.left} 秒`}
        >
          <i />
          <i />
          <i />
          {signal.left}
        </span>
      )}
      <span class={drain ? 'over' : ''}>
        <b>{speed}</b>
        <small>km/h</small>
      </span>
      {drain && (
        <span class="drain" role="img" aria-label={`超速，耗电 ${drain} 倍`}>
          <svg viewBox="0 0 8 12" aria-hidden="true">
            <path d="M5 0 0 7h3l-1 5 6-7H4.5z" />
          </svg>
          ×{drain.toFixed(1)}
        </span>
      )}
      {limit && (
        <span class={`limit ${limit.over ? 'over' : ''}`} role="img" aria-label={limit.label}>
          {limit.kmh}
        </span>
      )}
    </div>
  )
}

/** One that may not act stays pressable if it has a reason to tell. */
function ActionButton({ button, act, children }: { button: HudButton; act: Act; children?: ComponentChildren }) {
  // A press reaches `act` even when `allowed` is false, as long as there is a `why`. Whoever
  // handles the action must therefore check again and not take a click for permission.
  const { action, allowed, icon, label, why } = button
  // Four characters still get the icon; five lose it and take the class `long` instead.
  const isShort = label.length <= SHORT_LABEL
  return (
    <button
      type="button"
      class={`${action === 'dismount' ? '' : 'task'} ${isShort ? '' : 'long'} ${children ? 'busy' : ''}`}
      data-act={action}
      disabled={!allowed && !why}
      aria-disabled={!allowed}
      onClick={() => act(action)}
    >
      {isShort && <DeliveryActionIcon name={icon} />}
      {label}
      {children}
    </button>
  )
}

function Buttons({ model, places: { right }, act }: Props) {
  // `progress` is compared with null because 0 counts as progress: at 0 the strip is there with no
  // width and the button is already `busy`, at 0.25 it fills a quarter.
  const { alt, free, main, mount, progress } = model
  const steering = steeringOf(model)
  // On foot the bell is hidden and the brake's button changes its picture and word to running. It
  // remains the same element, and ride-controls.ts reports its hold as `sprint` instead of
  // `brake`.
  const onFoot = steering === 'walk'
  // The group is laid out at its base size and then scaled as a whole. `translate` has to stand
  // before `scale`, or the offset would be scaled too: x 100 at scale 1.5 would move it by 150 px.
  const transform = `translate(${right.x}px, ${right.y}px) scale(${right.scale})`
  return (
    <div
      class="delivery-actions"
      data-steering={steering}
      style={{ ...pixels({ width: right.base.w, height: right.base.h }), transform }}
    >
      <div class="rider-tasks">
        {mount && <ActionButton button={mount} act={act} />}
        {alt && (
          <button type="button" class="long" data-act={alt.action} onClick={() => act(alt.action)}>
            {alt.label}
          </button>
        )}
        <ActionButton button={main} act={act}>
          {progress !== null && <i style={{ transform: `scaleX(${progress})` }} />}
        </ActionButton>
      </div>
      <button
        type="button"
        id="delivery-bell"
        data-act="bell"
        hidden={onFoot}
        disabled={!free}
        onClick={() => act('bell')}
      >
        <Picture name="bell" />
        喇叭
      </button>
      <button type="button" id="delivery-brake" class="rider-hold">
        {onFoot ? <DeliveryActionIcon name="run" /> : <Picture name="brake" />}
        {onFoot ? '奔跑' : '刹车'}
      </button>
      <button type="button" id="delivery-throttle" class="rider-hold" hidden={steering !== 'bar'}>
        <Picture name="throttle" />
        油门
      </button>
    </div>
  )
}

/** What is held is hidden, never made anew. */
export function RideControls(props: Props) {
  const { model, places } = props
  // Walking and the simple control share the stick, so exactly one of stick and handlebar is
  // visible.
  const onBar = steeringOf(model) === 'bar'
  // A square screen counts as upright here, since W equal to H passes the test below.
  const { W, H } = places.screen
  // Upright, the real handlebar is just behind this one.
  const inSight = model.throughHisEyes && W <= H
  // Both ways of steering are always in the tree. mount.tsx looks up their elements once, after
  // the first draw, and binds the fingers to them; rendering one of them only when needed would
  // leave its listeners on an element that is gone.
  return (
    <>
      <Speed model={model} places={places} />
      <div class="rider-stick rider-hold" hidden={onBar} style={styleOf(places.stick)}>
        <VirtualJoystick>
          <DeliveryReverseChip r={model.reverse} />
        </VirtualJoystick>
      </div>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset can't be drawn as a handlebar */}
      <div
        class={`delivery-bar rider-hold ${inSight ? 'in-sight' : ''}`}
        role="group"
        aria-label="车把：按住左右拖转向，往下拉刹车；停稳后松开，再竖着往下拉住用脚倒车"
        hidden={!onBar}
        style={styleOf(places.bar)}
      >
        <svg viewBox="0 0 176 112" aria-hidden="true">
          <path d="M66 11Q46 13 30 24M30 24l3-8M30 24l9 0M110 11q20 2 36 13M146 24l-3-8M146 24h-9" />
        </svg>
        <Picture name="steering" />
        <DeliveryReverseChip r={model.reverse} />
      </div>
      <Buttons {...props} />
    </>
  )
}

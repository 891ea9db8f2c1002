// Puts the riding screen on the page, and the fingers onto it. It decides nothing.
import { render } from 'preact'
import { elementPoint } from '../../ui/kit/gestures/rotation'
import { createPhoneSlideController } from '../../ui/kit/gestures/slide'
import { listenerScope, withListenerScope } from '../../ui/kit/listeners'
import { steeringOf } from './controls'
import { type Arranger, bindArranging, type Movable } from './fingers/arranging'
import type { Surface } from './fingers/follow'
import { bindRideControls, type RideFingers } from './fingers/ride-controls'
import type { Knob } from './phone/phone'
import { DeliveryRideHUD, type HudSnapshot } from './riding-hud'

/**
 * `steering` is left out because the view derives it from the snapshot it shows. The callbacks are
 * spread, destructured and handed on bare, so pass a plain object whose functions don't need
 * `this`.
 */
export interface RideOptions extends Omit<RideFingers, 'steering'>, Pick<Arranger, 'onAdjust'> {
  slideAllowed(): boolean
  onAction(action: string): void
}

export interface RideView {
  /** They stay for as long as the view does. */
  elements: { minimap: HTMLCanvasElement; settings: HTMLElement }
  update(snapshot: HudSnapshot): void
  release(): void
  destroy(): void
}

/** ms for which the knob stays at the end of a slide that changed nothing */
const SLID = 800

/**
 * Asked at the start of a drag and again while it goes on, so a new snapshot can end one. Phone
 * and icon are never movable together, as one needs `collapsed` and the other its opposite.
 */
function mayMove({ model: { adjusting, phone, saving } }: HudSnapshot, what: Movable): boolean {
  if (what === 'icon') return phone.enabled && phone.collapsed
  return what === 'phone' ? phone.editable && !phone.collapsed : adjusting && !saving
}

function mount(host: HTMLElement, first: HudSnapshot, options: RideOptions): RideView {
  // The callbacks below read this variable when they are called, so after `update` they judge by
  // the newest snapshot without being bound again.
  let shown = first
  let slidAt: number | null = null
  // One object for all draws: the slide controller moves the knob through its `setSlide`, and
  // nothing happens while none is set.
  const knob: Knob = {}
  const draw = () => render(<DeliveryRideHUD {...shown} knob={knob} act={options.onAction} />, host)
  const find = <Kind extends HTMLElement = HTMLElement>(selector: string) => host.querySelector<Kind>(selector)!
  // Has to come before the lookups below: `find` asserts that its element exists and does not
  // check.
  draw()

  const { listen, dispose } = listenerScope()
  const surface: Surface = {
    listen,
    root: window,
    point(pointer) {
      const [x, y] = elementPoint(pointer, host)
      return { x, y }
    },
  }
  const releaseControls = bindRideControls(
    surface,
    {
      area: find('.delivery-stick'),
      knob: find('.delivery-stick .knob'),
      bar: find('.delivery-bar'),
      barGrip: find('.delivery-bar img'),
      throttle: find('#delivery-throttle'),
      brake: find('#delivery-brake'),
      look: find('#delivery-look'),
    },
    { ...options, steering: () => steeringOf(shown.model) },
  )
  const arranging = bindArranging(surface, host, {
    places: () => shown.places,
    mayMove: what => mayMove(shown, what),
    onAdjust: options.onAdjust,
    onIcon: () => options.onAction('phone-expand'),
  })

  // Null when there is no slide, when it is disabled or when the phone is collapsed. Finger and
  // keyboard both go through this.
  const slideAction = () => {
    const { slide, collapsed } = shown.model.phone
    return slide && !slide.disabled && !collapsed ? slide.action : null
  }
  const slide = createPhoneSlideController({
    host: find('#dph-slide'),
    view: { setSlide: part => knob.setSlide?.(part) },
    point: surface.point,
    action: slideAction,
    allowed: options.slideAllowed,
    onAction: options.onAction,
    onComplete() {
      slidAt = performance.now()
    },
  })
  listen(find('#dph-slide'), 'keydown', event => {
    const action = slideAction()
    if (event.key !== 'Enter' && event.key !== ' ') return
    event.preventDefault()
    if (action && options.slideAllowed()) options.onAction(action)
  })

  function resetSlide(): void {
    slidAt = null
    slide.reset()
  }

  return {
    elements: { minimap: find('#dph-map'), settings: find('#delivery-settings') },
    update(snapshot) {
      // Taken before `shown` changes, since both answers are read from it.
      const before = { steering: steeringOf(shown.model), action: slideAction() }
      shown = snapshot
      // Fingers are let go after the switch, so their last report already uses the new steering: a
      // throttle held while he gets off ends as a walking input with `sprint` false.
      if (steeringOf(shown.model) !== before.steering) releaseControls()
      // No timer runs; the age is looked at only on an update. A slide completed at 1000 ms stays
      // at 1700 and goes back at 1801, unless it is still pending. A changed action resets it at
      // once.
      const isSpent = slidAt !== null && !slide.pending() && performance.now() - slidAt > SLID
      if (isSpent || slideAction() !== before.action) resetSlide()
      draw()
    },
    release() {
      // `interrupted` is not one of the reasons for which a drag's row is kept, so an unfinished
      // drag is dropped. The view stays usable afterwards.
      arranging.stop('interrupted')
      releaseControls()
      resetSlide()
    },
    destroy() {
      arranging.destroy()
      // Letting go still touches the elements and reports a control at rest, so it comes before
      // the listeners and the page's content are removed.
      releaseControls()
      slide.destroy()
      dispose()
      render(null, host)
    },
  }
}

/** One that fails leaves nothing behind. */
export function mountDeliveryRide(host: HTMLElement, first: HudSnapshot, options: RideOptions): RideView {
  try {
    return withListenerScope(() => mount(host, first, options))
  } catch (error) {
    render(null, host)
    throw error
  }
}

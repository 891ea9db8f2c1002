// A phone with the least that a shift can be driven with: the clock, what is asked of the driver, and the bar to slide. It
// stands in for the phone until there is one, and goes then.
import './plain.css'
import { render } from 'preact'
import { useRef } from 'preact/hooks'
import { formatClock } from '../../core/figures'
import { yuan } from '../../core/money'
import type { OrderStage } from '../../taxi/types'
import type { PhoneModels, PhoneSnapshot, PhoneView } from '../cockpit/phone-view'
import { SLIDE_AT_REST } from '../kit/slide'
import { SlideBar } from '../kit/slide-bar'

/**
 * Only these stages have something to slide. For the others project finds no entry and gives null,
 * which hides the bar.
 */
const SLIDES: Partial<Record<OrderStage, { action: string; label: string }>> = {
  ready: { action: 'start', label: '滑动开始计费' },
  arrive: { action: 'end', label: '滑动结束计费' },
  bill: { action: 'collect', label: '滑动发起收款' },
}
const STAGES: Record<OrderStage, string> = {
  pickup: '去接',
  board: '乘客上车',
  ready: '可以出发',
  trip: '送往',
  arrive: '到达',
  alight: '乘客下车',
  bill: '收款',
  paid: '已付款',
}

/**
 * What project puts into the snapshot and Phone casts back to, so both must agree on lines.
 */
interface PlainCard {
  kind: string
  lines: string[]
}

/**
 * An offer goes before an order and an order before the idle card: an offer that comes during an
 * order takes over both the card and the slide.
 */
export const plainPhone: PhoneModels = {
  project({ offer, order, shift, halt }) {
    const clock = formatClock(shift.clock)
    const card = (kind: string, ...lines: string[]): PlainCard => ({ kind, lines })
    if (offer) {
      // The seconds are rounded up, so 0.2 left still reads "1 秒" and not 0; the distance keeps
      // one decimal, 12.34 becoming "12.3 公里".
      const lines = [
        offer.pax.dest,
        `${offer.km.toFixed(1)} 公里`,
        `预计 ¥${yuan(offer.est)}`,
        `${Math.ceil(offer.ttl)} 秒`,
      ]
      const slide = { action: 'accept', label: '滑动接单' }
      return { clock, stage: 'offer', slide, mapShown: false, card: card('offer', ...lines) }
    }
    if (!order) {
      return { clock, stage: 'idle', slide: null, mapShown: false, card: card('idle', halt ? '已停止接单' : '听单中') }
    }
    const { stage, pax } = order
    return { clock, stage, slide: SLIDES[stage] ?? null, mapShown: false, card: card(stage, STAGES[stage], pax.dest) }
  },
}

export function mountPlainPhone(host: HTMLElement): PhoneView {
  // Shown until the first update. This card has no lines, which is why Phone falls back to an
  // empty list.
  let snapshot: PhoneSnapshot = { clock: '', stage: 'idle', slide: null, mapShown: false, card: { kind: 'empty' } }
  let slide = SLIDE_AT_REST

  // Reads snapshot and slide from the function around it, not from props, so a change is seen only
  // after draw. It is made once for each mount: a new function at every draw would be a new
  // component to Preact, which would then rebuild the elements.
  const Phone = () => {
    const bar = useRef<HTMLButtonElement>(null)
    const { lines = [] } = snapshot.card as Partial<PlainCard>
    return (
      <div id="ph-ui" class="plain-phone">
        <small>{snapshot.clock}</small>
        <div id="ph-card">
          {lines.map(line => (
            <p key={line}>{line}</p>
          ))}
        </div>
        <SlideBar
          id="ph-slide"
          bar={bar}
          class={snapshot.slide ? '' : 'hidden'}
          label={snapshot.slide?.label ?? ''}
          state={slide}
        />
      </div>
    )
  }
  const draw = () => render(<Phone />, host)
  draw()

  return {
    update(next) {
      snapshot = next
      draw()
    },
    setSlide(part) {
      // The part may hold just some of the fields; the rest keep their last value.
      slide = { ...slide, ...part }
      draw()
    },
    // PhoneView asks for these methods, but this phone draws nothing for them.
    updateMap() {},
    setScroll() {},
    board() {},
    notify() {},
  }
}

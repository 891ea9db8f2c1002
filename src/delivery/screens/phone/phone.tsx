// The rider's phone. Its map, slide, handles and icon are hidden but never made anew: fingers and a painter hold them.
import './phone.css'
import { useLayoutEffect, useState } from 'preact/hooks'
import { Avatar } from '../../../ui/family/avatar'
import type { Act } from '../../../ui/kit/actions'
import { AccidentVerdict } from '../../../ui/kit/driving/verdict-card'
import { AdjustmentHandles, PhoneToggleButton } from '../../../ui/kit/gestures/handles'
import { SLIDE_AT_REST, type SlideOptions } from '../../../ui/kit/gestures/slide'
import { SlideBar } from '../../../ui/kit/gestures/slide-bar'
import { Phrase } from '../../../ui/kit/phrase'
import type { PhoneModel } from '../../drive/shift/models/phone-model'
import { pixels } from '../places/box'
import type { PhoneBox } from '../places/phone-place'
import { DeliveryPhoneCard, Press } from './cards'
import { DeliveryNavStrip } from './nav-strip'
import { FamilyChat, ShiftSoFar } from './pages'

/** The slide enters here how its knob is moved. */
export type Knob = Partial<SlideOptions['view']>

interface Props {
  phone: PhoneModel
  box: PhoneBox
  /**
   * Puts everything out of sight, the icon included, but keeps it mounted.
   */
  hidden?: boolean
  /**
   * An object owned by the caller. `Slide` writes its setter into it, so the gesture code must
   * look `setSlide` up there and not expect it beforehand.
   */
  knob?: Knob
  act: Act
}

/**
 * The main page has no title, as its header is left out.
 */
const TITLES = { shift: '本班', family: '家人群' }

/** It keeps the knob's place itself, so that a drag draws nothing else. */
function Slide({ slide, knob }: { slide: PhoneModel['slide']; knob?: Knob }) {
  const [state, setState] = useState(SLIDE_AT_REST)
  // A layout effect, so that the setter is in place as soon as the bar is in the page, before a
  // finger can reach it. Another `knob` object gets the setter anew.
  useLayoutEffect(() => {
    // Merges into the latest state, so that two partial updates before one redraw both count.
    if (knob) knob.setSlide = part => setState(now => ({ ...now, ...part }))
  }, [knob])
  // With no slide the bar is only hidden and keeps its element and state; the empty label fills in
  // meanwhile.
  const { label = '', disabled, why } = slide ?? {}
  return <SlideBar id="dph-slide" class="rider-hold" hidden={!slide} {...{ label, disabled, why, state }} />
}

/**
 * Splitting by a pattern with one capturing group keeps the amounts, at the odd places: 打赏 ¥4.0
 * becomes the text, ¥4.0 and an empty rest, and the middle piece is set bold. The inner group must
 * stay non-capturing, or odd and even would no longer tell amounts from text.
 */
const Tip = ({ tip: { text, tone } }: { tip: NonNullable<PhoneModel['tip']> }) => (
  <p class={`rp-tip ${tone}`} role="status">
    {text
      .split(/(¥\d+(?:\.\d+)?)/)
      .map((piece, i) => (i % 2 ? <b key={i}>{piece}</b> : <Phrase key={i}>{piece}</Phrase>))}
  </p>
)

function StatusBar({ phone: { clock, battery }, act }: Pick<Props, 'phone' | 'act'>) {
  // The text doubles as a CSS width, so it must be a plain percentage such as 64%. Without a
  // battery the cell is mere decoration at 80%.
  const cell = (
    <i class="rp-cell">
      <i style={{ width: battery?.text ?? '80%' }} />
    </i>
  )
  return (
    <div class="rp-status">
      {clock}
      {battery ? (
        <Press
          class={battery.tone}
          aria-label={`电量 ${battery.text}，点一下导航去换电柜`}
          action="target:swap"
          act={act}
        >
          {battery.text}
          {cell}
        </Press>
      ) : (
        <span aria-hidden="true">
          <svg viewBox="0 0 15 10" aria-hidden="true">
            <path d="M0 7h3v3H0zM4 5h3v5H4zM8 2.5h3V10H8zM12 0h3v10h-3z" />
          </svg>
          5G{cell}
        </span>
      )}
    </div>
  )
}

/**
 * One message at a time: a tip goes before the family's. Keyed by its text, a new tip gets a new
 * element instead of changing the old one.
 */
function Notice({ phone: { tip, noti, nav }, act }: Pick<Props, 'phone' | 'act'>) {
  // What the strip below says too is not said twice.
  if (tip && tip.text !== nav?.text) return <Tip key={tip.text} tip={tip} />
  return (
    noti && (
      <aside class="rp-noti" aria-label="家人群消息">
        <Avatar who={noti.who} avatar={noti.avatar} />
        <Press action="fam-open" act={act}>
          <b>{noti.name}</b> <small>家人群</small>
        </Press>
        <Press class="rp-reply" action="fam-reply" act={act}>
          回语音
        </Press>
        <p>{noti.text}</p>
      </aside>
    )
  )
}

function Icon({ phone, box: { bubble }, hidden }: Omit<Props, 'act'>) {
  const { accident, deadline, offers, unread } = phone
  // Read aloud with the icon: 2 offers and an unread message give 骑手手机，可接 2 单，有新消息. An accident
  // and an unread message are both named here, though the badge below shows the accident alone.
  const news = [offers && `可接 ${offers} 单`, accident && '有事故定责', unread && '有新消息', deadline?.label]
  return (
    <div class="rp-icon" hidden={hidden} style={pixels({ left: bubble.x, top: bubble.y })}>
      <PhoneToggleButton
        id="dph-icon"
        class="rider-hold"
        collapsed
        label={['骑手手机', ...news].filter(Boolean).join('，')}
        disabled={!phone.enabled}
      >
        {offers > 0 && <i class="rp-count">{offers > 9 ? '9+' : offers}</i>}
        {accident ? <i class="rp-news">事故</i> : unread && <i class="rp-news" />}
        {deadline && <i class={`rp-deadline ${deadline.tone}`}>{deadline.text}</i>}
      </PhoneToggleButton>
    </div>
  )
}

export function DeliveryPhone({ phone, box, hidden, knob, act }: Props) {
  const { card, collapsed, nav, page, tip, verdict } = phone
  const { toolbar } = box
  // Frame and tools go by this, the icon by `hidden || !collapsed`. So either the frame or the
  // icon is in sight, and with `hidden` neither.
  const isAway = hidden || collapsed
  const looks = [
    phone.dark && 'dark',
    phone.low && 'low',
    card?.kind === 'offer' && card.ring && 'ring',
    phone.slide && 'with-slide',
  ]
  // Map, slide, handles and icon are toggled with `hidden`; drawing them conditionally would
  // replace elements that others hold. Card, shift and family page are drawn whenever the model
  // has them, whatever `page` says, so the model must leave out those that don't belong. The frame
  // is scaled by its transform, whereas tools and icon lie outside it and keep their size.
  return (
    <div class="rider-phone">
      <section
        class={`rp-frame ${looks.filter(Boolean).join(' ')}`}
        aria-label="骑手手机"
        hidden={isAway}
        style={{ transform: `translate(${box.x}px, ${box.y}px) scale(${box.scale})` }}
      >
        <StatusBar phone={phone} act={act} />
        {page !== 'main' && (
          <header class="rp-title">
            <Press action="page:main" act={act}>
              返回
            </Press>
            {TITLES[page]}
          </header>
        )}
        <Notice phone={phone} act={act} />
        {page === 'main' &&
          (nav ? (
            <DeliveryNavStrip nav={nav} brief={card?.kind === 'offer'} tip={tip?.text} />
          ) : (
            <p class="rp-bar">{phone.bar}</p>
          ))}
        {page === 'main' && phone.surge && <p class="rp-surge">{phone.surge}</p>}
        <div class={`rp-map ${phone.preview ? 'preview' : ''}`} hidden={!phone.map}>
          <canvas id="dph-map" />
        </div>
        {card && <DeliveryPhoneCard card={card} act={act} />}
        {phone.shift && <ShiftSoFar page={phone.shift} act={act} />}
        {phone.family && <FamilyChat page={phone.family} act={act} />}
        {verdict && (
          <div class="rp-verdict">
            <AccidentVerdict key={verdict.id} v={verdict} scale={box.scale} okAct="verdict-ok" onAction={act} />
          </div>
        )}
        <Slide slide={phone.slide} knob={knob} />
      </section>
      <div class="rp-tools" hidden={isAway} style={pixels({ left: toolbar.x, top: toolbar.y })}>
        <PhoneToggleButton
          class={toolbar.x > box.x ? 'mirrored' : ''}
          label="骑手手机"
          data-act="phone-collapse"
          disabled={!phone.enabled}
          onClick={() => act('phone-collapse')}
        />
        <div hidden={!phone.editable}>
          <AdjustmentHandles prefix="dph" label="骑手手机" compact />
        </div>
      </div>
      <Icon phone={phone} box={box} hidden={hidden || !collapsed} />
      {collapsed && !hidden && tip && (
        <div class="rp-beside" style={pixels(box.besideIcon)}>
          <Tip key={tip.text} tip={tip} />
        </div>
      )}
    </div>
  )
}

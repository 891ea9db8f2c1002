/*
 * Shows an offered order with its countdown, and redraws little more than the countdown. Offer
 * splits the card into the three fields of the timer and the rest, and keeps the earlier object
 * for the rest as long as the new one is alike. Title, way, income and buttons are memoised on
 * that object and on folded, so Preact meets the same elements again and passes over them. The
 * seconds and the ring are written straight into the markup and follow each render.
 */
import './offer-card.css'
import type { RefObject } from 'preact'
import { useMemo, useRef } from 'preact/hooks'
import { alike } from '../../../core/plain-data'
import { Phrase } from '../../kit/phrase'
import { StaticArt } from '../../kit/static-art'
import { Choice } from '../choice'
import type { OfferCard } from '../models/offer-card'
import { OfferRoute, SHOW_ROUTE } from './offer-route'
import { Tag } from './passenger'

/** An amount of so many characters is set smaller, and so is one beside a fare as long as the longest. */
const AMOUNT_LOOKS: Record<number, string> = { 5: 'long', 6: 'long longest' }
/**
 * Both the longest key of the table above and the fare length from which the income is set as
 * small as it gets.
 */
const LONGEST = 6

interface OfferProps {
  card: OfferCard
  /** there is no room for the map of its route */
  folded: boolean
  /**
   * The caller owns this ref. It is put on the card's body, and the buttons stand outside that
   * element as its sibling.
   */
  root: RefObject<HTMLDivElement | null>
}

export function Offer({ card, folded, root }: OfferProps) {
  // Whatever changes with the clock has to be taken out here. A ticking field left in the rest
  // would make it differ at each tick, and the memo below would be built anew every time.
  const { seconds, dash, dashOffset, ...now } = card
  const known = useRef(now)
  // The rest is a new object at each render, so by itself it could not serve as a key for the
  // memo. It replaces the known one only when its content differs. This happens during the render
  // and not in an effect, so that the memo below already sees the new offer.
  if (!alike(now, known.current)) known.current = now
  const offer = known.current
  // The time left changes five times a second, and nothing else: the rest is drawn once.
  const still = useMemo(
    () => ({
      title: <Title offer={offer} />,
      way: <Way offer={offer} folded={folded} />,
      income: <Income offer={offer} />,
      buttons: <Buttons />,
    }),
    [offer, folded],
  )
  return (
    <>
      <div class="po ph-parted" ref={root}>
        <div class="ph-part">
          <header class="po-head">
            {still.title}
            <div class="po-ring">
              <svg viewBox="0 0 32 32" aria-hidden="true">
                <circle cx="16" cy="16" r="13" />
                <circle class="p" cx="16" cy="16" r="13" stroke-dasharray={dash} stroke-dashoffset={dashOffset} />
              </svg>
              <b>{seconds}</b>
            </div>
          </header>
          {still.way}
        </div>
        {still.income}
      </div>
      {still.buttons}
    </>
  )
}

/**
 * Without the timer's fields, a memoised piece can't read a time that would then stand still on
 * the screen.
 */
type Still = Omit<OfferCard, 'seconds' | 'dash' | 'dashOffset'>

const Title = ({ offer: { product, badge } }: { offer: Still }) => (
  <>
    <div class="po-title">
      <span class="po-kind">实时</span>
      <span class="po-prod">{product}</span>
    </div>
    {badge && (
      <em class={badge.className}>
        <StaticArt markup={badge.medal} />
        <Phrase>{badge.text}</Phrase>
      </em>
    )}
  </>
)

/**
 * A route gives either the map or, when folded, a small button in its place; both carry the same
 * label. Without a route there is neither, whatever folded says. The three notes are independent
 * of each other, and each takes up a paragraph only when it has text.
 */
function Way({ offer, folded }: { offer: Still; folded: boolean }) {
  const { pickKm, route, pax, crossNote, km, mins } = offer
  return (
    <>
      <div class={`po-dist ${route ? 'po-dist-map' : ''}`}>
        <span>
          距您 <b>{pickKm}</b> 公里
        </span>
        {route && !folded && <OfferRoute route={route} />}
        {route && folded && (
          <Choice class="po-map-chip" action="nav:sheet" label={SHOW_ROUTE}>
            路线
          </Choice>
        )}
      </div>
      <div class="po-route">
        <p class="po-from place">
          <span>{pax.from}</span>
        </p>
        <p class="po-to place dest">
          <span>{pax.dest}</span>
        </p>
      </div>
      <p class="po-all">
        <Phrase>全程约 {km} 公里</Phrase>
        <span class="po-mins">
          <Phrase> · 约 {mins} 分钟</Phrase>
        </span>
      </p>
      {crossNote && (
        <p class="po-cross">
          <Phrase>{crossNote}</Phrase>
        </p>
      )}
      {offer.rangeNote && (
        <p class="po-range">
          <Phrase>{offer.rangeNote}</Phrase>
        </p>
      )}
      <p class="po-who">
        <Phrase>
          尾号{pax.tail} · ★{pax.rating} · 出行{pax.rides}次
        </Phrase>
      </p>
      {offer.note && (
        <p class={`po-regl ${offer.vip ? 'vip' : ''}`}>
          <Phrase>{offer.note}</Phrase>
        </p>
      )}
    </>
  )
}

/**
 * The look is found by length: an income of 128.5 has 5 characters and gets long when the fare is
 * 160.2. With a fare of 1602.5, which has 6, the lookup uses LONGEST instead and gives long
 * longest, even for a short income. An income of 4 characters beside a short fare is not in the
 * table and gets an empty class.
 */
const Income = ({ offer: { income, fare, km, pax } }: { offer: Still }) => (
  <>
    <div class="po-money">
      <span>预估收入</span>
      <b class={AMOUNT_LOOKS[fare.length < LONGEST ? income.length : LONGEST] ?? ''}>¥{income}</b>
      <small class="po-fare">车费约 ¥{fare}</small>
      <small class="po-far">{km} 公里</small>
    </div>
    <p class="po-pax">
      {pax.name}
      <Tag label={pax.label} />
    </p>
  </>
)

/**
 * Takes nothing from the offer, so a new one leaves these two buttons as they were. The wbr lets
 * the first label break between its two words and nowhere random.
 */
const Buttons = () => (
  <footer class="po-buttons ph-pinned">
    <Choice class="po-skip second-action" action="halt">
      <span>
        停止
        <wbr />
        接单
      </span>
    </Choice>
    <Choice class="po-skip second-action" action="reject">
      忽略
    </Choice>
  </footer>
)

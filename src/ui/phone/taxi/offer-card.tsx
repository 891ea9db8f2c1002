import './offer-card.css'
import { Phrase } from '../../kit/phrase'
import { StaticArt } from '../../kit/static-art'
import { Choice } from '../choice'
import type { OfferCard } from '../models/offer-card'
import { OfferRoute, SHOW_ROUTE } from './offer-route'
import { Tag } from './passenger'

/** An amount of so many characters is set smaller. */
const AMOUNT_LOOKS: Record<number, string> = { 5: 'long', 6: 'long longest' }

/** @param folded there is no room for the map of its route */
export function Offer({ card, folded }: { card: OfferCard; folded: boolean }) {
  const { product, badge, seconds, dash, dashOffset, pickKm, route, pax, crossNote, km, mins } = card
  return (
    <div class="po">
      <header class="po-head">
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
        <div class="po-ring">
          <svg viewBox="0 0 32 32" aria-hidden="true">
            <circle cx="16" cy="16" r="13" />
            <circle class="p" cx="16" cy="16" r="13" stroke-dasharray={dash} stroke-dashoffset={dashOffset} />
          </svg>
          <b>{seconds}</b>
        </div>
      </header>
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
      {crossNote && (
        <p class="po-cross">
          <Phrase>{crossNote}</Phrase>
        </p>
      )}
      <p class="po-all">
        <Phrase>
          全程约 {km} 公里 · 约 {mins} 分钟
        </Phrase>
      </p>
      {card.rangeNote && (
        <p class="po-range">
          <Phrase>{card.rangeNote}</Phrase>
        </p>
      )}
      <div class="po-main">
        <div class="po-money">
          <span>预估收入</span>
          <b class={AMOUNT_LOOKS[card.income.length] ?? ''}>¥{card.income}</b>
          <small class="po-fare">车费约 ¥{card.fare}</small>
        </div>
        <p class="po-pax">
          <span>
            {pax.name} · 尾号{pax.tail} · ★{pax.rating} · 出行{pax.rides}次
          </span>
          <Tag label={pax.label} />
        </p>
      </div>
      {card.note && (
        <p class={`po-regl ${card.vip ? 'vip' : ''}`}>
          <Phrase>{card.note}</Phrase>
        </p>
      )}
      <footer>
        <Choice class="po-skip second-action" action="halt">
          停止接单
        </Choice>
        <Choice class="po-skip second-action" action="reject">
          忽略
        </Choice>
      </footer>
    </div>
  )
}

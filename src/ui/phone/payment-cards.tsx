/*
 * Draws what follows a finished ride: `Bill` lists the rows of the fare, and `Paid` shows what
 * came in, what is left for the driver and the rating of the passenger. Both are plain functions
 * of their card and keep no state. `Paid` hands the element of the net amount out through `net`,
 * so that its caller can measure and fit it. Its stars only name an action, and the card has to
 * come back with `rated` set before they give way to the result.
 */
import './payment-cards.css'
import type { RefObject } from 'preact'
import { StaticArt } from '../kit/static-art'
import { Choice } from './choice'
import type { BillCard } from './models/fare-bill'
import type { PaidCard } from './models/order-cards'

/**
 * Rows are keyed by their label, so no two in one bill may share it. A row without a class of its
 * own is drawn as `pb-plain`.
 */
export const Bill = ({ card }: { card: BillCard }) => (
  <div class="pb">
    <header class="pb-h">
      <b>行程账单</b>
      <span>
        {card.km} 公里 · {card.mins} 分钟
      </span>
    </header>
    {card.rows.map(({ label, amount, className, medal }) => (
      <p key={label} class={`pb-r ${className ?? 'pb-plain'}`}>
        <span>
          <StaticArt markup={medal} />
          {label}
        </span>
        <b>{amount}</b>
      </p>
    ))}
  </div>
)

/**
 * Only the sign and the currency; the caller adds the amount without its sign, so -5 becomes `-¥`
 * and 5.
 */
const sign = (amount: number): string => (amount < 0 ? '-¥' : '¥')

export function Paid({ card, net }: { card: PaidCard; net: RefObject<HTMLParagraphElement | null> }) {
  // The sign of the net amount comes from `totalNegative`, while `total` is printed just as it is.
  // Among the chips a negative amount decides the class first; otherwise the first chip stays bare
  // and later ones get `b`.
  const { toll, totalNegative, chips, grow, rated } = card
  return (
    <div class="pp">
      <p class="pp-ok">✓ 已收款 ¥{card.paid}</p>
      {toll !== 0 && <p class="pp-toll">含高速费 ¥{toll}（乘客出）</p>}
      <p class="pp-lab">本单到手</p>
      <p class={`pp-net ${totalNegative ? 'negative' : ''}`} ref={net}>
        {totalNegative ? '-¥' : '+¥'}
        <span>{card.total}</span>
      </p>
      <p class="pp-chips">
        {chips.map(({ label, amount }, i) => (
          <span key={label} class={amount < 0 ? 'negative' : i ? 'b' : ''}>
            {label} {sign(amount)}
            {Math.abs(amount)}
          </span>
        ))}
      </p>
      {grow && (
        <p class="pp-grow">
          成长值 +{grow}
          {card.big && '（远途算两单）'} · 服务分 {card.score}
        </p>
      )}
      <p class="pp-cmt">
        <span class="pp-st">{card.stars}</span>「{card.comment}」
      </p>
      {rated ? (
        <p class="pp-rated">已评价乘客 {rated}</p>
      ) : (
        <div class="pp-rate">
          <span>评价乘客</span>
          {[1, 2, 3, 4, 5].map(n => (
            <Choice key={n} action={`rate:${n}`} label={`${n} 星`}>
              ★
            </Choice>
          ))}
        </div>
      )}
    </div>
  )
}

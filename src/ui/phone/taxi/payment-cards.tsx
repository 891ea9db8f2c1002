/*
 * Draws the two cards that close a ride: the bill with its rows, and the payment with what the
 * driver keeps. Both take ready figures from their models and add only signs, classes and layout.
 * Paid also hands its net amount's element to the caller through a ref.
 */
import './payment-cards.css'
import type { RefObject } from 'preact'
import { Phrase } from '../../kit/phrase'
import { StaticArt } from '../../kit/static-art'
import { Choice } from '../choice'
import type { BillCard, BillRow } from '../models/fare-bill'
import type { PaidCard } from '../models/order-cards'

/**
 * Only the sum row is marked for reveal. The others need undefined, which omits the attribute, as
 * Preact would write false into a data attribute as text.
 */
const Row = ({ label, amount, className, medal }: BillRow) => (
  <p class={`pb-r ${className ?? 'pb-plain'}`} data-reveal={className === 'pb-sum' || undefined}>
    <span>
      <StaticArt markup={medal} />
      <Phrase>{label}</Phrase>
    </span>
    <b>{amount}</b>
  </p>
)

/** Where there is no room for all of it, the bill opens at the way from its total to the income, which ends it. */
export function Bill({ card }: { card: BillCard }) {
  // The last row is split off below and set outside the scrolling part's element, so the income
  // has to be the last of the rows. Rows are keyed by label, which must be unique in a bill.
  const rows = card.rows.map(row => <Row key={row.label} {...row} />)
  return (
    <div class="pb ph-parted">
      <div class="ph-part">
        <header class="pb-h">
          <b>行程账单</b>
          <span>
            {card.km} 公里 · {card.mins} 分钟
          </span>
        </header>
        {rows.slice(0, -1)}
      </div>
      {rows.at(-1)}
    </div>
  )
}

/**
 * The minus stands before the currency sign, so the number must be printed without its own: -3
 * becomes -¥ and then 3.
 */
const sign = (amount: number): string => (amount < 0 ? '-¥' : '¥')

export function Paid({ card, net }: { card: PaidCard; net: RefObject<HTMLParagraphElement | null> }) {
  // The total comes with a separate flag for its sign. The style counts characters, two of them
  // for sign and currency: a total of 38.5 gives 4 + 2 = 6. Among the chips a negative amount
  // decides the class first; otherwise the first chip stays plain and later ones get b.
  const { toll, totalNegative, chips, grow, rated } = card
  return (
    <div class="pp">
      <p class="pp-ok">
        <Phrase>✓ 已收款 ¥{card.paid}</Phrase>
      </p>
      {toll !== 0 && <p class="pp-toll">含高速费 ¥{toll}（乘客出）</p>}
      <p class="pp-lab">本单到手</p>
      <p class={`pp-net ${totalNegative ? 'negative' : ''}`} style={{ '--signs': card.total.length + 2 }} ref={net}>
        {totalNegative ? '-¥' : '+¥'}
        <span>{card.total}</span>
      </p>
      <p class="pp-chips">
        {chips.map(({ label, amount }, i) => (
          <span key={label} class={amount < 0 ? 'negative' : i ? 'b' : ''}>
            <Phrase>
              {label} {sign(amount)}
              {Math.abs(amount)}
            </Phrase>
          </span>
        ))}
      </p>
      {grow && (
        <p class="pp-grow">
          <Phrase>
            成长值 +{grow}
            {card.big && '（远途算两单）'} · 服务分 {card.score}
          </Phrase>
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

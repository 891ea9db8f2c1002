// The accepted order: each stage tells the driver one thing.
import './order-cards.css'
import { Dots } from '../../kit/dots'
import { Phrase } from '../../kit/phrase'
import { ProgressBar } from '../../kit/progress-bar'
import { RingGauge, type RingTone } from '../../kit/ring-gauge'
import { Choice } from '../choice'
import { PhoneIcon } from '../icons'
import type { ChaseState, PickupCard, StillCard, TripCard } from '../models/order-cards'
import { PhonePax, Place, Tag } from './passenger'

/**
 * Both limits belong to the better side. With 30 and 60, a value of 29 is bad, 30 and 59 are warn,
 * and 60 is ok. The lower limit must come first, or the middle tone could not be reached.
 */
const toneOf = (value: number, bad: number, warn: number): RingTone =>
  value < bad ? 'bad' : value < warn ? 'warn' : 'ok'

/**
 * PhonePax is asked for the name alone, because label, number and rating follow in a line of their
 * own and would otherwise appear twice. A used message or call button changes its class but still
 * passes its action on. The ring and its tone are both taken from patienceValue, so the colour
 * can't disagree with the length.
 */
export function Pickup({ card }: { card: PickupCard }) {
  const { pax, warn, patienceValue } = card
  return (
    <div class="pc-order">
      <div class="pk">
        <PhonePax pax={pax} onlyName />
        <div class="pk-btns">
          <Choice class={card.msgUsed ? 'used' : ''} action="msg" label="给乘客发消息">
            <PhoneIcon name="message" />
          </Choice>
          <Choice class={card.callUsed ? 'used' : ''} action="call" label="联系乘客">
            <PhoneIcon name="call" />
          </Choice>
        </div>
      </div>
      <p class="pk-id">
        <Tag label={pax.label} />{' '}
        <Phrase>
          尾号{pax.tail} · ★{pax.rating}
        </Phrase>
      </p>
      <Place at="pickup">{pax.from}</Place>
      {warn && (
        <p class="ph-note warn pk-warn">
          <Phrase>{warn}</Phrase>
        </p>
      )}
      <div class="ring-stat pk-patience">
        <RingGauge value={patienceValue} tone={toneOf(patienceValue, 30, 60)} label="等待耐心" />
        <p>
          <b>等待耐心</b>
          <small>
            <Phrase>已等 {card.wait} 分钟 · 等太久会取消</Phrase>
          </small>
        </p>
      </div>
      <Choice class="pk-cancel second-action" action="cancel">
        取消订单
      </Choice>
    </div>
  )
}

/** While the passenger gets in and out, and when he has. */
export function Still({ card }: { card: StillCard }) {
  // The picture and the passenger stay the same through the stages, and kind picks the text below
  // them. The distance is needed for ready alone, where the destination is named. Boarding and
  // alighting show Dots, as something is still going on; the other two tell the driver to slide.
  const { kind, pax, km } = card
  return (
    <div class="pc-still">
      <svg class="pk-face" viewBox="0 0 46 46" aria-hidden="true">
        <circle cx="23" cy="17.5" r="8" />
        <path d="M8 40.5c1.5-8.5 7.5-12 15-12s13.5 3.5 15 12a23 23 0 0 1-30 0z" />
      </svg>
      <div class="pk">
        <PhonePax pax={pax} />
      </div>
      {kind === 'board' && (
        <>
          <p class="pc-big">
            乘客上车中
            <Dots />
          </p>
          <p class="pk-sub">
            请核对手机尾号 <b class="pk-tail">{pax.tail}</b>
          </p>
        </>
      )}
      {kind === 'ready' && (
        <>
          <p class="pc-big ok">乘客已上车</p>
          <p class="pk-sub">尾号 {pax.tail} 核对无误，滑动开始计费</p>
          <Place at="dest">
            <Phrase>
              {pax.dest} · 约 {km} 公里
            </Phrase>
          </Place>
        </>
      )}
      {kind === 'arrive' && (
        <>
          <p class="pc-big">
            已到达
            <wbr />
            目的地附近
          </p>
          <p class="pk-sub">
            提醒乘客
            <wbr />
            带好随身物品，确认后
            <wbr />
            滑动结束计费
          </p>
        </>
      )}
      {kind === 'alight' && (
        <p class="pc-big">
          乘客下车中
          <Dots />
        </p>
      )}
    </div>
  )
}

/**
 * The order is a ranking, since several flags can be set at once and the meter has room for one
 * text. A stopped meter that is also paused reads 计费已停止, and the reduced time is named only when
 * none of the three before it holds.
 */
function meterState({ meterStopped, meterWaiting, meterPaused, timeReduced }: TripCard): string {
  if (meterStopped) return '计费已停止'
  if (meterWaiting) return '等待目标'
  if (meterPaused) return '绕行不加价'
  return timeReduced ? '时长减免' : '计费中'
}

/** A question has the card to itself: all answers are seen at once, and the fare comes back afterwards. */
export const Trip = ({ card }: { card: TripCard }) => (card.chat ? <Question chat={card.chat} /> : <Ride card={card} />)

/**
 * Trip puts this in place of the question and takes it away again. It keeps no state of its own,
 * so it can be dropped and rebuilt from the card without losing anything.
 */
function Ride({ card }: { card: TripCard }) {
  // A timeLabel that isn't empty stands in for the minutes. A chip's own className wins over its
  // on flag, which is asked only when className is null or undefined. The mood ring uses stricter
  // limits than the patience ring of Pickup: 79 is already warn here, and 49 is bad.
  const { fare, km, mins, timeLabel, pax, hurry, chips, chase, moodValue } = card
  return (
    <div class="pc-order">
      <div class="pt">
        <p class="pt-meter">
          {meterState(card)}
          <b>¥{fare}</b>
        </p>
        <p class="pt-way">
          {km} 公里
          <br />
          {timeLabel || `${mins} 分钟`}
        </p>
      </div>
      <Place at="dest">
        {pax.dest} · {pax.name} <Tag label={pax.label} />
      </Place>
      {hurry && (
        <p class="ph-note warn pk-warn">
          <Phrase>{hurry}</Phrase>
        </p>
      )}
      <p class="pt-bn">
        {chips.map(({ text, on, className }) => (
          <span key={text} class={className ?? (on ? 'on' : 'off')}>
            <Phrase>{text}</Phrase>
          </span>
        ))}
      </p>
      {chase && <Chase chase={chase} />}
      <div class="pt-mood ring-stat">
        <RingGauge value={moodValue} tone={toneOf(moodValue, 50, 80)} label="乘客感受" />
        <b>乘客感受</b>
        <Choice class="pt-shop second-action" action="shop">
          逛逛
        </Choice>
      </div>
    </div>
  )
}

/** Characters that a small phone shows in large letters: three lines of a question, two of an answer. */
const LARGE = { question: 16, answer: 12 }
/**
 * The limit itself still fits: a question of 16 characters keeps the large letters, one of 17
 * becomes long.
 */
const lengthOf = (text: string, large: number): string => (text.length > large ? 'long' : '')

/**
 * An answer is sent by its position and not by its text: the third one gives chat:2. The list must
 * therefore be drawn in the model's order, without sorting or filtering it here. The text serves
 * as key, so answers to one question have to differ. The width comes as text, from which
 * parseFloat takes the leading number: 62.5% becomes 62.5 for the bar.
 */
const Question = ({ chat }: { chat: NonNullable<TripCard['chat']> }) => (
  <div class="pq">
    <p class={`pq-q ${lengthOf(chat.question, LARGE.question)}`}>
      <i>「</i>
      {chat.question}
      <i>」</i>
    </p>
    <div class="pq-a">
      {chat.answers.map((answer, i) => (
        <Choice key={answer} class={lengthOf(answer, LARGE.answer)} action={`chat:${i}`}>
          <Phrase>{answer}</Phrase>
        </Choice>
      ))}
    </div>
    <div class="pq-t">
      <ProgressBar value={Number.parseFloat(chat.width)} label="回答时间" />
    </div>
  </div>
)

/**
 * Has three results: the gauge with a warning under it if there is one, the warning alone when the
 * chase is not on, or nothing.
 */
function Chase({ chase }: { chase: ChaseState }) {
  // Made ahead of the test on kind, because both ways out use it.
  const warning = chase.warn && (
    <p class="ph-note warn pk-warn">
      <Phrase>{chase.warn}</Phrase>
    </p>
  )
  // An empty warning leaves a falsy value here, such as an empty string; null makes it plain that
  // nothing is drawn.
  if (chase.kind !== 'on') return warning || null
  return (
    <div class="pch">
      <p>
        <b>跟车进度 {chase.progress}%</b>
        <Phrase>离目标 {chase.distance} 米</Phrase>
      </p>
      <div class={`pbar chase ${chase.className}`}>
        <ProgressBar value={Number.parseFloat(chase.width)} label="与目标的距离" />
      </div>
      {warning}
    </div>
  )
}

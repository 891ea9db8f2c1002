/*
 * Draws the taxi card for when there is no order on it, all from one IdleCard model and with no
 * state kept here. Idle puts the header, the Listening strip and the go choice in a fixed part,
 * and the energy entry, weather, figures, tasks and links in a second one. Optional pieces hang on
 * their field of the model and leave no markup when it is empty. Presses are handed to Choice as
 * action strings, some of them written here and the one of go supplied by the model.
 */
import './idle-card.css'
import { Phrase } from '../../kit/phrase'
import { StaticArt } from '../../kit/static-art'
import { Choice } from '../choice'
import { PhoneEnergyEntry } from '../energy-entry'
import { PhoneIcon } from '../icons'
import type { IdleCard } from '../models/idle-card'

export function Idle({ card }: { card: IdleCard }) {
  const { go, weather, tasks, energy } = card
  // The reason in go.why is passed on only while go is disabled, otherwise null goes down. Tasks
  // are keyed by their text, so two tasks in one list must not read alike.
  return (
    <div class={`pc-idle ph-parted ${energy ? 'has-energy' : ''}`}>
      <div class="pc-idle-fixed">
        <header class="pc-head">
          <b>顺路出行</b>
          <span class="pc-lv">
            <StaticArt markup={card.medal} />
            {card.lv}
          </span>
          <span class="pc-score">
            服务分 <b>{card.score}</b>
          </span>
        </header>
        <Listening card={card} />
        {go && (
          <div class="pc-go">
            <Choice
              class={`pc-halt second-action ${go.on ? 'on' : ''}`}
              action={go.action}
              why={go.disabled ? go.why : null}
            >
              {go.label}
            </Choice>
          </div>
        )}
      </div>
      <div class="pc-idle-scroll ph-part">
        {/* With its notices it is too tall to stay: a small phone would have no room left for the rest. */}
        {energy && <PhoneEnergyEntry entry={energy} />}
        {weather && <p class={`pc-wx ${weather.className}`}>{weather.text}</p>}
        <dl class="pc-stats">
          <Figure value={`¥${card.gross}`} name="今日流水" />
          <Figure value={card.trips} name="完单" />
          <Figure value={card.online} name="在线" />
        </dl>
        {tasks.length > 0 && (
          <div class="pc-tasks">
            <p class="pc-th">冲单奖励</p>
            {tasks.map(({ text, done, progress, reward }) => (
              <p key={text} class={`pc-task ${done ? 'done' : ''}`}>
                <Phrase>{text}</Phrase>
                <b>{progress}</b>
                <small>+¥{reward}</small>
              </p>
            ))}
          </div>
        )}
        {card.challenge && (
          <p class="pc-chal">
            <Phrase>{card.challenge}</Phrase>
          </p>
        )}
        <div class="pc-apps">
          <Choice class="app-ic second-action" action="shop">
            <PhoneIcon name="bag" />
            逛逛
          </Choice>
          {card.book && (
            <Choice class="app-ic book second-action" action="nav:book" label="路书：送到过的地点">
              <PhoneIcon name="book" />
              路书
            </Choice>
          )}
        </div>
      </div>
    </div>
  )
}

/**
 * Zero trips still show, since Preact prints the number 0 and this component does not test the
 * value.
 */
const Figure = ({ value, name }: { value: string | number; name: string }) => (
  <div>
    <dd>{value}</dd>
    <dt>{name}</dt>
  </div>
)

/**
 * Hidden from screen readers, as it is pure decoration: the words 听单中 beside it say the same.
 */
const Radar = () => (
  <span class="pc-radar" aria-hidden="true">
    <i />
  </span>
)

/** Whether orders come, and which; a press changes what kind. */
function Listening({ card }: { card: IdleCard }) {
  const { status, product, note, highway, bigLeft } = card
  // Both states leave before the shared head is built, so neither shows the radar or the note. The
  // panel is a plain div here, which takes no press.
  if (status === 'ending' || status === 'halt') {
    // Just two statuses get this far, so one test tells them apart: halt takes the first pair,
    // ending the second.
    const [title, text] = status === 'halt' ? ['已停止', '这班还在走，不来新单'] : ['已收车', '今天辛苦了']
    return (
      <div class="pc-listen off">
        <b>{title}</b>
        <Phrase>{text}</Phrase>
      </div>
    )
  }
  // Built once for the two listening panels below, the fixed one and the one that can be pressed.
  const head = (
    <>
      <Radar />
      <b>听单中</b>
      {note && (
        <span class="pc-note">
          <Phrase>{note}</Phrase>
        </span>
      )}
    </>
  )
  // A daily order kind is fixed: this panel has no Choice around it, so the listen action can't
  // start from here.
  if (status === 'daily') {
    return (
      <div class="pc-listen">
        {head}
        <Phrase>实时 · 今日挑战 · {product}</Phrase>
      </div>
    )
  }
  // A highway text takes the place of the product, so the two are not seen together. The count of
  // big orders is compared with null and not just tested: 0 left must still read 大单剩 0 次, while
  // null drops the span.
  return (
    <Choice class="pc-listen" action="listen" label="换听单设置">
      {head}
      <span class="pc-set">
        <span class="pc-mode">{card.mode} ⇄</span>
        <span>{highway ? `高速单 ${highway}` : `实时 · ${product}`}</span>
        {bigLeft !== null && <span>大单剩 {bigLeft} 次</span>}
      </span>
    </Choice>
  )
}

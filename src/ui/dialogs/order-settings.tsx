/*
 * Draws the order settings from a snapshot and reports each press as an action string; it keeps no
 * state, so a change is seen only when a new snapshot is drawn. Controls carry their action in
 * data-act, and the handlers on the outer element find it from whatever was touched. Pointers act
 * on the press and keyboards through the click that follows, and the handlers keep one touch from
 * counting twice.
 */
import './order-settings.css'
import type { Career } from '../../career/record'
import type { Act } from '../kit/actions'
import { isMeant } from '../kit/gestures/second-press'
import { createModalMount } from '../kit/mount'

export interface OrderSettingsSnapshot {
  ending: boolean
  halt: boolean
  hasOrder: boolean
  daily: boolean
  status: string
  statusNote: string
  listen: Career['listen']
  /**
   * A locked mode only looks different: its press is reported like the others.
   */
  modes: readonly { id: Career['listen']; label: string; locked: boolean }[]
  /** guaranteed big orders of a shift, and those left */
  bigMax: number
  bigLeft: number
  /** this mode takes no motorway orders */
  noHighway: boolean
  highwayDone: number
  highwayMax: number
  tasks: readonly { text: string; progress: number; goal: number; reward: number; done: boolean }[]
  /** a friend's net to beat, and the driver's own so far */
  challenge: { goal: number; current: string } | null
  actions: readonly string[]
}

interface Props {
  snapshot: OrderSettingsSnapshot
  onAction: Act
}

const FINISH_FIRST = '手上还有订单，送完这一单才能停止接单'

/**
 * With an order in hand the button has no data-act, so it can't report anything. It is marked
 * aria-disabled, not disabled, so that a press still arrives and the reason in data-why can be
 * told.
 */
function StopButton({ halt, hasOrder }: OrderSettingsSnapshot) {
  if (hasOrder) {
    return (
      <button type="button" class="btn" aria-disabled="true" data-why={FINISH_FIRST}>
        手上有单，送完再停
      </button>
    )
  }
  return (
    <button type="button" class={`btn ${halt ? 'primary' : ''}`} data-act={halt ? 'resume' : 'halt'}>
      {halt ? '开始接单' : '停止接单'}
    </button>
  )
}

/**
 * The daily challenge is asked first, so its text also stands after the shift has ended.
 */
function Modes({ daily, ending, modes, listen }: OrderSettingsSnapshot) {
  if (daily) return <p class="quiet">今日挑战不看听单设置，大家一样。</p>
  if (ending) return <p class="quiet">这一班已经收车。</p>
  return (
    <div class="os-modes">
      {modes.map(({ id, label, locked }) => (
        <button
          type="button"
          key={id}
          class={`${id === listen ? 'on' : ''} ${locked ? 'locked' : ''}`}
          aria-pressed={id === listen}
          data-act={`mode:${id}`}
        >
          {label}
        </button>
      ))}
    </div>
  )
}

/**
 * A bigMax of 0 means that big orders are not unlocked, and the counts give way to a hint.
 */
const Quotas = ({ bigMax, bigLeft, noHighway, highwayDone, highwayMax }: OrderSettingsSnapshot) => (
  <>
    <p class="quiet">
      {bigMax ? (
        <>
          大单优先 · 剩余 <b>{bigLeft}</b> · 上限 <b>{bigMax}</b>
        </>
      ) : (
        '大单优先 · 银牌车主解锁'
      )}
    </p>
    <p class="quiet">{noHighway ? '高速单 · 这档不接' : `高速单 · 已跑 ${highwayDone} / 上限 ${highwayMax}`}</p>
  </>
)

const Tasks = ({ tasks }: Pick<OrderSettingsSnapshot, 'tasks'>) => (
  <>
    <h3>冲单奖励</h3>
    <ul>
      {tasks.map(({ text, progress, goal, reward, done }) => (
        <li key={text} class={done ? 'done' : ''}>
          {text}
          <span>{done ? '已完成' : `${progress}/${goal}`}</span>
          <span class="reward">{`+¥${reward}`}</span>
        </li>
      ))}
    </ul>
  </>
)

/** It acts on the press: the finger of a driver does not stay to make a click. */
function OrderSettings({ snapshot, onAction }: Props) {
  const { ending, status, statusNote, tasks, challenge } = snapshot
  const act = (event: Event) => {
    // The finger may land on a child of the button or on bare ground, so the nearest element with
    // an action is looked up, and without one nothing happens.
    const button = (event.target as Element).closest<HTMLButtonElement>('[data-act]')
    if (button && !button.disabled) onAction(button.dataset.act!, event)
  }
  return (
    <div
      class="order-settings"
      role="dialog"
      aria-modal="true"
      aria-label="接单设置"
      onPointerDown={event => {
        // Prevented for every press, also on bare ground, so the browser doesn't start its own
        // handling such as moving the focus.
        event.preventDefault()
        // Whoever owns the page tells why a greyed button does nothing.
        if ((event.target as Element).closest('[aria-disabled="true"][data-why]')) return
        // Must stay below the return above: a greyed button's press has to travel on to the page,
        // while the others end here.
        event.stopPropagation()
        if (isMeant(event.target as Element)) act(event)
      }}
      onTouchStart={event => {
        // The press may lead home: a click that follows it would press what lies there.
        if ((event.target as Element).closest('[data-act]')) event.preventDefault()
      }}
      onClick={event => {
        // A click from the keyboard has a detail of 0, one from a pointer 1 or more. Pointer
        // clicks are left out, since their press has already acted.
        if (event.isTrusted && event.detail === 0) act(event)
      }}
      onKeyDown={event => {
        // A held key would otherwise click again and again; the first stroke goes through.
        if (event.repeat && ['Enter', 'Space'].includes(event.code)) event.preventDefault()
      }}
    >
      <header>
        <b>接单设置</b>
        <button type="button" aria-label="关闭" data-act="x">
          ✕
        </button>
      </header>
      <section>
        <div class="os-status">
          <p>
            <strong>{status}</strong>
            <small>{statusNote}</small>
          </p>
          {!ending && <StopButton {...snapshot} />}
        </div>
        <h3>接单模式</h3>
        <Modes {...snapshot} />
        <Quotas {...snapshot} />
      </section>
      <section>
        {tasks.length > 0 && <Tasks tasks={tasks} />}
        {challenge && <p class="os-challenge">{`挑战目标 ¥${challenge.goal} · 当前 ${challenge.current}`}</p>}
      </section>
      <footer>
        <button type="button" class="btn" data-act="garage">
          回车库
        </button>
        <button type="button" class="btn" data-act="end">
          提前收车结算
        </button>
      </footer>
    </div>
  )
}

export const mountOrderSettings = (host: HTMLElement, onAction: (action: string) => void) =>
  createModalMount(host, OrderSettings, onAction)

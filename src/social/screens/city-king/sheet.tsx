// 城市之王: the sheet of the leaderboards. The player's own line never scrolls away.
import './sheet.css'
import './daily-card.css'
import './own-line.css'
import type { ComponentChildren } from 'preact'
import { useRef } from 'preact/hooks'
import { CityKingIcon } from '../../../ui/home/city-king'
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import { useDragScroll } from '../../../ui/kit/gestures/drag-scroll'
import { AppSheetFrame } from '../../../ui/kit/modals/app-sheet'
import { createModalMount } from '../../../ui/kit/mount'
import { CityKingMedal } from '../../../ui/kit/receipt/rank-medal'
import { CityKingBoard, Winner } from './board'
import type { CityKingSnapshot, DailyCard, OwnLine } from './snapshot'

interface Props {
  snapshot: CityKingSnapshot
  onAction: Act
}

/**
 * The action also serves as the key in the list, so no two choices of a group may share one.
 */
type Choice = { action: string; label: string; on: boolean }

const Choices = ({ name, choices, onAction }: { name: string; choices: Choice[]; onAction: Act }) => (
  // biome-ignore lint/a11y/useSemanticElements: a fieldset can't be laid out as a row on old phones
  <div class="ck-choices" role="group" aria-label={name}>
    {choices.map(({ action, label, on }) => (
      <Button key={action} action={action} aria-pressed={on} onAction={onAction}>
        {label}
      </Button>
    ))}
  </div>
)

/**
 * In the daily view the tabs give way to a way back and the title of the day's challenge.
 * Otherwise the id of a tab is put into its action: taxi becomes ck-tab:taxi, the form in which
 * the snapshot lists it.
 */
const CityKingNav = ({ snapshot: { view, tabs, dailyTitle }, onAction }: Props) => (
  <div class="ck-nav">
    {view === 'daily' ? (
      <>
        <Button class="small" action="ck-back" onAction={onAction}>
          <span aria-hidden="true">‹</span>返回
        </Button>
        <b>今日挑战</b>
        <small>{dailyTitle}</small>
      </>
    ) : (
      <Choices name="职业" choices={tabs.map(tab => ({ ...tab, action: `ck-tab:${tab.id}` }))} onAction={onAction} />
    )}
  </div>
)

/**
 * The keys must be values of SheetState's period: they travel in the action behind the colon, and
 * the controller casts them back without a check.
 */
const PERIODS = Object.entries({ week: '本周', hall: '名人堂' })

/**
 * The no-break spaces tie a single digit to its neighbours, so that a line can't break around the
 * 0 in "北京时间 0 点". Only the first such digit is replaced, and a number of two digits doesn't
 * match. The daily view has no choice of period, since its board is that of the day.
 */
const CityKingHead = ({ snapshot: { heading, caption, view, period }, onAction }: Props) => (
  <div class="ck-head">
    <p>
      <b>{heading}</b>
      <small>{caption.replace(/ (\d) /, '\u00a0$1\u00a0')}</small>
    </p>
    {view === 'main' && (
      <Choices
        name="周期"
        choices={PERIODS.map(([id, label]) => ({ action: `ck-period:${id}`, label, on: id === period }))}
        onAction={onAction}
      />
    )}
  </div>
)

/**
 * Used only when the top list is empty. A status that isn't a key here falls back to the words for
 * loading.
 */
const NO_DAILY: Partial<Record<DailyCard['status'], string>> = {
  error: '今日挑战榜暂时打不开',
  ready: '今天还没有人上榜，来当第一名',
}

/**
 * Rows win over the status, so a list that is there stays visible even after an error. The place
 * given to Winner is the index plus one and not the row's own rank, so top has to come in order of
 * rank.
 */
const CityKingDaily = ({
  card: { title, status, top, me, meDim, hint },
  onAction,
}: {
  card: DailyCard
  onAction: Act
}) => (
  <section class="ck-daily" aria-label="今日挑战">
    <header>
      <b>今日挑战</b>
      <small>{title}</small>
      <Button class="quiet small" action="ck-daily" onAction={onAction}>
        完整榜单 ›
      </Button>
    </header>
    {top.length ? (
      <ol>
        {top.map(({ name, avatar, score }, i) => (
          <li key={i}>
            <Winner avatar={avatar} place={i + 1} />
            <bdi>{name}</bdi>
            <b>{score}</b>
          </li>
        ))}
      </ol>
    ) : (
      <small class="ck-none">{NO_DAILY[status] ?? '今日挑战榜加载中'}</small>
    )}
    {me && (
      <p>
        <span>
          我 <b class={meDim ? 'dim' : ''}>{me}</b>
        </span>
        {hint && <em>{hint}</em>}
      </p>
    )}
  </section>
)

/**
 * An empty score drops its whole block and an empty hint its footer: while the place is still
 * being read, only the label and the words in rank remain. The live region lets a screen reader
 * announce the place when it arrives.
 */
const CityKingMine = ({ me: { label, rank, scoreLabel, score, hint, gold } }: { me: OwnLine }) => (
  <div class={`ck-mine ${gold ? '' : 'dim'}`} aria-live="polite">
    <CityKingMedal rank="我" />
    <p>
      <small>{label}</small>
      <strong>{rank}</strong>
    </p>
    {score && (
      <p class="ck-score">
        <small>{scoreLabel}</small>
        <b>{score}</b>
      </p>
    )}
    {hint && <footer>{hint}</footer>}
  </div>
)

/**
 * The ref belongs to this one div, so each area is dragged by itself. When the parent gives
 * another key, a new div is made and the old scroll position is gone.
 */
function Scrolling({ class: look, children }: { class: string; children: ComponentChildren }) {
  const area = useRef<HTMLDivElement>(null)
  useDragScroll(area)
  return (
    <div ref={area} class={`ck-scroll ${look}`}>
      {children}
    </div>
  )
}

/**
 * In landscape the daily card and the own line stand in a side column; upright, the card, the head
 * and the board scroll together above the own line. The frame is keyed by land, so a turn of the
 * phone builds it anew. The upright list has no period in its key: the buttons for it lie inside
 * the scrolled part, which therefore stays where it is when one is pressed.
 */
export function CityKingSheet(props: Props) {
  const { snapshot, onAction } = props
  const { land, view, career, period } = snapshot
  // Null outside the taxi's main view; the side column in landscape then keeps an empty area above
  // the own line.
  const daily = snapshot.daily && <CityKingDaily card={snapshot.daily} onAction={onAction} />
  const mine = <CityKingMine me={snapshot.me} />
  return (
    <AppSheetFrame
      key={land}
      bus
      dialog
      app="cityking"
      panelClass={`ck-sheet ${land ? 'ck-land' : ''}`}
      title="城市之王"
      sub="排行榜"
      icon={<CityKingIcon />}
      dialogLabel="城市之王排行榜"
      initialFocus='.hs-head > [data-act="app-close"]'
      header={land && <CityKingNav {...props} />}
      onClose={() => onAction('app-close')}
    >
      {/* Another board begins at its top. */}
      {land ? (
        <>
          <div class="ck-side">
            <Scrolling class="ck-aside">{daily}</Scrolling>
            {mine}
          </div>
          <div class="ck-main">
            <CityKingHead {...props} />
            <Scrolling key={view + career + period} class="ck-list">
              <CityKingBoard {...props} />
            </Scrolling>
          </div>
        </>
      ) : (
        <>
          <CityKingNav {...props} />
          <Scrolling key={view + career} class="ck-list">
            {daily}
            <CityKingHead {...props} />
            <CityKingBoard {...props} />
          </Scrolling>
          {mine}
        </>
      )}
    </AppSheetFrame>
  )
}

export const mountCityKing = (host: HTMLElement, onAction: (action: string) => void) =>
  createModalMount(host, CityKingSheet, onAction)

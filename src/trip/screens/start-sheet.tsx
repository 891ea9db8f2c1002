// Where a day on the road is bought.
import './start-sheet.css'
import type { ComponentChildren } from 'preact'
import { formatYuan } from '../../core/figures'
import { Button } from '../../ui/kit/button'
import { CurrentVehicleBar } from '../../ui/kit/garage/vehicle-bar'
import { createSheetMount } from '../../ui/kit/sheet'
import { catalog } from '../catalog'
import { SHEET_RULES, TripFrame, type TripSheetProps } from './frame'
import type { Choice, StartModel } from './models'

type Props = TripSheetProps<StartModel>

const NOTICE = { title: '在路上', message: '正在确认保存…', retry: '重试同一笔' }
/**
 * Steps from card to card: right and down go on by one, left and up go back by one. A key that is
 * not listed would give `undefined`, and `NaN` in the sum below, so it has to be tested first.
 */
const ARROWS: Readonly<Record<string, number>> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 }

/**
 * Cards that behave as radio buttons. No selection is kept here: a press or an arrow only sends
 * the card's action, and the mark moves when a new model comes in. Only the selected card can be
 * reached by Tab, so a group with none selected is skipped by the keyboard. A price of 0 reads 免费,
 * while a missing price shows nothing.
 */
function Choices({
  group,
  label,
  model,
  onAction,
}: Props & { group: 'origins' | 'weather' | 'traffic' | 'time'; label: string }) {
  const choices: readonly Choice[] = model[group]
  function follow(event: KeyboardEvent, from: number): void {
    // Tab, Enter and the rest keep their usual effect.
    if (!Object.hasOwn(ARROWS, event.key)) return
    // Otherwise the arrow would also scroll, and handlers further up would get the same key.
    event.preventDefault()
    event.stopPropagation()
    // Adding the length keeps the remainder from going negative. With four cards, left from 0
    // gives (0 - 1 + 4) % 4 = 3, and right from 3 gives (3 + 1 + 4) % 4 = 0.
    const to = (from + ARROWS[event.key] + choices.length) % choices.length
    // The cards are the only children of the group and stand in the order of `choices`, so one
    // index serves both. Another element among them would send the focus to the wrong card.
    const next = (event.currentTarget as Element).parentElement!.children[to] as HTMLElement
    next.focus()
    onAction(choices[to].action)
  }
  return (
    <div class={`trip-choices ${group}`} role="radiogroup" aria-label={label}>
      {choices.map(({ action, name, note, priceMinor, selected }, i) => (
        // biome-ignore lint/a11y/useSemanticElements: a whole card is pressed, and answers with its action
        <button
          key={action}
          type="button"
          role="radio"
          aria-checked={selected}
          tabIndex={selected ? 0 : -1}
          data-act={action}
          disabled={model.locked}
          onClick={() => onAction(action)}
          onKeyDown={event => follow(event, i)}
        >
          <b>{name}</b>
          {priceMinor !== undefined && (
            <em class={priceMinor ? 'costs' : ''}>{priceMinor ? formatYuan(priceMinor) : '免费'}</em>
          )}
          {note && <small>{note}</small>}
        </button>
      ))}
    </div>
  )
}

const Section = ({
  head,
  word,
  note,
  children,
}: {
  head: string
  word?: string
  note?: string
  children: ComponentChildren
}) => (
  <section>
    <h3>
      {head} {word && <small>{word}</small>}
    </h3>
    {note && <p class="trip-note">{note}</p>}
    {children}
  </section>
)

/**
 * The button goes by `actions` alone. `blocked` only prints the reason, so the model has to keep
 * the two in step.
 */
function Departure({ model: { quote, blocked, actions }, onAction }: Props) {
  // Nothing is added up here: the equation on the sheet is right only if the quote's total is the
  // sum of its two parts. The button names `payMinor`, which may differ from that total.
  const { weatherMinor, trafficMinor, totalMinor, payMinor, free } = quote
  return (
    <section class="trip-sum" aria-label="合计与出发">
      <div>
        <p class="trip-note">
          <span>
            呼风唤雨 {formatYuan(weatherMinor)} + 清空城市 {formatYuan(trafficMinor)} = <b>{formatYuan(totalMinor)}</b>
          </span>
          <span>路上的油费、过路费另算</span>
        </p>
        {free && <p class="trip-free">{catalog.notes.free}</p>}
        {blocked && (
          <p class="trip-warning" role="status">
            {blocked}
          </p>
        )}
      </div>
      <Button class="primary" action="start" disabled={!actions.includes('start')} onAction={onAction}>
        出发 · {free ? '免单' : formatYuan(payMinor)}
      </Button>
    </section>
  )
}

/**
 * Needs at least one origin: a single one is printed as plain text, and an empty list would throw
 * at `origins[0]`.
 */
function TripStart(props: Props) {
  const { model, onAction } = props
  const { totals, origins, car, locked } = model
  const sub = totals ? `走过 ${totals.trips} 趟 · ${totals.km} km · 去过 ${totals.cities} 座城` : '自由驾驶 · 七座城'
  return (
    <TripFrame {...props} title="在路上" sub={sub} notice={NOTICE} foot={<Departure {...props} />}>
      <div class="trip-start">
        <section class="trip-origin">
          <h3>出发</h3>
          {origins.length > 1 ? <Choices {...props} group="origins" label="起点" /> : <b>从{origins[0].name}出发</b>}
          <p class="trip-note">一张票管 24 小时（游戏时间）</p>
        </section>
        <Section head="呼风唤雨" word="天气" note={catalog.notes.weather}>
          <Choices {...props} group="weather" label="天气" />
        </Section>
        <Section head="清空城市" word="车流" note={catalog.notes.traffic}>
          <Choices {...props} group="traffic" label="车流" />
        </Section>
        <Section head="出发时间" word="免费">
          <Choices {...props} group="time" label="出发时间" />
        </Section>
        <section aria-label="座驾">
          <CurrentVehicleBar name={car.name} spec={car.spec} disabled={locked} onAction={onAction} />
          {car.convertible && <p class="trip-note">敞篷 GT：停车时可以打开车顶。</p>}
        </section>
        {model.lastReceipt && (
          <Button action="receipt" disabled={locked} onAction={onAction}>
            查看上一趟小票
          </Button>
        )}
      </div>
    </TripFrame>
  )
}

/**
 * `'model'` is the prop that the mounting call leaves out. `preserveState` stands after the
 * spread, so it wins over a rule of the same name.
 */
export const mountTripStart = createSheetMount<Props, 'model'>(TripStart, { ...SHEET_RULES, preserveState: true })

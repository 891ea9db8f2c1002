/*
 * Shows a stop while passengers change: its name and door state, the moving scene, two progress
 * bars, and a footer with a word on the docking and the latest income. The card feeds nearly all
 * of it; its flow also stands in when the live one is null.
 */
import './bus-stop-panel.css'
import { formatYuan } from '../../../core/figures'
import { ProgressBar } from '../../kit/progress-bar'
import type { Live } from '../live'
import type { BoardingIncome, BusStopCard } from '../models/bus-card'
import type { PassengerFlow } from '../models/bus-platform'
import { BusPassengerFlow } from './bus-platform'

export interface BusStopPanelProps {
  card: BusStopCard
  dark: boolean
  income?: BoardingIncome | null
  passengerFlow?: Live<PassengerFlow | null>
}

/** Lies over the street while the doors of a bus are open. */
export function BusStopPanel({ card, dark, income, passengerFlow }: BusStopPanelProps) {
  // A review replaces both stock texts, while dockingWarning adds the warn class and leaves the
  // words alone.
  const { dockingWarning, review, excellent } = card
  return (
    <section id="bus-stop-panel" class={dark ? 'dark' : ''} aria-label="停站上下客面板">
      <header>
        <b>{card.stopName}</b>
        <span>{card.doorLabel}</span>
      </header>
      <BusPassengerFlow flow={card.flow} live={passengerFlow} />
      <div class="bd-progress">
        <Progress name="下车" done={card.alightDone} total={card.alightTotal} share={card.alightProgress} />
        <Progress name="上车" done={card.boardDone} total={card.boardTotal} share={card.boardProgress} />
      </div>
      <footer>
        <span class={dockingWarning || review ? 'warn' : ''}>
          {review || (excellent ? '本站优秀停靠' : '本站停靠正常')}
        </span>
        {income && <Income key={income.id} income={income} />}
      </footer>
    </section>
  )
}

/**
 * The share comes as text: parseFloat turns '28%' into 28 for the bar.
 */
const Progress = ({ name, done, total, share }: { name: string; done: number; total: number; share: string }) => (
  <div>
    <p>
      {name}{' '}
      <b>
        {done}/{total}
      </b>
    </p>
    <ProgressBar value={Number.parseFloat(share)} label={`${name}进度`} />
  </div>
)

/**
 * The panel keys this by id, so a second equal fare still gets a fresh element. Tickets other than
 * single count as one use of a monthly card.
 */
const Income = ({ income: { id, ticket, fareMinor } }: { income: BoardingIncome }) => (
  <b class="bd-income" data-income-id={id}>
    {ticket === 'single' ? `+${formatYuan(fareMinor)} 待结算` : '月卡 +1'}
  </b>
)

// The ticket runs out while the car drives: two reminders, a last call to park, and the end.
import { formatClock } from '../../core/figures'
import type { Sim } from '../../sim/sim'
import { type Ticket, ticket } from '../ticket'
import { type EndPlace, endPlaceAt, kmhOf, STILL } from './end-places'

/** game minutes left at the second reminder */
const LAST_MINUTES = 30
const RUN_OUT = 3

/** How many notices are due by now. */
function stageOf({ phase, left }: Ticket): number {
  if (phase === 'ok') return 0
  return phase !== 'soon' ? RUN_OUT : left <= LAST_MINUTES ? 2 : 1
}

export class TicketWatch {
  /** the trip is to be settled, at this place if the car stands at one */
  due: { place: EndPlace | null } | null = null
  private told: number
  private stood = 0

  /** What was due before the drive began has been told then. */
  constructor(shift: Sim['shift']) {
    this.told = stageOf(ticket(shift))
  }

  tick(sim: Sim, dt: number): void {
    if (this.due) return
    const now = ticket(sim.shift)
    const stage = stageOf(now)
    if (stage > this.told) tell(sim, stage, now)
    this.told = stage
    if (stage < RUN_OUT) return
    this.stood = kmhOf(sim) < STILL.kmh ? this.stood + dt : 0
    if (now.phase === 'done' || this.stood >= STILL.hold) this.due = { place: endPlaceAt(sim) }
  }
}

function tell(sim: Sim, stage: number, { until }: Ticket): void {
  if (stage === RUN_OUT) {
    sim.emit('toast', '票到期了，找个地方停车', 'bad')
    sim.emit('sfx', 'tick')
  } else
    sim.emit('toast', stage === 1 ? `这张票还能开 2 小时（${formatClock(until)} 到期）` : '这张票还剩 30 分钟', 'info')
}

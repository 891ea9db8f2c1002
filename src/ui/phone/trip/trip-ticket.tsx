/*
 * Draws a road trip's ticket as a dialog with a single button that acknowledges it. The phase
 * decides between two faces: the time left while the ticket is valid, or the call to park once it
 * has run out. The price, weather and times arrive ready for print, so no time is counted here.
 */
import './trip-ticket.css'
import type { ComponentChildren } from 'preact'
import { Phrase } from '../../kit/phrase'
import { ProgressBar } from '../../kit/progress-bar'
import { Choice } from '../choice'
import type { TripTicketModel } from '../models/road-trip'

/**
 * Without a look the div gets no class. The div keeps each name and its value together as one
 * group inside the dl.
 */
const Value = ({ name, look, children }: { name: string; look?: string; children: ComponentChildren }) => (
  <div class={look}>
    <dt>{name}</dt>
    <dd>{children}</dd>
  </div>
)

/** The paper ticket of a road trip; it lies on the phone until it was read. */
export function TripTicket({ ticket }: { ticket: TripTicketModel }) {
  const { phase, origin, renewed, free, hours, minutes, grace, used } = ticket
  // Both late phases share one face, which shows the grace minutes and drops the remaining time,
  // the end time and the rule at the foot. The class below still carries the exact phase, so
  // styles can tell over from done. The bar of used time belongs to both faces.
  const isOver = phase === 'over' || phase === 'done'
  return (
    <div class={`tk tk-is-${phase}`} role="dialog" aria-label="通行票">
      <div class="tk-paper">
        <header>
          <svg class="tk-sign" viewBox="0 0 32 32" aria-hidden="true">
            <circle class="sun" cx="16" cy="12" r="6.5" />
            <path class="road" d="M13.5 17h5L25 29H7z" />
            <path class="line" d="M16 19v2M16 23.5v3" />
          </svg>
          <p>
            <b class="tk-name">在路上</b>
            <span>通行票</span>
          </p>
          <small class="tk-no">No.{ticket.no}</small>
        </header>
        <p class="tk-way">
          <b>{origin}</b>
          {renewed ? '续票 · 接着开' : '出发 · 随便开'}
        </p>
        <dl>
          <Value name="天气">{ticket.weather}</Value>
          <Value name="车流">{ticket.traffic}</Value>
          <Value name="出发">{ticket.start}</Value>
          <Value name="票价" look={free ? 'free' : ''}>
            {ticket.price}
          </Value>
        </dl>
        <div class="tk-time">
          {isOver ? (
            <>
              <span>票到点了</span>
              <b class="tk-park">找地方停车</b>
              <small>
                <Phrase>停稳就结算 · {grace} 分钟后原地结算</Phrase>
              </small>
            </>
          ) : (
            <>
              <span>还能开</span>
              <b>
                {hours}
                <i>小时</i>
                {minutes}
                <i>分</i>
              </b>
              <small>有效至 {ticket.until}</small>
            </>
          )}
          <ProgressBar value={used} label="已用时间" />
        </div>
        {!isOver && <p class="tk-rule">到点后停稳就结算</p>}
        <Choice class="tk-ok" action="trip:ticket-ok">
          好的
        </Choice>
      </div>
    </div>
  )
}

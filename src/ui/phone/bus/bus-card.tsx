/*
 * Shows the bus driver's stop on the phone: which stop it is, what passengers are doing, the score
 * and the load. An interrupted run replaces all of this with its reason and a single button.
 * Everything comes from one card model, and the helpers below turn its flags into wording, so no
 * state is kept here.
 */
import './bus-card.css'
import './mini.css'
import type { ComponentChildren } from 'preact'
import { ProgressBar } from '../../kit/progress-bar'
import { Choice } from '../choice'
import { EnergyLine, LowTank } from '../energy-row'
import type { BusStopCard } from '../models/bus-card'

/** The stop that comes or is served, and how full the bus is. */
export function BusPhoneCard({ card, children }: { card: BusStopCard; children?: ComponentChildren }) {
  const { interrupted, recoverLabel, canRecover, complete, open, approaching, energyRow, stations } = card
  if (interrupted) {
    // Doors come first: when they are ready to close, the button closes them and carries no
    // objection. Otherwise it offers recovery, with the reason why it must wait while canRecover
    // is false.
    const closes = card.doorPhase === 'readyToClose'
    const why = canRecover ? null : `上下客结束、关好车门后才能${recoverLabel}`
    return (
      <>
        <div class="bus-phone-card ph-block">
          <p class="ph-note warn" role="status">
            {card.recoverReason}
          </p>
        </div>
        <div class="ph-pinned">
          <Choice class="phone-primary-action" action={closes ? 'bus:door' : 'bus:recover'} why={closes ? null : why}>
            {closes ? '关门' : recoverLabel}
          </Choice>
        </div>
      </>
    )
  }
  const isComing = approaching && !open && !complete
  // The hint appears only on the way in, before the doors open. A stop that may be passed explains
  // that instead of how to arrive.
  const reason = isComing ? (card.canPass ? card.passReason : card.arrivalHint) : ''
  return (
    <>
      <div class="bus-phone-card ph-block">
        <Head card={card} />
        <ol class="bp-stops" aria-label="线路站点">
          <li>
            <p>
              <b>{card.stopName}</b>
              {!complete && !open && <span>{distance(card)}</span>}
            </p>
            <small>{status(card)}</small>
          </li>
          {!approaching && !open && !complete && stations.map(({ name, index }) => <li key={index}>{name}</li>)}
        </ol>
        {reason && <p class={`ph-note ${card.dockingWarning ? 'warn' : ''}`}>{reason}</p>}
        {!complete && (
          <div class="bp-load">
            <span>车内</span>
            <ProgressBar value={card.onboardCount} max={card.capacity} label="车内人数" />
            <span>
              {card.onboardCount}/{card.capacity}
            </span>
          </div>
        )}
        {energyRow && <EnergyLine row={energyRow} />}
        {children}
      </div>
      {energyRow?.low && <LowTank row={energyRow} />}
    </>
  )
}

function Head({ card }: { card: BusStopCard }) {
  // The score is good only if it reaches the line and a good run is still possible. With a line of
  // 90, a score of 95 turns to a warning once a stop has been missed.
  const { complete, open, atStop, serviceScore, goodRunScore, goodRunPossible } = card
  const goal = goodRunPossible ? `好评线 ${goodRunScore}` : '已漏站，本班不算好评班'
  return (
    <header class="bp-head">
      <span>{complete ? '终点站' : open || atStop ? '本站' : '下一站'}</span>
      <span>
        {card.stopNo}/{card.totalStops}站 <i />
        服务分
        <b
          class={goodRunPossible && serviceScore >= goodRunScore ? 'good' : 'warning'}
          role="img"
          aria-label={`本班服务分 ${serviceScore}，${goal}`}
        >
          {serviceScore}
        </b>
      </span>
    </header>
  )
}

/**
 * At the stop the number gives way to a word, whatever distance is left.
 */
const distance = ({ atStop, distance: { value, unit } }: BusStopCard): string => (atStop ? '到站' : `${value} ${unit}`)

/**
 * The order matters: a finished run is told first, whatever the doors do, and counts of people
 * waiting are shown only while the doors are not open.
 */
function status(card: BusStopCard): ComponentChildren {
  const { complete, open, doorPhase, alightDone, boardDone, alightTotal, boardTotal } = card
  if (complete) return '本班完成'
  if (!open) {
    return (
      <>
        下车 {card.alightCount} <i />
        候车 {card.waiting}
      </>
    )
  }
  if (doorPhase === 'readyToClose') return '上下客完成，请关门'
  // Both directions are added up: 3 of 5 off and 2 of 4 on read 5/9.
  return `上下客中 ${alightDone + boardDone}/${alightTotal + boardTotal}`
}

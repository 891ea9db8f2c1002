/*
 * Draws a freight job on the phone from one card, which is the only input: nothing here keeps
 * state between draws. The card's flags pick the body, which is the loading scene with its gauge,
 * the way to a bay, or the haul under way. Energy, fatigue and breaks compete for room during a
 * haul, and restOf settles which of them gets the line with the button. Buttons are described as
 * action names in an EnergyRow and handed to EnergyLine.
 */
import './freight-card.css'
import './mini.css'
import { Phrase } from '../../kit/phrase'
import { ProgressBar } from '../../kit/progress-bar'
import { RingGauge, type RingTone } from '../../kit/ring-gauge'
import { EnergyLine, LowTank } from '../energy-row'
import type { EnergyRow } from '../models/bus-card'
import type { FreightCard } from '../models/freight-card'
import { FATIGUE_TONES } from '../store-card'
import { FreightLoadScene } from './loading-scene'

type CardProps = { card: FreightCard }

/** A haul from the way to the warehouse to the delivery. */
export function FreightPhoneCard({ card }: CardProps) {
  // The order of the checks below matters: operating wins over pickup and arriving, and these win
  // over loaded. With none of the four set, the head and the cargo line stand alone.
  const { loaded, arriving, king, operating, pickup } = card
  return (
    <>
      <div class={`freight-phone-card ph-block ${card.swayWarning ? 'cargo-warning' : ''}`}>
        {!loaded && (
          <header class="fp-head">
            <b>reze</b>
            <span>{card.phaseName}</span>
          </header>
        )}
        {(king || !(loaded || arriving)) && (
          <p class="fp-cargo">
            {king && (
              <span class="fp-king">
                <img src="./assets/freight-king-icon.webp" alt="" />
                王者 {king.index}/{king.total}
              </span>
            )}
            <Phrase>
              {card.cargoName} · {card.weight} kg
            </Phrase>
          </p>
        )}
        {operating ? (
          <Operating card={card} />
        ) : pickup || arriving ? (
          <Bay card={card} />
        ) : (
          loaded && <Hauling card={card} />
        )}
      </div>
      {isLow(card) && <LowTank row={card.energyRow!} />}
    </>
  )
}

/**
 * The scene gets the exact progress, the gauge the floored one: 99.6 reads 99, so 100 appears only
 * when the work has got there.
 */
const Operating = ({ card }: CardProps) => (
  <>
    <FreightLoadScene
      vehicle={card.vehicleId}
      cargo={card.cargo}
      units={card.loadUnits}
      loading={card.loading}
      progress={card.operationProgress}
    />
    <div class="ring-stat">
      <RingGauge value={Math.floor(card.operationProgress)} tone="load" label="装卸进度" />
      <b>{card.operationLabel}</b>
    </div>
  </>
)

const Distance = ({ value, to }: { value: string; to: string }) => (
  <p class="fp-distance">
    <b>{value}</b>
    <small>{to}</small>
  </p>
)

/**
 * A row takes the energy text along into its line. Without a row the text stands alone, and an
 * empty one draws nothing.
 */
function Energy({ card: { energyRow, energy } }: CardProps) {
  if (energyRow) return <EnergyLine row={energyRow} text={energy} />
  return energy ? <p class="fp-energy">{energy}</p> : null
}

/** The driver looks for the bay. */
const Bay = ({ card }: CardProps) => (
  <>
    <Distance value={card.remainingLabel} to={`到${card.pickup ? '提货' : '卸货'}区`} />
    <p class={`ph-note ${card.canOperate ? 'ready' : 'warn'}`}>{card.operationLabel}</p>
    {card.pickup ? (
      card.energyRow && <Energy card={card} />
    ) : (
      <p class="fp-state">
        完整度 {card.health}%{card.urgent && ` · ${card.timeLabel}`}
      </p>
    )}
  </>
)

/**
 * A low tank moves the energy line above the meters; otherwise Rest puts it, or the break, below
 * them, so it is never drawn twice within the card. Health is bad below 60, a warning from 60 to
 * just under 90, and fine from 90. A fatigue tone that the table lacks falls back to 'ok'.
 */
function Hauling({ card }: CardProps) {
  const { king, remainingLabel, destination, health, fatigue, fatigueTone, tired, rest, fatigueLabel } = card
  // During a break the line loses its tired look, even while the card still reports tiredness.
  const isTired = tired && !rest
  return (
    <>
      {king ? (
        <>
          <Distance value={card.wholeRemainingLabel} to="全程剩余" />
          <p class="fp-leg">
            <Phrase>
              本段到{destination} · {remainingLabel}
            </Phrase>
          </p>
        </>
      ) : (
        <Distance value={remainingLabel} to={`到${destination}`} />
      )}
      {isLow(card) && <Energy card={card} />}
      <Meter id="health" label="完整度" value={health} tone={health < 60 ? 'bad' : health < 90 ? 'warn' : 'ok'} />
      <Meter id="fatigue" label="疲劳" value={fatigue} tone={FATIGUE_TONES[fatigueTone] ?? 'ok'} level={fatigueTone} />
      {fatigueLabel !== '疲劳' && (
        <p class={`fp-fatigue-line ${isTired ? 'tired' : ''} ${card.fatigueRecovering ? 'recovering' : ''}`}>
          {fatigueLabel}
        </p>
      )}
      {!isLow(card) && <Rest card={card} />}
      <Closing card={card} />
    </>
  )
}

/**
 * The number is rounded but the bar isn't: 72.6 prints 73 and fills to 72.6. Without a level the
 * data attribute is left out.
 */
function Meter({
  id,
  label,
  value,
  tone,
  level,
}: {
  id: 'health' | 'fatigue'
  label: string
  value: number
  tone: RingTone
  level?: string
}) {
  return (
    <div class={`fp-meter tone-${tone} fp-${id}`} data-level={level}>
      <p>
        {label}
        <b>{Math.round(value)}</b>
      </p>
      <ProgressBar value={value} label={label} />
    </div>
  )
}

/**
 * The row for a break, or null when energy may have the line. A nap comes before the other checks,
 * so waking up stays on offer whatever the tank says. As isLow asks here too, a row also holds
 * back the low tank notice.
 */
function restOf({ rest, canNap, energyRow }: FreightCard): EnergyRow | null {
  if (rest === 'nap') return { text: '小睡中，疲劳快速恢复', action: 'freight:wake', label: '叫醒' }
  // A pending cancelAction keeps its row, since the nap offer would take the place of its button.
  if (rest !== 'rest' || !canNap || energyRow?.cancelAction) return null
  return { text: '停车休息中', action: 'freight:nap', label: '小睡一会' }
}

/** A low tank comes first, unless the driver takes a break. */
const isLow = (card: FreightCard): boolean => !!card.energyRow?.low && !restOf(card)

function Rest({ card }: CardProps) {
  const row = restOf(card)
  return row ? <EnergyLine row={row} /> : <Energy card={card} />
}

function Closing({ card: { swayWarning, urgent, late, timeLabel } }: CardProps) {
  if (swayWarning) {
    return (
      <p class="ph-note fp-sway" role="status">
        货箱晃动 · 减速缓转
      </p>
    )
  }
  // Being late only changes the wording of an urgent card; late without urgent draws nothing.
  if (!urgent) return null
  return (
    <p class={`fp-due ${late ? 'late' : ''}`}>
      {late ? '准时奖已错过' : '准时奖剩余'} <b>{timeLabel}</b>
    </p>
  )
}

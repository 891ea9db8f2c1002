/*
 * Draws the level of fuel or charge as a ring beside its range, then the way to a station, hints
 * and a notice of a pause. Two flags let a caller hide the button and the guidance; empty texts in
 * the entry leave out the other parts.
 */
import './energy-entry.css'
import { EnergyKindIcon } from '../kit/energy/energy-icon'
import { Phrase } from '../kit/phrase'
import { RingGauge, type RingTone } from '../kit/ring-gauge'
import { Choice } from './choice'
import type { EnergyEntry } from './models/energy-entry'

/**
 * A tone without an entry gives the ring undefined.
 */
const TONES: Record<string, RingTone> = { normal: 'ok', low: 'warn', critical: 'bad', reserve: 'bad' }

interface EntryProps {
  entry: EnergyEntry
  class?: string
  showAction?: boolean
  showGuidance?: boolean
}

/** How far the vehicle still gets, and the way to a station. */
export function PhoneEnergyEntry({ entry, class: look, showAction = true, showGuidance = true }: EntryProps) {
  // showGuidance leaves nextStop alone. The cancel button lies inside the pause notice, so a
  // cancelAction without a pausedNotice draws nothing.
  const { kind, tone, percent, name, levelLabel, rangeLabel, pausedNotice, cancelAction } = entry
  return (
    <div class={`pc-energy tone-${tone} ${look ?? ''}`}>
      <div class="pc-energy-level">
        <RingGauge value={percent} label={levelLabel} tone={TONES[tone]}>
          <EnergyKindIcon kind={kind} />
        </RingGauge>
        <p>
          <b>
            {name} {percent}%
          </b>
          <small>
            <Phrase>{rangeLabel}</Phrase>
          </small>
        </p>
      </div>
      {showAction && (
        <Choice class="pc-energy-go" action={entry.action}>
          {entry.label}
        </Choice>
      )}
      {entry.nextStop && <p class="pc-energy-guide">{entry.nextStop}</p>}
      {showGuidance && entry.guidance && <p class="pc-energy-guide">{entry.guidance}</p>}
      {pausedNotice && (
        <div class="pc-energy-pause">
          <Phrase>{pausedNotice}</Phrase>
          {cancelAction && <Choice action={cancelAction}>{entry.cancelLabel}</Choice>}
        </div>
      )}
    </div>
  )
}

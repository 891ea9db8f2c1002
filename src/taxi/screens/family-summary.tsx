/*
 * Draws the family's part of the receipt from a finished snapshot: the week's progress, the money
 * for the savings, then the messages. It computes nothing and holds no state; the projection
 * decides which texts are empty, and those lines vanish here.
 */
import './family-summary.css'
import { Avatar } from '../../ui/family/avatar'
import { ProgressBar } from '../../ui/kit/progress-bar'
import { ReceiptRow } from '../../ui/kit/receipt/receipt'
import type { FamilySnapshot } from './day-summary'

/** What a shift means at home: the week's goal, the savings, and what the family says. */
export function FamilySummary({ snapshot }: { snapshot: FamilySnapshot }) {
  // The heading, weekly amount, progress bar and savings row are unconditional. `progress` has to
  // be capped at 1 beforehand, as the bar's maximum is fixed. Messages are keyed by speaker and
  // text, so one person may speak twice with different words.
  const { heading, value, progress, toCash, negative, mortgage, done, weekEnd, messages, left, goalHint } = snapshot
  return (
    <div class="family-summary">
      <header>
        <b>本周小目标</b>
        <span>{heading}</span>
      </header>
      <ReceiptRow label="这周带回家" value={value} />
      <ProgressBar value={progress} max={1} label="本周小目标" />
      <ReceiptRow label="存进存款" value={toCash} negative={negative} />
      {mortgage && <ReceiptRow label="房贷还款" value={mortgage} negative />}
      {done && <p class="reached">{done}</p>}
      {weekEnd && <p>{weekEnd}</p>}
      {messages.map(({ who, avatar, name, text }) => (
        <p class="message" key={`${who}${text}`}>
          <Avatar who={who} avatar={avatar} />
          <span>
            <b>{name}</b>
            {text}
          </span>
        </p>
      ))}
      {left && <p class="quiet">{left}</p>}
      {goalHint && <p class="quiet">{goalHint}</p>}
    </div>
  )
}

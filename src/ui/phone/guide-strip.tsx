import { Phrase } from '../kit/phrase'
import './guide-strip.css'
import type { GuideLine } from './models/strip-line'

/** The next thing to do, in one line at the top of the phone. */
export function PhoneNav({ nav }: { nav: GuideLine | null }) {
  if (!nav) return null
  const { className, arrow, distance, label, tip, status, chip, next } = nav
  return (
    <>
      <div class={`pn ${className} ${status ? 'has-status' : ''}`}>
        <b class="pn-ar">{arrow}</b>
        <div class="pn-tx">
          <p>
            {distance && (
              <b class="pn-distance">
                {distance.value}
                <small>{distance.unit}</small>
              </b>
            )}
            {label}
          </p>
          <p class="pn-tip">
            <Phrase>{tip}</Phrase>
          </p>
        </div>
        {status && <span class={`pn-status ${status.tone}`}>{status.text}</span>}
        {chip && (
          <span class={`plc ${chip.className}`}>
            <i />
            {chip.text}
          </span>
        )}
      </div>
      {next && (
        <p class="pn-then">
          <b>{next.arrow}</b>
          {next.text}
        </p>
      )}
    </>
  )
}

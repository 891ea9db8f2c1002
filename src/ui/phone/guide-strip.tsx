import { Phrase } from '../kit/phrase'
import './guide-strip.css'
import type { GuideLine } from './models/strip-line'

/** characters beside which the punctuality has room */
const SHORT_LABEL = 3

/** A direction that ends in a road's name: either stays in one piece. */
const ROAD = /^( ?(?:直行|靠右|左转|右转)[走上进])(.+)/

/** What follows these words in a tip fills a line of the phone beside the wheel: it may begin there. */
const BEFORE_LONG = /即将到达|摆正车身|请返回/

/** The next thing to do, in one line at the top of the phone. */
export function PhoneNav({ nav }: { nav: GuideLine | null }) {
  if (!nav) return null
  const { className, arrow, distance, label, tip, status, chip, next } = nav
  // A stop's name needs its whole line, and so do kilometres on the phone beside the wheel.
  const isLong = label.length > SHORT_LABEL || distance?.unit === '公里'
  const timing = status && <span class={`pn-status ${status.tone}`}>{status.text}</span>
  return (
    <>
      <div class={`pn ${className}`}>
        <b class="pn-ar">{arrow}</b>
        <div class="pn-tx">
          <p>
            {!isLong && timing}
            {distance && (
              <b class="pn-distance">
                {distance.value}
                <small>{distance.unit}</small>
              </b>
            )}
            {label.startsWith(' ') && ' '}
            {(ROAD.exec(label)?.slice(1) ?? [label]).map(part => (
              <span key={part} class="pn-label">
                {part}
              </span>
            ))}
          </p>
          <p class="pn-tip">
            {isLong && timing}
            <Phrase>{tip.replace(BEFORE_LONG, '$&\u200b')}</Phrase>
          </p>
        </div>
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
          <span>{next.text}</span>
        </p>
      )}
    </>
  )
}

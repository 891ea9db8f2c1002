/*
 * Draws a titled list of readings with one button in its header. The caller brings everything,
 * from the lines to the busy flag, and the panel keeps no state of its own. Each value is cut at "
 * · " so that every part gets its own span, and the separators are put back between them.
 */
import './diag-panel.css'
import { Fragment } from 'preact'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import type { DiagLine } from './models/settings-model'

interface Props {
  title: string
  note?: string
  at?: string
  lines: readonly DiagLine[]
  /** It has the width of a phone on its side. */
  wide?: boolean
  busy?: boolean
  actionLabel: string
  /**
   * Takes the place of actionLabel while busy, when the button is also disabled; without it the
   * button has no text then.
   */
  busyLabel?: string
  /**
   * The name of the button's action, not a callback; onAction is the callback.
   */
  act: string
  disabled?: boolean
  onAction: Act
}

/** Readings with which a player can describe a trouble. */
export function DiagPanel({
  title,
  note,
  at,
  lines,
  wide,
  busy,
  actionLabel,
  busyLabel,
  act,
  disabled,
  onAction,
}: Props) {
  return (
    <section class={`diag-panel ${wide ? 'wide' : ''}`} aria-label={title}>
      <header>
        <p>
          <b>{title}</b>
          <small>{note}</small>
        </p>
        <time>{at}</time>
        <Button class="small" action={act} busy={busy} disabled={disabled || busy} onAction={onAction}>
          {busy ? busyLabel : actionLabel}
        </Button>
      </header>
      <ul>
        {lines.map(({ label, tone, value }, i) => (
          <li key={`${label} ${i}`} class={tone}>
            <b>{label}</b>
            <p>
              {value.split(' · ').map((part, at) => (
                <Fragment key={part}>
                  {at > 0 && ' · '}
                  <span>{part}</span>
                </Fragment>
              ))}
            </p>
          </li>
        ))}
      </ul>
    </section>
  )
}

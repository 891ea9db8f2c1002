/*
 * Draws each ledger section as a card with its rows and an optional note.
 */
import './ledger.css'
import type { LedgerSection } from '../models/ledger'
import { type PageProps, Section } from '../pieces'

/**
 * A count of 0 is still shown, since it is undefined that hides it. A row flagged both sub and
 * total gets the sub look.
 */
export const GarageLedger = ({ snapshot }: PageProps<{ sections: LedgerSection[] }>) => (
  <div class="app-page ledger">
    {snapshot.sections.map(({ id, title, count, rows, note }) => (
      <Section key={id} title={title} aside={count !== undefined && `${count} 班`} class="app-panel-card">
        <ul>
          {rows.map(({ name, value, sign, sub, total }) => (
            <li key={name} class={sub ? 'sub' : total ? 'total' : ''}>
              {name}
              <span class={sign}>{value}</span>
            </li>
          ))}
        </ul>
        {note && <p class="app-help">{note}</p>}
      </Section>
    ))}
  </div>
)

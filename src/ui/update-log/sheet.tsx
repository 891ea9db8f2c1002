/*
 * Draws the update log as a sheet with one article for each day. The projected model goes down
 * from UpdateLogSheet to Day, and the wish to close goes back up as the action app-close.
 * mountUpdateLog ties the sheet to its host and to what happens on closing.
 */
import './sheet.css'
import freightMap from '../../../assets/log-freight-map.svg?inline'
import { hic } from '../icons/draw'
import type { Act } from '../kit/actions'
import { AppSheetFrame } from '../kit/modals/app-sheet'
import { createModalMount } from '../kit/mount'
import type { LogDay, UpdateLogModel } from './models/log'

/** They come with the code, so that the log is whole at once. */
const CARRIED: Record<string, string> = { './assets/log-freight-map.svg': freightMap }

/**
 * Titles, categories and lines serve as keys, so a line must not occur twice within its group. A
 * picture listed in CARRIED is drawn from the code, and any other is loaded from its path.
 */
const Day = ({ date, tags, intros, groups }: LogDay) => (
  <article>
    <header>
      <b>{date}</b>
      {tags.length > 0 && <mark>{tags.join('、')}</mark>}
    </header>
    {intros.map(({ title, text, img, alt, w, h }) => (
      <section key={title} class="log-intro">
        <img src={CARRIED[img] ?? img} alt={alt} width={w} height={h} loading="lazy" decoding="async" />
        <h3>{title}</h3>
        <p>{text}</p>
      </section>
    ))}
    {groups.map(([category, lines]) => (
      <section key={category} class="log-group">
        <h4>{category}</h4>
        <ul>
          {lines.map(line => (
            <li key={line}>{line}</li>
          ))}
        </ul>
      </section>
    ))}
  </article>
)

const UpdateLogSheet = ({ snapshot, onAction }: { snapshot: UpdateLogModel; onAction: Act }) => (
  <AppSheetFrame
    dialog
    app="log"
    panelClass="update-log"
    title={snapshot.title}
    icon={hic('log')}
    initialFocus=".hs-head .btn"
    returnFocus='#garage [data-act="log"]'
    onClose={() => onAction('app-close')}
  >
    {snapshot.days.map(day => (
      <Day key={day.date} {...day} />
    ))}
  </AppSheetFrame>
)

export const mountUpdateLog = (host: HTMLElement, onClose: () => void) =>
  createModalMount(host, UpdateLogSheet, onClose)

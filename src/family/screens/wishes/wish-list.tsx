/*
 * Draws two blocks of the family's home: how far the weekly goal has got, and the wish list in its
 * groups. Neither component keeps state. Figures, labels and open flags arrive in the props
 * already worked out, and each button is handed an action name together with the caller's
 * `onAction`.
 */
import './wish-list.css'
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import { ProgressBar } from '../../../ui/kit/progress-bar'
import type { LivedIn } from '../home-snapshot'
import type { WishGroup, WishRow } from './wish-groups'

/**
 * `pending` and `streak` are drawn only when they hold text. The streak shares a paragraph with
 * the note, so the line break depends on it too.
 */
export const HomeWeeklyGoal = ({ goal }: Pick<LivedIn, 'goal'>) => (
  <section class={`home-card weekly-goal ${goal.full ? 'reached' : ''}`}>
    <header>
      <h2>本周小目标</h2>
      <small>{goal.heading}</small>
    </header>
    <p class="goal-figure">
      这周带回家 <b>{goal.value}</b>
    </p>
    <ProgressBar value={goal.progress} label="这周带回家" />
    {goal.pending && <p class="note">{goal.pending}</p>}
    <p class="note">
      {goal.note}
      {goal.streak && <br />}
      {goal.streak}
    </p>
  </section>
)

/**
 * The bar is tested against undefined, not for truth, so a wish with 0 saved still shows an empty
 * bar. A row that is got takes its style and spoken label from `got` even if it also has a `link`.
 */
function Row({ row, onAction }: { row: WishRow; onAction: Act }) {
  const { name, hint, progress, mortgage, got, link, label, action, disabled, why } = row
  return (
    <li>
      <div>
        <b>{name}</b>
        {hint && <p class="note">{hint}</p>}
        {progress !== undefined && (
          <div class="wish-saved">
            <ProgressBar value={progress} label={name} />
            <small class="note">{why}</small>
          </div>
        )}
      </div>
      <div class="wish-control">
        <Button
          class={`small ${got ? 'using' : link ? 'quiet' : 'buy'}`}
          aria-label={`${name} · ${got ? label : link ? '去家人页领养' : `购买 ${label}`}`}
          action={action ?? undefined}
          disabled={disabled}
          why={why}
          onAction={onAction}
        >
          {label}
        </Button>
        {mortgage && (
          <p class="note mortgage">
            {mortgage.remainingTerms
              ? `下一期房贷 ¥${mortgage.installment}\n还剩 ${mortgage.remainingTerms} 期`
              : '房贷已还清'}
          </p>
        )}
      </div>
    </li>
  )
}

/**
 * Rows appear only when `open` is set, also in a group that cannot be collapsed. The toggle sends
 * one fixed action name without the group's id.
 */
export const HomeWishList = (list: { groups: WishGroup[]; heading: string; onAction: Act }) => (
  <section class="wish-list">
    <header>
      <h2>心愿单</h2>
      <small>{list.heading}</small>
    </header>
    {list.groups.map(({ id, title, rows, collapsible, open }) => (
      <div key={id} data-group={id}>
        {collapsible ? (
          <Button class="quiet" action="home-wish-done-toggle" aria-expanded={open} onAction={list.onAction}>
            <span>
              {title} · {rows.length}
            </span>
            {open ? '收起' : '展开'}
          </Button>
        ) : (
          <h3>
            {title} <small>{rows.length}</small>
          </h3>
        )}
        {open && (
          <ul class="home-rows">
            {rows.map(row => (
              <Row key={row.id} row={row} onAction={list.onAction} />
            ))}
          </ul>
        )}
      </div>
    ))}
  </section>
)

/*
 * Turns a finished snapshot into the list of blessings: a notice about a failed save, the
 * invitation, the rows and the last message. It keeps no state and does not decide what is
 * allowed; counts and disabled flags come with the snapshot, and presses leave through onAction as
 * action strings.
 */
import './list.css'
import type { Act } from '../kit/actions'
import { Button } from '../kit/button'
import { Card } from '../kit/card'
import { PendingNotice } from '../kit/pending-notice'
import type { BuffRow, BuffSheetModel } from './models/buffs'

interface Props {
  snapshot: BuffSheetModel
  onAction: Act
}

const Sparkle = () => (
  <svg viewBox="0 0 24 24" width="28" height="28" fill="currentColor" aria-hidden="true">
    <path d="M11 3q1 7 8 8-7 1-8 8-1-7-8-8 7-1 8-8zM19 15q.4 2.6 3 3-2.6.4-3 3-.4-2.6-3-3 2.6-.4 3-3z" />
  </svg>
)

function Trial({ snapshot, onAction }: Props) {
  // `back` is empty unless the invitation was hidden and the list lies outside a pause.
  const { back, note, title } = snapshot.trial
  return (
    <section class="buff-trial" aria-label="广告之神的试炼">
      <Sparkle />
      <p>
        <b>{title}</b>
        <small>{note}</small>
      </p>
      {back && (
        <Button class="small" action="adtrial-show" onAction={onAction}>
          {back}
        </Button>
      )}
    </section>
  )
}

function Row({ row, onAction }: { row: BuffRow; onAction: Act }) {
  // `fresh` is a running count while a blessing is new, else 0. A second one in the same row soon
  // after moves it from, say, 3 to 4, which changes the key and remounts the mark. The label is
  // compared with a literal below to choose the spoken text, so that literal must match the
  // wording in the model.
  const { action, desc, disabled, fresh, icon, label, left, name, on, stored } = row
  return (
    <li class={on ? 'on' : ''}>
      {/* Made anew for every blessing, so that it lights up each time. */}
      <span key={fresh} class={`buff-mark ${fresh ? 'fresh' : ''}`}>
        <img src={icon} width="40" height="40" alt="" />
        <b>{name}</b>
      </span>
      <p>
        {desc}
        <small>
          {on && '本班生效中 · '}
          {stored > 0 && (
            <>
              已存 <b>{stored}</b> 班 ·{' '}
            </>
          )}
          今天还能看 <b class={left > 0 ? 'left' : ''}>{left}</b> 次
        </small>
      </p>
      <Button
        class={`small ${disabled ? '' : 'primary'}`}
        action={action}
        disabled={disabled}
        aria-label={label === '看广告' ? `看广告领取${name}` : `${name}：${label}`}
        onAction={onAction}
      >
        {label}
      </Button>
    </li>
  )
}

/** The blessings that an advert can bring. */
export function AdBuffList({ snapshot, onAction }: Props) {
  // The error text outlasts a retry: a first save shows no notice, its failure brings one, and
  // during the next attempt it stays with its button disabled.
  const { error, note, rows, saving } = snapshot
  return (
    <div class="buff-list">
      {error && (
        <PendingNotice
          message={error}
          retryLabel={saving ? '正在保存…' : '重试保存'}
          retryAct="adbuff-retry"
          retryDisabled={saving}
          onRetry={event => onAction('adbuff-retry', event)}
        />
      )}
      <Trial snapshot={snapshot} onAction={onAction} />
      <Card caption="求一份加护">
        <ul>
          {rows.map(row => (
            <Row key={row.id} row={row} onAction={onAction} />
          ))}
        </ul>
        {note && (
          <p class="buff-note" role="status">
            {note}
          </p>
        )}
      </Card>
    </div>
  )
}

/*
 * Lists the pieces of the room in sight, each with its description and a button. The rows come
 * finished from `buildRow`, so prices, reasons and actions are not worked out again here;
 * `pending` and `onAction` pass through the list to the buttons.
 */
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import type { BuildRow } from './rooms'

function BuildButton({ row, pending, onAction }: { row: BuildRow; pending: boolean; onAction: Act }) {
  const { title, status, pendingOwned, needsHousing, priceText, buyAction, actionLabel, reason } = row
  // Owned rows have no `buyAction`, and would otherwise show their price on a disabled button.
  if (status === 'owned') {
    return (
      <Button class="small using" disabled why={pendingOwned ? '正在保存，确认后就摆好' : '已经买过了'}>
        {pendingOwned ? '待确认' : '已购买'}
      </Button>
    )
  }
  // A piece locked by housing still has an action, which leads to the housing wish. An available
  // piece has an empty `reason`, so during a shift the fallback text explains the disabled button.
  return (
    <Button
      class="small buy"
      aria-label={needsHousing ? `${title} · 先完成住房心愿` : `购买${title} ${priceText}`}
      action={buyAction ?? undefined}
      disabled={!buyAction}
      why={pending ? '' : reason || '现在还不能买'}
      onAction={onAction}
    >
      {actionLabel}
    </Button>
  )
}

/** The three pieces of a room, each with its price. */
export const HomeBuildList = ({ items, ...list }: { items: BuildRow[]; pending: boolean; onAction: Act }) => (
  <ul class="home-rows">
    {items.map(row => (
      <li key={row.id} data-item={row.id} class={row.status === 'owned' ? 'owned' : ''}>
        <div>
          <b>{row.title}</b> {row.reason && <small class="reason">{row.reason}</small>}
          <p class="note">{row.description}</p>
        </div>
        <BuildButton row={row} {...list} />
      </li>
    ))}
  </ul>
)

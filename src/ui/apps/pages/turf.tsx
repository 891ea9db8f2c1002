/*
 * Draws a grid with one filled cell per road in the snapshot and blank cells for the rest of the
 * total, then the rule for winning a road and, if sharing is possible, a button for it.
 */
import './turf.css'
import type { TurfStats } from '../../../social/road-collection'
import { Button } from '../../kit/button'
import type { PageProps } from '../pieces'

/**
 * A total of 12 with 3 roads gives nine blank cells.
 */
export function GarageTurf({ snapshot, onAction }: PageProps<TurfStats & { canShare: boolean; busy: boolean }>) {
  const { roads, total, canShare, busy } = snapshot
  return (
    <div class="app-page turf">
      <ul class="app-grid">
        {roads.map(({ name, count }) => (
          <li key={name}>
            <b>{name}</b>
            {`${count} 连`}
          </li>
        ))}
        {Array.from({ length: total - roads.length }, (_, place) => (
          <li key={place} class="free" aria-hidden="true" />
        ))}
      </ul>
      <p class="app-help">
        在一条路上连续做出比路王纪录还多的漂亮操作（绿波、擦肩而过、完美停靠……），这条路就是你的地盘。
      </p>
      {canShare && (
        <Button class="primary" action="share-turf" disabled={busy} busy={busy} onAction={onAction}>
          {busy ? '正在打开…' : '晒晒我的地盘'}
        </Button>
      )}
    </div>
  )
}

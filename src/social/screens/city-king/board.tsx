// A board: its podium and the places below it. Names and pictures are strangers'.
import './board.css'
import { useState } from 'preact/hooks'
import type { Act } from '../../../ui/kit/actions'
import { Button } from '../../../ui/kit/button'
import { CityKingMedal } from '../../../ui/kit/receipt/rank-medal'
import type { BoardRow, CityKingSnapshot } from './snapshot'

/** From left to right. */
const PLACES = [2, 1, 3]

function CityKingAvatar({ src }: { src: string }) {
  // Keeps the address that failed rather than a flag, so a new src gets its own try. An empty src
  // goes straight to the drawn figure.
  const [failed, setFailed] = useState('')
  return src && src !== failed ? (
    <img
      class="ck-avatar"
      referrerpolicy="no-referrer"
      loading="lazy"
      src={src}
      alt=""
      onError={() => setFailed(src)}
    />
  ) : (
    <svg class="ck-avatar" viewBox="0 0 40 40" aria-hidden="true">
      <circle cx="20" cy="16" r="7" />
      <path d="M6 40c0-9 5-14 14-14s14 5 14 14z" />
    </svg>
  )
}

/** A face in the ring of its place. */
export const Winner = ({ avatar, place }: { avatar: string; place: number }) => (
  <span class="ck-winner" data-place={place}>
    <CityKingAvatar src={avatar} />
    <CityKingMedal rank={place} place={place} />
  </span>
)

/**
 * The name goes in as text, so markup in it shows as letters, and bdi keeps a right-to-left name
 * from reordering the mark beside it.
 */
const Name = ({ name, me }: BoardRow) => (
  <span class="ck-name">
    <bdi>{name}</bdi>
    {me && <mark>我</mark>}
  </span>
)

const Crown = () => (
  <svg class="ck-crown" viewBox="0 0 28 18" aria-hidden="true">
    <path d="M3.5 17 1 4.5l7.5 5L14 1l5.5 8.5 7.5-5L24.5 17z" fill="#ffd970" />
    <path d="M14 1l5.5 8.5 7.5-5L24.5 17H14z" fill="#e5a92c" />
  </svg>
)

/**
 * Shows the holder if there is a row; without one, the words for a free place if vacant is set,
 * and otherwise the bare step.
 */
function Place({ place, row, vacant }: { place: number; row?: BoardRow; vacant: boolean }) {
  return (
    <div data-place={place}>
      {row ? (
        <div class="ck-holder">
          {place === 1 && <Crown />}
          <Winner avatar={row.avatar} place={place} />
          <Name {...row} />
          <b>{row.score}</b>
        </div>
      ) : (
        vacant && <small>虚位以待</small>
      )}
      <i class="ck-step">{place}</i>
    </div>
  )
}

/**
 * Rows must come in order of place, since place 1 reads rows[0], wherever it stands on the podium.
 * A missing row counts as vacant only if someone holds another place; on an empty board the steps
 * stay bare, and Nobody writes below them.
 */
const Podium = ({ rows }: { rows: BoardRow[] }) => (
  <div class="ck-podium">
    {PLACES.map(place => (
      <Place key={place} place={place} row={rows[place - 1]} vacant={rows.length > 0} />
    ))}
  </div>
)

function Nobody({ status, onAction }: Pick<CityKingSnapshot, 'status'> & { onAction: Act }) {
  if (status === 'error') {
    return (
      <div class="ck-state" role="alert">
        <b>榜单暂时打不开</b>
        <Button class="small" action="ck-retry" onAction={onAction}>
          重试
        </Button>
      </div>
    )
  }
  // Any status but ready or error counts as loading.
  return status === 'ready' ? (
    <div class="ck-state" role="status">
      <Podium rows={[]} />
      <b>还没有人上榜</b>
      <small>来当第一名</small>
    </div>
  ) : (
    <div class="ck-state" role="status">
      {[1, 2, 3, 4].map(row => (
        <p key={row} class="ck-skeleton">
          <i />
          <i />
        </p>
      ))}
      <small>榜单加载中</small>
    </div>
  )
}

/**
 * The podium decides what is seen: with at least one row in it the list is shown whatever the
 * status, which matters only to Nobody, when the podium is empty. The numbering starts at 4, so
 * rows has to begin after the podium's three places.
 */
export function CityKingBoard({
  snapshot: { podium, rows, status },
  onAction,
}: {
  snapshot: CityKingSnapshot
  onAction: Act
}) {
  return (
    <div class="ck-board">
      {podium.length ? (
        <>
          <Podium rows={podium} />
          <ol start={4}>
            {rows.map((row, i) => (
              <li key={i} class={row.me ? 'me' : ''}>
                <i>{row.rank}</i>
                <CityKingAvatar src={row.avatar} />
                <Name {...row} />
                <b>{row.score}</b>
              </li>
            ))}
          </ol>
          <small class="ck-source">昵称和头像由 Pimbo 提供</small>
        </>
      ) : (
        <Nobody status={status} onAction={onAction} />
      )}
    </div>
  )
}

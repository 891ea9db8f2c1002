import './rank-line.css'
import type { Act } from '../actions'
import { Button } from '../button'
import { CityKingMedal } from './rank-medal'

/** What a receipt says about the player's place on the leaderboard. */
export interface RankLine {
  /** The score is on its way; only `text` is shown. */
  pending?: boolean
  text?: string
  title?: string
  tag?: string
  sub?: string
  rank?: number
  /** Beyond the places that are listed. */
  over?: boolean
  /** Places gained since the last look. */
  rise?: number
  note?: string
  action?: string
}

export function CityKingLine({ line, onAction }: { line: RankLine; onAction: Act }) {
  return (
    <div class="rank-line" aria-live="polite">
      {line.pending ? (
        <p class="waiting">
          <i class="spinner" aria-hidden="true" />
          {line.text}
        </p>
      ) : (
        <>
          <div class="rank-row">
            {line.rank ? (
              <CityKingMedal rank={line.rank} place={line.rank} />
            ) : (
              line.over && <span class="chip">寂寂无名</span>
            )}
            <p>
              <b>{line.title}</b>
              {line.tag && <em>{line.tag}</em>}
              {line.sub && <small>{line.sub}</small>}
            </p>
            <Button class="quiet" action="cityking" onAction={onAction}>
              看榜单 ›
            </Button>
          </div>
          {!!line.rise && <p class="rise">{`↑ 比上次升了 ${line.rise} 名`}</p>}
          {line.note && <p>{line.note}</p>}
        </>
      )}
    </div>
  )
}

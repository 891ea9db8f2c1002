/*
 * Invites the player to follow the maker and shows how far that has come. The caller owns the
 * state: a press only sends `follow` through `onAction`, and the texts change when new props
 * arrive.
 */
import './follow-author.css'
import type { Act } from '../actions'
import { Button } from '../button'

/** Whether the player follows the game's maker. */
export interface FollowState {
  /** -1 not known yet, 0 no, 1 yes, 2 the player is the maker */
  status: number
  pending?: boolean
  note?: string
}

interface FollowAuthorProps {
  follow: FollowState
  /** It stands on a receipt. */
  receipt?: boolean
  onAction: Act
}

export function FollowAuthor({ follow: { status, pending, note }, receipt, onAction }: FollowAuthorProps) {
  // Only 1 counts as followed; -1, 0 and 2 all keep the invitation wording.
  const following = status === 1
  // A `note` that isn't empty takes the place of this line, whatever the status.
  const invitation = receipt ? '师傅，收车前点个关注吧' : '新玩法上线第一时间知道'
  return (
    <div class="follow-author" aria-live="polite">
      <p>
        <b>{following ? '已关注作者' : receipt ? '辛苦了' : '关注作者'}</b>
        <small>{note || invitation}</small>
      </p>
      <Button class="small" action="follow" busy={pending} disabled={pending || following} onAction={onAction}>
        <svg viewBox="0 0 28 28" width="28" height="28" aria-hidden="true">
          <circle cx="14" cy="14" r="13" fill="var(--bad)" />
          <path d="M14 21.5 7.6 15a4.3 4.3 0 0 1 6.4-5.7A4.3 4.3 0 0 1 20.4 15z" fill="#fff" />
        </svg>
        {pending ? '确认中…' : following ? '已关注' : '关注'}
      </Button>
    </div>
  )
}

import { dateKey } from '../../core/dates'
import { createFollow, STATUS, takeFollowTurn } from '../../social/follow'
import type { FollowState } from '../../ui/kit/receipt/follow-author'
import type { ChannelAdapter } from '../channel'
import type { Game } from '../game'
import { settle } from '../storage/store'
import { refreshShareState } from './redraw'

/** The line that asks the player to follow the author; null wherever it is not to be shown. */
export interface FollowLine {
  /** for the settings */
  followView(): FollowState | null
  /** @param key names the receipt @param moments what went well: it asks more readily then */
  receiptFollow(key: string, moments: readonly string[]): FollowState | null
  follow(): Promise<void>
}

/** ms */
const STATUS_WAIT = 5000

export function createFollowLine(game: Game, { host, buildVersion }: ChannelAdapter): FollowLine {
  const { clock } = game
  const follow = createFollow(
    {
      buildVersion: async () => (await buildVersion?.()) ?? 0,
      askStatus: () =>
        settle(host!.call('getFollowStatus'), STATUS_WAIT, clock).then(answer => (answer.ok ? answer.v : null)),
      askToFollow: () => host!.call('followAuthor'),
      now: clock.now,
    },
    () => refreshShareState(game),
  )
  /** the receipt that has the line: it keeps it when it is drawn anew */
  let granted = ''

  const isOffered = (): boolean => !!host?.has('followAuthor') && host.has('getFollowStatus')
  const followView = () => (isOffered() ? follow.view() : null)

  return {
    followView,

    receiptFollow(key, moments) {
      const view = followView()
      // A new life counts its receipts from 1 again, and nobody has asked in it.
      if (!view || (key === granted && game.data.career.followAsk)) return view
      if (view.status !== STATUS.stranger) return null
      if (!takeFollowTurn(game.data.career, dateKey(new Date(clock.now())), moments)) return null
      granted = key
      void game.saves.save()
      return view
    },

    async follow() {
      if (isOffered() && (await follow.request()) === STATUS.follower)
        game.cockpit.toast('已关注作者，谢谢支持', 'good')
    },
  }
}

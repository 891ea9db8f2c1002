// Sharing in the game, on a host that takes notes: one at a time, and only from a save that is confirmed, for the host
// may close the page while its editor is open. Cards, texts and photos are the part "notes".
import type { CareerId } from '../../career/careers'
import { buildProfile } from '../../core/build-profile'
import { sharePrompt } from '../../family/wishes/milestones'
import { findSnapshot } from '../../social/launch-data'
import { buildOffers, noteAccepted } from '../../social/posting'
import type { TaxiDaySummary } from '../../taxi/settlement'
import type { ChannelAdapter } from '../channel'
import type { Game } from '../game'
import type { ServiceCareer } from '../save/rules'
import { settle } from '../storage/store'
import { createFollowLine, type FollowLine } from './follow-line'
import type { Notes } from './notes'
import { refreshShareState } from './redraw'

type Receipt = { runId: string } | null | undefined

/** Each `post…` ends when the host's page has closed, and never rejects. */
export interface Share extends FollowLine {
  notes?: Notes
  /** notes can be posted */
  readonly possible: boolean
  /** they really are; else they open as a preview */
  readonly real: boolean
  /** one is being posted: purchases and prompts wait */
  readonly inFlight: boolean
  postDay(summary: TaxiDaySummary): Promise<void>
  /** only the last one of a career */
  postReceipt(career: ServiceCareer, receipt: Receipt): Promise<void>
  postSavings(): Promise<void>
  postRoads(): Promise<void>
  /** an earned title from the wall of the home screen's career */
  postTitle(wall: CareerId, id: string): Promise<void>
  /** the first one that is accepted brings a present */
  postFamily(): Promise<void>
  /** an invitation to the game itself */
  postGame(): Promise<void>
  /** challenges friends in the host's comments */
  postComment(summary: TaxiDaySummary): Promise<void>
  canComment(): Promise<boolean>
  /** a friend's challenge as the host has handed it over, if it has */
  launchSnapshot(): Promise<unknown>
}

const UNSAVED = '进度还没有确认保存，请先在设置里重试保存，再去发布'
const TIMED_OUT = '发布页未响应，已恢复游戏，请稍后再试'
const FAILED = '没能打开发布页，请稍后再试'

/** ms that the start waits for the host's launch data */
const LAUNCH_WAIT = 2500

export function createShare(game: Game, channel: ChannelAdapter): Share {
  const { host, share: service } = channel
  const isOn = buildProfile.share !== false
  let inFlight = false

  /** The rider's screen hides the toasts. */
  function notice(text: string): void {
    if (game.delivery?.open) game.delivery.notice(text)
    else game.cockpit.toast(text, 'bad')
  }

  /** @param accepted at once when the host has taken the note, while its page is still open */
  async function savedShare(publish: (notes: Notes) => unknown, accepted?: () => void): Promise<void> {
    if (game.transactions.open || inFlight || !share.possible) return
    inFlight = true
    try {
      refreshShareState(game)
      // After the press that asked for it is through.
      await Promise.resolve()
      if (!(await game.saves.save())) return notice(UNSAVED)
      await game.mainParts.load('notes')
      if (!share.notes) return notice(FAILED)
      const result = await publish(share.notes)
      if (noteAccepted(result)) accepted?.()
      await (result as { closed?: unknown } | null | undefined)?.closed
    } catch (error) {
      console.warn('[share]', error)
      notice((error as { code?: unknown } | null)?.code === 'SHARE_TIMEOUT' ? TIMED_OUT : FAILED)
    } finally {
      inFlight = false
      refreshShareState(game)
    }
  }

  const share: Share = {
    ...createFollowLine(game, channel),
    get possible() {
      return isOn && service.canShare()
    },
    get real() {
      return isOn && (host ? host.has('postNote') : service.canShare())
    },
    get inFlight() {
      return inFlight
    },

    postDay: summary => savedShare(notes => notes.day(summary)),
    postSavings: () => savedShare(notes => notes.savings()),
    postTitle: (wall, id) => savedShare(notes => notes.title(wall, id)),
    postGame: () => savedShare(notes => notes.game()),
    postComment: summary => savedShare(notes => notes.comment(summary)),

    async postRoads() {
      if (game.home.openApp() === 'turf' && game.data.career.homeApp !== 'bus') await savedShare(notes => notes.roads())
    },

    async postReceipt(kind, shown) {
      const { career } = game.data
      const last = kind === 'delivery' ? career.delivery?.lastRun : career[kind]?.lastReceipt
      if (last && last.runId === shown?.runId) await savedShare(notes => notes.receipt(kind, last))
    },

    postFamily() {
      const { career } = game.data
      const { homeApp } = career
      const { keys, moment } = sharePrompt(career)
      return savedShare(
        notes => notes.family(moment),
        () => game.family.gift?.(homeApp, keys),
      )
    },

    canComment: async () =>
      isOn && !!service.canComment?.() && buildOffers((await channel.buildVersion?.()) ?? 0, 'comment'),

    async launchSnapshot() {
      const found = async () => findSnapshot(await service.readLaunchSnapshot?.())
      const answer = await settle(found(), LAUNCH_WAIT, game.clock)
      return answer.ok ? answer.v : undefined
    },
  }
  return share
}

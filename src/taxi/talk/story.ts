// A regular tells his story once: line by line, and over the whole way. In between he says little, and only of the way.
import { between } from '../../core/random'
import type { Sim } from '../../sim/sim'
import { budgetLeft } from '../fare/meter'
import type { TaxiRoom } from '../state'
import type { TaxiOrder } from '../types'

export interface StoryProgress {
  /** lines told */
  told: number
  /** m left of the way at which the next one comes */
  due: number
  /** before this time he speaks of nothing else */
  asideT: number
}

/** m before the destination at which the last line comes: it can be read, and the farewell follows */
const END = 200
/** s between two lines where the way is short, and from one look at the way to the next */
const GAP = 6
const LOOK = 1
/** s of silence before he remarks on the way, and until he looks again for something to remark on */
const ASIDE = [35, 60] as const
const LOOK_AROUND = 5

const wayLeft = ({ p }: Sim, { fareRoute, destZ }: TaxiOrder): number =>
  fareRoute ? budgetLeft(fareRoute) : destZ - p.z

export const regularTalk = {
  /** His next line, if its place on the way has come, or a word on what there is to see. */
  talkAsRegular(order: TaxiOrder, lines: readonly string[]): void {
    order.story ??= { told: 0, due: Number.POSITIVE_INFINITY, asideT: 0 }
    const { story } = order
    const left = wayLeft(this, order)
    order.chatT = LOOK
    if (story.told < lines.length && left <= story.due) {
      this.say(lines[story.told++])
      story.due = left - (left - END) / Math.max(1, lines.length - story.told)
      story.asideT = this.t + between(this.chance, ASIDE)
      order.chatT = order.chatFrequency ? this.chatPause(order) : GAP
    } else if (!order.chatFrequency && order.pax.tag.id !== 'labor' && this.t >= story.asideT) {
      const seen = this.wayTopic(order)
      if (seen) this.sayAs(seen.key, this.wordsFrom(seen.pool))
      story.asideT = this.t + (seen ? between(this.chance, ASIDE) : LOOK_AROUND)
    }
  },

  /** Who arrives early still hears how the story ends. True: its last words are still being read. */
  endStory({ ep, story, chatT, chatFrequency }: TaxiOrder): boolean {
    const lines = ep?.lines
    if (!lines?.length || chatFrequency) return false
    if (story?.told === lines.length) return chatT > LOOK
    this.say(lines.at(-1)!)
    return true
  },
} satisfies TaxiRoom

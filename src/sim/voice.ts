// Whatever a passenger says is spoken here.
import { line } from '../taxi/line-picker'
import { L } from '../taxi/lines'
import type { Sex, TaxiOrder } from '../taxi/types'
import type { SpeechTone } from './events'
import type { Sim } from './sim'

/** s between two reactions of one kind: those that go on and on, and single clear events */
const AGAIN = 7
const AGAIN_FORCED = 1.5

/** A text in the words of a passenger: a child calls them mother or father. */
export const passengerText = (text: string, passenger?: { sex: Sex } | null): string =>
  text.replaceAll('{parent}', passenger?.sex === 'male' ? '爸爸' : '妈妈')

/** The lines of a passenger who speaks no Chinese. */
export interface VoicePack {
  /** by the name of the pool that anyone else would draw from */
  say: Readonly<Record<string, readonly string[]>>
  /** how he asks for music, and asks again; null for who can't hear it */
  song: {
    q: readonly string[]
    again: readonly string[]
    replies: readonly [string, string]
    skip: readonly string[]
  } | null
}

export const voice = {
  /** Null for who speaks Chinese: so far everyone does. */
  regVoice(_order: TaxiOrder): VoicePack | null {
    return null
  },

  /** The passenger speaks, in his own words. */
  say(text: string, tone?: SpeechTone): void {
    if (!text) return
    const passenger = this.order?.pax
    this.emit('say', passengerText(text, passenger), passenger?.name ?? '', tone)
  },

  /** He says what anyone might: a line of the pool `key`. */
  sayAs(_key: string, text: string, tone?: SpeechTone): void {
    this.say(text, tone)
  },

  /**
   * He reacts to the driving.
   * @param forced to a single clear event, not to something that lasts
   */
  react(kind: string, forced = false): void {
    const { order, t } = this
    if (order?.stage !== 'trip') return
    if (t - (order.cd[kind] ?? Number.NEGATIVE_INFINITY) < (forced ? AGAIN_FORCED : AGAIN)) return
    order.cd[kind] = t
    this.sayAs(kind, line(L[kind], this.chance))
  },
} satisfies ThisType<Sim>

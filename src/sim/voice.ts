// Whatever a passenger says is spoken here.

import { regSpeaker, regVoice, regVoiceLine, regVoiceOwn, regVoicePool } from '../taxi/passengers/visitors'
import { L } from '../taxi/talk/lines'
import type { Sex } from '../taxi/types'
import type { SpeechTone } from './events'
import type { Sim } from './sim'

/** s between two reactions of one kind: those that go on and on, and single clear events */
const AGAIN = 7
const AGAIN_FORCED = 1.5
/** s after which he repeats himself, when he has said all he could say of it */
const REPEATS = 600

/** A text in the words of a passenger: a child calls them mother or father. */
export const passengerText = (text: string, passenger?: { sex: Sex } | null): string =>
  text.replaceAll('{parent}', passenger?.sex === 'male' ? '爸爸' : '妈妈')

export const voice = {
  /** The passenger speaks. A visitor says nothing that isn't his own. */
  say(words: string, tone?: SpeechTone): void {
    const { order } = this
    if (!words || !regVoiceOwn(order, words)) return
    const { who, text } = regSpeaker(order, words)
    this.emit('say', passengerText(text, order?.pax), who, tone)
    if (!order) return
    order.said ??= []
    order.said.push(words)
    this.leaveToRead(order)
  },

  /** He says what anyone might: a line of the pool `key`. A visitor has his own words for it, or none. */
  sayAs(key: string, text: string, tone?: SpeechTone): void {
    const { order, t } = this
    this.say(key && regVoice(order) ? (regVoiceLine(order, key, t) ?? '') : text, tone)
  },

  /**
   * He reacts to the driving.
   * @param forced to a single clear event, not to something that lasts
   */
  react(kind: string, forced = false): void {
    const { order, t } = this
    if (order?.stage !== 'trip') return
    const since = t - (order.cd[kind] ?? Number.NEGATIVE_INFINITY)
    if (since < (forced ? AGAIN_FORCED : AGAIN)) return
    if (since < REPEATS && !this.hasNews(regVoicePool(order, kind) ?? L[kind])) return
    order.cd[kind] = t
    this.sayLine(kind)
  },
} satisfies ThisType<Sim>

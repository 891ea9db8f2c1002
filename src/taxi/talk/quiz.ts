// Passengers ask questions on the way. Each has three answers on the phone: what the driver says moves the mood, and may
// earn a tip.
import { clamp } from '../../core/math'
import { between } from '../../core/random'
import { passengerText } from '../../sim/voice'
import { homeStage } from '../home-stage'
import { regVoice } from '../passengers/visitors'
import type { TaxiRoom } from '../state'
import type { ChatQuestion, OpenQuestion, TaxiOrder } from '../types'
import { L } from './lines'
import { rememberSong } from './playlist'
import { CHATS } from './quiz-questions'

/** s to answer: a question, a regular's own one or a song; the chime on the mirror gives more */
const ANSWER = 12
const ANSWER_LONG = 15
const CHIME = 5
/** s to the next question: after silence, and after an answer */
const AFTER_SILENCE = [25, 40] as const
const AFTER_ANSWER = { chatty: [16, 26], most: [30, 50] } as const
/** s after a question in which nobody asks for music */
const NO_SONG = 30
/** comfort */
const IGNORED = 2
const GOOD_ANSWER = 4
/** s of calm after which a passenger recovers */
const CALM = 3

/** Questions that were asked lately, whoever asked; a daily challenge neither knows nor fills it. */
const RECENT = 24
const recent: ChatQuestion[] = []

/** Whoever speaks in general asks what anyone might. */
const TALKERS = ['normal', 'chatty']

export const quiz = {
  /** Runs in each step of a ride. */
  chatTick(dt: number): void {
    const { order } = this
    if (order?.stage !== 'trip') return
    if (order.chatQ) {
      this.awaitAnswer(order, order.chatQ, dt)
      return
    }
    if (this.verdictBusy() || this.songTick()) return
    if (order.qN >= order.qMax || this.t < order.qT) return
    const question = this.nextQuestion(order)
    if (question) this.ask(order, question)
    else order.qMax = order.qN
  },

  /** Nobody has to answer while a verdict is on the phone. */
  awaitAnswer(order: TaxiOrder, question: OpenQuestion, dt: number): void {
    if (this.verdictBusy()) return
    question.left -= dt
    if (question.left > 0) return
    if (!question.song) order.comfort -= IGNORED
    if (question.src === order.ep?.q) order.regFlag = 'quiet'
    order.chatQ = null
    order.qT = this.t + between(this.chance, AFTER_SILENCE)
    this.sayAs('chatQuiet', question.song ? '师傅先专心开车，歌不着急。' : this.wordsFrom(L.chatQuiet))
    this.emit('phone')
  },

  /** A regular's own question comes first; who speaks no Chinese has no other. */
  nextQuestion(order: TaxiOrder): ChatQuestion | null {
    const own = order.ep?.q
    if (own && !order.regAsked) {
      order.regAsked = true
      return own
    }
    return regVoice(order) ? null : this.drawQuestion(order)
  },

  /** One draw of the order's stream: in a daily challenge everyone is asked the same. */
  drawQuestion({ pax, used, R }: TaxiOrder): ChatQuestion | null {
    const { daily } = this
    const home = daily ? '' : homeStage(this.career)
    const isTurf = !daily && this.onTurf()
    const fits = ({ tags = TALKERS, home: homes, turf, when, sex, ageGroups, song }: ChatQuestion) =>
      !song &&
      tags.includes(pax.tag.id) &&
      (!homes || homes.includes(home)) &&
      (!turf || isTurf) &&
      (!when || (!daily && this.trueHere(when))) &&
      (!sex || sex === pax.sex) &&
      (!ageGroups || (pax.ageGroup !== undefined && ageGroups.includes(pax.ageGroup)))
    const open = CHATS.filter((question, i) => !used[i] && fits(question))
    if (!open.length) return null
    const fresh = daily ? [] : open.filter(question => !recent.includes(question))
    const from = fresh.length ? fresh : open
    const question = from[Math.floor(R() * from.length)]
    used[CHATS.indexOf(question)] = true
    if (!daily) {
      recent.push(question)
      if (recent.length > RECENT) recent.shift()
    }
    return question
  },

  ask(order: TaxiOrder, src: ChatQuestion): void {
    order.qN++
    order.songAfter = this.t + NO_SONG
    const text = (words: string) => passengerText(words, order.pax)
    const left = this.answerTime(src === order.ep?.q)
    this.openQuestion(order, { src, q: text(src.q), a: src.a.map(([answer]) => text(answer)), left, left0: left })
  },

  /** s */
  answerTime(isLong: boolean): number {
    return (isLong ? ANSWER_LONG : ANSWER) + (this.ordinaryCharm('chime') ? CHIME : 0)
  },

  openQuestion(order: TaxiOrder, question: OpenQuestion): void {
    order.chatQ = question
    this.say(question.q)
    this.emit('sfx', 'msg')
    this.emit('phone')
  },

  /** @param n 0 to 2 */
  chatAnswer(n: number): void {
    const { order } = this
    const question = order?.chatQ
    const answer = question?.src.a[n]
    if (!answer || order?.stage !== 'trip') return
    const [, mood, tip, reply, choice] = answer
    if (question.songName && n === 0 && !this.daily) rememberSong(this.career, question.songName, order.pax.reg?.id)
    order.chatQ = null
    order.comfort = clamp(order.comfort + mood, 0, 100)
    if (mood > 0) order.calm = Math.max(order.calm, CALM)
    const isOwn = question.src === order.ep?.q
    if (isOwn) order.regFlag = choice ?? String(n)
    if (isOwn && question.src.gift) order.regGift = (order.regGift ?? 0) + tip
    else if (this.tripEarning(order)) order.chatTip += tip
    if (mood >= GOOD_ANSWER) this.count('chatGood')
    order.qT = this.t + between(this.chance, AFTER_ANSWER[order.pax.tag.id === 'chatty' ? 'chatty' : 'most'])
    this.say(reply)
    this.emit('sfx', mood > 0 ? 'ok' : 'bad')
    this.emit('phone')
  },
} satisfies TaxiRoom

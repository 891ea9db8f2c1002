/*
 * Plays the regulars' stories through the episode resolver and the simulator, checking text
 * lengths, answers carried into later episodes, reunions, tourists' visits and remarks on a
 * changed car. A driver is a simulator whose speech and toasts are recorded; offerOf fetches one
 * regular's offer, and begin takes an offer as far as the started trip. The texts must be
 * installed before any of this.
 */
import { expect, test } from 'vitest'
import type { Career, Regular } from '../../career/record'
import { rng } from '../../core/random'
import { newFam } from '../../family/record'
import { album } from '../../family/wishes/album'
import { newGame } from '../../shell/save/defaults'
import type { Sim, SimOptions } from '../../sim/sim'
import { dayShift, straightDrive } from '../../sim/test-drive.fixture'
import { CARS } from '../garage/cars'
import { REGULARS, regById, regEp } from '../regulars/regulars'
import { ROSTER } from '../regulars/roster'
import type { TaxiOffer } from '../types'
import type { Variant } from './episodes'
import { TAGS } from './passenger-kinds'
import { REG_CAR_LINES, regCarLine, regReunion } from './reunions'
import { installTexts } from './texts/install'
import { PEOPLE } from './texts/regulars/install'
import { REG_VOICES, regTour, regTourNote, regVoiceComment } from './visitors'

// The tables of reunions and car remarks start empty, so this has to run before a test reads them.
installTexts()

/**
 * Lists a value and whatever is nested in it, strings included, parents first. It has no guard
 * against cycles, so it suits plain data trees only.
 */
const nodesIn = (node: unknown): unknown[] => [
  node,
  ...(node && typeof node === 'object' ? Object.values(node).flatMap(nodesIn) : []),
]

/** Every episode of a regular, after each answer that he can get and after none. */
function versionsOf(id: string) {
  const regular = regById(id)!
  // The answer records that can exist before the episode at hand. They grow from episode to
  // episode, since a later text may hang on any earlier answer.
  let pasts: Record<string, unknown>[] = [{}]
  return regular.eps.map((_, ep) => {
    // Each past is combined with the three housing states, so the first episode gives 1 × 3 = 3
    // versions.
    const versions = pasts.flatMap(f =>
      (['none', 'loan', 'paid'] as const).map(home => regEp(regular, { ep, f }, { home })!),
    )
    // Element 4 of an answer is the key it is saved under, and 'quiet' is saved when none was
    // given. Three answers make 4 keys, each with and without the mark for being in time, so 8
    // pasts lead into the second episode and give 8 × 3 = 24 versions.
    const keys = ['quiet', ...versions[0].q!.a.map(answer => answer[4])]
    pasts = pasts.flatMap(f =>
      keys.flatMap(key => [
        { ...f, [ep]: key },
        { ...f, [ep]: key, [`t${ep}`]: 1 },
      ]),
    )
    return versions
  })
}

test.each(ROSTER)('$id: every version fits the phone, and hangs on an answer that can be given', ({ id, episodes }) => {
  const story = versionsOf(id)
  expect(story).toHaveLength(episodes)
  // Most characters that a speech bubble and an answer button may hold; the memo shares the
  // button's limit.
  const [bubble, button] = id === 'leo' ? [48, 14] : [30, 12]
  // Offending texts are collected rather than asserted one by one, so a failure shows them
  // together. The mark ｜ splits a companion's name from her words in speech, so questions,
  // comments and memos may not contain it. An unknown tag or a count of answers other than three
  // is reported by the memo.
  const faults = story
    .flat()
    .flatMap(({ greet, lines, q, bye, cmt, memo, tag = 'normal' }) => [
      ...[greet, ...lines!, q!.q, bye, cmt, ...q!.a.map(answer => answer[3])].filter(
        text => text!.length > bubble || text!.includes('{'),
      ),
      ...[memo, ...q!.a.map(([answer]) => answer)].filter(text => text!.length > button),
      ...[q!.q, cmt, memo].filter(text => text!.includes('｜')),
      ...(TAGS[tag] && q!.a.length === 3 ? [] : [memo]),
    ])
  expect([...new Set(faults)]).toEqual([])
  const variants = nodesIn(PEOPLE[id]).filter((node): node is Variant<unknown> => Object.hasOwn(Object(node), 'by'))
  // Only a single digit names an earlier answer; marks, housing and pets are skipped. The listed
  // versions must be among that episode's answers, but an answer without a version is fine, as it
  // takes the else branch.
  for (const { by, else: _, ...versions } of variants.filter(({ by }) => /^\d$/.test(by))) {
    expect(story[+by][0].q!.a.map(answer => answer[4])).toEqual(expect.arrayContaining(Object.keys(versions)))
  }
})

test('no two people say the same', () => {
  // Two versions of an episode may share one question.
  const records = new Set(nodesIn([PEOPLE, REG_VOICES]).filter(node => typeof node === 'object'))
  // Only strings with a sentence mark are compared, so short labels may repeat. Because the set
  // holds objects, a question shared by two versions counts once, while the same sentence in two
  // records is caught.
  const texts = [...records]
    .flatMap(record => Object.values(record ?? {}))
    .filter(node => typeof node === 'string' && /[。！？]/.test(node))
  expect(texts.filter((text, i) => texts.indexOf(text) !== i)).toEqual([])
})

function driver() {
  const said: string[] = []
  const told: unknown[] = []
  const emit: SimOptions['emit'] = (type, ...[text, who]) => {
    if (type === 'say') said.push(`${who}：${text}`)
    if (type === 'toast') told.push(text)
  }
  // Just the parts of a career needed here, with a mortgage still running at 1 of 9 terms.
  const career = {
    ...newGame().career,
    roads: { a: {} },
    homeEstate: { mortgage: { paidTerms: 1, totalTerms: 9 } },
  } as unknown as Career
  return { sim: straightDrive({ career, shift: dayShift(), emit }), said, told }
}

/**
 * Drops whatever order is running without finishing it, then skips the pickup by setting the stage
 * to ready before the meter starts.
 */
function begin(sim: Sim, offer: TaxiOffer) {
  sim.order = null
  Object.assign(sim, { offer })
  sim.accept()
  const order = sim.order! as NonNullable<Sim['order']>
  order.stage = 'ready'
  sim.startTrip()
  return order
}

function offerOf(sim: Sim, id: string): TaxiOffer {
  return sim.offerOf(sim.regularsNow(10, false).find(({ regular }) => regular.id === id)!, 10)
}

test.each([0, null])('shift after shift, every story of the home city is told to its end (answer %s)', answer => {
  const { sim, said } = driver()
  const { career } = sim
  const locals = REGULARS.filter(({ city, route }) => !city && !route)
  // A story is over once its regular has also had a ride after the last episode. jiyeon is excused
  // from that ride, but the check of ep below still asks for all her episodes.
  const isOver = () => locals.every(({ id }) => id === 'jiyeon' || career.regs[id]?.reunions)
  // The cap turns a story that gets stuck into a failed assertion instead of an endless loop.
  for (let shift = 0; shift < 3000 && !isOver(); shift++) {
    career.days++
    career.taxiShifts++
    // The hour rotates through morning, afternoon and evening, so rides bound to one part of the
    // day get their turn.
    const offer = sim.regOffer([9, 14, 19.5][shift % 3])
    if (!offer) continue
    // Emptied in place, because emit keeps pushing into this same array.
    said.length = 0
    const order = begin(sim, offer)
    sim.t += 12
    sim.chatTick(0)
    // Without an answer the question is left to lapse, which is saved as 'quiet'.
    if (answer === null) sim.chatTick(30)
    else sim.chatAnswer(answer)
    order.stage = 'alight'
    sim.finish()
    const { q } = order.ep!
    expect(said.length, offer.pax.name).toBeGreaterThanOrEqual(q ? 4 : 2)
    // Each answer to a gift question carries the same yuan, so the first one's amount will do; an
    // unanswered one pays nothing.
    expect(order.result!.regGift).toBe(q?.gift && answer !== null ? q.a[0][2] : 0)
  }
  expect(isOver()).toBe(true)
  expect(locals.map(({ id }) => career.regs[id].ep)).toEqual(locals.map(({ eps }) => eps.length))
  expect(career.regs.wang.f[0]).toBe(answer === null ? 'quiet' : 'a')
})

test('an answer comes back, and what is no answer takes the default', () => {
  const greeting = (choice: unknown) => regEp(regById('wang')!, { ep: 2, f: { 0: choice } })!.greet
  expect(greeting('b')).toBe('第一名！《过大年》锣一响，评委都站起来了！')
  // None of these is a listed version: 'by' is split off before the lookup, 'constructor' is only
  // inherited, and the object is refused by its type.
  for (const odd of ['', 'quiet', 'by', 'constructor', { toString: 1 }]) expect(greeting(odd)).toBe(greeting('a'))
  // The reunion repeats the last episode's way without its question; its lines are his news, then
  // the remark on the driver's housing.
  const reunion = regReunion(regById('zhou')!, { f: { t2: 1 } }, { home: 'paid' })!
  expect([reunion.dest, reunion.q, reunion.lines![1]]).toEqual(['大学城奶茶店', undefined, PEOPLE.zhou.home.paid])
})

test('the album knows whether the exam was reached in time', () => {
  // The two records differ only in t2, the mark for reaching episode 2 in time, so the closing
  // entry must hang on it.
  const entry = (f: Regular['f']) =>
    album({
      ...newGame().career,
      fam: { ...newFam(), picked: true },
      regs: { zhou: { ep: 4, last: 1, f, reunions: 0 } },
    }).at(-1)!.text
  expect(entry({ t2: 1 })).toContain('准时')
  expect(entry({})).toContain('差了五分')
})

test('a visitor speaks in his own voice or not at all, and a companion under her own name', () => {
  const { sim, said } = driver()
  const order = begin(sim, offerOf(sim, 'luca'))
  said.length = 0
  sim.react('brake')
  sim.say('师傅好')
  sim.react('red')
  // The brake and the greeting leave nothing here; only the red light has a line in his voice.
  expect(said).toEqual([`Luca：${REG_VOICES.sign!.say.red[0]}`])
  order.flags.red = true
  expect([4, 5].map(stars => regVoiceComment(order, stars))).toEqual([REG_VOICES.sign!.cmt.red[0], order.ep!.cmt])
  begin(sim, offerOf(sim, 'jiyeon'))
  sim.say('秀彬｜安宁哈塞哟！')
  expect(said.slice(1)).toEqual([expect.stringMatching(/^智妍：你好/), '秀彬：安宁哈塞哟！'])
})

test('who cannot hear types from the kerb, also when he is called', () => {
  const { sim, told } = driver()
  Object.assign(sim, { offer: offerOf(sim, 'luca') })
  sim.accept()
  sim.contact('msg')
  sim.contact('call')
  sim.pickupTick(sim.order!, sim.order!.patience * 0.7)
  expect(told).toEqual(Array(3).fill(expect.stringMatching(/^Luca：【手机】/)))
})

test('tourists say farewell on their last shift, and only one of them comes back', () => {
  const [jiyeon, luca] = [regById('jiyeon')!, regById('luca')!]
  const met = { ep: 1, visit: 1, from: 10 }
  // Met from shift 10 with one episode told, she rides on 11, says farewell on 12 and is gone from
  // 13 on, still so at 99.
  expect([11, 12, 13, 99].map(shift => regTour(jiyeon, met, shift))).toMatchObject([
    { ep: 1, last: false },
    { ep: 2, last: true },
    { here: false },
    { here: false },
  ])
  expect([11, 13].map(shift => regTourNote(jiyeon, met, shift))).toEqual(['正在旅游', '已回国'])
  // Luca is away on shift 28, but 39 opens a new visit at episode 3, although the record says 1.
  expect([13 + 15, 13 + 26].map(shift => regTour(luca, met, shift))).toEqual([
    { here: false },
    { here: true, start: true, ep: 3, last: true },
  ])
})

test('another car is noticed, and the same one never', () => {
  const remarks = (car: string) => {
    const { sim } = driver()
    sim.career.regs.zhou = { ep: 1, last: -1, f: {}, reunions: 0, car: car || sim.car.id }
    // The day is part of the seed for noticing a car, so 20 days give 20 separate draws. At the
    // usual chance of 0.55 about 11 would succeed, and asking for more than 4 leaves room.
    return Array.from({ length: 20 }, (_, day) => {
      sim.career.days = day
      return begin(sim, offerOf(sim, 'zhou')).carSay
    }).filter(Boolean).length
  }
  expect([remarks(''), remarks('c8') > 4]).toEqual([0, true])
  const R = rng(1)
  const heard = new Set(
    Array.from({ length: 99 }, () => regCarLine(regById('zhou')!, 'c4', CARS.find(({ id }) => id === 'c5')!, R)),
  )
  // Equality demands that each possible line turns up within the 99 seeded draws, so a longer list
  // of remarks may need more of them. The cheaper-car remarks apply because c5 costs less than c4.
  expect(heard).toEqual(new Set([...REG_CAR_LINES.car.c5, ...REG_CAR_LINES.down, PEOPLE.zhou.car]))
})

/*
 * Runs the questions and song requests of a ride without driving: `ride` puts an order in mid-trip
 * straight onto a sim, and `wait` moves time through `chatTick` alone. A question appears in
 * `order.chatQ` when its time has come, and an answer or the time limit clears it; mood, tip and
 * speech then show what it did. Draws are fixed at 0.5, so times can be checked to a fraction of a
 * second. Each ride has its own sim, order and list of speech, while `CHATS` is shared by the
 * tests.
 */
import { describe, expect, it, test } from 'vitest'
import type { Career, DailyRun } from '../../career/record'
import type { Sim, SimOptions } from '../../sim/sim'
import { dayShift, straightDrive, TICK } from '../../sim/test-drive.fixture'
import { TAGS } from '../passengers/passenger-kinds'
import type { ChatQuestion, TaxiOrder } from '../types'
import { CHATS } from './quiz-questions'
import { chooseSong } from './songs'

/** A ride without an end. The passenger doesn't ask for songs unless told so. */
function ride(kind: string, more: Partial<TaxiOrder> = {}, options: Partial<SimOptions> = {}) {
  const said: string[] = []
  const sim = straightDrive({
    charm: '',
    chance: () => 0.5,
    emit: (...[type, text]: unknown[]) => {
      if (type === 'say') said.push(String(text))
    },
    ...options,
  })
  // Holds just a part of an order, hence the cast. `qT` is the time in seconds to the next
  // question, and `qMax` limits how many come: with 0 there is room for a song request alone.
  const order = {
    ...{ stage: 'trip', comfort: 60, calm: 0, cd: {}, flags: {}, startT: 0, startZ: 30, fareRoute: null, destZ: 9999 },
    ...{ qN: 0, qMax: 4, qT: 10, used: {}, chatQ: null, chatTip: 0, ep: null, R: () => 0.5, songPlanned: false },
    pax: { name: '', sex: 'female', ageGroup: 'adult', tail: '1234', tag: TAGS[kind] },
    ...more,
  } as unknown as TaxiOrder
  sim.order = order
  return { sim, order, said }
}

function wait(sim: Sim, seconds: number): void {
  for (let i = Math.round(seconds / TICK); i > 0; i--) {
    sim.t += TICK
    sim.chatTick(TICK)
  }
}

describe('a question', () => {
  it('is answered, which moves the mood and earns a tip; the next comes later', () => {
    const { sim, order, said } = ride('chatty')
    wait(sim, 9.9)
    expect(order.chatQ).toBeNull()
    wait(sim, 0.2)
    const { src } = order.chatQ!
    const [, mood, tip, reply] = src.a[0]
    // The answers are 0 to 2, so 3 leaves the question open.
    sim.chatAnswer(3)
    expect(order.chatQ).not.toBeNull()
    sim.chatAnswer(0)
    // The second call finds no question and changes nothing, or mood and tip would count twice.
    sim.chatAnswer(0)
    expect(order).toMatchObject({ chatQ: null, comfort: 60 + mood, chatTip: tip, calm: mood > 0 ? 3 : 0 })
    expect(said).toEqual([src.q, reply])
    // With these draws the next question comes about 21 s after the answer: not yet at 20.8, but
    // by 21.2.
    wait(sim, 20.8)
    expect(order.qN).toBe(1)
    wait(sim, 0.4)
    expect(order.qN).toBe(2)
    expect(order.chatQ!.src).not.toBe(src)
  })

  it('does not cover what was said a moment ago', () => {
    const { sim, order } = ride('chatty')
    wait(sim, 9.9)
    // Due at 10 s, the question now waits until about 3 s after this speech: it isn't there at
    // 12.8 s, but it is at 13.
    sim.say('说到哪儿了？')
    wait(sim, 2.9)
    expect(order.chatQ).toBeNull()
    wait(sim, 0.2)
    expect(order.chatQ).not.toBeNull()
  })

  it('that nobody answers costs a little; a verdict on the phone stops its clock', () => {
    const { sim, order, said } = ride('chatty')
    wait(sim, 10.1)
    Object.assign(sim, { verdictView: {} })
    wait(sim, 60)
    // Of the 12 s for an answer about 0.1 had gone before the verdict came; the 60 s under it take
    // nothing.
    expect(order.chatQ?.left).toBeGreaterThan(11.8)
    Object.assign(sim, { verdictView: null })
    wait(sim, 12)
    expect(order).toMatchObject({ chatQ: null, comfort: 58 })
    expect(said).toHaveLength(2)
  })

  // The chime adds 5 s to the usual 12, but in a challenge it has no effect.
  it.each<[string, Partial<SimOptions>, number]>([
    ['', {}, 12],
    [', with the chime', { charm: 'chime' }, 17],
    [', with the chime in a challenge', { charm: 'chime', shift: dayShift({ daily: { seed: 1 } as DailyRun }) }, 12],
  ])('leaves time to answer%s', (_, options, left0) => {
    const { sim, order } = ride('chatty', { qT: 0 }, options)
    wait(sim, TICK)
    expect(order.chatQ?.left0).toBe(left0)
  })

  it('comes from the own kind, never twice in a ride, and then no more', () => {
    const { sim, order } = ride('racer', { qMax: 99 })
    const asked: ChatQuestion[] = []
    // Thirty rounds are more than this kind has questions for, so the supply runs dry and `qMax`
    // drops from 99 to the number asked.
    for (let i = 0; i < 30; i++) {
      order.qT = 0
      wait(sim, TICK)
      if (order.chatQ) asked.push(order.chatQ.src)
      sim.chatAnswer(0)
    }
    expect(asked.length).toBeGreaterThan(0)
    expect(new Set(asked).size).toBe(asked.length)
    expect(asked).toEqual(expect.arrayContaining(CHATS.filter(({ tags }) => tags?.includes('racer'))))
    expect(order.qMax).toBe(asked.length)
  })
})

it('is asked at its hours only, and never in a challenge, where everyone is asked the same', () => {
  CHATS.push({ q: '吃了吗？', a: [], tags: ['bride'], when: { h: [9, 20] } })
  const isAsked = (hour: number, daily?: DailyRun) => {
    const { sim, order } = ride('bride', {}, { shift: dayShift({ clock: hour * 60, daily }) })
    return !!sim.drawQuestion(order)
  }
  // Noon lies within [9, 20] and 23 does not. In a challenge the question stays out even at noon,
  // or the hour of play would change what is asked.
  expect([isAsked(12), isAsked(23), isAsked(12, { seed: 1 } as DailyRun)]).toEqual([true, false, false])
  // The list is shared with the tests below, so the added question has to go again.
  CHATS.pop()
})

it('a regular asks his own question first, and his story remembers the answer, or the silence', () => {
  const q: ChatQuestion = {
    q: '？',
    a: [
      ['好', 2, 8, '谢谢', 'yes'],
      ['不', 0, 0, '哦'],
      ['嗯', 0, 0, '哦'],
    ],
    gift: true,
  }
  const story = (answer?: number) => {
    const { sim, order } = ride('normal', { ep: { dest: '', km: [1, 2], q }, songPlanned: true })
    wait(sim, 10.1)
    if (answer !== undefined) sim.chatAnswer(answer)
    // 15.1 s outlast the 12 s for an answer, so a question left alone ends as silence.
    wait(sim, 15.1)
    return [order.regFlag, order.regGift, order.chatTip]
  }
  // The fifth entry of an answer is the flag, here `yes`; without one its index serves, as the
  // text `2`. With `gift` the tip of 8 goes to `regGift`, and `chatTip` stays 0.
  expect([story(0), story(2), story()]).toEqual([
    ['yes', 8, 0],
    ['2', 0, 0],
    ['quiet', undefined, 0],
  ])
})

// Avoiding repeats gives way when there is no choice: with both of two songs played lately the
// older, a, is taken, and a single song comes again. In a challenge no previous song is named,
// though the regular has heard one.
test.each<[string, Partial<Career>, string | null, boolean, name: string | RegExp, previous: string]>([
  ['what was not played lately', { playlist: ['a', 'b', 'c'], songRecent: ['a', 'c'] }, null, false, 'b', ''],
  ['not what the regular heard', { playlist: ['a', 'b'], regSongs: { wang: 'a' } }, 'wang', false, 'b', 'a'],
  ['the other one of two', { playlist: ['a', 'b'], songRecent: ['a', 'b'] }, null, false, 'a', ''],
  ['the only one again', { playlist: ['a'], songRecent: ['a'], regSongs: { wang: 'a' } }, 'wang', false, 'a', 'a'],
  ['one of everybody without a playlist', { playlist: [] }, null, false, /..../, ''],
  ['whatever in a challenge', { playlist: ['a'], songRecent: ['a'], regSongs: { wang: 'a' } }, 'wang', true, 'a', ''],
])('a song: %s', (_, career, regular, daily, name, previous) => {
  const chosen = chooseSong(career, 7, regular, daily)
  expect(chosen.name).toMatch(name)
  expect(chosen.previous).toBe(previous)
})

it('a song is asked for once, in a calm moment; a regular remembers it when it was played', () => {
  const career = { playlist: ['晴天', '稻香'] } as unknown as Career
  const reg = { id: 'wang', ep: 0, n: 3 }
  const { sim, order, said } = ride('date', { qMax: 0, songPlanned: true }, { career })
  order.pax.reg = reg
  // While `crashCd` is above 0 the request is held back, though 31 s have passed; at 0 it comes
  // with the next step.
  Object.assign(sim, { crashCd: 1 })
  wait(sim, 31)
  expect(order.chatQ).toBeNull()
  Object.assign(sim, { crashCd: 0 })
  wait(sim, TICK)
  const { songName, a } = order.chatQ!
  expect(a[0]).toBe(`来首《${songName}》`)
  // The song counts as recent as soon as it is asked for, before any answer.
  expect(career.songRecent).toEqual([songName])
  sim.chatAnswer(0)
  expect(order).toMatchObject({ comfort: 65, chatTip: 1, chatQ: null })
  expect(career.regSongs).toEqual({ wang: songName })
  wait(sim, 100)
  expect(said).toEqual(['师傅，歌单里挑首你喜欢的吧？', '这首好听，一会儿分享给对象。'])
})

it('a stranger asks for music in one of several ways, a regular in the plainest', () => {
  const asked = (reg?: object) => {
    // The draws are the same in all twenty rides, so the wording can vary only through the digits
    // in `tail`; for a regular even these must not change it.
    const questions = Array.from({ length: 20 }, (_, i) => {
      const { sim, order } = ride('elder', { qMax: 0, songPlanned: true })
      Object.assign(order.pax, { tail: `${1000 + i}`, reg })
      wait(sim, 31)
      return order.chatQ?.q
    })
    return [...new Set(questions)]
  }
  expect(asked().length).toBeGreaterThan(1)
  expect(asked({ id: 'zhongbo', ep: 1, n: 4 })).toEqual(['师傅，歌单里挑首你喜欢的吧？'])
})

/*
 * Runs posting, the merged feed, first greetings and the trip and gift lines on plain records in
 * memory. The family helper gives each case a fresh record with a home already chosen, and a case
 * overrides just the fields it is about. Posting writes into that record, so the order of calls
 * within a test matters: later expectations build on what earlier calls left there.
 */
import { expect, test } from 'vitest'
import { pick } from '../new-home'
import { type ChatLine, type FamilyRecord, newFam } from '../record'
import { chatFeed, ensureChat, KEPT, post } from './chat'
import { giftMsgs, tripMsgs } from './replies'

const family = (more: Partial<FamilyRecord> = {}): FamilyRecord => ({ ...newFam(), picked: true, ...more })
const line = (text: string): ChatLine => ['mom', text]

test('what was said once is not said again, in no career', () => {
  const home = family({ chatSeq: 5, log: [{ w: 'mom', t: ' {ba}好 ', d: 1, s: 9 }] })
  post(home, [line('爸爸好'), line('a'), line('b')], 'bus')
  // The first line is dropped because {ba} is filled in and the spaces trimmed before comparing,
  // and because the taxi log counts too. Numbering goes on from the larger of chatSeq 5 and the
  // stored 9, so a gets 10 and b gets 11.
  expect(home.busLog).toEqual([
    { w: 'mom', t: 'b', d: 1, s: 11 },
    { w: 'mom', t: 'a', d: 1, s: 10 },
  ])
  post(home, [line('a')], 'bus', true)
  expect(home.busLog[0]).toMatchObject({ t: 'a', s: 12 })
})

test('a log keeps its newest messages', () => {
  const home = family()
  // The bound is inclusive, so one message too many is posted and "0" falls off the end.
  for (let i = 0; i <= KEPT; i++) post(home, [line(`${i}`)])
  expect([home.log.length, home.log[0].t, home.log.at(-1)!.t]).toEqual([KEPT, `${KEPT}`, '1'])
})

test('the feed is one chat: the newest telling of each line, old messages without a number last', () => {
  const home = family({
    log: [
      { w: 'mom', t: 'twice', d: 1, s: 1 },
      { w: 'mom', t: 'old', d: 3 },
    ],
    busLog: [
      { w: 'mom', t: 'twice', d: 1, s: 7 },
      { w: 'mom', t: 'same number', d: 2, s: 4 },
    ],
    freightLog: [{ w: 'dad', t: 'same number', d: 5, s: 4 }],
  })
  // Number 4 occurs in two logs, so neither copy can be ordered by it. Both join the unnumbered
  // message and sort by week: 5, 3, 2. The older telling of "twice" disappears behind bus:7.
  expect(chatFeed(home).map(({ key }) => key)).toEqual(['bus:7', 'freight:old:0', 'taxi:old:1', 'bus:old:1'])
})

test('a career is greeted on its first day, once somebody lives at home', () => {
  expect(ensureChat(family({ picked: false }), 'freight')).toBe(false)
  const home = family({ hh: 'couple' })
  expect([ensureChat(home, 'freight'), ensureChat(home, 'freight')]).toEqual([true, false])
  expect(home.freightLog).toMatchObject([{ w: 'sp', t: '开始跑跨城货运啦？货装好再出发，到了记得歇一歇。' }])
})

test.each([
  ['solo', ['parents', 'cat', '煤球又圆了']],
  ['kid', ['parents']],
  ['pup', ['parents']],
] as const)('who first chooses %s finds nobody of another home in the chat', (home, stay) => {
  const unchosen = family({ picked: false })
  post(unchosen, [line('煤球又圆了'), ['cat', 'cat'], line('parents')])
  pick(unchosen, home, 'bus')
  // Newest first. The mother's line goes as well when it names a cat that the chosen home doesn't
  // have.
  expect(unchosen.log.map(({ t }) => t)).toEqual(stay)
})

test.each([
  ['folks', { origin: 'haizhou', end: 'haizhou', km: 0.4 }, ['兜了 1 公里又回海州了？早点歇着。']],
  [
    'kid',
    { origin: 'linchuan', end: 'yunhu', km: 80.5, place: { kind: 'spot', name: '观景台', mark: 'tower' } },
    ['{ba}，观景台好玩吗？下次带我去！', '开了 81 公里到观景台了？观景台上能看到整个湖吧。'],
  ],
  ['solo', { origin: 'linchuan', end: 'nowhere', km: 3 }, []],
] as const)('a road trip of %s is talked about', (hh, trip, texts) => {
  expect(tripMsgs(family({ hh }), trip).map(([, text]) => text)).toEqual(texts)
})

test('the present comes from the father, and the spouse calls him so', () => {
  expect(giftMsgs(family({ hh: 'couple' }), 888, 'bus')).toEqual([
    ['dad', '收到你分享的游戏了！给你转了 ¥888，图个吉利。跑公交辛苦了，到总站歇一歇。'],
    ['sp', '爸非要给，你就收着吧。'],
  ])
})

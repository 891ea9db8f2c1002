/*
 * Follows a friend's result on its way in, by link or launch data, and on its way out with a
 * comment. Links are built here and read back, so a broken, foreign or excessive one has to end as
 * null, not as an exception. The last test joins both ways by feeding the outgoing snapshot to the
 * reader.
 */
import { expect, test } from 'vitest'
import { readChallenge } from './challenge'
import { commentText, snapshot } from './comment'
import { findSnapshot } from './launch-data'
import { aDay } from './notes/examples.fixture'

/**
 * The second parameter shows that reading stops at `&`.
 */
const link = (text: string, mark = '?') =>
  `https://game.example/${mark}miniToolSnapshotInfo=${encodeURIComponent(text)}&from=note`
const sent = (fields: string) => link(`{"k":"vq1",${fields}}`)
const PLAIN = { n: 121, t: 7, s: 0, d: 0 }

// JSON turns 1e999 into Infinity, which voids the challenge in `n` but becomes 0 in `s` and `d`.
// An unusable `dd` is dropped alone. In the last row "not" stands before the name, so the name no
// longer follows `?`.
test.each<[string, object | null]>([
  [sent('"n":120.6,"t":"7","s":4.63,"d":3'), { ...PLAIN, s: 4.63, d: 3 }],
  [link('{"k":"vq1","n":121,"t":7}', '#'), PLAIN],
  [sent('"n":121,"t":7,"dd":20261026'), { ...PLAIN, dd: 20261026 }],
  [sent('"n":121,"t":7,"dd":20200101'), PLAIN],
  [sent('"n":121,"t":7,"dd":20261099'), PLAIN],
  [sent('"n":121,"t":7,"s":1e999,"d":1e999'), PLAIN],
  [sent('"n":121,"t":7,"s":9'), { ...PLAIN, s: 5 }],
  [sent('"n":1e999,"t":7'), null],
  [sent('"n":1e308,"t":7'), null],
  [sent('"n":1234567,"t":7'), null],
  [sent('"n":2400,"t":31'), { ...PLAIN, n: 2400, t: 31 }],
  [sent('"n":null,"t":7'), null],
  [sent('"n":121'), null],
  [link('{"k":"vq2","n":121,"t":7}'), null],
  [link('{"k":'), null],
  ['https://game.example/?miniToolSnapshotInfo=%E0%A4%A', null],
  [sent('"n":121,"t":7').replace('?', '?not'), null],
])('%s', (address, challenge) => expect(readChallenge(address)).toEqual(challenge))

test('launch data is searched four levels deep, and comes before the address', () => {
  const nested = (depth: number): object =>
    depth ? [nested(depth - 1)] : { miniToolSnapshotInfo: { k: 'vq1', n: 5, t: 1 } }
  const hostile = {
    get first(): never {
      throw new Error('not for you')
    },
    miniToolSnapshotInfo: null,
    second: nested(0),
  }
  // Four arrays around the snapshot are searched, a fifth is not, so the address's 121 stands. A
  // getter that throws must not end the search.
  const goals = [nested(4), nested(5), hostile, 'text'].map(
    data => readChallenge(sent('"n":121,"t":7'), findSnapshot(data))?.n,
  )
  expect(goals).toEqual([5, 121, 5, 121])
})

test('what goes out with a comment comes in as the same challenge', () => {
  const day = aDay({ daily: { key: 20261105 }, title: null })
  expect(readChallenge('', snapshot(day))).toEqual({ n: 486, t: 9, s: 4.8, d: 12, dd: 20261105 })
  expect(commentText(day)).toBe(
    '我跑11月5日的今日挑战带回家 ¥486.4（9 单 ★4.8），同一班、同样的订单，点开小工具来跑赢我！',
  )
  expect(commentText(aDay({ beat: true }))).toBe(
    '挑战成功！我一班带回家 ¥486.4（9 单 ★4.8，称号「起步之王」），下一个谁来？',
  )
})

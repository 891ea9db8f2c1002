/*
 * Pins down the wording of the notes that players share, from an example record to the finished
 * title, text and card. The made records go through a model builder and then receiptNote, or
 * straight into a note function, and the results are compared with literal Chinese strings.
 * Changing a phrase, a rounding or a title's length limit therefore shows up here first. The tests
 * share no state and can run in any order.
 */
import { expect, test } from 'vitest'
import { cut, noteAccepted } from '../posting'
import { serial } from '../screens/cards/serial'
import { dayNote } from './day'
import {
  aBusRun,
  aDay,
  aFamilyLife,
  aHaul,
  aRiderShift,
  aTrip,
  BUS,
  FREIGHT,
  kingOver,
  LINE,
  someSavings,
} from './examples.fixture'
import { famNote, shortMoney } from './family'
import type { Note, PosterModel } from './note'
import { busModel, deliveryModel, freightModel, type ReceiptModel, receiptNote, tripModel } from './receipts'
import { cashNote, gameNote } from './savings'
import { MOMENT } from './texts'

/**
 * The cast holds for cover and ticket cards. A roads card carries TurfStats, which has neither
 * heading nor rows.
 */
const cardOf = ({ card }: Note) => card.model as PosterModel
/**
 * Adds the mortgage terms that a ReceiptModel lacks, 0 meaning no line about a loan. Spreading
 * null adds no fields, so an unreadable receipt would show up as missing fields inside receiptNote
 * and not here.
 */
const noteOf = (model: ReceiptModel | null) => receiptNote({ ...model!, mortgageRemainingTerms: 0 })

test('a note counts as accepted unless the host says otherwise', () => {
  // A string is searched for cancel, fail or error in either case; an object is refused by its
  // flags before its words are looked at.
  const refusals = [false, 'CANCEL', { preview: true }, { canceled: 1 }, { success: false }, { ok: false }]
  const more = [{ errMsg: 'postNote:fail' }, { ok: true, status: 'ERROR' }]
  expect([...refusals, ...more].filter(noteAccepted)).toEqual([])
  // An answer of undefined or {} holds nothing that refuses, so it passes. In the last one status
  // is read before errMsg, so 'done' hides the 'fail'.
  expect([undefined, true, 'ok', {}, { status: 'done', errMsg: 'fail' }].filter(it => !noteAccepted(it))).toEqual([])
})

// An emoji takes two UTF-16 units. Cutting 车🚕 at 2 leaves half of it, which is dropped; cutting at
// 3 keeps it whole.
test('a cut never halves an emoji', () => expect([cut('车🚕', 2), cut('车🚕车', 3)]).toEqual(['车', '车🚕']))

// The limit is 20 units. The taxi's savings title comes to 19 and keeps its sum, while 送出 12
// 单，热饭送到家 has 13 and ，¥1000.0 adds 8, so 21 is too long and the sum goes.
test.each<[Note, string]>([
  [dayNote(aDay()), '今日称号「起步之王」带回家¥486.4'],
  [dayNote(aDay({ net: 1512.3, title: { name: '红灯观赏家' } })), '今日称号「红灯观赏家」'],
  [cashNote(someSavings()), '跑车第 12 天，存款 ¥2846.5'],
  [cashNote(someSavings({ ...FREIGHT, cash: -123456.7 })), '跨城送货攒家底'],
  [gameNote(someSavings(BUS)), '101 社区线，一起出车'],
  [noteOf(busModel(aBusRun({ complete: false }), LINE)), '这一班，先歇一歇，¥683.2'],
  [noteOf(freightModel(aHaul())), '这一趟，送到了海州，¥1248.0'],
  [noteOf(freightModel(aHaul({ king: kingOver('linchuan', 'haizhou') }))), '跑完枢纽联运，王者订单交付！'],
  [
    noteOf(freightModel(aHaul({ king: kingOver('linchuan', 'qinghe', 'yunling', 'haizhou') }))),
    '跑完三段联运，王者订单交付！',
  ],
  [noteOf(freightModel(aHaul({ king: kingOver('qinghe', 'haizhou') }))), '这一趟，送到了海州，¥1248.0'],
  [noteOf(tripModel(aTrip({ end: 'linchuan', spentMinor: -50 }), null)), '兜了一圈，回到落霞，¥5.0'],
  [noteOf(tripModel(aTrip(), { kind: 'sa', name: '云岭服务区' })), '开到云岭服务区歇脚，¥286.4'],
  [noteOf(deliveryModel(aRiderShift())), '送出 7 单，单单准时，¥168.3'],
  [
    noteOf(deliveryModel(aRiderShift({ delivered: 12, onTime: 12, cancelled: 1, netMinor: 10000 }))),
    '送出 12 单，热饭送到家',
  ],
])('a title has its whole amount or none: %#', ({ title }, wanted) => expect(title).toBe(wanted))

test('a card names the sum of the receipt it was shared from, blessings included', () => {
  // 100 minor units are ten yuan, so the bus run's ¥683.2 becomes ¥693.2.
  const adBuff = { lines: [], totalMinor: 100 }
  const models = [
    busModel(aBusRun({ adBuff }), LINE),
    freightModel(aHaul({ adBuff })),
    deliveryModel(aRiderShift({ adBuff })),
  ]
  expect(models.map(model => model!.value)).toEqual(['¥693.2', '¥1258.0', '¥178.3'])
})

test('a receipt that can not be read has no card', () => {
  const models = [
    busModel(aBusRun({ money: null }), LINE),
    freightModel(aHaul({ money: { netMinor: null } })),
    tripModel(aTrip({ end: 'atlantis' }), null),
    deliveryModel(aRiderShift({ delivered: 1.5 })),
  ]
  expect(models).toEqual([null, null, null, null])
})

test('a day is told with what happened in it, and no more', () => {
  const plain = dayNote(aDay({ title: null, km: 0.04, net: 700 }))
  expect(plain.text.split('\n')).toEqual([
    '今天开网约车养家，跑了 9 单，平均 ★4.8，给家里带回 ¥700.0。今晚给朵朵加个鸡翅。',
    '你能跑赢我吗？点这条笔记下面的小工具「VelmoraTessaline」就能出车，不用下载 🚕',
    '#VelmoraTessaline #网约车司机 #打工人 #模拟驾驶 #小工具',
  ])
  expect(cardOf(plain).rows).toHaveLength(6)
  const eventful = dayNote(
    aDay({ daily: { key: 20261105, name: '午间' }, hotel: 128, fines: 200, repair: 5, beat: true }),
  )
  // The s flag lets the dots cross line breaks, so the three phrases may stand in different lines
  // but must keep this order.
  expect(eventful.text).toMatch(/^今日挑战（11月5日午间）.*被罚了 ¥200.0.*谁来接下一棒/s)
  expect(cardOf(eventful).subtitle).toBe('出车第 12 天 · 今日挑战 11.5')
  // Fines of 200 and repairs of 5 share one row, and slicing from the sixth row to the end also
  // proves that nothing follows the hotel.
  expect(cardOf(eventful).rows!.slice(5).join()).toBe('罚款 + 修车,-¥205.0,住宿,-¥128.0')
})

test.each<[object, heading: string, title: string]>([
  [{ kind: 'rain' }, '开网约车养家', '小游戏里开网约车第12天，攒了¥2847'],
  [{ kind: 'bolt', staged: false }, '暴雨天也得出车', '暴雨天，在小游戏里开网约车养家'],
  [{ days: 0 }, '第一天开网约车', '这个开网约车养家的小游戏有点上头'],
  [{ cash: -120 }, '开网约车养家', '小游戏里开网约车养家，倒欠¥120了'],
  [{ cash: 123_400 }, '开网约车第 12 天', '开网约车养家小游戏，玩到第12天了'],
  [
    { ...BUS, milestone: { title: '又实现一个心愿', detail: '新冰箱' } },
    '又实现一个心愿',
    '在开车小游戏里，家又变好了',
  ],
])('the family note of %j', (life, heading, title) => {
  // A constant 0 in place of a random source makes the choice of words repeatable.
  const note = famNote(aFamilyLife(life), () => 0)
  expect([cardOf(note).heading, note.title]).toEqual([heading, title])
})

test('a staged picture is still described, and large sums are short', () => {
  expect(famNote(aFamilyLife(), () => 0).text).toContain(MOMENT.snow)
  // 99,999.6 rounds to ¥100000 and is still written out, while 123,400 is shortened to 12.3万.
  expect([-120, 99_999.6, 123_400].map(shortMoney)).toEqual(['-¥120', '¥100000', '¥12.3万'])
})

test('a ticket has its number from its date and its words', () =>
  expect(serial({ subtitle: 'a', heading: 'b', value: 'c' }, new Date(2026, 9, 25))).toBe('20261025-3742'))

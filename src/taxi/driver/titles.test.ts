/*
 * Checks which title a shift earns. Each case lays its counters over an empty day and its figures
 * over a plain shift, so that little besides the tested feat can win.
 */
import { expect, test } from 'vitest'
import type { Today } from '../../career/record'
import { newToday } from '../../career/today'
import { type ShiftFigures, TORDER, titleOf } from './titles'

/**
 * More than 60 s of realS and less than 30 s of funS, or the realistic titles count 0.
 */
const REAL = { realS: 600, funS: 0 }
const PLAIN = { trips: 3, avg: 4, tips: 0, net: 300 }

/**
 * The score is n / need * weight, doubled for a new title: 3 crashes make 2.8 and 6 near misses
 * 2.4, but an owned bumper falls to 1.4. With 4 lawful trips of 5, coach counts 0, and model
 * (2.93) beats steady (2.7).
 */
const CASES: [string, Partial<Today>, Partial<ShiftFigures>, string[], string, string?][] = [
  [
    'of two new titles the higher one wins',
    { crashes: 3, near: 6 },
    {},
    [],
    'bumper',
    '今天撞了 3 次，修车师傅都认识你了',
  ],
  ['a title that is owned counts half', { crashes: 3, near: 6 }, {}, ['bumper'], 'qiuming'],
  ['of two equal ones the first in the list wins', { greens: 8, perfects: 4 }, {}, [], 'green'],
  ['the threshold itself is enough', { reds: 2 }, {}, [], 'redlight'],
  ['one less is not', { reds: 1 }, {}, [], 'zen', '不争不抢，平平安安又一天'],
  ['stars need four trips', {}, { avg: 5 }, [], 'zen'],
  ['and are told with the trips', {}, { trips: 5, avg: 4.96 }, [], 'star', '5 单平均 ★5.0'],
  ['money is told in whole yuan', {}, { net: 1800.4 }, [], 'rich', '一班净赚 ¥1800'],
  ['nobody drove along', {}, { trips: 0 }, [], 'fish'],
  ['practice without passengers counts', { ...REAL, turnSig: 8 }, { trips: 0 }, [], 'turner'],
  ['each kerb takes two turns away', { ...REAL, turnSig: 8, turnWalk: 2 }, {}, [], 'zen'],
  ['half a minute of easy driving spoils it', { ...REAL, funS: 30, turnSig: 8 }, {}, [], 'zen'],
  ['a clean shift', { ...REAL, lawful: 4 }, { trips: 4 }, [], 'coach'],
  ['one order too fast', { ...REAL, lawful: 4 }, { trips: 5 }, [], 'model'],
]

test.each(CASES)('%s', (_, counted, figures, owned, id, desc) => {
  const today = { ...newToday([]), ...counted }
  const titles = Object.fromEntries(owned.map(title => [title, 1]))
  const title = titleOf(today, { ...PLAIN, ...figures }, titles)
  expect(title.id).toBe(id)
  if (desc) expect(title.desc).toBe(desc)
})

test('the wall has a place for every title', () => {
  // 25 feats, and the two titles for a shift without any feat: zen and fish.
  expect(new Set(TORDER).size).toBe(27)
})

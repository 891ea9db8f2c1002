/*
 * Runs rows of formatter, arguments and expected result through one shared test body, each row as
 * its own case.
 */
import { expect, test } from 'vitest'
import * as figures from './figures'

// The unit is chosen before rounding: 999 rounds to 1000 yet stays in metres. With step 5, 47
// becomes 45. A wrapped clock turns -30 into 1410 minutes, 23:30. Buff amounts are yuan, while
// formatMoney takes tenths.
test.each([
  [figures.formatMoney, [1234], '¥123.4'],
  [figures.formatMoney, [1230], '¥123'],
  [figures.formatMoney, [-4], '-¥0.4'],
  [figures.formatMoney, [0], '¥0'],
  [figures.formatMoney, [Number.NaN], '—'],
  [figures.formatYuan, [50], '¥5'],
  [figures.formatMinSec, [75], '1:15'],
  [figures.formatMinSec, [3600], '60:00'],
  [figures.formatMinutes, [59], '59 分钟'],
  [figures.formatMinutes, [60], '1小时'],
  [figures.formatMinutes, [130], '2小时10分'],
  [figures.formatDistance, [999], { value: '1000', unit: '米' }],
  [figures.formatDistance, [1000], { value: '1.0', unit: '公里' }],
  [figures.formatDistance, [47, 1, 5], { value: '45', unit: '米' }],
  [figures.formatDistance, [-20], { value: '0', unit: '米' }],
  [figures.formatClock, [1439.5], '23:59'],
  [figures.formatClock, [1500], '01:00'],
  [figures.formatClock, [-30, true], '23:30'],
  [figures.formatStars, [0], '★☆☆'],
  [figures.formatStars, [7], '★★★'],
  [
    figures.formatBuffLines,
    [
      [
        { name: 'N', amount: 12.3 },
        { name: 'N', saved: true, amount: 4 },
      ],
    ],
    'N +¥12.3 · N 省 ¥4',
  ],
] as [(...args: never[]) => unknown, unknown[], unknown][])('%o %j reads %j', (format, args, text) => {
  // Distances come back as fresh objects, so the comparison has to go by content.
  expect(format(...(args as never[]))).toEqual(text)
})

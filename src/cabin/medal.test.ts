/*
 * Checks the medal's markup as text: face colours, bars for the sub-level, clamped tiers and
 * escaped labels.
 */
import { expect, test } from 'vitest'
import { MEDAL, medal } from './medal'

test('faces are dark enough for the beige character', () => {
  expect(MEDAL.map(({ face }) => face)).toEqual(['#9c572c', '#868f9a', '#bb841b', '#938d7f', '#4499b5', '#34429c'])
})

const bars = (markup: string) => markup.match(/<rect/g)?.length ?? 0

// The sign's place in the list gives the bars, 4 is clamped to 3, and an unknown sign such as x
// gives -1 + 1 = 0.
test.each([
  ['Ⅱ', 2, 31.5],
  [4, 3, 31.5],
  ['', 0, 33.5],
  ['x', 0, 33.5],
])('sub-level %j has %i bars under a character at %d', (sub, count, y) => {
  const markup = medal(1, { sub })
  expect(bars(markup)).toBe(count)
  expect(markup).toContain(`translate(32 ${y})`)
})

test('tiers beyond the last one and before the first are the nearest', () => {
  expect([medal(7), medal(-1), medal(2.9)]).toEqual([medal(5), medal(0), medal(2)])
})

test('a label names it, and no text from outside becomes markup', () => {
  expect(medal(2, { label: true })).toContain('aria-label="金牌车主"')
  expect(medal(2, { label: true, sub: 2 })).toContain('aria-label="金牌车主 Ⅱ"')
  // Both texts try to close their attribute with a quote.
  const markup = medal(2, { label: '"><script>', cls: '"><b>' })
  expect(markup).not.toMatch(/<script|<b>/)
})

/*
 * Checks how markers turn into words and how a pet's name is cleaned, then runs the real text
 * tables through `format` for each household.
 */
import { expect, test } from 'vitest'
import * as chatLines from './chat/chat-lines'
import * as festivals from './chat/festivals'
import { HH, HH_ORDER } from './households'
import * as stories from './stories/story-texts'
import { format, petName } from './text'
import { BIG_DAYS } from './wishes/big-days'
import * as wishes from './wishes/wish-table'

// Choices follow `HH_ORDER`: `folks` is fourth and reads d, `kid` finds no third text and falls
// back to a, and the second text for `couple` is empty and stays so.
test.each([
  ['{hh:a|b|c|d|e}', 'folks', 'd'],
  ['{hh:a|b}', 'kid', 'a'],
  ['x{hh:a|}x', 'couple', 'xx'],
  ['{ba}{ba0}{sp}{spk}{shu}{ye}{nai}', 'solo', '妈妈妈老公爸爸阿姨外公外婆'],
  ['{pup}和{cat}', 'pup', '团团和{cat}'],
] as const)('%s in the household %s reads %s', (text, hh, words) => {
  expect(format(text, { who: 'ma', hh })).toBe(words)
})

// The limit of four counts code points, so an emoji is not cut in half.
test.each([
  [' 小 黑 ', '小黑'],
  ['Buddha', 'Budd'],
  ['🐶🐶🐶🐶🐶', '🐶🐶🐶🐶'],
  ['<b>"&\'`', 'b'],
  ['{|}　\n', '团团'],
  [undefined, '团团'],
])('the name %j becomes %s', (raw, name) => {
  expect(petName(raw)).toBe(name)
})

/** Every text in tables of any depth. */
const textsIn = (value: unknown): string[] =>
  typeof value === 'string'
    ? [value]
    : typeof value === 'object' && value !== null
      ? Object.values(value).flatMap(textsIn)
      : []

// `format` leaves unknown markers standing, so a misspelt one shows up as a leftover brace.
test('the family makes no mistake in its markers', () => {
  const texts = textsIn([chatLines, festivals, HH, stories, wishes, BIG_DAYS])
  const worded = texts.flatMap(text => HH_ORDER.map(hh => format(text, { who: 'ba', hh })))
  expect(worded.filter(text => /[{}]/.test(text))).toEqual([])
})

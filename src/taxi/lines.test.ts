/*
 * Checks the passengers' lines and the quiz texts for length, markers and repeats. The tests
 * gather the offending texts and compare them with an empty list, so a failure shows which to
 * change.
 */
import { expect, test } from 'vitest'
import { COMMENTS } from './comments'
import { L } from './lines'
import { CHATS } from './quiz-questions'

/** A speech bubble and a question hold this many characters, the button of an answer fewer. A destination has seven. */
const BUBBLE = 30
const BUTTON = 12

const MARKERS: [pools: RegExp, markers: RegExp][] = [
  [/[gG]reet$|Sport$/, /\{(tail|dest|parent|shu)\}/g],
  [/^callReply$/, /\{shirt\}/g],
  [/^(kid|thunderKid)$/, /\{(parent|shu)\}/g],
]

/**
 * Measures with markers filled: '去{dest}' counts 8, any other marker 4. A text of exactly `most`
 * characters still fits.
 */
const tooLong = (texts: readonly string[], most = BUBBLE) =>
  texts.filter(text => text.replace('{dest}', '金海湾婚礼酒店').replace(/\{.*?\}/g, '四个字呀').length > most)

test('every line fits its bubble and has only markers that are filled in there', () => {
  for (const [pool, lines] of Object.entries(L)) {
    // A pool without a row gets a pattern that can only match an empty text, so any `{` in its
    // lines is reported.
    const allowed = MARKERS.find(([pools]) => pools.test(pool))?.[1] ?? /$^/
    expect(
      lines.filter(text => text.replace(allowed, '').includes('{')),
      pool,
    ).toEqual([])
    expect(tooLong(lines), pool).toEqual([])
    expect(new Set(lines).size, pool).toBe(lines.length)
  }
  expect(tooLong(Object.values(COMMENTS).flat())).toEqual([])
})

test('every question fits the phone and has three answers, of which no bad one pays', () => {
  expect(tooLong(CHATS.flatMap(({ q, a }) => [q, ...a.map(answer => answer[3])]))).toEqual([])
  expect(
    tooLong(
      CHATS.flatMap(({ a }) => a.map(answer => answer[0])),
      BUTTON,
    ),
  ).toEqual([])
  // Mood 0 counts as bad too: mood 0 with tip 5 is reported, mood 1 with tip 5 is not.
  expect(CHATS.filter(({ a }) => a.length !== 3 || a.some(([, mood, tip]) => mood <= 0 && tip > 0))).toEqual([])
})

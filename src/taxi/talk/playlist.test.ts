/*
 * Checks which songs are kept, how the recent ones are ordered and where a long name is cut.
 */
import { expect, test } from 'vitest'
import { newGame } from '../../shell/save/defaults'
import { playlistSongs, rememberSong, songLabel } from './playlist'

test('a playlist keeps the first ten names', () => {
  expect(playlistSongs([7, '', ' 晴天 '])).toEqual(['晴天'])
  expect(playlistSongs(Array.from('abcdefghijkl'))).toHaveLength(10)
  expect(playlistSongs({ 0: 'a' })).toEqual([])
})

test('the last four songs are remembered once each, and what a regular heard', () => {
  const { career } = newGame()
  for (const song of ['a', 'b', 'c', 'd', 'e', 'c']) rememberSong(career, song)
  rememberSong(career, 'd', 'wang')
  // After e the list is b, c, d, e; then c moves to the end, and d after it, which gives b, e, c,
  // d.
  expect([career.songRecent, career.regSongs]).toEqual([['b', 'e', 'c', 'd'], { wang: 'd' }])
})

// Length counts UTF-16 units: nine characters and a note of two make 11, over the limit of 10, so
// the note is dropped whole.
test.each([
  ['一二三四五六七八九十', '一二三四五六七八九十'],
  ['一二三四五六七八九十百', '一二三四五六七八九十…'],
  ['一二三四五六七八九🎵了', '一二三四五六七八九…'],
])('%s is sung about as %s', (song, label) => {
  expect(songLabel(song)).toBe(label)
})

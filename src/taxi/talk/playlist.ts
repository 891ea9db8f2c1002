// The songs a player put on the playlist, and what was played lately.

import type { Career } from '../../career/record'
import { isRecord } from '../../core/checks'

export const PLAYLIST_MAX = 10
/** characters that can be typed: one pasted text could fill the storage */
export const SONG_NAME_MAX = 60
/** songs that are not asked for again at once */
const RECENT = 4
/** UTF-16 units of a name inside a line of speech */
const LABEL_MAX = 10

/** What is usable of a stored or typed playlist. */
export function playlistSongs(songs: unknown): string[] {
  if (!Array.isArray(songs)) return []
  return songs
    .filter(song => typeof song === 'string')
    .map(song => song.trim())
    .filter(Boolean)
    .slice(0, PLAYLIST_MAX)
}

/** @param regular id of the regular passenger for whom the song was played */
export function rememberSong(
  career: Pick<Career, 'songRecent' | 'regSongs'>,
  name: string,
  regular?: string | null,
): void {
  const recent: unknown = career.songRecent
  const others = (Array.isArray(recent) ? recent : []).filter(song => typeof song === 'string' && song !== name)
  career.songRecent = [...others.slice(1 - RECENT), name]
  if (!regular) return
  if (!isRecord(career.regSongs)) career.regSongs = {}
  career.regSongs[regular] = name
}

/** A long name is cut to fit into a line of speech, never through a character. */
export function songLabel(song: string): string {
  if (song.length <= LABEL_MAX) return song
  let label = ''
  for (const character of song) {
    if (label.length + character.length > LABEL_MAX) break
    label += character
  }
  return `${label}…`
}

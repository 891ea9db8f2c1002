// The playlist while it is typed: empty rows and blanks stay as they are, and the save gets what is usable of them.
import type { Game } from '../../shell/game'
import { PLAYLIST_MAX, playlistSongs, SONG_NAME_MAX } from '../../taxi/talk/playlist'

export function createPlaylistDraft(game: Game) {
  let draft = ['']

  function store(): void {
    game.data.career.playlist = playlistSongs(draft)
    void game.saves.save()
  }

  return {
    allowed: (): boolean => game.channel.runtime.capabilities.playlist !== false,

    /** @param open the page is open already; else the draft begins anew */
    songs(open: boolean): readonly string[] {
      if (!open) draft = [...game.data.career.playlist]
      if (!draft.length) draft.push('')
      return draft
    },

    act(action: string, text?: unknown): boolean {
      const [verb, place] = action.split(':')
      const row = Number(place)
      const exists = Object.hasOwn(draft, row)
      if (verb === 'song-input' && exists && typeof text === 'string') {
        // Not drawn anew: that would take the keyboard away.
        draft[row] = text.slice(0, SONG_NAME_MAX)
        store()
        return true
      }
      if (verb === 'song-add' && draft.length < PLAYLIST_MAX) draft.push('')
      else if (verb === 'song-remove' && exists) {
        draft.splice(row, 1)
        store()
      } else return false
      game.home.render()
      return true
    },
  }
}

/*
 * Draws the song names as numbered fields that report each input, with a button to remove each and
 * one to add. Rows are known by position alone, in keys, field ids and actions, so an action
 * refers to the list as last drawn. The fields are uncontrolled: song sets the starting text and
 * the browser keeps what is typed.
 */
import './playlist.css'
import { SONG_NAME_MAX } from '../../../taxi/talk/playlist'
import { Button } from '../../kit/button'
import type { PageProps } from '../pieces'

const fieldOf = (row: number): string => `playlist-${row}`

export function GaragePlaylist({ snapshot, onAction }: PageProps<{ songs: string[]; canAdd: boolean }>) {
  const { songs, canAdd } = snapshot

  /** The page has been drawn anew by then. A phone opens its keyboard only within the press. */
  function add(action: string): void {
    onAction(action)
    // songs is still the list from before the press, so its length is the position of the new row:
    // with three songs in rows 0 to 2, focus goes to playlist-3. If no such field exists, nothing
    // is focused.
    document.getElementById(fieldOf(songs.length))?.focus()
  }

  return (
    <div class="app-page playlist">
      <p class="app-help">
        歌名自动保存。乘客会从中点歌，公交车厢也会聊起你的歌单，近期听过的尽量不重复。留空使用默认歌单；这里记录歌名，不播放真实歌曲。
      </p>
      <ol class="app-grid">
        {songs.map((song, row) => (
          <li key={row}>
            <label for={fieldOf(row)}>{row + 1}</label>
            <input
              id={fieldOf(row)}
              type="text"
              aria-label={`歌名 ${row + 1}`}
              placeholder="输入歌名"
              autocomplete="off"
              maxLength={SONG_NAME_MAX}
              defaultValue={song}
              onInput={({ currentTarget }) => onAction(`song-input:${row}`, currentTarget.value)}
            />
            <Button class="quiet" action={`song-remove:${row}`} aria-label={`删除歌名 ${row + 1}`} onAction={onAction}>
              ×
            </Button>
          </li>
        ))}
      </ol>
      {canAdd && (
        <Button action="song-add" onAction={add}>
          ＋ 添加歌曲
        </Button>
      )}
    </div>
  )
}

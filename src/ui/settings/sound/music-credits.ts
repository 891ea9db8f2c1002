/** Who made the music: one entry for each piece that comes with the game. */
export interface MusicCredit {
  name: string
  /** where it plays */
  place: string
  by: string
  licence: string
  /** addresses of the piece and of the licence's text */
  source?: string
  licenceUrl?: string
}

const OURS = { by: 'Velmora 制作', licence: '游戏自有音乐' }

export const MUSIC_CREDITS: readonly MusicCredit[] = [
  { name: '回家的路', place: '首页、白天驾驶', ...OURS },
  { name: '城市入夜', place: '夜间驾驶', ...OURS },
  { name: '雪落无声', place: '雪天驾驶', ...OURS },
]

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

export const MUSIC_CREDITS: readonly MusicCredit[] = []

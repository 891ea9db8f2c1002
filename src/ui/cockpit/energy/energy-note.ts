import type { Shift } from '../../../career/record'
import type { Game } from '../../../shell/game'

/** What the energy switch has to say waits until the driver looks at the road again: the pause menu clears every notice. */
export interface EnergyNote {
  energyToast(text: string): void
  /** The drive goes on, or begins. */
  flushEnergyNote(): void
}

export function createEnergyNote(game: Game): EnergyNote {
  let note: { shift: Shift; text: string } | null = null
  const driving = (): boolean => game.mode === 'drive' && !game.paused

  return {
    energyToast(text) {
      const { shift } = game.data
      note = shift && !driving() ? { shift, text } : null
      if (!note) game.cockpit.toast(text, 'info')
    },
    flushEnergyNote() {
      const waiting = note
      note = null
      if (waiting && waiting.shift === game.data.shift && driving()) game.cockpit.toast(waiting.text, 'info')
    },
  }
}

/** Writes the live save and tells the player whether it is safe. */
export interface Saves {
  /** a save or a new game is in memory; before that nothing is written */
  loaded: boolean
  /**
   * Takes the checkpoint and starts writing in the calling turn. True once the storage read the write back; never
   * rejects. Refused while a transaction is open.
   */
  save(): Promise<boolean>
  saveStatus(): string
  updateSaveStatus(): void
}

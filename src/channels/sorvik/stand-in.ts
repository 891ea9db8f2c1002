// Stands in for the app "sorvik". Its option: `storage`, false when it has none.
import { type Shelf, standInStorage, withFaults } from '../stand-in'

export const standInHost = (shelf: Shelf) => ({
  storage: standInStorage(shelf),
  /** Its screen never turns. */
  setPreferred: (_landscape: boolean | null): boolean => false,
  ...withFaults({ postNote: async (_note?: unknown) => ({ ok: true, preview: true }) }),
})

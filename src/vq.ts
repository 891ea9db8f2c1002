// The page global VQ: the game as the start's guard, the console and page tests know it. Nothing inside reads it.
import { saveVersion } from './core/save-version'
import type { Game } from './shell/game'
import type { Archived, Parse } from './shell/storage/copies'
import type { SaveStorage } from './shell/storage/storage'
import { settle } from './shell/storage/store'

declare global {
  // biome-ignore lint/suspicious/noExplicitAny: whoever looks in from outside knows the names
  var VQ: any
}

/** What a page opened with `?debug` lays open. */
const debugHooks = (game: Game) => ({
  save: game.saves.save,
  sim: () => game.sim,
  demo: () => game.demo,
  data: () => game.data,
  renderer: () => game.renderer,
})

/** The storage as it is asked from outside, where every call begins with the key of the save. */
const storageOutside = (storage: SaveStorage) =>
  Object.assign(Object.create(storage), {
    readSave: (_: string, parse: Parse, options?: { timeout?: number }) => storage.readSave(parse, options?.timeout),
    recheck: (_: string, options?: { timeout?: number }) => storage.recheck(options?.timeout),
    set: (_: string, text: string, reset?: boolean) => storage.set(text, reset),
    restore: (_: string, id: string, current: string) => storage.restore(id, current),
    setRetaining: (_: string, text: string, original: string, id: string) => storage.setRetaining(text, original, id),
    importSave: (_: string, text: string, originals: Archived[], keepLocked?: boolean) =>
      storage.importSave(text, originals, keepLocked),
  })

export function showOutside(game: Game): void {
  const debug = new URLSearchParams(location.search).has('debug')
  globalThis.VQ = Object.assign(globalThis.VQ ?? {}, {
    haltGame: game.loop.halt,
    storage: storageOutside(game.storage),
    saveVersion,
    settle,
    ...(debug && { dbg: debugHooks(game) }),
  })
}

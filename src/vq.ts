// The page global VQ: the game as the start's guard, the console and page tests know it. Nothing inside reads it.
import type { Game } from './shell/game'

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

export function showOutside(game: Game): void {
  const debug = new URLSearchParams(location.search).has('debug')
  globalThis.VQ = Object.assign(globalThis.VQ ?? {}, {
    haltGame: game.loop.halt,
    ...(debug && { dbg: debugHooks(game) }),
  })
}

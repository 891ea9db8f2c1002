// The page global VQ: what the start's guard, the console and page tests know of the game. Nothing inside reads it.

import { rng } from './core/random'
import { boost, busKing } from './shell/console/boost'
import { debugHooks, testEndShift } from './shell/console/debug'
import type { Game } from './shell/game'
import * as driverAssist from './sim/assists/assist-records'
import { MapSim } from './sim/map-drive'
import { Sim } from './sim/sim'
import { carById } from './taxi/garage/cars'
import { redElapsed } from './world/signals'
import { World } from './world/world'

declare global {
  // biome-ignore lint/suspicious/noExplicitAny: whoever looks in from outside knows the names
  var VQ: any
}

export function showOutside(game: Game): void {
  const debug = new URLSearchParams(location.search).has('debug')
  const vq = Object.assign(globalThis.VQ ?? {}, {
    ...{ Sim, World, MapSim, rng, carById, redElapsed, driverAssist },
    storage: game.storage,
    channels: game.channel,
    audio: game.sound,
    haltGame: game.loop.halt,
    testEndShift: () => testEndShift(game),
    ...(debug && { dbg: debugHooks(game) }),
  })
  // Browsers that a tool drives see no fades, unless it is the fades that are tested.
  Object.defineProperty(vq, 'sceneFadeTest', {
    get: () => game.veil.tested,
    set(on: boolean) {
      game.veil.tested = on
    },
  })
  Object.assign(globalThis, { VQ: vq, vqBoost: () => boost(game), vqBusKing: () => busKing(game) })
}

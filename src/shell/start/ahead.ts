// Begins with the street while the game's largest file is still on its way: on a slow line the page would wait for more than
// a second and then paint for as long.
import { ebikeGeom } from '../../render/actors/ebike/baked'
import { materials } from '../../render/look/materials'

/** ms: files that a browser has kept come sooner, and nothing is to stand before them */
const PAUSE = 100
/** What is made once for the page, the most urgent first. */
const STEPS: readonly (() => unknown)[] = [materials, ebikeGeom]

function goOn(step = 0): void {
  if (globalThis.VQ?.ready || step === STEPS.length) return
  try {
    STEPS[step]()
  } catch {
    // The start meets the same error, and tells the player.
    return
  }
  setTimeout(goOn, 0, step + 1)
}

if (typeof document !== 'undefined') setTimeout(goOn, PAUSE)

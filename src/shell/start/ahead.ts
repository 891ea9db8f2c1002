// Begins with the street while the game's largest file is still on its way: on a slow line the page would wait for more than
// a second and then paint for as long.
import { materials } from '../../render/look/materials'

/** ms: files that a browser has kept come sooner, and nothing is to stand before them */
const PAUSE = 100

function begin(): void {
  if (globalThis.VQ?.ready) return
  try {
    // Made once for the page.
    materials()
  } catch {
    // The start meets the same error, and tells the player.
  }
}

if (typeof document !== 'undefined') setTimeout(begin, PAUSE)

// How a screen answers: by the id of an action that its snapshot allows now.

export interface Snapshot {
  /** The action ids that the screen may send now. */
  readonly actions?: readonly string[]
}

/** What a screen calls when the player chose something: the id, and the press or value that came with it. */
export type Act = (action: string, payload?: unknown) => void

declare global {
  /** Set to true in the console, it makes the page tell of every action that went nowhere. */
  var __VQ_ACTION_DIAGNOSTICS__: unknown
}

export function reportAction(scope: string, action: string, reason: string): void {
  if (globalThis.__VQ_ACTION_DIAGNOSTICS__ !== true) return
  console.error(`[VQ_ACTION] ${JSON.stringify({ scope, action, reason })}`)
}

/** "rate:5" → ["rate", "5"] */
export function splitAction(action: string): [verb: string, rest: string] {
  const colon = action.indexOf(':')
  return colon < 0 ? [action, ''] : [action.slice(0, colon), action.slice(colon + 1)]
}

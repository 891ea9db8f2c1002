import type { Sim } from '../sim'
import type { KnownPreview } from './target-preview'
import { nothingSaid } from './voice-prompts'

/** Where the target will stand behind the next turns, and what the navigation has said. */
export interface GuidanceState {
  preview: KnownPreview | null
  /** s, when the last junction was decided */
  decidedT: number
  said: ReturnType<typeof nothingSaid>
}

/** The operations of this folder: they alone may write `sim.guidanceState`. */
export type NavigationRoom = ThisType<Sim & { guidanceState: GuidanceState }>

export const newGuidanceState = (): GuidanceState => ({
  preview: null,
  decidedT: Number.NEGATIVE_INFINITY,
  said: nothingSaid(),
})

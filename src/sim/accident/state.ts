// What a judge of collisions has to remember. The verdicts themselves stand in the drive: phone and saves know them.
import type { Sim } from '../sim'
import type { Impact, VerdictContact, VerdictEntry } from './verdicts'

export interface AccidentState {
  /** the last one */
  impact: Impact | null
  /** when (s) the judged collisions of the last minute were */
  hits: number[]
  /** who was hit and may still be touched */
  touching: VerdictContact[]
  /** while the driver brakes: had he a reason? And when (s) he last braked hard without one */
  braking: { reason: boolean } | null
  hardBrakeT: number
}

/** The operations of this folder: they alone may write `sim.accidentState`, and these fields of the drive. */
export type AccidentRoom = ThisType<
  Sim & { accidentState: AccidentState; verdicts: VerdictEntry[]; verdictView: VerdictEntry | null; verdictSeq: number }
>

export const newAccidentState = (): AccidentState => ({
  impact: null,
  hits: [],
  touching: [],
  braking: null,
  hardBrakeT: Number.NEGATIVE_INFINITY,
})

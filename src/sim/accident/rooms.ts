/*
 * Lists the folder's groups of accident operations as one readonly tuple that keeps each group's
 * type.
 */
import { accidentFacts } from './facts'
import { hardBraking } from './hard-braking'
import { otherTurns } from './other-turn'
import { savedVerdicts } from './saved-verdicts'
import { verdicts } from './verdicts'

export const accidentRooms = [verdicts, savedVerdicts, accidentFacts, otherTurns, hardBraking] as const

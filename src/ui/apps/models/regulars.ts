// Who has ridden with the driver before, and how far each story has come.
import { shiftKind } from '../../../career/careers'
import type { Regular, Save, TaxiShift } from '../../../career/record'
import { homeStage } from '../../../taxi/home-stage'
import { regReady } from '../../../taxi/regulars/regular-offers'
import { type RegularPassenger, regEp } from '../../../taxi/regulars/regulars'

export type RegularRow =
  | { id: string; met: false; hint: string }
  /** a dot for each episode, lit when it was heard */
  | { id: string; met: true; color: string; avatar: string; name: string; dots: boolean[]; memo: string }

/** Whether a tourist is in town in the shift of this number; null for everybody else. */
export type TourNote = (regular: RegularPassenger, story: Regular, shift: number) => string | null

const HINTS = { ready: '接单时会遇到', home: '家里买了房会遇到', turf: '有了地盘会遇到' }

export function projectGarageRegulars(
  { career, shift }: Save,
  regulars: readonly RegularPassenger[],
  tourNote?: TourNote,
): { rows: RegularRow[]; met: number } {
  // A shift that waits at home is still the one in which they can be met; neither a daily challenge nor a trip counts.
  const isCounted = shiftKind({ shift }) === 'taxi' && !(shift as TaxiShift).daily
  const nextShift = career.taxiShifts + (isCounted ? 0 : 1)
  const rows = regulars.map((regular): RegularRow => {
    const { id, name, col, av, eps, need } = regular
    const story = career.regs[id]
    if (!story?.ep) return { id, met: false, hint: HINTS[regReady(regular, career) ? 'ready' : need!] }
    const last = regEp(regular, { ep: Math.min(story.ep, eps.length) - 1, f: story.f }, { home: homeStage(career) })
    const note = tourNote?.(regular, story, nextShift)
    const lead = note ? `${note} · ` : story.ep >= eps.length ? '故事完结 · ' : '上次：'
    const dots = eps.map((_, episode) => episode < story.ep && !story.miss?.includes(episode))
    return { id, met: true, color: col, avatar: av ?? name[0], name, dots, memo: lead + (last?.memo ?? '') }
  })
  return { rows, met: rows.filter(({ met }) => met).length }
}

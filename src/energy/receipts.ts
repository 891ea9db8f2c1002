// What a shift has paid for fuel and charge: a receipt for each session, the oldest of many put together.
import { r1 } from '../core/math'
import type { ShiftEnergy } from './records'
import type { EnergySession } from './refuelling'

/** Kept by one shift. */
export const MAX_RECEIPTS = 20

export interface EnergyReceipt {
  /** the session's counter; receipts are in rising order */
  seq: number
  /** kind of the station, "rescue", or "merged" */
  kind: string
  venue: string
  stationName: string
  fromLevel: number
  toLevel: number
  paidMinor: number
  minutes: number
  /** game minutes since midnight */
  clock: number

  // Of merged receipts: how many they are, and, when that is known, how many of each and the rescue money among it
  count?: number
  sessions?: number
  rescues?: number
  rescueMinor?: number
}

type Counts = Required<Pick<EnergyReceipt, 'sessions' | 'rescues' | 'rescueMinor'>>

function receipt(session: EnergySession, clock = session.startClock): Readonly<EnergyReceipt> {
  const { seq, venue, stationKind, stationName, fromLevel, level, paidMinor, minutesDone } = session
  return Object.freeze({
    seq,
    kind: venue === 'rescue' ? 'rescue' : stationKind,
    venue,
    stationName,
    fromLevel,
    toLevel: level,
    paidMinor,
    minutes: r1(minutesDone),
    clock,
  })
}

const isMerged = ({ kind }: EnergyReceipt): boolean => kind === 'merged'

/** What a receipt stands for; a merged one without a break-down counts as refuelling. */
function countsOf({ kind, paidMinor, sessions, rescues, rescueMinor, count = 1 }: EnergyReceipt): Counts {
  if (kind === 'rescue') return { sessions: 0, rescues: 1, rescueMinor: paidMinor }
  if (kind !== 'merged') return { sessions: 1, rescues: 0, rescueMinor: 0 }
  return { sessions: sessions ?? count, rescues: rescues ?? 0, rescueMinor: rescueMinor ?? 0 }
}

export const addCounts = (receipts: readonly EnergyReceipt[]): Counts =>
  receipts.map(countsOf).reduce(
    (sum, next) => ({
      sessions: sum.sessions + next.sessions,
      rescues: sum.rescues + next.rescues,
      rescueMinor: sum.rescueMinor + next.rescueMinor,
    }),
    { sessions: 0, rescues: 0, rescueMinor: 0 },
  )

/** Nulls when older merged receipts hide how many rescues there were. */
export function receiptCounts({
  receipts,
  rescueMinor = 0,
}: Pick<ShiftEnergy, 'receipts'> & { rescueMinor?: number }): {
  sessions: number | null
  rescues: number | null
} {
  const known = addCounts(receipts)
  const hidden = receipts.some(one => isMerged(one) && one.sessions === undefined)
  if (hidden && known.rescueMinor !== rescueMinor) return { sessions: null, rescues: null }
  return { sessions: known.sessions, rescues: known.rescues }
}

/** @param countable whether the whole list tells rescues from refuelling */
function merge(a: EnergyReceipt, b: EnergyReceipt, countable: boolean): EnergyReceipt {
  const known = [a, b].every(one => !isMerged(one) || one.sessions !== undefined)
  return Object.freeze({
    seq: b.seq,
    kind: 'merged',
    venue: 'merged',
    stationName: '更早的补能',
    fromLevel: a.fromLevel,
    toLevel: b.toLevel,
    paidMinor: a.paidMinor + b.paidMinor,
    minutes: a.minutes + b.minutes,
    clock: b.clock,
    count: (a.count ?? 1) + (b.count ?? 1),
    ...((known || countable) && addCounts([a, b])),
  })
}

/** Writes the receipt of a finished session, once. Null: there is none to write. */
export function post(energy: ShiftEnergy, clock?: number): { state: ShiftEnergy; receipt: EnergyReceipt } | null {
  const { session } = energy
  if (session?.phase !== 'done' || session.posted) return null
  const written = receipt(session, clock)
  const isRescue = session.venue === 'rescue'
  const state: ShiftEnergy = {
    ...energy,
    session: { ...session, posted: true },
    level: session.level,
    receipts: [...energy.receipts, written],
  }
  if (isRescue) {
    state.rescueMinor += session.paidMinor
    state.reserveUsedKm = 0
    state.stranded = null
  } else {
    state.paidMinor += session.paidMinor
  }
  if (state.receipts.length > MAX_RECEIPTS) {
    const [a, b, ...rest] = state.receipts as [EnergyReceipt, EnergyReceipt, ...EnergyReceipt[]]
    state.receipts = [merge(a, b, receiptCounts(state).sessions !== null), ...rest]
  }
  return { state, receipt: written }
}

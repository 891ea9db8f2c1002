// Whether a stored record of a shift's energy can be trusted. What fails is kept as it is, and not driven with.
import { absentOr, isAmount, isFlag, isPositive } from '../career/inspecting'
import { isCount, isRecord } from '../core/checks'
import { EPS } from './consumption'
import { addCounts, type EnergyReceipt, MAX_RECEIPTS } from './receipts'
import { type EnergySession, VENUE_FACTOR } from './refuelling'
import { STATION_KINDS, vehicle } from './vehicles'

export const ENERGY_LOST = '补能进度无法识别，请保留存档'

/** The energy in a saved shift can't be read, or belongs to another vehicle. */
export class EnergyLost extends Error {
  readonly code = 'VQ_ENERGY_STATE'

  constructor() {
    super(ENERGY_LOST)
  }
}

export type ShiftCheck = { ok: true } | { ok: false; reason: string }

type Fields = Record<string, unknown>

/** Names may be empty. */
const isString = (value: unknown): value is string => typeof value === 'string'
const isLevel = (value: unknown): value is number => isAmount(value) && value <= 1
/**
 * Own keys only: a name such as 'constructor', which objects inherit, is not found in a table.
 */
const isOneOf = (value: unknown, table: object): boolean => isString(value) && Object.hasOwn(table, value)
const every = (record: Fields, names: readonly string[], test: (value: unknown) => boolean): boolean =>
  names.every(name => test(record[name]))

/**
 * On a merged receipt these three come together or not at all.
 */
const BREAKDOWN = ['sessions', 'rescues', 'rescueMinor']
const PHASES = ['choose', 'running', 'done', 'cancelled']

/**
 * Ties the record to one vehicle: for 'taxi:c1' the profile must repeat that key, have 'taxi' as
 * its career, and agree with the vehicle table in kind and unit. Its range and cost are tested for
 * their size alone, not against the table.
 */
function knownVehicle({ version, key, profile }: Fields): boolean {
  const known = isString(key) && vehicle(key)
  if (version !== 1 || !known || !isRecord(profile)) return false
  return (
    profile.key === key &&
    profile.career === key.split(':')[0] &&
    profile.kind === known.kind &&
    profile.unit === known.unit &&
    every(profile, ['rangeKm', 'fullCostMinor', 'mult'], isPositive) &&
    Number.isInteger(profile.fullCostMinor) &&
    isAmount(profile.reserveKm)
  )
}

/**
 * A missing pause is fine, null is not. The profile can be cast because knownVehicle has found it
 * to be a record.
 */
function soundPause({ listenPause: pause, profile }: Fields): boolean {
  if (pause === undefined) return true
  return (
    isRecord(pause) &&
    (profile as Fields).career === 'taxi' &&
    isFlag(pause.wasListening) &&
    every(pause, ['stationId', 'stationName'], isString) &&
    (pause.reason === 'navigation' || pause.reason === 'station') &&
    absentOr(pause.detached, isFlag) &&
    absentOr(pause.stationExitZ, isAmount)
  )
}

/**
 * The number must lie above that of the receipt before and not above the record's own: with a last
 * of 3, the numbers 1, 3 pass and 1, 1 do not.
 */
function soundReceipt(receipt: unknown, before: number, last: number): boolean {
  if (!isRecord(receipt)) return false
  const { seq, kind, venue, fromLevel, toLevel, paidMinor, stationName, count } = receipt
  // A merged receipt stands for two or more, so its end level may lie below its start.
  const merged = kind === 'merged'
  return (
    isCount(seq) &&
    seq > before &&
    seq <= last &&
    isLevel(fromLevel) &&
    isLevel(toLevel) &&
    (merged || toLevel >= fromLevel) &&
    isCount(paidMinor) &&
    every(receipt, ['minutes', 'clock'], isAmount) &&
    isString(stationName) &&
    (merged || kind === 'rescue' || isOneOf(kind, STATION_KINDS)) &&
    (venue === 'merged' || isOneOf(venue, VENUE_FACTOR)) &&
    (!merged || (isCount(count) && count >= 2))
  )
}

function soundReceipts({ receipts, seq }: Fields): boolean {
  if (!Array.isArray(receipts) || receipts.length > MAX_RECEIPTS) return false
  // The loop stops at the first failure, so the entry before has passed by the time its seq is
  // read. The first one is compared with 0.
  return receipts.every((one, i) => soundReceipt(one, i ? receipts[i - 1].seq : 0, seq as number))
}

function soundBreakdown(receipt: EnergyReceipt): boolean {
  const fields = receipt as unknown as Fields
  if (BREAKDOWN.every(name => fields[name] === undefined)) return true
  if (receipt.kind !== 'merged' || !every(fields, BREAKDOWN, isCount)) return false
  const { sessions = 0, rescues = 0, rescueMinor = 0, paidMinor, count } = receipt
  // A count of 3 fits 2 sessions and 1 rescue. Money for rescues needs at least one rescue, and
  // can't exceed what the receipt shows as paid.
  return sessions + rescues === count && rescueMinor <= paidMinor && (rescues > 0 || rescueMinor === 0)
}

/**
 * The record keeps rescues apart while the receipts hold both: 2110 for fuel and 920 for a rescue
 * make 3030 on either side. These are whole numbers, so they can be compared exactly.
 */
const paidInAll = ({ receipts, paidMinor, rescueMinor }: Fields): boolean =>
  (receipts as EnergyReceipt[]).reduce((sum, one) => sum + one.paidMinor, 0) ===
  (paidMinor as number) + (rescueMinor as number)

/**
 * A merged receipt without a breakdown hides what part of it went to rescues. The sum shown is
 * then only a lower bound, and a larger rescueMinor passes; otherwise the two must be equal.
 */
function rescuesPaid({ receipts, rescueMinor }: Fields): boolean {
  const list = receipts as EnergyReceipt[]
  const shown = addCounts(list).rescueMinor
  const complete = list.every(one => one.kind !== 'merged' || one.sessions !== undefined)
  return complete ? shown === rescueMinor : shown <= (rescueMinor as number)
}

function soundSession({ session, seq, level }: Fields): boolean {
  if (session === null) return true
  if (!isRecord(session)) return false
  const { phase, fromLevel, level: now, targetLevel, minutesDone, minutesTotal, venue } = session
  // The session's level lies between start and target, and the record's level must follow it: 0.9
  // against a session at 1 fails. Minutes get a small tolerance too, and only a rescue must carry
  // a rescue price.
  return (
    PHASES.includes(phase as string) &&
    isCount(session.seq) &&
    session.seq === seq &&
    isLevel(fromLevel) &&
    isLevel(now) &&
    isLevel(targetLevel) &&
    fromLevel <= now &&
    now <= targetLevel &&
    Math.abs((level as number) - now) <= 1e-4 &&
    isCount(session.paidMinor) &&
    every(session, ['priceMinorPerPct', 'minutesTotal', 'minutesDone', 'startClock'], isAmount) &&
    (minutesDone as number) <= (minutesTotal as number) + EPS &&
    every(session, ['posted', 'moodApplied'], isFlag) &&
    isOneOf(venue, VENUE_FACTOR) &&
    isOneOf(session.stationKind, STATION_KINDS) &&
    every(session, ['stationId', 'stationName'], isString) &&
    (venue !== 'rescue' || isCount(session.rescuePriceMinor))
  )
}

/**
 * Before posting, no receipt may bear the session's number; afterwards exactly one does, with the
 * same payment and level, and the phase is 'done'. The rules above have already tested the fields
 * read here.
 */
function sessionPosted({ session, receipts }: Fields): boolean {
  if (!session) return true
  const { posted, phase, seq, paidMinor, level } = session as EnergySession
  const written = (receipts as EnergyReceipt[]).filter(one => one.seq === seq)
  if (!posted) return written.length === 0
  const [only] = written
  return phase === 'done' && written.length === 1 && only!.paidMinor === paidMinor && only!.toLevel === level
}

const soundStranding = ({ stranded, seq }: Fields): boolean =>
  stranded === null ||
  (isRecord(stranded) && isCount(stranded.seq) && stranded.seq <= (seq as number) && isAmount(stranded.clock))

/**
 * Once energy is switched off, neither a stranding nor a session may be left open.
 */
const soundEnd = ({ offAt, stranded, session }: Fields): boolean =>
  offAt === null || (isRecord(offAt) && every(offAt, ['clock', 'km'], isAmount) && !stranded && !session)

const UNREADABLE = '补能进度无法识别'
const LISTENING = '补能听单状态无法识别'

/** In this order: a rule may rely on those above it. */
const RULES: readonly (readonly [reason: string, test: (record: Fields) => boolean])[] = [
  [UNREADABLE, knownVehicle],
  ['补能价格无法识别', ({ profile }) => absentOr((profile as Fields).priceK, isPositive)],
  [UNREADABLE, record => every(record, ['reserveUsedKm', 'km', 'paidMinor', 'rescueMinor', 'offMinor'], isAmount)],
  [UNREADABLE, record => every(record, ['level', 'startLevel'], isLevel)],
  [UNREADABLE, record => every(record, ['seq', 'paidMinor', 'rescueMinor'], isCount)],
  [UNREADABLE, ({ warned }) => isRecord(warned) && Object.values(warned).every(isFlag)],
  [UNREADABLE, ({ nav }) => nav === null || isString(nav)],
  [LISTENING, ({ manualListenHalt }) => absentOr(manualListenHalt, isFlag)],
  [LISTENING, soundPause],
  ['补能收据无法识别', soundReceipts],
  ['补能收据次数无法识别', ({ receipts }) => (receipts as EnergyReceipt[]).every(soundBreakdown)],
  ['补能收据与费用不一致', paidInAll],
  ['救援收据与费用不一致', rescuesPaid],
  [UNREADABLE, soundSession],
  ['补能收据与进度不一致', sessionPosted],
  [UNREADABLE, soundStranding],
  [UNREADABLE, soundEnd],
]

export function checkShift(energy: unknown): ShiftCheck {
  if (!isRecord(energy)) return { ok: false, reason: '补能进度缺失' }
  // The search ends at the first failure, so the casts in later rules don't meet a record that
  // broke an earlier one.
  const failed = RULES.find(([, test]) => !test(energy))
  return failed ? { ok: false, reason: failed[0] } : { ok: true }
}

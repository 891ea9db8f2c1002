// The run under way, with the copies that it keeps.
import { isCityId } from '../../atlas/cities'
import { corridor } from '../../atlas/links'
import {
  absentOr,
  all,
  countUpTo,
  isAmount,
  isBetween,
  isFlag,
  isOfPlay,
  isOrdinal,
  isPositive,
  isText,
  oneOf,
} from '../../career/inspecting'
import type { FreightShift } from '../../career/record'
import { isCount, isNumber, isRecord } from '../../core/checks'
import { OFFENCES } from '../../sim/law/speed-limits'
import { batches, CARGO_KINDS } from '../cargo'
import { type FreightCareer, type FreightRun, PHASES, TITLE_COUNTERS } from '../record'
import { legacyRules, rules, STORED_LIMITS } from '../terms'
import { isTruckId } from '../trucks'
import { hasOnly, isShort, rule } from './checks'

/** by which sums of many small steps may differ */
const DRIFT = 1e-6

/** Sums of these can still be stored. */
const isSummable = (value: unknown): boolean => isBetween(value, 0, STORED_LIMITS.amount)
/**
 * Zero is refused too: a truck needs some extent in each direction.
 */
const isBodySize = (value: unknown): boolean => isPositive(value) && value <= STORED_LIMITS.bodyMetres

/**
 * King runs are measured over the whole chain, so they are asked about first. On generated roads
 * the floor depends on the board: 15 km pass on boards 3 and 4, which start at 12, but not on the
 * others, which start at 18. Both the offer's and the route's km go through here.
 */
function isBounded({ offer, map }: FreightRun, km: unknown): boolean {
  if (offer.king) return isBetween(km, 40, map ? 260 : 70)
  return map ? isBetween(km, 10, 100) : isBetween(km, oneOf(offer.boardVersion, [3, 4]) ? 12 : 18, 30)
}

/**
 * An open run lies after the last settled number and before the next one to be given out. With
 * settledThrough 4 and nextSeq 6 only 5 fits, and its id must be freight-5. This keeps a settled
 * run from being opened again.
 */
const isNumbered = ({ schemaVersion, seq, id }: FreightRun, { settledThrough, nextSeq }: FreightCareer): boolean =>
  schemaVersion === 1 && isCount(seq) && seq > settledThrough && seq < nextSeq && id === `freight-${seq}`

/**
 * The run carries its own offer, route, rules and truck, and this holds them against each other:
 * the truck must bear the offer's weight, and route.id must equal routeId. Rules may be older than
 * this game's, not newer. For the body only its presence is asked; inspectTerms measures it.
 */
const hasCopies = (run: FreightRun, { offer, route, vehicle } = run): boolean =>
  all(offer, isCityId, ['origin', 'destination']) &&
  offer.origin !== offer.destination &&
  oneOf(offer.cargo, CARGO_KINDS) &&
  isOrdinal(offer.quoteMinor) &&
  isPositive(offer.weight) &&
  isBetween(offer.dueSeconds, 1) &&
  [offer.km, route.km].every(km => isBounded(run, km)) &&
  isOrdinal(run.rules.version) &&
  run.rules.version <= rules.version &&
  oneOf(run.routeId, offer.king ? ['king'] : ['highway', 'provincial']) &&
  route.id === run.routeId &&
  isNumber(route.seed) &&
  isCount(route.tollMinor) &&
  isTruckId(vehicle.id) &&
  !!vehicle.body &&
  isBetween(vehicle.capacity, offer.weight) &&
  oneOf(run.forecast.kind, ['clear', 'rain', 'snow'])

/**
 * Fields under absentOr may be missing from a save, the others must be there. Keep that in mind
 * when adding one: a required field shuts out runs stored without it.
 */
const hasState = (run: FreightRun): boolean =>
  oneOf(run.phase, PHASES) &&
  all(run, isAmount, ['elapsedSeconds', 'transitSeconds', 'operationSeconds', 'km', 'damageCooldown', 'swaySeconds']) &&
  all(run, isCount, ['tollMinor', 'damageEvents']) &&
  isBetween(run.health, 0, 100) &&
  absentOr(run.fatigue, level => isBetween(level, 0, STORED_LIMITS.fatigue)) &&
  all(run, count => absentOr(count, isCount), ['storeMinor', 'storeBuys', 'towMinor', 'tows', 'swings']) &&
  all(run, amount => absentOr(amount, isAmount), ['freshKm', 'deliveryAcceptedAt']) &&
  [run.stream.seed, run.stream.state, run.routeStream.state].every(isNumber) &&
  isFlag(run.arrivalAnnounced)

/**
 * Each name serves twice in hasStats, as a field that is allowed and as one that must hold the
 * right type, so a name added here is demanded of stored stats too.
 */
const STATS = {
  flags: ['fullRun', 'brakeHeld', 'lawBroken'],
  amounts: ['realSeconds', 'funSeconds', 'loadedKm', 'snowKm'],
} as const

/**
 * Parts can't exceed their wholes: snow lies within the loaded distance, that within the run's km,
 * and both kinds of driving time within elapsedSeconds. These are sums of small steps, so DRIFT
 * forgives rounding: 12.0000004 loaded km on a run of 12 pass, 12.00001 don't. Counts are compared
 * without it.
 */
const hasStats = (run: FreightRun, stats = run.titleStats): boolean =>
  stats === undefined ||
  (hasOnly(stats, ['version', ...STATS.flags, ...STATS.amounts, ...TITLE_COUNTERS]) &&
    stats.version === 1 &&
    all(stats, isFlag, STATS.flags) &&
    all(stats, isAmount, STATS.amounts) &&
    all(stats, isCount, TITLE_COUNTERS) &&
    stats.crashes <= stats.impacts &&
    stats.swayDamage <= run.damageEvents &&
    stats.snowKm <= stats.loadedKm + DRIFT &&
    stats.loadedKm <= run.km + DRIFT &&
    stats.realSeconds + stats.funSeconds <= run.elapsedSeconds + DRIFT)

/**
 * An offer without a boardVersion has no batch to check. A king run must have board 6 on the map
 * and 5 elsewhere. The offset of the deadline may be negative.
 */
const hasBatch = ({ offer, map }: FreightRun): boolean =>
  offer.boardVersion === undefined ||
  (oneOf(offer.boardVersion, offer.king ? [map ? 6 : 5] : [2, 3, 4, 6]) &&
    isText(offer.name) &&
    isShort(offer.name) &&
    batches.some(({ id }) => id === offer.batchId) &&
    countUpTo(offer.urgency, 2) &&
    isFlag(offer.exclusive) &&
    isBetween(offer.deadlineOffset, -30, 45))

/**
 * King runs and the boards without a corridor pass unasked. Otherwise the link is looked up from
 * the two cities, and both copies must name it, so changing a link's id in the atlas would refuse
 * runs that are stored with the old one.
 */
function hasLink({ offer, route }: FreightRun): boolean {
  if (route.id === 'king' || !oneOf(offer.boardVersion, [3, 4, 6])) return true
  const link = corridor(offer.origin, offer.destination)
  return (
    !!link &&
    offer.corridorId === link.id &&
    route.corridorId === link.id &&
    offer.km === route.km &&
    isBetween(route.dueSeconds, 1) &&
    isShort(route.highwayName) &&
    (route.id !== 'highway' || route.highwayName !== '')
  )
}

export function inspectRun(shift: FreightShift, record: FreightCareer): void {
  const { freight: run, today } = shift
  // A function, so that it runs inside rule, where a throw becomes a refusal with the proper text.
  const hasClock = () => !!today && isNumber(shift.clock) && isNumber(shift.start)
  // Comes first because the later rules read the offer, route and today without asking whether
  // they are there.
  rule('当前货单不完整', () => isNumbered(run, record) && hasCopies(run) && hasState(run) && hasClock())
  rule('货运数值超出范围', () => isOfPlay(run))
  rule('货运驾驶统计无法识别', () => hasStats(run))
  rule('货单批次无法识别', () => hasBatch(run))
  rule('城际线路快照无法识别', () => hasLink(run))
  rule('货运费用无法识别', () => all(today, isSummable, ['energy', 'fines', 'repair']))
  rule('货运油电费用无法识别', () => absentOr(today.meterCost, isAmount))
}

// biome-ignore format: a list of names
const RATES = [
  'onTimeRate', 'intactRate', 'damageRate', 'maxDamageRate', 'commissionRate', 'lawRate', 'tipRate', 'reducedTipRate',
  'loadAccelerationReduction', 'loadBrakeReduction',
]

/**
 * Version 1 rules are exempt from all of this. For later ones the reduced tip can't be higher than
 * the full one, nor start at better health than counts as intact. Missing lawFlags fail, as
 * hasOnly wants a record.
 */
const hasFeeRules = ({ freight: { rules: own, lawFlags, repairPerk }, today: { bk } }: FreightShift): boolean =>
  own.version === 1 ||
  (hasOnly(lawFlags, OFFENCES) &&
    Object.values(lawFlags).every(isFlag) &&
    own.reducedTipHealth <= own.intactHealth &&
    own.reducedTipRate <= own.tipRate &&
    isRecord(bk) &&
    absentOr(bk.ins, isAmount) &&
    oneOf(repairPerk, ['ping', 'none']))

/** The weather, the rules and the truck with which it was begun. */
export function inspectTerms(shift: FreightShift): void {
  const { rain, freight: run } = shift
  // The same object under a looser type, so that its fields can be read by name from a list.
  const own: Record<string, number | undefined> = run.rules
  // No rain may be undefined or null. A plan must end after it begins, so equal a and b are
  // refused, and a missing kind is accepted beside snow.
  rule(
    '货运天气计划无法识别',
    () =>
      rain === undefined ||
      rain === null ||
      (all(rain, isNumber, ['a', 'b']) && rain.b > rain.a && oneOf(rain.kind, [undefined, 'snow'])),
  )
  // Version 1 needs the fields of legacyRules, and other versions need each key that rules has
  // now. A key added to rules is thus demanded of runs already stored under an earlier version
  // above 1.
  rule('货运规则快照无法识别', () => all(own, isSummable, Object.keys(own.version === 1 ? legacyRules : rules)))
  // Asks for no rate above 1 instead of all within 1, because a rate missing from version 1 rules
  // compares as false and so passes. Exactly 1 is allowed.
  rule('货运规则超出支持范围', () => own.intactHealth! <= 100 && !RATES.some(rate => own[rate]! > 1))
  rule('货运费用规则无法识别', () => hasFeeRules(shift))
  rule(
    '货车参数无法识别',
    () =>
      all(run.vehicle, isPositive, ['acc', 'vmax', 'energy', 'capacity']) &&
      all(run.vehicle.body, isBodySize, ['width', 'front', 'rear', 'wheelbase', 'cameraHeight']),
  )
}

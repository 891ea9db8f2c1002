// The career's record, with its last receipt.
import { isCityId } from '../../atlas/cities'
import { isLinkId } from '../../atlas/links'
import { absentOr, all, countUpTo, isAmount, isFlag, isListOf, isOrdinal, oneOf } from '../../career/inspecting'
import { isCount } from '../../core/checks'
import { shippers } from '../cargo'
import { titleConfig, titleInfo } from '../honours'
import type { FreightCareer, FreightRunReceipt, ReceiptGrowth } from '../record'
import { rules } from '../terms'
import { isTruckId } from '../trucks'
import { hasOnly, isSetOf, isShort, rule } from './checks'
import { isKingReceipt, isKingState } from './king'

/**
 * The second parameter is never passed; its default only unpacks the first. nextSeq is the number
 * of the run to come, so with nextSeq 5 at most 4 can be settled. The first van can't be missing,
 * and the selected truck must be owned. netMinor may be negative, hence a safe integer instead of
 * a count.
 */
const isProgress = (record: FreightCareer, { owned, totals } = record): boolean =>
  isCityId(record.city) &&
  isSetOf(owned, isTruckId) &&
  owned.includes('freight_van') &&
  owned.includes(record.selected) &&
  isOrdinal(record.nextSeq) &&
  countUpTo(record.settledThrough, record.nextSeq - 1) &&
  all(record, isCount, ['boardRound', 'points']) &&
  isCount(totals.runs) &&
  countUpTo(totals.delivered, totals.runs) &&
  isAmount(totals.km) &&
  Number.isSafeInteger(totals.netMinor)

/**
 * Absent is sound, and no city or link may stand twice, since inspectRecord compares the lengths
 * of these lists with the deliveries.
 */
const isExploration = ({ exploration: seen }: FreightCareer): boolean =>
  seen === undefined ||
  (hasOnly(seen, ['version', 'cities', 'corridors']) &&
    seen.version === 1 &&
    isSetOf(seen.cities, isCityId) &&
    isSetOf(seen.corridors, isLinkId))

/**
 * intact and urgent can't exceed the deliveries, while routes and cargo have fixed ceilings that
 * don't depend on them.
 */
const isGrowth = ({ growth, totals }: FreightCareer): boolean =>
  growth === undefined ||
  (hasOnly(growth, ['version', 'intact', 'urgent', 'routes', 'cargo']) &&
    growth.version === 1 &&
    all(growth, count => countUpTo(count, totals.delivered), ['intact', 'urgent']) &&
    countUpTo(growth.routes, 3) &&
    countUpTo(growth.cargo, 7))

/** Counts for some of these ids. */
const isTally = (counts: object, known: readonly { id: string }[]): boolean =>
  hasOnly(
    counts,
    known.map(({ id }) => id),
  ) && Object.values(counts).every(isCount)

/**
 * A delivery earns at most one title, so all counts together stay within the deliveries: with 5
 * delivered, 3 of steady and 2 of delivery fit, and one more title is refused.
 */
const areTitles = ({ titles, totals }: FreightCareer): boolean =>
  titles === undefined ||
  (hasOnly(titles, ['version', 'counts']) &&
    titles.version === 1 &&
    isTally(titles.counts, titleConfig) &&
    Object.values(titles.counts).reduce((sum, count) => sum + count, 0) <= totals.delivered)

/**
 * The count on the receipt must equal the tally in the record, so both have to be stored together.
 * first is true exactly when that count is 1.
 */
const isEarned = ({ title, complete }: FreightRunReceipt, { titles }: FreightCareer): boolean =>
  title === undefined ||
  (hasOnly(title, ['id', 'count', 'first']) &&
    complete &&
    !!titleInfo(title.id) &&
    isOrdinal(title.count) &&
    title.count === titles?.counts[title.id] &&
    title.first === (title.count === 1))

/**
 * A receipt may lack rulesVersion, but one from rules newer than this game's is refused. A loss is
 * allowed in netMinor.
 */
const isReceipt = (receipt: FreightRunReceipt): boolean =>
  receipt.schemaVersion === 1 &&
  absentOr(receipt.rulesVersion, version => isOrdinal(version) && version <= rules.version) &&
  all(receipt, isCityId, ['city', 'origin', 'destination']) &&
  Number.isSafeInteger(receipt.money.netMinor)

/**
 * A run gains at most 3 points, or 6 when a king run doubles them.
 */
const isGrowthLine = (growth: ReceiptGrowth, { king }: FreightRunReceipt): boolean =>
  isShort(growth.title) &&
  countUpTo(growth.gained, king?.growthMultiplier === 2 ? 6 : 3) &&
  isCount(growth.remaining) &&
  all(growth, isFlag, ['promotion', 'exclusiveUnlocked', 'expertUnlocked']) &&
  isListOf(growth.badges, badge => isShort(badge)) &&
  growth.badges.length <= 7 &&
  (growth.next === null || (isCount(growth.next.points) && isShort(growth.next.name)))

/**
 * The first broken rule throws its text, so the order decides what the player reads, and later
 * rules lean on earlier ones. The schema comes first.
 */
export function inspectRecord(record: FreightCareer): void {
  const { exploration, relations, lastReceipt: receipt } = record
  rule('货运存档版本暂不支持', () => record.schemaVersion === 1)
  rule('王者派单进度无法识别', () => isKingState(record))
  rule('货运派单记录无法识别', () => absentOr(record.dispatchSeed, seed => countUpTo(seed, 0x7fffffff)))
  rule('货运路线设置无法识别', () => oneOf(record.legacyRoads, [undefined, true]))
  rule('货运城市进度无法识别', () => isExploration(record))
  rule('货运经营进度无法识别', () => isProgress(record))
  // Needs isProgress to have vouched for totals. With 3 deliveries, a fourth city or corridor
  // can't have been reached.
  rule(
    '货运城市进度超出交付记录',
    () => !exploration || Math.max(exploration.cities.length, exploration.corridors.length) <= record.totals.delivered,
  )
  // A record without relations counts as having no tallies.
  rule('货主合作进度无法识别', () => isTally(relations ?? {}, Object.values(shippers)))
  rule('货运成长进度无法识别', () => isGrowth(record))
  rule('货运称号记录无法识别', () => areTitles(record))
  // Before the first settled run there is no receipt, and null means the same.
  if (receipt === undefined || receipt === null) return
  rule('货运称号收据无法识别', () => isEarned(receipt, record))
  rule('货运收据无法识别', () => isReceipt(receipt))
  rule('王者交付收据无法识别', () => isKingReceipt(receipt))
  // Comes after the king receipt, whose multiplier sets the limit for the points gained.
  rule('货运成长收据无法识别', () => receipt.growth === undefined || isGrowthLine(receipt.growth, receipt))
}

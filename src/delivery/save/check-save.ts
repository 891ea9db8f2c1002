// Whether the rider's part of a save is sound. It is asked before every write of every career. What only a newer game
// may know (gear, looks, periods, titles, notes) passes; the limits on lists are wider than play ever makes them.
import {
  absentOr,
  all,
  countUpTo,
  isAmount,
  isBetween,
  isDistinct,
  isFlag,
  isListOf,
  isOrdinal,
  isPositive,
  oneOf,
  type Test,
  upTo,
} from '../../career/inspecting'
import type { Save } from '../../career/record'
import { isCount, isNumber, isRecord } from '../../core/checks'
import { deliveryConfig } from '../constants'
import { DISTRICT_VERSION } from '../district/grid'
import {
  type DeliveryOrder,
  type DeliveryProfile,
  type DeliveryReceipt,
  type DeliveryRun,
  KINDS,
  TYPES,
} from '../record'
import { isRiderPose, isShift, minutesOf, type Work } from '../shift'
import { address, merchant } from '../world'

/**
 * A sound result has neither code nor reason; a failed one has both.
 */
export interface DeliveryInspection {
  ok: boolean
  /** "save-version" asks the player to update; with the other his save counts as damaged */
  code?: 'save-version' | 'delivery-save'
  /**
   * The text of the first failed check, or the message of an error that was thrown while checking.
   */
  reason?: string
}

/**
 * Each limit is itself allowed: floor 40 passes and 41 does not. The number of receipts may reach
 * 50, though 25 deliveries in play leave 20.
 */
const MOST = { receipts: 50, service: 1000, orders: 6, floor: 40 }
/**
 * Slack for sums of fractions, used for seconds within an order and for minutes on the shift's
 * clock.
 */
const ROUNDING = 1e-6

/** An empty one too. */
const isString: Test = value => typeof value === 'string'
/**
 * Such marks are either true or left out; a stored false counts as damage.
 */
const isTrue: Test = value => value === true
/**
 * An ordinal starts at 1, so this means 1 to 5 stars.
 */
const isStars: Test = value => isOrdinal(value) && value <= 5
/**
 * Looks at the values and not at the keys, which is how gear or a title with an unknown name
 * passes.
 */
const isRecordOf = (value: unknown, test: Test) => isRecord(value) && Object.values(value).every(test)
const absentOrOneOf = (value: unknown, known: readonly unknown[]) => value === undefined || oneOf(value, known)
/**
 * A missing side counts as 0. So a part of 10 without its whole fails, while a whole without its
 * part holds.
 */
const notAbove = (part = 0, whole = 0) => part <= whole

/** As `all`, but each field may be absent. */
const maybe = <T>(record: T, test: Test, fields: readonly (keyof T)[]) =>
  all(record, value => absentOr(value, test), fields)

/**
 * Income is pay, bonus, tip and rush: 160 + 32 with no others must give 192. Early and combo money
 * are shares of the bonus, so they are held below it and not added again. The claim stays outside
 * the sum.
 */
function isReceipt(value: unknown): boolean {
  const it = value as DeliveryReceipt
  return (
    isRecord(value) &&
    all(it, isString, ['orderId', 'runId', 'merchantId', 'addressId']) &&
    all(it, isCount, ['payMinor', 'bonusMinor', 'incomeMinor', 'costMinor']) &&
    maybe(it, isCount, ['tipMinor', 'rushMinor', 'earlyMinor', 'comboMinor', 'claimMinor']) &&
    it.incomeMinor === it.payMinor + it.bonusMinor + (it.tipMinor ?? 0) + (it.rushMinor ?? 0) &&
    (it.earlyMinor ?? 0) + (it.comboMinor ?? 0) <= it.bonusMinor &&
    isFlag(it.onTime) &&
    isAmount(it.deliveredAt) &&
    absentOr(it.stars, isStars) &&
    absentOr(it.title, isString)
  )
}

/**
 * The colon after the run id keeps an order of 'delivery:run:12' from passing as one of
 * 'delivery:run:1'. Times must fit the run: nothing is accepted or picked up later than its
 * present time, nor picked up before it was ready. So at 80 s a pickup at 81 is refused. Some
 * fields depend on others: an excused order must be damaged, an order upstairs needs its floor,
 * room and lift, and water in state 'need' must name a shop that exists.
 */
function isOrder(value: unknown, { runId, time }: DeliveryRun): boolean {
  const it = value as DeliveryOrder
  return (
    isRecord(value) &&
    isString(it.id) &&
    it.id.startsWith(`${runId}:`) &&
    !!merchant(it.merchantId) &&
    !!address(it.addressId) &&
    KINDS.includes(it.kind) &&
    all(it, isCount, ['payMinor', 'bonusMinor', 'distance']) &&
    all(it, isAmount, ['acceptedAt', 'readyAt', 'dueAt']) &&
    it.readyAt >= it.acceptedAt &&
    it.dueAt > it.acceptedAt &&
    it.acceptedAt <= time + ROUNDING &&
    (it.stage === 'accepted' ||
      (it.stage === 'picked' && isBetween(it.pickedAt, it.readyAt - ROUNDING, time + ROUNDING))) &&
    maybe(it, isTrue, ['damaged', 'excused', 'reported', 'gate', 'along', 'repaired']) &&
    (!it.excused || !!it.damaged) &&
    maybe(it, isCount, ['violations', 'note']) &&
    (it.kind !== 'up' ||
      (isOrdinal(it.floor) && it.floor <= MOST.floor && isCount(it.room) && oneOf(it.lift, ['elevator', 'stairs']))) &&
    absentOrOneOf(it.call, ['due', 'rang', 'replied']) &&
    absentOrOneOf(it.water, ['ask', 'need', 'got', 'no']) &&
    ((it.waterAt === undefined && it.water !== 'need') || !!merchant(it.waterAt)) &&
    absentOrOneOf(it.type, TYPES) &&
    absentOr(it.steady, steady => upTo(steady, 100))
  )
}

/** The first check that fails gives its reason. */
type Checks<Of> = [reason: string, holds: (record: Of) => boolean][]

/**
 * The order of the rows counts. The first one refuses a missing profile, so the later ones can
 * read its fields. Null is allowed for the pose, which a running shift leaves empty, and for the
 * last run. In that last run the net must be income less cost: 5 and 1 give 4, so a net of 5 is
 * refused. Its fines are part of the repairs, and the repairs part of the cost.
 */
const PROFILE: Checks<DeliveryProfile> = [
  ['外卖存档进度无法识别', it => !!it && all(it, isCount, ['revision', 'seed', 'offerSeq']) && isOrdinal(it.nextRun)],
  [
    '外卖累计记录无法识别',
    ({ totals: it }) =>
      !!it &&
      all(it, isCount, ['delivered', 'onTime', 'incomeMinor', 'costMinor', 'runs']) &&
      it.onTime <= it.delivered &&
      absentOr(it.cancelled, isCount),
  ],
  [
    '外卖历史累计无法识别',
    ({ history: it }) =>
      it === undefined ||
      (!!it && all(it, isCount, ['delivered', 'incomeMinor']) && maybe(it, isCount, ['costMinor', 'runs'])),
  ],
  ['外卖装备无法识别', it => isRecordOf(it.gear, isTrue)],
  ['外卖外观无法识别', it => it.look === undefined || isRecordOf(it.look, isString)],
  [
    '外卖收据无法识别',
    ({ receipts }) =>
      isListOf(receipts, isReceipt) && receipts.length <= MOST.receipts && isDistinct(receipts.map(it => it.orderId)),
  ],
  ['外卖停车位置无法识别', it => absentOr(it.pose ?? undefined, isRiderPose)],
  ['外卖饭点无法识别', it => absentOr(it.period, isString)],
  [
    '外卖称号无法识别',
    it => it.titles === undefined || (isRecordOf(it.titles, isOrdinal) && absentOr(it.titlesSeen, isTrue)),
  ],
  ['外卖电量无法识别', it => it.battery === undefined || upTo(it.battery, 1)],
  [
    '外卖服务分无法识别',
    ({ service }) => service === undefined || (isListOf(service, isStars) && service.length <= MOST.service),
  ],
  [
    '外卖收工记录无法识别',
    ({ lastRun: it }) =>
      it == null ||
      (isString(it.runId) &&
        all(it, isCount, ['delivered', 'incomeMinor', 'costMinor']) &&
        it.netMinor === it.incomeMinor - it.costMinor &&
        maybe(it, isCount, ['repairMinor', 'fineMinor', 'claimMinor']) &&
        notAbove(it.repairMinor, it.costMinor) &&
        notAbove(it.fineMinor, it.repairMinor)),
  ],
]

/**
 * These run only after every row of `PROFILE` has held, so they may rely on its totals and
 * receipts. What is posted may lag behind what was incurred but not exceed it, and a posted fine
 * is within the posted repairs, which are within the posted cost. Posted sums and deliveries are
 * contained in the totals too, so no total may be smaller than the run's own figure. An id may not
 * stand both among the open orders and on a receipt.
 */
const SHIFT: Checks<Work> = [
  [
    '外卖班次无法识别',
    ({ shift, run }) =>
      shift.kind === 'delivery' &&
      isString(run.runId) &&
      all(run, isAmount, ['time', 'rideDistance']) &&
      isRiderPose(run.pose),
  ],
  [
    '外卖评分记录无法识别',
    ({ run }) => maybe(run, isCount, ['violations', 'starSum', 'rated', 'combo', 'bestCombo', 'transfers', 'early']),
  ],
  [
    '外卖罚款无法识别',
    ({ run }) =>
      maybe(run, isCount, ['fineMinor', 'postedFineMinor']) &&
      notAbove(run.postedFineMinor, run.fineMinor) &&
      notAbove(run.fineMinor, run.repairMinor) &&
      notAbove(run.postedFineMinor, run.postedRepairMinor) &&
      absentOr(run.serviceStart, isNumber),
  ],
  ['外卖电费价格无法识别', ({ run }) => absentOr(run.priceK, isPositive)],
  [
    '外卖维修费无法识别',
    ({ run }) =>
      maybe(run, isCount, ['repairMinor', 'postedRepairMinor']) &&
      notAbove(run.postedRepairMinor, run.repairMinor) &&
      absentOr(run.postedRepairMinor, posted => countUpTo(posted, run.postedCostMinor)),
  ],
  [
    '外卖对方赔款无法识别',
    ({ run }) =>
      maybe(run, isCount, ['claimMinor', 'postedClaimMinor']) && notAbove(run.postedClaimMinor, run.claimMinor),
  ],
  [
    '外卖天气、冲单或电量无法识别',
    ({ run }) =>
      absentOrOneOf(run.weather, ['rain', 'clear']) &&
      (run.rush === undefined || (isString(run.rush?.period) && isCount(run.rush.count))) &&
      absentOrOneOf(run.energy, ['meter', 'swap']) &&
      (run.energy !== 'swap' || (upTo(run.battery, 1) && all(run, isCount, ['swapMinor', 'swaps']))) &&
      absentOr(run.spareUsed, isTrue),
  ],
  [
    '外卖结算进度无法识别',
    ({ run, profile: { totals } }) =>
      all(run, isCount, ['postedIncomeMinor', 'postedCostMinor', 'delivered', 'onTime', 'orderSeq']) &&
      run.onTime <= run.delivered &&
      run.delivered <= totals.delivered &&
      run.postedIncomeMinor <= totals.incomeMinor &&
      run.postedCostMinor <= totals.costMinor,
  ],
  [
    '外卖订单无法识别',
    ({ run }) => isListOf(run.orders, order => isOrder(order, run)) && run.orders.length <= MOST.orders,
  ],
  [
    '外卖订单与收据重复',
    ({ run, profile }) => isDistinct([...run.orders.map(it => it.id), ...profile.receipts.map(it => it.orderId)]),
  ],
  [
    '外卖班次时钟不一致',
    ({ shift: { start, clock }, run }) =>
      isNumber(start) && isNumber(clock) && Math.abs(start + minutesOf(run.time) - clock) < ROUNDING,
  ],
  [
    '外卖本班收入与收据不一致',
    ({ run, profile: { receipts } }) => {
      // With 25 deliveries and 20 receipts, the money can't be added up any more. Then each
      // receipt left must belong to this run: one from another run makes 19 of 20, and the save is
      // refused.
      const paid = receipts.filter(it => it.runId === run.runId)
      // A long shift has more deliveries than receipts are kept.
      if (paid.length !== run.delivered) return paid.length < run.delivered && paid.length === receipts.length
      // Reached only when each delivery still has its receipt: 192 and 160 must then give exactly
      // 352.
      return paid.reduce((sum, it) => sum + it.incomeMinor, 0) === run.postedIncomeMinor
    },
  ],
]

/**
 * One object serves every sound save, so it is frozen against changes by a caller.
 */
const SOUND: DeliveryInspection = Object.freeze({ ok: true })
const damaged = (reason: string): DeliveryInspection => ({ ok: false, code: 'delivery-save', reason })
/**
 * The migration leaves a save with this code untouched, even where it could begin the record anew,
 * so damage must not be reported with it.
 */
const newer = (reason: string): DeliveryInspection => ({ ok: false, code: 'save-version', reason })
/**
 * Stops at the first row that fails, so later rows never see a record that an earlier one refused.
 * Undefined means that all hold.
 */
const firstFault = <Of>(checks: Checks<Of>, record: Of) => checks.find(([, holds]) => !holds(record))?.[0]

function judge({ career, shift: running }: Save): DeliveryInspection {
  // A shift of another career counts as none, and only the profile is judged.
  const shift = isShift(running) ? running : null
  const run = shift?.delivery
  const profile = career.delivery as DeliveryProfile
  if (shift && !isRecord(run)) return damaged('外卖班次无法识别')
  // A run without a profile goes on, and fails at the first row of `PROFILE`.
  if (!profile && !run) return SOUND

  const { schema } = deliveryConfig
  // Versions come before the rows, so that a newer format isn't taken for damage. An older one
  // fails here as well; `migrate` converts before it inspects. A missing city counts as 1.
  if (profile && (profile.schemaVersion !== schema || (profile.city ?? 1) > DISTRICT_VERSION)) {
    return newer('外卖存档版本暂不兼容')
  }
  if (run && run.schemaVersion !== schema) return newer('外卖班次版本暂不兼容')
  // Only a version above 1 is refused. A verdict of any other shape passes.
  if (isCount(run?.verdict?.version) && run.verdict.version > 1) return newer('外卖事故记录版本暂不兼容')

  // The shift is looked at only when the profile has no fault, so a profile's reason comes first.
  const fault = firstFault(PROFILE, profile) ?? (shift && run && firstFault(SHIFT, { shift, run, profile }))
  return fault ? damaged(fault) : SOUND
}

/** Never throws. */
export function inspect(data: Save): DeliveryInspection {
  try {
    return judge(data)
  } catch (error) {
    // A row may trip over a shape it did not expect; that too is damage, with the error's message
    // as its reason.
    return damaged((error as Error).message)
  }
}

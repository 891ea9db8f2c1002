// Whether the rider's part of a save is sound. It is asked before every write of every career. What only a newer game
// may know (gear, looks, periods, titles, notes) passes; the limits on lists are wider than play ever makes them.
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

export interface DeliveryInspection {
  ok: boolean
  /** "save-version" asks the player to update; with the other his save counts as damaged */
  code?: 'save-version' | 'delivery-save'
  reason?: string
}

const MOST = { receipts: 50, service: 1000, orders: 6, floor: 40 }
const ROUNDING = 1e-6

type Test = (value: unknown) => boolean

const isText: Test = value => typeof value === 'string'
const isTrue: Test = value => value === true
const within =
  (least: number, most = Infinity): Test =>
  value =>
    isNumber(value) && value >= least && value <= most
const countIn =
  (least: number, most = Infinity): Test =>
  value =>
    isCount(value) && within(least, most)(value)
const oneOf =
  (...values: readonly unknown[]): Test =>
  value =>
    values.includes(value)
const recordOf =
  (test: Test): Test =>
  value =>
    isRecord(value) && Object.values(value).every(test)
const listOf =
  (most: number, test: Test): Test =>
  value =>
    Array.isArray(value) && value.length <= most && value.every(test)
const isTime = within(0)
const isStars = countIn(1, 5)

const all = (test: Test, ...values: unknown[]) => values.every(test)
/** Each may be absent. */
const maybe = (test: Test, ...values: unknown[]) => values.every(value => value === undefined || test(value))
const notAbove = (part = 0, whole = 0) => part <= whole
const areDistinct = (ids: string[]) => new Set(ids).size === ids.length

function isReceipt(value: unknown): boolean {
  const it = value as DeliveryReceipt
  return (
    isRecord(value) &&
    all(isText, it.orderId, it.runId, it.merchantId, it.addressId) &&
    all(isCount, it.payMinor, it.bonusMinor, it.incomeMinor, it.costMinor) &&
    maybe(isCount, it.tipMinor, it.rushMinor, it.earlyMinor, it.comboMinor, it.claimMinor) &&
    it.incomeMinor === it.payMinor + it.bonusMinor + (it.tipMinor ?? 0) + (it.rushMinor ?? 0) &&
    (it.earlyMinor ?? 0) + (it.comboMinor ?? 0) <= it.bonusMinor &&
    typeof it.onTime === 'boolean' &&
    isTime(it.deliveredAt) &&
    maybe(isStars, it.stars) &&
    maybe(isText, it.title)
  )
}

function isOrder(value: unknown, { runId, time }: DeliveryRun): boolean {
  const it = value as DeliveryOrder
  return (
    isRecord(value) &&
    isText(it.id) &&
    it.id.startsWith(`${runId}:`) &&
    !!merchant(it.merchantId) &&
    !!address(it.addressId) &&
    KINDS.includes(it.kind) &&
    all(isCount, it.payMinor, it.bonusMinor, it.distance) &&
    all(isTime, it.acceptedAt, it.readyAt, it.dueAt) &&
    it.readyAt >= it.acceptedAt &&
    it.dueAt > it.acceptedAt &&
    it.acceptedAt <= time + ROUNDING &&
    (it.stage === 'accepted' ||
      (it.stage === 'picked' && within(it.readyAt - ROUNDING, time + ROUNDING)(it.pickedAt))) &&
    maybe(isTrue, it.damaged, it.excused, it.reported, it.gate, it.along, it.repaired) &&
    (!it.excused || !!it.damaged) &&
    maybe(isCount, it.violations, it.note) &&
    (it.kind !== 'up' ||
      (countIn(1, MOST.floor)(it.floor) && isCount(it.room) && oneOf('elevator', 'stairs')(it.lift))) &&
    maybe(oneOf('due', 'rang', 'replied'), it.call) &&
    maybe(oneOf('ask', 'need', 'got', 'no'), it.water) &&
    ((it.waterAt === undefined && it.water !== 'need') || !!merchant(it.waterAt)) &&
    maybe(oneOf(...TYPES), it.type) &&
    maybe(within(0, 100), it.steady)
  )
}

/** The first check that fails gives its reason. */
type Checks<Of> = [reason: string, holds: (record: Of) => boolean][]

const PROFILE: Checks<DeliveryProfile> = [
  ['外卖存档进度无法识别', it => !!it && all(isCount, it.revision, it.seed, it.offerSeq) && countIn(1)(it.nextRun)],
  [
    '外卖累计记录无法识别',
    ({ totals: it }) =>
      !!it &&
      all(isCount, it.delivered, it.onTime, it.incomeMinor, it.costMinor, it.runs) &&
      it.onTime <= it.delivered &&
      maybe(isCount, it.cancelled),
  ],
  [
    '外卖历史累计无法识别',
    ({ history: it }) =>
      it === undefined || (!!it && all(isCount, it.delivered, it.incomeMinor) && maybe(isCount, it.costMinor, it.runs)),
  ],
  ['外卖装备无法识别', it => recordOf(isTrue)(it.gear)],
  ['外卖外观无法识别', it => maybe(recordOf(isText), it.look)],
  [
    '外卖收据无法识别',
    ({ receipts }) => listOf(MOST.receipts, isReceipt)(receipts) && areDistinct(receipts.map(it => it.orderId)),
  ],
  ['外卖停车位置无法识别', it => maybe(isRiderPose, it.pose ?? undefined)],
  ['外卖饭点无法识别', it => maybe(isText, it.period)],
  [
    '外卖称号无法识别',
    it => it.titles === undefined || (recordOf(countIn(1))(it.titles) && maybe(isTrue, it.titlesSeen)),
  ],
  ['外卖电量无法识别', it => maybe(within(0, 1), it.battery)],
  ['外卖服务分无法识别', it => maybe(listOf(MOST.service, isStars), it.service)],
  [
    '外卖收工记录无法识别',
    ({ lastRun: it }) =>
      it == null ||
      (isText(it.runId) &&
        all(isCount, it.delivered, it.incomeMinor, it.costMinor) &&
        it.netMinor === it.incomeMinor - it.costMinor &&
        maybe(isCount, it.repairMinor, it.fineMinor, it.claimMinor) &&
        notAbove(it.repairMinor, it.costMinor) &&
        notAbove(it.fineMinor, it.repairMinor)),
  ],
]

const SHIFT: Checks<Work> = [
  [
    '外卖班次无法识别',
    ({ shift, run }) =>
      shift.kind === 'delivery' &&
      isText(run.runId) &&
      all(within(0), run.time, run.rideDistance) &&
      isRiderPose(run.pose),
  ],
  [
    '外卖评分记录无法识别',
    ({ run }) =>
      maybe(isCount, run.violations, run.starSum, run.rated, run.combo, run.bestCombo, run.transfers, run.early),
  ],
  [
    '外卖罚款无法识别',
    ({ run }) =>
      maybe(isCount, run.fineMinor, run.postedFineMinor) &&
      notAbove(run.postedFineMinor, run.fineMinor) &&
      notAbove(run.fineMinor, run.repairMinor) &&
      notAbove(run.postedFineMinor, run.postedRepairMinor) &&
      maybe(isNumber, run.serviceStart),
  ],
  ['外卖电费价格无法识别', ({ run }) => maybe(within(Number.MIN_VALUE), run.priceK)],
  [
    '外卖维修费无法识别',
    ({ run }) =>
      maybe(isCount, run.repairMinor, run.postedRepairMinor) &&
      notAbove(run.postedRepairMinor, run.repairMinor) &&
      maybe(countIn(0, run.postedCostMinor), run.postedRepairMinor),
  ],
  [
    '外卖对方赔款无法识别',
    ({ run }) => maybe(isCount, run.claimMinor, run.postedClaimMinor) && notAbove(run.postedClaimMinor, run.claimMinor),
  ],
  [
    '外卖天气、冲单或电量无法识别',
    ({ run }) =>
      maybe(oneOf('rain', 'clear'), run.weather) &&
      (run.rush === undefined || (isText(run.rush?.period) && isCount(run.rush.count))) &&
      maybe(oneOf('meter', 'swap'), run.energy) &&
      (run.energy !== 'swap' || (within(0, 1)(run.battery) && all(isCount, run.swapMinor, run.swaps))) &&
      maybe(isTrue, run.spareUsed),
  ],
  [
    '外卖结算进度无法识别',
    ({ run, profile: { totals } }) =>
      all(isCount, run.postedIncomeMinor, run.postedCostMinor, run.delivered, run.onTime, run.orderSeq) &&
      run.onTime <= run.delivered &&
      run.delivered <= totals.delivered &&
      run.postedIncomeMinor <= totals.incomeMinor &&
      run.postedCostMinor <= totals.costMinor,
  ],
  ['外卖订单无法识别', ({ run }) => listOf(MOST.orders, order => isOrder(order, run))(run.orders)],
  [
    '外卖订单与收据重复',
    ({ run, profile }) => areDistinct([...run.orders.map(it => it.id), ...profile.receipts.map(it => it.orderId)]),
  ],
  [
    '外卖班次时钟不一致',
    ({ shift: { start, clock }, run }) =>
      all(isNumber, start, clock) && Math.abs(start + minutesOf(run.time) - clock) < ROUNDING,
  ],
  [
    '外卖本班收入与收据不一致',
    ({ run, profile: { receipts } }) => {
      const paid = receipts.filter(it => it.runId === run.runId)
      // A long shift has more deliveries than receipts are kept.
      if (paid.length !== run.delivered) return paid.length < run.delivered && paid.length === receipts.length
      return paid.reduce((sum, it) => sum + it.incomeMinor, 0) === run.postedIncomeMinor
    },
  ],
]

const SOUND: DeliveryInspection = Object.freeze({ ok: true })
const damaged = (reason: string): DeliveryInspection => ({ ok: false, code: 'delivery-save', reason })
const newer = (reason: string): DeliveryInspection => ({ ok: false, code: 'save-version', reason })
const firstFault = <Of>(checks: Checks<Of>, record: Of) => checks.find(([, holds]) => !holds(record))?.[0]

function judge({ career, shift: running }: Save): DeliveryInspection {
  const shift = isShift(running) ? running : null
  const run = shift?.delivery
  const profile = career.delivery as DeliveryProfile
  if (shift && !isRecord(run)) return damaged('外卖班次无法识别')
  if (!profile && !run) return SOUND

  const { schema } = deliveryConfig
  if (profile && (profile.schemaVersion !== schema || (profile.city ?? 1) > DISTRICT_VERSION)) {
    return newer('外卖存档版本暂不兼容')
  }
  if (run && run.schemaVersion !== schema) return newer('外卖班次版本暂不兼容')
  if (countIn(2)(run?.verdict?.version)) return newer('外卖事故记录版本暂不兼容')

  const fault = firstFault(PROFILE, profile) ?? (shift && run && firstFault(SHIFT, { shift, run, profile }))
  return fault ? damaged(fault) : SOUND
}

/** Never throws. */
export function inspect(data: Save): DeliveryInspection {
  try {
    return judge(data)
  } catch (error) {
    return damaged((error as Error).message)
  }
}

// Brings the rider's part of a save that was read into the present format. It works on a copy. What the earlier edition
// left and can't be converted is begun anew; a save of the present format is never reset, and a newer one never touched.
import type { Career, Save } from '../../career/record'
import { isCount, isNumber, isRecord } from '../../core/checks'
import { clone } from '../../core/plain-data'
import type { Random } from '../../core/random'
import { deliveryConfig } from '../constants'
import { DISTRICT_VERSION } from '../district/grid'
import { bringHome, close } from '../money/close'
import { freshProfile } from '../profile'
import type { DeliveryLastRun, DeliveryProfile, DeliveryRun } from '../record'
import { advance, isShift, runOf } from '../shift'
import { access } from '../shop/install'
import { address, merchant } from '../world'
import { inspect } from './check-save'

const { schema } = deliveryConfig

/** For the console: why the last `migrate` began the rider's record anew. */
export let lastReset: string | null = null

type Versioned = { schemaVersion: number } | null | undefined

const isLegacy = (record: Versioned) => !!record && [1, 2, 3, 4].includes(record.schemaVersion)
const isNewer = (record: Versioned) => !!record && isCount(record.schemaVersion) && record.schemaVersion > schema

/** Whoever had the earlier edition installed gets a title that nobody else can. */
function newStart(career: Career, chance: Random): DeliveryProfile {
  return { ...freshProfile(chance), ...(access(career).installed && { titles: { sponsor: 1 } }) }
}

/** Its money is in the cash already. */
function settleLegacyRun(career: Career, run: DeliveryRun): DeliveryLastRun {
  const { delivered, postedIncomeMinor: incomeMinor, postedCostMinor: costMinor } = run
  if (run.schemaVersion !== 1 || ![delivered, incomeMinor, costMinor].every(isCount))
    throw new Error('旧外卖班次无法识别')
  const netMinor = incomeMinor - costMinor
  const family = bringHome(career, netMinor, delivered)
  const sums = { delivered, onTime: 0, incomeMinor, costMinor, netMinor, playSeconds: 0 }
  return { runId: run.runId || 'legacy', ...sums, family, legacy: true }
}

function convertLegacy(
  data: Save,
  old: DeliveryProfile & { growth?: { upgradedBox?: unknown } },
  chance: Random,
): void {
  const { delivered = 0, incomeMinor = 0, costMinor = 0, runs = 0 } = old.totals ?? {}
  const history = { delivered, incomeMinor, costMinor, runs }
  if (!Object.values(history).every(isCount)) throw new Error('旧外卖累计记录无法识别')
  const profile = { ...newStart(data.career, chance), history }
  if (old.growth?.upgradedBox === true) profile.gear.bigBox = true
  const run = runOf(data)
  if (run) {
    profile.lastRun = settleLegacyRun(data.career, run)
    data.shift = null
  }
  data.career.delivery = profile
}

/** Earlier conversions did not grant it. */
function grantSponsor(career: Career, profile: DeliveryProfile): boolean {
  const { history, titles = {} } = profile
  if (!history || !access(career).installed || !isRecord(titles) || titles.sponsor) return false
  profile.titles = { ...titles, sponsor: 1 }
  return true
}

function dropLostWaterShops({ orders }: DeliveryRun): boolean {
  const lost = orders.filter(order => order?.waterAt !== undefined && !merchant(order.waterAt))
  for (const order of lost) {
    if (order.water === 'need') order.water = 'no'
    delete order.waterAt
  }
  return lost.length > 0
}

/** When the district is not the one that the save knew, the shift ends at no cost and he begins at the start. */
function followDistrict(data: Save, profile: DeliveryProfile): boolean {
  const run = runOf(data)
  const known = run?.orders.filter(order => order && merchant(order.merchantId) && address(order.addressId)) ?? []
  if ((profile.city ?? 1) >= DISTRICT_VERSION && known.length === (run?.orders.length ?? 0)) return false
  if (run) {
    run.orders = known
    close(data, run.time, null, true, true)
    profile.lastRun!.cityChanged = true
  }
  profile.pose = null
  profile.city = DISTRICT_VERSION
  return true
}

function tidy(data: Save, profile: DeliveryProfile): boolean {
  const { shift } = data
  const run = runOf(data)
  if (isShift(shift) && isNumber(run?.time) && isNumber(shift.start)) advance(shift, run.time)
  const changes = [grantSponsor(data.career, profile), !!run && dropLostWaterShops(run), followDistrict(data, profile)]
  return changes.includes(true)
}

function convert(data: Save, chance: Random): boolean {
  const profile = data.career.delivery
  if (!profile || profile.schemaVersion === schema) {
    if ((runOf(data)?.schemaVersion ?? schema) !== schema) throw new Error('外卖班次无法识别')
    return !!profile && tidy(data, profile)
  }
  if (!isLegacy(profile)) throw new Error('外卖存档版本无法识别')
  convertLegacy(data, profile, chance)
  return true
}

function reset(data: Save, reason: string, chance: Random): void {
  const { career } = data
  lastReset = reason || '旧外卖存档无法识别'
  career.deliveryAppInstalled = access(career).installed
  career.delivery = newStart(career, chance)
  if (isShift(data.shift)) data.shift = null
}

/** Tells whether anything was converted, mended or reset. What stays unsound, the inspection reports afterwards. */
export function migrate(data: Save, chance: Random = Math.random): boolean {
  lastReset = null
  const profile = data.career.delivery
  const records = [profile, runOf(data)]
  if (!records.some(Boolean) || records.some(isNewer) || (profile?.city ?? 1) > DISTRICT_VERSION) return false
  try {
    const trial = clone({ career: data.career, shift: data.shift }) as Save
    const hasChanged = convert(trial, chance)
    const { ok, code, reason } = inspect(trial)
    if (code === 'save-version') return false
    if (!ok) throw new Error(reason)
    Object.assign(data, trial)
    return hasChanged
  } catch (error) {
    const mayReset = records.some(isLegacy)
    if (mayReset) reset(data, (error as Error).message, chance)
    return mayReset
  }
}

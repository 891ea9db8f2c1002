// The driver assists that the player buys for single vehicles, and switches off and on again for free.

import { spend } from '../../career/ledger'
import type { Career, Save } from '../../career/record'
import { isRecord } from '../../core/checks'
import { minorOf, plusMinor } from '../../core/money'
import { saveVersion } from '../../core/save-version'
import { shouldEnable } from '../../energy/records'
import { vehicle } from '../../energy/vehicles'

export type AssistId = 'aeb' | 'cruise' | 'regen'
/** A missing assist is not bought, `false` is switched off. */
export type Equipment = Partial<Record<AssistId, boolean>>

/** By vehicle key: the career, a colon, and the vehicle's id. */
interface PerVehicle<Bought> {
  version: 1
  vehicles: Record<string, Bought>
}
export type AssistRecord = PerVehicle<Equipment>
/** It has a record of its own: games that know no camera mirror check the assists one by one, but carry this on. */
export type MirrorRecord = PerVehicle<boolean>

interface Item<Id extends string> {
  id: Id
  name: string
  /** whole yuan */
  price: number
  note: string
}

export const ITEMS: readonly Item<AssistId>[] = [
  { id: 'aeb', name: 'AEB', price: 330, note: '10 km/h 以上碰撞迫近时自动制动，可关闭' },
  { id: 'cruise', name: '定速巡航', price: 220, note: '保持设定车速，刹车或换挡退出，不自动跟车' },
  { id: 'regen', name: '动能回收', price: 165, note: '制动时回充电量，不改变驾驶手感' },
]
export const MIRROR: Item<'emirror'> = {
  id: 'emirror',
  name: '电子后视镜',
  price: 440,
  note: '实时后摄，夜间提亮；邻道来车亮黄灯，朝该侧打灯变红，可统一关闭',
}

/** Games below this version would drop the assists. */
const ASSISTS_SINCE = 4
const UNREADABLE = '驾驶辅助存档无法识别，请保留存档并更新游戏'
const SHORT = '存款不足'
const NO_MIRROR = '只能为已拥有且支持此功能的车辆加装电子后视镜'
const NO_ASSIST = '只能为已拥有且支持此功能的车辆配置驾驶辅助'

type Owner = Pick<Career, 'cars' | 'bus' | 'freight'>

export function ownsVehicle(career: Partial<Owner>, key: string): boolean {
  const [service, id] = key.split(':')
  const owned = { taxi: career.cars, bus: career.bus?.ownedVehicles, freight: career.freight?.owned }
  const list: unknown = Object.hasOwn(owned, service!) ? owned[service as keyof typeof owned] : null
  return Array.isArray(list) && list.includes(id)
}

export const mirrorSupported = (key: string): boolean => vehicle(key) !== null
const isElectric = (key: string): boolean => vehicle(key)?.kind === 'ev'
const fits = (career: Partial<Owner>, key: string): boolean => mirrorSupported(key) && ownsVehicle(career, key)

const entryOf = <Bought>(record: PerVehicle<Bought> | undefined, key: string): Bought | undefined =>
  record && Object.hasOwn(record.vehicles, key) ? record.vehicles[key] : undefined

/** What has been bought for a vehicle, and is switched on. */
export const equipment = ({ driverAssist }: Pick<Career, 'driverAssist'>, key: string): Equipment =>
  entryOf(driverAssist, key) ?? {}

/** Empty for a vehicle that can't have one. */
export function mirrorState({ eMirror }: Pick<Career, 'eMirror'>, key: string): 'on' | 'off' | 'none' | '' {
  if (!mirrorSupported(key)) return ''
  const on = entryOf(eMirror, key)
  return on === undefined ? 'none' : on ? 'on' : 'off'
}

const isSound = (record: unknown, entry: (key: string, bought: unknown) => boolean): boolean =>
  isRecord(record) &&
  record.version === 1 &&
  isRecord(record.vehicles) &&
  Object.entries(record.vehicles).every(([key, bought]) => entry(key, bought))

const isEquipment = (key: string, bought: unknown): boolean =>
  isRecord(bought) &&
  Object.entries(bought).every(
    ([id, on]) => typeof on === 'boolean' && ITEMS.some(item => item.id === id) && (id !== 'regen' || isElectric(key)),
  )

/** Throws for a save, as it was stored, whose assists this game doesn't understand: it would damage them. */
export function check({ v, career }: { v?: unknown; career?: unknown }): void {
  const stored = career as Partial<Career>
  const { driverAssist, eMirror } = stored
  const versioned = saveVersion.writable(v) && v >= ASSISTS_SINCE
  const assists =
    driverAssist === undefined ||
    (versioned && isSound(driverAssist, (key, bought) => fits(stored, key) && isEquipment(key, bought)))
  const mirrors = eMirror === undefined || isSound(eMirror, (key, on) => fits(stored, key) && typeof on === 'boolean')
  if (!assists || !mirrors) throw Object.assign(new Error(UNREADABLE), { code: 'save-version' })
}

/** An assist as the garage offers it. */
export interface AssistOffer {
  id: string
  name: string
  note: string
  action: string
  label: string
  bought: boolean
  enabled: boolean
  disabled: boolean
  /** what is missing, for who can't pay */
  why: string
}

/** @param pending a change of the save is still being written */
function offer(item: Item<string>, key: string, on: boolean | undefined, cash: number, pending: boolean): AssistOffer {
  const { id, name, note, price } = item
  const bought = on !== undefined
  const missing = bought ? 0 : minorOf(price) - minorOf(cash)
  return {
    id,
    name,
    note,
    action: `assist:${key}:${id}`,
    label: bought ? (on ? '已开启' : '已关闭') : `¥${price} 购买`,
    bought,
    enabled: on === true,
    disabled: pending || missing > 0,
    why: !pending && missing > 0 ? `存款还差 ¥${(missing / 10).toFixed(1)}` : '',
  }
}

/** What can be bought or switched for a vehicle; nothing for one that isn't the player's. */
export function rows({ career }: Pick<Save, 'career'>, key: string, pending: boolean): AssistOffer[] {
  if (!fits(career, key)) return []
  const has = equipment(career, key)
  const recovers = isElectric(key) && shouldEnable(career, { service: key.split(':')[0] })
  return [
    ...ITEMS.filter(({ id }) => id !== 'regen' || recovers).map(item =>
      offer(item, key, has[item.id], career.cash, pending),
    ),
    offer(MIRROR, key, entryOf(career.eMirror, key), career.cash, pending),
  ]
}

/** A fleet as a depot or a freight board shows it. */
interface Fleet {
  vehicles: { id: string; assists?: AssistOffer[] }[]
  blocked?: unknown
  ok?: boolean
  actions?: string[]
}

/** Offers the assists of every vehicle of a fleet. */
export function assistVehicleModels(fleet: Fleet, service: 'bus' | 'freight', save: Save, pending: boolean): void {
  const waits = pending || Boolean(fleet.blocked) || fleet.ok === false
  for (const one of fleet.vehicles) {
    one.assists = rows(save, `${service}:${one.id}`, waits)
    fleet.actions?.push(...one.assists.filter(({ disabled }) => !disabled).map(({ action }) => action))
  }
}

/** Pays for what isn't bought yet; switches the rest. */
function buyOrSwitch(career: Career, { price }: Item<string>, on: boolean | undefined): boolean {
  if (on !== undefined) return !on
  if (minorOf(career.cash) < minorOf(price)) throw new Error(SHORT)
  // First the books: a ledger that is begun now opens with the money before the purchase.
  spend(career, 'gear', price)
  career.cash = plusMinor(career.cash, -minorOf(price))
  return true
}

/** Buys or switches, on a copy of the save. Throws what the player should know. */
export function change(save: Save, action: string): void {
  check(save)
  const { career } = save
  const [verb, service, id, wanted, ...rest] = action.split(':')
  const key = `${service}:${id}`
  const allowed = verb === 'assist' && !rest.length && fits(career, key)
  if (wanted === MIRROR.id) {
    if (!allowed) throw new Error(NO_MIRROR)
    const on = buyOrSwitch(career, MIRROR, entryOf(career.eMirror, key))
    career.eMirror ??= { version: 1, vehicles: {} }
    career.eMirror.vehicles[key] = on
    return
  }
  const item = ITEMS.find(one => one.id === wanted)
  if (!allowed || !item || (item.id === 'regen' && !isElectric(key))) throw new Error(NO_ASSIST)
  const has = equipment(career, key)
  const on = buyOrSwitch(career, item, has[item.id])
  career.driverAssist ??= { version: 1, vehicles: {} }
  career.driverAssist.vehicles[key] = { ...has, [item.id]: on }
  saveVersion.raise(save, ASSISTS_SINCE)
}

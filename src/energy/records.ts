// What the save knows of fuel and charge: the level of every vehicle, and all that one shift uses and pays. Money in minor
// units of 0.1 yuan, levels from 0 to 1.

import { mendFrozen } from '../career/frozen'
import { isAmount } from '../career/inspecting'
import type { Career, Save, Shift, ShiftBase } from '../career/record'
import { isNumber, isRecord } from '../core/checks'
import { clamp, r1 } from '../core/math'
import { checkShift, ENERGY_LOST, EnergyLost } from './check-record'
import { type Warned, warnings } from './consumption'
import { type EnergyReceipt, post } from './receipts'
import { type EnergySession, r4, stop } from './refuelling'
import { advanceRescue, rescueSession } from './rescue'
import { type EnergyProfile, profile, vehicle } from './vehicles'

const VERSION = 1

export interface CareerEnergy {
  version: 1
  /** new shifts use up fuel and charge; else they pay by distance */
  enabled: boolean
  /** by vehicle key; one without an entry is full */
  vehicles: Record<string, { level: number }>
  homeCharger: boolean
  totals: { sessions: number; rescues: number; paidMinor: number }
  /** the driver was told about it */
  intro: boolean
}

export interface ShiftEnergy {
  version: 1
  key: string
  /** prices, ranges and reserve of the whole shift */
  profile: EnergyProfile
  startLevel: number
  level: number
  /** 0 to the profile's `reserveKm` */
  reserveUsedKm: number
  /** driven, in the profile's unit */
  km: number
  /** sums of the receipts for refuelling and for rescues */
  paidMinor: number
  rescueMinor: number
  offMinor: number
  /** rises with every session and every stranding, never falls: receipts are in its order */
  seq: number
  receipts: EnergyReceipt[]
  session: EnergySession | null
  warned: Warned
  stranded: { seq: number; clock: number } | null
  /** id of the station that the player drives to */
  nav: string | null
  /** where the player switched it off; from there on the shift pays by distance */
  offAt: { clock: number; km: number } | null
  /** fuel and charge were both paid for: the driver has changed cars */
  mixed?: true

  // Of a taxi among stations with a forecourt
  /** the driver himself takes no new orders */
  manualListenHalt?: boolean
  listenPause?: StationPause
}

/** No orders come while the taxi drives to a station, or stands in it. */
export interface StationPause {
  /** orders were taken before, and will be afterwards */
  wasListening: boolean
  stationId: string
  stationName: string
  reason: 'navigation' | 'station'
  /** the road was laid anew while the session was open */
  detached?: boolean
  /** m, road position of the station's far end */
  stationExitZ?: number
}

const OFF = '本班没有启用油耗与电量'
const BUSY = '先完成或停止补能'
/** They pay from `today`; a bus settles from the record itself. */
const PAYS_TODAY = ['taxi', 'freight']
const SERVICES = ['taxi', 'freight', 'bus']

const idsOf = (list: unknown): string[] => (Array.isArray(list) ? list : [])

function ownedKeys({ cars, freight, bus }: Career): string[] {
  return [
    ...(Array.isArray(cars) ? cars : ['c1']).map(id => `taxi:${id}`),
    ...idsOf(freight?.owned).map(id => `freight:${id}`),
    ...idsOf(bus?.ownedVehicles).map(id => `bus:${id}`),
  ].filter(vehicle)
}

/** Which vehicle a saved shift drives. */
function vehicleKey({ car }: Career, shift: Shift): string {
  if (shift.service === 'freight') return `freight:${shift.freight?.vehicle?.id}`
  return shift.service === 'bus' ? `bus:${shift.bus?.vehicleId}` : `taxi:${car}`
}

/** The energy of the saved shift can't be read, or belongs to another vehicle. */
export function isEnergyLost({ shift, career }: Save): boolean {
  if (!shift || shift.kind === 'delivery' || shift.energyVersion !== 1 || !shift.energy) return false
  return !checkShift(shift.energy).ok || shift.energy.key !== vehicleKey(career, shift)
}

/** Puts right what a saved shift has frozen of its vehicle; older ones lack the factor on prices. */
export function mendProfile(shift: Shift | null): void {
  const energy = shift && 'energy' in shift ? shift.energy : null
  const usual = energy && profile(energy.key)
  if (usual) mendFrozen(energy, { profile: usual }, ['priceK'])
}

/** Creates or repairs the career's record. */
export function migrateCareer(career: Career): CareerEnergy {
  const stored: Record<string, unknown> = isRecord(career.energy) ? career.energy : {}
  const flag = (name: string, usual: boolean) => {
    if (typeof stored[name] !== 'boolean') stored[name] = usual
  }
  stored.version = VERSION
  flag('enabled', true)
  if (!isRecord(stored.vehicles)) stored.vehicles = {}
  flag('homeCharger', false)
  if (!isRecord(stored.totals)) stored.totals = {}
  flag('intro', false)
  const totals = stored.totals as Record<string, unknown>
  for (const sum of ['sessions', 'rescues', 'paidMinor']) if (!isAmount(totals[sum])) totals[sum] = 0

  const vehicles = stored.vehicles as Record<string, { level?: unknown }>
  for (const [key, entry] of Object.entries(vehicles)) {
    if (!vehicle(key) || !isRecord(entry)) delete vehicles[key]
    else entry.level = isNumber(entry.level) ? r4(clamp(entry.level, 0, 1)) : 1
  }
  for (const key of ownedKeys(career)) vehicles[key] ??= { level: 1 }
  career.energy = stored as unknown as CareerEnergy
  return career.energy
}

export function levelOf({ energy }: Career, key: string): number {
  const level = energy?.vehicles?.[key]?.level
  return isNumber(level) ? level : 1
}

export function setLevel(career: Career, key: string, level: number): void {
  migrateCareer(career).vehicles[key] = { level: r4(clamp(level, 0, 1)) }
}

export function writeBack(career: Career, energy: Pick<ShiftEnergy, 'key' | 'level'>): void {
  if (energy.key) setLevel(career, energy.key, energy.level)
}

/** Whether a new shift uses up fuel or charge. Everyone drives the same daily challenge, and riders have their own rules. */
export const shouldEnable = ({ energy }: Career, shift?: { service: string; daily?: boolean }): boolean =>
  !!shift && !shift.daily && SERVICES.includes(shift.service) && energy?.enabled !== false

/** Begins with the vehicle's level and a whole reserve. What is below a threshold already is no news. */
export function newShift(career: Career, key: string, options: { clover?: boolean } = {}): ShiftEnergy {
  migrateCareer(career)
  const level = levelOf(career, key)
  return {
    version: VERSION,
    key,
    profile: profile(key, options)!,
    startLevel: level,
    level,
    reserveUsedKm: 0,
    km: 0,
    paidMinor: 0,
    rescueMinor: 0,
    offMinor: 0,
    seq: 0,
    receipts: [],
    session: null,
    warned: warnings(1, level, {}, false).warned,
    stranded: null,
    nav: null,
    offAt: null,
  }
}

/** The shift goes on in another vehicle, whose record is `fresh`. What was paid stays with the shift. */
export function carryOver(old: ShiftEnergy, fresh: ShiftEnergy): ShiftEnergy {
  const { profile: of, paidMinor, rescueMinor, receipts, seq, offAt } = old
  const isMixed = old.mixed || (paidMinor > 0 && of.kind !== fresh.profile.kind)
  return { ...fresh, paidMinor, rescueMinor, receipts, seq, offAt, ...(isMixed && { mixed: true }) }
}

/** Switches it off for the rest of the shift. Stranding and rescue end free of charge. */
export function disableShift(
  energy: ShiftEnergy | null | undefined,
  { clock = 0, km = 0 }: { clock?: number; km?: number },
): { state: ShiftEnergy; error?: undefined } | { error: string } {
  if (!energy) return { error: OFF }
  if (energy.offAt) return { state: energy }
  const { session } = energy
  const isOpen = session?.phase === 'choose' || session?.phase === 'running'
  if (isOpen && session.venue !== 'rescue') return { error: BUSY }
  return { state: { ...energy, offAt: { clock, km }, session: null, stranded: null, nav: null, reserveUsedKm: 0 } }
}

/**
 * The same for a shift that waits at home.
 * @returns why it can't be done, or nothing
 */
export function disableAtHome({ career, shift }: Pick<Save, 'career' | 'shift'>): string {
  if (!shift || shift.kind === 'delivery' || shift.energyVersion !== 1) return ''
  const clover = shift.service === undefined && career.charm === 'clover'
  const energy = shift.energy ?? newShift(career, vehicleKey(career, shift), { clover })
  if (!checkShift(energy).ok) return ENERGY_LOST
  const answer = disableShift(energy, { clock: shift.clock, km: shift.today.km })
  if (answer.error !== undefined) return answer.error
  shift.energy = answer.state
  writeBack(career, answer.state)
  return ''
}

/** What is open when the shift ends is ended: who strands is rescued, and who fills up pays for what he has. */
function close(energy: ShiftEnergy, clock: number): ShiftEnergy {
  const { session, stranded, profile: of, seq } = energy
  const isRescue = session?.venue === 'rescue' && session.phase === 'running'
  if (stranded || isRescue) {
    const rescue = session ?? rescueSession({ seq, orderStage: 'none', clock }, of)
    return { ...energy, session: advanceRescue(rescue, rescue.minutesTotal - rescue.minutesDone) }
  }
  if (session?.phase === 'running') return { ...energy, session: stop(session, of) }
  const isDropped = session?.phase === 'choose' || session?.phase === 'cancelled'
  return isDropped ? { ...energy, session: null } : energy
}

/**
 * Ends and books the shift's energy, on a candidate of the save: before anything else is settled.
 * @throws EnergyLost before anything is changed
 */
export function finishShift(career: Career, shift: Shift | null | undefined): EnergyReceipt | null {
  const { energyVersion, energy, clock, today } = (shift ?? {}) as Partial<ShiftBase>
  if (energyVersion !== 1 || !energy) return null
  if (!checkShift(energy).ok) throw new EnergyLost()
  const closed = close(energy, clock ?? 0)
  const posted = post(closed, clock)
  const receipt = posted?.receipt ?? null
  const paysToday = receipt && PAYS_TODAY.includes(energy.profile.career)
  if (paysToday && !isAmount(today?.energy)) throw new EnergyLost()

  Object.assign(energy, posted?.state ?? closed)
  writeBack(career, energy)
  if (!receipt) return null
  countReceipt(career, receipt)
  if (paysToday) today!.energy = r1(today!.energy + receipt.paidMinor / 10)
  return receipt
}

/** Adds to what the career has paid in all. */
export function countReceipt({ energy }: Career, { kind, paidMinor }: EnergyReceipt): void {
  if (!energy) return
  const { totals } = energy
  totals[kind === 'rescue' ? 'rescues' : 'sessions']++
  totals.paidMinor += paidMinor
}

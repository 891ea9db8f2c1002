// Four careers share one save: which one runs, which home is shown, what may start.
import { MAP_VERSION } from '../atlas/map-routes'
import { newestManifest } from '../bus/routes'
import type { Shift } from './record'

export type CareerId = 'taxi' | 'bus' | 'freight' | 'delivery'

export interface CareerDefinition {
  name: string
  short: string
  /** id in the table of colour icons */
  icon: string
  business: string
}

export const definitions: Readonly<Record<CareerId, CareerDefinition>> = {
  taxi: { name: 'VelmoraTessaline', short: '养家', icon: 'taxi-app', business: '顺路出行' },
  bus: { name: 'VelmoraQuilmet', short: '公交', icon: 'bus-app', business: '公交运营' },
  freight: { name: 'VelmoraCulvane', short: '货运', icon: 'freight-app', business: 'reze' },
  delivery: { name: 'Oribel Dorrim', short: '外卖', icon: 'delivery-app', business: 'Oribel' },
}

export const valid = (id: unknown): id is CareerId => typeof id === 'string' && Object.hasOwn(definitions, id)

export const isBusInstalled = ({ busAppInstalled, bus }: { busAppInstalled?: boolean; bus?: unknown }): boolean =>
  busAppInstalled === true || !!bus

/** The career whose home the player has chosen. */
export const homeCareer = ({ homeApp }: { homeApp?: unknown }): CareerId => (valid(homeApp) ? homeApp : 'taxi')

/** Whose home is shown: the chosen one, but the taxi's for a bus company that is not installed. */
export function shownCareer(career: { homeApp?: unknown; busAppInstalled?: boolean; bus?: unknown }): CareerId {
  const home = homeCareer(career)
  return home === 'bus' && !isBusInstalled(career) ? 'taxi' : home
}

interface Versioned {
  schemaVersion?: unknown
  version?: unknown
  [field: string]: unknown
}

type CareerRecords = Partial<Record<'bus' | 'freight' | 'delivery' | 'trip', unknown>>

/** The parts of a save that these rules read. */
export interface CareersSave {
  career: { homeApp?: unknown } & CareerRecords
  shift: ({ kind?: unknown; service?: unknown } & CareerRecords) | null
}

export interface CareerAccess {
  unlocked: boolean
  installed: boolean
  hint?: string
}

/** What the caller knows of the moment. */
export interface CareersContext {
  /** a save transaction is open */
  pending: boolean
  /** a career's own check refuses the live save */
  blocked: boolean
  busInstalled: boolean
  freightAccess?: CareerAccess
  deliveryAccess?: CareerAccess
}

type Refusal = 'UNKNOWN_CAREER' | 'SAVE_PENDING' | 'INVALID_SAVE' | 'ACTIVE_SHIFT'
export type SwitchAnswer = { ok: true; needsInstall: boolean } | { ok: false; reason: Refusal; active?: CareerId }
export type StartAnswer =
  { ok: true } | { ok: false; reason: Refusal | 'DELIVERY_LOCKED' | 'FREIGHT_LOCKED' | 'WRONG_CAREER' }

export function activeCareer({ shift }: Pick<CareersSave, 'shift'>): CareerId | null {
  if (!shift) return null
  if (shift.kind === 'delivery' || shift.delivery) return 'delivery'
  if (shift.service === 'freight') return 'freight'
  if (shift.service === 'bus') return 'bus'
  return 'taxi'
}

/** A road trip belongs to the taxi's career, but is no shift of the taxi. */
export type ShiftKind = CareerId | 'trip'

export const shiftKind = (save: Pick<CareersSave, 'shift'>): ShiftKind | null =>
  save.shift?.kind === 'trip' ? 'trip' : activeCareer(save)

/** A run of a bus or truck has come to its end, and only its settlement is missing. */
export function isOver(shift: Shift | null): boolean {
  if (shift?.service === 'freight') return shift.freight.phase === 'completed'
  return shift?.service === 'bus' && (shift.bus.complete === true || shift.bus.phase === 'finished')
}

export function resolveStartup(save: CareersSave, available: Partial<Record<CareerId, boolean>>): CareerId {
  const home = homeCareer(save.career)
  return activeCareer(save) ?? (available[home] === false ? 'taxi' : home)
}

function generalRefusal(target: unknown, context: CareersContext): Refusal | null {
  if (!valid(target)) return 'UNKNOWN_CAREER'
  if (context.pending) return 'SAVE_PENDING'
  return context.blocked ? 'INVALID_SAVE' : null
}

export function canSwitch(save: CareersSave, target: unknown, context: CareersContext): SwitchAnswer {
  const reason = generalRefusal(target, context)
  if (reason) return { ok: false, reason }
  const active = activeCareer(save)
  if (active && active !== target) return { ok: false, reason: 'ACTIVE_SHIFT', active }
  const needsInstall =
    (target === 'bus' && !context.busInstalled) ||
    (target === 'freight' && !context.freightAccess?.installed) ||
    (target === 'delivery' && !context.deliveryAccess?.unlocked)
  return { ok: true, needsInstall }
}

export function canStart(save: CareersSave, target: unknown, context: CareersContext): StartAnswer {
  const reason = generalRefusal(target, context)
  if (reason) return { ok: false, reason }
  if (save.shift) return { ok: false, reason: 'ACTIVE_SHIFT' }
  if (target === 'delivery' && !context.deliveryAccess?.unlocked) return { ok: false, reason: 'DELIVERY_LOCKED' }
  if (target === 'freight' && !context.freightAccess?.unlocked) return { ok: false, reason: 'FREIGHT_LOCKED' }
  return homeCareer(save.career) === target ? { ok: true } : { ok: false, reason: 'WRONG_CAREER' }
}

const asRecord = (value: unknown): Versioned | null =>
  typeof value === 'object' && value !== null ? (value as Versioned) : null

/** A record that exists carries a version other than the known ones. */
const unknownSchema = (value: unknown, ...known: number[]): boolean =>
  value != null && !known.includes(asRecord(value)?.schemaVersion as number)
const unknownVersion = (value: unknown, ...known: number[]): boolean =>
  value != null && !known.includes(asRecord(value)?.version as number)

function freightTooNew(freight: Versioned | null): boolean {
  if (!freight) return false
  const receipt = asRecord(freight.lastReceipt)
  return (
    unknownSchema(freight, 1) ||
    unknownVersion(freight.growth, 1) ||
    unknownVersion(freight.exploration, 1) ||
    unknownSchema(receipt, 1) ||
    (receipt?.rulesVersion != null && ![1, 2].includes(receipt?.rulesVersion as number))
  )
}

function busTooNew(bus: Versioned | null): boolean {
  if (!bus) return false
  const routes = Object.values(asRecord(bus.routes) ?? {}).map(asRecord)
  return (
    unknownSchema(bus, 1) ||
    unknownSchema(bus.lastReceipt, 1) ||
    unknownVersion(asRecord(bus.lastReceipt)?.fun, 1) ||
    routes.some(route => Number(route?.routeVersion) > newestManifest() || unknownVersion(route?.funRecords, 1))
  )
}

function busRunTooNew(run: Versioned | null): boolean {
  if (!run) return false
  const fun = asRecord(run.fun)
  return (
    unknownSchema(run, 1) ||
    (run.worldGenerationVersion != null && ![0, 1].includes(run.worldGenerationVersion as number)) ||
    Number(run.routeVersion) > newestManifest() ||
    Number(asRecord(run.manifest)?.version) > newestManifest() ||
    unknownSchema(run.cfgSnapshot, 1) ||
    unknownVersion(fun, 1) ||
    [fun?.rules, fun?.plan, fun?.closedSummary].some(record => unknownVersion(record, 1))
  )
}

class SaveVersionError extends Error {
  constructor(
    message: string,
    readonly code: 'save-newer' | 'save-version',
  ) {
    super(message)
  }
}

/** Refuses a save whose career records come from a game that this one does not understand. */
export function checkVersions({ career, shift }: CareersSave): void {
  const run = asRecord(shift?.freight)
  const maps = [run?.map, asRecord(run?.route)?.map].map(map => Number(asRecord(map)?.version))
  if (maps.some(map => map > MAP_VERSION)) {
    throw new SaveVersionError('货运地图来自更新的版本，请更新游戏', 'save-newer')
  }
  const trip = shift?.kind === 'trip' ? asRecord(shift.trip) : null
  const tooNew =
    unknownSchema(career.delivery, 1, 2, 3, 4, 5) ||
    unknownSchema(shift?.delivery, 1, 5) ||
    busTooNew(asRecord(career.bus)) ||
    freightTooNew(asRecord(career.freight)) ||
    busRunTooNew(asRecord(shift?.bus)) ||
    unknownSchema(run, 1) ||
    unknownVersion(run?.rules, 1, 2) ||
    unknownSchema(asRecord(career.trip), 1) ||
    unknownSchema(trip, 1)
  if (tooNew) throw new SaveVersionError('存档版本暂不支持，请更新游戏或导出存档', 'save-version')
}

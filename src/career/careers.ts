// Four careers share one save: which one runs, which home is shown, what may start.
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

/**
 * A run of a bus or truck has come to its end, and only its settlement is missing. The home screen asks before any
 * inspector does, and of a damaged shift the whole run may be lost.
 */
export function isOver(shift: Shift | null): boolean {
  if (shift?.service === 'freight') return shift.freight?.phase === 'completed'
  return shift?.service === 'bus' && (shift.bus?.complete === true || shift.bus?.phase === 'finished')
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

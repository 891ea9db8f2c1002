// Where the save keeps the places that the player chose: one slot for each orientation and side of the wheel.
import type { Career } from '../../../career/record'

export type Places = Pick<
  Career,
  'whPos' | 'whScale' | 'pedalLayout' | 'speedPos' | 'phPos' | 'phScale' | 'sideMirrorPos' | 'controlPositionSpace'
>

export const CONTROLS = ['wheel', 'pedals', 'phone', 'speed', 'mirrors'] as const
export type Control = (typeof CONTROLS)[number]

/** The key of each control's entries; each mirror adds its side to it. */
export type Slots = Record<Control, string>

export function slotsOf(land: boolean, wheelLeft: boolean, bus: boolean): Slots {
  const orientation = land ? 'L' : 'P'
  const slot = orientation + (wheelLeft ? 'l' : 'r')
  return {
    wheel: slot,
    pedals: slot,
    // Under "r" lie places from the time when the phone stood on the other side.
    phone: wheelLeft ? slot : `${slot}2`,
    speed: `${bus ? 'bus' : 'taxi'}:${slot}`,
    mirrors: orientation,
  }
}

export const mirrorKey = (slots: Slots, side: 'l' | 'r'): string => `${slots.mirrors}:${side}`

const FIELDS: Record<Control, readonly (keyof Places)[]> = {
  wheel: ['whPos', 'whScale'],
  pedals: ['pedalLayout'],
  phone: ['phPos', 'phScale'],
  speed: ['speedPos'],
  mirrors: ['sideMirrorPos'],
}

const keysOf = (slots: Slots, control: Control): string[] =>
  control === 'mirrors' ? [mirrorKey(slots, 'l'), mirrorKey(slots, 'r')] : [slots[control]]

const markOf = (slots: Slots, control: Control): string => `${control}:${slots[control]}`

/** The saved fractions are of the whole screen, as after every drag; else of the range inside the device's insets. */
export const spansScreen = (places: Places, slots: Slots, control: Control): boolean =>
  places.controlPositionSpace?.[markOf(slots, control)] === 1

export function markSpansScreen(places: Places, slots: Slots, control: Control): void {
  store(places, 'controlPositionSpace', markOf(slots, control), 1)
}

/** Writes one entry; without a value there is none. */
export function store<Field extends keyof Places>(
  places: Places,
  field: Field,
  key: string,
  value: NonNullable<Places[Field]>[string] | undefined,
): void {
  const entries: Record<string, unknown> = places[field] ?? {}
  if (value === undefined) delete entries[key]
  else Object.assign(places, { [field]: Object.assign(entries, { [key]: value }) })
}

export const hasMoved = (places: Places, slots: Slots, control: Control): boolean =>
  FIELDS[control].some(field => keysOf(slots, control).some(key => places[field]?.[key] !== undefined))

/** The control stands again where it stood at first, in this slot. */
export function forgetPlace(places: Places, slots: Slots, control: Control): void {
  for (const field of FIELDS[control]) for (const key of keysOf(slots, control)) store(places, field, key, undefined)
  store(places, 'controlPositionSpace', markOf(slots, control), undefined)
}

// Where the mirrors' glass lies in its housing, and how round its corners are. The frame cuts these shapes out of the
// cabin and the renderer fills them with its pictures, so that both meet without a gap.
import type { Rect } from '../ui/cockpit/layout-record'

/** A vehicle as the cabin knows it. */
export interface CabinVehicle {
  id: string
  bus?: boolean
  freight?: boolean
  longBody?: boolean
}

/** Its housing, or the glass in it. */
export interface SideMirror extends Rect {
  side: 'l' | 'r'
}

/** Width of the rear-view mirror's housing around its glass, px. */
export const MIRROR_RIM = 4

/** The cargo stands before the rear window: without a camera the mirror is dark. */
export const hasBlindRear = ({ id, longBody }: CabinVehicle): boolean => !!longBody || id === 'freight_box'

/** Buses and long trucks have a high, flat front. */
export const hasHighCab = (car: CabinVehicle): boolean => !!car.bus || hasBlindRear(car)

/** Every commercial vehicle has them, also one with the cabin of a car. */
export const hasBigMirrors = ({ bus, freight }: CabinVehicle): boolean => !!bus || !!freight

const cornerRadius = (height: number, isSharp: boolean): number => (isSharp ? 5 : 0.3 * height)

/** @param height of the housing */
export const mirrorGlassRadius = (height: number, car: CabinVehicle): number =>
  Math.min(height / 2 - MIRROR_RIM, cornerRadius(height, hasHighCab(car)))

/** Of a side mirror's housing. */
export const housingRadius = ({ w, h }: Rect, isBig: boolean): number => (isBig ? 7 : Math.min(0.38 * h, w / 2))

/** The glass in the housing of a side mirror. */
export function sideMirrorGlass(housing: SideMirror): SideMirror {
  const { x, y, w, h } = housing
  const rim = Math.max(3, Math.round(0.07 * Math.min(w, h)))
  return { ...housing, x: x + rim, y: y + rim, w: Math.max(0, w - 2 * rim), h: Math.max(0, h - 2 * rim) }
}

/** Of a side mirror's glass. */
export const sideMirrorRadius = (w: number, h: number, car: CabinVehicle): number =>
  Math.max(0, Math.min(h / 2, w / 2, cornerRadius(h, hasBigMirrors(car))))

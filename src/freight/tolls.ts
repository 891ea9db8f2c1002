// What a vehicle pays on the highway, in minor units of 0.1 yuan. A link names the toll of a light truck.
import { clone } from '../core/plain-data'

const tollClass: Readonly<Record<string, number>> = {
  car: 0.45,
  freight_van: 1,
  freight_pickup: 1,
  freight_box: 1.2,
  freight_heavy: 1.5,
}

/** Whole yuan, and at least one; a class that isn't listed pays the base. */
export function tollFor(baseMinor: number, classId: string): number {
  if (!Object.hasOwn(tollClass, classId) || !(baseMinor > 0)) return baseMinor
  return Math.max(10, Math.round((baseMinor * tollClass[classId]) / 10) * 10)
}

interface Tolled {
  tollMinor: number
  legs?: readonly { tollMinor: number }[]
}

/** A copy of a road choice with the tolls of a class. Legs are rounded one by one, so that the whole is their sum. */
export function tollRoute<Route extends Tolled>(route: Route, classId: string): Route {
  const copy = clone(route)
  for (const leg of copy.legs ?? []) leg.tollMinor = tollFor(leg.tollMinor, classId)
  copy.tollMinor = copy.legs?.reduce((sum, leg) => sum + leg.tollMinor, 0) ?? tollFor(copy.tollMinor, classId)
  return copy
}

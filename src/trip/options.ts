// What may be chosen for a departure.
import { HOME_CITY, isCityId } from '../atlas/cities'
import type { Career } from '../career/record'
import { isRecord } from '../core/checks'
import { catalog } from './catalog'
import type { TripChoices, TripOptions } from './record'

export const HOME: string = HOME_CITY

const USUAL: TripChoices = { weather: 'fate', traffic: 'normal', time: 'dusk', prefer: 'highway' }
export const CHOICES = Object.keys(USUAL) as (keyof TripChoices)[]
export const OPTIONS = [...CHOICES, 'origin', 'destination']

type Traveller = Pick<Career, 'trip'>

export function entryOf<List extends keyof TripChoices>(list: List, id: unknown) {
  const entries: readonly (typeof catalog)[List][number][] = catalog[list]
  return entries.find(entry => entry.id === id)
}

/** Home, and where the last trip ended. */
export function origins({ trip }: Traveller): string[] {
  const stop = trip?.lastStop
  return isCityId(stop) && stop !== HOME ? [HOME, stop] : [HOME]
}

/** What was bought last time, from home. */
export function defaults({ trip }: Traveller): TripOptions {
  const choices = { ...USUAL }
  for (const list of CHOICES) choices[list] = entryOf(list, trip?.lastOptions?.[list])?.id ?? USUAL[list]
  return { ...choices, origin: HOME, destination: null }
}

/** A sound copy, or null. Without a career any city may be the origin. */
export function normalize(options: unknown, career?: Traveller): TripOptions | null {
  if (!isRecord(options) || Object.keys(options).some(field => !OPTIONS.includes(field))) return null
  const { origin, destination = null } = options
  if (!CHOICES.every(list => entryOf(list, options[list]))) return null
  if (!isCityId(origin) || (career && !origins(career).includes(origin))) return null
  if (destination !== null && (!isCityId(destination) || destination === origin)) return null
  return { ...options, destination } as TripOptions
}

// Who looks after which part of the save. A career, and whatever else keeps a record in the save, enters its rules here
// when it is built. Until then its record is carried through as it was stored.
import { busRules } from '../../bus/rules'
import type { CareerAccess } from '../../career/careers'
import type { Career, Save } from '../../career/record'
import { saveVersion } from '../../core/save-version'
import { deliveryRules } from '../../delivery/rules'
import { freightRules } from '../../freight/rules'
import { lvGifts } from '../../taxi/driver/tier-perks'
import { tripRules } from '../../trip/rules'

/** Whether a part of the save is sound, and what to tell the player when it isn't. */
export interface Inspection {
  ok: boolean
  code?: string
  reason?: string
}

export type ServiceCareer = 'bus' | 'freight' | 'trip' | 'delivery'

interface Access {
  access(career: Career): CareerAccess
}

/** Whether a career's App can be bought now, and why not. */
export interface AppOffer {
  installed: boolean
  priceMinor: number
  /** the driver has the money, and the tier that the bus or the truck asks for */
  enough: boolean
  gold?: boolean
  levelMet?: boolean
  canInstall: boolean
  reason: string
}

/** A career that is bought once, as an App. */
export interface CareerApp {
  offer(save: Save): AppOffer
  /** on a candidate: pays and begins the career's record */
  install(save: Save): void
  /** begins the career's record where there is none */
  ensure(career: Career): void
}

export interface CareerRules {
  /** never throws */
  inspect(save: Save): Inspection
  /** raises the save's format version when its content needs a newer game */
  raiseSaveVersion?(save: Save): void
  app?: CareerApp
}

/** Gear and looks of a delivery rider. */
export interface RiderShop {
  gearItem(id: string): RiderItem | null | undefined
  /** both on a candidate; they throw what the player should know */
  useLook(save: Save, id: string): unknown
  buyGear(save: Save, id: string): unknown
}

export interface RiderItem {
  name: string
  /** in 0.1 yuan */
  priceMinor: number
  /** how the rider looks or sounds, and nothing more */
  look?: boolean
  kind?: string
  /** of a horn, the name of its sound */
  value?: string
  /** what gear is good for */
  effect?: string
}

export interface SaveRules {
  bus?: CareerRules & {
    /** brings the titles up to date */
    syncTitles(save: Save): void
  }
  freight?: CareerRules &
    Access & {
      /** ends a run whose road can't be rebuilt, at no cost */
      endUnrecoverable(save: Save): unknown
    }
  trip?: CareerRules & {
    /** the trip can't be read, but can be ended without touching anything else */
    recoverable(save: Save): boolean
  }
  delivery?: CareerRules &
    Access & {
      /** turns a record of an older format into the present one */
      migrate(save: Save): boolean
      /** the whole career, with what older editions counted */
      lifetime(record: NonNullable<Career['delivery']>): { runs: number; delivered: number }
      /** a limited title that the player has not heard of */
      sponsorUnseen?(career: Career): boolean
      shop?: RiderShop
    }

  /** gives the ambient lights of every tier that the driver has reached */
  lvGifts?(career: Career): void
  cityKing?: { normalize(career: Career): void }
}

export const saveRules: SaveRules = {
  bus: busRules,
  freight: freightRules,
  delivery: deliveryRules,
  trip: tripRules,
  lvGifts,
}

const SOUND: Inspection = { ok: true }

/** A career that is not in the game has nothing to object to. */
export const inspect = (career: ServiceCareer, save: Save, rules = saveRules): Inspection =>
  rules[career]?.inspect(save) ?? SOUND

/** Before every write: a save whose content an older game would damage must say so. */
export function raiseVersions(save: Save, rules = saveRules): void {
  for (const career of ['freight', 'delivery', 'trip'] as const) rules[career]?.raiseSaveVersion?.(save)
  saveVersion.raisePriceVersion(save)
}

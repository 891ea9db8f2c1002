// What each career beside the taxi knows of its part of the save. It is there at the start: saving never waits for a download.
import { busRules } from '../../bus/rules'
import { giveUpDamaged } from '../../career/keepsakes'
import type { Career, Save } from '../../career/record'
import { saveVersion } from '../../core/save-version'
import { deliveryRules } from '../../delivery/rules'
import { freightRules } from '../../freight/rules'
import { tripRules } from '../../trip/rules'

/** Whether a part of the save is sound, and what to tell the player when it isn't. */
export interface Inspection {
  ok: boolean
  code?: string
  reason?: string
}

export type ServiceCareer = 'bus' | 'freight' | 'trip' | 'delivery'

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
interface CareerApp {
  offer(save: Save): AppOffer
  /** on a candidate: pays and begins the career's record */
  install(save: Save): void
  /** begins the career's record where there is none */
  ensure(career: Career): void
}

interface CareerRules {
  /** never throws */
  inspect(save: Save): Inspection
  /** raises the save's format version when its content needs a newer game */
  raiseSaveVersion?(save: Save): void
  app?: CareerApp
}

export const saveRules = {
  bus: busRules,
  freight: freightRules,
  delivery: deliveryRules,
  trip: tripRules,
} satisfies Record<ServiceCareer, CareerRules>

export type SaveRules = typeof saveRules

/** A host with a leaderboard keeps a record of its own in the save, and enters here what drops a damaged one. */
export const hostRules: { normalize?(career: Career): void } = {}

export const inspect = (career: ServiceCareer, save: Save): Inspection => saveRules[career].inspect(save)

/** Gives up damaged keepsakes that would hold up the saves of all careers. True when it has: keep the save as it was. */
export function giveUpKeepsakes(save: Save): boolean {
  const given = (['bus', 'freight'] as const).map(career => {
    const isSound = () => inspect(career, save).ok
    return !isSound() && giveUpDamaged(saveRules[career].keepsakes(save), isSound)
  })
  return given.includes(true)
}

/** Before every write: a save whose content an older game would damage must say so. */
export function raiseVersions(save: Save): void {
  for (const career of ['freight', 'delivery', 'trip'] as const) saveRules[career].raiseSaveVersion(save)
  saveVersion.raisePriceVersion(save)
}

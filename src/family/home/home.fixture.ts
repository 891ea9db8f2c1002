/*
 * Builds saves for the home's tests through the same calls that the game uses, so that ledger,
 * revision and version agree with each other. A household is picked first, then cash is set, then
 * a home may be bought.
 */
import type { Save } from '../../career/record'
import { newGame } from '../../shell/save/defaults'
import type { HouseholdId } from '../households'
import { pick } from '../new-home'
import { CATALOGUE_VERSION } from './catalogue'
import { apply, buyHousingWish, type HomeContext } from './commands'

export const contextOf = ({ career: { fam } }: Save): HomeContext => ({
  app: 'taxi',
  who: fam!.who,
  hh: fam!.hh,
  paused: true,
})

/** Somebody who has chosen a household, and saved some yuan. */
export function familyMan(cash: number, household: HouseholdId = 'solo'): Save {
  const save = newGame()
  pick(save.career.fam, household)
  save.career.cash = cash
  return save
}

/** The same after the down payment on a home. */
export function homeOwner(cash: number): Save {
  // The down payment is added on top, so `cash` is what remains afterwards.
  const save = familyMan(19800 + cash)
  buyHousingWish(save, 'home', contextOf(save))
  return save
}

/**
 * The default revision is read at each call, so purchases in a row are not stale; pass an older
 * one to provoke that.
 */
export const buy = (save: Save, itemId: string, expectedRevision = save.career.homeEstate.revision) =>
  apply(save, { kind: 'buy', itemId, expectedRevision, expectedCatalogVersion: CATALOGUE_VERSION }, contextOf(save))

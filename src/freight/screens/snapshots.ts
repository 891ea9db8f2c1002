// What the board and the receipt are drawn from.

import { cityName } from '../../atlas/cities'
import { energyDetails } from '../../energy/screens/lines'
import { goalChange, projectHomeGoalChange } from '../../family/home/retired-goal'
import { type Envelope, type Invitations, invitedActions } from '../../ui/career-sheets'
import type { ReceiptDetail } from '../../ui/kit/receipt/receipt'
import type { FreightBoardModel } from '../board'
import { titleInfo } from '../honours'
import type { FreightMoney, FreightRunReceipt } from '../record'

/**
 * The board's model with the save notice laid over it, and the list of actions that the screen
 * offers.
 */
export type BoardSnapshot = FreightBoardModel & Envelope & { actions: string[] }

/** @param chosen the road of each offer, where the player has chosen one */
export function projectBoard(
  model: FreightBoardModel,
  envelope: Envelope,
  chosen: ReadonlyMap<string, string>,
): BoardSnapshot {
  const actions = ['back', 'save-help', 'continue', 'receipt', 'garage']
  // The switch between maps is offered only on a readable board that has roads to choose from.
  if (model.ok && model.roads) actions.push('roads:map', 'roads:legacy')
  for (const offer of model.offers) {
    // A chosen road that the offer no longer has falls back to the offer's own. The choice is
    // written into the model's offer, so the waybill's prices and the start of the run both follow
    // it.
    offer.routeId = offer.routes.find(({ id }) => id === chosen.get(offer.id))?.id ?? offer.routeId
    actions.push(`start:${offer.id}`, ...offer.routes.map(({ id }) => `route:${offer.id}:${id}`))
  }
  // The envelope's error comes first; the board's own is shown only when there is none.
  const error = envelope.error || (model.ok ? '' : model.error)
  // Later spreads win, so error and actions must stand last. While a save is pending, retry is the
  // only action.
  return { ...model, ...envelope, error, actions: envelope.pending ? ['retry'] : actions }
}

/**
 * Derived from the function, so a field added to its result reaches the screens' types as well.
 */
export type ReceiptSnapshot = ReturnType<typeof projectReceipt>

/**
 * Adds to the stored receipt what is needed for drawing it. The stored amounts are passed on as
 * they are.
 */
export function projectReceipt(receipt: FreightRunReceipt, envelope: Envelope, invitations: Invitations) {
  const { energy, money, swings, title, king } = receipt
  // Explanations under single fee rows. The receipt is stored without a usedMinor, so zero is
  // filled in for energyDetails(). Scrapes are mentioned only if a repair was charged.
  const moneyDetails: Partial<Record<keyof FreightMoney, ReceiptDetail[]>> = {
    energyMinor: energy ? energyDetails({ ...energy, usedMinor: 0 }, money.energyMinor / 10) : [],
    repairMinor: swings && money.repairMinor ? [{ label: `大车拐弯蹭到旁车 ${swings} 次` }] : [],
  }
  // A king run names all its cities, a plain one its origin and destination. Goal hint and title
  // are held back while the save is pending, and the actions shrink to retry.
  return {
    ...receipt,
    ...envelope,
    ...invitations,
    cityName: cityName(receipt.city),
    cityChain: (king?.cities ?? [receipt.origin, receipt.destination]).map(cityName),
    moneyDetails,
    goalHint: envelope.pending ? '' : projectHomeGoalChange(goalChange()),
    earnedTitle: title && !envelope.pending ? { ...titleInfo(title.id)!, ...title } : null,
    actions: envelope.pending ? ['retry'] : ['next', 'back', ...invitedActions(invitations)],
  }
}

import { type CareerAccess, type CareersContext, canStart, isBusInstalled } from '../career/careers'
import { beginTaxiShift } from '../taxi/shift'
import type { Game } from './game'
import type { TaxiShift } from './save/record'
import { inspect, saveRules } from './save/rules'

export interface Shifts {
  /**
   * Begins a taxi shift and drives off.
   * @param key date of a friend's challenge
   */
  start(kind: TaxiShift['kind'], key?: number): void
  /** settles the shift whose time is up */
  endShift?(): void
  /** what the rules of the careers have to know of this moment */
  careersContext(): CareersContext
}

/** The career is not in the game. */
const NO_ACCESS: CareerAccess = { unlocked: false, installed: false }

const BUSY = '请先继续或结束当前班次，并返回养家首页出车'

export function createShifts(game: Game): Shifts {
  function careersContext(): CareersContext {
    const { data, transactions } = game
    const { career } = data
    return {
      pending: !!transactions.open,
      blocked: (['bus', 'freight', 'delivery', 'trip'] as const).some(service => !inspect(service, data).ok),
      busInstalled: isBusInstalled(career),
      freightAccess: saveRules.freight?.access(career) ?? NO_ACCESS,
      deliveryAccess: saveRules.delivery?.access(career) ?? NO_ACCESS,
    }
  }

  return {
    careersContext,
    start(kind, key) {
      const { data, trip } = game
      const answer = canStart(data, 'taxi', careersContext())
      if (!answer.ok) {
        if (answer.reason === 'INVALID_SAVE' && trip && saveRules.trip?.recoverable(data)) trip.offerRecovery()
        else game.cockpit.toast(BUSY, 'info')
        return
      }
      data.shift = beginTaxiShift(kind, data.career, Math.random, key)
      game.adBuffs?.apply(data.shift, false)
      void game.saves.save()
      game.driveEntry.enter()
    },
  }
}

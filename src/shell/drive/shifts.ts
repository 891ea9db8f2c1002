import { type CareersContext, canStart, isBusInstalled, isOver, shiftKind } from '../../career/careers'
import type { TaxiShift } from '../../career/record'
import { settleTaxi, type TaxiDaySummary } from '../../taxi/settlement'
import { beginTaxiShift } from '../../taxi/shift'
import type { Game } from '../game'
import { inspect, saveRules } from '../save/rules'

export interface Shifts {
  /**
   * Begins a taxi shift and drives off.
   * @param key date of a friend's challenge
   */
  start(kind: TaxiShift['kind'], key?: number): void
  /** Settles the running shift of any career, and shows its receipt. Resolves when it is known whether it is saved. */
  endShift(): Promise<unknown>
  /** what the rules of the careers have to know of this moment */
  careersContext(): CareersContext
}

const BUSY = '请先继续或结束当前班次，并返回养家首页出车'
const NOT_NOW = '存档暂时不能写入，这一班先留着，稍后再收车'

export function createShifts(game: Game): Shifts {
  function careersContext(): CareersContext {
    const { data, transactions } = game
    const { career } = data
    return {
      pending: !!transactions.open,
      blocked: (['bus', 'freight', 'delivery', 'trip'] as const).some(service => !inspect(service, data).ok),
      busInstalled: isBusInstalled(career),
      freightAccess: saveRules.freight.access(career),
      deliveryAccess: saveRules.delivery.access(career),
    }
  }

  /** Nothing was begun, so nothing stands in front of the drive: the player gets his pause back. */
  function stay(): void {
    if (game.mode === 'drive' && !game.orderSettings.isOpen()) game.pausePanel.show()
  }

  async function settleTaxiShift(): Promise<boolean> {
    const { cockpit, shop, transactions } = game
    const waitingCar = shop?.waitingCar
    let tried = false
    cockpit.clearInput(true)
    cockpit.stopKingFx()
    game.paused = true
    const settled = await transactions.begin<TaxiDaySummary>(
      'taxi',
      'settle',
      '确认养家班次结算',
      candidate => {
        tried = true
        const summary = settleTaxi(candidate)
        if (waitingCar) candidate.career.car = waitingCar
        return summary
      },
      summary => {
        if (shop) shop.waitingCar = null
        game.sim = null
        game.paused = false
        if (summary.fam.draw) cockpit.renderKeeps()
        game.summary.show(summary)
      },
    )
    if (settled || transactions.open) return settled
    // Why a change failed is told where it failed.
    if (!tried) cockpit.toast(NOT_NOW, 'bad')
    stay()
    return false
  }

  /** How each career closes its shift. */
  function settle(): unknown {
    const { bus, data, freight, transactions } = game
    const { shift } = data
    if (!shift || transactions.open) return
    if (shift.service === 'freight') return freight?.settle(isOver(shift))
    if (shift.service !== 'bus') return settleTaxiShift()
    if (!inspect('bus', data).ok) return bus?.openDepot()
    return bus?.settle(isOver(shift))
  }

  async function endShift(): Promise<unknown> {
    const kind = shiftKind(game.data)
    if (!kind || game.transactions.open || !game.mainParts.prepare(kind, endShift)) return
    // Riders and travellers end their day on screens of their own.
    if (kind === 'delivery') return game.delivery?.finish(false)
    if (kind === 'trip') return game.trip?.settle(true)
    return game.screens.leaveDrive(settle)
  }

  function offerTripRecovery(): void {
    if (game.mainParts.prepare('trip', offerTripRecovery)) game.trip?.offerRecovery()
  }

  return {
    careersContext,
    endShift,

    start(kind, key) {
      const { data } = game
      const answer = canStart(data, 'taxi', careersContext())
      if (!answer.ok) {
        if (answer.reason === 'INVALID_SAVE' && saveRules.trip.recoverable(data)) offerTripRecovery()
        else game.cockpit.toast(BUSY, 'info')
        return
      }
      // Everybody is asked the same questions, so all of them have to be there.
      if (kind === 'daily' && !game.mainParts.prepare('passengers', () => game.shifts.start(kind, key))) return
      data.shift = beginTaxiShift(kind, data.career, Math.random, key)
      game.adBuffs.apply(data.shift, false)
      void game.saves.save()
      game.driveEntry.enter()
    },
  }
}

// For whom an advert is watched now, and on which shift it counts.
import { activeCareer, type CareerId, homeCareer } from '../../career/careers'
import type { Shift, TaxiShift } from '../../career/record'
import type { Game } from '../../shell/game'
import { type BuffTotals, taxiTotals } from '../../social/ad-buffs'

export function adCareer({ data, delivery }: Game): CareerId {
  return delivery?.open ? 'delivery' : (activeCareer(data) ?? homeCareer(data.career))
}

/** A road trip earns nothing on which a blessing could count: it would be lost there. */
export const blessedShift = ({ data: { shift } }: Game): Shift | null => (shift?.kind === 'trip' ? null : shift)

/** The player has stopped a drive or a ride. */
export const isPaused = ({ delivery, mode, paused, sim }: Game): boolean =>
  delivery?.open ? delivery.paused : mode === 'drive' && paused && !!sim

/** The shift on which an advert counts that is watched now, if it counts at once. */
export function shiftNow(game: Game): Shift | null {
  const shift = isPaused(game) ? blessedShift(game) : null
  return game.delivery?.open && shift?.kind !== 'delivery' ? null : shift
}

/** The figures of the running shift up to this moment. */
export function totalsNow(game: Game): BuffTotals {
  const { data, delivery, sim } = game
  const career = adCareer(game)
  if (career === 'taxi') return taxiTotals(data.shift as TaxiShift)
  if (delivery?.open) delivery.snapshot(data)
  else sim?.snapshot?.()
  return game[career]?.adTotals(data) ?? {}
}

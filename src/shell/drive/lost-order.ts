// An order lives in its drive alone. Phones close a page that is out of sight: who comes back shall hear that it is gone.
import { activeCareer } from '../../career/careers'
import type { Game } from '../game'

const KEY = 'quarvex/lost-order'

/** An order that is paid, or about to be, can't be lost any more. */
const SAFE_STAGES = ['bill', 'paid']

export function hasOrderToLose({ data, sim }: Pick<Game, 'data' | 'sim'>): boolean {
  const order = sim && activeCareer(data) === 'taxi' && sim.order
  return Boolean(order && !SAFE_STAGES.includes(order.stage))
}

/** @param closing the page is out of sight, and may never come back */
export function noteOrder(game: Game, closing: boolean): void {
  if (!game.sim) return
  try {
    if (closing && hasOrderToLose(game)) sessionStorage.setItem(KEY, String(game.data.career.days))
    else sessionStorage.removeItem(KEY)
  } catch (error) {
    console.warn('[order]', error)
  }
}

/** Whether the page was closed during an order of this shift. True once. */
export function wasOrderLost({ data }: Game): boolean {
  try {
    const day = sessionStorage.getItem(KEY)
    sessionStorage.removeItem(KEY)
    return day === String(data.career.days)
  } catch {
    return false
  }
}

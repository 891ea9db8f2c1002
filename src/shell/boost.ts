/*
 * Puts test money and a platinum level into the running career, then brings the live drive and the
 * open screen into line and saves. The refusals come first, so a refused call changes nothing.
 */
import { fixLedger } from '../career/ledger'
import { insideHost } from '../channels/host'
import { r1 } from '../core/math'
import { LV_NEED, level } from '../taxi/tiers'
import type { Game } from './game'
import { inspect, saveRules } from './save/rules'

/** yuan */
const GIFT = 10_000
/** the first platinum level */
const PLATINUM = 9

function refusal({ saves, storage, channel, transactions, data }: Game): string {
  if (insideHost(channel)) return 'vqBoost 仅供普通浏览器测试'
  if (!saves.loaded || !storage.canSave) return '请等存档读取完成后再调用 vqBoost'
  const busLost = data.shift?.service === 'bus' && !inspect('bus', data).ok
  return transactions.open || busLost ? '请先处理待确认的公交存档' : ''
}

/** For tests in a browser's console: money and a level to try things with. */
export async function boost(game: Game) {
  const refused = refusal(game)
  if (refused) throw new Error(refused)
  const { data, sim, cockpit, home, mode } = game
  const { career, shift } = data
  const ledger = fixLedger(career)
  career.cash = r1(career.cash + GIFT)
  // Neither earned nor given.
  ledger.open = r1(ledger.open + GIFT)
  // Set, not added: a second call gives more cash but the same level.
  career.grow = LV_NEED[PLATINUM]
  saveRules.lvGifts?.(career)
  const reached = level(career.grow)
  // The running drive holds a level of its own; a bus shift's is left alone.
  if (sim && shift?.service !== 'bus') sim.lv = reached
  cockpit.renderKeeps()
  if (mode === 'garage') home.render()
  else if (mode === 'bus-depot') game.bus?.renderDepot()
  else if (mode === 'drive') cockpit.updatePhone()
  // Cash and level are read before the save is awaited.
  return { cash: career.cash, grow: career.grow, level: reached.name, saved: await game.saves.save() }
}

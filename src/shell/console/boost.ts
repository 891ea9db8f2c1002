/*
 * Lets a tester in the browser console add money and a level, or force the king state of a running
 * bus drive. Each of the two entry points first asks its refusal function, which returns a message
 * or an empty string, and throws that message before anything has changed. After that they alter
 * the live game, redraw what is on screen, and report the new values together with the result of
 * the save.
 */
import { isOver } from '../../career/careers'
import { fixLedger } from '../../career/ledger'
import type { BusShift } from '../../career/record'
import { insideHost } from '../../channels/host'
import { r1 } from '../../core/math'
import { lvGifts } from '../../taxi/driver/tier-perks'
import { LV_NEED, level } from '../../taxi/driver/tiers'
import type { Game } from '../game'
import { inspect } from '../save/rules'

/** yuan */
const GIFT = 10_000
/** the first platinum level */
const PLATINUM = 9

/**
 * The first reason found wins, and an empty string means go ahead. A bus shift must pass its
 * inspection even though boost leaves the bus drive itself alone.
 */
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
  // Assigned, not added: a second call pays another 10,000 but sets the same grow.
  career.grow = LV_NEED[PLATINUM]
  lvGifts(career)
  const reached = level(career.grow)
  // A running drive holds its own lv, so it has to be told; a bus drive keeps the one it has.
  if (sim && shift?.service !== 'bus') sim.lv = reached
  cockpit.renderKeeps()
  if (mode === 'garage') home.render()
  else if (mode === 'bus-depot') game.bus?.renderDepot()
  else if (mode === 'drive') cockpit.updatePhone()
  return { cash: career.cash, grow: career.grow, level: reached.name, saved: await game.saves.save() }
}

function kingRefusal({ saves, storage, channel, transactions, data, mode, paused, sim, bus }: Game): string {
  const { shift } = data
  if (insideHost(channel)) return 'vqBusKing 仅供普通浏览器测试'
  if (!saves.loaded || !storage.canSave) return '请等存档读取完成后再调用 vqBusKing'
  if (transactions.open) return '请先完成待确认的公交存档'
  // Has to stand before shift.bus is read: past this line the shift is known to be a bus shift
  // with a live drive.
  if (mode !== 'drive' || shift?.service !== 'bus' || !sim || !bus) return '请先进入公交驾驶'
  if (paused) return '请先继续驾驶'
  const run = shift.bus
  if (!inspect('bus', data).ok || !run.fun || run.fun.closedSummary) return '当前公交班次不支持王者测试'
  const isOff = sim.over || sim.ending || isOver(shift) || run.offRoute || run.terminalOvershot
  return isOff ? '请先恢复线路或开始新的公交班次' : ''
}

/** For tests in a browser's console: all make way for the bus, now. */
export async function busKing(game: Game) {
  const refused = kingRefusal(game)
  if (refused) throw new Error(refused)
  // The non-null marks here and on fun below rest on kingRefusal, which has already turned away a
  // game without a bus or a run without fun.
  game.bus!.forceKing()
  game.cockpit.updatePhone()
  const { runId, fun } = (game.data.shift as BusShift).bus
  return { ...fun!.king, runId, saved: await game.saves.save() }
}

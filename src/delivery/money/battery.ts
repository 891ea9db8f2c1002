// A full battery: from a cabinet, or the spare one.
import type { Save } from '../../career/record'
import { deliveryConfig } from '../constants'
import type { Point } from '../district/geometry'
import { type Permission, refused } from '../orders/orders'
import { count } from '../profile'
import { advance, runOf, type Work, workOf } from '../shift'
import { type Cabinet, near, world } from '../world'
import { postClaims, postCosts } from './costs'

/** Above this share it counts as full. */
const FULL = 0.95

const cabinetNear = (point: Point): Cabinet | null => world().cabinets.find(it => near(point, it.door)) ?? null

/** He has a battery, and it is not full. */
export function canSwapSomewhere(data: Save): boolean {
  const run = runOf(data)
  return run?.energy === 'swap' && run.battery! <= FULL
}

export function canSwap(data: Save, point: Point): Permission {
  const run = runOf(data)
  if (run?.energy !== 'swap') return refused()
  if (!cabinetNear(point)) return refused('到换电柜旁边再换')
  return run.battery! > FULL ? refused('电是满的') : { ok: true }
}

function fill(data: Save, time: number): Work {
  const work = workOf(data)!
  advance(work.shift, time)
  work.run.battery = 1
  work.profile.revision++
  return work
}

/** On a candidate. `otherMinor`: the repairs and fines among the costs that are posted with it. */
export function swap(
  data: Save,
  time: number,
  point: Point,
): { costMinor: number; otherMinor: number; claimMinor: number } {
  const { ok, reason } = canSwap(data, point)
  if (!ok) throw new Error(reason || '现在不能换电')
  const { swapMinor } = deliveryConfig
  const { run, profile } = fill(data, time)
  count(run, 'swaps')
  count(run, 'swapMinor', swapMinor)
  const costMinor = postCosts(data.career, profile, run)
  return { costMinor, otherMinor: Math.max(0, costMinor - swapMinor), claimMinor: postClaims(data.career, run) }
}

export function canSpare(data: Save): boolean {
  return canSwapSomewhere(data) && !!data.career.delivery?.gear.spare && !runOf(data)!.spareUsed
}

/** On the live save: it costs nothing. */
export function useSpare(data: Save, time: number): true {
  if (!canSpare(data)) throw new Error('现在不能换备用电池')
  fill(data, time).run.spareUsed = true
  return true
}

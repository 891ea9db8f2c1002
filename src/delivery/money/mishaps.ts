// Crashes, fines and spilled meals. They are written into the live save; the money moves with the next posting.
import type { Save } from '../../career/record'
import { PRICE_K } from '../../core/money'
import { type Grade, TIER } from '../../sim/accident/card'
import { deliveryConfig as C } from '../constants'
import { count } from '../profile'
import { carried, orderOf, type Work, workOf } from '../shift'
import { spillSpeed } from '../shop/gear'
import { serve } from '../standing'

const wholeYuan = (minor: number) => Math.round(minor / 10) * 10

/** `vehicle`: he has hit one, which needs repairing too. */
function repairFee(speed: number, vehicle: boolean): number {
  const [least, perSpeed, most] = C.repairMinor
  const beyond = speed - (vehicle ? C.repairSpeed : C.repairStaticSpeed)
  return beyond >= 0 ? wholeYuan(Math.min(most, least + perSpeed * beyond) * (vehicle ? C.repairVehicle : 1)) : 0
}

/** `part`: his share of the fee. Returns what he is charged. */
export function crash(data: Save, speed: number, vehicle: boolean, part = 1): number {
  const work = workOf(data)
  const fee = Math.round((wholeYuan(repairFee(speed, vehicle) * part) / 10) * PRICE_K) * 10
  if (!work || !(fee > 0)) return 0
  count(work.run, 'repairMinor', fee)
  for (const order of carried(data)) order.repaired = true
  work.profile.revision++
  return fee
}

function fine({ run, profile }: Work, minor: number): number {
  count(run, 'repairMinor', minor)
  count(run, 'fineMinor', minor)
  serve(profile, C.serviceScore.ruleStars)
  profile.revision++
  return minor
}

/** A red light, or against the traffic. Returns the shift's count of them. */
export function violate(data: Save): number {
  const work = workOf(data)
  if (!work) return 0
  fine(work, C.fineMinor)
  for (const order of carried(data)) count(order, 'violations')
  return count(work.run, 'violations')
}

/** He has run into someone. Returns the medical fee. */
export function injure(data: Save, speed: number): number {
  const work = workOf(data)
  return work && speed >= C.medicalSpeed ? fine(work, C.medicalMinor) : 0
}

/** A soup has been shaken too much. False when it was spilled before. */
export function spill(data: Save, id: string): boolean {
  const order = orderOf(data, id)
  if (!order || order.damaged) return false
  order.damaged = true
  order.steady = 0
  data.career.delivery!.revision++
  return true
}

/** An impact spills all that he carries. Returns how many meals were whole until now. */
export function damage(data: Save, excused = false): number {
  const whole = carried(data).filter(order => !order.damaged)
  for (const order of whole) Object.assign(order, { damaged: true }, excused && { excused })
  if (whole.length > 0) data.career.delivery!.revision++
  return whole.length
}

export interface CollisionOutcome {
  /** what he is granted of the `wantMinor` that the verdict deserves; `capped`: the shift's limit cut it */
  claimMinor: number
  wantMinor: number
  capped: boolean
  repairMinor: number
  spilled: number
}

/** `hold`: after too many collisions the insurer pays nothing. */
export function settleCollision(data: Save, verdict: Grade, speed: number, hold = false): CollisionOutcome {
  const outcome = { claimMinor: 0, capped: false, repairMinor: 0, spilled: 0, wantMinor: 0 }
  const work = workOf(data)
  if (!work) return outcome
  const { run, profile } = work
  const { share } = TIER[verdict]
  // With equal blame each mends his own.
  if (verdict !== 'even') {
    outcome.wantMinor = wholeYuan(repairFee(speed, true) * share)
    if (!hold) {
      outcome.claimMinor = Math.min(outcome.wantMinor, Math.max(0, C.verdict.claimCapMinor - (run.claimMinor ?? 0)))
      outcome.capped = outcome.wantMinor > outcome.claimMinor
    }
    if (outcome.claimMinor > 0) {
      count(run, 'claimMinor', outcome.claimMinor)
      profile.revision++
    }
    outcome.repairMinor = crash(data, speed, true, 1 - share)
  }
  if (speed >= spillSpeed(profile)) outcome.spilled = damage(data, share === 1)
  return outcome
}

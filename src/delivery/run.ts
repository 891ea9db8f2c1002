// The beginning of a shift, and where the rider is in it.

import { fixLedger } from '../career/ledger'
import type { DeliveryShift, Save } from '../career/record'
import { isNumber } from '../core/checks'
import { PRICE_K } from '../core/money'
import { saveVersion } from '../core/save-version'
import { ensureChat } from '../family/chat/chat'
import { goalSnapshot } from '../family/home/retired-goal'
import { startShift } from '../social/ad-buffs'
import { deliveryConfig } from './constants'
import type { Pose } from './district/geometry'
import { energyOn, nextPeriod, weatherFor } from './periods'
import { ensure } from './profile'
import type { DeliveryRun, RiderPose } from './record'
import { advance, copyPose, isRiderPose, isShift } from './shift'
import { batteryMeters } from './shop/gear'
import { access } from './shop/install'
import { serviceScore } from './standing'
import { world } from './world'

/** On his bike, where a new rider begins. */
export function startPose(): RiderPose {
  const { start } = world().map
  // Two copies, since `writePose` changes pose and bike in place: a shared object would let a ride
  // move the start on the map.
  return { mode: 'riding', ...start, bike: { ...start } }
}

/** The first order that he accepts calls it. */
export function start(data: Save, at?: RiderPose | null): DeliveryRun {
  const { career } = data
  // Refuses beside a shift of any career. Both refusals come before `nextRun` goes up, so they use
  // up no run number.
  if (data.shift) throw new Error('先完成当前职业的班次')
  const profile = ensure(career)
  const { unlocked, hint } = access(career)
  if (!unlocked) throw new Error(hint)
  fixLedger(career)

  // The run takes the old value: 1 gives 'delivery:run:1' and leaves 2. Receipts are matched to
  // their shift by this id, so it must not come twice.
  const number = profile.nextRun++
  // An unusable `at` falls back to the start; a good one is copied. Battery and swap fields exist
  // only with 'swap', where the inspection requires them.
  const run: DeliveryRun = {
    schemaVersion: deliveryConfig.schema,
    runId: `delivery:run:${number}`,
    priceK: PRICE_K,
    time: 0,
    pose: isRiderPose(at) ? copyPose(at) : startPose(),
    rideDistance: 0,
    orders: [],
    orderSeq: 0,
    postedIncomeMinor: 0,
    postedCostMinor: 0,
    delivered: 0,
    onTime: 0,
    homeGoalStart: goalSnapshot(),
    serviceStart: serviceScore(profile),
    weather: weatherFor(profile, number),
    ...(energyOn(career)
      ? { energy: 'swap', battery: profile.battery ?? 1, swapMinor: 0, swaps: 0 }
      : { energy: 'meter' }),
  }
  const { from } = nextPeriod(profile)
  // Start and clock are equal because the run's time is 0; the inspection compares their
  // difference with that time.
  const shift: DeliveryShift = { kind: 'delivery', day: career.days ?? 0, start: from, clock: from, delivery: run }
  data.shift = shift
  startShift(career, shift, 'delivery')
  ensureChat(career.fam, 'delivery')
  // During a shift the place is kept in `run.pose`.
  profile.pose = null
  profile.revision++
  saveVersion.raisePriceVersion(data)
  return run
}

/**
 * Copies field by field, so extras of the ride, such as `rideDistance`, stay out of the pose.
 */
function writePlace(into: Pose, { x, z, yaw }: Pose): void {
  into.x = x
  into.z = z
  into.yaw = yaw
}

function writePose(into: RiderPose | null, pose: RiderPose): RiderPose {
  if (!into) return copyPose(pose)
  into.mode = pose.mode
  writePlace(into, pose)
  writePlace(into.bike, pose.bike)
  return into
}

/** The checkpoint of every frame. Whatever is no finite number never reaches the save. */
export function snapshot({ career, shift }: Save, ride: RiderPose & { rideDistance?: number }, time: number): void {
  const profile = career.delivery
  const { rideDistance } = ride ?? {}
  if (!profile || !isNumber(time) || !isRiderPose(ride)) return
  // Off shift only the place is kept.
  if (!isShift(shift)) {
    profile.pose = writePose(profile.pose, ride)
    return
  }
  const run = shift.delivery
  advance(shift, time)
  writePose(run.pose, ride)
  // The distance is a running total and only grows. Without a usable one, time and pose are still
  // kept.
  if (!isNumber(rideDistance) || rideDistance <= run.rideDistance) return
  if (run.energy === 'swap') {
    // Must precede the new `rideDistance`, or the difference would be 0. With a range of 10,000 m,
    // going from 500 to 600 takes 0.01 of a charge.
    run.battery = Math.max(0, run.battery! - (rideDistance - run.rideDistance) / batteryMeters(profile))
  }
  run.rideDistance = rideDistance
}

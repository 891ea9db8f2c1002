// Finding the running shift in a save, and moving its time on.
import type { DeliveryShift, Save, Shift } from '../career/record'
import { isNumber, isRecord } from '../core/checks'
import { deliveryConfig } from './constants'
import type { Pose } from './district/geometry'
import type { DeliveryOrder, DeliveryProfile, DeliveryRun, RiderPose } from './record'

export const isShift = (shift: Shift | null | undefined): shift is DeliveryShift =>
  !!shift && (shift.kind === 'delivery' || !!(shift as { delivery?: unknown }).delivery)

export const runOf = ({ shift }: Pick<Save, 'shift'>): DeliveryRun | null => (isShift(shift) ? shift.delivery : null)

/** What the rules of a running shift change. */
export interface Work {
  shift: DeliveryShift
  run: DeliveryRun
  profile: DeliveryProfile
}

export const workOf = ({ shift, career }: Save): Work | null =>
  isShift(shift) && career.delivery ? { shift, run: shift.delivery, profile: career.delivery } : null

const NO_ORDERS: readonly DeliveryOrder[] = []

export const orders = (data: Save): readonly DeliveryOrder[] => runOf(data)?.orders ?? NO_ORDERS
export const orderOf = (data: Save, id: string): DeliveryOrder | null => orders(data).find(it => it.id === id) ?? null
/** The meals in his box. */
export const carried = (data: Save): DeliveryOrder[] => orders(data).filter(order => order.stage === 'picked')

/** Real seconds as minutes on the shift's clock. */
export const minutesOf = (seconds: number): number => (seconds * deliveryConfig.clockRate) / 60

/** The run's time never goes back, and takes nothing that is no time. */
export const timeAt = (run: DeliveryRun, time: number): number => (isNumber(time) && time > run.time ? time : run.time)

export function advance(shift: DeliveryShift, time: number): number {
  const run = shift.delivery
  run.time = timeAt(run, time)
  shift.clock = shift.start + minutesOf(run.time)
  return run.time
}

const isPose = (pose: unknown): boolean => isRecord(pose) && isNumber(pose.x) && isNumber(pose.z) && isNumber(pose.yaw)

export const isRiderPose = (pose: unknown): pose is RiderPose =>
  isRecord(pose) && (pose.mode === 'riding' || pose.mode === 'walking') && isPose(pose) && isPose(pose.bike)

const placeOf = ({ x, z, yaw }: Pose): Pose => ({ x, z, yaw })

/** Of whatever has a pose, as the ride itself has. */
export const copyPose = (pose: RiderPose): RiderPose => ({
  mode: pose.mode,
  ...placeOf(pose),
  bike: placeOf(pose.bike),
})

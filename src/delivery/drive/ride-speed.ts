// Throttle, brake and backing, and what the ground allows.
import { approach } from './frame-time'
import type { DeliveryRide } from './ride'
import type { RideCommand } from './ride-input'

const roadSpeed = ({ rain, C }: DeliveryRide) => (rain ? C.rainTop : C.topSpeed)
/** What full throttle creeps towards. */
const limitSpeed = ({ base, C }: DeliveryRide) => base * (1 + C.overShare)
/** 1 at the comfortable speed, 0 at the limit. */
const gapAt = (ride: DeliveryRide, v: number) => Math.max(0, limitSpeed(ride) - v) / (limitSpeed(ride) - ride.base)

/** The sidewalk slows him by degrees, so that cutting a corner costs little. */
export function feelGround(ride: DeliveryRide, dt: number): void {
  const { C } = ride
  const road = roadSpeed(ride)
  const onSidewalk = ride.surface === 'walk'
  ride.walkT = onSidewalk
    ? Math.min(C.walkFade, ride.walkT + dt)
    : Math.max(0, ride.walkT - (dt * C.walkFade) / C.walkRecover)
  const faded = road - ((road - C.walkFloor) * ride.walkT) / C.walkFade
  ride.base = Math.min(road, faded, onSidewalk ? Infinity : ride.map.cap(ride.x, ride.z))
}

/** A pull backs only after a moment's standstill, and a longer one when it was meant to brake. */
export function awaitBacking(ride: DeliveryRide, dt: number, command: RideCommand): void {
  const { C } = ride
  const { back, brake } = command
  const stopped = ride.stable()
  if (!command.pull) ride.backFromBrake = false
  else if (!stopped && ride.v > 0) ride.backFromBrake = true
  const hold = command.keys ? C.reverseDelay : ride.backFromBrake ? C.brakeReverseHold : C.reverseHold

  if (back && stopped) ride.backHold += dt
  else if (!back || ride.v >= 0) ride.backHold = 0
  ride.backing = back && ride.backHold >= hold
  ride.braking = brake > 0 && !ride.backing
  if (stopped && back) ride.backWait = { progress: Math.min(1, ride.backHold / hold) }
  else ride.backWait = stopped && brake > 0 && command.gas ? { gas: true } : null
}

function wantedSpeed(ride: DeliveryRide, dt: number, { throttle, brake }: RideCommand): number {
  const { C, v, base } = ride
  if (ride.backing) return approach(v, -C.reverseSpeed * brake, C.reverseAccel * dt)
  if (brake > 0) return approach(v, 0, (ride.rain ? C.rainBrake : C.brake) * Math.max(0.35, brake) * dt)
  const target = throttle * base
  if (throttle > 0 && v < target) {
    return approach(v, target, C.accel * Math.max(0.2, 1 - (C.accelFade * Math.max(0, v)) / C.accelRef) * dt)
  }
  if (throttle >= 1 && v < limitSpeed(ride)) {
    const creep = ((C.accel * (1 - C.accelFade) * base) / roadSpeed(ride)) * gapAt(ride, v) ** 2
    return approach(v, limitSpeed(ride), creep * dt)
  }
  return approach(v, target, C.coast * dt)
}

export function changeSpeed(ride: DeliveryRide, dt: number, command: RideCommand): void {
  const v = wantedSpeed(ride, dt, command)
  const cap = Math.min(limitSpeed(ride), ride.limit)
  ride.v = v > cap ? Math.max(cap, v - ride.C.capDecel * dt) : v
}

/** The factor on the energy. It grows evenly with the seconds at full throttle beyond the comfortable speed. */
export function drainOf(ride: DeliveryRide): number {
  const { overDrain, overDrainAt } = ride.C
  const gap = gapAt(ride, Math.abs(ride.v))
  return gap >= 1 ? 1 : 1 + overDrain * Math.min(1, (1 / gap - 1) / (1 / (1 - overDrainAt) - 1))
}

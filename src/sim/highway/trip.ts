// A ride over the highway: how it is laid out, and what happens on it in every step. Nobody is fined here: who breaks a
// rule loses the ride's bonus for lawful driving.
import { between } from '../../core/random'
import { roadOf } from '../../taxi/orders/order-choices'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import { HWAY } from '../../world/highway/destinations'
import type { Segment } from '../../world/segments'
import { hwTopOf } from '../car/top-speed'
import { FRONT } from '../contact/boxes'
import type { Sim } from '../sim'
import { type HighwayTrip, isMainLine } from './route'

/** yuan: the least toll, and how many amounts there are */
const FEE = { least: 15, steps: 11 }
const ROUTE_SALT = 0x2545f491

/** m of road: the shortest ride; from the car to the junction behind which it is laid, and to its entrance */
const SHORTEST = 2400
const LAID_BEHIND = 110
const TO_ENTRANCE = 430
/** m through the city behind the highway, planned and drawn; and what a wrong turn adds */
const IN_CITY = 200
const TO_DOOR = [150, 250] as const
const DETOUR = [150, 250] as const

/** m/s and s that a ride is expected to take: 110 km/h on the main line are fast enough for every bonus */
const EXPECTED = { ramps: 14, mainLine: 29, exitToll: 8, entryToll: 6 }
const EXIT_LENGTH = (HW.RN + HW.WN + HW.TN) * C.SEG

/** tries a second to add a car to the main line */
const SPAWNS = 3
/** m before a service area, and the share of a tank, from which the driver is reminded of it */
const REMINDER = { before: 400, level: 0.4 }
/** On the emergency lane: m from the centre line, m/s, and s that are forgiven. */
const SHOULDER = { x: C.HALF + 0.35, v: 3, forgiven: 1.5 }
/** m behind the car's front in which a fork still counts as ahead */
const FORK_BEHIND = 30

export const highwayTrip = {
  hwStart(order: TaxiOrder): void {
    const { name, sign, tname } = HWAY[order.hwy]
    const fee = FEE.least + Math.floor(order.R() * FEE.steps)
    order.hw = {
      seed: order.rs ^ ROUTE_SALT,
      name,
      sign,
      tname,
      fee,
      extra: 0,
      on: false,
      done: false,
      zGore: 0,
      zGoal: 0,
    }
    order.toll = 0
    this.hwPlan(order)
  },

  /** Lays the highway for the way that is left, and settles the destination behind it. */
  hwPlan(order: TaxiOrder): void {
    const { z } = this.p
    const route = order.hw!
    route.zGore = z + TO_ENTRANCE
    route.zGoal = z + Math.max(SHORTEST, roadOf(order.km) - (z - order.startZ)) + route.extra - IN_CITY
    this.world.hwRoute(z + LAID_BEHIND, route)
    const [on, off, merged] = [route.gOn!.z, route.gOff!.z, route.zSec0!]
    this.hwClear(on)
    order.destZ = this.hwDoor(order)
    const inCity = this.expT(z, on) + this.expT(route.zCity!, order.destZ)
    const atBarriers = EXPECTED.exitToll + (route.zTollIn ? EXPECTED.entryToll : 0)
    route.left = inCity + (merged - on + EXIT_LENGTH) / EXPECTED.ramps + (off - merged) / EXPECTED.mainLine + atBarriers
  },

  /** A place to get out, a little way into the city behind the highway. */
  hwDoor(order: TaxiOrder): number {
    return this.fixZ(order.hw!.zCity! + between(order.R, TO_DOOR), this.p.z, this.world, true)
  },

  /** Whoever drove where the highway lies now, from `z` on, has no street under him any more. */
  hwClear(z: number): void {
    const { cars, onc, world } = this
    for (let i = cars.length - 1; i >= 0; i--) if (cars[i].z + cars[i].len > z) this.dropCar(i)
    for (let i = onc.length - 1; i >= 0; i--) {
      const car = onc[i]
      if (car.it ? !world.inters.includes(car.it) : car.z > z) onc.splice(i, 1)
    }
  },

  /** The car turned off before the entrance. */
  hwReplan(order: TaxiOrder): void {
    this.pauseTripRoute(order, 'on', true)
    order.hw!.extra += between(this.chance, DETOUR)
    this.hwPlan(order)
    this.setMarker('dest', order.destZ)
  },

  hwTick(dt: number): void {
    const { world, order } = this
    this.noteHighway(world.segAt(this.p.z))
    if (this.demo || (!this.hz && !world.gores.length)) return
    const route = order?.stage === 'trip' && order.hw && !order.hw.giveUp ? order.hw : null
    this.forksTick(dt, route)
    if (isMainLine(this.hz) && this.chance() < SPAWNS * dt) this.hwSpawn()
    this.tollTick(dt, order, route)
    if (!order || !route) return
    this.remindOfServiceArea(route)
    this.sectionTick(dt, order, route)
    this.shoulderTick(dt, order)
  },

  /** What kind of piece the car is on, and what its engine gives there. */
  noteHighway(s: Segment | null): void {
    const kind = s?.hw ?? ''
    const isOnRamp = kind === 'ramp' && s!.ramp === 'on'
    if (isOnRamp && this.hz !== 'ramp' && !this.demo) this.hwFill()
    this.hz = kind
    this.vTop = isOnRamp || isMainLine(kind) ? hwTopOf(this.car, kind !== 'hw') : 0
  },

  /** Whether a fork lies within `d` metres. */
  hwAhead(d: number): boolean {
    const front = this.p.z + FRONT
    return this.world.gores.some(({ z }) => z > front - FORK_BEHIND && z < front + d)
  },

  remindOfServiceArea({ sa }: HighwayTrip): void {
    if (!sa || sa.taken !== null || sa.warned || !this.energyOn() || this.energy!.level > REMINDER.level) return
    const d = sa.zGore - this.p.z
    if (d <= 0 || d >= REMINDER.before) return
    sa.warned = true
    this.emit('toast', `前方 ${((d * C.SCALE) / 1000).toFixed(1)} km ${sa.name} · 走最右车道驶入`, 'info')
  },

  shoulderTick(dt: number, { flags }: TaxiOrder): void {
    const { x, v } = this.p
    this.shT = isMainLine(this.hz) && x > SHOULDER.x && v > SHOULDER.v ? this.shT + dt : 0
    if (this.shT <= SHOULDER.forgiven || flags.shoulder) return
    flags.shoulder = true
    this.emit('toast', '占用应急车道，这单没有守法奖励了', 'bad')
    this.react('hwShoulder', true)
  },
} satisfies ThisType<Sim & { hz: string; shT: number }>

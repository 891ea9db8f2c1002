// Where a ramp leaves the road. Until the player has chosen, the road follows the ramp; his place at the fork's nose
// decides, and if he stays straight on the road beyond is laid anew. Other cars on the other branch become ghosts.
import { cityMap } from '../../map/loaded'
import { roadOf } from '../../taxi/orders/order-choices'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import type { Gore } from '../../world/highway/route'
import { ifLocal } from '../../world/junction-shape'
import { FRONT } from '../contact/boxes'
import { noseLength } from '../edges/drivable'
import type { Sim } from '../sim'
import type { TrafficCar } from '../traffic/car'
import { isLong } from '../traffic/lanes'
import { BEHIND } from '../traffic/population'
import { type HighwayTrip, saEnd } from './route'

export type Branch = 'R' | 'S'

/** m ahead of the player up to which a fork is looked after: as behind him, as far as there are cars */
const AHEAD = 960
/** m behind a fork: a car has only just passed it; its lane has to go on */
const JUST_PASSED = 3
const LANE_OPEN = 4
/** of the cars in the right lane */
const INTO_SERVICE_AREA = 0.28

/** missed forks after which one more missed entrance ends the plan */
const MISSES = 2
/** m, the shortest way through the city then */
const CITY_WAY = 300
const MISS_COMFORT = 4
const REROUTE = 2

/** Who drove round a loop that the player has not taken yet would come back across his lanes: nobody does. */
const isOpenLoop = ({ loop, dir }: Gore): boolean => !!loop && !dir

export const forks = {
  forksTick(dt: number, route: HighwayTrip | null): void {
    const { z } = this.p
    for (const fork of this.world.gores) {
      const area = fork.kind === 'sa' ? fork.rt.sa : null
      if (area) this.saTrafficTick(dt, fork)
      if ((area ? saEnd(area) : fork.z) < z - BEHIND || fork.z > z + AHEAD) continue
      this.partTraffic(fork)
      const choice = !fork.dir && z + FRONT >= fork.z && this.goreChoice(fork)
      if (!choice) continue
      this.goreDecide(fork, fork.rt === route ? this.order : null, choice)
      // The road may be another one now.
      return
    }
  },

  /** The branch that the player is on, once he has reached the nose. */
  goreChoice(fork: Gore): Branch | null {
    const { p, world } = this
    if (p.gear === 'R' || p.v <= 0) return null
    const car = this.playerPose()
    const at = ifLocal(fork.GF, car.x, car.z)
    if (at.y < noseLength(fork)) return null
    const nose = fork.z + noseLength(fork)
    const edge = this.poseAt({ z: nose, x: world.pLAt(nose), psi: 0 })
    return at.x > (C.HALF + ifLocal(fork.GF, edge.x, edge.z).x) / 2 ? 'R' : 'S'
  },

  /** @param order the ride to whose highway the fork belongs */
  goreDecide(fork: Gore, order: TaxiOrder | null, choice?: Branch | null): void {
    const branch = fork.dir ? null : (choice ?? this.goreChoice(fork))
    if (branch === 'R') this.takeRamp(fork, order)
    else if (branch === 'S') this.passRamp(fork, order)
  },

  takeRamp(fork: Gore, order: TaxiOrder | null): void {
    const { kind, rt } = fork
    fork.dir = 'R'
    this.ebTurnedOff(fork.z - 5)
    if (kind === 'sa' && rt.sa) {
      rt.sa.taken = true
      this.emit('toast', `进入${rt.sa.name}：限速 40，右侧加油、充电`, 'info')
    }
    const hub = fork.hub && cityMap()?.routing.hubAt(fork.hub)
    if (hub) this.emit('toast', `进${hub.h.name}：匝道限速 60，前面汇入${hub.B.name}`, 'info')
    if (!order?.hw || (kind !== 'on' && kind !== 'off')) return
    const resumed = order.fareRoute?.paused ? '恢复计费 · ' : ''
    this.resumeTripRoute(order, kind)
    if (kind === 'on') order.hw.on = true
    const told = kind === 'on' ? `上${rt.name}：匝道限速 60，前面汇入主路` : '下高速：前面收费站走 ETC，减速到 20 以下'
    const pool = kind === 'on' ? 'hwOn' : 'hwOff'
    this.emit('toast', resumed + told, 'info')
    this.sayLine(pool)
  },

  passRamp(fork: Gore, order: TaxiOrder | null): void {
    const { p } = this
    const { kind, rt, GF } = fork
    this.syncTripRoute(order)
    if (order && (kind === 'on' || kind === 'off')) this.pauseTripRoute(order, kind, true)
    this.leaveOnRamp(fork)
    if (order && kind === 'on' && (rt.miss ?? 0) >= MISSES) rt.giveUp = true

    const pose = this.playerPose()
    const { z } = p
    this.world.goreMiss(fork)
    this.setPlayerPose(pose, fork.z + ifLocal(GF, pose.x, pose.z).y)
    this.joinBehind(fork)
    // The car has not moved: rules and meter must see no jump.
    this.noteFront()
    this.beginMove()
    this.moveLedger(order, p.z - z, null)

    if (order?.hw) this.goOnFrom(fork, order, order.hw)
    else this.resettlePickup(fork)
  },

  /** Settles the destination on the road that lies behind a fork that was passed. */
  goOnFrom({ kind }: Gore, order: TaxiOrder, route: HighwayTrip): void {
    const { z } = this.p
    const before = order.destZ
    if (kind === 'sa') order.destZ = this.fixZ(before, z, this.world, true)
    else if (route.giveUp) {
      route.on = route.done = true
      const left = roadOf(order.km) + route.extra - (z - order.startZ)
      order.destZ = this.fixZ(z + Math.max(CITY_WAY, left), z, this.world, true)
      this.resumeTripRoute(order, 'city')
      this.tellOfMiss('又错过入口了，改走城里并恢复计费，绕行不补收')
    } else {
      order.destZ = this.hwDoor(order)
      order.comfort = Math.max(0, order.comfort - MISS_COMFORT)
      const km = ((Math.max(0, order.destZ - before) * C.SCALE) / 1000).toFixed(1)
      this.tellOfMiss(`${kind === 'on' ? '错过高速入口了' : '错过出口了'}，导航重新规划（多绕 ${km} 公里），绕行不加价`)
    }
    this.setMarker('dest', order.destZ)
  },

  tellOfMiss(text: string): void {
    this.emit('toast', text, 'info')
    this.navVoice('nav_reroute', REROUTE)
    this.react('hwMiss', true)
  },

  /** A ride may end on the highway, and the next passenger wait behind its exit: that street is another one now. */
  resettlePickup(fork: Gore): void {
    const { order } = this
    if (order?.stage !== 'pickup' || order.z < fork.z || this.world.mapWorld) return
    order.z = this.fixZ(order.z)
    this.setMarker('pax', order.z, order.pax.col)
  },

  /** Every car that has just passed a fork takes its branch. */
  partTraffic(fork: Gore): void {
    const isOpen = fork.dir !== 'S'
    const area = fork.kind === 'sa' && isOpen ? fork.rt.sa : null
    for (let i = this.cars.length - 1; i >= 0; i--) {
      const car = this.cars[i]
      const past = car.z + car.len / 2 - fork.z
      if (car.gz === fork.id || past < 0) continue
      car.gz = fork.id
      if (past < JUST_PASSED && this.staysStraight(car, fork)) {
        this.hwGhost(i, fork)
      } else if (area && car.z < saEnd(area)) car.saFlow = fork.id
    }
  },

  isBehindOpenLoop(z: number): boolean {
    return this.world.gores.some(fork => isOpenLoop(fork) && fork.z < z)
  },

  /** Whether a car does not go where the road goes behind a fork. */
  staysStraight(car: TrafficCar, fork: Gore): boolean {
    const isCityBus = car.type === 'bus' && fork.kind === 'on' && fork.dir !== 'S'
    if (isCityBus || isOpenLoop(fork) || !this.world.laneOk(car.x, fork.z + LANE_OPEN)) return true
    if (fork.kind !== 'sa' || fork.dir === 'S' || car.saFlow === fork.id) return false
    return isLong(car) || this.chance() >= INTO_SERVICE_AREA
  },
} satisfies ThisType<Sim>

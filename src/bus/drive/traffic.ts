// The traffic of a bus route: as dense as its timetable says, drawn from the run's own stream, and never turning off it.
import { boxOverlap } from '../../sim/contact/boxes'
import { frontOf, type TrafficCar } from '../../sim/traffic/car'
import { UNLIMITED } from '../../sim/traffic/following'
import { stopLines } from '../../sim/traffic/stop-lines'
import type { Direction } from '../../world/junction'
import type { BusRoom } from './sim'

/** cars around the bus at a density of 1 */
const CARS = 22
/** m ahead of the bus between which a drive finds cars, and oncoming ones; none appears before the road's start */
const FILL = { cars: [35, 650], oncoming: [25, 700], first: 8 } as const
/** m around a bus that is put down in which nobody may be */
const CLEAR = { along: 35, across: 2.5, oncoming: 30 }

export const traffic = {
  /** The bus is not at its place yet: `fillRoute` follows. */
  fillRoad(): void {},

  /** A run that goes on takes these draws back: reloading must not change what is still to come. */
  fillRoute(): void {
    const { p, run } = this
    const cursor = run.seeds.traffic
    const { state } = cursor
    for (let i = this.density(); i > 0; i--) this.spawnCar(p.z + FILL.cars[0], p.z + FILL.cars[1])
    this.oncFill(p.z + FILL.oncoming[0], p.z + FILL.oncoming[1])
    if (run.simVersion === 1) cursor.state = state
    this.clearAround()
  },

  clearAround(): void {
    const { p } = this
    const body = this.playerBox()
    const touched = new Set(
      this.collisionTargets().flatMap(({ o, box }): object[] => (boxOverlap(body, box) ? [o] : [])),
    )
    this.cars = this.cars.filter(
      car => Math.abs(car.z - p.z) >= CLEAR.along || (Math.abs(car.x - p.x) >= CLEAR.across && !touched.has(car)),
    )
    this.onc = this.onc.filter(({ z }) => Math.abs(z - p.z) >= CLEAR.oncoming)
  },

  density(): number {
    return Math.round(CARS * (this.run.cfgSnapshot.kindConfig.density ?? 1))
  },

  spawnCar(z0: number, z1: number): boolean {
    const from = Math.max(z0, FILL.first)
    return this.spawnTrafficCar(from, Math.max(from, z1), this.chance, false)
  },

  lightGap(front: number, v: number, bold = false, dir?: Direction): number {
    return stopLines.lightGap.call(this, front, v, bold, dir ?? this.world.nextInter(front - 0.5)?.dir ?? undefined)
  },

  /** Only those who turn right with the route drive on at red: the others would cross the way of all who have green. */
  carLightGap(car: TrafficCar): number {
    const front = frontOf(car)
    const gap = stopLines.lightGap.call(this, front, car.v)
    const it = gap < UNLIMITED ? this.world.nextInter(front - 0.5) : null
    return it?.dir === 'R' && this.npcDirection(car, it, 'R') === 'R' ? this.lightGap(front, car.v) : gap
  },

  /** Whoever asks for an order's chance here would move the traffic's stream unnoticed. */
  oR(): never {
    throw new Error('公交不使用出租车订单随机数')
  },

  turnCheck(): void {
    this.noteInside(!!this.world.inInter(this.p.z, 0))
  },
} satisfies BusRoom

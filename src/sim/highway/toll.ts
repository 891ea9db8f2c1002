// The barriers of toll plazas. An arm holds nobody back: it is there to be seen, and crossing its line is what counts.
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import { PLAZA } from '../../world/highway/plaza-outline'
import { FRONT } from '../contact/boxes'
import type { Sim } from '../sim'
import type { TollBarrier } from '../state'
import type { HighwayTrip } from './route'

/** m from a vehicle's front to the line: its arm lifts, for a fast one later, and may fall again. */
const CAR = { approach: 12, fastApproach: 3, clear: 6.6 }
const TRUCK = { approach: 15, fastApproach: 4, clear: 10 }

interface TollGate {
  z: number
  entry: boolean
  paid: boolean
}

/** m around a barrier in which it has a state */
const BEFORE = 400
const BEHIND = 80
/** m/s from which an arm waits */
const FAST = 7
/** share of the way left, each second */
const RISES = 5
const FALLS = 1.5
/** m: a car of the traffic from the lane's middle, its front before the line, its rear behind it */
const OTHERS = { aside: 1.5, before: 10, behind: 1 }

/** km/h at the line: the driver is reminded; he loses the bonus */
export const TOLL_KMH = { reminded: 25, tooFast: 35 }
const FRIGHT = 8

/** The plaza whose barrier matters at `z`. They lie so far apart that one state serves both. */
export function tollGate(route: Partial<HighwayTrip> | null | undefined, z: number): TollGate | null {
  if (route?.zTollIn && z < route.zTollIn + BEHIND) return { z: route.zTollIn, entry: true, paid: !!route.inPassed }
  return route?.zToll ? { z: route.zToll, entry: false, paid: !!(route.done || route.freightPaid) } : null
}

export const toll = {
  tollTick(dt: number, order: TaxiOrder | null, route: HighwayTrip | null): void {
    const { p } = this
    const gate = tollGate(route, p.z)
    if (!this.passesBarrier(dt, gate?.z, gate?.paid) || !order || !route) return
    if (gate!.entry) this.tollIn(order, route, p.v * 3.6)
    else this.tollOut(order, route, p.v * 3.6)
  },

  /**
   * Moves the arms of the barrier at `z`, in every career.
   * @returns whether the vehicle's front first crosses its line in this step
   */
  passesBarrier(dt: number, z: number | undefined, paid = false): boolean {
    const { p, cars, body } = this
    if (z === undefined || z - p.z > BEFORE || p.z - z > BEHIND) {
      this.forgetBarrier()
      return false
    }
    const state = this.toll?.z === z ? this.toll : { z, lift: PLAZA.LANES.map(() => 0), done: paid }
    this.toll = state
    const { approach, fastApproach, clear } = body ? TRUCK : CAR
    const d = z - (p.z + (body?.front ?? FRONT))
    const isThere = d > -clear && d < (p.v < FAST ? approach : fastApproach)
    const atLine = cars.filter(car => car.z + car.len > z - OTHERS.before && car.z <= z + OTHERS.behind)
    PLAZA.LANES.forEach((lane, j) => {
      const isWanted =
        (isThere && Math.abs(p.x - lane) < C.LANE / 2) || atLine.some(car => Math.abs(car.x - lane) < OTHERS.aside)
      const lift = state.lift[j] ?? 0
      state.lift[j] = lift + (Number(isWanted) - lift) * Math.min(1, dt * (isWanted ? RISES : FALLS))
    })
    const passed = !state.done && d <= 0
    if (passed) state.done = true
    return passed
  },

  forgetBarrier(): void {
    this.toll = null
  },

  /** The entry barrier charges nothing. */
  tollIn(order: TaxiOrder, route: Pick<HighwayTrip, 'inPassed'>, kmh: number): void {
    route.inPassed = true
    this.passBarrier(order, kmh, 'ETC 入口抬杆 · 出口按这一路扣高速费')
  },

  /** The toll is the passenger's: it stands on his bill, and the driver's money knows nothing of it. */
  tollOut(order: TaxiOrder, route: Pick<HighwayTrip, 'done' | 'fee'>, kmh: number): void {
    const { fee } = route
    route.done = true
    order.toll = fee
    if (this.passBarrier(order, kmh, `ETC 扣费 ¥${fee} · 高速费乘客出`, `（高速费 ¥${fee} 乘客出）`)) {
      this.sayLine('hwToll')
    }
  },

  /** Judges the speed at the line; true when it was lawful. */
  passBarrier(order: TaxiOrder, kmh: number, told: string, toldIfFast = ''): boolean {
    if (kmh <= TOLL_KMH.tooFast) {
      const isBrisk = kmh > TOLL_KMH.reminded
      this.emit('toast', isBrisk ? `${told}（ETC 限速 20，下次再慢点）` : told, isBrisk ? 'info' : 'good')
      this.emit('sfx', 'tick')
      return true
    }
    order.flags.tollFast = true
    order.comfort = Math.max(0, order.comfort - FRIGHT * order.pax.tag.mul)
    order.calm = 0
    this.shakeAtLeast(0.3)
    this.emit('toast', `ETC 车道冲太快了！限速 20，这单没有守法奖励${toldIfFast}`, 'bad')
    this.react('tollFast', true)
    return false
  },
} satisfies ThisType<Sim & { toll: TollBarrier | null }>

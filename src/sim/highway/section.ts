// The section speed control: the average between two gantries counts. The way through a service area is left out.
import type { TaxiOrder } from '../../taxi/types'
import { FRONT } from '../contact/boxes'
import type { Sim } from '../sim'
import { type HighwayTrip, type Section, saEnd } from './route'

/** km/h: what rounds to the limit is allowed */
const TOO_FAST = 120.5
/** s until an average means something */
const SETTLED = 2

export const section = {
  sectionTick(dt: number, order: TaxiOrder, route: HighwayTrip): void {
    const { t } = this
    const { zSec0, zSec1, sa } = route
    const front = this.p.z + FRONT
    if (zSec0 === undefined || zSec1 === undefined) return
    if (!route.sec && front >= zSec0 && front < zSec1) {
      route.sec = { z0: zSec0, t0: t, avg: 0, done: false, ...(sa && { saLastZ: front, saLastT: t }) }
      this.emit('toast', '进入区间测速路段 · 限速 120，按平均车速算', 'info')
    }
    const { sec } = route
    if (!sec || sec.done) return
    const reached = Math.min(front, zSec1)
    if (sa && sa.taken !== false)
      countServiceArea(sec, Math.max(sec.z0, sa.zGore), Math.min(zSec1, saEnd(sa)), reached, t, dt)
    const metres = reached - sec.z0 - (sa?.taken ? (sec.saDistance ?? 0) : 0)
    const seconds = t - sec.t0 - (sa?.taken ? (sec.saTime ?? 0) : 0)
    sec.done = front >= zSec1
    if (seconds > SETTLED || sec.done) sec.avg = (metres / Math.max(1, seconds)) * 3.6
    if (sec.done) this.judgeSection(order, sec.avg)
  },

  judgeSection({ flags }: TaxiOrder, kmh: number): void {
    const shown = Math.round(kmh)
    if (kmh > TOO_FAST) {
      flags.sec = true
      this.emit('toast', `区间测速：平均 ${shown} km/h，超过 120，这单没有守法奖励`, 'bad')
    } else this.emit('toast', `区间测速结束：平均 ${shown} km/h，守规矩`, 'good')
  },
} satisfies ThisType<Sim>

/** Adds what the car has spent between `from` and `to`. It goes by the clock, for time passes at the pumps without a step. */
function countServiceArea(sec: Section, from: number, to: number, z: number, t: number, dt: number): void {
  const { saLastZ: lastZ = z, saLastT: lastT = t - dt } = sec
  const moved = z - lastZ
  const inside = Math.max(0, Math.min(to, Math.max(z, lastZ)) - Math.max(from, Math.min(z, lastZ)))
  const share = moved ? inside / Math.abs(moved) : Number(z >= from && z <= to)
  sec.saDistance = (sec.saDistance ?? 0) + Math.sign(moved) * inside
  sec.saTime = (sec.saTime ?? 0) + Math.max(0, t - lastT) * share
  sec.saLastZ = z
  sec.saLastT = t
}

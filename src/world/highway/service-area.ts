// Long runs pass a service area about half way: a fork, a ramp out, a plaza with pumps, chargers and a hall, a ramp
// back and a merge. The ramps mirror each other, so the way through it ends on the line of the main line.
import { ease } from '../../core/math'
import { rng } from '../../core/random'
import { C } from '../constants'
import type { BoxObject } from '../roadside-objects'
import { kerbZone } from '../stations/coverage'
import type { EnergyStation } from '../stations/station'
import { ROW } from '../street/placing'
import type { World } from '../world'
import { HW, SA_K0 } from './constants'
import { SA_NAMES } from './destinations'
import type { Gore, HighwayRoute, ServiceArea } from './route'

const { SA } = HW
/** left edge of the plaza's two lanes */
const PLAZA_LEFT = -C.LANE / 2
/** segments over which the second lane opens and closes */
const OPENING = 4
/** segments over which the ramp out turns away; over the rest it turns back */
const TURN = 10

/** Parked cars: segments from the plaza's start, metres from the kerb. */
const PARKED: readonly [along: number, u: number, truck?: boolean][] = [
  [23, 9],
  [25.5, 9],
  [28, 9],
  [34, 10.5, true],
  [15, 11, true],
]

/** Raises the car park's paving and sets where it begins, beside a road with a sidewalk. */
export interface ParkingOptions {
  lift: number
  pave0: number
}

/** Heading of the ramp out after `s` segments, as a share of its steepest. */
const saOut = (s: number): number => (s <= TURN ? ease(s / TURN) : ease((SA.RN - s) / (SA.RN - TURN)))

/** Place and name of the service area of a main line of `n` segments: they move no other stream. */
export function saPick(seed: number, n: number): ServiceArea {
  const draw = rng(seed ^ 0x51ed27a3)
  const from = Math.round(0.4 * n)
  const to = Math.round(0.6 * n)
  const middle = from + Math.floor(draw() * (to - from + 1))
  const kG = middle - SA.RN - SA.PN / 2
  return {
    goreId: null,
    name: SA_NAMES[Math.floor(draw() * SA_NAMES.length)],
    zGore: 0,
    zPlaza0: 0,
    zPlaza1: 0,
    taken: null,
    n,
    kG,
    n2: n - kG - HW.SA_LEN,
  }
}

export const serviceArea = {
  /** The main line up to the fork of its service area. */
  hwMainSA(rt: HighwayRoute, sa: ServiceArea, k0: number): void {
    const i0 = this.last() + 1
    const fork = i0 + sa.kG
    this.hwLine(i0, sa.kG, k0, 0)
    this.hwStructures(i0 + k0 + 24, fork - 60)
    this.hwPreSigns(i0 + k0, 'sa', '加油 充电 餐饮')
    this.at({ t: 'hsign', u: C.HALF + 3.9, z: fork * C.SEG - 120, a: sa.name, b: '服务区 →', sa: true })
    this.hwDistanceSign(rt, i0 + k0 + 16, i0 + sa.n)
    const g = this.gore('sa', rt)
    sa.goreId = g.id
    sa.zGore = g.z
    sa.zPlaza0 = g.z + SA.RN * C.SEG
    sa.zPlaza1 = sa.zPlaza0 + SA.PN * C.SEG
    rt.from = null
  },

  /** The way through the service area, or as much straight main line past it. */
  hwSA(rt: HighwayRoute, take: boolean): void {
    const sa = rt.sa!
    const g = this.gores.find(gore => gore.id === sa.goreId)!
    if (take) {
      this.saPath(g, HW.SA_LEN, true)
      return
    }
    sa.taken = false
    for (let k = 0; k < HW.SA_LEN; k++) this.hwMainSeg(0, this.lastY, k < HW.GN ? 'open' : 'hw')
    this.gsMark(g)
  },

  /** The main line behind the service area, the same whether it was taken or passed by. */
  hwMain2(rt: HighwayRoute): void {
    const { n2 } = rt.sa!
    const i0 = this.last() + 1
    this.hwLine(i0, n2, SA_K0, 0)
    this.hwStructures(i0 + 60, i0 + n2 - 70)
    this.hwPreSigns(i0 + SA_K0, 'exit', rt.sign)
    this.hwSectionEnd(rt)
    rt.gOff = this.gore('off', rt)
    rt.from = null
  },

  /** Left edge of the lane of a service area's ramps. */
  saRampLeft(): number {
    return this.wideRamps ? C.HALF - HW.ON_WIDTH : C.LANE / 2
  },

  /** The first `n` segments of the way through the service area at fork `g`; `full` with all that stands there. */
  saPath(g: Gore, n: number, full: boolean): void {
    const i0 = this.last() + 1
    for (let k = 0; k < n; k++) {
      const plaza = k - SA.RN
      const back = plaza - SA.PN
      const merge = back - SA.BN
      if (plaza < 0) this.saRamp(k, saOut(k + 1) - saOut(k), 'sa')
      else if (back < 0) this.saPlaza(g, plaza)
      else if (merge < 0) this.saRamp(k, saOut(SA.BN - back) - saOut(SA.BN - back - 1), 'on')
      else this.mergeSeg(merge, null, true)
    }
    if (!full) return
    this.gsMark(g)
    this.saScene(g, (i0 + SA.RN) * C.SEG)
  },

  /** Segment `k` of the way, on a ramp; `turn` is a share of the ramps' steepest heading. */
  saRamp(k: number, turn: number, ramp: 'sa' | 'on'): void {
    const left = this.saRampLeft()
    const lim = k < 10 ? 120 : 60
    const s = this.hwAdd(SA.ANG * turn * C.SEG, this.lastY, 'ramp', left, left, 'wall', 'rail', lim)
    s.ramp = ramp
    if (k === 0) s.sp.push({ t: 'cush', u: left - 0.95, z: s.z + 0.4 })
    if (k === 10) s.sp.push({ t: 'sign', u: C.HALF + 1.5, z: s.z + 2, lim: 60 })
  },

  /** Segment `p` of the plaza: a second lane opens on the left and closes again. */
  saPlaza(g: Gore, p: number): void {
    const left = this.saRampLeft()
    const edge = (at: number): number =>
      left + (PLAZA_LEFT - left) * (ease(at / OPENING) - ease((at - SA.PN + OPENING) / OPENING))
    const s = this.hwAdd(0, this.lastY, 'sa', edge(p), edge(p + 1), 'wall', 'plaza', p < 4 ? 60 : 40)
    s.sa = g.id
    if (p === 3) s.sp.push({ t: 'sign', u: C.HALF + 1.5, z: s.z + 2, lim: 40 })
  },

  /** What stands on the plaza that begins at `z0`, and its two stations. */
  saScene(g: Gore, z0: number): void {
    const { name } = g.rt.sa!
    this.saScenery(z0, C.HALF, name, g.seed)
    const station = (key: string, kind: EnergyStation['kind'], title: string, z: number, reach: number): void => {
      const id = `sa-${g.id}-${key}`
      const zone = kerbZone(z, reach)
      this.at({
        t: 'sabay',
        z,
        u: C.LANE,
        station: { id, kind, venue: 'sa', name: `${name} · ${title}`, z, zone, side: 1 },
      })
    }
    // A car beside the outermost pump or charger still stands in the zone.
    station('fuel', 'sa_fuel', '加油', z0 + 90, 8)
    station('ev', 'sa_ev', '充电', z0 + 150, this.roadGen === 1 ? 8 : 11.5)
  },

  /** Furnishes a service area from `z0` on beside the kerb `H`. */
  saScenery(
    z0: number,
    H: number,
    name: string,
    seed: number,
    parking?: ParkingOptions,
  ): { canopy: BoxObject; hall: BoxObject } {
    // The first segments of the plaza belong to the fork's scenery.
    for (let k = HW.GN - SA.RN; k <= 36; k++) {
      const s = this.segAt(z0 + k * C.SEG)
      s?.sp.push({ t: 'salot', z: s.z, u0: H + SA.PAVE, u1: H + 34, ...parking })
    }
    const canopy = this.box('canopy', 1, z0 + 78, z0 + 102, H - 3.4, 6.9, 5.6, ROW.front)
    canopy.h0 = 4.8
    canopy.sc = 2
    for (const z of [81, 87, 93, 99]) this.at({ t: 'pump', side: 1, z: z0 + z, u: H + 1.4, kind: 'pump' })
    for (let k = 0; k < 6; k++) {
      this.at({ t: 'pump', side: 1, z: z0 + 137.5 + 5 * k, u: H + 1.2, kind: 'charger' })
    }
    const hall = this.box('mart', 1, z0 + 105, z0 + 165, H + 20, 14, 6.5, ROW.front)
    hall.col = 2
    hall.sc = 1
    this.at({ t: 'sasign', z: z0 + 75, u: H + 5, name })
    PARKED.forEach(([along, u, truck = false], j) => {
      const col = (seed >>> (3 * j)) % 9
      this.at({ t: 'pcar', z: z0 + along * C.SEG, u: H + u, truck, col })
    })
    return { canopy, hall }
  },
} satisfies ThisType<World>

// Leads the rider to one door: how far he has come, what is next, and a new route when he goes his own way.
import { distance, type Pose } from '../../district/geometry'
import { frameTime } from '../frame-time'
import type { RideMode } from '../ride'
import type { Nav } from './graph'
import type { NavPoi } from './network'
import { distanceAt, shareAlong, type XZ } from './polyline'
import type { NavRoute, NavStep } from './route-line'

/** m from the door, and from the line */
const ARRIVED = { riding: 6, walking: 2.5 }
const ASTRAY = { riding: 11, walking: 6 }
/** s: without a route, off the line, and between two looks for a faster one */
const WAIT = { retry: 1, astray: 0.8, recheck: 3 }
/** m of the line behind and before the rider in which he is looked for: not on the way back after a U-turn */
const WINDOW = { behind: 15, ahead: 60 }
/** m for which a hint stays when it is passed */
const LINGER = 3

export interface GuideState {
  poi: NavPoi
  /** counts the routes of this guide */
  version: number
  line: readonly XZ[]
  s: readonly number[]
  progress: number
  remaining: number
  next: NavStep
  toNext: number
  arrived: boolean
}

type Rider = Pose & { v: number; mode: RideMode }

export class Guide {
  route: NavRoute | null = null
  /** m along the line; it never falls within one route */
  progress = 0
  version = 0
  arrived = false
  private off = 0
  private recheck = 0
  private retry = 0

  constructor(
    private readonly nav: Pick<Nav, 'poi' | 'route'>,
    readonly poiId: string,
  ) {}

  update(ride: Rider, seconds: number): GuideState | null {
    const dt = frameTime(seconds)
    const poi = this.nav.poi(this.poiId)
    if (!poi) return null
    this.arrived = distance(ride, poi) < ARRIVED[ride.mode]
    if (!this.route) {
      this.retry -= dt
      if (this.retry > 0) return null
      this.retry = WAIT.retry
      this.adopt(this.ask(ride))
    }
    const { route } = this
    if (!route) return null

    const { s, d } = this.project(ride.x, ride.z)
    this.off = d > ASTRAY[ride.mode] ? this.off + dt : 0
    this.progress = Math.max(this.progress, s)
    this.recheck += dt
    if (this.off > WAIT.astray || this.recheck > WAIT.recheck) this.reconsider(ride, route)
    return this.state()
  }

  adopt(route: NavRoute | null): void {
    if (!route) return
    this.route = route
    this.progress = 0
    this.version++
  }

  /** The nearest place on the line, and how far away it is. */
  project(x: number, z: number): { s: number; d: number } {
    const best = { s: this.progress, d: Infinity }
    if (!this.route) return best
    const { line, s } = this.route
    for (let i = 1; i < line.length && s[i - 1] <= this.progress + WINDOW.ahead; i++) {
      if (s[i] < this.progress - WINDOW.behind) continue
      const t = shareAlong(line[i - 1], line[i], x, z)
      const d = distanceAt(line[i - 1], line[i], t, x, z)
      if (d < best.d) {
        best.d = d
        best.s = s[i - 1] + (s[i] - s[i - 1]) * t
      }
    }
    return best
  }

  state(): GuideState | null {
    if (!this.route) return null
    const { version, progress, arrived } = this
    const { poi, line, s, total, steps } = this.route
    let index = 0
    while (index < steps.length - 1 && (steps[index].until ?? steps[index].s) <= progress - LINGER) index++
    const next = steps[index]
    const remaining = Math.max(0, total - progress)
    return { poi, version, line, s, progress, remaining, next, toNext: Math.max(0, next.s - progress), arrived }
  }

  private ask({ x, z, yaw, v, mode }: Rider): NavRoute | null {
    return this.nav.route(x, z, yaw, this.poiId, mode === 'riding' && Math.abs(v) > 1)
  }

  /** On the line, only a clearly faster route is taken: he is not sent back and forth. */
  private reconsider(ride: Rider, { cost, total }: NavRoute): void {
    const fresh = this.ask(ride)
    const costLeft = cost * Math.max(0, 1 - this.progress / Math.max(1, total))
    if (fresh && (this.off > WAIT.astray || fresh.cost < 0.85 * costLeft - 3)) {
      this.adopt(fresh)
      this.progress = this.project(ride.x, ride.z).s
    }
    this.off = 0
    this.recheck = 0
  }
}

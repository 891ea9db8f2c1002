// The people on the sidewalks around the rider. Nothing of it is saved.
import { pick, rng } from '../../../core/random'
import { TRAFFIC } from '../../constants'
import { aheadOf, inside, nearest, norm, type Point, type Pose, rightOf } from '../../district/geometry'
import type { Grid } from '../../district/grid'
import { isAsphalt } from '../../district/ground'
import type { StaticContact } from '../../district/solids'
import { frameTime } from '../frame-time'
import type { Crosser } from './free-distance'
import type { DeliveryTraffic } from './traffic'
import { type WalkNode, walkGraph } from './walk-graph'
import { BODY, headingTo, newWalker, place, type SidewalkWalker } from './walker'
import { type Surroundings, stepWalker } from './walker-step'

type Range = readonly [near: number, far: number]

/** m from the rider: where the first ones stand, where more come (out of sight), and where they are forgotten */
const FIRST: Range = [4, 100]
const LATER: Range = [95, 125]
const FAR = 140
/** m beside the rider's line: who may run across it, and who minds the horn */
const DART_FROM: Range = [3, 14]
const HORN_WIDTH = 4
/** m: the widest sidewalk */
const SIDEWALK = 4.5

export interface WalkerContact extends StaticContact {
  walker: SidewalkWalker
}

const idOf = (walker: SidewalkWalker) => `walker:${walker.id}`

export class DeliveryWalkers {
  readonly list: SidewalkWalker[] = []
  readonly nodes: readonly WalkNode[]
  /** How many there shall be. */
  count: number
  private readonly around: Surroundings
  private readonly crossers: Crosser[] = []
  private serial = 0

  constructor(
    readonly map: Grid,
    { seed = 20261022, count = TRAFFIC.walkers } = {},
  ) {
    this.count = count
    this.nodes = walkGraph(map)
    this.around = { map, random: rng(seed), blockers: [], traffic: null }
  }

  /** Fills the sidewalks around the rider, before the first step. */
  seed(x: number, z: number): void {
    for (let turn = 0; turn < this.count * 3 && this.list.length < this.count; turn++) this.spawn(x, z, FIRST)
  }

  /** After the traffic's step. `blockers`: the rider, and his parked bike while he walks. */
  step(seconds: number, blockers: readonly Point[], traffic: DeliveryTraffic | null, x: number, z: number): void {
    const dt = frameTime(seconds)
    if (!dt) return
    const { list, around } = this
    around.blockers = blockers
    around.traffic = traffic
    let kept = 0
    for (const walker of list) {
      stepWalker(walker, around, dt)
      if (walker.crossing || norm(walker.x - x, walker.z - z) < FAR) list[kept++] = walker
    }
    list.length = kept
    for (let turn = 0; turn < 3 && list.length < this.count; turn++) this.spawn(x, z, LATER)
  }

  /** For the traffic's step; the list is valid until the next call. */
  onRoad(): readonly Crosser[] {
    let count = 0
    for (const { crossing, px, pz, yaw } of this.list) {
      if (crossing) this.crossers[count++] = { x: px, z: pz, fx: Math.sin(yaw), fz: Math.cos(yaw) }
    }
    this.crossers.length = count
    return this.crossers
  }

  pose({ px, pz }: SidewalkWalker): Point {
    return { x: px, z: pz }
  }

  contact(x: number, z: number, radius: number): WalkerContact | null {
    let best: WalkerContact | null = null
    for (const walker of this.list) {
      const dx = x - walker.px
      const dz = z - walker.pz
      const d = norm(dx, dz)
      const depth = radius + BODY - d
      if (!(depth > (best?.depth ?? 0))) continue
      best = { nx: d > 1e-6 ? dx / d : 1, nz: d > 1e-6 ? dz / d : 0, depth, id: idOf(walker), walker }
    }
    return best
  }

  /** Whoever was run into stands still for a moment. */
  bump(contactId: string): boolean {
    const walker = this.list.find(walker => idOf(walker) === contactId)
    if (walker) walker.hit = 1.5
    return !!walker
  }

  /** Sends someone across the road, `ahead` of the rider, after `wait` seconds at the kerb. */
  dart(x: number, z: number, yaw: number, [near, far]: Range, wait: number): SidewalkWalker | null {
    const rider = { x, z, yaw }
    let best: { walker: SidewalkWalker; target: Point; off: number } | undefined
    for (const walker of this.list) {
      const { px, pz } = walker
      if (walker.crossing || walker.dart || walker.hit > 0 || walker.via || this.map.surface(px, pz) !== 'walk')
        continue
      const ahead = aheadOf(rider, px, pz)
      const aside = Math.abs(rightOf(rider, px, pz))
      if (ahead < near || ahead > far || aside < DART_FROM[0] || aside > DART_FROM[1]) continue
      const off = Math.abs(ahead - (near + far) / 2)
      const target = off < (best?.off ?? Infinity) && this.otherSide(walker, rider)
      if (target) best = { walker, target, off }
    }
    if (!best) return null

    const { walker, target } = best
    const { from, to, path } = walker
    const back = this.pose(walker)
    const corner = nearest(this.nodes, target, node => node)!
    // No way leads on from the sidewalk at the district's edge: he comes straight back, minded by the traffic.
    const way = inside(corner.block.inner, target.x, target.z, SIDEWALK) ? [target, corner] : [target, back, corner]
    Object.assign(walker, back, { from: corner, to: corner, path: way, across: true, stuck: 0, roadWait: 0 })
    walker.home = { from, to, back }
    walker.dart = { wait, face: headingTo(back, target), keep: { from, to, path } }
    return walker
  }

  /** The horn. Returns how many minded it. */
  ring(x: number, z: number, yaw: number, reach: number): number {
    const rider = { x, z, yaw }
    let minded = 0
    for (const walker of this.list) {
      const ahead = aheadOf(rider, walker.px, walker.pz)
      const right = rightOf(rider, walker.px, walker.pz)
      if (ahead <= 0 || ahead > reach || Math.abs(right) > (walker.dart ? DART_FROM[1] : HORN_WIDTH)) continue
      if (walker.dart) Object.assign(walker, walker.dart.keep, { dart: null, home: null, across: false })
      else if (walker.crossing) continue
      else {
        const away = right < 0 ? -0.8 : 0.8
        walker.aside = { t: 2, x: -Math.cos(yaw) * away, z: Math.sin(yaw) * away }
        walker.hit = Math.max(walker.hit, 0.6)
      }
      minded++
    }
    return minded
  }

  /** The sidewalk that he comes to straight across the rider's line. */
  private otherSide({ px, pz }: SidewalkWalker, rider: Pose): Point | null {
    const side = Math.sign(rightOf(rider, px, pz))
    const at = (metres: number) => ({
      x: px + Math.cos(rider.yaw) * side * metres,
      z: pz - Math.sin(rider.yaw) * side * metres,
    })
    const groundAt = ({ x, z }: Point) => this.map.surface(x, z)
    let wasOnRoad = false
    for (let metres = 0.5; metres <= 40; metres += 0.5) {
      if (isAsphalt(groundAt(at(metres)))) wasOnRoad = true
      else if (wasOnRoad) return groundAt(at(metres + 1)) === 'walk' ? at(metres + 1) : null
    }
    return null
  }

  private spawn(riderX: number, riderZ: number, range: Range): void {
    const { random } = this.around
    for (let attempt = 0; attempt < 12; attempt++) {
      const from = pick(random, this.nodes)
      const to = pick(random, from.neighbours)
      const t = random()
      const x = from.x + (to.x - from.x) * t
      const z = from.z + (to.z - from.z) * t
      const away = norm(x - riderX, z - riderZ)
      if (!(away >= range[0] && away <= range[1])) continue
      const walker = newWalker(++this.serial, { x, z }, from, to, random)
      place(walker, this.map, Infinity)
      this.list.push(walker)
      return
    }
  }
}

// The people on the street around the player. They read the drive and change nothing in it, draw from a stream of their
// own, and move once for each picture: where the camera looks decides where they may come and go.
import { clamp } from '../../core/math'
import { type Random, rng } from '../../core/random'
import type { Intersection } from '../../world/junction'
import type { JunctionScene } from '../../world/junction-scene'
import type { World } from '../../world/world'
import type { Sim } from '../sim'
import type { Ebike } from '../state'
import { stepIF } from './junction'
import { Blocks } from './lanes'
import { stepLoose, stepRoad } from './sidewalk'
import { spawn } from './spawning'
import { Vehicles } from './vehicles'
import { length, type Walker } from './walker'

export interface WalkerDrive
  extends Pick<Sim, 'world' | 'p' | 't' | 'playerPose' | 'cars'>,
    Partial<Pick<Sim, 'demo' | 'hz' | 'body' | 'onc' | 'ghosts' | 'ebike'>> {
  /** a road trip through empty streets */
  walkersOff?: boolean
}

/** The camera on the ground: its place, its unit facing, and the cosine of half the angle that it sees. */
export interface WalkerView {
  x: number
  z: number
  fx: number
  fz: number
  cos: number
}

/** What stands around a junction, once that is built. */
export type SceneOf = (it: Intersection) => JunctionScene | undefined

/** People wanted on the sidewalks, and at most with those at the corners. */
const NUMBERS = { full: { target: 12, cap: 26 }, low: { target: 6, cap: 13 }, off: { target: 0, cap: 0 } }
/** m: of road ahead of the player's nose and behind him that has people; a move that is no driving; how far they show */
const WINDOW = { ahead: 170, behind: 40 }
const JUMP = 80
const DRAWN = 240
/** m: what is nearer is seen in any direction, what is further in none */
const SEEN = { around: 7, most: 450 }
/** m from which nobody notices somebody new: in view, in the mirrors, and beside the view */
const HIDDEN = { ahead: 100, behind: 45, beside: 20 }

const STEPS = { road: stepRoad, if: stepIF, loose: stepLoose }
const noScene: SceneOf = () => undefined

export class Walkers {
  readonly r: Random
  /** all in the order in which they came, and those to draw */
  readonly list: Walker[] = []
  readonly out: Walker[] = []
  readonly vehicles = new Vehicles()
  readonly blocks = new Blocks()
  /** the cycle of its lights in which a junction last gathered people */
  crowds = new WeakMap<Intersection, number>()
  id = 0
  /** s to the next attempt; the street is to be filled at once */
  spawnT = 0
  fill = false

  // Of the last update
  world!: World
  lastZ = 0
  t = 0
  target = 0
  cap = 0
  /** the road positions between which people appear */
  lo = 0
  hi = 0
  ebike: Ebike | null = null
  sceneOf = noScene
  private view!: WalkerView
  private demo = false

  constructor(seed?: number) {
    this.r = rng(seed || 0x51ced)
  }

  /** @param quality 0 is the lowest */
  update(G: WalkerDrive, view: WalkerView, time: number, quality = 2, sceneOf = noScene): void {
    const { list } = this
    const { world, p, demo = false } = G
    const dt = clamp(time, 0, 0.1)
    this.fill = world !== this.world || Math.abs(p.z - this.lastZ) > JUMP || demo !== this.demo
    if (this.fill) {
      list.length = 0
      this.crowds = new WeakMap()
    }
    const { target, cap } = NUMBERS[G.walkersOff ? 'off' : quality < 1 ? 'low' : 'full']
    const isReversed = Math.cos(p.psi) < 0
    this.view = view
    this.sceneOf = sceneOf
    this.world = world
    this.demo = demo
    this.t = G.t
    this.lastZ = p.z
    this.target = target
    this.cap = cap
    this.lo = p.z - (isReversed ? WINDOW.ahead : WINDOW.behind)
    this.hi = p.z + (isReversed ? WINDOW.behind : WINDOW.ahead)
    this.ebike = G.ebike ?? null
    this.vehicles.gather(G, view)

    // In a pause everybody stays as he is, in the middle of his stride.
    if (dt > 0) for (let i = 0; i < list.length; i++) STEPS[list[i].mode](this, list[i], dt)
    let alive = 0
    for (let i = 0; i < list.length; i++) if (!list[i].dead) list[alive++] = list[i]
    list.length = alive
    if (!G.hz || this.fill) spawn(this, dt)
    this.publish()
  }

  dist(x: number, z: number): number {
    return length(x - this.view.x, z - this.view.z)
  }

  seen(x: number, z: number): boolean {
    const d = this.dist(x, z)
    return d < SEEN.around || (d < SEEN.most && this.ahead(x, z) > this.view.cos * d)
  }

  /** Whether somebody may appear there. Not the opposite of `seen`: far away is hidden, and the mirrors look too. */
  hidden(x: number, z: number): boolean {
    return this.dist(x, z) >= (this.seen(x, z) ? HIDDEN.ahead : this.ahead(x, z) < 0 ? HIDDEN.behind : HIDDEN.beside)
  }

  private ahead(x: number, z: number): number {
    const { view } = this
    return (x - view.x) * view.fx + (z - view.z) * view.fz
  }

  private publish(): void {
    const { list, out, cap, view } = this
    let count = 0
    for (let i = 0; i < list.length; i++) {
      const w = list[i]
      w.d2 = length(w.wx - view.x, w.wz - view.z)
      if (w.d2 <= DRAWN) out[count++] = w
    }
    out.length = count
    if (count <= cap) return
    out.sort((a, b) => a.d2 - b.d2)
    out.length = cap
  }
}

export const createStreetWalkers = (seed?: number): Walkers => new Walkers(seed)

// How much of the road a long body sweeps in a turn: its rear wheels run inside the path of the front ones, and its ends
// swing out. All junctions have the same corners, so each turn of each body is worked out once.

import { wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import { TURN_D, turnD } from '../../world/junction-shape'
import { LANES } from '../../world/lanes'
import { rearAxle } from '../car/body'
import { DELTA_MAX } from '../car/handling'
import { type GroundPose, seenFrom, vehicleBox } from '../contact/boxes'
import type { CollisionTarget } from '../contact/targets'
import type { LongBody } from '../state'
import { TURN_DELTA, trackDelta } from './long-body'
import type { TurningRoom } from './state'

/** m from the centre line of the entry road, right positive */
export interface Sweep {
  lo: number
  hi: number
}

/** x and y in the frame of a junction */
export type TrackPoint = [x: number, y: number]

/** The right side of a body at its rear axle and at its front end, every half metre. */
export interface Tracks {
  rear: TrackPoint[]
  front: TrackPoint[]
}

export interface KnownSweep extends Sweep {
  /** equal for equal turns */
  key: string
  /** of a right turn from the right lane */
  track: Tracks | null
}

/** m beyond the kerb that don't count */
const CURB_TOL = 0.1
/** rad/s: a body that yaws less isn't turning */
const TURNING = 0.15
/** m: the line of the road is looked at, and the body driven, in pieces of this length */
const PIECE = 0.25
const STEP = 0.05
/** steps between two points of a track */
const TRACKED = 10
/** m of straight road: before the stop line, from there to the bend, and behind the junction */
const ENTRY = 30
const EXIT = 50
/** points of the line in which the nearest one is looked for, to either side */
const WINDOW = 60
/** The first look is at every so many of them. */
const COARSE = 8
/** m before the stop line where the front axle starts */
const START = 20

/** Local plane of a sweep: x right, z backwards, heading 0 along -z. */
function centreLine(bends: number[]): GroundPose[] {
  const at = { x: 0, z: 0, th: 0 }
  const line = [{ ...at }]
  const lay = (length: number, bend: number) => {
    const pieces = length / PIECE
    for (let i = 0; i < pieces; i++) {
      at.th += bend / pieces / 2
      at.x += Math.sin(at.th) * PIECE
      at.z -= Math.cos(at.th) * PIECE
      at.th += bend / pieces / 2
      line.push({ ...at })
    }
  }
  lay(ENTRY + C.SEG, 0)
  for (const bend of bends) lay(C.SEG, bend)
  lay(EXIT, 0)
  return line
}

/** Drives a body through a turn, its front axle on `lane`, the front wheels turning by `max` rad at most. */
export function sweepOf(bends: number[], lane: number, body: LongBody, max: number, track?: Tracks | null): Sweep {
  const line = centreLine(bends)
  const { wheelbase } = body
  const behind = rearAxle(body)
  const tail = behind - body.rear
  const ends = [tail, 0, tail / 2, wheelbase / 2, wheelbase, behind + body.front]
  const sweep = { lo: Number.POSITIVE_INFINITY, hi: Number.NEGATIVE_INFINITY }
  let near = 0
  /** Index of the nearest point of the line, and the distance to its right. */
  const project = (x: number, z: number) => {
    let index = 0
    let least = Number.POSITIVE_INFINITY
    const search = (from: number, to: number, stride: number) => {
      for (let i = Math.max(0, from); i < Math.min(line.length, to); i += stride) {
        const d = (x - line[i].x) ** 2 + (z - line[i].z) ** 2
        if (d >= least) continue
        least = d
        index = i
      }
    }
    search(near - WINDOW, near + WINDOW, COARSE)
    search(index - COARSE + 1, index + COARSE, 1)
    const p = line[index]
    return { index, right: (x - p.x) * Math.cos(p.th) + (z - p.z) * Math.sin(p.th) }
  }
  const axle = { x: lane, z: wheelbase - (ENTRY - START), th: 0 }
  for (let step = 0; step < 4000; step++) {
    const front = project(axle.x + Math.sin(axle.th) * wheelbase, axle.z - Math.cos(axle.th) * wheelbase)
    near = front.index
    if (near >= line.length - 30) break
    const delta = trackDelta(wrapAngle(line[near].th - axle.th), lane - front.right, 4, max)
    axle.th += (STEP * Math.tan(delta)) / wheelbase
    const s = Math.sin(axle.th)
    const c = Math.cos(axle.th)
    axle.x += s * STEP
    axle.z -= c * STEP
    if (track && step % TRACKED === 0) {
      const side = (ahead: number): TrackPoint => [
        axle.x + s * ahead + (c * body.width) / 2,
        c * ahead - axle.z - (s * body.width) / 2 - ENTRY,
      ]
      track.rear.push(side(0))
      track.front.push(side(behind + body.front))
    }
    for (const ahead of ends) {
      for (const right of [-body.width / 2, body.width / 2]) {
        const at = project(axle.x + s * ahead + c * right, axle.z - c * ahead + s * right).right
        sweep.lo = Math.min(sweep.lo, at)
        sweep.hi = Math.max(sweep.hi, at)
      }
    }
  }
  return sweep
}

const sweeps = new Map<string, KnownSweep>()

function knownSweep(bends: number[], lane: number, body: LongBody, max: number): KnownSweep {
  const key = [bends, lane, max, body.front, body.rear, body.width, body.wheelbase].join('|')
  let sweep = sweeps.get(key)
  if (!sweep) {
    const track = bends[0] > 0 && lane === C.LANE ? { rear: [], front: [] } : null
    sweep = { ...sweepOf(bends, lane, body, max, track), key, track }
    sweeps.set(key, sweep)
  }
  return sweep
}

/** Road position at which the bend of a turn ends. */
export function cornerEnd(it: Intersection, dir: Direction): number {
  const last = turnD(it, dir).findLastIndex(bend => bend !== 0)
  return it.zStop + C.SEG * (last + 2)
}

export const turnSweeps = {
  /** rad, how far the front wheels turn: a truck is helped through its turns. */
  turnDelta(): number {
    return this.bodyJunction ? TURN_DELTA : DELTA_MAX
  },

  turnSweep(it: Intersection, dir: Direction, lane: number): KnownSweep | null {
    return this.body && knownSweep(turnD(it, dir), lane, this.body, this.turnDelta())
  },

  /** Each takes longer than a frame: they are made with the drive, and not at its first corners. */
  prepareSweeps(): void {
    if (!this.body) return
    const turns = [turnD({ owX: 0 }, 'R'), turnD({ owX: 0 }, 'L'), turnD({ owX: C.OW }, 'L')]
    for (const bends of turns) for (const lane of LANES) knownSweep(bends, lane, this.body, this.turnDelta())
  },

  /** Whether even a right turn from the right lane takes the vehicle over the corner's kerb. */
  bigBody(): boolean {
    if (!this.body) return false
    return knownSweep([...TURN_D], C.LANE, this.body, this.turnDelta()).hi > C.HALF + CURB_TOL
  },

  /** Why the rear wheels of a long body run over the kerb; '' when that is no part of a turn. */
  walkWhy(): string {
    const cuts = this.bodyTurnAt()?.dir === 'R' && this.bigBody() && this.playerBounds()!.x1 > C.HALF + CURB_TOL
    return cuts ? '后轮压过路沿：大车右转有内轮差，减速慢慢拐' : ''
  },

  /** What to say of a scrape while turning; '' leaves it at that. */
  swingWhy(from: GroundPose, to: GroundPose, { box, cross, reverse }: CollisionTarget, dt: number): string {
    if (cross || reverse || !this.bigBody() || !this.bodyTurnAt()) return ''
    const turn = wrapAngle(to.th - from.th)
    if (Math.abs(turn) <= TURNING * dt) return ''
    const { ahead, right } = seenFrom(vehicleBox(from, this.body), box)
    if (right * turn > 0) return '拐弯时后轮往里切，蹭到旁车'
    return ahead < 0 ? '拐弯时车尾扫到旁车' : '拐弯时车头扫到旁车'
  },
} satisfies TurningRoom

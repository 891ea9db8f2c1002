// The curve of a turn: it eases in, runs nearly round, and eases out again. It is drawn in the world first; only a curve
// that is worth it is laid on the road.
import { emptyFrame, emptyProjection } from '../../world/frames'
import type { World } from '../../world/world'
import type { GroundPose } from '../contact/boxes'
import type { LineShape } from './turn-line'

/** Where a line begins, in the world and on the road. */
export interface LineStart extends GroundPose {
  /** m along the road */
  road: number
}

/** Samples of a curve in the world. */
export interface TurnCurve {
  xs: number[]
  zs: number[]
  ths: number[]
  /** 1/m, positive to the right */
  ks: number[]
  /** m along the curve */
  ss: number[]
  /** road position of the first sample */
  road: number
  fromCar: boolean
}

/** Length of the tangents at both ends, from the distance to where they meet. */
const TANGENT = 1.6
const SAMPLES = 40
/** m of road that a line covers at least */
const EXIT_AFTER = 5

/** What a curve is made of, along one axis: start, its tangent, the end's tangent, end, second derivative at the start. */
type Parts = readonly [number, number, number, number, number]

const sum = (w: Parts, p: Parts): number => w[0] * p[0] + w[1] * p[1] + w[2] * p[2] + w[3] * p[3] + w[4] * p[4]

/** The weights of the parts of a quintic at a sample: for the point, and for the first and second derivative. */
function hermite5(t: number): [Parts, Parts, Parts] {
  const t2 = t * t
  const t3 = t2 * t
  const t4 = t3 * t
  const t5 = t4 * t
  const end = 10 * t3 - 15 * t4 + 6 * t5
  const end1 = 30 * t2 - 60 * t3 + 30 * t4
  const end2 = 60 * t - 180 * t2 + 120 * t3
  return [
    [1 - end, t - 6 * t3 + 8 * t4 - 3 * t5, -4 * t3 + 7 * t4 - 3 * t5, end, (t2 - 3 * t3 + 3 * t4 - t5) / 2],
    [-end1, 1 - 18 * t2 + 32 * t3 - 15 * t4, -12 * t2 + 28 * t3 - 15 * t4, end1, t - 4.5 * t2 + 6 * t3 - 2.5 * t4],
    [-end2, -36 * t + 96 * t2 - 60 * t3, -24 * t + 84 * t2 - 60 * t3, end2, 1 - 9 * t + 18 * t2 - 10 * t3],
  ]
}

const WEIGHTS = Array.from({ length: SAMPLES + 1 }, (_, i) => hermite5(i / SAMPLES))

const frame = emptyFrame()

/** The end of a curve on the exit road, and its distance and the start's from where their tangents meet. */
interface CurveEnd {
  x: number
  z: number
  dx: number
  dz: number
  before: number
  after: number
}

function endAt(world: World, start: GroundPose, xB: number, z: number): CurveEnd | null {
  const f = world.frame(z, frame)
  const dx = f.rz
  const dz = -f.rx
  const x = f.x + f.rx * xB
  const zEnd = f.z + f.rz * xB
  const sx = Math.sin(start.th)
  const sz = -Math.cos(start.th)
  const det = sx * dz - sz * dx
  if (Math.abs(det) < 0.05) return null
  const toX = x - start.x
  const toZ = zEnd - start.z
  return { x, z: zEnd, dx, dz, before: (toX * dz - toZ * dx) / det, after: (sx * toZ - sz * toX) / det }
}

/** The end that makes the way in and the way out equally long, on the straight road from `exit` on. */
function findEnd(world: World, start: LineStart, xB: number, exit: number): CurveEnd | null {
  let z = Math.max(exit, start.road + EXIT_AFTER)
  let end = endAt(world, start, xB, z)
  if (!end || end.before <= 0) return null
  // The first step is exact where the road is straight.
  for (let i = 0; i < 3 && end.before - end.after > 1e-3; i++) {
    z += end.before - end.after
    end = endAt(world, start, xB, z) ?? end
  }
  return end
}

/**
 * The curve into lane `lane` of the road behind the turn.
 * @param exit road position where the bend of the turn ends
 * @param car where the car is
 * @param entry where it leaves its straight way; without one it turns at once, with the curvature `k0` that it has
 */
export function turnCurve(
  world: World,
  exit: number,
  car: LineStart,
  lane: number,
  entry: LineStart | null,
  k0 = 0,
): TurnCurve | null {
  const start = entry ?? car
  const end = findEnd(world, start, lane, exit)
  if (!end) return null
  const L = TANGENT * end.before
  const dx = Math.sin(start.th)
  const dz = -Math.cos(start.th)
  const bend = entry ? 0 : k0 * L * L
  const x: Parts = [start.x, dx * L, end.dx * L, end.x, -dz * bend]
  const z: Parts = [start.z, dz * L, end.dz * L, end.z, dx * bend]

  const curve: TurnCurve = { xs: [], zs: [], ths: [], ks: [], ss: [], road: car.road, fromCar: !entry }
  const add = (x: number, z: number, th: number, k: number) => {
    const { xs, zs, ths, ks, ss } = curve
    const last = xs.length - 1
    ss.push(last < 0 ? 0 : ss[last] + Math.hypot(x - xs[last], z - zs[last]))
    xs.push(x)
    zs.push(z)
    ths.push(th)
    ks.push(k)
  }
  if (entry) {
    const pieces = Math.max(1, Math.ceil(Math.hypot(entry.x - car.x, entry.z - car.z)))
    for (let i = 0; i < pieces; i++) {
      const t = i / pieces
      add(car.x + (entry.x - car.x) * t, car.z + (entry.z - car.z) * t, entry.th, 0)
    }
  }
  for (const [point, first, second] of WEIGHTS) {
    const vx = sum(first, x)
    const vz = sum(first, z)
    const speed2 = vx * vx + vz * vz
    const turns = vx * sum(second, z) - sum(second, x) * vz
    const k = speed2 > 1e-12 ? turns / speed2 ** 1.5 : 0
    add(sum(point, x), sum(point, z), Math.atan2(vx, -vz), k)
  }
  return curve
}

const onRoad = emptyProjection()

/** The samples in road coordinates. Their road positions have to rise: whichever doesn't is left out. */
export function layOnRoad(world: World, curve: TurnCurve): LineShape | null {
  const { xs, zs, ths, ks, ss, fromCar } = curve
  const line: LineShape = { zs: [], xs: [], ths: [], ks: [], ss: [], z0: 0, z1: 0, fromCar }
  let guess = curve.road
  for (let i = 0; i < xs.length; i++) {
    world.project(xs[i], zs[i], guess, onRoad)
    guess = onRoad.z + (i + 1 < ss.length ? ss[i + 1] - ss[i] : 0)
    if (onRoad.z <= (line.zs.at(-1) ?? Number.NEGATIVE_INFINITY) + 1e-6) continue
    line.zs.push(onRoad.z)
    line.xs.push(onRoad.u)
    line.ths.push(ths[i])
    line.ks.push(ks[i])
    line.ss.push(ss[i])
  }
  if (line.zs.length < 3) return null
  line.z0 = line.zs[0]
  line.z1 = line.zs.at(-1)!
  return line
}

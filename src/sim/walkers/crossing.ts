// Across the main road: only on its red, only with time enough, and round whatever stands on the stripes.
import { clamp } from '../../core/math'
import { between } from '../../core/random'
import { light, lightLeft, redElapsed } from '../../world/signals'
import { frameX, frameY } from '../traffic/junction-view'
import { type Band, waitingKerb } from './bands'
import { corner } from './corners'
import type { Walkers } from './set'
import { type Ground, steer } from './steering'
import { BERTH, reach, stands, type VehicleBody } from './vehicles'
import { APART, type Bypass, type Cross, HURRY, length, type Side, type Wait, type Walker } from './walker'

/** m/s: who would have to be faster waits for the next red; and above which it is jogging */
const CROSS_MAX = 3
const JOGS = 2
/** s into the red until which people set off, and after which they give up waiting for one */
const START = 2.5
const PATIENCE = 75
/** m off the crosswalk, away from the cross street, that people go for a car */
const DETOUR = 3

const lowest = ({ out, y0 }: Band): number => (out < 0 ? y0 - DETOUR : y0)
const highest = ({ out, y1 }: Band): number => (out > 0 ? y1 + DETOUR : y1)
/** x just before the line's near end, and past its far one */
const entryOf = ({ near, dir }: Bypass): number => near - dir * 0.25
const exitOf = ({ far, dir }: Bypass): number => far + dir * 0.3

const ROAD: Ground = { ok: (_set, { band }, _x, y) => y >= lowest(band!) && y <= highest(band!) }
const STRIPES: Ground = {
  ...ROAD,
  cost: ({ band }, y) => 0.6 * (Math.max(0, band!.c0 + 0.25 - y) + Math.max(0, y - band!.c1 + 0.25)),
}

export function waitStep(set: Walkers, w: Walker, wait: Wait, dt: number): void {
  const it = w.it!
  const across = w.side > 0 ? -1 : 1
  wait.t += dt
  wait.x1 ??= across * (waitingKerb(w.band!, across) + between(set.r, [0.45, 0.85]))
  const red = redElapsed(it, set.t)
  const needed = Math.abs(wait.x1 - w.x) / Math.max(0.1, lightLeft(it, set.t) - 0.6)
  if (red >= wait.react && red < START && needed <= CROSS_MAX) {
    w.act = { k: 'cross', x: wait.x1, v: Math.max(needed, Math.min(w.speed, 1.6)), line: null, via: 0, waiting: false }
    w.face = null
    w.wantCross = false
  } else if (wait.t > PATIENCE) finish(set, w)
}

function finish(set: Walkers, w: Walker): void {
  w.vx = w.vy = 0
  w.crossed = true
  w.from = 'cross'
  corner(set, w, w.band!)
}

/** True while he jogs. */
export function crossStep(set: Walkers, w: Walker, cross: Cross, dt: number): boolean {
  const dir = w.side > 0 ? -1 : 1
  const v = pace(set, w, cross)
  if (w.x * dir >= waitingKerb(w.band!, dir) + 0.15) {
    finish(set, w)
    return false
  }
  if (cross.line) followLine(set, w, cross, cross.line)
  const { line, via } = cross
  if (!line) {
    const car = steer(set, w, cross.x, w.y, v, dt, STRIPES)
    cross.line = car && stands(car) ? bypass(set, w, car, dir) : null
    if (cross.line) cross.via = 2
  } else if (!cross.waiting) steer(set, w, via === 2 ? entryOf(line) : exitOf(line), line.y, v, dt, ROAD)
  else if (length(line.waitX - w.x, line.waitY - w.y) > 0.1) steer(set, w, line.waitX, line.waitY, v, dt, ROAD)
  else w.vx = w.vy = 0
  return v > JOGS
}

/** m/s with which he is across just before the red ends */
function pace({ t }: Walkers, w: Walker, { x, v, line, via }: Cross): number {
  if (light(w.it!, t) !== 'r') return HURRY
  const next = line ? (via === 2 ? entryOf(line) : exitOf(line)) : w.x
  const way = length(next - w.x, (line?.y ?? w.y) - w.y) + Math.abs(x - next)
  return clamp(Math.max(v, way / Math.max(0.3, lightLeft(w.it!, t) - 0.4)), 1.1, HURRY)
}

function followLine(set: Walkers, w: Walker, cross: Cross, line: Bypass): void {
  const rival = line.single ? lineRival(set, w, line, cross.via === 1) : null
  if (rival && cross.via === 1) {
    const progress = (x: number, { near, dir }: Bypass) => (x - near) * dir
    const lead = progress(w.x, line) - progress(rival.x, (rival.act as Cross).line!)
    if (lead < 0 || (lead === 0 && w.id > rival.id)) {
      cross.via = 2
      w.vx = w.vy = 0
    }
  }
  cross.waiting = !!rival && cross.via === 2
  if (cross.waiting) return
  if (cross.via === 2) {
    if ((w.x - entryOf(line)) * line.dir >= -0.05 && Math.abs(w.y - line.y) < 0.2) cross.via = 1
  } else if ((w.x - exitOf(line)) * line.dir >= -0.05) {
    cross.via = 0
    cross.line = null
  }
}

/** Whoever comes the other way on the same narrow line, or is about to and was there first. */
function lineRival({ list }: Walkers, w: Walker, { dir, y }: Bypass, onLine: boolean): Walker | null {
  for (const o of list) {
    if (o.it !== w.it || o.act?.k !== 'cross') continue
    const { line, via, waiting } = o.act
    if (!line || line.dir === dir || Math.abs(line.y - y) >= APART) continue
    if (via === 1 || (!onLine && !waiting && o.id < w.id && length(o.x - entryOf(line), o.y - line.y) < 0.4)) return o
  }
  return null
}

/** The way past the nose or the tail of a standing vehicle: on the stripes if he can. Null: he waits for it to go. */
function bypass({ vehicles }: Walkers, w: Walker, car: VehicleBody, dir: Side): Bypass | null {
  const [it, band] = [w.it!, w.band!]
  const { IF } = it
  const [carX, carY] = [frameX(it, car.x, car.z), frameY(it, car.x, car.z)]
  const [halfX, halfY] = [reach(car, IF.rx, IF.rz) + BERTH, reach(car, IF.rz, -IF.rx) + BERTH + 0.05]
  const [near, far] = [carX - dir * halfX, carX + dir * halfX]
  const isFree = (x: number, y: number) => y >= lowest(band) && y <= highest(band) && !vehicles.threatIn(IF, x, y)
  const cost = (y: number) => (y >= band.c0 && y <= band.c1 ? 0 : 100) + Math.abs(y - w.y)
  const y = [carY - halfY, carY + halfY]
    .sort((a, b) => cost(a) - cost(b))
    .find(y => [near, carX, far].every(x => isFree(x, y)))
  if (y === undefined) return null
  const single = (carY > y ? y - lowest(band) : highest(band) - y) < APART
  const [besideX, besideY] = [near - dir * 0.9, y + Math.sign(carY - y) * 0.7]
  const [waitX, waitY] = isFree(besideX, besideY) ? [besideX, besideY] : [near - dir * 1.2, y]
  return { y, near, far, dir, single, waitX, waitY }
}

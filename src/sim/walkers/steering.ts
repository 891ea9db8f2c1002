// Every free move at a junction: a few directions are tried, the unsafe ones dropped, and the best is kept for a moment.
// That alone takes people round standing cars and each other, and lets a moving car pass.
import { frameX, frameY } from '../traffic/junction-view'
import { KeptList } from '../traffic/kept-list'
import type { Walkers } from './set'
import { stands, type VehicleBody } from './vehicles'
import { APART, HURRY, length, type Walker } from './walker'

/** rad from the straight way: slanted, sideways, and back for who is in danger */
const STEER = [0, 0.45, -0.45, 0.9, -0.9, 1.45, -1.45, Math.PI].map(angle => ({
  sin: Math.sin(angle),
  cos: Math.cos(angle),
  isAside: Math.abs(angle) > 1.2,
  isBack: angle === Math.PI,
}))
/** s at which a way is looked at, and for which it is kept */
const AHEAD = [0.25, 0.5, 0.75]
const LAST = 0.75
const KEEP = 0.2
/** m within which others count; m/s of a step aside */
const AROUND = 4.5
const SHORT_V = 1.5

/** Where a walker may go, and what he dislikes about being at `y`. */
export interface Ground {
  ok(set: Walkers, w: Walker, x: number, y: number): boolean
  cost?(w: Walker, y: number): number
}

/** The others, from where he stands. */
const others = new KeptList(() => ({ x: 0, y: 0, vx: 0, vy: 0 }))

/** What is known of the move that is being planned. */
const plan = {
  /** the straight way, and s until he is there */
  ux: 0,
  uy: 0,
  left: 0,
  inDanger: false,
  crowded: false,
  ground: null as Ground | null,
  /** the vehicle in the way that was tried last, and in the straight one */
  blocker: null as VehicleBody | null,
  front: null as VehicleBody | null,
  vx: 0,
  vy: 0,
}

/** Moves him for `dt` towards a point, or lets him stand. Answers the vehicle that blocks the straight way. */
export function steer(set: Walkers, w: Walker, x: number, y: number, v: number, dt: number, ground: Ground) {
  const d = length(x - w.x, y - w.y) || 1
  const inCar = set.vehicles.threatIn(w.it!.IF, w.x, w.y)
  const flees = !!inCar && !stands(inCar)
  plan.ux = (x - w.x) / d
  plan.uy = (y - w.y) / d
  plan.left = d / v
  plan.inDanger = !!inCar
  // Whoever was pushed off his ground, or flees, may step anywhere.
  plan.ground = !flees && ground.ok(set, w, w.x, w.y) ? ground : null
  gatherOthers(set, w)
  let moves = choose(set, w, v, ground)
  if (!moves && flees) {
    others.clear()
    moves = choose(set, w, v, ground)
  }
  const { front } = plan
  // Nobody goes round in front of a moving car.
  if (front && !stands(front) && !inCar) moves = false
  if (moves && w.keep > 0 && w.vx * plan.ux + w.vy * plan.uy > 0 && isSafe(set, w, w.vx, w.vy)) w.keep -= dt
  else {
    w.keep = KEEP
    w.vx = moves ? plan.vx : 0
    w.vy = moves ? plan.vy : 0
  }
  w.x += w.vx * dt
  w.y += w.vy * dt
  return front
}

function gatherOthers({ list }: Walkers, w: Walker): void {
  const it = w.it!
  others.clear()
  plan.crowded = false
  for (let i = 0; i < list.length; i++) {
    const o = list[i]
    if (o === w || (o.it !== it && o.mode !== 'road')) continue
    const x = (o.it ? o.x : frameX(it, o.wx, o.wz)) - w.x
    const y = (o.it ? o.y : frameY(it, o.wx, o.wz)) - w.y
    if (Math.abs(x) >= AROUND || Math.abs(y) >= AROUND) continue
    const isSteered = o.act?.k === 'cross' || o.act?.k === 'to'
    const other = others.add()
    other.x = x
    other.y = y
    other.vx = isSteered ? o.vx : 0
    other.vy = isSteered ? o.vy : 0
    if (length(x, y) < APART) plan.crowded = true
  }
}

/** Enters the best safe velocity in the plan; false without one. */
function choose(set: Walkers, w: Walker, v: number, { cost }: Ground): boolean {
  const { ux, uy, inDanger, crowded } = plan
  const last = length(w.vx, w.vy)
  const least = inDanger ? Number.NEGATIVE_INFINITY : 0
  let best = least
  for (let i = 0; i < STEER.length; i++) {
    const { sin, cos, isAside, isBack } = STEER[i]
    if (isBack && !inDanger) break
    const speed = inDanger ? Math.max(v, HURRY) : isAside ? Math.min(v, SHORT_V) : v
    const vx = (ux * cos - uy * sin) * speed
    const vy = (ux * sin + uy * cos) * speed
    const turn = last > 0.01 ? (vx * w.vx + vy * w.vy) / (speed * last) : 1
    // Two who meet head-on both keep to their right.
    const manners = 0.1 * Math.max(0, turn) + (sin < 0 ? 0.01 : 0)
    const score = 0.5 * speed * cos + manners - (cost ? cost(w, w.y + 0.5 * vy) - cost(w, w.y) : 0)
    const isStraight = cos === 1
    if (score <= best && !isStraight) continue
    const safe = isSafe(set, w, vx, vy)
    if (isStraight) plan.front = plan.blocker
    if (!safe || score <= best || (turn < -0.2 && !inDanger && !crowded)) continue
    best = score
    plan.vx = vx
    plan.vy = vy
  }
  return best > least
}

function isSafe(set: Walkers, w: Walker, vx: number, vy: number): boolean {
  const { ground, inDanger, left } = plan
  plan.blocker = null
  // The ground stays where it is, and is looked at again in the next moment.
  const soon = Math.min(AHEAD[0], left)
  if (ground && !ground.ok(set, w, w.x + vx * soon, w.y + vy * soon)) return false
  for (let i = 0; i < AHEAD.length; i++) {
    const t = AHEAD[i]
    if (inDanger && t < LAST) continue
    plan.blocker = set.vehicles.threatIn(w.it!.IF, w.x + vx * t, w.y + vy * t)
    if (plan.blocker) return false
  }
  for (let i = 0; i < others.count; i++) {
    const o = others.items[i]
    const rx = o.vx - vx
    const ry = o.vy - vy
    const closing = rx * rx + ry * ry
    const t = closing > 1e-6 ? Math.min(LAST, left, -(o.x * rx + o.y * ry) / closing) : 0
    if (t > 0 && length(o.x + rx * t, o.y + ry * t) < APART) return false
  }
  return true
}

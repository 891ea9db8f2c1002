// How the other vehicle of a collision was turning, if it was.

import { wrapAngle } from '../../core/math'
import { C } from '../../world/constants'
import { emptyFrame } from '../../world/frames'
import { isTurned } from '../../world/junction'
import { pathAt } from '../../world/junction-path'
import { ifPoint } from '../../world/junction-shape'
import { trafficTurnAllowed } from '../../world/lanes'
import { type Box, vehicleBox } from '../contact/boxes'
import type { Hittable } from '../contact/targets'
import type { GhostCar, OncomingCar, TrafficCar } from '../traffic/car'
import { cornerEnd } from '../turning/turn-sweep'
import { carTurns, straightGhosts } from './car-turns'
import { lateralFrom, type TurnEvidence, type TurnFacts, turnFacts, vehiclePose, yawOf } from './encounter'
import type { AccidentRoom } from './state'

/** A turn, and the lane that it began in: metres from the middle of its road. */
type KnownTurn = Omit<TurnEvidence, 'rightPass'> & { lane: number }

const QUARTER = Math.PI / 2
/** rad off straight on that count as turning */
const TURNED = 0.15
/** m before the place where a ghost left its road: its junction lies ahead of that */
const BEFORE = 8

const frame = emptyFrame()
const onPath = { x: 0, y: 0, a: 0, k: 0 }

/** The bends of an oncoming car's way, with their ends. */
function bendsOf({ P }: OncomingCar) {
  const parts = P?.parts ?? []
  return parts.map((part, i) => ({ ...part, end: parts[i + 1]?.s0 ?? P!.len })).filter(({ k }) => k !== 0)
}

/** Inside a junction, before the last bend of its way has ended. */
export function oncTurning(car: OncomingCar): boolean {
  if (!car.it || !car.P) return false
  const s = car.s - car.len / 2
  const last = bendsOf(car).at(-1)
  if (!last || s >= last.end) return false
  const { k, a } = pathAt(car.P, s, onPath)
  return k !== 0 || Math.abs(wrapAngle(a - Math.PI)) > TURNED
}

function oncomingTurn(car: OncomingCar): KnownTurn | null {
  const middle = car.s - car.len / 2
  const bend = bendsOf(car).find(({ end }) => end > middle)
  if (!bend || !car.it) return null
  const { IF } = car.it
  const from = ifPoint(IF, bend.x, bend.y)
  return {
    fromX: from.x,
    fromZ: from.z,
    fromYaw: yawOf(IF.th + bend.a),
    lane: car.lane,
    dir: bend.k > 0 ? 'R' : 'L',
    progress: (middle - bend.s0) / (bend.end - bend.s0),
    allowed: null,
  }
}

export const otherTurns = {
  verdictCarTurn(c: Hittable, box: Box | null): TurnFacts {
    const turn = box && this.turnOf(c)
    if (!turn) return turnFacts({ x: 0, z: 0, yaw: 0 }, { x: 0, z: 0, yaw: 0 }, null)
    const me = vehiclePose(vehicleBox(this.playerPose(), this.body))
    const { fromX, fromZ, fromYaw, lane, dir, allowed } = turn
    // Who squeezes past a car on the outside of its right turn has himself to blame.
    const beside = lateralFrom({ x: fromX, z: fromZ, yaw: fromYaw }, me) + lane
    const rightPass = dir === 'R' && Boolean(allowed?.includes('R')) && beside > C.HALF
    return turnFacts(me, vehiclePose(box), { ...turn, rightPass })
  },

  turnOf(c: Hittable): KnownTurn | null {
    if (straightGhosts.has(c)) return null
    const ghost = this.ghosts.find(other => other === c)
    const car = this.cars.find(other => other === c)
    const known = carTurns.get(c)
    if (known && (ghost || car)) {
      const { start, end, dir } = known
      if (dir === 'S') return null
      const progress = ghost ? 1 - (ghost.arc ?? 0) / QUARTER : (car!.z + car!.len / 2 - start) / (end - start)
      return { ...known, dir, progress }
    }
    const oncoming = this.onc.find(other => other === c)
    if (oncoming) return oncTurning(oncoming) ? oncomingTurn(oncoming) : null
    if (ghost) return this.ghostTurn(ghost)
    return car && !car.parked ? this.bendTurn(car) : null
  },

  /** Back along the arc to where it began. */
  ghostTurn({ arc = 0, turn = 1, R = 0, th, x, z, z0 }: GhostCar): KnownTurn | null {
    if (arc <= 0) return null
    const turned = QUARTER - arc
    const th0 = th - turn * turned
    const r = R / turn
    const fromX = x - r * (Math.cos(th0) - Math.cos(th))
    const fromZ = z + r * (Math.sin(th) - Math.sin(th0))
    const lane = this.world.project(fromX, fromZ, z0).u
    const it = this.world.nextInter(z0 - BEFORE)
    return {
      fromX,
      fromZ,
      fromYaw: yawOf(th0),
      lane,
      dir: turn > 0 ? 'R' : 'L',
      progress: turned / QUARTER,
      allowed: it && trafficTurnAllowed(it, lane),
    }
  },

  /** A car that follows the road round its own corner turns, but cuts across nobody who does the same. */
  bendTurn({ z, len, x }: TrafficCar): KnownTurn | null {
    const middle = z + len / 2
    for (const it of this.world.inters) {
      if (!isTurned(it)) continue
      const end = cornerEnd(it, it.dir)
      if (middle < it.zStop || middle > end) continue
      const lane = Math.round(x / C.LANE) * C.LANE
      const road = this.world.frame(middle, frame)
      return {
        fromX: road.x + road.rx * lane,
        fromZ: road.z + road.rz * lane,
        fromYaw: yawOf(road.th),
        lane,
        dir: it.dir,
        progress: (middle - it.zStop) / (end - it.zStop),
        allowed: trafficTurnAllowed(it, lane),
      }
    }
    return null
  },
} satisfies AccidentRoom

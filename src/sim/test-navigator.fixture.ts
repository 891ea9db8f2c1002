// A driver for tests who does his work: he takes every order, goes where the navigation leads, and stops at the kerb.
import { clamp, wrapAngle } from '../core/math'
import { C } from '../world/constants'
import { ifLocal } from '../world/junction-shape'
import { targetOf } from './navigation/navigation'
import type { Sim } from './sim'
import type { DriveInput } from './state'
import { TICK } from './test-drive.fixture'

/** m/s */
const CRUISE = 16
const CORNER = 6

/** In the real handling he drives through the junction himself: where he begins to turn, m behind the stop line. */
function throughJunction(sim: Sim): { steer: number; pace: number } {
  const { it } = sim.junction!
  const dir = sim.planDir(it) ?? 'S'
  const pose = sim.playerPose()
  const begin = { R: sim.p.x > 2 ? -1 : 2, L: it.owX ? 12 : 5, S: Number.POSITIVE_INFINITY }[dir]
  const isTurning = ifLocal(it.IF, pose.x, pose.z).y > begin
  const heading = it.IF.th + (isTurning ? (dir === 'R' ? Math.PI / 2 : -Math.PI / 2) : 0)
  return { steer: 1.5 * wrapAngle(heading - pose.th), pace: dir === 'S' ? CRUISE : CORNER }
}

function alongRoad(sim: Sim): { steer: number; pace: number } {
  const { p, order, world } = sim
  const target = order && targetOf(order)
  const isInSight = order && target !== null && !sim.turnBefore(target)
  const toTarget = isInSight ? target - p.z : Number.POSITIVE_INFINITY
  const next = sim.nextTurn()
  const toTurn = next ? next.it.zStop - p.z - 2 : Number.POSITIVE_INFINITY
  const turns = next && toTurn < 6 && !sim.real()
  const lane = toTarget < 150 ? C.LANE : next ? (sim.turnGuideLane(next.it, next.dir) ?? 0) : 0
  const heading = clamp((lane - p.x) * 0.12, -0.15, 0.15)
  const bend = (p.v * world.curveAt(p.z)) / C.SEG ** 2
  const steer = turns ? (next.dir === 'R' ? 0.8 : -0.8) : (((heading - p.psi) * 1.8 + bend) / Math.max(2, p.v)) * 8
  const corner = sim.real() ? Math.max(CORNER, toTurn / 3) : CRUISE
  return { steer, pace: Math.min(CRUISE, corner, Math.sqrt(Math.max(0, toTarget - 1) * 5)) }
}

/** One step of a working day. */
export function work(sim: Sim): void {
  if (sim.offer || sim.order?.stage === 'ready' || sim.order?.stage === 'arrive') sim.primary()
  const { steer, pace } = sim.junction ? throughJunction(sim) : alongRoad(sim)
  const input: DriveInput = { steer: clamp(steer, -1, 1), gas: sim.p.v < pace - 0.4, brake: sim.p.v > pace + 1 }
  if (pace < 1) input.brake = true
  sim.step(TICK, input)
}

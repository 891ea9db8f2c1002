// A driver for trucks, by wheel and pedals. Page tests send him into the page as text, so he knows nothing around him.
import type { GoreKind } from '../../world/highway/route'
import type { MapFreightSim } from './map-sim'
import type { TruckSim } from './truck'

export interface Habits {
  /** kinds of fork that he passes straight on, whatever he is told; without any he passes service areas */
  pass?: GoreKind[]
  /** he sees no yellow zone */
  overshoots?: boolean
  /** he turns at the next junction, whatever he is told */
  turns?: 'L' | 'R'
  /** road position at which he stops */
  stop?: number
}

/** One step: at the limit, behind whoever is ahead, the way that the navigation tells, and into the yellow zone. */
export function steerTruck(sim: TruckSim, { pass = ['sa'], overshoots, turns, stop }: Habits = {}): void {
  const { p, world } = sim
  const front = sim.frontZ()
  world.ensure(Math.floor(p.z / 5) + 90)
  const slowFor = (d: number, v: number) => Math.sqrt(v * v + 3 * Math.max(0, d))
  const guide = (sim as Partial<MapFreightSim>).navGuide?.()
  const isPassed = (fork: (typeof world.gores)[0]) =>
    fork.hub ? guide?.dir !== 'R' || guide.d > 150 : pass.includes(fork.kind)
  const fork = world.gores.find(g => !g.dir && p.z > g.z - 12 && isPassed(g))
  const it = world.inters.find(({ dir, zEnd }) => !dir && zEnd > p.z)
  const way = (it && (turns ?? sim.routeDir(it) ?? (it.noS ? sim.teeDir(it) : null))) ?? 'S'
  const toLine = it ? it.zStop - front : 1e9
  const goal = stop ?? (sim.zone && !overshoots && !(way !== 'S' && it!.zStop < sim.marker!.z) ? sim.marker!.z : 1e9)

  let pace = Math.min(26, slowFor(goal - p.z - 2, 0), slowFor(sim.lightGap(front, p.v) - 3, 0))
  if (way !== 'S') pace = Math.min(pace, slowFor(toLine - 10, 6))
  if (sim.turnIt) pace = Math.min(pace, 6)
  for (let d = 0; d < 250 && !fork; d += 10) {
    const s = world.segAt(p.z + d)
    if (s?.zb && s.zb > p.z) pace = Math.min(pace, slowFor(s.zb - p.z - 12, 5))
    else if (s) pace = Math.min(pace, slowFor(d - 10, Math.min(s.lim / 3.6 - 1, Math.sqrt(60 / Math.abs(s.curve)))))
  }
  const gap = sim.playerLeader(p.z - sim.body!.rear)
  if (!fork) pace = Math.min(pace, slowFor(gap - 9 - 0.6 * p.v, 0) + Math.min(sim.trafficState.aheadV, gap / 2) * 0.8)

  const isShut = (x: number) =>
    world.obst.some(
      o => Math.abs(o.x - x) < 2.4 && o.z + o.len > p.z - 8 && (o.warning ?? o).z < Math.min(goal, p.z + 90),
    )
  const wanted = it && toLine < 150 && goal > it.zStop ? (sim.turnGuideLane(it, way) ?? 3.5) : 3.5
  const lane = [wanted, 0, 3.5, -3.5].find(x => !isShut(x)) ?? wanted
  const heading = Math.max(-0.2, Math.min(0.2, (lane - p.x) / Math.max(5, p.v)))
  const rate = fork ? (fork.GF.th - sim.worldHeading()) * 3 : (heading - p.psi) * 3 + (p.v * world.curveAt(p.z)) / 25
  let steer = Math.max(-1, Math.min(1, (rate / Math.max(2, p.v) / sim.steerK()) * (8 + 0.02 * p.v * p.v)))
  if (way !== 'S' && toLine < 0) steer = way === 'R' ? 0.8 : -0.8
  else if (sim.turnIt) steer = 0
  sim.step(1 / 60, { steer, gas: p.v < pace - 0.3, brake: p.v > pace + 0.8 || pace < 0.8 })
}

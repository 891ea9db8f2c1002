// A taxi driver for the map, who has only wheel and pedals. Page tests send `cabbie` into the page as text, so it knows nothing
// around it.
import type { Direction } from '../../world/junction'
import type { TaxiMapSim } from './sim'

export interface Habits {
  /** goes this way at every junction, whatever he is told */
  always?: Direction
  /** doesn't stop for his passenger */
  passes?: boolean
}

/** One step of driving by the guidance, to a halt in the painted zone. */
export function cabbie(sim: TaxiMapSim, { always, passes }: Habits = {}): void {
  const { p, world, order } = sim
  const guide = sim.navGuide()
  const slowFor = (d: number, v: number) => Math.sqrt(v * v + 4 * Math.max(0, d))
  const it = world.nextInter(p.z - 10)
  const toLine = it && !it.dir ? it.zStop - p.z - 2 : Number.POSITIVE_INFINITY
  const dir = (it && !it.dir && (always ?? sim.routeDir(it))) || 'S'
  const side = dir === 'R' ? 1 : dir === 'L' ? -1 : 0
  const fork = world.gores.find(g => !g.dir && p.z > g.z - 12)
  const leavesHere = guide?.kind === 'hub' && guide.d < 150

  let pace = Math.min(30, sim.limit() / 3.6 - 1)
  for (let d = 0; d < 200 && !fork; d += 10) {
    const s = world.segAt(p.z + d)
    if (s?.zb && s.zb > p.z) pace = Math.min(pace, slowFor(s.zb - p.z - 12, 5))
    else if (Math.abs(world.curveAt(p.z + d)) > 0.3) pace = Math.min(pace, slowFor(d - 10, 8))
  }
  if (side) pace = Math.min(pace, slowFor(toLine - 10, 6))
  const stop = order?.stage === 'pickup' ? order.z : order?.stage === 'trip' ? order.destZ : null
  if (stop !== null && !passes) pace = Math.min(pace, slowFor(stop - p.z - 2, 0))
  pace = Math.min(pace, slowFor(sim.lightGap(p.z + 2, p.v) - 3, 0), slowFor(sim.playerLeader(p.z - 2.6) - 8, 0) + 0.5)

  const isOpen = (lane: number) =>
    !world.obst.some(o => Math.abs(o.x - lane) < 2 && o.z + o.len > p.z - 6 && (o.warning ?? o).z < p.z + 60)
  const wanted = side && toLine < 110 ? side * 3.5 : passes ? 0 : 3.5
  const lane = [wanted, 0, -wanted].find(isOpen) ?? 0
  const heading = Math.max(-0.15, Math.min(0.15, ((lane - p.x) * 1.2) / Math.max(8, p.v)))
  const straightOn = fork && !leavesHere
  const rate = straightOn
    ? (fork.GF.th - sim.worldHeading()) * 3
    : (heading - p.psi) * 3 + (p.v * world.curveAt(p.z)) / 25
  const wheel = Math.max(-1, Math.min(1, (rate / Math.max(2, p.v) / sim.steerK()) * (8 + 0.02 * p.v * p.v)))
  const steer = side && toLine < 0 ? side : wheel
  sim.step(1 / 60, { steer, gas: p.v < pace - 0.3, brake: p.v > pace + 0.8 || pace < 0.8 })
}

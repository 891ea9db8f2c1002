// A driver for highway rides. Page tests send his two functions into the page as text, so these know nothing around them.
import type { GoreKind } from '../../world/highway/route'
import type { Sim } from '../sim'

/** Puts a passenger for the airport into the car, and starts the meter. */
export function boardForHighway(sim: Sim, km = 15, seed = 7): void {
  const offer = sim.makeOffer()!
  offer.pax.tag = { id: 'normal', label: '', mul: 1 }
  offer.pax.dest = '机场 T2'
  Object.assign(sim, { offer: { ...offer, hwy: '机场 T2', km, big: true, chase: false, rs: seed } })
  sim.accept()
  sim.order!.stage = 'ready'
  sim.startTrip()
}

export interface Plan {
  /** how many forks of a kind he passes straight on; else he takes every ramp */
  pass?: Partial<Record<GoreKind, number>>
  /** m/s on the main line, and through barriers */
  cruise?: number
  barrier?: number
  /** road position at which he stops */
  stop?: number
}

/** One step of driving: in the right lane, at the limit, behind whoever is ahead. */
export function pilot(sim: Sim, { pass = {}, cruise = 30, barrier = 5, stop }: Plan = {}): void {
  const { p, world, order } = sim
  const isPassed = (kind: GoreKind) => (kind === 'sa' ? 0 : (order?.hw?.miss ?? 0)) < (pass[kind] ?? 0)
  const fork = world.gores.find(g => !g.dir && p.z > g.z - 12 && isPassed(g.kind))
  const slowFor = (d: number, v: number) => Math.sqrt(v * v + 4 * Math.max(0, d))
  let pace = sim.hz === 'hw' || sim.hz === 'mrg' ? cruise : 15
  for (let d = 0; d < 200 && !fork; d += 10) {
    const s = world.segAt(p.z + d)
    if (s?.zb && s.zb > p.z) pace = Math.min(pace, slowFor(s.zb - p.z - 12, barrier))
    else if (s && s.lim < 120) pace = Math.min(pace, slowFor(d - 10, s.lim / 3.6 - 1))
  }
  const goal = stop ?? (order?.stage === 'trip' ? order.destZ : order?.z) ?? Number.POSITIVE_INFINITY
  pace = Math.min(pace, slowFor(goal - p.z - 2, 0), slowFor(sim.lightGap(p.z + 2, p.v) - 3, 0))
  const gap = sim.playerLeader(p.z - 2.6)
  const behind = (d: number, v: number) => slowFor(d - 6 - 0.6 * p.v, 0) + Math.min(v, d / 2) * 0.8
  if (!fork) pace = Math.min(pace, behind(gap, sim.trafficState.aheadV))
  // Who passes a ramp has left the road until it is laid anew: those ahead of him are ghosts.
  const me = sim.playerPose()
  for (const { x, z, len, v } of fork ? sim.ghosts : []) {
    const ahead = (x - me.x) * Math.sin(me.th) - (z - me.z) * Math.cos(me.th)
    const aside = (x - me.x) * Math.cos(me.th) + (z - me.z) * Math.sin(me.th)
    if (ahead > 0 && Math.abs(aside) < 2.2) pace = Math.min(pace, behind(ahead - len / 2 - 2, v))
  }

  const isShut = world.obst.some(
    o => Math.abs(o.x - 3.5) < 2 && o.z + o.len > p.z - 6 && o.z < Math.min(goal, p.z + 90),
  )
  const lane = isShut ? 0 : 3.5
  const heading = Math.max(-0.25, Math.min(0.25, ((lane - p.x) * 1.2) / Math.max(4, p.v)))
  const rate = fork ? (fork.GF.th - sim.worldHeading()) * 3 : (heading - p.psi) * 3 + (p.v * world.curveAt(p.z)) / 25
  const steer = Math.max(-1, Math.min(1, (rate / Math.max(2, p.v) / sim.steerK()) * (8 + 0.02 * p.v * p.v)))
  sim.step(1 / 60, { steer, gas: p.v < pace - 0.3, brake: p.v > pace + 0.8 || pace < 0.8 })
}

// A driver who follows that car. Page tests send these functions into the page as text, so they know nothing around them.
import type { Sim } from '../../sim/sim'

/** Lets the phone ring until somebody wants a car followed. */
export function offerChase(sim: Sim): void {
  sim.shift.today.trips = 1
  do Object.assign(sim, { offer: sim.makeOffer() })
  while (!sim.offer?.chase)
  sim.emit('phone')
}

/** One step of driving. When the car has pulled over he stops so many metres beyond the place that he is shown. */
export function shadow(sim: Sim, past = 0): void {
  const { p, world, order } = sim
  const { car, state } = order?.chase ?? {}
  const slowFor = (d: number, v: number) => Math.sqrt(v * v + 4 * Math.max(0, d))
  const it = world.nextInter(p.z - 25)
  const toLine = it ? it.zStop - p.z - 2 : Number.POSITIVE_INFINITY
  const side = it?.dir === 'R' ? 1 : it?.dir === 'L' ? -1 : 0
  const goal = order?.stage === 'pickup' ? order.z : state === 'on' ? null : (order?.destZ ?? p.z)
  const passes = state === 'stop' && past > 0
  const stop = passes ? car!.stopZ! + past : goal

  let pace = Math.min(
    20,
    slowFor(sim.lightGap(p.z + 2, p.v) - 3, 0),
    slowFor(sim.playerLeader(p.z - 2.6) - 5, sim.trafficState.aheadV),
  )
  if (side) pace = Math.min(pace, slowFor(toLine - 10, 5))
  if (stop !== null) pace = Math.min(pace, slowFor(stop - p.z - 2, 0))
  if (car && (state === 'on' || (state === 'stop' && (!passes || car.v > 0.5)))) {
    pace = Math.min(pace, slowFor(car.z - p.z - (state === 'on' ? 30 : 8), car.v * 0.9))
  }

  const here = Math.max(-1, Math.min(1, Math.round(p.x / 3.5))) * 3.5
  const isShut = (lane: number) =>
    world.obst.some(o => Math.abs(o.x - lane) < 2 && o.z + o.len > p.z - 6 && o.z < Math.min(p.z + 80, stop ?? 1e9))
  const wanted = passes && p.z < car!.stopZ! + 3 ? 0 : stop === null ? car!.tx : 3.5
  const lane = [wanted, 0, 3.5].find(one => !isShut(one)) ?? 0
  const next = here + Math.sign(lane - here) * 3.5
  const x = !world.inInter(p.z, 5) && sim.clearForPlayer(next, p.z - 8, p.z + 6) ? next : here
  const heading = Math.max(-0.3, Math.min(0.3, ((x - p.x) * 1.2) / Math.max(5, p.v)))
  const rate = (heading - p.psi) * 3 + (p.v * world.curveAt(p.z)) / (25 - p.x * world.curveAt(p.z))
  const steer = Math.max(-1, Math.min(1, (rate / Math.max(2, p.v) / sim.steerK()) * (8 + 0.02 * p.v * p.v)))
  sim.step(1 / 60, { steer, gas: p.v < pace - 0.3, brake: p.v > pace + 0.8 || pace < 0.8 })
}

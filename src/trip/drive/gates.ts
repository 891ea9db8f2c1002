// The toll gates of a road trip: leaving a city opens a passage, entering one charges it. Haste costs nothing more.
import { atlas } from '../../atlas/atlas'
import { TOLL_KMH } from '../../sim/highway/toll'
import { requireMap } from '../../sim/map-drive'
import { tollPay } from '../journey'
import type { TripSim } from './sim'

function tell(sim: TripSim, news: string): void {
  const kmh = sim.p.v * 3.6
  if (kmh > TOLL_KMH.tooFast) {
    sim.shakeAtLeast(0.3)
    sim.emit('toast', `ETC 车道冲太快了！限速 20${news}`, 'bad')
    return
  }
  const isBrisk = kmh > TOLL_KMH.reminded
  sim.emit('toast', `ETC 抬杆${news}${isBrisk ? '（ETC 限速 20，下次再慢点）' : ''}`, isBrisk ? 'info' : 'good')
  sim.emit('sfx', 'tick')
}

export function tollTick(sim: TripSim, dt: number): void {
  const gate = requireMap().world.tollAt(sim.world, sim.p.z)
  if (!sim.passesBarrier(dt, gate?.zToll) || !gate) return
  if (gate.kind === 'out') {
    sim.driveOn(gate.road)
    tell(sim, ` · 上${atlas.road(gate.road)?.name ?? gate.way}`)
    return
  }
  const paid = tollPay(sim.shift)
  tell(sim, paid ? ` · 过路费 ¥${paid.feeMinor / 10}` : '')
  if (paid) sim.emit('trip-toll', paid)
}

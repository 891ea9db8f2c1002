// Between the cities: which one the taxi is in, and the tolls. They fall due at the gate into a city, for all motorways since
// the last gate out of one.
import { atlas } from '../../atlas/atlas'
import type { TaxiMapResume } from '../../career/record'
import { r1 } from '../../core/math'
import { tollFor } from '../../freight/tolls'
import { network } from '../../map/network/build'
import { isIntercity } from '../../map/network/legs'
import { tollAt } from '../../map/road/intercity/road-ahead'
import { here } from '../../map/road/positions'
import type { MainToll } from '../../map/road/records'
import { TOLL_KMH } from '../../sim/highway/toll'
import { isTaxiCity } from '../cities'
import { roadUnder } from './kerbs'
import { cityOf } from './places'
import type { TaxiMapSim } from './sim'

/** roads in a saved run */
const MOST_ROADS = 8
const TOO_FAST = 'ETC 车道冲太快了！限速 20'

/** A run that can't be believed is forgotten. */
export function savedTolls(record: TaxiMapResume | undefined): string[] | null {
  const tolls: unknown = record?.tolls
  return Array.isArray(tolls) && tolls.length <= MOST_ROADS && tolls.every(atlas.road) ? [...tolls] : null
}

/** yuan; each road is rounded by itself */
const feeOf = (roads: readonly string[]): number =>
  roads.reduce((sum, id) => sum + tollFor(atlas.road(id)?.tollMinor ?? 0, 'car'), 0) / 10

/** The offers of another city begin with a ride home. */
function arriveIn({ shift: { taxiMap } }: TaxiMapSim, city: string | null): void {
  if (!taxiMap || !isTaxiCity(city) || city === taxiMap.city) return
  taxiMap.city = city
  delete taxiMap.ret
}

export function cityTrack(sim: TaxiMapSim): void {
  const edge = roadUnder(sim)
  if (!edge) return
  if (!isIntercity(edge)) arriveIn(sim, cityOf(edge))
  else if (edge.kind === 'corridor' && edge.road && !sim.tollRoads?.includes(edge.road)) sim.tollRoads?.push(edge.road)
}

function tell(sim: TaxiMapSim, kmh: number, fast: string, lawful: string, tone: 'good' | 'info'): void {
  if (kmh > TOLL_KMH.tooFast) {
    sim.shakeAtLeast(0.3)
    sim.emit('toast', fast, 'bad')
  } else {
    sim.emit('toast', lawful, tone)
    sim.emit('sfx', 'tick')
  }
}

function passFree(sim: TaxiMapSim, kmh: number, onto = ''): void {
  const isBrisk = kmh > TOLL_KMH.reminded
  const reminder = isBrisk ? '（ETC 限速 20，下次再慢点）' : ''
  tell(sim, kmh, TOO_FAST + onto, `ETC 抬杆${onto}${reminder}`, isBrisk ? 'info' : 'good')
}

function leaveCity(sim: TaxiMapSim, kmh: number, { road, way }: MainToll): void {
  sim.tollRoads = road ? [road] : []
  passFree(sim, kmh, ` · 上${way}`)
}

function enterCity(sim: TaxiMapSim, kmh: number): void {
  const { order, shift } = sim
  const at = here(sim.world, sim.p.z)
  if (at && !at.loc.hub) arriveIn(sim, network().node(at.hop.to)!.city)
  const fee = feeOf(sim.tollRoads ?? [])
  sim.tollRoads = null
  if (!fee) passFree(sim, kmh)
  else if (order?.cross && order.stage === 'trip') {
    // It stands on the passenger's bill; the driver's money knows nothing of it.
    order.toll = r1((order.toll ?? 0) + fee)
    sim.passBarrier(order, kmh, `ETC 扣费 ¥${fee} · 高速费乘客出`, `（高速费 ¥${fee} 乘客出）`)
  } else {
    shift.today.toll = r1((shift.today.toll ?? 0) + fee)
    const paid = `ETC 扣费 ¥${fee} · 空驶过路费司机出`
    tell(sim, kmh, `${TOO_FAST} · ${paid}`, paid, 'info')
  }
}

export function tollTick(sim: TaxiMapSim, dt: number): void {
  const { world, p } = sim
  const gate = tollAt(world, p.z)
  if (!sim.passesBarrier(dt, gate?.zToll) || !gate) return
  if (gate.kind === 'out') leaveCity(sim, p.v * 3.6, gate)
  else enterCity(sim, p.v * 3.6)
}

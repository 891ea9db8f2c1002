// What every start of the game needs of the truck: saving must not wait for a download. Nothing that is reached from here
// may import the offers, the settlement or a drive.

import { cityName } from '../atlas/cities'
import { mendFrozen } from '../career/frozen'
import { entriesOf, type Keepsake } from '../career/keepsakes'
import type { FreightShift, Save } from '../career/record'
import { isRecord } from '../core/checks'
import { writeBack } from '../energy/records'
import { ensure, isShift } from './career'
import { inspect, ROAD_LOST } from './inspect/save'
import { access, appModel, install } from './install'
import { legOf } from './king/legs'
import type { FreightCareer } from './record'
import { KING_ROUTE, raiseSaveVersion, routes } from './road-choice'
import { isTruckId, vehicles } from './trucks'

/** On a candidate: ends a run whose road is lost. No money moves, for a run's costs are charged only when it is settled. */
export function endUnrecoverable(save: Save): { city: string } {
  if (inspect(save).code !== ROAD_LOST) throw new Error('当前货单不符合免损结束条件')
  const { energyVersion, energy, freight: run } = save.shift as FreightShift
  if (energyVersion === 1 && energy) writeBack(save.career, energy)
  const record = ensure(save.career)
  record.city = legOf(run).origin
  record.settledThrough = run.seq
  record.boardRound++
  save.shift = null
  return { city: cityName(record.city) }
}

/** Puts right what a saved run has frozen of its truck, and its road's name. */
function mendRun({ shift }: Save): void {
  const { vehicle, route } = (isShift(shift) && shift.freight) || {}
  if (isTruckId(vehicle?.id)) mendFrozen(vehicle, vehicles[vehicle.id])
  const road = [...routes, KING_ROUTE].find(({ id }) => id === route?.id)
  if (road) mendFrozen(route, road)
}

/** The titles that a driver has collected stand on his last receipt, too. */
function keepsakes({ career: { freight }, shift }: Save): Keepsake[] {
  if (!isRecord(freight)) return []
  const { titles, totals } = freight as unknown as FreightCareer
  return [
    [freight, 'titles'],
    ...entriesOf(titles?.counts),
    [freight, 'lastReceipt', null],
    ...(isRecord(totals) ? ['km', 'netMinor'].map((sum): Keepsake => [totals, sum, 0]) : []),
    ...(isShift(shift) ? [[shift, 'energy'] as const] : []),
  ]
}

export const freightRules = {
  inspect,
  keepsakes,
  mendRun,
  access,
  endUnrecoverable,
  raiseSaveVersion,
  app: { offer: appModel, install, ensure },
}

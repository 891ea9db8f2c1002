// What every start of the game needs of the truck: saving must not wait for a download. Nothing that is reached from here
// may import the offers, the settlement or a drive.

import { cityName } from '../atlas/cities'
import type { FreightShift, Save } from '../career/record'
import { writeBack } from '../energy/records'
import { ensure } from './career'
import { inspect, ROAD_LOST } from './inspection/save'
import { access, appModel, install } from './install'
import { legOf } from './king/legs'
import { raiseSaveVersion } from './road-choice'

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

export const freightRules = {
  inspect,
  access,
  endUnrecoverable,
  raiseSaveVersion,
  app: { offer: appModel, install, ensure },
}

// What every start of the game needs of the bus company: saving must not wait for a download. Nothing that is reached
// from here may import the service, the plan, the settlement or the road.
import { entriesOf, type Keepsake } from '../career/keepsakes'
import type { Save } from '../career/record'
import { isRecord } from '../core/checks'
import { ensure } from './career'
import { isShift } from './config'
import { mendRun } from './frozen-rules'
import { inspect } from './inspect/save'
import { appModel, install } from './install'
import { type BusCareer, MONEY, PASSENGER_SUMS } from './record'
import { syncTitles } from './titles'

const STATISTICS = [...PASSENGER_SUMS, ...MONEY, 'vehicleSpentMinor', 'actualMeters']

/** Receipt, records and statistics. How many runs there were opens lines, and is more than a memory. */
function keepsakes({ career: { bus }, shift }: Save): Keepsake[] {
  if (!isRecord(bus)) return []
  const { routes, totals } = bus as BusCareer
  const lines = isRecord(routes) ? Object.values(routes).filter(isRecord) : []
  return [
    [bus, 'lastReceipt'],
    ...lines.flatMap((line): Keepsake[] => [
      [line, 'funRecords'],
      ...entriesOf(line.funRecords?.best),
      [line, 'souvenirs'],
    ]),
    ...(isRecord(totals) ? STATISTICS.map((sum): Keepsake => [totals, sum, 0]) : []),
    ...(isShift(shift) ? [[shift, 'energy'] as const] : []),
  ]
}

export const busRules = { inspect, keepsakes, mendRun, syncTitles, app: { offer: appModel, install, ensure } }

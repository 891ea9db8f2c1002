// Which records of the careers this game understands. A save with others is left to a newer game.
import { MAP_VERSION } from '../../atlas/map-routes'
import { WORLD_GENERATION } from '../../bus/config'
import { newestManifest } from '../../bus/routes'
import type { CareersSave } from '../../career/careers'
import { isOrdinal } from '../../career/inspecting'
import { isCount } from '../../core/checks'
import { deliveryConfig } from '../../delivery/constants'
import { rules } from '../../freight/terms'
import { SCHEMA } from '../../trip/record'

interface Versioned {
  schemaVersion?: unknown
  version?: unknown
  [field: string]: unknown
}

const asRecord = (value: unknown): Versioned | null =>
  typeof value === 'object' && value !== null ? (value as Versioned) : null

/** What is no count is damage, not a newer record: the inspectors judge it, and the player keeps a way on. */
const isNewer = (version: unknown, newest = 1): boolean => isCount(version) && version > newest
const isNewerSchema = (value: unknown, newest?: number): boolean => isNewer(asRecord(value)?.schemaVersion, newest)
const isNewerVersion = (value: unknown, newest?: number): boolean => isNewer(asRecord(value)?.version, newest)

/** Of the rider's and the trips' records, which are begun anew or left alone when their schema can't be read. */
function unknownSchema(value: unknown, newest: number): boolean {
  const schema = asRecord(value)?.schemaVersion
  return value != null && !(isOrdinal(schema) && schema <= newest)
}

function freightTooNew(freight: Versioned | null): boolean {
  const receipt = asRecord(freight?.lastReceipt)
  return (
    isNewerSchema(freight) ||
    [freight?.growth, freight?.exploration, freight?.titles].some(record => isNewerVersion(record)) ||
    isNewerSchema(receipt) ||
    isNewer(receipt?.rulesVersion, rules.version)
  )
}

function busTooNew(bus: Versioned | null): boolean {
  const receipt = asRecord(bus?.lastReceipt)
  const routes = Object.values(asRecord(bus?.routes) ?? {}).map(asRecord)
  return (
    isNewerSchema(bus) ||
    isNewerSchema(receipt) ||
    isNewerVersion(receipt?.fun) ||
    routes.some(route => isNewer(route?.routeVersion, newestManifest()) || isNewerVersion(route?.funRecords))
  )
}

function busRunTooNew(run: Versioned | null): boolean {
  const fun = asRecord(run?.fun)
  return (
    isNewerSchema(run) ||
    isNewer(run?.worldGenerationVersion, WORLD_GENERATION) ||
    isNewer(run?.routeVersion, newestManifest()) ||
    isNewerVersion(run?.manifest, newestManifest()) ||
    isNewerSchema(run?.cfgSnapshot) ||
    [fun, fun?.rules, fun?.plan, fun?.closedSummary].some(record => isNewerVersion(record))
  )
}

class SaveVersionError extends Error {
  constructor(
    message: string,
    readonly code: 'save-newer' | 'save-version',
  ) {
    super(message)
  }
}

/** Refuses a save whose career records come from a game that this one does not understand. */
export function checkVersions({ career, shift }: CareersSave): void {
  const run = asRecord(shift?.freight)
  if ([run?.map, asRecord(run?.route)?.map].some(map => isNewerVersion(map, MAP_VERSION))) {
    throw new SaveVersionError('货运地图来自更新的版本，请更新游戏', 'save-newer')
  }
  const trip = shift?.kind === 'trip' ? asRecord(shift.trip) : null
  const { schema } = deliveryConfig
  const tooNew =
    unknownSchema(career.delivery, schema) ||
    (shift?.delivery != null && ![1, schema].includes(asRecord(shift.delivery)?.schemaVersion as number)) ||
    busTooNew(asRecord(career.bus)) ||
    freightTooNew(asRecord(career.freight)) ||
    busRunTooNew(asRecord(shift?.bus)) ||
    isNewerSchema(run) ||
    isNewerVersion(run?.rules, rules.version) ||
    unknownSchema(asRecord(career.trip), SCHEMA) ||
    unknownSchema(trip, SCHEMA)
  if (tooNew) throw new SaveVersionError('存档版本暂不支持，请更新游戏或导出存档', 'save-version')
}

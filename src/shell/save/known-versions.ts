// Which records of the careers this game understands. A save with others is left to a newer game.
import { MAP_VERSION } from '../../atlas/map-routes'
import { WORLD_GENERATION } from '../../bus/config'
import { newestManifest } from '../../bus/routes'
import type { CareersSave } from '../../career/careers'
import { countUpTo, isOrdinal } from '../../career/inspecting'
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

const isKnown = (version: unknown, newest = 1): boolean => isOrdinal(version) && version <= newest

/** A record that exists carries a version that is not known. */
const unknownSchema = (value: unknown, newest?: number): boolean =>
  value != null && !isKnown(asRecord(value)?.schemaVersion, newest)
const unknownVersion = (value: unknown, newest?: number): boolean =>
  value != null && !isKnown(asRecord(value)?.version, newest)

function freightTooNew(freight: Versioned | null): boolean {
  if (!freight) return false
  const receipt = asRecord(freight.lastReceipt)
  return (
    unknownSchema(freight) ||
    unknownVersion(freight.growth) ||
    unknownVersion(freight.exploration) ||
    unknownSchema(receipt) ||
    (receipt?.rulesVersion != null && !isKnown(receipt.rulesVersion, rules.version))
  )
}

function busTooNew(bus: Versioned | null): boolean {
  if (!bus) return false
  const routes = Object.values(asRecord(bus.routes) ?? {}).map(asRecord)
  return (
    unknownSchema(bus) ||
    unknownSchema(bus.lastReceipt) ||
    unknownVersion(asRecord(bus.lastReceipt)?.fun) ||
    routes.some(route => Number(route?.routeVersion) > newestManifest() || unknownVersion(route?.funRecords))
  )
}

function busRunTooNew(run: Versioned | null): boolean {
  if (!run) return false
  const fun = asRecord(run.fun)
  return (
    unknownSchema(run) ||
    (run.worldGenerationVersion != null && !countUpTo(run.worldGenerationVersion, WORLD_GENERATION)) ||
    Number(run.routeVersion) > newestManifest() ||
    Number(asRecord(run.manifest)?.version) > newestManifest() ||
    unknownSchema(run.cfgSnapshot) ||
    unknownVersion(fun) ||
    [fun?.rules, fun?.plan, fun?.closedSummary].some(record => unknownVersion(record))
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
  const maps = [run?.map, asRecord(run?.route)?.map].map(map => Number(asRecord(map)?.version))
  if (maps.some(map => map > MAP_VERSION)) {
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
    unknownSchema(run) ||
    unknownVersion(run?.rules, rules.version) ||
    unknownSchema(asRecord(career.trip), SCHEMA) ||
    unknownSchema(trip, SCHEMA)
  if (tooNew) throw new SaveVersionError('存档版本暂不支持，请更新游戏或导出存档', 'save-version')
}

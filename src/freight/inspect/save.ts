// The one gate for freight data: a save that fails here is neither written, nor changed, nor driven.
import { mapRoutes, OLDEST_MAP } from '../../atlas/map-routes'
import { faultText, need, oneOf } from '../../career/inspecting'
import type { FreightShift, Save } from '../../career/record'
import { isCount, isRecord } from '../../core/checks'
import { isEnergyLost } from '../../energy/records'
import { ensure, isShift } from '../career'
import type { FreightCareer, RoadCheckpoint } from '../record'
import { fitsItsRoads, inspectRoad, isOfThisGame } from './checkpoint'
import { rule } from './checks'
import { isKingRun } from './king'
import { inspectRecord } from './record'
import { inspectRun, inspectTerms } from './run'

/** The run's road can't be laid any more; nothing else is wrong, and it may be ended at no cost. */
export const ROAD_LOST = 'FREIGHT_ROAD_MISMATCH'

export interface FreightFinding {
  ok: boolean
  code?: typeof ROAD_LOST | 'FREIGHT_FUTURE'
  reason?: string
}

const SOUND: FreightFinding = Object.freeze({ ok: true })

const fromTheFuture = (what: string): FreightFinding => ({
  ok: false,
  code: 'FREIGHT_FUTURE',
  reason: `${what}来自更新的版本，请更新游戏`,
})

const isFlagged = (flag: unknown, mayBe: boolean): boolean => oneOf(flag, mayBe ? [undefined, 1] : [undefined])

function inspectVersions(shift: FreightShift): void {
  const hasEnergy = shift.energyVersion === 1
  need(isFlagged(shift.energyStationVersion, hasEnergy), '货运站点版本暂不支持')
  need(isFlagged(shift.freightSAVersion, hasEnergy), '货运服务区版本暂不支持')
  need(isFlagged(shift.freightStationLayoutVersion, shift.energyStationVersion === 1), '货运加油站版本暂不支持')
}

function inspectShift(shift: FreightShift, record: FreightCareer): FreightFinding {
  const run = shift.freight
  inspectVersions(shift)
  need(isRecord(run), '当前货单不完整')
  const verdictVersion: unknown = run.verdict?.version
  if (isCount(verdictVersion) && verdictVersion > 1) return fromTheFuture('货运事故记录')
  need(isFlagged(shift.freightNoEntryToll, !run.map), '货运道路设置无法识别')
  rule('真地图货单无法识别', () => fitsItsRoads(run))
  if (run.map && run.map.version > mapRoutes.version) return fromTheFuture('货运地图')
  // Its spot is looked up when the drive begins.
  if (run.map && run.map.version >= OLDEST_MAP) run.map.version = run.route.map!.version = mapRoutes.version
  rule('王者联运快照无法识别', () => run.offer?.king === undefined || isKingRun(run, record))
  inspectRun(shift, record)
  const road = run.map ? null : ((run.checkpoint ?? null) as RoadCheckpoint | null)
  const hasRoad = run.map ? run.map.version === mapRoutes.version : road === null || inspectRoad(road)
  inspectTerms(shift)
  if (hasRoad) return SOUND
  need(!road || isOfThisGame(road), '货运道路版本暂不支持')
  return { ok: false, code: ROAD_LOST, reason: '这单的路线暂时无法恢复' }
}

/** Never throws. It changes nothing but a run on an older road or map, which it brings up to date. */
export function inspect(save: Pick<Save, 'career' | 'shift'>): FreightFinding {
  const { career, shift } = save
  try {
    const record = career.freight ?? null
    need(record !== null || !isShift(shift), '货运经营状态不完整')
    if (record !== null) inspectRecord(record)
    if (!isShift(shift)) return SOUND
    need(!isEnergyLost(save as Save), '补能进度无法识别')
    return inspectShift(shift, record!)
  } catch (error) {
    return { ok: false, reason: `${faultText(error)}，请保留存档并查看存档帮助` }
  }
}

/** With this every rule begins that changes the save. */
export function checked(save: Save): FreightCareer {
  const { ok, reason } = inspect(save)
  if (!ok) throw new Error(reason)
  return ensure(save.career)
}

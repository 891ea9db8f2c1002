/*
 * Turns the stored bus career into plain data for a wall of titles. The save is judged first: if
 * the inspector gives a reason, or the title record has a newer schema, the wall comes back with
 * that reason and without titles or records. Otherwise currentTitles works out what is earned and
 * the best values so far, GOALS says which value a title counts and how far it must go, and the
 * table of words supplies the text. The personal bests of the routes are flattened into rows
 * beside the titles.
 */
import type { Save } from '../career/record'
import { lookUp } from '../core/plain-data'
import { initialState } from './career'
import { inspect } from './inspect/save'
import type { BusCareer, DrivingRecord } from './record'
import { routes } from './routes'
import { currentTitles, GOALS, hasNewerTitles, TITLE_IDS, type TitleId } from './titles'

/**
 * The type demands an entry for each id in GOALS, but the numbers in the conditions are plain
 * text: a new target, such as another value for the 95 of quality_service, has to be written in
 * both places.
 */
const WORDS: Record<TitleId, readonly [name: string, condition: string, unit: string]> = {
  first_run: ['始发一班', '完整跑完 1 班公交', '班'],
  ten_runs: ['社区熟面孔', '累计完整跑完 10 班公交', '班'],
  hundred_riders: ['百人护送', '累计正确送达 100 位乘客', '人'],
  thousand_riders: ['千人同行', '累计正确送达 1000 位乘客', '人'],
  quality_service: ['安心好司机', '完整班次的服务分达到 95 分', '分'],
  two_stars: ['二星班长', '把 101 社区线经营到二星', '星'],
  three_stars: ['社区王牌', '把 101 社区线经营到三星', '星'],
  pass_trust: ['月卡信赖', '任一期有效月卡达到 30 人', '人'],
  stop_expert: ['站台巧手', '单班完成 5 次优秀停靠', '站'],
  stop_combo: ['连站高手', '连续 3 站优秀停靠', '站'],
  smooth_stops: ['丝滑进站', '单班完成 3 次优秀停靠', '站'],
  calm_run: ['四平八稳', '完整跑完一班，无急刹、急转、刮蹭和碰撞', '班'],
  all_stops: ['一站不落', '完整跑完一班，无漏停、无人坐过站', '班'],
  peak_ferry: ['高峰摆渡人', '完整跑完高峰班，正确送达至少 40 人', '人'],
  market_line: ['菜场专线', '完成菜市场情境班次，服务分达到 90 分', '分'],
  school_line: ['护学专线', '完成学校情境班次，服务分达到 90 分', '分'],
  stadium_line: ['散场接驳', '完成体育中心情境班次，服务分达到 90 分', '分'],
  snow_ferry: ['风雪摆渡', '完整跑完一班，至少一半行驶里程正在下雪', '%'],
  both_buses: ['双车班长', '短公交、大公交各完整跑完一班', '种车型'],
  fifty_runs: ['线路老兵', '累计完整跑完 50 班公交', '班'],
}

const SCENARIOS = { normal: '日常', market: '菜市场', school: '学校', stadium: '体育中心' }
const NEWER = '此公交称号记录来自更新版本，请保留存档。'

export interface BusTitle {
  id: TitleId
  name: string
  condition: string
  earned: boolean
  count: number
  /** one of the two is empty: a title that can be shared needs no hint */
  hint: string
  action: string
  value: number
  target: number
  percent: number
  progress: string
}

export interface DrivingRecordRow extends DrivingRecord {
  key: string
  routeId: string
  routeVersion: number
  scenario: string
  vehicleId: string
  label: string
}

export interface BusTitleWall {
  bus: true
  ok: boolean
  reason: string
  got: number
  total: number
  titles: BusTitle[]
  unlocked: true
  canShare: boolean
  drivingRecords: { kingUses: number; rows: DrivingRecordRow[] } | null
}

/**
 * Splits a key such as 1:market:bus_short. On route 101 the row's key becomes
 * 101:1:market:bus_short, which keeps rows of different routes apart.
 */
function recordRow(routeId: string, key: string, best: DrivingRecord): DrivingRecordRow {
  const [version, scenario, vehicleId] = key.split(':')
  const { name, scenarios } = routes[routeId]
  // Common scenarios come first, then those the route defines itself; an id found in neither still
  // gets the everyday label.
  const occasion = lookUp(SCENARIOS, scenario) ?? scenarios?.find(({ id }) => id === scenario)?.text ?? '日常'
  const label = `${routeId} ${name} · ${occasion} · ${vehicleId === 'bus_short' ? '短公交' : '大公交'}`
  const { excellentStops, bestCombo, delivered } = best
  const where = { key: `${routeId}:${key}`, routeId, routeVersion: Number(version), scenario, vehicleId }
  return { ...where, label, excellentStops, bestCombo, delivered }
}

function drivingRecords(bus: BusCareer): BusTitleWall['drivingRecords'] {
  const lines = Object.entries(bus.routes).flatMap(([id, { funRecords }]) => (funRecords ? { id, ...funRecords } : []))
  if (!lines.length) return null
  return {
    kingUses: lines.reduce((sum, { kingUses }) => sum + kingUses, 0),
    rows: lines.flatMap(({ id, best }) => Object.entries(best).map(([key, record]) => recordRow(id, key, record))),
  }
}

export function titlesModel(save: Save, canShare: boolean): BusTitleWall {
  const wall = { bus: true, total: TITLE_IDS.length, unlocked: true, canShare } as const
  const bus = save.career.bus ?? initialState()
  // The inspector's reason takes precedence, and an empty string means that nothing stands in the
  // way.
  const reason = inspect(save).reason || (hasNewerTitles(bus) ? NEWER : '')
  if (reason) return { ...wall, ok: false, reason, got: 0, titles: [], drivingRecords: null }

  const record = currentTitles(bus)
  const titles = TITLE_IDS.map((id): BusTitle => {
    const [name, condition, unit] = WORDS[id]
    const [key, target] = GOALS[id]
    const earned = record.earned[id] === true
    // An earned title shows its full target, because a stored flag counts even where the best
    // value falls short. Unearned, 7 of 10 runs give the value 7 and 70 percent.
    const value = earned ? target : Math.min(target, record.best[key])
    const isShared = earned && canShare
    return {
      id,
      name,
      condition,
      earned,
      count: earned ? 1 : 0,
      hint: isShared ? '' : condition,
      action: isShared ? `btshare:${id}` : '',
      value,
      target,
      percent: Math.round((100 * value) / target),
      progress: `${value} / ${target} ${unit}`,
    }
  })
  const got = titles.filter(({ earned }) => earned).length
  return { ...wall, ok: true, reason, got, titles, drivingRecords: drivingRecords(bus) }
}

/**
 * Accepts unchecked input. Filtering the known ids, not the given ones, drops strangers and
 * duplicates and puts the names in the order of GOALS.
 */
export const titleNames = (ids: unknown): string[] =>
  Array.isArray(ids) ? TITLE_IDS.filter(id => ids.includes(id)).map(id => WORDS[id][0]) : []

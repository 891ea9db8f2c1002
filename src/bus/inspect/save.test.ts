/*
 * Tests the save inspector, and the loading that relies on it, against one realistic save caught
 * in the middle of a run. midRun plays that save once, and damaged clones it and alters a single
 * field by path, so one case cannot spoil another. The table pairs such changes with the reason
 * expected, which also pins down which check refuses first. The remaining tests cover newer
 * versions, junk put into field after field, and what parseSave repairs or leaves alone.
 */
import { expect, test } from 'vitest'
import type { BusShift, Save } from '../../career/record'
import { clone } from '../../core/plain-data'
import { parseSave } from '../../shell/save/parse'
import { goodRun, newCompany, TestDriver } from '../company.fixture'
import { selectRoute } from '../depot'
import { start } from '../start-run'
import { syncTitles } from '../titles'
import { inspect } from './save'

/** One run of 101 is settled; on 202, after a scrape, people are boarding at the third stop. */
function midRun(): Save {
  const save = newCompany()
  goodRun(save)
  selectRoute(save, '202')
  start(save, 'peak')
  const driver = new TestDriver(save).serveUpTo(2)
  // The scrape leaves an event record and a repair cost, which several rows of the table need in
  // order to have something to falsify.
  driver.mistake('scrape', 1)
  // Stopping at the first boarder leaves the stop unfinished, its doors in use and its queue
  // partly taken. The rows on door phase and queue cursor depend on this state.
  driver.until(() => driver.run.stations[2].boarded === 1)
  return clone(save)
}
const SOUND = midRun()

type Fields = Record<string, unknown>

/**
 * Paths may start with a short name: run/p/u becomes shift/bus/p/u, and bus/totals/runs becomes
 * career/bus/totals/runs. List positions are plain steps as well, as in stops/1/z.
 */
function damaged(path: string, value: unknown): Save {
  const save = clone(SOUND)
  const steps = path.replace(/^run/, 'shift/bus').replace(/^bus/, 'career/bus').split('/')
  const last = steps.pop()!
  // Walks to the record that holds the last step. A path of one step, such as career, leaves no
  // steps to walk, so the owner is the save itself.
  const owner = steps.reduce((record, step) => record[step] as Fields, save as unknown as Fields)
  // In the table, undefined stands for a field that is missing, so the key is removed and not
  // merely emptied.
  if (value === undefined) delete owner[last]
  else owner[last] = value
  return save
}

// biome-ignore format: a table
const DAMAGE: [path: string, value: unknown, text: string][] = [
  ['career', [], '没有有效司机进度'],
  ['bus', undefined, '活动公交缺少经营记录'],
  ['career/cash', '7', '存款数值无效'],
  ['bus/ownedVehicles/1', 'constructor', '公交车辆或序号无效'],
  ['bus/selectedRouteId', 'constructor', '公交线路选择无效'],
  ['bus/routes/101/star', 4, '线路经营进度无效'],
  ['bus/routes/101/funRecords/kingUses', -1, '公交纪录版本无效'],
  ['bus/routes/101/funRecords/best/3:fair:bus_short', {}, '公交纪录无效'],
  ['bus/routes/101/cycle/length', 5, '经营周期无效'],
  ['bus/routes/101/cycle/pendingNew', 0.5, '周期字段 pendingNew 无效'],
  ['bus/routes/101/cycle/activeMembers', 13, '月卡人数或预算不一致'],
  ['bus/routes/101/cycle/renewalCarry', 1, '月卡小数余量无效'],
  ['bus/routes/101/cycle/slots/0/earnedMinor', 7201, '班次名额预算无效'],
  ['bus/routes/101/cycle/slots/1/runSeq', 2, '未占用名额已有记录'],
  ['bus/routes/101/cycle/slots/2/status', 'active', '班次名额标识或顺序无效'],
  ['bus/routes/101/cycle/slots/0/status', 'active', '活动名额已领取收入'],
  ['bus/routes/101/cycle/slots/0/status', 'gone', '班次名额状态未知'],
  ['bus/routes/101/cycle/stats/qualitySum', 101, '周期履约统计无效'],
  ['bus/selectedRouteId', '101', '活动班次线路不一致'],
  ['bus/settledThroughSeq', 0, '线路班次序号重复或超前'],
  ['bus/routes/101/settledRuns', 2, '线路经营累计与周期不一致'],
  ['bus/routes/101/souvenirs', ['a', 'a'], '线路收藏无效'],
  ['bus/totals/boarded', null, '累计统计字段 boarded 无效'],
  ['bus/totals/completeRuns', 2, '完成班次数无效'],
  ['bus/totals/runs', 2, '经营累计与结算序号不一致'],
  ['run/cycleId', 2, '活动班次序号无效'],
  ['run/slotIndex', 1, '活动班次和名额不匹配'],
  ['run/cfgSnapshot/slotBudgetMinor', 1, '活动班次配置无效'],
  ['run/cfgSnapshot/priceK', 0, '油电价格无效'],
  ['run/routeSnapshot/turns', null, '线路快照无效'],
  ['run/routeSnapshot/stops/1/z', 30, '站位快照无效'],
  ['run/p/u', null, '公交运行检查点无效'],
  ['run/actualMeters', 1, '实际里程或随机游标缺失'],
  ['run/seeds/traffic/state', 2 ** 31, '独立随机游标无效'],
  ['run/weatherSnapshot', { a: 1, b: 9, sa: 2 }, '天气快照无效'],
  ['run/weatherSnapshot', { a: 1, b: 9 }, '天气计划与班次快照不一致'],
  ['run/cohorts/0/destination', 7, '公交乘客批次无效'],
  ['run/cohorts/0/fareRecognizedMinor', 1, '乘客守恒或票款不一致'],
  ['run/cfgSnapshot/vehicle/capacity', 1, '车内容量或公交收支无效'],
  ['run/experience', undefined, '线路体验记录无效'],
  ['run/treat', { minor: 60, q: 1, station: 0, item: 'constructor' }, '服务区零食记录无效'],
  ['run/tow', { minor: 440, count: 0 }, '拖车救援记录无效'],
  ['shift/energy', { version: 1 }, '补能进度无法识别'],
  ['run/fun/plan/scenario', 'fair', '公交乐趣版本或计划无效'],
  ['run/fun/rules/sampleSec', 0.001, '公交采样规则无效'],
  ['run/fun/plan/forecast/planId', 'x', '公交高光预报引用无效'],
  ['run/fun/king/phase', 'ready', '公交王者检查点无效'],
  ['run/fun/skill/windows/9', {}, '公交驾驶表现检查点无效'],
  ['run/fun/awarded/bus-2:clean-leg:0/points', 50, '公交奖励记录无效'],
  ['run/fun/awarded/bus-2:clean-leg:01', { key: 'bus-2:clean-leg:01', kind: 'clean-leg', points: 5 }, '公交奖励引用无效'],
  ['run/fun/awarded/bus-2:smooth-stop:1', undefined, '公交表现与奖励记录不一致'],
  ['run/cfgSnapshot/doors/passedAfter', undefined, '公交服务存档无效：车门参数缺失'],
  ['run/stations/1/dockingIssue', 'close', '停靠评价无效'],
  ['run/stations/2/boardCursor', 2, '队列与上客游标不一致'],
  ['run/stations/1/score', 85, '站点评分无效'],
  ['run/stations/0/phase', 'passedEmpty', '起终站未停靠'],
  ['run/door/phase', 'seating', '车门与当前站不一致'],
  ['run/cohorts/0/destination', 2, '下客游标与在车人数不一致'],
  ['run/complete', true, '终点完成状态无效'],
  ['run/legTravel/0/ranges', [[30, 99], [99, 660]], '实际行驶区间无效'],
  ['run/serviceLegs/1', true, '路段缺少实际履约'],
  ['run/stats/snowMeters', 1e6, '雪天行驶里程无效'],
  ['run/stats/eventRecords/contact:1/at', 1e6, '驾驶事件记录无效'],
  ['run/stats/events/red', 1, '驾驶事件次数不一致'],
  ['run/stats/repairMinor', 0, '驾驶扣分或费用不一致'],
  ['bus/lastReceipt', null, '已结算班次缺少收车单'],
  ['bus/lastReceipt/money/storeMinor', 0, '收车单金额无效'],
  ['bus/lastReceipt/money/netMinor', 1, '收车单净额不一致'],
  ['bus/lastReceipt/fun/kingUses', 4, '公交收班高光无效'],
  ['bus/lastReceipt/fun/challenges/0/done', false, '公交收班挑战无效'],
  ['bus/lastReceipt/fun/records/0/isNew', false, '公交收班纪录无效'],
]

test.each(DAMAGE)('%s = %j', (path, value, text) => {
  const { code, reason } = inspect(damaged(path, value))
  expect(code).toBe('bus-invalid-save')
  // The pattern is anchored at both ends, so the whole message has to match. The optional part is
  // the prefix that the service inspector puts before its own reasons.
  expect(reason).toMatch(new RegExp(`^公交进度无法继续：(公交服务存档无效：)?${text}。请保留存档。$`))
})

// The value 2 lies one beyond what these version fields accept. The code must tell a newer save
// from a damaged one, for which the table expects bus-invalid-save.
test.each(['bus/schemaVersion', 'run/schemaVersion', 'run/worldGenerationVersion'])('%s of a newer game', path => {
  expect(inspect(damaged(path, 2)).code).toBe('bus-version')
})

test('whatever stands in any field, neither the inspector nor the titles throw', () => {
  const save = clone(SOUND)
  const { titles } = save.career.bus!
  let refused = 0
  // Puts five kinds of junk into each field in turn, then restores the field and descends into its
  // value. Only one field is wrong at any time, so a refusal cannot be due to damage left from an
  // earlier step.
  function spoil(owner: Fields): void {
    // Of a list only the first element is tried; slicing to undefined keeps all the fields of a
    // record.
    for (const [key, value] of Object.entries(owner).slice(0, Array.isArray(owner) ? 1 : undefined)) {
      for (const junk of [null, 'constructor', -1.5, [null], {}]) {
        owner[key] = junk
        // Junk that the inspector accepts goes on to the titles, which must cope with it too. An
        // exception from either call fails the test.
        if (inspect(save).ok) syncTitles(save)
        else refused++
        // Puts the original titles object back after a try, unless titles is itself the field
        // being spoiled.
        if (key !== 'titles' && save.career.bus?.totals) save.career.bus.titles = titles
      }
      owner[key] = value
      if (typeof value === 'object' && value) spoil(value as Fields)
    }
  }
  spoil(save.career.bus as unknown as Fields)
  spoil(save.shift as unknown as Fields)
  // Without this count the test would also pass if the walk had hardly visited anything.
  expect(refused).toBeGreaterThan(1000)
  // Shows that the walk has put back what it replaced.
  expect(inspect(save).ok).toBe(true)
})

test('loading puts right what a run has frozen, and leaves it the numbers and the gaps of its own time', () => {
  // Goes through JSON text as a stored save would, so the save passed in stays unchanged and
  // undefined fields drop out.
  const load = (save: Save) => (parseSave(JSON.stringify(save)).shift as BusShift).bus
  // This speed, the missing brakeMinSpeed and the price below are unusual but legal, and loading
  // must keep all three.
  const sound = damaged('run/cfgSnapshot/vehicle/vmax', 15)
  const run = (sound.shift as BusShift).bus
  delete run.cfgSnapshot.quality.brakeMinSpeed
  // Another edition may ask a hundred times as much.
  run.cfgSnapshot.vehicle.priceMinor = 9_000_000
  expect(load(sound)).toEqual(run)

  const broken = structuredClone(sound)
  const { cfgSnapshot: rules, routeSnapshot: route } = (broken.shift as BusShift).bus
  const { vehicle, kindConfig } = rules
  // From here on, fields of several kinds are broken: text for numbers, a record for a name, a
  // negative width, huge numbers and a missing set of door rules.
  Object.assign(vehicle, { acc: 'x', dash: 'x', name: {} })
  Object.assign(vehicle.body, { doorForward: 1e308, width: -1 })
  Object.assign(kindConfig, { density: 1e308, name: null })
  Object.assign(rules, { doors: undefined, fareMinor: 1e308 })
  Object.assign(route, { name: undefined, seed: 'x' })
  // The expected run is the one from above: broken values give way to sound ones, while the speed
  // of 15, the price and the gap survive the repair.
  expect(load(broken)).toEqual(run)
})

test('loading keeps a damaged record as it was, and brings the titles of a sound one up to date', () => {
  // One run is settled, so a total of 2 makes the inspector refuse the company.
  const broken = damaged('bus/totals/runs', 2)
  const old = damaged('bus/titles', undefined)
  // With the titles gone, any attempt to rebuild them for the refused company would show in the
  // comparison.
  delete broken.career.bus!.titles
  const loaded = parseSave(JSON.stringify(broken))
  // Comparing text and not objects also demands the same order of keys.
  expect(JSON.stringify([loaded.career.bus, loaded.shift])).toBe(JSON.stringify([broken.career.bus, broken.shift]))
  // The sound save has one settled run, so its missing titles must come back with first_run
  // earned.
  expect(parseSave(JSON.stringify(old)).career.bus!.titles!.earned.first_run).toBe(true)
})

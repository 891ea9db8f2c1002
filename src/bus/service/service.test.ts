/*
 * Drives whole bus runs through a TestDriver and checks what the stop service writes into the run
 * and answers. A case usually serves the line up to some stop, brings about one situation there,
 * and then compares the view, the events, the station records or the final metrics. Expected times
 * and scores are written out as sums, so a change to a door rate, a weight or a penalty shows up
 * here as a wrong number. Several cases also run the save inspector, because a run has to stay
 * acceptable to it after mistakes and after an early end.
 */
import { describe, expect, test } from 'vitest'
import { runningCompany, TestDriver, veteranCompany } from '../company.fixture'
import { BUS_CONFIG } from '../config'
import { selectRoute } from '../depot'
import { inspect } from '../inspect/save'
import { sumOf } from '../passengers'
import type { BusRun } from '../record'
import { start } from '../start-run'
import { collect, summary, visit } from './experience'
import { mergeRange } from './legs'
import { initService } from './record'
import { endService, liveServiceScore, serviceMetrics, serviceQuality } from './score'

const community = (): TestDriver => new TestDriver(runningCompany())

/**
 * The route must be chosen and the run started on the save before the driver is built around it.
 */
function onLine(id: string): TestDriver {
  const save = veteranCompany()
  selectRoute(save, id)
  start(save, 'peak')
  return new TestDriver(save)
}

const degrees = (angle: number): number => (angle * Math.PI) / 180

describe('docking', () => {
  // The short bus begins with its door on the mark, 0.55 m from the kerb.
  test.each([
    ['on the mark', {}, { ok: true, excellent: true, message: '优秀停靠，可以开门' }],
    ['2 m short', { z: -2 }, { excellent: true }],
    ['4 m short', { z: -4 }, { ok: true, excellent: false, message: '正常停靠，可以开门' }],
    ['4.01 m short', { z: -4.01 }, { ok: false, reason: '再向前靠近站位' }],
    ['4.01 m past', { z: 4.01 }, { reason: '已过站位，请后退调整' }],
    ['7 cm from the kerb', { x: 0.48 }, { excellent: false, dockingIssue: '' }],
    ['4 cm from the kerb', { x: 0.51 }, { dockingIssue: 'close', message: '可以开门，离站台太近会影响乘客评价' }],
    ['with its tail over the kerb', { x: 0.5, psi: degrees(-5) }, { dockingIssue: 'close', excellent: false }],
    ['1.6 m from the kerb', { x: -1.05 }, { excellent: false, dockingIssue: '' }],
    ['2.6 m from the kerb', { x: -2.05 }, { ok: true, dockingIssue: 'far' }],
    ['turned by 12°', { x: -1.2, psi: degrees(12) }, { ok: true, excellent: false, dockingIssue: '' }],
    ['turned by 16°', { x: -1.5, psi: degrees(16) }, { reason: '把车身摆正' }],
    ['rolling', { v: 0.3 }, { reason: '先停稳' }],
  ] as [string, Partial<TestDriver['p']>, object][])('%s', (_, { z = 0, x = 0, psi = 0, v = 0 }, expected) => {
    // The bus first stands for a second, so that the standing time does not decide the outcome.
    // The offsets go only into the pose that is asked about, and the driver's own bus stays put. A
    // positive x moves towards the kerb: 0.48 of the 0.55 m leaves 7 cm.
    const driver = community()
    driver.hold(1)
    expect(driver.service.eligibility({ z: driver.p.z + z, x: driver.p.x + x, psi, v })).toMatchObject(expected)
  })

  test('a bus must have stood for a moment, and may not leave before its first stop is served', () => {
    // Half a second is too short to count as standing. The lock comes from nextStopIndex being 0
    // and goes once the first stop is served and the doors are closed.
    const driver = community()
    driver.hold(0.5)
    expect(driver.press()).toMatchObject({ ok: false, reason: '先停稳', locked: true, checkpoint: false })
    driver.serveUpTo(1)
    expect(driver.service.locked()).toBe(false)
  })
})

describe('doors', () => {
  test.each([
    ['excellent', 0, 1, 100],
    ['ordinary', -1.05, 1.25, 85],
    ['poor', -2.05, 1.25, 55],
  ])('at an %s stop people get off, then on, one by one', (_, aside, factor, score) => {
    const driver = community().serveUpTo(4)
    const { run, service, events } = driver
    const station = run.stations[4]
    driver.p.x += aside
    driver.until(() => service.eligibility().ok)
    // The counts are read before the doors open, because the exchange of passengers changes them.
    const { alightCount: off, stop } = service.view()
    // Seats freed by those who get off can be taken at once: with 15 aboard and 4 leaving, 20 - 15
    // + 4 = 9 may board.
    const on = Math.min(stop.waiting, 20 - service.onboardCount() + off)
    // With fewer than two people each way, the order of events would prove little.
    expect(Math.min(on, off)).toBeGreaterThan(1)
    events.length = 0
    driver.until(() => run.door.phase === 'readyToClose')
    expect(events.filter(it => it === 'alight' || it === 'board')).toEqual([
      ...Array(off).fill('alight'),
      ...Array(on).fill('board'),
    ])
    expect(events.includes('poor-stop')).toBe(score === 55)
    // The docking factor stretches all but the first 0.4 s. An ordinary stop with 3 off and 5 on
    // takes 0.4 + 1.25 * (1 + 2 + 4) = 9.15 s.
    expect(station.serviceSeconds).toBeCloseTo(0.4 + factor * (1 + off / 1.5 + on / 1.25))
    driver.hold(5)
    driver.serveUpTo(5)
    expect(station).toMatchObject({ phase: 'departed', score, legal: true })
    // Waiting with everyone aboard adds to the dwell time but not to the service time, so a
    // patient driver's service time stays the same.
    expect(station.dwellSeconds! - station.serviceSeconds).toBeGreaterThanOrEqual(5)
  })

  test('the view shows the passenger who is half through the door', () => {
    const driver = community()
    driver.dt = 0.1
    // Nobody gets off at the first stop, and boarding takes 0.8 s a head. After 0.4 + 1 s, another
    // 2.5 * 0.8 s puts two people inside and the third halfway. The fine time step is needed to
    // land there.
    driver.until(() => driver.run.door.phase !== 'closed').hold(0.4 + 1 + 2.5 * 0.8)
    const { door, doorAction } = driver.service.view()
    expect(door).toMatchObject({ phase: 'boarding', processedBoard: 2, boardCursor: expect.closeTo(2.5) })
    expect(doorAction).toMatchObject({ enabled: false, label: '上下客中' })
    expect(driver.press().reason).toBe('请完成上下客后关门')
  })

  test('a full bus leaves the rest behind, and may pass where nobody gets off', () => {
    const tour = onLine('T1').serveUpTo(1)
    const { stations } = tour.run
    expect(stations[0].queue.length).toBeGreaterThan(20)
    expect(stations[0]).toMatchObject({ boarded: 20, leftReasons: { capacity: stations[0].queue.length - 20 } })
    expect(tour.events).toContain('capacity')
    // People wait at this stop, but the bus is full and nobody is due to get off, so passing
    // counts as passedFull and not as missed.
    expect(tour.service.view().canPass).toMatchObject({ allowed: true, phase: 'passedFull' })
    tour.skipStop().skipStop()
    expect(stations.map(({ phase }) => phase)).toEqual(['departed', 'passedFull', 'passedEmpty', 'approach'])
    // Rightful passes keep the stops legal and the legs covered, so the star is still within
    // reach.
    expect(serviceQuality(tour.until().run)).toMatchObject({ starEligible: true, coverage: 1 })
  })

  test('the old are given time to sit down, and their regulars say a word', () => {
    const driver = onLine('202')
    const { run, service } = driver
    driver.until(() => run.door.phase === 'seating')
    expect(service.view().doorAction.label).toBe('等待落座')
    driver.serveUpTo(3).skipStop().until()
    expect(driver.events.filter(it => typeof it === 'object' && it.type === 'toast')).toHaveLength(1)
    expect(summary(run)).toMatchObject({ cards: [{ id: 'market-friend' }], landmarks: ['柳溪桥'], smooth: true })
    // Nobody gets on at the terminal.
    const { serviceSeconds, deliveredOnTime, deliveredLate } = run.stations.at(-1)!
    // Here a passenger takes a full second to get off, and there is no boarding term: six riders
    // would need 0.8 + 1 + 6 = 7.8 s.
    expect(serviceSeconds).toBeCloseTo(0.8 + 1 + deliveredOnTime + deliveredLate)
  })
})

test('a missed stop strands its queue, delivers late and without fare, and loses two legs', () => {
  // The view is read before the stop is skipped, since its counts are what the metrics are
  // compared with later.
  const driver = community().serveUpTo(4)
  const { alightCount, stop, canPass } = driver.service.view()
  expect(canPass).toEqual({ allowed: false, reason: '本站有乘客下车，请停靠' })
  expect(driver.skipStop().service.view().goodRunPossible).toBe(false)
  const metrics = serviceMetrics(driver.until().run)
  // The legs on both sides of the missed stop are lost, which leaves 7 of 9.
  expect(metrics).toMatchObject({ deliveredLate: alightCount, missedLeftBehind: stop.waiting, coveredLegs: 7 })
  // Those who wanted to get off at stop 4 ride on and are delivered late at stop 5.
  expect(metrics.stations[5].deliveredLate).toBe(alightCount)
  // Only single tickets delivered on time bring a fare, 500 each.
  expect(metrics.fareMinor).toBe(500 * metrics.normalSingles)
  // Nine stops at 100 and one at 0 average 90, so Q is 36 + 40 + 20 = 96.
  expect(serviceQuality(driver.run)).toMatchObject({ stopScore: 90, Q: 96, starEligible: false })
})

test('a leg that was jumped over is not served', () => {
  const driver = community().serveUpTo(1)
  // About 50 m are really driven, and then the position jumps 40 m without any motion. That gap
  // leaves the first leg unserved, while the next leg, driven in full, counts.
  driver.hold(5, 10)
  driver.p.z += 40
  expect(driver.serveUpTo(3).run.serviceLegs.slice(0, 2)).toEqual([false, true])
})

// biome-ignore format: a table
test.each([
  [[[0, 1], [5, 6]], [2, 3], [[0, 1], [2, 3], [5, 6]]],
  [[[0, 1], [2, 3]], [1.000005, 2], [[0, 3]]],
  [[[1, 2], [3, 4], [8, 9]], [0, 5], [[0, 5], [8, 9]]],
] as [[number, number][], [number, number], number[][]][])('ranges %j with %j never touch', (ranges, added, merged) => {
  // The list is changed in place and must stay sorted. A gap of 0.000005 counts as touching, so
  // the second row collapses into a single range, while the first row keeps its real gaps.
  mergeRange(ranges, ...added)
  expect(ranges).toEqual(merged)
})

describe('mistakes', () => {
  // The default lasts two steps of 0.1 s, just long enough to count as hard; the stab below lasts
  // one step and costs nothing.
  const hardBrake = (it: TestDriver, seconds = 0.2, v = 8) => it.hold(seconds, v, { acc: -6 })
  const hardTurn = (it: TestDriver) => it.hold(0.2, 8, { alat: -4 })

  test.each([
    ['a hard brake, however long', it => hardBrake(it, 3), 2, 0],
    ['a stab at the brake', it => hardBrake(it, 0.1), 0, 0],
    ['braking at a crawl', it => [it.step(6), hardBrake(it, 1, 6)], 0, 0],
    ['two turns at once', it => [hardTurn(it), it.step(8), hardTurn(it)], 2, 0],
    ['two turns with a pause', it => [hardTurn(it), it.hold(1.6, 8), hardTurn(it)], 4, 0],
    ['the same scrape twice', it => [it.mistake('scrape', 1), it.mistake('scrape', 1)], 5, 70],
    [
      'a scrape that becomes a crash',
      it => [it.mistake('scrape', 1), it.mistake('bump', 1), it.mistake('scrape', 1)],
      15,
      280,
    ],
    ['the stop of a crash', it => [hardBrake(it), it.mistake('crash', 1), hardBrake(it, 1.2)], 15, 280],
    ['a brake, and a crash later', it => [hardBrake(it), it.step(8), it.mistake('crash', 1)], 17, 280],
    ['the same red light twice', it => [it.mistake('red', 'a'), it.mistake('red', 'a')], 10, 100],
    ['something unknown', it => it.mistake('constructor', 1), 0, 0],
  ] as [string, (driver: TestDriver) => unknown, number, number][])('%s', (_, drive, points, minor) => {
    const driver = community().serveUpTo(1)
    // Durations such as 0.2 s and 0.1 s can be told apart only with steps this fine.
    driver.dt = 0.1
    driver.step(8)
    drive(driver)
    const { smoothPenalty, finesMinor, repairMinor } = driver.run.stats
    // Contacts close together cost as much as the worst of them: a scrape that becomes a crash
    // ends at 15 points and 280, not 20 and 350. A brake just before or after the crash is
    // absorbed, but one separated by a calm step keeps its 2 points. The inspector must still
    // accept the save.
    expect([smoothPenalty, finesMinor + repairMinor, inspect(driver.save).reason]).toEqual([points, minor, ''])
  })

  test('a contact tells what it cost beyond the brake that it withdraws', () => {
    const driver = community().serveUpTo(1)
    driver.step(8)
    driver.step(8, { acc: -7 })
    // The loss is net of the brake that the contact replaces, so it is smaller than the full
    // charge for a scrape.
    expect(driver.mistake('scrape', 1).facts).toMatchObject([{ eventId: 'contact:1', scoreLoss: 2 }])
  })
})

describe('the way back', () => {
  test('off the route with open doors, people still board, the doors close, and the run is saved once for it', () => {
    const driver = community().serveUpTo(1)
    const { run, service } = driver
    driver.until(() => run.door.phase === 'boarding')
    // Leaving the route does not stop the doors: step keeps serving them while the run is
    // interrupted, or the bus could never close them and recover.
    expect(driver.step(0, { offRoute: true }).events).toContain('off-route')
    expect(driver.recover().reason).toBe('先完成上下客')
    driver.hold(20, 0, { offRoute: true })
    // The interruption is reported only on the step that sets offRoute. Further steps off the
    // route ask for no new save.
    expect(driver.step(0, { offRoute: true })).toMatchObject({ checkpoint: false, locked: true })
    expect(service.view().doorAction.enabled).toBe(true)
    driver.press()
    driver.hold(0.5, 0, { offRoute: true })
    const before = run.elapsedSeconds
    expect(driver.recover()).toMatchObject({ ok: true, locked: false, targetU: expect.closeTo(3.55) })
    // The way back costs 20 s of driving time and 8 points of smoothness.
    expect([run.elapsedSeconds - before, run.stats.smoothPenalty]).toEqual([20, 8])
    // Nothing was skipped by the return, so the whole line can still be covered.
    expect(serviceQuality(driver.until().run).coverage).toBe(1)
  })

  test('far along a leg it leads back to the last stop; past the terminal, to 35 m before it', () => {
    const driver = community().serveUpTo(1)
    expect(driver.recover().reason).toBe('当前不需要返回线路')
    driver.hold(30, 10)
    driver.step(0, { offRoute: true })
    driver.recover()
    // The bus has driven about 300 m, but it is put back 20 m beyond the last stop, which leaves
    // 680 m of the leg ahead.
    expect(driver.ahead).toBeCloseTo(680)
    // The terminal can't be passed, so driving beyond it interrupts the run and does not settle
    // the stop as missed.
    driver.serveUpTo(9).skipStop()
    expect(driver.service.view()).toMatchObject({ canRecover: true, eligibility: { reason: '请返回终点' } })
    driver.recover()
    expect(driver.ahead).toBeCloseTo(35)
    // After the return the terminal is still unsettled and can be served in the normal way.
    expect(driver.until().run).toMatchObject({ complete: true, phase: 'completed' })
  })
})

test('photos are taken once, standing at the sight, by those who skipped nothing', () => {
  const driver = onLine('501').serveUpTo(2)
  const { service } = driver
  expect(collect(service)).toEqual({ ok: false, reason: '请在观景站停稳后留影' })
  driver.until(() => service.eligibility().ok)
  expect(visit(service)?.label).toBe('拍一张云岭')
  // The first photo uses up the visit: a second try is refused, and the label says so.
  expect([collect(service).ok, collect(service).ok, visit(service)?.label]).toEqual([true, false, '已留影'])
  driver.until(() => driver.run.door.phase === 'alighting')
  expect(visit(service)).toBeNull()

  // One skipped stop is enough to take the offer away, even when the bus later stands properly at
  // the sight.
  const hasty = onLine('501').serveUpTo(1).skipStop().serveUpTo(3)
  expect(visit(hasty.until(() => hasty.service.eligibility().ok).service)).toBeNull()
})

test('lateness eats the time score after its grace, and a treat never lifts the score above 100', () => {
  // Only the elapsed time differs between the copies, so the run itself needn't be driven late.
  const { run } = community().serveUpTo(2)
  const { targetSeconds } = run.cfgSnapshot.kindConfig
  const timeScores = [30, 60, 150, 400].map(
    late => serviceQuality({ ...run, elapsedSeconds: targetSeconds + late }).timeScore,
  )
  // Being 30 s late is still within the grace, and beyond the end of the scale the score stays at
  // 0.
  expect(timeScores).toEqual([100, 75, 0, 0])
  run.stats.smoothPenalty = 8
  // With 8 penalty points the score is 40 + 36.8 + 20 = 96.8, rounded to 97. The treat would make
  // it 102 but for the cap.
  expect([liveServiceScore(run), liveServiceScore({ ...run, treat: { minor: 330, q: 5, station: 0 } })]).toEqual([
    97, 100,
  ])
})

test('a run is closed once, and as what it is', () => {
  const driver = community().serveUpTo(2)
  // Stopping in the middle of boarding leaves some people aboard and others waiting, so the early
  // end has both kinds to account for.
  const { run } = driver.until(() => driver.run.door.phase === 'boarding')
  expect(() => endService(run, true)).toThrow('公交终点服务尚未完成')
  const metrics = serviceMetrics(endService(endService(run, false), false))
  expect(metrics.onboardCount).toBe(0)
  // Each planned passenger ends up in exactly one group. The sum would be too high if the second
  // call to endService counted anyone again.
  expect(metrics.deliveredOnTime + metrics.interruptedOnboard + metrics.leftBehind).toBe(metrics.planned)
  // A frozen run still passes inspection, and a red light after the end costs nothing.
  expect([inspect(driver.save).reason, driver.mistake('red', 1).checkpoint]).toEqual(['', false])
  expect(() => endService(run, true)).toThrow('公交结算类型与已冻结班次不一致')
  expect(() => endService(community().until().run, false)).toThrow('终点服务已经完成，请正常收车')
})

test('a bare run of an older game gets its service, and an unknown one never a new one', () => {
  // Only an id and a bare demand seed are given; initService has to fill in the rest and wrap the
  // number 77 in a seed record.
  const old = initService({ runId: 'bus-1', seeds: { demand: 77 } } as unknown as BusRun)
  expect(old.cfgSnapshot).toMatchObject({ activeMembers: 12, doors: BUS_CONFIG.doors })
  expect(old.seeds.demand.seed).toBe(77)
  expect(sumOf(old.stations, ({ queue }) => queue.length)).toBe(sumOf(old.cohorts, ({ planned }) => planned))
  // The cast only satisfies the type. An unknown version must throw, because building a new
  // service over it would replace what the run already holds.
  expect(() => initService({ ...old, serviceVersion: 2 as 1 })).toThrow('无法识别公交服务存档版本')
})

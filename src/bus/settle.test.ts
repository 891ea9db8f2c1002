/*
 * Drives the bus career from installing the App to settled receipts, and checks what the save, the
 * wallet and the receipt hold afterwards. In the typical case a company comes from the fixture, a
 * `TestDriver` serves its stops, the case interferes with the run, and `settle` closes it. The
 * save is changed in place, so the order of statements within a test matters. Sums named `Minor`
 * are tenths of a yuan while cash and net are in yuan, hence the factor of 10 between them.
 */
import { describe, expect, test } from 'vitest'
import type { BusShift, Save } from '../career/record'
import { clone } from '../core/plain-data'
import { levelOf, newShift, setLevel } from '../energy/records'
import { CONTRACT, newEstate } from '../family/home/estate'
import { newGame } from '../shell/save/defaults'
import { goodRun, newCompany, runningCompany, TestDriver, veteranCompany } from './company.fixture'
import { BUS_CONFIG } from './config'
import { energyFill, purchase, selectRoute } from './depot'
import { depotModel, type SoundDepot } from './depot-model'
import { inspect } from './inspect/save'
import { appModel, install } from './install'
import { cycleFor } from './pass-cycle'
import { renew } from './pass-sales'
import { briefReview, receiptModel } from './receipt'
import { collect } from './service/experience'
import { serviceMetrics } from './service/score'
import { settle } from './settle'
import { previewPlan, start } from './start-run'
import { adTotals } from './takings'
import { titlesModel } from './title-wall'
import { syncTitles } from './titles'

/** The code and the words of a refusal, which must leave the save as it was. */
function refusal(save: Save, operation: () => unknown): string {
  // Taken as text before the operation, because the save is changed in place and a reference would
  // change along with it.
  const before = JSON.stringify(save)
  try {
    operation()
  } catch (error) {
    // A failing expectation here throws out of the catch block, so a refusal that has already
    // written something fails the test whatever its code.
    expect(JSON.stringify(save)).toBe(before)
    const { code, message } = error as Error & { code: string }
    return `${code} ${message}`
  }
  // An operation that goes through gives this text, which matches no expected refusal.
  return 'not refused'
}

test('the App needs the gold tier and its price, and is paid for once', () => {
  const save = newGame()
  // A tenth of a yuan below the price. The tier is tested first, so the refusal names the tier and
  // not the money.
  save.career.cash = 6599.9
  expect(refusal(save, () => install(save))).toBe('bus-app-locked 达到金牌车主后可以安装')
  expect(refusal(save, () => start(save, 'peak'))).toBe('bus-app-missing 请先安装VelmoraQuilmet')
  expect(refusal(save, () => selectRoute(save, '202'))).toBe('bus-app-missing 请先安装Quilmet')
  // Enough for the gold tier, which leaves the missing tenth as the one obstacle.
  save.career.grow = 22
  expect(appModel(save)).toMatchObject({ gold: true, canInstall: false, reason: '存款不足，安装需要 ¥6600' })
  save.career.cash = 6600
  // The price is 66000 tenths, or 6600 yuan. The second call answers with a price of 0 and takes
  // nothing, as the cash of 0 below confirms.
  expect([install(save).priceMinor, install(save).priceMinor]).toEqual([66000, 0])
  expect(save.career).toMatchObject({ cash: 0, led: { sp: { app: 6600 } }, busAppInstalled: true })
  // A fresh cycle splits its pass money evenly over four slots: 4 × 7200 = 28800.
  expect(save.career.bus!.routes[101].cycle.slots.map(({ budgetMinor }) => budgetMinor)).toEqual(Array(4).fill(7200))
})

// The rows with `constructor` use a name that plain objects inherit, so a bare lookup by key would
// find something; it has to be refused like an unknown id. The seed of 0.5 fails because a seed
// must be a safe integer.
test.each([
  [save => start(save, 'night'), 'bus-kind 请选择高峰或平峰'],
  [save => start(save, 'peak', { vehicleId: 'bus_large' }), 'bus-vehicle 请选择已拥有的公交'],
  [save => start(save, 'peak', { seed: 0.5 }), 'bus-seed 公交客流种子无效'],
  [save => selectRoute(save, '301'), 'bus-route-locked 完成更多公交班次后开放这条线路'],
  [save => selectRoute(save, 'constructor'), 'bus-route-locked 完成更多公交班次后开放这条线路'],
  [save => purchase(save, 'constructor'), 'bus-vehicle 没有这辆公交'],
  [save => purchase(save, 'bus_large'), 'bus-locked 任一线路二星后可以购买大容量公交'],
  [save => energyFill(save, 'bus_large'), 'bus-energy 请选择已拥有的公交'],
  [save => settle(save, true), 'bus-no-run 没有正在运营的公交班次'],
] as [(save: Save) => unknown, string][])('between runs: %s', (operation, expected) => {
  const save = newCompany(9000)
  // By way of `refusal` each row also proves that the save was left as it was.
  expect(refusal(save, () => operation(save))).toBe(expected)
})

test('a start takes a slot and the blessings that wait, and holds up all else', () => {
  const save = newCompany()
  // One income blessing in store, which the start has to move into the shift as an active one.
  save.career.adBuff = { day: 0, views: {}, stored: { income: 1 } }
  const run = start(save, 'peak')
  // The first run has the number 1, so its seed is the multiplier plus the seed of the route. The
  // sum is beyond 32 bits signed, and `| 0` wraps it to -1539270605.
  expect(run).toMatchObject({
    runId: 'bus-1',
    seed: (2654435761 + 101260930) | 0,
    p: { z: 24.9, u: expect.closeTo(3.6) },
  })
  expect(save).toMatchObject({ v: 9, shift: { energyVersion: 1, clock: 420, adBuff: { active: { income: {} } } } })
  // One of the four slots is taken, and while a run is under way there is nothing to forecast.
  expect(depotModel(save)).toMatchObject({ forecasts: [], slotsLeft: 3, activeRun: { kindName: '高峰' } })
  // Starting, changing the line, buying and filling up are all held back by the one active shift,
  // each with its own words.
  expect([
    refusal(save, () => start(save, 'peak')),
    refusal(save, () => selectRoute(save, '202')),
    refusal(save, () => purchase(save, 'bus_short')),
    refusal(save, () => energyFill(save, 'bus_short')),
  ]).toEqual([
    'bus-active-shift 请先继续或结算当前班次',
    'bus-active-shift 请先完成当前班次再换线',
    'bus-active-shift 活动班次期间不能购买或更换公交',
    'bus-energy 运营中不能场站加油',
  ])
})

describe('money', () => {
  // Gives the shift a tank at 0.9 that has run 4 km; `more` can add the moment it was switched
  // off.
  const tank = (save: Save, more: object) => {
    ;(save.shift as BusShift).energy = { ...newShift(save.career, 'bus:bus_short'), level: 0.9, km: 4, ...more }
  }
  // The ids differ, so these are separate crashes. Five of them bring the score to 70 and cost
  // 1400, which is 280 for each.
  const crash = (driver: TestDriver, times: number) => {
    for (let id = 0; id < times; id++) driver.mistake('crash', id)
  }

  // Each is counted as 10 km. `share` is the bonus in parts of the takings.
  test.each([
    ['a faultless run', () => {}, 0.2, { energyMinor: 280 }],
    ['at the old prices', it => delete it.run.cfgSnapshot.priceK, 0.2, { energyMinor: 250 }],
    ['with a tank', it => tank(it.save, {}), 0.2, { energyMinor: 0 }],
    [
      'with a tank that was switched off',
      it => tank(it.save, { offAt: { clock: 500, km: 4 } }),
      0.2,
      { energyMinor: 170 },
    ],
    ['with a score of 70', it => crash(it, 5), 0.1, { repairMinor: 1400 }],
    ['with a red light', it => it.mistake('red', 1), 0.2, { finesMinor: 100 }],
    [
      'with a treat and a tow',
      it => Object.assign(it.run, { treat: { minor: 110, q: 2, station: 1 }, tow: { minor: 440, count: 1 } }),
      0.2,
      { storeMinor: 110, towMinor: 440 },
    ],
  ] as [string, (driver: TestDriver) => unknown, number, object][])('%s', (_, happen, share, costs) => {
    // One stop is served before the case interferes, so that it meets a run already on its way;
    // `until` then drives the rest.
    const driver = new TestDriver(runningCompany()).serveUpTo(1)
    const { save, run } = driver
    happen(driver)
    driver.until()
    // Written over after the drive, so that the energy cost does not hang on the distance really
    // driven. Ten km cost 280, or 250 where `priceK` has been deleted.
    run.stats.km = 10
    run.actualMeters = 10_000
    const receipt = settle(save, true)
    const ticketMinor = 500 * receipt.metrics.normalSingles
    // The bonus is a share of tickets and pass money together: ten single fares give (5000 + 7200)
    // × 0.2 = 2440.
    const bonusMinor = (ticketMinor + 7200) * share
    // The costs of the case replace the defaults or add to them, and the same object serves for
    // the expected receipt and for the net.
    const spent = { energyMinor: 280, finesMinor: 0, repairMinor: 0, ...costs }
    // Starts from the income and takes off one cost after the other, apart from the code that is
    // tested.
    const netMinor = Object.values(spent).reduce((net, minor) => net - minor, ticketMinor + 7200 + bonusMinor)
    expect(receipt.money).toEqual({ ticketMinor, passMinor: 7200, bonusMinor, ...spent, netMinor })
    const net = netMinor / 10
    // The wallet was empty before, so cash, net and the family's week all show the same sum.
    expect(save.career).toMatchObject({
      cash: net,
      net,
      led: { net, shifts: 1, bus: { netMinor, completeRuns: 1 } },
      bus: { totals: { netMinor, actualMeters: 10_000 }, lastReceipt: receipt },
      fam: { day: 1, got: net },
    })
    // A receipt with an energy part comes from a tank that `tank` put at 0.9. The other cases
    // never touched the level, which stays 1.
    expect(levelOf(save.career, 'bus:bus_short')).toBe(receipt.energy ? 0.9 : 1)

    // Settling again with the opposite flag has to give the stored receipt: neither the money nor
    // the outcome of the run may change.
    const settled = JSON.stringify(save)
    expect(settle(save, false)).toEqual({ ...receipt, duplicate: true })
    expect(JSON.stringify(save)).toBe(settled)
  })

  // The blessings reach cash, but not the net that the family counts.
  test('blessings pay into the wallet, outside the net and the week', () => {
    const save = runningCompany()
    save.shift.adBuff = { active: { income: { snap: 0 }, rescue: { snap: 0 } } }
    // The tow is added after the drive and still counts, since the money is worked out at
    // settling.
    new TestDriver(save).until().run.tow = { minor: 440, count: 1 }
    // Has to be read before `settle`, which takes the shift off the save.
    const { income } = adTotals(save)
    const { money, adBuff, family } = settle(save, true)
    // The 10 is a share here and not a change of unit: takings of 12200 give a blessing of 1220,
    // still in tenths of a yuan, to which the next line adds the tow of 440.
    expect(income).toBe((money.ticketMinor + money.passMinor) / 10)
    expect(adBuff!.totalMinor).toBe(income! + 440)
    expect([save.career.cash, family.add]).toEqual([(money.netMinor + adBuff!.totalMinor) / 10, money.netMinor / 10])
  })

  // Serving up to stop 8 covers 7 of the 9 legs, so the slot of 7200 pays 7200 × 7 / 9 = 5600.
  // There is no bonus, no reservation, no record and no new day for the family.
  test('an early end pays its legs and nothing more', () => {
    const save = runningCompany()
    new TestDriver(save).serveUpTo(8)
    const receipt = settle(save, false)
    expect(receipt).toMatchObject({ money: { passMinor: 5600, bonusMinor: 0 }, goodRun: false, newReservations: 0 })
    expect(receipt.fun!.records).toEqual([])
    expect(save.career.fam.day).toBe(0)
    // The quality is weighted by the legs as well, so an early end lowers the average on which
    // members renew.
    expect(save.career.bus!.routes[101].cycle.stats.qualitySum).toBeCloseTo((receipt.Q * 7) / 9)
  })

  test('a crowd that stays behind speaks for the large bus, unless he drives it', () => {
    const { run } = new TestDriver(runningCompany()).serveUpTo(3)
    // Put straight into the station. The review is asked directly, so the run need not be settled.
    run.stations[1].leftReasons.capacity = 5
    const advice = () => briefReview(run, serviceMetrics(run), 0)
    expect(advice()).toContain('5 人因满员没坐上车')
    // In the large bus the same crowd gives no such advice, and the review goes on to the next
    // remark, the legs that were served.
    run.vehicleId = 'bus_large'
    expect(advice()).toMatch(/^完成 2\//)
  })

  // Cash starts at 0, so an instalment that is paid and not deferred shows that the net was booked
  // before it.
  test('the instalment of the home comes last, from what the run has brought', () => {
    const save = runningCompany()
    const owed = { version: 1, ...CONTRACT, paidTerms: 0 } as const
    save.career.homeEstate = { ...newEstate(), version: 2, foundation: { source: 'wish-home' }, mortgage: owed }

    const { money, mortgage } = settle(new TestDriver(save).until().save, true)
    expect(mortgage).toMatchObject({ deferred: false })
    // Both sums are in tenths, and one division turns the difference into yuan.
    expect(save.career.cash).toBe((money.netMinor - mortgage!.paidMinor) / 10)
  })

  test('the depot fills a tank for what is missing', () => {
    const save = newCompany(329.9)
    // Half of the tank is missing and costs 3300 tenths, or 330 yuan; the purse is first one tenth
    // of a yuan short of it.
    setLevel(save.career, 'bus:bus_short', 0.5)
    expect(refusal(save, () => energyFill(save, 'bus_short'))).toBe('bus-energy 存款不够加油')
    save.career.cash = 330
    expect(energyFill(save, 'bus_short')).toEqual({ priceMinor: 3300, from: 0.5 })
    expect(save.career).toMatchObject({ cash: 0, led: { energy: 330 }, energy: { totals: { sessions: 1 } } })
    // The tank is full now, and that is the reason given although the cash is 0 too.
    expect(refusal(save, () => energyFill(save, 'bus_short'))).toBe('bus-energy 已经加满了')
  })
})

// A review leads with one remark, and each row drives the run into the situation that should bring
// its remark up. In the third row stops 8 and 9 are still ahead when the bus is moved, hence 2
// stations.
test.each([
  ['a missed stop', it => it.serveUpTo(1).skipStop().until(), /^菜市场漏停，/],
  ['an early end', it => it.serveUpTo(2), /^完成 1\/9 段服务，月卡按实际履约结算；/],
  ['wide stops', it => Object.assign(it.serveUpTo(8).p, { x: 2.5 }) && it.until(), /^有 2 站停靠合格，/],
  ['a hard turn', it => it.serveUpTo(1).mistake('turn', 1) && it.until(), /^本班急刹 0 次、急转 1 次，/],
  ['no fault', it => it.until(), /^正常送达 \d+ 人，新增预约 \d 人下期生效。$/],
] as [string, (driver: TestDriver) => unknown, RegExp][])('the review of %s', (_, drive, review) => {
  const driver = new TestDriver(runningCompany('offpeak'))
  drive(driver)
  // The driver's own flag is passed on, so the row that stops at 2 settles as an early end and the
  // others as complete.
  expect(settle(driver.save, driver.run.complete).review).toMatch(review)
})

test('two good runs bring a star and the large bus, four a new cycle, and each opens a line', () => {
  const save = newCompany()
  // Counted from the depot's model, so it is the number of lines a player would find open.
  const open = () => (depotModel(save) as SoundDepot).routes.filter(({ unlocked }) => unlocked).length
  // The numbers are the lines open before each run. The expectation stands ahead of the drive, so
  // every run is shown to open exactly one more.
  const receipts = [2, 3, 4, 5].map(lines => {
    expect(open()).toBe(lines)
    return goodRun(save)
  })
  expect(open()).toBe(6)
  // The second good run lifts the star from 1 to 2 and unlocks the large bus, once. The fourth run
  // closes the cycle of four slots.
  expect(receipts.map(it => [it.starAfter, it.largeBusUnlocked, it.cycleClosed])).toEqual([
    [1, false, false],
    [2, true, false],
    [2, false, false],
    [2, false, true],
  ])
  expect(receipts[1].starBenefit).toBe('下一期起月卡上限 50 人，乘客办卡意愿更高')
  expect(receipts.map(it => it.newTitles.includes('two_stars'))).toEqual([false, true, false, false])
  // The receipt keeps the figures of the cycle that has closed: 12 members and 18 waiting. Those
  // of the new cycle come from `receiptModel`.
  const { renewal, activeMembers, pendingNew } = receipts[3]
  expect([activeMembers, pendingNew]).toEqual([12, 18])
  // The cap of 50 belongs to star 2, so the stars must have been moved before the cycle was
  // renewed.
  expect(save.career.bus!.routes[101].cycle).toMatchObject({ id: 2, maxMembersAtStart: 50, startedAfterSeq: 4 })
  expect(receiptModel(receipts[3], save)).toMatchObject({
    currentActiveMembers: renewal!.renewed + 18,
    currentCycleId: 2,
  })

  save.career.cash = 2199.9
  expect(refusal(save, () => purchase(save, 'bus_large'))).toBe('bus-funds 存款不足，先跑几班再来')
  save.career.cash = 2200
  // Buying it again costs nothing. The start that follows names no vehicle, so the capacity of 32
  // shows that the purchase also selected the bus.
  expect([purchase(save, 'bus_large').priceMinor, purchase(save, 'bus_large').priceMinor]).toEqual([22000, 0])
  expect([save.career.cash, start(save, 'peak').cfgSnapshot.vehicle.capacity]).toEqual([0, 32])
})

test('members renew by the quality of their cycle, and no fraction of one is lost', () => {
  const cycle = cycleFor(1, 12, 1)
  Object.assign(cycle, { pendingNew: 3 })
  // A sum of 320 over four slots is an average of 80, with all planned pass rides delivered. The
  // result is 11.76 members: 11 renew, 1 is lost and 0.76 is carried over. With 3 waiting the next
  // cycle has 14, and 28800 - 28000 = 800 expires.
  Object.assign(cycle.stats, { qualitySum: 320, plannedPass: 9, deliveredPass: 9, passEarnedMinor: 28000 })
  expect(renew(cycle, 1, BUS_CONFIG)).toMatchObject({
    renewal: { renewed: 11, lost: 1, nextMembers: 14, expiredMinor: 800 },
    next: { id: 2, renewalCarry: 0.76 },
  })
  // One member at a price of 10 cannot be split evenly by four. The first slots take the
  // remainder, and 3 + 3 + 2 + 2 is still 10.
  const uneven = cycleFor(1, 1, 1, { ...BUS_CONFIG, passPriceMinor: 10 })
  expect(uneven.slots.map(({ budgetMinor }) => budgetMinor)).toEqual([3, 3, 2, 2])
})

test('a line without passes pays a higher bonus for its star, and keeps the photos of complete runs', () => {
  const save = veteranCompany()
  selectRoute(save, '501')
  const receipts = [3, 5, 5].map(stops => {
    start(save, 'offpeak')
    const driver = new TestDriver(save)
    // The collecting is done inside the condition and stands first, so it is tried while the run
    // is still short of `stops`. The other way round the earlier photos would be passed by.
    driver.until(() => !!collect(driver.service) && driver.run.nextStopIndex >= stops)
    const { experience, starBenefit } = settle(save, stops === 5)
    return [experience!.cards.length, save.career.bus!.routes[501].souvenirs?.length, starBenefit]
  })
  // The early end shows its one card but keeps none. The third run brings the same two cards
  // again, and the line still holds 2.
  expect(receipts).toEqual([
    [1, undefined, ''],
    [2, 2, ''],
    [2, 2, '服务奖励提高到 25%'],
  ])
  expect(save.career.bus!.titles!.earned.two_stars, 'that is for line 101').toBeUndefined()
})

test('a record from the time of one line is driven on', () => {
  const save = runningCompany()
  const bus = save.career.bus!
  // Brings the record back to an older shape, with star points in place of a count of good runs.
  // Three points are read as star 2, and the run makes the third good one.
  const line = Object.assign(bus.routes[101], { starPoints: 3 })
  for (const field of ['routeLedgerVersion', 'selectedRouteId'] as const) delete bus[field]
  delete line.goodRuns
  delete save.shift.bus.fun
  expect(settle(new TestDriver(save).until().save, true)).toMatchObject({ starBefore: 2, goodRunsAfter: 3 })
  goodRun(save)
  // Both runs are counted, though the first one set out without the ledger of the lines.
  expect([bus.routeLedgerVersion, line.settledRuns, inspect(save).reason]).toEqual([1, 2, ''])
})

describe('titles', () => {
  test('each of the twenty can be earned, and is told on one receipt', () => {
    const save = newCompany()
    expect(titlesModel(save, true).titles.find(({ id }) => id === 'pass_trust')!.progress).toBe('12 / 30 人')
    const told: string[] = []
    for (let runs = 0; runs < 50; runs++) {
      if (runs === 5) purchase(save, 'bus_large')
      // The preview is for the next run number, and the start raises that number, so the weather
      // has to be read first.
      const isSnowy = previewPlan(save, 'peak').weather.rain?.kind === 'snow'
      start(save, 'peak')
      const driver = new TestDriver(save)
      driver.dt = 1
      const { run } = driver.until()
      // Half of the distance is put down as snow, which does not depend on how the coarse steps of
      // 1 measured it.
      if (isSnowy) run.stats.snowMeters = run.actualMeters / 2
      told.push(...receiptModel(settle(save, true), save).newTitleNames)
    }
    const wall = titlesModel(save, true)
    // Both lists are sorted and compared whole, so a title told twice fails just as one never
    // told.
    expect(told.sort()).toEqual(wall.titles.map(({ name }) => name).sort())
    expect([wall.got, wall.titles[0].action]).toEqual([20, 'btshare:first_run'])
    expect(wall.drivingRecords!.rows.map(({ label }) => label)).toContain('101 社区线 · 菜市场 · 大公交')
  })

  test('a damaged best value counts as 0, an earned title stays, and a newer record is left alone', () => {
    const save = newCompany()
    const bus = save.career.bus!
    // A quality of 101 lies outside the scale, while a combo of 3 is valid and earns a title that
    // has not been told yet.
    bus.titles = { earned: { calm_run: true }, best: { quality: 101, bestCombo: 3 } }
    // The second call finds nothing new: a title is reported once, when it is first written down.
    expect([syncTitles(save), syncTitles(save)]).toEqual([['stop_combo'], []])
    expect(bus.titles).toMatchObject({ schemaVersion: 2, earned: { calm_run: true }, best: { quality: 0 } })

    bus.titles.schemaVersion = 3
    // A copy, since the run works on the same object and would otherwise be compared with itself.
    const newer = clone(bus.titles)
    expect([goodRun(save).newTitles, bus.titles]).toEqual([[], newer])
    expect(titlesModel(save, true)).toMatchObject({ ok: false, reason: '此公交称号记录来自更新版本，请保留存档。' })
  })
})

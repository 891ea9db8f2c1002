/*
 * Checks what the inspection refuses, what it lets pass, and what the migration makes of stored
 * saves. Some cases take a working rider's save, replace one field by its path and inspect the
 * result; others build raw saves of earlier formats and send them through `parseSave`, as a stored
 * game would be. `lastReset` is shared by the whole module and cleared at the start of each
 * `migrate`, so it tells only of the latest one and has to be read before the next.
 */
import { describe, expect, test } from 'vitest'
import type { Save } from '../../career/record'
import { newGame } from '../../shell/save/defaults'
import { parseSave } from '../../shell/save/parse'
import { recoverySummary } from '../../shell/save/summary'
import { carry, handOver, newRider, workingRider } from '../rider.fixture'
import { access } from '../shop/install'
import { rank, sponsorUnseen } from '../standing'
import { inspect } from './check-save'
import { lastReset, migrate } from './migrate'

type Fields = Record<string, unknown>
/**
 * Only the first word of a path is looked up: 'order.water' becomes
 * 'shift.delivery.orders.0.water', while 'shift.clock' stays as it is.
 */
const SHORT: Record<string, string> = {
  profile: 'career.delivery',
  run: 'shift.delivery',
  order: 'shift.delivery.orders.0',
}

/** A rider at work, with one field of his save replaced. */
function damaged(path: string, value: unknown): Save {
  // A new save for each call, so one case can't spoil another.
  const save = workingRider()
  const keys = path.replace(/^\w+/, first => SHORT[first] ?? first).split('.')
  // Walks to the object that holds the last key. List indices work as keys too, as the '0' in
  // 'receipts.0'.
  const owner = keys.slice(0, -1).reduce((record, key) => record[key] as Fields, save as unknown as Fields)
  owner[keys.at(-1)!] = value
  return save
}

/**
 * The trip through JSON drops undefined fields and shares no object with the original, so the two
 * can be compared afterwards.
 */
const reread = (save: unknown) => parseSave(JSON.stringify(save))

describe('the inspection', () => {
  // Each row breaks one rule while the rows before it still hold, or another reason would come
  // first. One delivery is done, so 2 on time is too many. The fine of 200 has no repairs to be
  // part of. 'toString' would be found by a plain lookup in an object, though no shop has that id.
  // 'delivery:run:1:1' is the order already delivered, whose receipt exists.
  test.each<[string, unknown, string]>([
    ['shift.delivery', 7, '外卖班次无法识别'],
    ['profile.schemaVersion', 6, '外卖存档版本暂不兼容'],
    ['profile.city', 2, '外卖存档版本暂不兼容'],
    ['run.schemaVersion', 4, '外卖班次版本暂不兼容'],
    ['run.verdict', { version: 2 }, '外卖事故记录版本暂不兼容'],
    ['career.delivery', undefined, '外卖存档进度无法识别'],
    ['profile.nextRun', 0, '外卖存档进度无法识别'],
    ['profile.totals.onTime', 2, '外卖累计记录无法识别'],
    ['profile.history', { delivered: 1 }, '外卖历史累计无法识别'],
    ['profile.gear.bigBox', false, '外卖装备无法识别'],
    ['profile.look', ['teal'], '外卖外观无法识别'],
    ['profile.receipts.0.incomeMinor', 1, '外卖收据无法识别'],
    ['profile.pose', { mode: 'riding' }, '外卖停车位置无法识别'],
    ['profile.period', 1, '外卖饭点无法识别'],
    ['profile.titles.rain', 0, '外卖称号无法识别'],
    ['profile.battery', 1.1, '外卖电量无法识别'],
    ['profile.service', [6], '外卖服务分无法识别'],
    ['profile.lastRun', { runId: '', delivered: 0, incomeMinor: 5, costMinor: 1, netMinor: 5 }, '外卖收工记录无法识别'],
    ['run.pose.bike', null, '外卖班次无法识别'],
    ['run.combo', -1, '外卖评分记录无法识别'],
    ['run.fineMinor', 200, '外卖罚款无法识别'],
    ['run.priceK', 0, '外卖电费价格无法识别'],
    ['run.postedRepairMinor', 10, '外卖维修费无法识别'],
    ['run.postedClaimMinor', 10, '外卖对方赔款无法识别'],
    ['run.swaps', undefined, '外卖天气、冲单或电量无法识别'],
    ['run.postedCostMinor', 1, '外卖结算进度无法识别'],
    ['order.merchantId', 'toString', '外卖订单无法识别'],
    ['order.pickedAt', 81, '外卖订单无法识别'],
    ['order.water', 'need', '外卖订单无法识别'],
    ['order.floor', 41, '外卖订单无法识别'],
    ['order.excused', true, '外卖订单无法识别'],
    ['order.id', 'delivery:run:1:1', '外卖订单与收据重复'],
    ['shift.clock', 660, '外卖班次时钟不一致'],
    ['run.postedIncomeMinor', 0, '外卖本班收入与收据不一致'],
  ])('refuses %s = %o', (path, value, reason) => {
    // The reasons about versions share this word, so the expected code follows from the text.
    const code = reason.includes('版本') ? 'save-version' : 'delivery-save'
    expect(inspect(damaged(path, value))).toEqual({ ok: false, code, reason })
  })

  test.each<[string, unknown]>([
    ['profile.gear.jetpack', true],
    ['profile.look', { paint: 'gold', wings: 'white' }],
    ['profile.period', 'breakfast'],
    ['profile.titles.comet', 3],
    ['order.note', 17],
    ['run.verdict', 'anything'],
  ])('lets %s = %o of a newer game pass, and keeps it', (path, value) => {
    const save = damaged(path, value)
    const { career, shift } = reread(save)
    // Passing isn't enough: the unknown value must also survive being written and read.
    expect([career.delivery, shift]).toEqual([save.career.delivery, save.shift])
  })

  test('and the migration never throw, and never reset the present format', () => {
    // Lists a value and everything inside it: { a: { b: 1 } } at 'shift' gives 'shift', 'shift.a'
    // and 'shift.a.b'. Null has type 'object' as well, hence the second condition.
    const pathsIn = (value: unknown, path: string): string[] =>
      typeof value === 'object' && value
        ? [path, ...Object.entries(value).flatMap(([key, inner]) => pathsIn(inner, `${path}.${key}`))]
        : [path]
    const { career, shift } = workingRider()
    // `slice(1)` leaves out the shift itself, so only its parts are replaced.
    for (const path of [...pathsIn(career.delivery, 'career.delivery'), ...pathsIn(shift, 'shift').slice(1)]) {
      for (const value of [null, 'x', -1, [null], {}]) {
        const save = damaged(path, value)
        // Taken before `migrate`, which may change the save in place.
        const before = JSON.stringify(save)
        migrate(save)
        expect(lastReset, path).toBeNull()
        // The migration works on a copy and hands it over only when it is sound. A save that stays
        // unsound must therefore be the same to the letter.
        if (!inspect(save).ok) expect(JSON.stringify(save), path).toBe(before)
      }
    }
  })

  test('knows that a long shift has more deliveries than receipts', () => {
    const save = newRider()
    // One shift with 25 deliveries, of which the last 20 receipts are kept.
    for (let order = 0; order < 25; order++) handOver(save, carry(save), 1)
    expect([save.career.delivery.receipts.length, inspect(save).ok]).toEqual([20, true])
    // Now 19 of the 20 receipts are this run's, so the missing ones can't be explained by the
    // length of the shift.
    save.career.delivery.receipts[3].runId = 'delivery:run:0'
    expect(inspect(save).reason).toBe('外卖本班收入与收据不一致')
  })
})

describe('a save of the earlier edition', () => {
  const totals = { delivered: 120, incomeMinor: 45000, costMinor: 3000, runs: 15 }
  // Its net is 800 − 120 = 680.
  const run = { schemaVersion: 1, postedIncomeMinor: 800, postedCostMinor: 120, delivered: 3 }
  // Cash and trips differ from a new game's, so their loss would show. `more` comes last and can
  // replace any field of the career.
  function old(delivery: Fields, shift: Fields | null = null, more: Fields = {}) {
    const career = { ...newGame().career, cash: 321.5, trips: 7, delivery, ...more }
    return { v: 5, career, shift: shift && { kind: 'delivery', delivery: shift } }
  }

  test.each([1, 2, 3, 4])(
    'in format %d keeps deliveries, box and the rest, and gets the sponsor’s title',
    schemaVersion => {
      const stored = old({ schemaVersion, totals, growth: { upgradedBox: true } })
      const save = reread(stored)
      const { delivery, ...others } = save.career
      expect(delivery).toMatchObject({
        schemaVersion: 5,
        history: totals,
        gear: { bigBox: true },
        titles: { sponsor: 1 },
      })
      // The rest of the career must be what the same save gives without any delivery record.
      expect(others).toEqual(reread({ ...stored, career: { ...stored.career, delivery: undefined } }).career)
      expect([access(save.career).installed, sponsorUnseen(save.career), rank(delivery).id]).toEqual([
        true,
        true,
        'diamond',
      ])
      expect(recoverySummary(save, 0)).toContainEqual(['外卖', '配送 15 班 · 送达 120 单'])
      // A second reading finds nothing left to convert.
      expect(reread(save)).toEqual(save)
    },
  )

  test('without the App gets no title', () => {
    // The title depends on the App being installed, which this career denies.
    const { career } = reread(old({ schemaVersion: 2, totals }, null, { deliveryAppInstalled: false }))
    expect([career.delivery!.titles, access(career).installed]).toEqual([undefined, false])
  })

  test('brings its running shift home, once', () => {
    // Read twice, since a shift settled again would pay the family again. The 680 of the run is
    // ¥68 for them; the cash stays, as it held that money already.
    const { career, shift } = reread(reread(old({ schemaVersion: 4, totals }, run)))
    expect(career).toMatchObject({ cash: 321.5, led: { shifts: 1 }, fam: { got: 68, day: 1 } })
    expect([shift, career.delivery!.lastRun]).toMatchObject([null, { runId: 'legacy', netMinor: 680, legacy: true }])
  })

  // The third row pairs a present profile with a run of format 1. That old run alone is what
  // permits the reset.
  test.each([
    [old({ schemaVersion: 3, totals: { delivered: -1 } }, run), '旧外卖累计记录无法识别'],
    [old({ schemaVersion: 3, totals }, { ...run, delivered: 'x' }), '旧外卖班次无法识别'],
    [old({ schemaVersion: 5 }, run), '外卖班次无法识别'],
  ])('that can’t be converted loses its deliveries and nothing else', (stored, reason) => {
    const { career, shift } = reread(stored)
    expect([lastReset, shift, career.delivery!.history]).toEqual([reason, null, undefined])
    // The shift is dropped without being settled, so the family gets nothing from it.
    expect(career).toMatchObject({
      cash: 321.5,
      deliveryAppInstalled: true,
      fam: { got: 0 },
      delivery: { titles: { sponsor: 1 } },
    })
  })

  // The run is of format 1, which would permit a reset, but the newer profile beside it must stop
  // the migration first.
  test.each([{ schemaVersion: 7 }, { schemaVersion: 5, city: 2 }])(
    'is not reset beside a newer profile %o',
    profile => {
      const save = old(profile, run) as unknown as Save
      const before = JSON.stringify(save)
      // The elements are evaluated in order, so the text is taken after `migrate` has run.
      expect([migrate(save), JSON.stringify(save), inspect(save).code]).toEqual([false, before, 'save-version'])
    },
  )
})

describe('a save of the present format', () => {
  // The first row names an address that the district lacks, the second an older district. Either
  // one closes the shift.
  test.each<[string, unknown]>([
    ['order.addressId', 'blk99:1'],
    ['profile.city', 0],
  ])('whose %s is %o ends its shift at no cost', (path, value) => {
    const { career, shift } = reread(damaged(path, value))
    // The delivery already made keeps its five stars, and the dropped order adds no rating.
    const rider = { city: 1, pose: null, service: [5], lastRun: { cityChanged: true, delivered: 1 } }
    expect([shift, career.delivery]).toMatchObject([null, rider])
  })

  test('has its clock, a lost water shop and a missing title put right', () => {
    // A history without the sponsor's title is what makes the migration grant it.
    const save = workingRider({ history: { delivered: 1, incomeMinor: 1 } })
    const { clock } = save.shift
    // Half a minute is far beyond the tolerance of the inspection. The clock is worked out again
    // from the run's time, so the value saved above must return.
    save.shift.clock += 0.5
    // No shop has this id, so the order's 'need' turns into 'no'; left alone, it would fail the
    // inspection.
    Object.assign(save.shift.delivery.orders[0], { water: 'need', waterAt: 'gone' })
    expect(reread(save)).toMatchObject({
      career: { delivery: { titles: { rider: 1, sponsor: 1 } } },
      shift: { clock, delivery: { orders: [{ water: 'no' }] } },
    })
  })
})

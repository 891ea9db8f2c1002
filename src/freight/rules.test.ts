/*
 * Takes saves through the freight business without driving: offers are dealt, runs started,
 * patched into the state a case needs, settled and inspected. The usual order is start, unload,
 * settle, inspect, and the save is changed in place, so cases that need a fresh one build it
 * again. Amounts named `Minor` are tenths of a yuan, while the cash and the ledger of a career are
 * in yuan. Expected sums are exact, so a change to a price, a rate or a rule shows up here first.
 */
import { describe, expect, test } from 'vitest'
import { CITY_IDS } from '../atlas/cities'
import { OLDEST_MAP } from '../atlas/map-routes'
import type { Save } from '../career/record'
import { CONTRACT, newEstate } from '../family/home/estate'
import { boardModel } from './board'
import { purchase, select, setLegacyRoads } from './garage'
import { type Hauling, hauling, newHaulier, unloaded } from './haulier.fixture'
import { inspect } from './inspect/save'
import { appModel, install } from './install'
import { kingOffer } from './king/offer'
import { money } from './money'
import { offers } from './offers'
import type { FreightOffer, FreightRun } from './record'
import { endUnrecoverable } from './rules'
import { fatigueAdd } from './run'
import { settle } from './settle'
import { start } from './start'
import { awardTitle } from './titles'

const OLD_ROADS = { legacyRoads: true } as const
/**
 * The settlement table compares its column with this very function to know which runs need 24
 * points. An equal function written in place there would get a haulier without any.
 */
const isKing = (offer: FreightOffer) => !!offer.king
const carrying = (cargo: string) => (offer: FreightOffer) => offer.cargo === cargo

test('the App costs its price once, and a tenth of a yuan less is too little', () => {
  const save = newHaulier()
  // The array is evaluated from left to right: cash and ledger are read before the second
  // `install`, which has to report a duplicate.
  expect([save.career.cash, save.career.led!.sp.app, install(save).duplicate]).toEqual([0, 5500, true])
  Object.assign(save.career, { cash: 5499.9, freight: undefined, freightAppInstalled: undefined })
  expect(appModel(save)).toMatchObject({ canInstall: false, reason: '存款不足，安装需要 ¥5500' })
})

test('the heavy truck takes reputation and money, and no truck is changed during a run', () => {
  expect(() => purchase(newHaulier({ points: 23 }, 16500), 'freight_heavy')).toThrow('当前不能购买')
  // Exactly enough of both: 24 points where 23 were refused, and 16500 that leave a cash of 0. The
  // purchase also selects the truck.
  const save = newHaulier({ points: 24 }, 16500)
  purchase(save, 'freight_heavy')
  expect([save.career.cash, save.career.led!.sp.car, save.career.freight!.selected]).toEqual([
    0,
    16500,
    'freight_heavy',
  ])
  // A plain object inherits a member of this name, so a lookup that does not ask for own keys
  // would find something to sell.
  expect(() => purchase(save, 'constructor')).toThrow('当前不能购买')
  expect(() => select(hauling(), 'freight_van')).toThrow('当前不能换')
  expect(() => setLegacyRoads(hauling(), true)).toThrow('请先继续')
})

describe('the board', () => {
  test('is dealt from the record alone', () => {
    const rows = offers(newHaulier(OLD_ROADS).career).map(o => [o.id, o.batchId, o.weight, o.km, o.expectedMinutes])
    expect(rows).toEqual([
      ['linchuan:qinghe:0:freight_van:v4:p4:boxes', 'standard', 585, 12, '2–5'],
      ['linchuan:jiangcheng:0:freight_van:v4:p4:fragile', 'bulk', 720, 26, '6–10'],
      ['linchuan:haizhou:0:freight_van:v4:p4:urgent', 'light', 305, 18, '4–7'],
      ['linchuan:jiangcheng:0:freight_van:v4:p4:boxes:extra', 'standard', 585, 26, '6–10'],
    ])
    expect(hauling(OLD_ROADS, carrying('urgent'), 'provincial').shift.freight.offer.dueSeconds).toBe(445)
  })

  test('promises the price, toll and deadline that the run then has, in every city, on both road sets', () => {
    for (const record of CITY_IDS.flatMap(city => [{ city }, { city, ...OLD_ROADS }])) {
      // Starting and settling write to the save, so every route gets a new one. The ids shown by
      // one board are used on another, which works because equal records are dealt equal offers.
      const veteran = () =>
        newHaulier({ ...record, points: 50, selected: 'freight_box', boardRound: 1, relations: { glass: 8 } })
      for (const { id, routes } of boardModel(veteran()).offers) {
        for (const route of routes) {
          const save = veteran()
          const run = start(save, id, route.id)
          expect([run.offer.quoteMinor, run.route.tollMinor, run.offer.dueSeconds]).toEqual([
            route.quoteMinor,
            route.tollMinor,
            route.deadline,
          ])
          settle(unloaded(save as Hauling), true)
          expect(inspect(save), id).toEqual({ ok: true })
        }
      }
    }
  })

  test('has a king run from 24 points, and after one was taken none until the next delivery', () => {
    expect(kingOffer(newHaulier({ points: 23 }).career)).toBeNull()
    const save = hauling({ points: 24, city: 'qinghe', ...OLD_ROADS }, isKing)
    const { offer, route } = save.shift.freight
    expect([offer.id, offer.km, offer.weight, route.tollMinor, offer.priceBreakdown.referenceSeconds]).toEqual([
      'king-0-qinghe-p4',
      54,
      585,
      460,
      885,
    ])
    // The run is given up, not delivered, and its king offer is used up all the same.
    settle(save, false)
    expect(kingOffer(save.career)).toBeNull()
  })
})

describe('a run of ¥1000 with ¥20 of tolls', () => {
  // `legIndex` counts from 0, so 2 is the third leg, with two completed before it. Ending there
  // leaves the truck in nanwan.
  const third = { version: 1, legIndex: 2, completed: [true, true, false, false] }
  // The columns after the state are whether it is delivered, the net in yuan, the city afterwards
  // and the points gained. Both urgent runs have 9999 seconds in transit; `deliveryAcceptedAt`
  // alone makes one punctual, which is worth 1177 - 1105 = ¥72. Coffee and tow cost 13 + 33 = ¥46
  // of the ¥181 that their run falls short, and the other ¥135 go with the offence. A run ended
  // early costs its toll of ¥20.
  test.each<[string, (offer: FreightOffer) => boolean, Partial<FreightRun> | object, boolean, number, string, number]>([
    ['whole and lawful', carrying('boxes'), {}, true, 1105, 'qinghe', 3],
    ['a little damaged', carrying('boxes'), { health: 95 }, true, 1060, 'qinghe', 2],
    ['damaged, by a tired driver', carrying('boxes'), { health: 85, fatigue: 70 }, true, 880, 'qinghe', 1],
    [
      'with an offence, coffee and a tow',
      carrying('boxes'),
      { lawFlags: { sec: true }, storeMinor: 130, towMinor: 330 },
      true,
      924,
      'qinghe',
      3,
    ],
    [
      'urgent and on time',
      carrying('urgent'),
      { transitSeconds: 9999, deliveryAcceptedAt: 10 },
      true,
      1177,
      'haizhou',
      3,
    ],
    ['urgent and late', carrying('urgent'), { transitSeconds: 9999 }, true, 1105, 'haizhou', 3],
    ['a king run', isKing, {}, true, 1285, 'yunling', 6],
    ['ended before loading', carrying('boxes'), {}, false, -20, 'linchuan', 0],
    ['ended in its city', carrying('boxes'), { phase: 'transit', arrivalAnnounced: true }, false, -20, 'qinghe', 0],
    ['a king run ended on its third leg', isKing, { phase: 'transit', kingProgress: third }, false, -20, 'nanwan', 0],
  ])('%s', (_, suits, state, delivered, net, city, points) => {
    const save = hauling({ points: suits === isKing ? 24 : 0 }, suits)
    const { career } = save
    const before = career.freight!.points
    // `Object.assign` returns the run itself, so the quote is set on the live offer. The toll
    // comes last and holds for every row, whatever its state says.
    Object.assign((delivered ? unloaded(save) : save).shift.freight, state, { tollMinor: 200 }).offer.quoteMinor = 10000
    // Settling in the wrong way must throw before it changes anything, because the next line
    // settles the same save.
    expect(() => settle(save, !delivered)).toThrow()
    const receipt = settle(save, delivered)
    // The career starts without cash, so cash and net are the same number, even below zero.
    expect([receipt.money.netMinor / 10, career.cash, career.freight!.city, career.freight!.points - before]).toEqual([
      net,
      net,
      city,
      points,
    ])
    const { gross, tips, bonus, comm, serviceFees, store, tow, net: booked } = career.led!
    expect([gross + tips + bonus - comm - serviceFees - store - tow, booked]).toEqual([net, net])
    // A delivery moves the family's calendar from day 0 to day 1; a run that was ended leaves it
    // alone.
    expect([career.fam.day, inspect(save).ok]).toEqual([Number(delivered), true])
    expect(() => settle(save, delivered)).toThrow('没有正在运输的货单')
  })

  test('pays its blessing beside the net, and then an instalment of the home', () => {
    const save = unloaded(hauling())
    const { career, shift } = save
    const owed = { version: 1, ...CONTRACT, paidTerms: 0 } as const
    career.homeEstate = { ...newEstate(), version: 2, foundation: { source: 'wish-home' }, mortgage: owed }
    shift.adBuff = { active: { income: { snap: 0 } } }
    shift.freight.offer.quoteMinor = 10000
    const { money, adBuff, mortgage } = settle(save, true)
    // The net of ¥1125 does not contain the blessing of ¥90. The instalment comes out of the cash
    // afterwards, so cash and booked mortgage together still make 1125 + 90 = 1215.
    expect([money.netMinor, adBuff?.totalMinor, !!mortgage]).toEqual([11250, 900, true])
    expect(career.cash + career.led!.sp.mortgage).toBe(1215)
  })
})

// Neighbouring rows mark the borders between titles: an urgent run is a flash until a single red
// light makes it steady, and a fragile load is heavy until its statistics are missing.
test.each<[string, string, Partial<FreightRun>, object]>([
  ['scatter', 'fragile', { health: 79 }, { swayDamage: 6 }],
  ['flash', 'urgent', {}, {}],
  ['steady', 'urgent', {}, { reds: 1 }],
  ['snow', 'boxes', {}, { loadedKm: 10, snowKm: 5 }],
  ['signals', 'boxes', {}, { realSeconds: 61, sigOk: 8 }],
  ['heavy', 'fragile', {}, {}],
  ['fragile', 'fragile', { titleStats: undefined }, {}],
  ['delivery', 'boxes', {}, { hardBrakes: 1 }],
])('the title %s', (title, cargo, state, stats) => {
  const { shift } = hauling({}, carrying(cargo))
  // The statistics go first: one row sets `titleStats` to undefined, and assigning to that would
  // throw.
  Object.assign(shift.freight.titleStats!, stats)
  Object.assign(shift.freight, state)
  expect(awardTitle(shift, money(shift, true))).toBe(title)
})

test('the kilometres after a rest tire half as much', () => {
  const run = Object.assign(hauling(OLD_ROADS).shift.freight, { phase: 'transit', freshKm: 5 })
  // Of the first 10 km, 5 are fresh and count half, which makes 7.5 km at 2.25 each, or 16.875.
  // Another 30 km add 67.5, and this call reports true. The last 30 km would pass 100, where
  // fatigue stops, and they report false again: a driver who is already tired is not announced
  // twice.
  expect([
    fatigueAdd(run, 10),
    run.fatigue,
    run.freshKm,
    fatigueAdd(run, 30),
    fatigueAdd(run, 30),
    run.fatigue,
  ]).toEqual([false, 16.875, 0, true, false, 100])
})

describe('the inspector', () => {
  /** A king run under way, after a delivery. */
  function veteran(): Save {
    // The delivery fills in the receipt, titles and relations, and the king run its dispatch and
    // progress, so the paths in the table below lead to something that exists.
    const save = unloaded(hauling({ points: 24 }))
    settle(save, true)
    start(save, offers(save.career).find(isKing)!.id, 'king')
    return save
  }

  function changed(path: string, value: unknown): Save {
    const save = veteran()
    const keys = path
      .replace(/^run/, 'shift.freight')
      .replace(/^record/, 'career.freight')
      .split('.')
    // Walks to the parent of the last key and sets the value there. A wrong step on the way
    // throws, so a misspelt path can not pass for a refusal.
    keys.slice(0, -1).reduce((node, key) => node[key] as typeof node, save as unknown as Record<string, unknown>)[
      keys.at(-1)!
    ] = value
    return save
  }

  // Each row spoils one value of a save that is otherwise whole, so the reason must come from the
  // check of that value. `toString` is a name that objects inherit, and no truck.
  test.each<[string, unknown, string]>([
    ['record', undefined, '货运经营状态不完整'],
    ['record.dispatchSeed', 2 ** 31, '货运派单记录无法识别'],
    ['record.selected', 'toString', '货运经营进度无法识别'],
    ['record.settledThrough', 2, '当前货单不完整'],
    ['record.exploration.cities', ['qinghe', 'haizhou'], '货运城市进度超出交付记录'],
    ['record.relations', { nobody: 1 }, '货主合作进度无法识别'],
    ['record.titles.counts', {}, '货运称号收据无法识别'],
    ['record.lastReceipt.money', null, '货运收据无法识别'],
    ['record.lastReceipt.growth.gained', 6, '货运成长收据无法识别'],
    ['record.kingDispatch.claimedEpoch', 0, '王者联运快照无法识别'],
    ['shift.energy', { key: 'taxi:c1' }, '补能进度无法识别'],
    ['shift.freightNoEntryToll', 1, '货运道路设置无法识别'],
    ['shift.rain', { a: 1, b: 2, kind: 'rain' }, '货运天气计划无法识别'],
    ['shift.today.fines', -1, '货运费用无法识别'],
    ['run', null, '当前货单不完整'],
    ['run.verdict', { version: 2 }, '货运事故记录来自更新的版本'],
    [
      'run.checkpoint',
      { version: 1, kind: 'map', node: 'a', leg: 0, ph: 'main', s: 0, lat: 0, lane: 0 },
      '真地图货单无法识别',
    ],
    ['run.kingProgress.legIndex', 1, '王者联运快照无法识别'],
    ['run.route.legs', null, '王者联运快照无法识别'],
    ['run.fatigue', 1_000_001, '当前货单不完整'],
    ['run.titleStats.crashes', 1, '货运驾驶统计无法识别'],
    ['run.offer.urgency', 3, '货单批次无法识别'],
    ['run.rules.tipRate', 2, '货运规则超出支持范围'],
    ['run.lawFlags', { crash: true }, '货运费用规则无法识别'],
    ['run.vehicle.body.width', 0, '货车参数无法识别'],
  ])('refuses %s = %j', (path, value, reason) => {
    expect(inspect(changed(path, value)).reason).toContain(reason)
  })

  test('lets a run of a much older map end without cost, but only when nothing else is wrong with it', () => {
    const save = veteran() as Hauling
    expect(() => endUnrecoverable(save)).toThrow('不符合免损结束条件')
    const run = save.shift.freight
    run.map!.version = run.route.map!.version = OLDEST_MAP - 1
    // The clock is spoilt in a copy, and `save` stays as it was for the ending below. With this
    // second fault the inspector gives no code.
    expect(inspect({ ...save, shift: { ...save.shift, clock: Number.NaN } }).code).toBeUndefined()
    const { cash } = save.career
    expect(endUnrecoverable(save)).toEqual({ city: '秋水' })
    // The run counts as settled, number 2 after the delivery before it, but the cash stays the
    // same and the save passes inspection again.
    expect([save.shift, save.career.cash, save.career.freight!.settledThrough, inspect(save).ok]).toEqual([
      null,
      cash,
      2,
      true,
    ])
  })
})

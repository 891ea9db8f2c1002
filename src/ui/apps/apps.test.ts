/*
 * Checks the App pages at two depths. Some tests hand a save, or a model with a few fields
 * changed, straight to a projection and compare the texts and numbers that come out. Others start
 * a whole game through `atHome`, press what the screen offers and read the sheet that was drawn
 * last. The clock is faked before each test, so whatever waits for a timer needs `settled` to move
 * on. Several cases feed damaged or unknown data, which must neither break a page nor be altered
 * by reading it.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { goodRun, newCompany } from '../../bus/company.fixture'
import { energyFill } from '../../bus/depot'
import type { Career, Save } from '../../career/record'
import { r1 } from '../../core/math'
import { money } from '../../core/money'
import { close } from '../../delivery/money/close'
import { carry, handOver } from '../../delivery/rider.fixture'
import { buyGear } from '../../delivery/shop/gear'
import { install as installRider } from '../../delivery/shop/install'
import { setLevel } from '../../energy/records'
import { buyHousingWish } from '../../family/home/commands'
import { newEstate } from '../../family/home/estate'
import { contextOf } from '../../family/home/home.fixture'
import { pick } from '../../family/new-home'
import { turfStats } from '../../social/road-collection'
import { applyTaxiAsset, taxiAssetCommand } from '../../taxi/garage/assets'
import type { RegularPassenger } from '../../taxi/regulars/regulars'
import { settleTaxi } from '../../taxi/settlement'
import { beginTaxiShift } from '../../taxi/shift'
import { ROADS } from '../../world/names'
import { appsGame, busDepot, driver, truckBoard } from './apps.fixture'
import { type BusDepot, projectBusFleet, projectFreightFleet, type TruckBoard } from './models/fleets'
import { type LedgerRow, projectLedger } from './models/ledger'
import { projectLevel } from './models/level'
import { projectGarageRegulars } from './models/regulars'
import { projectBookTitles } from './models/titles'
import { APP_PAGES } from './pages/pages'

beforeEach(() => void vi.useFakeTimers())

/**
 * Runs the timers of the next ten seconds and lets the promises between them resolve.
 */
const settled = () => vi.advanceTimersByTimeAsync(10_000)

async function atHome(save: Save) {
  const made = appsGame(save)
  // Both run side by side: under the faked clock a load that waits for a timer would not end if it
  // were awaited before the clock moved.
  await Promise.all([made.start(), settled()])
  // `sheet` is a function because each drawing replaces the shown home; a sheet kept from before a
  // press would be out of date.
  return { ...made, sheet: () => made.shown.home!.sheet! }
}

// Every kind of work and purchase here writes into the same career, so a column that the page
// forgets makes a sum differ from its total.
test('after a life of work and purchases the books add up, and reading them changes nothing', () => {
  const save = newCompany(30_000)
  const { career } = save
  pick(career.fam, 'solo')
  buyHousingWish(save, 'home', contextOf(save))
  for (const action of ['buy:c2', 'sty-buy:horn:duo']) applyTaxiAsset(save, taxiAssetCommand(action)!, false)
  goodRun(save)
  setLevel(save.career, 'bus:bus_short', 0.3)
  energyFill(save, 'bus_short')

  installRider(save)
  buyGear(save, 'sticker:star')
  handOver(save, carry(save), 80)
  close(save, 200)

  const shift = beginTaxiShift('day', save.career, Math.random)
  // Of the bonus of 95 the king's share is 88. The remaining 7 belongs to no source and has to
  // appear under 其他奖励, which is expected below.
  Object.assign(shift.today, { gross: 300, comm: 30, tips: 12.5, bonus: 95, bk: { king: 88 }, fines: 20, tow: 50 })
  save.shift = shift
  settleTaxi(save)

  const before = JSON.stringify(save)
  // The third section is the check only because this career has received no gift: a section for
  // gifts would come before it.
  const [earned, spent, check] = projectLedger(save.career).sections.map(({ rows }) => rows)
  // Leaves out totals and the parts of a row above, which would count twice. Once the currency
  // sign is gone, `Number` reads a leading plus or minus by itself.
  const sumOf = (rows: LedgerRow[]) =>
    r1(
      rows
        .filter(({ sub, total }) => !sub && !total)
        .reduce((sum, { value }) => sum + Number(value.replace('¥', '')), 0),
    )
  // The total of each card is passed in apart from its rows, so this comparison shows that the
  // rows cover it.
  for (const rows of [earned, spent, check]) expect(money(sumOf(rows))).toBe(rows.at(-1)!.value)
  expect(check.at(-1)!.value).toBe(money(save.career.cash))
  expect([...earned, ...spent].map(({ name }) => name)).toEqual(expect.arrayContaining(['其他奖励', '房贷还款']))
  expect(JSON.stringify(save)).toBe(before)
})

test('a damaged ledger is read as far as it goes, and stays as it is', () => {
  const led = { gross: 'x', serviceFees: 30, sp: { app: null }, bus: {}, freight: { tollMinor: 250 } }
  // The career gets a copy, so that `led` stays a true original. If both were one object, a change
  // made by reading would alter the two alike and the last expectation could not notice it.
  const { career } = driver({ led: structuredClone(led) as never })
  const { sections } = projectLedger(career)
  expect(JSON.stringify(sections)).not.toContain('NaN')
  // The toll of 250 minor is ¥25 and is part of the 30 of service fees, which leaves 5 for the
  // fees' own row. The text in `gross` counts as zero and has no sign, so the filter drops it.
  expect(sections[0].rows.filter(({ sign }) => sign).map(({ name, value }) => name + value)).toEqual([
    '服务扣费-¥5.0',
    '货运过路费-¥25.0',
  ])
  expect(career.led).toEqual(led)
})

const OTHER_SHIFT = '还有其他职业的班次未结束，请先返回继续或结算该班'

// Each case is laid over the depot of a new company, which has two buses, the first in use and the
// second locked. In the fourth the open write mutes the buttons and the error, while the reason of
// the unreadable record still shows.
test.each<[Partial<BusDepot>, whys: string[], notice: string]>([
  [{}, ['正在使用这辆车', '任一线路二星后可购买'], ''],
  [{ activeTaxi: true }, [OTHER_SHIFT, OTHER_SHIFT], '还有一班网约车'],
  [{ activeRun: {} }, Array(2).fill('本班已经固定车辆，结束本班后才能换车或购车'), ''],
  [{ ok: false, reason: '坏了', error: '没存上', busy: true }, ['', ''], '坏了'],
  [{ vehicles: undefined, error: '坏了' }, [], '坏了'],
])('the buses of a depot with %o', (state, whys, notice) => {
  const fleet = projectBusFleet({ ...busDepot(newCompany()), ...state })
  // An enabled button would give false here and not a text, so the lists also state that each
  // button is disabled.
  expect(fleet.cars.map(({ button }) => button.disabled && button.why)).toEqual(whys)
  // Seven characters are enough to tell the notices apart; 还有一班网约车 is exactly that long.
  expect(fleet.notice!.slice(0, 7)).toBe(notice)
})

test.each([
  [1000, { disabled: false, why: '' }],
  [0, { disabled: true, why: '存款不足，暂时不能加满' }],
])('a bus is filled for who can pay: with ¥%i', (cash, fill) => {
  // A new company's bus offers no filling at all. The offer appears once the level is down to a
  // half, and money then decides whether it can be pressed.
  const save = newCompany(cash)
  expect(projectBusFleet(busDepot(save)).cars[0].fill).toBeNull()
  setLevel(save.career, 'bus:bus_short', 0.5)
  expect(projectBusFleet(busDepot(save)).cars[0].fill).toMatchObject(fill)
})

// Cash is in minor units, ten to the yuan, so 1e7 is a million yuan. With 12 of 24 points the bar
// stands at 50 percent; a truck that is unlocked has no bar. The last two cases could pay, but an
// open shift or run comes first.
test.each<[points: number, cashMinor: number, Partial<TruckBoard>, why: string, percent?: number]>([
  [12, 1e7, {}, '货运口碑 12 / 24，攒够解锁购买', 50],
  [24, 0, {}, '存款不足，暂时买不起这辆车'],
  [24, 1e7, {}, ''],
  [24, 1e7, { activeOther: true }, OTHER_SHIFT],
  [24, 1e7, { activeRun: {} }, '本趟运输还没结束，结束后才能换车或购车'],
])('the heavy truck with %i points and %i in the bank, %o', (points, cashMinor, state, why, percent) => {
  const { cars } = projectFreightFleet({ ...truckBoard(points, cashMinor), ...state })
  const { button, unlock } = cars.find(({ id }) => id === 'freight_heavy')!
  expect([button.why, button.disabled, unlock?.percent]).toEqual([why, !!why, percent])
})

test('the garage shows the fleet of the home, and leads back to where it was opened', async () => {
  const save = newCompany(1000)
  save.career.homeApp = 'bus'
  Object.assign(save.career, { orientSet: true, wheelSet: true })
  const { game, press, sheet } = await atHome(save)
  // The stub takes `buy:c2`, which is also the name of a taxi purchase. If the garage sent it to
  // the wrong fleet, c2 would turn up among the taxi cars.
  const bus = Object.assign(game.bus!, {
    renderDepot: vi.fn(),
    vehicleAct: vi.fn((action: string) => action === 'buy:c2'),
  })
  game.home.openGarage('bus-depot')
  expect(sheet().actions).toContain('assist:bus:bus_short:aeb')
  expect(sheet().actions).not.toContain('shop')
  // Goes to the home directly, since `press` would drop an action that the bus garage does not
  // offer.
  game.home.act('buy:c2')
  await settled()
  expect([bus.vehicleAct.mock.results[0].value, game.data.career.cars]).toEqual([true, ['c1']])
  // The garage is closed twice, but opened from the depot only the first time. Hence the depot is
  // drawn once.
  for (const action of ['app-close', 'app:garage', 'app-close']) press(action)
  expect(bus.renderDepot).toHaveBeenCalledOnce()
})

test('ids that this game does not know break no page', () => {
  const strange = { car: 'c99', cars: ['c99'], charm: 'x', titles: { x: 2 }, roads: { x: 1 }, regs: { x: {} } }
  const { game } = appsGame(driver(strange as unknown as Partial<Career>))
  for (const id of Object.keys(APP_PAGES)) expect(() => game.apps!.projectGarageSheet(id, false)).not.toThrow()
  // `constructor` is found on any plain object through its prototype. A page must come from the
  // table's own keys, or this id would call a function that is no page.
  expect(game.apps!.projectGarageSheet('constructor', false)).toBeNull()
})

// Two lists are at work: the draft keeps lines as typed, blanks and spaces included, while the
// career stores the trimmed songs without the empty ones.
test('the playlist keeps what is typed, stores what is usable, and has its limits', async () => {
  const { game, press, sheet } = await atHome(driver())
  press('app:playlist')
  press('song-input:0', ' 夜航 ')
  for (let i = 0; i < 12; i++) press('song-add')
  press('song-input:9', '歌'.repeat(5000))
  press('song-input:10', '多出来的')
  expect(game.data.career.playlist).toEqual(['夜航', '歌'.repeat(60)])
  press('song-remove:9')
  // Nine lines are left of the ten, the first still with its spaces, and there is room to add
  // again.
  expect(sheet().content).toEqual({ songs: [' 夜航 ', ...Array(8).fill('')], canAdd: true })
  // Closing gives up the draft. On reopening it starts from the one stored song, and removing that
  // leaves a single empty line to type in.
  for (const action of ['app-close', 'app:playlist', 'song-remove:0']) press(action)
  expect([sheet().content, game.data.career.playlist]).toEqual([{ songs: [''], canAdd: true }, []])

  game.channel.runtime.capabilities.playlist = false
  game.home.act('app:playlist')
  expect(sheet()).toBeNull()
})

test('a regular shows what was heard of his story, and a tourist whether he is in town', () => {
  const eps = ['一', '二', '三'].map(memo => ({ memo }))
  // The four cover one case each: a story begun, one completed, one completed with a missed
  // episode, and a person whose need is not met.
  const people = ['a', 'b', 'c', 'd'].map(id => ({ id, name: id, eps, need: id === 'd' ? 'home' : undefined }))
  const story = { last: 0, f: {}, reunions: 0 }
  const save = driver({
    taxiShifts: 4,
    regs: { a: { ...story, ep: 1 }, b: { ...story, ep: 3 }, c: { ...story, ep: 3, miss: [1] } },
  })
  // Projected anew on each call, because the shift of the save changes between the expectations.
  const rows = () =>
    projectGarageRegulars(save, people as unknown as RegularPassenger[], ({ id }, _, n) =>
      id === 'c' ? `第${n}班` : null,
    ).rows
  expect(rows()).toMatchObject([
    { memo: '上次：一', dots: [true, false, false] },
    { memo: '故事完结 · 三' },
    { memo: '第5班 · 三', dots: [true, false, true] },
    { hint: '家里买了房会遇到' },
  ])
  // With four shifts on record the next is the fifth. During a day shift the number stays at four,
  // as the running shift is already counted.
  save.shift = { kind: 'day' } as Save['shift']
  expect(rows()[2]).toMatchObject({ memo: '第4班 · 三' })
  save.shift = { kind: 'trip' } as Save['shift']
  expect(rows()[2], 'a road trip is no shift of the taxi').toMatchObject({ memo: '第5班 · 三' })
})

test('the level tells the way to the next one, and the top that there is none', () => {
  // The bar does not start from zero: 10.5 of 14 would be 75 percent, while 42 measures the way
  // within the present level.
  expect(projectLevel(driver({ grow: 10.5, score: 4.9 }))).toMatchObject({
    progress: '成长值 10.5 / 14 · 照现在的服务分，再跑约 3 单升级',
    percent: 42,
    now: '现在：每班高速单最多 2 单 · 平台抽成 10% · 大单优先每班 1 次 · 王者模式时长 +8%',
  })
  expect(projectLevel(driver({ grow: 1000 }))).toMatchObject({ progress: '满级了 · 成长值 1000', percent: null })
})

test('turf is the known streets with a whole record, the best first', () => {
  const [a, b, c, d, e] = ROADS
  // Left out are a broken count, a number stored as text and a street that is not known, although
  // it has the most. The streets a and c tie at 4, and c is written first, so the order of a tie
  // does not come from the record.
  const { roads } = turfStats({
    homeEstate: newEstate(),
    roads: { [c]: 4, [b]: 9, [a]: 4, [d]: 1.5, [e]: '7', 无名路: 20 },
  })
  expect(roads.map(({ name }) => name)).toEqual([b, a, c])
})

test('a page of the road book counts its own places, and one that was filled on day 0 is filled', () => {
  const BOOK = [
    { id: 'old', city: 'linchuan', title: '老城', cash: 0 },
    { id: 'port', city: 'haizhou', title: '海州', cash: 200 },
  ]
  const places = ['old', 'old', 'old', 'new'].map((page, i) => ({ id: `p${i}`, page }))
  // Day 0 is a valid day, so tests for truth would lose p0 and the port page. p0 is one of the
  // three places of `old`, hence 33 percent; p3 lies on a page that the book does not have and
  // counts for neither.
  const { career } = driver({ places: { p0: 0, p3: 2 }, book: { port: 0 } })
  const { groups } = projectBookTitles(career, { BOOK, bookPlaces: () => places })
  expect(groups.map(({ titles }) => titles)).toMatchObject([
    [{ status: '1 / 3', percent: 33 }],
    [{ status: '第 0 天获得' }],
  ])
})

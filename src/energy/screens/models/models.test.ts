/*
 * Checks the energy models as the screens get them: exact texts, prices, flags and action names.
 * Small factories build a full view, station, session or save, a case overrides the few fields it
 * is about, and the projection's result is compared with plain objects. Options and vehicle
 * profiles come from the game's own rules, so a change of prices or ranges there also changes
 * texts expected here. Amounts named Minor are tenths of a yuan, so 660 reads as ¥66; levels are
 * fractions from 0 to 1, so 0.6 reads as 60%.
 */
import { expect, test } from 'vitest'
import type { Save } from '../../../career/record'
import { energyView } from '../../../ui/phone/models/phone-drive.fixture'
import { options } from '../../refuelling'
import { profile } from '../../vehicles'
import type { EnergyView, RefuelSessionView, StationAhead, StationHere } from '../../view'
import { carEnergyModel, energyDepot, energyDetails } from '../lines'
import { projectEnergyGauge } from './gauge'
import { projectEnergyNav, projectEnergyPhone } from './phone'
import { projectEnergyRescue } from './rescue'
import { projectEnergySheet } from './sheet'

/**
 * Overrides are spread last and replace whole fields, so a nested one has to be given complete;
 * near below does that.
 */
const fuel = (more: Partial<EnergyView> = {}): EnergyView =>
  energyView({ kind: 'fuel', fuel: '汽油', label: '油量', ...more })
const station = (more: Partial<StationAhead> = {}): StationAhead => ({
  ...{ id: 'a', name: '科技路站', kind: 'fuel', typeLabel: '加油站' },
  ...{ distanceM: 1240, compatible: true, fullPriceMinor: 1984, navigated: false },
  ...more,
})
/**
 * By default he is inside the station but not in the bay, so it cannot open yet. For a taxi,
 * hasBays or contactRequired holds the card back until the bay is reached.
 */
const here = (more: Partial<StationHere> = {}): StationHere => ({
  ...{ id: 'a', name: '科技路站', kind: 'fuel', typeLabel: '加油站', canOpen: false, reason: '先停稳', distanceM: 4 },
  ...{ inStation: true, hasBays: true, contactRequired: true, atBay: false, preview: null },
  ...more,
})
const near = (more: Partial<EnergyView['near']>): EnergyView['near'] => ({ ...fuel().near, ...more })

test('the gauge says how far it goes, on the reserve too', () => {
  expect(projectEnergyGauge(fuel())).toMatchObject({
    label: '油量 40%，续航 80 km',
    rangeLabel: '80 km',
    tone: 'normal',
  })
  // With a range of 0 the text has to turn to the 2.4 km of the reserve.
  const dry = fuel({ level: 0, percent: 0, reserve: true, reserveKm: 2.4, rangeKm: 0, tone: 'reserve' })
  expect(projectEnergyGauge(dry)).toMatchObject({ label: '油量 0%，备用 2.4 km', percent: 0, tone: 'reserve' })
  expect(projectEnergyGauge(null)).toBeNull()
})

test('the phone lists stations, and says which are of no use', () => {
  const other = station({ id: 'b', kind: 'charge', compatible: false, distanceM: 60 })
  // The unusable station is nearer, 60 m against 1240 m, yet stays second: the list keeps the
  // order of ahead.
  const view = fuel({ nearOpen: true, near: near({ ahead: [station(), other] }) })
  expect(projectEnergyPhone(view)).toMatchObject({
    kind: 'energy-near',
    items: [
      { navAction: 'energy:nav:a', navLabel: '前往', distanceLabel: '前方 1.2 km 右侧', priceLabel: '加满约 ¥198' },
      { navAction: null, reason: '不适用：本车加汽油', distanceLabel: '前方 60 米 右侧', priceLabel: '' },
    ],
  })
  expect(projectEnergyPhone(view, { hasOrder: true })).toBeNull()
  expect(projectEnergyPhone(view, { hasOrder: true, nearWithOrder: true })).not.toBeNull()
  expect(projectEnergyPhone(fuel({ nearOpen: true }))).toMatchObject({ emptyText: '当前搜索范围内没找到可用的补能站' })
})

// A row overrides here and the view, then says whether there is an order and whether the card
// shows. At the kerb both hasBays and contactRequired must be off, since either alone keeps a taxi
// waiting for the bay. Being stranded wins even over canOpen.
test.each<[what: string, here: Partial<StationHere>, view: Partial<EnergyView>, hasOrder: boolean, shown: boolean]>([
  ['on the forecourt, before the bay', {}, {}, false, false],
  ['in the bay, still rolling', { atBay: true }, {}, true, true],
  ['ready', { canOpen: true, reason: '' }, {}, true, true],
  ['at the kerb, without an order', { hasBays: false, contactRequired: false }, {}, false, true],
  ['at the kerb, with an order', { hasBays: false, contactRequired: false }, {}, true, false],
  ['stranded', { canOpen: true }, { stranded: {} as EnergyView['stranded'] }, false, false],
])('the station at hand: %s', (_, at, more, hasOrder, shown) => {
  const view = fuel({ near: near({ here: here(at) }), ...more })
  // No card gives undefined here. The list of stations would fail the row too, as its kind is
  // energy-near.
  expect(projectEnergyPhone(view, { hasOrder })?.kind).toBe(shown ? 'energy-arrive' : undefined)
})

test('buses and trucks read the way to their station in one line', () => {
  const truck = { career: 'freight', fuel: '柴油' }
  const ahead = [station({ navigated: true })]
  // Compared whole, so that fields of the other branch, such as action or low, cannot slip in
  // beside the cancel button.
  expect(projectEnergyNav(fuel({ ...truck, near: near({ ahead }) }))).toEqual({
    text: '导航至科技路站 · 前方 1.2 km 右侧',
    navigating: true,
    cancelAction: 'energy:nav-cancel',
    cancelLabel: '取消导航',
  })
  expect(projectEnergyNav(fuel(truck))).toMatchObject({ text: '油量 40% · 续航 80 km', label: '去加油' })
})

/**
 * The options are worked out for the given level, but the paid amount, minutes and ranges are
 * fixed numbers that do not follow it.
 */
const session = (level: number, more: Partial<RefuelSessionView> = {}): RefuelSessionView => ({
  ...{
    phase: 'choose',
    stationName: '科技路站',
    typeLabel: '加油站',
    vehicleLabel: '二手家用轿车 · 汽油',
    isEv: false,
  },
  ...{ fromLevel: level, targetLevel: 1, level, paidMinor: 660, minutesDone: 1.8, minutesTotal: 4, option: null },
  ...{ options: options(profile('taxi:c1')!, level), warning: '', rangeFromKm: 96, rangeToKm: 480, receipt: null },
  ...more,
})
const sheet = (level: number, more?: Partial<RefuelSessionView>) =>
  projectEnergySheet(fuel({ session: session(level, more) }))

test('the sheet offers what can be chosen, and only that', () => {
  // At 60% the option up to 50% is already passed: it stays in the list with its reason, but its
  // action is missing from actions.
  expect(sheet(0.6)).toMatchObject({
    primary: { label: '开始加油 ¥106', action: 'energy:start' },
    options: [
      { selected: true, detail: '¥106' },
      { disabled: true, reason: '已高于 50%', detail: '' },
      { title: '加 ¥33', detail: '到 73%' },
    ],
    actions: ['energy:leave', 'energy:start', 'energy:option:full', 'energy:option:amount30'],
  })
  expect(sheet(1)).toMatchObject({
    primary: { label: '开始加油', disabled: true, why: '已加满' },
    actions: ['energy:leave'],
  })
  // The percent is the level itself, not the share of the way to the target, and 1.8 minutes read
  // as 1 because only full minutes count.
  expect(sheet(0.45, { phase: 'running' })).toMatchObject({
    progress: { percent: 45, paid: '已加 ¥66', minutes: '已用 1 分钟' },
    actions: ['energy:stop'],
  })
  // The 480 km is the session's rangeToKm; the view's own range is still 80 km.
  expect(sheet(0.45, { phase: 'done' })?.receipt?.line).toBe('支付 ¥66 · 油量 45% · 续航 480 km')
})

test('only who was taking orders reads that they rest while he refuels', () => {
  // Both trips are alike but for wasListening, so the difference between the notes can come from
  // nothing else.
  const note = (wasListening: boolean) => {
    const trip = {
      paused: true,
      stationId: 'a',
      stationName: '',
      inStation: true,
      reason: 'station',
      wasListening,
    } as const
    return projectEnergySheet(fuel({ session: session(0.6), trip }))!.note
  }
  expect([true, false].map(note)).toEqual(['补能期间暂停接单，时间按游戏时钟流逝', '补能期间时间按游戏时钟流逝'])
})

test('who has run dry is told the price, also before he gives up', () => {
  const stranded = { isEv: false, priceMinor: 920, minutes: 17, carrying: true, waiting: false, progress: 0 }
  const model = projectEnergyRescue(fuel({ stranded }))!
  expect(model.body[1]).toBe('道路救援送来 15% 汽油，费用 ¥92，约 17 分钟。')
  expect(model.confirm['energy:end-shift'].text).toContain('¥92')
  expect(projectEnergyRescue(fuel({ stranded: { ...stranded, waiting: true, progress: 0.256 } }))).toMatchObject({
    waiting: { percent: 26 },
    actions: [],
  })
})

/**
 * Fills in only career and shift, hence the cast through unknown; more lands inside career, not
 * beside it.
 */
const save = (levels: Record<string, number>, more: object = {}): Save => {
  const vehicles = Object.fromEntries(Object.entries(levels).map(([key, level]) => [key, { level }]))
  return { career: { cash: 200, energy: { vehicles }, ...more }, shift: null } as unknown as Save
}

test('a vehicle card shows the level of the running shift before that of the save', () => {
  const stored = save({ 'taxi:c1': 0.5 })
  expect(carEnergyModel(stored, 'taxi:c1', true)).toMatchObject({ percent: 50, rangeLabel: '240 km', showLevel: true })
  const energy = { key: 'taxi:c1', profile: profile('taxi:c1'), level: 0.08, reserveUsedKm: 0, offAt: null }
  // The shift says 8% and the save still 50%, so the result shows which of the two is read first.
  const driven = { ...stored, shift: { energy } } as unknown as Save
  expect(carEnergyModel(driven, 'taxi:c1', true)).toMatchObject({ percent: 8, tone: 'critical' })
  expect(carEnergyModel(stored, 'taxi:bike', true)).toBeNull()
})

test('the depot fills a bus that the player can pay for, and warns of a long route', () => {
  const depot = {
    selectedVehicleId: 'bus_short',
    energyWarning: '',
    vehicles: [
      { id: 'bus_short', owned: true, energy: null },
      { id: 'bus_large', owned: true, energy: null },
    ],
  }
  const levels = { 'bus:bus_short': 0.8, 'bus:bus_large': 0.1 }
  // The depot is changed in place and the result lists the actions on offer. With 200 at hand the
  // ¥132 fill can be paid and the ¥824 one cannot, so only the short bus gets an action.
  expect(energyDepot(save(levels), depot, 200)).toEqual(['bus-energy-fill:bus_short'])
  expect(depot.vehicles).toMatchObject([
    { energy: { fillLabel: '场站加满 ¥132', fillDisabled: false } },
    { energy: { fillLabel: '场站加满 ¥824', fillDisabled: true } },
  ])
  expect(depot.energyWarning).toBe('油量 80%，跑完本线约需 92%，建议先在场站加满')
  // The same depot goes in again, so the second call must replace the old fill label and also
  // clear the warning left by the first.
  energyDepot(save({ 'bus:bus_short': 1 }), depot, 200)
  expect(depot.vehicles[0]).toMatchObject({ energy: { fillLabel: '已加满', fillFull: true, fillDisabled: true } })
  expect(depot.energyWarning).toBe('')
})

test('a receipt tells what was paid for what', () => {
  const energy = { kind: 'fuel', from: 80, to: 15, off: true, usedMinor: 1234 } as const
  const paid = { paidMinor: 2110, rescueMinor: 920, sessions: 2, rescues: null }
  // The line for distance is what remains of the total: 310.5 - 211.0 - 92.0 = 7.5. The last line
  // only informs and is no part of that sum.
  expect(energyDetails({ ...energy, ...paid }, 310.5)).toEqual([
    { label: '加油 2 次', amount: '-¥211.0' },
    { label: '道路救援', amount: '-¥92.0' },
    { label: '关闭后按里程', amount: '-¥7.5' },
    { label: '油量 80% → 15%' },
    { label: '本班用油折合约 ¥123.4' },
  ])
})

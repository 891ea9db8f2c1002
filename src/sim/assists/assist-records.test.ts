/*
 * Checks the purchase, switching, storage and display of driver assists against real save objects.
 * Each test starts from a fresh game with its own money and version. `change` alters that save in
 * place, so the tests read the outcome from the same object or send it as text through
 * `parseSave`. Damaged records are built by hand, because `change` would not write them.
 */
import { expect, it } from 'vitest'
import type { Career, Save } from '../../career/record'
import { newGame } from '../../shell/save/defaults'
import { parseSave } from '../../shell/save/parse'
import { assistVehicleModels, change, mirrorState, rows } from './assist-records'

function saveWith(more: Partial<Career>, v = 3): Save {
  const save = newGame()
  Object.assign(save, { v })
  // With no ledger yet, the first purchase has to begin one, which makes its opening balance
  // visible. `more` comes last so that a test can override these values.
  Object.assign(save.career, { cars: ['c1', 'c2'], cash: 1000, led: undefined }, more)
  return save
}

/** What a change made of the money, the books and the version; or why it was refused. */
function buy(save: Save, action: string): unknown[] | string {
  try {
    change(save, action)
  } catch (error) {
    return (error as Error).message
  }
  const { cash, led } = save.career
  return [cash, led?.open, led?.sp.gear, save.v]
}

const BUS = { bus: { schemaVersion: 1, ownedVehicles: ['bus_short'] } as unknown as Career['bus'] }
const NOT_FOR_IT = '只能为已拥有且支持此功能的车辆配置驾驶辅助'
const NO_MIRROR = '只能为已拥有且支持此功能的车辆加装电子后视镜'

// A result lists the cash left, the ledger's opening balance, the sum spent on gear and the save's
// version. Money is compared in tenths of a yuan: 329.95 counts as 3300 and pays for 330, while
// 329.9 is 3299 and falls short. An assist raises version 3 to 4 and leaves 6 alone; a mirror
// raises nothing.
it.each<[action: string, more: Partial<Career>, v: number, result: unknown[] | string]>([
  ['assist:taxi:c1:aeb', {}, 3, [670, 1000, 330, 4]],
  ['assist:taxi:c1:aeb', { cash: 330 }, 6, [0, 330, 330, 6]],
  ['assist:taxi:c1:aeb', { cash: 329.95 }, 3, [0, 329.95, 330, 4]],
  ['assist:taxi:c1:aeb', { cash: 329.9 }, 3, '存款不足'],
  ['assist:taxi:c1:emirror', {}, 3, [560, 1000, 440, 3]],
  ['assist:bus:bus_short:cruise', BUS, 3, [780, 1000, 220, 4]],
  ['assist:bus:bus_short:emirror', BUS, 3, [560, 1000, 440, 3]],
  ['assist:taxi:c2:regen', {}, 3, [835, 1000, 165, 4]],
  ['assist:taxi:c1:regen', {}, 3, NOT_FOR_IT],
  ['assist:taxi:c3:aeb', {}, 3, NOT_FOR_IT],
  ['assist:taxi:c1:wings', {}, 3, NOT_FOR_IT],
  ['assist:taxi:c1:aeb:x', {}, 3, NOT_FOR_IT],
  ['assist:bus:bus_short:emirror', {}, 3, NO_MIRROR],
])('%s with %o in version %i', (action, more, v, result) => {
  const save = saveWith(more, v)
  const before = JSON.stringify(save)
  expect(buy(save, action)).toEqual(result)
  // `change` works on the save itself, so each refusal must come before the first write.
  if (typeof result === 'string') expect(JSON.stringify(save)).toBe(before)
})

it('what is bought is switched for nothing, and survives being saved', () => {
  const save = saveWith({ cash: 770 })
  const [aeb, mirror] = ['assist:taxi:c1:aeb', 'assist:taxi:c1:emirror'] as const
  expect(mirrorState(save.career, 'taxi:c1')).toBe('none')
  // 770 pays for both, 330 + 440, and leaves nothing for a second charge. Three presses leave the
  // brake on, two leave the mirror off.
  for (const action of [aeb, mirror, aeb, mirror, aeb]) change(save, action)
  const { career } = parseSave(JSON.stringify(save))
  expect(career.cash).toBe(0)
  expect(career.driverAssist).toEqual({ version: 1, vehicles: { 'taxi:c1': { aeb: true } } })
  expect(mirrorState(career, 'taxi:c1')).toBe('off')
  expect(mirrorState(career, 'delivery:bike')).toBe('')
})

const assists = (vehicles: unknown) => ({ driverAssist: { version: 1, vehicles } as Career['driverAssist'] })

// The first record is sound but sits in version 3, where assists need 4. The others have version 6
// and fail by their content.
it.each<[string, Partial<Career>, v: number]>([
  ['older than its content', assists({ 'taxi:c1': { aeb: true } }), 3],
  ['an unknown assist', assists({ 'taxi:c1': { wings: true } }), 6],
  ['a price for a switch', assists({ 'taxi:c1': { aeb: 330 } }), 6],
  ['recovery in a fuel car', assists({ 'taxi:c1': { regen: true } }), 6],
  ["someone else's car", assists({ 'taxi:c3': { aeb: true } }), 6],
  ['a list of vehicles', assists([]), 6],
  ['a mirror of a newer kind', { eMirror: { version: 2, vehicles: {} } as unknown as Career['eMirror'] }, 6],
])('a save with %s is left as it is', (_, more, v) => {
  const text = JSON.stringify(saveWith(more, v))
  expect(() => parseSave(text)).toThrow(expect.objectContaining({ code: 'save-version' }))
})

it('the garage offers what fits, and says what is missing', () => {
  const save = saveWith({ cash: 300 })
  change(save, 'assist:taxi:c2:cruise')
  const offers = (key: string, pending = false) =>
    rows(save, key, pending).map(({ id, label, disabled, why }) => [id, label, disabled, why])
  // Cruise control took 220 of the 300, so the gaps are counted from 80: 330 − 80 = 250.
  expect(offers('taxi:c2')).toEqual([
    ['aeb', '¥330 购买', true, '存款还差 ¥250.0'],
    ['cruise', '已开启', false, ''],
    ['regen', '¥165 购买', true, '存款还差 ¥85.0'],
    ['emirror', '¥440 购买', true, '存款还差 ¥360.0'],
  ])
  expect(offers('taxi:c1', true).every(([, , disabled, why]) => disabled && why === '')).toBe(true)
  save.career.energy = { ...save.career.energy!, enabled: false }
  expect(offers('taxi:c2').map(([id]) => id)).toEqual(['aeb', 'cruise', 'emirror'])
  expect(offers('taxi:c3')).toEqual([])
})

it('a depot lets one buy for the buses that one owns', () => {
  const depot = { vehicles: [{ id: 'bus_short' }, { id: 'bus_large' }], actions: ['bus-start:peak'] }
  // 250 covers the cruise control at 220 but neither 330 nor 440, so a single action is added.
  assistVehicleModels(depot, 'bus', saveWith({ ...BUS, cash: 250 }), false)
  expect(depot.vehicles).toMatchObject([
    { assists: [{ id: 'aeb' }, { id: 'cruise' }, { id: 'emirror' }] },
    { assists: [] },
  ])
  expect(depot.actions).toEqual(['bus-start:peak', 'assist:bus:bus_short:cruise'])
})

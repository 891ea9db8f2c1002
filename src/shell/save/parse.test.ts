/*
 * Feeds stored texts through parseSave and checks what comes out: a refusal with its code, a
 * repaired career or shift, or the save unchanged. Small helpers wrap a few fields into a complete
 * text, so each table row shows just the damage and its outcome. The rows compare only the fields
 * that they name, which lets defaults grow without touching them. Two fixtures of whole saves then
 * check that sound progress survives and that the inspectors of the other careers accept it.
 */
import { expect, test } from 'vitest'
import { newToday } from '../../career/today'
import { clone } from '../../core/plain-data'
import { saveVersion } from '../../core/save-version'
import { workingRider } from '../../delivery/rider.fixture'
import { newEstate } from '../../family/home/estate'
import { newTasks } from '../../taxi/tasks'
import { newGame } from './defaults'
import fiveCareers from './five-careers-save.fixture.json'
import { parseSave } from './parse'
import { inspect } from './rules'
import taxiOnlySave from './taxi-only-save.fixture.json'

type Fields = Record<string, unknown>

/**
 * The defaults give an empty career, no shift and version 3. JSON.stringify leaves out undefined
 * values, so a field set to undefined here is absent from the text.
 */
const text = (career: Fields = {}, shift: unknown = null, v: unknown = 3) => JSON.stringify({ v, career, shift })
const parseCareer = (career: Fields) => parseSave(text(career)).career

/**
 * A sound shift that the cases below damage one field at a time. The constant random source gives
 * the same tasks on every run.
 */
const taxi = { kind: 'day', day: 4, clock: 500, start: 420, end: 1020, today: newToday(newTasks(() => 0)), rain: null }

test('a new game is read as it was written, and reading again changes nothing', () => {
  const fresh = newGame()
  expect(parseSave(JSON.stringify(fresh))).toMatchObject(clone(fresh))
  // Touches several repairs at once: a damaged playlist of passengers, a place out of range, the
  // old small wheel and a rain without times.
  const worn = text(
    { led: 5, wheelSmall: true, regs: { a: { ep: 2 }, b: 1 }, phPos: { Pl: [2, 0.5] } },
    { ...taxi, rain: {} },
  )
  // A second reading must give the very same text, order of keys included. A repair that moved a
  // value a little further each time would fail here.
  const once = JSON.stringify(parseSave(worn))
  expect(JSON.stringify(parseSave(once))).toBe(once)
})

// An undefined code means a refusal without a special kind. For "{" the error comes straight from
// JSON.parse; the others are judged after parsing.
test.each([
  ['{', undefined],
  ['null', undefined],
  [text([] as never), undefined],
  [text({}, null, saveVersion.latest + 1), 'save-newer'],
  [text({}, null, '7'), 'save-version'],
  [text({ cash: '12' }), undefined],
  [text({ titleGuideUnlocked: 1 }), undefined],
  [text({ bus: { schemaVersion: 2 } }), 'save-version'],
  [text({}, { ...taxi, today: { serviceFees: -1 } }), undefined],
  [text({}, { ...taxi, today: { gross: '5' } }), undefined],
  [text({}, { ...taxi, today: { tow: -1 } }), undefined],
  [text({}, { ...taxi, today: [] }), undefined],
])('%s is refused', (raw, code) => {
  // Stays undefined when parseSave accepts the text, so the first expectation below then fails
  // instead of passing unnoticed.
  let refused: unknown
  try {
    parseSave(raw)
  } catch (error) {
    refused = error
  }
  expect(refused).toBeInstanceOf(Error)
  expect((refused as { code?: string }).code).toBe(code)
})

test.each([undefined, 1, 2, 3, 7])('version %s is read, and comes out in a format that can be written', v => {
  // Older versions and a missing one come out as 3; 7 is kept, since it can be written as it is.
  expect(parseSave(text({}, null, v)).v).toBe(v === 7 ? 7 : 3)
})

/**
 * A passenger's record without visit, from, left or miss: what must remain when those details are
 * found damaged.
 */
const rides = { ep: 3, f: { 1: 'a' }, last: 2, reunions: 0 }
// Each row holds stored fields and the fields expected after reading. Some pairs mark a border:
// grow 3 turns "far" into "all" and grow 4 into "big"; a visit from shift 5 needs taxiShifts of at
// least 5; the key 20260132 names a day that January doesn't have.
test.each<[Fields, Fields]>([
  [{ grow: -1, trips: 7 }, { grow: 7 }],
  [{ listen: 'far', grow: 3 }, { listen: 'all' }],
  [{ listen: 'far', grow: 4 }, { listen: 'big' }],
  [{ sound: false }, { music: false }],
  [
    { quality: 'ultra', uiSize: 3, rainFx: 'no', vibration: 0 },
    { quality: 'auto', uiSize: '', rainFx: true, vibration: true },
  ],
  [
    { cars: ['c3'], car: 'c9' },
    { cars: ['c3', 'c1'], car: 'c1' },
  ],
  [
    { horns: ['duck'], horn: 'duck', glow: 'blue' },
    { horns: ['std', 'duck'], horn: 'duck', glow: 'none' },
  ],
  [
    { places: { a: 3, b: -1 }, taxiCity: 'nowhere' },
    { places: { a: 3 }, taxiCity: undefined },
  ],
  [{ daily: { key: 20260132, best: 5 } }, { daily: null }],
  [{ wheelSmall: true }, { whScale: { Pl: 0.8, Pr: 0.8, Ll: 0.8, Lr: 0.8 }, whSet: true }],
  [
    { whScale: { Pl: 1.2, Pr: 9 }, wheelSmall: true },
    { whScale: { Pl: 1.2 }, wheelSmall: undefined },
  ],
  [{ whPos: { Pl: [1, 2, 3] } }, { whPos: {}, whSet: false }],
  [{ speedPos: { 'taxi:Pl': [-1, 0.5, 3], 'tram:Pl': [0, 0] } }, { speedPos: { 'taxi:Pl': [0, 0.5, 1.6] } }],
  [{ pedalLayout: { Pl: [0.1, 0.2, 1], Pr: [0.1, 0.2, 2] } }, { pedalLayout: { Pl: [0.1, 0.2, 1] } }],
  [{ controlPositionSpace: { 'phone:Lr2': 1, 'phone:Lr': 1 } }, { controlPositionSpace: { 'phone:Lr2': 1 } }],
  [{ regs: { a: { ...rides, visit: 2, from: 5, left: 3 } } }, { regs: { a: rides } }],
  [
    { taxiShifts: 5, regs: { a: { ...rides, visit: 2, from: 5, miss: [1, 2] } } },
    { regs: { a: { ...rides, visit: 2, from: 5, miss: [1, 2] } } },
  ],
  [{ taxiShifts: 'x', regs: { a: { ...rides, visit: 2, from: 5 } } }, { regs: { a: rides } }],
  [{ regs: { a: { ...rides, car: 'tank', miss: [2, 1] }, b: { ep: 'x' } } }, { regs: { a: rides } }],
  [
    { future: { a: 1 }, freight: { schemaVersion: 1, odd: true } },
    { future: { a: 1 }, freight: { schemaVersion: 1, odd: true } },
  ],
])('%j becomes %j', (stored, expected) => {
  const career = parseCareer(stored)
  // Only the expected keys are picked from the career. A key expected as undefined is also met by
  // a field that is gone, because toEqual makes no difference between the two.
  expect(Object.fromEntries(Object.keys(expected).map(key => [key, career[key as keyof typeof career]]))).toEqual(
    expected,
  )
})

test('a key that would change a prototype stays a plain entry', () => {
  // Written as raw text on purpose: in an object literal "__proto__" would set the prototype and
  // never reach JSON.stringify, while JSON.parse makes it an ordinary own key.
  const { career } = parseSave('{"v":3,"career":{"__proto__":{"cash":9},"places":{"__proto__":4}}}')
  // Cash stays at its default of 0, not 9, and the career still has the usual prototype.
  expect([career.cash, Object.getPrototypeOf(career)]).toEqual([0, Object.prototype])
  expect(Object.keys(career.places ?? {})).toEqual(['__proto__'])
})

const parseShift = (fields: Fields) => parseSave(text({}, { ...taxi, ...fields })).shift as unknown as Fields
/**
 * A place on the map that is accepted as it stands; one row below spoils it with lane 6.
 */
const spot = { node: 'n1', leg: 2, ph: 'main', s: 5, lat: 1, lane: 0 }
// The rain rows step through repairRain: an end before the start loses the rain, a storm that
// begins at 590 in a rain from 600 loses only the storm, and snow keeps no storm at all. In the
// map rows an unknown city leads back to the home city, and a bad spot takes mapVersion with it.
test.each<[Fields, Fields]>([
  [{ rain: { a: 600, b: 540 } }, { rain: null }],
  [{ rain: { a: 600, b: 700, sa: 590, sb: 650 } }, { rain: { a: 600, b: 700 } }],
  [{ rain: { a: 600, b: 700, sa: 610, sb: 650 } }, { rain: { a: 600, b: 700, sa: 610, sb: 650 } }],
  [{ rain: { a: 600, b: 700, sa: 610, sb: 650, kind: 'snow' } }, { rain: { a: 600, b: 700, kind: 'snow' } }],
  [{ rain: { a: 600, b: 700, kind: 'ash' } }, { rain: null }],
  [{ taxiMap: { city: 'atlantis', at: spot } }, { taxiMap: { city: 'linchuan' } }],
  [{ taxiMap: { city: 'qinghe', mapVersion: 8, at: spot } }, { taxiMap: { city: 'qinghe', mapVersion: 8, at: spot } }],
  [{ taxiMap: { city: 'qinghe', mapVersion: 8, at: { ...spot, lane: 6 } } }, { taxiMap: { city: 'qinghe' } }],
  [
    { priceK: 0, daily: { key: 5 } },
    { priceK: undefined, daily: null },
  ],
])('a taxi shift with %j goes on with %j', (stored, expected) => {
  const shift = parseShift(stored)
  expect(Object.fromEntries(Object.keys(expected).map(key => [key, shift[key]]))).toEqual(expected)
})

test('a shift without a clock is dropped, an old one gets tasks, and other careers keep theirs as it is', () => {
  expect(parseSave(text({}, { ...taxi, clock: undefined })).shift).toBeNull()
  // With nothing but gross in today, the missing sums, the stars and three tasks have to be filled
  // in.
  const old = parseShift({ today: { gross: 3 } }).today as Fields
  expect(old).toMatchObject({ gross: 3, tips: 0, stars: [] })
  expect(old.tasks).toHaveLength(3)
  // Neither shift has a clock, and one has a rain that is no record. Both would be dropped or
  // changed if they were taken for taxi shifts.
  for (const shift of [
    { kind: 'trip', odd: 1 },
    { service: 'bus', rain: 7 },
  ]) {
    expect(parseSave(text({}, shift)).shift).toEqual(shift)
  }
  const rider = workingRider()
  expect(parseSave(JSON.stringify(rider)).shift).toEqual(rider.shift)
  expect(() => parseSave(text({}, { kind: 'delivery' }))).toThrow('外卖班次无法识别')
})

test('a part of the save that its owner refuses refuses the copy', () => {
  expect(parseSave(text({ homeEstate: newEstate() })).career.homeEstate).toEqual(newEstate())
  // The message shows that the refusal comes from the estate's own inspection, which readCareer
  // passes on.
  expect(() => parseSave(text({ homeEstate: { ...newEstate(), mortgage: null } }))).toThrow('房贷记录')
})

test('a real save from the time when there was only the taxi loads with its money and its shift', () => {
  const save = parseSave(JSON.stringify(taxiOnlySave))
  const { cash, trips, days, led } = taxiOnlySave.career
  expect(save.career).toMatchObject({ cash, trips, days, led })
  expect(save.shift).toEqual(taxiOnlySave.shift)
  for (const career of ['bus', 'freight', 'trip', 'delivery'] as const) expect(inspect(career, save).ok).toBe(true)
})

test('a real save with all five careers loads as it was stored', () => {
  const save = parseSave(JSON.stringify(fiveCareers))
  // Reading may add fields to the career, but no stored one may change.
  expect(save.career).toMatchObject(fiveCareers.career)
  for (const career of ['bus', 'freight', 'trip', 'delivery'] as const) expect(inspect(career, save).ok).toBe(true)
})

/*
 * Runs a shift's energy record through driving, filling, stranding, rescue and closing, and
 * compares levels, minutes and money with fixed figures. A session is built and advanced first,
 * then posted to the shift as a receipt, and finishShift carries the result over to the career.
 * consume and finishShift change the records they are given, while the session steps and post hand
 * back new values that must be put in place. The later tests take prices, choices, warnings,
 * switching off and the repair of a career one by one.
 */
import { expect, test } from 'vitest'
import type { Career, Shift } from '../career/record'
import { checkShift } from './check-record'
import { consume, isStranded, range, warn, warnings } from './consumption'
import { MAX_RECEIPTS, post, receiptCounts } from './receipts'
import { disableShift, finishShift, migrateCareer, newShift, type ShiftEnergy, shouldEnable } from './records'
import { advance, minutesPerSecond, newSession, options, quote, select, start, stop } from './refuelling'
import { advanceRescue, rescueQuote, rescueSession } from './rescue'
import { profile } from './vehicles'

/**
 * The levels are written after migrateCareer has run, so the given one wins over what the
 * migration puts there. Without levels the migration isn't called here at all.
 */
const newCareer = (levels: Record<string, number> = {}): Career => {
  const career = { cars: ['c1', 'c2'], car: 'c1' } as unknown as Career
  for (const [key, level] of Object.entries(levels)) migrateCareer(career).vehicles[key] = { level }
  return career
}
const c1 = profile('taxi:c1')!
const c2 = profile('taxi:c2')!
const optionOf = (energy: ShiftEnergy, id: string) =>
  options(energy.profile, energy.level, {}).find(option => option.id === id)!

/** Opens a session at a city station with the option chosen, and runs it for so many minutes. */
function fill(energy: ShiftEnergy, id: string, minutes: number): ShiftEnergy {
  // The session takes the next number, and the returned copy carries both that number and the
  // session's level, so that shift and session agree. Nothing is booked yet.
  const seq = energy.seq + 1
  const at = { seq, stationId: 'a', stationName: '科技路加油站', stationKind: 'fuel' as const, level: energy.level }
  const chosen = select(newSession({ ...at, clock: 500 }), energy.profile, optionOf(energy, id))
  const session = advance(start(chosen), energy.profile, minutes)
  return { ...energy, seq, session, level: session.level }
}

test('one shift: drive, fill, stop early, strand, be rescued, close', () => {
  const career = newCareer({ 'taxi:c1': 0.3 })
  let energy = newShift(career, 'taxi:c1')
  const rows: unknown[] = []
  // Each row also checks the record, so the steps in between must leave a valid one too. Levels
  // are rounded to four places to keep float noise out of the table.
  const row = (what: string) => {
    const { level, reserveUsedKm, paidMinor, rescueMinor, session } = energy
    rows.push([what, +level.toFixed(4), reserveUsedKm, paidMinor, rescueMinor, session?.minutesDone ?? 0])
    expect(checkShift(energy)).toEqual({ ok: true })
  }
  // The second post must give null, since a session is booked once. The row is taken before the
  // session is cleared; afterwards its minutes would read 0.
  const postOne = () => {
    energy = post(energy, 510)!.state
    expect(post(energy, 511)).toBeNull()
    row('posted')
    energy = { ...energy, session: null }
  }

  // 48 km are a tenth of the 480 that a full tank gives, so 0.3 falls to 0.2.
  consume(energy, 48, energy.profile, energy)
  row('driven 48 km')
  energy = fill(energy, 'full', 10)
  postOne()

  energy.level = 0.2
  // The expected figures fit two minutes before anything flows and two more for a whole tank: 2.8
  // minutes give 0.8 / 2 = 0.4 and bring 0.2 to 0.6. That costs 40 % of 264 yuan, 105.6, rounded
  // to 106 and written as 1060.
  energy = fill(energy, 'full', 2.8)
  energy.session = stop(energy.session!, energy.profile)
  postOne()

  // 290 km: 288 use up the 0.6 in the tank and 2 come off a reserve of 3, so 1 km remains.
  consume(energy, 0.6 * 480 + 2, energy.profile, energy)
  row('on reserve')
  expect(range(energy, energy.profile)).toEqual({ reserve: true, km: 1 })
  consume(energy, 5, energy.profile, energy)
  expect(isStranded(energy, energy.profile)).toBe(true)
  energy.stranded = { seq: ++energy.seq, clock: 600 }
  row('stranded')

  const rescue = rescueSession({ seq: energy.seq, orderStage: 'none', clock: 600 }, energy.profile)
  energy = { ...energy, session: advanceRescue(rescue, 17) }
  row('waiting')
  // 17 + 1 passes the end, so the minutes stop at 17.3 and the level becomes 0.15. The level is
  // copied to the shift before posting.
  energy.session = advanceRescue(energy.session!, 1)
  energy.level = energy.session.level
  postOne()

  expect(rows).toEqual([
    ['driven 48 km', 0.2, 0, 0, 0, 0],
    // 80 % of 264 yuan, in whole yuan
    ['posted', 1, 0, 2110, 0, 3.6],
    ['posted', 0.6, 0, 2110 + 1060, 0, 2.8],
    ['on reserve', 0, 2, 3170, 0, 0],
    ['stranded', 0, 3, 3170, 0, 0],
    ['waiting', 0, 3, 3170, 0, 17],
    ['posted', 0.15, 0, 3170, 920, 17.3],
  ])
  expect(energy.stranded).toBeNull()
  expect(receiptCounts(energy)).toEqual({ sessions: 2, rescues: 1 })
})

test('a shift closes what is open, and books it once', () => {
  // Gives back the amount on the receipt, today's energy, the vehicle's level and the career's
  // totals. Minor units are tenths of a yuan and today counts in yuan, so 920 turns 12.3 into
  // 104.3.
  const close = (change: (energy: ShiftEnergy) => ShiftEnergy, today: object = { energy: 12.3 }) => {
    const career = newCareer({ 'taxi:c1': 0 })
    const shift = {
      energyVersion: 1,
      clock: 700,
      today,
      energy: change(newShift(career, 'taxi:c1')),
    } as unknown as Shift
    const receipt = finishShift(career, shift)
    const { energy, today: after } = shift as { energy: ShiftEnergy; today: { energy: number } }
    expect(checkShift(energy).ok).toBe(true)
    return [receipt?.paidMinor ?? null, after.energy, career.energy!.vehicles['taxi:c1'].level, career.energy!.totals]
  }
  const none = { sessions: 0, rescues: 0, paidMinor: 0 }
  const strand = (energy: ShiftEnergy) => ({ ...energy, seq: 1, reserveUsedKm: 3, stranded: { seq: 1, clock: 650 } })
  expect(close(strand)).toEqual([920, 104.3, 0.15, { ...none, rescues: 1, paidMinor: 920 }])
  expect(close(energy => fill(energy, 'full', 3))).toEqual([
    1320,
    144.3,
    0.5,
    { ...none, sessions: 1, paidMinor: 1320 },
  ])
  expect(close(energy => fill(energy, 'full', 4))).toEqual([2640, 276.3, 1, { ...none, sessions: 1, paidMinor: 2640 }])
  // A session still at the choice has cost nothing: there is no receipt, and it doesn't matter
  // that today has no energy figure to add to. With something to pay the same gap throws, as the
  // last check shows.
  const choosing = (energy: ShiftEnergy) => {
    const open = fill(energy, 'full', 0)
    return { ...open, session: { ...open.session!, phase: 'choose' as const } }
  }
  expect(close(choosing, {})).toEqual([null, undefined, 0, none])
  // Booked already, so closing adds nothing to today or to the totals, yet the career still
  // receives level 1.
  expect(close(energy => post(fill(energy, 'full', 4))!.state)).toEqual([null, 12.3, 1, none])
  expect(() => close(energy => fill(energy, 'full', 4), {})).toThrow('请保留存档')
})

test('a record that can not be read is refused before anything changes', () => {
  const career = newCareer()
  // A paid amount without a receipt behind it spoils the record. The level is not the career's
  // either, so copying it over before the check would show in the comparison.
  const energy = { ...newShift(career, 'taxi:c1'), level: 0.4, paidMinor: 1 }
  const shift = { energyVersion: 1, clock: 1, today: { energy: 0 }, energy } as unknown as Shift
  const before = structuredClone({ career, shift })
  expect(() => finishShift(career, shift)).toThrow(expect.objectContaining({ code: 'VQ_ENERGY_STATE' }))
  expect({ career, shift }).toEqual(before)
})

test('the oldest of many receipts are put together, and still counted', () => {
  let energy = newShift(newCareer({ 'taxi:c1': 0 }), 'taxi:c1')
  for (let i = 0; i < 24; i++) {
    energy.level = 0
    if (i === 1) {
      energy.stranded = { seq: ++energy.seq, clock: 1 }
      const rescue = rescueSession({ seq: energy.seq, orderStage: 'none', clock: 1 }, energy.profile)
      energy = post({ ...energy, session: advanceRescue(rescue, 99) }, i)!.state
    } else {
      energy = post(fill(energy, 'p50', 9), i)!.state
    }
    expect(checkShift(energy)).toEqual({ ok: true })
  }
  // The merged receipt covers the first five and bears the number of the last of them; with the 19
  // single ones that makes 20.
  expect(energy.receipts).toHaveLength(MAX_RECEIPTS)
  expect(energy.receipts[0]).toMatchObject({
    kind: 'merged',
    seq: 5,
    count: 5,
    sessions: 4,
    rescues: 1,
    rescueMinor: 920,
  })
  expect(receiptCounts(energy)).toEqual({ sessions: 23, rescues: 1 })

  // Merged by an older game: nobody can say which of them were rescues, unless no rescue money is missing.
  const { sessions, rescues, rescueMinor, ...older } = energy.receipts[0]
  // The shift still carries 920 of rescue money that its receipts no longer explain, so both
  // counts are null. With that sum at 0, all five merged ones must be sessions: 19 + 5 = 24.
  const hidden = { ...energy, receipts: [older, ...energy.receipts.slice(1)] }
  expect(checkShift(hidden)).toEqual({ ok: true })
  expect(receiptCounts(hidden)).toEqual({ sessions: null, rescues: null })
  expect(receiptCounts({ ...hidden, rescueMinor: 0 })).toEqual({ sessions: 24, rescues: 0 })
})

test('what can be chosen, and why not', () => {
  const shown = (of: typeof c1, level: number, place = {}) =>
    options(of, level, place).map(({ id, label, reason, targetLevel }) => [id, label, reason || targetLevel])
  // 33 of 264 yuan buy 0.125 of a tank, hence 0.494 + 0.125 = 0.619.
  expect(shown(c1, 0.494)).toEqual([
    ['full', '加满', 1],
    ['p50', '加到 50%', 0.5],
    ['amount30', '加 ¥33', 0.619],
  ])
  // Still below 0.5, but 0.496 is 50 % when rounded and is refused; 0.494 above is 49 % and could
  // be chosen.
  expect(shown(c1, 0.496)[1][2]).toBe('已高于 50%')
  expect(shown(c1, 1).map(([, , why]) => why)).toEqual(['已加满', '已高于 50%', '已加满'])
  expect(shown(c1, 0, { venue: 'depot' })).toHaveLength(2)
  const carrying = { carrying: true, needKm: 30 }
  expect(shown(c2, 0.1, carrying)[0]).toEqual(['need', '充到够用', '电量够用'])
  expect(shown(c2, 0.1, { ...carrying, needKm: 70 })[0]).toEqual(['need', '充到够用', 0.2])
  expect(shown(c2, 1, carrying).map(([, , why]) => why)).toEqual(['电量够用', '已高于 80%', '已充满'])
})

test.each([
  [c1, 0, 1, 'city', 2640, 4],
  [c1, 0, 1, 'sa', 2900, 4],
  [c2, 0, 1, 'city', 530, 44],
  [c2, 0.2, 0.8, 'city', 320, 20],
  [c2, 0.79, 0.81, 'city', 10, 3.2],
  [c1, 0, 1, 'depot', 2640, 0],
  [{ ...c1, priceK: undefined }, 0, 1, 'city', 2400, 4],
])('$0.key from $1 to $2 at "$3" costs $4 and takes $5 minutes', (of, from, to, venue, priceMinor, minutes) => {
  // The minutes for c2 fit two to begin with, then 30 for a whole battery up to 80 % and three
  // times that above: 0.79 to 0.81 gives 2 + 0.3 + 0.9 = 3.2.
  expect(quote(of, from, to, venue)).toEqual({ priceMinor, minutes: expect.closeTo(minutes, 9) })
})

test('a rescue has its price for every career; a session lasts at least three seconds', () => {
  const { priceK, ...older } = c1
  expect([c1, c2, profile('bus:bus_short')!, older].map(of => rescueQuote(of).priceMinor)).toEqual([
    920, 450, 2150, 840,
  ])
  expect(rescueQuote(c1)).toMatchObject({ feeMinor: 330, minutes: 17.3 })
  // Total minutes over minutes per second give seconds: 44 run at 3 a second, but at that pace 4
  // would be over in 1.3 seconds, so they are stretched to 3.
  expect([4, 44].map(total => total / minutesPerSecond(total))).toEqual([3, 44 / 3])
})

test('a session that runs step by step has lasted all of its minutes', () => {
  const tank = newShift(newCareer({ 'taxi:c1': 0.25 }), 'taxi:c1')
  let session = fill(tank, 'full', 0).session!
  // 180 steps of a sixtieth of a second make 3 seconds. Float errors can add up on the way, yet
  // the end must be exactly 3.5.
  for (let step = 0; step < 180; step++) session = advance(session, c1, minutesPerSecond(3.5) / 60)
  expect([session.phase, session.minutesDone]).toEqual(['done', 3.5])
})

test('each warning comes once for each fall below its threshold', () => {
  // Shared by all the calls, as the memory of what has been told. Rising to 0.2 arms 0.15 again
  // but not 0.25, so 0.14 fires 0.15 alone; staying at 0 fires nothing.
  const warned = {}
  const heard = [0.3, 0.1, 0.2, 0.14, 0, 0].map((level, i, all) => [
    ...warn(all[i - 1] ?? 1, level, warned, level <= 0),
  ])
  expect(heard).toEqual([[], [0.25, 0.15], [], [0.15], [0.08, 'reserve'], []])
  // A vehicle that starts low is told at the next threshold below.
  const low = newShift(newCareer({ 'taxi:c1': 0.2 }), 'taxi:c1')
  expect(warnings(0.2, 0.14, low.warned, false).fire).toEqual([0.15])
})

test('switching off waits for a session, and frees who is stranded', () => {
  const energy = newShift(newCareer({ 'taxi:c1': 0.2 }), 'taxi:c1')
  const at = { clock: 600, km: 12 }
  expect(disableShift(null, at)).toEqual({ error: '本班没有启用油耗与电量' })
  expect(disableShift(fill(energy, 'full', 1), at)).toEqual({ error: '先完成或停止补能' })
  const rescue = rescueSession({ seq: 1, orderStage: 'none', clock: 1 }, energy.profile)
  // Unlike a filling, a rescue under way doesn't block switching off: it is dropped unpaid, with
  // rescueMinor still 0.
  const dry = { ...energy, level: 0, seq: 1, reserveUsedKm: 3, stranded: { seq: 1, clock: 1 }, session: rescue }
  const { state } = disableShift(dry, at) as { state: ShiftEnergy }
  expect(state).toMatchObject({ offAt: at, session: null, stranded: null, reserveUsedKm: 0, rescueMinor: 0 })
  expect(checkShift(state)).toEqual({ ok: true })
  // A second call changes nothing: offAt keeps clock 600 and does not move to 700.
  expect(disableShift(state, { clock: 700 })).toEqual({ state })
})

test('a career is repaired: every vehicle it owns has a level', () => {
  const career = newCareer()
  // Level 1.7 is cut to 1, `taxi:x` is not owned and goes, c2 has no entry and starts full, and
  // 'yes' is no boolean and becomes true.
  Object.assign(career, { energy: { enabled: 'yes', vehicles: { 'taxi:c1': { level: 1.7 }, 'taxi:x': { level: 1 } } } })
  Object.assign(career, { freight: { owned: ['freight_van', 'cart'] }, bus: { ownedVehicles: 'all' } })
  expect(migrateCareer(career)).toMatchObject({ enabled: true, homeCharger: false, totals: { paidMinor: 0 } })
  expect(career.energy!.vehicles).toEqual({
    'taxi:c1': { level: 1 },
    'taxi:c2': { level: 1 },
    'freight:freight_van': { level: 1 },
  })
  expect(shouldEnable(newCareer(), { service: 'taxi' })).toBe(true)
  expect(shouldEnable(newCareer(), { service: 'taxi', daily: true })).toBe(false)
  expect(shouldEnable(newCareer(), { service: 'delivery' })).toBe(false)
  career.energy!.enabled = false
  expect(shouldEnable(career, { service: 'taxi' })).toBe(false)
})

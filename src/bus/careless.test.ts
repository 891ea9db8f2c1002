// The inspector must never refuse what the rules wrote: one refusal would stop the saves of all careers.
import { expect, test } from 'vitest'
import type { Save } from '../career/record'
import { clone } from '../core/plain-data'
import { pick, type Random, rng } from '../core/random'
import { newShift } from '../energy/records'
import { newCompany, TestDriver } from './company.fixture'
import { storeItems } from './config'
import { energyFill, purchase, selectRoute } from './depot'
import { horn } from './fun/fun'
import { inspect } from './inspect/save'
import { routeIds, routeUnlocked } from './routes'
import { collect } from './service/experience'
import { isActive } from './service/result'
import { settle } from './settle'
import { start } from './start-run'

/**
 * The inspector gets a copy, so whatever it does to its argument cannot disturb the run under way.
 */
function expectSound(save: Save): void {
  const { reason } = inspect(clone(save))
  if (reason) expect.fail(reason)
}

/** Neither survives the storage. */
function expectStorable(save: Save): void {
  const lost: string[] = []
  // The replacer serves only as a visitor: `JSON.stringify` calls it for each key at every depth,
  // before it drops an undefined value or writes NaN and Infinity as null. Returning the value
  // unchanged keeps the descent going. Keys are collected so that a failure names them.
  JSON.stringify([save.career.bus, save.career.led, save.shift], (key, value) => {
    if (value === undefined || (typeof value === 'number' && !Number.isFinite(value))) lost.push(key)
    return value
  })
  expect(lost).toEqual([])
}

/**
 * Ties three records together: the cash in hand, the ledger `led` and the company's totals. The
 * ledger counts in yuan and the totals in units of 0.1 yuan, hence the division: a `netMinor` of
 * 1250 with 50 of depot energy must match a `net` of 120. The sums are fractions added up over
 * many runs, so they are compared to five decimals and not for equality.
 */
function expectBalanced({ career }: Save): void {
  const { open, net, sp, bus: sums } = career.led!
  const { totals } = career.bus!
  const spent = Object.values(sp).reduce((sum, yuan) => sum + yuan, 0)
  expect(career.cash).toBeCloseTo(open + net - spent, 5)
  expect(totals).toMatchObject(sums!)
  expect(net).toBeCloseTo((totals.netMinor - (totals.depotEnergyMinor ?? 0)) / 10, 5)
}

/**
 * Gives `horn` one and the same target at each call, and agrees to whatever it commits.
 */
const ANYONE = { peek: () => [1], commit: () => true }

/**
 * Does one random thing that a careful driver would not. The choices are functions, so only the
 * one picked runs and draws further numbers. All chance comes from `R`, so a seed repeats the same
 * blunders.
 */
function blunder(driver: TestDriver, R: Random): void {
  const { run, service } = driver
  const calm = { runId: run.runId, gear: 'D', speedMps: 0, limitMps: 10, doorsClosed: true, ended: false }
  pick<() => unknown>(R, [
    () => driver.press(),
    () => driver.recover(),
    () => R() < 0.4 && driver.skipStop(),
    () => driver.hold(R() * 3),
    () => driver.hold(1, -2),
    () => driver.hold(0.5, 9, { acc: -7, alat: 5 * R() }),
    () => driver.hold(1, 0, { offRoute: true }),
    () => driver.mistake(pick(R, ['scrape', 'crash', 'bump', 'red']), Math.floor(R() * 3)),
    () => Object.assign(driver.p, { x: pick(R, [0.5, 3.4, 3.6, 4.2]), psi: pick(R, [0, 0.02, -0.05]) }),
    () => collect(service),
    () => horn(run.fun!, { runId: run.runId, source: 'keyboard-h' }, calm, ANYONE),
    () => {
      // Written straight into the run, not through the service. A treat that is already there
      // stays, while the tow is replaced by an equal one, so its count remains 1 however often
      // this is picked.
      const { minor, q, id } = pick(R, storeItems)
      run.treat ??= { minor, q, station: run.door.stationIndex, item: id }
      run.tow = { minor: 440, count: 1 }
    },
  ])()
}

function driveCarelessly(save: Save, R: Random): void {
  const driver = new TestDriver(save)
  const { run } = driver
  // Twice the driver's usual step, to get through many runs quickly.
  driver.dt = 0.5
  driver.onCheckpoint = () => expectSound(save)
  // The chance of a blunder in each step. At 0.02 it rises to 0.08 while the service is locked; at
  // 0 the run is driven without any.
  const carelessness = pick(R, [0, 0.02, 0.06])
  // About three runs in ten are broken off at some moment within the first 600 seconds, so that
  // incomplete runs get settled as well.
  const patience = R() < 0.3 ? R() * 600 : Infinity
  while (isActive(run) && run.elapsedSeconds < patience) {
    // Most can go wrong at a stop.
    if (R() < carelessness * (driver.service.locked() ? 4 : 1)) {
      blunder(driver, R)
      expectSound(save)
    }
    // He has no way back to a stop that he overshot but to drive on.
    else if (driver.ahead < -4 && !driver.service.locked()) driver.skipStop()
    else driver.act()
  }
  expectStorable(save)
}

/**
 * A purchase or a fill may be refused for these three reasons. Any other error has another code or
 * none, and fails the test.
 */
function attempt(operation: () => unknown): void {
  try {
    operation()
  } catch (error) {
    expect(['bus-locked', 'bus-funds', 'bus-energy']).toContain((error as { code?: string }).code)
  }
}

test.each([1, 2, 3])('a careless career stays sound, and its books agree (seed %i)', seed => {
  const R = rng(seed)
  let save = newCompany(3000)
  const driven = new Set<string>()
  for (let runs = 0; runs < 20; runs++) {
    const { bus } = save.career
    const open = routeIds.filter(id => routeUnlocked(bus, id))
    // Prefers an open line that has not been driven yet. Once there is none, it returns to one of
    // the first two, so that their records grow over several runs.
    selectRoute(save, open.find(id => !driven.has(id)) ?? pick(R, open.slice(0, 2)))
    attempt(() => purchase(save, 'bus_large'))
    attempt(() => energyFill(save, 'bus_short'))
    const run = start(save, pick(R, ['peak', 'offpeak']), { vehicleId: pick(R, bus!.ownedVehicles) })
    driven.add(run.routeId).add(run.vehicleId)
    if (R() < 0.5)
      Object.assign(save.shift!, { energy: { ...newShift(save.career, `bus:${run.vehicleId}`), level: 0.7 } })
    driveCarelessly(save, R)
    // Settlement works on a copy, as after a reload. `run` still belongs to the old object, but
    // its `complete` no longer changes.
    save = clone(save)
    settle(save, run.complete)
    expectSound(save)
    expectStorable(save)
    expectBalanced(save)
  }
  // Guards the test itself: every line and both buses must have had their turn. Digits sort before
  // letters, so the line ids come ahead of the vehicles.
  expect([...driven].sort()).toEqual([...routeIds, 'bus_large', 'bus_short'])
  expect(save.career.bus!.routes[101].cycle.id).toBeGreaterThan(1)
})

test('a run that goes on from the text of every checkpoint ends as the unbroken one', () => {
  const begun = newCompany()
  selectRoute(begun, '202')
  start(begun, 'peak')
  // Copied before anything is driven, so that both runs begin from the same state.
  const unbroken = clone(begun)
  new TestDriver(unbroken).until()

  let save = begun
  let reloads = 0
  // The condition and the body each build a new driver, so nothing passes from one leg to the next
  // except the save.
  for (; isActive(new TestDriver(save).run); reloads++) {
    const driver = new TestDriver(save)
    let stored: Save | undefined
    driver.onCheckpoint = () => {
      stored = clone(save)
    }
    driver.until(() => !!stored)
    // Everything after the checkpoint is thrown away with the old driver. This needs the step that
    // ends the run to be a checkpoint too: otherwise `stored` would still be unset here.
    save = stored!
  }
  // Makes sure that the run really was interrupted often, since a single leg would prove nothing.
  expect(reloads).toBeGreaterThan(60)
  expect(save).toEqual(clone(unbroken))
  expect(settle(save, true)).toEqual(settle(unbroken, true))
})

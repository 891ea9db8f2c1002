import { describe, expect, test } from 'vitest'
import { runningCompany, TestDriver } from '../company.fixture'
import { inspect } from '../inspect/save'
import { doorZ } from '../service/door-pose'
import { settle } from '../settle'
import { funView, type HornContext, horn } from './fun'
import { onePassView } from './skill'

/** 60 m before the second stop. */
function nearStop(dt = 0.25): TestDriver {
  const driver = new TestDriver(runningCompany()).serveUpTo(1)
  // The step length changes only here, after the way to this point has been driven with the
  // driver's own.
  driver.until(() => driver.ahead < 60).dt = dt
  return driver
}

const rollTo = (driver: TestDriver, ahead: number, v = 4): void => {
  // Whole steps can overshoot the mark by up to 4 m/s times `dt`, which is 1 m at the default
  // step.
  while (driver.ahead > ahead) driver.step(v)
}

/**
 * Keys keep the order in which they were booked, so the lists expected below are also in order of
 * award.
 */
const awarded = ({ run }: TestDriver): string[] => Object.keys(run.fun!.awarded).map(key => key.slice('bus-1:'.length))

describe.each([30, 60])('an approach at %i steps a second', rate => {
  // The speed falls by 5 m/s each second, from 4 to about 2 m/s within 0.4 s.
  const stab = (driver: TestDriver, seconds: number) => {
    for (let t = 0; t < seconds; t += driver.dt) driver.step(4 - 5 * t)
  }
  const judged = (drive: (driver: TestDriver) => void) => (driver: TestDriver) => {
    // Only an explicit `false` turns the judgement of braking off, so a missing field turns it on.
    delete driver.run.fun!.rules.judgeBrake
    drive(driver)
  }

  // The pairs lie on either side of a limit: backing for 0.9 s at 1 m/s makes 0.9 m and passes,
  // 1.2 m doesn't. After a scrape the swerve changes nothing, as `spoil` keeps the first reason.
  test.each([
    ['that is smooth', () => {}, ''],
    ['that backs up 0.9 m', it => it.hold(0.9, -1), ''],
    ['that backs up 1.2 m', it => it.hold(1.2, -1), '本站倒车超过 1 米'],
    ['with a twitch', it => it.hold(0.1, 4, { alat: 2.5 }), ''],
    ['with a swerve', it => it.hold(0.3, 4, { alat: 2.5 }), '本站进站有急转'],
    ['with hard braking', it => stab(it, 0.4), ''],
    ['with hard braking, by the older rules', judged(it => stab(it, 0.4)), '本站进站有急刹'],
    ['with a short stab, by the older rules', judged(it => stab(it, 0.09)), ''],
    ['with a scrape, then a swerve', it => [it.mistake('scrape', 1), it.hold(0.3, 4, { alat: 3 })], '本站进站有剐蹭'],
    ['with a jump', it => it.step(200), '本站进站时回过线路'],
  ] as [string, (driver: TestDriver) => unknown, string][])('%s', (_, drive, issue) => {
    const driver = nearStop(1 / rate)
    rollTo(driver, 25)
    drive(driver)
    rollTo(driver, 0.5)
    driver.hold(1)
    const message = issue ? `正常停靠 · ${issue}，可以开门` : '优秀停靠，可以开门'
    expect(driver.service.eligibility().message).toBe(message)
    const stops = awarded(driver.serveUpTo(2)).filter(key => key.includes('stop'))
    expect(stops).toEqual(issue ? [] : ['excellent-stop:1', 'smooth-stop:1'])
  })

  test('at a crawl', () => {
    const driver = nearStop(1 / rate)
    // At 1.9 m/s the window never becomes bad, but its top speed stays below `minimumSpeed`, and
    // `stopIssue` then answers slow.
    rollTo(driver, 0.5, 1.9)
    driver.hold(1)
    expect(driver.service.eligibility().message).toBe('正常停靠 · 本站进站太慢，可以开门')
  })
})

test('the challenge of the excellent stops follows the bus into the stop, and is won once', () => {
  const driver = nearStop()
  const { run, service } = driver
  const state = () =>
    onePassView(run, service.eligibility(), doorZ(service.world, driver.p, service.vehicle.body)).state
  const seen = new Set<string>()
  // `add` returns the Set, which is truthy, so the state is noted at every check and only the stop
  // index ends the drive.
  driver.until(() => !!seen.add(state()) && run.nextStopIndex === 2)
  expect([...seen]).toEqual(['hidden', 'approach', 'adjust', 'ready'])
  driver.serveUpTo(6)
  // The first stop has no approach to judge; stops 1 to 5 make the combo of 5.
  expect([state(), funView(run)!.combo]).toEqual(['complete', 5])
  expect(awarded(driver).filter(key => key.startsWith('challenge:one'))).toHaveLength(1)
})

test('a turn and a leg are clean without a mistake on them; a grave one ends the combo', () => {
  const driver = nearStop().serveUpTo(2)
  driver.until(() => driver.p.z > 1050).hold(0.25, 10, { alat: 2.5 })
  driver.until(() => driver.p.z > 1300).mistake('red', 1)
  expect(driver.run.fun!.skill).toMatchObject({ combo: 0, bestCombo: 1 })
  // Leg 1 had both the swerve and the red light, so it is missing while the legs around it count.
  expect(awarded(driver.serveUpTo(4)).filter(key => key.startsWith('clean'))).toEqual([
    'clean-leg:0',
    'clean-turn:101-junction-1',
    'clean-leg:2',
  ])
})

test('an excellent stop charges by the load, at least as if half the seats were taken', () => {
  const driver = nearStop().serveUpTo(2)
  // With 8 of 20 aboard the share of 0.4 is raised to 0.5, and 30 points charge 30 * 2 * 0.5 = 30;
  // with 14 aboard they charge 42.
  const load = Math.max(0.5, driver.service.onboardCount() / 20)
  // With the leg behind it.
  expect(driver.effects).toMatchObject([{ kind: 'awards', chargedPoints: expect.closeTo((20 + 5 + 5) * 2 * load) }])
})

describe('the king', () => {
  const NOW: HornContext = { runId: 'bus-1', gear: 'D', speedMps: 10, limitMps: 10, doorsClosed: true, ended: false }
  const HUB = { runId: 'bus-1', source: 'wheel-hub' }
  // Each boolean stands for a car and is also its answer: `commit` hands it back, and true makes
  // way.
  const cars = (...willing: boolean[]) => ({ peek: () => willing, commit: (it: boolean) => it })

  function charged() {
    const driver = nearStop()
    const fun = driver.run.fun!
    driver.until(() => fun.king.phase === 'ready')
    return { driver, fun }
  }

  test('comes only at a horn that can move somebody', () => {
    const { driver, fun } = charged()
    // `accept` adds what the king reports award by award and the summary of the awards last.
    expect(driver.effects.slice(-2).map(({ kind }) => kind)).toEqual(['ready', 'awards'])
    const reason = (command: object, now: object, port = cars(true)) =>
      horn(fun, { ...HUB, ...command }, { ...NOW, ...now }, port).reason
    // The order matters. The first seven calls are refused and leave the king ready; the eighth
    // gets past an unwilling car and activates him, so the same horn right after finds him not
    // ready.
    expect([
      reason({ runId: 'bus-0' }, {}),
      reason({}, { ended: true }),
      reason({}, { doorsClosed: false }),
      reason({}, { gear: 'R' }),
      reason({}, { speedMps: 10.1 }),
      reason({ source: 'flash' }, {}),
      reason({}, {}, cars(false)),
      reason({}, {}, cars(false, true)),
      reason({}, {}),
    ]).toEqual([
      ...['STALE_RUN', 'RUN_ENDED', 'DOOR_OPEN', 'REVERSE', 'TOO_FAST', 'NOT_READY', 'NO_SAFE_TARGET'],
      ...[undefined, 'NOT_READY'],
    ])
  })

  test('reigns ten seconds or until a scrape, three times a run', () => {
    const { driver, fun } = charged()
    horn(fun, HUB, NOW, cars(true))
    driver.hold(4)
    // Of ten seconds six are left, hence 60 percent.
    expect(funView(driver.run)).toMatchObject({ phase: 'active', percent: 60 })
    driver.hold(6)
    expect([driver.effects.at(-1), fun.king.phase]).toEqual([{ kind: 'ended', reason: 'expired' }, 'charging'])

    // Two uses are written in by hand instead of driven, so the next horn is the third and last.
    Object.assign(fun.king, { phase: 'ready', value: 100, uses: 2 })
    horn(fun, HUB, NOW, cars(true))
    driver.mistake('scrape', 1)
    expect([driver.effects.at(-1), fun.king.phase]).toEqual([{ kind: 'ended', reason: 'quality' }, 'exhausted'])
    // The limit is tested before the phase, so a spent king answers with it and not with
    // NOT_READY.
    expect([horn(fun, HUB, NOW, cars(true)).reason, inspect(driver.save).reason]).toEqual(['LIMIT_REACHED', ''])
  })
})

test.each([
  ['a hard turn', 'turn', true],
  ['a red light', 'red', false],
])('with %s, a calm run on time is won: %s %s', (_, kind, done) => {
  const driver = new TestDriver(runningCompany('offpeak'))
  driver.serveUpTo(1).mistake(kind, 1)
  // `until` without a condition drives to the end of the run, which is then settled as complete.
  // The challenge is found by its place, so its kind is checked as well.
  expect(settle(driver.until().save, true).fun!.challenges[1]).toMatchObject({ kind: 'calm-on-time', done })
})

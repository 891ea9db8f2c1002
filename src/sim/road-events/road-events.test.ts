/*
 * Puts single road events before a player on a street without ordinary traffic, and checks what
 * they do to the score, the counters and the messages told. A test usually takes its sim from
 * `street`, where the lottery is held off, spawns the event by hand and drives on with `cruise`
 * until a condition holds. Positions, speeds and phases are written straight into the sim between
 * steps, so the order of writes and steps matters.
 */
import { describe, expect, test } from 'vitest'
import type { Career, DailyRun } from '../../career/record'
import type { TaxiOrder } from '../../taxi/types'
import type { Emit } from '../events'
import { Sim, type SimOptions } from '../sim'
import type { DriveInput } from '../state'
import { brake, coast, dayShift, StraightWorld, TICK, testOptions, trafficCar } from '../test-drive.fixture'
import { aloneAtJunction } from '../traffic/city-tour.fixture'
import { withoutTaxi } from '../without-taxi'

/** Only those drive there whom a test or an event puts there. */
class Street extends Sim {
  override fillRoad(): void {}
  override density = () => 0
  override oncTick(): void {}
  override orders(): void {}
}

function street(seed = 1, more: Partial<SimOptions> = { world: new StraightWorld(1) }) {
  const told: string[] = []
  const emit: Emit = (type, ...[value]) => void told.push(type === 'toast' ? `${value}` : `${type} ${value}`)
  const sim = new Street(testOptions(seed, { emit, career: { score: 4.8 } as Career, ...more }))
  sim.world.ensure(2000)
  Object.assign(sim.p, { z: 400, v: 12 })
  // The lottery counts this down and draws at zero. So far away, it can't add an event of its own
  // to the one a test spawns.
  Object.assign(sim.eventState, { nextIn: 1e9 })
  Object.assign(sim.playState, { raceIn: 1e9 })
  return { sim, told }
}

/** Holds the speed until something is so, at most a minute and a half. */
function cruise(sim: Sim, until: () => unknown, v = sim.p.v, each = (): DriveInput => coast): void {
  // The default speed is read once, at the call, and written again before each step, so neither
  // braking nor a collision slows the player for longer than one step.
  for (let step = 0; !until(); step++) {
    if (step > 90 / TICK) throw new Error('It never came to that')
    sim.p.v = v
    sim.step(TICK, each())
  }
}

describe('the ambulance', () => {
  // A car's `z` is its rear end: at -24 the front of this 11 m bus is 13 m behind `p.z`, at -12
  // only 1 m, which puts it beside the player.
  const escort = (sim: Sim, ahead: number, x: number) =>
    sim.cars.push(trafficCar({ z: sim.p.z + ahead, x, v: 12, vd: 12, len: 11, type: 'bus', parked: true }))

  test.each<[string, (sim: Sim) => void, number, boolean]>([
    ['makes way', sim => Object.assign(sim.p, { x: 0 }), 4.81, true],
    ['stays, and is overtaken', () => {}, 4.8, true],
    ['stays where only he could move over', sim => escort(sim, -24, 0), 4.77, false],
    ['is boxed in', sim => escort(sim, -12, 0), 4.8, true],
  ])('a driver who %s', (_, act, score, passed) => {
    const { sim } = street()
    sim.spawnAmb()
    cruise(sim, () => sim.eventState.ambulance.win > 1)
    act(sim)
    cruise(sim, () => sim.t > 30)
    expect([sim.career.score, sim.eventState.ambulance.passed]).toEqual([expect.closeTo(score), passed])
  })

  test('costs nothing at a red light, nor at a pickup', () => {
    const atRed = aloneAtJunction({ before: 2, x: 3.5, phase: 48 }, { career: { score: 4.8 } as Career })
    atRed.it.cycle = 200
    const atKerb = street()
    atKerb.sim.order = { stage: 'pickup', z: 430 } as TaxiOrder
    for (const { sim } of [atRed, atKerb]) {
      sim.p.v = 0
      sim.spawnAmb()
      sim.cars.push(trafficCar({ z: sim.p.z - 24, x: 0, vd: 0, len: 11, parked: true }))
      cruise(
        sim,
        () => sim.t > 30,
        0,
        () => brake,
      )
      // The last value shows that the ambulance did come up close behind. Without it, a `stuck` of
      // 0 would prove nothing.
      expect([sim.career.score, sim.eventState.ambulance.stuck, sim.p.z - sim.amb!.z < 20]).toEqual([4.8, 0, true])
    }
  })

  test('can stop behind a queue where it appears', () => {
    const { sim } = street()
    sim.p.v = 0
    sim.cars.push(trafficCar({ z: sim.p.z - 106.5, vd: 0 }))
    sim.spawnAmb()
    const speeds = [sim.amb!.v]
    // `push` returns the new length, so the condition itself records a speed before each step and
    // ends the drive after 200 of them.
    cruise(sim, () => speeds.push(sim.amb!.v) > 200)
    expect(Math.max(...speeds.slice(1).map((v, i) => speeds[i] - v))).toBeLessThan(0.2)
  })

  test('falls silent when it is gone', () => {
    const { sim, told } = street()
    sim.spawnAmb()
    cruise(sim, () => !sim.amb)
    expect([told.filter(text => text.startsWith('siren')), sim.cars]).toEqual([['siren true', 'siren false'], []])
  })
})

describe('the delivery rider', () => {
  /** A street with a shop ahead, from which he is about to come. */
  function riderAhead(v: number, x: number) {
    const { sim, told } = street(3, {})
    const { world, p } = sim
    world.obst = []
    Object.assign(p, { v, x })
    const isPlain = () => world.segs.slice(p.z / 5, p.z / 5 + 60).every(s => !s.inter && Math.abs(s.curve) < 0.01)
    // `spawnEbike` also returns true when it gives up without a rider, so only `sim.ebike` tells
    // whether one came. Speed and lane are set before, because they decide his trigger distance
    // and his `tx`.
    for (; !sim.ebike; p.z += 10) if (isPlain()) sim.spawnEbike()
    sim.noteFront()
    return { sim, told, bike: sim.ebike }
  }

  // At 40 km/h he sets off 38 m ahead, the least, since 11.1 * 3.2 is only 35.6. At 80 km/h, bound
  // for 0.9, it is 22.2 * (3.2 + 5.35 / 3.2 * 0.7), about 97 m.
  test.each([
    [40, 3.5],
    [80, 0],
  ])('leaves a driver at %i km/h time to brake, and that is a move of style', (kmh, x) => {
    const { sim, bike } = riderAhead(kmh / 3.6, x)
    cruise(sim, () => bike.x < 5.25)
    const seen = sim.t
    cruise(sim, () => sim.t > seen + 1)
    // The player brakes within v² / 10 + 10 m, about 22 m at 40 km/h, but not below the rider's
    // own 5.5 m/s.
    while (!bike.done) sim.step(TICK, sim.p.v > 5.5 && bike.z - sim.frontZ() < 0.1 * sim.p.v ** 2 + 10 ? brake : coast)
    expect([bike.hurt, sim.shift.today.dodge]).toEqual([false, 1])
  })

  test('is a reason for the emergency brake in the lane, and none back on the sidewalk', () => {
    const { sim, bike } = riderAhead(18, 3.5)
    cruise(sim, () => bike.z - sim.frontZ() < 8)
    expect(sim.assistThreat(null)?.o).toBe(bike)
    cruise(sim, () => bike.done && bike.v === 0, 0)
    Object.assign(sim.p, { z: bike.z - 7, x: 3.6, psi: 0.25, v: 10 })
    expect(sim.assistThreat(null)).toBeNull()
    // With nothing else changed he is a threat again: it is `done` that rules him out, not his
    // place on the sidewalk.
    bike.done = false
    expect(sim.assistThreat(null)?.o).toBe(bike)
  })

  test('is back at the kerb before a junction, out of the way of those who turn there', () => {
    const { sim, bike } = riderAhead(5, 3.5)
    const { zStop } = sim.world.nextInter(bike.z)!
    sim.p.z = zStop - 70
    sim.noteFront()
    // The distance to the line, 25 m less his length, falls below `LEAVES` long before the 5 s of
    // `dur` are over, so the junction ends his ride.
    Object.assign(bike, { z: zStop - 25, x: 3.3, tx: 3.3, v: 5.5, phase: 'ride', t: 0, dur: 5 })
    cruise(sim, () => bike.phase === 'out' && bike.v === 0, 0)
    expect(bike.z + bike.len).toBeLessThan(zStop)
    cruise(sim, () => bike.x > 6.2, 0)
  })

  test('is not driven through by a car that drives itself', () => {
    const { sim, bike } = riderAhead(18, 3.5)
    // The same rider is met twice: upright he leaves the player 1 m/s, already on the ground he
    // stops him.
    for (const hit of [false, true]) {
      Object.assign(bike, { z: sim.frontZ() - 0.5, x: 3.3, hit })
      sim.p.v = 18
      sim.laneCollide()
      expect([bike.hit, bike.z > sim.frontZ(), sim.p.v]).toEqual([true, true, hit ? 0 : 1])
    }
  })

  test('lies for three seconds when he is hit, and goes back to the kerb without a reward', () => {
    const { sim, bike } = riderAhead(18, 3.5)
    cruise(sim, () => bike.hit)
    const hit = sim.t
    cruise(sim, () => !bike.hit, 0)
    expect(sim.t - hit).toBeCloseTo(3, 1)
    cruise(sim, () => sim.t > hit + 10, 0)
    expect([bike.x, bike.v, sim.shift.today.dodge, sim.shift.today.crashes]).toEqual([6.25, 0, undefined, 1])
  })
})

test('roadworks are announced once, and only in the lane of the player', () => {
  const { sim, told } = street()
  // The differing `z` tells the two sites apart: 563.5 is the one at x 3.5. The other is 3.5 m
  // beside the player, more than the 1.8 m that count.
  sim.world.obst = [0, 3.5].map(x => ({ kind: 'work', z: 560 + x, x, v: 0, len: 20, w: 3, parked: true }))
  cruise(sim, () => told.includes('前方施工占道，请提前变道'))
  expect(563.5 - sim.frontZ()).toBeCloseTo(140, 0)
  cruise(sim, () => sim.p.z > 500)
  expect(told.filter(text => text.includes('施工'))).toHaveLength(1)
})

test.each([
  ['stays calm', '', '不跟路怒较劲'],
  ['honks only while he is tailed', 'tail', '不跟路怒较劲'],
  ['honks when the other cuts in', 'cut', '跟路怒较劲不值得'],
])('a driver who %s sees the rage driver off', (_, honksIn, end) => {
  const { sim, told } = street()
  sim.spawnRage()
  const phases = new Set<string>()
  let hardest = 0
  while (sim.rage && sim.t < 90) {
    const { v } = sim.rage.car
    phases.add(sim.rage.phase)
    if (sim.rage.phase === honksIn) sim.honk()
    // Ten is below `FIGHT.v`, so following him closely after the cut doesn't add to `chase` and
    // provoke him. Only the honking may decide the ending.
    sim.p.v = sim.rage.cut ? 10 : 12
    sim.step(TICK, coast)
    if (sim.rage) hardest = Math.max(hardest, Math.abs(sim.rage.car.v - v))
  }
  expect(hardest).toBeLessThan(0.5)
  expect([...phases]).toEqual(['come', 'tail', 'pass', 'cut', 'away'])
  // The pattern fits both endings, so this also proves that just one of them was told.
  expect(told.filter(text => /^不?跟路怒/.test(text))).toEqual([expect.stringContaining(end)])
  expect([sim.eventState.hasRaged, sim.cars[0].rage, sim.shift.today.crashes]).toEqual([true, false, undefined])
})

test('a fast and a slow driver of one challenge draw the same events', () => {
  // The speed also serves as the sim's seed, so the two sims differ in that as well. What they
  // share is the seed in `daily`.
  const drawn = [20, 8].map(v => {
    const daily = { seed: 20261226, n: 0, e: 0 } as DailyRun
    const { sim } = street(v, { world: new StraightWorld(1), shift: dayShift({ daily, end: 1e6 }) })
    const countdowns: number[] = []
    Object.assign(sim.eventState, { nextIn: 1, noAmbulanceUntil: 0 })
    sim.spawnAmb = () => {
      sim.t += 400
    }
    for (let step = 0; countdowns.length < 8; step++) {
      // The slow one stands half of the time.
      sim.p.v = v < 10 && step % 100 < 50 ? 0 : v
      // `e` is copied before the call. A look at an unsuitable moment sets `nextIn` to 3 without
      // spending a number, and such countdowns must not be recorded.
      const { e } = daily
      sim.events(0.1)
      if (daily.e > e) countdowns.push(sim.eventState.nextIn)
    }
    return countdowns
  })
  expect(drawn[0]).toEqual(drawn[1])
})

test('a drive without fares meets none of this', () => {
  class Bus extends Street {}
  withoutTaxi(Bus)
  const sim = new Bus(testOptions(1, { world: new StraightWorld(1) }))
  sim.p.v = 12
  Object.assign(sim.eventState, { nextIn: 0 })
  sim.step(TICK, coast)
  // Had the lottery run, `nextIn` would have gone below zero and been set anew, so an unchanged 0
  // shows that it didn't.
  expect([sim.eventState.nextIn, sim.canBeAngered(trafficCar({}))]).toEqual([0, false])
})

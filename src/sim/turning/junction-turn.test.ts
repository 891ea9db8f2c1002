/*
 * Follows a turn from the moved wheel to the cross street: whether a direction is decided, which
 * line is chosen and how the car is carried along it. The helper at places a car near the first
 * junction of a seeded road and collects the messages. Tests then either call one decision
 * directly or step the whole sim and compare world poses, because the road coordinates belong to a
 * road that the decision itself bends.
 */
import { describe, expect, it, test } from 'vitest'
import { wrapAngle } from '../../core/math'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import type { Sim } from '../sim'
import type { Player } from '../state'
import { coast, drive, gas, TICK, testDrive, trafficCar } from '../test-drive.fixture'
import { selectTurnPath } from './choose-line'

/** A car whose front is `d` metres behind the stop line of the first junction. */
function at(seed: number, d: number, more: Partial<Player> = {}): { sim: Sim; it: Intersection; told: string[] } {
  const told: string[] = []
  const sim = testDrive(seed, {
    emit: (type, ...values) => {
      if (type === 'toast' || type === 'nav-voice') told.push(String(values[0]))
    },
  })
  sim.world.ensure(300)
  const it = sim.world.inters[0]
  // The front is 2 m ahead of p.z, so d = -10 puts p.z 12 m before the stop line. The fields in
  // more come last and win over these defaults.
  Object.assign(sim.p, { z: it.zStop - 2 + d, x: 0, v: 12, ...more })
  return { sim, it, told }
}

/**
 * Holds just a few fields, and the cast hides that from the type checker: code that reads another
 * one gets undefined unless the test passes it in more.
 */
const order = (more: Partial<TaxiOrder>) =>
  ({ stage: 'trip', z: 0, destZ: 1500, pen: 0, flags: {}, cd: {}, pax: { dest: '', col: '' }, ...more }) as TaxiOrder

describe('the wheel', () => {
  // After the name: metres of the front behind the stop line, wheel, changes to the car and to the
  // junction, expected direction. Neighbouring rows bracket a limit: a wheel of 0.4 turns at -7 m
  // but not at -10 m, and 0.3 doesn't turn at -7 m either.
  test.each<[string, number, number, Partial<Player>, Partial<Intersection>, Direction | null]>([
    ['changes lanes before the junction', -10, 0.4, { psi: 0.05 }, {}, null],
    ['turns at the junction', -7, 0.4, { psi: 0.05 }, {}, 'R'],
    ['hardly moved means nothing', -7, 0.3, { psi: 0.05 }, {}, null],
    ['turns early from the outermost lane', -20, 0.2, { x: 3, psi: 0.05 }, {}, 'R'],
    ['turns early when the car stands across the road', -20, 0.35, { psi: 0.36 }, {}, 'R'],
    ['against the heading is no turn yet', -7, 0.4, { psi: -0.05 }, {}, null],
    ['may be straight inside, the heading tells', 5, 0, { psi: -0.17 }, {}, 'L'],
    ['means nothing to a car that stands', 5, 0.9, { v: 0.4 }, {}, null],
    ['too late leaves the car on its road', 18, 0.9, {}, {}, 'S'],
    ['leads into no road that is not there', -7, 0.4, { psi: 0.05 }, { noR: true }, null],
    ['is not needed where the road ends', -4, 0, {}, { noS: true }, 'R'],
    ['is not needed where the road ends and turns left', -4, 0, {}, { noS: true, noR: true }, 'L'],
  ])('%s', (_, d, steer, player, junction, dir) => {
    const { sim, it } = at(3, d, { steer, ...player })
    Object.assign(it, junction)
    sim.turnCheck({ ...coast, steer })
    expect(it.dir).toBe(dir)
  })

  it('pulls over to a passenger who waits before the junction', () => {
    const { sim, it } = at(3, -20, { x: 3, psi: 0.05, steer: 0.5 })
    // From the same place and heading a wheel of 0.2 already turns right in the table above; the
    // waiting passenger is what keeps the direction open here.
    sim.order = order({ stage: 'pickup', z: it.zStop })
    sim.turnCheck({ ...coast, steer: 0.5 })
    expect(it.dir).toBeNull()
  })
})

test('a turn ends in a lane of the cross street, on a smooth way, from any lane and at any speed', () => {
  for (const seed of [3, 4]) {
    for (const side of [1, -1]) {
      for (const lane of [-C.LANE, 0, C.LANE]) {
        for (const kmh of [20, 45, 70, 95, 118]) {
          const { sim, it } = at(seed, -60, { x: lane, v: kmh / 3.6 })
          const name = `${kmh} km/h from ${lane} to ${side} on road ${seed}`
          const worst = { jump: 0, bend: 0, onWalk: false }
          while (sim.p.z < it.zEnd + 70) {
            const before = sim.playerPose()
            // The wheel is held from 6 m before the stop line until a direction is decided, then
            // let go, so the line alone has to bring the car around.
            const isNear = !it.dir && sim.p.z + 2 > it.zStop - 6
            sim.step(TICK, { ...coast, steer: isNear ? 0.9 * side : 0, gas: sim.p.v < kmh / 3.6 })
            const now = sim.playerPose()
            const way = Math.hypot(now.x - before.x, now.z - before.z)
            // The way covered in the world has to match the speed. Any difference is a jump, for
            // instance where the road is bent or the line takes over.
            worst.jump = Math.max(worst.jump, Math.abs(way - sim.p.v * TICK))
            worst.bend = Math.max(worst.bend, Math.abs(wrapAngle(now.th - before.th)))
            worst.onWalk ||= sim.onWalk
          }
          expect(worst.jump, name).toBeLessThan(0.03)
          expect(worst.bend, name).toBeLessThan(0.04)
          expect(worst.onWalk, name).toBe(false)
          expect(it.dir, name).toBe(side > 0 ? 'R' : 'L')
          // Distance to the middle of the nearest lane, whichever that is, as a turn may end in
          // another lane than the one it began in.
          expect(Math.abs(sim.p.x - Math.round(sim.p.x / C.LANE) * C.LANE), name).toBeLessThan(0.4)
        }
      }
    }
  }
})

test('whoever turns the wheel late swings wide, and is not spun around', () => {
  for (const d of [9, 13, 16]) {
    for (const side of [1, -1]) {
      for (const x of [-4.8, 0, 4.8]) {
        for (const v of [8, 15, 23]) {
          const { sim, it } = at(3, d, { x, v, steer: 0.2 * side })
          let worst = 0
          for (let i = 0; i < 180; i++) {
            const { th } = sim.playerPose()
            // The wheel is held for 20 steps only; the other 160 show whether the car calms down
            // on its own.
            sim.step(TICK, { ...coast, steer: i < 20 ? 0.5 * side : 0 })
            worst = Math.max(worst, Math.abs(wrapAngle(sim.playerPose().th - th)))
          }
          const name = `at ${v} m/s, ${d} m behind the line, from ${x} to ${side}`
          expect(it.dir, name).toBe(side > 0 ? 'R' : 'L')
          expect(worst, name).toBeLessThan(0.045)
          expect(Math.abs(sim.p.psi), name).toBeLessThan(0.4)
        }
      }
    }
  }
})

test('a fast right turn from the kerb swings into the lanes further out, unless somebody is there', () => {
  const { sim, it } = at(4, -6, { x: C.LANE, v: 17, steer: 0.6, psi: 0.05 })
  // 8 m behind in the middle lane, thus within the 15 m behind the car that must be free before a
  // line may cut across that lane.
  const beside = trafficCar({ z: sim.p.z - 8, x: 0, v: 17 })
  const line = () => selectTurnPath(sim.turningCar(), it, 'R')!
  // The road has to be turned first, since lines are judged on the road as it lies behind the
  // turn. Each call chooses anew and so sees the current cars.
  sim.world.turn(it, 'R')
  // Both lanes are listed because the line into the middle one wasn't good enough and the search
  // went on to the far one.
  expect(line().cross).toEqual([0, -C.LANE])
  expect(line().xs.at(-1)).toBeCloseTo(-C.LANE)
  sim.cars = [beside]
  // The search stops at the first occupied lane, before anything is crossed, and falls back on the
  // line into the car's own lane.
  expect(line().cross).toBeUndefined()
  expect(line().xs.at(-1)).toBeCloseTo(C.LANE)
})

test('a fast car brakes by itself before a turn that the navigation asks for', () => {
  const { sim, it } = at(3, -110, { v: 22 })
  sim.order = order({ plan: { [it.id]: 'R' as const } })
  // The accelerator is held all the time, so the drop from 22 to below 17 m/s is the car's own
  // doing. Without the order the same pedal speeds it up again.
  drive(sim, 5.5, gas)
  expect(sim.p.z).toBeLessThan(it.zStop)
  expect(sim.p.v).toBeLessThan(17)
  sim.order = null
  drive(sim, 1, gas)
  expect(sim.p.v).toBeGreaterThan(17)
})

describe('at full speed', () => {
  it('nobody turns: the car keeps its lane until the wheel is let go', () => {
    // 121 km/h is refused and 118 km/h in the next test is not, so the limit lies between the two.
    const { sim, it, told } = at(3, -6, { v: 121 / 3.6, x: 3.5, steer: 0.6, psi: 0.05 })
    const right = { ...gas, steer: 1 }
    drive(sim, 2, right)
    expect(it.dir).toBe('S')
    expect(told).toContain('车速太快，无法安全转弯，先直行；方向盘回中后可再转向')
    expect(Math.abs(sim.p.x - 3.5)).toBeLessThan(0.8)
    expect(sim.turnState.refused).not.toBeNull()
    // One step without the wheel is enough to lift the refusal.
    drive(sim, TICK, gas)
    expect(sim.turnState.refused).toBeNull()
  })

  it('a little less is enough to turn', () => {
    const { sim, it } = at(3, -6, { v: 118 / 3.6, steer: 0.6, psi: 0.05 })
    drive(sim, TICK, { ...coast, steer: 1 })
    expect(it.dir).toBe('R')
  })
})

test('a wrong turn makes the way longer, and the passenger does not pay for that', () => {
  const { sim, it, told } = at(3, -6, { steer: 0.6, psi: 0.05 })
  const ride = order({ plan: { [it.id]: 'L' as const }, startZ: sim.p.z, expect: 200, km: 5 })
  ride.startClock = sim.shift.clock
  sim.order = ride
  sim.startTripRoute(ride)
  const ahead = ride.destZ - sim.p.z
  drive(sim, TICK, { ...coast, steer: 1 })
  expect(it.dir).toBe('R')
  expect(told.slice(0, 3)).toEqual([expect.stringContaining('走错路口了'), 'nav_reroute', '已偏离导航，绕行路段不加价'])
  // How much the remaining way has grown in this one step. The debt has to match it to within half
  // a metre, while the paid meters hardly move.
  const extra = ride.destZ - sim.p.z - ahead
  expect(extra).toBeGreaterThan(140)
  expect(ride.fareRoute).toMatchObject({ detoured: true, debt: expect.closeTo(extra, 0) })
  expect(ride.fareRoute!.meters).toBeLessThan(1)
  expect(ride.pen).toBe(3)
})

test('whoever turns the road second changes nothing', () => {
  const { sim, it } = at(3, -6)
  sim.applyTurn(it, 'L')
  const { version } = sim.world
  // The unchanged version shows that the road isn't laid a second time, which would shift
  // everything placed along it.
  sim.decide(it, 'R')
  expect([it.dir, sim.world.version]).toEqual(['L', version])
})

// Metres to the side, heading, wheel, expected direction. The wheel points away from the street in
// which the car stands, and the place has to win: 20 m to the right gives R despite a wheel of -1.
test.each([
  [20, 1.57, -1, 'R'],
  [10, 3, -1, 'R'],
  [-15, 1.57, 1, 'L'],
  [-20, 0.1, 1, 'L'],
])('a change of handling %d m into the cross street throws no car', (x, psi, steer, dir) => {
  const { sim, it } = at(3, -3, { v: 0 })
  sim.cars.length = 0
  sim.career.steerReal = true
  // This step opens the junction's frame. Only then are p.z and p.x frame coordinates, so that the
  // next line puts the car 14 m beyond the stop line and x metres aside.
  sim.step(TICK, gas)
  Object.assign(sim.p, { z: it.zStop + 14, x, psi })
  sim.career.steerReal = false
  for (let step = 0; step < 90; step++) {
    const before = sim.playerPose()
    sim.step(TICK, { ...gas, steer })
    const after = sim.playerPose()
    // The first of these steps leaves the frame, and a later one may commit the direction; neither
    // may move the car by more than its own driving does.
    expect(Math.hypot(after.x - before.x, after.z - before.z)).toBeLessThan(0.5)
  }
  expect(it.dir).toBe(dir)
})

test('a change to the real handling in the middle of a turn drops its line', () => {
  const { sim, it } = at(3, 2)
  sim.decide(it, 'R')
  expect(sim.turnState.line).not.toBeNull()
  sim.career.steerReal = true
  // beginJunction clears the line here. lineHere couldn't do it, as it returns early in the real
  // handling and would leave a stale line for a change back.
  sim.step(TICK, gas)
  expect(sim.turnState.line).toBeNull()
})

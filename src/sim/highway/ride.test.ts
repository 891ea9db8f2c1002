// Whole rides over the highway, driven by a simple pilot.
import { describe, expect, test } from 'vitest'
import type { Career } from '../../career/record'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import { distance } from '../contact/boxes'
import { Sim } from '../sim'
import { coast, dayShift, EmptyRoadSim, TICK, testOptions } from '../test-drive.fixture'
import { overlaps, vehicles } from '../traffic/city-tour.fixture'
import { boardForHighway, type Plan, pilot } from './pilot.fixture'
import { isMainLine } from './route'

const MODERN = { bridgeVersion: 1, tunnelVersion: 4, energyVersion: 1, energyStationVersion: 1 }

/**
 * Boards a passenger and starts the meter on a road that is empty unless another Sim is given. The
 * order and route returned are the live objects, so a test sees each stage, miss and toll as the
 * drive changes them.
 */
function ride(seed: number, Drive: typeof Sim = EmptyRoadSim) {
  const toasts: string[] = []
  const voices: unknown[] = []
  const sim = new Drive(
    testOptions(seed, {
      career: { score: 4.8, days: 1 } as Career,
      shift: dayShift({ clock: 8 * 60, end: 1e6, ...MODERN }),
      // Just the first value of an event is taken: the text of a toast, the prompt of a voice.
      emit(type, ...[value]) {
        if (type === 'toast') toasts.push(String(value))
        if (type === 'nav-voice') voices.push(value)
      },
    }),
  )
  boardForHighway(sim, 18, seed)
  const order = sim.order as TaxiOrder
  /** Drives until something holds; the car never jumps. */
  function until(holds: () => unknown, plan?: Plan, watch = () => {}): void {
    for (let steps = 0; !holds(); steps++) {
      // 30,000 steps of 1/60 s are 500 s of driving; the last toasts tell where the ride got
      // stuck.
      if (steps > 60 * 500) throw new Error(`stuck at ${sim.p.z} m on '${sim.hz}': ${toasts.slice(-3)}`)
      const before = sim.playerPose()
      pilot(sim, plan)
      // Even at 40 m/s a step covers just 0.67 m, so more than a metre means that the car was put
      // elsewhere, as by a road laid anew under it.
      if (distance(before, sim.playerPose()) > 1) throw new Error(`a jump at ${sim.p.z} m on '${sim.hz}'`)
      watch()
    }
  }
  const arrive = (plan?: Plan) => until(() => order.stage !== 'trip', plan)
  // Matches anywhere in the text, since a toast may have the resumed meter's notice in front.
  const told = (start: string) => toasts.filter(text => text.includes(start))
  return { sim, order, route: order.hw!, until, arrive, told, voices }
}

test.each([1, 2, 3, 4, 5])(
  'a ride leads through two barriers to the door, and its toll is not the driver’s (%i)',
  seed => {
    const { sim, order, route, arrive, until, told, voices } = ride(seed)
    const guided: string[] = []
    const note = () => {
      const k = sim.hwGuide()?.k
      // Notes a step of the guide only when it changes, which leaves the order of the steps.
      if (k && k !== guided.at(-1)) guided.push(k)
    }
    // The service area is passed by, so 'sa' must not show up among the steps.
    until(() => route.done, { pass: { sa: 1 } }, note)
    arrive()
    expect(guided).toEqual(['on', 'tollIn', 'ramp', 'mrg', 'hw', 'exit', 'off', 'toll'])
    expect(voices).toEqual(['nav_ramp_on', 'nav_exit_far', 'nav_ramp', 'nav_dest'])
    expect([told('ETC 入口抬杆'), told(`ETC 扣费 ¥${route.fee}`), told('守规矩')].map(all => all.length)).toEqual([
      1, 1, 1,
    ])
    expect(order.stage).toBe('arrive')
    expect(sim.hz).toBe('')
    expect(order.flags).toEqual({})
    until(() => order.result)
    expect(order.result!.toll).toBe(route.fee)
    // The toll is noted on the result, yet it neither raises the day's gross nor counts as the
    // driver's cost.
    expect(sim.shift.today.gross).toBe(order.result!.fare)
    expect(sim.shift.today.toll ?? 0).toBe(0)
  },
)

describe('a detour is never paid', () => {
  const paidWay = (plan: Plan, before?: (drive: ReturnType<typeof ride>) => void) => {
    const drive = ride(2)
    // Summed before the drive, as the plan to compare with must not contain a detour.
    const planned = drive.order.fareRoute!.legs.reduce((sum, leg) => sum + leg)
    before?.(drive)
    drive.arrive(plan)
    expect(drive.order.stage).toBe('arrive')
    // A destination may move some metres for its building.
    expect(drive.order.fareRoute!.meters).toBeLessThan(planned + 65)
    // The lower bound catches a meter that stays paused after a miss.
    expect(drive.order.fareRoute!.meters).toBeGreaterThan(0.7 * planned)
    return drive
  }

  // At the third entrance two misses are already counted, so the ride gives up the highway and
  // goes through the city: misses end at 3 and no toll falls due.
  test.each<[string, Plan['pass'], string, number, boolean]>([
    ['the entrance', { on: 1 }, '错过高速入口了', 1, true],
    ['the exit', { off: 1 }, '错过出口了', 1, true],
    ['three entrances', { on: 3 }, '又错过入口了', 3, false],
  ])('who misses %s', (_, pass, text, misses, paysToll) => {
    const { order, route, told } = paidWay({ pass })
    expect(told(text)).toHaveLength(1)
    expect(route.miss).toBe(misses)
    expect(order.toll).toBe(paysToll ? route.fee : 0)
  })

  test('who turns off before the ramp', () => {
    const { route, order, told } = paidWay({}, ({ sim, until }) => {
      const it = sim.world.nextInter(sim.p.z)!
      // The pilot brakes for a goal 4 m before the stop line, but hands over 10 m before it, where
      // the turn is chosen.
      until(() => sim.p.z > it.zStop - 10, { stop: it.zStop - 4 })
      sim.decide(it, 'R')
      while (sim.p.z < it.zEnd + 10) sim.step(TICK, { ...coast, gas: sim.p.v < 5 })
    })
    expect(told('已偏离高速入口')).toHaveLength(1)
    expect(route.extra).toBeGreaterThanOrEqual(150)
    expect(order.toll).toBe(route.fee)
  })
})

test.each([
  ['at most two fifths of a tank', { level: 0.4 }, 1],
  ['more in the tank', { level: 0.9 }, 0],
  ['fuel that is paid by the way', { level: 0.1, offAt: { clock: 480, km: 0 } }, 0],
])('with %s the driver hears of the service area %#', (_, energy, times) => {
  const { sim, route, until, told } = ride(1)
  // The tank is set just before the hint is due, so fuel burnt on the way there cannot change the
  // case; the toast has to come within the next 90 m.
  until(() => sim.p.z > route.sa!.zGore - 390)
  Object.assign(sim.energy!, energy)
  until(() => sim.p.z > route.sa!.zGore - 300)
  expect(told(`${route.sa!.name} · 走最右车道驶入`)).toHaveLength(times)
})

test('a long stop at the service area stays out of the average, and does not hide speeding', () => {
  const average = (cruise: number) => {
    const { sim, order, route, until } = ride(1)
    // The faster run needs a car that reaches 40 m/s, which is 144 km/h.
    sim.car = { ...sim.car, acc: 7, vmax: 45 }
    const stop = route.sa!.zPlaza0 + 120
    until(() => sim.p.z > stop - 5 && sim.p.v < 0.1, { cruise, stop })
    expect(sim.storeBuy('coffee')).toBe(true)
    // The clock moves on without a step, as if he had stood there all the while.
    sim.t += 600
    until(() => route.sec!.done, { cruise })
    return [route.sec!.avg, order.flags.sec] as const
  }
  const [lawful, fast] = [average(30), average(40)]
  // Had the pause been counted, it would have pulled this average down; the fast run shows that
  // the pause does not excuse 144 km/h either.
  expect(lawful[0]).toBeGreaterThan(90)
  expect([lawful[1], fast[1]]).toEqual([undefined, true])
})

// Both limits are inclusive: 25 passes without a remark, 25.1 to 35 brings a reminder, and from
// 35.1 the lawful bonus is lost.
test.each([
  [25, 'ETC 入口抬杆 · 出口按这一路扣高速费', undefined],
  [25.1, 'ETC 入口抬杆 · 出口按这一路扣高速费（ETC 限速 20，下次再慢点）', undefined],
  [35, 'ETC 入口抬杆 · 出口按这一路扣高速费（ETC 限速 20，下次再慢点）', undefined],
  [35.1, 'ETC 车道冲太快了！限速 20，这单没有守法奖励', true],
])('a barrier at %f km/h is told once, however often it is crossed', (kmh, text, flag) => {
  const { sim, order, route, told } = ride(1)
  // Puts the car 5, 2, 8 and 1 m before the barrier in turn: forward, back, and forward once more.
  for (const past of [-3, 0, -6, 1]) {
    // The tiny deduction keeps rounding in the conversion from lifting exactly 25 or 35 km/h over
    // its limit.
    Object.assign(sim.p, { z: route.zTollIn! - 2 + past, v: kmh / 3.6 - 1e-9 })
    sim.tollTick(TICK, order, route)
  }
  expect(told('ETC')).toEqual([text])
  expect(order.flags.tollFast).toBe(flag)
})

test('the arm of the own lane lifts, and no other', () => {
  const { sim, route, until } = ride(1)
  until(() => sim.p.z > route.zTollIn! - 3)
  // Rounded, because the arm may still be moving: from half way up it counts as lifted.
  expect(sim.toll!.lift.map(Math.round)).toEqual([0, 0, 1, 0, 0, 0, 0])
})

describe('beside the lanes of the main line', () => {
  function onMainLine(x: number, psi: number) {
    const drive = ride(1)
    // The measured stretch has begun by then, which puts the car on the main line.
    drive.until(() => drive.route.sec)
    Object.assign(drive.sim.p, { x, psi, v: 25, steer: 0 })
    const hold = (seconds: number, more: object) => {
      for (let t = 0; t < seconds; t += TICK) {
        // Set again before each step, so the given values hold against the car's own motion; what
        // is not given, such as x in the rail test, moves freely.
        Object.assign(drive.sim.p, more)
        drive.sim.step(TICK, coast)
      }
    }
    return { ...drive, hold }
  }

  test('the emergency lane is forgiven for a moment, each time anew', () => {
    const { order, hold } = onMainLine(6.5, 0)
    // Twice 1.4 s on the emergency lane with a spell in the lane between them: 2.8 s in all, but
    // never long enough at a stretch.
    for (const x of [6.5, 3.5, 6.5]) hold(1.4, { x })
    expect(order.flags.shoulder).toBeUndefined()
    // This carries on from the last spell without a break, so 1.6 s in a row are too many.
    hold(0.2, { x: 6.5 })
    expect(order.flags.shoulder).toBe(true)
  })

  // At 25 m/s, 0.03 rad drifts sideways at 0.75 m/s and just leans on the rail; 0.15 rad means 3.7
  // m/s and counts as a crash.
  test.each([
    [7.4, 0.03, undefined],
    [-5, -0.03, undefined],
    [7.4, 0.15, true],
  ])('a rail holds a car at %f m that points %f rad into it', (x, psi, scrapes) => {
    const { sim, order, hold } = onMainLine(x, psi)
    hold(1, { psi })
    expect(sim.p.x).toBeCloseTo(x > 0 ? 7.5 : -5.1)
    expect(order.flags.crash).toBe(scrapes)
  })
})

test('a tow on ramp, plaza, main line or service area, and a tank that runs dry, leave a ride that goes on', () => {
  const { sim, order, route, until, arrive } = ride(2)
  // These places can be read once, as the pilot takes every ramp here and no passed fork lays the
  // road anew.
  const { gOn, zTollIn, zSec0, sa, zToll } = route
  for (const stop of [gOn!.z + 100, zTollIn! - 5, zSec0! + 90, sa!.zPlaza0 + 60, zToll! + 20]) {
    until(() => sim.p.z > stop - 5 && sim.p.v < 0.1, { stop })
    // Leaves the car askew, so that the tow has to set it straight within the kerbs.
    sim.p.psi = 0.6
    expect(sim.towRescue(), `at ${stop} m on '${sim.hz}'`).toMatchObject({ ok: true })
    expect(sim.curbOutside(sim.playerPose(), sim.p.z)).toBe(0)
    if (sim.hz !== 'hw') continue
    sim.energy!.level = 0
    until(() => sim.energy!.stranded)
    expect(sim.energyRescue()).toBe(true)
  }
  arrive()
  expect([order.stage, order.toll]).toEqual(['arrive', route.fee])
})

test('when a ride ends on the highway, the next passenger waits in town, also behind a missed exit', () => {
  const { sim, route, until } = ride(3)
  until(() => route.sec)
  // Ends the ride by hand on the main line; the next order has no highway of its own, while the
  // road still has its exit ahead.
  sim.order = null
  Object.assign(sim, { offer: sim.makeOffer() })
  sim.accept()
  until(() => route.miss, { pass: { off: 1 } })
  // Read from the route at each step, as the missed exit may have moved the town. Without a plan
  // the pilot now takes the next exit.
  until(() => sim.p.z > route.zCity!)
  expect(sim.order!.z).toBeGreaterThan(route.zCity!)
})

test.each([1, 2, 3, 4, 5, 6])(
  'in traffic nobody overlaps, leaves the pavement, or stands on the main line (%i)',
  seed => {
    const { sim, route, until } = ride(seed, Sim)
    const types = new Set<string>()
    const faults = new Set<string>()
    let steps = 0
    const watch = () => {
      // Looks at every tenth step, and only while the player is on some part of the highway.
      if (steps++ % 10 || !sim.hz) return
      for (const [a, b] of overlaps(vehicles(sim))) faults.add(`${a.kind} in ${b.kind}`)
      for (const car of sim.cars) {
        const s = sim.world.segAt(car.z + car.len / 2)
        if (isMainLine(car.hz)) types.add(car.type)
        if (s?.hw === 'hw' && car.v < 1) faults.add(`${car.type} stands`)
        // Stretches with a barrier are left out. Elsewhere a car's middle must stay half a metre
        // inside the left edge, which belongs to the segment, and within the fixed right one.
        if (s?.hw && !s.zb && (car.x < s.pL! + 0.5 || car.x > C.HALF)) faults.add(`${car.type} beside the ${s.hw}`)
      }
    }
    // Odd seeds pass the service area, even ones drive through it.
    until(() => route.done, { pass: { sa: seed % 2 } }, watch)
    expect([...faults]).toEqual([])
    // Guards against a run that finds no faults because hardly anybody was on the main line.
    expect(types.size).toBeGreaterThan(3)
  },
)

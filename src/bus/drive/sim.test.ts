/*
 * Checks the bus simulation from outside: stops, reloads, collisions, red lights, the way back,
 * the horn, the tour, fuelling and passengers' remarks. Most tests let a driver bring a run to a
 * road position, change one thing in the live `sim`, drive on, and then read the run, the phone's
 * projection or the notices told. What is patched onto a `sim` belongs to that object alone, so a
 * reloaded ride needs it again, while whatever the run must remember has to come through the save.
 */
import { describe, expect, test } from 'vitest'
import { clone } from '../../core/plain-data'
import type { CrashKind } from '../../sim/contact/crash'
import { coast, drive, gas, trafficCar } from '../../sim/test-drive.fixture'
import { light } from '../../world/signals'
import type { DriveInStation } from '../../world/stations/station'
import { TestDriver } from '../company.fixture'
import { inspect } from '../inspect/save'
import { projectBusPhone } from '../screens/phone'
import { settle } from '../settle'
import { saveWithRun, TestRide } from './bus-driver.fixture'
import { groups } from './cabin-lines'
import type { BusSim } from './sim'

/** A drive that begins where a faultless run has come to road position `z`, on an empty road. */
function rideAt(z: number, options?: Parameters<typeof saveWithRun>[0]): TestRide {
  // One driver covers the distance, and a new ride then opens the resulting save, so each test
  // starts from a loaded state.
  const driver = new TestDriver(saveWithRun(options))
  const ride = new TestRide(driver.until(() => driver.p.z >= z).save)
  // Clears the cars that are there and also stops new ones from coming, as density 0 and an empty
  // `crossTraffic` leave no supply.
  Object.assign(ride.sim, { cars: [], onc: [], density: () => 0, crossTraffic() {} })
  ride.onCheckpoint = () => expect(inspect(ride.save).reason).toBe('')
  return ride
}

const isPhase = (phase: string) => (sim: BusSim) => sim.run.door.phase === phase

describe('a stop', () => {
  test('holds the bus until the doors have been opened and closed, and the phone follows', () => {
    const ride = new TestRide()
    const { sim } = ride
    const seen = new Set<string>()
    // Coasting comes first so that each call is a new press of the pedal and not the same one held
    // on.
    const pressGas = () => [coast, gas].forEach(input => void drive(sim, 0.4, input))
    pressGas()
    sim.setGear('R')
    expect(sim.dockingView()).toMatchObject({ visible: true, excellent: true, zone: { u1: 5.15, z1: 32.9 } })
    sim.requestDoor()
    pressGas()
    // Both presses of gas and both tries at reverse have left the bus where it began.
    expect(sim.p.z).toBeCloseTo(24.9)
    sim.setGear('R')
    // Two notices from before the doors opened and two from after, one for each refused gas or
    // gear.
    expect(ride.told()).toEqual([
      '先点「开门」，让首站乘客上车',
      '先点「开门」，让首站乘客上车',
      '乘客正在上下车，关门后才能起步',
      '先关好车门，再换挡起步',
    ])
    expect(ride.told('bus-announcement')).toMatchObject([
      { clips: ['bus_dingdong', 'bus_stop_anju', 'bus_voice_welcome_101'] },
    ])
    const queue = sim.busWaitingCount(0)
    ride.until(() => {
      const { door, stopPanel } = projectBusPhone(sim)
      seen.add(`${door!.stateLabel}: ${door!.label} ${door!.enabled} ${!!stopPanel}`)
      return sim.run.nextStopIndex === 1
    })
    // A set keeps the order in which values first came in, so this checks the sequence of door
    // states and not just their presence.
    expect([...seen]).toEqual([
      '车门已打开，乘客上车中: 关门 false true',
      '车门已打开，上下客完成: 关门 true true',
      '正在关门: 关门 false true',
      '车门已关闭: 开门 false false',
    ])
    expect([ride.told('bus-board').length, sim.busWaitingCount(0)]).toEqual([queue, 0])
    ride.until(() => sim.run.door.phase === 'alighting' && projectBusPhone(sim).stopPanel?.alightTotal)
    expect(projectBusPhone(sim).stopPanel!.doorLabel).toBe('乘客下车中')
  })

  test('tells who stands beside its place which way to move, in the line that every phone shows', () => {
    const { sim } = rideAt(700)
    const tips = [-12, 9].map(past => {
      // Shifts the body by what the door lacks, so the door itself ends 12 m before the stop or 9
      // m past it, wherever it sits on the bus.
      Object.assign(sim.p, { z: sim.p.z + sim.run.stations[1].z + past - sim.doorZ(), x: 3.5, v: 0 })
      drive(sim, 1, coast)
      return projectBusPhone(sim).nav!.tip
    })
    expect(tips).toEqual(['再向前靠近站位', '已过站位，请后退调整'])
  })

  test('lets open doors close off the route, for the way back needs that', () => {
    const ride = rideAt(700).until(isPhase('boarding'))
    const { sim } = ride
    // Turns the bus off the route while passengers are still boarding, so that the doors are
    // caught open by the interruption.
    sim.p.psi = -0.6
    ride.until(isPhase('readyToClose'), { waits: true })
    expect(projectBusPhone(sim)).toMatchObject({ door: { enabled: true }, card: { interrupted: true } })
    ride.until(isPhase('closed'))
    sim.setGear('R')
    expect(ride.told().at(-1)).toBe('偏离公交线路，请返回线路后继续')
    expect(sim.recover().ok).toBe(true)
  })
})

describe('a reload', () => {
  /** What a run is known by afterwards, in a thunderstorm. */
  function driven(every: number) {
    const save = saveWithRun({ seed: 5 })
    const shift = save.shift as BusSim['shift']
    shift.rain = { a: 425, b: 900, sa: 440, sb: 800 }
    shift.bus.weatherSnapshot = clone(shift.rain)
    let ride = new TestRide(save)
    const told: unknown[][] = []
    for (let t = every; t <= 160; t += every) {
      // Has to be repeated in every round, because `reloaded()` brings a new `sim` without these
      // patches.
      Object.assign(ride.sim, { cars: [], onc: [], density: () => 0, crossTraffic() {} })
      told.push(...ride.until(sim => sim.t >= t).events)
      const cursor = ride.sim.run.seeds.traffic.state
      ride = ride.reloaded()
      expect(ride.sim.run.seeds.traffic.state).toBe(cursor)
      // Two seconds of driving make one minute of the clock, which starts at 420: at t = 20 it
      // reads 430, at t = 160 it reads 500.
      expect(ride.sim.shift.clock).toBeCloseTo(420 + t / 2, 1)
    }
    const of = (type: string) => told.filter(event => event[0] === type)
    return {
      bolts: of('bolt'),
      boarded: of('bus-board'),
      toasts: of('toast'),
      said: ride.sim.run.passengerChat!.recent,
    }
  }

  test('changes neither passengers, lightning, notices nor remarks', () => {
    const straight = driven(160)
    // Without this, a list that stayed empty in both drives would compare equal and prove nothing.
    expect(Math.min(...Object.values(straight).map(({ length }) => length))).toBeGreaterThan(0)
    // Eight reloads, at 20, 40 and so on to 160, against a single one at the very end.
    expect(driven(20)).toEqual(straight)
  })

  test('and a confirmed transaction leave the drive writing into the save that counts', () => {
    const ride = rideAt(600)
    const { sim } = ride
    const old = sim.run
    const stale = JSON.stringify(old)
    // Stands for the transaction, which swaps the shift for a copy. The energy record must then be
    // taken from the new shift, or the drive would go on writing into the old one.
    sim.shift = clone(sim.shift)
    sim.energy = sim.shift.energy!
    ride.until(() => sim.run.nextStopIndex === 2)
    // The old run has to stay as it was while the bus drives on to the next stop; the world must
    // likewise share the new run's own array of stations, not a copy.
    expect(JSON.stringify(old)).toBe(stale)
    expect(sim.world.busStopStates).toBe(sim.run.stations)
  })
})

describe('mistakes', () => {
  const SCRAPE = '公交剐蹭 · 维修 ¥7.0 · 服务分 -2'
  // Each contact gives its kind, whether it is with the car, and the seconds of coasting before
  // it. The same car is charged again only for something worse, even 5 s later; a wall counts
  // again after 2 s but not after 1 s.
  test.for<[string, [CrashKind, car: boolean, after: number][], string[]]>([
    [
      'one car twice',
      [
        ['剐蹭', true, 0],
        ['剐蹭', true, 5],
      ],
      [SCRAPE],
    ],
    [
      'a scrape, then a crash',
      [
        ['剐蹭', true, 0],
        ['追尾', true, 0],
      ],
      [SCRAPE, '公交碰撞 · 维修 ¥21.0 · 服务分 -4'],
    ],
    [
      'a wall within a second',
      [
        ['剐蹭', false, 0],
        ['剐蹭', false, 1],
      ],
      [SCRAPE],
    ],
    [
      'a wall after two',
      [
        ['剐蹭', false, 0],
        ['剐蹭', false, 2],
      ],
      [SCRAPE, SCRAPE],
    ],
  ])('%s', ([, contacts, toasts]) => {
    const ride = rideAt(100)
    const car = trafficCar({})
    for (const [kind, isCar, after] of contacts) {
      drive(ride.sim, after, coast)
      ride.sim.crash(3, kind, isCar ? car : undefined)
    }
    expect(ride.told()).toEqual(toasts)
  })

  test('running into a car costs the run its repair: no verdict, no hard brake, nothing of the day', () => {
    const ride = rideAt(100)
    const { sim } = ride
    sim.cars.push(trafficCar({ z: sim.frontZ() + 3, vd: 0 }))
    drive(sim, 1, gas)
    expect(ride.told()).toEqual(['公交碰撞 · 维修 ¥28.0 · 服务分 -6'])
    // The repair is the run's to pay, so the day's own figure stays 0.
    expect([sim.verdictView, sim.verdicts, sim.shift.today.repair]).toEqual([null, [], 0])
  })

  // The columns are the stop line's position, how long the light stays red, and the fine in minor
  // units, where 100 is ¥10.0.
  test.for([
    ['red to the end', 500, 6, 100],
    ['green before the far end', 500, 0.5, 0],
    ['a right turn', 3850, 6, 0],
  ] as const)('a red light, %s', ([, line, redFor, fine]) => {
    let ride = rideAt(line - 9)
    const { sim } = ride
    const it = sim.world.nextInter(sim.p.z)!
    const isRed = (t: number) => light(it, t) === 'r'
    const times = Array.from({ length: 1200 }, (_, i) => sim.t + i / 10)
    // Picks a moment when the light is red now and after `redFor`, but no longer half a second
    // later. With 6, green comes between 6 and 6.5 s from the start.
    sim.run.elapsedSeconds = times.find(t => isRed(t) && isRed(t + redFor) && !isRed(t + redFor + 0.5))!
    sim.keepTime()
    // Reloads with the front 2 m over the line, so that the crossing is still undecided and has to
    // be carried by the save.
    ride.until(() => sim.frontZ() > line + 2, { runsRed: true })
    ride = ride.reloaded()
    Object.assign(ride.sim, { cars: [], onc: [], crossTraffic() {} })
    ride.until(({ p }) => p.z > line + 30, { runsRed: true })
    expect(ride.told().includes('闯红灯 · 罚款 ¥10.0 · 服务分 -4')).toBe(fine > 0)
    // Another reload and ten more metres must not charge the fine a second time.
    expect(ride.reloaded().until(({ p }) => p.z > line + 40).sim.run.stats.finesMinor).toBe(fine)
  })
})

test('where the route turns right, only those who turn with it drive on at red', () => {
  const { sim } = rideAt(3800)
  const it = sim.world.nextInter(sim.p.z)!
  it.off = 50 - sim.t
  sim.cars = [-3.5, 0, 3.5].map(x => trafficCar({ z: it.zStop - 20, x, v: 8, vd: 10 }))
  const cars = [...sim.cars]
  drive(sim, 4, coast)
  expect(cars.map(car => car.z + car.len > it.zStop)).toEqual([false, false, true])
})

describe('the way back', () => {
  test('past the terminal costs ten minutes, and the run can still be completed', () => {
    const ride = rideAt(5880).until(({ run }) => run.terminalOvershot, { skips: true })
    const { sim } = ride
    expect(projectBusPhone(sim).card).toMatchObject({ canRecover: true, recoverLabel: '返回终点' })
    expect(sim.towView()).toMatchObject({ ok: false, reason: '先点手机上的「返回终点」' })
    const { clock } = sim.shift
    sim.recover()
    // Ten minutes of the clock are 20 s of the run, and the door ends at the terminal, not the
    // front of the bus.
    expect([sim.shift.clock - clock, sim.doorZ()].map(Math.round)).toEqual([10, 5895])
    expect(ride.told().at(-1)).toBe('返回线路 · 服务分 -3.2')
    // The condition is never met, so the ride goes on until the run ends by itself.
    expect(ride.until(() => false).sim.run.complete).toBe(true)
  })

  test('a tow is paid by the run, and never leads before a stop that was served', () => {
    const ride = rideAt(735)
    const { sim } = ride
    sim.p.v = 0
    expect([sim.towRescue().ok, sim.doorZ() >= 730]).toEqual([true, true])
    sim.snapshot()
    // The 440 turns up in the run's settlement, while the taxi's day has no tow at all.
    expect([sim.shift.today.tow, settle(ride.save, false).money.towMinor]).toEqual([undefined, 440])
  })
})

describe('the horn', () => {
  const withCar = (sim: BusSim) => sim.cars.push(trafficCar({ z: sim.frontZ() + 30, x: sim.p.x, v: 8 }))
  const sound = (sim: BusSim) => sim.requestBusHorn({ runId: sim.run.runId, source: 'wheel-hub' })
  function ready(): TestRide {
    const ride = rideAt(80)
    Object.assign(ride.sim.run.fun!.king, { phase: 'ready', value: 100 })
    return ride
  }

  // Each case spoils one condition after `withCar` has put a target ahead: no car, a second car
  // beside it in the way, reverse gear, or 56 km/h.
  test.for<[string, (sim: BusSim) => unknown]>([
    ['NO_SAFE_TARGET', sim => sim.cars.pop()],
    ['NO_SAFE_TARGET', sim => sim.cars.push(trafficCar({ z: sim.cars[0].z, x: 0 }))],
    ['REVERSE', sim => Object.assign(sim.moveState, { gearWant: 'R' })],
    ['TOO_FAST', sim => Object.assign(sim.p, { v: 56 / 3.6 })],
  ])('keeps the king for later: %s', ([reason, arrange]) => {
    const { sim } = ready()
    withCar(sim)
    arrange(sim)
    // A refused horn must leave the king ready, or the driver would lose it for nothing.
    expect([sound(sim).reason, sim.busMeter().king.statusText]).toEqual([reason, '就绪'])
  })

  test('lifts the speed once, and cars make way for as long as the king reigns', () => {
    const ride = ready()
    const { sim } = ride
    withCar(sim)
    sound(sim)
    // The lift is a tenth, from 13 to 14.3 m/s. The reload below must find the same speed, not a
    // tenth more again.
    expect([sim.p.v, sim.cars[0].tx]).toEqual([13 * 1.1, 0])
    expect(ride.reloaded().sim.p.v).toBe(sim.p.v)
    drive(sim, 3, gas)
    expect(sim.view().passengerChat?.id).toBe('king-1')
    // A fresh car that appears after the horn has to make way too, without a second request.
    sim.cars = []
    withCar(sim)
    drive(sim, 0.6, gas)
    expect(sim.cars[0].tx).toBe(0)
  })
})

describe('the tour', () => {
  test('leaves the highway without a jolt', () => {
    const { sim } = rideAt(5150, { line: 'T1' })
    // 22 m/s is 79 km/h, about twice the limit of 40 that applies by the end. Still being above 20
    // m/s shows that the new limit does not brake the bus hard.
    sim.p.v = 22
    drive(sim, 3.5, gas)
    expect(sim.limit()).toBe(40)
    expect(sim.p.v).toBeGreaterThan(20)
    expect(sim.run.stats.events.brake).toBe(0)
  })

  test('fills up in the dock against the timetable, treats the group once and takes a photo', () => {
    const ride = rideAt(5500, { line: 'T1' })
    const { sim, save } = ride
    sim.energy!.level = 0.4
    ride.until(() => sim.service.eligibility().ok, { waits: true })
    // The id is made of the route and the stop's index, as `energyStationsAhead` builds it, so
    // this is the service area at stop 2.
    expect(sim.energyOpen('bus-T1-2') && sim.energyStart()).toBe(true)
    expect(sim.requestDoor().ok).toBe(false)
    const { clock } = sim.shift
    ride.until(() => sim.energy!.session!.phase === 'done', { waits: true })
    expect(sim.shift.clock - clock).toBeCloseTo(sim.energy!.session!.minutesTotal)
    // Exact on purpose: fuelling must move the clock through the run's elapsed seconds and by no
    // other way.
    expect(sim.shift.clock).toBe(sim.shift.start! + sim.run.elapsedSeconds / 2)
    sim.energyDone()

    // Refused because the doors are still closed; once boarding is done the same purchase goes
    // through, and the water after it fails as a second treat.
    expect(sim.storeBuy('coffee')).toBe(false)
    ride.until(isPhase('readyToClose'))
    expect(projectBusPhone(sim).card).toMatchObject({ kind: 'sa-store', visit: { done: false } })
    expect([sim.storeBuy('coffee'), sim.storeBuy('water'), sim.requestVisit()]).toEqual([true, false, true])
    const { money, experience } = settle(save, false)
    expect(money).toMatchObject({ storeMinor: 220, energyMinor: sim.energy!.paidMinor })
    expect([experience!.cards.length > 0, sim.shift.today.energy]).toEqual([true, 0])
  })
})

test('a bus drives into the fuel station of its line and out again without losing its route', () => {
  const ride = rideAt(3240)
  const { sim } = ride
  sim.energy!.level = 0.2
  expect(projectBusPhone(sim).card).toMatchObject({ energyRow: { action: 'energy:nearby', low: true } })
  const station = sim.energyStationsAhead()[0]
  const bay = sim.energyBay(station)!.zone
  const inBay = () => sim.energyCanOpen(station).ok
  // The driver pulls aside from 4 m before the station's bounds to the end of the bay, aiming at
  // the middle of its width.
  ride.until(inBay, { aside: { z0: (station as DriveInStation).bounds.z0 - 4, z1: bay.z1, u: (bay.u0 + bay.u1) / 2 } })
  expect(projectBusPhone(sim).card.kind).toBe('energy-arrive')
  // Also ends when the route is lost, so the next line can tell a failed exit from a good one.
  ride.until(({ p, run }) => p.z > station.z + 90 || run.offRoute)
  expect([sim.run.offRoute, sim.run.stats.repairMinor]).toEqual([false, 0])
})

test('late commands of the taxi’s phone change nothing', () => {
  const { sim, save, events } = rideAt(80)
  const before = clone(save)
  for (const command of ['primary', 'accept', 'reject', 'cancel', 'startListen', 'collect', 'finish'] as const) {
    ;(sim[command] as () => void)()
  }
  // Compares the whole save, so a command that altered any stored value would show up here.
  expect([clone(save), events, sim.halt]).toEqual([before, [], true])
})

test('passengers wonder why the bus stands, but not at a stop', () => {
  const { sim } = rideAt(200)
  sim.p.v = 0
  drive(sim, 21, coast)
  expect(projectBusPhone(sim).card).toMatchObject({ passengerChat: { id: expect.stringMatching(/^idle-common/) } })
  const docked = rideAt(724).sim
  docked.p.v = 0
  drive(docked, 21, coast)
  // The cursor still at 0 means that no idle remark was drawn, though the bus stood just as long
  // as on the open road.
  expect(docked.run.passengerIdleChat!.cursor).toBe(0)
})

test('the remarks of line 101 fit a bubble, and only weather pools speak of weather', () => {
  const lines = Object.values(groups).flat()
  // Counts distinct lines, so a remark that appears twice, even in different groups, lowers the
  // number.
  expect(new Set(lines).size).toBe(94)
  expect(lines.filter(line => line.length > 22)).toEqual([])
  const { sunny, cloudy, snow, rain, storm, ...others } = groups
  expect(Object.values(others).join()).not.toMatch(/[雨雪晴雷]|太阳/)
})

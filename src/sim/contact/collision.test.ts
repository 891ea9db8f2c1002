/*
 * Plays short drives against cars, riders and obstacles and checks what the player is told, what
 * he pays and where he ends up. `listen` builds a drive that records its events, the tests put
 * others in the way, and `meet` moves these and steps the simulation. The results are read from
 * the recorded toasts, the day's accounts in `sim.shift.today` and the state of the cars.
 */
import { describe, expect, it } from 'vitest'
import type { Obstacle } from '../../world/segments'
import type { SimEvent } from '../events'
import type { Sim, SimOptions } from '../sim'
import type { Ebike } from '../state'
import { coast, gas, straightDrive, TICK, trafficCar } from '../test-drive.fixture'
import type { OncomingCar, TrafficCar } from '../traffic/car'

/**
 * A template: the case that uses it pushes a copy, because `meet` changes the `z` of the car in
 * the list.
 */
const oncomingCar: OncomingCar = {
  ...{ z: 32.2, x: 3.5, v: 10, vd: 10, v6: 10, len: 4.5, w: 1.8, type: 'car', col: 0, brake: false, dead: 0 },
  ...{ honk: false, it: null, P: null, s: 0, lane: 0, sStop: -1, toRoad: false },
}
const ebike: Ebike = {
  ...{ z: 32.1, x: 3.5, tx: 3.5, v: 0, len: 1.8, w: 0.7, t: 9, phase: 'ride', hit: false, hurt: false, near: false },
  ...{ done: false, col: 0, dur: 0, wait: 0, yaw: 0 },
}
/** A drive that keeps what it says. Nobody judges its collisions: every kind has its price. */
function listen(options: Partial<SimOptions> = {}): { sim: Sim; said: (type: SimEvent) => unknown[] } {
  // `said` filters the events when it is called, so it has to be asked after the drive. It returns
  // only the first value that came with each event.
  const events: unknown[][] = []
  const sim = straightDrive({
    charm: '',
    // A fixed value in place of chance makes every run the same; a test's own `options` come last
    // and may replace it.
    chance: () => 0.5,
    emit: (...event: unknown[]) => void events.push(event),
    ...options,
  })
  sim.verdictOn = () => false
  return { sim, said: type => events.filter(event => event[0] === type).map(event => event[1]) }
}

/** Drives on while the others keep their speed. */
function meet(sim: Sim, seconds: number, input = coast): void {
  // The time is rounded to whole ticks. The others move before the step, so it meets them in their
  // new places, and their speeds are read anew each tick, so one that a crash stops stays put.
  for (let i = Math.round(seconds / TICK); i > 0; i--) {
    for (const car of sim.cars) car.z += car.v * TICK
    for (const car of sim.onc) car.z -= car.v * TICK
    sim.step(TICK, input)
  }
}

describe('what a collision is called, and costs', () => {
  // The player's front is at 32 m, his rear at 27.4 m.
  const cars = (more: Partial<TrafficCar>) => (sim: Sim) => void sim.cars.push(trafficCar(more))
  // At x 3.5 a thing 2.7 m wide spans 2.15 to 4.85 m; at 5.7 it begins at 4.35 m, so the player
  // only brushes it with his flank.
  const thing =
    (kind: Obstacle['kind'], x = 3.5) =>
    (sim: Sim) =>
      void sim.world.obst.push({ kind, z: 32.1, x, len: 5, w: 2.7, v: 0, parked: true })

  it.each<[name: string, v: number, put: (sim: Sim) => void, toast: string, money: number]>([
    ['into a standing car', 20, cars({ z: 32.1 }), '追尾了！修车 ¥66', -66],
    ['into a car that drives on', 20, cars({ z: 32.1, v: 15 }), '追尾了！修车 ¥44', -44],
    ['a gentle push', 1, cars({ z: 32.1 }), '剐蹭了！修车 ¥17', -17],
    ['a corner only', 10, cars({ z: 32.1, x: 5.05 }), '剐蹭了！修车 ¥17', -17],
    ['backwards into a car', -2, cars({ z: 22.8 }), '倒车撞车了！修车 ¥40', -40],
    ['backwards against a car', -1, cars({ z: 22.8 }), '剐蹭了！修车 ¥17', -17],
    ['hit from behind while waiting', 0, cars({ z: 22.8, v: 8 }), '被后车追尾了！对方保险赔你 ¥50', 50],
    ['touched from behind while waiting', 0, cars({ z: 22.8, v: 0.4 }), '被后车追尾了！对方保险赔你 ¥50', 50],
    ['touched at a corner while waiting', 0, cars({ z: 22.8, v: 0.4, x: 5.05 }), '剐蹭了！修车 ¥17', -17],
    ['head-on', 10, sim => void sim.onc.push({ ...oncomingCar }), '撞车了！修车 ¥66', -66],
    ['a delivery rider', 10, sim => Object.assign(sim, { ebike: { ...ebike } }), '撞上电动车了！修车加赔偿 ¥77', -77],
    ['roadworks', 10, thing('work'), '撞上施工围挡了！修车 ¥55', -55],
    ['a tunnel wall', 10, thing('tunnelWall'), '撞上隧道墙壁了！修车 ¥55', -55],
    ['along a tunnel wall', 10, thing('tunnelWall', 5.7), '剐蹭了！修车 ¥17', -17],
    ['a bridge rail', 10, thing('bridgeRail'), '撞上桥梁护栏了！修车 ¥55', -55],
  ])('%s', (_, v, put, toast, money) => {
    const { sim, said } = listen()
    Object.assign(sim.p, { v, gear: v < 0 ? 'R' : 'D' })
    put(sim)
    // The gap ahead is 0.1 m, which even the gentle push at 1 m/s closes in about 0.1 s. The rest
    // of the second shows that a lasting contact is not reported or charged again.
    meet(sim, 1)
    const { today } = sim.shift
    expect(said('toast')).toEqual([toast])
    // The insurer's money lands in `bonus` and the player's costs in `repair`, so the difference
    // carries the sign of the case.
    expect(today.bonus - today.repair).toBe(money)
    expect(sim.p.v).toBeCloseTo(0, 9)
    expect(today.crashes ?? 0).toBe(money < 0 ? 1 : 0)
  })
})

// A bus has its front at 37.5 m and its rear at 28 m.
it.each<[name: string, v: number, other: Partial<TrafficCar>, toast: string, money: number]>([
  ['into a standing car', 10, { z: 37.6 }, '追尾了！修车 ¥55', -55],
  ['backwards into a car', -2, { z: 23.4 }, '倒车撞车了！修车 ¥37', -37],
  ['along a car', 10, { z: 37.6, x: 5.3 }, '剐蹭了！修车 ¥17', -17],
  ['hit from behind at a stop', 0, { z: 23.4, v: 8 }, '被后车追尾了！对方保险赔你 ¥50', 50],
])('a bus: %s', (_, v, other, toast, money) => {
  // `busCollide` acts only when there is a `body`, so these cases cover the swept move of a long
  // vehicle.
  const { sim, said } = listen({ body: { front: 7.5, rear: 2, width: 2.5, wheelbase: 5.5 } })
  Object.assign(sim.p, { v, gear: v < 0 ? 'R' : 'D' })
  sim.cars.push(trafficCar(other))
  meet(sim, 1)
  const { today } = sim.shift
  expect(said('toast')).toEqual([toast])
  expect(today.bonus - today.repair).toBe(money)
  // The body is taken back to just before the contact, and boxes that only touch have a depth of
  // 0.
  expect(sim.contactDepth(sim.collisionTargets())).toBe(0)
  expect(sim.p.v).toBeCloseTo(0, 9)
})

it('a car that is touched from the side is slid along, and charged once', () => {
  const { sim, said } = listen()
  const bus = trafficCar({ z: 20, x: 5.5, len: 40, w: 2 })
  sim.cars.push(bus)
  Object.assign(sim.p, { v: 10 })
  for (let i = 0; i < 90; i++) {
    meet(sim, TICK, { ...gas, steer: 0.12 })
    // Checked after each tick, since an overlap that is resolved later would not show at the end.
    expect(sim.contactDepth(sim.collisionTargets())).toBe(0)
  }
  expect(sim.p.z).toBeGreaterThan(42)
  // A slide must not end like a crash, which would set the speed to 0.
  expect(sim.p.v).toBeGreaterThan(8)
  expect(said('toast')).toEqual(['剐蹭了！修车 ¥17'])
  expect(bus.hazardUntil).toBeGreaterThan(sim.t + 4)
})

it('a long barrier is one thing, and a second crash right after the first costs nothing', () => {
  const { sim, said } = listen()
  const works: Obstacle = { kind: 'work', z: 32.1, x: 3.5, len: 20, w: 2.7, v: 0, parked: true }
  sim.world.obst.push(works)
  // The barrier is split into pieces of at most 8 m, 20 = 8 + 8 + 4, but each still points to the
  // same obstacle, which is how a hit on another piece can be known as the same thing.
  const pieces = sim.collisionTargets().map(({ o, box }) => [o === works, box.len])
  expect(pieces).toEqual([
    [true, 8],
    [true, 8],
    [true, 4],
  ])
  sim.p.v = 10
  meet(sim, 0.5)
  // Beside the barrier, and into its last piece from the side.
  Object.assign(sim.p, { z: 50, x: 0.9, psi: 0.6, v: 5 })
  meet(sim, 2)
  expect(sim.p.v).toBe(0)
  const other = trafficCar({ z: 52.3, x: 0 })
  sim.cars.push(other)
  // Reset by hand, so that the check below proves that the last crash sets it again.
  Object.assign(sim.turnState, { isDriftSpoilt: false })
  Object.assign(sim.p, { z: 50, x: 0, psi: 0, v: 10 })
  // The car is a new one and its rear is only 0.3 m ahead, so it is `crashCd`, still running, that
  // keeps this crash free.
  Object.assign(sim, { crashCd: 0.8 })
  meet(sim, 0.1)
  // A crash that costs nothing still stops the player, spoils the drift and sets the other car's
  // hazard time.
  expect([sim.p.v, sim.turnState.isDriftSpoilt, other.hazardUntil]).toEqual([0, true, expect.any(Number)])
  expect(said('toast')).toEqual(['撞上施工围挡了！修车 ¥55'])
})

it('a warning triangle falls over once, whoever drives through it', () => {
  const scene = (fallen = false) => ({ accidentScene: true, warning: { z: 45, x: 3.5, fallen } })
  // Builds a new obstacle for each drive, because `fallen` is changed in place and would carry
  // over.
  const wreck = (): Obstacle => ({
    ...{ kind: 'car', z: 95, x: 3.5, len: 4.5, w: 1.8, v: 0, parked: true },
    ...scene(),
  })
  const { sim, said } = listen()
  const mine = wreck()
  sim.world.obst.push(mine)
  sim.p.v = 15
  // At 15 m/s the front gets from 32 m to 62 m at most: past the triangle at 45 m, but well short
  // of the wreck at 95 m.
  meet(sim, 2)
  expect([said('toast'), mine.warning!.fallen]).toEqual([['撞到三角架了'], true])

  const theirs = wreck()
  const silent = listen()
  silent.sim.world.obst.push(theirs)
  // In one second this car goes from 38 to 46 m and knocks the triangle over; the player is told
  // nothing.
  silent.sim.cars.push(trafficCar({ z: 38, v: 8 }))
  meet(silent.sim, 1)
  expect([silent.said('toast'), theirs.warning!.fallen]).toEqual([[], true])
})

it('a passenger is shocked by a crash, less by one that is not the driver’s fault', () => {
  const ride = (other: Partial<TrafficCar>, v: number) => {
    const { sim } = listen()
    const order = { stage: 'trip', comfort: 100, calm: 5, flags: {}, cd: {}, pax: { tag: { mul: 1.5 } } }
    // The simulation works on this very object, so the returned `order` shows what the crash did
    // to it.
    Object.assign(sim, { order })
    sim.p.v = v
    sim.cars.push(trafficCar(other))
    meet(sim, 0.5)
    return order
  }
  // His own fault costs 48 points of comfort and sets the `crash` flag; the other driver's fault
  // costs 15 and sets none. `calm` drops to 0 either way.
  expect(ride({ z: 32.1 }, 10)).toMatchObject({ comfort: 52, calm: 0, flags: { crash: true } })
  expect(ride({ z: 22.8, v: 8 }, 0)).toMatchObject({ comfort: 85, calm: 0, flags: {} })
})

it('the car behind a screen drives through nobody, and pays nothing', () => {
  const { sim, said } = listen({ demo: true })
  const ahead = trafficCar({ z: 60, x: 0, v: 3 })
  sim.cars.push(ahead, trafficCar({ z: 0, x: 0, v: 9 }))
  // A copy, because `autoInput` writes into it and `coast` is shared with the other tests.
  const input = { ...coast }
  for (let i = 0; i < 900; i++) {
    sim.autoInput(input)
    meet(sim, TICK, input)
    // The front lies 2 m ahead of `p.z`, and it may reach the rear of the slower car but not pass
    // it.
    expect(sim.p.z + 2).toBeLessThanOrEqual(ahead.z)
  }
  expect(said('toast')).toEqual([])
  expect(sim.shift.today.repair).toBe(0)
})

it.each([
  ['ahead', 8, trafficCar({ z: 32.1, x: 0 }), '追尾'],
  ['behind, in reverse', -2, trafficCar({ z: 22.85, x: 0 }), '倒车撞车'],
  ['that is a barrier', 8, { kind: 'work', z: 32.1, x: 0, v: 0, len: 30, w: 2.7, parked: true }, '撞上施工围挡'],
] as const)('the car behind a screen stops in its lane at something %s', (_, v, other, kind) => {
  const { sim } = listen({ demo: true })
  const kinds: string[] = []
  // Replaces the handling of a crash with a record of its kind, so a second call during the same
  // contact would show up as a second entry.
  sim.crash = (_impact, what) => void kinds.push(what)
  if (other.kind === 'work') sim.world.obst.push(other)
  else sim.cars.push(other)
  Object.assign(sim.p, { v, gear: v < 0 ? 'R' : 'D' })
  meet(sim, 0.2)
  expect(kinds).toEqual([kind])
  // `x` still 0 means that the car was stopped in its lane and not slid aside along the obstacle.
  expect(sim.p).toMatchObject({ x: 0, v: 0 })
})

it('who cuts in slowly scrapes along the other car, however that moves, and never gets into it', () => {
  const { sim, said } = listen()
  // At 12 m/s a heading of 0.08 rad drifts about 1 m/s to the right, and the steering below adds
  // to it.
  Object.assign(sim.p, { x: 1.5, v: 12, psi: 0.08 })
  sim.cars.push(trafficCar({ z: 26.5, v: 14 }))
  let deepest = 0
  for (let i = 0; i < 60; i++) {
    meet(sim, TICK, { ...gas, steer: 0.1 })
    // The other car, at 14 m/s, moves past on its own, so the depth is followed over the whole
    // pass and its worst value judged.
    deepest = Math.max(deepest, sim.contactDepth(sim.collisionTargets()))
  }
  expect(deepest).toBeLessThan(0.01)
  // From 12 m/s at the start, the scrape may cost only little speed.
  expect(sim.p.v).toBeGreaterThan(11)
  expect(said('toast')).toEqual(['剐蹭了！修车 ¥17'])
})

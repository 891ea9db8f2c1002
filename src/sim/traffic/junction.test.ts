/*
 * Drives a simulated player and hand-placed vehicles around junctions and checks how the traffic
 * waits, turns, passes from one road to the next and is judged after a crash. Vehicles go straight
 * into the lists that hold the running traffic: `sim.onc` for oncoming ones, `sim.cars` for those
 * on the player's way, `it.cross` for the side street. A scene is set up first, with methods such
 * as `takeLane` replaced where their effect would blur the result; then time runs through
 * `sim.step` or `drive`. Where bodies could pass through each other between two checks, a test
 * advances in short pieces and looks after each.
 */
import { describe, expect, it, vi } from 'vitest'
import type { TaxiOrder } from '../../taxi/types'
import { C } from '../../world/constants'
import type { Direction, Intersection } from '../../world/junction'
import { light } from '../../world/signals'
import { distance, overlapDepth } from '../contact/boxes'
import { Sim } from '../sim'
import { brake, coast, drive, gas, highwayRoad, TICK, testOptions, trafficCar } from '../test-drive.fixture'
import { type CrossCar, isAmbulance, type OncomingCar, type TrafficCar, type VehicleType } from './car'
import { aloneAtJunction, overlaps, type Place, vehicles } from './city-tour.fixture'
import { xLaneY } from './cross-street/lanes'
import { oncCar } from './oncoming/spawning'

/**
 * `Object.assign` returns its first argument, so the car that is listed and the one returned are
 * the same object, and a test can follow it through the steps. The constant 0.3 in place of chance
 * keeps these cars alike. `z` is the front end here, since an oncoming car drives towards smaller
 * z; `more` is applied last and wins over the defaults.
 */
function oncoming(sim: Sim, z: number, more: Partial<OncomingCar> = {}): OncomingCar {
  const car = Object.assign(
    oncCar('car', () => 0.3),
    { z, x: -7, v: 12 },
    more,
  )
  sim.onc.push(car)
  return car
}

/**
 * For a car on the player's way `z` is the rear and `z + len` the front, the reverse of an
 * oncoming one. Spreading `false` adds nothing, so just a bus gets the size of 11 m by 2.5 m.
 */
function add(sim: Sim, z: number, x: number, type: VehicleType = 'car'): TrafficCar {
  sim.cars.push(trafficCar({ z, x, type, v: 6, v6: 10, ...(type === 'bus' && { len: 11, w: 2.5 }) }))
  return sim.cars.at(-1)!
}

/**
 * `from` is how far the car still has to go to the middle of the player's road: dir 1 with 60
 * starts at u = -60 and drives to the right. A negative value puts it beyond the middle: dir 1
 * with -19 gives u = 19.
 */
function crossing(it: Intersection, dir: 1 | -1, from: number): CrossCar {
  const z = it.zStop + xLaneY(it, dir, true)
  it.cross.push({ kind: 'xcar', dir, u: -dir * from, z, v: 15, v0: 15, col: 0, honk: false, dead: 0 })
  return it.cross.at(-1)!
}

describe('oncoming cars', () => {
  // Read from the rows, 1 means that he is taken to turn left, 0 that he is not, and 2 that lane
  // and guidance leave it open. A signal of his own or a nose turned left outweighs the rest: psi
  // -0.1 gives 1 although the plan says straight on.
  it.each<[string, x: number, Partial<Sim['p']>, Partial<Sim>, plan: string | null, answer: 0 | 1 | 2]>([
    ['the middle lane', 0, {}, {}, null, 0],
    ['the left lane', -3.5, {}, {}, null, 2],
    ['the left lane, led straight on', -3.5, {}, {}, 'S', 0],
    ['the left lane, led left', -3.5, {}, {}, 'L', 1],
    ['the middle lane, led left', 0, {}, {}, 'L', 2],
    ['his own signal', 0, {}, { blink: -1 }, null, 1],
    ['a signal that came by itself', 0, {}, { blink: -1, blinkAuto: true }, null, 0],
    ['the nose to the left', -3.5, { psi: -0.1 }, {}, 'S', 1],
    ['the wheel to the left, far from the line', -3.5, { steer: -0.5 }, {}, 'S', 0],
  ])('read the player: %s', (_, x, pose, lever, plan, answer) => {
    const { sim, it } = aloneAtJunction({ before: 20, x, phase: 5 })
    Object.assign(sim.p, pose)
    // `Object.assign` skips a null source, so a row without a plan leaves the sim without this
    // order. The plan is looked up by the id of the junction.
    Object.assign(sim, lever, plan && { order: { plan: { [it.id]: plan } } as TaxiOrder })
    expect(sim.oncLeft(it, -7)).toBe(answer)
  })

  it.each<[string, phase: number, blink: -1 | 0, stops: boolean]>([
    ['drive through at green', 5, 0, false],
    ['stop at red', 47, 0, true],
    ['wait for a player who signals left', 5, -1, true],
  ])('%s', (_, phase, blink, stops) => {
    const { sim, it } = aloneAtJunction({ before: 3, x: 0, phase })
    const car = oncoming(sim, it.zEnd + 45)
    // The signal is set again before each step, so that it stays the player's own for the whole 7
    // s: one marked as automatic would not hold the oncoming car back.
    for (let i = 0; i < 7 / TICK; i++) Object.assign(sim, { blink, blinkAuto: false }).step(TICK, brake)
    // With 0 digits `toBeCloseTo` allows less than 0.5, so the front has to stand between 2.7 and
    // 3.7 m beyond the junction.
    if (stops) expect(car.z - it.zEnd).toBeCloseTo(3.2, 0)
    else expect(car.z).toBeLessThan(it.zStop)
  })

  it('turn off where the street goes on one-way, the inner one to its left', () => {
    const { sim, it } = aloneAtJunction({ before: 3, x: 0, phase: 5 })
    it.tIn = 0
    const cars = [oncoming(sim, it.zEnd + 30), oncoming(sim, it.zEnd + 50, { x: -10.5, lane: 1 })]
    drive(sim, 14, brake)
    // Positive x is the player's right and so an oncoming driver's left: the inner car at -7 has
    // to end on the 1 side, the outer one at -10.5 on the other.
    expect(cars.map(car => Math.sign(car.P!.x1))).toEqual([1, -1])
    // `s` is measured to the front of the car, as the view takes its middle at `s - len / 2`;
    // beyond the length of the path the front has left the junction.
    expect(cars.every(car => car.s > car.P!.len)).toBe(true)
  })

  it('stay behind a bus that turns off beside them', () => {
    const { sim, it } = aloneAtJunction({ before: 80, x: 0, phase: 5 })
    it.tIn = 0
    // The bus covers 6 to 17 m beyond the junction and the faster car starts at 20 m, in the lane
    // beside it and 3 m behind its tail. The car would draw level just as the bus swings round.
    oncoming(sim, it.zEnd + 6, { type: 'bus', len: 11, w: 2.5, x: -10.5, lane: 1, v: 6.5, v6: 9 })
    oncoming(sim, it.zEnd + 20, { v: 15 })
    for (let i = 0; i < 80; i++) {
      drive(sim, 0.1, brake)
      expect(overlaps(vehicles(sim))).toEqual([])
    }
  })

  it('turn in where the two-way road begins', () => {
    const { sim, it } = aloneAtJunction({ before: 80, x: 0, phase: 5 })
    it.tS = 0
    expect(sim.oncEmerge()).toBe(true)
    drive(sim, 10, brake)
    expect(sim.onc[0]).toMatchObject({ it: null, z: expect.toSatisfy(z => z < it.zStop) })
  })

  it('come out of the side street where the two-way road begins, but only from behind houses', () => {
    const { sim, it } = aloneAtJunction({ before: 90, x: 0, phase: 5 })
    Object.assign(it, { dir: null, tS: 0, cross: [] })
    const hidden = sim.oncEmerge()
    // The list is emptied between the two tries, so that the car from the first cannot be why the
    // second finds no place. What is left to explain the false is the emptied roadside.
    sim.onc = []
    for (const seg of sim.world.segs) seg.sp = []
    expect([hidden, sim.oncEmerge()]).toEqual([true, false])
  })

  it('come down the straight branch of a fork, out of sight, and drive on along the street', () => {
    const { world, route } = highwayRoad()
    const fork = Object.assign(route.gOn!, { dir: null, ow: 7 })
    const sim = new Sim(testOptions(1, { world }))
    // No density and an offer far in the future keep other traffic and rides out, so that the cars
    // counted below come from `oncGore` alone.
    Object.assign(sim, { density: () => 0, onc: [], cars: [] })
    Object.assign(sim.rideState, { offerIn: 1e9 })
    sim.p.z = fork.z - 400
    expect(sim.oncGore()).toBe(false)
    sim.p.z = fork.z - 450
    // One for each lane, and no second on top of it.
    for (let i = 0; i < 10; i++) sim.oncGore()
    const cars = [...sim.onc]
    // `sort` compares as text by default; "-10.5" comes before "-7" because "1" comes before "7",
    // which here matches the order of the numbers.
    expect(cars.map(car => car.x).sort()).toEqual([-10.5, -7])
    for (let i = 0; i < 40 / TICK && cars.some(car => car.it); i++) {
      const before = cars.map(car => sim.oncomingBox(car))
      sim.step(TICK, brake)
      // The cars go from a path through the fork to the coordinates of the road while this loop
      // runs. A mismatch between the two would show as a jump, so the box may not shift by 0.5 m
      // in a single step.
      expect(Math.max(...cars.map((car, k) => distance(sim.oncomingBox(car), before[k])))).toBeLessThan(0.5)
    }
    expect(cars.map(car => car.it === null && car.z < fork.z)).toEqual([true, true])
  })

  it.each([
    ['at once', false],
    ['when the other lane is free', true],
  ])('roll round an incident %s', (_, isTaken) => {
    const { sim } = aloneAtJunction({ before: 200, x: 0, phase: 5 })
    const z = sim.p.z + 30
    sim.world.obst.push({ kind: 'car', z, x: -7, v: 0, len: 4.5, w: 1.8, parked: true, mapIncident: 'wreck' })
    const car = oncoming(sim, z + 60)
    if (isTaken) {
      oncoming(sim, z + 25, { x: -10.5, lane: 1, dead: 12 })
      drive(sim, 11, brake)
      // The wreck reaches from z to z + 4.5, so a front at about z + 7 leaves some 2.5 m to steer
      // out once the other lane is free.
      expect(car).toMatchObject({ x: -7, v: 0, z: expect.closeTo(z + 7, 0) })
    }
    let slides = 0
    for (let i = 0; i < 20 / TICK && car.z > z - 5; i++) {
      const { x } = car
      sim.step(TICK, brake)
      // Adds up sideways movement while the car is practically standing. A car cannot slide
      // sideways on the spot, so the sum has to stay below 0.1 m even though it crosses a whole
      // lane, from -7 to -10.5.
      if (car.v < 0.1) slides += Math.abs(car.x - x)
      expect(overlapDepth(sim.oncomingBox(car), sim.roadBox(sim.world.obst[0]))).toBe(0)
    }
    expect(car).toMatchObject({ x: -10.5, lane: 1, z: expect.toSatisfy(at => at < z) })
    expect(slides).toBeLessThan(0.1)
  })

  it.each<[string, isRound: boolean, nearest: number]>([
    ['', false, 20],
    [', but only far off once he looks down it', true, 400],
  ])('are on a new street within two seconds%s', (_, isRound, nearest) => {
    const { sim, it } = aloneAtJunction({ before: -1, x: 3.5, phase: 5, v: 5 })
    sim.density = () => 26
    // `applyTurn` puts the player on the new street at once, looking down it, whereas `decide`
    // leaves him to drive round the corner. In the first case a car that appears near him would
    // pop up before his eyes, hence 400 m instead of 20.
    if (isRound) {
      sim.applyTurn(it, 'R')
      Object.assign(sim.p, { z: it.zEnd, x: 3.5, psi: 0 })
    } else sim.decide(it, 'R')
    sim.world.ensure(it.i0 + 200)
    drive(sim, 2, coast)
    const there = sim.onc.filter(car => car.z > it.zEnd)
    expect(there.length).toBeGreaterThan(3)
    expect(Math.min(...there.map(car => car.z)) - it.zEnd).toBeGreaterThan(nearest)
  })

  // A negative `psi` points the nose to the left, in radians: -1.5 is almost square across the
  // road, while 1.3 turns the nose right and so pushes the tail out into the oncoming lane.
  it.each<[string, x: number, psi: number, ahead: number, goes: boolean]>([
    ['drive off', 0, 0, 2, true],
    ['stay before one who stands across', -6.5, -1.5, 1.2, false],
    ['stay before one whose tail is in their way', -4.6, 1.3, 0.7, false],
    ['pass one who stands askew and leaves them room', -4, -0.5, 2, true],
  ])('honk once at a player in their lane, and after a crash stand and then %s', (_, x, psi, ahead, goes) => {
    const { sim, told } = aloneAtJunction(
      { before: 200, x: -7, phase: 5 },
      { career: { steerReal: true } as Sim['career'] },
    )
    const car = oncoming(sim, sim.p.z + 40)
    drive(sim, 6, coast)
    expect(told.filter(sound => sound === 'xhorn').length).toBe(1)
    drive(sim, 2, gas)
    // The verdict may still be waiting in the list or already be on show, so both places are
    // counted; together they must hold exactly one.
    expect(sim.verdicts.length + Number(!!sim.verdictView)).toBe(1)
    expect(sim.shift.today.repair).toBeGreaterThan(0)
    Object.assign(sim.p, { z: car.z - ahead, x, psi, v: 0 })
    // Remembered after the crash and compared at the end: had the car touched the player again
    // while standing or driving off, the time would differ.
    const { touchT } = car
    drive(sim, 1.5, brake)
    expect(car.v).toBe(0)
    drive(sim, 4, brake)
    expect(car.v > 2).toBe(goes)
    expect(car.touchT).toBe(touchT)
  })
})

describe('cross traffic', () => {
  it.each([
    [{}, true],
    [{ noX: true }, false],
    [{ kingG: true }, false],
  ])('comes at red, from where nobody sees it start: %o', (marks, comes) => {
    const { sim, it } = aloneAtJunction({ before: 3, x: 0, phase: 20 })
    Object.assign(it, marks)
    sim.kingRelease = () => false
    // Keeps the distance at which each car was first seen, keyed by the object itself, as cars
    // leave `it.cross` again before the end.
    const starts = new Map<CrossCar, number>()
    const lights = new Set<string>()
    for (let i = 0; i < 52 / TICK; i++) {
      sim.step(TICK, brake)
      for (const car of it.cross) {
        if (!starts.has(car)) starts.set(car, Math.abs(car.u))
        if (Math.abs(car.u) < 12) lights.add(light(it, sim.t))
      }
    }
    expect([1, 2].includes(starts.size)).toBe(comes)
    // With no cars `Math.min()` is Infinity, so the rows in which nobody comes pass this line too.
    expect(Math.min(...starts.values())).toBeGreaterThan(300)
    expect([...lights]).toEqual(comes ? ['r'] : [])
    expect(it.cross).toEqual([])
  })

  it('brakes for a player in its way and honks once, and nobody enters until he has gone', () => {
    const { sim, it, told } = aloneAtJunction({ before: -17, x: 0, phase: 5 })
    const car = crossing(it, 1, 60)
    const along = trafficCar({ z: it.zStop - 50, v: 8, v6: 10 })
    sim.cars.push(along)
    const towards = oncoming(sim, it.zEnd + 70)
    drive(sim, 10, coast)
    expect([car.v, sim.accidentState.impact]).toEqual([0, null])
    expect(told.filter(sound => sound === 'xhorn').length).toBe(1)
    // Phase 5 starts at green for the traffic along the road, so it is not the light that holds
    // these two: as long as the crosser needs the player's place, `playerClearing` keeps others
    // out.
    expect(along.z + along.len).toBeLessThan(it.zStop)
    expect(towards.z).toBeGreaterThan(it.zEnd)
    drive(sim, 14, gas)
    expect(car.u).toBeGreaterThan(20)
  })

  it('drives on as oncoming traffic, far down the street that the player turns into before his eyes', () => {
    const { sim, it } = aloneAtJunction({ before: -17, x: 0, phase: 5 })
    // dir -1 starts them at u = 100 and 200, on the player's right and driving towards the
    // junction, which makes them oncoming once he has turned right.
    const cars = [100, 200].map(from => sim.crossBox(it, crossing(it, -1, from)))
    sim.sees = () => true
    sim.applyTurn(it, 'R')
    const there = [...it.cross.map(car => sim.crossBox(it, car)), ...sim.onc.map(car => sim.oncomingBox(car))]
    expect([it.cross.length, sim.onc.length]).toEqual([1, 1])
    // The order matters: `there` lists the crossers first, so the car from 100 must still be one
    // and the car from 200 must have become oncoming, each within 8 m of where it was before the
    // turn.
    for (const [i, box] of there.entries()) expect(distance(box, cars[i])).toBeLessThan(8)
    drive(sim, 3, brake)
    expect(sim.onc[0].v).toBeGreaterThan(10)
  })

  it('and one that turns into the same street do not wait for each other for good', () => {
    const { sim, it } = aloneAtJunction({ before: 80, x: 0, phase: 5 })
    it.tIn = 0
    const car = oncoming(sim, 0, { v: 0 })
    sim.oncToIF(car, it, 29.9, true)
    // Set by hand after `oncToIF` has given the car its path, so that it stands in the middle of
    // the junction while the crosser stands 3.5 m short of the middle of the road: each is in the
    // other's way from the first step.
    car.s = 17.3
    const crosser = Object.assign(crossing(it, 1, 3.5), { v: 0 })
    drive(sim, 35, brake)
    expect([it.cross.includes(crosser), car.s > car.P!.len]).toEqual([false, true])
  })

  it('that is hit by a player who ran the red light costs him a repair, stands, and drives off', () => {
    const { sim, it } = aloneAtJunction({ before: 1, x: 0, phase: 50, v: 15 })
    const car = crossing(it, 1, 6)
    car.v = car.v0 = 5
    // Moves the player's ground to 9 m before the stop line. `playerClearing` then looks for lanes
    // between y = -10 and -8, where no cross street runs, and the crosser gets no warning from the
    // footprint, so that the crash does happen.
    sim.playerFootprint = () => ({ x0: 0, x1: 0, y0: -9, y1: -9 })
    drive(sim, 1.2, gas)
    expect([sim.accidentState.impact?.c, car.crashed, car.v]).toEqual([car, true, 0])
    expect(sim.shift.today.repair).toBeGreaterThan(0)
    drive(sim, 12, brake)
    expect(car.playerCrossContact).toBeUndefined()
    expect(car.u).toBeGreaterThan(15)
  })

  it('joins the traffic of the street that the player has turned into, and is not paid for twice', () => {
    const { sim, it } = aloneAtJunction({ before: -1, x: 3.5, phase: 5 })
    // At u = 19 and driving right, it already goes the player's way when he turns right. `crashed`
    // has to survive the move into `sim.cars`, or the same car could be charged again.
    crossing(it, 1, -19).crashed = true
    sim.decide(it, 'R')
    drive(sim, 0.1, brake)
    expect(it.cross).toEqual([])
    expect(sim.cars).toMatchObject([{ x: 0, crashed: true }])
  })
})

describe('when the player turns', () => {
  it('those ahead drive on from where they are, and vanish only unseen', () => {
    const { sim, it } = aloneAtJunction({ before: -1, x: 3.5, phase: 5 })
    const { x, z } = sim.roadBox(add(sim, it.zEnd + 10, 0))
    sim.decide(it, 'R')
    expect(sim.ghosts).toMatchObject([{ x: expect.closeTo(x), z: expect.closeTo(z) }])
    sim.sees = () => true
    drive(sim, 25, brake)
    // Being past `dmax` is not enough to remove a ghost: it stays while `sees` says yes and goes
    // within 0.1 s of a no.
    expect(sim.ghosts[0].d).toBeGreaterThan(sim.ghosts[0].dmax)
    sim.sees = () => false
    drive(sim, 0.1, brake)
    expect(sim.ghosts).toEqual([])
  })

  it.each([
    [8, 0],
    [15, 1],
  ])('a car that is right behind him at %d m/s follows him only if it can', (v, straightOn) => {
    const { sim, it } = aloneAtJunction({ before: -20, x: 3.5, phase: 5 })
    const car = add(sim, it.zStop - 4.6, C.LANE)
    Object.assign(car, { v, v6: 15 })
    sim.decide(it, 'R')
    drive(sim, 0.3, coast)
    expect(sim.ghosts).toHaveLength(straightOn)
  })

  it('a bus waits for the empty junction and goes straight, and the car behind it follows the turn', () => {
    const { sim, it } = aloneAtJunction({ before: -8, x: 3.5, phase: 2 })
    const bus = add(sim, it.zStop - 30, 3.5, 'bus')
    const car = add(sim, it.zStop - 45, 3.5)
    // Without lane changes the car cannot slip past the bus, so it has to wait behind it and then
    // take the turn by itself.
    sim.takeLane = () => false
    sim.decide(it, 'R')
    drive(sim, 8, coast)
    expect([bus.v < 0.1, it.lgh]).toEqual([true, true])
    for (let i = 0; i < 40; i++) {
      drive(sim, 0.5, sim.p.v < 4 ? gas : coast)
      expect(overlaps(vehicles(sim))).toEqual([])
    }
    expect(sim.ghosts).toMatchObject([{ type: 'bus', th: it.IF.th }])
    expect(car.z).toBeGreaterThan(it.zStop + 5)
  })

  it('a bus keeps the junction open for a car that has not quite got into its lane', () => {
    const { sim, it } = aloneAtJunction({ before: 60, x: 3.5, phase: 2 })
    add(sim, it.zStop - 20.5, 3.5, 'bus').v = 0
    // Rear at 6.05 m and bus front at 9.5 m before the line: the car stands directly ahead of the
    // bus but is still 1.86 m short of its lane at 3.5. If the bus claimed the junction for
    // itself, neither would move.
    const car = Object.assign(add(sim, it.zStop - 6.05, 1.64), { tx: 3.5, v: 0 })
    Object.assign(it, { dir: 'L', fixed: true })
    sim.takeLane = () => false
    drive(sim, 8, brake)
    expect(car.z + car.len).toBeGreaterThan(it.zStop)
  })

  it.each([
    [18, true],
    [6, false],
  ])('an ambulance in the far lane at %i m/s goes straight on: %s', (v, leaves) => {
    const { sim, it } = aloneAtJunction({ before: -1, x: -3.5, phase: 5, v: 6 })
    add(sim, it.zStop + 2, 0).v = 13
    const amb = trafficCar({ z: it.zStop - 8, x: 3.5, v, vd: 21, type: 'amb', len: 5.4, w: 2.05, amb: true })
    // The ambulance has to be the same object in `sim.amb` and in `sim.cars`, since other code
    // tells it from the rest by comparing the two.
    Object.assign(sim, { amb }).cars.push(amb)
    sim.decide(it, 'L')
    for (let i = 0; i < 16; i++) {
      drive(sim, 0.25, coast)
      expect(overlaps(vehicles(sim))).toEqual([])
    }
    expect(sim.ghosts.some(isAmbulance)).toBe(leaves)
    expect(sim.sirenAway()).not.toBeNull()
  })

  it('at a junction without a way straight on the outer lanes go round their own corners', () => {
    const { sim, it } = aloneAtJunction({ before: 100, x: 0, phase: 5 })
    it.noS = true
    for (const x of [-3.5, 3.5]) add(sim, it.zStop - 20, x)
    drive(sim, 12, brake)
    // Turns the heading into quarter turns: half of pi to the right gives 1, to the left -1.
    const turns = sim.ghosts.map(({ th }) => ((th - it.IF.th) / Math.PI) * 2)
    expect(turns.sort()).toEqual([expect.closeTo(-1), expect.closeTo(1)])
  })

  it.each<[Direction, mine: number, theirs: number]>([
    ['L', -C.LANE, 0],
    ['L', 0, -C.LANE],
    ['R', C.LANE, 0],
    ['R', 0, C.LANE],
  ])('who go round a corner beside the player leave him room: %s from %d, beside %d', (dir, x, theirs) => {
    // Starts the neighbour a little behind, level and a little ahead, as the two paths come
    // closest at different points of the curve.
    for (const ahead of [-2, 0, 2]) {
      const { sim, it } = aloneAtJunction({ before: -1, x, phase: 2, v: 6 })
      it.noS = true
      add(sim, it.zStop - 3.6 + ahead, theirs)
      sim.decide(it, dir)
      for (let i = 0; i < 8 / TICK; i++) sim.step(TICK, sim.p.v < 6 ? gas : coast)
      expect(sim.accidentState.hits).toEqual([])
      // Without this the test would also pass if the player never got round the corner.
      expect(sim.p.z).toBeGreaterThan(it.zEnd)
    }
  })
})

describe('a player who stands just behind a junction', () => {
  // The turn is applied at once, so `zEnd + past` already counts along the street he has turned
  // into. The road is extended before he is placed, for the cars to have somewhere to go.
  function standing(dir: Direction, x: number, past: number) {
    const { sim, it } = aloneAtJunction({ before: -1, x, phase: 2 })
    sim.applyTurn(it, dir)
    sim.world.ensure(it.i0 + 200)
    Object.assign(sim.p, { z: it.zEnd + past, x, psi: 0 })
    sim.setOutHere()
    return { sim, it }
  }

  function expectFlow(sim: Sim, seconds: number): void {
    for (let i = 0; i < 4 * seconds; i++) {
      drive(sim, 0.25, brake)
      expect(overlaps(vehicles(sim))).toEqual([])
    }
    // A car still behind him at the end is stuck, even if nothing has touched: this is what
    // demands that the queue goes round.
    expect(sim.cars.filter(car => car.z < sim.p.z)).toEqual([])
    expect(sim.shift.today.repair).toBe(0)
  }

  it.each<[Direction, x: number, past: number]>([
    ['S', 0, 4],
    ['R', 3.5, 4],
    ['L', -3.5, 10],
  ])('%s: those behind him go round him, and a bus goes on', (dir, x, past) => {
    const { sim, it } = standing(dir, x, past)
    for (const behind of [10, 20, 30]) add(sim, it.zStop - behind, x)
    add(sim, it.zStop - 70, 3.5, 'bus')
    expectFlow(sim, 80)
  })

  it.each([
    ['goes round him too', 20, 1],
    ['does not stay across the lanes', 4, 0],
  ])('one that turns into his street from the other side %s', (_, past, left) => {
    const { sim, it } = standing('L', -3.5, past)
    it.tIn = 0
    sim.oncToIF(oncoming(sim, 0), it, 45)
    expectFlow(sim, 40)
    expect([sim.onc.length, sim.cars.length]).toEqual([0, left])
  })

  it.each([true, false])('sees nobody change lanes into one that comes round the corner: %s', isThere => {
    // Keeps the crosser out of `sim.cars`, so that `takeLane` has to notice it as somebody who is
    // not on the road yet. `xWorld` is called directly below because no step runs in this test.
    const { sim, it } = standing('R', 3.5, 4)
    // He finds no room yet in the traffic of the street.
    sim.xJoin = () => false
    const car = add(sim, it.zEnd + 40, C.LANE)
    if (isThere) crossing(it, 1, -60)
    sim.xWorld()
    expect(sim.takeLane(car, -1, { gap: 9, v: 0, player: false, pace: 0, held: false, red: false })).toBe(!isThere)
  })

  it.each<[Direction, x: number]>([
    ['R', 3.5],
    ['L', -3.5],
  ])('%s: sees the oncoming cars stop behind one that has stood there since before he turned', (dir, x) => {
    const { sim, it } = standing(dir, x, 90)
    // The direction follows the turn so that the standing car lies in the player's new street,
    // facing the junction: u = 45 after a right turn, -45 after a left one.
    const stands = crossing(it, dir === 'R' ? -1 : 1, 45)
    Object.assign(stands, { v: 0, dead: 8 })
    const car = oncoming(sim, it.zEnd + 110)
    expectFlow(sim, 7)
    // The second car has to come up behind it, over 65 m from its start at 110, and not merely
    // stop far off; `expectFlow` rules out that it drives into it.
    expect([stands.v, car.z < it.zEnd + 45]).toEqual([0, true])
  })

  it('is not swept by the tail of an oncoming bus', () => {
    const { sim, it } = standing('L', -3.5, 4)
    const bus = oncoming(sim, it.zEnd + 30, { type: 'bus', len: 11, w: 2.5 })
    drive(sim, 12, brake)
    expect([sim.accidentState.hits, bus.v]).toEqual([[], 0])
    drive(sim, 8, gas)
    expect(bus.z).toBeLessThan(it.zEnd)
  })

  it('sees a fast oncoming car stay behind a bus that goes round the corner beside it', () => {
    const { sim, it } = standing('L', 0, 20)
    oncoming(sim, it.zEnd + 16, { type: 'bus', len: 11, w: 2.5, x: -10.5, lane: 1, v6: 9 })
    // The tail of the bus is at 27 m, so the car starts 6 m behind it and well above the 6 to 9
    // m/s of a bus at a corner.
    oncoming(sim, it.zEnd + 33, { v: 16.5, v6: 15 })
    expectFlow(sim, 10)
  })

  it.each<[string, phase: number, x: number, before: number, v: number, past: number]>([
    ['while the others have red', 50.5, 0, 1.6, 0, 3.3],
    ['before one who goes straight on', 5, -3.5, 10, 10, -6],
  ])('sees the oncoming cars go round the corner %s', (_, phase, x, before, v, past) => {
    const { sim, it } = standing('R', 3.5, 20)
    it.off = phase
    add(sim, it.zStop - before - 4.5, x).v = v
    // `v && 6` keeps the oncoming car standing in the row where the other one stands, and gives it
    // 6 m/s in the other. A `past` of -6 starts it inside the junction.
    const car = oncoming(sim, it.zEnd + past, { v: v && 6 })
    expectFlow(sim, 15)
    expect(car.z).toBeLessThan(it.zStop)
  })
})

describe('the judge', () => {
  const real = { career: { steerReal: true } as Sim['career'] }
  /** Those on paths don't look out for the player. */
  const careless = (sim: Sim) =>
    Object.assign(sim, { oncBlock: () => ({ gap: 1e9, player: false }), oncStop: () => false })

  it.each<[words: string, Place, (sim: Sim, it: Intersection) => unknown, object?]>([
    ['你逆行，对方车速不快，你全责', { before: 200, x: -7, phase: 5, v: 12 }, sim => oncoming(sim, sim.p.z + 30), real],
    [
      '你转弯没让直行车',
      { before: -1, x: -3.5, phase: 5, v: 8 },
      (sim, it) => {
        oncoming(careless(sim), it.zEnd + 14)
        sim.decide(it, 'L')
      },
    ],
    [
      '对方转弯没让直行，对方全责',
      { before: 14, x: 0, phase: 5, v: 14 },
      (sim, it) => {
        it.tIn = 0
        careless(sim).oncToIF(oncoming(sim, it.zEnd, { v: 6.5 }), it, 29, true)
      },
    ],
    [
      '对方转弯没让直行，对方全责',
      { before: 1, x: 3.5, phase: 5, v: 9 },
      (sim, it) => {
        sim.cars.push(trafficCar({ z: it.zStop - 2, x: 0, v: 6 }))
        sim.turnTrafficGhost(0, it, 'R', 0)
        sim.ghostPace = () => 6
      },
      real,
    ],
  ])('says %s', (words, place, furnish, options) => {
    const { sim, it } = aloneAtJunction(place, options)
    // A spy still runs the real method, so the recorded result is the true verdict. It has to be
    // in place before the crash; if no verdict falls, `results[0]` is undefined and the check
    // fails.
    const judge = vi.spyOn(sim, 'verdictJudge')
    furnish(sim, it)
    drive(sim, 5, coast)
    expect(judge.mock.results[0]?.value.c).toContain(words)
  })
})

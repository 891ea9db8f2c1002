/*
 * Takes taxis, and one bus, through using fuel, warnings, running dry, rescue, refuelling and the
 * pause in taking orders. A helper builds a drive with a given level and collects what it emits;
 * others put the car into a bay or back on the road by hand, without steering. Results are read
 * from the drive, its shift and its career, which share the energy state. The car must stand in a
 * bay before a session opens; then come choosing, starting and closing it.
 */
import { describe, expect, test } from 'vitest'
import type { Career } from '../career/record'
import { clamp } from '../core/math'
import type { VerdictCard } from '../sim/accident/card'
import type { Emit } from '../sim/events'
import type { Sim, SimOptions } from '../sim/sim'
import {
  coast,
  dayShift,
  drive,
  EmptyRoadSim,
  gas,
  QuietSim,
  straightDrive,
  TICK,
  testDrive,
  testOptions,
} from '../sim/test-drive.fixture'
import { carById } from '../taxi/garage/cars'
import type { TaxiOrder } from '../taxi/types'
import { energyBayApproach } from '../world/stations/space'
import { World } from '../world/world'
import { checkShift } from './check-record'
import type { StationEntry } from './stations'

const MODERN = {
  bridgeVersion: 1,
  tunnelVersion: 4,
  energyVersion: 1,
  energyStationVersion: 1,
  taxiStationLayoutVersion: 2,
}

type Told = [type: string, ...values: unknown[]]

/** A taxi with so much in its tank, and what its drive tells. */
function taxi(level: number, more: Partial<SimOptions> = {}, make = straightDrive): { sim: Sim; told: Told[] } {
  // The list is handed out while the drive still adds to it, so a test can read it again after
  // later steps.
  const told: Told[] = []
  const emit: Emit = (type, ...values) => void told.push([type, ...values])
  const car = more.car ?? carById('c1')
  const energy = { vehicles: { [`taxi:${car.id}`]: { level } } }
  const career = { cars: [car.id], car: car.id, energy } as unknown as Career
  // The extra options are spread last and so replace the shift, career or emit given here.
  return { sim: make({ shift: dayShift(MODERN), career, emit, ...more }), told }
}

const energyOf = (sim: Sim) => sim.energy!
const heard = (told: Told[], type: string) => told.filter(([name]) => name === type).map(([, ...values]) => values)

/** Among stations, at the first one that serves the taxi: in the bay, and standing. */
function atStation(level = 0.2, more: Partial<SimOptions> = {}) {
  const { sim, told } = taxi(level, more, options => new EmptyRoadSim(testOptions(5, options)))
  sim.energyNearby()
  const goal = sim.energyNearest()!
  const parked = () => park(sim, goal)
  return { sim, told, goal, parked }
}

function park(sim: Sim, goal: StationEntry): void {
  const { zone } = sim.energyBay(goal.station!)!
  // The middle of the zone, at no speed. No step is run, so time is moved on by hand and the frame
  // is called to notice the new place.
  Object.assign(sim.p, { z: (zone.z0 + zone.z1) / 2, x: (zone.u0 + zone.u1) / 2, v: 0, psi: 0 })
  sim.t++
  sim.energyFrame()
}

function backOnRoad(sim: Sim, goal: StationEntry): void {
  Object.assign(sim.p, { z: goal.z! + 60, x: 3.5, v: 0 })
  sim.t++
  sim.energyFrame()
}

/**
 * This car goes 480 km on a full level and 3 more on the reserve: from 0.01 it takes 4.8 + 3 = 7.8
 * km to strand it.
 */
const runOut = (sim: Sim) => sim.energyTick(energyOf(sim).level * 480 + 3, 1)

test('driving uses up fuel; high speed takes more, and counts no more way', () => {
  const { sim, told } = taxi(0.26)
  // With the factor of 1.3 this uses 4.8 × 1.3 / 480 = 0.013. The level falls from 0.26 to 0.247,
  // just past the threshold of 0.25, so one warning is due.
  sim.energyTick(4.8, 1.3)
  expect(energyOf(sim).level).toBeCloseTo(0.26 - 0.013)
  expect(energyOf(sim).km).toBe(4.8)
  expect(heard(told, 'energy-warn')).toEqual([[0.25, null]])
  drive(sim, 20, gas)
  const km = sim.shift.today.km
  expect(km).toBeGreaterThan(0.5)
  expect(energyOf(sim).km).toBeCloseTo(4.8 + km)
  expect(sim.shift.today.energy).toBe(0)
})

test('the list of stations opens for who is nearly empty and has nothing else to do', () => {
  const { sim } = taxi(0.09)
  sim.order = { stage: 'pickup' } as TaxiOrder
  // 9.6 km takes 0.02, from 0.09 to 0.07 and so below the lowest threshold, 0.08.
  sim.energyTick(9.6, 1)
  expect(sim.energyState.isListOpen).toBe(false)
  const free = taxi(0.09).sim
  free.energyTick(9.6, 1)
  expect(free.energyState.isListOpen).toBe(true)
})

test('who runs dry stands still, in time too, until a rescue has come', () => {
  const { sim, told } = taxi(0.01)
  // 4.8 km is just what a level of 0.01 holds, so the tank is at 0 with the reserve of 3 km
  // untouched.
  sim.energyTick(4.8, 1)
  expect(sim.energyView()).toMatchObject({ tone: 'reserve', rangeKm: 0, reserveKm: 3, stranded: null })
  runOut(sim)
  const { clock } = sim.shift
  const { t } = sim
  drive(sim, 1, gas)
  expect([sim.shift.clock, sim.t, sim.p.v]).toEqual([clock, t, 0])
  expect(heard(told, 'energy-stranded')).toMatchObject([[{ priceMinor: 920, minutes: 17, waiting: false }]])

  // In reverse on purpose: after the rescue the car has to be in D and move off.
  sim.p.gear = 'R'
  expect(sim.energyRescue()).toBe(true)
  drive(sim, 3, gas)
  expect(energyOf(sim).level).toBe(0)
  drive(sim, 4, gas)
  expect(energyOf(sim)).toMatchObject({ session: null, stranded: null, reserveUsedKm: 0, rescueMinor: 920 })
  expect(sim.shift.clock).toBeGreaterThan(clock + 17.3)
  // The day's account counts in tenths of the minor amount: 920 there is 92 here.
  expect(sim.shift.today.energy).toBe(92)
  expect(sim.career.energy).toMatchObject({ totals: { rescues: 1, paidMinor: 920 } })
  expect(energyOf(sim).level).toBeGreaterThan(0.14)
  expect(sim.p).toMatchObject({ gear: 'D' })
  expect(sim.p.v).toBeGreaterThan(1)
})

test('a verdict that the window of the rescue covers is still there afterwards, for as long as it had left', () => {
  const { sim } = taxi(0.01)
  const model = {} as VerdictCard
  // Of its 4 seconds, 1 passes before the tank is dry and 2.8 after the rescue. At 3.8 it still
  // shows, and another 0.4 ends it; time spent on the rescue must not count.
  Object.assign(sim, { verdictView: { at: sim.t, shownAt: sim.t, life: 4, model } })
  drive(sim, 1, coast)
  runOut(sim)
  sim.energyRescue()
  while (sim.energyActive()) drive(sim, TICK, coast)
  drive(sim, 2.8, coast)
  expect(sim.verdictView?.model).toBe(model)
  drive(sim, 0.4, coast)
  expect(sim.verdictView).toBeNull()
})

test('from the list into the bay, filled up in three seconds, paid, and on', () => {
  const { sim, told, goal, parked } = atStation()
  expect(sim.energyNav('nowhere')).toBe(false)
  expect(sim.energyNav(goal.id)).toBe(true)
  expect(sim.halt).toBe(true)
  // On the way but not yet in the bay, the station does not open, though orders are halted
  // already.
  expect(sim.energyOpen(goal.id)).toBe(false)
  parked()
  expect(sim.energyView()!.near.here).toMatchObject({ id: goal.id, canOpen: true, atBay: true })
  expect(sim.energyZone).toMatchObject(sim.energyBay(goal.station!)!.zone)

  expect(sim.energyOpen(goal.id)).toBe(true)
  expect(energyOf(sim).session).toMatchObject({ phase: 'choose', option: 'full' })
  const { clock } = sim.shift
  drive(sim, 2, gas)
  expect(sim.shift.clock).toBe(clock)

  expect(sim.energySelect('p50')).toBe(true)
  expect(sim.energySelect('full')).toBe(true)
  expect(sim.energyStart()).toBe(true)
  expect(sim.energyDisable()).toEqual({ error: '先完成或停止补能' })
  // The two drives together end one tick past three seconds, so the session is seen running just
  // before its end and done just after.
  drive(sim, 3 - TICK, coast)
  expect(energyOf(sim).session!.phase).toBe('running')
  expect(checkShift(structuredClone(energyOf(sim)))).toEqual({ ok: true })
  drive(sim, 2 * TICK, coast)
  // From 0.2 to 1 at 264 for a full tank is 211.2, rounded to 211, which makes 2110 in minor
  // units.
  expect(energyOf(sim)).toMatchObject({ level: 1, paidMinor: 2110, session: { phase: 'done', posted: true } })
  expect(sim.shift.clock - clock).toBeCloseTo(3.6)
  expect(sim.shift.today.energy).toBe(211)

  expect(sim.energyDone()).toBe(true)
  expect(sim.energyDone()).toBe(false)
  // Closing the session does not end the halt; that takes a frame with the car back on the road.
  expect(sim.halt).toBe(true)
  backOnRoad(sim, goal)
  expect(sim.halt).toBe(false)
  expect(energyOf(sim).nav).toBeNull()
  expect(heard(told, 'energy-session')).toEqual([['choose'], ['running'], ['none']])
  expect(heard(told, 'energy-done')).toMatchObject([[{ fromLevel: 0.2, toLevel: 1, paidMinor: 2110 }]])
})

test.each([false, true])('one can drive into the bay (real handling: %s)', steerReal => {
  const { sim, goal } = atStation()
  Object.assign(sim.career, { steerReal })
  const { p } = sim
  const { start, end, u, stop } = energyBayApproach(goal.station!, sim.energyBay(goal.station!))!
  Object.assign(p, { z: start - 40, x: 3.5, v: 5 })
  // The condition tries to open the station on each tick, so the loop ends where that first works,
  // or after 30 seconds without a session, and the check below then fails.
  for (let t = 0; t < 30 && !sim.energyOpen(goal.id); t += TICK) {
    // The aim is a point 6 ahead: at 3.5 before the start of the approach, at u past its end, and
    // in proportion between, so midway it lies halfway across.
    const lookedAt = clamp((p.z + 6 - start) / (end - start), 0, 1)
    const aim = Math.atan2(3.5 + (u - 3.5) * lookedAt - p.x, 6)
    const pace = p.z < stop - 1 ? 5 : 0
    // Between the pace and 1 above it neither pedal is used. A pace of 0 holds the brake, so that
    // the car comes to a stand.
    sim.step(TICK, { steer: clamp((aim - p.psi) * 2.5, -1, 1), gas: p.v < pace, brake: p.v > pace + 1 || !pace })
  }
  expect(energyOf(sim).session).toMatchObject({ phase: 'choose', stationId: goal.id })
})

test('who stops early pays for what he has; who is full can only leave', () => {
  const { sim, goal, parked } = atStation()
  parked()
  sim.energyOpen(goal.id)
  sim.energyStart()
  drive(sim, 2, coast)
  const { level } = energyOf(sim)
  expect(sim.energyStop()).toBe(true)
  // The price follows the level reached: a stop at 0.6 would cost 0.4 × 264 = 105.6, rounded to
  // 106, and so 1060.
  expect(energyOf(sim).receipts).toMatchObject([{ toLevel: level, paidMinor: Math.round((level - 0.2) * 264) * 10 }])
  sim.energyDone()
  // Filled by hand, so that there is nothing left to sell; leaving must not write a second
  // receipt.
  energyOf(sim).level = 1
  sim.energyOpen(goal.id)
  expect(sim.energyStart()).toBe(false)
  expect(sim.energyLeave()).toBe(true)
  expect(energyOf(sim).receipts).toHaveLength(1)
})

test('a passenger on board minds refuelling once, and pays for none of its minutes', () => {
  const { sim, goal, parked } = atStation()
  parked()
  const fareRoute = { clock: 600 }
  sim.order = { stage: 'trip', comfort: 90, destZ: 9000, fareRoute } as TaxiOrder
  for (let i = 0; i < 2; i++) {
    // Emptied again for a second round. Comfort falls from 90 to 75 in one step for both rounds,
    // while the fare's clock moves on by 3.6 in each, 7.2 together.
    energyOf(sim).level = 0.2
    sim.energyOpen(goal.id)
    sim.energyStart()
    drive(sim, 4, coast)
    energyOf(sim).session = null
  }
  expect(sim.order.comfort).toBe(75)
  expect(fareRoute.clock).toBeCloseTo(607.2)
})

describe('taking orders', () => {
  test('ends with what the driver wished meanwhile', () => {
    const { sim, goal, parked, told } = atStation()
    parked()
    expect(sim.halt).toBe(true)
    // During the pause a wish is only remembered: the halt stays, and takes the wished value once
    // the car is back on the road.
    expect(sim.stopListen()).toBe(true)
    backOnRoad(sim, goal)
    expect(sim.halt).toBe(true)
    parked()
    expect(sim.startListen()).toBe(true)
    expect(sim.halt).toBe(true)
    backOnRoad(sim, goal)
    expect(sim.halt).toBe(false)
    expect(heard(told, 'energy-listen').at(-1)).toMatchObject([{ paused: false, wasListening: true }])
  })

  test('begins again when the driver turns off the way to the station', () => {
    const { sim, goal, told } = atStation()
    sim.energyNav(goal.id)
    // Stands for a road that has changed, on which the next frame gives up the navigation.
    sim.world.version++
    sim.energyFrame()
    expect(energyOf(sim).nav).toBeNull()
    expect(heard(told, 'energy-listen').at(-1)).toMatchObject([{ paused: false, cause: 'route' }])
  })

  test('keeps the road of an order as it is', () => {
    const { sim } = taxi(0.2, {}, options => new EmptyRoadSim(testOptions(5, options)))
    sim.order = { stage: 'pickup' } as TaxiOrder
    // The search for stations must not lengthen the road while an order is open, so its last piece
    // has to be the same one afterwards.
    const last = sim.world.last()
    sim.energyNearby()
    sim.energyNearInfo()
    expect(sim.world.last()).toBe(last)
  })
})

test('a drive that goes on finds its session, on a new road', () => {
  const { sim, goal, parked } = atStation()
  parked()
  sim.energyOpen(goal.id)
  sim.energyStart()
  drive(sim, 1, coast)
  const shift = structuredClone(sim.shift)
  // Another seed, so the session goes on without its old road. The pause is detached, and closing
  // the session ends the halt without driving out of a bay first.
  const next = new EmptyRoadSim(testOptions(9, { shift, career: sim.career }))
  next.energyListenRestore(false, false)
  expect(next.energy).toBe(shift.energy)
  expect(next.energy).toMatchObject({ session: { phase: 'running' }, listenPause: { detached: true } })
  drive(next, 3, coast)
  expect(next.energyDone()).toBe(true)
  expect(next.halt).toBe(false)
  expect(next.energy!.receipts).toHaveLength(1)
})

test('switched off in the middle of a shift, the rest of the way is paid by distance', () => {
  const { sim } = taxi(0.01)
  sim.energyTick(4.8, 1)
  runOut(sim)
  // Possible for a stranded car, since no session is open; it can then drive again.
  expect(sim.energyDisable()).toEqual({ ok: true })
  expect(sim.energyView()).toBeNull()
  drive(sim, 60, gas)
  expect(sim.p.v).toBeGreaterThan(10)
  expect(sim.shift.today.energy).toBeGreaterThan(0)
  expect(sim.shift.today.meterCost).toBeCloseTo(sim.shift.today.km * 0.5 * sim.speedDrain, 0)
  expect(checkShift(energyOf(sim))).toEqual({ ok: true })
})

test('another car has a level of its own, and the receipts go on', () => {
  const { sim, goal, parked } = atStation()
  parked()
  sim.energyOpen(goal.id)
  sim.energyStart()
  drive(sim, 4, coast)
  sim.energyDone()
  sim.career.energy!.vehicles['taxi:c2'] = { level: 0.5 }
  const record = energyOf(sim)
  sim.car = carById('c2')
  sim.energySwitchCar()
  // The record is changed in place. Its number and payments belong to the shift and stay, while
  // key, profile and level become those of the new car; the old car's level goes back to the
  // career.
  expect(sim.energy).toBe(record)
  expect(record).toMatchObject({ key: 'taxi:c2', level: 0.5, seq: 1, paidMinor: 2110, profile: { kind: 'ev' } })
  expect(sim.career.energy!.vehicles['taxi:c1'].level).toBe(1)
  expect(checkShift(record)).toEqual({ ok: true })
})

test('a record that can not be read, or of another car, is not driven with', () => {
  const { sim } = taxi(0.5)
  const lost = expect.objectContaining({ code: 'VQ_ENERGY_STATE' })
  // Gives back a function because toThrow has to make the call itself. The shift is cloned so that
  // one change does not reach the next case.
  const again = (change: object) => () => {
    const shift = structuredClone(sim.shift)
    Object.assign(shift.energy!, change)
    return testDrive(1, { shift, career: sim.career })
  }
  expect(again({})).not.toThrow()
  // Nothing was bought, so a payment of 1 has no receipt to match it.
  expect(again({ paidMinor: 1 })).toThrow(lost)
  expect(() => testDrive(1, { shift: sim.shift, career: sim.career, car: carById('c2') })).toThrow(lost)
})

test('a station beside the kerb tells how to park', () => {
  const world = new World(3, 1, 4, 1)
  world.ensure(2000)
  const { sim } = taxi(0.2, { world })
  const station = world.energyStations(0, 10_000).find(({ kind }) => kind !== 'charge')!
  // An empty reason means that the station can be opened from there.
  const reasonAt = (dz: number, x = 3.5, v = 0) => {
    Object.assign(sim.p, { z: station.z + dz, x, v })
    return sim.energyCanOpen(station).reason
  }
  expect([-8.4, 10].map(dz => reasonAt(dz))).toEqual(['再往前 1 米', '再往后 2 米'])
  expect([reasonAt(0, 0), reasonAt(0, station.zone.u1 + 0.05), reasonAt(0, 3.5, 2), reasonAt(0)]).toEqual([
    '靠右停进绿色补能框',
    '靠右停进绿色补能框',
    '先停稳',
    '',
  ])
})

test('a bus names itself before its drive is built, and keeps its own clock and account', () => {
  class BusSim extends QuietSim {
    /**
     * With declare no field is created. A real one could be set to undefined after the base
     * constructor, and wipe what prepare stored.
     */
    declare run: { vehicleId: string }
    override prepare(): void {
      this.run = { vehicleId: 'bus_short' }
    }
    override energyKey(): string {
      return `bus:${this.run.vehicleId}`
    }
    override energyCharge(): void {}
  }
  const sim = new BusSim(testOptions(1, { shift: dayShift(MODERN) }))
  // A full tank lasts 240 km here: this leaves half, the next 120 nothing, and 0.8 more uses up
  // the reserve.
  sim.energyTick(120, 1)
  expect(energyOf(sim)).toMatchObject({ key: 'bus:bus_short', level: 0.5, profile: { fuel: '柴油', unit: 'km' } })
  sim.energyTick(120, 1)
  sim.energyTick(0.8, 1)
  expect(sim.energyRescue()).toBe(true)
  const { clock } = sim.shift
  drive(sim, 5, coast)
  expect([sim.shift.clock, sim.shift.today.energy]).toEqual([clock, 0])
  expect(energyOf(sim).session!.minutesDone).toBeCloseTo(15)
})

test.each([1, 2, 5])('the list names the nearest station at once, and the others within a second (%s)', seed => {
  // Two drives on the same seed have the same road. One gets the next 6000 built at once as the
  // measure, the other extends its road frame by frame.
  const [sim, ahead] = [0, 1].map(() => taxi(0.2, {}, options => new EmptyRoadSim(testOptions(seed, options))).sim)
  const names = (of: Sim) => of.energyNearInfo(true).ahead.map(({ name, z }) => `${name} ${z}`)
  const end = (sim.p.z + 6000) / 5
  ahead.world.ensure(Math.floor(end) + 1)
  for (const one of [sim, ahead]) one.energyNearby()
  expect(sim.energyNearest()!.id).toBe(ahead.energyNearest()!.id)
  // The nearest station was named before the whole stretch had been built.
  expect(sim.world.last()).toBeLessThan(end)
  for (let step = 0; step < 60; step++) sim.energyFrame()
  expect(names(sim)).toEqual(names(ahead))
})

/*
 * Plays trips in which the passenger wants a red car followed, step by step in the simulation, and
 * checks how they end: kept up with, driven past or lost. The helper boarded builds a sim on the
 * wanted kind of road and takes the order up to the point where startTrip can follow; its until
 * then drives on until a condition holds. The last group leaves the trip out and looks at how the
 * car is chosen and how it pulls over to its stop.
 */
import { describe, expect, test, vi } from 'vitest'
import { newGame } from '../../shell/save/defaults'
import { overlapDepth } from '../../sim/contact/boxes'
import type { Emit } from '../../sim/events'
import { bringMap } from '../../sim/on-map/city-map'
import { Sim } from '../../sim/sim'
import { brake, dayShift, StraightWorld, TICK, testOptions, trafficCar } from '../../sim/test-drive.fixture'
import type { TrafficCar } from '../../sim/traffic/car'
import { TaxiMapSim } from '../map/sim'
import { L } from '../talk/lines'
import { offerChase, shadow } from './shadow.fixture'

type Roads = 'generated' | 'map' | 'empty'

/** The passenger sits in the car, and the meter is about to start. */
function boarded(seed: number, roads: Roads) {
  const said: string[] = []
  const emit: Emit = (type, ...[text]) => void (type === 'say' && said.push(`${text}`))
  const shift = dayShift({ day: 1, end: 1e5, ...(roads === 'map' && { taxiMap: { city: 'linchuan' } }) })
  const world = roads === 'empty' ? new StraightWorld(1) : undefined
  const options = testOptions(seed, { shift, career: newGame().career, emit, world })
  if (roads === 'map') bringMap()
  const sim = roads === 'map' ? new TaxiMapSim(options) : new Sim(options)
  // The straight road starts without traffic, so a test decides what stands or drives there.
  if (world) {
    sim.density = () => 0
    sim.cars = []
  }
  // Put off far beyond the length of a test, so that nothing else cuts into the trip.
  Object.assign(sim.eventState, { nextIn: 1e9 })
  Object.assign(sim.playState, { raceIn: 1e9 })
  offerChase(sim)
  sim.accept()
  const order = sim.order!
  // Skips the way to the passenger.
  order.stage = 'ready'
  function until(holds: () => unknown, step = () => shadow(sim)): void {
    for (let steps = 0; !holds(); steps++) {
      // Makes a drive that gets nowhere fail with its stage and state, where it would otherwise
      // loop for ever.
      if (steps > 300 / TICK) throw new Error(`Stuck in ${order.stage}, ${order.chase?.state}`)
      // Asked for before each step, so that the road stays ahead of the car: at z = 500 this is
      // ensure(300).
      sim.world.ensure(Math.floor((sim.p.z + 1000) / 5))
      step()
    }
  }
  return { sim, order, said, until }
}

test.each<[Roads, number]>([
  ['generated', 1],
  ['generated', 2],
  ['generated', 3],
  ['map', 3],
  ['map', 2],
])('on %s roads (%i) who keeps behind the red car hears of each turn, and gets the tip', (roads, seed) => {
  const { sim, order, said, until } = boarded(seed, roads)
  // A junction is met again at each check but counts once in a set. Its size is then the number of
  // turns that the passenger has to call out.
  const turns = new Set<unknown>()
  const voice = vi.spyOn(sim, 'navVoice')
  sim.startTrip()
  until(() => {
    for (const it of sim.world.inters) if (it.dir === 'L' || it.dir === 'R') turns.add(it)
    return order.result
  })
  expect([order.result!.chase, sim.shift.today.chaseOk]).toEqual(['ok', 1])
  expect(order.result!.tip).toBeGreaterThanOrEqual(30)
  expect(said.filter(text => [...L.chaseLeft!, ...L.chaseRight!].includes(text))).toHaveLength(turns.size)
  expect(voice.mock.calls.filter(([prompt]) => prompt === 'nav_dest').length).toBeLessThan(2)
})

test.each([
  ['stops before it', 30, 'ok', 0],
  ['drives past it', 90, 'lost', 1],
])('who %s', (_, past, chase, missedDest) => {
  const { sim, order, until } = boarded(1, 'empty')
  sim.startTrip()
  // The chase ends when its time t reaches dur, so a small value brings the stop on early.
  order.chase!.dur = 10
  until(
    () => order.result,
    () => shadow(sim, past),
  )
  expect(order.result).toMatchObject({ chase, missedDest })
})

test('who falls behind loses it, sets the passenger down and gets a star less', () => {
  const { sim, order, until } = boarded(1, 'empty')
  sim.startTrip()
  const { car } = order.chase!
  until(
    () => order.chase!.state === 'lost',
    () => sim.step(TICK, brake),
  )
  // At the loss the car is more than 220 m ahead and no longer a target, and the marker has
  // changed to a destination. The trip can still end there, which the next lines wait for.
  expect([car!.z - sim.p.z > 220, car!.target, sim.marker?.kind]).toEqual([true, false, 'dest'])
  until(() => order.result)
  expect([order.result!.chase, order.result!.stars < 5, order.result!.tip < 30]).toEqual(['lost', true, true])
})

test.each([15, 22, 45, 60])(
  'it pulls over behind roadworks that begin %i m ahead, and the driver finds room there',
  ahead => {
    const { sim, order, until } = boarded(1, 'empty')
    sim.cars = [trafficCar({ z: 60, x: 0, v: 12, col: 9 })]
    sim.startTrip()
    const { car, dur } = order.chase!
    // Halts one tick before the chase's time is up, so that the roadworks appear only when the car
    // is about to look for its stop.
    until(() => order.chase!.t + TICK > dur)
    sim.world.roadWork(car!.z + car!.len + ahead, 3.5, 30)
    const works = sim.world.obst.at(-1)!
    let deepest = 0
    until(
      () => order.result,
      () => {
        shadow(sim)
        // Kept over all steps, so that a contact in passing counts too, even if the two are apart
        // again at the end.
        deepest = Math.max(deepest, overlapDepth(sim.roadBox(car!), sim.roadBox(works)))
      },
    )
    expect([order.result!.chase, deepest, car!.x]).toEqual(['ok', 0, 3.5])
  },
)

test('while there is no car to follow nothing is earned, and a turn loses nothing', () => {
  const { sim, order, until } = boarded(1, 'generated')
  sim.findChaseTarget = () => null
  sim.startTrip()
  // Far enough away that the trip can't end before the turn.
  order.destZ = 1e4
  until(() => sim.p.z > 130)
  sim.applyTurn(sim.world.nextInter(sim.p.z)!, 'R')
  // The start has moved along with the taxi while it waits, so the metres driven without a car to
  // follow don't count.
  expect([order.chase!.state, order.startZ, sim.tripEarning(order)]).toEqual(['waiting', sim.p.z, false])
})

describe('the car to follow', () => {
  test('is a red one that is there, in its own paint', () => {
    const { sim } = boarded(1, 'empty')
    // The nearest car has the default colour 0 and the one with 9 is further off, so the choice
    // falls on 120.
    sim.cars = [trafficCar({ z: 77 }), trafficCar({ z: 120, col: 3 }), trafficCar({ z: 145, col: 9 })]
    expect(sim.findChaseTarget()).toMatchObject({ z: 120, col: 3, target: true })
  })

  test('comes out of the blind spot, so that none turns red before the eyes of the driver', () => {
    const { sim } = boarded(1, 'empty')
    sim.cars = [trafficCar({ z: 77 })]
    const car = sim.findChaseTarget()!
    // The car at 77 keeps its colour 0; the one to follow is another, out of the driver's sight.
    expect([car.col, car.x, sim.unseen(car), sim.cars[0].col]).toEqual([9, -3.5, true, 0])
  })

  /** It wants to stop at the kerb, 150 m on. */
  function pullingOver(more: Partial<TrafficCar>, others: Partial<TrafficCar>[], player = {}) {
    const { sim } = boarded(1, 'empty')
    Object.assign(sim.p, player)
    const car = trafficCar({ z: 100, v: 0, vd: 10, target: true, pull: true, stopZ: 250, ...more })
    sim.order = null
    sim.cars = [car, ...others.map(other => trafficCar({ v: 0, vd: 0, parked: true, ...other }))]
    const lanes = new Set<number>()
    for (let step = 0; step < 12 / TICK; step++) {
      sim.traffic(TICK)
      sim.t += TICK
      // The set keeps the sideways goals in the order in which they first appear, and a return to
      // an earlier one adds nothing. [3.5, 0] with a last tx of 3.5 therefore means out to the
      // next lane and back to the kerb.
      lanes.add(car.tx)
    }
    return { car, lanes: [...lanes] }
  }

  test.each([
    ['', {}],
    [', also when the player waits for it in the next lane', { z: 92, x: 0, v: 0 }],
  ])('goes round what stands between it and its stop, and back to the kerb%s', (_, player) => {
    const { car, lanes } = pullingOver({ x: 3.5, tx: 3.5 }, [{ z: 108, x: 3.5, tx: 3.5 }], player)
    expect([lanes, car.z > 115, car.tx]).toEqual([[3.5, 0], true, 3.5])
  })

  test('gives up a merge that is stuck half-way', () => {
    // At x = 1.5 it is still on its way to 3.5, where a parked car blocks it 6 m on. It has to
    // take 0 as its goal again to get past.
    const { car, lanes } = pullingOver({ x: 1.5, tx: 3.5 }, [{ z: 106, x: 3.5, tx: 3.5 }])
    expect([lanes, car.z > 115]).toEqual([[3.5, 0], true])
  })
})

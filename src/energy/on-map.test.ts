/*
 * Drives a taxi along an empty road flagged as a map and checks what becomes of an earlier
 * navigation when a way to a station interrupts it. The routing is faked: the tests steer it
 * through the shared variables "edge", "lost" and "stop", which the simulator and the map's
 * callbacks read at the time of the call. Each test calls "drive" first, because that fills
 * "stop".
 */
import { afterEach, beforeEach, expect, test } from 'vitest'
import type { Career } from '../career/record'
import { type MapGoal, type MapStop, mapArrived, type RoutePlan } from '../map/loaded'
import type { PlanOptions } from '../map/routes/types'
import type { Emit } from '../sim/events'
import { dayShift, EmptyRoadSim, testOptions } from '../sim/test-drive.fixture'
import { kerb, smallMap } from '../ui/phone/models/phone-drive.fixture'
import type { StationEntry } from './stations'

/** A taxi on the map. Its road is any road: where a station stands on it, the map has one too. */
class MapSim extends EmptyRoadSim {
  navTo(dest: MapGoal, opts?: PlanOptions): boolean {
    if (lost) return false
    this.nav = { dest, plan: planTo(dest), i: 0, reroutes: 0, opts }
    return true
  }
  navCancel(): void {
    // energyCancelOnMap calls back here for a station navigation, so energy.nav must be null by
    // then, or the two would go round in circles.
    if (this.energy!.nav) this.energyCancelNav()
    else this.nav = null
  }
  navAt() {
    return { edge, fwd: true, leg: 0, s: this.p.z, node: 'a' }
  }
}

const lake = kerb('云湖', 900).dest
const planTo = (dest: MapGoal): RoutePlan => ({ dest, steps: [], meters: 0, secs: 0 })

let edge = 'e1'
let lost = false
let stop: MapStop & { z: number }
const told: string[] = []
const emit: Emit = (type, ...values) => {
  if (type === 'toast') told.push(String(values[0]))
}

function drive(): { sim: MapSim; goal: StationEntry } {
  const energy = { vehicles: { 'taxi:c1': { level: 0.2 } } }
  const career = { cars: ['c1'], car: 'c1', energy } as unknown as Career
  const flags = { bridgeVersion: 1, tunnelVersion: 4, energyVersion: 1, energyStationVersion: 1 }
  const shift = dayShift({ ...flags, taxiStationLayoutVersion: 2 })
  const sim = new MapSim(testOptions(5, { shift, career, emit }))
  // The goal is found and copied into "stop" before mapWorld is set, since on the map the list is
  // built from stationsAhead, which hands out "stop".
  sim.energyNearby()
  const goal = sim.energyNearest()!
  stop = {
    id: goal.id,
    name: goal.name,
    kind: 'fuel',
    venue: 'city',
    edge,
    c: 0,
    side: 1,
    node: 'a',
    leg: 0,
    z: goal.z!,
  }
  sim.world.mapWorld = true
  sim.energyNearby(false)
  return { sim, goal }
}

const goTo = (sim: MapSim, z: number, x = 3.5) => {
  Object.assign(sim.p, { z, x })
  sim.t++
  sim.energyFrame()
}

beforeEach(() => {
  edge = 'e1'
  lost = false
  told.length = 0
  mapArrived({
    ...smallMap,
    routing: {
      ...smallMap.routing,
      stationsAhead: () => [{ stop, plan: planTo(lake), distanceM: 2400, needKm: 2.4, onRoute: true }],
      stopLeft: ({ s }) => stop.z - s,
      planBack: (_, dest) => planTo(dest),
    },
  })
})
afterEach(() => mapArrived(null))

test('the way to a station ends behind it, and the one before goes on', () => {
  const { sim, goal } = drive()
  sim.navTo(lake)
  expect(sim.energyNav(goal.id)).toBe(true)
  expect(sim.nav).toMatchObject({ dest: { kind: 'station' } })
  expect(sim.energyView()!.near.ahead).toMatchObject([{ id: goal.id, reachable: true, navigated: true }])
  goTo(sim, stop.z - 50)
  goTo(sim, stop.z + 20)
  expect(sim.energy!.nav).toBe(goal.id)
  // The built station's ends decide here, more than 12 m behind them; 60 m past the stop is only
  // the limit for one never built.
  goTo(sim, stop.z + 60)
  expect(sim.energy).toMatchObject({ nav: null })
  expect(sim.halt).toBe(false)
  // The frame that ends the way returns early, so the old navigation is taken up one frame later.
  goTo(sim, stop.z + 70)
  expect(sim.nav).toMatchObject({ dest: { name: '云湖' } })
})

test('whoever switches it all off on the way to a station is led on to where he was going', () => {
  const { sim, goal } = drive()
  sim.navTo(lake)
  sim.energyNav(goal.id)
  expect(sim.energyDisable()).toEqual({ ok: true })
  sim.energyFrame()
  expect(sim.nav).toMatchObject({ dest: { name: '云湖' } })
})

test('a navigation that finds no way back is given up once, and tried on every new road', () => {
  const { sim, goal } = drive()
  sim.navTo(lake)
  sim.energyNav(goal.id)
  lost = true
  sim.energyCancelNav()
  // The place is edge and node: "e1:a" fails with a message, its repeat is skipped, and "e2:a"
  // fails silently.
  for (const next of ['e1', 'e1', 'e2']) {
    edge = next
    sim.energyFrame()
  }
  expect(told).toEqual(['算不出去云湖的路，导航已取消'])
  lost = false
  // Still "e2:a", which was tried already, so a route that could now be found is not asked for
  // until the edge changes.
  sim.energyFrame()
  expect(sim.nav).toBeNull()
  edge = 'e3'
  sim.energyFrame()
  expect(sim.nav).toMatchObject({ dest: { name: '云湖' } })
})

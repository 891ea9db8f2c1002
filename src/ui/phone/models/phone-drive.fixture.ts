// Drives for the phone's tests: with what only some of them know, and a small piece of the seven-city map.

import type { Career } from '../../../career/record'
import type { EnergyView } from '../../../energy/view'
import type { CityMap, CurbTarget, MapNavigation, MapPoint } from '../../../map/loaded'
import { network } from '../../../map/network/build'
import { mapWorld } from '../../../map/road/map-world'
import { mapNav } from '../../../sim/on-map/routing'
import { EmptyRoadSim, StraightWorld, testOptions } from '../../../sim/test-drive.fixture'
import { taxiMap } from '../../../taxi/map/taxi-map'
import type { TaxiOrder } from '../../../taxi/types'
import type { World } from '../../../world/world'
import type { PhoneDrive } from './drive'
import type { PhoneOptions } from './options'

/**
 * Four fields of a career, forced into the type: code that reads another one gets undefined. The
 * object is shared through options, so a test that alters it alters it for the tests after it too.
 */
const career = { score: 4.87, listen: 'all', roads: {}, days: 1 } as unknown as Career

export const options: PhoneOptions = {
  career,
  challenge: null,
  ticketOpen: false,
  medal: tier => `medal ${tier}`,
  familyText: text => text,
  energyCard: () => null,
}

/** A taxi in the right lane of a straight road, 100 m along it. */
export function phoneDrive(more: Partial<PhoneDrive> = {}, world: World = new StraightWorld(1)): PhoneDrive {
  const sim: PhoneDrive = new EmptyRoadSim(testOptions(7, { world, career }))
  sim.p.z = 100
  // Laid over last, so more wins over what the simulation set up. The copy is shallow: a p given
  // here replaces the whole position, the 100 m included.
  return Object.assign(sim, more)
}

/** The next order rings. */
export function ringing(more: Partial<PhoneDrive> = {}): PhoneDrive {
  const sim = phoneDrive(more) as PhoneDrive & EmptyRoadSim
  // The offer is made after more is in place, and it replaces an offer passed in there.
  Object.assign(sim, { offer: sim.makeOffer() })
  return sim
}

/** An accepted order in a stage, 500 m before where it leads. */
export function onOrder(stage: TaxiOrder['stage'], order: Partial<TaxiOrder> = {}, more: Partial<PhoneDrive> = {}) {
  const sim = ringing(more) as PhoneDrive & EmptyRoadSim
  sim.accept()
  // Every stage but pickup starts from a trip that the simulation itself has begun, whatever stage
  // was asked for.
  if (stage !== 'pickup') {
    sim.order!.stage = 'ready'
    sim.startTrip()
  }
  // The wanted stage goes in last, over what accept and startTrip left. At 600 both goals lie 500
  // m ahead of the car at 100. The steps in between are not played and no result is filled in
  // here, so a test of 'bill' or 'paid' passes its own through order.
  Object.assign(sim.order!, { stage, z: 600, destZ: 600, ...order })
  return sim as PhoneDrive & { order: TaxiOrder }
}

/**
 * Fields in more replace whole ones: a near or trip given here is not merged with the default.
 */
export const energyView = (more: Partial<EnergyView> = {}): EnergyView => ({
  ...{ enabled: true, career: 'taxi', kind: 'ev', fuel: '', label: '', vehicleName: '', vehicleId: 'c2' },
  ...{ level: 0.4, percent: 40, rangeKm: 80, reserve: false, reserveKm: 4, tone: 'normal', badge: false },
  nearOpen: false,
  near: { onHighway: false, routeSearch: false, ahead: [], here: null },
  session: null,
  stranded: null,
  trip: null,
  navTo: null,
  ...more,
})

/**
 * The tone stays normal, so on the roam card it is the paused trip alone that can bring up the
 * energy entry.
 */
export const toStation = energyView({
  trip: {
    ...{ paused: true, stationId: 'a', stationName: '科技路充电站', inStation: false, wasListening: true },
    reason: 'navigation',
    targetZ: 400,
  },
})

/**
 * Three points, the middle one halfway: 0,0 to 0,3000 passes through 0,1500.
 */
const line = (from: MapPoint, to: MapPoint): MapPoint[] => [from, [(from[0] + to[0]) / 2, (from[1] + to[1]) / 2], to]

/** On the small map's street. */
export function kerb(name: string, c: number): CurbTarget {
  // A metre along this street is a metre of y, so c serves as s as well.
  const at = { name, edge: 'e1', c }
  return { ...at, side: 1, s: c, place: null, dest: { ...at, id: name, kind: 'depot', node: 'a', leg: 0 } }
}

export const navToKerb = ({ dest }: CurbTarget): MapNavigation => ({
  dest,
  plan: { dest, steps: [], meters: 0, secs: 0 },
  i: 0,
  reroutes: 0,
})

/**
 * The first edge of the real network lends the remaining fields. The length has to agree with node
 * b, which smallMap puts at y 3000.
 */
const street = { ...network().edges[0], id: 'e1', name: '建设大道', a: 'a', b: 'b', len: 3000 }

/** One street to the north from where every drive begins, a lake beside it, and two towns. */
export const smallMap: CityMap = {
  taxi: taxiMap,
  queries: {
    ...network(),
    areas: () => ({
      sea: null,
      lakes: [
        [
          [200, 100],
          [400, 100],
          [300, 300],
        ],
      ],
      rivers: [],
      cities: [],
    }),
    edge: id => (id === 'e1' ? street : null),
    // Any id but 'a' is the far end of the street.
    node: id => ({ ...network().nodes[0], x: 0, y: id === 'a' ? 0 : 3000, city: 'linchuan' }),
  },
  routing: {
    ...mapNav,
    overview: () => [{ id: 'e1', kind: 'street', pts: line([0, 0], [0, 3000]) }],
    cityLabels: () => [
      { city: 'linchuan', name: '落霞', x: 0, y: 500 },
      { city: 'haizhou', name: '海州', x: 0, y: 40_000 },
    ],
    wayPts: () => line([0, 0], [0, 3000]),
    trim: points => points,
    open: () => false,
    approach: ({ s }) => line([0, s], [0, 3000]),
    line: (_, __, ___, most = Infinity) => line([0, 3000], [Math.min(2000, most), 3000]),
    // Starts at 100, where phoneDrive puts the car. The drive itself is not asked, so a test that
    // moves the car still gets this start.
    pathTo: (_, { c }) => line([0, 100], [0, c]),
    pathBetween: (from, to) => line([0, from.c], [0, to.c]),
    curbPose: ({ c }) => [0, c],
    goalPose: ({ c = 0 }) => [0, c, 0],
    stationsAhead: () => [],
    stopLeft: () => null,
    planBack: () => null,
    chain: () => ['落霞', '滨海高速', '海州'],
  },
  world: {
    ...mapWorld,
    // Every position counts as lying on e1, and z is passed on as s without a limit at 3000.
    locate: (_, z) => ({ edge: 'e1', fwd: true, from: 'a', leg: 0, s: z }),
    ahead: () => [{ kind: 'city', name: '海州', d: 7750 }],
    streetsNear: () => [{ id: 'e1', kind: 'street', pts: line([0, 0], [0, -3000]) }],
    tollAt: () => null,
  } as Partial<CityMap['world']> as CityMap['world'],
}

/**
 * The field is a flag of the road and not the imported mapWorld that smallMap spreads. Given to
 * phoneDrive as its world, this makes a straight road that says it belongs to the map.
 */
export class MapRoad extends StraightWorld {
  override mapWorld = true
}

/*
 * Runs drawn offers through the map rules: names are first resolved to places, then shifts built
 * by mapShift are asked for offers whose route, price and city are checked. Offers drawn from one
 * sim share its shift, so the count since the last ride home and the suburb wait carry over from
 * call to call, and the order of draws matters.
 */
import { expect, test } from 'vitest'
import { network } from '../../map/network/build'
import { curbLeft } from '../../sim/on-map/kerbs'
import { TAXI_CITIES } from '../cities'
import { taxiFare } from '../fare/fare'
import type { TaxiOffer } from '../types'
import { tripPlan } from './kerbs'
import { rideTo } from './offer-swaps'
import { cityOf, commonPlaces, crossPlace, placeFor, REG_HOME, regularHome, spots } from './places'
import { mapShift } from './shift.fixture'
import type { TaxiMapSim } from './sim'

/**
 * Failed draws are dropped, so the list may be shorter than count; what remains keeps its order.
 */
const offersOf = (sim: TaxiMapSim, count: number): TaxiOffer[] =>
  Array.from({ length: count }, () => sim.makeOffer()).filter(offer => offer !== null)

// The rows take placeFor's branches in turn: an exact name, the home-only airport, an alias, a
// shared name, then a hash over places of a fitting kind. That last pick is taken modulo the
// pool's size, so adding a place to a city can change which one a name gets.
test.each([
  ['人民医院', 'linchuan', '人民医院'],
  ['机场 T2', 'linchuan', '落霞机场'],
  ['机场 T2', 'haizhou', undefined],
  ['实验中学考点', 'linchuan', '外国语学校'],
  ['影视基地', 'linchuan', '电视台'],
  ['大学城考点', 'linchuan', '大学城'],
  ['人民医院', 'haizhou', '海州人民医院'],
  ['南湾渔港', 'linchuan', '人民公园'],
  ['KTV', 'haizhou', '海鲜市场'],
  ['地铁站', 'haizhou', '海州站'],
  ['钢城厂区', 'linchuan', '金融街'],
  ['科技园', 'qinghe', '秋水中学'],
  ['海州摩天轮', 'haizhou', '海州摩天轮'],
  ['人民医院', 'nanwan', undefined],
])('%s in %s is %s', (name, city, place) => {
  expect(placeFor(name, city)?.name).toBe(place)
})

test('rides to other cities, landmarks and regulars all have their places', () => {
  const airports = ['haizhou', 'jiangcheng', 'qinghe'].map(city => crossPlace('机场 T2', city)!.name)
  expect(airports).toEqual(['海州大学', '钢城厂区', '秋水中学'])
  expect(TAXI_CITIES.flatMap(spots).map(({ mark }) => mark)).toEqual(['balloons', 'wheel', 'pier', 'windmill'])
  expect(Object.keys(REG_HOME).filter(id => !regularHome(id))).toEqual([])
  // An inherited property name must not pass for an entry of REG_HOME; Object.hasOwn sends it on
  // to the hashed homes.
  expect(regularHome('constructor')!.kind).toBe('resi')
})

test.each(TAXI_CITIES)('offers in %s can be driven, and cost what their route does', city => {
  const { sim } = mapShift(city, { shift: { clock: 18.5 * 60 } })
  // A chase is priced without a ride and so has no mapDest to measure.
  const offers = offersOf(sim, 150).filter(({ chase }) => !chase)
  // 江城 begins on the loop round its park, where every other try is a wait.
  expect(offers.length).toBeGreaterThan(city === 'jiangcheng' ? 65 : 130)
  for (const offer of offers) {
    const { mapPick, mapDest, km, pickKm, cross, est } = offer
    // Precision 0.9 allows a difference of about 0.063, just enough for kilometres rounded to a
    // tenth, which can be off by 0.05.
    expect(pickKm).toBeCloseTo(curbLeft(sim, mapPick!)! / 250, 0.9)
    expect(km).toBeCloseTo(tripPlan(mapPick!, mapDest!)!.meters / 250, 0.9)
    expect(km).toBeGreaterThanOrEqual(1)
    expect(est).toBe(taxiFare(km, (km / 22) * 60, sim.car, offer))
    expect(cityOf(network().edge(mapDest!.edge)!)).toBe(cross ?? city)
    expect(offer.hwy).toBe('')
  }
  const sights = offers.filter(({ sight }) => sight)
  expect(sights.length).toBeGreaterThan(0)
  // The mark must vanish when another place replaces the landmark.
  expect(sights.filter(({ mapDest }) => !mapDest!.spot)).toEqual([])
})

test('a new driver gets an ordinary passenger just ahead, for the shortest ride that ends within the town', () => {
  // No offer is accepted, so the driver stays new for all ten.
  for (const offer of offersOf(mapShift('linchuan', { career: { trips: 0 } }).sim, 10)) {
    expect([offer.pax.tag.id, offer.pickKm, offer.pax.dest]).toEqual(['normal', 0.4, offer.mapDest!.name])
    const others = commonPlaces('linchuan').map(place => rideTo(place, offer.mapPick!)!)
    // The nearest of all lies before the airport's road, where no phone rings for minutes.
    expect(others.filter(({ km }) => km < offer.km).map(({ place }) => place.name)).toEqual(['金融街'])
  }
})

// The count starts at -1, which forces the first H and resets it to 0. Three local offers raise it
// to 3, and the next leads home again.
test.each([
  ['every fourth', {}, 1e5, 'H...H...H'],
  ['only the first, for who likes short rides', { listen: 'near' }, 1e5, 'H........'],
  ['only the first, late in the shift', {}, 620, 'H........'],
] as const)('in another city offers lead home: %s', (_, career, end, pattern) => {
  // The 7 is a damaged counter, which returnCounter replaces with a fresh one.
  const { sim } = mapShift('haizhou', { career, shift: { end, taxiMap: { city: 'haizhou', ret: 7 as never } } })
  expect(offersOf(sim, 9).reduce((text, { cross }) => text + (cross === 'linchuan' ? 'H' : '.'), '')).toBe(pattern)
})

test('who listens for short rides gets no other, and no landmark that was swapped away', () => {
  const offers = offersOf(mapShift('linchuan', { career: { listen: 'near' }, shift: { clock: 7 * 60 } }).sim, 120)
  expect(offers.filter(({ km, sight, mapDest }) => km > 6 || (sight && !mapDest!.spot))).toEqual([])
})

test('rides leave town only with time for them, and use up a highway ride', () => {
  const career = { grow: 1e6, listen: 'big' } as const
  const crossing = (minutes: number) => {
    const { sim } = mapShift('linchuan', { career, shift: { end: 600 + minutes } })
    return { sim, offer: offersOf(sim, 30).find(({ cross }) => cross) }
  }
  expect(crossing(209).offer).toBeUndefined()
  const { sim, offer } = crossing(600)
  // Read after the draws, so that the drop by one comes from accept alone.
  const left = sim.hwLeft()
  Object.assign(sim, { offer })
  sim.accept()
  expect(sim.hwLeft()).toBe(left - 1)
})

test('out of town an offer takes its time, and the phone says why', () => {
  const at = { ph: 'street', s: 60, lat: 0, lane: 3.5 } as const
  const { a, ka } = network().edge('lc-loop-S1W8')!
  const taxiMap = { city: 'linchuan', mapVersion: network().version, at: { ...at, node: a, leg: ka as 0 } }
  const { sim } = mapShift('linchuan', { shift: { taxiMap } })
  // The first call only starts the suburb wait and returns null; the flag it sets lets the later
  // call draw, though the car hasn't moved.
  expect([sim.makeOffer(), sim.offerNote()]).toEqual([null, '郊区乘客少，暂时无单'])
  expect(sim.rideState.offerIn).toBeGreaterThanOrEqual(25)
  expect(sim.makeOffer()).not.toBeNull()
})

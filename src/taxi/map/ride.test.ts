/*
 * Drives taxi rides on the map from offer to bill and checks the route, the messages, the
 * penalties and the charge. Most tests build a shift with mapShift, put an offer into the sim or
 * call take with a chosen kerb, and then step the drive until a condition or a stage of the order
 * is reached. Some pass habits to the drive to miss a turn or a stop on purpose. The last tests do
 * not drive: they restore saved shifts and check which spots and tolls are kept.
 */
import { describe, expect, test, vi } from 'vitest'
import { atlas } from '../../atlas/atlas'
import { tollFor } from '../../freight/tolls'
import { network } from '../../map/network/build'
import { turnLeg } from '../../map/network/legs'
import { canonAt } from '../../map/road/positions'
import { plan } from '../../map/routes/plan'
import { curbTarget } from '../../sim/on-map/kerbs'
import { locateCar } from '../../sim/on-map/position'
import { promiseOf } from '../orders/promise'
import { bookPlaces } from './road-book'
import { driveTo, driveUntil, kerbOf, mapShift, take } from './shift.fixture'
import { savedSpot, type TaxiMapSim } from './sim'

const about = (told: string[], words: string) => told.filter(text => text.includes(words))

test('a new driver rides to the place of his first offer, pays what was estimated, and lights it', () => {
  const { sim, told } = mapShift('linchuan', { career: { trips: 0 } })
  const offer = sim.makeOffer()!
  Object.assign(sim, { offer })
  sim.accept()
  driveTo(sim, 'bill')
  const bill = sim.order!.result!
  expect(locateCar(sim)!.edge).toBe(offer.mapDest!.edge)
  expect(Math.abs(bill.km - offer.km)).toBeLessThan(0.25)
  expect(bill).toMatchObject({ detoured: false, missedDest: 0 })
  // The value is career.days, which mapShift sets to 12, and toEqual allows no second entry.
  expect(sim.career.places).toEqual({ [offer.mapDest!.place!]: 12 })
  expect(told.at(-1)).toBe(`路书点亮新地点：${offer.pax.dest}`)
  expect(sim.nav).toBeNull()
})

test.each([
  ['across the town', 13],
  ['to another city', 22],
])('a ride %s costs about what the phone promised', (_, seed) => {
  const { sim } = mapShift('linchuan', { seed, shift: { clock: 600 } })
  const offer = sim.makeOffer()!
  Object.assign(sim, { offer })
  sim.accept()
  driveTo(sim, 'bill')
  const { fare, mins } = sim.order!.result!
  const promise = promiseOf(sim, offer)
  expect(offer.km).toBeGreaterThan(9)
  // The promise may miss the real figure by a fifth: 44 promised for a fare of 40 gives 1.1 and
  // passes, while 50 gives 1.25 and fails.
  for (const share of [promise.fare / fare, promise.mins / mins]) expect(Math.abs(share - 1)).toBeLessThan(0.2)
  expect(promise.income / promise.fare).toBeCloseTo(1 - sim.comm(), 1)
})

test.each(['人民医院', '落霞热气球营地', '机场 T2'])('who follows the guidance to %s drives no detour', name => {
  const { sim, told } = mapShift()
  const kerb = kerbOf(name)
  take(sim, kerb)
  driveTo(sim, 'bill')
  expect(about(told, '重新规划')).toEqual([])
  // The same fallback as in enterInBook: a kerb without a place id is entered under its spot.
  expect(Object.keys(sim.career.places!)).toEqual([kerb.place ?? kerb.spot])
  const { startT, expect: expected } = sim.order!
  expect((sim.t - startT) / expected).toBeGreaterThan(0.6)
  expect((sim.t - startT) / expected).toBeLessThan(2.2)
})

test('the destination is seen behind the next turns where it will stand, however long the road there has been known', () => {
  const { sim } = mapShift()
  take(sim, kerbOf('人民医院'))
  const pin = () => {
    const preview = sim.navTarget()
    return preview && [preview.z, preview.zCap, preview.turns.map(({ id }) => id), sim.pinPos()]
  }
  let behindTurns = 0
  driveUntil(sim, () => {
    // With 60 steps a second, every 400th step is looked at, about once in 6.7 seconds, and only
    // while turns lie ahead.
    if (Math.round(sim.t * 60) % 400 === 0 && sim.navTarget()?.turns.length) {
      const known = pin()
      // Dropping what was stored along the way forces the second pin() to be worked out afresh. It
      // must match the first, or the pin would depend on how long the road has been known.
      Object.assign(sim.mapState, { kept: null })
      Object.assign(sim.guidanceState, { preview: null })
      expect(pin()).toEqual(known)
      behindTurns++
    }
    return sim.order!.stage === 'bill'
  })
  // Without this the test would pass even if no comparison had been made.
  expect(behindTurns).toBeGreaterThan(5)
})

test('the road behind the next turns is not laid in the frame of a turn', () => {
  const { sim } = mapShift()
  const { world } = sim
  const { shadow } = world
  const sinceTurn: number[] = []
  // The wrapper notes how long ago the last turn was decided and then calls the real method on the
  // same object, so the drive itself is unchanged.
  world.shadow = function (lite) {
    sinceTurn.push(sim.t - sim.guidanceState.decidedT)
    return shadow.call(this, lite)
  }
  take(sim, kerbOf('人民医院'))
  driveTo(sim, 'bill')
  const soon = sinceTurn.filter(seconds => seconds < 1)
  // Math.min of an empty list is Infinity, which would pass the next check, so at least one early
  // call must exist.
  expect(soon.length).toBeGreaterThan(0)
  // A call in the step of the decision would give about 0; 0.05 s is three steps of a sixtieth.
  expect(Math.min(...soon)).toBeGreaterThan(0.05)
})

test('wrong turns are led back, and their way is not charged', () => {
  // Both runs share the seed and the destination. The first gets no wrong way, while the second
  // goes straight on at junctions for 900 m before it follows the guidance again, so the
  // difference between them is the detour.
  const [straight, astray] = [0, 900].map(wrongMetres => {
    const { sim, told } = mapShift()
    take(sim, kerbOf('人民医院'))
    driveTo(sim, 'trip')
    const { startZ } = sim.order!
    driveUntil(sim, () => sim.p.z > startZ + wrongMetres, { always: 'S' })
    driveTo(sim, 'bill')
    return { told, driven: sim.p.z - startZ, bill: sim.order!.result! }
  })
  expect(astray.driven).toBeGreaterThan(straight.driven + 500)
  expect(about(astray.told, '绕行路段不加价').length).toBeGreaterThan(0)
  expect(astray.bill.detoured).toBe(true)
  // The second taxi has driven over 500 m more, yet the billed distances must stay within 0.4 km
  // of each other.
  expect(Math.abs(astray.bill.km - straight.bill.km)).toBeLessThan(0.4)
})

test('a stop that is passed moves ahead twice; then the way leads round to it, and the book keeps the place', () => {
  const { sim, told } = mapShift()
  take(sim, kerbOf('地铁站'))
  // The passenger must not cancel while the taxi passes him three times.
  sim.order!.patience = 1e4
  driveUntil(sim, () => about(told, '开过上车点').length === 3, { passes: true })
  // The first two passes move the stop ahead; the third message is the one that speaks of coming
  // back.
  expect(about(told, '开过上车点').map(text => text.includes('绕回来'))).toEqual([false, false, true])
  expect(sim.order!.pen).toBe(18)
  driveTo(sim, 'trip')
  driveUntil(sim, () => sim.order!.missedDest, { passes: true })
  driveTo(sim, 'bill')
  expect(sim.order!.result!.serviceFees).toBeGreaterThan(0)
  expect(sim.career.places).toEqual({ 'lc-metro': 12 })
})

test.each([-60, 8])('a passenger %i m ahead of a fast taxi walks on as it takes the order', metres => {
  const { sim } = mapShift()
  // With s above 150, a passenger 60 m behind still stands at 90 or more on the same edge.
  driveUntil(sim, () => sim.p.v > 15 && locateCar(sim)!.s > 150)
  const { edge, fwd, s } = locateCar(sim)!
  const side = fwd ? 1 : -1
  Object.assign(sim, {
    offer: { ...sim.makeOffer()!, mapPick: curbTarget(edge, canonAt(edge, s + metres, side)!, side)! },
  })
  sim.accept()
  const { z, pen, km, pax, mapPick } = sim.order!
  expect(pax.from).toContain(`${network().edge(mapPick!.edge)!.name} · `)
  // Whether he was picked 60 m behind or 8 m ahead, the stop has to end up 100 to 500 m in front,
  // at no penalty.
  expect(z - sim.p.z).toBeGreaterThan(100)
  expect(z - sim.p.z).toBeLessThan(500)
  expect(pen).toBe(0)
  driveTo(sim, 'bill')
  expect(Math.abs(sim.order!.result!.km - km)).toBeLessThan(0.25)
})

/** Drives up to a junction, where somebody waits round the corner to the right. */
function nearCorner(sim: TaxiMapSim) {
  const crossing = () => sim.world.nextInter(sim.p.z)!
  // The callers go on either straight or to the right, so the junction has to allow both, and the
  // taxi has to be within 40 m of its stop line.
  driveUntil(sim, () => crossing().zStop - sim.p.z < 40 && !crossing().noS && !crossing().noR)
  const { mapNode, mapLeg, zEnd } = crossing()
  const { edge, fwd } = network().hop(mapNode!, turnLeg(mapLeg!, 'R'))!
  const side = fwd ? 1 : -1
  // The passenger stands 100 m into the street on the right, on the side that matches the
  // direction in which the taxi would enter it.
  const mapPick = curbTarget(edge.id, canonAt(edge.id, 100, side)!, side)!
  return { offer: { ...sim.makeOffer()!, mapPick, pickKm: 0.7 }, street: edge.name, zEnd }
}

test('a passenger round a corner that the taxi has passed while the phone rang walks on too', () => {
  const { sim } = mapShift()
  const { offer, street, zEnd } = nearCorner(sim)
  // The offer was made before the junction but is accepted 20 m behind it, when its street can no
  // longer be reached by that turn.
  driveUntil(sim, () => sim.p.z > zEnd + 20, { always: 'S' })
  Object.assign(sim, { offer })
  sim.accept()
  const { z, pax } = sim.order!
  expect(z - sim.p.z).toBeLessThan(500)
  expect(pax.from).not.toContain(street)
  expect(sim.order!.pen).toBe(0)
})

test.each([
  [6, 'R'],
  [20, 'S'],
] as const)('at %i m/s, an order that is taken right before a corner leads %s', (speed, dir) => {
  const { sim } = mapShift()
  const { offer } = nearCorner(sim)
  sim.p.v = speed
  Object.assign(sim, { offer })
  sim.accept()
  expect(sim.nextTurn()?.dir ?? 'S').toBe(dir)
  // This compares identity: the order keeps the offer's own kerb object when the turn can still be
  // taken, and gets another one when the taxi is too fast.
  expect(sim.order!.mapPick === offer.mapPick).toBe(dir === 'R')
  driveTo(sim, 'board', { always: dir })
  expect(sim.order!.wait).toBeLessThan(60)
  expect(sim.order!.pen).toBe(0)
})

test('who misses the corner right after he has taken the order is waited for until he has come back', () => {
  const { sim } = mapShift()
  const { offer, zEnd } = nearCorner(sim)
  sim.p.v = 6
  Object.assign(sim, { offer })
  sim.accept()
  const { patience } = sim.order!
  driveUntil(sim, () => sim.p.z > zEnd, { always: 'S' })
  driveTo(sim, 'board')
  // He has waited longer than his patience and still boards, so the wait after a missed corner
  // must not cancel the order.
  expect(sim.order!.wait).toBeGreaterThan(patience)
})

test('offers that come while the taxi crosses a junction lie on its way', () => {
  const { sim } = mapShift()
  // A direction is set once the taxi is inside a junction and its way through is decided.
  driveUntil(sim, () => sim.world.inInter(sim.p.z, 0)?.dir)
  const offers = Array.from({ length: 20 }, () => sim.makeOffer()).filter(offer => offer?.mapPick)
  const turnsBack = offers.filter(offer => plan(sim.navAt()!, offer!.mapPick!.dest)!.steps[0].dir !== 'S')
  // More than ten offers must remain after the filter, or the empty list of turns back would prove
  // nothing.
  expect([offers.length > 10, turnsBack]).toEqual([true, []])
})

test('who turns off right before his passenger is not told in every step that he arrives', () => {
  const { sim } = mapShift()
  const voice = vi.spyOn(sim, 'navVoice')
  const crossing = () => sim.world.nextInter(sim.p.z)!
  driveUntil(sim, () => crossing().zStop - sim.p.z < 60 && !crossing().noS && !crossing().noR)
  const { mapNode, mapLeg, zEnd } = crossing()
  const { edge, fwd } = network().hop(mapNode!, turnLeg(mapLeg!, 'S'))!
  // The passenger stands 72 m beyond the junction, straight ahead, while the taxi will turn right.
  const side = fwd ? 1 : -1
  Object.assign(sim, {
    offer: { ...sim.makeOffer()!, mapPick: curbTarget(edge.id, canonAt(edge.id, 72, side)!, side)! },
  })
  sim.accept()
  driveUntil(sim, () => sim.p.z > zEnd, { always: 'R' })
  expect(voice.mock.calls.filter(([prompt]) => prompt === 'nav_dest').length).toBeLessThan(2)
})

test('a loop that is entered by its other end does not lead to the far side of the road', () => {
  const kerb = kerbOf('落霞热气球营地')
  const { a, ka, kb } = network().edge(kerb.edge)!
  // For a kerb with a side above 0 the taxi starts on leg kb, thus from the end opposite to the
  // one it needs. It must still arrive driving with fwd true; for the other side everything is
  // mirrored.
  const at = { node: a, leg: (kerb.side > 0 ? kb : ka) as 0, ph: 'street', s: 60, lat: 0, lane: 3.5 } as const
  const { sim } = mapShift('linchuan', { shift: { taxiMap: { city: 'linchuan', mapVersion: network().version, at } } })
  sim.listening.suburbWait = true
  take(sim, kerb)
  driveTo(sim, 'arrive')
  expect(locateCar(sim)).toMatchObject({ edge: kerb.edge, fwd: kerb.side > 0 })
})

test('the way to a station interrupts a ride, which goes on after it: a detour, but no wrong turn', () => {
  const { sim, told } = mapShift('linchuan', { shift: { energyVersion: 1 } })
  const kerb = kerbOf('人民医院')
  take(sim, kerb)
  driveTo(sim, 'trip')
  expect(sim.energyNav(sim.energyNearInfo(true).ahead[0].id)).toBeTruthy()
  // The station has taken over the guidance here; reaching the bill afterwards shows that the ride
  // resumed.
  driveUntil(sim, () => sim.nav?.dest.kind === 'station')
  driveTo(sim, 'bill')
  expect(sim.career.places).toEqual({ 'lc-hospital': 12 })
  expect([sim.order!.result!.detoured, about(told, '走错了')]).toEqual([true, []])
})

test('a passenger who gives up while the taxi refuels is no goal any more', () => {
  const { sim, told } = mapShift('linchuan', { shift: { energyVersion: 1 } })
  Object.assign(sim, { offer: { ...sim.makeOffer()!, mapPick: kerbOf('科技园') } })
  sim.accept()
  sim.energyNav(sim.energyNearInfo(true).ahead[0].id)
  // The idle time outlasts the passenger's patience. With the order gone, energyMayResume refuses,
  // so cancelling the station leaves no guidance at all.
  sim.energyIdle(500)
  sim.energyCancelNav()
  expect([sim.nav, told.at(-1)]).toEqual([null, '乘客等太久，取消了订单'])
})

test('a tow back is no wrong turn: the whole way is charged', () => {
  const { sim, told } = mapShift()
  take(sim, kerbOf('人民医院'))
  driveTo(sim, 'trip')
  const { startZ } = sim.order!
  // No junction may lie in the stretch behind the taxi, since it is about to be set back 60 m.
  driveUntil(sim, () => sim.p.z > startZ + 150 && !sim.world.inInter(sim.p.z - 60, 70))
  const { z } = sim.p
  sim.putDown({ z: z - 60, pose: sim.poseAt({ z: z - 60, x: 3.5, psi: 0 }), far: true })
  driveUntil(sim, () => sim.p.z > z)
  // putDown moves the stop's last position back too, so driving those 60 m again leaves no debt.
  expect([sim.order!.fareRoute!.debt, about(told, '走错了')]).toEqual([0, []])
})

test('to 海州 the passenger pays the toll; on the way back empty the driver does, across a reload', () => {
  const fee = tollFor(atlas.road('linhai:hw')!.tollMinor, 'car') / 10
  const all = bookPlaces('haizhou').map(({ id }) => id)
  const kerb = kerbOf('海州站', 'haizhou')
  // Every place of the page but this destination is already entered, so a single ride fills it.
  const places = Object.fromEntries(all.filter(id => id !== kerb.place).map(id => [id, 3]))
  const { sim, told } = mapShift('linchuan', { career: { places } })
  take(sim, kerb, 'haizhou')
  driveTo(sim, 'bill')
  expect(about(told, '重新规划')).toEqual([])
  expect(sim.order!.result!.toll).toBe(fee)
  expect(sim.shift.today).toMatchObject({ bk: { book: 200 } })
  expect(sim.shift.today.toll ?? 0).toBe(0)
  expect(told.at(-1)).toBe('路书点满海州：获得称号「海州熟门熟路」，奖励 ¥200')
  expect(sim.shift.taxiMap!.city).toBe('haizhou')

  driveUntil(sim, () => !sim.order)
  const goHome = (taxi: typeof sim, until: () => unknown) => {
    // An empty taxi follows no route.
    taxi.orders = () => {}
    taxi.navTo('city:linchuan')
    driveUntil(taxi, until)
  }
  // The save is made on the motorway, between the cities, while the toll for the way back is still
  // open.
  goHome(sim, () => sim.lastSpot()?.ph === 'main')
  sim.snapshot()
  // The clone keeps the two sims from writing into the same shift record.
  const again = mapShift('haizhou', { shift: structuredClone(sim.shift) })
  expect(again.sim.snapshot()).toEqual(sim.lastSpot())
  expect(locateCar(again.sim)!.edge).toBe(locateCar(sim)!.edge)
  goHome(again.sim, () => again.sim.shift.taxiMap!.city === 'linchuan')
  expect(again.sim.shift.today.toll).toBe(fee)
  expect(again.told.at(-1)).toBe(`ETC 扣费 ¥${fee} · 空驶过路费司机出`)
  expect(again.sim.shift.taxiMap!.ret).toBeUndefined()
})

test('the fourth page of the home city brings the charm, once', () => {
  // All places are known and three pages are earned, so the first ride fills lc-2 and with it the
  // set. The second finds both in the career and adds nothing.
  const places = Object.fromEntries(bookPlaces('linchuan').map(({ id }) => [id, 1]))
  const { sim, told } = mapShift('linchuan', { career: { places, book: { 'lc-0': 1, 'lc-1': 1, 'lc-3': 1 } } })
  for (let rides = 0; rides < 2; rides++) {
    take(sim, kerbOf('地铁站'))
    // The stages are set by hand to skip the driving: startTrip goes on only from ready, and
    // finish writes the book only from alight.
    sim.order!.stage = 'ready'
    sim.startTrip()
    sim.order!.stage = 'alight'
    sim.finish()
    sim.order = null
  }
  expect(told.filter(text => /路书|挂件/.test(text))).toEqual([
    '路书点满商务区：获得称号「商务区快车」',
    '获得挂件「落霞城市地图」，车库里能挂上',
  ])
  expect(sim.career.charms.filter(id => id === 'citymap')).toHaveLength(1)
})

describe('a saved shift', () => {
  // The spot lies in qinghe while the shift says haizhou, so a restart at the city's start can be
  // told from a resumed spot.
  const at = { ...network().start('qinghe')!, ph: 'street', lat: 0, lane: -3.5 }
  const saved = (more: object, spot?: object) =>
    ({ taxiMap: { city: 'haizhou', mapVersion: network().version, at: { ...at, ...spot }, ...more } }) as never

  test.each([
    ['of another map', saved({ mapVersion: 7 })],
    ['on a node that is none', saved({}, { node: 'constructor' })],
    ['beside the road', saved({}, { lane: 5.26 })],
    ['beyond the end of its street', saved({}, { s: 1e6 })],
    ['without a spot', saved({ at: null, tolls: ['linhai:hw'] })],
  ])('%s begins at the start of its city', (_, shift) => {
    const { sim } = mapShift('haizhou', { shift })
    expect([sim.resumed, sim.tollRoads, sim.snapshot()]).toEqual([false, null, null])
    expect(locateCar(sim)!.from).toBe(network().start('haizhou')!.node)
  })

  test.each([
    [Array(8).fill('linhai:hw'), 8],
    [Array(9).fill('linhai:hw'), undefined],
    [['nowhere:hw'], undefined],
    ['linhai:hw', undefined],
  ])('with the open tolls %j keeps %s', (tolls, kept) => {
    // The list is kept whole or dropped whole; eight entries pass and nine do not. The saved spot
    // survives either way.
    const { sim } = mapShift('haizhou', { shift: saved({ tolls }) })
    expect([sim.p.x, sim.tollRoads?.length]).toEqual([-3.5, kept])
    expect(savedSpot(sim.shift)).toEqual(at)
  })
})

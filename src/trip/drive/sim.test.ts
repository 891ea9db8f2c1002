/*
 * Drives TripSim along stretches of the map and checks what comes of it in the journey, the speed,
 * the traffic and the notices. The fixtures hand out the sim together with `told`, in which the
 * notices are looked up, and `save`, which `inspect` and `settle` read. A drive goes on until its
 * condition holds, and some conditions also gather counts or extremes, since the sim shows only
 * its present state. Where a state would be slow or uncertain to reach by driving, a test writes
 * the speed, clock, traffic or equipment straight into the sim.
 */
import { expect, test } from 'vitest'
import { atlas } from '../../atlas/atlas'
import { rng } from '../../core/random'
import { tollFor } from '../../freight/tolls'
import { hwTarget } from '../../sim/car/top-speed'
import { pilot } from '../../sim/highway/pilot.fixture'
import { coast, TICK } from '../../sim/test-drive.fixture'
import { Walkers } from '../../sim/walkers/set'
import type { Obstacle } from '../../world/segments'
import { light } from '../../world/signals'
import { inspect } from '../inspect'
import { settle } from '../settle'
import { driveUntil, leavingBy, onTheRoad, race } from '../traveller.fixture'
import { eased, NO_LIMIT } from './open-road'
import { TripSim } from './sim'
import { jamAhead } from './traffic'

/**
 * Time has to be stepped through even at a standstill, because the offers and the ticket count
 * seconds inside `step`. At 60 steps a second, 0.2 s makes 12 steps.
 */
const stand = (sim: TripSim, seconds: number) => {
  for (let i = 0; i < seconds * 60; i++) sim.step(TICK, { ...coast, brake: true })
}

test.each(['empty', 'normal', 'rush'])('%s: a change of motorways is one passage, charged once', traffic => {
  const { sim, save, told } = onTheRoad({ traffic, origin: 'qinghe' })
  const met = { cars: 0, reds: 0, crawling: 0, roads: [] as string[] }
  const city = 'jiangcheng'
  expect(sim.navTo(`city:${city}`)).toBe(true)
  driveUntil(sim, () => {
    const { cars, onc, world, journey, t } = sim
    met.cars += cars.length + onc.length + world.inters.filter(it => it.cross.length).length
    met.reds += world.inters.filter(it => light(it, t) === 'r').length
    // 14 m/s is the crest of the jam's wave (6 + 8). Asking for the cap as well leaves out cars
    // that are slow for another reason, such as a red light.
    met.crawling += cars.filter(car => car.v < 14 && sim.trafficCap(car) <= 14).length
    // `open` is null again once the passage is paid, so the last list seen is kept for working out
    // the fee.
    met.roads = journey.toll.open?.roads ?? met.roads
    // The index is 0, and so falsy, until a city is reached.
    return journey.milestone.index
  })
  // One charge has to cover both motorways: the passage stays open across the change and gathers
  // their ids.
  const fee = met.roads.reduce((sum, id) => sum + tollFor(atlas.road(id)!.tollMinor, 'car'), 0)
  expect(met.roads).toHaveLength(2)
  expect(sim.journey).toMatchObject({ toll: { open: null, passages: 1 }, costs: { tollMinor: fee } })
  expect(sim.journey.visited).toEqual({ cities: ['qinghe', city], roads: met.roads })
  expect([met.cars > 0, met.reds > 0, met.crawling > 0]).toEqual([
    traffic !== 'empty',
    traffic !== 'empty',
    traffic === 'rush',
  ])
  expect(told.filter(text => text.includes('过路费'))).toHaveLength(1)
  expect(told).toContain('前方 1 km 枢纽，注意减速')
  expect(inspect(save).ok).toBe(true)
})

test.each([
  [750, 170],
  [700, 160.8],
  [600, 143.1],
  [500, 127.8],
  [-20, 127.8],
])('%d m before a fork the cheapest car may drive %d', (d, kmh) => {
  // 35.5 m/s is 127.8 km/h. That speed is reached 500 m before the fork and still holds 20 m
  // behind it; 750 m away the full 170 is allowed. The precision of 0 digits accepts less than 0.5
  // km/h of difference.
  expect(eased(170 / 3.6, 35.5, d) * 3.6).toBeCloseTo(kmh, 0)
})

/**
 * `limit()` gives NO_LIMIT only while the open road is open, so the drive is handed over at the
 * start of such a stretch.
 */
function onOpenRoad(weather: string) {
  const drive = leavingBy('lc-r8c9', 2, { traffic: 'empty', weather })
  driveUntil(drive.sim, () => drive.sim.limit() === NO_LIMIT)
  return drive
}

test('the open road lets the car run, and eases it off by itself', () => {
  const { sim, told } = onOpenRoad('clear')
  race(sim, () => told.some(text => text.startsWith('前方 1 km')))
  expect(sim.journey.odometer.maxKmh).toBeGreaterThan(140)
  expect(sim.journey.odometer.maxKmh).toBeLessThanOrEqual(170)
  expect(sim.p.v * 3.6).toBeLessThan(130)
  expect(told.filter(text => text.startsWith('前方 3 km'))).toHaveLength(1)
})

test('snow lowers the top speed; cruise control is held there and keeps its setting', () => {
  const { sim, told } = onOpenRoad('snow')
  // Replaced on this one sim, so that cruise control is there whatever the car is fitted with.
  sim.assistEquipment = () => ({ cruise: true }) as ReturnType<TripSim['assistEquipment']>
  // Written directly, since `setCruise` would first lower the setting to the speed shown.
  Object.assign(sim, { cruiseKmh: 160 })
  sim.step(TICK, coast)
  // The speed shown is the lesser of the setting and the held speed. The setting itself stays at
  // 160, so it can come back when the hold ends.
  expect([sim.cruiseShown(), sim.cruiseKmh]).toEqual([136, 160])
  expect(told).toContain('下雪了，收着点开 · 无限速路段极速 136')
  sim.setCruise(-5)
  // A change counts from what is shown: 136 - 5 = 131, not 160 - 5 = 155.
  expect(sim.cruiseKmh).toBe(131)
})

/** On the longest motorway, past its gate. */
function onLongMotorway(car: string) {
  const drive = leavingBy('nw-r1c3', 0, { traffic: 'empty' }, car)
  driveUntil(drive.sim, () => drive.sim.limit() === NO_LIMIT)
  return drive
}

test.each([
  ['c1', 170],
  ['c5', 190],
  ['c8', 260],
])('%s comes close to its %d km/h, and is slow enough at the fork', (car, top) => {
  const { sim, told } = onLongMotorway(car)
  // Ends 10 m before a fork, where the car must already have slowed down.
  race(sim, () => sim.world.gores.some(({ z }) => sim.p.z > z - 10))
  expect(sim.journey.odometer.maxKmh).toBeGreaterThan(top - 6)
  expect(sim.journey.odometer.maxKmh).toBeLessThanOrEqual(top)
  expect(sim.p.v).toBeLessThan(hwTarget(sim.car, true) + 1)
  // The whole filtered list is compared, so a repeated notice, a third one or the wrong order
  // fails too.
  expect(told.filter(text => text.startsWith('前方'))).toEqual([
    '前方 3 km 服务区分岔，无限速路段暂停，注意减速',
    '前方 1 km 服务区分岔，注意减速',
  ])
})

test('cruise control eases off for a fork and comes back behind it; the gate is announced', () => {
  const { sim, told } = onLongMotorway('c1')
  sim.assistEquipment = () => ({ cruise: true }) as ReturnType<TripSim['assistEquipment']>
  Object.assign(sim, { cruiseKmh: 160 })
  race(sim, () => sim.world.gores.some(({ z }) => sim.p.z > z - 10), false)
  // The setting is still 160, so 127 can only come from the speed held for the fork.
  expect(sim.cruiseShown()).toBe(127)
  const fork = sim.world.gores.find(({ dir }) => !dir)!
  // `dir` is empty until the fork is decided. The wheel is turned in proportion to the angle
  // between the car and the branch, so the steering fades as the two line up.
  while (!fork.dir) {
    const steer = (fork.GF.th - sim.worldHeading()) * 3
    sim.step(TICK, { ...coast, steer })
  }
  race(sim, () => sim.p.v * 3.6 > 158, false)
  // With the fork behind, the hold is gone and the untouched setting of 160 shows again.
  expect([fork.dir, sim.cruiseShown()]).toEqual(['S', 160])
  race(sim, () => told.includes('前方 1 km 收费站，注意减速'), false)
  expect(told).toContain('前方 3 km 收费站，无限速路段暂停，注意减速')
})

test('the jam right behind a toll gate is there when he comes to it, out of a town with nobody ahead', () => {
  const { sim } = leavingBy('lc-r8c9', 2, { traffic: 'rush' })
  // Without the cars that came along from the town, the jam has to be filled by `fillJam` while
  // the player drives up to it.
  sim.cars.length = 0
  // A range of 0 looks only at the spot itself, so the result is 0 inside a jam and null
  // elsewhere.
  const isInJam = () => jamAhead(sim.world, sim.p.z, 0) === 0
  let slowest = Number.POSITIVE_INFINITY
  driveUntil(sim, isInJam)
  // The minimum is taken from the jam's beginning to its end only, so a slow start or a gate
  // before it can't pass the test. Inside, the others drive between 6 and 14 m/s, and the player
  // is slowed only by following them.
  driveUntil(sim, () => {
    slowest = Math.min(slowest, sim.p.v)
    return !isInJam()
  })
  expect(slowest).toBeLessThan(14)
})

test('a sharp bend is told of once in each band, however many arcs it has', () => {
  const { sim, told } = leavingBy('lc-r8c9', 2, { traffic: 'empty' })
  sim.navTo('city:haizhou')
  driveUntil(sim, () => sim.navAt()?.edge === 'hz-trunk2')
  expect(told.filter(text => text.includes('急弯'))).toEqual([
    '前方 3 km 枢纽急弯，无限速路段暂停，注意减速',
    '前方 1 km 枢纽急弯，注意减速',
  ])
})

test('at a service area the tank is filled and the trip ended, and the receipt has fuel, toll and place', () => {
  const { sim, save } = onLongMotorway('c1')
  const pump = () => sim.world.energyStations(sim.p.z - 30, sim.p.z + 300).find(({ kind }) => kind === 'sa_fuel')
  // Gives up after 400 times 60 rounds. As long as no fuel station is within 300 m, `stop` is
  // undefined.
  for (let i = 0; i < 400 * 60 && !sim.endOffer; i++) pilot(sim, { stop: pump()?.z })
  expect(sim.endOffer).toMatchObject({ kind: 'sa', name: '东岸服务区' })

  const { id, zone } = pump()!
  // Moves the car sideways into the middle of the pump's zone; its place along the road is kept.
  sim.p.x = (zone.u0 + zone.u1) / 2
  expect([sim.energyOpen(id), sim.energyStart()]).toEqual([true, true])
  stand(sim, 4)
  const { level, paidMinor } = sim.energy!
  expect([level, paidMinor > 0]).toEqual([1, true])
  expect(settle(save, { place: sim.endOffer })).toMatchObject({
    place: { kind: 'sa', name: '东岸服务区' },
    costs: { energyMinor: paidMinor, tollMinor: 100 },
  })
})

test.each([
  ['empty', false],
  ['normal', true],
])('%s: somebody on foot: %s', (traffic, expected) => {
  const { sim } = onTheRoad({ traffic, time: 'noon' })
  const walkers = new Walkers(1)
  let most = 0
  driveUntil(sim, () => {
    // Walkers are not part of `step`, so they are updated here, in the condition itself.
    walkers.update(sim, { x: 0, z: 0, fx: 0, fz: 1, cos: 0.7 }, TICK)
    most = Math.max(most, walkers.list.length)
    return sim.p.z > 600
  })
  expect(most > 0).toBe(expected)
})

test('only a car that stands on the map for the day is quarrelled with', () => {
  const { sim, save } = onTheRoad({ traffic: 'normal' })
  // A copy of a traffic car, standing 12 m ahead in the player's line. It has to be made before
  // the list is emptied below. `parked` is what `verdictOn` asks for.
  const wreck = { ...sim.cars[0], z: sim.p.z + 12, x: sim.p.x, v: 0, parked: true, accidentScene: true }
  expect(sim.verdictOn('追尾', sim.cars[0])).toBe(false)
  sim.cars.length = 0
  sim.world.obst.push({ ...wreck, kind: 'car' } as Obstacle)
  sim.p.v = 12
  // Three seconds from 12 m/s are enough to cover the 12 m.
  for (let i = 0; i < 180; i++) sim.step(TICK, coast)
  expect(sim.verdictView!.model.verdict).toBe('you')
  expect(settle(save).costs.repairMinor).toBe(sim.verdictView!.model.amount!.minor)
})

test('the suggested landmark offers the end to who stands there, and once more only after he has left', () => {
  const { sim } = onTheRoad({ traffic: 'empty' })
  const { id, name } = sim.suggest!
  sim.navTo(id)
  // The first five characters of the id are a prefix; the rest names the edge. Navigation that has
  // ended counts as being there too.
  driveUntil(sim, () => sim.mapState.here.at?.edge === id.slice(5) || !sim.nav)
  // An offer needs a car that stands, so it goes on 30 m at a time and stops for 5 s, at most 40
  // times.
  for (let tries = 0; !sim.endOffer && tries < 40; tries++) {
    const { z } = sim.p
    driveUntil(sim, () => sim.p.z > z + 30)
    stand(sim, 5)
  }
  expect([sim.endOffer, sim.suggest]).toMatchObject([{ kind: 'spot', name }, null])
  sim.endSkip()
  stand(sim, 3)
  expect(sim.endOffer).toBeNull()
})

test('each notice of the ticket comes once, also over a reload; the next ticket begins at the spot', () => {
  const { sim, save, told, emit } = onTheRoad({ traffic: 'empty', time: 'dawn' })
  const { shift, career } = sim
  driveUntil(sim, () => sim.p.z > 80)
  shift.clock = shift.start + 1330
  stand(sim, 4)
  // Built on the same shift after the first notice. The new watch takes the stage already due as
  // told, so that notice isn't repeated.
  const again = new TripSim({ shift, career, emit, chance: rng(1) })
  for (const minutes of [1340, 1415, 1441]) {
    shift.clock = shift.start + minutes
    stand(again, 1)
  }
  expect(told.filter(text => text.includes('票'))).toEqual([
    '这张票还能开 2 小时（05:30 到期）',
    '这张票还剩 30 分钟',
    '票到期了，找个地方停车',
  ])
  // At the last stage the car has stood for 1 s, which is too short. The next 1.1 s complete the
  // hold, and the place is null because no end place is near.
  expect(again.expireDue).toBeNull()
  stand(again, 1.1)
  expect(again.expireDue).toEqual({ place: null })

  const at = sim.lastSpot()!
  const renewed = new TripSim({ shift, career: save.career, chance: rng(1), at })
  const [was, is] = [sim.playerPose().x, renewed.playerPose().x]
  expect([renewed.resumed, Math.abs(was - is) < 60]).toEqual([true, true])
  // A node that the map lacks doesn't stop the drive from being built; it just begins without the
  // spot.
  expect(new TripSim({ shift, career, chance: rng(1), at: { ...at, node: 'gone' } }).resumed).toBe(false)
})

test.each([
  ['storm', '暴雨来了！雨刮往下拨到底开常速，刹车早点踩'],
  ['changeable', '开始下雪，雨刮可清雪，慢行更稳'],
])('%s: no notice speaks of fares', (weather, notice) => {
  const { sim, told } = onTheRoad({ traffic: 'empty', weather }, 3)
  // The weather is looked at once a second, so with 0.2 s a round about every fifth jump counts,
  // some 10 game minutes apart.
  for (let minute = 0; minute < 1400; minute += 2) {
    sim.shift.clock = sim.shift.start + minute
    stand(sim, 0.2)
  }
  // An element must match exactly, which shows that the sentence is whole after the fares are cut
  // out.
  expect(told).toContain(notice)
  expect(told.join()).not.toMatch(/车费|奖励/)
})

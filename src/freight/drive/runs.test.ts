/*
 * Drives whole freight runs, on the map and on generated roads, and checks what the player was
 * told, what the phone shows and what the settlement pays. A `TestHaulier` takes the save that
 * `hauling` builds, steps the simulation until a condition holds, collects the messages, and can
 * be stored and reopened on the way. Later tests set fatigue, sway or cooldowns by hand where
 * driving there would take too long. What is expected after a reload depends on the checkpoint
 * holding everything that the drive needs.
 */
import { describe, expect, test } from 'vitest'
import { CITY_IDS } from '../../atlas/cities'
import { requireMap } from '../../sim/map-drive'
import { coast, TICK } from '../../sim/test-drive.fixture'
import { projectPhoneMap } from '../../ui/phone/models/mini-map'
import { World } from '../../world/world'
import { hauling, TestHaulier } from '../haulier.fixture'
import { mapRoute } from '../king/chains'
import type { FreightCareer, FreightOffer } from '../record'
import { projectFreightPhone } from '../screens/phone'
import { settle } from '../settle'
import type { TruckId } from '../trucks'
import type { MapFreightSim } from './map-sim'
import { beforeDepot } from './map-sim'

/**
 * Spread into the options of `hauling`, this puts the run on generated roads; without it the run
 * is on the map.
 */
const OLD_ROADS = { legacyRoads: true } as const
const toQinghe = (offer: FreightOffer) => offer.destination === 'qinghe'
/**
 * Matches parts of a text, and `told` holds names such as `freight_move` beside sentences, so a
 * prefix like `cargo_` counts a whole group.
 */
const count = ({ told }: TestHaulier, words: string) => told.filter(text => text.includes(words)).length
const inTransit = (driver: TestHaulier) => driver.until(({ run }) => run.phase === 'transit')

function stand({ sim }: TestHaulier, seconds: number): void {
  for (let t = 0; t < seconds; t += TICK) sim.step(TICK, { ...coast, brake: true })
}

/** The game is closed and opened in every phase, and every 150 s on the road. */
function driveWithReloads(driver: TestHaulier): TestHaulier {
  // Phase and time are read anew for each stretch. A reload that is due by time waits until no
  // turn is under way, while a change of phase reloads at once. The last change, to completed,
  // gives a reopened drive that is over, and that ends the loop.
  while (!driver.sim.over) {
    const [{ phase }, next] = [driver.run, driver.sim.t + 150]
    driver.until(({ run, t, turnIt }) => run.phase !== phase || (t > next && !turnIt)).reload()
  }
  return driver
}

// Each truck drives once on the map and once on generated roads. The last column is the toll that
// the settlement must show: 0 on provincial roads, and on the highway more for the larger trucks.
test.each<[TruckId, string, 'map' | 'generated', number]>([
  ['freight_van', 'provincial', 'map', 0],
  ['freight_pickup', 'highway', 'map', 140],
  ['freight_box', 'highway', 'map', 170],
  ['freight_heavy', 'highway', 'map', 210],
  ['freight_van', 'highway', 'generated', 140],
  ['freight_pickup', 'provincial', 'generated', 0],
  ['freight_box', 'provincial', 'generated', 0],
  ['freight_heavy', 'highway', 'generated', 210],
])('the %s delivers by the %s road (%s)', (selected, road, roads, tollMinor) => {
  const driver = driveWithReloads(
    new TestHaulier(hauling({ selected, ...(roads === 'generated' && OLD_ROADS) }, toQinghe, road)),
  )
  // With precision 0 the quotient may be off by less than 0.5, so the way driven has to be between
  // half and one and a half times the one offered.
  expect(driver.run.km / driver.run.offer.km).toBeCloseTo(1, 0)
  expect(projectFreightPhone(driver.sim).nav).toBeNull()
  // The welcome comes once in spite of all the reloads, because `arrivalAnnounced` is kept in the
  // run.
  expect([count(driver, '欢迎来到秋水'), count(driver, 'freight_move')]).toEqual([1, 6])
  expect(count(driver, selected === 'freight_pickup' ? 'tailgate_' : 'cargo_')).toBe(4)
  expect(settle(driver.stored(), true)).toMatchObject({ city: 'qinghe', money: { tollMinor } })
})

test.each<[string, Partial<FreightCareer>, number]>([
  ['on the map, where fatigue adds up', {}, 3],
  ['on generated roads, resting in each city', OLD_ROADS, 2],
])('a king run %s', (_, roads, passed) => {
  const driver = new TestHaulier(hauling({ points: 24, ...roads }, offer => !!offer.king))
  driver.until(({ run }) => run.kingProgress!.legIndex === 1)
  // At a city on the way there is no bay: no yellow zone is set and nothing can be loaded or
  // unloaded.
  expect([driver.sim.zone, driver.sim.canOperate().reason]).toEqual([null, '沿途过境，前往下一段'])
  driver.reload().until()
  // Where each passed city clears the fatigue he is never told that he is tired. On the map it
  // adds up over the legs, so he is told once and arrives with blurred sight.
  expect([count(driver, '已过境'), count(driver, '有点困了'), driver.sim.sight()]).toEqual(
    roads.legacyRoads ? [passed, 0, 'clear'] : [passed, 1, 'blurred'],
  )
  const { money, king } = settle(driver.stored(), true)
  expect([money.tollMinor, king!.completed.includes(false)]).toEqual([driver.run.route.tollMinor, false])
})

test('a king run through hubs changes motorways without a city, and pays once', () => {
  const hub = { roads: ['qinglin:hw', 'linjiang:hw'], via: ['秋霞高速', '落霞绕城', '霞江高速'], tollMinor: 420 }
  const route = mapRoute('qinghe', { km: 70, seconds: 1100, hops: [['jiangcheng', 'highway', 70]], hub })
  const save = hauling({ points: 24, city: 'qinghe' }, offer => !!offer.king)
  // Offer, route and progress are changed together. The route has one hop, so `completed` needs
  // exactly one entry.
  const run = Object.assign(save.shift.freight, { route })
  Object.assign(run.offer, { destination: 'jiangcheng', km: 70, kingRoute: route })
  run.kingProgress!.completed = [false]
  const driver = new TestHaulier(save).until()
  // Changing motorways at a hub ends no leg, so no city is reported as passed, though the merges
  // are announced.
  expect([count(driver, '已过境'), count(driver, '前面汇入') > 0]).toEqual([0, true])
  expect(settle(driver.stored(), true)).toMatchObject({ city: 'jiangcheng', money: { tollMinor: 420 } })
})

describe('a bay that is missed', () => {
  test('moves twice on the map, and then the driver is led back', () => {
    const driver = new TestHaulier(hauling({ selected: 'freight_box' }, toQinghe))
    driver.until(() => count(driver, '导航绕回来装货'), { overshoots: true }, 200)
    expect(count(driver, '把货拉到前面路边')).toBe(2)
    // From here he drives properly up to the arrival; only then does he miss the bay again, this
    // time with the unloading.
    inTransit(driver).until(({ run }) => run.arrivalAnnounced)
    driver.until(() => count(driver, '到前面路边接货'), { overshoots: true }, 400).until()
    expect((driver.sim as MapFreightSim).bays.dock?.moves).toBe(1)
  })

  test('comes again on generated roads, also the first once the road back to it is gone', () => {
    const driver = new TestHaulier(hauling(OLD_ROADS, toQinghe, 'provincial'))
    // The pickup moves on only when the road behind the truck has been trimmed up to it, so he has
    // to drive far past. The delivery gate moves as soon as he is `OVERSHOT` beyond it.
    driver.until(() => count(driver, '下一处提货入口'), { overshoots: true }, 300)
    inTransit(driver).until(() => count(driver, '下一处交货入口'), { overshoots: true }, 600)
    expect(driver.reload().until().run.phase).toBe('completed')
  })
})

test('the phone shows the way to the bay ahead on the map', () => {
  const { sim } = new TestHaulier(hauling())
  const { targetZ, targetKind } = projectFreightPhone(sim)
  const { pin, player, route } = projectPhoneMap(sim, targetZ, targetKind, { width: 200, height: 120 })
  // Takes the number after the first comma, the height on the screen. Without a match it gives
  // NaN, which fails both comparisons below. Smaller is further up, so the bay has to be drawn
  // more than 20 above the player.
  const heightOf = (point = '') => Number(point.match(/,([\d.-]+)/)?.[1])
  expect([heightOf(pin.transform), heightOf(route.split(' ').at(-1))].every(y => y > 0 && y < player[1] - 20)).toBe(
    true,
  )
})

test('who gets tired on a motorway is led to its next service area, and elsewhere to a filling station', () => {
  const driver = new TestHaulier(hauling({}, ({ destination }) => destination === 'jiangcheng', 'highway'))
  inTransit(driver)
  // No service area is known ahead yet, so the hint falls back to the filling station.
  expect(driver.sim.fatigueHint()).toBe('到路边加油站停车歇一会')
  const ahead = () => requireMap().world.ahead(driver.sim.world, driver.sim.p.z)
  driver.until(() => ahead().some(({ kind }) => kind === 'sa'))
  expect(driver.sim.fatigueHint()).toMatch(/^前方.+服务区买杯咖啡提提神$/)
})

test('a tired driver naps and drinks coffee at a service area, where he is neither towed nor let drive while asleep', () => {
  const driver = inTransit(
    new TestHaulier(hauling(OLD_ROADS, ({ destination }) => destination === 'jiangcheng', 'highway')),
  )
  // The empty list overrides the default habit of passing service areas, so he turns into this
  // one.
  driver.until(sim => sim.storeZone(), { pass: [] })
  const { sim } = driver
  driver.until(({ stood }) => stood > 0, { stop: sim.storeZone()!.z0 + 12 })
  driver.run.fatigue = 90
  expect([sim.sight(), projectFreightPhone(sim).card.kind]).toEqual(['blurred', 'sa-store'])
  sim.storeBuy('coffee')
  sim.startNap()
  // Gas while asleep must not move the truck, or it would leave the rest that the nap depends on.
  sim.step(TICK, { ...coast, gas: true })
  expect([sim.sight(), sim.towView().reason, sim.p.v]).toEqual(['asleep', '小睡中，先叫醒再起步', 0])
  expect(projectFreightPhone(sim)).toMatchObject({ nav: null, mapShown: false, card: { rest: 'nap' } })
  // Long enough for the nap to take what the coffee left of the 90 points. At zero he wakes by
  // himself, and the good news is told once.
  stand(driver, 10.5)
  expect([sim.sight(), driver.run.fatigue, driver.run.freshKm, count(driver, '休息好了')]).toEqual(['clear', 0, 5, 1])
  expect(sim.towRescue().ok).toBe(true)
  // Nothing was delivered, so only the costs remain: 130 for the coffee and 330 for the tow make
  // -460.
  expect(settle(driver.stored(), false).money).toMatchObject({ storeMinor: 130, towMinor: 330, netMinor: -460 })
})

test('fragile goods suffer from a long swerve, and from a crash as far as the driver is to blame', () => {
  const driver = inTransit(new TestHaulier(hauling(OLD_ROADS, ({ cargo }) => cargo === 'fragile')))
  const { sim, run } = driver
  const swerve = (alat: number) => {
    Object.assign(sim.p, { v: 11, alat })
    // Only the cargo is ticked, so the sideways acceleration set above stays as it is. At 5 the
    // load warns but keeps its health; at 6.5 the same 0.9 s cost 1.5 points.
    for (let t = 0; t < 0.9; t += TICK) sim.cargoTick(TICK)
    return [sim.cargoSwayWarning(), run.health]
  }
  expect([swerve(5), swerve(6.5)]).toEqual([
    [true, 100],
    [true, 98.5],
  ])
  // The cooldown is cleared so that it can't be the reason why being hit from behind costs no
  // health. The barrier, his own fault, then takes 98.5 down to 81.7.
  run.damageCooldown = 0
  sim.crash(20, '被追尾')
  expect(run.health).toBe(98.5)
  Object.assign(sim, { crashCd: 0 })
  sim.crash(20, '撞上施工围挡')
  expect([run.health, run.titleStats!.impacts, run.titleStats!.crashes]).toEqual([81.7, 2, 1])
  expect(driver.stored().shift.today.repair).toBeGreaterThan(0)
})

test.each(CITY_IDS)('a drive saved in the bay of %s finds its depot again', city => {
  const roads = requireMap().world
  const { node, leg } = roads.depotStart(city)
  const s = roads.depotOffset(city) - roads.RESUME_CAR
  const spot = beforeDepot({ version: 1, kind: 'map', node, leg, ph: 'street', s, lat: 0, lane: 3.5 }, city)
  const world = roads.resume(new World(1), spot)
  // The depot can be found only on road that is laid, so enough of it is laid first.
  world.ensure(100)
  expect(roads.depotAt(world, city)!.z).toBeGreaterThan(roads.RESUME_CAR + 100)
})

test('a signal that ends by itself is off after a reload, and one that the driver has set is not', () => {
  const driver = new TestHaulier(hauling(OLD_ROADS))
  const afterReload = (flick: boolean) => {
    driver.sim.stalk(1, flick)
    return driver.reload().sim.blink
  }
  // The flicked signal is stored as 0, since what would end it isn't saved. The one set by hand
  // keeps its side.
  expect([true, false].map(afterReload)).toEqual([0, 1])
})

/*
 * Runs whole journeys through the real map and checks the route, the guidance and the toasts
 * together. Most drives use glide, which moves the car 4 m at a time, turns it as the guidance
 * says and then lets the navigation check its position. `until` repeats such steps until a
 * condition holds. Wrong turns, forks, depots, kerbs and energy stops are each brought about by
 * changing a choice or the car's place between steps.
 */
import { describe, expect, test } from 'vitest'
import type { Career } from '../../career/record'
import { network } from '../../map/network/build'
import { freshWorld } from '../../map/road/drives.fixture'
import { destination, destinations } from '../../map/routes/destinations'
import type { TaxiOrder } from '../../taxi/types'
import type { Direction, Intersection } from '../../world/junction'
import { startOnMap } from '../map-drive'
import type { MapDriver } from '../map-state'
import { work } from '../test-navigator.fixture'
import { driveFrom, glide } from './guided-drive.fixture'
import { curbLeft, curbOk, curbSpot, curbTarget, pathTo } from './kerbs'
import { locateCar } from './position'
import { mapNav } from './routing'
import { stationsAhead } from './stations'

const map = network()
const inCity = (city: string) => driveFrom(map.start(city)!)
const leaving = (node: string, leg: number) => driveFrom({ node, leg, s: 20 })
const lowOnFuel = () => ({
  career: { cars: ['c1'], car: 'c1', energy: { vehicles: { 'taxi:c1': { level: 0.2 } } } } as unknown as Career,
})

/**
 * The condition is tested before each step, so nothing moves if it holds already. After `most`
 * steps the final expectation fails instead of the loop running on.
 */
function until(done: () => unknown, step: () => void, most = 20_000): void {
  for (let i = 0; i < most && !done(); i++) step()
  expect(done()).toBeTruthy()
}

/** Another legal way that stays in town, if there is one. */
const astray = (told: Direction, it: Intersection): Direction =>
  (['R', 'L', 'S'] as const).find(dir => {
    // Leaving town could make the way back very long, so only streets count, and no direction that
    // the junction marks as wrong. Without such a way the driver does as he was told.
    const way = map.traverse(it.mapNode!, map.turnLeg(it.mapLeg!, dir))
    return dir !== told && way?.edge.kind === 'street' && !it.wrong?.[dir]
  }) ?? told

// With 0 the remainder is NaN and no turn goes wrong. With 3 the junctions 3, 6, 9 and so on are
// tried, until four turns have gone wrong.
describe.each([0, 3])('with a wrong turn at one junction in %i', every => {
  // The offset spreads the starts over the cities: goal 5 starts from city 1 without wrong turns
  // (8 % 7) and from city 4 with them (11 % 7).
  test.each(destinations().map((goal, i) => [goal.id, map.cityIds[(i + 3 + every) % 7]]))(
    '%s is reached from %s',
    (id, city) => {
      const { sim, told } = inCity(city)
      expect(sim.navTo(id)).toBe(true)
      let junctions = 0
      let wrong = 0
      let shown = { plan: sim.nav!.plan, left: Infinity }
      const choose = (dir: Direction, it: Intersection) => {
        const taken =
          wrong < 4 && ++junctions % every === 0 && sim.nav!.i < sim.nav!.plan.steps.length - 1 ? astray(dir, it) : dir
        if (taken !== dir) wrong++
        return taken
      }
      until(
        () => !sim.nav,
        () => {
          const guide = sim.navGuide()!
          const alongLoop = guide.label.startsWith('顺着')
          // A turn is shorter or longer than the way through the junction's centre.
          if (sim.nav!.plan === shown.plan && !alongLoop && sim.nav!.plan.steps[sim.nav!.i].node === sim.navAt()!.node)
            expect(guide.left).toBeLessThan(shown.left + 1)
          shown = { plan: sim.nav!.plan, left: guide.left }
          glide(sim, choose)
        },
      )
      expect(told.at(-1)).toBe(`导航结束：到${destination(id)!.name}了`)
      // Each wrong turn must cost exactly one new plan, and a right one none.
      expect(told.filter(text => text.startsWith('已重新规划'))).toHaveLength(wrong)
    },
  )
})

test('a fork that is to be passed is announced, and stays the position until it is decided', () => {
  const { sim, told } = leaving('hz-r1c2', 0)
  sim.navTo('city:linchuan')
  // glide settles a fork only 30 m behind its start, which leaves a stretch where the car is past
  // it and it is still open.
  until(
    () => sim.navAt()!.over! > 10,
    () => glide(sim),
  )
  expect(sim.navAt()).toMatchObject({ node: 'hub:hz-t1-hj', d: 0 })
  expect(sim.navGuide()).toMatchObject({ kind: 'keep', d: 0, label: '直行走海州连接线' })
  expect(mapNav.open(sim, locateCar(sim)!)).toBe(true)
  expect(sim.navMapView()).toBe('all')

  // Set by hand against the guidance. glide then finds no open fork here, and its navStep has to
  // notice the other road.
  sim.world.gores.find(fork => !fork.dir)!.dir = 'R'
  glide(sim)
  expect(sim.navAt()).toMatchObject({ edge: 'haijiang', from: 'hub:hz-t1-hj' })
  expect(told.at(-1)).toBe('已重新规划：靠右走落霞绕城高速 · 落霞西南枢纽 · 往落霞')
  until(
    () => !sim.nav,
    () => glide(sim),
  )
  expect(told.filter(text => text.startsWith('['))).toEqual(['[linchuan]'])
})

test('a depot is reached only on its own side, and after going round when it was passed', () => {
  const { edge, side } = map.depot('linchuan')!
  const { a, ka, b, kb } = map.edge(edge)!
  // A positive side runs from a to b, so entering at a is the right way there; a negative one
  // turns this round.
  const [rightWay, wrongWay] = side > 0 ? [leaving(a, ka), leaving(b, kb)] : [leaving(b, kb), leaving(a, ka)]
  expect([rightWay.sim.navTo('depot:linchuan'), rightWay.sim.nav, rightWay.told]).toEqual([
    true,
    null,
    ['已经在落霞城北物流园了'],
  ])
  // navTo ended at once because the car is on the goal's side already. Passing the edge as `away`
  // holds the arrival back until the car has left that street and come round.
  rightWay.sim.navFollow(mapNav.plan(rightWay.sim.navAt()!, destination('depot:linchuan')!)!, null, edge)
  wrongWay.sim.navTo('depot:linchuan')
  for (const { sim } of [rightWay, wrongWay]) {
    until(
      () => !sim.nav,
      () => glide(sim),
    )
    expect(sim.p.z).toBeGreaterThan(800)
    expect(locateCar(sim)).toMatchObject({ edge, fwd: side > 0 })
  }
})

test('a run that has left its roads is led back to them', () => {
  const { sim, told } = leaving('hz-r1c1', 0)
  // 'constructor' is a key that plain objects inherit, so a careless lookup would find a goal. The
  // second call has a real city but no way left without 'prov'. Neither may start a navigation or
  // say anything.
  expect([sim.navTo('constructor'), sim.navTo('city:yunling', { avoid: ['prov'] }), sim.nav]).toEqual([
    false,
    false,
    null,
  ])
  const { sim: far, told: farTold } = inCity('yunling')
  expect(told).toEqual([])
  far.navTo('depot:linchuan', { only: ['qinglin:hw'] })
  until(
    () => !far.nav?.plan.loose,
    () => glide(far),
  )
  expect(farTold[0]).toMatch(/^这里不在这单的线路上，先带你回去 · 去落霞城北物流园 · 约 [\d.]+ 公里$/)
  // Getting back to the permitted roads swaps the plan without counting as a reroute.
  expect([farTold.at(-1), far.nav!.reroutes]).toEqual(['回到这单的线路上了，照线路导航', 0])
})

test('three taps lead the map back to the view that follows the road', () => {
  const { sim } = inCity('linchuan')
  const views = [1, 2, 3].map(() => {
    sim.navMapToggle()
    return sim.navMapView()
  })
  // Back at the view that the road would choose, the pick is cleared rather than stored, so the
  // map follows the road again.
  expect([views, sim.mapState.mapPick]).toEqual([['city', 'all', 'near'], null])
})

test('a driver who steers by the arrows arrives, and can go on from his last spot', () => {
  const { sim, told } = driveFrom({ node: 'hz-r2c3', leg: 2, s: 60 })
  sim.navTo('depot:haizhou')
  let recorded = { spot: sim.mapState.spot, at: locateCar(sim)! }
  until(
    () => !sim.nav,
    () => {
      // He doesn't look out for roadworks.
      sim.world.obst.length = 0
      work(sim)
      // A new spot is a new object. The car's place is noted at that moment, to compare with where
      // the second drive begins.
      if (sim.mapState.spot !== recorded.spot) recorded = { spot: sim.mapState.spot, at: locateCar(sim)! }
    },
  )
  expect(told.filter(text => /导航|规划/.test(text))).toEqual([
    expect.stringMatching(/^开始导航/),
    '导航结束：到海州港货运中心了',
  ])

  const world = freshWorld()
  expect(startOnMap(world, sim.lastSpot(), map.start('linchuan')!)).toBe(true)
  // The given world replaces the one that driveFrom would lay from its start.
  const again = driveFrom(map.start('linchuan')!, { world }).sim
  again.standAtSpot(sim.lastSpot()!)
  expect(locateCar(again)).toEqual({ ...recorded.at, s: expect.closeTo(recorded.at.s, 0) })
  expect(again.lastSpot()).toEqual(sim.lastSpot())
})

describe('kerbs', () => {
  test.each(map.cityIds)('in %s a free one is found about as far as wanted', city => {
    const { sim } = inCity(city)
    // One drive begins on a long loop, where nobody stops.
    for (const want of city === 'jiangcheng' ? [700, 900] : [100, 400, 900]) {
      const kerb = curbSpot(sim, want)!
      expect(curbOk(map.edge(kerb.edge)!, kerb.c)).toBe(true)
      // Tighter than the search itself: for 100 m curbSpot would take ways of up to 500 m.
      expect(Math.abs(curbLeft(sim, kerb)! - want)).toBeLessThan(200)
      expect(pathTo(sim, kerb)!.at(-1)).toEqual(mapNav.curbPose(kerb))
    }
  })

  test('the pin of one behind a turn stands where the road will have it, whatever the estimate does', () => {
    const { sim } = inCity('linchuan')
    const kerb = curbTarget('lc-r4c5-lc-r5c5', 200, 1)!
    const order = { stage: 'pickup', z: sim.p.z + curbLeft(sim, kerb)!, mapPick: kerb } as TaxiOrder
    sim.order = order
    sim.navTo(kerb.dest)
    sim.world.ensure(200)
    const preview = sim.navTarget()!
    expect(preview.turns).toHaveLength(1)
    // A small shift of the estimate must give back the same preview object, or the pin would jump.
    order.z += 0.3
    expect(sim.navTarget()).toBe(preview)
    until(
      () => sim.p.z >= preview.z,
      () => glide(sim),
    )
    // A glide may end a few metres beyond the pin, so the overshoot is added to the kerb's own
    // place.
    expect(locateCar(sim)).toMatchObject({ edge: kerb.edge, s: expect.closeTo(kerb.s + sim.p.z - preview.z, 0) })
  })
})

describe('energy stops', () => {
  const labels = (sim: MapDriver, seen: string[]) => () => {
    // The label is read before the car moves. glide doesn't advance the clock, so its quarter
    // second is added here before the energy frame runs.
    const label = sim.navGuide()?.label
    if (label && label !== seen.at(-1)) seen.push(label)
    glide(sim)
    sim.t += 0.25
    sim.energyFrame()
  }

  test('the list leads into the bay, and the route goes on afterwards', () => {
    const { sim, told } = driveFrom(map.start('linchuan')!, lowOnFuel())
    sim.navTo('city:haizhou', { avoid: ['corridor'] })
    const list = stationsAhead(sim)
    expect(list.map(({ stop, onRoute }) => [stop.name, onRoute])).toEqual([
      ['霞海驿站', true],
      [expect.any(String), false],
      [expect.any(String), false],
    ])
    const { id, name } = list[1].stop
    // The second station is off the route, so the way there has to interrupt the journey to
    // Haizhou.
    expect(sim.energyNav(id)).toBe(true)

    const seen: string[] = []
    until(() => sim.navGuide()!.label === '右转进站', labels(sim, seen))
    const { zone } = sim.energyBay(
      sim.world.energyStations(sim.p.z, sim.p.z + 500).find(station => station.id === id)!,
    )!
    until(() => sim.p.z > zone.z0, labels(sim, seen))
    // glide leaves x alone, so the car is put into the bay by hand. navStep(0) is enough, since an
    // arrival doesn't wait for the next check.
    sim.p.x = (zone.u0 + zone.u1) / 2
    sim.navStep(0)
    expect([sim.nav, told.at(-1)]).toEqual([null, `已到${name}，停进绿色补能区`])
    sim.energyFrame()
    sim.p.x = 3.5
    until(() => sim.nav, labels(sim, seen), 100)
    // The interrupted journey must come back with its options, not just its goal.
    expect(sim.nav).toMatchObject({ dest: { id: 'city:haizhou' }, opts: { avoid: ['corridor'] } })
  })

  test('a service area is entered by its ramp, and another goal ends the way there', () => {
    const { sim } = driveFrom({ node: 'nw-r1c3', leg: 0, s: 20 }, lowOnFuel())
    const [{ stop, distanceM, needKm }] = stationsAhead(sim)
    expect(stop.id).toBe('map:huwan-sa1+:fuel')
    // The need has a fifth on top: a stop 10 km ahead asks for 12 km of range.
    expect(needKm).toBeCloseTo((1.2 * distanceM) / 1000, 1)
    sim.energyNav(stop.id)
    const seen: string[] = []
    until(() => seen.length > 1, labels(sim, seen))
    expect(seen).toEqual(['靠右进入东岸服务区 · 加油', '前往东岸服务区 · 加油'])
    // A goal that is no station drops the energy stop, together with the route it had put aside.
    sim.navTo('city:yunhu')
    expect([sim.energy!.nav, sim.energyState.goal, sim.energy!.listenPause ?? null]).toEqual([null, null, null])
  })
})

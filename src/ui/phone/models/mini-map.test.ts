/*
 * Checks the drawings that projectPhoneMap and projectOfferRoute make of a drive, by reading
 * coordinates back out of the texts they return. One group drives on generated roads with no city
 * map loaded. The other loads a small map first and swaps the world of the drive for a road on it.
 * Positions are in units of a picture 200 wide whose y grows downwards, so whatever lies ahead of
 * the car has a smaller y than the car.
 */
import { afterEach, describe, expect, test } from 'vitest'
import { hauling, TestHaulier } from '../../../freight/haulier.fixture'
import { mapArrived } from '../../../map/loaded'
import { World } from '../../../world/world'
import type { PhoneDrive } from './drive'
import type { PhoneMapSnapshot } from './map-shapes'
import { projectPhoneMap } from './mini-map'
import { projectOfferRoute } from './offer-route'
import { kerb, MapRoad, navToKerb, onOrder, phoneDrive, smallMap } from './phone-drive.fixture'
import type { MapKind } from './snapshot'

// The loaded map is shared by all tests here, so one that calls onMap would otherwise leave it to
// the next.
afterEach(() => mapArrived(null))

/**
 * Gives a picture 119 units high, from 80 / 134 * 200. With a target in view the car then stands
 * at y 107.
 */
const box = { width: 134, height: 80 }
/** On a road that is laid as far as one can see. */
const onRoad = () => {
  const sim = phoneDrive()
  sim.world.ensure(300)
  return sim
}
/**
 * Undoes the text form of a line, "x,y x,y", so that single points can be compared as numbers.
 */
const points = (text: string) => text.split(' ').map(point => point.split(',').map(Number) as [number, number])
const end = (text: string) => points(text).at(-1)!

describe('the map of a generated road', () => {
  // The height keeps the proportions of the box at a width of 200, within 60 to 320. 100 by 400
  // would give 800 and is cut to 320, 400 by 40 would give 20 and is raised to 60. Without a size
  // the default 96 stands.
  test.each([
    [undefined, 96],
    [{ width: 100, height: 400 }, 320],
    [{ width: 400, height: 40 }, 60],
  ])('fits its place on the phone: %o', (size, height) => {
    const { width = 0, height: h = 0 } = size ?? {}
    expect(projectPhoneMap(phoneDrive(), 300, 'chase', { width, height: h }).height).toBe(height)
  })

  // The road between car and upper edge is 1.35 times the way to the target, but 110 to 420 m. So
  // 50 m are seen against 110 and 200 m against 270. For 1000 m the view stops at 420, and the
  // route is cut at 1.15 times that, just beyond the edge.
  test.each([
    [50, 50 / 110],
    [200, 200 / 270],
    [1000, 1.15],
  ])('ends the way to a car %s m ahead at that share of the picture', (d, share) => {
    const { height, player, route, pin } = projectPhoneMap(onRoad(), 100 + d, 'chase', box)
    expect(player).toEqual([100, height - 12])
    expect(end(route)[1]).toBeCloseTo(player[1] - share * (player[1] - 4), 0)
    // At 1000 m the route ends before the target does, and a pin at the cut would mark a wrong
    // place.
    expect(pin.shown).toBe(d < 1000)
  })

  test('shows the streets that cross, the next light, and a turn into one of them', () => {
    const world = new World(4)
    world.ensure(200)
    const [it] = world.inters
    // With no navTarget the route comes from the next turn instead of a preview, and that branch
    // never shows a pin.
    const sim = onOrder('trip', {}, { world, navTarget: () => null, turnBefore: () => it!, planDir: () => 'R' })
    sim.p.z = it!.zStop - 60
    const draw = () => projectPhoneMap(sim, it!.zStop + 200, 'dest', box)
    const map = draw()
    expect(map.crosses.length).toBeGreaterThan(0)
    expect(map.light?.point.map(Number)[1]).toBeLessThan(map.player[1])
    // A turn to the right adds a last point 60 m into the side street, which is what pulls the end
    // of the route sideways.
    expect(end(map.route)[0]).toBeGreaterThan(map.player[0] + 20)
    expect(map.pin.shown).toBe(false)

    // The next light is sought from 1.5 m ahead of the car. At 0.4 the search starts 0.1 m before
    // the stop line and still finds this light, at 1.1 it starts 0.6 m behind it and finds a later
    // one. Having no light at all counts as far away, through the -99.
    const lights = [0.4, 1.1].map(behind => {
      sim.p.z = it!.zStop - 2 + behind
      return Math.round(Number(draw().light?.point[1] ?? -99) - map.player[1])
    })
    expect(lights[0]).toBeGreaterThan(-3)
    expect(lights[1]).toBeLessThan(-10)
  })

  // The target lies far beyond the laid road, so the view has to end at the last segment instead
  // of asking for more.
  test('lays no road', () => {
    const sim = phoneDrive()
    const before = sim.world.last()
    projectPhoneMap(sim, 5000, 'free', box)
    expect(sim.world.last()).toBe(before)
  })
})

describe('the seven-city map', () => {
  const ends = { mapPick: kerb('书店', 900), mapDest: kerb('公园', 2100) }
  const nav = navToKerb(ends.mapPick)
  // The map must have arrived before the projection runs, and the world is replaced last so that
  // it wins over the one onOrder sets up.
  const onMap = (more: Partial<PhoneDrive>) => {
    mapArrived(smallMap)
    const sim = onOrder('pickup', ends, { mapTaxi: true, ...more })
    return Object.assign(sim, { world: new MapRoad(1) })
  }
  const map = (sim: PhoneDrive, kind: MapKind = 'pax') => projectPhoneMap(sim, 300, kind, box)

  test('shows the surroundings, and more of them in the city', () => {
    const near = map(onMap({ nav, navMapView: () => 'near' }))
    const city = map(onMap({ nav, navMapView: () => 'city' }))
    expect(near).toMatchObject({ open: true, toggle: '附近', limit: 80, pin: { shown: true, label: '起' } })
    expect(city).toMatchObject({ mode: 'city', toggle: '城区', areas: [{ kind: 'lake' }] })
  })

  test('moves and turns the streets with the car, though they are written once', () => {
    const sim = onMap({})
    /** A point of the drawn street in the picture. */
    const shown = ({ ground, streets }: PhoneMapSnapshot, i: number) => {
      // Applies the transform as SVG does: the point is turned about the origin first, then moved.
      const [, x, y, turn] = /translate\((.+),(.+)\) rotate\((.+)\)/.exec(ground)!.map(Number) as [number, ...number[]]
      const [px, py] = points(streets[0]!.points).at(i)!
      const a = (turn! * Math.PI) / 180
      return [x! + px * Math.cos(a) - py * Math.sin(a), y! + px * Math.sin(a) + py * Math.cos(a)]
    }
    const first = map(sim, 'free')
    sim.p.z += 40
    const second = map(sim, 'free')
    // 40 m are less than the 60 m after which the streets are written anew, so the very same array
    // must come back. Only the transform may differ.
    expect(second.streets).toBe(first.streets)
    // 900 m lie across the map.
    const moved = (40 * 200) / 900
    // The street is drawn along its own line, while the car is p.x metres beside it. In the
    // picture the street therefore misses the middle by that much.
    const beside = second.player[0] - (sim.p.x * 200) / 900
    expect(shown(second, 0)[1]! - shown(first, 0)[1]!).toBeCloseTo(moved, 0)
    for (const i of [0, -1]) expect(shown(second, i)[0]).toBeCloseTo(beside, 0)
    sim.p.z += 40
    const third = map(sim, 'free')
    // Now 80 m from where the streets were written, which is past the limit. The new drawing must
    // still join the old one without a jump, hence the check of twice the shift.
    expect(third.streets).not.toBe(first.streets)
    expect(shown(third, 0)[1]! - shown(first, 0)[1]!).toBeCloseTo(2 * moved, 0)
  })

  test('frames the whole job with north up', () => {
    const all = map(onMap({ nav, navMapView: () => 'all' }))
    expect(all).toMatchObject({
      mode: 'all',
      toggle: '全程',
      labels: [{ text: '落霞' }],
      pin2: { shown: true, label: '终' },
    })
    const [from, to] = [points(all.job)[0], end(all.job)]
    // North is up, so the destination further north has the smaller y.
    expect(to[1]).toBeLessThan(from[1])
  })

  test('leads a truck along the street to its bay in the whole view, too', () => {
    const { sim } = new TestHaulier(hauling())
    const { mode, player, route, pin } = map(Object.assign(sim, { navMapView: () => 'all' as const }))
    // The pin has to stand exactly on the last point of the route, so the two texts are compared
    // without tolerance.
    expect([mode, pin.shown, pin.transform]).toEqual(['all', true, `translate(${route.split(' ').at(-1)})`])
    expect(Math.hypot(end(route)[0] - player[0], end(route)[1] - player[1])).toBeGreaterThan(5)
  })

  test('knows no large map for a bus', () => {
    // The kind 'stop' drops the map mode before it is read, even when the player has chosen one.
    expect(map(onMap({ navMapView: () => 'all' }), 'stop')).toMatchObject({ open: false, toggle: null })
  })

  test('lays the route of an offer out once, with the streets around a short one', () => {
    const sim = onMap({})
    // An offer with nothing but its pick-up kerb.
    const offer = { ...({} as NonNullable<PhoneDrive['offer']>), mapPick: kerb('书店', 200) }
    const first = projectOfferRoute(sim, offer)!
    sim.p.z += 50
    const second = projectOfferRoute(sim, offer)!
    expect(second.streets).toBe(first.streets)
    expect(second.player[1]).toBeLessThan(first.player[1])
    // 100 m of at least 600 that the free height stands for
    expect(first.player[1] - first.pick[1]).toBeCloseTo((100 / 600) * 64, 0)
  })
})

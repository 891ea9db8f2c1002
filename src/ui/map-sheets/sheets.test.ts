/*
 * Tests the sheets that open over a drive on the map: the big map, the taxi's place book and the
 * trip's road book. Most tests build a drive from a fixture, open a sheet over a stubbed game,
 * send it action strings and read the snapshot it shows last. Others call the taxi book's
 * projection or the gesture code directly. Nothing is rendered, so the checks are about data and
 * the pause.
 */
import { describe, expect, test, vi } from 'vitest'
import type { Career } from '../../career/record'
import { hauling, TestHaulier } from '../../freight/haulier.fixture'
import { network } from '../../map/network/build'
import type { Game } from '../../shell/game'
import { requireMap } from '../../sim/map-drive'
import { driveFrom } from '../../sim/on-map/guided-drive.fixture'
import { coast, TICK, testDrive } from '../../sim/test-drive.fixture'
import { bookPlaces } from '../../taxi/map/road-book'
import { kerbOf, mapShift, take } from '../../taxi/map/shift.fixture'
import { createMapSheet } from './big-map/controller'
import { createGestures } from './big-map/gestures'
import type { MapSheetSnapshot } from './big-map/project'
import { createRoadbook, type RoadbookSnapshot } from './road-book/controller'
import { projectTaxiBook } from './road-book/place-book'
import { PLACE_STORIES } from './road-book/stories'
import type { TripBook } from './road-book/trip-book'

const nothing = () => {}

/** A sheet over this drive, and what it shows. */
function sheetOver<S>(sim: unknown, create: (game: Game, mount: never) => Game['mapSheet'], art?: object) {
  // Just enough of a game for the sheets. Loading a package gives the art that was passed in, or
  // fails when there is none, which leaves the road book without its painting.
  const game = {
    ...{ sim, mode: 'drive', paused: false, clock: { now: () => 0 } },
    cockpit: { clearInput: nothing, clearToasts: nothing, updatePhone: nothing, toast: nothing, mapKind: () => 'pax' },
    sound: { cancelAnnouncement: nothing, kingMusic: nothing, play: nothing },
    pausing: { resume: () => Object.assign(game, { paused: false }) },
    packages: { load: async () => art ?? Promise.reject(new Error('none')) },
  } as unknown as Game
  // One object that changes in place: each show replaces shown. A test that takes shown out of it
  // keeps the first snapshot, while sheet.shown gives the latest.
  const seen = { game, shown: null as S | null, act: nothing as (action: string) => void }
  const show = (shown: S | null) => void Object.assign(seen, { shown })
  // Stands in for the real modal: it keeps the action callback so tests can press buttons, and
  // counts as open while a snapshot is held.
  const mount = (act: typeof seen.act) => {
    seen.act = act
    return { show, hide: () => show(null), isOpen: () => !!seen.shown }
  }
  create(game, mount as never)!.open()
  return seen
}

test.each([
  ['the big map', createMapSheet],
  ['the road book', createRoadbook],
])('%s lets the drive go on when its view fails', (_, create) => {
  // The error is expected, so it is kept out of the test output and counted instead.
  const logged = vi.spyOn(console, 'error').mockImplementation(nothing)
  // expect.fail throws, which plays a view that breaks on its first show.
  const broken = { show: () => expect.fail('no view'), hide: vi.fn(), isOpen: () => false }
  const { game } = sheetOver(mapShift().sim, game => create(game, () => broken))
  // In order: the drive runs again, the broken view was hidden once, and one error was logged.
  expect([game.paused, broken.hide.mock.calls.length, logged.mock.calls.length]).toEqual([false, 1, 1])
  logged.mockRestore()
})

describe('the big map', () => {
  // A taxi that has taken an order and is heading for its passenger, with the sheet told that it
  // measures 300 by 400.
  function onTheWay() {
    const { sim } = mapShift()
    take(sim, kerbOf('海州站', 'haizhou'))
    const sheet = sheetOver<MapSheetSnapshot>(sim, createMapSheet)
    sheet.act('size:300:400')
    return sheet
  }

  test('first shows car and goal clear of the buttons, while the drive waits', () => {
    const { game, shown, act } = onTheWay()
    const goal = shown!.pin2.transform.match(/[\d.]+/g)!.map(Number)
    // On a sheet of 300 by 400 this keeps 66 free on the right, 22 on the left, 46 at the top and
    // 16 at the bottom.
    for (const [x, y] of [shown!.player, goal]) expect([x >= 22 && x <= 234, y >= 46 && y <= 384]).toEqual([true, true])
    expect([game.paused, shown!.title]).toEqual([true, '去接乘客'])
    act('close')
    expect(game.paused).toBe(false)
  })

  test('tells the whole way, along the last street too', () => {
    const { sim } = mapShift()
    take(sim, kerbOf('海州站', 'haizhou'))
    sim.order!.stage = 'ready'
    sim.startTrip()
    sim.step(TICK, coast)
    // The rest of the way is the gap along z, scaled to metres and then to kilometres: a gap of
    // 500 at a scale of 3 would read 1.5.
    const km = ((sim.order!.destZ - sim.p.z) * sim.distanceScale) / 1000
    expect(sheetOver<MapSheetSnapshot>(sim, createMapSheet).shown!.info!.left).toBe(`${km.toFixed(1)} 公里`)
  })

  test('shows a truck the way along the street to its bay, and speaks of no passenger', () => {
    const { sim } = new TestHaulier(hauling())
    const { title, route, pin, player } = sheetOver<MapSheetSnapshot>(sim, createMapSheet).shown!
    expect([title, pin.shown]).toEqual(['导航', true])
    const points = route.split(' ').map(point => point.split(',').map(Number))
    // The route must begin at the car and end at the pin. The distance check below rules out a
    // route that has shrunk to a single point.
    expect(points[0]).toEqual(player)
    expect(pin.transform).toBe(`translate(${route.split(' ').at(-1)})`)
    const metres = Math.hypot(points[0][0] - points.at(-1)![0], points[0][1] - points.at(-1)![1])
    expect(metres).toBeGreaterThan(1)
  })

  test('keeps the point under the fingers, and follows the car until it is dragged', () => {
    const sheet = onTheWay()
    const [x, y] = sheet.shown!.player
    // Zooming about the car's own point must leave the car where it was, within half a unit.
    sheet.act(`zoom:4.9:${x}:${y}`)
    expect(Math.hypot(sheet.shown!.player[0] - x, sheet.shown!.player[1] - y)).toBeLessThan(0.5)
    // This puts the car in the middle, at 150 and 200. Dragging by 10 and -20 then gives 160 and
    // 180, and ends the following.
    sheet.act('car')
    sheet.act('pan:10:-20')
    expect(sheet.shown).toMatchObject({ player: [160, 180], follow: false })
    // Twelve steps are enough to reach the closest zoom, where 200 metres take 62.5 units, or 3.2
    // metres each.
    for (let i = 0; i < 12; i++) sheet.act('in')
    expect(sheet.shown).toMatchObject({ zoomIn: false, bar: { label: '200 米', width: 62.5 } })
  })

  // Factors out of range, a part that is no number, a missing part and a sheet that is too small.
  // The 4.9 used above still passes.
  test.each(['zoom:5:1:1', 'zoom:0.2:1:1', 'zoom:2:x:1', 'pan:1', 'size:39:500'])('drops %s', action => {
    const sheet = onTheWay()
    const before = sheet.shown
    sheet.act(action)
    // Compares identity, so even an equal but newly made snapshot would fail.
    expect(sheet.shown).toBe(before)
  })

  test('never leaves a drive paused that it cannot show', () => {
    expect(sheetOver(testDrive(1), createMapSheet).game.paused).toBe(false)
    const { sim } = mapShift()
    const logged = vi.spyOn(console, 'error').mockImplementationOnce(nothing)
    // Makes the projection throw, so the sheet has nothing to show and must let the drive go on.
    sim.world.frame = () => expect.fail('no road')
    expect(sheetOver(sim, createMapSheet)).toMatchObject({ shown: null, game: { paused: false } })
    expect(logged).toHaveBeenCalledOnce()
  })

  test('tells a pinch once a frame, and the finger that stays drags on', () => {
    const sent: string[] = []
    // Frames are collected here and run by hand at the end, so the test decides when one passes.
    const frames: (() => void)[] = []
    const fingers = createGestures(sent.push.bind(sent), frames.push.bind(frames))
    fingers.down(1, [100, 100])
    fingers.down(2, [140, 100])
    // The fingers go from 40 apart to 80 apart around the same middle, 120 and 100: one zoom by 2
    // for both moves. The finger that stays then goes from 80, 100 to 85, 97, which is a pan by 5
    // and -3.
    fingers.move(2, [160, 100])
    fingers.move(1, [80, 100])
    fingers.up(2)
    fingers.move(1, [85, 97])
    for (const frame of frames) frame()
    expect(sent).toEqual(['zoom:2.0000:120.0:100.0', 'pan:5.00:-3.00'])
  })
})

describe('the place book', () => {
  // A career in which every place of this city is lit.
  const lit = Object.fromEntries(bookPlaces('haizhou').map(({ id }) => [id, 1]))

  test.each<[Partial<Career>, string, number]>([
    [{ places: { gone: 1 } }, '点满得称号「海州熟门熟路」 · ¥200', 0],
    [{ places: lit }, '点满了，下一单送到时发称号', Object.keys(lit).length],
    [{ places: lit, book: { haizhou: 1 } }, '已获得称号「海州熟门熟路」 · ¥200 已入账', Object.keys(lit).length],
  ])('opens at the page of the car: %#', (career, text, got) => {
    const book = projectTaxiBook(mapShift('haizhou', { career }).sim, requireMap())
    expect(book).toMatchObject({ title: '海州', reward: { text, charm: '' }, total: { got } })
    // With nothing lit all names are hidden; with every place lit at least one must be readable.
    expect(book.list.every(({ name }) => name === '？？？')).toBe(!got)
    expect(book.map.me).not.toBeNull()
  })

  test('shows turf and the way to the charm at home, and the car only in its own city', () => {
    const { sim } = mapShift('haizhou', { career: { roads: { 人民路: 6 }, book: { 'lc-0': 1, 'lc-3': 1 } } })
    // The page asked for belongs to another city than the car's, so the map has no car. Two
    // finished pages of four give the 2 / 4.
    const { title, reward, map } = projectTaxiBook(sim, requireMap(), 'lc-2')
    expect([title, reward.charmProgress, map.me]).toEqual(['落霞 · 商务区', '（已满 2 / 4）', null])
    expect(map.lines.some(({ turf }) => turf)).toBe(true)
  })

  test('never hides a lit place under a dark one on the other side of the street', () => {
    const home = bookPlaces('linchuan').filter(({ page }) => page === 'lc-0')
    for (const { id } of home) {
      const { sim } = mapShift('haizhou', { career: { places: { [id]: 1 } } })
      // The last place in the list is painted on top, so the lit one must come last, whichever it
      // is.
      expect(projectTaxiBook(sim, requireMap(), 'lc-0').map.places.at(-1)).toMatchObject({ id, got: true })
    }
  })
})

describe("a trip's road book", () => {
  function travelling(art?: object) {
    // An earlier trip of 120 km that saw one city and one road. These are what the book should
    // mark as before.
    const career = { trip: { totals: { km: 120 }, footprint: { cities: ['linchuan'], roads: ['linhai:hw'] } } }
    const { sim } = driveFrom(network().start('linchuan')!, { career: career as Career })
    const sheet = sheetOver<RoadbookSnapshot>(sim, createRoadbook, art)
    // A function, because each action brings a new snapshot.
    return { sheet, book: () => sheet.shown as TripBook }
  }

  test('has a way to every place, and stays open with the route that is chosen', () => {
    const { sheet, book } = travelling()
    expect(
      book()
        .places.map(({ id }) => id)
        .sort(),
    ).toEqual(Object.keys(PLACE_STORIES).sort())
    // Lists the offenders, so a failure names them. A story must have 23 to 41 characters.
    expect(book().places.filter(({ trip, story }) => !trip || story.length < 23 || story.length > 41)).toEqual([])
    sheet.act('to:city:haizhou')
    expect(book()).toMatchObject({ nav: { dest: '海州' }, book: { route: { city: 'haizhou' } } })
    const { nav, places } = book()
    // The preview on a place must read the same as the navigation once it is chosen.
    expect(places.find(({ dest }) => dest)!.trip).toBe(`${nav!.left} · ${nav!.span}`)
    sheet.act('go')
    expect([sheet.shown, sheet.game.paused, sheet.game.sim!.nav!.dest.id]).toEqual([null, false, 'city:haizhou'])
  })

  test('draws only the roads that were driven once its painting has come', async () => {
    const { book } = travelling({ src: 'painting', box: { x0: -11200, x1: 9200, y0: -9700, y1: 10700 } })
    // Read before the painting arrives, while all roads are still drawn.
    const bare = book().book.lines
    await vi.waitUntil(() => book().book.img)
    expect(book().book.lines).toEqual(bare.filter(({ visited }) => visited === 'before'))
    // Without this, two empty lists would pass as equal.
    expect(book().book.lines.length).toBeGreaterThan(0)
  })
})

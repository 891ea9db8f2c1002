/*
 * Checks what the phone shows at a moment: a drive is built from the fixture, changed where the
 * case needs it, and passed through projectPhone. The table of situations compares a short summary
 * of the snapshot, while the later tests look at single choices, such as which card gives way to
 * which, and at the ticket of a road trip. The loaded map is state outside the drive, so a test
 * that needs one has to load it itself.
 */
import { afterEach, describe, expect, test } from 'vitest'
import { mapArrived } from '../../../map/loaded'
import { trafficCar } from '../../../sim/test-drive.fixture'
import { newChase } from '../../../taxi/chase/record'
import type { OpenQuestion } from '../../../taxi/types'
import type { MapGuidance, PhoneDrive } from './drive'
import {
  energyView,
  kerb,
  MapRoad,
  navToKerb,
  onOrder,
  options,
  phoneDrive,
  ringing,
  smallMap,
  toStation,
} from './phone-drive.fixture'
import { projectPhone } from './snapshot'

// Street names are looked up on whatever map is loaded, so a map left behind could change what a
// later test sees.
afterEach(() => mapArrived(null))

const question: OpenQuestion = { src: { q: '', a: [] }, q: '累吗？', a: ['不累', '还行', '累'], left: 6, left0: 12 }
const nav = navToKerb(kerb('书店', 900))
/**
 * Its direction is S, so the strip has to take the class "to" of a plain way instead of "turn";
 * the test of a turn overrides dir and d.
 */
const straightOn: MapGuidance = {
  ...{ dest: nav.dest, node: 'b', leg: 2, kind: 'keep', dir: 'S', d: 400, left: 900, secs: 90 },
  ...{ label: '直行', tip: '沿建设大道直行', next: null },
}
const shop = { title: '便利店', ready: true, items: [] }

/**
 * Changes the drive it is given and returns the same one. The map and the world go together: the
 * car is located on the map by way of its world.
 */
const onMap = (sim: PhoneDrive): PhoneDrive => {
  mapArrived(smallMap)
  return Object.assign(sim, { world: new MapRoad(1) })
}
const journey = {
  seq: 7,
  options: { origin: 'linchuan', weather: 'clear', traffic: 'normal', time: 'dusk' },
  price: { free: false, payMinor: 730 },
  odometer: { seconds: 4000 },
  visited: { cities: ['linchuan'], roads: [] },
}
/**
 * The ticket starts at minute 1020, which is 17:00, and the clock stands ten minutes later. What
 * the caller gives is spread last, so it can replace the trip as well.
 */
const roadTrip = (more: Partial<PhoneDrive> = {}) => {
  const sim = phoneDrive({ trip: journey, ...more })
  Object.assign(sim.shift, { trip: journey, start: 1020, clock: 1030 })
  return sim
}

/** What decides how the phone looks: stage, slide, map with its target, strip and card. */
const look = (sim: PhoneDrive, more = {}) => {
  // A hidden map gives false here, whatever its target. For the strip, undefined means that there
  // is none, while '' is a strip to a pickup or a station.
  const { stage, slide, mapShown, targetKind, nav, card } = projectPhone(sim, { ...options, ...more })
  return [stage, slide?.action, mapShown && targetKind, nav?.className, card.kind]
}

describe('the phone', () => {
  // Rows hold functions that make a drive, not drives, because the table is built before the first
  // test runs. A map loaded at that time would be gone after the first clean-up. An open question
  // hides the map and keeps the shop's card back, but the strip stays; a followed car that is
  // still awaited takes away both map and strip.
  test.each<[moment: string, sim: () => PhoneDrive, ...ReturnType<typeof look>]>([
    ['waits', phoneDrive, 'idle', undefined, false, undefined, 'idle'],
    ['rings', ringing, 'offer', 'accept', false, undefined, 'offer'],
    [
      'leads to a station',
      () => phoneDrive({ energyView: () => toStation }),
      'idle',
      undefined,
      'energy-ev',
      '',
      'idle',
    ],
    [
      'rings on the way to a station',
      () => ringing({ energyView: () => toStation }),
      ...(['offer', 'accept', false, undefined, 'offer'] as const),
    ],
    ['leads to the passenger', () => onOrder('pickup'), 'pickup', undefined, 'pax', '', 'pickup'],
    ['leads to the destination', () => onOrder('trip'), 'trip', undefined, 'dest', 'to', 'trip'],
    [
      'looks for the car to follow',
      () => onOrder('trip', { chase: { ...newChase(), state: 'waiting' } }),
      ...(['trip', undefined, false, undefined, 'trip'] as const),
    ],
    [
      'follows it',
      () => onOrder('trip', { chase: { ...newChase(), state: 'on', car: trafficCar({ z: 150, len: 4.5 }) } }),
      ...(['trip', undefined, 'chase', 'chase', 'trip'] as const),
    ],
    [
      'asks, with a shop at hand',
      () => onOrder('trip', { chatQ: question }, { storeView: () => shop }),
      ...(['trip', undefined, false, 'to', 'trip'] as const),
    ],
    [
      'shows a shop',
      () => onOrder('trip', {}, { storeView: () => shop }),
      ...(['trip', undefined, 'dest', 'to', 'sa-store'] as const),
    ],
    ['waits for the fare', () => onOrder('arrive'), 'arrive', 'end', false, undefined, 'arrive'],
    [
      'goes straight on, on the map',
      () => onMap(onOrder('trip', {}, { mapTaxi: true, nav, navGuide: () => straightOn })),
      ...(['trip', undefined, 'dest', 'to', 'trip'] as const),
    ],
    ['roams', roadTrip, 'roam', undefined, 'free', undefined, 'roam'],
  ])('%s', (_, sim, ...expected) => expect(look(sim())).toEqual(expected))

  test.each([
    [50, 'turn wrong'],
    [0, 'turn'],
  ])('warns a car that is too fast %i m before a turn on the map, and not in it', (d, className) => {
    // The right turn replaces the straight direction, so mapTaxiLine hands the line on with its
    // class "turn" untouched.
    const sim = onMap(onOrder('trip', {}, { mapTaxi: true, nav, navGuide: () => ({ ...straightOn, dir: 'R', d }) }))
    // 12 m/s is 43.2 km/h, above the 32 that tooFastToTurn lets pass.
    sim.p.v = 12
    expect(look(sim)[3]).toBe(className)
  })

  test('names the street under the car, and not the one beyond the junction', () => {
    const sim = onMap(onOrder('trip'))
    // The world's own name for the road is only the fallback: roadName prefers the edge found
    // under the car on the loaded map, and the tip is built from that.
    sim.world.road = '环城路'
    expect(projectPhone(sim, options).nav).toMatchObject({ tip: '沿建设大道直行' })
  })

  test('makes room for the card of a station while no question is open', () => {
    // The stub offers its card whenever it is asked, so the outcome depends only on the conditions
    // in situation.
    const energyCard = () => ({ kind: 'energy-near' as const })
    const more = { energyView: () => energyView() }
    expect(look(onOrder('pickup', {}, more), { energyCard })[4]).toBe('energy-near')
    expect(look(onOrder('trip', { chatQ: question }, more), { energyCard })[4]).toBe('trip')
    // A station's card also takes the stage from the road trip: without the roaming card the stage
    // falls back to "idle".
    expect(look(roadTrip(more), { energyCard }).at(0)).toBe('idle')
  })

  // The trip's end is offered only if the pump has nothing to serve now. A preview together with
  // canOpen or the badge keeps the station's card; without either of the two, or with no preview
  // at all, the roaming card comes instead.
  test.each([
    ['in the bay', { canOpen: true }, false, 'energy-near'],
    ['beside it, and short of fuel', { canOpen: false }, true, 'energy-near'],
    ['beside it', { canOpen: false }, false, 'roam'],
    ['in the bay, with a full tank', { canOpen: true, preview: null }, false, 'roam'],
  ])('at the pump of a service area, %s: tells of it or of the end of the trip', (_, at, badge, expected) => {
    const view = energyView({ badge })
    // The row is spread after the preview, so that the full tank can replace it with null.
    view.near.here = { preview: { label: '加满' }, ...at } as typeof view.near.here
    const sim = roadTrip({ energyView: () => view, endOffer: { kind: 'sa', name: '东岸服务区' } })
    const energyCard = () => ({ kind: 'energy-near' as const })
    expect(look(sim, { energyCard })[4]).toBe(expected)
  })

  test('dims between seven in the evening and half past six', () => {
    // Minutes on both sides of each limit: 390 / 60 = 6.5 is already light, and 1140 / 60 = 19 is
    // already dark.
    const dark = [389, 390, 1139, 1140].map(clock => {
      const sim = phoneDrive()
      sim.shift.clock = clock
      return projectPhone(sim, options).dark
    })
    expect(dark).toEqual([true, false, false, true])
  })

  test('shows the ticket of a road trip, and the place where it may end', () => {
    mapArrived(smallMap)
    const sim = roadTrip({ endOffer: { name: '云湖', kind: 'spot' }, suggest: { id: 'spot:1', name: '灯塔' } })
    // The ticket is projected only while it is open and there is a trip; otherwise it is null.
    const { ticket, card } = projectPhone(sim, { ...options, ticketOpen: true })
    // Ten of the 1440 minutes are gone at 1030: 23:50 is left, and 10 / 1440 gives 0.7 percent
    // used.
    expect(ticket).toMatchObject({
      ...{
        no: '0007',
        origin: '落霞',
        start: '17:00',
        renewed: true,
        price: '¥73',
        until: '明天 17:00',
        short: '23:50',
      },
      ...{ weather: '晴空万里', phase: 'ok', used: 0.7 },
      start: '黄昏 17:00',
      renewed: false,
    })
    expect(card).toMatchObject({ end: { line: '这趟 0.0 公里 · 到过 1 座城' }, tags: [], ahead: [], go: null })
  })

  // The ticket runs out at 1020 + 1440 = 2460. Shortly before, 0.4 minutes left still count as a
  // whole one, so 0:00 isn't shown too early. At 2460 itself an hour of grace begins, and at 2520
  // it is used up.
  test.each([
    [2340, { phase: 'soon', short: '2:00', until: '今天 17:00' }],
    [2459.6, { phase: 'soon', short: '0:01' }],
    [2460, { phase: 'over', hours: '0', minutes: '00', grace: 60, used: 100 }],
    [2520, { phase: 'done', grace: 0 }],
  ])('counts the ticket down at minute %s', (clock, expected) => {
    const sim = roadTrip()
    sim.shift.clock = clock
    expect(projectPhone(sim, { ...options, ticketOpen: true }).ticket).toMatchObject(expected)
  })
})

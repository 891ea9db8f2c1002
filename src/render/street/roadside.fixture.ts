// One of everything that can stand beside a road, on a straight and level one.

import { C } from '../../world/constants'
import { emptyFrame, type RoadFrame } from '../../world/frames'
import type { BoxObject, RoadsideObject, VenueObject } from '../../world/roadside-objects'
import type { Building } from '../../world/street/building-record'
import type { World } from '../../world/world'
import { roadThings } from './roadway/road-things.fixture'

/** A road that goes on for ever, without segments or junctions. */
export const straightRoad = (more: object = {}): World =>
  ({
    // Writes into the caller's record `o` and returns that same object, like a frame that is
    // filled in place. Only z depends on the position: 30 m down the road lies at world z -30, and
    // the rest is as `emptyFrame` gives it. Ahead is therefore negative z, which is why the stage
    // negates the driver's z.
    frame: (z: number, o: RoadFrame) => Object.assign(o, emptyFrame(), { z: -z }),
    // Whoever asks for a segment here gets none. `drawWire` returns at once when there is no
    // segment at `z2`, so a pole that names a next pole adds no wire through it.
    segAt: () => null,
    inters: [],
    gores: [],
    ...more,
  }) as unknown as World

/** m, the building line */
const E = 9.75

/** Right of the road, `length` long. */
const box = (st: string, z: number, length: number, u0: number, d: number, h: number, more: Partial<Building> = {}) =>
  ({ t: 'box', st, side: 1, z, z0: z, z1: z + length, u0, d, h0: 0, h, seed: 4, col: 0, ...more }) satisfies BoxObject

/**
 * Puts the boxes first and the venue's own record last. `main` is the very object that heads the
 * list, not a copy, and is undefined when the list is empty, as for the park. `more` is spread
 * last and so can replace any default: the railway station stretches z1 from 40 to 205 that way,
 * and the airport brings its own `main`.
 */
const venue = (kind: string, label: string, boxes: BoxObject[], more: Partial<VenueObject> = {}): RoadsideObject[] => [
  ...boxes,
  { t: 'venue', kind, label, side: 1, z: 0, z0: 0, z1: 40, dz: 24, sc: 1, main: boxes[0], ...more },
]

/**
 * Runs from z 1 to 39, which leaves a metre free at each end of the venue's 40 m. `u` counts from
 * the building line and not from the road's middle: 2.5 gives u0 = 12.25.
 */
const podium = (u: number, d: number, h: number, more: Partial<Building>) => box('podium', 1, 38, E + u, d, h, more)
const mall = (u: number, d: number, h: number, more: Partial<Building>) => box('mall', 1, 38, E + u, d, h, more)

/**
 * A constant because the hospital needs the same object twice, once in its list of boxes and once
 * as the venue's `tower`. It begins at u0 = 19.75, behind the front of the podium at 12.25.
 */
const hospitalTower = box('office', 6, 28, E + 10, 16, 36, { col: 15 })
/**
 * Shared by two exhibits. The office venue uses the record itself, with u0 = 14.75; `offices`
 * spreads it into a new one with u0 = 17.75, so that the move doesn't reach the venue.
 */
const officeTower = box('office', 5, 30, E + 5, 15, 72, { col: 13, crown: true })
/**
 * The only box of its venue, so `main` and `tower` are one and the same object there.
 */
const homes = box('resi', 2, 36, E + 8, 15, 56.4, { col: 5, gf: 1.2, roof: true })

/**
 * Each entry is a group that is drawn together, with its venue record at the end. The airport's
 * `main` stands in that record alone and not in the list, so no call of `sprite` receives it as an
 * object of its own. The two long venues reach to z 205, much more than the 45 m between groups on
 * the stage, which works because a venue is shown there only by name and alone.
 */
const destinations: Record<string, RoadsideObject[]> = {
  hospital: venue('hospital', '人民医院', [podium(2.5, 24, 13, { col: 15, sc: 0 }), hospitalTower], {
    tower: hospitalTower,
  }),
  school: venue('school', '外国语学校', [
    box('resi', 3, 34, E + 12, 15, 17.4, { col: 5, gf: 1.2 }),
    box('rail', 0, 19, E + 0.4, 0.12, 1.7),
    box('rail', 29, 11, E + 0.4, 0.12, 1.7),
  ]),
  station: venue('station', '火车站', [mall(4, 38, 19, { col: 15, sc: 1 })]),
  rail: venue('rail', '高铁东站', [], { z1: 205, dz: 110, campus: true }),
  airport: venue('airport', 'T2 航站楼', [], {
    z1: 205,
    dz: 110,
    campus: true,
    main: box('', 68, 78, E + 17, 46, 13),
  }),
  metro: venue('metro', '地铁站', [box('office', 2, 36, E + 7, 16, 48, { col: 12 })]),
  mall: venue('mall', '百货商场', [mall(1.5, 34, 24, { col: 5, sc: 4 })]),
  market: venue('market', '花卉市场', [mall(3, 30, 11, { col: 7, sc: 2 })]),
  office: venue('office', '国贸中心', [podium(1, 20, 10, { col: 12, sc: 1 }), officeTower], { tower: officeTower }),
  hotel: venue('hotel', '花园酒店', [
    podium(3, 20, 7, { col: 5, sc: 2 }),
    box('office', 4, 32, E + 6, 16, 48, { col: 5 }),
  ]),
  stadium: venue('stadium', '体育馆', [mall(4, 40, 14, { col: 15, sc: 3 })]),
  resi: venue('resi', '幸福里小区', [homes], { tower: homes }),
  park: venue('park', '人民公园', []),
  old: venue('old', '老街口', [
    box('old', 0, 20, E, 11, 7.1, { col: 8, lan: true }),
    box('old', 28, 12, E, 11, 10.4, { col: 9, lan: true }),
  ]),
  site: venue('site', '新楼盘工地', [
    box('fence', 0, 40, E + 0.3, 0.15, 2.6),
    box('frame', 3, 34, E + 7, 16, 34, { col: 1 }),
  ]),
  port: venue('port', '南湾渔港', [podium(3, 24, 9, { col: 1, sc: 1 })]),
  factory: venue('factory', '振兴机械', [podium(3, 24, 10, { col: 4, sc: 5 })]),
  shop: venue('shop', '宠物医院', [box('shop', 1, 38, E + 0.3, 14, 14.6, { col: 3, sc: 3 })]),
}

const STACK = { f: 0.5, n: ['ktv', 'tea', 'gym'] }

/**
 * Exported by itself because the stage lines up all of these groups when no name is given, 45 m
 * apart. A group must therefore end before z 45; the longest, `flats`, ends at 44. Tests also take
 * the first shop of `shops` and of `dressed` by its position and count on its range from 0 to 14,
 * so the order and these numbers matter beyond the picture.
 */
export const houses: Record<string, RoadsideObject[]> = {
  shops: [
    box('shop', 0, 14, E, 14, 17.8, { shop: 0, sc: 0 }),
    box('shop', 15, 14, E, 14, 14.6, { shop: 5, sc: 2, col: 4, seed: 5 }),
    box('mart', 30, 12, E, 8, 4.4, { col: 2, sc: 3 }),
  ],
  flats: [
    box('resi', 0, 14, E + 3, 15, 31.2, { shop: 3, sc: 1, gf: 4.2, seed: 1, roof: true }),
    box('resi', 15, 14, E + 3, 15, 29.4, { gf: 1.2, col: 5, seed: 5, top: 'ac' }),
    box('rail', 15, 15, E + 0.4, 0.12, 1.7),
    box('resi', 30, 14, E + 3, 15, 44.4, { gf: 1.2, col: 1, tier: { at: 25.2, x: 3, z: 2 }, top: 'garden' }),
  ],
  old: [
    box('old', 0, 7.5, E, 12, 7.1, { col: 8, shop: 9, sc: 4, lan: true }),
    box('old', 7.5, 7.5, E, 12, 7.1, { col: 9, hid: true }),
    box('old', 15, 10, E, 12, 10.4, { col: 10, lan: true }),
  ],
  offices: [podium(3, 20, 10, { col: 11, sc: 1 }), { ...officeTower, u0: E + 8 }],
  works: [
    box('shop', 0, 24, E, 25, 12, { form: 'factory', col: 25, chim: 1, seed: 5 }),
    box('resi', 26, 14, E, 12, 9, { form: 'gable', rc: 1, col: 23 }),
  ],
  dressed: [
    box('shop', 0, 14, E, 14, 17.8, { hz: 1, shop: 8, col: 22, top: 'tank', sgn: { awning: 1, stack: STACK } }),
    box('old', 15, 10, E, 12, 7.1, {
      hz: 1,
      shop: 9,
      col: 26,
      sgn: { noren: { k: 'tea', f: 0.5 }, flags: { k: 'tea', f: [0.2, 0.8] } },
    }),
    box('podium', 26, 14, E, 18, 20, {
      hz: 1,
      col: 30,
      top: 'frame',
      sgn: { bill: 'tea', wall: { k: 'tea', e: -1 }, face: { k: 'fac-tea', f: 0.5, y0: 7, h: 6, w: 4 } },
    }),
  ],
}

/**
 * The people stand in two rows of eight, 0.9 m apart. Each row runs through the same values of
 * `ci`, so that each of them occurs with both values of `pants`, and every third person has pose
 * 1. For i = 10 this gives z 5.8, u 7.5, ci 2, pants 1 and pose 0.
 */
const furniture: Record<string, RoadsideObject[]> = {
  people: Array.from({ length: 16 }, (_, i) => ({
    t: 'ped',
    z: 4 + 0.9 * (i % 8),
    u: i < 8 ? 6 : 7.5,
    ci: i % 8,
    pants: i < 8 ? 0 : 1,
    pose: i % 3 ? 0 : 1,
  })),
  sidewalk: [
    { t: 'lamp', z: 4, u: 5.75, side: 1 },
    { t: 'bstop', z: 8, u: 7.15 },
    box('shelter', 9, 7, 7.85, 1.5, 2.6, { sc: 1 }),
    { t: 'bikes', z: 19, z1: 25, u: 8.75, col: 0 },
    box('kiosk', 27, 3, 7.55, 1.8, 2.7),
    box('hedge', 32, 10, 8.65, 0.9, 0.9),
    { t: 'upole', z: 2, u: 9, h: 9, tr: 1, z2: 42 },
  ],
  trees: [
    { t: 'tree', z: 5, u: 6.95, k: 0.2, big: 1, L: 3 },
    { t: 'tree', z: 12, u: 6.95, k: 0.8, sp: 1, big: 1, L: 3 },
    { t: 'tree', z: 22, u: 14, k: 0.6, big: 1.8, L: 1 },
    { t: 'tree', z: 32, u: 14, k: 0.3, sp: 1, big: 1.8, L: 1 },
    { t: 'pav', z: 40, u: 14 },
  ],
  country: [
    { t: 'pyl', z: 30, u: 50, z2: 280 },
    { t: 'crane', z: 90, u: 30, side: 1, h: 60, jib: 35 },
    { t: 'hill', z: 250, u: 140, w: 60, h: 40, d: 90, k: 0.2 },
    box('nb', 0, 41, 9, 0.25, 3.2),
    box('house', 45, 10, 20, 9, 8.3, { col: 1 }),
    box('house', 60, 8, 22, 9, 5.5, { col: 2 }),
  ],
  plants: [
    { t: 'tree', z: 12, u: 6.95, k: 0.2, big: 1, L: 3 },
    { t: 'tree', z: 22, u: 14, k: 0.6, sp: 1, big: 1.8, L: 1 },
    { t: 'tree', z: 30, u: 25, k: 0.6, big: 1.8, L: 1 },
    { t: 'tree', z: 42, u: 25, k: 0.6, sp: 1, big: 1.8, L: 1 },
    { t: 'flora', z: 15, u: 11, p: [0, 1, 2, 3, 4].map(i => [i * 1.5, i % 2, i, 0.8, i, 0.9, 0.3]) },
    { t: 'wood', z: 60, z1: 260, u: 60, h: 9, k: 0 },
    { t: 'hill', z: 250, u: 140, w: 60, h: 40, d: 90, k: 0.2, wood: 1 },
  ],
  energy: [
    box('canopy', 0, 26, E + 3.5, 9, 5.6, { h0: 4.8, sc: 1 }),
    box('canopy', 40, 20, E + 3.5, 9, 5.6, { h0: 4.8, busEnergy: true, energyKind: 'charge' }),
    box('mart', 70, 50, 40, 16, 6.5, { serviceArea: true }),
  ],
}

/**
 * The stage looks up its name here, and several tests run over all entries, so a new group is
 * tested as soon as it is added. On an equal key the later group takes the place of the earlier
 * one.
 */
export const exhibits: Record<string, RoadsideObject[]> = { ...destinations, ...houses, ...furniture, ...roadThings }

/** Beyond the oncoming lanes. */
export function onTheLeft(object: RoadsideObject): RoadsideObject {
  // Some objects have only `u`, some only `u0`, and a venue has neither of them; 0 keeps the sums
  // below from becoming NaN.
  const { u = 0, u0 = 0 } = object as { u?: number; u0?: number }
  // `u` carries its sign, so it is mirrored and then pushed out by the oncoming lanes: 5.75
  // becomes -5.75 - C.OW. `u0` counts outwards on either side, with `side` as its sign, so it only
  // grows: 9.75 becomes 9.75 + C.OW. The copy is shallow, and the `main` and `tower` of a venue
  // remain the original records.
  return { ...object, side: -1, u: -u - C.OW, u0: u0 + C.OW, K: C.OW } as RoadsideObject
}

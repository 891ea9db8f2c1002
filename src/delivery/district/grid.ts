// The rider's district, built from one seed. Saves hold its ids and positions, so the order of the draws is part of
// their format: whatever changes it needs a new `DISTRICT_VERSION`.
import { rng } from '../../core/random'
import { outerRing, THEMES } from './blocks'
import { blockAddresses, merchantDoors, sidewalkProps, swapCabinet } from './fittings'
import { around, centre, grown, rect } from './geometry'
import { type Ground, groundOf } from './ground'
import { merchants } from './merchants'
import type { Site } from './plots'
import type { District, DistrictBlock, DistrictJunction, DistrictRoad } from './records'
import { asphalt, CITY, corridor, type DistrictSpec, TYPES } from './specs'

export const DISTRICT_VERSION = 1

export interface Grid extends District, Ground {
  roadById(id: string): DistrictRoad | undefined
}

function roadsOf(spec: DistrictSpec, way: 'ns' | 'ew'): DistrictRoad[] {
  // A road takes its places from its own direction, but its ends from the roads it crosses, so
  // `crossTypes` is the other direction's list. It must not be empty, as the first and last type
  // set those ends.
  const [places, crossings, crossTypes] = way === 'ns' ? [spec.xs, spec.zs, spec.ew] : [spec.zs, spec.xs, spec.ns]
  const first = TYPES[crossTypes[0]]
  const last = TYPES[crossTypes.at(-1)!]
  return places.map((at, index) => ({
    id: way + index,
    axis: way === 'ns' ? 'z' : 'x',
    at,
    type: TYPES[spec[way][index]],
    index,
    name: spec.roadNames?.[way][index] ?? '',
    from: crossings[0] - asphalt(first),
    to: crossings.at(-1)! + asphalt(last),
    walkFrom: crossings[0] - corridor(first),
    walkTo: crossings.at(-1)! + corridor(last),
  }))
}

/**
 * The half sizes swap over: a north-south road is wide along x, so it gives `hx` and `cx`. The
 * offset numbers the junctions column by column and steps by 7 within 0 to 33: column 2, row 1 of
 * four rows is number 9, and 63 % 34 = 29.
 */
function junctionOf({ xs, zs }: DistrictSpec, ns: DistrictRoad, ew: DistrictRoad): DistrictJunction {
  const place = { x: ns.at, z: ew.at }
  const hx = asphalt(ns.type)
  const hz = asphalt(ew.type)
  return {
    id: `${ns.id}:${ew.id}`,
    ns,
    ew,
    ...place,
    hx,
    hz,
    cx: corridor(ns.type),
    cz: corridor(ew.type),
    square: around(place, hx, hz),
    arms: { n: ew.index > 0, s: ew.index < zs.length - 1, w: ns.index > 0, e: ns.index < xs.length - 1 },
    lights: ns.type.signal || ew.type.signal,
    offset: ((ns.index * zs.length + ew.index) * 7) % 34,
  }
}

function blockOf({ spec, ns, ew }: District, i: number, j: number): DistrictBlock {
  const roads = { n: ew[j], s: ew[j + 1], w: ns[i], e: ns[i + 1] }
  const { n, s, w, e } = roads
  const inner = rect(w.at + corridor(w.type), e.at - corridor(e.type), n.at + corridor(n.type), s.at - corridor(s.type))
  // The order settles ties: with signals both east and west, east wins. North is what remains when
  // none of the three has any, whether or not it has them itself.
  const main = (['e', 'w', 's'] as const).find(side => roads[side].type.signal) ?? 'n'
  const name = spec.blockNames?.[i]?.[j] ?? ''
  return { id: `blk${i}${j}`, i, j, theme: spec.blocks[i][j], name, inner, roads, main, entry: centre(inner) }
}

function bareStreets(spec: DistrictSpec): District {
  const ns = roadsOf(spec, 'ns')
  const ew = roadsOf(spec, 'ew')
  // East-west roads span the x range and north-south roads the z range, so the first of each gives
  // the whole extent.
  const streets = rect(ew[0].walkFrom, ew[0].walkTo, ns[0].walkFrom, ns[0].walkTo)
  return {
    spec,
    ns,
    ew,
    roads: [...ns, ...ew],
    streets,
    bounds: grown(streets, spec.outer),
    junctions: ns.flatMap(road => ew.map(crossing => junctionOf(spec, road, crossing))),
    blocks: [],
    buildings: [],
    fences: [],
    gates: [],
    alleys: [],
    landmarks: [],
    props: [],
    merchants: [],
    addresses: [],
    cabinets: [],
    start: { ...spec.start },
  }
}

export function create(spec: DistrictSpec = CITY): Grid {
  const district = bareStreets(spec)
  // The pool is a new array of ids, so shops can be taken from it without touching the table.
  // `foodLeft` starts at the number of food blocks in the spec.
  const site: Site = {
    district,
    random: rng(spec.seed),
    merchantPool: merchants.map(({ id }) => id),
    foodLeft: spec.blocks.flat().filter(theme => theme === 'food').length,
  }
  // Column by column, north to south. All blocks draw from the one `random`, and building ids
  // count up from the list's length, so another order would change both.
  for (let i = 0; i < spec.xs.length - 1; i++) {
    for (let j = 0; j < spec.zs.length - 1; j++) {
      const block = blockOf(district, i, j)
      district.blocks.push(block)
      // The centre was only a placeholder; `blockAddresses` later turns most doors towards this
      // entry, so it has to be set by then.
      block.entry = (THEMES[block.theme] ?? THEMES.office)(site, block)
    }
  }
  outerRing(site)
  // Before the trees, which keep away from the doors.
  merchantDoors(district)
  for (const block of district.blocks) {
    blockAddresses(district, block)
    // Each tree or lamp takes two draws and a skipped place none. Moving a door, gate or alley can
    // therefore change the trees of every later block.
    sidewalkProps(site, block)
    swapCabinet(district, block)
  }
  // `groundOf` comes last because it indexes the solids once: anything added to the lists
  // afterwards would be missing from its index.
  return { ...district, ...groundOf(district), roadById: id => district.roads.find(road => road.id === id) }
}

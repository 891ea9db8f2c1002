// What a truck's run adds to a generated road: its warehouses, and the look of its cities. A stored road replays both.
import { type CityId, cities } from '../../atlas/cities'
import { legacyNames } from '../../atlas/former-names'
import { C } from '../../world/constants'
import { endOf, type RoadsideKind, type RoadsideObject, rightSide, startOf } from '../../world/roadside-objects'
import type { Obstacle, Segment } from '../../world/segments'
import type { World } from '../../world/world'

/** m before and behind a warehouse: its yard, the kerb that is kept free, and the road that has to be there */
const YARD = 48
const KERB = 35
const BEYOND = 40
/** m before a warehouse where its city begins, when no highway ends there */
const OUTSKIRTS = 350
/** segments between two signs of a city, and two landscapes */
const EVERY = { sign: 60, landscape: 80 }

const MAKES_WAY: readonly RoadsideKind[] = [
  'box',
  'tree',
  'lamp',
  'ped',
  'bikes',
  'blade',
  'bstop',
  'freightCitySign',
  'freightWarehouse',
]

const HOUSES = ['shop', 'old', 'resi', 'office']

const isKiosk = (o: RoadsideObject): boolean => 'energyFallback' in o && !!o.energyFallback

export function placeWarehouse(w: World, z: number, city: CityId): void {
  w.ensure(Math.floor((z + BEYOND) / C.SEG))
  w.energyStationDock(z)
  const isInYard = (o: RoadsideObject) =>
    MAKES_WAY.includes(o.t) && rightSide(o) && !isKiosk(o) && endOf(o) > z - YARD && startOf(o) < z + YARD
  const home = Math.floor(z / C.SEG)
  for (const s of w.segs) {
    if (s.i !== home && !s.sp.some(isInYard)) continue
    const sp = s.sp.filter(o => !isInYard(o))
    if (s.i === home) {
      sp.push({
        t: 'freightWarehouse',
        z,
        u: C.HALF + 0.6,
        city,
        ...(w.roadGen && w.roadGen <= 4 && { name: legacyNames.warehouses[city] }),
      })
    }
    // Copies of the road share its segments, and the stamp has this one drawn again.
    w.replaceSegment(s, { sp, venueStamp: `${city}@${Math.round(z)}` })
  }
  const isFixed = ({ kind }: Obstacle) => kind === 'bridgeRail' || kind === 'tunnelWall'
  w.obst = w.obst.filter(o => isFixed(o) || o.x <= 1 || Math.abs(o.z - z) > KERB)
  // Nothing is laid anew, so nothing that is drawn has to go at once.
  w.turnAt = w.last()
  w.version++
}

/** Where a leg stands: its stage, its two warehouses, the end of its highway, and its cities. */
export type Decoration = [
  stage: 'pickup' | 'trip',
  z: number,
  destZ: number,
  zCity: number | null,
  origin: CityId,
  destination: CityId,
]

export const cityEntry = (destZ: number, zCity: number | null | undefined): number => zCity ?? destZ - OUTSKIRTS

function restyle(s: Segment, city: CityId): void {
  const { style, height, color } = cities[city].building
  s.freightCity = city
  s.sp = s.sp.filter(({ t }) => t !== 'freightLandscape' && t !== 'freightCitySign')
  for (const o of s.sp) {
    if (o.t !== 'box' || o.energyFallback || o.energyCity) continue
    o.freightStyled = true
    // Fences, canopies and parks stay what they are.
    if (HOUSES.includes(o.st)) Object.assign(o, { st: style, col: color, h: Math.min(o.h, height) })
  }
}

/** Gives the streets from segment `from` on the look of their city. True when any has changed. */
export function decorate(w: World, [stage, z, destZ, zCity, origin, destination]: Decoration, from = w.first): boolean {
  const entry = stage === 'trip' ? cityEntry(destZ, zCity) : Number.POSITIVE_INFINITY
  const depot = stage === 'trip' ? destZ : z
  const style = cities[origin].style === 'mountain' ? 'mountain' : cities[destination].style
  let changed = false
  for (let i = Math.max(from, w.first); i <= w.last(); i++) {
    const s = w.seg(i)
    const city = s.z >= entry ? destination : origin
    if (s.hw || s.bridge || s.tunnel || s.tunnelApproach || s.freightCity === city) continue
    changed = true
    restyle(s, city)
    if (i % EVERY.sign === 0 && Math.abs(s.z - depot) > YARD && !s.energyCityStation && !s.inter) {
      s.sp.push({ t: 'freightCitySign', z: s.z, u: C.HALF + 1.2, city })
    }
    if (i % EVERY.landscape === EVERY.landscape / 2 && style !== 'old' && style !== 'port') {
      s.sp.push({ t: 'freightLandscape', z: s.z, u: -(C.HALF + 42), style })
    }
  }
  return changed
}

// What makes a destination recognisable: the hospital's cross, the school's gate and flag, the hotel's blade, and the name
// on all of them. Their buildings stand there already; only stations and terminals are drawn here whole.
import { lookUp } from '../../../core/plain-data'
import type { VenueObject } from '../../../world/roadside-objects'
import { fp, fz, lin, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import { venueCell } from '../../look/materials'
import { ALL5, cyl, TOP, XN, XP, ZN, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { weathered } from '../palettes'
import { drawPavilion } from '../props/hinterland'
import { airport, rail } from './terminals'
import { createSite, E, type Site } from './venue-kit'

/**
 * Adds to a destination's buildings what tells one kind from another. drawVenue builds the site,
 * lays the raised plaza if the record has a campus, then looks the kind up in KINDS and runs its
 * painter, or shop where there is none. Painters work in road positions z and distances u that the
 * site has already mirrored for the left of the road; what goes straight to cyl or a quad needs
 * site.at first. Parts that hang on v.main or v.tower are left out when the record has no such
 * building.
 */
const CROSS_GLOW: Rgb = [1, 0.12, 0.08]
const INK = {
  mall: lin('#f3d6a0'),
  hotel: lin('#ffe6b0'),
  school: lin('#263e32'),
  resi: lin('#463b2e'),
}
const STONE = lin('#c9c1af')
const SAND = lin('#c5bda9')
const CROSS = lin('#d62b2b')
const BRASS = lin('#c6aa70')
const GATE = { campus: lin('#594632'), park: lin('#294c3d') }
const PLAZA = { park: lin('#b4aa88'), other: lin('#b8bbba') }
const LAWN = lin('#53784b')
const ARCH = lin('#a8322b')
const PLAQUE = lin('#2b2f33')
/** Salt and sun have been at them. */
const CONTAINERS = ['#c0392b', '#1f6f8b', '#d35400'].map(hex => weathered(lin(hex)))
const BRICKWORK = lin('#8e5a43')

/** m below the top: the coloured band of what is built like a mall. Higher up a white name would cross its white light. */
const IN_BAND = 5

/**
 * The painters are function declarations and therefore hoisted; turned into const arrows further
 * down, they would not exist yet when this table is built.
 */
const KINDS: Record<string, (site: Site) => void> = {
  hospital,
  station(site) {
    const { z0, z1 } = site.v
    site.canopy(z0 + 3, z1 - 3, E + 0.2, E + 4, 5.6, colors.steel)
    onRoof(site, IN_BAND)
  },
  rail,
  airport,
  metro,
  mall: site => onRoof(site, IN_BAND, INK.mall),
  market(site) {
    site.canopy(Math.max(site.spot - 8, site.v.z0 + 0.5), site.spot + 4, E + 0.2, E + 3, 4.5, site.color)
    onRoof(site, IN_BAND)
  },
  office,
  hotel,
  stadium,
  school,
  resi,
  park,
  old,
  // Lettering is four times as wide as high, so a height of 1.5 gives 6 m and the name runs from 7
  // m to 1 m before the spot.
  site: site => site.roadText(site.spot - 4, E + 0.3, 0.5, 1.5, 12),
  port,
  factory(site) {
    // cyl takes frame coordinates, hence site.at: on a plot from 100 to 160 the middle is 130, and
    // road position 106 becomes depth 24.
    cyl(site.chunk.B, site.F, E + 20, 0, site.at(site.v.z0 + 6), 1.3, 0.9, 30, 10, BRICKWORK)
    onRoof(site)
  },
}

export function drawVenue(chunk: Chunk, record: VenueObject): void {
  const site = createSite(chunk, record)
  if (record.campus) campus(site)
  const draw = lookUp(KINDS, record.kind) ?? shop
  draw(site)
}

/** The name near the main building's upper edge. */
function onRoof(site: Site, below = 3.3, color?: Rgb): void {
  // The name is at most 2.5 m high, so the default 3.3 leaves at least 0.8 m of wall above it. An
  // undefined colour falls through to the white default of the text tools.
  if (site.v.main) site.facadeName(site.v.main.h - below, color)
}

/** The raised plaza of a large site. */
function campus({ v, spot, slab }: Site): void {
  // slab reads no this, so it may be taken out of the site; unlike solid it bends with the road,
  // which a strip as long as the plot needs.
  slab(v.z0, v.z1, E, E + 17, 0.2, 0.32, v.kind === 'park' ? PLAZA.park : PLAZA.other)
  for (let z = v.z0 + 6; z < v.z1 - 5; z += 12) {
    // Keeps the way in at the spot open. With a plot from 0 to 60 and the spot at 30, beds at 18,
    // 30 and 42 are skipped and those at 6 and 54 remain.
    if (Math.abs(z - spot) < 13) continue
    slab(z - 2, z + 2, E + 2, E + 13, 0.2, 0.55, colors.walk)
    slab(z - 1.8, z + 1.8, E + 2.2, E + 12.8, 0.55, 0.6, LAWN)
  }
}

function hospital(site: Site): void {
  const { v, spot, solid } = site
  site.canopy(Math.max(spot - 7, v.z0 + 0.5), spot + 3, E + 0.2, E + 2.5, 4.2, colors.white)
  const { tower } = v
  if (tower) {
    const u = tower.u0 + tower.d / 2
    const y = tower.h - 5
    const face = tower.z0
    // Upright and crossbar lie in one plane and overlap in the middle, which does not show as long
    // as both have the same colour and glow. With a tower of 40 m the cross spans 32.4 to 37.6 and
    // the name board below it 27.6 to 30.8.
    solid(face - 0.1, face, u - 0.8, u + 0.8, y - 2.6, y + 2.6, CROSS, ZP, CROSS_GLOW)
    solid(face - 0.1, face, u - 2.6, u + 2.6, y - 0.8, y + 0.8, CROSS, ZP, CROSS_GLOW)
    solid(face - 0.1, face, u - 6, u + 6, y - 7.4, y - 4.2, site.color, ZP)
    site.frontText(face - 0.12, u, y - 7.2, 2.8, 11.4)
  }
  onRoof(site)
}

function metro(site: Site): void {
  const { v, spot, solid } = site
  const { glass, glassN, steel } = colors
  const [a, b] = [Math.max(spot - 8, v.z0 + 0.5), spot + 2]
  const [u0, u1] = [E + 0.8, E + 5.8]
  // The side away from the road is left out. The glass box needs no top either, since the steel
  // slab covers it, while the sign band above gets one.
  const sides = XN | ZP | ZN
  solid(a, b, u0, u1, 0.15, 2.8, glass, sides, glassN)
  solid(a - 0.2, b + 0.2, u0 - 0.2, u1 + 0.2, 2.8, 3.1, steel)
  solid(a, b, u0, u1, 3.1, 3.9, site.color, sides | TOP)
  // frontText draws exactly at the z it is given, so the caller moves it 2 cm off the wall;
  // roadText steps 3 cm towards the road by itself and can take u0 as it is.
  site.frontText(a - 0.02, (u0 + u1) / 2, 3.15, 0.7, u1 - u0 - 0.2)
  site.roadText((a + b) / 2, u0, 3.15, 0.7, b - a - 0.4)
}

/** The name as the crown of a tower. */
function office(site: Site): void {
  const { tower } = site.v
  if (!tower) return
  const w = Math.min(0.85 * tower.d, 13)
  // Works down from the roof so that the letters end 1.2 m below it. A tower 20 m deep and 50 m
  // high gets the full 13 m width, letters 3.25 m high and their base at 45.55.
  const [u, y] = [tower.u0 + tower.d / 2, tower.h - 1.2 - w / 4]
  const [left, right] = [u - w / 2 - 0.3, u + w / 2 + 0.3]
  const face = tower.z0
  site.solid(face - 0.25, face + 0.05, left, right, y - 0.3, y + w / 4 + 0.3, site.color, ZP | TOP | XP | XN)
  site.frontText(face - 0.27, u, y, w / 4, w)
}

function hotel(site: Site): void {
  const { v, spot, solid, F, chunk } = site
  site.canopy(Math.max(spot - 8, v.z0 + 0.5), spot + 4, E + 0.2, E + 3, 5, site.color)
  const u = E + 1.4
  const face = spot + 1
  solid(face, face + 0.3, u - 1.1, u + 1.1, 4.6, 13.6, site.color)
  solid(face, face + 0.3, u - 1.15, u + 1.15, 13.6, 13.8, BRASS)
  if (v.main) {
    // The arm starts inside the blade, thinner than it, and ends 0.3 m within the wall, so neither
    // end shows a gap.
    solid(face + 0.1, face + 0.2, u, v.main.u0 + 0.3, 13.2, 13.4, colors.steel)
    site.roadText(spot, v.main.u0, 5.6, 1.3, 10, INK.hotel)
  }
  if (!v.label) return
  // The upright name lies on its side in the atlas, its top on the right.
  const [l, b, w, h] = venueCell(v.label, true)
  const at = (x: number, y: number) => fp(F, u + x, y, site.at(face) + 0.02)
  const corners = [at(-0.95, 5.2), at(0.95, 5.2), at(0.95, 12.8), at(-0.95, 12.8)] as const
  // The texture pairs follow the corners: the lower two take l and the upper two l + w, so the
  // name runs upwards. Changing the order of one list without the other would twist it.
  chunk.V.quad(...corners, fz(F, 1), INK.hotel, null, [l, b + h, l, b, l + w, b, l + w, b + h])
}

function stadium(site: Site): void {
  const { main } = site.v
  if (!main) return
  const { solid } = site
  const { z0, z1, u0, h } = main
  solid(z0, z1, u0 - 2.5, u0 + 0.2, h - 0.6, h + 0.4, colors.white)
  // The fins stop at h - 0.6, where the white ledge begins. A front of 30 m gets eight of them.
  for (let z = z0 + 2; z < z1 - 1; z += 3.5) solid(z - 0.2, z + 0.2, u0 - 0.4, u0, 0, h - 0.6, colors.white)
  onRoof(site, IN_BAND)
}

function school(site: Site): void {
  const { spot, F, chunk } = site
  const { white, steel, red } = colors
  site.gate({ a: spot - 5, b: spot + 5, u: E + 0.1, h: 3.9, beam: 1.5, color: STONE, cap: white, ink: INK.school })
  cyl(chunk.B, F, E + 8, 0, site.at(spot), 0.08, 0.08, 9, 6, steel)
  // The flag is a thin box of which just the two broad sides are drawn, towards the road and away
  // from it.
  site.solid(spot, spot + 2, E + 7.9, E + 8.1, 7.4, 8.8, red, XP | XN)
}

function resi(site: Site): void {
  const { spot, solid } = site
  const { white, roof } = colors
  site.gate({ a: spot - 4, b: spot + 4, u: E + 0.8, h: 3.6, beam: 0.9, color: SAND, cap: roof, ink: INK.resi })
  // At 2.7 m the lodge stays below the 3 m from which solid would also put a 'block' mark for it.
  solid(spot + 5.8, spot + 8.2, E + 1.6, E + 3.8, 0, 2.7, white)
  solid(spot + 5.7, spot + 8.3, E + 1.5, E + 3.9, 2.7, 2.9, roof)
}

function park(site: Site): void {
  const { spot, v, chunk } = site
  const { tile, white } = colors
  const color = v.campus ? GATE.campus : GATE.park
  site.gate({ a: spot - 5, b: spot + 5, u: E + 1.4, h: 4.8, beam: 1.35, color, cap: tile, ink: white })
  // drawPavilion gets a real place on the road, not one in the mirrored site, so site.road turns
  // the position back.
  drawPavilion(chunk, site.road(spot + 9, E + 13))
}

/** An archway with a plaque. */
function old(site: Site): void {
  const { spot, solid } = site
  for (const z of [spot - 3.4, spot + 3.4]) solid(z - 0.3, z + 0.3, E + 0.4, E + 1, 0, 5.2, ARCH)
  solid(spot - 3.4, spot + 3.4, E + 0.4, E + 1, 3.9, 4.3, ARCH)
  // The plaque fills the gap between crossbeam and roof, 4.3 to 5.6 m, and the letters from 4.4 to
  // 5.5 fit inside it.
  solid(spot - 2.6, spot + 2.6, E + 0.5, E + 0.9, 4.3, 5.6, PLAQUE)
  solid(spot - 4.4, spot + 4.4, E - 0.2, E + 1.6, 5.6, 6.1, colors.tile)
  site.roadText(spot, E + 0.5, 4.4, 1.1, 4.8)
}

function port(site: Site): void {
  const { z1 } = site.v
  // The faces are named outright so that the upper container does not fall under solid's rule for
  // boxes above camera height. It starts at 2.7, exactly on the lid of the one at 0.1.
  const container = (z: number, y: number, color: Rgb) =>
    site.solid(z, z + 6, E + 0.3, E + 2.7, y, y + 2.6, color, ALL5)
  container(z1 - 9, 0.1, CONTAINERS[0])
  container(z1 - 15.5, 0.1, CONTAINERS[1])
  container(z1 - 9, 2.7, CONTAINERS[2])
  onRoof(site)
}

/**
 * Also serves each kind that KINDS does not list; without a main building it draws nothing.
 */
function shop(site: Site): void {
  const { main } = site.v
  if (!main) return
  site.roadText((main.z0 + main.z1) / 2, main.u0, 3.17, 0.86, main.z1 - main.z0 - 2)
  site.frontText(main.z0 - 0.03, main.u0 + main.d / 2, 3.17, 0.86, 0.9 * main.d)
}

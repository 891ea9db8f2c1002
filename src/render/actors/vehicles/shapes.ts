// The shape of each kind of vehicle.

import type { VehicleType } from '../../../sim/traffic/car'
import { ID, lin, type Rgb, WHITE } from '../../geometry'
import { colors } from '../../look/colors'
import { TAXI_SIGN } from '../../look/shaders/vehicle-finish'
import { box, XN, XP, ZP } from '../../shapes'
import { type Draft, GLASS, GLASS_SKY } from './draft'
import { arches, cabin, carEnds, cargoTrim, endPanel, passengerTrim, prism, sidePanel, underbody, wheel } from './parts'

/**
 * FixedBuf finds how a colour takes light by the array itself, not by its values, so hand these
 * objects on as they are: an equal copy would count as a plain surface.
 */
const { dark, red, white, glass, steel } = colors
const SIDES = [-1, 1] as const

const SIREN: readonly [Rgb, Rgb][] = [
  [lin('#e0241b'), [0.6, 0.05, 0.05]],
  [lin('#1f5fff'), [0.05, 0.15, 0.7]],
]
const TRAILER = lin('#d9dde0')
/** reflectors shine a little */
const STRIPES: readonly [Rgb, Rgb][] = [
  [red, [0.3, 0.02, 0.02]],
  [white, [0.25, 0.25, 0.25]],
]
const ROUTE_LIGHT: Rgb = [1, 0.5, 0.1]

/**
 * `taper` has to be the one that `prism` got, or the arches leave the flank they lie on. The
 * default fits the passenger cars; the ambulance has upright sides and passes 0.
 */
function lower(v: Draft, bottom: number, taper = 0.045): void {
  underbody(v, bottom)
  if (!v.low) arches(v, bottom, taper)
}

/**
 * The profile's length has to agree with `rear`, because `carEnds` places the front lamps by
 * -rear: with rear = 2.25 the nose is at 2.25 - 4.5 = -2.25 and the lamps are at -2.257.
 */
function saloon(v: Draft): void {
  // biome-ignore format: from the rear bumper around
  prism(v, [[0, 0.3], [4.5, 0.3], [4.5, 0.62], [4.35, 0.82], [3.75, 0.98], [0.75, 0.98], [0.1, 0.94], [0, 0.8]], 0.045)
  cabin(v, { r: 0.75, f: 3.75, y: 0.98 }, { r: 1.55, f: 3, y: 1.44 }, 0.8)
  carEnds(v, 0.68, 0.58, 0.44, 0.3)
  lower(v, 0.3)
  if (!v.low) passengerTrim(v, 0.83)
}

function taxi(v: Draft): void {
  saloon(v)
  // It starts at 1.44, the roof height in `saloon`; change both together.
  box(v.fixed, ID, -0.28, 0.28, 1.44, 1.66, 0.1, 0.3, TAXI_SIGN, [1, 0.9, 0.5])
}

function suv(v: Draft): void {
  // biome-ignore format: from the rear bumper around
  prism(v, [[0, 0.38], [4.6, 0.38], [4.6, 0.72], [4.45, 0.95], [3.85, 1.08], [0.08, 1.08], [0, 1]], 0.045)
  cabin(v, { r: 0.12, f: 3.85, y: 1.08 }, { r: 0.3, f: 3.2, y: 1.66 }, 0.84)
  carEnds(v, 0.82, 0.68, 0.52, 0.38)
  // The right rail starts 0.05 further in, so that both outer edges are 0.75 of the half width
  // from the middle.
  for (const x of [-0.75 * v.hw, 0.75 * v.hw - 0.05]) box(v.fixed, ID, x, x + 0.05, 1.66, 1.72, -1.4, 1.6, dark)
  lower(v, 0.38)
  if (!v.low) passengerTrim(v, 0.95)
}

function hatch(v: Draft): void {
  prism(
    v,
    [
      [0, 0.3],
      [4, 0.3],
      [4, 0.6],
      [3.85, 0.8],
      [3.3, 0.95],
      [0.05, 0.95],
      [0, 0.85],
    ],
    0.045,
  )
  cabin(v, { r: 0.08, f: 3.3, y: 0.95 }, { r: 0.3, f: 2.6, y: 1.46 }, 0.82)
  carEnds(v, 0.7, 0.56, 0.44, 0.3)
  lower(v, 0.3)
  if (!v.low) passengerTrim(v, 0.83)
}

function ambulance(v: Draft): void {
  const { fixed, hw, rear } = v
  // biome-ignore format: from the rear bumper around
  prism(v, [[0, 0.4], [5.4, 0.4], [5.4, 1.05], [5.2, 1.25], [4.5, 1.4], [3.95, 2.3], [3.8, 2.45], [0, 2.45]])
  const [low, high] = [rear - 4.47, rear - 3.98]
  const x = 0.9 * hw
  fixed.quad([-x, 1.44, low], [x, 1.44, low], [x, 2.26, high], [-x, 2.26, high], [0, 0.6, -1], GLASS)
  for (const side of SIDES) {
    // The sides have no taper, so a single x, 6 mm outside the paint, keeps the flat panels from
    // fighting with it for depth at any height.
    const u = side * (hw + 0.006)
    const at = (s: number, y: number) => [u, y, rear - s] as const
    fixed.quad(at(3.35, 1.5), at(4.25, 1.5), at(3.95, 2.2), at(3.35, 2.2), [side, 0, 0], glass)
    // A long stripe, then the two bars of a cross around s = 1.9, y = 1.82. The bars overlap in
    // one plane, which doesn't show because they share a colour.
    for (const [s0, s1, y0, y1] of [
      [0.1, 5.3, 1.12, 1.28],
      [1.55, 2.25, 1.72, 1.92],
      [1.8, 2, 1.47, 2.17],
    ]) {
      sidePanel(fixed, u, rear - s0, rear - s1, y0, y1, red)
    }
  }
  // The heights repeat those of the sides, so the stripe meets itself at the rear corners.
  for (const [half, y0, y1] of [
    [0.35, 1.72, 1.92],
    [0.1, 1.47, 2.17],
    [hw, 1.12, 1.28],
  ]) {
    endPanel(fixed, rear + 0.006, -half, half, y0, y1, red)
  }
  SIREN.forEach(([color, emissive], i) => {
    // The first box spans x from -0.72 to 0, the second from 0 to 0.72.
    box(fixed, ID, -0.72 + 0.72 * i, 0.72 * i, 2.45, 2.62, rear - 3.75, rear - 3.45, color, emissive)
  })
  carEnds(v, 0.9, 0.85, 0.6, 0.45)
  lower(v, 0.4, 0)
}

function truck(v: Draft): void {
  const { body, fixed, W, hw, rear, front } = v
  box(body, ID, -hw, hw, 0.62, 2.7, rear - 4.6, rear, WHITE)
  box(body, ID, -hw + 0.05, hw - 0.05, 0.55, 2.25, front, rear - 4.7, WHITE)
  box(fixed, ID, -0.8 * hw, 0.8 * hw, 0.42, 0.62, front + 0.2, rear - 0.2, dark)
  endPanel(fixed, front - 0.005, -0.85 * hw, 0.85 * hw, 1.35, 2.1, GLASS)
  // The cab is 5 cm narrower on each side than the cargo box, so this x is still 1 cm outside its
  // paint.
  for (const side of SIDES) sidePanel(fixed, side * (hw - 0.04), front + 0.3, front + 1.1, 1.35, 2, glass)
  endPanel(fixed, rear + 0.004, -0.02, 0.02, 0.7, 2.6, dark)
  for (let k = 0; k < 6; k++) {
    // Six equal pieces from edge to edge: with W = 2.4 they are 0.4 m wide, and the first, a red
    // one, goes from -1.2 to -0.8.
    endPanel(fixed, rear + 0.006, (k * W) / 6 - hw, ((k + 1) * W) / 6 - hw, 0.62, 0.72, k % 2 ? white : red)
  }
  if (!v.low) cargoTrim(v, rear - 4.6, 0.62, 2.7)
  carEnds(v, 0.48, 0.7, 0.8, 0.42)
}

/** The tractor takes the paint, its trailer never does. */
function semi(v: Draft): void {
  const { body, fixed, L, hw, rear, front } = v
  const back = front + 2.4
  const trailer = back + 0.35
  box(body, ID, -hw, hw, 1.05, 3.2, front, back, WHITE)
  box(body, ID, -0.94 * hw, 0.94 * hw, 3.2, 3.75, front + 0.55, back, WHITE)
  endPanel(fixed, front - 0.005, -0.86 * hw, 0.86 * hw, 2, 2.95, GLASS)
  box(fixed, ID, -hw, hw, 0.4, 1.05, front, back, dark)
  // This beam bridges the 0.35 m gap between tractor and trailer, and its top touches the
  // trailer's floor at 1.15.
  box(fixed, ID, -hw + 0.15, hw - 0.15, 0.55, 1.15, back, rear - 0.2, dark, null, XP | XN | ZP)
  box(fixed, ID, -hw, hw, 1.15, 4, trailer, rear, TRAILER)
  const stripe = (rear - trailer) / 12
  for (const side of SIDES) {
    sidePanel(fixed, side * (hw + 0.004), front + 0.25, front + 1.35, 2, 2.9, glass)
    for (let k = 0; k < 12; k++) {
      const z = trailer + k * stripe
      // The spread hands over colour and glow together, as the last two arguments.
      sidePanel(fixed, side * (hw + 0.006), z, z + stripe, 1.3, 1.45, ...STRIPES[k % 2])
    }
    // Two axles are measured from the rear, the third sits 3.3 m behind the nose. A tyre 0.3 m
    // wide around hw - 0.14 ends 1 cm outside the flank.
    for (const s of [2.5, 3.8, L - 3.3]) wheel(v, s, side * (hw - 0.14), 0.52, 0.3)
  }
  endPanel(fixed, rear + 0.004, -0.02, 0.02, 1.2, 3.95, dark)
  if (!v.low) cargoTrim(v, trailer, 1.15, 4)
  carEnds(v, 0.95, 0.8, 0.7, 0.5)
}

function bus(v: Draft): void {
  const { body, fixed, L, hw, rear, front, low } = v
  if (low) box(body, ID, -hw, hw, 0.35, 3.1, front, rear, WHITE)
  else
    prism(v, [
      [0, 0.35],
      [L, 0.35],
      [L, 2.88],
      [L - 0.22, 3.1],
      [0.2, 3.1],
      [0, 2.95],
    ])
  for (const side of SIDES) {
    const x = side * (hw + 0.005)
    sidePanel(fixed, x, rear - 0.5, front + 0.6, 1.45, 2.65, GLASS)
    // `side` makes the 2 mm point outwards on either flank; the band would otherwise share a plane
    // with the window below it.
    if (!low) sidePanel(fixed, x + side * 0.002, rear - 0.5, front + 0.6, 2.39, 2.65, GLASS_SKY)
    // Pillars go into `body` to take the paint, and lie outside both layers of glass. With rear =
    // 6 and front = -6 they start at z = 4.2 and end at -4.8, seven on each side.
    for (let z = rear - 1.8; z > front + 1; z -= 1.5)
      sidePanel(body, side * (hw + 0.008), z - 0.1, z, 1.45, 2.65, WHITE)
    // Scaling x moves the stripe outwards on both sides, whatever the sign: 1.255 becomes about
    // 1.256.
    sidePanel(fixed, 1.001 * x, rear, front, 1.18, 1.36, white)
  }
  endPanel(fixed, front - 0.005, -0.9 * hw, 0.9 * hw, 1, 2.75, GLASS)
  endPanel(fixed, rear + 0.005, -0.85 * hw, 0.85 * hw, 1.8, 2.75, GLASS)
  for (const z of [front - 0.006, rear + 0.006]) {
    endPanel(fixed, z, -0.7 * hw, 0.7 * hw, 2.82, 3.04, colors.screen, ROUTE_LIGHT)
  }
  if (!low) {
    arches(v, 0.35)
    for (const z of [front + 0.8, front + 5]) {
      // Positive x alone: doors are on the right. At 14 mm they cover the window band, the pillars
      // and the white stripe, which run on behind them.
      const x = hw + 0.014
      sidePanel(fixed, x, z, z + 1.02, 0.46, 2.66, GLASS)
      sidePanel(fixed, x + 0.003, z + 0.49, z + 0.53, 0.46, 2.66, dark)
      sidePanel(fixed, x + 0.003, z, z + 1.02, 0.46, 0.51, steel)
    }
  }
  carEnds(v, 1, 0.7, 0.62, 0.35)
}

/**
 * A shape returns nothing but appends to the draft's `body` and `fixed`. The Record type demands
 * an entry for each VehicleType, so a new type doesn't compile until it has one.
 */
export const SHAPES: Readonly<Record<VehicleType, (v: Draft) => void>> = {
  car: saloon,
  taxi,
  suv,
  hatch,
  truck,
  bus,
  amb: ambulance,
  semi,
}

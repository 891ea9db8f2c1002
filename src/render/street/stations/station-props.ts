// What stands at energy stations: pumps, chargers, the tall sign with the prices, and the boards that announce a station.
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { lin, type Rgb } from '../../geometry'
import { colors } from '../../look/colors'
import { box, TOP, XN, XP, ZP } from '../../shapes'
import type { Chunk } from '../chunk'
import { postSign } from '../signs/sign-kit'

const { board, dark, plaza, red, white } = colors
const GREEN = lin('#2f9e5a')
const PRICE = lin('#ff5a3c')
const CHARGE = lin('#5fdc8a')
/** The faces that a driver sees. */
const FRONT = XP | XN | ZP

/** Half the width, heights, half the depth; then colour, glow and faces. */
type Part = readonly [x: number, y0: number, y1: number, z: number, color: Rgb, glow?: Rgb, faces?: number]
/** x from and to, heights, depths: in the colour of hoses. */
type Hose = readonly [x0: number, x1: number, y0: number, y1: number, z0: number, z1: number]

/**
 * Parts lie symmetrically about the frame's middle, so half sizes are enough for them; hoses sit
 * off centre and give both ends of each range.
 */
interface Dispenser {
  parts: readonly Part[]
  hoses: readonly Hose[]
}

/**
 * The screen is wider than the body (0.3 against 0.28) but less deep, so it shows on the two x
 * sides. The three hoses join into one loop in front: down to 0.6, outwards at 0.55 to 0.65, and
 * up again to 1.2.
 */
const CHARGER: Dispenser = {
  parts: [
    [0.28, 0.35, 1.95, 0.38, white],
    [0.29, 1.95, 2.05, 0.39, GREEN],
    [0.33, 0.35, 0.7, 0.4, GREEN],
    [0.3, 1.35, 1.75, 0.24, lin('#163626'), [0.35, 1, 0.55], FRONT],
  ],
  hoses: [
    [-0.06, 0.06, 0.6, 1.25, 0.38, 0.46],
    [-0.06, 0.06, 0.55, 0.65, 0.46, 0.62],
    [-0.06, 0.06, 0.65, 1.2, 0.58, 0.66],
  ],
}

/**
 * Half widths grow by a centimetre from body (0.3) to panel (0.31) to screen (0.32), because faces
 * in one plane would flicker. The two hoses hang at diagonally opposite corners.
 */
const FUEL_PUMP: Dispenser = {
  parts: [
    [0.3, 0.35, 2, 0.45, white],
    [0.32, 1.88, 2.04, 0.47, red],
    [0.31, 0.35, 0.85, 0.46, red],
    [0.31, 1.45, 1.85, 0.35, white],
    [0.32, 1.55, 1.75, 0.22, lin('#1c3a2a'), [0.3, 1, 0.6], FRONT],
  ],
  hoses: [
    [-0.4, -0.32, 0.7, 1.75, -0.48, -0.4],
    [0.32, 0.4, 0.7, 1.75, 0.4, 0.48],
  ],
}

export function drawPump(chunk: Chunk, { z, u, kind }: Pick<RoadsideKinds['pump'], 'z' | 'u' | 'kind'>): void {
  const F = chunk.frameAt(z, u)
  // Any kind but 'charger' becomes a fuel pump. Both begin at 0.35, the top of the plinth drawn
  // next.
  const { parts, hoses } = kind === 'charger' ? CHARGER : FUEL_PUMP
  box(chunk.B, F, -0.5, 0.5, 0.15, 0.35, -0.95, 0.95, plaza)
  for (const [x, y0, y1, half, color, glow, faces] of parts) {
    box(chunk.B, F, -x, x, y0, y1, -half, half, color, glow, faces)
  }
  for (const hose of hoses) box(chunk.B, F, ...hose, dark)
}

/** Words on the price sign: text, half the width, heights, colour. */
type Line = readonly [word: string, half: number, y0: number, y1: number, color: Rgb]

/**
 * The order counts: the first line goes on the red header (7.3 to 8.2), the others on the dark
 * panel (5.2 to 7.1).
 */
const FUEL: readonly Line[] = [
  ['加油', 0.9, 7.5, 7.95, white],
  ['92# 7.62', 0.8, 6.3, 6.7, PRICE],
  ['95# 8.11', 0.8, 5.5, 5.9, PRICE],
]
const PRICES: Record<string, readonly Line[]> = {
  charge: [
    ['充电', 0.9, 7.5, 7.95, white],
    ['快充', 0.8, 5.9, 6.4, CHARGE],
  ],
  combo: [
    ['加油 · 充电', 0.95, 7.5, 7.95, white],
    ['92# 7.62', 0.8, 6.3, 6.7, PRICE],
    ['快充', 0.8, 5.5, 5.9, CHARGE],
  ],
}

export function drawPriceSign(chunk: Chunk, { z, u, station }: RoadsideKinds['gsign']): void {
  const kind = station?.kind ?? 'fuel'
  // Beside the kerb one charges where the sign stands.
  if (station?.venue === 'city' && station.layoutVersion !== 2 && (kind === 'charge' || kind === 'combo')) {
    // The charger gets its place from the station's zone, 1 m before its end, and not from the
    // sign's own z and u.
    drawPump(chunk, { z: station.zone.z1 - 1, u: 6.1, kind: 'charger' })
  }
  const F = chunk.frameAt(z, u)
  const face = postSign(chunk, F, {
    x0: -1,
    x1: 1,
    y0: 5,
    y1: 8.2,
    z: 0.15,
    pole: { r: 0.13, z: 0, top: 5, flange: 0.25, cap: false, clamps: false },
    back: [{ grow: 0, r: 0, z0: -0.15, z1: 0.15, col: white, e: [0.6, 0.6, 0.6] }],
  })
  // One centimetre larger than the white body at the sides and in front, so that the red covers
  // it.
  box(chunk.B, F, -1.01, 1.01, 7.3, 8.2, -0.16, 0.16, red, [0.6, 0.1, 0.1], FRONT | TOP)
  box(chunk.B, F, -0.85, 0.85, 5.2, 7.1, 0.15, 0.17, dark, null, ZP)
  // Fuel has no entry of its own: it and any unknown kind fall back to FUEL.
  const lines = PRICES[kind] ?? FUEL
  lines.forEach(([word, half, y0, y1, color], i) => {
    // The face lies at z 0.15 and the header's front at 0.16, so 0.02 is enough for the title; the
    // panel reaches 0.17, so the lines on it need 0.03.
    face.label(word, [-half, half], [y0, y1], color, i ? 0.03 : 0.02)
  })
}

export function drawStationAhead(chunk: Chunk, { z, u, name, distance }: RoadsideKinds['energy-ahead']): void {
  const face = postSign(chunk, chunk.frameAt(z, u), {
    x0: -1.5,
    x1: 1.5,
    y0: 2.4,
    y1: 4.8,
    face: board,
    border: white,
    inset: 0.07,
    stroke: 0.05,
    pole: { r: 0.1, top: 4.6, flange: 0.22 },
  })
  // Words are centred on the post; the largest half width, 1.35, stays within the board's 1.5.
  const line = (word: string, half: number, y0: number, y1: number) =>
    face.label(word, [-half, half], [y0, y1], white, 0.014)
  line(name, 1.35, 4.05, 4.55)
  line('加油 · 充电', 1.3, 3.35, 3.85)
  line(distance, 1.1, 2.6, 3.15)
}

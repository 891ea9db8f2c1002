// The tiles of the roadside and what may stand beside what. One side of a street is a grid of three rows with a cell
// every 15 m: the sidewalk at the kerb, the frontage, and the back row.
import { Model, rule } from './solver'

/** Two trees, bus shelter, shared bikes, news kiosk, nothing much, driveway, hedge. */
export const [S_TREE, S_BUS, S_BIKE, S_KIOSK, S_PLAIN, S_DRIVE, S_HEDGE] = [0, 1, 2, 3, 4, 5, 6] as const

/**
 * Shops, two old houses, residential block, office tower on a podium, the two halves of a mall, small park, gas station,
 * building site, old houses with an alley between them.
 */
export const [F_SHOP, F_OLD, F_RESI, F_OFFICE, F_MALLA, F_MALLB, F_PARK, F_GAS, F_SITE, F_ALLEY] = [
  0, 1, 2, 3, 4, 5, 6, 7, 8, 9,
] as const

/** Nothing, tower, mid-rise, big trees, tower crane. */
export const [B_NONE, B_TOWER, B_MID, B_TREES, B_CRANE] = [0, 1, 2, 3, 4] as const

const set = (...tiles: number[]): number => tiles.reduce((mask, tile) => mask | (1 << tile), 0)
const has = (mask: number, tile: number): boolean => (mask & (1 << tile)) !== 0

/** What may stand at either end of a stretch, next to a junction. */
export const CORNER = set(F_SHOP, F_OLD, F_RESI, F_OFFICE, F_PARK)

const OLDTOWN = set(F_OLD, F_ALLEY)
const CBD = set(F_OFFICE, F_MALLA, F_MALLB)
const BESIDE_ALLEY = set(F_OLD, F_SHOP, F_RESI)

function frontBeside(a: number, b: number): boolean {
  if (a === F_MALLA) return b === F_MALLB
  if (b === F_MALLB) return false
  if ((has(OLDTOWN, a) && has(CBD, b)) || (has(CBD, a) && has(OLDTOWN, b))) return false
  if (a === F_GAS && b === F_GAS) return false
  if (a === F_ALLEY) return has(BESIDE_ALLEY, b)
  if (b === F_ALLEY) return has(BESIDE_ALLEY, a)
  return true
}

function walkBefore(s: number, f: number): boolean {
  if (f === F_GAS || s === S_DRIVE) return f === F_GAS && s === S_DRIVE
  if (s === S_HEDGE) return f === F_PARK
  if (f === F_PARK) return s === S_TREE || s === S_PLAIN
  if (f === F_SITE) return s === S_PLAIN || s === S_TREE
  if (f === F_ALLEY) return s === S_PLAIN || s === S_BIKE
  if (f === F_MALLA || f === F_MALLB) return s !== S_KIOSK
  return true
}

/** By frontage tile: what may stand behind it. A crane needs a site. */
const BEHIND = [
  set(B_MID, B_TOWER, B_NONE),
  set(B_NONE, B_TREES, B_MID),
  set(B_TOWER, B_MID, B_TREES),
  set(B_TOWER, B_NONE),
  set(B_TOWER, B_NONE),
  set(B_TOWER, B_NONE),
  set(B_TREES, B_TOWER, B_MID),
  set(B_TREES, B_NONE, B_MID),
  set(B_CRANE, B_NONE, B_TOWER),
  set(B_NONE, B_TREES, B_MID),
]

export const STREET = new Model(
  [
    { n: 7, H: rule(7, 7, (a, b) => a !== b || (a !== S_BUS && a !== S_KIOSK)) },
    { n: 10, H: rule(10, 10, frontBeside) },
    { n: 5, H: rule(5, 5, (a, b) => a !== B_CRANE || b !== B_CRANE) },
  ],
  [rule(7, 10, walkBefore), BEHIND],
)

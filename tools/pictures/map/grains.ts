// Grey pictures that are multiplied into a colour: the ground's grain and the landmarks' materials. Each closes at its seams.
import { rng } from '../../../src/core/random'
import { TILES, type Tile } from '../../../src/render/landmarks/palette'
import { type Grey, grey, smooth } from '../noise'

const SIZE = 256
const TAU = 2 * Math.PI
/** u and v run from 0 to 1; the shade lies about 1 */
type Shade = (u: number, v: number) => number

/**
 * A fixed seed gives the same pictures on each run.
 */
const random = rng(19)
/**
 * One table serves all grids. `lot` only reads from it, so a cell gives the same value however
 * often it is asked; grid width and salt shift the place read.
 */
const LOTS = Float32Array.from({ length: 65536 }, () => random())
/**
 * The second remainder is for negative cells: -1 of 6 becomes 5.
 */
const wrap = (i: number, n: number): number => ((Math.floor(i) % n) + n) % n
const fract = (x: number): number => x - Math.floor(x)
/** 0 to 1 for each cell of a grid that repeats */
const lot = (x: number, y: number, nx: number, ny: number, salt = 0): number =>
  LOTS[(wrap(x, nx) + wrap(y, ny) * 256 + nx * 977 + salt * 7919) % 65536]

/** Soft hills from -1 to 1, nx by ny of them. */
function cloud(u: number, v: number, nx: number, ny = nx): number {
  // nx and ny must be whole numbers: then the cell after the last is the first again, and the
  // hills close at the seam.
  const [x, y] = [u * nx, v * ny]
  const [s, t] = [smooth(0, 1, fract(x)), smooth(0, 1, fract(y))]
  const row = (j: number) => lot(x, j, nx, ny) * (1 - s) + lot(x + 1, j, nx, ny) * s
  return 2 * (row(y) * (1 - t) + row(y + 1) * t) - 1
}

/** 1 on the whole numbers. */
const line = (x: number, width: number): number => 1 - smooth(width / 2, width, Math.abs(fract(x + 0.5) - 0.5))

/** Stones in courses, each of its own tone, every other course shifted. */
const bond =
  (nx: number, ny: number, joint: number, mortar: number): Shade =>
  (u, v) => {
    // Odd courses move by half a stone. ny has to be even, or two courses alike would meet at the
    // seam.
    const x = u * nx + (Math.floor(v * ny) % 2) / 2
    // `joint` is a share of the whole picture, turned into stones here: 0.012 is about 3 of 256
    // pixels.
    const gap = Math.max(line(x, joint * nx), line(v * ny, joint * ny))
    return (0.86 + 0.24 * lot(x, v * ny, nx, ny) + 0.04 * cloud(u, v, 48)) * (1 - gap) + mortar * gap
  }

/** Things that lie on each other, n by n: `shape` gives the shade of one, or 0 beside it. */
const strewn =
  (n: number, beneath: number, shape: (x: number, y: number) => number): Shade =>
  (u, v) => {
    let [shade, highest] = [beneath, -1]
    // The 5 by 5 cells around the point. A thing whose cell lies further off has its middle more
    // than 2 away, so a shape may reach 2 at most; blades reach 1.9.
    for (let k = 0; k < 25; k++) {
      const [i, j] = [Math.floor(u * n) + (k % 5) - 2, Math.floor(v * n) + Math.floor(k / 5) - 2]
      const draw = (salt: number) => lot(i, j, n, n, salt)
      // Place within the cell and turn come from the cell's own lots, so a thing cut by the seam
      // goes on at the other side.
      const [x, y, a] = [u * n - i - draw(1), v * n - j - draw(2), TAU * draw(3)]
      const own = shape(x * Math.cos(a) + y * Math.sin(a), y * Math.cos(a) - x * Math.sin(a))
      // The highest lot lies on top and is also the lightest, from 0.8 to 1.15 of its shade.
      if (own && draw(4) > highest) [shade, highest] = [own * (0.8 + 0.35 * draw(4)), draw(4)]
    }
    return shade
  }

/**
 * A lens 3.8 long and 0.44 wide; beyond 1.9 the bound turns negative and nothing matches.
 */
const blades = strewn(44, 0.8, (x, y) => (Math.abs(y) < 0.22 * (1 - (x / 1.9) ** 2) ? 1.05 + 0.05 * x : 0))
const pebbles = strewn(36, 0.75, (x, y) => (x * x + 2 * y * y < 0.5 ? 1.1 - 0.4 * (x * x + y * y) : 0))
const shingles = bond(6, 8, 0.008, 0.6)

export const GROUND: Record<string, Shade> = {
  grass: (u, v) => blades(u, v) + 0.05 * cloud(u, v, 9) + 0.05 * cloud(u, v, 21),
  field: (u, v) =>
    1 + 0.12 * Math.sin(TAU * 12 * u + 0.6 * cloud(u, v, 8)) + 0.08 * cloud(u, v, 64) + 0.04 * cloud(u, v, 14),
  gravel: (u, v) => pebbles(u, v) + 0.04 * cloud(u, v, 12),
  leaves: strewn(20, 0.6, (x, y) => (Math.abs(y) < 0.5 * (1 - (x / 1.1) ** 2) ? 1 + 0.08 * Math.sign(y) : 0)),
}

/**
 * Factors of u and v are whole numbers or make whole turns, so that each material closes at its
 * seams.
 */
export const MATERIALS: Record<Tile, Shade> = {
  plaster: (u, v) => 1 + 0.03 * cloud(u, v, 6) + 0.03 * cloud(u, v, 28, 3) + 0.03 * cloud(u, v, 80),
  stone: bond(3, 4, 0.012, 0.62),
  // Twelve boards: the tone changes with v alone, and the 5 by 96 hills stretch into fibres along
  // u.
  wood: (u, v) => 0.9 + 0.2 * lot(0, v * 12, 1, 12) + 0.08 * cloud(u, v, 5, 96) - 0.45 * line(v * 12, 0.09),
  roof: (u, v) => 0.8 + 0.3 * Math.abs(Math.sin(TAU * 4 * u)) - 0.3 * line(v * 6, 0.1) + 0.1 * lot(u * 8, v * 6, 8, 6),
  // The product of two lines is dark only where they cross, which makes a row of 16 dots beside
  // each joint.
  steel: (u, v) =>
    1 + 0.04 * cloud(u, v, 3, 90) - 0.3 * line(v * 2, 0.02) - 0.35 * line(u * 16, 0.2) * line(v * 2 + 0.07, 0.025),
  truss: (u, v) => 0.6 + 0.5 * Math.max(line(v * 2, 0.16), line(u * 4 + v * 2, 0.13), line(u * 4 - v * 2, 0.13)),
  sail: (u, v) => 1 + 0.05 * cloud(u, v, 5) - 0.45 * Math.max(line(u * 6, 0.08), line(v * 3, 0.05)),
  flowers: strewn(13, 0.45, (x, y) => {
    // Radius 0.46 to 0.74 in five petals; Number turns "outside" into the 0 that `strewn` expects.
    const r = Math.hypot(x, y)
    return r < 0.14 ? 0.65 : Number(r < 0.6 + 0.14 * Math.cos(5 * Math.atan2(y, x)))
  }),
  brick: bond(6, 16, 0.008, 1.3),
  shingle: (u, v) => shingles(u, v) * (0.8 + 0.3 * fract(v * 8)),
  curtain: (u, v) =>
    0.8 +
    0.2 * lot(u * 6, v * 4, 6, 4) +
    0.06 * Math.sin(TAU * (u + v)) +
    0.4 * Math.max(line(u * 6, 0.05), line(v * 4, 0.04)),
  metal: u => 1 - 0.25 * line(u * 8, 0.07) + 0.1 * line(u * 8 - 0.1, 0.07) + 0.05 * lot(u * 8, 0, 8, 1),
  fabric: (u, v) =>
    0.92 + 0.1 * Math.sin(Math.PI * u) - 0.22 * line(u, 0.04) - 0.12 * line(v * 4, 0.03) + 0.02 * cloud(u, v, 20, 4),
  // The phase turns by half with each of the 12 strands, so light and dark alternate like a weave.
  wicker: (u, v) =>
    0.55 +
    0.55 * Math.abs(Math.sin(TAU * 6 * v)) ** 0.5 * (0.7 + 0.3 * Math.cos(TAU * 4 * u + Math.PI * Math.floor(v * 12))),
}

/** @param mean of 255 */
export function grain(shade: Shade, mean: number): Grey {
  const shades = Array.from({ length: SIZE * SIZE }, (_, i) =>
    shade(((i % SIZE) + 0.5) / SIZE, (Math.floor(i / SIZE) + 0.5) / SIZE),
  )
  // 204 / 255 is 0.8, so shades with a mean of 1 and nothing cut off are right from the start.
  let gain = 0.8
  // White cuts the lightest off, so the gain is found in rounds.
  for (let round = 0; round < 6; round++)
    gain *= mean / 255 / (shades.reduce((sum, s) => sum + Math.min(1, s * gain), 0) / shades.length)
  return grey(SIZE, SIZE, (x, y) => shades[y * SIZE + x] * gain)
}

/**
 * Four by four cells in the order of TILES, row by row; cells left over get the plain mean of 204.
 * Pixel 300, 600 lies in cell 2 * 4 + 1 = 9, at 44, 88 within it.
 */
export function landmarkDetail(): Grey {
  const cells = TILES.map(tile => grain(MATERIALS[tile], 204).pixels)
  return grey(
    4 * SIZE,
    4 * SIZE,
    (x, y) => (cells[Math.floor(y / SIZE) * 4 + Math.floor(x / SIZE)]?.[(y % SIZE) * SIZE + (x % SIZE)] ?? 204) / 255,
  )
}

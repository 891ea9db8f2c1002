// Two drawings by the driver's daughter, 600 × 430: wax crayon on paper, the second after some lessons.
import { rng } from '../../src/core/random'
import { inside, line, lit, rect } from './brush'

/**
 * Builds childlike pictures as strings of vector markup. Lists of points become trembling lines in
 * stroke or slanting hatching in scribble; shape joins the two, and the motifs and both drawings
 * are sums of such pieces, with later ones on top. The trembling comes from one shared generator,
 * which paper replaces, so paper has to be the first term of a drawing. After that, an added
 * stroke or a changed order alters the tremble of whatever follows.
 */
type Point = [x: number, y: number]
/** Written as `x y, x y`. */
const points = (text: string): Point[] => text.split(', ').map(p => p.split(' ').map(Number) as Point)
let random = rng(606)
/**
 * Spreads a random number between 0 and 1 over the range from -by to by: 0.75 with by = 4 gives
 * 0.25 × 2 × 4 = 2. Each call uses up one number of the shared sequence.
 */
const shake = (by: number): number => (random() - 0.5) * 2 * by

/** A line by a small hand: it trembles and is drawn twice. */
function stroke(along: Point[], colour: string, width = 9): string {
  // Runs twice per stroke with fresh random numbers, so the two passes drift apart a little
  // instead of matching.
  const once = (): string => {
    const [start, ...rest] = along.map(([x, y]): Point => [x + shake(2.5), y + shake(2.5)])
    // Holds the end of the previous curve, from which the next bend takes its midpoint. An empty
    // list fails here, having no start.
    let [px, py] = start!
    return `M${px} ${py}${rest
      .map(([x, y]) => {
        const bend = `Q${(px + x) / 2 + shake(4)} ${(py + y) / 2 + shake(4)} ${x} ${y}`
        ;[px, py] = [x, y]
        return bend
      })
      .join('')}`
  }
  // The second pass is narrower, 4.95 against 9 by default, so the colour gathers along the
  // middle.
  return line(once(), colour, width, { opacity: 0.85 }) + line(once(), colour, width * 0.55, { opacity: 0.7 })
}

/**
 * Twelve steps of 0.54 make 6.48 radians, slightly more than a full turn, so the end overlaps the
 * start as in a hand-drawn circle. The first point lies at the upper right; that is why the
 * rainbow sorts its points by x after cutting off the lower half, or its line would jump from the
 * right side to the left.
 */
const ring = (x: number, y: number, rx: number, ry = rx): Point[] =>
  Array.from({ length: 13 }, (_, i) => [x + rx * Math.cos(i * 0.54 - 1), y + ry * Math.sin(i * 0.54 - 1)])

/** Colours a shape in with slanting strokes that leave paper between them. */
function scribble(outline: Point[], colour: string, gap = 11, width = 9): string {
  const xs = outline.map(([x]) => x)
  const ys = outline.map(([, y]) => y)
  const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)]
  let d = ''
  // Starts 0.4 of the height left of the shape, since each stroke leans right by that much on its
  // way up. For a window from 206 to 300 and 62 high, x runs from 181.2 to 302.2 in twelve
  // strokes. The gap must be above zero or the loop never ends.
  for (let x = left - (bottom - top) * 0.4; x < right + 8; x += gap) {
    const to = x + (bottom - top) * 0.4
    d += `${d ? 'L' : 'M'}${x + shake(3)} ${bottom + shake(3)}L${to + shake(3)} ${top + shake(3)}`
  }
  // The strokes overshoot the outline and are cut back to its exact, untrembled form.
  return inside(`M${outline.map(p => p.join(' ')).join('L')}z`, line(d, colour, width, { opacity: 0.72 }))
}

/**
 * The edge goes over the colouring and hides its cut rim. Repeating the first point closes the
 * line, though it trembles anew and seldom meets its start exactly.
 */
const shape = (outline: Point[], fill: string, edge: string, width = 8): string =>
  scribble(outline, fill) + stroke([...outline, outline[0]], edge, width)

/** Each sheet trembles in its own way, whatever was drawn before it. */
const paper = (seed: number): string => {
  random = rng(seed)
  return rect(0, 0, 600, 430, 0, lit('#fffdf6', '#f3e9d4'))
}

const sun = (x: number, y: number, r: number): string =>
  shape(ring(x, y, r), '#ffc83a', '#f09a1e') +
  Array.from({ length: 9 }, (_, i): string => {
    // Nine rays at 0.7 end at 5.6 radians, leaving a last gap of about 0.68, so the spacing looks
    // even.
    const a = i * 0.7
    const at = (d: number): Point => [x + Math.cos(a) * d, y + Math.sin(a) * d]
    return stroke([at(r + 14), at(r + 36)], '#f5a623', 8)
  }).join('')

/**
 * Hair follows the face to cover its upper edge. Features scale with r but the tremble does not,
 * so small faces come out more crooked.
 */
const smiley = (x: number, y: number, r: number, hair: string): string =>
  shape(ring(x, y, r), '#ffd9b8', '#c98560', 5) +
  stroke(
    [
      [x - r, y - r * 0.3],
      [x - r * 0.4, y - r * 1.05],
      [x + r * 0.5, y - r],
      [x + r, y - r * 0.3],
    ],
    hair,
    r * 0.42,
  ) +
  stroke(
    [
      [x - r * 0.35, y - r * 0.1],
      [x - r * 0.35, y + 1],
    ],
    '#3a2a24',
    5,
  ) +
  stroke(
    [
      [x + r * 0.35, y - r * 0.1],
      [x + r * 0.35, y + 1],
    ],
    '#3a2a24',
    5,
  ) +
  stroke(
    [
      [x - r * 0.45, y + r * 0.35],
      [x, y + r * 0.62],
      [x + r * 0.45, y + r * 0.35],
    ],
    '#d9483a',
    4,
  )

/**
 * The x and y mark the blossom, not the root: the stem ends 52 below. Five petals at 1.257 radians
 * fill the circle, and a stroke one unit long makes the yellow centre.
 */
const flower = (x: number, y: number, colour: string): string =>
  stroke(
    [
      [x, y + 52],
      [x + 3, y + 12],
    ],
    '#4f9a4c',
    6,
  ) +
  [0, 1, 2, 3, 4]
    .map(i =>
      stroke(
        [
          [x, y],
          [x + 15 * Math.cos(i * 1.257), y + 15 * Math.sin(i * 1.257)],
        ],
        colour,
        13,
      ),
    )
    .join('') +
  stroke(
    [
      [x, y],
      [x + 1, y],
    ],
    '#ffc83a',
    11,
  )

/**
 * Only the outline scales with k. The hatching keeps its gap of 11, so k = 0.7 gets six slanting
 * strokes and k = 0.45 only four.
 */
const heart = (x: number, y: number, k: number): string =>
  shape(
    [
      [x, y + 30 * k],
      [x - 28 * k, y],
      [x - 22 * k, y - 18 * k],
      [x - 8 * k, y - 18 * k],
      [x, y - 6 * k],
      [x + 10 * k, y - 19 * k],
      [x + 24 * k, y - 16 * k],
      [x + 27 * k, y + 2 * k],
    ],
    '#ff7f78',
    '#e0453f',
    6,
  )

/** The car is as large as the street; the upper left stays free for the title. */
export const firstDrawing = (): string =>
  paper(606) +
  stroke(points('0 372, 150 366, 320 374, 460 366, 600 372'), '#5cab52', 14) +
  stroke(points('0 396, 200 392, 400 398, 600 392'), '#76c069', 12) +
  sun(512, 84, 40) +
  shape(points('92 306, 96 226, 180 214, 224 134, 382 130, 430 212, 520 228, 528 308'), '#ffb52e', '#e0801a', 10) +
  shape(points('206 212, 238 152, 300 150, 300 212'), '#bfe6f8', '#5a9cc4', 6) +
  shape(points('318 212, 318 150, 372 150, 404 212'), '#bfe6f8', '#5a9cc4', 6) +
  smiley(350, 184, 24, '#3a2a24') +
  shape(points('264 128, 268 100, 340 98, 342 128'), '#ff7f78', '#e0453f', 7) +
  shape(ring(190, 316, 42), '#5b5f6a', '#2f323a', 10) +
  shape(ring(436, 318, 40, 43), '#5b5f6a', '#2f323a', 10) +
  stroke(ring(190, 316, 14), '#f3ead8', 8) +
  stroke(ring(436, 318, 14), '#f3ead8', 8) +
  stroke(points('508 244, 520 262'), '#fff3a6', 16) +
  flower(44, 306, '#f58fb4') +
  flower(566, 314, '#9a8be0') +
  heart(150, 170, 0.7)

/** Houses, a rainbow, someone who waves; the lower edge stays free for the title. */
export const secondDrawing = (): string =>
  paper(607) +
  scribble(points('0 0, 600 0, 600 150, 0 170'), '#a9dcf5', 16, 12) +
  ['#ee6a5e', '#f7a03c', '#ffd54a', '#76c069', '#5fa4e0', '#9a7fd6']
    .map((colour, i) =>
      stroke(
        ring(300, 250, 262 - i * 15, 214 - i * 15)
          .filter(([, y]) => y < 226)
          .sort((a, b) => a[0] - b[0]),
        colour,
        14,
      ),
    )
    .join('') +
  sun(70, 62, 30) +
  shape(points('26 268, 28 164, 122 162, 124 268'), '#f3b58a', '#c9704a', 7) +
  shape(points('14 166, 76 112, 136 164'), '#e0605a', '#b03a38', 7) +
  shape(points('56 268, 56 216, 92 216, 92 268'), '#8a5a3a', '#5f3a24', 5) +
  shape(points('484 268, 484 132, 572 130, 574 268'), '#a8b8e6', '#5f74b8', 7) +
  [156, 190, 224]
    .map(
      y =>
        stroke(
          [
            [504, y],
            [520, y],
          ],
          '#fff3a6',
          13,
        ) +
        stroke(
          [
            [540, y],
            [556, y],
          ],
          '#fff3a6',
          13,
        ),
    )
    .join('') +
  scribble(points('0 268, 600 266, 600 346, 0 348'), '#8f94a0', 13, 11) +
  stroke(points('20 334, 80 334'), '#fff6d8', 8) +
  stroke(points('500 334, 570 334'), '#fff6d8', 8) +
  shape(points('158 304, 160 250, 216 242, 250 190, 356 188, 392 242, 452 252, 456 304'), '#ffb52e', '#d9781a', 8) +
  shape(points('236 240, 260 204, 298 203, 298 240'), '#d3eefa', '#5a9cc4', 5) +
  shape(points('312 240, 312 203, 350 203, 372 240'), '#d3eefa', '#5a9cc4', 5) +
  smiley(334, 226, 17, '#3a2a24') +
  smiley(272, 228, 14, '#6b4434') +
  shape(points('280 186, 283 168, 328 167, 330 186'), '#ff7f78', '#e0453f', 5) +
  shape(ring(226, 310, 28), '#5b5f6a', '#2f323a', 8) +
  shape(ring(392, 310, 28), '#5b5f6a', '#2f323a', 8) +
  stroke(points('440 262, 450 274'), '#fff3a6', 12) +
  heart(424, 160, 0.6) +
  heart(180, 196, 0.45)

// A city's freight warehouse, and the land around the cities. In its frame x grows away from the road.

import { type CityStyle, cities, isCityId } from '../../../atlas/cities'
import { rng } from '../../../core/random'
import { C } from '../../../world/constants'
import type { RoadsideKinds } from '../../../world/roadside-objects'
import { type Buf, Fr, type Frame, fp, lin, mulc, type Rgb } from '../../geometry'
import { text } from '../../look/atlases/text-atlas'
import { colors } from '../../look/colors'
import { ALL5, box, CLOSED, cyl, textQ } from '../../shapes'
import type { Chunk } from '../chunk'
import { around, type Span } from '../faces'
import { mound } from '../greenery/hills'

/**
 * Builds a freight warehouse from boxes in one local frame, where y is up and the gable stands at
 * z = 17. drawWarehouse takes colours, name and style from the city, binds a block painter to the
 * chunk's buffer and that frame, and passes them as one site to hall, gable, dock and names. The
 * style then picks an entry of BEHIND for further scenery, and the mountain one calls
 * drawLandscape. That function also works without a warehouse, in a frame of its own.
 */
type Block = (x: Span, y: Span, z: Span, color: Rgb) => void

/**
 * Made once per warehouse and shared by its painters. block already holds the frame; F and chunk
 * are there for cylinders, lettering and the landscape, which do not go through it.
 */
interface Site {
  chunk: Chunk
  object: RoadsideKinds['freightWarehouse']
  F: Frame
  block: Block
  wall: Rgb
  trim: Rgb
}

const CRATE = { wood: lin('#b5925d'), band: lin('#e5c994') }
const CONTAINER = { lower: [lin('#ae6c4c'), lin('#345f73')], upper: lin('#657f77') }

/** m, the height of the yard */
const FLOOR = 0.16

// biome-ignore format: one line
const blocksOf = (B: Buf, F: Frame): Block => (x, y, z, color) => box(B, F, ...x, ...y, ...z, color, null, y[0] > C.CAM_H ? CLOSED : ALL5)

// biome-ignore format: a line is a solid
function hall({ block, wall, trim }: Site): void {
  // Small steps in x set the layers on the road side: wall at 4, window frames from 3.94, glass
  // from 3.92, posts from 3.91. The glass is lower than its frame by 0.11 m at top and bottom,
  // which leaves a border visible.
  const frames = mulc(trim, 0.76)
  block([1, 25], [0.05, FLOOR], [-22, 24], colors.plaza)
  block([4, 23], [FLOOR, 6.5], [-16, 17], wall)
  block([3.6, 23.4], [6.5, 6.85], [-16.4, 17.4], trim)
  block([3.98, 4.01], [FLOOR, 0.48], [-16, 17], mulc(wall, 0.67))
  for (const z of [-15, -9, 9, 15]) block([3.91, 4], [0.48, 6.45], around(z, 0.045), frames)
  for (const z of [-13, -9, 11, 14]) {
    block([3.94, 3.96], [4.85, 6], around(z, 1), frames)
    block([3.92, 3.94], [4.96, 5.88], around(z, 0.89), colors.glass)
  }
}

/** The wall that a driver has before him all the way to the bay. */
// biome-ignore format: a line is a solid
function gable({ block, wall, trim }: Site): void {
  // Here the layers grow towards larger z: plinth, band and window frames end at 17.05, glass and
  // door at 17.1, pillars at 17.14. Equal depths for overlapping parts would make them flicker.
  const frames = mulc(trim, 0.76)
  block([4, 23], [FLOOR, 0.9], [17, 17.05], mulc(wall, 0.67))
  block([4, 23], [3.5, 3.9], [17, 17.05], trim)
  for (const x of [4.15, 10.35, 16.65, 22.85]) block(around(x, 0.15), [FLOOR, 6.5], [17, 17.14], frames)
  for (const x of [5.9, 8.6, 12.1, 14.9, 18.4, 21.1]) {
    block(around(x, 1), [4.6, 5.9], [17, 17.05], frames)
    block(around(x, 0.89), [4.71, 5.79], [17, 17.1], colors.glass)
  }
  block([6.6, 7.9], [FLOOR, 2.4], [17, 17.1], frames)
}

// biome-ignore format: a line is a solid
function dock({ block, trim }: Site): void {
  block([3.88, 4.02], [0.3, 4.4], [-6, 7], colors.dark)
  for (const z of [-5, -2.5, 0, 2.5, 5]) block([3.8, 4.1], [0.3, 4.5], [z, z + 0.1], colors.steel)
  // Six slats, from 0.9 to 3.65 m, lie just in front of the dark door panel and behind the front
  // edge of the steel posts.
  for (let y = 0.9; y < 4; y += 0.55) block([3.84, 3.86], [y, y + 0.045], [-5.9, 6.9], colors.pole2)
  block([3.86, 3.88], [4.1, 4.35], [-6, 7], colors.dark)
  block([1.8, 4], [FLOOR, 0.55], [-7, 8], colors.concrete)
  block([1.79, 1.82], [FLOOR, 0.28], [-7, 8], mulc(colors.concrete, 0.6))
  block([2.5, 4.02], [4.35, 4.53], [-7.3, 8.3], trim)
  for (let k = 0; k < 6; k++) {
    // k runs through three rows of two: k = 3 gives x = 3 and z = 13.1. Odd crates are the tall
    // ones.
    const [x, z] = [2 + (k % 2), 12 + 1.1 * Math.floor(k / 2)]
    block([x, x + 0.85], [FLOOR, k % 2 ? 1.4 : 0.95], [z, z + 0.9], CRATE.wood)
    block([x + 0.35, x + 0.47], [0.96, 1], [z, z + 0.9], CRATE.band)
  }
}

/** Over the door, and on the gable: that is all that a driver sees of the hall until he is beside it. */
function names({ chunk, F, block, trim }: Site, name: string): void {
  const cell = text.cell(name)
  block([3.79, 3.87], [4.65, 6.25], [-4, 4], trim)
  // textQ draws across the frame's z axis, so this frame is given a quarter turn to make the name
  // face the road. Its origin at 3.77 keeps the letters 2 cm in front of the board.
  textQ(chunk.T, Fr(fp(F, 3.77, 0, 0), -F.rz, F.rx), cell, -2.6, 2.6, 4.8, 6.1, 0, colors.white)
  block([4.6, 15.4], [6.5, 9.4], [17, 17.08], trim)
  // Both names keep a width of four times their height, 5.2 by 1.3 over the door and 10 by 2.5
  // here. The board stands on the wall's upper edge, and 17.12 clears its face at 17.08.
  textQ(chunk.T, F, cell, 5, 15, 6.8, 9.3, 17.12, colors.white)
}

// biome-ignore format: a line is a solid
const BEHIND: Partial<Record<CityStyle, (site: Site) => void>> = {
  port({ block, wall, trim }) {
    for (let j = 0; j < 4; j++) {
      const [z, lower] = [-30 + 13 * j, CONTAINER.lower[j % 2]]
      block([8, 15], [FLOOR, 2.8], [z, z + 11], lower)
      block([8, 15], [2.8, 5.4], [z, z + 11], CONTAINER.upper)
      for (let at = z + 0.7; at < z + 11; at += 0.8) block([7.96, 8], [0.3, 5.3], [at, at + 0.06], mulc(lower, 0.7))
    }
    for (const x of [31, 46]) block([x, x + 1], [0, 25], [-8, -7], trim)
    // The beam is 2 cm wider than the legs on both sides, because it overlaps their top metre and
    // their faces would otherwise coincide.
    block([28, 50], [24, 25.6], [-8.02, -6.98], trim)
    block([38.7, 38.85], [11, 24], [-7.6, -7.45], colors.dark)
    block([36, 41], [10, 11.2], [-8, -5], wall)
  },
  industrial({ chunk, F, block, wall, trim }) {
    for (let j = 0; j < 3; j++) {
      cyl(chunk.B, F, 28 + 4 * j, 0, -10, 1.2, 1.2, 15 + 2 * j, 8, wall, null, true)
      // Each pipe starts on the axis of its cylinder, so no gap shows at the round wall, and
      // passes above the roof of the building, which ends at 7.5 m.
      block(around(28 + 4 * j, 0.2), [10, 10.5], [-10, 14], trim)
    }
    block([26, 40], [0.1, 7], [4, 20], wall)
    block([25.5, 40.5], [7, 7.5], [3.5, 20.5], trim)
  },
  rural({ chunk, F, block }) {
    block([26, 45], [0.15, 0.3], [-20, 20], colors.field2)
    // Six rows, the last from x = 41 to 42, stay within the field that ends at 45 and rest on its
    // top at 0.3.
    for (let row = 0; row < 6; row++) block([27 + 2.8 * row, 28 + 2.8 * row], [0.3, 0.7], [-18, 18], colors.field4)
    for (const x of [28, 33, 38]) cyl(chunk.B, F, x, 0, 25, 2, 2, 7, 10, colors.steel, null, true)
  },
  mountain({ chunk, object: { z, u }, block, wall, trim }) {
    // The hills get a frame of their own 50 m farther along u, while the building below stays in
    // the warehouse's frame.
    drawLandscape(chunk, { t: 'freightLandscape', z, u: u + 50, style: 'mountain' })
    block([26, 38], [0.15, 4], [-10, 8], wall)
    block([25.7, 38.3], [4, 4.5], [-10.3, 8.3], trim)
  },
}

export function drawWarehouse(chunk: Chunk, object: RoadsideKinds['freightWarehouse']): void {
  // An unknown city draws nothing at all; the check also lets the id serve as a key of cities
  // below.
  if (!isCityId(object.city)) return
  const { wall, trim, warehouse, style } = cities[object.city]
  const F = chunk.frameAt(object.z, object.u)
  const site = { chunk, object, F, block: blocksOf(chunk.B, F), wall: lin(wall), trim: lin(trim) }
  hall(site)
  gable(site)
  dock(site)
  names(site, warehouse)
  // A style without an entry in BEHIND adds nothing.
  BEHIND[style]?.(site)
}

// biome-ignore format: a line is a solid
export function drawLandscape(chunk: Chunk, { z, u, style }: RoadsideKinds['freightLandscape']): void {
  const { B } = chunk
  const F = chunk.frameAt(z, u)
  const block = blocksOf(B, F)
  if (style === 'mountain') {
    // The seed depends on the place alone, so the same landscape starts from the same one whenever
    // it is drawn: z = 100.5 and u = 60 give 1726.
    const R = rng(Math.trunc(13 * z + 7 * u))
    // On the right they keep clear of a warehouse's plot.
    const hill = (x: number, z: number, w: number, h: number, d: number, color: Rgb) =>
      mound(B, Fr(fp(F, x, 0, z), F.rx, F.rz), { w, h, d }, color, R)
    hill(u > 0 ? 28 : 0, 0, 28, 48, 32, colors.hill1)
    // The frame is not turned round on the left, so there a negative x leads away from the road.
    hill(u > 0 ? 18 : -30, 32, 23, 33, 28, colors.hill2)
  } else if (style === 'rural') {
    block([-18, 18], [0.02, 0.15], [-28, 28], colors.field2)
    for (let x = -16; x <= 16; x += 4) block(around(x, 1), [0.15, 0.6], [-26, 26], colors.field4)
  } else {
    // Every style other than mountain and rural ends up here, with a plain hall and two chimneys.
    // At z = 22 with a radius of 1.2 they stay clear of the roof, which ends at 20.5.
    block([-14, 14], [0.1, 7], [-20, 20], colors.concrete)
    block([-14.5, 14.5], [7, 7.5], [-20.5, 20.5], colors.steel)
    for (const x of [-8, 8]) cyl(B, F, x, 0, 22, 1.2, 1, 20, 6, colors.pole)
  }
}

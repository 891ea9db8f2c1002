// The e-bike's controls as the rider sees them. They lie on dark plates over the street, so every part has a lit edge.
import { at, ball, disc, down, faint, line, lit, mirrored, oval, path, rect, turned } from './brush'

const STEEL = down('#f1f3f5', '#8d959e')
const RUBBER = down('#666d76', '#262a30')
const SHELL = lit('#6fa3a8', '#34595e')
const GOLD = down('#f3dcae', '#c0954c')

/** From the origin to the right, `length` long. */
function grip(length: number, thick: number): string {
  // A length of 108 gives floor(7.2) - 1 = 6 ribs, at 18 to 88, so they stop short of the end.
  // They leave 7 free above and below.
  const ribs = Array.from(
    { length: Math.floor(length / 15) - 1 },
    (_, i) => `M${18 + 14 * i} ${7 - thick / 2}v${thick - 14}`,
  )
  return [
    rect(0, -thick / 2, length, thick, thick / 3, RUBBER),
    faint(0.45, line(ribs.join(''), '#16181c', 3)),
    faint(0.5, line(`M10 ${5 - thick / 2}h${length - 22}`, '#ffffff', 3)),
    rect(-7, -thick / 2 - 2, 13, thick + 4, 6, STEEL),
  ].join('')
}

/**
 * The fixed offsets of up to 30 from the tip suit the lengths used here, 124 and 144; a much
 * shorter lever would fold over itself.
 */
const lever = (length: number): string =>
  path(
    `M${length} 14C${length - 14}-20 ${length / 2}-16 8-14v12C${length / 2}-4 ${length - 30}-4 ${length - 22} 22z`,
    STEEL,
  ) + disc(8, -8, 9, ball('#ffffff', '#8d959e'))

/**
 * Only the left half is drawn, then mirrored across the width of 480. Its bar ends at 240, the
 * middle, where the two halves meet; the shell has to follow them to cover the joint.
 */
function steering(): string {
  const half = [
    line('M112 168Q170 158 240 186', '#7d858e', 26),
    line('M112 164Q170 154 240 182', '#dfe3e7', 13),
    line('M146 150 122 84', '#aeb5bc', 8),
    turned(-14, 108, 66, oval(108, 66, 42, 28, '#2b2f35') + oval(108, 66, 35, 21, lit('#e6f3fb', '#7fa9c9'))),
    turned(
      -9,
      130,
      166,
      at(14, 128, lever(124)) +
        at(14, 166, grip(108, 44)) +
        rect(116, 136, 34, 58, 11, RUBBER) +
        disc(133, 172, 8, GOLD),
    ),
  ].join('')
  return [
    rect(214, 210, 52, 76, 16, down('#8d959e', '#3a3f46')),
    half,
    mirrored(480, half),
    path('M170 142q4-24 30-26h80q26 2 30 26l8 52q0 36-42 44h-72q-42-8-42-44z', SHELL),
    faint(0.6, line('M180 140q4-14 22-16h60', '#ffffff', 4)),
    rect(190, 138, 100, 62, 14, down('#0f1a1f', '#22323a')),
    line('M210 186a32 32 0 0 1 60 0', '#7fe0b0', 7),
    line('M240 188l13-20', '#ffffff', 5),
    disc(240, 218, 7, GOLD),
  ].join('')
}

/**
 * The grip ends at 16 + 108 = 124, just under the red housing that starts at 122, so no gap shows.
 */
const brake = (): string =>
  turned(
    -12,
    96,
    104,
    [
      rect(130, 112, 56, 24, 8, STEEL),
      turned(10, 150, 84, at(12, 70, lever(144))),
      at(16, 124, grip(108, 48)),
      rect(122, 72, 42, 84, 14, down('#f08a7e', '#b23830')),
      disc(143, 92, 9, ball('#ffffff', '#8d959e')),
    ].join(''),
  )

/**
 * Mirrored across 192, the grip runs from 178 back to 56, where the gold ring, from 34 to 60,
 * covers its end.
 */
const throttle = (): string =>
  [
    rect(4, 98, 50, 26, 8, STEEL),
    mirrored(192, at(14, 111, grip(122, 62))),
    rect(34, 70, 26, 82, 11, GOLD),
    line('M96 34c34-10 50 40 46 104', '#e3c78f', 13),
    path('M118 132l50 4-28 42z', GOLD),
  ].join('')

/**
 * The gold disc sits 2 higher than the dark one, which leaves a rim of 14 at the top and 18 at the
 * bottom.
 */
const bell = (): string =>
  [
    disc(96, 96, 84, down('#7d858e', '#2b2f35')),
    disc(96, 94, 68, ball('#ffe9b0', '#d9a23c')),
    faint(0.7, line('M48 72a54 54 0 0 1 40-36', '#ffffff', 5)),
    path('M48 82h22l38-26v76l-38-26H48z', '#2a2010'),
    line('M122 78q10 16 0 32M136 66q19 28 0 56', '#2a2010', 8),
  ].join('')

/**
 * The function names become the file names, so renaming a function moves its picture. The sizes
 * must fit the coordinates drawn above, including the widths used for mirroring.
 */
export const RIDER_CONTROLS = Object.entries({ steering, brake, throttle, bell }).map(([name, draw]) => ({
  file: `public/assets/delivery-controls/${name}.webp`,
  ...(draw === steering ? { width: 480, height: 300 } : { width: 192, height: 192 }),
  draw,
  quality: 0.88,
}))

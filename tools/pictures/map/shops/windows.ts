// Rooms behind the windows of upper floors, 128 × 128. A pane shows a part of one, small and dimmed: few things, strong tones.
import { WINDOW_CELLS } from '../../../../src/render/map-pictures/storefront-cells'
import { across, at, ball, disc, faint, line, lit, oval, path, rect } from '../../brush'
import {
  blossom,
  each,
  framed,
  halo,
  lantern,
  nth,
  PAPER,
  pendant,
  potted,
  SHADE,
  steam,
  strewn,
  teapot,
  times,
  wash,
} from './kit'

/**
 * Joins the things in the order given, over a ground of 128 × 128, so a room is listed from back
 * to front: wall and pictures first, furniture next, curtains or sill last. Swapping two arguments
 * changes which one hides the other.
 */
const room = (from: string, to: string, ...things: string[]): string => wash(128, 128, from, to) + things.join('')
/**
 * Made once when the module loads and shared by the table tops, the bed frame and the bedside
 * chest, so a change here alters several rooms.
 */
const WOOD = lit('#b9834f', '#7d5230')
/**
 * Callers count past the end of this list: the last book of the lowest shelf asks for 12 × 3 + 3 ×
 * 2 + 3 = 45. They rely on nth to turn such a number into one of the five, so a plain index won't
 * do in its place.
 */
const COLOURS = ['#c9503f', '#3f6b9a', '#e9c46a', '#5c8f66', '#f3ead8']

/** Tied back to the left. */
const drape = (fill: string): string =>
  path('M0 0h44q-4 52 -26 78q8 24 8 50H0z', fill) +
  line('M12 0q2 44 -4 76M28 0q-2 44 -15 76M12 84l2 44', SHADE, 2, { opacity: 0.18 }) +
  rect(0, 76, 20, 5, 2, '#e9c46a')
/**
 * The matrix maps x to 128 − x, so the right half mirrors the left: the top corner at x 44 lands
 * on 84, and the tie at x 18 on 110. Pass it after the things it should frame, or they would be
 * painted over the cloth.
 */
const drapes = (fill: string): string => `${drape(fill)}<g transform="matrix(-1 0 0 1 128 0)">${drape(fill)}</g>`
/**
 * Here x and y mark the light, in the middle of the halo, and foot is the height in the picture
 * where the pole ends, not a length. With (100, 44, 122) the pole runs from y 44 to 122 on a foot
 * from x 93 to 107. The shade comes last, from y 30 to 52, and covers the pole's upper end.
 */
const lamp = (x: number, y: number, foot: number): string =>
  halo(x, y, 44, '#ffe9b0', 0.08) +
  line(`M${x} ${y}V${foot}m-7 0h14`, '#4a3d36', 2.6) +
  path(`M${x - 9} ${y - 14}h18l6 22h-30z`, '#fff0c4')
/**
 * The legs run to y 128 whatever the height, so a table stands on the picture's lower edge. Things
 * on it take the same y as their base, like the teapot placed at 102 on table(102).
 */
const table = (y: number): string =>
  rect(14, y, 100, 6, 1, WOOD) + line(`M24 ${y + 6}V128M104 ${y + 6}V128`, '#5c3b24', 5)

/**
 * The place in this list matters, since windows picks a room by the number of its cell; a new room
 * in the middle shifts the later ones. Some sums keep things aligned. A book pushed down by 2 is
 * made 2 shorter, so the books of row 0 all end at y 32, where the shelf begins; the fill 'none'
 * leaves a gap in a row. The flags in the child's room follow their string: i = 3 hangs at y 26,
 * the string's lowest point, and i = 0 at 16.1.
 */
const ROOMS = [
  // a sofa under a standard lamp
  () =>
    room(
      '#d9b98a',
      '#a8825a',
      rect(24, 28, 42, 30, 1, '#5c3b24'),
      rect(27, 31, 36, 24, 0, '#a9cfd6'),
      path('M27 55l12 -16l10 10l6 -5l8 11z', '#4f7d66'),
      lamp(100, 44, 122),
      rect(8, 78, 78, 34, 9, '#3f6b70'),
      rect(4, 100, 86, 24, 6, '#548589'),
      rect(16, 84, 20, 18, 4, '#e9b45a'),
    ),
  // a desk with a screen
  () =>
    room(
      '#9fb0bd',
      '#66788a',
      halo(58, 66, 50, '#cfefff'),
      rect(32, 46, 52, 36, 2, '#262a36'),
      rect(35, 49, 46, 30, 0, lit('#d6f0ff', '#6fa8dc')),
      rect(54, 82, 8, 10, 0, '#262a36'),
      table(92),
      line('M104 92l6 -26l-12 -12', '#e9c46a', 3),
      path('M88 60l8 -12l10 10z', '#e9c46a'),
      times(3, i => rect(30 + 20 * i, 20 + (i % 2) * 4, 13, 13, 0, nth(COLOURS, i + 2))),
      rect(30, 100, 36, 30, 8, '#33384a'),
    ),
  // plants on the sill
  () =>
    room(
      '#55635c',
      '#333f3d',
      rect(0, 0, 128, 26, 0, '#e9dfc6'),
      line('M0 9h128M0 18h128', '#c4b896', 1.4),
      potted(30, 114, 1.9),
      potted(98, 114, 1.5, PAPER),
      rect(60, 74, 10, 30, 5, '#6bab62'),
      blossom(65, 73, 6, '#f0708f'),
      path('M55 100h20l-3 14h-14z', '#4f86b3'),
      rect(0, 114, 128, 14, 0, '#e3d9c4'),
    ),
  // red curtains, and a vase
  () =>
    room(
      '#e3c48f',
      '#b08a57',
      pendant(64, 24, '#f6e3b4'),
      table(100),
      line('M64 84l-9 -16M64 84V62M64 84l10 -15', '#4f7d4a', 1.6),
      strewn(
        [
          [54, 67],
          [64, 60],
          [75, 68],
        ],
        blossom(0, 0, 6, PAPER),
      ),
      oval(64, 90, 8, 11, '#3f6b9a'),
      drapes(across('#b8483f', '#862f30')),
    ),
  // books
  () =>
    room(
      '#6b4a30',
      '#4f3420',
      times(
        4,
        row =>
          times(13, i =>
            rect(
              5 + 9.2 * i,
              8 + 30 * row + ((i * 5 + row) % 4) * 2,
              8,
              24 - ((i * 5 + row) % 4) * 2,
              1,
              (i + 3 * row) % 9 === 4 ? 'none' : nth(COLOURS, i * 3 + row * 2 + (i >> 2)),
            ),
          ) + rect(0, 32 + 30 * row, 128, 4, 0, '#c4935c'),
      ),
    ),
  // blinds, half down, over an office
  () =>
    room(
      '#8a9aa3',
      '#4f5c69',
      rect(14, 78, 34, 50, 1, '#c4cbd1'),
      line('M16 94h30M16 111h30M26 86h10M26 102h10', '#66717d', 2),
      rect(88, 96, 22, 32, 2, '#eef1f3'),
      rect(90, 72, 18, 24, 6, '#7fc0e8'),
      potted(68, 128, 1.2),
      times(9, i => rect(0, 7.4 * i, 128, 5.6, 1, '#e9e9e0')),
      line('M26 0v66M102 0v66M118 0v84', '#9a9a8f', 1),
    ),
  // washing on the line
  () =>
    room(
      '#7d8794',
      '#4a5261',
      line('M0 22h128', '#d6dade', 2.4),
      each(
        [
          [26, '#f3efe3'],
          [102, '#e0705a'],
        ] as const,
        ([x, fill]) =>
          at(
            x,
            24,
            line('M0 0v6', '#d6dade', 1.4) +
              path('M-6 5l-17 10l5 12l6 -3v38h24v-38l6 3l5 -12l-17 -10q-6 6 -12 0', fill),
          ),
      ),
      path('M52 24h24l2 70h-11l-3 -50l-3 50h-11z', '#4470a3'),
      rect(78, 98, 42, 34, 3, '#e9ecee'),
      disc(99, 118, 11, '#55708a'),
      path('M14 110h34l-4 18h-26z', '#e9c46a'),
    ),
  // a kitchen
  () =>
    room(
      '#e9e3cf',
      '#c4bda3',
      faint(
        0.3,
        line(
          times(8, i => `M${16 * i} 40v56M0 ${40 + 8 * i}h128`),
          '#8a8570',
          1,
        ),
      ),
      times(3, i => rect(2 + 42 * i, 0, 40, 36, 1, '#6f9a8a') + rect(18 + 42 * i, 28, 10, 2, 1, PAPER)),
      line('M88 44v20M102 44v14', '#4a4d57', 2),
      disc(88, 68, 8, '#4a4d57'),
      oval(102, 62, 3, 5, '#8a939b'),
      rect(22, 76, 36, 20, 4, '#c9503f'),
      rect(18, 73, 44, 4, 2, '#96362c'),
      steam(40, 68, 0.9, '#8f8a7a'),
      rect(0, 96, 128, 32, 0, '#4f7a6c'),
      rect(0, 96, 128, 5, 0, '#3a3d47'),
    ),
  // a cat behind a net curtain
  () =>
    room(
      '#c9a070',
      '#8f6a47',
      halo(84, 50, 60, '#ffe9b0'),
      path('M66 114c-6 -22 2 -34 8 -40l-2 -22l9 7h10l9 -7l-2 22c8 8 12 22 6 40z', '#38333d'),
      line('M102 110q20 0 14 -22', '#38333d', 6),
      strewn(
        [
          [80, 67],
          [92, 67],
        ],
        disc(0, 0, 2, '#f3dc6b'),
      ),
      faint(0.85, path('M0 0h52q-6 60 2 128H0z', '#f3eee3')),
      line('M12 0v128M26 0q-3 60 0 128M40 0q-4 60 1 128', '#cfc7b4', 2),
      rect(0, 114, 128, 14, 0, '#dcd0b9'),
    ),
  // a bed, with the reading lamp on
  () =>
    room(
      '#8f86ab',
      '#5c557d',
      lamp(104, 72, 98),
      rect(90, 99, 30, 29, 1, WOOD),
      rect(2, 66, 82, 44, 7, WOOD),
      strewn(
        [
          [8, 82],
          [45, 82],
        ],
        rect(0, 0, 33, 18, 7, PAPER),
      ),
      rect(0, 97, 88, 34, 6, '#d98f8f'),
      rect(0, 97, 88, 9, 4, '#f3e3dc'),
      strewn(
        [
          [26, 38],
          [58, 34, 1.2],
        ],
        disc(0, 0, 11, '#e9dcc0') + disc(0, 0, 8, '#6f9a9f'),
      ),
    ),
  // tea under a lantern
  () =>
    room(
      '#b9925f',
      '#7d5a38',
      rect(10, 14, 44, 64, 0, '#ecd9a8'),
      line('M10 14h44v64h-44zM21 14v64M43 14v64M10 30h44M10 62h44M21 46h22', '#52301c', 2.6),
      lantern(90, 38, 1.4),
      table(102),
      at(56, 102, teapot('#eef0ea', '#9fb4c4'), 1.1),
      strewn(
        [
          [90, 102],
          [103, 102],
        ],
        path('M-5 -8h10l-2 8h-6z', '#eef0ea'),
      ),
    ),
  // a child's room
  () =>
    room(
      '#a9cfd6',
      '#7aa3b4',
      line('M0 14q64 24 128 0', PAPER, 1.4),
      times(7, i => path(`M${4 + 18 * i} ${26 - 1.1 * (i - 3) ** 2}h14l-7 15z`, nth(COLOURS, i))),
      line('M98 74q-6 20 2 40', PAPER, 1),
      oval(98, 62, 12, 14, ball('#ff8a75', '#c9403a')),
      strewn(
        [
          [32, 70],
          [56, 70],
          [28, 110],
          [60, 110],
        ],
        disc(0, 0, 7, '#96632f'),
      ),
      oval(44, 102, 16, 16, '#b07a3f'),
      disc(44, 79, 14, ball('#cf9a5a', '#a06b35')),
      oval(44, 84, 6, 4.6, '#f0dab0'),
      strewn(
        [
          [39, 76],
          [49, 76],
          [44, 82],
        ],
        disc(0, 0, 1.6, '#3a2c2a'),
      ),
      times(3, i => rect(80 + 8 * i, 104 - (i % 2) * 13, 13, 13, 1, nth(COLOURS, i + 1))),
      rect(0, 116, 128, 12, 0, '#e9dcc0'),
    ),
]

/**
 * Each room starts 4 units left of and above its cell's corner, so that corner falls 4 units
 * inside the picture and the room's outermost strip there lies outside the cell. There must be at
 * least as many rooms as cells: a cell without one would call undefined and throw, while a surplus
 * room is just not drawn.
 */
export const windows = (): string => each(WINDOW_CELLS, ([x, y], i) => framed(x - 4, y - 4, 128, 128, ROOMS[i]()))

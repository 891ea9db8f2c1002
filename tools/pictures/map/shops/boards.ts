// What shops' names are written on, 341 × 56. Boards are laid end to end in mirror image: their ornament runs lengthwise.
import { disc, faint, line, oval, path, rect } from '../../brush'
import { grain, nth, PAPER, SHADE, strewn, times, wash } from './kit'

const board = (from: string, to: string, ...shapes: string[]): string => wash(341, 56, from, to) + shapes.join('')
/**
 * Two lines, `inset` from the top and from the foot, run from end to end so that they continue on
 * the next board. The inset is to a line's middle: 3 with a width of 4 covers 1 to 5.
 */
const rules = (inset: number, colour: string, width: number): string =>
  line(`M0 ${inset}H341M0 ${56 - inset}H341`, colour, width)
/**
 * Its lower edge is at 14 at both ends, so neighbours meet, and sinks to 20 in the middle.
 */
const gloss = (opacity: number): string => path('M0 0h341v14q-170 12 -341 0z', PAPER, { opacity })
const knot = (x: number, y: number, colour: string): string =>
  faint(
    0.35,
    times(3, i => oval(x, y, 5 + 8 * i, 1.5 + 2 * i, 'none', { stroke: colour })),
  )
/**
 * Remainders scatter the strokes without a random number, so the metal comes out the same each
 * time. For i = 1 the stroke starts at 97 - 60 = 37 and is 60 + 53 = 113 long. Strokes may begin
 * before 0 and end past 341.
 */
const brushed = (light: string, dark: string): string =>
  faint(
    0.22,
    times(110, i => line(`M${((i * 97) % 380) - 60} ${i / 2}h${60 + ((i * 53) % 120)}`, nth([light, dark], i), 0.6)),
  )

/**
 * Spacings have to suit 341 and the mirrored neighbour: 31 figures of 11 fill the red lacquer
 * exactly, and the enamel's outer nails are 28 from either end, so 56 apart over a joint against
 * 57 elsewhere.
 */
export const BOARDS = {
  'board-walnut': () =>
    board(
      '#5c3b26',
      '#422819',
      grain(341, 56, '#24140b', 0.45, 14),
      knot(62, 36, '#24140b'),
      knot(286, 17, '#24140b'),
      rules(3, '#2f1b10', 4),
    ),
  'board-hinoki': () =>
    board(
      '#eddab0',
      '#dfc592',
      grain(341, 56, '#b8935a', 0.4, 22),
      knot(250, 40, '#a87f47'),
      line('M0 19H341M0 38H341', '#b08c55', 0.7),
    ),
  'board-lacquer': () => board('#2c2830', '#1a181e', gloss(0.06), rules(5, '#b9964f', 1.4), rules(8.5, '#6f5a33', 0.7)),
  'board-enamel': () =>
    board(
      '#fbf5e6',
      '#ebe2cc',
      gloss(0.5),
      rules(3, '#33557a', 5),
      times(6, i =>
        strewn(
          [
            [28 + 57 * i, 10],
            [28 + 57 * i, 46],
          ],
          disc(0, 0, 1.4, '#a89f8a'),
        ),
      ),
    ),
  'board-brass': () =>
    board('#e0bd6f', '#b08738', brushed('#fff0bd', '#7d5a1f'), rules(6, '#86611f', 1.2), rules(7.4, '#f8e3a3', 0.8)),
  'board-steel': () =>
    board(
      '#d6dbdf',
      '#aab2b9',
      brushed(PAPER, '#6b747d'),
      line('M114 0v56M228 0v56', '#8a939b', 0.8),
      times(9, i =>
        strewn(
          [
            [19 + 38 * i, 6],
            [19 + 38 * i, 50],
          ],
          disc(0.4, 0.5, 1.8, '#6b747d') + disc(0, 0, 1.4, '#eef1f3'),
        ),
      ),
    ),
  'board-acrylic': () =>
    board(
      '#f8fbf8',
      '#e9f1ee',
      faint(0.6, rect(0, 16, 341, 22, 0, '#fffefa')),
      rect(0, 0, 341, 5, 0, '#b4bfc1'),
      rect(0, 48, 341, 8, 0, '#35a37d'),
      rect(0, 45.5, 341, 2, 0, '#f3b63a'),
    ),
  'board-indigo': () =>
    board(
      '#2c4778',
      '#1f345c',
      faint(
        0.12,
        line(
          times(114, i => `M${3 * i} 0v56`),
          '#a9c0e8',
          0.6,
        ) +
          line(
            times(19, i => `M0 ${3 * i}h341`),
            SHADE,
            1,
          ),
      ),
      line('M0 6H341M0 50H341', '#dfe3ea', 1, { 'stroke-dasharray': '5 4' }),
    ),
  'board-redlacquer': () =>
    board(
      '#a82a22',
      '#7d1a18',
      gloss(0.07),
      faint(
        0.8,
        times(31, i => line(`M${11 * i} 8V3h8v5h-4M${11 * i} 48v5h8v-5h-4`, '#e0b45a', 0.9)),
      ),
    ),
}

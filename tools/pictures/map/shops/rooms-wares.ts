// The back walls of shops that sell things.
import { at, disc, down, ground, line, lit, oval, path, rect, turned } from '../../brush'
import { apron, BRASS, counter, GOODS, keeper, OAK, room, SPINES, STEEL, shelf, spot, tube, WALNUT } from './fittings'
import { blossom, each, leaf, nth, PAPER, pendant, potted, SHADE, shine, sparkle, strewn, times } from './kit'

/**
 * Assembles the walls of five shops that sell goods, every function returning its scene as one
 * string. Goods that differ only in colour, length or pattern come from small local functions, and
 * the scene feeds them an index through shelf, times or each. Variety comes from arithmetic on
 * that index, never from chance, so the drawing is repeatable. The goods for shelves have their
 * foot at y 0, while the hardware tools hang down from their origin. Painting order is the order
 * of the arguments to room, with later pieces in front.
 */
function boutique(): string {
  // These colours serve both the rail and the folded piles. One garment is hung per entry, 14
  // units apart from x 36, so the seventh hangs at 120; an eighth would land at 134, on the post
  // of the rail.
  const clothes = ['#c9705a', '#f3e6cf', '#3f5a7d', '#d9ae5a', '#7d9478', '#33333f', '#e3a9a9']
  // The length is added below the sleeves, so the hem lies at 22 + length and the fold line stops
  // 2 units above it. The same value is used downwards on one side and upwards on the other, which
  // brings the outline back to the neck. On the rail the lengths follow (i * 5) % 3: 22, 52, 37,
  // then again from 22.
  const garment = (fill: string, length: number): string =>
    line('M0 0v6', '#6b5f55', 1) +
    path(`M-3 6l-9 4l-3 22h4l1 -10l-1 ${length}h22l-1 ${-length}l1 10h4l-3 -22l-9 -4q-3 4 -6 0`, fill) +
    line(`M0 10v${length + 10}`, SHADE, 0.8, { opacity: 0.25 })
  // The handle ends at y -13, one unit below the bag's top edge, and is painted first so that the
  // bag hides its ends.
  const bag = (fill: string): string =>
    line('M-5 -13c0 -11 10 -11 10 0', fill, 1.5) + path('M-9 -14h18l2 14h-22z', fill) + disc(0, -9, 1.4, BRASS)
  // The dress narrows to x 170 and 186 at y 82, and the belt is cut to that width; both need the
  // same change if the waist moves. Folded clothes lie 4.4 apart and are 4 high, leaving a thin
  // gap. Pile i starts at colour 2 * i, so neighbouring piles share one colour.
  return room(
    ['#f6ece3', '#e9d9cb', '#b8977a'],
    path('M146 146V60a32 32 0 0 1 64 0v86z', '#d9a994'),
    each([48, 108, 178, 270], x => spot(x)),
    line('M22 156V48h112v108', BRASS, 2.4),
    each(clothes, (fill, i) => at(36 + 14 * i, 48, garment(fill, 22 + ((i * 5) % 3) * 15))),
    strewn(
      [
        [44, 156],
        [74, 156],
        [104, 156],
      ],
      path('M0 0v-9l5 1q3 5 12 6v2h-10l-5 -4v4z', '#8a3a33'),
    ),
    ground(178, 160, 30, 4),
    rect(154, 148, 48, 11, 2, PAPER),
    line('M178 148V50', '#6b5f55', 2),
    oval(178, 43, 6, 8, PAPER),
    line('M167 58l-6 30M189 58l6 30', PAPER, 4),
    path('M168 54l10 6l10 -6l-2 28l16 50q-24 8 -48 0l16 -50z', lit('#d9483f', '#96262c')),
    rect(170, 79, 16, 4, 1, BRASS),
    oval(178, 38, 13, 2.4, '#c9a56b'),
    shelf(222, 58, 66, 2, i => bag(nth(['#8a5433', '#2f4a5c'], i)), BRASS),
    shelf(222, 90, 66, 3, i => times(3, k => rect(-9, -4.4 * (k + 1), 18, 4, 1.6, nth(clothes, 2 * i + k))), BRASS),
    rect(226, 128, 58, 16, 7, '#7d9478'),
    line('M234 144v14M276 144v14', BRASS, 2),
    rect(296, 40, 28, 114, 14, BRASS),
    rect(298, 42, 24, 110, 12, lit('#f0f8fa', '#b4ccd6')),
    shine('M303 80l14 -16M303 92l10 -11', 2),
  )
}

function gallery(): string {
  // The chain's curve hangs lowest at y -14, and the gem's tip starts at -16, so the two overlap
  // and the gem looks attached. The scene enlarges the two busts by different amounts, which works
  // because both stand on y 0.
  const necklace = (gem: string): string =>
    path('M-16 0l4 -22l8 -4v-10h8v10l8 4l4 22z', '#22404f') +
    line('M-6 -26q6 24 12 0', '#ffe9a8', 1.6) +
    path('M0 -16l4 5l-4 6l-4 -6z', gem)
  const watch = (strap: string): string =>
    rect(-3, -22, 6, 22, 2, strap) +
    disc(0, -11, 6.4, BRASS) +
    disc(0, -11, 5, PAPER) +
    line('M0 -14v3l2 1', '#33333f', 0.9)
  // The inner edges of the lenses are only 2.8 apart, while the bridge is 4 long, so it reaches
  // into both rims and is painted over them.
  const glasses = (rim: string): string =>
    strewn(
      [
        [-6, -6],
        [6, -6],
      ],
      disc(0, 0, 4.6, '#dcecf0', { stroke: rim, 'stroke-width': 1.5 }),
    ) + line('M-2 -7h4', rim, 1.3)
  const ring = (gem: string): string =>
    rect(-7, -3, 14, 3, 1, '#7d2f3f') +
    disc(0, -8, 4, 'none', { stroke: '#d9a22f', 'stroke-width': 1.7 }) +
    path('M0 -11l-3.5 -3l2 -2.5h3l2 2.5z', gem)
  // x is the left edge of the lit panel, and the brass frame adds 2 units around it. The wares are
  // not shifted by x: callers give them in room positions, and they should stay above the panel's
  // lower edge at y 92.
  const niche = (x: number, ...wares: string[]): string =>
    rect(x - 2, 28, 84, 66, 3, BRASS) + rect(x, 30, 80, 62, 2, down('#fff8e3', '#ecd3a0')) + wares.join('')
  // Adding x to the gem index makes the two cases start with different stones: 26 leaves 2 when
  // divided by 3, and 183 leaves 0. This needs whole values of x and an nth that wraps. The pale
  // back comes before the rings and the brass edge after them.
  const showcase = (x: number): string =>
    counter(x, 126, 132, lit('#33505f', '#1c303d'), BRASS) +
    rect(x, 104, 132, 21, 1, '#fff6dc', { opacity: 0.88 }) +
    times(6, i => at(x + 13 + 21 * i, 125, ring(nth(['#5fc4e8', '#e0456b', '#3fb98a'], i + x)))) +
    line(`M${x} 125v-21h132v21M${x + 10} 146h112`, BRASS, 1.4)
  // The panels start at x 24, 130 and 236 and are 80 wide, so the spots at 64, 170 and 276 point
  // at their centres. Move a panel and its spot together.
  return room(
    ['#2f4d5c', '#22394a', '#bfb4a3'],
    each([64, 170, 276], x => spot(x, 130)),
    niche(
      24,
      times(2, row =>
        shelf(24, 58 + 30 * row, 80, 4, i => watch(nth(['#6b3f24', '#33333f', '#a9b0b8'], i + row)), BRASS),
      ),
    ),
    niche(130, at(151, 92, necklace('#e0456b'), 1.15), at(189, 92, necklace('#3fb98a'), 1.4)),
    niche(
      236,
      times(3, row =>
        shelf(
          236,
          48 + 20 * row,
          80,
          3,
          i => glasses(nth(['#33333f', '#a8542f', '#b8862f', '#2f5a8f'], i + row)),
          BRASS,
        ),
      ),
    ),
    showcase(26),
    showcase(183),
    strewn(
      [
        [196, 72, 0.7],
        [60, 109, 0.6],
        [262, 110, 0.6],
      ],
      sparkle(),
    ),
  )
}

function books(): string {
  // Takes the seed first and returns a function of the place alone, which is the form shelf calls.
  const spines =
    (seed: number) =>
    (i: number): string => {
      // Mixes place and seed into one number that sets colour, height and gaps, so the shelves
      // look irregular but stay the same on every run. With seed 1 and place 2 it gives 14 + 13 +
      // 4 = 31.
      const n = i * 7 + seed * 13 + ((i * i) % 5)
      // A multiple of 11 leaves a gap: seed 1 at place 7 gives 49 + 13 + 4 = 66, so no book is
      // drawn there. Otherwise the height is 13 to 18 units; 31 gives 14. The title band starts at
      // -11 and so fits even the shortest book.
      return n % 11 === 0
        ? ''
        : rect(-2.7, -13 - (n % 6), 5.4, 13 + (n % 6), 0.5, nth(SPINES, n)) +
            rect(-2, -11, 4, 1.4, 0, '#f6e6b9', { opacity: 0.7 })
    }
  // Each row adds its number to the seed. The two cases start at 1 and 7 and use 1 to 5 and 7 to
  // 11, so no two shelves repeat the same pattern. Boards are 25 apart, which leaves room above
  // the tallest book of 18.
  const bookcase = (x: number, seed: number): string =>
    rect(x, 18, 106, 134, 1, OAK) +
    rect(x + 4, 22, 98, 124, 0, '#5c3d26') +
    times(5, row => shelf(x + 4, 44 + 25 * row, 98, 16, spines(seed + row)))
  // There are three motifs for four covers, so the last one returns to the disc.
  const cover = (i: number): string =>
    rect(-8, -22, 16, 22, 1, nth(SPINES, 3 * i)) +
    nth([disc(0, -13, 4.4, PAPER), path('M-6 -7l6 -11l6 11z', '#f3cf7a'), leaf(0, -5, 14, 15, '#f6e6b9')], i)
  // The ladder's rails lean 14 units to the left over a drop of 136, about 2.1 for every 20. The
  // rungs are 20 apart and shift by that amount, which keeps their ends on the rails. In the piles
  // of books every second one is moved sideways so that the edges do not line up.
  return room(
    ['#f3e3c1', '#e3cb9f', '#8f6844'],
    bookcase(16, 1),
    bookcase(219, 7),
    shelf(130, 68, 82, 4, cover),
    pendant(170, 18, '#3f6b50'),
    line(`M240 22l-14 136M258 22l-14 136${times(6, i => `M${238 - 2.1 * i} ${42 + 20 * i}h18`)}`, '#e9c48f', 2.4),
    ground(166, 160, 52, 4),
    line('M126 120v38M206 120v38', '#52321f', 4),
    rect(118, 115, 96, 6, 1, WALNUT),
    times(5, i => rect(126 + (i % 2) * 2, 110.4 - 4.6 * i, 22, 4.2, 1, nth(SPINES, i))),
    path('M170 114q-8 -4 -15 -2l2 -13q7 -2 13 3q6 -5 13 -3l2 13q-7 -2 -15 2', PAPER),
    line('M170 102v12', '#c9b998', 1),
    potted(200, 115, 0.65),
    times(4, i => rect(150 - (i % 2) * 3, 153 - 5 * i, 30, 4.6, 1, nth(SPINES, i + 3))),
  )
}

function hardware(): string {
  // The jaw is a large arc around a slot that is open at the top. The large-arc flag is needed:
  // without it the same end points would give only a small cap. The arc's lower edge covers the
  // start of the handle at y 8.
  const wrench = line('M0 8v24', '#8a949e', 3.4) + path('M-2.5 -2v6h5v-6a6.4 6.4 0 1 1 -5 0', '#a9b3bc')
  const hammer = line('M0 2v32', '#b8702f', 3.4) + path('M-9 -2h13q6 1 7 8l-7 -2h-13z', '#4f5761')
  const saw = path('M-5 10h12l-3 34h-4z', STEEL) + rect(-6, -2, 14, 14, 4, '#d9452f') + rect(-2, 2, 6, 6, 2, '#e3c996')
  const driver = (grip: string): string => line('M0 10v16', '#8a949e', 1.4) + rect(-2.4, 0, 4.8, 12, 2, grip)
  // Five bolts at steps of 72 degrees complete the circle. They sit 6 units from the centre,
  // within the hub of radius 10.
  const tyre =
    disc(0, 0, 17, '#2f3038') + disc(0, 0, 10, STEEL) + times(5, i => turned(72 * i, 0, 0, disc(0, -6, 1.8, '#4f5761')))
  // The 133 holes are seven rows of nineteen; the last lies at 170 by 94, inside the board. On the
  // rack, odd rows hold tins and row 4 holds cartons. Row 4 has to be tested before the toolboxes,
  // which are left with rows 0 and 2, so row / 2 gives 0 or 1, the two entries of their colour
  // list.
  return room(
    ['#dde0dc', '#c1c6c4', '#85898a'],
    tube(40, 110),
    tube(220, 80),
    rect(18, 26, 160, 76, 2, '#e3c996'),
    times(133, i => disc(26 + 8 * (i % 19), 34 + 10 * Math.floor(i / 19), 0.7, '#a88a57')),
    strewn(
      [
        [32, 36, 1.2],
        [49, 36, 1],
        [63, 36, 0.8],
      ],
      wrench,
    ),
    at(84, 36, hammer),
    at(110, 36, saw),
    times(4, i => at(132 + 11 * i, 34, driver(nth(GOODS, i)))),
    strewn(
      [
        [140, 82],
        [164, 82, 0.8],
      ],
      times(3, i => disc(0, 0, 12 - 3 * i, 'none', { stroke: '#e0702a', 'stroke-width': 2 })),
    ),
    path('M30 80h28v9h-16l-2 10h-9z', '#2f8f80'),
    line('M58 84h12', '#4f5761', 2),
    counter(18, 112, 100, lit('#d9483a', '#a82c26'), '#4f5761'),
    line('M22 128h92M22 141h92', '#7d1f1c', 1),
    shine('M52 122h32M52 134h32M52 147h32', 2),
    rect(84, 102, 26, 9, 2, '#2f6fb3'),
    ground(156, 158, 34, 4),
    strewn(
      [
        [142, 140],
        [166, 142, 0.92],
      ],
      tyre,
    ),
    times(5, row =>
      shelf(
        196,
        48 + 25 * row,
        126,
        6,
        i =>
          row % 2
            ? rect(-8, -17, 16, 17, 1.5, STEEL) + rect(-8, -13, 16, 9, 0, nth(GOODS, i + row))
            : row === 4
              ? rect(-10, -19, 20, 19, 0, '#c99f66') + rect(-2, -19, 4, 7, 0, '#ecd3a0')
              : path('M-9 -13h18v13h-18z', nth(['#2f6fb3', '#f0b42f'], row / 2)) +
                rect(-7, -13, 14, 5, 0, '#4f5761') +
                rect(-4, -5, 8, 3, 0, PAPER),
        '#e0702a',
      ),
    ),
    line('M195 24v130M323 24v130', '#33557d', 3),
  )
}

function florist(): string {
  const blooms = ['#e8506b', '#ffd23f', '#fffaf0', '#b47ad9', '#ff9a6b', '#f8a9c4']
  // Every third bunch, where i % 3 is 2, gets cup-shaped flowers, and the others get open
  // blossoms. The dark centre at i % 6 equal to 1 falls on the yellow bloom because there are six
  // colours; adding one would break that link. For the leaves, -15 % 2 is -1, which still counts
  // as true, so odd angles get the lighter green. The pot comes last to cover the stems.
  const bunch = (i: number): string =>
    each([-42, 42, -15, 18], degrees => leaf(0, -12, 21, degrees, degrees % 2 ? '#5c9c5e' : '#3f7d4e')) +
    each(
      [
        [-8, -25],
        [8, -26],
        [0, -33],
        [0, -22],
      ],
      ([x, y]) =>
        i % 3 === 2
          ? path(`M${x! - 3.5} ${y! - 5}l2 2l1.5 -3l1.5 3l2 -2v5a3.5 3.5 0 0 1 -7 0z`, nth(blooms, i + 2))
          : blossom(x!, y!, 5.4, nth(blooms, i), i % 6 === 1 ? '#7d4a24' : '#f6d365'),
    ) +
    path('M-8 -14h16l-2 14h-12z', i % 2 ? STEEL : lit('#d98a5f', '#a85a3a'))
  // Sixteen leaves hang in four rows of four, and odd ones drop 9 units per row instead of 6,
  // giving uneven trails. The sine moves each at most 2 units sideways. Leaf 5 lands near x -2.3
  // and y 6, turned by 175 degrees. The cords reach up to y -30, so a basket placed at 30 starts
  // at the top of the picture.
  const hanging =
    line('M0 -30L-8 0M0 -30L8 0', '#8a7355', 0.8) +
    path('M-10 0a10 9 0 0 0 20 0z', '#c9a06b') +
    times(16, i =>
      leaf(
        -11 + 7.4 * (i % 4) + Math.sin(i * 3) * 2,
        -3 + (6 + (i % 2) * 3) * (i >> 2),
        9,
        150 + ((i * 47) % 70),
        nth(['#3f7d4e', '#6bab62'], i + (i >> 2)),
      ),
    )
  // The three rows start at bunch 0, 3 and 7, so their mixes of flowers and pots differ. The
  // wrapping on the counter is added after its bunch, because it has to lie in front of the pot
  // and the lower leaves.
  return room(
    ['#eef3df', '#d6e3c4', '#b09a7d'],
    line(
      times(17, i => `M${18 + 19 * i} 9v137`),
      '#c4d3b0',
      1,
    ),
    pendant(220, 24, PAPER),
    line('M28 70v88M188 70v88', '#a8733f', 3),
    shelf(22, 72, 172, 6, bunch),
    shelf(18, 114, 180, 6, i => bunch(i + 3)),
    times(6, i => at(32 + 31 * i, 160, bunch(i + 7), 1.15)),
    strewn(
      [
        [254, 30],
        [304, 34],
      ],
      hanging,
    ),
    keeper(276, 114, '#f3d9c4', apron('#5c8a66')),
    counter(216, 112, 106, lit('#7da382', '#557d60'), OAK),
    at(236, 112, bunch(5) + path('M-13 -20l13 8l13 -8l-10 20h-6z', '#e9cf9f'), 1.1),
    line('M311 104l9 -8M299 100q-8 4 0 8', '#4f8fa8', 2),
    rect(298, 98, 14, 13, 2, '#5fa3bd'),
    times(3, i => disc(244 + 24 * i, 134, 7, nth(blooms, 2 * i + 3)) + disc(244 + 24 * i, 134, 2.4, '#557d60')),
  )
}

/**
 * The keys are the names by which a scene is picked, and each value must be called to get its
 * string.
 */
export const WARES = {
  'in-boutique': boutique,
  'in-gallery': gallery,
  'in-books': books,
  'in-hardware': hardware,
  'in-florist': florist,
}

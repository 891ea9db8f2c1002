// What can be bought for the spare room. Its desk tells who lives there.
import { across, at, ball, disc, down, faint, inside, line, oval, path, rect, turned } from '../brush'
import { firstTaxi } from '../cars'
import { shell } from '../keeps'
import { cat } from '../pets'
import { STEADY } from '../steady'
import { away, block, dark, flat, gleam, leg, light, outline, shadow, solid, table, times, turnedWood } from './space'
import {
  BLUE,
  BRASS,
  basket,
  books,
  CORAL,
  CREAM,
  chair,
  deskLamp,
  knob,
  LEAF,
  MUSTARD,
  mug,
  OAK,
  panel,
  pile,
  plant,
  snapshot,
  TEAL,
  toyBall,
  vine,
  WALNUT,
} from './things'

const PAPER = '#fffdf6'
const IRON = '#3f3a46'

/**
 * Every shape is placed through on(), so the rug keeps its perspective when its four numbers
 * change. Order matters because later shapes cover earlier ones: the fringe, then four fields,
 * each inset further than the last, then the diamonds.
 */
export function rug(): string {
  const [x, y, width, depth] = [110, 680, 704, 0.25]
  // Takes u as a share of the front edge from the left and v as a share of the rug's depth. on(0,
  // 0) is the near left corner at 110, 680, and on(1, 1) is the far right one at 770.5, 572.5.
  const on = (u: number, v: number) => away(x + u * width, y, v * depth)
  // Insets both sides by u and both the front and back by v. The corners must go round in this
  // order, since outline joins them as given.
  const field = (u: number, v: number, fill: string) =>
    path(outline(on(u, v), on(1 - u, v), on(1 - u, 1 - v), on(u, 1 - v)), fill)
  // Size 1 spans 0.14 of the width, and centres lie 0.16 apart, so neighbours leave a gap of 0.02.
  // In depth it runs from 0.26 to 0.78, just inside the innermost field, which ends at 0.2 and
  // 0.8.
  const diamond = (u: number, size: number, fill: string) =>
    path(
      outline(
        on(u - size * 0.07, 0.52),
        on(u, 0.52 - size * 0.26),
        on(u + size * 0.07, 0.52),
        on(u, 0.52 + size * 0.26),
      ),
      fill,
    )
  // The last of the 58 threads starts at 110 + 4 + 57 × 12.2 = 809.4, short of the rug's right
  // corner at 814.
  return (
    times(58, i => line(`M${x + 4 + i * 12.2} ${y}v6`, CREAM, 4)) +
    field(0, 0, across('#5f7fb0', '#465f90')) +
    field(0.025, 0.08, CREAM) +
    field(0.04, 0.13, CORAL) +
    field(0.06, 0.2, across('#f6e8cc', '#e6d0a8')) +
    times(
      5,
      i =>
        diamond(0.18 + i * 0.16, 1, i % 2 ? CORAL : BLUE) +
        diamond(0.18 + i * 0.16, 0.55, CREAM) +
        diamond(0.18 + i * 0.16, 0.25, MUSTARD),
    )
  )
}

export function cabinet(): string {
  // The board fills the lowest 6 of the 88 units. For the niche at 276 its top is at 358, so
  // things that stand there have their foot at 360.
  const niche = (y: number) =>
    rect(962, y, 170, 88, 1, down(dark(WALNUT, 0.35), light(WALNUT, 0.2))) +
    rect(962, y + 82, 170, 6, 0, light(WALNUT, 0.4))
  // The legs start at 640 and the body, drawn over them, ends at 650, which hides their tops. The
  // shell is placed by its upper left corner instead of its foot: its base at 186 × 0.27 is about
  // 50, which brings it from 404 down to the board at 454. The faint streaks come after the
  // contents so that they lie across them like glass.
  return (
    shadow(1038, 668, 114, 14) +
    [964, 1130].map(x => leg(x, 640, 674, dark(WALNUT), 0, 20)).join('') +
    block(950, 262, 194, 388, 0.085, WALNUT) +
    block(945, 252, 203, 13, 0.07, light(WALNUT, 0.1)) +
    [276, 372, 468].map(niche).join('') +
    snapshot(1002, 360, 1.1) +
    at(
      1092,
      360,
      line('M16-34c16-2 16 22 0 20', PAPER, 4) +
        rect(-18, -42, 36, 42, 5, turnedWood(PAPER)) +
        line('M-18-41h36', BLUE, 4) +
        path('M0-32l3 8h8l-6 5 2 8-7-5-7 5 2-8-6-5h8z', '#d9503f'),
    ) +
    books(968, 456, 5) +
    at(1056, 404, shell(), 0.27) +
    at(966, 492, firstTaxi(), 0.95) +
    at(
      1098,
      552,
      line('M0 0v-12M-12-1h24M-20-16q30 14 40-26', BRASS, 4) +
        disc(0, -38, 21, ball('#b4e0f3', BLUE)) +
        path('M-12-50q10-8 14 2t-6 12-8-14zM4-32q10-6 10 2t-10 8z', LEAF),
    ) +
    faint(0.14, path('M962 400l110-124h34L962 440zM990 556l142-160v24l-120 136z', '#fff')) +
    [962, 1049].map(x => panel(x, 566, 83, 74, WALNUT)).join('') +
    knob(1034, 600) +
    knob(1060, 600) +
    pile(1000, 252, 2, 1) +
    plant(1092, 252, 0.46, 'broad', CREAM) +
    vine(1122, 228, 6, 5)
  )
}

/** A desk with drawers at its left end. */
const desk = (x: number, width: number, colour: string): string =>
  table(x, 474, width, 646, 0.15, colour) +
  block(x + 10, 488, 132, 148, 0.09, colour) +
  times(3, i => panel(x + 18, 496 + i * 45, 116, 41, colour) + knob(x + 76, 516 + i * 45)) +
  rect(x, 474, width, 14, 1.5, solid(colour))

/**
 * The cover reaches a little beyond the pages on both sides, so it must be drawn first to show as
 * a border.
 */
const openBook = (x: number, y: number): string =>
  at(
    x,
    y,
    path('M-58 2l12-26h96l8 26z', CORAL) +
      path('M-54-1l10-27q24-8 46 0 22-8 44 0l8 27q-28-7-54 1-26-8-54-1z', PAPER) +
      line('M2-27 0-1M-38-21h30m-33 7h32M10-21h28m-28 7h31', '#b9ab9a', 1.6),
  )

/**
 * The desk top runs from its front edge at 474 back to 474 − 224 × 0.15, about 440, so a foot
 * between those two heights stands on it. The chair follows the desk and its things because it is
 * nearer. The two rolls come before the basket, whose front hides their lower ends.
 */
const readingDesk = (): string =>
  desk(200, 570, WALNUT) +
  books(262, 452, 6, 2) +
  deskLamp(392, 452, TEAL) +
  openBook(500, 466) +
  mug(590, 464, MUSTARD) +
  pile(690, 462, 2) +
  cat(688, 366, 0.5) +
  chair(486, 660, OAK, CORAL, 0.92) +
  shadow(680, 644, 50, 9) +
  turned(-10, 660, 580, rect(650, 560, 14, 60, 6, solid(CREAM))) +
  turned(8, 690, 580, rect(680, 552, 14, 60, 6, solid(BLUE))) +
  basket(640, 590, 72, 54)

const sharedDesk = (): string => {
  // Lays tile i in a grid of six columns and three rows. Tiles 4 and 11 are left out, which leaves
  // two holes and 16 tiles.
  const piece = (i: number) => {
    // Each row starts 0.04 deeper while a tile is 0.036 deep, which keeps a thin line between
    // rows. Tile 8, for example, is in column 2 of row 1: 304, 468 before it is moved away by
    // 0.04.
    const [x, y] = away(250 + (i % 6) * 27, 468, Math.floor(i / 6) * 0.04)
    return i === 4 || i === 11
      ? ''
      : path(flat(x, y, 25, 0.036), [TEAL, BLUE, MUSTARD, light(BLUE), CORAL][(i * 3) % 5])
  }
  // The table spans the eye's middle line, from 146 to 826, so block shows neither of its sides.
  // Flat round things are drawn as wide, low ovals to match the slanted top.
  return (
    table(146, 474, 680, 646, 0.15, OAK) +
    turned(
      -6,
      270,
      446,
      rect(226, 378, 96, 68, 3, solid(PAPER)) +
        rect(233, 385, 82, 54, 1, down('#9cd0ee', '#fde6c0')) +
        disc(292, 402, 8, CORAL) +
        path('M233 439v-16l22-18 24 20 14-8 22 14v8z', TEAL),
    ) +
    times(18, piece) +
    mug(196, 468, CORAL) +
    plant(490, 462, 0.95, 'cactus', CREAM) +
    rect(540, 457, 14, 6, 1, MUSTARD) +
    rect(598, 360, 124, 76, 5, solid(WALNUT)) +
    rect(606, 368, 108, 62, 3, solid('#e8cfa4')) +
    disc(660, 399, 22, IRON) +
    disc(660, 399, 8, TEAL) +
    block(592, 446, 136, 20, 0.07, WALNUT) +
    oval(650, 438, 42, 7, IRON) +
    oval(650, 438, 13, 2.6, CORAL) +
    line('M714 432l-8 8h-24', '#e6e6ea', 3) +
    knob(700, 457) +
    knob(716, 457) +
    mug(772, 468, BLUE) +
    chair(322, 658, WALNUT, CORAL, 0.92) +
    chair(652, 658, WALNUT, BLUE, 0.92)
  )
}

function drawingTable(): string {
  // One list serves both the crayons in the pot and the dabs on the plate, so the colours agree.
  const crayons = [CORAL, MUSTARD, LEAF, BLUE, '#a06ac4']
  // The easel is built from back to front: rear leg, two front legs whose feet spread to 616 and
  // 764, then the board over them. The hanging sheet shares the front edge of the flat piece, 320
  // to 470 at height 514, so the paper seems to bend there. The three arcs keep one centre at 396,
  // because each starts 9 further right with a radius 9 smaller.
  return (
    shadow(690, 646, 100, 15) +
    leg(690, 350, 618, dark(OAK, 0.3), 0, 12) +
    [-1, 1].map(side => leg(690 + side * 16, 338, 654, OAK, side * 58, 14)).join('') +
    rect(604, 364, 172, 150, 5, solid(OAK)) +
    rect(613, 372, 154, 136, 2, PAPER) +
    disc(644, 400, 13, MUSTARD) +
    times(8, i => turned(i * 45, 644, 400, line('M644 382v-5', MUSTARD, 3))) +
    line('M690 398q8-12 16 0 10-10 18 2t20 0', BLUE, 4) +
    line('M632 478v-22l22-2 12-22h48l14 22 22 4v20z', '#a06ac4', 5) +
    line('M642 468l12-8 4 12 14-12 6 12 14-12 6 12 14-12 6 12 16-10', '#c49ade', 4) +
    disc(690, 445, 7, '#fbc9a4') +
    times(4, i => disc(650 + i * 27, 484, 9, IRON)) +
    line('M620 500l14-4 12 5 16-5 14 5 18-5 16 5 18-5 14 5 16-4', LEAF, 3.5) +
    rect(676, 358, 28, 18, 3, CORAL) +
    block(598, 514, 184, 11, 0.02, OAK) +
    table(200, 516, 370, 644, 0.15, light(TEAL, 0.3)) +
    path(flat(320, 514, 150, 0.13), PAPER) +
    path('M320 514h150v52q-76 12-150 0z', down(PAPER, '#eee4d2')) +
    [CORAL, MUSTARD, TEAL]
      .map((colour, i) => line(`M${356 + i * 9} 558a${40 - i * 9} ${34 - i * 9} 0 0 1 ${80 - i * 18} 0`, colour, 7))
      .join('') +
    line('M380 500l26-6M424 504l24 2', CORAL, 6) +
    crayons.map((colour, i) => turned(i * 9 - 18, 278, 500, rect(274, 424 + (i % 2) * 8, 9, 60, 4, colour))).join('') +
    rect(256, 460, 44, 44, 5, turnedWood(MUSTARD)) +
    oval(522, 500, 36, 11, PAPER) +
    crayons.map((colour, i) => oval(498 + i * 12, 498 + (i % 2) * 5, 5, 3, colour)).join('') +
    deskLamp(480, 482, CORAL) +
    chair(290, 660, CORAL, CREAM, 0.7)
  )
}

function hobbyTables(): string {
  // The handle and the hair use the same shift of 8 for odd brushes, so they stay joined: the hair
  // begins 2 above the handle's end.
  const brush = (i: number) =>
    line(`M${228 + i * 17} 372v${44 - (i % 2) * 8}`, OAK, 4) +
    path(`M${224 + i * 17} ${414 - (i % 2) * 8}h8q2 12-4 22-6-10-4-22z`, i % 2 ? CREAM : IRON)
  // Two mirrored curves run from 490 to 646, just above the foot bar at 648. The calls at 576 and
  // 762 must match the crossbar, which starts at 576 and is 186 long.
  const treadle = (x: number) =>
    line(`M${x} 490q-22 50 0 80t-14 76M${x} 490q22 50 0 80t14 76M${x - 24} 648h48`, IRON, 7)
  // The cloth comes after the table that it hangs over and before the iron shape that rests on it.
  // The wheel's spokes cross at its centre, 722, 566, so the ring and spokes have to move
  // together.
  return (
    table(160, 474, 350, 648, 0.15, dark('#a8553c', 0.1)) +
    line('M214 456v-86h80v86M204 370h100M204 456h20M284 456h20', dark(WALNUT), 5) +
    times(4, brush) +
    path(flat(316, 474, 124, 0.13), PAPER) +
    rect(320, 478, 124, 130, 2, IRON, { opacity: 0.16 }) +
    rect(316, 473, 124, 130, 2, down(PAPER, '#f0e4cc')) +
    at(326, 570, path(STEADY, '#2c2624'), 0.1) +
    rect(416, 580, 13, 13, 2, '#d9402f') +
    block(462, 456, 40, 9, 0.05, IRON) +
    line('M356 455h74', WALNUT, 6) +
    shadow(668, 644, 130, 16) +
    treadle(576) +
    treadle(762) +
    line('M576 600h186M590 540l150 56', IRON, 6) +
    disc(722, 566, 38, 'none', { stroke: IRON, 'stroke-width': 6 }) +
    line('M684 566h76M722 528v76', IRON, 3) +
    block(618, 626, 84, 8, 0.05, IRON) +
    block(546, 474, 246, 16, 0.13, OAK) +
    path('M572 452h66l2 22c4 24 0 50 4 72q-22 10-40 0t-40 2c4-26-2-50 0-74z', solid(BLUE)) +
    line('M586 478q4 34-2 64M616 478q-2 30 4 62', dark(BLUE), 3, { opacity: 0.5 }) +
    times(9, i => disc(576 + (i % 3) * 26, 486 + Math.floor(i / 3) * 22, 3, CREAM)) +
    path('M596 428v-42q0-12 14-12h100q22 0 22 22v54h12v10H632v-10h60v-30q0-14-14-14h-46q-8 0-8 8v14z', solid(IRON)) +
    line('M610 428v22', '#cfd4da', 3) +
    line('M634 390q14-8 28 0t28 0M712 404v34', BRASS, 2.5) +
    oval(742, 402, 8, 26, turnedWood('#cfd4da')) +
    rect(680, 354, 14, 20, 2, CORAL) +
    line('M680 360q-50 0-72 16', CORAL, 1.5) +
    gleam('M604 386q2-7 12-7h40', 2.5)
  )
}

function walkingGear(): string {
  // The strap goes down by length, returns to the top 2 to the right of its start, and drops again
  // 14 further than the loop. With x 634 and length 96 the loop ends at 480 and the free end at
  // 494, where the brass disc covers it.
  const leash = (x: number, length: number, colour: string) =>
    line(
      `M${x} 384q-20 ${length * 0.7} -4 ${length}q22 4 6-${length}q8 ${length * 0.8} 12 ${length + 14}`,
      colour,
      4.5,
    ) + disc(x + 14, 402 + length, 5, BRASS)
  // Used both as the filled shape and as the clip for its stripes, so the trim follows any change
  // to the outline.
  const coat = 'M742 386q14 0 16 16l12 70q-28 12-56 0l12-70q2-16 16-16z'
  // The pegs are drawn after the straps and the coat, at x + 1, to cover the spot where both ends
  // of a loop meet. The stripe across the coat is wider than its hem and relies on the clip. The
  // balls precede their basket so that its front hides their lower parts.
  return (
    shadow(690, 646, 100, 15) +
    [610, 772].map(x => leg(x, 342, 652, OAK, 0, 15)).join('') +
    rect(606, 350, 170, 200, 6, solid('#efdcb8')) +
    times(72, i => disc(621 + (i % 8) * 20, 368 + Math.floor(i / 8) * 20.5, 2, '#b8976a')) +
    leash(634, 96, CORAL) +
    leash(678, 74, TEAL) +
    path(coat, solid(MUSTARD)) +
    inside(coat, line('M700 452q42 12 84 0', PAPER, 5) + line('M742 400v76', dark(MUSTARD), 2)) +
    [634, 678, 742].map(x => disc(x + 1, 384, 6, solid(WALNUT))).join('') +
    disc(738, 514, 25, ball(light(BLUE), BLUE)) +
    disc(738, 514, 15, 'none', { stroke: PAPER, 'stroke-width': 2.5 }) +
    block(604, 622, 176, 10, 0.04, OAK) +
    [0, 1, 2].map(i => toyBall(650 + i * 22, 590, 13, i === 1 ? CORAL : '#b9cf52')).join('') +
    basket(628, 580, 90, 40) +
    rect(736, 568, 22, 52, 7, turnedWood(TEAL)) +
    rect(740, 560, 14, 10, 2, CREAM) +
    desk(192, 392, OAK) +
    deskLamp(262, 454, BLUE) +
    openBook(400, 466) +
    snapshot(486, 450, 1) +
    rect(528, 414, 40, 48, 8, across('#f3f8f8', '#bcd2d4')) +
    times(4, i => turned(i * 50, 548, 432 + i * 7, line(`M539 ${432 + i * 7}h18`, '#c98a48', 6))) +
    rect(530, 406, 36, 10, 3, CORAL) +
    chair(446, 660, WALNUT, TEAL, 0.92)
  )
}

/**
 * The values are functions, not finished drawings. Each call takes fresh gradient numbers from
 * haze, so two drawings on one page don't share an id.
 */
export const DESKS = { solo: readingDesk, couple: sharedDesk, kid: drawingTable, folks: hobbyTables, pup: walkingGear }

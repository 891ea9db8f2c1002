// What can be bought for the balcony. Its corner tells who lives there.
import { at, ball, disc, down, faint, inside, line, lit, oval, path, rect, turned } from '../brush'
import { firstTaxi } from '../cars'
import { cat } from '../pets'
import {
  away,
  block,
  dark,
  flat,
  gleam,
  haze,
  leg,
  light,
  outline,
  shadow,
  solid,
  table,
  times,
  turnedWood,
} from './space'
import {
  BLUE,
  BRASS,
  basket,
  CORAL,
  CREAM,
  cushion,
  LEAF,
  MUSTARD,
  mug,
  OAK,
  plant,
  pot,
  TEAL,
  teddy,
  toyBall,
  vine,
  WALNUT,
} from './things'

const CANE = '#dcb06c'

/** Wooden tiles, whose slats lie along and across in turn, in a border of pebbles. */
export function deck(): string {
  const [x, y, size] = [140, 668, 85]
  // Borders between the rows as depths, one more than there are rows, because tile reads both
  // depths[row] and depths[row + 1]. The rows get thinner towards the back: 0.1, 0.09 and 0.075.
  const depths = [0, 0.1, 0.19, 0.265]
  const tile = (column: number, row: number) => {
    // Takes a place inside the tile, 0 to 1 across and in depth, to a point of the picture. The
    // middle of column 2, row 1 is x 140 + 2.5 * 85 = 352.5 at depth 0.145.
    const corner = (u: number, v: number) =>
      away(x + (column + u) * size, y, depths[row] + v * (depths[row + 1] - depths[row]))
    // Alternates like a chessboard: with 1 the slats split the width and run into the depth, with
    // 0 they split the depth and run across.
    const along = (column + row) % 2
    return times(4, i => {
      // Each slat gives up 0.02 of the tile on both sides: slat 0 covers 0.02 to 0.23 and slat 1
      // starts at 0.27, so the dark base shows in the gap.
      const [from, to] = [i / 4 + 0.02, (i + 1) / 4 - 0.02]
      const slat = along
        ? outline(corner(from, 0.02), corner(to, 0.02), corner(to, 0.98), corner(from, 0.98))
        : outline(corner(0.02, from), corner(0.98, from), corner(0.98, to), corner(0.02, to))
      return path(slat, light('#bd7f4a', 0.06 * ((i + column) % 3) + along * 0.1))
    })
  }
  // 42 pebbles at steps of 16.4 have their middles from x 144 to 816.4, which just fills the edge
  // from 140 to 820.
  const pebble = (i: number) =>
    oval(x + 4 + i * 16.4, y + 7 + (i % 2), 9, 5, ball('#fffaf0', i % 3 ? '#cfc6b8' : '#a9a49c'))
  return (
    path(flat(x, y, 8 * size, 0.265), '#6f452e') +
    rect(x, y, 8 * size, 7, 1, '#845232') +
    times(24, i => tile(i % 8, Math.floor(i / 8))) +
    times(42, pebble)
  )
}

export function plantStand(): string {
  // The shelves grow wider downwards (190, 222, 250) around the same middle, x 1051, so a new
  // width needs a new x as well. Plants and pots are placed 3 above the shelf's y, as 417 on 420.
  const shelf = (x: number, y: number, width: number) => block(x, y, width, 10, 0.035, OAK)
  return (
    shadow(1050, 652, 150, 16) +
    [
      [950, -26],
      [1120, 26],
    ]
      .map(
        ([x, lean]) => leg(x! + 8, 420, 634, dark(OAK, 0.3), lean! * 0.3, 10) + leg(x! + 14, 416, 658, OAK, lean!, 13),
      )
      .join('') +
    shelf(956, 420, 190) +
    plant(998, 417, 0.78, 'broad', CREAM) +
    plant(1100, 417, 0.9, 'tomatoes') +
    shelf(940, 530, 222) +
    plant(984, 527, 0.8, 'flowers', BLUE) +
    plant(1050, 527, 0.72, 'blades', MUSTARD) +
    pot(1122, 527, 0.8, CREAM) +
    vine(1108, 486, 2, 6) +
    vine(1134, 484, 3, 6) +
    vine(1160, 490, 8, 8) +
    shelf(926, 630, 250) +
    plant(976, 627, 0.76, 'blades') +
    at(
      1080,
      627,
      line('M22-38c26-8 26 30 2 28', dark(TEAL), 5) +
        line('M-20-14-50-42', TEAL, 7) +
        turned(-45, -52, -44, oval(-52, -44, 9, 4, BRASS)) +
        rect(-24, -46, 50, 46, 6, turnedWood(TEAL)) +
        gleam('M-15-38v26'),
    )
  )
}

/** Three storeys, and who owns them. */
function catTower(): string {
  // One wound line for every full 8 units of height, so no line passes the foot: from 440 to 636
  // that is 24 lines, the last starting at 631.
  const post = (x: number, top: number, bottom: number) =>
    rect(x, top, 24, bottom - top, 3, turnedWood('#e0c08c')) +
    times(Math.floor((bottom - top) / 8), i =>
      line(`M${x + 1} ${top + 7 + i * 8}l22-3`, '#a88450', 1.5, { opacity: 0.6 }),
    )
  const plush = '#efe0cc'
  // Later pieces cover earlier ones, so a post goes in before the platform that hides its top. The
  // cat comes after the dark inside of its bed and before the coral front.
  return (
    shadow(400, 660, 140, 18) +
    block(278, 644, 204, 14, 0.08, plush) +
    post(424, 440, 636) +
    block(298, 556, 108, 82, 0.05, TEAL) +
    path('M324 638v-30l3-28 15 12h20l15-12 3 28v30z', dark(TEAL, 0.65)) +
    post(330, 500, 552) +
    block(286, 496, 126, 13, 0.06, plush) +
    line('M300 509v26', WALNUT, 2) +
    disc(300, 541, 9, ball('#ffb0a0', CORAL)) +
    oval(436, 436, 66, 13, dark(plush, 0.15)) +
    cat(432, 360, 0.54) +
    path('M370 434q66 18 132 0c2 20-22 26-66 26s-68-6-66-26z', solid(CORAL)) +
    shadow(494, 676, 60, 10) +
    oval(492, 662, 56, 18, solid(MUSTARD)) +
    oval(492, 654, 50, 13, light(MUSTARD, 0.3)) +
    line('M492 654l-30-4m30 4 28-6m-28 6-14 9m14-9 22 7', dark(MUSTARD), 2, { opacity: 0.5 }) +
    line('M340 674q-14 4-24-4', '#d98a8a', 2.5) +
    path('M338 677q4-16 20-14 10 2 16 14z', solid('#9a94a4')) +
    disc(362, 664, 5, '#f0b0b0')
  )
}

/**
 * Drawn around the middle of its foot, which is then moved to x, 650. What comes in as extra uses
 * the same coordinates, so cushion(-6, -164) on the chair at 298 lands at 292, 486. It goes
 * between the back and the seat, and the seat is painted over it.
 */
function caneChair(x: number, colour: string, extra: string): string {
  const back = 'M-88-104c-22-110 10-180 88-180s110 70 88 180z'
  // Two sets of 17 slanting canes, 22 apart. They start well outside the back, at -270 and -80,
  // because each moves 190 sideways on its way down; the back's outline clips them.
  const weave = times(17, i => line(`M${i * 22 - 270}-290l190 190M${i * 22 - 80}-290l-190 190`, dark(CANE, 0.12), 3))
  return at(
    x,
    650,
    shadow(6, -10, 112, 20) +
      [-1, 1]
        .map(
          side =>
            leg(side * 56, -90, -26, dark(CANE, 0.35), side * 6, 11) + leg(side * 72, -90, 0, CANE, side * 12, 14),
        )
        .join('') +
      line('M-76-34q76-60 152 0', dark(CANE, 0.12), 6) +
      path(back, light(CANE, 0.4), { opacity: 0.85 }) +
      inside(back, weave) +
      line(back, CANE, 12) +
      gleam('M-88-196c6-44 30-74 66-84') +
      extra +
      rect(-92, -96, 184, 18, 9, solid(CANE)) +
      rect(-84, -128, 168, 38, 18, down(light(colour, 0.4), colour)) +
      line('M-72-108h144', light(colour, 0.6), 2) +
      [-1, 1].map(side => line(`M${side * 94}-166q${side * 18} 4 ${side * 10} 30l${side * -14} 48`, CANE, 11)).join(''),
  )
}

/**
 * The table's legs rely on a lean of 0 counting as false: the upright leg comes first, darker and
 * shorter (to 630), as the one at the back, and the two that lean reach 652.
 */
const twoChairs = (): string =>
  caneChair(298, CORAL, cushion(-6, -164, 0.98, -8, CREAM)) +
  caneChair(674, BLUE, cushion(6, -164, 0.98, 8, MUSTARD, true)) +
  shadow(490, 644, 76, 14) +
  [0, -42, 42]
    .map(lean => leg(486 + lean * 0.4, 530, lean ? 652 : 630, lean ? WALNUT : dark(WALNUT), lean * 0.8, 12))
    .join('') +
  oval(486, 532, 78, 17, dark(OAK)) +
  oval(486, 524, 78, 17, light(OAK)) +
  haze(486, 484, 56, 56, '#ffe9a0', 0.8) +
  line('M474 462q12-22 24 0', WALNUT, 3) +
  rect(470, 462, 32, 54, 6, down('#fffbe0', '#ffc766')) +
  line('M470 464h32M470 515h32', WALNUT, 6) +
  path('M486 480q10 16 0 24-10-8 0-24z', '#ff9a3a') +
  mug(438, 530, CORAL, 0.9) +
  mug(530, 531, BLUE, 0.9)

function playCorner(): string {
  const stool = (x: number, colour: string) =>
    shadow(x + 4, 658, 48, 10) +
    [-1, 1].map(side => leg(x + side * 22, 606, 662, OAK, side * 8, 13)).join('') +
    oval(x, 607, 40, 12, dark(colour)) +
    oval(x, 600, 40, 12, light(colour, 0.2))
  const bin = (i: number) => {
    // Two by two, counted row by row: bin 3 is at 676, 556. The steps of 88 and 72 leave 8 between
    // bins of 80 by 64.
    const [x, y] = [588 + (i % 2) * 88, 484 + Math.floor(i / 2) * 72]
    // The two empty strings have to stay, or the last two bins would get the word undefined in
    // their drawing. The bin's front is painted after the toy and hides what lies below y + 20.
    const toy = [
      toyBall(x + 28, y + 34, 16, CORAL),
      rect(x + 14, y + 6, 20, 24, 2, TEAL) + path(`M${x + 40} ${y + 24}l14-22 14 22z`, CORAL),
      '',
      '',
    ][i]
    return (
      rect(x, y, 80, 64, 2, dark(CREAM, 0.4)) +
      toy +
      rect(x + 3, y + 20, 74, 44, 6, solid([MUSTARD, BLUE, TEAL, CORAL][i])) +
      rect(x + 27, y + 29, 26, 8, 4, CREAM)
    )
  }
  return (
    shadow(672, 632, 106, 16) +
    block(578, 474, 188, 156, 0.07, CREAM) +
    times(4, bin) +
    at(586, 408, firstTaxi(), 1) +
    line('M728 468v-74', WALNUT, 4) +
    times(4, i => turned(i * 90 + 20, 728, 394, path('M728 394v-36l22 18z', [CORAL, MUSTARD, TEAL, BLUE][i]))) +
    disc(728, 394, 4, CREAM) +
    table(292, 540, 222, 644, 0.12, MUSTARD) +
    [CORAL, BLUE, LEAF]
      .map((colour, i) => turned(i * 24 - 20, 366 + i * 17, 492, rect(356 + i * 17, 480, 19, 22, 2, solid(colour))))
      .join('') +
    line('M346 504h74', dark(CORAL), 6) +
    path('M354 496h58v22q0 10-10 10h-38q-10 0-10-10z', turnedWood(CORAL)) +
    [368, 383, 398].map(x => disc(x, 512, 3, CREAM)).join('') +
    oval(466, 525, 28, 7, '#fffaf0') +
    rect(452, 507, 17, 17, 2, solid(TEAL)) +
    path('M468 524l10-18 10 18z', BLUE) +
    stool(250, TEAL) +
    teddy(250, 602, 1.15) +
    stool(540, CORAL)
  )
}

function teaCorner(): string {
  // Each slat runs 62 right and 22 up, exactly the shift between the far and the near frame, so it
  // bridges the two. Change one and the other has to follow.
  const slats = (x: number, y: number, dx: number, dy: number, count: number) =>
    times(count, i => line(`M${x + dx * i} ${y + dy * i}l62-22`, i % 2 ? light(CANE, 0.3) : light(CANE, 0.1), 12))
  const frame = (colour: string) =>
    line('M212 420 300 574h170l40 50M262 500l-26 148M300 574l-8-62h136l20 136M232 648h226', colour, 12)
  const cage = 'M-36 0v-54q0-38 36-38t36 38V0'
  // The far frame comes first, dark and shifted, then slats, cushion and hat, and after them the
  // near frame, which so passes in front of what lies on the seat.
  return (
    shadow(390, 646, 196, 22) +
    at(62, -22, frame(dark(CANE, 0.32))) +
    slats(214, 420, 7.2, 12.6, 13) +
    slats(306, 572, 14, 0, 12) +
    turned(-20, 262, 428, rect(222, 410, 84, 34, 16, solid(BLUE)) + line('M244 413v28M284 413v28', CREAM, 4)) +
    line('M420 540l44 16', WALNUT, 5) +
    turned(
      16,
      394,
      532,
      oval(394, 532, 40, 22, solid('#f3e2ae')) + line('M432 532l-66-14m66 14h-76m76 0-66 14', '#c4a464', 1.5),
    ) +
    frame(CANE) +
    gleam('M210 424l44 78M300 508h80') +
    shadow(744, 620, 42, 9) +
    oval(744, 614, 30, 7, dark(WALNUT)) +
    line('M744 612c30-90 40-200 20-268q-14-34-50-18v12', dark(WALNUT), 6) +
    at(
      714,
      434,
      oval(0, -34, 13, 10, solid('#ffd84a')) +
        disc(-11, -45, 7, '#ffe066') +
        path('M-17-47l-6 3 6 2zM10-34l18 8-20-1z', '#e8952c') +
        disc(-13, -46, 1.4, '#3a2620') +
        line(`${cage}M-18 0v-54q0-34 18-38 18 4 18 38V0M0 0v-92M-36-54h72M-24-22h48`, WALNUT, 2.2) +
        rect(-40, -4, 80, 10, 4, solid(WALNUT)),
    ) +
    table(540, 560, 190, 658, 0.11, WALNUT) +
    at(
      596,
      548,
      line('M22-28c20-4 18 20 0 18M-22-16q-12-2-16-16', '#8a4a36', 6) +
        oval(0, -18, 27, 19, ball('#bd7454', '#753c2c')) +
        oval(0, -36, 13, 4, '#bd7454') +
        disc(0, -42, 4, '#8a4a36'),
    ) +
    [642, 566].map(x => path(`M${x - 10} 542h20q-1 13-10 13t-10-13z`, '#f6f8fb')).join('') +
    at(
      690,
      548,
      line('M16-62q20 0 16 22t-16 22', '#aab2bc', 4) +
        rect(-18, -72, 36, 72, 6, turnedWood('#d9503f')) +
        path('M-18-68l8-14h20l8 14z', turnedWood('#cfd4da')) +
        rect(-7, -92, 14, 11, 2, OAK) +
        times(5, i => turned(i * 72, 0, -36, disc(0, -43, 5, '#ffd9c8'))) +
        disc(0, -36, 3.5, MUSTARD),
    )
  )
}

function kennel(): string {
  // Serves twice, as the painted wall and as the shape that clips the planks, whose lines run the
  // full width and would otherwise stick out beside the gable.
  const front = 'M268 646V510l92-80 92 80v136z'
  const bone = (x: number, y: number, k: number) =>
    at(x, y, line('M-20 0h40', '#fffaf0', 11) + times(4, i => disc(i < 2 ? -22 : 22, i % 2 ? 5 : -5, 7, '#fffaf0')), k)
  // Bone and ball end up inside the basket because its rim is painted once more over them. The
  // heap of food goes in before the bowl's front for the same reason.
  return (
    shadow(404, 644, 168, 22) +
    path(outline([452, 510], [452, 646], [504, 606], [504, 484]), down(dark(OAK, 0.25), dark(OAK, 0.38))) +
    path(front, solid(light(OAK, 0.2))) +
    inside(
      front,
      faint(
        0.4,
        times(8, i => line(`M268 ${472 + i * 24}h184`, dark(OAK), 2)),
      ),
    ) +
    line('M314 644v-62a46 46 0 0 1 92 0v62', CREAM, 12) +
    path('M314 646v-64a46 46 0 0 1 92 0v64z', down('#4a2e28', '#6f4a38')) +
    path('M312 630q48-20 96 0l10 24q-58 12-116 0z', solid(BLUE)) +
    line('M330 630l-4 24M360 624v32M390 630l4 24', CREAM, 3, { opacity: 0.6 }) +
    path(outline([360, 416], [428, 402], [524, 488], [470, 520]), lit(CORAL, dark(CORAL, 0.3))) +
    faint(
      0.4,
      times(3, i => line(`M${388 + i * 27} ${442 + i * 26}l${64 - i * 3}-${18 + i * 5}`, dark(CORAL, 0.5), 2.5)),
    ) +
    line('M250 518 360 420l110 98', light(CORAL, 0.1), 17) +
    gleam('M256 506l90-80') +
    bone(360, 498, 1.05) +
    basket(524, 574, 76, 54) +
    turned(-50, 550, 560, bone(550, 560, 0.8)) +
    disc(580, 560, 13, ball('#ffb0a0', CORAL)) +
    rect(521, 570, 82, 9, 4, solid('#e0b878')) +
    shadow(512, 672, 54, 9) +
    oval(508, 645, 35, 9, '#b9c0c8') +
    times(7, i => disc(486 + i * 7.4, 642 - (i % 2) * 4, 5.5, i % 3 ? '#a5672e' : '#c98a48')) +
    path('M473 645q35 12 70 0l8 24q-43 12-86 0z', turnedWood(TEAL)) +
    toyBall(270, 676, 17, '#b9cf52')
  )
}

/**
 * The keys become the ends of the picture names, solo giving balcony-leisure-solo, so a renamed
 * key no longer finds its box. The functions are stored uncalled.
 */
export const LEISURE = { solo: catTower, couple: twoChairs, kid: playCorner, folks: teaCorner, pup: kennel }

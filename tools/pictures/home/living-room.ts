// What can be bought for the living room, and the dogs that wait there.
import { across, at, ball, disc, down, faint, inside, line, lit, mirrored, oval, path, rect, turned } from '../brush'
import { dog, dogHead, type Fur, RICE_CAKE, YELLOW } from '../pets'
import { dark, flat, gleam, haze, leg, light, shadow, solid, table, times, turnedWood } from './space'
import { BLUE, BRASS, CORAL, CREAM, cushion, MUSTARD, mug, OAK, pile, plant, TEAL, toyBall, WALNUT } from './things'

/** The middle of the room's window. */
const WINDOW = 381

export function curtains(): string {
  // One outline for three uses: the faint shadow moved by 6, 2, the cloth itself, and the clip
  // that keeps the folds inside.
  const cloth = 'M160 34h116c-2 70-30 150-72 190 10 30 18 64 18 98q-16 8-32 2t-34 0c-2-40 2-70 8-100-6-60-6-130-4-190z'
  // Four folds that gather at the cord and open again: 26 apart at the top, 9 at y 224 and 15 at
  // the foot. Fold 3 goes from x 256 to 197 to 209. The second call, shifted by -10, sets a light
  // edge beside each dark fold.
  const folds = (colour: string, shift: number, width: number) =>
    times(4, i =>
      line(
        `M${178 + i * 26 + shift} 36q${-i * 3} 120 ${-8 - i * 17} 188q${i * 4 - 6} 40 ${i * 6 - 6} 102`,
        colour,
        width,
      ),
    )
  // The left half only. The rings come after the cloth, since they cover its upper edge.
  const side =
    faint(0.55, path('M250 34h62c2 90-6 190 2 272q-26 8-50 0t-60 0z', '#fffdf6')) +
    faint(
      0.6,
      times(3, i => line(`M${262 + i * 18} 40q-6 130 ${i * 4 - 12} 262`, '#fff', 3)),
    ) +
    at(6, 2, path(cloth, dark(CORAL, 0.8), { opacity: 0.14 })) +
    path(cloth, across(light(CORAL, 0.2), CORAL)) +
    inside(
      cloth,
      faint(0.5, folds(dark(CORAL, 0.3), 0, 7)) +
        faint(0.55, folds(light(CORAL, 0.5), -10, 4)) +
        line('M150 306q40 8 80 0', CREAM, 5),
    ) +
    line('M160 216q24 14 48 4', MUSTARD, 9) +
    line('M163 220v22', MUSTARD, 2.5) +
    path('M163 240l6 22h-12z', MUSTARD) +
    times(5, i => rect(166 + i * 25, 20, 7, 22, 3.5, solid(BRASS))) +
    disc(152, 28, 10, ball('#fff0b8', dark(BRASS)))
  // Eight petals at steps of 45 degrees close the circle. They start 8 from the middle, and the
  // disc of 7 fills the space they leave.
  const paperCut = at(
    WINDOW,
    172,
    times(8, i =>
      turned(
        i * 45,
        0,
        0,
        path('M0-8c-14-10-12-24 0-32 12 8 14 22 0 32z', '#dc4538') + oval(0, -24, 2.6, 6, '#fde6cf'),
      ),
    ) + disc(0, 0, 7, '#dc4538'),
  )
  // The rod comes first so that the rings lie over it. Mirroring takes x to 762 - x, so the knob
  // at 152 gets its twin at 610, the rod's other end. The plants stand at y 296, the height of the
  // living room's window sill (58 + 226 + 12).
  return (
    rect(152, 24, 458, 8, 4, down(light(BRASS), dark(BRASS))) +
    side +
    mirrored(2 * WINDOW, side) +
    paperCut +
    plant(350, 296, 0.62, 'flowers', CREAM) +
    plant(414, 296, 0.56, 'broad', TEAL)
  )
}

export function sofa(): string {
  const seat = (i: number) => {
    // The three seats follow each other from 306 to 834. The buttons at 60 and 116 are equally far
    // from a seat's middle, 88.
    const x = 306 + i * 176
    return (
      rect(x + 2, 346, 172, 132, 30, ball(light(TEAL, 0.3), dark(TEAL, 0.06))) +
      [60, 116]
        .map(
          dx =>
            disc(x + dx, 402, 4, dark(TEAL, 0.3)) +
            line(`M${x + dx - 11} 391l22 22m0-22-22 22`, dark(TEAL), 2, { opacity: 0.3 }),
        )
        .join('') +
      gleam(`M${x + 18} 374q4-16 26-17`, 4) +
      rect(x, 464, 176, 62, 20, down(light(TEAL, 0.42), TEAL)) +
      line(`M${x + 12} 490h152`, light(TEAL, 0.55), 2.5)
    )
  }
  // Painted after the seats because it overlaps their outer ends by 8: the left one reaches 314
  // where the seats begin at 306, the right one starts at 826 where they end at 834.
  const armrest = (x: number) =>
    rect(x, 424, 66, 136, 28, solid(TEAL)) + oval(x + 33, 444, 27, 16, light(TEAL, 0.34)) + gleam(`M${x + 12} 468v50`)
  const blanket = 'M700 340q46-12 96 0c6 50 2 96 6 130 8 14 8 50 6 84q-48 10-98-2c2-30 2-62-6-82 2-44 2-90-4-130z'
  const rug = flat(228, 664, 686, 0.26)
  // Layered from the rug forward, with the table and what stands on it last. Of the three fruits
  // the one with dx 0 is drawn last, as it rests on the other two (521 against 534), and the bowl
  // is then painted over their lower parts.
  return (
    path(rug, across('#f8ecd2', '#e3cba6')) +
    path(flat(262, 656, 626, 0.22), 'none', { stroke: CORAL, 'stroke-width': 5 }) +
    times(46, i => line(`M${232 + i * 15} 664v4`, '#f8ecd2', 4)) +
    shadow(580, 584, 338, 30) +
    [284, 856].map((x, i) => leg(x, 552, 594, WALNUT, i ? 8 : -8, 22)).join('') +
    rect(280, 362, 580, 170, 34, solid(dark(TEAL, 0.16))) +
    rect(270, 512, 600, 50, 14, down(dark(TEAL, 0.1), dark(TEAL, 0.3))) +
    times(3, seat) +
    path(blanket, solid(CREAM)) +
    inside(
      blanket,
      faint(
        0.5,
        times(3, i => line(`M${720 + i * 30} 330q2 130 12 230`, CORAL, 9)) +
          times(7, i => line(`M690 ${358 + i * 30}q60 8 130 0`, MUSTARD, 8)),
      ) + line('M700 470q54 12 104 0', dark(CREAM, 0.4), 7, { opacity: 0.3 }),
    ) +
    times(10, i => line(`M${714 + i * 10} 555v11`, CREAM, 3)) +
    cushion(368, 432, 1.05, -12, MUSTARD) +
    cushion(450, 442, 0.8, 9, CORAL, true) +
    armrest(248) +
    armrest(826) +
    table(390, 572, 330, 646, 0.12, OAK) +
    pile(462, 562, 2, 3) +
    [-16, 16, 0].map((dx, i) => disc(566 + dx, i < 2 ? 534 : 521, 14, ball('#ffc060', '#e87a24'))).join('') +
    path('M566 508q8-10 18-6-6 10-18 6z', '#4f8f58') +
    path('M524 538h84q-6 26-42 26t-42-26z', solid('#f6f8fb')) +
    line('M534 547q32 8 64 0', BLUE, 3) +
    mug(660, 563, CORAL)
  )
}

/**
 * Three glows go behind the lamp and a fourth over the shade, so the shade itself looks lit. The
 * pale oval at y 356 is painted before the shade, so its lower half shows as the opening. The ribs
 * are 8 apart at the top and 13.3 at the bottom to follow the slope.
 */
export const floorLamp = (): string =>
  haze(1020, 326, 60, 66, '#ffe9a0', 0.95) +
  haze(1020, 400, 60, 120, '#ffe9a0', 0.7) +
  haze(1020, 614, 60, 20, '#ffe9a0', 0.7) +
  shadow(1024, 622, 48, 11) +
  leg(1020, 440, 604, dark(WALNUT), 0, 9) +
  [-1, 1].map(side => leg(1020, 436, 626, WALNUT, side * 38, 11)).join('') +
  oval(1020, 532, 24, 5, solid(BRASS)) +
  rect(1016, 350, 8, 90, 2, turnedWood(BRASS)) +
  rect(1010, 428, 20, 18, 5, turnedWood(BRASS)) +
  line('M1040 356v36', BRASS, 2) +
  disc(1040, 395, 4, BRASS) +
  oval(1020, 356, 50, 8, '#fffbe6') +
  path('M990 276h60l20 80q-50-10-100 0z', down('#fff6cf', '#ffc766')) +
  haze(1020, 326, 34, 30, '#fffef4', 0.95) +
  times(7, i => line(`M${996 + i * 8} 279L${980 + i * 13.3} 350`, '#e8a440', 1.4, { opacity: 0.5 })) +
  line('M990 276h60M970 356q50-10 100 0', '#d9883a', 3.5)

/** A dog that lies with its chin on its paws, around the middle of its head. */
const lying = (x: number, y: number, coat: Fur, asleep: boolean): string =>
  at(
    x,
    y,
    path('M150 34c30-2 44-26 34-50-6-10-18-6-18 4 0 12-6 20-20 22z', solid(coat.shaded)) +
      path('M10-14c40-26 120-26 146 14 12 20 6 46-14 50H10z', lit(coat.lit, coat.shaded)) +
      line('M96 36c-8-30 26-44 44-24', coat.ear, 3.5, { opacity: 0.5 }) +
      oval(100, 45, 26, 9, coat.pale) +
      oval(-36, 46, 22, 10, coat.pale) +
      oval(38, 47, 22, 10, coat.pale) +
      turned(-7, 0, 0, dogHead(coat, asleep)),
    0.95,
  )

export const dogSitting = (): string => shadow(1086, 611, 86, 14) + dog(1072, 464, 1.04, RICE_CAKE)

/** On the driver's old jacket. */
export const dogAsleep = (): string =>
  shadow(1024, 660, 152, 23) +
  path('M896 636c10-30 70-34 130-32s112 0 132 28c10 20-20 34-70 36-60 6-140 4-176-4-16-6-20-16-16-28z', solid(BLUE)) +
  line('M930 650q-34 2-42 16', dark(BLUE, 0.1), 22) +
  path('M1104 640l44-14 8 22-30 14z', '#f3f1ea') +
  line('M960 660q60 8 130-2M1000 650q40 4 70-2', dark(BLUE, 0.35), 3, { opacity: 0.6 }) +
  [980, 1020, 1060].map(x => disc(x, 665, 3, BRASS)).join('') +
  lying(966, 592, RICE_CAKE, true) +
  line('M1030 536h12l-12 13h12M1052 516h16l-16 17h16', '#fffaf0', 3.5)

/**
 * Painted in two parts with the pup between them: back and lining first, the front last, so that
 * the pup lies in the bed and not on it.
 */
export const pupInBed = (): string =>
  shadow(206, 648, 152, 21) +
  oval(204, 606, 140, 40, solid(dark(CORAL, 0.14))) +
  oval(204, 612, 118, 28, CREAM) +
  lying(146, 566, YELLOW, false) +
  path('M64 604c20 24 260 24 280 0 6 34-30 56-140 56S58 638 64 604z', down(light(CORAL, 0.2), dark(CORAL, 0.12))) +
  line('M80 630q124 34 248 0', CREAM, 2.5, { 'stroke-dasharray': '7 8' }) +
  toyBall(326, 662, 15, '#b9cf52')

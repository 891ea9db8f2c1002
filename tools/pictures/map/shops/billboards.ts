// Adverts of 336 × 224: the ware on one side, its name on the other, both large enough for 40 m.
import { across, at, ball, disc, down, faint, ground, inside, line, lit, oval, path, rect, turned } from '../../brush'
import {
  blossom,
  cloud,
  each,
  halo,
  leaf,
  nth,
  PAPER,
  rays,
  SERIF,
  shine,
  sparkle,
  steam,
  strewn,
  times,
  wash,
  word,
} from './kit'

/**
 * Fills the full 336 × 224 opaquely, so it has to come first in a picture.
 */
const back = (from: string, to: string): string => wash(336, 224, from, to)

/**
 * Centred on 0, 0, so that it can be scaled for the label and strewn about. A segment spans some
 * 40° of its 45°, and the pale disc shows through between two of them.
 */
const ORANGE_SLICE =
  disc(0, 0, 30, '#f57c1f') +
  disc(0, 0, 27, '#fff0cf') +
  times(8, i => turned(45 * i, 0, 0, path('M0 -3L-8 -22Q0 -26 8 -22z', lit('#ffbb3d', '#fb9327'))))

function soda(): string {
  const glass = 'M-9 -92h18v22c0 20 21 30 21 58v92q0 12 -12 12h-36q-12 0 -12 -12v-92c0 -28 21 -38 21 -58z'
  // Wider than the glass by 1 on each side and longer at the foot, so that the clip alone shapes
  // it. It begins at -56, under the mouth at -92, which leaves the neck empty.
  const drink =
    rect(-31, -56, 62, 150, 0, across('#ffb833', '#ef7214')) +
    strewn(
      [
        [-8, -30],
        [9, -18, 0.7],
        [12, 70],
        [-6, 78, 0.6],
        [2, -44, 0.6],
      ],
      disc(0, 0, 3.5, '#ffe3a1'),
    )
  const label = rect(-31, 2, 62, 54, 0, across(PAPER, '#e9dcc4')) + at(0, 29, ORANGE_SLICE, 0.68)
  const bottle =
    path(glass, '#d8f3f0') +
    inside(glass, drink + label) +
    rect(-12, -99, 24, 10, 3, lit('#ef5a45', '#b92f27')) +
    shine('M-22 -6q0 -22 14 -42M-22 64v14', 4)
  // The waves follow the bottle and hide its foot. The name is drawn twice: the dark copy, 3 to
  // the right and 4 down, goes first and becomes a shadow.
  return (
    back('#22b8d8', '#0d7fb8') +
    rays(84, 116, 340, 14, PAPER, 0.12) +
    strewn(
      [
        [24, 40],
        [150, 30, 0.6],
        [140, 110, 0.8],
        [18, 110, 0.5],
        [44, 18, 0.5],
        [310, 22, 0.7],
      ],
      disc(0, 0, 9, PAPER, { opacity: 0.35 }) + shine('M-5 -2q1 -3 4 -4', 2, 0.9),
    ) +
    strewn(
      [
        [36, 168, 1.1],
        [132, 180, 0.85],
      ],
      ORANGE_SLICE,
    ) +
    turned(12, 84, 112, at(84, 114, bottle)) +
    path('M0 200q22 -22 46 -2t48 2t50 -2t50 2t50 -2t50 2t42 -4v30H0z', '#c9f1f7') +
    path('M0 212q30 -14 56 0t56 0t56 0t56 0t56 0t56 0v14H0z', PAPER) +
    word('橙浪', 243, 73, 78, '#0b679b') +
    word('橙浪', 240, 69, 78, PAPER) +
    rect(160, 126, 162, 38, 19, '#ffd23f') +
    word('一口到夏天', 241, 145, 27, '#9c3a0c')
  )
}

function phone(): string {
  const screen = 'M-30 -80h60q10 0 10 10v140q0 10 -10 10h-60q-10 0 -10 -10v-140q0 -10 10 -10z'
  // The sky ends at 40, so the hills have to reach the screen's foot at 80 themselves.
  const night =
    rect(-40, -80, 80, 120, 0, down('#4a3fc0', '#ff9d7a')) +
    disc(12, -34, 14, '#fff3d1') +
    path('M-40 22l24 -32l18 22l14 -14l24 26v56h-80z', '#5a3f9e') +
    path('M-40 44l20 -14l26 16l34 -20v54h-80z', '#272163') +
    strewn(
      [
        [-22, -54, 0.5],
        [-10, -28, 0.3],
        [26, -62, 0.35],
      ],
      sparkle(),
    )
  // Three nested outlines, 90, 86 and 80 wide, leave a metal rim of 2 and a black one of 3. The
  // dot at the top comes last, or the night sky would cover it.
  const front =
    rect(-45, -85, 90, 170, 15, lit('#e6e9f5', '#8f96b8')) +
    rect(-43, -83, 86, 166, 13, '#17162b') +
    inside(screen, night) +
    disc(0, -72, 2.6, '#17162b')
  const lens = disc(0, 0, 8, '#c9d6dd') + disc(0, 0, 6.5, ball('#4d63b8', '#14152b')) + disc(-2, -2, 1.6, PAPER)
  const rear =
    rect(-43, -82, 86, 164, 14, lit('#9ff0dc', '#2f9aa6')) +
    rect(-35, -74, 24, 62, 12, '#23707f') +
    strewn(
      [
        [-23, -62],
        [-23, -43],
        [-23, -24],
      ],
      lens,
    ) +
    shine('M-37 6v50', 2.5)
  // The rear goes first, so the front overlaps it. Each is turned about the very point it is
  // placed on and so stays there while it tilts.
  return (
    back('#1d1a4a', '#46308f') +
    halo(246, 116, 130, '#9f7bff') +
    strewn(
      [
        [22, 22, 0.6],
        [150, 34, 0.8],
        [320, 200, 0.7],
        [130, 196, 0.5],
        [40, 190, 0.4],
      ],
      sparkle('#cfc4ff'),
    ) +
    turned(-12, 220, 116, at(220, 116, rear)) +
    turned(8, 274, 112, at(274, 112, front)) +
    word('远岚', 88, 76, 70, PAPER) +
    rect(24, 122, 128, 3, 1, '#6fe3cf') +
    word('把夜色', 88, 147, 26, '#bff5e9') +
    word('装进口袋', 88, 178, 26, '#bff5e9')
  )
}

function estate(): string {
  // Stands on y 0 with its left edge at x. Floors are 11 high and counted from the top: a height
  // of 100 gives nine, the last windows ending 2 above the ground. A window is lit when floor * 2
  // + bay + x divides by 5, so x has to be whole. At x 172, floor 1 has its middle bay lit: 2 + 1
  // + 172 = 175.
  const tower = (x: number, w: number, h: number): string =>
    rect(x + 6, -h - 6, w - 14, 7, 0, '#b98d6e') +
    rect(x, -h, w, h, 0, down('#fff4e0', '#f0cfa8')) +
    rect(x + w, -h, 9, h, 0, '#b5836a') +
    times(Math.floor(h / 11), floor =>
      times(3, bay =>
        rect(
          x + 3 + (bay * (w - 4)) / 3,
          4 - h + 11 * floor,
          (w - 13) / 3,
          6,
          0,
          (floor * 2 + bay + x) % 5 ? '#5d86a3' : '#ffc95c',
        ),
      ),
    )
  const towers = tower(172, 36, 100) + tower(280, 36, 112) + tower(222, 44, 144)
  // They hide the towers' feet and run to the right edge, 156 + 15 * 12 = 336. Height repeats
  // after three trees and size after two, so the row repeats after six.
  const trees = times(13, i =>
    disc(
      156 + 15 * i,
      -4 - (i % 3) * 2,
      9 + (i % 2) * 2,
      nth([ball('#7fb069', '#3f7550'), ball('#5f9a5e', '#2f6247')], i),
    ),
  )
  // The lake comes after the trees and cuts their lower rims off in a straight shore. Its glints
  // start 5 further right on each row and are 5 shorter in total, so each row ends at 316. From an
  // eighth row on, the last dash would run backwards.
  return (
    back('#ffe9c4', '#f6a57f') +
    halo(140, 156, 70, PAPER) +
    disc(140, 156, 20, '#fff6dc') +
    path('M0 166q40 -34 84 -12t80 0t172 -10v30H0z', '#c98f8f') +
    at(0, 168, towers + trees) +
    rect(0, 170, 336, 54, 0, down('#5fa3b0', '#23607c')) +
    faint(
      0.4,
      times(5, i =>
        line(
          `M${176 + 5 * i} ${177 + 8 * i}h${30 - 4 * i}m${22 + 4 * i} 0h${40 - 5 * i}m${16 + 5 * i} 0h${32 - 5 * i}`,
          '#fff0d6',
          3,
        ),
      ),
    ) +
    line('M30 22q5 -5 9 1q4 -6 9 -1M150 18q4 -4 7 1q3 -5 7 -1', '#8f5a4a', 1.6) +
    word('栖湖', 88, 64, 66, '#6b2f24', SERIF) +
    word('名苑', 88, 120, 30, '#6b2f24', SERIF) +
    word('推窗就见湖', 88, 197, 27, PAPER, SERIF)
  )
}

function milk(): string {
  // Also the clip for the dark patches, one of which reaches 6 over the back.
  const hide = 'M-20 -14h34q10 0 10 10v12q0 6 -6 6h-38q-6 0 -6 -6v-16q0 -6 6 -6z'
  const cow =
    line('M-20 12v12M-12 12v12M10 12v12M18 12v12', '#efe8dc', 5) +
    line('M24 -8q7 4 5 16', '#efe8dc', 2) +
    path(hide, PAPER) +
    inside(hide, oval(-4, -10, 9, 10, '#3d3a44') + oval(17, 6, 8, 7, '#3d3a44')) +
    oval(-28, -19, 14, 3, '#3d3a44') +
    rect(-36, -24, 16, 21, 7, PAPER) +
    oval(-28, -5, 8.5, 5.5, '#f2b3ac') +
    disc(-32, -15, 1.3, '#3d3a44') +
    disc(-24, -15, 1.3, '#3d3a44')
  // The origin is the front's lower left corner. The side's blue band starts at 62, -34, just
  // where the wave on the front ends, so the two have to change together.
  const carton =
    path('M62 -120l14 -26l14 22v116l-28 8z', '#b9cfe0') +
    path('M0 -120l14 -28h62l-14 28z', lit('#3d8fdd', '#1f63b3')) +
    rect(14, -157, 62, 10, 1, PAPER) +
    rect(0, -120, 62, 120, 0, lit('#fffdf8', '#e6eef4')) +
    path('M0 -34q16 -14 31 0t31 0V0H0z', '#2b7bd0') +
    path('M62 -34l28 -8v34l-28 8z', '#1c569c') +
    word('鲜', 31, -95, 32, '#1f63b3') +
    word('奶', 31, -61, 32, '#1f63b3')
  const tumbler =
    path('M-25 -78h50l-6 78h-38z', '#d9eef7') +
    path('M-22 -62h44l-5 57h-34z', across('#fffefa', '#e7e6e2')) +
    oval(0, -62, 22, 4, '#fffefa') +
    line('M6 -62l10 -36l14 -5', '#ef5a45', 4)
  // Painted from far to near. The cow's origin is in its body, with the hooves 24 below: at 1.15
  // times its size they come to 180 + 27.6, about 208.
  return (
    back('#8fd0f5', '#eaf8ff') +
    strewn(
      [
        [130, 30, 0.8],
        [300, 140, 0.7],
      ],
      cloud(),
    ) +
    path('M0 150q90 -26 180 6t156 -8v80H0z', '#a6d378') +
    path('M0 190q120 -26 336 -6v44H0z', down('#72b956', '#4a9a48')) +
    at(262, 180, cow, 1.15) +
    ground(84, 204, 76, 8) +
    at(18, 202, carton) +
    at(126, 208, tumbler) +
    each(
      [
        [180, 204],
        [204, 214],
        [312, 210],
        [10, 214],
      ],
      ([x, y]) => blossom(x!, y!, 5, PAPER),
    ) +
    word('云坡', 244, 54, 70, '#17559f') +
    word('每天一杯好奶', 244, 112, 26, '#2a6b3a')
  )
}

function tour(): string {
  // The leaves fan out from the trunk's top at 22, -92, and the nuts come last to cover their
  // stalks.
  const palm =
    line('M0 0q-2 -50 22 -92', '#9a6a42', 9) +
    each([-125, -85, -40, 10, 55, 95, 130], (degrees, i) =>
      leaf(22, -92, 54, degrees, nth(['#1f8a55', '#3fae62'], i)),
    ) +
    disc(17, -86, 5, '#6b4428') +
    disc(27, -85, 5, '#7d5130')
  const boat =
    path('M2 -6V-62q24 24 28 56z', PAPER) +
    path('M-3 -6V-50q-16 20 -22 44z', '#ff7a59') +
    path('M-28 -2h60l-10 11h-42z', '#24456f')
  const shade =
    line('M0 0L8 -40', PAPER, 2.4) +
    path('M-20 -40q32 -34 56 10z', '#ef5a45') +
    path('M-2 -37q4 -14 14 -17q8 8 6 21z', PAPER)
  // The sea begins at 140 and is painted after the sun, so it cuts the halo, which reaches 166,
  // but not the disc, which ends at 130. The pale foam lies under the sand and shows where it is
  // wider.
  return (
    back('#1f9be0', '#c9f3fb') +
    halo(130, 110, 56, '#fff6c9') +
    disc(130, 110, 20, '#ffe27a') +
    strewn([[306, 128, 0.7]], cloud()) +
    rect(0, 140, 336, 84, 0, down('#128fc0', '#3fe0d0')) +
    path('M168 141q22 -26 44 -10q14 -6 28 10z', '#2f8f7c') +
    shine('M180 160h26M292 156h30M150 150h14', 2.4) +
    path('M0 160q90 -8 140 26t10 38H0z', '#e6fffa') +
    path('M0 164q84 -6 128 24t4 36H0z', lit('#ffeab3', '#f0c47c')) +
    at(36, 192, palm, 1.25) +
    at(92, 206, shade) +
    at(268, 166, boat, 0.85) +
    line('M128 34q7 -8 13 1q6 -9 13 -1M104 18q5 -6 9 1q4 -7 9 -1', PAPER, 2.4) +
    word('鸥屿', 245, 57, 72, '#0f639f') +
    word('鸥屿', 242, 54, 72, PAPER) +
    word('周末去看海', 244, 199, 29, '#0b4a73')
  )
}

function noodle(): string {
  const beef = rect(-14, -8, 28, 16, 5, lit('#a85a38', '#6e3320')) + line('M-8 -3l6 6M1 -4l6 6', '#d9a07a', 1.2)
  // The origin is the middle of the rim. The blossoms follow the belly's curve, at 52, 58, 60, 58
  // and 52. The lifted noodles come after the chopsticks, to hang over them, and start 0.6 lower
  // for each 5.5 to the right, which is the slope of the upper stick.
  const bowl =
    rect(-30, 66, 60, 14, 4, '#d9d2c4') +
    path('M-86 0c2 48 36 72 86 72s84 -24 86 -72z', lit('#fffdf6', '#d3cbbd')) +
    line('M-76 26q76 38 152 0', '#2f5fa3', 5) +
    times(5, i => blossom(-44 + 22 * i, 60 - 2 * (i - 2) ** 2, 5, '#2f5fa3', PAPER)) +
    oval(0, 0, 86, 28, PAPER) +
    oval(0, 1, 79, 23, ball('#e8923a', '#b8501f')) +
    times(5, i => line(`M${-44 + 5 * i} ${8 - 3 * i}q${40 - 5 * i} ${22 - 3 * i} ${80 - 10 * i} 0`, '#ffe19c', 3.4)) +
    leaf(-48, 2, 36, -62, '#3f9447') +
    leaf(-46, 0, 34, -28, '#62b357') +
    turned(
      -14,
      50,
      0,
      strewn(
        [
          [44, -6],
          [56, 5],
        ],
        beef,
      ),
    ) +
    oval(-46, 8, 17, 10, PAPER) +
    oval(-46, 8, 8, 5.5, '#ffb21f') +
    line('M-62 -92L84 -76M-60 -80L86 -66', '#4a2416', 4.5) +
    times(7, i =>
      line(`M${-16 + 5.5 * i} ${-86 + 0.6 * i}c-6 34 7 52 -1 ${84 + (i % 3) * 3}`, nth(['#ffe9b0', '#f7cf7d'], i), 4.2),
    ) +
    strewn(
      [
        [-20, 16],
        [14, 18],
        [28, 12],
        [-2, 12],
      ],
      rect(0, 0, 5, 3.5, 1, '#3f9447'),
    )
  // The bowl's foot is 80 below its origin, so at 126 it stands on 206, where its shadow lies.
  return (
    back('#d8372a', '#a31f1c') +
    rays(232, 130, 340, 16, '#ffb84d', 0.16) +
    ground(234, 206, 80, 9) +
    at(234, 126, bowl) +
    steam(180, 98, 1.4) +
    steam(294, 102, 1.2) +
    word('碗里', 74, 48, 58, '#ffe7a3', SERIF) +
    word('春', 74, 118, 76, '#ffe7a3', SERIF) +
    rect(12, 170, 128, 36, 6, '#ffe7a3') +
    word('热汤现煮', 76, 188, 27, '#9c1f1a')
  )
}

/**
 * Functions, not finished strings: `sheet` in the kit calls the one under each place's key and
 * throws if there is none.
 */
export const BILLBOARDS = {
  'bb-soda': soda,
  'bb-phone': phone,
  'bb-estate': estate,
  'bb-milk': milk,
  'bb-tour': tour,
  'bb-noodle': noodle,
}

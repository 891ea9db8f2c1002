// Tall adverts of 336 × 504. Names stand at the top: the street's trees hide the foot.
import { across, at, ball, disc, down, faint, ground, inside, line, lit, oval, path, rect, turned } from '../../brush'
import {
  blossom,
  cloud,
  each,
  halo,
  leaf,
  nth,
  PAPER,
  SERIF,
  shine,
  sparkle,
  steam,
  strewn,
  teapot,
  times,
  wash,
  word,
} from './kit'

const back = (from: string, to: string): string => wash(336, 504, from, to)

function tea(): string {
  const cup =
    path('M-28 -32q2 28 18 32h20q16 -4 18 -32z', lit(PAPER, '#cfdccb')) +
    oval(0, -32, 28, 8, PAPER) +
    oval(0, -31, 23, 5.5, '#b9bf4f')
  // The angles send the leaves to alternate sides of the stem, 20 and 35 above it and 150 below;
  // the last, at 92, makes its tip.
  const sprig =
    line('M0 0q20 -10 60 -8', '#4f7d3a', 3) +
    each(
      [
        [14, 20],
        [30, 150],
        [42, 35],
        [58, 92],
      ],
      ([x, degrees], i) => leaf(x!, -6, 34, degrees!, nth(['#6fb04f', '#93c95f'], i)),
    )
  // Hills and tea rows go from far to near, and the table from 410 covers the lowest row. The pot
  // is about 40 wide, so 6.6 makes it some 264. The steam starts at 398, above the cup's rim at
  // 444 - 32 = 412.
  return (
    back('#f3f4d9', '#bcd9a8') +
    disc(268, 204, 34, '#f6c76a') +
    path('M0 250q50 -90 110 -40t110 10t116 10v200H0z', '#9cc2a0') +
    strewn(
      [
        [60, 250, 1.6],
        [290, 262, 1.3],
      ],
      faint(0.7, cloud()),
    ) +
    path('M0 300q90 -60 180 -10t156 -20v170H0z', '#5f9f6b') +
    times(5, i => line(`M0 ${320 + 22 * i}q90 -56 180 -10t156 -18`, '#3f8257', 9)) +
    rect(0, 410, 336, 94, 0, down('#2f5a40', '#1f4030')) +
    ground(156, 418, 110, 14) +
    at(156, 418, teapot(ball('#c9744a', '#7a3520'), '#8a4128'), 6.6) +
    ground(272, 444, 32, 6) +
    at(272, 444, cup) +
    steam(274, 398, 1.4) +
    at(20, 444, sprig) +
    word('雾芽', 168, 76, 108, '#22503a', SERIF) +
    word('高山茶庄', 168, 156, 30, '#4a7550', SERIF) +
    word('一盏山间春', 168, 476, 32, '#f3ecc4', SERIF)
  )
}

function perfume(): string {
  // Both the glass and the clip for the slanting gleam, which would stick out at the foot's left
  // corner.
  const flask = 'M-52 -150h104l38 44v72l-30 34h-120l-30 -34v-72z'
  // Stopper, collar and flask overlap by 2, so no gap shows at the joints. The scent keeps 14
  // inside the flask's sides and foot, which reads as thick glass.
  const bottle =
    rect(-22, -176, 44, 28, 3, across('#ffe6a3', '#b9853a')) +
    path('M-22 -226h44l18 22l-18 30h-44l-18 -30z', lit('#fff2f6', '#d9a3c4')) +
    path('M-22 -226l10 22l-10 30l-18 -30z', PAPER, { opacity: 0.7 }) +
    path('M22 -226l-10 22l10 30l18 -30z', '#b9709f', { opacity: 0.6 }) +
    path(flask, lit('#ffeef2', '#e0a9c6')) +
    path('M-76 -104h152v64l-22 26h-108l-22 -26z', lit('#ffb3a1', '#e0507f')) +
    inside(flask, path('M20 -150h30l-90 150h-30z', PAPER, { opacity: 0.2 })) +
    rect(-32, -88, 64, 52, 3, '#fff4e3') +
    path('M6 -78a16 16 0 1 0 8 24a13 13 0 0 1 -8 -24', '#c9974a') +
    shine('M-80 -102l32 -38M-82 -88v44', 4, 0.9)
  // The reflections shrink by 40 and start 20 further in, so they stay centred on 168, under the
  // bottle.
  return (
    back('#33204f', '#a8467a') +
    halo(168, 310, 190, '#ffb3c9') +
    rect(0, 420, 336, 84, 0, down('#5a2558', '#2f1a45')) +
    faint(
      0.35,
      times(3, i => line(`M${90 + 20 * i} ${432 + 8 * i}h${156 - 40 * i}`, '#ffb3c9', 3)),
    ) +
    at(168, 422, bottle) +
    leaf(52, 410, 56, -40, '#4f8573') +
    leaf(290, 416, 50, 30, '#4f8573') +
    blossom(58, 404, 34, ball(PAPER, '#f3b9d0')) +
    blossom(284, 412, 24, ball('#ffd6e3', '#e87fa8')) +
    each(
      [
        [44, 250],
        [288, 226],
        [304, 310],
        [30, 320],
      ],
      ([x, y], i) => leaf(x!, y!, 22, 50 + 70 * i, '#f7b9d0'),
    ) +
    strewn(
      [
        [226, 212, 2],
        [84, 216, 1],
        [260, 290, 1.2],
      ],
      sparkle(),
    ) +
    word('晚汐', 168, 74, 104, '#ffe9c9', SERIF) +
    word('淡 香 水', 168, 154, 28, '#f0bfd6', SERIF) +
    word('把晚风留在身边', 168, 474, 30, '#ffe9c9', SERIF)
  )
}

function shoe(): string {
  // Heel on the left, toe on the right. It is both the shoe's shape and the clip that trims the
  // panels.
  const upper =
    'M-136 20c-8 -40 -2 -70 6 -92q10 -6 18 6c14 22 40 18 52 -14q8 -12 20 -2c26 34 70 58 128 70c36 8 54 18 54 36z'
  const panels =
    path('M-150 -40q52 6 62 64h-62z', '#17356f') +
    path('M76 -20q-14 20 -6 46h90v-46z', '#d7e6ff') +
    times(3, i => disc(-48 + 30 * i, -14 + 6 * i, 11 - 2 * i, '#ffd23f'))
  // The laces follow the instep and flatten towards the toe: their heights are -72, -59.2, -47.8,
  // -37.8 and -29.2. The sole comes after the upper and covers its straight lower edge.
  const sneaker =
    path('M-124 -70q30 -14 66 -12l-6 40h-50z', '#122a58') +
    path(upper, lit('#4f9bff', '#1c56c4')) +
    inside(upper, panels) +
    times(5, i => line(`M${-34 + 19 * i} ${-72 + 13.5 * i - 0.7 * i * i}l-12 16`, PAPER, 6)) +
    line('M-36 -72c10 -40 44 -20 0 0c-30 -36 -50 -10 0 0', PAPER, 4) +
    path('M-136 40h250q22 -2 30 -14q0 28 -40 30h-226q-14 0 -14 -16z', '#ff5a3c') +
    path('M-140 12q70 14 140 8t144 -2q2 24 -40 26h-228q-20 0 -16 -32z', down('#fffdf8', '#d9dfea')) +
    line('M-116 32h40m14 0h20', '#b4bfd3', 4) +
    shine('M-126 -48q0 -12 3 -18', 4)
  // The shadow is not turned with the shoe: it lies level at 412, clear of the sole, so the shoe
  // seems to leap.
  return (
    back('#ffd83f', '#ff9f26') +
    path('M0 330L336 190v200L0 470z', PAPER, { opacity: 0.25 }) +
    path('M0 450L336 400v104H0z', '#d9452f') +
    shine('M0 470L336 420', 3, 0.8) +
    shine('M14 262l50 -16M6 400l60 -18M40 420l90 -26M250 380l70 -20', 6, 0.9) +
    ground(176, 412, 110, 10) +
    turned(-16, 168, 310, at(168, 316, sneaker, 1.06)) +
    word('踏岚', 168, 76, 112, '#16306b') +
    word('轻跑鞋', 168, 160, 34, '#b8341f') +
    word('每步都带风', 204, 472, 34, PAPER)
  )
}

function coffee(): string {
  const bean = oval(0, 0, 15, 10.5, ball('#9a5f38', '#4a2716')) + line('M-13 1q7 -5 13 -1t13 -1', '#2f180e', 1.8)
  // Scaled about 0, 0, which is inside the heart, so that smaller copies nest in larger ones.
  const heart = (k: number, fill: string): string =>
    at(0, 0, path('M0 22C-60 0 -34 -26 0 -10C34 -26 60 0 0 22', fill), k)
  // The saucer is drawn twice, the darker copy 6 lower as its edge. The handle goes before the
  // body, which hides its roots.
  const cup =
    oval(0, 116, 138, 32, '#c9b9a1') +
    oval(0, 110, 138, 30, lit(PAPER, '#e3d6c1')) +
    ground(4, 110, 70, 14) +
    line('M92 22c58 -12 54 58 -18 62', '#e9dcc7', 16) +
    path('M-100 0c0 70 30 112 100 112s100 -42 100 -112z', lit('#fffdf6', '#d9c9b0')) +
    oval(0, 0, 100, 38, PAPER) +
    oval(0, 1, 90, 31, '#7a4322') +
    oval(0, 2, 82, 27, ball('#d99a57', '#a8642f')) +
    heart(1.1, '#fff3dc') +
    heart(0.72, '#d9a066') +
    heart(0.5, '#fff3dc') +
    shine('M-84 40q8 34 32 50', 6, 0.9)
  // The saucer's edge reaches 290 + 148 = 438, so it rests on the table, which starts at 380. The
  // beans are turned about their own places, by 50° more each time.
  return (
    back('#17504f', '#0f3638') +
    disc(168, 318, 146, '#e09a3f') +
    rect(0, 380, 336, 124, 0, down('#7d4a2b', '#4f2c19')) +
    at(160, 290, cup) +
    steam(160, 250, 2.2) +
    each(
      [
        [34, 432],
        [66, 444],
        [292, 436],
        [312, 410],
        [262, 446],
      ],
      ([x, y], i) => turned(50 * i - 30, x!, y!, at(x!, y!, bean)),
    ) +
    word('半刻', 168, 70, 104, '#fff0d1') +
    word('现磨咖啡', 168, 146, 30, '#f0b865') +
    word('慢一点，刚刚好', 168, 478, 30, '#fff0d1')
  )
}

function coat(): string {
  const ginkgo =
    path('M0 0q-4 -12 -18 -18q8 -14 17 -10l1 6l2 -6q10 -3 16 10q-14 6 -18 18', lit('#ffd94f', '#e9a21f')) +
    line('M0 -2v10', '#c98a1f', 1.4)
  const sleeve =
    path('M-56 8q-22 8 -28 60l-12 106l30 5l22 -110z', lit('#d9a066', '#a86c38')) + line('M-92 158l24 4', '#8a5428', 6)
  // The left half of what is symmetrical. It has to keep to the negative side of x 0, as it is
  // mirrored about that line.
  const half =
    sleeve +
    path('M-18 -6l-22 20l14 14l-12 8l38 50z', '#edbf87') +
    line('M-50 150l10 30', '#8a5428', 4) +
    disc(-20, 90, 4.5, '#4a2f1f') +
    disc(-20, 142, 4.5, '#4a2f1f')
  // The mirrored half makes a second row of buttons. Belt and scarf follow, as they cross the
  // middle; the belt, from 106 to 120, passes between the buttons at 90 and 142.
  const cloth =
    line('M0 -8v-14c16 -4 12 -22 0 -20q-7 1 -8 7', '#4a3d36', 3.4) +
    path('M-18 -6l-40 14l10 104l-26 152q74 16 148 0l-26 -152l10 -104l-40 -14z', lit('#dca86c', '#ab7039')) +
    path('M-18 -6h36l-18 84z', '#f6ead6') +
    half +
    `<g transform="scale(-1 1)">${half}</g>` +
    line('M4 84l4 184M-30 196l-8 68M40 196l8 68', '#925c2e', 2) +
    rect(-49, 106, 98, 14, 2, '#7d4a24') +
    rect(-10, 102, 20, 22, 4, '#f3d58a') +
    rect(-5, 107, 10, 12, 1, '#7d4a24') +
    path('M-22 -8q22 16 44 0l3 16q-24 18 -50 0z', '#b8352f') +
    path('M6 12l18 -4q14 36 34 62l-20 12q-22 -30 -32 -70', lit('#d9483a', '#9c2a28'))
  // The arch's radius of 132 is half its width, so its top is a half circle, and the coat hangs on
  // its middle, 168. At 0.9 the hem comes to 206 + 0.9 * 272, about 451, just clear of the band at
  // 454.
  return (
    back('#f6ecdc', '#e9d6ba') +
    path('M36 504V290a132 132 0 0 1 264 0v214z', down('#47707d', '#2a4a58')) +
    at(168, 206, cloth, 0.9) +
    each(
      [
        [36, 190],
        [300, 176],
        [296, 330],
        [40, 370],
        [282, 430],
        [26, 60],
      ],
      ([x, y], i) => turned(65 * i - 30, x!, y!, at(x!, y!, ginkgo, 1.3)),
    ) +
    word('秋序', 168, 76, 106, '#5a3320', SERIF) +
    rect(0, 454, 336, 50, 0, '#9c2f2a') +
    word('风起，添件大衣', 168, 478, 30, PAPER, SERIF)
  )
}

function camera(): string {
  // The 36 ribs stand 10° apart, between 58 and 65 from the centre: inside the dark disc of 66 and
  // outside the next one of 52.
  const lens =
    disc(4, 6, 76, '#17171f', { opacity: 0.4 }) +
    disc(0, 0, 74, lit('#f3f4f6', '#8a909c')) +
    disc(0, 0, 66, '#23242e') +
    times(36, i => turned(10 * i, 0, 0, rect(-1, -65, 2, 7, 0, '#555866'))) +
    disc(0, 0, 52, '#3a3c4a') +
    disc(0, 0, 45, ball('#4fc3e8', '#1f1f66')) +
    disc(0, 0, 26, ball('#6a4fc9', '#17173d')) +
    disc(0, 0, 12, '#12121f') +
    shine('M-34 -10a36 36 0 0 1 24 -24', 7, 0.8) +
    disc(20, 22, 5, PAPER, { opacity: 0.5 })
  // Strap, dials and hump go before the case, which covers their lower ends. The lens comes last;
  // set 14 down, its rim of 74 reaches 88, inside the case's foot at 90.
  const body =
    line('M-128 -40c-50 -40 -20 -110 -60 -130M128 -40c50 -30 20 -100 60 -120', '#8a4a2a', 11) +
    rect(-108, -88, 34, 18, 3, lit('#e6e8ec', '#9aa0ab')) +
    rect(76, -86, 20, 14, 4, '#e8452f') +
    path('M-52 -70l18 -36h68l18 36z', lit('#f6f7f9', '#aab0bb')) +
    rect(-18, -97, 36, 16, 3, '#2f3f5c') +
    rect(-132, -74, 264, 164, 20, lit('#f3f4f6', '#9da3af')) +
    rect(-132, -34, 264, 104, 0, lit('#3a3b47', '#1f2029')) +
    rect(86, -62, 30, 18, 3, '#fff3c9') +
    disc(-104, -53, 7, '#e8452f') +
    shine('M-118 -68h50', 3, 0.9) +
    at(0, 14, lens)
  // The picture leaves margins of 6 on three sides and 18 at the foot. Nothing clips a scene, so
  // it has to stay within -34 to 34 across and -30 to 24 down.
  const print = (scene: string): string => rect(-40, -36, 80, 78, 2, PAPER) + scene
  const hills = print(
    rect(-34, -30, 68, 54, 0, '#9fd8f0') +
      disc(18, -14, 8, '#ffd23f') +
      path('M-34 24l22 -34l18 22l10 -10l18 22z', '#3f8a66'),
  )
  const flower = print(
    rect(-34, -30, 68, 54, 0, '#ffe3b0') + line('M0 0v23', '#3f8a66', 3) + blossom(0, -6, 16, '#e8597a'),
  )
  // The rings are filled discs, so they add up: one layer of 0.12 at the outside, three in the
  // middle, 1 - 0.88 ** 3 or about 0.32. The prints go before the camera, which overlaps them.
  return (
    back('#f2614a', '#c9333a') +
    times(3, i => disc(168, 300, 130 + 46 * i, '#ffd9a3', { opacity: 0.12 })) +
    turned(-14, 70, 408, at(70, 408, hills)) +
    turned(12, 268, 410, at(268, 410, flower)) +
    turned(-5, 168, 290, at(168, 292, body, 0.98)) +
    strewn([[272, 222, 3]], sparkle()) +
    word('拾帧', 168, 72, 108, PAPER) +
    word('随身相机', 168, 152, 30, '#ffe0b0') +
    word('留住这一刻', 168, 476, 32, PAPER)
  )
}

/**
 * A poster is drawn when its function is called, not when the module loads.
 */
export const POSTERS = {
  'fac-tea': tea,
  'fac-perfume': perfume,
  'fac-shoe': shoe,
  'fac-coffee': coffee,
  'fac-coat': coat,
  'fac-camera': camera,
}

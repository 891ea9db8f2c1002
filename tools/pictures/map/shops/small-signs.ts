// Light boxes of 256 × 64, whose names the game writes; banners of 96 × 288; door curtains of 128 × 86.
import { across, at, ball, disc, down, faint, line, lit, oval, path, rect, turned } from '../../brush'
import {
  blossom,
  column,
  each,
  grain,
  halo,
  leaf,
  nth,
  PAPER,
  rays,
  SERIF,
  SHADE,
  shine,
  sparkle,
  steam,
  strewn,
  teapot,
  times,
  wash,
  word,
} from './kit'

/**
 * The ground of a light box, covering its full size. It has to come first in the joined string:
 * SVG paints in document order, so a ground added later would hide the rim, the pattern and the
 * icon. The two colours are handed to wash in the order given.
 */
const face = (from: string, to: string): string => wash(256, 64, from, to)
/**
 * A thin frame set 5 units in from the edge: 5 + 246 = 251 leaves 5 on the right of 256, and 5 +
 * 54 = 59 leaves 5 below in 64. The fill is 'none' so that the face stays visible inside it. SVG
 * centres a stroke on its outline, so the 2-wide line covers units 4 to 6. Change the box size and
 * these four numbers have to follow.
 */
const rim = (colour: string, radius: number): string =>
  rect(5, 5, 246, 54, radius, 'none', { stroke: colour, 'stroke-width': 2 })
/** in the middle of the left quarter */
const icon = (...shapes: string[]): string => at(36, 32, shapes.join(''))

/**
 * Each entry is a function that returns markup, so a box is drawn only when called. The face comes
 * first and the icon last, since later shapes cover earlier ones. Shapes inside icon count from
 * (36, 32): the disc of radius 27 in 'box-foot' spans x 9 to 63 on the box. Shapes outside it use
 * box coordinates. In 'box-ktv' the square with i = 5 has column 2 and row 1, hence x 240 and y 50
 * − 5 − 8 = 37. The discs of 'box-nails' are centred on y 66, below the edge, so just their caps
 * from y 57 lie on the box.
 */
export const LIGHT_BOXES = {
  'box-ktv': () =>
    face('#3d1a5c', '#24103f') +
    rim('#e85aa8', 12) +
    times(9, i => rect(230 + (i % 3) * 5, 50 - 5 * Math.floor(i / 3) - (i % 3) * 4, 3, 3, 0, '#8a5fd9')) +
    icon(
      halo(0, 0, 30, '#e85aa8'),
      turned(
        35,
        0,
        0,
        path('M-6 -4h12l-3 28h-6z', across('#ffd0e6', '#d9609f')) +
          disc(0, -12, 11, ball('#fffdf8', '#9fa6c9')) +
          rect(-10, -8, 20, 3.5, 1, '#ffd23f'),
      ),
      line('M-15 -5v-14l7 3', '#6fe3f0', 2),
      disc(-18, -5, 3.6, '#6fe3f0'),
    ),
  'box-foot': () =>
    face('#5c3a24', '#3f2616') +
    grain(256, 64, '#24140a', 0.4) +
    icon(
      disc(0, 0, 27, '#a8352b'),
      path('M-9 -6c2 -8 18 -7 18 3c0 8 -5 10 -4 18c0 9 -12 9 -12 0c0 -6 4 -8 1 -12q-4 -4 -3 -9', '#f6dfb4'),
      each(
        [
          [-7, -16, 4],
          [0, -17, 2.8],
          [5.5, -15.5, 2.4],
          [10, -12.5, 2.1],
          [13, -8.5, 1.8],
        ],
        ([x, y, r]) => disc(x!, y!, r!, '#f6dfb4'),
      ),
    ),
  'box-mahjong': () =>
    face('#fbf6e3', '#ebe3c6') +
    rim('#2c6a3e', 2) +
    rect(5, 5, 64, 54, 2, '#2c6a3e') +
    icon(
      turned(
        -12,
        -12,
        0,
        rect(-24, -17, 25, 35, 4, '#e3dcc6') +
          strewn(
            [
              [-16, -8],
              [-12, 0],
              [-8, 8],
            ],
            disc(0, 0, 3.6, '#2f6da3'),
          ),
      ),
      turned(
        10,
        10,
        0,
        rect(-1, -16, 27, 37, 4, '#7fc48a') +
          rect(-3, -19, 27, 37, 4, PAPER) +
          word('中', 10.5, -1, 23, '#c9302a', SERIF),
      ),
    ),
  'box-tooth': () =>
    face('#fbfeff', '#e3f1f8') +
    path('M0 54q64 -8 128 2t128 -2v10H0z', '#a9dcef') +
    icon(
      rect(-27, -26, 54, 52, 16, lit('#55b4e8', '#2570b3')),
      path(
        'M0 -14c-18 -12 -22 6 -15 16c2 22 9 22 11 8q4 -8 8 0c2 14 9 14 11 -8c7 -10 3 -28 -15 -16',
        lit('#fffefa', '#d9eaf3'),
      ),
      at(17, -16, sparkle('#ffe98a'), 0.9),
    ),
  'box-billiard': () =>
    face('#1c7048', '#125233') +
    rect(0, 0, 256, 64, 0, 'none', { stroke: '#6b4226', 'stroke-width': 11 }) +
    strewn(
      [
        [6, 6],
        [250, 6],
        [6, 58],
        [250, 58],
        [128, 3],
        [128, 61],
      ],
      disc(0, 0, 5, '#1f1a1f'),
    ) +
    icon(
      line('M-24 20L28 -20', '#edc787', 3.4),
      disc(16, 11, 10, ball('#ff7a5c', '#b8241f')),
      disc(-5, -2, 18, ball('#5c5c6b', '#17171f')),
      disc(-6, -4, 9, PAPER),
      word('8', -6, -4, 15, '#17171f'),
    ),
  'box-gaming': () =>
    face('#13224a', '#0d1530') +
    line('M74 8h120l6 5h48M248 56h-100l-6 -5h-66', '#2f7fd9', 2) +
    disc(74, 8, 2.6, '#8fdcff') +
    disc(76, 51, 2.6, '#8fdcff') +
    icon(
      halo(0, 0, 32, '#2f9fff'),
      path('M-14 -14h28c10 0 16 26 10 30s-12 -8 -16 -8h-16c-4 0 -10 12 -16 8s0 -30 10 -30', lit('#b4f0ff', '#3f9fe8')),
      line('M-17 -3h10M-12 -8v10', '#13224a', 3.2),
      disc(9, -1, 2.8, '#e8457a'),
      disc(15, -6, 2.8, '#ffd23f'),
    ),
  'box-nails': () =>
    face('#fff0f2', '#fbd9e2') +
    times(16, i => disc(8 + 16 * i, 66, 9, '#f0a9c0')) +
    strewn(
      [
        [240, 14, 0.8],
        [230, 24, 0.4],
      ],
      sparkle('#e08aa8'),
    ) +
    icon(
      rect(-15, -25, 10, 22, 3, across('#f3d58a', '#b9853a')),
      path('M-17 -3h14q12 10 7 24h-28q-5 -14 7 -24', lit('#f2668f', '#a8285a')),
      shine('M-19 6q-3 5 -2 10', 2),
      turned(14, 18, 10, rect(11, -14, 15, 38, 7.5, '#f3c4a3') + rect(13, -18, 11, 19, 5.5, '#c9336b')),
    ),
  'box-gym': () =>
    face('#f8f6f0', '#e3e0d8') +
    path('M0 0h76l-12 64H0z', '#2a2d36') +
    path('M76 0h6l-12 64h-6zM250 0h6v64h-18z', '#e8702a') +
    icon(
      turned(
        -25,
        0,
        0,
        rect(-27, -2.5, 54, 5, 2, '#d9dce3') +
          strewn(
            [
              [-17, 0],
              [10, 0],
            ],
            rect(0, -15, 7, 30, 2.5, lit('#ffa04f', '#d9591f')),
          ) +
          strewn(
            [
              [-23.5, 0],
              [18, 0],
            ],
            rect(0, -10, 5.5, 20, 2, '#e8702a'),
          ),
      ),
    ),
  'box-beer': () =>
    face('#3f2a1f', '#291a13') +
    grain(256, 64, '#6b4a30', 0.4, 9) +
    line('M0 21h256M0 43h256', '#1c110c', 1) +
    strewn(
      [
        [248, 10],
        [248, 54],
      ],
      disc(0, 0, 2, '#c9974a'),
    ) +
    icon(
      line('M10 -6h7q5 0 5 6v6q0 6 -5 6h-7', '#f3e3bd', 4),
      rect(-18, -14, 30, 38, 4, across('#ffcf4f', '#d9861f')),
      shine('M-11 -2v19M-3 -2v19M5 -2v19', 2, 0.4),
      strewn(
        [
          [-14, -15],
          [-4, -18, 1.2],
          [7, -15],
          [-15, -7, 0.6],
        ],
        disc(0, 0, 7, PAPER),
      ),
    ),
  'box-tea': () =>
    face('#edd9ae', '#dcc08a') +
    grain(256, 64, '#b08a4f', 0.45, 16) +
    rect(232, 40, 14, 14, 2, '#b8352b') +
    leaf(239, 52, 11, 15, '#edd9ae') +
    icon(at(-1, 23, teapot(ball('#5f8f66', '#27452f'), '#2f5238'), 1.3), steam(0, -12, 0.5, '#6b5533')),
  'box-bed': () =>
    face('#fff6dc', '#f6e6b9') +
    rect(0, 0, 70, 64, 0, down('#27477a', '#1a2f55')) +
    line('M70 6h186M70 58h186', '#c9a24f', 2.4) +
    icon(
      line('M-23 -6v26M-23 13h45v7', PAPER, 3.6),
      rect(-19, 0, 12, 8, 4, PAPER),
      path('M-5 -1h18q10 0 10 10h-28z', '#f3c45f'),
      path('M8 -25a9 9 0 1 0 9 12a8 8 0 0 1 -9 -12', '#ffe38a'),
      at(-8, -17, sparkle(), 0.45),
    ),
  'box-book': () =>
    face('#fffbea', '#f8efd0') +
    line('M70 12h186M70 52h186', '#bcd3e3', 1.2) +
    rect(0, 0, 70, 64, 0, lit('#ffd24f', '#f0a92f')) +
    icon(
      rect(-26, -10, 52, 31, 3, '#a8362b'),
      path('M0 -10q-10 -8 -23 -4v30q13 -4 23 3z', PAPER),
      path('M0 -10q10 -8 23 -4v30q-13 -4 -23 3z', '#ece3cf'),
      line('M-18 -6l12 2M-18 1l12 2M-18 8l12 2', '#8a98a6', 1.5),
      turned(35, 12, 4, rect(9, -26, 6, 26, 1, '#2f7fb8') + path('M9 0h6l-3 8z', '#6b4a30')),
    ),
}

/** Cloth with a hem at the top and soft folds. */
const banner = (from: string, to: string, hem: string, ...shapes: string[]): string =>
  wash(96, 288, from, to) +
  shapes.join('') +
  rect(0, 0, 96, 10, 0, hem) +
  faint(0.06, path('M14 10q10 140 -4 278h12q8 -150 -8 -278M74 10q-8 140 6 278h10q-6 -150 -16 -278', SHADE))

/**
 * Drawn around its own origin, with the stalk's end at y −30 and the tip at (−13, 22), so that a
 * flag can place, scale and turn it. 'flag-mala' uses the same string twice at scale 1.1 and leans
 * the two apart by −20 and 18 degrees. Before turning, the tip of the left one lies at 258 + 22 ×
 * 1.1 = 282.2, still above the banner's lower edge at 288; a larger scale or a lower place soon
 * uses up that margin.
 */
const CHILI =
  path('M-5 -20c12 -6 14 8 10 20q-4 14 -18 22c8 -16 0 -28 8 -42', lit('#ff5a3c', '#b81f1c')) +
  line('M0 -21q0 -7 6 -9', '#4f9a3f', 3.4) +
  shine('M-3 -13v10', 1.6)
/**
 * The origin is the middle of the flat base and the top is at y −25, so a point in a list says
 * where a bun sits, not where its centre is. 'flag-fresh' lists the bun at y 256 first and the two
 * at y 264 after it, which puts the front pair over the back one. The basket's rim begins at y 262
 * and is painted later, so it hides the lowest 2 units of the front pair and they seem to sit
 * inside.
 */
const BUN =
  path('M-15 0c-6 -14 6 -20 15 -25c9 5 21 11 15 25z', ball('#fffefa', '#e6d9c1')) +
  line('M0 -23l-7 9M0 -23v10M0 -23l7 9', '#cdb995', 1.1)
/**
 * A cup standing on its origin: 26 wide at the base on y 0 and 34 wide at y −48. The straw comes
 * first so that the lid covers its lower end, and the pearls come after the tea so that they show
 * in it. They fill a row of four, then a row of three shifted by half a step: i = 5 gives x −9 + 6
 * + 3 = 0 and y −11. The argument is used as a fill, and 'flag-half' passes gradients made by
 * down. There, at scale 0.92 from y 282, the straw ends near y 219 before turning, just below the
 * plate that ends at 216.
 */
const bubbleTea = (tea: string): string =>
  line('M3 -48l5 -20', '#7a3f8f', 4) +
  path('M-17 -48h34l-4 48h-26z', tea) +
  rect(-19, -52, 38, 6, 3, PAPER) +
  times(7, i => disc(-9 + 6 * (i % 4) + 3 * Math.floor(i / 4), -5 - 6 * Math.floor(i / 4), 2.6, '#3f2416')) +
  shine('M-12 -40l2 20', 2)

/**
 * Arguments run from back to front, so pots and baskets follow what stands in them. banner adds
 * the hem and the folds after these shapes: the hem hides whatever lies in the top 10 units, and
 * the folds tint lettering and drawings alike. 'flag-icecream' builds on this, as its discs of
 * radius 12 around y 8 reach y 20 and show below the hem as a scalloped edge. In 'flag-hotpot'
 * discs and letters share 46 + 62 × i, which gives 46, 108 and 170. The disc count is written by
 * hand, so a longer text would need more discs, and room for them above the pot.
 */
export const BANNERS = {
  'flag-new': () =>
    banner(
      '#1f8f80',
      '#136b66',
      '#ffd23f',
      column('新品上市', 48, 42, 44, PAPER),
      rays(48, 252, 46, 10, '#ffe98a', 0.35),
      rect(24, 244, 48, 34, 2, lit('#ffd95c', '#f0a52a')),
      rect(20, 234, 56, 12, 2, '#ffe48a'),
      rect(43, 234, 10, 44, 0, '#e8453a'),
      line('M48 233c-28 -4 -16 -26 0 0c16 -26 28 -4 0 0', '#e8453a', 4),
      strewn(
        [
          [14, 222, 0.8],
          [84, 226, 0.6],
        ],
        sparkle(),
      ),
    ),
  'flag-open': () =>
    banner(
      '#d92f28',
      '#a81c1c',
      '#f3c45f',
      line('M7 10v278M89 10v278', '#f3c45f', 2),
      column('盛大开业', 48, 42, 44, '#ffe7a0', SERIF),
      each([-70, -35, 0, 35, 70], degrees => leaf(48, 254, 40, degrees, '#4f9a55')),
      each(
        [
          [30, 242],
          [66, 242],
          [48, 230],
          [48, 248],
        ],
        ([x, y], i) => blossom(x!, y!, 11, nth(['#ffd9e0', '#ffd23f', PAPER], i), '#e8702a'),
      ),
      path('M26 256h44l-9 26h-26z', lit('#f3c96b', '#b9802f')),
      line('M30 264h36M33 273h30', '#96611f', 1.4),
    ),
  'flag-half': () =>
    banner(
      '#ffe9d6',
      '#ffc9c0',
      '#e8597a',
      column('第二杯', 48, 32, 32, '#6b3a24'),
      rect(16, 120, 64, 96, 14, '#e0406b'),
      column('半价', 48, 145, 42, PAPER),
      turned(-8, 28, 282, at(28, 282, bubbleTea(down('#e9c49a', '#b9814f')), 0.92)),
      turned(8, 68, 282, at(68, 282, bubbleTea(down('#cfe39a', '#86b45a')), 0.92)),
    ),
  'flag-fresh': () =>
    banner(
      '#fff3cf',
      '#ffdc8f',
      '#b8622a',
      column('新鲜出炉', 48, 40, 43, '#8a3a17', SERIF),
      disc(48, 262, 52, '#e8862f'),
      steam(48, 232, 0.8),
      strewn(
        [
          [48, 256],
          [30, 264],
          [66, 264],
        ],
        BUN,
      ),
      rect(10, 262, 76, 20, 4, lit('#ecc787', '#b98647')),
      line('M11 269h74M11 276h74', '#96692f', 1.4),
    ),
  'flag-mala': () =>
    banner(
      '#33262a',
      '#1f171c',
      '#d9362a',
      path(
        'M0 288v-56q12 10 14 -16q12 22 20 -2q8 18 16 -4q6 24 18 4q4 22 14 2q4 16 14 14v58z',
        down('#ffb82f', '#f07a1f'),
      ),
      column('麻辣', 48, 42, 46, '#ff6247'),
      column('鲜香', 48, 140, 42, PAPER),
      turned(-20, 34, 256, at(34, 258, CHILI, 1.1)),
      turned(18, 64, 258, at(66, 260, CHILI, 1.1)),
    ),
  'flag-hotpot': () =>
    banner(
      '#8f1f1f',
      '#661417',
      '#2a1c1c',
      times(3, i => disc(48, 46 + 62 * i, 30, '#fbe9c4')),
      each([...'老火锅'], (letter, i) => word(letter, 48, 46 + 62 * i, 42, '#7d1719', SERIF)),
      path('M34 266h28l6 16h-40z', '#b9752f'),
      path('M12 246q4 24 36 24t36 -24z', lit('#f6c46b', '#b8702a')),
      oval(48, 246, 37, 9, '#ffdf96'),
      oval(48, 246, 32, 6.5, '#e0401f'),
      path('M38 248l4 -30h12l4 30q-10 4 -20 0', across('#ffdc8f', '#b8702a')),
      steam(22, 236, 0.6),
      steam(75, 236, 0.6),
    ),
  'flag-sale': () =>
    banner(
      '#ffe23f',
      '#ffc61f',
      '#d92f28',
      column('今日', 48, 36, 36, '#2a2630'),
      column('特价', 48, 124, 56, '#d4231f'),
      leaf(68, 252, 36, 20, '#3f9447'),
      disc(30, 246, 13, ball('#ff7a5c', '#c92a24')),
      disc(52, 243, 13, ball('#ffb84f', '#ef7214')),
      disc(68, 251, 10, ball('#b4dc6b', '#5f9f3a')),
      path('M12 254h72l-8 28h-56z', lit('#2f8f6b', '#1c664f')),
      shine('M28 261l2 14M41 261l1 14M55 261l-1 14M68 261l-2 14', 3),
    ),
  'flag-icecream': () =>
    banner(
      '#c9f0f8',
      '#86d0ea',
      '#f58fb0',
      times(4, i => disc(12 + 24 * i, 8, 12, nth(['#f58fb0', PAPER], i))),
      column('冰淇淋', 48, 48, 42, '#1c5594'),
      path('M28 232h40l-20 52z', lit('#f6cd82', '#c98f42')),
      line('M34 238l20 26M46 234l14 18M62 238l-20 26M50 234l-14 18', '#b0772f', 1.2),
      disc(36, 222, 16, ball('#ffd0dc', '#f0709a')),
      disc(60, 222, 16, ball('#a8704a', '#66391f')),
      disc(48, 198, 17, ball('#fffefa', '#f3e0b4')),
      disc(50, 178, 5.5, '#d92f3f'),
      strewn(
        [
          [14, 190, 0.7],
          [82, 256, 0.8],
        ],
        sparkle(),
      ),
    ),
}

/** Three cloths: the character has the middle one to itself. */
const curtain = (from: string, to: string, ...shapes: string[]): string =>
  wash(128, 86, from, to) +
  shapes.join('') +
  faint(
    0.08,
    times(6, i => path(`M${8 + 21 * i} 0l-3 86h7z`, SHADE)),
  ) +
  rect(0, 0, 128, 8, 0, SHADE, { opacity: 0.2 })

/**
 * A third of 128 is about 42.7, so the middle cloth runs from x 42.7 to 85.3, and a character of
 * size 40 centred on x 64 fills 44 to 84. Pictures keep to the sides, like the bowl from x 6 to
 * 38, while grounds and borders may cross all three cloths. Repeated borders have to end exactly
 * at 128: eight waves of 16 in 'noren-mian', sixteen points of 8 in 'noren-fu'. curtain lays its
 * folds and the dark strip at the top over all of this, so colours given here come out slightly
 * darker where those fall.
 */
export const CURTAINS = {
  'noren-mian': () =>
    curtain(
      '#2a4a80',
      '#1c335c',
      word('面', 64, 42, 40, PAPER, SERIF),
      path('M6 46h32q-2 16 -16 16t-16 -16', PAPER),
      steam(22, 42, 0.7),
      line('M92 26l30 -4M92 31h30', PAPER, 1.8),
      times(4, i => line(`M${100 + 4 * i} 27q-4 14 0 20t0 14`, '#f3dc9f', 2)),
      times(8, i => line(`M${16 * i} 82a8 8 0 0 1 16 0M${16 * i + 4} 82a4 4 0 0 1 8 0`, '#a9c0e3', 1.2)),
    ),
  'noren-cha': () =>
    curtain(
      '#ece6cc',
      '#d9d3b0',
      path('M0 76q20 -20 40 -6t44 0t44 -6v22H0z', '#7d9f6b'),
      path('M0 82q40 -12 70 -2t58 -4v10H0z', '#4a7550'),
      word('茶', 64, 38, 40, '#27452f', SERIF),
      at(21, 54, teapot('#8a4a2f', '#6b3620'), 0.8),
      line('M106 58q-3 -14 3 -28', '#4a7550', 1.6),
      leaf(105, 50, 17, -50, '#5f9455'),
      leaf(106, 43, 17, 55, '#4a7f4a'),
      leaf(108, 33, 15, 8, '#78a85f'),
    ),
  'noren-jiu': () =>
    curtain(
      '#4a2f26',
      '#33201c',
      path('M64 14l28 30l-28 30l-28 -30z', '#c9362a'),
      word('酒', 64, 43, 33, '#fff0d1', SERIF),
      path('M13 34h14v5c14 8 8 24 1 28h-16c-7 -4 -13 -20 1 -28z', lit('#d9a866', '#96632f')),
      path('M10 28h20l-3 9h-14z', '#c9362a'),
      disc(108, 56, 12, '#e0b05f'),
      disc(108, 39, 8, '#e0b05f'),
      rect(106, 25, 4, 8, 1, '#96632f'),
      line('M101 45h14l5 8', '#c9362a', 2),
      line('M0 79h128', '#d9a866', 2),
    ),
  'noren-fu': () =>
    curtain(
      '#c9302a',
      '#a31f1f',
      disc(64, 44, 25, '#f6cf6b'),
      word('福', 64, 43, 35, '#a31f1f', SERIF),
      line('M2 70q14 -14 16 -34M12 56l16 -6M126 18q-16 10 -18 40M114 32l-12 -4', '#5c1a17', 2),
      each(
        [
          [18, 34],
          [29, 50],
          [10, 54],
          [101, 28],
          [108, 58],
          [116, 42],
        ],
        ([x, y]) => blossom(x!, y!, 6, '#ffe9d6'),
      ),
      times(16, i => path(`M${8 * i} 86l4 -8l4 8z`, '#f6cf6b')),
    ),
}

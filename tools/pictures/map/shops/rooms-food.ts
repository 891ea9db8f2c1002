// The back walls of shops that sell food and drink.
import { across, at, ball, disc, down, faint, ground, line, lit, oval, path, rect, turned } from '../../brush'
import {
  apron,
  BRASS,
  bottle,
  counter,
  cup,
  GOODS,
  keeper,
  OAK,
  packet,
  room,
  STEEL,
  shelf,
  stool,
  tiles,
  tube,
  WALNUT,
} from './fittings'
import {
  blossom,
  each,
  lantern,
  leaf,
  nth,
  PAPER,
  pendant,
  potted,
  shine,
  steam,
  steamer,
  strewn,
  teapot,
  times,
} from './kit'

/**
 * Builds the scenes as strings of SVG marks, one function per room, with no arguments and no
 * shared state. Each function first prepares the wares it repeats, then hands room three colours
 * and the pieces in painting order. Later marks cover earlier ones, so a keeper is passed before
 * the counter that hides the lower body, and glass or fronts come after what they cover. Wares
 * drawn here for shelves stand on y 0 and rise into negative y, which lets shelf and at place or
 * enlarge them without lifting them off the board. The table at the end ties each room key to its
 * function.
 */
const cafe = () =>
  room(
    ['#e3b98a', '#c9935f', '#6b4730'],
    faint(
      0.3,
      times(48, i =>
        rect(
          16 + 26 * (i % 8) + 12 * (Math.floor(i / 8) % 2),
          16 + 14 * Math.floor(i / 8),
          23,
          11,
          1,
          nth(['#b8683f', '#cf8552', '#a85a38'], i * 5),
        ),
      ),
    ),
    rect(24, 26, 62, 46, 2, OAK),
    rect(27, 29, 56, 40, 1, '#2f3a38'),
    times(
      3,
      i => at(36, 40 + 12 * i, cup(PAPER), 0.85) + shine(`M46 ${37 + 12 * i}h${20 - 4 * i}M74 ${37 + 12 * i}h4`, 1.4),
    ),
    shelf(100, 50, 104, 8, i => (i < 4 ? packet(nth(['#7d4a2b', '#2f5f55'], i), 9, 16) : cup(PAPER)), WALNUT),
    keeper(142, 106, '#f3ead8', apron('#2f5f55')),
    counter(20, 104, 192, lit('#356b60', '#234a44'), '#ecd3a6'),
    line(
      times(15, i => `M${32 + 12 * i} 113v40`),
      '#1f403c',
      1,
    ),
    rect(36, 76, 58, 27, 4, STEEL),
    rect(36, 76, 58, 9, 3, '#c9432f'),
    rect(42, 89, 46, 12, 1, '#4a4d57'),
    strewn(
      [
        [53, 102],
        [76, 102],
      ],
      rect(-4, -14, 8, 4, 1, '#e3e7ea') + cup(PAPER),
    ),
    path('M100 72h14l-4 13h-6z', '#6b3f24'),
    rect(101, 85, 12, 18, 2, '#3a3640'),
    path('M172 103a15 17 0 0 1 30 0z', PAPER, { opacity: 0.5 }),
    rect(178, 94, 18, 9, 2, '#8a4a2f'),
    rect(178, 94, 18, 3, 1, '#ffe9d6'),
    rect(254, 52, 40, 36, 1, WALNUT),
    rect(257, 55, 34, 30, 0, '#f6ead0'),
    at(273, 81, cup('#a85a38'), 1.8),
    steam(273, 66, 0.35, '#a85a38'),
    ground(274, 160, 44, 4),
    line('M274 116v42m-10 0h20', '#3a3640', 3),
    rect(250, 112, 48, 4, 2, OAK),
    at(264, 112, cup(PAPER)),
    potted(284, 112, 0.55),
    stool(236, '#c9432f'),
    stool(312, '#c9432f'),
    pendant(228, 30, '#2f5f55'),
    pendant(308, 24, '#2f5f55'),
  )

function bakery(): string {
  // The crust runs from x -11 to 11 with both ends on y 0. The pale cuts must follow it in the
  // string, or the crust would cover them.
  const loaf =
    path('M-11 0c-2 -15 24 -15 22 0z', ball('#edb062', '#b06a2a')) +
    line('M-6 -7l3 3M-1 -9l3 4M4 -8l3 3', '#ffe9bd', 1.3)
  // Each pair is a centre x and a vertical radius. Using -r as the centre y makes every lobe touch
  // y 0: with r 5.5 the middle one is centred at -5.5 and spans -11 to 0. The list goes from the
  // outer ends inwards so that the tall middle lobe lies on top.
  const croissant = each(
    [
      [-8, 3],
      [8, 3],
      [-4.5, 4.5],
      [4.5, 4.5],
      [0, 5.5],
    ],
    ([x, r]) => oval(x!, -r!, 3.4, r!, ball('#f6c46f', '#c47a2a')),
  )
  // The three curves move 7, 6 and 7 across and -1, 0 and 1 down. They therefore end level with
  // the start at y -10, 20 units to the right, and the side can drop straight to the foot.
  const toast = path('M-10 0v-10q3 -6 7 -1q3 -5 6 0q4 -5 7 1V0z', down('#c47a33', '#f3cf8f'))
  // The index picks one of four icings and one of two toppings. Because 2 divides 4, an icing
  // keeps the same topping whenever the colours come round again. The toppings are centred at -13
  // with radius 2.2, so they dip below the cake's top edge at -12 and leave no gap.
  const cake = (i: number): string =>
    rect(-10, -12, 20, 12, 2, nth(['#fff3e0', '#6b3f2a', '#f8b4c4', '#b9d48a'], i)) +
    rect(-10, -7, 20, 2, 0, '#e9c48f') +
    strewn(
      [
        [-6, -13],
        [0, -13],
        [6, -13],
      ],
      disc(0, 0, 2.2, nth(['#d9363f', PAPER], i)),
    )
  // Bread shelves fall at y 52, 79, 106 and 133; the last holds four loaves at 1.2 times the size
  // instead of five. The three long loaves turn about the same point, 164 by 150, and reach down
  // to y 144 before turning, so the basket that starts at y 124 has to be painted after them to
  // hide their ends. In the glass case the lower shelf adds 2 to the cake index, so its row starts
  // with the third icing and does not repeat the one above.
  return room(
    ['#fff1d6', '#f6dcae', '#c9a06f'],
    tiles(76, 12, '#e6c896'),
    rect(18, 26, 126, 124, 3, OAK),
    rect(22, 30, 118, 112, 0, '#8a5a33'),
    each([loaf, croissant, toast, loaf], (bread, row) =>
      shelf(22, 52 + 27 * row, 118, row === 3 ? 4 : 5, () => at(0, 0, bread, row === 3 ? 1.2 : 1)),
    ),
    each([-14, -2, 11], (degrees, i) =>
      turned(
        degrees,
        164,
        150,
        rect(156 + 5 * i, 84, 7, 60, 3.5, across('#f0b96b', '#b8722f')) +
          line(
            times(3, k => `M${158 + 5 * i} ${94 + 9 * k}l3 -3`),
            '#ffe9bd',
            1.2,
          ),
      ),
    ),
    path('M150 124h30l-3 32h-24z', lit('#c9964f', '#8f6230')),
    line('M152 134h26M153 144h24', '#75491f', 1),
    keeper(
      258,
      96,
      PAPER,
      path('M-7 -45v-6c-8 -10 4 -12 7 -8c3 -4 15 -2 7 8v6z', '#fffefa') + path('M-5 -28h10l-5 7z', '#d9503f'),
    ),
    counter(190, 88, 132, lit('#f6c9c0', '#dc9f96'), PAPER),
    rect(195, 94, 122, 42, 2, '#fffbe9'),
    shelf(195, 112, 122, 5, cake, BRASS),
    shelf(195, 133, 122, 5, i => cake(i + 2), BRASS),
    pendant(204, 30, '#d98a4f'),
    pendant(304, 30, '#d98a4f'),
  )
}

function eatery(): string {
  // The fill colours only the contents; the bowl itself stays PAPER. The contents are an oval
  // centred on the rim at y -7, and the bowl is painted second to cover its lower half, leaving a
  // heap above the rim.
  const bowl = (fill: string): string => oval(0, -7, 9, 3.4, fill) + path('M-10 -7q2 7 10 7t10 -7z', PAPER)
  // The six menu panels are 47 wide at steps of 50, so the last one spans x 272 to 319. Bowls on
  // the counter are stacked 3.4 apart though each is 7 deep, which makes them look nested; the
  // fourth stands at 107 - 10.2 = 96.8. They are painted from the bottom up so that each covers
  // the one beneath. The three sticks start at y 100 or just below the holder's top edge at 99, so
  // the holder must come after them.
  return room(
    ['#fbf3e0', '#efe2c6', '#a8a08f'],
    tiles(66, 10, '#d6cbb0'),
    tube(40, 90),
    tube(210, 90),
    times(6, i =>
      at(
        22 + 50 * i,
        24,
        rect(0, 0, 47, 34, 2, nth(['#c9382a', '#e8a22f'], i)) +
          at(23, 25, bowl(nth(['#f6d47a', '#8f3f1f', '#6ba84f', '#f08a3c', '#a85a38', '#ffe9b0'], i)), 1.6) +
          shine('M10 29h27', 2, 0.9),
      ),
    ),
    keeper(112, 110, PAPER, apron('#c9382a') + rect(-8, -51, 16, 7, 2, PAPER)),
    counter(18, 108, 176, STEEL, '#c4cbd1'),
    line('M76 118v34M136 118v34', '#8a939b', 1),
    steamer(42, 107, 4),
    steamer(78, 107, 2),
    steam(78, 80, 0.7, '#b9b4a8'),
    rect(134, 84, 32, 23, 3, across('#dfe4e8', '#8a939b')),
    rect(131, 82, 38, 4, 2, '#b4bcc4'),
    line('M156 82l10 -16', '#6b5533', 2),
    steam(146, 79, 0.6, '#b9b4a8'),
    times(4, i => at(181, 107 - 3.4 * i, bowl('#e3dccb'))),
    ground(264, 160, 56, 4),
    line('M226 116v42M302 116v42', '#7d5236', 4),
    rect(216, 110, 96, 6, 1, OAK),
    at(238, 110, bowl('#e8923a')),
    at(290, 110, bowl('#f6d47a')),
    at(258, 110, bottle('#5c2f1c'), 0.9),
    line('M267 100l-2 -10M269 100v-11M271 100l2 -10', '#a8733f', 1),
    rect(265, 99, 8, 11, 1, '#3f8a66'),
    stool(246, '#d9402f'),
    stool(284, '#3f7fc9'),
  )
}

function restaurant(): string {
  // The origin lies near the neck, with the cord reaching up to y -22. Placed at y 66 the cord
  // starts at 44, exactly on the rail drawn across the window, so the rail and the placing height
  // must move together.
  const duck =
    line('M0 -22v14', '#d9d2c4', 1) +
    line('M0 -12q4 4 0 10', '#8f3a17', 3) +
    path('M0 -4c12 4 10 24 0 28c-10 -4 -12 -24 0 -28', ball('#e8862f', '#7d2a12')) +
    line('M-3 22l-2 6M3 22l2 6', '#7d2a12', 2) +
    shine('M-4 4v8', 1.2)
  // Heights here are already room heights, with the legs ending on the floor at y 160. Only x is
  // relative, which is why the chair is placed with a y of 0.
  const chair = line('M-8 160V104h16v56M-8 132h16M0 104v28', '#3f2016', 2.6)
  // Like the chair, this group is centred on x 0 but uses room heights, so a y other than 0 would
  // move it off the floor. The chairs come first and the cloth overlaps their inner edges
  // slightly. The whole group reaches 50 to either side, so centres at 166 and 272 leave 6 units
  // between the two sets.
  const table =
    strewn(
      [
        [-42, 0],
        [42, 0],
      ],
      chair,
    ) +
    ground(0, 160, 40, 4) +
    path('M-32 116h64l3 36h-70z', lit('#fff3dc', '#dcc49a')) +
    oval(0, 116, 32, 5, PAPER) +
    path('M-12 106q2 10 12 10t12 -10z', lit('#f6c46b', '#b8702a')) +
    oval(0, 106, 12, 2.6, '#d9401f') +
    steam(0, 102, 0.55) +
    oval(-22, 115, 6, 2, '#e0706b') +
    oval(22, 115, 6, 2, '#6ba84f')
  // The closing arc of the hills has radius 36, the same as the inner disc centred at 218 by 62,
  // and its ends lie almost on that disc's edge. Changing the disc's size or place means reworking
  // the hills, or they will spill over the frame.
  return room(
    ['#b8432f', '#8a2a22', '#4f3026'],
    rect(18, 34, 84, 72, 2, WALNUT),
    rect(22, 38, 76, 64, 0, down('#ffdf96', '#f5a84a')),
    line('M22 44h76', '#6b4a30', 2),
    strewn(
      [
        [36, 66],
        [60, 66],
        [84, 66],
      ],
      duck,
    ),
    counter(18, 106, 84, WALNUT, BRASS),
    rect(26, 118, 68, 30, 0, 'none', { stroke: BRASS }),
    disc(218, 62, 40, '#52281a'),
    disc(218, 62, 36, down('#fff0c9', '#f3cf8a')),
    path('M187 80l18 -30l12 18l10 -12l22 24a36 36 0 0 1 -62 0', '#8a9a7d'),
    disc(232, 44, 6, '#d9503f'),
    line('M196 84h18m8 4h16', '#fff0c9', 1.6),
    strewn(
      [
        [166, 0],
        [272, 0],
      ],
      table,
    ),
    lantern(136, 38),
    lantern(298, 38),
  )
}

function market(): string {
  // The position in this list is the shelf row, from y 57 down in steps of 22. Each entry gets the
  // place along a shelf of twelve and divides it to make blocks of equal goods: pairs with i >> 1,
  // threes with i / 3 rounded down, fours with i >> 2. Place 5 is thus in pair 2, three-block 1
  // and four-block 1, counting from 0.
  const wares = [
    (i: number) => packet(nth(GOODS, i >> 1), 10, 17),
    (i: number) => bottle(nth(['#7d3a1f', '#e8b42f', '#3f9a6b'], Math.floor(i / 3))),
    (i: number) => path('M-5 0l1 -8l-1 -8h10l-1 8l1 8z', nth(GOODS, 4 + (i >> 1))) + disc(0, -8, 2.6, PAPER),
    (i: number) =>
      packet(nth(GOODS, 2 + Math.floor(i / 3)), 9, 8) + at(0, -8.5, packet(nth(GOODS, 2 + Math.floor(i / 3)), 9, 8)),
    (i: number) => packet(nth(['#f3e6c9', '#3f7fc9', '#e0503f'], i >> 2), 11, 15),
  ]
  // x and y give the crate's top left corner. Nine fruits form a row of five and, 5 units higher
  // and shifted by half a step, a row of four: fruit 7 lands at x + 22.5 and y - 7. The crate is
  // painted last to hide the bottoms of the front row.
  const crate = (x: number, y: number, fruit: string): string =>
    times(9, i => disc(x + 5 + 7 * (i % 5) + 3.5 * Math.floor(i / 5), y - 2 - 5 * Math.floor(i / 5), 4, fruit)) +
    rect(x, y, 38, 12, 1, OAK) +
    rect(x + 13, y + 3, 12, 6, 1, PAPER)
  // In the cooler the colour index is the row plus i >> 2, so four bottles share one colour and
  // the remaining three take the next. Row 3 reaches index 4 in a list of four and needs nth to
  // wrap. The door bars follow the shelves so that they lie in front of the bottles. Crates are 38
  // wide at steps of 40, in two columns and three rows; the last sits at 287 by 134.
  return room(
    ['#f8fbf3', '#e6eee0', '#cfd3c9'],
    rect(14, 20, 313, 9, 0, '#2f9463'),
    rect(14, 29, 313, 2, 0, '#f3b63a'),
    tube(36, 100),
    tube(204, 100),
    rect(18, 36, 146, 116, 1, '#cfd6cf'),
    each(wares, (ware, row) => shelf(20, 57 + 22 * row, 142, 12, ware, PAPER)),
    rect(170, 36, 70, 118, 3, '#2f6fb3'),
    rect(174, 46, 62, 100, 1, down('#effcff', '#bfe6f5')),
    times(4, row =>
      shelf(
        174,
        68 + 24 * row,
        62,
        7,
        i => bottle(nth(['#f08a3c', '#5fb4e0', '#5aa84f', '#8a3a2a'], row + (i >> 2))),
        PAPER,
      ),
    ),
    line('M205 46v100M201 88v16M209 88v16', '#2f6fb3', 2),
    path('M248 156l4 -72h68l4 72z', '#3f7d55'),
    each(
      [
        ball('#ff7a5c', '#c92a24'),
        ball('#ffb84f', '#ef7214'),
        ball('#c4e37a', '#5f9f3a'),
        ball('#fff08a', '#e8b92a'),
        ball('#b47ad0', '#63357d'),
        ball('#ffc4b0', '#ee7f78'),
      ],
      (fruit, i) => crate(247 + 40 * (i % 2), 82 + 26 * (i >> 1), fruit),
    ),
    line('M286 31v14', '#6b7470', 1),
    rect(268, 44, 36, 18, 3, '#ffd83f'),
    disc(286, 54, 5.5, '#d9362a'),
    leaf(286, 49, 6, 40, '#2f9463'),
  )
}

function traditional(): string {
  // Unlike the shelf wares, a drawer hangs down from its top left corner at 0, 0, because it is
  // placed on a grid.
  const drawer =
    rect(0, 0, 17, 14, 1, lit('#b0703c', '#8a4f28')) + rect(4, 2.5, 9, 4, 0, '#f3e3bd') + disc(8.5, 10, 1.5, '#f0c96b')
  // The lid spans y -22 to -19 and is painted over the neck, whose top is at -20, so the two join
  // without a gap.
  const porcelain =
    path('M-5 -20h10v3c8 4 6 13 2 17h-14c-4 -4 -6 -13 2 -17z', lit('#fffefa', '#cfd9e3')) +
    rect(-6, -22, 12, 3, 1.5, '#2f5a9f') +
    blossom(0, -9, 4.4, '#2f5a9f', PAPER)
  const caddy =
    rect(-7, -18, 14, 18, 2, across('#4f8a66', '#2a543f')) +
    rect(-7, -18, 14, 4, 1, BRASS) +
    rect(-3, -12, 6, 9, 0, '#d9483a')
  // The body is 20 wide at the mouth and 26 at the foot. The red cover starts at y -35, one unit
  // below the mouth, and overhangs it by 3 on each side. It must follow the body to hide the
  // opening.
  const crock =
    path('M-10 -36h20c14 10 10 28 3 36h-26c-7 -8 -11 -26 3 -36z', ball('#9a6238', '#472816')) +
    path('M-13 -35q13 -14 26 0z', '#c9362a') +
    path('M0 -26l8 9l-8 9l-8 -9z', '#d9483a')
  // The 49 drawers fill seven rows of seven. The last, i 48, starts at 135.5 by 124.4 and ends at
  // 152.5 by 138.4, inside the cabinet that ends at 156 by 150. The dashes, 10 long with gaps of
  // 2.6, turn two plain lines into jointed stems, counted from the foot because the lines are
  // drawn upwards. The leaves use x 183 or 192 to stay on those stems.
  return room(
    ['#e9cf9c', '#d3ae73', '#6f665c'],
    rect(18, 22, 138, 128, 1, '#52301c'),
    times(49, i => at(21.5 + 19 * (i % 7), 26 + 16.4 * Math.floor(i / 7), drawer)),
    rect(172, 22, 32, 66, 0, '#f8efd6'),
    line('M170 22h36M170 88h36', '#52301c', 2.6),
    line('M183 82V32M192 82V46', '#4f7550', 1.6, { 'stroke-dasharray': '10 2.6' }),
    each(
      [
        [183, 42, 60],
        [183, 52, -70],
        [192, 56, 110],
        [183, 36, -40],
        [192, 68, 60],
      ],
      ([x, y, degrees]) => leaf(x!, y!, 11, degrees!, '#3f6344'),
    ),
    rect(242, 22, 80, 84, 1, '#52301c'),
    rect(245, 25, 74, 78, 0, '#a8763f'),
    shelf(245, 50, 74, 3, () => porcelain, '#52301c'),
    shelf(245, 76, 74, 4, () => caddy, '#52301c'),
    shelf(245, 102, 74, 3, () => disc(0, -10, 10, '#f3e6c6') + rect(-3, -13, 6, 6, 0, '#b8352b'), '#52301c'),
    lantern(223, 36, 0.9),
    counter(96, 114, 140, lit('#8f3f26', '#5f2617'), '#3f2016'),
    times(3, i => rect(104 + 43 * i, 125, 38, 24, 3, 'none', { stroke: '#c98f4f' })),
    at(204, 113, teapot('#a85433', '#7d3a20'), 0.8),
    at(226, 113, cup(PAPER), 0.8),
    rect(154, 100, 30, 13, 1, '#3f2016'),
    times(14, i => disc(158 + 3.7 * (i % 7), 104 + 5.4 * Math.floor(i / 7), 1.5, '#ecc787')),
    strewn(
      [
        [264, 159],
        [302, 160, 1.15],
      ],
      crock,
    ),
  )
}

/**
 * The values are the functions themselves, so looking up a key draws nothing until the result is
 * called.
 */
export const FOOD = {
  'in-cafe': cafe,
  'in-bakery': bakery,
  'in-eatery': eatery,
  'in-restaurant': restaurant,
  'in-market': market,
  'in-traditional': traditional,
}

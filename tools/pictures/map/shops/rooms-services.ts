// The back walls of shops that serve.
import { at, ball, disc, down, ground, line, lit, oval, path, rect, turned } from '../../brush'
import { BRASS, counter, keeper, OAK, room, screen, shelf, tube, WALNUT } from './fittings'
import { blossom, each, halo, nth, PAPER, potted, shine, strewn, times } from './kit'

/**
 * Composes the walls of four service shops, each as one string of SVG marks returned by a function
 * that takes no arguments. Local helpers draw what repeats within a room, such as cabinets,
 * notices, desks or clocks, and derive colours and positions from an index, so the same picture
 * comes out on every run. The pieces go to room from back to front; a keeper therefore precedes
 * the counter, and things standing on the counter follow it. The exported table links the room
 * keys to these functions without calling them.
 */
function pharmacy(): string {
  const tints = ['#4fa3d9', '#58b88a', '#f0a04a', '#e8747a']
  // Shelf only supplies the place along the board, so the inner arrow adds the row before calling
  // ware. The four boards lie at y 55, 77, 99 and 121, inside the pale panel that ends at 124.
  // Everything is relative to x, so one helper serves both sides of the room.
  const cabinet = (x: number, ware: (i: number, row: number) => string): string =>
    rect(x, 26, 104, 124, 2, '#3fa377') +
    rect(x + 3, 36, 98, 88, 0, '#dcece6') +
    times(4, row => shelf(x + 3, 55 + 22 * row, 98, 7, i => ware(i, row), PAPER)) +
    times(3, i => rect(x + 4 + 33 * i, 128, 30, 18, 1, '#f3faf6') + rect(x + 14 + 33 * i, 133, 10, 2, 1, '#3fa377'))
  // The stripe moves down 3 units per row and starts again after three: rows 0 and 3 have it at
  // -13, row 1 at -10, row 2 at -7. The tint changes after every second carton. In row 2, carton 5
  // asks for index 4 of four tints, so nth has to wrap.
  const carton = (i: number, row: number): string =>
    rect(-6, -13, 12, 13, 0.6, '#fffefa') + rect(-6, -13 + 3 * (row % 3), 12, 4.4, 0, nth(tints, row + (i >> 1)))
  // Glass, cap and label take their colours from different sums, which keeps the rows from looking
  // alike. The body changes after four jars, the cap with each row and the label with each jar.
  // The cap ends at -11.6, just below the body's top at -12, so no slit shows between them.
  const jar = (i: number, row: number): string =>
    rect(-4.5, -12, 9, 12, 2, nth(['#9a5f2a', '#fffefa'], row + Math.floor(i / 4))) +
    rect(-3.5, -15, 7, 3.4, 1, nth(tints, row)) +
    rect(-4.5, -8, 9, 4, 0, nth(tints, i))
  // The cross and its halo share the centre 170 by 38. The counter runs from x 112 to 228 and
  // overlaps the cabinets by 10 and 9 units, so it has to come after both. The capsule turns about
  // its own centre, 170 by 134, and its green half uses the same corner radius of 7 as the yellow
  // shape beneath.
  return room(
    ['#f6fcf8', '#e0f0e8', '#c4d6cf'],
    tube(30, 80),
    tube(230, 80),
    cabinet(18, carton),
    cabinet(219, jar),
    halo(170, 38, 34, '#7fe8b0'),
    path('M164 20h12v12h12v12h-12v12h-12v-12h-12v-12h12z', lit('#3fc487', '#1f8f5c')),
    keeper(
      170,
      112,
      '#fffefa',
      path('M-5 -28h10l-5 12z', '#58b88a') + line('M0 -16V0', '#cfdcd6', 1) + rect(5, -17, 5, 3, 0, '#4fa3d9'),
    ),
    counter(112, 110, 116, lit('#fffefa', '#dce8e3'), '#3fa377'),
    screen(206, 109, 22),
    potted(130, 109, 0.6, PAPER),
    turned(-30, 170, 134, rect(154, 127, 32, 14, 7, '#f0c44a') + path('M170 127h-9a7 7 0 0 0 0 14h9z', '#3fa377')),
  )
}

function agency(): string {
  // Notices fill a grid of three by three. The row is added to the colour index but not to the
  // picture index; both lists hold three entries, so without that shift a picture would have the
  // same background in every row. Notice 4 sits at 49 by 62 with the second picture on the third
  // colour. The pictures rest on y 14, the lower edge of the coloured field.
  const notice = (i: number): string =>
    at(
      26 + 23 * (i % 3),
      34 + 28 * Math.floor(i / 3),
      rect(0, 0, 19, 24, 1, PAPER) +
        rect(2, 2, 15, 12, 0, nth(['#a9d8f0', '#ffd9a8', '#bfe3c4'], i + Math.floor(i / 3))) +
        path(nth(['M4 14v-5l5 -4l6 4v5z', 'M5 14V4h5v4h4v6z', 'M2 14l5 -8l4 5l2 -2l4 5z'], i), '#4a6b8f') +
        line('M3 17h12', '#8a98a6', 1) +
        line('M3 21h7', '#d9503f', 1.4),
    )
  // The bar heights appear twice because each bar must start at 58 minus its height to stand on
  // the line y 58. The last is 30 high and starts at 28. Both lists have to be changed together,
  // or the bars will no longer share a base.
  return room(
    ['#f3f6fa', '#dfe6ee', '#aab2bc'],
    tube(30, 60),
    tube(130, 80),
    tube(250, 60),
    rect(21, 28, 75, 92, 2, '#33557d'),
    times(9, notice),
    rect(108, 22, 126, 124, 0, down('#2a4f85', '#1d3a66')),
    times(6, i =>
      rect(
        138 + 11 * i,
        58 - nth([8, 13, 11, 19, 23, 30], i),
        7,
        nth([8, 13, 11, 19, 23, 30], i),
        1,
        i === 5 ? '#f3c45f' : '#8fb9e8',
      ),
    ),
    keeper(148, 112, '#aebfd6', path('M-5 -28h10l-5 14z', PAPER) + line('M0 -26v10', '#c9433a', 2)),
    counter(104, 110, 134, lit('#fffefa', '#d6dde6'), OAK),
    rect(104, 138, 134, 4, 0, '#2a4f85'),
    screen(196, 109, 28),
    rect(114, 104, 16, 5, 1, '#f3c45f'),
    disc(284, 44, 13, '#33557d'),
    disc(284, 44, 11, PAPER),
    line('M284 37v7l5 3', '#33333f', 1.4),
    times(2, i => rect(248 + 25 * i, 108, 22, 22, 4, '#4f86c4') + rect(247 + 25 * i, 130, 24, 6, 3, '#35669f')),
    line('M252 137v20M290 137v20', '#6b747d', 2),
    potted(311, 158, 1.35, PAPER),
  )
}

function studio(): string {
  // The neck runs down to y 0 and is painted first, so the upper body disc, which begins at -10,
  // covers its end.
  const guitar =
    line('M0 -34V0', '#52321f', 3.4) +
    rect(-3, -40, 6, 8, 1, '#e9c48f') +
    disc(0, -2, 8, '#f0a04a') +
    disc(0, 11, 11, ball('#f6b45c', '#c9662a')) +
    disc(0, 1, 3.4, '#3f2416') +
    rect(-4, 12, 8, 2, 0, '#3f2416')
  // x is relative to the middle of the desk, while heights belong to the room: the screen stands
  // at y 110, the top of the long table. For that reason it is placed with y 0. The chair comes
  // last, in front of the screen, and sits 10 units to the right so that much of the picture stays
  // in view.
  const desk = (picture: string, chair: string): string =>
    halo(0, 90, 32, '#6fd3ff') +
    screen(0, 110, 40, picture) +
    path('M-17 101l9 -11l7 7l7 -10l11 14z', '#272163', { opacity: 0.7 }) +
    line('M10 140v16m-10 2h20', '#17172b', 3) +
    rect(-2, 106, 24, 34, 8, '#22223a') +
    rect(7, 108, 6, 30, 3, chair)
  // The plates are painted over the ends of the bar and stand on y 0, so the scale of 1.2 on the
  // lower shelf keeps them on the board.
  const weight =
    rect(-9, -6, 18, 2.4, 0, '#c4cbd6') +
    strewn(
      [
        [-9, 0],
        [4, 0],
      ],
      rect(0, -10, 5, 10, 1.5, '#f08a3c'),
    )
  // Each neon line is drawn twice, first 7 wide at an opacity of 0.2 for the glow, then 2 wide at
  // full strength. Both paths end at x 323, although their bends start at different places. The
  // desks stand 53 apart.
  return room(
    ['#4a4699', '#35316f', '#2c2a4a'],
    each(
      [
        ['M18 24h120l14 14h40l14 -14h117', '#ff7ac4'],
        ['M18 32h116l14 14h48l14 -14h113', '#6fe3f5'],
      ],
      ([d, colour]) => line(d!, colour!, 7, { opacity: 0.2 }) + line(d!, colour!, 2),
    ),
    rect(18, 110, 162, 5, 1, '#dcdff0'),
    line('M22 115v42M176 115v42', '#8f93b8', 3),
    at(46, 0, desk(down('#6fe3f5', '#3f7fe0'), '#ff5a7a')),
    at(99, 0, desk(down('#ffd27a', '#ff6b9a'), '#4fd3e8')),
    at(152, 0, desk(down('#b4f59f', '#2fb49f'), '#ffd23f')),
    halo(212, 92, 36, '#ffb3d9'),
    at(212, 96, guitar, 1.1),
    rect(198, 126, 28, 30, 2, '#1f1f33'),
    disc(212, 144, 8, '#55557a'),
    disc(212, 144, 3, '#1f1f33'),
    rect(244, 44, 78, 66, 4, '#f3ecff'),
    rect(247, 47, 72, 60, 2, lit('#c9dcf5', '#8a9fd9')),
    shine('M258 78l22 -22M262 88l14 -14', 3),
    shelf(244, 128, 78, 3, () => weight, '#8f93b8'),
    shelf(244, 148, 78, 3, () => at(0, 0, weight, 1.2), '#8f93b8'),
    line('M245 122v36M321 122v36', '#8f93b8', 2.4),
  )
}

function hotel(): string {
  // The long hand points straight up on every clock and only the short one turns: 40, 150, 260 and
  // 370 degrees for the four places, the last being the same as 10.
  const clock = (i: number): string =>
    disc(0, 0, 8.4, BRASS) +
    disc(0, 0, 7, PAPER) +
    turned(110 * i + 40, 0, 0, line('M0 0v-4', '#33333f', 1.3)) +
    line('M0 0v-6', '#33333f', 0.9)
  // Drawn around x 0 and from the top of the room, so it is placed with y 0. The arms end at x
  // -20, -9, 9 and 20 on y 28, which is where the candles have their lower edge. Moving an arm
  // means moving its candle in the list below.
  const chandelier =
    halo(0, 34, 44, '#fff3c9') +
    line('M0 0v34M-20 28q2 14 20 6q18 8 20 -6M-9 28q2 8 9 6q7 2 9 -6', BRASS, 1.4) +
    each([-20, -9, 9, 20], x => oval(x, 24, 2.6, 4, '#fffef6')) +
    each([-14, 0, 14], x => path(`M${x} 38l2 4l-2 4l-2 -4z`, PAPER))
  // The sofa goes back, seat, arms, so the arms cover both ends of the seat. On the luggage
  // trolley the cases end at y 148, the top of its base plate, and they follow the brass frame so
  // as to stand in front of it.
  return room(
    ['#f6e3bd', '#e6c993', '#a8825c'],
    rect(100, 9, 140, 137, 0, WALNUT),
    line(
      times(13, i => `M${110 + 10 * i} 9v137`),
      '#3f2616',
      1,
      { opacity: 0.5 },
    ),
    halo(170, 60, 66, '#ffd98f'),
    times(4, i => at(128 + 28 * i, 36, clock(i))),
    keeper(176, 108, '#8f2f38', path('M-5 -28h10l-5 10z', PAPER) + rect(4, -18, 6, 2.4, 0, BRASS)),
    counter(104, 106, 132, lit('#fff8e9', '#dccbad'), '#3f3038'),
    line('M116 116l22 18l10 20M196 114l14 16l20 6', '#c4b08a', 0.8),
    rect(104, 149, 132, 4, 0, BRASS),
    path('M142 105a6 7 0 0 1 12 0z', BRASS),
    potted(220, 105, 0.6, PAPER),
    blossom(219, 87, 5, '#e87fa8'),
    at(54, 0, chandelier),
    rect(30, 60, 48, 32, 1, BRASS),
    rect(33, 63, 42, 26, 0, '#cfe0dc'),
    path('M33 89l13 -18l10 11l7 -7l12 14z', '#5f8582'),
    ground(54, 158, 38, 4),
    rect(24, 112, 60, 32, 8, lit('#3f7d73', '#28574f')),
    rect(26, 134, 56, 18, 3, '#4f9486'),
    strewn(
      [
        [18, 126],
        [80, 126],
      ],
      rect(0, 0, 10, 29, 4, '#2f665e'),
    ),
    turned(-12, 40, 126, rect(33, 119, 15, 15, 3, '#ecc46f')),
    at(286, 0, chandelier),
    line('M262 150V92a23 20 0 0 1 46 0v58', BRASS, 2.6),
    rect(258, 148, 54, 5, 2, '#8f2f38'),
    strewn(
      [
        [265, 157],
        [305, 157],
      ],
      disc(0, 0, 3.6, '#33333f'),
    ),
    rect(267, 112, 20, 36, 3, lit('#4f7fb3', '#2f5280')),
    line('M273 112v-8h8v8', '#33333f', 1.4),
    rect(287, 126, 18, 22, 3, lit('#c9803f', '#96582a')),
    shine('M273 118v24M281 118v24', 1, 0.3),
  )
}

export const SERVICES = { 'in-pharmacy': pharmacy, 'in-agency': agency, 'in-studio': studio, 'in-hotel': hotel }

// The four rooms before anything is bought: daylight from the left, a view, and a floor to put things on.
import { across, at, ball, disc, down, faint, inside, line, lit, oval, path, rect } from '../brush'
import { away, block, dark, gleam, haze, light, outline, type Point, ROOM, SHADE, solid, times, WALL } from './space'
import { BLUE, BRASS, CORAL, CREAM, LEAF, MUSTARD, OAK, TEAL, WALNUT } from './things'

const { left, right, foot } = WALL
const WHITE = '#fffaf0'
const SUN = '#fff3c8'
/** How far the floor and the side walls come towards the eye: past the edge of the picture. */
const NEAR = -0.7

/** A band along a side wall, between two heights at the back wall. */
const alongSide = (x: number, top: number, bottom: number, from = 0, to = NEAR): string =>
  outline(away(x, top, from), away(x, top, to), away(x, bottom, to), away(x, bottom, from))

/**
 * Depth 0 is the foot of the back wall, and negative depths come nearer. The corners are listed
 * going round the shape, so the outline doesn't cross itself.
 */
const onFloor = (x: number, width: number, from: number, to: number): string =>
  outline(away(x, foot, from), away(x + width, foot, from), away(x + width, foot, to), away(x, foot, to))

/** Boards or tiles, no two neighbours quite alike. */
function floor(colour: string, count: number, joints: (column: number) => number[]): string {
  const width = (right - left) / count
  const column = (i: number) => {
    // One entry more than the column has boards: two joints make three boards. Joints have to fall
    // from 0 towards NEAR, as each board lies between two neighbours in this list.
    const ends = [0, ...joints(i), NEAR]
    // A step to the next column changes the remainder by 2 and a step along the column by 3, so
    // the tint differs from that neighbour's: board 0 of column 0 gets 0, the board after it
    // 0.105, and board 0 of column 1 gets 0.07.
    return times(ends.length - 1, j =>
      path(onFloor(left + i * width, width, ends[j], ends[j + 1]), light(colour, ((i * 7 + j * 3) % 5) * 0.035), {
        stroke: dark(colour, 0.16),
        'stroke-width': 1.6,
      }),
    )
  }
  return times(count, column) + haze(700, foot, 900, 46, SHADE, 0.22) + haze(1280, 720, 620, 200, SHADE, 0.2)
}

/**
 * The first joint lies between -0.06 and -0.26 and the second between -0.38 and -0.56, so they
 * stay in order and short of NEAR in every column. Column 4 gets -0.16 and -0.47.
 */
const boards = (colour: string): string =>
  floor(colour, 20, i => [-0.06 - ((i * 3) % 5) * 0.05, -0.38 - (i % 3) * 0.09])

function walls(colour: string): string {
  // Keeps the left wall darker than the right one for whatever is painted on both. It is called
  // for the whole height and again for the skirting, the last 26 above the floor.
  const sides = (top: number, bottom: number, paint: string) =>
    path(alongSide(left, top, bottom), dark(paint, 0.16)) + path(alongSide(right, top, bottom), light(paint, 0.2))
  // The back wall is painted across the whole picture first; the side walls then cover its ends,
  // and the strip at the ceiling and the skirting come after them.
  return (
    rect(0, 0, ROOM.width, foot, 0, lit(light(colour, 0.28), dark(colour, 0.08))) +
    haze(420, 220, 560, 360, SUN, 0.4) +
    haze(right, 200, 130, 520, SHADE, 0.1) +
    sides(-20, foot, colour) +
    rect(left, 0, right - left, 12, 0, down(WHITE, dark(CREAM, 0.1))) +
    sides(foot - 26, foot, CREAM) +
    rect(left, foot - 26, right - left, 26, 0, down(WHITE, dark(CREAM, 0.1))) +
    line(`M${left} ${foot - 20}H${right}`, dark(CREAM, 0.14), 1.5)
  )
}

const cloud = (x: number, y: number, k: number): string =>
  at(x, y, faint(0.85, oval(0, 0, 44, 11, '#fff') + oval(16, -10, 24, 13, '#fff') + oval(-14, -7, 20, 10, '#fff')), k)

const tree = (x: number, y: number, k: number, colour = '#7fb574'): string => {
  const crown = (dx: number, dy: number, r: number) => disc(dx, dy, r, ball(light(colour, 0.3), dark(colour, 0.14)))
  return at(x, y, crown(-38, 14, 34) + crown(40, 16, 32) + crown(0, -12, 44) + crown(-6, 30, 36), k)
}

/** Houses side by side down to a line; far ones have no windows. */
function town(from: number, count: number, base: number, k: number, colours: readonly string[], near = true): string {
  const house = (i: number) => {
    // Varied, yet the same on every run: heights lie between 90 and 172, with house 1 at 90 + 47 =
    // 137 and house 2 at 90 + 94 % 83 = 101.
    const [height, colour] = [90 + ((i * 47) % 83), colours[i % colours.length]]
    // Three panes for every full 22 of height, in rows 21 apart, so the lowest row stays above the
    // ground: a height of 137 gives 6 rows, ending 9 above it. A pane is lit where the remainder
    // is 0, about one in five.
    const panes = times(3 * Math.floor(height / 22), n =>
      rect(7 + (n % 3) * 15, 12 - height + Math.floor(n / 3) * 21, 9, 11, 1, (n * 7 + i) % 5 ? '#7f9ab8' : SUN),
    )
    const front =
      rect(0, -height, 54, height, 0, colour) + rect(54, -height, 13, height, 0, dark(colour, near ? 0.2 : 0.06))
    return at(
      from + i * 74 * k,
      base,
      front + (near ? rect(-2, -height - 5, 71, 6, 1, light(colour, 0.4)) + panes : ''),
      k,
    )
  }
  return times(count, house)
}

const HOUSES = ['#f6e0bc', '#e3a488', '#b4c6dc', '#f0d0a8', '#bfd0b4']

/** A window in the back wall, with the sunlight that falls through it onto the floor. */
function windowAt(x: number, y: number, width: number, height: number, panes: number, view: string): string {
  const pane = width / panes
  const bottom = y + height
  // Corners in the order far left, far right, near right, near left; the beam below picks numbers
  // 2 and 3, so the order matters. A patch spreads by 1.15 panes at y 572 and 1.5 at y 690, less
  // 12 and 18 for the shadow of the bars. The living room's first pane reaches from 336 to 458 at
  // the far edge and from 438 to 595 at the near one.
  const patch = (i: number): Point[] => [
    [x + 130 + i * pane * 1.15, 572],
    [x + 118 + (i + 1) * pane * 1.15, 572],
    [x + 214 + (i + 1) * pane * 1.5, 690],
    [x + 232 + i * pane * 1.5, 690],
  ]
  // Clips the view, which is given in the room's coordinates and not the window's, so a window
  // that moves needs its view moved too.
  const glass = outline([x, y], [x + width, y], [x + width, bottom], [x, bottom])
  // The sun on the floor and the beam come first, so that frame, glass and sill are painted over
  // them. The bars stand between panes, one fewer than there are panes, and the sill starts 12
  // below the glass.
  return (
    faint(
      0.36,
      times(panes, i => path(outline(...patch(i)), SUN)),
    ) +
    path(outline([x, bottom], [x + width, y], patch(panes - 1)[2], patch(0)[3]), SUN, { opacity: 0.1 }) +
    rect(x - 8, y - 8, width + 26, height + 34, 6, SHADE, { opacity: 0.1 }) +
    rect(x - 14, y - 14, width + 28, height + 28, 5, lit(WHITE, dark(CREAM, 0.06))) +
    inside(
      glass,
      view +
        path(`M${x + 30} ${bottom}l120-${height}h40l-120 ${height}zm56 0l120-${height}h12l-120 ${height}z`, '#fff', {
          opacity: 0.14,
        }) +
        line(`M${x} ${bottom}V${y}h${width}`, SHADE, 9, { opacity: 0.14 }),
    ) +
    times(panes - 1, i => rect(x + (i + 1) * pane - 5, y, 10, height, 0, across(WHITE, dark(CREAM, 0.12)))) +
    rect(x, y + height * 0.26, width, 8, 0, down(WHITE, dark(CREAM, 0.12))) +
    rect(x + pane - 2, y + height * 0.6, 5, 24, 2, BRASS) +
    block(x - 26, bottom + 12, width + 52, 11, 0.03, CREAM)
  )
}

/**
 * The gradient starts at the top of the room, not of the window: in the living room the glass
 * shows just 58 to 284 of its 320.
 */
const sky = (top: string, low: string, height = 320): string => rect(0, 0, ROOM.width, height, 0, down(top, low))

function door(colour: string): string {
  // Lies between the door's edge at -0.058 and its panels at -0.1, and in height between the upper
  // panel, down to 320, and the lower one, from 376, so the knob sits on plain wood.
  const [knobX, knobY] = away(right, 350, -0.085)
  return (
    path(alongSide(right, 124, foot, -0.04, -0.36), dark(CREAM, 0.04)) +
    path(alongSide(right, 138, foot, -0.058, -0.34), across(dark(colour, 0.12), light(colour, 0.1))) +
    [
      [166, 320],
      [376, 508],
    ]
      .map(([top, bottom]) => path(alongSide(right, top!, bottom!, -0.1, -0.29), dark(colour, 0.3), { opacity: 0.35 }))
      .join('') +
    disc(knobX, knobY, 8, ball('#fff0b8', dark(BRASS)))
  )
}

const fitting = (x: number, y: number, face: string): string =>
  rect(x + 2, y + 2, 26, 26, 4, SHADE, { opacity: 0.12 }) + rect(x, y, 26, 26, 4, WHITE) + at(x, y, face)
const socket = (x: number): string => fitting(x, 462, line('M9 9v8M17 9v8', '#8a7c74', 2.4))
const lightSwitch = (x: number): string => fitting(x, 290, rect(7, 5, 12, 16, 2, down('#dcd0bc', WHITE)))

/**
 * The shade is drawn from the end of the cord. The bulb goes in first, with its middle 42 down, so
 * the living room's shade, which ends there, leaves the lower half in sight, while the study's
 * globe hides it.
 */
const pendant = (x: number, y: number, shade: string): string =>
  line(`M${x} 0V${y}`, '#6a5248', 3) + at(x, y, disc(0, 42, 12, ball('#fff', '#f6e2ae')) + shade)

const radiator = (x: number): string =>
  rect(x + 6, 390, 226, 116, 10, SHADE, { opacity: 0.12 }) +
  line(`M${x - 18} ${foot}v-56h240M${x} 400h216`, dark(CREAM, 0.34), 8) +
  times(10, i => rect(x + i * 22, 380, 18, 120, 9, across(WHITE, dark(CREAM, 0.14)))) +
  disc(x - 18, 484, 8, CORAL)

/**
 * Six squares to a row and four rows, with the last column in coral: square 11 is row 1, column 5.
 */
const calendar = (x: number, y: number): string =>
  at(
    x,
    y,
    line('M18 0 44-22 70 0', '#8a6a4a', 2) +
      rect(4, 5, 88, 132, 3, SHADE, { opacity: 0.12 }) +
      rect(0, 0, 88, 132, 3, WHITE) +
      rect(0, 0, 88, 66, 3, solid('#d9503f')) +
      path('M18 36q18-24 40-4l14-10v26l-14-9q-22 18-40-3z', solid('#ffd873')) +
      disc(29, 33, 2.4, '#8a2f2a') +
      times(24, i => rect(9 + (i % 6) * 12.5, 76 + Math.floor(i / 6) * 13, 7, 6, 1, i % 6 === 5 ? CORAL : '#b9ab9a')),
  )

/**
 * Twelve marks 30 degrees apart on a circle of 27. With y pointing down, mark 0 is at the bottom;
 * marks 0, 3, 6 and 9 are the larger ones.
 */
const clock = (x: number, y: number): string =>
  at(
    x,
    y,
    disc(4, 5, 40, SHADE, { opacity: 0.12 }) +
      disc(0, 0, 40, solid(WALNUT)) +
      disc(0, 0, 33, WHITE) +
      times(12, i =>
        disc(27 * Math.sin((i * Math.PI) / 6), 27 * Math.cos((i * Math.PI) / 6), i % 3 ? 1.3 : 2.4, '#8a7c74'),
      ) +
      line('M-14-10 0 0l19-13', '#4a3a34', 3.4),
  )

/**
 * The radiator is painted before the window, whose sill and light then lie over it. The curtains
 * count on this window's middle, 206 + 350 / 2 = 381. The mat's depths, -0.12 to -0.34, place it
 * in front of the door.
 */
export const living = (): string =>
  walls('#f3d9ae') +
  boards('#cf955c') +
  radiator(276) +
  windowAt(
    206,
    58,
    350,
    226,
    3,
    sky('#86c2ee', '#fdeccb') +
      cloud(290, 96, 0.9) +
      cloud(500, 84, 0.6) +
      town(190, 8, 270, 0.7, ['#c4d2e4'], false) +
      town(310, 4, 310, 0.9, HOUSES) +
      tree(244, 250, 1.1) +
      tree(530, 300, 0.8),
  ) +
  pendant(700, 44, path('M-12 0h24l42 42H-54z', solid(TEAL)) + gleam('M-14 10l-24 24')) +
  calendar(812, 130) +
  clock(1020, 130) +
  socket(930) +
  lightSwitch(1094) +
  door(WALNUT) +
  path(onFloor(1010, 112, -0.12, -0.34), solid('#c4604f')) +
  path(onFloor(1022, 88, -0.145, -0.31), 'none', { stroke: '#f3cf9a', 'stroke-width': 3 })

/**
 * Its origin is the clothes line: 66 is the y at which balcony draws that line, so both have to
 * change together.
 */
const washing = (x: number, cloth: string): string => at(x, 66, line('M0 0v12l-34 14h68L0 12', '#f3efe6', 3) + cloth)

export function balcony(): string {
  // One formula for the 25 railing bars and their shadows on the floor, so that each shadow starts
  // at its own bar.
  const post = (i: number) => left + 24 + i * 41
  const wall = '#ecc4a0'
  // Layers from far to near: sky, hills, pale distant houses, nearer houses, a veil of haze,
  // trees, then floor and railing. The joints don't depend on the column here, so the tiles line
  // up in straight rows, five to a column.
  return (
    sky('#74b8ea', '#ffeac6', 440) +
    haze(250, 130, 280, 220, '#fffaf2', 0.9) +
    disc(250, 130, 38, '#fffbe6') +
    cloud(500, 120, 1.4) +
    cloud(1040, 190, 1) +
    cloud(700, 200, 0.7) +
    path('M0 330q160-110 330-50t330-20 330 10 290-20v300H0z', '#b4cfd4') +
    town(90, 20, 400, 0.72, ['#c9d4e2', '#d6d8e0'], false) +
    town(60, 12, 520, 1.3, HOUSES) +
    haze(640, 440, 1400, 280, '#f4f1e8', 0.62) +
    times(9, i => tree(130 + i * 128, 500 + ((i * 17) % 30), 1.25, i % 2 ? '#8fbf7f' : '#74ac78')) +
    floor('#cdbfae', 12, () => [-0.1, -0.22, -0.36, -0.52]) +
    faint(
      0.12,
      times(25, i =>
        path(
          outline([post(i), foot], [post(i) + 8, foot], [post(i) * 1.3 + 40, 650], [post(i) * 1.3 + 28, 650]),
          SHADE,
        ),
      ) + rect(190, 650, 1090, 13, 0, SHADE),
    ) +
    times(25, i => rect(post(i), 350, 8, 170, 2, across(WHITE, '#c9c4bc'))) +
    rect(left, 372, right - left, 7, 0, down(WHITE, '#c9c4bc')) +
    block(left, 338, right - left, 15, 0.03, OAK) +
    block(left, 512, right - left, 28, 0.03, '#e6d6bf') +
    rect(0, 0, ROOM.width, 30, 0, down(dark(CREAM, 0.14), CREAM)) +
    path(alongSide(left, -20, foot), across(dark(wall, 0.2), dark(wall, 0.08))) +
    path(alongSide(right, -20, foot), across(light(wall, 0.4), light(wall, 0.15))) +
    faint(
      0.3,
      times(18, i => [left, right].map(x => path(alongSide(x, i * 30, i * 30 + 2), WALNUT)).join('')),
    ) +
    path(alongSide(right, 90, foot, -0.07, -0.5), WHITE) +
    path(alongSide(right, 104, foot - 16, -0.095, -0.5), down('#a9cfe6', '#e6d9bf')) +
    gleam('M1204 300l50-110M1206 350l60-126', 7) +
    line('M760 30v36M1080 30v36M730 66h380', '#f3efe6', 6) +
    washing(
      830,
      path('M-16 18q16 12 32 0l44 22-12 28-16-7v66h-64V61l-16 7-12-28z', solid(BLUE)) +
        line('M-14 70q4 30-2 52M16 76q-4 20 2 46', dark(BLUE), 3, { opacity: 0.4 }),
    ) +
    washing(950, rect(-30, 24, 60, 92, 3, solid(CREAM)) + line('M-28 96h56M-28 105h56', CORAL, 4)) +
    [1020, 1052]
      .map(
        x =>
          path(`M${x} 68h18v50q0 8-7 12l-16 8q-12 0-10-12l15-10z`, solid(MUSTARD)) + rect(x + 5, 58, 7, 18, 2, CORAL),
      )
      .join('') +
    at(
      876,
      338,
      path('M-14-10l-16-8 4 12z', WALNUT) +
        oval(0, -11, 15, 11, solid('#b98a62')) +
        disc(11, -21, 8, solid('#b98a62')) +
        path('M18-23l7 3-7 2z', MUSTARD) +
        disc(13, -23, 1.5, SHADE),
    )
  )
}

/**
 * Has to follow walls, whose paint it covers. On the side walls it ends at foot - 26, where the
 * skirting begins, and so leaves that free.
 */
const panelling = (colour: string): string =>
  rect(left, 380, right - left, 134, 0, across(light(colour, 0.15), dark(colour, 0.08))) +
  times(26, i => line(`M${left + 20 + i * 39.6} 384v128`, dark(colour, 0.2), 2, { opacity: 0.5 })) +
  path(alongSide(left, 380, foot - 26), dark(colour, 0.18)) +
  path(alongSide(right, 380, foot - 26), light(colour, 0.2)) +
  [left, right].map(x => path(alongSide(x, 372, 382), dark(CREAM, 0.08))).join('') +
  rect(left, 372, right - left, 10, 0, down(WHITE, dark(CREAM, 0.14)))

/** The seven cities, and the roads between them. */
const wallMap = (x: number, y: number): string =>
  at(
    x,
    y,
    rect(5, 6, 220, 150, 3, SHADE, { opacity: 0.12 }) +
      rect(0, 0, 220, 150, 3, WHITE) +
      rect(9, 9, 202, 132, 1, '#a9d2e2') +
      path('M9 9h170q-14 24 4 44t-12 44-30 44H9z', lit('#f0e6bc', '#c4d8a4')) +
      line('M40 40 92 30l52 24-34 30-52-6zM110 84l16 36-62-4-6-38', '#d99a6a', 2.5) +
      ['40 40', '92 30', '144 54', '110 84', '58 78', '126 120', '64 116']
        .map(city => line(`M${city}h.1`, '#cf4a3f', 9))
        .join('') +
      [4, 216].map(pin => disc(pin, 4, 4.5, BRASS)).join(''),
  )

export const study = (): string =>
  walls('#d5dfbd') +
  panelling('#8fb09a') +
  boards('#ad7850') +
  windowAt(
    200,
    66,
    280,
    212,
    2,
    sky('#9cd0ee', '#f6f3d6') +
      cloud(420, 110, 0.7) +
      path('M190 250q90-70 170-30t130-10v90H190z', '#b0ccc0') +
      line('M236 300q4-90-10-150M236 230q40-30 84-80', WALNUT, 11) +
      tree(220, 120, 1.2, '#e8c458') +
      tree(322, 140, 0.8, '#f0d070') +
      tree(440, 296, 0.9, LEAF),
  ) +
  wallMap(610, 120) +
  pendant(
    560,
    20,
    disc(0, 40, 40, ball(WHITE, '#e6cfa4')) +
      line('M-34 22q34 10 68 0M-39 40q39 12 78 0M-33 60q33 10 66 0', '#c9ab7c', 1.5),
  ) +
  socket(860) +
  lightSwitch(1094) +
  door('#c9955f')

/**
 * The 220 dots are 11 rows of 20, 50 apart and 44 down, with odd rows moved by 25: dot 20 starts
 * row 1 at left + 51, 88. They go on before floor and window, which are painted over them. The
 * blind and its rods come after the window and hang over the glass.
 */
export const bedroom = (): string =>
  walls('#bcc6e2') +
  faint(
    0.3,
    times(220, i =>
      disc(left + 26 + (i % 20) * 50 + (Math.floor(i / 20) % 2) * 25, 44 + Math.floor(i / 20) * 44, 3, WHITE),
    ),
  ) +
  boards('#dcb88c') +
  windowAt(
    186,
    56,
    250,
    196,
    2,
    sky('#9fa8dc', '#ffd2a4', 250) +
      haze(260, 220, 130, 110, SUN, 0.9) +
      disc(260, 206, 22, '#fff6d6') +
      faint(0.6, cloud(380, 140, 0.7)) +
      town(170, 7, 286, 0.55, ['#b49ab8', '#a490b4'], false),
  ) +
  rect(178, 44, 266, 46, 2, down('#f6dcc0', '#e6bc9c')) +
  line('M180 60h262M180 75h262', '#cf9f7c', 1.5) +
  rect(172, 36, 278, 14, 7, solid(OAK)) +
  rect(176, 88, 270, 7, 3, solid(OAK)) +
  line('M430 94v56', CREAM, 2) +
  disc(430, 154, 5, OAK) +
  at(
    690,
    130,
    rect(5, 6, 130, 110, 3, SHADE, { opacity: 0.12 }) +
      rect(0, 0, 130, 110, 3, solid(OAK)) +
      rect(7, 7, 116, 96, 1, WHITE) +
      rect(18, 18, 94, 74, 0, down('#f6c9a8', '#fbe9cc')) +
      disc(84, 42, 11, CORAL) +
      path('M18 92V70l26-26 26 30 14-12 28 22v8z', solid('#7f96c0')),
  ) +
  pendant(
    580,
    36,
    path('M-34 0h68l12 44h-92z', solid('#f6e2c4')) + line('M-20 2l-6 40M0 2v40M20 2l6 40', '#d9b98c', 2),
  ) +
  socket(884)

// What a new career looks like before it is bought, each 400 × 260, and the two buses of the garage.
import { at, disc, down, faint, ground, inside, line, lit, oval, path, rect } from './brush'
import { lamp, tail, wheel } from './cars'
import { longHauler } from './trucks'

/**
 * Shared by the door leaves and the window band of the bus, so both show the same pane colours.
 */
const GLASS = lit('#cfeaf7', '#41658a')
const SKIN = lit('#ffdcbb', '#eba97c')
/**
 * Array.from cuts a fractional count down and treats a negative one as zero, so a wall too small
 * for a window gets an empty string instead of an error.
 */
const times = (count: number, draw: (i: number) => string): string =>
  Array.from({ length: count }, (_, i) => draw(i)).join('')

/** From the side of its doors, driving to the right; 84 high on its wheels. */
function bus(length: number): string {
  // The curves and slope take 8 + 10 + 4 = 22 units, which is why the roof runs length - 22: for
  // 190 it ends at 176, the curve at 186 and the nose at 190. The lower edge lies at y 74, so the
  // wheels reach 10 further down.
  const body = `M0 68V14c0-5 3-8 8-8h${length - 22}c6 0 9 3 10 8l4 30v24c0 4-2 6-6 6H6c-4 0-6-2-6-6z`
  // Two leaves of 9.3 in a frame of 24, with 2 left at either side and 1.4 between them. Doors are
  // drawn after the clipped inside of the body, so nothing trims them; they stay within the
  // outline because they end at y 72.
  const door = (x: number) =>
    rect(x, 15, 24, 57, 2, '#1f5a4c') + rect(x + 2, 17, 9.3, 50, 1, GLASS) + rect(x + 12.7, 17, 9.3, 50, 1, GLASS)
  // Runs 4 past the nose on purpose: the body outline clips it, and so the windscreen takes the
  // slope of the front.
  const band = `M8 17h${length - 4}v27H8z`
  // Used for the dark arches and again for the wheels, which must share their centres. The doors
  // depend on it too: at length 190 the axles are at 41.8 and 136, the arches of radius 15 end at
  // 56.8 and 151, and the doors begin at 61.8 and 154.
  const axles = [length * 0.22, length - 54]
  return (
    rect(length * 0.3, 0, length * 0.34, 8, 3, down('#ffffff', '#c5dcd2')) +
    path(body, down('#f4fff9', '#93dcb6')) +
    inside(
      body,
      path(band, GLASS) +
        inside(
          band,
          times(Math.floor(length / 28), i =>
            faint(0.45, disc(22 + i * 28, 33, 4.5, '#22344a') + rect(16 + i * 28, 38, 12, 9, 4, '#22344a')),
          ) +
            path('M20 46 46 14h9L29 46zM66 46l26-32h4L70 46z', '#fff', { opacity: 0.25 }) +
            times(Math.floor(length / 28), i => rect(35 + i * 28, 17, 2, 27, 0, '#d5f5e4')),
        ) +
        rect(0, 48, length, 2.5, 0, '#fff3d0') +
        rect(0, 50.5, length, 24, 0, down('#3fa37f', '#22705c')) +
        axles.map(x => disc(x, 72, 15, '#12332d')).join(''),
    ) +
    door(length - 36) +
    door(length * 0.22 + 20) +
    line(`M9 9H${length - 16}`, '#fff', 2) +
    lamp(`M${length - 6} 54h6v7h-4c-1.3 0-2-.7-2-2z`) +
    tail('M0 50h4v11H0z') +
    axles.map(x => wheel(x, 84, 12, '#dfe9e4', 6)).join('')
  )
}

/**
 * Sets a bus of any length with its middle on x 90 and its wheels on y 96. The bus is 84 high, so
 * at k 0.76 its top goes to 96 - 63.84 = 32.16. The shadow is 4 wider than the bus at either end.
 */
const busCard = (length: number, k: number): string =>
  ground(90, 96, (length * k) / 2 + 4, 4) + at(90 - (length * k) / 2, 96 - 84 * k, bus(length), k)

/**
 * The middles come to x 92 and 276. Scaled, the buses are about 144 and 174 wide, so the longer
 * one needs the smaller scale to keep clear of its neighbour.
 */
export const busVehicles = (): string => at(2, 2, busCard(190, 0.76)) + at(186, 2, busCard(256, 0.68))

/**
 * The point given is the middle of the flat bar's upper edge; the larger puff rises 11 above it,
 * times k.
 */
const cloud = (x: number, y: number, k = 1): string =>
  at(x, y, faint(0.8, rect(-34, 0, 68, 13, 6.5, '#fff') + disc(-8, 0, 11, '#fff') + disc(10, 2, 8, '#fff')), k)

/**
 * The point given is the foot of the trunk, so a tree keeps its ground when k changes. The crown
 * ends 71 above it: 106.5 at k 1.5.
 */
const tree = (x: number, y: number, k = 1): string =>
  at(
    x,
    y,
    rect(-2.5, -34, 5, 34, 2, '#6f5340') + disc(10, -40, 15, '#4f8a60') + disc(-3, -50, 21, lit('#9cc98c', '#4f8a60')),
    k,
  )

/** It stands on `y`, with its shaded side to the right. */
function house(
  x: number,
  y: number,
  width: number,
  height: number,
  wall: string,
  shade: string,
  glass: string,
): string {
  // A window is 10 wide with a gap of 9, hence the step of 19. A wall of 78 gets 3 columns and one
  // of 84 gets 4; below 27 there are none, and the wall stays blank.
  const columns = Math.floor((width - 8) / 19)
  // The last column needs no gap after it, so 9 is given back before halving. For a width of 78
  // that leaves (78 - 57 + 9) / 2 = 15 on both sides.
  const margin = (width - columns * 19 + 9) / 2
  return (
    rect(x + width, y - height + 3, 9, height - 3, 0, shade) +
    rect(x, y - height, width, height, 0, wall) +
    rect(x - 2, y - height, width + 4, 4, 1, shade) +
    times(Math.floor((height - 40) / 23) * columns, i => {
      // Turns the running number into column and row. With 3 columns, window 5 is column 2 of row
      // 1. The 40 taken off the height when counting rows keeps at least 37 of plain wall below
      // the last one.
      const [left, top] = [x + margin + (i % columns) * 19, y - height + 13 + Math.floor(i / columns) * 23]
      // A fixed pattern instead of chance, so the picture comes out the same at each run. For x
      // 104 the first remainders are 4, 1, 3, 0, 2, which makes windows 1 and 3 dark. A negative x
      // gives negative remainders at first, and those count as dark too.
      return rect(left, top, 10, 13, 1.5, (i * 7 + x) % 5 < 2 ? shade : glass)
    })
  )
}

/** Waits, 52 high. */
const passenger = (x: number, y: number, coat: string, hair: string, k = 1): string =>
  at(
    x,
    y,
    ground(0, 0, 10, 2.5) +
      line('M-3-20V-2M3-20V-2', '#3b4256', 5) +
      rect(-8, -39, 16, 23, 6, coat) +
      disc(0, -45, 6.5, SKIN) +
      path('M-7-44c-1-12 14-12 13.5-2-5 0-8-1-9-3-1 3-2 5-4.5 5z', hair),
    k,
  )

/**
 * The dashes are 42 long with gaps of 34. The first starts at -10 and the last ends at 412, so the
 * line runs out of the picture on both sides.
 */
const road = (y: number, from: string, to: string): string =>
  rect(0, y, 400, 260 - y, 0, down(from, to)) + times(6, i => rect(i * 76 - 10, 246, 42, 3.5, 1, '#f3ead6'))

/** A clear morning. */
export const busAtStop = (): string =>
  rect(0, 0, 400, 200, 0, down('#8fc8ee', '#ffeccd')) +
  cloud(236, 30) +
  cloud(92, 18, 0.7) +
  faint(0.4, path('M60 190V70h34v30h60V52h30v58h70V66h38v124z', '#9db4cf')) +
  house(-6, 186, 78, 138, '#e8a383', '#c27c62', '#fdf0d5') +
  house(104, 186, 84, 112, '#f6e6c4', '#d5bd92', '#8fb4cc') +
  house(322, 186, 84, 150, '#93aac6', '#6c85a5', '#e8f3fa') +
  tree(232, 186, 1.5) +
  rect(0, 184, 400, 16, 0, '#d9cdb8') +
  rect(0, 198, 400, 4, 0, '#b3a690') +
  road(202, '#8b8680', '#66625f') +
  rect(298, 134, 86, 50, 2, '#d8f0f4', { opacity: 0.6 }) +
  line('M298 130v62M384 130v62', '#2f6f62', 3.5) +
  rect(289, 122, 104, 10, 4, down('#3fa37f', '#22705c')) +
  passenger(316, 196, lit('#ff9f84', '#d9664f'), '#4a342c') +
  passenger(338, 196, lit('#ffd873', '#df9a2f'), '#3a2c2a', 0.7) +
  passenger(362, 196, lit('#7fa3d6', '#3f6298'), '#c9c6c2') +
  ground(148, 228, 140, 7) +
  at(20, 136, bus(236), 1.1)

/**
 * Towers are 13 wide on a step of 15 and stand on `y`. A height of 96 gets 7 rows of one window,
 * shifted by 4 in every other row; a height below 24 gets none.
 */
const skyline = (x: number, y: number, colour: string, heights: number[]): string =>
  heights
    .map(
      (height, i) =>
        rect(x + i * 15, y - height, 13, height, 1, colour) +
        times(Math.floor(height / 12) - 1, row =>
          rect(x + i * 15 + 3 + (row % 2) * 4, y - height + 6 + row * 11, 3, 4, 0, '#ffe3a8'),
        ),
    )
    .join('')

/** Evening: one town lies behind, the next ahead. */
export const truckBetweenCities = (): string =>
  rect(0, 0, 400, 170, 0, down('#7c86c4', '#ffcf9e')) +
  disc(214, 92, 52, '#fff1c9', { opacity: 0.22 }) +
  disc(214, 92, 32, lit('#fff6d2', '#ffc06b')) +
  faint(0.55, cloud(80, 36) + cloud(318, 24, 0.8)) +
  path('M0 140 60 98l44 26 46-34 70 46 62-36 52 26 66-32v90H0z', '#a592bb') +
  skyline(2, 164, '#6f6a9c', [44, 66, 52, 36, 26]) +
  skyline(310, 164, '#6f6a9c', [30, 52, 84, 62, 96, 48]) +
  path('M0 160c70-14 130-2 200 0s130-12 200-4v50H0z', '#7a9a78') +
  path('M0 180c90-12 170 2 250-2s110-6 150-2v30H0z', '#587f62') +
  times(11, i => rect(i * 38 + 6, 190, 3, 13, 0, '#8f96a3')) +
  rect(0, 188, 400, 6, 0, down('#e9e4e4', '#a5a7b3')) +
  road(202, '#77717a', '#55515b') +
  path('M304 198 400 186v48l-96-26z', '#ffe9b0', { opacity: 0.25 }) +
  ground(184, 232, 132, 7) +
  at(60, 121, longHauler(), 1.04)

/** On his e-bike, to the right; the wheels stand on y 0. */
const rider = (): string =>
  ground(4, 0, 72, 5) +
  wheel(-40, 0, 18, '#dfe3e8', 6) +
  wheel(48, 0, 18, '#dfe3e8', 6) +
  line('M48-18 30-78l-9-3', '#3a404a', 5) +
  path(
    'M-64-30c0-14 8-22 22-22h34l4 26h24l8-18-4-28h10l14 34c12 0 20 6 22 14l-22-5c-12 2-18 8-20 14h-48c-4-16-26-22-44-15z',
    lit('#ffe08a', '#e39a26'),
  ) +
  rect(-46, -59, 42, 9, 4.5, '#33363f') +
  lamp('M35-72h6c4 3 4 9 1 12h-3z') +
  tail('M-65-40h5v8h-5z') +
  rect(-76, -96, 42, 40, 5, lit('#ffd873', '#df8a1f')) +
  rect(-78, -98, 46, 9, 4, '#fff0bf') +
  path('M-66-76h22c0 8-5 12-11 12s-11-4-11-12z', '#fffaec') +
  line('M-59-80v-4M-51-80v-4', '#fffaec', 2) +
  line('M-18-62 8-58 4-32', '#3b4256', 12) +
  rect(-3, -32, 20, 7, 3.5, '#f4f1ea') +
  line('M-19-68-11-96', lit('#ffd257', '#e8962a'), 23) +
  line('M-9-96 5-82l15-1', '#f7c348', 9) +
  disc(22, -83, 5, '#33363f') +
  disc(-4, -118, 11, SKIN) +
  path('M-19-114c-3-26 29-28 29-7l5 2h-19l-4 10z', lit('#ffe9a8', '#eba62f')) +
  line('M-11-128q5-4 10-2', '#fff', 2, { opacity: 0.8 }) +
  disc(2, -116, 1.2, '#3a2c2a')

/**
 * Its heights are fixed to stand on y 192, like the houses it is drawn over. The awning is made of
 * scallops 12 wide, so the width should be a multiple of 12: 96 gives exactly 8, while another
 * width would end short or stick out.
 */
const shop = (x: number, width: number, awning: string): string =>
  rect(x, 140, width, 52, 2, down('#ffeeba', '#f0b062')) +
  line(`M${x + width / 3} 142v50M${x + (2 * width) / 3} 142v50`, '#7a4f3c', 2.5) +
  times(Math.round(width / 12), i => path(`M${x + i * 12} 126h12v14a6 6 0 0 1-12 0z`, i % 2 ? '#fbeed6' : awning))

/**
 * Centred on the point given, with its cap 9 above. The caller picks `y` to meet the string: at x
 * 146 the string hangs at about 57 and the cap of a lantern at 65 begins at 56.
 */
const lantern = (x: number, y: number): string =>
  disc(x, y, 14, '#ffb070', { opacity: 0.2 }) +
  rect(x - 3, y - 9, 6, 18, 1, '#f7c860') +
  oval(x, y, 8.5, 7, lit('#ff9070', '#d23a30'))

/** The hour of dinner. */
export const riderInLane = (): string =>
  rect(0, 0, 400, 200, 0, down('#3d4a86', '#f2a988')) +
  disc(236, 30, 11, '#fff3d0') +
  faint(0.6, path('M120 192V96h40V70h34v40h40V84h44v108z', '#6a6396')) +
  house(-8, 192, 124, 176, '#b9785f', '#8a5549', '#ffd98e') +
  house(286, 192, 124, 156, '#6f7fa6', '#515f86', '#ffd98e') +
  shop(10, 96, '#d9503f') +
  shop(298, 96, '#3f9a80') +
  tree(262, 192, 1.1) +
  line('M116 44q85 44 170 10', '#3a3148', 1.5) +
  lantern(146, 65) +
  lantern(242, 71) +
  lantern(272, 67) +
  rect(0, 190, 400, 12, 0, '#a8968e') +
  rect(0, 202, 400, 58, 0, down('#6c6470', '#4a4654')) +
  faint(0.14, path('M10 192h96l22 50H-12zM298 192h96l22 50H276z', '#ffd98e')) +
  path('M236 160 400 190v62H330z', '#fff2c4', { opacity: 0.18 }) +
  line('M44 214h42M62 226h34', '#fff', 2.5, { opacity: 0.4 }) +
  at(186, 240, rider(), 1.18)

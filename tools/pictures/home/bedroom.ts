// What can be bought for the bedroom.
import { at, ball, disc, down, faint, inside, line, lit, oval, path, rect, turned } from '../brush'
import { block, dark, gleam, haze, leg, light, shadow, solid, times, turnedWood } from './space'
import {
  BLUE,
  BRASS,
  basket,
  CORAL,
  CREAM,
  cushion,
  knob,
  MUSTARD,
  OAK,
  panel,
  pile,
  plant,
  TEAL,
  WALNUT,
} from './things'

export function bed(): string {
  // Drawn around its own middle, moved to x, 430 and then turned about that same point, so a tilt
  // doesn't shift the pillow.
  const pillow = (x: number, tilt: number) =>
    turned(
      tilt,
      x,
      430,
      at(
        x,
        430,
        path('M-82-36q82-14 164 0 8 36 0 70-82 10-164 0-8-34 0-70z', ball('#ffffff', '#e3d8cc')) +
          line('M-70-26q70-10 140 0M-74 24l16-10M74 24l-16-10', '#cdbfb4', 2.2),
      ),
    )
  const quilt = 'M236 474q216-18 428 0l16 78c6 24 4 52 2 74q-46 12-94 2t-96 2-96 0-96 0-92 0-88-6c-4-26-2-54 10-74z'
  const sprig = (i: number) => {
    const row = Math.floor(i / 9)
    // Rows 0 to 2 each start 56 further left and are spaced 7 wider, as the quilt widens towards
    // the viewer; row 3 keeps row 2's spacing. Odd rows move by half a step: sprig 13, in row 1,
    // is at 214 + 4.5 * 53 = 452.5.
    const x = 270 - Math.min(row, 2) * 56 + ((i % 9) + (row % 2) / 2) * (46 + Math.min(row, 2) * 7)
    return at(
      x,
      506 + row * 32,
      times(5, n => turned(n * 72, 0, 0, oval(0, -5.5, 3, 4.5, CREAM))) + disc(0, 0, 2.6, MUSTARD),
    )
  }
  // The same shape paints the runner and clips its slanted stripes, which start above it. It
  // covers the sprigs of the row at y 538.
  const runner = 'M166 524q254-10 510 0l6 34q-280-12-556 0z'
  // From back to front: headboard, mattress, pillows, frame, quilt, turned-down sheet, runner. The
  // headboard's slats follow its arch through the distance of i from 2.5: the outer two start at
  // 333, the middle two at 329.
  return (
    shadow(400, 656, 290, 27) +
    [150, 652].map((x, i) => leg(x, 630, 674, WALNUT, i ? 4 : -4, 26)).join('') +
    path('M254 520V336q0-22 22-26 184-32 368 0 22 4 22 26v184z', solid(WALNUT)) +
    gleam('M266 338q0-14 14-17 70-12 140-14') +
    times(6, i => rect(274 + i * 62, 328 + Math.abs(i - 2.5) * 2, 61, 150, 20, turnedWood('#efdcc0'))) +
    path('M258 450h404l8 50H212z', down('#eee6dc', '#ffffff')) +
    pillow(366, -3) +
    pillow(556, 3) +
    cushion(462, 444, 0.78, 4, MUSTARD) +
    rect(126, 600, 550, 46, 6, down(dark(WALNUT, 0.3), WALNUT)) +
    path(quilt, lit(light(CORAL, 0.34), CORAL)) +
    inside(
      quilt,
      times(36, sprig) +
        path('M100 560q300-14 600 0v90H100z', dark(CORAL, 0.5), { opacity: 0.16 }) +
        faint(
          0.3,
          times(6, i => line(`M${204 + i * 95} 574q${8 - i * 3} 26 ${i - 2} 56`, dark(CORAL, 0.4), 6)),
        ),
    ) +
    path('M236 468q216-18 428 0l6 28q-232-16-464 0z', down('#ffffff', '#efe2d4')) +
    path(runner, solid(TEAL)) +
    inside(
      runner,
      times(40, i => line(`M${150 + i * 14} 520l${i * 0.7 - 26} 42`, light(TEAL, 0.35), 2.5)),
    ) +
    [236, 280]
      .map((x, i) =>
        turned(
          i * 10 - 8,
          x,
          668,
          oval(x, 670, 18, 10, CREAM) + path(`M${x - 18} 670q0-15 18-15t18 15q-18-6-36 0z`, solid(BLUE)),
        ),
      )
      .join('')
  )
}

/**
 * The glow is painted before the lamp's foot and shade, so that it surrounds them without washing
 * them out. The knob at 797, 514 is the middle of the drawer front, and the books at y 570 stand
 * on the lower edge of the open compartment.
 */
export const nightstand = (): string =>
  shadow(796, 598, 74, 12) +
  [748, 846].map((x, i) => leg(x, 570, 604, WALNUT, i ? 4 : -4, 14)).join('') +
  block(736, 490, 122, 86, 0.1, OAK) +
  panel(743, 498, 108, 32, OAK) +
  knob(797, 514) +
  rect(744, 536, 106, 34, 2, down(dark(OAK, 0.55), dark(OAK, 0.3))) +
  pile(792, 570, 2, 1) +
  plant(826, 478, 0.62, 'broad', TEAL) +
  haze(772, 436, 54, 64, '#ffe9a0', 0.95) +
  path('M764 440h16l6 38q-14 8-28 0z', turnedWood('#fff3dc')) +
  path('M738 444c0-44 68-44 68 0q-34 8-68 0z', ball('#fff3c0', '#ff9a52')) +
  [
    [756, 430, 5],
    [776, 421, 4],
    [790, 435, 4.5],
  ]
    .map(([x, y, r]) => disc(x!, y!, r!, '#fffdf0'))
    .join('')

export function wardrobe(): string {
  // The brass line is drawn first and the glass over it, which hides the inner half of the stroke
  // and leaves a rim of about 2.5.
  const glass = 'M1050 566V232a28 28 0 0 1 56 0v334z'
  // The insets are 42 wide in a door of 62, so 10 stay free on either side; a new door width has
  // to change them too.
  const door = (x: number) =>
    panel(x, 184, 62, 396, OAK) +
    rect(x + 10, 198, 42, 150, 18, '#efd8a4') +
    faint(
      0.5,
      times(15, i => line(`M${x + 13} ${210 + i * 9}h36`, dark(OAK, 0.15), 2.5, { 'stroke-dasharray': '.1 6' })),
    ) +
    rect(x + 10, 420, 42, 146, 3, dark(OAK, 0.1)) +
    line(`M${x + 22} 432q6 60 0 120M${x + 38} 440q-5 50 2 104`, dark(OAK, 0.24), 1.5)
  return (
    shadow(1066, 604, 122, 14) +
    [988, 1168].map(x => leg(x, 584, 612, WALNUT, 0, 20)).join('') +
    block(974, 176, 208, 414, 0.105, OAK) +
    block(969, 166, 218, 13, 0.08, WALNUT) +
    door(980) +
    door(1114) +
    panel(1044, 184, 68, 396, OAK) +
    line(glass, BRASS, 5) +
    path(glass, down('#eef6fb', '#b4c8e2')) +
    inside(
      glass,
      rect(1040, 496, 80, 80, 0, '#e6cfae') +
        faint(0.6, path('M1040 360l80-110v34l-80 110zM1040 410l80-110v10l-80 110z', '#fff')),
    ) +
    [1034, 1122].map(x => rect(x - 2.5, 364, 5, 42, 2.5, turnedWood(dark(BRASS, 0.2)))).join('') +
    line('M1040 134v-8h28v8', WALNUT, 4) +
    rect(1002, 132, 104, 34, 6, solid(TEAL)) +
    line('M1022 133v32M1086 133v32', CREAM, 5) +
    basket(1118, 138, 54, 28)
  )
}

// The freight vehicles from the side, driving to the right, rear end at x 0. The cards of the garage show them with a
// shorter body than the loading scene, where a truck fills its cell to the edges.

import { at, disc, down, faint, ground, inside, line, lit, mirrored, path, rect } from './brush'
import { lamp, tail, wheel } from './cars'

/**
 * A vehicle drawn in its own units from 0, 0 at the rear and top. The height is also the y given
 * to each wheel as its ground line, so the two must change together, or card would stand the truck
 * above or below its ground.
 */
interface Truck {
  width: number
  height: number
  shapes: string
}

const SKY = lit('#cfeaf7', '#41658a')
/**
 * The dark hollow behind a wheel. It is drawn inside the body's outline, which cuts off what hangs
 * below, and is a little larger than the wheel: in the van 15.5 against 13, which leaves a dark
 * rim of 2.5.
 */
const arch = (x: number, y: number, r: number): string => disc(x, y, r, '#17181d')
const driver = (x: number, y: number): string => faint(0.4, rect(x, y, 8, 20, 3, '#22344a'))

/** The haulier's mark, alike from both sides: a parcel on a round field. */
const mark = (x: number, y: number, colour: string): string =>
  disc(x, y, 13, colour) +
  path(`M${x - 7.5} ${y - 3}L${x} ${y - 6.5}l7.5 3.5L${x} ${y + 0.5}z`, '#fffaec') +
  path(`M${x - 7.5} ${y - 1.5}l7 3.3v6.7l-7-3.3zM${x + 7.5} ${y - 1.5}l-7 3.3v6.7l7-3.3z`, '#f1dfb4')

/** A cargo box with ribs, a lit top edge, a band of colour and the mark. */
const cargoBox = (length: number, top: number, bottom: number, band: string): string => {
  // The count is one less than the whole 16s in the length, so the last rib keeps at least 16 from
  // the front edge. A box of 116 gets 6 ribs, at 16 to 96, and one of 185 gets 10, at 16 to 160.
  const ribs = Array.from(
    { length: Math.floor(length / 16) - 1 },
    (_, i) => `M${16 * (i + 1)} ${top + 8}V${bottom - 6}`,
  )
  // Ribs are painted over the band and the mark over the ribs. With top 2 and bottom 85 the mark's
  // centre is at y 31.5 and its field ends at 44.5, clear of the band, which begins at 61.
  return (
    rect(0, top, length, bottom - top, 4, down('#fffaec', '#e4d0a3')) +
    rect(3, bottom - 24, length - 6, 9, 0, band) +
    line(ribs.join(''), '#b59a66', 1.2, { opacity: 0.55 }) +
    line(`M5 ${top + 2.5}H${length - 6}`, '#fff', 2, { opacity: 0.9 }) +
    mark(length / 2, (top + bottom) / 2 - 12, band) +
    rect(0, bottom - 4, length, 4, 1.5, '#9c8455')
  )
}

/**
 * The length is that of the cargo box alone; the whole truck is 63 longer, so boxTruck(116) is 179
 * wide.
 */
const boxTruck = (length: number): Truck => {
  // The cab's back edge. What belongs to the cab is given as an offset from here, so a longer box
  // moves the cab forward without stretching it, while the rear wheel keeps its distance from the
  // tail.
  const c = length + 5
  const cab = `M${c} 90V36c0-4 2-6 6-6h25c4.5 0 7 1.7 8.8 5.5l11 24.5c1.5 3 2.2 5.5 2.2 9V90z`
  const glass = `M${c + 22} 38h8.5c2.2 0 3.4.8 4.3 2.8l8 18.7H${c + 22}z`
  // The frame comes first and shows just where the box and cab leave it free; the wheels come
  // last, over the arches. The width of c + 58 is the front end of the bumper, which stands 5
  // beyond the cab's nose.
  return {
    width: c + 58,
    height: 111,
    shapes:
      rect(4, 84, c + 44, 9, 2, '#2c333c') +
      cargoBox(length, 2, 85, '#4fa3a8') +
      path(cab, down('#a9e0dd', '#3d8b92')) +
      inside(cab, rect(c, 72, 60, 20, 0, '#2f6f78') + arch(c + 27, 95, 18.5)) +
      path(glass, SKY) +
      inside(glass, driver(c + 20, 48) + path(`M${c + 18} 62l20-30h6l-20 30z`, '#fff', { opacity: 0.3 })) +
      line(`M${c + 17} 36V76M${c + 6} 33h24`, '#e9fbfa', 1.4, { opacity: 0.7 }) +
      rect(c + 20.5, 65, 7, 2, 1, '#245a62') +
      rect(c + 43, 44, 4, 12, 2, '#23454c') +
      lamp(`M${c + 49} 73h5.5v8H${c + 51}c-1.3 0-2-.7-2-2z`) +
      rect(c + 42, 86, 16, 6, 2, '#2c333c') +
      tail('M0 86h5v6H0z') +
      wheel(42, 111, 15.5, '#d5dade', 6) +
      wheel(c + 27, 111, 15.5, '#d5dade', 6),
  }
}

const heavyTruck = (length: number): Truck => {
  const c = length + 6
  const cab = `M${c} 86V6c0-3.2 2.5-5 5.6-4.2l26 7.2c5.6 1.6 9.4 4.6 11.7 9.8l10.7 24c1.4 3.1 2 5.6 2 9.2V86z`
  const glass = `M${c + 26} 23h14.5l10 22.5H${c + 26}z`
  // The block under the frame is placed by a share of the length, so it moves forward with a
  // longer box. In the shortest one, 150, it begins at 67.5, where the second wheel still reaches
  // to 73.5; the wheels are painted later and cover the overlap.
  return {
    width: c + 62,
    height: 107,
    shapes:
      rect(4, 78, c + 50, 9, 2, '#2c2f38') +
      cargoBox(length, 2, 80, '#d0523f') +
      path(cab, down('#ff9478', '#b8352d')) +
      inside(cab, rect(c, 66, 62, 24, 0, '#8c2423') + arch(c + 32, 91.5, 18)) +
      path(glass, SKY) +
      inside(glass, driver(c + 26, 33) + path(`M${c + 24} 48l18-28h6l-18 28z`, '#fff', { opacity: 0.3 })) +
      rect(c + 6, 26, 13, 12, 2.5, '#4a6d8d') +
      line(`M${c + 22.5} 24V72M${c + 6} 4.6l24 6.6`, '#ffe3d6', 1.5, { opacity: 0.7 }) +
      rect(c + 27, 51, 8, 2, 1, '#7a1d1d') +
      rect(c + 49, 30, 4.5, 15, 2, '#3a2125') +
      lamp(`M${c + 51} 66h6.5v9H${c + 53}c-1.3 0-2-.7-2-2z`) +
      rect(c + 46, 83, 16, 8, 2, '#2c2f38') +
      rect(length * 0.45, 85, 38, 11, 3, lit('#c9ced6', '#7e858f')) +
      tail('M0 82h6v6H0z') +
      wheel(27, 107, 14.5, '#dfe3e8', 8) +
      wheel(59, 107, 14.5, '#dfe3e8', 8) +
      wheel(c + 32, 107, 14.5, '#dfe3e8', 8),
  }
}

/**
 * Body and cargo space are one outline here, so there is no length to choose: each number is fixed
 * for a width of 200.
 */
const van = (): Truck => {
  const body =
    'M0 58V9c0-5 2.5-7.5 7.5-7.7C45-.4 90-.2 124 2c8 .5 13 3 18 9l17 20 26 5.5c8 1.8 13 6.5 14 14L200 58c0 4-2 6-6 6H6c-4 0-6-2-6-6z'
  const glass = 'M118 11h7c4.5.2 7.5 1.6 10.5 5.2L148 31h-30z'
  // The lower shade, the dark sill and the arches reach below the outline, which ends at y 64, and
  // are cut by it. The 9 units from there to the height of 73 are left to the wheels.
  return {
    width: 200,
    height: 73,
    shapes:
      path(body, down('#fff6da', '#e6b95d')) +
      inside(
        body,
        rect(0, 42, 200, 30, 0, down('#e0a842', '#a87424')) +
          line('M112 6V60M62 6V60M62 37h50M158 32l-5 11v20', '#8e6220', 1.4, { opacity: 0.6 }) +
          rect(0, 57, 200, 10, 0, '#4a3a26') +
          arch(40, 60, 15.5) +
          arch(163, 60, 15.5),
      ) +
      path(glass, SKY) +
      inside(glass, driver(120, 18) + path('M116 34l18-26h5l-18 26z', '#fff', { opacity: 0.3 })) +
      line('M9 4c35-1.6 78-1.5 112 .5M163 33.5l18 4', '#fff', 2, { opacity: 0.85 }) +
      rect(102, 34, 7, 2, 1, '#8e6220') +
      rect(115, 37, 7, 2, 1, '#8e6220') +
      rect(146, 26, 8, 6, 2.5, '#5b4526') +
      lamp('M180 38.5l6 1.4c5 1.2 8 3.6 9.5 8l-12-1.2c-2-.2-3.5-2-3.5-4z') +
      tail('M0 34h5v13H0z') +
      wheel(40, 73, 13, '#d9d4c8', 6) +
      wheel(163, 73, 13, '#d9d4c8', 6),
  }
}

const pickup = (): Truck => {
  const body =
    'M0 48V25c0-1.5 1-2.5 2.5-2.5H84L92 6c1.3-2.7 3.2-4 6.5-4h27c4 0 7 1.2 9.5 4l15 16.5 33 4.5c10 1.4 16 6 16 13.5V48c0 4-2 6-6 6H6c-4 0-6-2-6-6z'
  // The two windows are separate closed outlines, joined where they are used, so one fill and one
  // clip serve both. The gap between x 109.5 and 113.5 stays in the body's colour as the pillar.
  const rearGlass = 'M93.5 21l5.5-11.5c.7-1.4 1.6-2 3-2h7.5V21z'
  const glass = 'M113.5 7.5h11c2.5 0 4.3.8 6 2.6L141 21h-27.5z'
  return {
    width: 200,
    height: 64,
    shapes:
      path(body, down('#ffc491', '#e07a34')) +
      inside(
        body,
        rect(0, 35, 200, 30, 0, down('#d56f2c', '#95431a')) +
          line('M111.5 4V52M86 22V52M149 22l-5 10v20', '#74330f', 1.4, { opacity: 0.6 }) +
          rect(0, 48, 200, 10, 0, '#3b2a22') +
          arch(40, 51, 15.5) +
          arch(162, 51, 15.5),
      ) +
      path(rearGlass + glass, SKY) +
      inside(rearGlass + glass, driver(114, 10) + path('M108 24l16-22h5l-16 22z', '#fff', { opacity: 0.3 })) +
      line('M3 24.5h80M100 4h25M152 25l28 3.8', '#fff', 1.8, { opacity: 0.7 }) +
      rect(98, 26, 8, 2, 1, '#74330f') +
      rect(115, 26, 8, 2, 1, '#74330f') +
      rect(138, 17, 8, 5.5, 2.5, '#5a3320') +
      lamp('M183 28.5c8 1.3 12.5 4.5 13.5 9.5l-11-1c-2-.2-3-1.5-3-3.5z') +
      tail('M0 27h5v10H0z') +
      wheel(40, 64, 13, '#e3ddd6', 6) +
      wheel(162, 64, 13, '#e3ddd6', 6),
  }
}

/** One truck in a cell of 180 × 120, with the ground it stands on. */
const card = ({ width, height, shapes }: Truck): string => {
  // The tighter of the two limits decides, so the shape is never distorted. boxTruck(116) is bound
  // by its height, 104 / 111 or about 0.94; heavyTruck(150) by its width, 172 / 218 or about 0.79.
  const k = Math.min(172 / width, 104 / height)
  // The top is reckoned back from the ground, so wheels stand at y 111 in each card whatever the
  // scale. At 0.79 the heavy truck is about 84 high and begins near y 27.
  return ground(90, 111, 88, 5) + at(90 - (width * k) / 2, 111 - height * k, shapes, k)
}

export const freightVehicles = (): string =>
  at(2, 2, card(boxTruck(116))) +
  at(186, 2, card(heavyTruck(150))) +
  at(2, 126, card(pickup())) +
  at(186, 126, card(van()))

/**
 * The picture is turned about within its own width, so a width that doesn't match the shapes would
 * shift the truck sideways. It isn't scaled here.
 */
const backedUp = ({ width, shapes }: Truck): string => mirrored(width, shapes)
/** A truck to stand beside, for an old photograph. */
export const oldTruck = (): string => boxTruck(150).shapes
/**
 * Just the shapes go out, facing right and without their size: this one is 244 wide, from 176 + 62
 * + 6, and 107 high.
 */
export const longHauler = (): string => heavyTruck(176).shapes
/** The trucks of the loading scene: driving to the left, each as large as its cell. */
export const LOADING = {
  heavy: backedUp(heavyTruck(256)),
  box: backedUp(boxTruck(185)),
  pickup: backedUp(pickup()),
  van: backedUp(van()),
}

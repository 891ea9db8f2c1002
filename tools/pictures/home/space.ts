// Rooms and all that stands in them are drawn in one picture of 1280 × 720, seen by one eye. A metre is about 200 pixels
// at the back wall and 280 at the front.
import { across, down, line, lit, path, rect } from '../brush'

export const ROOM = { width: 1280, height: 720 }
/** Where all lines that run away from the eye meet. */
const EYE = { x: 640, y: 250 }
/** The back wall, and where it meets the floor. */
export const WALL = { left: 110, right: 1140, foot: 540 }

export type Point = readonly [x: number, y: number]

/** A point moved away from the eye by a share of its way to the horizon; a negative share brings it nearer. */
export const away = (x: number, y: number, depth: number): Point => [x + (EYE.x - x) * depth, y + (EYE.y - y) * depth]

export const outline = (...corners: Point[]): string => `M${corners.map(corner => corner.join(' ')).join('L')}z`

export const times = (count: number, draw: (i: number) => string): string =>
  Array.from({ length: count }, (_, i) => draw(i)).join('')

function mix(colour: string, other: string, share: number): string {
  const channel = (hex: string, i: number) => Number.parseInt(hex.slice(1 + 2 * i, 3 + 2 * i), 16)
  const mixed = (i: number) => Math.round(channel(colour, i) * (1 - share) + channel(other, i) * share)
  return `#${times(3, i => mixed(i).toString(16).padStart(2, '0'))}`
}

export const SHADE = '#3a2433'
/** A colour in the warm light, and in the cool shade. */
export const light = (colour: string, share = 0.25): string => mix(colour, '#fffaea', share)
export const dark = (colour: string, share = 0.22): string => mix(colour, SHADE, share)
/** The face of something of this colour. */
export const solid = (colour: string): string => lit(light(colour, 0.18), dark(colour, 0.14))
/** The same for something upright and round. */
export const turnedWood = (colour: string): string => across(light(colour), dark(colour))

let hazes = 0
/** A colour that thins out from its middle: the light of a lamp, or a soft shadow. */
export function haze(x: number, y: number, rx: number, ry: number, colour: string, opacity: number): string {
  const id = `haze${++hazes}`
  const stop = (offset: number, share: number) =>
    `<stop offset="${offset}" stop-color="${colour}" stop-opacity="${opacity * share}"/>`
  return (
    `<radialGradient id="${id}">${stop(0, 1)}${stop(0.5, 0.65)}${stop(1, 0)}</radialGradient>` +
    `<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="url(#${id})"/>`
  )
}

export const shadow = (x: number, y: number, rx: number, ry: number): string => haze(x, y, rx, ry, SHADE, 0.42)

/** Where an edge catches the light. */
export const gleam = (d: string, width = 3): string => line(d, '#fff', width, { opacity: 0.5 })

/** The outline of something that lies flat, by its front edge. */
export const flat = (x: number, y: number, width: number, depth: number): string =>
  outline([x, y], [x + width, y], away(x + width, y, depth), away(x, y, depth))

/** A box by its front face, with the top and the side that the eye sees. */
export function block(x: number, y: number, width: number, height: number, depth: number, colour: string): string {
  const sideAt = (edge: number, fill: string) =>
    path(outline([edge, y], [edge, y + height], away(edge, y + height, depth), away(edge, y, depth)), fill)
  return (
    (x > EYE.x ? sideAt(x, down(light(colour, 0.3), light(colour, 0.08))) : '') +
    (x + width < EYE.x ? sideAt(x + width, down(dark(colour, 0.24), dark(colour, 0.36))) : '') +
    (y > EYE.y ? path(flat(x, y, width, depth), across(light(colour, 0.45), light(colour, 0.22))) : '') +
    rect(x, y, width, height, 1.5, solid(colour)) +
    gleam(`M${x + 3} ${y + 1}h${width * 0.6}`, 2)
  )
}

/** A leg that gets thinner towards its foot, and may lean outwards. */
export const leg = (x: number, top: number, foot: number, colour: string, lean = 0, width = 16): string =>
  path(
    outline([x - width / 2, top], [x + width / 2, top], [x + lean + width * 0.3, foot], [x + lean - width * 0.3, foot]),
    turnedWood(colour),
  )

/** A table by the front edge of its top, and the line on which its front feet stand. */
export function table(x: number, y: number, width: number, foot: number, depth: number, colour: string): string {
  const feet = [x + 22, x + width - 22]
  const behind = feet.map(at => {
    const [[backX, top], [, backFoot]] = [away(at, y, depth * 0.85), away(at, foot, depth * 0.85)]
    return leg(backX, top, backFoot, dark(colour, 0.3), 0, 14)
  })
  const [middle, floor] = away(x + width / 2, foot, depth * 0.4)
  return (
    shadow(middle, floor, width * 0.54, 24) +
    behind.join('') +
    rect(x + 16, y + 10, width - 32, 22, 2, down(dark(colour, 0.36), dark(colour, 0.14))) +
    feet.map((at, i) => leg(at, y + 10, foot, colour, i ? 6 : -6, 19)).join('') +
    block(x, y, width, 14, depth, colour)
  )
}

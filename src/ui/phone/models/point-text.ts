// Points as a drawing takes them: "x,y x,y", with one decimal. The phone's map writes a thousand five times a second. Put
// together from pieces they would be a fifth of all garbage, so the letters go into a buffer, and one text comes of them.
import type { MapLine, MapPoint } from '../../../map/loaded'

const [BLANK, COMMA, MINUS, DOT, ZERO] = [...' ,-.0'].map(letter => letter.charCodeAt(0)) as [number, ...number[]]
/** letters of a point, at most */
const ROOM = 32
const MOST_TENTHS = 1e9

/** Browsers and Node have it alike, though it is no part of the language. */
declare const TextDecoder: new () => { decode(bytes: Uint8Array): string }

const decoder = new TextDecoder()
let letters = new Uint8Array(2 ** 13)
let end = 0

function writeNumber(value: number): void {
  let tenths = Math.min(Math.abs(Math.round(value * 10)), MOST_TENTHS)
  if (value < 0 && tenths) letters[end++] = MINUS!
  let place = 10
  while (place * 10 <= tenths) place *= 10
  for (; place >= 1; place /= 10) {
    if (place === 1) letters[end++] = DOT!
    const digit = Math.floor(tenths / place)
    letters[end++] = ZERO! + digit
    tenths -= digit * place
  }
}

function write(x: number, y: number): void {
  if (end + ROOM > letters.length) {
    const longer = new Uint8Array(2 * letters.length)
    longer.set(letters)
    letters = longer
  }
  if (end) letters[end++] = BLANK
  writeNumber(x)
  letters[end++] = COMMA!
  writeNumber(y)
}

function written(): string {
  const text = decoder.decode(letters.subarray(0, end))
  end = 0
  return text
}

export function pointText([x, y]: MapPoint): string {
  write(x, y)
  return written()
}

export function textOf(points: MapLine): string {
  for (let i = 0; i < points.length; i++) write(points[i][0], points[i][1])
  return written()
}

/** From metres on the map or in the world to units of the drawing. */
export type Projection = (x: number, y: number) => MapPoint

export function pointsOf(line: MapLine, project: Projection): string {
  for (let i = 0; i < line.length; i++) {
    const point = project(line[i][0], line[i][1])
    write(point[0], point[1])
  }
  return written()
}

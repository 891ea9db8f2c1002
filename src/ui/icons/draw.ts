// The small colour icons of the home screen and the sheets, as SVG text for the plates of the views. Each is drawn in a box
// of 48 × 48.
import { lookUp } from '../../core/plain-data'
import { HICON, type IconRecord } from './table'

export { hsvg } from './shapes'

export type IconId = keyof typeof HICON

/** Counts every icon drawn on the page, so that two copies of one icon never share a gradient. */
let drawn = 0

function draw([gradients, shapes]: IconRecord): string {
  const prefix = `hi${++drawn}-`
  const defs = gradients.map(([from, to, radial], i) => {
    const stops = `<stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/>`
    return radial
      ? `<radialGradient id="${prefix}${i}" cx=".35" cy=".3" r=".75">${stops}</radialGradient>`
      : `<linearGradient id="${prefix}${i}" x2=".3" y2="1">${stops}</linearGradient>`
  })
  return (
    `<svg viewBox="0 0 48 48" aria-hidden="true"><defs>${defs.join('')}</defs>` +
    `${shapes.replace(/@(\d+)/g, `url(#${prefix}$1)`)}</svg>`
  )
}

/** The SVG text of an icon; an id without a picture gives an empty text, and the plate stays bare. */
export function hic(id: IconId | (string & {})): string {
  const icon = lookUp<IconRecord | string>(HICON, id)
  return typeof icon === 'string' ? icon : icon ? draw(icon) : ''
}

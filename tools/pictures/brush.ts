// What every picture of the game is drawn with: solid shapes as SVG text, light from the top left, no outlines. Where an edge
// catches the light stands a short white stroke, under what stands on the ground a soft dark place. No filters: a shadow is
// a faint copy; and never pure black. Things have few details, which can be told apart at the size a player sees. People
// are upright and kind, and look alike in every picture, like every animal and car.
// A fill may name a run of colours: lit('#fff', '#ccc') falls from the top left to the bottom right of its shape.

/** Two colours from the lit side to the shaded one. */
export const lit = (from: string, to: string): string => `@a${from}${to}`
/** The same straight down, for long bodies. */
export const down = (from: string, to: string): string => `@v${from}${to}`
/** The same from left to right, for upright ones. */
export const across = (from: string, to: string): string => `@h${from}${to}`
/** The same from a bright spot at the top left of something round. */
export const ball = (from: string, to: string): string => `@o${from}${to}`

const GRADIENTS: Record<string, [tag: string, place: string]> = {
  a: ['linearGradient', 'x2=".3" y2="1"'],
  v: ['linearGradient', 'x2="0" y2="1"'],
  h: ['linearGradient', 'x2="1" y2="0"'],
  o: ['radialGradient', 'cx=".35" cy=".3" r=".75"'],
}

type Attributes = Record<string, string | number>
const written = (attributes: Attributes): string =>
  Object.entries(attributes)
    .map(([name, value]) => ` ${name}="${value}"`)
    .join('')

export const path = (d: string, fill: string, more: Attributes = {}): string =>
  `<path d="${d}" fill="${fill}"${written(more)}/>`
export const line = (d: string, stroke: string, width: number, more: Attributes = {}): string =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" ` +
  `stroke-linejoin="round"${written(more)}/>`
export const disc = (cx: number, cy: number, r: number, fill: string, more: Attributes = {}): string =>
  `<circle cx="${cx}" cy="${cy}" r="${r}" fill="${fill}"${written(more)}/>`
export const oval = (cx: number, cy: number, rx: number, ry: number, fill: string, more: Attributes = {}): string =>
  `<ellipse cx="${cx}" cy="${cy}" rx="${rx}" ry="${ry}" fill="${fill}"${written(more)}/>`
export const rect = (
  x: number,
  y: number,
  width: number,
  height: number,
  rx: number,
  fill: string,
  more: Attributes = {},
): string => `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${rx}" fill="${fill}"${written(more)}/>`

export const at = (x: number, y: number, shapes: string, k = 1): string =>
  `<g transform="translate(${x} ${y})${k === 1 ? '' : ` scale(${k})`}">${shapes}</g>`
export const turned = (degrees: number, x: number, y: number, shapes: string): string =>
  `<g transform="rotate(${degrees} ${x} ${y})">${shapes}</g>`
/** The picture as in a mirror, `width` being that of its box. */
export const mirrored = (width: number, shapes: string): string =>
  `<g transform="matrix(-1 0 0 1 ${width} 0)">${shapes}</g>`
export const faint = (opacity: number, shapes: string): string => `<g opacity="${opacity}">${shapes}</g>`

let clips = 0
/** Shows of the shapes only what lies inside the outline. */
export const inside = (outline: string, shapes: string): string => {
  const id = `clip${++clips}`
  return `<clipPath id="${id}"><path d="${outline}"/></clipPath><g clip-path="url(#${id})">${shapes}</g>`
}

/** The soft dark place under everything that stands on the ground. */
export const ground = (cx: number, cy: number, rx: number, ry: number, colour = '#1a1522'): string =>
  oval(cx, cy, rx, ry, colour, { opacity: 0.16 }) + oval(cx, cy, rx * 0.86, ry * 0.62, colour, { opacity: 0.2 })

const GEOMETRY = / (d|points|transform|x|y|x1|x2|y1|y2|cx|cy|r|rx|ry|width|height|stroke-width)="([^"]*)"/g

/** Finishes a picture: gradients once for each run of colours, short names, numbers no finer than the eye. */
export function svg(width: number, height: number, shapes: string, decimals = 1): string {
  const runs = new Map<string, string>()
  const names = new Map<string, string>()
  const short = (n: number): string => n.toString(36)
  const body = shapes
    .replace(/@([avho])(#[0-9a-f]{3,6})(#[0-9a-f]{3,6})/g, run => {
      if (!runs.has(run)) runs.set(run, `g${short(runs.size)}`)
      return `url(#${runs.get(run)})`
    })
    .replace(/\bclip\d+\b/g, id => {
      if (!names.has(id)) names.set(id, `c${short(names.size)}`)
      return names.get(id)!
    })
    .replace(GEOMETRY, (_, name: string, value: string) => {
      const places = name === 'transform' ? Math.max(2, decimals) : decimals
      return ` ${name}="${value.replace(/-?\d*\.\d+/g, n => String(Number(Number(n).toFixed(places))))}"`
    })
  const defs = [...runs].map(([run, id]) => {
    const [, kind, from, to] = /@(.)(#[0-9a-f]+)(#[0-9a-f]+)/.exec(run)!
    const [tag, place] = GRADIENTS[kind!]
    return `<${tag} id="${id}" ${place}><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></${tag}>`
  })
  return (
    `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="0 0 ${width} ${height}">` +
    `${defs.length ? `<defs>${defs.join('')}</defs>` : ''}${body}</svg>\n`
  )
}

// Path data and markup from which the colour icons are put together, in a box of 48 × 48.
// Light comes from the top left, shapes are solid, and shadows are faint copies instead of filters.

/** How a line starts ("M"), goes on ("L") and closes, one decimal everywhere. */
const polygon = (points: [number, number][]): string =>
  `${points.map(([x, y], i) => `${i ? 'L' : 'M'}${x.toFixed(1)} ${y.toFixed(1)}`).join('')}z`

/** A five-pointed star, its first point straight up. */
export const istar = (x: number, y: number, r: number): string =>
  polygon(
    Array.from({ length: 10 }, (_, i) => {
      const a = (Math.PI * i) / 5 - Math.PI / 2
      const q = i % 2 ? 0.45 * r : r
      return [x + q * Math.cos(a), y + q * Math.sin(a)]
    }),
  )

/** A gear of `n` teeth between the tip radius `R` and the root radius `r`, one tooth straight up. */
const igear = (x: number, y: number, n: number, R: number, r: number): string =>
  polygon(
    Array.from({ length: n }, (_, k) =>
      [-0.55, -0.32, 0.32, 0.55].map((f): [number, number] => {
        const a = (Math.PI * (2 * k + f)) / n
        const q = Math.abs(f) > 0.5 ? r : R
        return [x + q * Math.sin(a), y - q * Math.cos(a)]
      }),
    ).flat(),
  )

/** A four-pointed sparkle whose sides bow in. */
export const isparkle = (x: number, y: number, r: number): string => {
  const k = 0.18 * r
  const at = (dx: number, dy: number) => `${Math.round((x + dx) * 10) / 10} ${Math.round((y + dy) * 10) / 10}`
  return (
    `M${at(0, -r)}Q${at(k, -k)} ${at(r, 0)}Q${at(k, k)} ${at(0, r)}` +
    `Q${at(-k, k)} ${at(-r, 0)}Q${at(-k, -k)} ${at(0, -r)}z`
  )
}

/** The soft shadow below and right of shapes that are written without a fill: two faint copies, no filter. */
export const ish = (shapes: string): string =>
  `<g opacity=".13" transform="translate(.5 1.8)">${shapes}</g>` +
  `<g opacity=".13" transform="translate(.25 .9)">${shapes}</g>`

/** The light that catches an edge of a bright face. */
export const hline = (d: string, opacity: number, width: number): string =>
  `<path d="${d}" fill="none" stroke="#fff" stroke-opacity="${opacity}" stroke-width="${width}" stroke-linecap="round"/>`

/** A one-colour stroke icon in a box of 24 × 24; it takes the text colour of its place. */
export const hsvg = (inner: string, width = 1.8): string =>
  `<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="${width}" stroke-linecap="round" ` +
  `stroke-linejoin="round">${inner}</svg>`

/** House body with a gable. */
export const HI_HOUSE = 'M11 21.4 24 10.5l13 10.9V38a2.5 2.5 0 0 1-2.5 2.5h-21A2.5 2.5 0 0 1 11 38z'
/** Attributes of the roof; each use adds its stroke colour. */
export const HI_ROOF =
  'd="M5.5 24.5 24 9l18.5 15.5" fill="none" stroke-width="6" stroke-linecap="round" stroke-linejoin="round"'
export const HI_BUST = 'M5.5 41.5C5.5 33.2 10.9 27.9 19 27.9s13.5 5.3 13.5 13.6z'
export const HI_BOB = 'M10 19.5a9 9 0 0 1 18 0v6.9H10z'
/** Car body from the front: cabin and, below the belt line, body. */
export const HI_CAR =
  'M19.7 14.4h8.6a3 3 0 0 1 2.7 1.7L34.8 24c2.8.5 4.7 2.8 4.7 5.6v4a2.6 2.6 0 0 1-2.6 2.6H11.1a2.6 2.6 0 0 1-2.6-2.6v-4' +
  'c0-2.8 1.9-5.1 4.7-5.6L17 16.1a3 3 0 0 1 2.7-1.7z'
export const HI_CROWN = 'M12.2 9.8l6.6 5L24 6.6l5.2 8.2 6.6-5L34.4 21H13.6z'
export const HI_CUP = 'M14.6 10.2h18.8v7.6c0 6.2-3.8 10.8-9.4 10.8s-9.4-4.6-9.4-10.8z'
/** Megaphone cone, opening to the right. */
export const HI_HORN = 'M11.8 19.2C19.5 18.4 26 16 31.9 11.4v25.2C26 32 19.5 29.6 11.8 28.8z'
export const HI_GEAR = igear(24, 24, 8, 18.2, 13.6)
export const HI_PAGE =
  'M14 10.5h20a4.5 4.5 0 0 1 4.5 4.5v20a4.5 4.5 0 0 1-4.5 4.5H14A4.5 4.5 0 0 1 9.5 35V15a4.5 4.5 0 0 1 4.5-4.5z'
export const HI_MOON = 'M19.5 11.2a15 15 0 1 0 17.3 17.3 12.5 12.5 0 0 1-17.3-17.3z'
/** Owner medal: the outer edge and the face within. */
export const HI_HEX = 'M24 17l11.7 6.75v13.5L24 44l-11.7-6.75v-13.5z'
export const HI_HEXI = 'M24 19.9l9.2 5.3v10.6L24 41.1l-9.2-5.3V25.2z'

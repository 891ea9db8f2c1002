// Path data and markup from which the colour icons are put together, in a box of 48 × 48.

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
export const igear = (x: number, y: number, n: number, R: number, r: number): string =>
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

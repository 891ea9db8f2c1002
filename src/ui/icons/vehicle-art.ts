// A truck and a van in flat colours, for a card whose picture did not load.

const wheels = (...xs: number[]): string =>
  xs
    .map(x => `<circle cx="${x}" cy="38" r="5.5" fill="#23252c"/><circle cx="${x}" cy="38" r="2.5" fill="#d5dade"/>`)
    .join('')
/**
 * The 72 by 48 box sets the scale for the numbers in both drawings. A wheel centred at y 38 with
 * radius 5.5 ends at 43.5, so it stays inside.
 */
const art = (shapes: string): string => `<svg viewBox="0 0 72 48" aria-hidden="true">${shapes}</svg>`

/**
 * The strings are built once, when the module loads. SVG paints in document order, so the wheels
 * come last in both drawings and cover the lower edge of the body.
 */
export const VEHICLE_ART: Record<'box' | 'van', string> = {
  box: art(
    '<rect x="4" y="34" width="62" height="4" rx="1" fill="#2c333c"/><rect x="4" y="6" width="42" height="29" rx="2" fill="#f3e3bd"/>' +
      '<rect x="5" y="26" width="40" height="3" fill="#4fa3a8"/>' +
      '<path d="M48 36V18c0-1.1.9-2 2-2h8c1.4 0 2.4.7 3 2l4.3 9c.5 1 .7 1.9.7 3v6z" fill="#5fb0b4"/>' +
      '<path d="M54 19h3.6c.6 0 1 .3 1.2.8l2.7 6.2H54z" fill="#3d5f80"/>' +
      wheels(17, 57),
  ),
  van: art(
    '<path d="M3 36V18c0-2.2 1.2-3.3 3.4-3.4 13-.6 26-.6 38.6 0 2.8.2 4.7 1.1 6.4 3.3L57.5 25l8 1.9c2.4.6 3.5 2 3.5 4.6V36c0 1.4-.6 2-2 2H5c-1.4 0-2-.6-2-2z" fill="#ecc878"/>' +
      '<path d="M3 29h65.3c.5.7.7 1.5.7 2.5V36c0 1.4-.6 2-2 2H5c-1.4 0-2-.6-2-2z" fill="#c8902f"/>' +
      '<path d="M43 18h2.6c1.5.1 2.6.6 3.6 1.8l4 5.2H43z" fill="#3d5f80"/>' +
      wheels(17, 56),
  ),
}

// One-stroke icons in the text colour of their place, 20 pixels large unless the place says otherwise.
import { hsvg } from './shapes'

/**
 * The markup from hsvg has no size of its own. A text pattern replaces only the first match, which
 * is the opening tag. At 20 pixels for a box of 24, a stroke of 2 comes out about 1.7 pixels wide.
 */
const line = (inner: string, width: number): string =>
  hsvg(inner, width).replace('<svg', '<svg width="20" height="20" aria-hidden="true"')

/**
 * The second arc and its arrowhead are the first given half a turn about 12 12: the start 4.6 14.5
 * becomes 19.4 9.5. Change both together.
 */
export const ROTATE = line(
  '<rect x="8.2" y="6.2" width="7.6" height="11.6" rx="1.8"/>' +
    '<path d="M4.6 14.5A8.6 8.6 0 0 1 11 3.6M8.8 1.8 11.2 3.6 9.6 6M19.4 9.5A8.6 8.6 0 0 1 13 20.4M15.2 22.2 12.8 20.4 14.4 18"/>',
  1.7,
)

export const SHARE = line('<path d="M12 15V4M7.5 8.5 12 4l4.5 4.5M5 14v4a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2v-4"/>', 2)

/**
 * The text colour is only the default here; a shape with a fill of its own keeps it.
 */
const solid = (shapes: string): string =>
  `<svg viewBox="0 0 24 24" width="20" height="20" fill="currentColor" aria-hidden="true">${shapes}</svg>`

/**
 * The lock and the body of the shield follow the text colour, while home and bag name a colour for
 * each shape.
 */
export const ICON = {
  lock: line(
    '<rect x="5" y="10.5" width="14" height="10" rx="2.5"/><path d="M8 10.5V8a4 4 0 0 1 8 0v2.5M12 14.5v2"/>',
    2,
  ),
  /** light from the top left, and a rim */
  shield: solid(
    '<path d="M12 1c3 1.9 6 2.8 9.5 3v7.5c0 5.3-3.6 9.2-9.5 11.5-5.9-2.3-9.5-6.2-9.5-11.5V4C6 3.8 9 2.9 12 1z"/>' +
      '<path d="M12 1C9 2.9 6 3.8 2.5 4v7.5c0 5.3 3.6 9.2 9.5 11.5z" fill="#fff" opacity=".14"/>' +
      '<path d="M12 3.1c2.4 1.3 4.9 2.1 7.7 2.5v5.9c0 4.2-2.8 7.5-7.7 9.6-4.9-2.1-7.7-5.4-7.7-9.6V5.6C7.1 5.2 9.6 4.4 12 3.1z" fill="none" stroke="#000" stroke-width=".5" opacity=".25"/>',
  ),
  home: solid(
    '<path d="M12 4 3.5 11.5H6V19h12v-7.5h2.5z" fill="#fff"/><path d="M10.3 14h3.4v5h-3.4z" fill="#f07a2e"/>',
  ),
  bag: solid(
    '<path d="M6.3 8.5h11.4l.9 9.7a1.2 1.2 0 0 1-1.2 1.3H6.6a1.2 1.2 0 0 1-1.2-1.3z" fill="#fff"/>' +
      '<path d="M9.3 10V7.2a2.7 2.7 0 0 1 5.4 0V10" fill="none" stroke="#fff" stroke-width="1.3"/>' +
      '<g fill="#e8553a"><circle cx="9.3" cy="11.3" r="1"/><circle cx="14.7" cy="11.3" r="1"/></g>',
  ),
}

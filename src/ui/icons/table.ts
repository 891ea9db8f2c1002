/*
 * Builds the colour icons as data: each id gets a list of gradients and one string of SVG shapes,
 * joined from the small helpers once, when the module loads. References to gradients stay open in
 * that string as "@" and a number, and draw.ts fills them in with fresh ids at each drawing.
 * Shapes paint in the order they are joined, later ones on top, so a shadow has to come before its
 * body and a highlight after it. An entry that is plain text, such as the arrow at the end, is
 * handed out as it stands.
 */
import {
  HI_BOB,
  HI_BUST,
  HI_CAR,
  HI_CROWN,
  HI_CUP,
  HI_GEAR,
  HI_HEX,
  HI_HEXI,
  HI_HORN,
  HI_HOUSE,
  HI_MOON,
  HI_PAGE,
  HI_ROOF,
  hline,
  hsvg,
  ish,
  isparkle,
  istar,
} from './shapes'

/** From the top left colour to the bottom right one; the third element makes the gradient radial. */
export type Gradient = [from: string, to: string, radial?: 1]

/** The gradients, and the shapes that name them by their place in the list: `fill="@0"`. */
export type IconRecord = [Gradient[], string]

const paint = (fill: string, opacity: number): string =>
  (fill && ` fill="${fill}"`) + (opacity < 1 ? ` opacity="${opacity}"` : '')
/**
 * One outline often serves two layers, bare inside ish and then again with its colour, which keeps
 * shadow and body congruent. The data may hold several closed outlines, each begun by its own M:
 * the three slats on the box of the freight icon are a single path.
 */
const path = (d: string, fill = '', opacity = 1): string => `<path d="${d}"${paint(fill, opacity)}/>`
/**
 * Centre first, then radius. Wheels are discs about one centre: in the delivery icon a hub of 2.6
 * lies on a tyre of 7 and leaves a ring 4.4 wide. The hub has to be joined after the tyre, or it
 * would be covered.
 */
const disc = (x: number, y: number, r: number, fill = '', opacity = 1): string =>
  `<circle cx="${x}" cy="${y}" r="${r}"${paint(fill, opacity)}/>`
/** A rounded rectangle. */
const rect = (x: number, y: number, width: number, height: number, rx: number, fill = '', opacity = 1): string =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" rx="${rx}"${paint(fill, opacity)}/>`
/**
 * The fill has to be switched off, since SVG would otherwise paint the area that an open, bent
 * line encloses. Round caps add half the width at both ends: the ground of the sun icon runs from
 * 7 to 41 and, at width 4, reaches from 5 to 43. Give a level or upright line a plain colour, as
 * there: the gradients measure themselves by the bounding box, and one without height or width
 * gets no paint from them.
 */
const line = (d: string, stroke: string, width: number): string =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round"/>`
const roof = (stroke: string): string => `<path ${HI_ROOF} stroke="${stroke}"/>`
/**
 * SVG applies the scale first and the shift second, so a coordinate p lands at k * p plus the
 * offset. For the garage, 24 across becomes 28.32 - 4.3 = 24.02 and the car stays centred.
 * Downwards it spans 14.4 to 39.6 before and about 10 to 39.7 after, so the offset of -7 makes it
 * grow upwards. Stroke widths and shadow offsets are scaled along with the shapes.
 */
const zoomed = (k: number, x: number, y: number, shapes: string): string =>
  `<g transform="translate(${x} ${y}) scale(${k})">${shapes}</g>`

/**
 * The upper half of a circle of radius 10 about 24 26.5. Its flat edge lies within the pale
 * horizon bar, which covers 25 to 27.4 and is drawn over it.
 */
const TRIP_SUN = 'M14 26.5a10 10 0 0 1 20 0z'
/**
 * The upper edge at 27.4 is where the horizon bar ends (25 + 2.4), so the two meet without a gap.
 * Move one and the other has to follow.
 */
const TRIP_ROAD = 'M20.6 27.4h6.8L41.8 38.8c1.5 1.2.7 3.6-1.2 3.6H7.4c-1.9 0-2.700-2.400-1.2-3.6z'
/**
 * The left edge at 28.4 leaves a slit of 1.4 beside the box, which ends at 5 + 22 = 27. The lower
 * edge at 34.2 reaches below the top of the chassis bar at 33; the bar is joined later and covers
 * the seam.
 */
const CAB = 'M28.4 17.4h6.7a3 3 0 0 1 2.7 1.6l4.3 8.2c.3.6.5 1.2.5 1.9v5.1H28.4z'
/**
 * Stem and flag only. The stem ends at 33, the height of the centre of the head, so that the head
 * overlaps it. The playlist icon adds the head separately: a plain disc in the shadow, a tilted
 * ellipse in the visible layer.
 */
const NOTE =
  'M34.9 33V8.6c0-.9.7-1.6 1.6-1.6s1.6.6 1.8 1.4c.6 2.6 5.4 4.4 5.4 9.2 0 2-.6 3.6-1.5 5-.5.8-1.7.4-1.6-.6.2-3-.5-4.8-2.2-5.8V33z'
/**
 * Both straps in one outline, used for the shadow alone. The level icon repeats the same
 * coordinates in two paths, because each strap has its own colour and the left one crosses over
 * the right; a change here has to be made there too. The straps end at 20.4, between 18.4 and
 * 29.6, where the medal drawn over them already reaches from about 18.1 to 29.9 and covers the cut
 * ends.
 */
const STRAPS = 'M10.4 5h8.4L27 20.4h-8.6zM29.2 5h8.4l-8 15.4H21z'

export const HICON = {
  trip: [
    [
      ['#fff6c8', '#ffb04a'],
      ['#5b5f78', '#1d2030'],
    ],
    ish(path(TRIP_SUN) + path(TRIP_ROAD)) +
      path(TRIP_SUN, '@0') +
      rect(5, 25, 38, 2.4, 1.2, '#fff3d6', 0.4) +
      path(TRIP_ROAD, '@1') +
      path('M23.3 30.4h1.4l.3 3.2h-2zM22.8 36.4h2.4l.4 4.2h-3.2z', '#ffd257') +
      hline('M16.6 22.6a8 8 0 0 1 5.2-4', 0.75, 1.6),
  ],
  'delivery-app': [
    [
      ['#fff4c2', '#f0b73f'],
      ['#42505a', '#18252d'],
    ],
    disc(12, 35, 7, '@1') +
      disc(36, 35, 7, '@1') +
      line('M12 35l6.4-5.6h9.2L33 18.6 36 35M33.4 19.4l-1.6-5.6h5.4', '#fff8e8', 3) +
      disc(12, 35, 2.6, '#e9eef0') +
      disc(36, 35, 2.6, '#e9eef0') +
      rect(6, 24.4, 18.6, 3.6, 1.8, '#22313a') +
      rect(4.6, 9.6, 19, 14, 3.2, '@0') +
      path('M4.6 14.6h19v1.3h-19zM12.2 9.6h1.2v5h-1.2zM14.8 9.6H16v5h-1.2z', '#b77a1a') +
      hline('M7.4 12h2.8', 0.8, 1.4),
  ],
  'freight-app': [
    [
      ['#fff9e6', '#d9bf87'],
      ['#b8e1df', '#4f9299'],
      ['#455561', '#182630'],
      ['#668d9d', '#233e4b'],
    ],
    ish(rect(5, 10.4, 22, 23, 2.6) + path(CAB) + disc(13.4, 37, 5) + disc(34.6, 37, 5)) +
      rect(5, 10.4, 22, 23, 2.6, '@0') +
      path('M10 13.4h1v17h-1zM15.4 13.4h1v17h-1zM20.8 13.4h1v17h-1z', '#b89a5e') +
      path(CAB, '@1') +
      path('M31.2 20.2h3.6c.4 0 .7.2.9.5l3.2 6.1H31.2z', '@3') +
      rect(5, 33, 38, 3.4, 1.5, '@2') +
      disc(13.4, 37, 5, '@2') +
      disc(34.6, 37, 5, '@2') +
      disc(13.4, 37, 2, '#a9b5bb') +
      disc(34.6, 37, 2, '#a9b5bb') +
      rect(40.6, 29.2, 2, 2.8, 1, '#ffd257') +
      hline('M7.6 12.6h5M30.2 19h3.4M32.6 22v2.4', 0.7, 1.2),
  ],
  'bus-app': [
    [
      ['#e5fff2', '#94e4b7'],
      ['#203d43', '#101f27'],
    ],
    rect(12.4, 36, 5.4, 6.6, 2, '#dff3ea') +
      rect(30.2, 36, 5.4, 6.6, 2, '#dff3ea') +
      rect(10, 6, 28, 33, 6, '@0') +
      rect(13, 12, 22, 13.6, 2.6, '@1') +
      rect(23.2, 12, 1.6, 13.6, 0, '#bdf0d3') +
      rect(18, 8.2, 12, 2, 1, '#3c7a63') +
      disc(15.8, 30.6, 2.3, '#203d43') +
      disc(32.2, 30.6, 2.3, '#203d43') +
      rect(20.4, 33.6, 7.2, 1.8, 0.9, '#4f9a7a') +
      hline('M15.4 15.4l3.2-1.4', 0.55, 1.4),
  ],
  'taxi-app': [
    [
      ['#fff1b4', '#ff9f4b'],
      ['#664733', '#2e2b2c'],
    ],
    rect(9.6, 34, 6, 7.6, 2.2, '#fff3da') +
      rect(32.4, 34, 6, 7.6, 2.2, '#fff3da') +
      rect(17.6, 6.4, 12.8, 6.4, 2.2, '#fffaf0') +
      path(
        'M16.8 11.6h14.4a4 4 0 0 1 3.7 2.5l3.1 8.1c2.2.8 3.6 2.8 3.6 5.2v7.4a3 3 0 0 1-3 3H9.4a3 3 0 0 1-3-3v-7.4' +
          'c0-2.4 1.4-4.4 3.6-5.2l3.1-8.1a4 4 0 0 1 3.7-2.5z',
        '@0',
      ) +
      path('M17.6 14.6h12.8c.7 0 1.3.4 1.6 1l2.4 6.6H13.6l2.4-6.6c.3-.6.9-1 1.6-1z', '@1') +
      disc(13, 29, 2.6, '#3a2c28') +
      disc(35, 29, 2.6, '#3a2c28') +
      rect(19, 30.4, 10, 2.6, 1.3, '#c4641f') +
      hline('M18 17l-1.2 3', 0.55, 1.4),
  ],
  playlist: [
    [
      ['#fff8e8', '#e8d4b0'],
      ['#ffb6c5', '#e94e79'],
    ],
    ish(disc(22, 25, 16) + path(NOTE) + disc(32.8, 33, 5)) +
      disc(22, 25, 16, '@0') +
      '<circle cx="22" cy="25" r="11.4" fill="none" stroke="#c9ab78" stroke-width="1.2"/>' +
      disc(22, 25, 6, '#4a3a30') +
      disc(22, 25, 1.9, '#fff4dc') +
      hline('M9.6 20.6a13.2 13.2 0 0 1 7-7.6', 0.9, 1.8) +
      path(NOTE, '@1') +
      '<ellipse cx="33" cy="33" rx="5.4" ry="4.4" transform="rotate(-18 33 33)" fill="@1"/>' +
      hline('M36.4 10v7', 0.6, 1.1),
  ],
  ledger: [
    [
      ['#ffe597', '#e0a43a'],
      ['#9a6834', '#5a3517'],
    ],
    ish(rect(7, 19.6, 34, 21, 6)) +
      disc(22, 17, 10.6, '@0') +
      '<circle cx="22" cy="17" r="8" fill="none" stroke="#c98a22" stroke-width="1"/>' +
      path(istar(22, 15.8, 5), '#b9761a') +
      rect(7, 19.6, 34, 21, 6, '@1') +
      path('M7 26.4v-.8a6 6 0 0 1 6-6h22a6 6 0 0 1 6 6v.8a6 6 0 0 0-6-4H13a6 6 0 0 0-6 4z', '#c08a50') +
      path('M31.6 26h9.4v8.4h-9.4a4.2 4.2 0 0 1 0-8.4z', '#43260f') +
      disc(32.6, 30.2, 1.8, '#ffd98a') +
      hline('M14.4 12.6a8.6 8.6 0 0 1 3.6-3.4', 0.8, 1.5),
  ],
  home: [
    [
      ['#fffaf1', '#f0d2b0'],
      ['#b8402a', '#7a2314'],
      ['#fff3b0', '#ffae2b'],
    ],
    ish(rect(31, 8, 5.6, 11, 1.4) + path(HI_HOUSE) + roof('#000')) +
      rect(31, 8, 5.6, 11, 1.4, '@1') +
      path(HI_HOUSE, '@0') +
      disc(24, 29.6, 8.6, '#ffd98a', 0.4) +
      path('M24 36.4c-4.6-3.2-7-5.8-7-8.8a3.8 3.8 0 0 1 7-2 3.8 3.8 0 0 1 7 2c0 3-2.4 5.6-7 8.8z', '@2') +
      roof('@1') +
      hline('M6.4 23.6 22.6 10', 0.45, 1.5) +
      hline('M19.6 27.4c.1-.9.6-1.4 1.4-1.5', 0.9, 1.2),
  ],
  regs: [
    [
      ['#ffe3c8', '#f3b58a'],
      ['#5a3a2b', '#2e1c14'],
      ['#ffd45c', '#f39a2b'],
    ],
    `<g fill="#fff" opacity=".5">${disc(33, 16.4, 6.6)}${path('M27 26.4c1.8-.7 3.8-1 6-1 6.4 0 10.5 4.2 10.5 10.8v2.3a3 3 0 0 1-3 3h-5z')}</g>` +
      ish(path(HI_BUST) + path(HI_BOB)) +
      path(HI_BOB, '@1') +
      path(HI_BUST, '@2') +
      path('M16 23.6h6v5.2a3 3 0 0 1-6 0z', '#e59f74') +
      path('M13.6 28.6l2.8-1.2 2.6 3.4 2.6-3.4 2.8 1.2-3.6 5.6-1.8-2.6-1.8 2.6z', '#fff') +
      path('M12.6 18.4c3.6-.2 6.2-1.4 8-3.6.8 2 2.3 3.2 4.8 3.6v1.6a6.4 6.4 0 0 1-12.8 0z', '@0') +
      disc(16.6, 20.4, 0.95, '#3a2419') +
      disc(21.4, 20.4, 0.95, '#3a2419') +
      hline('M12.4 16.4a7.2 7.2 0 0 1 3.4-3.6', 0.4, 1.4) +
      hline('M8.4 37.6a9.6 9.6 0 0 1 3-5', 0.6, 1.4),
  ],
  adbuff: [
    [
      ['#fffaea', '#dccba4'],
      ['#4d3a26', '#1f150c', 1],
      ['#fff6cf', '#e6c26a'],
    ],
    ish(disc(24, 24.5, 17.5)) +
      disc(24, 24.5, 17.5, '@0') +
      disc(24, 24.5, 14, '@1') +
      `<g class="ab-spark" style="transform-origin:25.6px 23.2px">${path(isparkle(25.6, 23.2, 8.6), '@2')}` +
      `<path class="ab-glint" d="${isparkle(25.6, 23.2, 8.6)}" fill="#fff" opacity="0"/></g>` +
      `<path class="ab-twinkle ab-t1" style="transform-origin:16.6px 31.2px" d="${isparkle(16.6, 31.2, 3.4)}" fill="@2"/>` +
      `<path class="ab-twinkle ab-t2" style="transform-origin:32.6px 14.8px" d="${isparkle(32.6, 14.8, 2.8)}" fill="@2"/>`,
  ],
  dgear: [
    [
      ['#ffb067', '#e8692b'],
      ['#3a4650', '#1b252c'],
      ['#ffffff', '#e6ebee'],
    ],
    ish(rect(9, 14.6, 30, 25, 4) + rect(7.4, 11.6, 33.2, 8, 3)) +
      line('M18.6 11.6V9.6a2.6 2.6 0 0 1 2.6-2.6h5.6a2.6 2.6 0 0 1 2.6 2.6v2', '#26323a', 2.6) +
      rect(9, 14.6, 30, 25, 4, '@0') +
      rect(7.4, 11.6, 33.2, 8, 3, '@1') +
      rect(14.6, 23.8, 18.8, 11.6, 2.4, '@2') +
      rect(14.6, 28.2, 18.8, 3, 0, '#f08a3c') +
      hline('M11 14h6', 0.4, 1.4),
  ],
  garage: [
    [
      ['#ff7a5c', '#d8342a'],
      ['#3d6590', '#172a44'],
      ['#fffbe6', '#ffd257'],
      ['#3b3f4a', '#1a1c22'],
    ],
    zoomed(
      1.18,
      -4.3,
      -7,
      ish(rect(10.4, 32, 5.6, 7.6, 1.8) + rect(32, 32, 5.6, 7.6, 1.8) + path(HI_CAR)) +
        rect(10.4, 32, 5.6, 7.6, 1.8, '@3') +
        rect(32, 32, 5.6, 7.6, 1.8, '@3') +
        rect(9.8, 20.2, 4.6, 3.2, 1.5, '#c02c24') +
        rect(33.6, 20.2, 4.6, 3.2, 1.5, '#c02c24') +
        path(HI_CAR, '@0') +
        path('M20 16.6h8c.6 0 1 .3 1.2.8l2.6 6.2H16.2l2.6-6.2c.2-.5.6-.8 1.2-.8z', '@1') +
        path('M20.6 16.6h3l-2.8 7h-3z', '#fff', 0.35) +
        disc(13.2, 28.4, 2.2, '@2') +
        disc(34.8, 28.4, 2.2, '@2') +
        path('M8.5 31.8h31v1.8a2.6 2.6 0 0 1-2.6 2.6H11.1a2.6 2.6 0 0 1-2.6-2.6z', '#a3211c') +
        rect(20, 31, 8, 3, 0.8, '#fff6e4') +
        hline('M11.2 25.8h6', 0.55, 1.1),
    ),
  ],
  turf: [
    [
      ['#555b68', '#2a2e36'],
      ['#fff0a0', '#f0a82a'],
      ['#f6c24a', '#c98414'],
    ],
    path('M21 19.5h6l8 21c.4 1.1-.3 2-1.4 2H14.4c-1.1 0-1.8-.9-1.4-2z', '@0') +
      path('M23.3 26.8h1.4l.3 3.4h-2zM22.8 33.2h2.4l.4 5h-3.2z', '#ffd257') +
      ish(path(HI_CROWN) + disc(12.2, 8.8, 2.1) + disc(24, 5.8, 2.3) + disc(35.8, 8.8, 2.1)) +
      path(HI_CROWN, '@1') +
      disc(12.2, 8.8, 2.1, '@1') +
      disc(24, 5.8, 2.3, '@1') +
      disc(35.8, 8.8, 2.1, '@1') +
      rect(12.8, 19.2, 22.4, 4.6, 1.6, '@2') +
      disc(24, 21.5, 1.6, '#e0412f') +
      hline('M14.4 12.8l.9 4.4', 0.7, 1.3),
  ],
  titles: [
    [
      ['#fff0a0', '#e39a1f'],
      ['#f2c14a', '#b8770f'],
      ['#6b3f22', '#3b200e'],
      ['#b77712', '#8a5508'],
    ],
    zoomed(
      1.2,
      -4.8,
      -5.4,
      ish(path(HI_CUP) + rect(22, 27.6, 4, 6, 0) + rect(16.6, 33.4, 14.8, 5, 1.6)) +
        '<path d="M15 12.8h-3.2c-1.6 0-2.2 1-2 2.4.5 3.4 2.8 5.8 6.4 6.2M33 12.8h3.2c1.6 0 2.2 1 2 2.4-.5 3.4-2.8 5.8-6.4 6.2" fill="none" stroke="@1" stroke-width="2.4" stroke-linecap="round"/>' +
        path('M22.3 27.6h3.4l.8 6.4h-5z', '@1') +
        rect(16.6, 33.4, 14.8, 5, 1.6, '@2') +
        path(HI_CUP, '@0') +
        '<ellipse cx="24" cy="10.4" rx="9.4" ry="1.7" fill="@3"/>' +
        '<ellipse cx="24" cy="10.4" rx="9.4" ry="1.7" fill="none" stroke="#fff3b8" stroke-width=".8"/>' +
        path(istar(24.5, 19.3, 4.6), '#b06c0c', 0.5) +
        path(istar(24, 18.6, 4.6), '#fffbe2') +
        hline('M16.6 14.4v3.4c0 1.8.4 3.4 1.1 4.8', 0.7, 1.2),
    ),
  ],
  level: [
    [
      ['#6f8dff', '#2c43b8'],
      ['#ffe391', '#dc9d1c'],
      ['#c68b1b', '#8f5d0b'],
    ],
    ish(path(STRAPS) + path(HI_HEX)) +
      path('M29.2 5h8.4l-8 15.4H21z', '#22348f') +
      path('M10.4 5h8.4L27 20.4h-8.6z', '@0') +
      `<path d="${HI_HEX}" fill="@1" stroke="#5f3c0a" stroke-width="1.2" stroke-linejoin="round"/>` +
      path(HI_HEXI, '@2') +
      line('M19 30.4l5-4.2 5 4.2M19 36l5-4.2 5 4.2', '#fff2d2', 2.5) +
      hline('M13.8 6.8h2.6', 0.6, 1.3) +
      hline('M13.6 25.2v4.6', 0.8, 1.3),
  ],
  log: [
    [
      ['#ffffff', '#d3dbe8'],
      ['#ff7058', '#d9352a'],
      ['#4a4d5c', '#262833'],
    ],
    zoomed(
      1.06,
      -1.5,
      -1.4,
      ish(path(HI_HORN) + rect(5.6, 18.6, 7.6, 10.8, 2.6) + path('M13.6 29h6.6l1.7 8.6h-5.4z')) +
        path('M13.6 28.4h6.6l1.9 8.2a2 2 0 0 1-2 2.4h-2a2 2 0 0 1-1.9-1.5z', '@2') +
        path(HI_HORN, '@0') +
        path('M17 18.1l4-1.3v14.4l-4-1.3z', '@1') +
        rect(5.6, 18.6, 7.6, 10.8, 2.6, '@1') +
        '<rect x="29.8" y="9.8" width="4.4" height="28.4" rx="2.2" fill="@1"/>' +
        line('M37.8 19.2a7 7 0 0 1 0 9.6M40.8 15.6a12.4 12.4 0 0 1 0 16.8', '#fff', 2.3) +
        hline('M23.4 18.6l4.6-2.6', 0.9, 1.3),
    ),
  ],
  settings: [
    [
      ['#ffffff', '#aab2c0'],
      ['#ffd76a', '#ee9a1f'],
      ['#5d6676', '#9aa3b2'],
    ],
    ish(`<path d="${HI_GEAR}" stroke="#000" stroke-width="1.6" stroke-linejoin="round"/>`) +
      `<path d="${HI_GEAR}" fill="@0" stroke="@0" stroke-width="1.6" stroke-linejoin="round"/>` +
      disc(24, 24, 9.4, '@1') +
      disc(24, 24, 5.2, '@2') +
      hline('M17 21.6a7.4 7.4 0 0 1 4.2-4.4', 0.8, 1.4),
  ],
  daily: [
    [
      ['#ffffff', '#efe8da'],
      ['#ff7a5e', '#e0412f'],
      ['#ffe07a', '#f29a18'],
      ['#5c4a3a', '#2e241b'],
    ],
    zoomed(
      1.12,
      -2.9,
      -3,
      ish(path(HI_PAGE)) +
        path(HI_PAGE, '@0') +
        path('M14 10.5h20a4.5 4.5 0 0 1 4.5 4.5v4.6h-29V15a4.5 4.5 0 0 1 4.5-4.5z', '@1') +
        rect(15.6, 7.4, 3.2, 7, 1.6, '@3') +
        rect(29.2, 7.4, 3.2, 7, 1.6, '@3') +
        path(istar(24.6, 30.6, 7), '#000', 0.15) +
        path(istar(24, 29.6, 7), '@2') +
        hline('M12.4 13.8c.2-.5.6-.8 1.1-.9', 0.7, 1.3),
    ),
  ],
  sun: [
    [['#fff1a0', '#ff6a2a', 1]],
    line('M24 14.6v-2.8M13.2 18.4l-1.6-2.2M34.8 18.4l1.6-2.2M6.6 28.2l-1.4-.4M41.4 28.2l1.4-.4', '#e8641c', 4.6) +
      path('M11 34a13 13 0 0 1 26 0z', '@0') +
      line('M7 38.4h34', '#6b3410', 4) +
      hline('M14.8 29.4a9.8 9.8 0 0 1 5.4-5.2', 0.75, 1.6),
  ],
  moon: [
    [['#fff6c2', '#f3c142']],
    ish(path(HI_MOON)) +
      path(HI_MOON, '@0') +
      path(isparkle(32.6, 14.6, 6), '#fff') +
      disc(39.4, 22.6, 1.4, '#fff') +
      hline('M12.6 22a12 12 0 0 1 3-6', 0.8, 1.5),
  ],
  go: hsvg('<path d="M9 5l7 7-7 7"/>', 2.2),
} satisfies Record<string, IconRecord | string>

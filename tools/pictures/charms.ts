// What hangs under the main mirror: eleven ornaments on a cord, each in a cell 128 wide. Two keep a place free for
// characters that the cabin writes: the cat's plate and the tag of the peace charm.
import { isparkle, istar } from '../../src/ui/icons/shapes'
import { at, ball, disc, down, faint, inside, line, lit, oval, path, rect, turned } from './brush'

/**
 * Hangs on x 64, the middle of the cell. The charm is drawn afterwards and should overlap the end:
 * the cord of the scent bottle stops at 34, while its wooden ball begins at 30. The thin white
 * line lies 0.8 to the left as a gleam.
 */
const cord = (to: number, colour = '#c8463a', from = 0): string =>
  line(`M64 ${from}V${to}`, colour, 4) + line(`M63.2 ${from}V${to}`, '#fff', 1, { opacity: 0.35 })
/**
 * Sits on the line of the cord, so only its height is given. In the clover and the knot it hides
 * the place where the cord ends.
 */
const bead = (y: number, r: number, from: string, to: string): string => disc(64, y, r, ball(from, to))
/**
 * Measures `length` + 8 from the top of the cap to the hem: from 138 with a length of 42 it ends
 * at 188. The threads stop 4 above the hem and are `length` - 8 long, so the length must be more
 * than 8. The cap is drawn last and covers the upper edge of the skirt.
 */
const tassel = (y: number, length: number, from: string, to: string): string =>
  path(`M55 ${y + 8}h18l5 ${length}H50z`, down(from, to)) +
  line(`M59 ${y + 12}l-2 ${length - 8}M64 ${y + 12}v${length - 8}M69 ${y + 12}l2 ${length - 8}`, to, 1.6, {
    opacity: 0.7,
  }) +
  rect(54, y, 20, 10, 4, lit('#ffe597', '#d0902c'))
/**
 * `apart` is the distance from the middle to one eye, not between the two: for the bear, 64 and 19
 * put them at 45 and 83. Both glints sit up and to the left, as if from one light; mirroring them
 * would break that.
 */
const eyes = (x: number, y: number, apart: number, r: number, colour = '#2f221c'): string =>
  disc(x - apart, y, r, colour) +
  disc(x + apart, y, r, colour) +
  disc(x - apart - r * 0.3, y - r * 0.35, r * 0.35, '#fff') +
  disc(x + apart - r * 0.3, y - r * 0.35, r * 0.35, '#fff')
/**
 * Takes the middle and half the distance, as `eyes` does, so a face can use the same x for both.
 */
const cheeks = (x: number, y: number, apart: number, r: number): string =>
  faint(0.55, oval(x - apart, y, r, r * 0.65, '#ff9a86') + oval(x + apart, y, r, r * 0.65, '#ff9a86'))
/**
 * Two equal arcs that meet at `x`, each `w` wide. A quadratic curve reaches half the depth of its
 * control point, so with `w` 6 the mouth hangs 2.25 below `y`, not 4.5.
 */
const smile = (x: number, y: number, w: number, colour = '#2f221c'): string =>
  line(`M${x - w} ${y}q${w / 2} ${w * 0.75} ${w} 0q${w / 2} ${w * 0.75} ${w} 0`, colour, 2.4)

/** Scent bottle: amber oil, a sprig in it, a wooden ball for a stopper. */
const aroma = (): string => {
  // Serves as the fill and as the clip for the oil and the sprig. The oil is drawn across the full
  // 128 of the cell and gets its round shape from this outline alone.
  const glass = 'M52 66h24v8c20 4 34 20 34 41 0 28-19 46-46 46S18 143 18 115c0-21 14-37 34-41z'
  // The collar from 59 to 69 hides the joint between the ball, which ends at 62, and the neck,
  // which starts at 66. The leaves are turned about their point on the stem; each oval sits 7
  // above that point and is 9 high to either side, so it still touches the stem after turning.
  return (
    cord(34, '#a97a4a') +
    disc(64, 46, 16, ball('#e8b783', '#8a5730')) +
    line('M53 42c4-3 15-4 21-1M51 49c6-2.5 18-3 26 0', '#7a4a26', 1.6, { opacity: 0.45 }) +
    rect(50, 59, 28, 10, 4, lit('#ffe9bf', '#c79a55')) +
    path(glass, lit('#f5fbff', '#a9cbdc'), { opacity: 0.92 }) +
    inside(
      glass,
      path('M0 112c20-7 36 5 64 0s44-5 64 0v60H0z', lit('#ffc875', '#d9722f')) +
        path('M0 112c20-7 36 5 64 0s44-5 64 0v5c-20-5-36-5-64 0s-44-7-64 0z', '#ffe3ac') +
        line('M70 156c-3-22-8-38-17-56', '#5f7f4f', 3) +
        [
          [52, 98, -35],
          [60, 112, 35],
          [58, 124, -40],
          [68, 134, 30],
        ]
          .map(([x, y, a]) => turned(a!, x!, y!, oval(x!, y! - 7, 4.5, 9, lit('#a9c98a', '#55804f'))))
          .join('') +
        disc(88, 140, 3, '#ffe3ac', { opacity: 0.8 }) +
        disc(80, 150, 2, '#ffe3ac', { opacity: 0.8 }),
    ) +
    line('M28 112c1-14 9-24 20-29', '#fff', 6, { opacity: 0.85 }) +
    disc(27, 126, 3, '#fff', { opacity: 0.85 })
  )
}

/** Plush bear with a red scarf. */
const bear = (): string => {
  // For body and head, the parts nearest to the viewer.
  const fur = lit('#e9b988', '#a96a3c')
  // A darker tone for ears, arms and feet, which would otherwise melt into the body and head they
  // touch.
  const fur2 = lit('#dba673', '#8f562f')
  const cream = lit('#fff3df', '#ecd0a6')
  // Feet come before the body and ears before the head, so the larger shapes hide their inner
  // halves. The scarf follows both body and head because it covers the seam between them.
  return (
    cord(26, '#c8463a') +
    oval(40, 158, 17, 14, fur2) +
    oval(88, 158, 17, 14, fur2) +
    disc(38, 159, 7.5, cream) +
    disc(90, 159, 7.5, cream) +
    oval(64, 130, 32, 35, fur) +
    oval(64, 136, 19, 22, cream) +
    turned(28, 32, 122, oval(32, 122, 10.5, 20, fur2)) +
    turned(-28, 96, 122, oval(96, 122, 10.5, 20, fur2)) +
    disc(31, 38, 15, fur2) +
    disc(97, 38, 15, fur2) +
    disc(31, 39, 8, '#f6c9a8') +
    disc(97, 39, 8, '#f6c9a8') +
    oval(64, 64, 45, 39, fur) +
    oval(64, 78, 20, 15, cream) +
    eyes(64, 61, 19, 5) +
    oval(64, 71, 6, 4.5, '#4a2e20') +
    smile(64, 79, 6, '#4a2e20') +
    cheeks(64, 74, 31, 6.5) +
    path('M30 95c18 10 50 10 68 0l3 11c-20 12-54 12-74 0z', lit('#ff7a62', '#c23030')) +
    path('M80 106l15-3 5 26-14 4z', lit('#f0604e', '#a82527')) +
    line('M33 100c18 9 44 9 62 0', '#fff', 1.8, { opacity: 0.35 }) +
    line('M32 50c4-9 11-15 20-17', '#fff', 4, { opacity: 0.35 })
  )
}

/** Beckoning cat; its gold plate is the place for two characters. */
const cat = (): string => {
  // One fill for all the white parts, including the paw that is laid over the plate at the end.
  const fur = lit('#ffffff', '#e3d8cc')
  // The calling paw and the ears go before the head, which covers their roots. The plate spans 34
  // to 94 across and 118 to 150 down. The resting paw is drawn over its left end up to x 45, so
  // the two characters have room only to the right of that.
  return (
    cord(28) +
    oval(42, 164, 15, 9, fur) +
    oval(86, 164, 15, 9, fur) +
    path('M64 84c28 0 40 20 40 46 0 24-14 38-40 38s-40-14-40-38c0-26 12-46 40-46z', fur) +
    // the paw that calls
    path('M92 112c8-6 12-18 12-34 0-9 4-14 10.5-14S125 70 124 79c-2 26-10 42-25 51z', fur) +
    disc(114.5, 73, 11, fur) +
    line('M109.5 64v6M115 62.5v6M120 64.5v5', '#d9a9a0', 2) +
    path('M25 50 22 17c0-3 2-4 4.5-2.5L50 29zM103 50l3-33c0-3-2-4-4.5-2.5L78 29z', fur) +
    path('M30 40l-2-16 12 8zM98 40l2-16-12 8z', '#f08a7c') +
    oval(64, 60, 43, 36, fur) +
    path('M80 27c12 3 21 11 25 22-10 2-22-6-25-22z', '#f2b15c') +
    line('M38 59c3-6 12-6 15 0M75 59c3-6 12-6 15 0', '#3a2a24', 3.6) +
    path('M60 67h8l-4 4.5z', '#e8746a') +
    smile(64, 73, 6, '#3a2a24') +
    cheeks(64, 72, 30, 6.5) +
    line('M16 64l12 2M17 74l11-1M112 58l-12 4M112 70l-12-1', '#c9b8a8', 1.8) +
    path('M29 90c20 11 50 11 70 0l2 8c-20 12-54 12-74 0z', lit('#f4604c', '#b92a27')) +
    disc(64, 107, 8, ball('#fff0a8', '#d8962a')) +
    line('M58 108h12M64 108v4', '#8a5510', 1.8) +
    path('M42 118h44c5 0 8 3 8 8v16c0 5-3 8-8 8H42c-5 0-8-3-8-8v-16c0-5 3-8 8-8z', lit('#ffe9a6', '#edb23e')) +
    line('M42 121.5h42', '#fff', 2, { opacity: 0.8 }) +
    oval(36, 136, 9, 10, fur) +
    line('M32 140v4M37 141v4', '#d9a9a0', 1.8)
  )
}

/** Wind chime: a glass dome with painted waves, and the paper strip that catches the air. */
const chime = (): string => {
  // Fill and clip at once: the waves reach from edge to edge of the cell and down to about 100,
  // and this outline cuts them off at 83.
  const dome = 'M14 74c0-28 20-48 50-48s50 20 50 48c0 6-3 9-8 9H22c-5 0-8-3-8-9z'
  // The thread comes first, so that dome, bead and paper are laid over it. It runs to 114, which
  // is 2 below the upper edge of the paper, and so no gap shows between them.
  return (
    cord(30, '#4f7fb0') +
    line('M64 70v44', '#7a94ac', 2.4) +
    path(dome, lit('#eefaff', '#8fc4dc'), { opacity: 0.9 }) +
    inside(
      dome,
      path('M0 70c10-9 18-9 28 0s18 9 28 0 18-9 28 0 18 9 28 0 12-6 16-2v30H0z', lit('#7cc0dd', '#3f7fa8')) +
        line('M0 78c10-9 18-9 28 0s18 9 28 0 18-9 28 0 18 9 28 0', '#dff4fc', 2.4) +
        // goldfish
        path('M70 52c8-7 18-6 23 0-5 6-15 7-23 0z', lit('#ff9a6a', '#e2483a')) +
        path('M71 52c-4-5-8-7-12-6 2 3 2.5 5 1.5 7.5 4 1.5 8 .5 10.5-1.5z', '#ff8a62') +
        disc(86, 51, 1.4, '#3a1c18'),
    ) +
    line('M26 62c2-12 11-22 24-26', '#fff', 5, { opacity: 0.9 }) +
    disc(64, 28, 6, ball('#fff0a8', '#d8962a')) +
    disc(64, 92, 8, ball('#d7f0fb', '#5d97b8')) +
    path('M47 112h34v68c0 3-1 4-3.5 4L64 178l-13.5 6c-2.5 0-3.5-1-3.5-4z', lit('#fff7e4', '#f0cfa0')) +
    rect(47, 112, 34, 7, 0, '#e2483a') +
    line('M64 128v34', '#c79a62', 2) +
    path('M64 128c-9 0-11 6-10 12 7 0 10-4 10-12zM64 142c9 0 11 6 10 12-7 0-10-4-10-12z', '#6fa07a')
  )
}

/** Folded map of the city at sunset, framed in leather. */
const citymap = (): string => {
  // The folds lie at x 49 and 79. The leather frame bends at the same two places and the shaded
  // panel fills the strip between them, so the three have to be moved together.
  const sheet = 'M20 62 49 52l30 10 29-10v94l-29 10-30-10-29 10z'
  // The frame is a filled shape and not a stroke; the sheet laid on it leaves about 4 of leather
  // showing around the edge. Streets and blocks run past the sheet and are clipped to it.
  return (
    cord(36, '#a97a4a') +
    disc(64, 38, 7, ball('#fff0a8', '#d8962a')) +
    line('M64 44 24 62M64 44l40 10', '#a97a4a', 3) +
    path('M16 60.5 49 48l30 10.5L112 47v103l-33 11.5L49 151l-33 11z', lit('#b9804d', '#6d4023')) +
    inside(
      sheet,
      rect(0, 40, 128, 130, 0, lit('#ffe2b0', '#f2a07a')) +
        path('M0 128c24-10 34 6 58-6s40-30 70-26v18c-26-2-42 14-64 25s-42 0-64 10z', lit('#9fd3dc', '#5a9fb5')) +
        line('M30 40v130M20 92l88-16M66 50c2 30-6 50-2 110M20 116l46-6M94 48v110', '#fff6e2', 5) +
        path(
          'M36 66h18v14H36zM72 60h14v12H72zM36 98h20v8H36zM74 86h12v14H74zM74 132h12v14H74zM38 146h18v8H38z',
          '#e07a5a',
          {
            opacity: 0.75,
          },
        ) +
        path('M49 40h30v130H49z', '#7a3a2a', { opacity: 0.12 }),
    ) +
    path(
      'M88 66c9 0 15 6.5 15 14.5 0 9.5-9 16-15 25.5-6-9.5-15-16-15-25.5C73 72.5 79 66 88 66z',
      lit('#ff7a5c', '#cf2f2a'),
    ) +
    disc(88, 80.5, 5.5, '#fff6e2') +
    tassel(156, 24, '#ffb86a', '#c9602e')
  )
}

/** Four-leaf clover in a ring of gold. */
const clover = (): string => {
  // Drawn upright with its foot at 64, 84, the centre of the ring. The four copies are turned
  // about that same point, so moving the foot would pull the leaves apart.
  const leaf = path(
    'M64 84C52 74 40 66 41 54c1-9 11-12 17-7 3 2 5 5 6 8 1-3 3-6 6-8 6-5 16-2 17 7 1 12-11 20-23 30z',
    lit('#a8e08a', '#3c9150'),
  )
  // Starts at the foot of the leaf and is turned along with it.
  const vein = line('M64 80V60', '#d8f5b8', 2.2, { opacity: 0.8 })
  // The extra 45 degrees put the leaves on the diagonals, at 45, 135, 225 and 315, and leave the
  // space straight below for the stem. The stem is drawn before them, and the small disc covers
  // the point where all four meet. Two discs of 52 and 45 make a gold ring 7 wide.
  return (
    cord(28, '#3f8a58') +
    bead(26, 7, '#fff0a8', '#d8962a') +
    disc(64, 84, 52, lit('#ffe9a6', '#cf922c')) +
    disc(64, 84, 45, lit('#fbfff2', '#cfe6c4')) +
    line('M66 88c4 14 4 22-4 33', '#3c9150', 4.5) +
    [0, 90, 180, 270].map(a => turned(a + 45, 64, 84, leaf + vein)).join('') +
    disc(64, 84, 4, '#d8f5b8') +
    line('M24 72c4-14 13-24 26-28', '#fff', 4.5, { opacity: 0.8 }) +
    tassel(138, 42, '#8fd08a', '#2f7a48')
  )
}

/** Rubber duck with a bow. */
const duck = (): string =>
  cord(28, '#5a8fc0') +
  path(
    'M14 112c0-8 7-12 15-9 12 5 22 2 30-3h34c17 2 27 13 27 28 0 23-19 37-52 37-34 0-54-17-54-53z',
    lit('#ffe97a', '#efa823'),
  ) +
  path('M98 106c12-2 21-8 25-17 3 20 2 36-8 48z', lit('#ffdf62', '#e0951c')) +
  disc(56, 65, 41, ball('#fff2a0', '#f4b52e')) +
  disc(62, 26, 6, ball('#a8d4f5', '#3f74b5')) +
  path('M6 68c6-9 22-10 32-3 3 2 3 6 0 8-10 7-26 5-32-2-1-1-1-2 0-3z', lit('#ffa45c', '#e0602a')) +
  line('M9 69.5c9 2 19 2 28-.5', '#b5441c', 2) +
  disc(47, 52, 6, '#2f221c') +
  disc(45, 50, 2.2, '#fff') +
  faint(0.55, oval(62, 72, 8, 5.5, '#ff9a5c')) +
  path('M58 130c12 9 28 9 38-3-2 16-14 23-26 20-7-1.5-11-8-12-17z', lit('#ffdb58', '#d98c18')) +
  path(
    'M60 104 44 96c-3-1.5-5 0-5 3v16c0 3 2 4.5 5 3zM60 104l16-8c3-1.5 5 0 5 3v16c0 3-2 4.5-5 3z',
    lit('#7fb8ea', '#3a6cae'),
  ) +
  disc(60, 107, 6, ball('#a8d4f5', '#3f74b5')) +
  line('M28 46c4-9 11-14 20-15', '#fff', 5, { opacity: 0.75 })

/** Knot of red cord with a tassel. */
const knot = (): string => {
  // The loops take the colour of the cord, so the knot looks tied from one piece.
  const red = '#e0412f'
  // Strands over and under each other, four by four.
  const weave = Array.from({ length: 16 }, (_, i) => {
    // Cells of 14 in four rows of four, starting 4 in from the corner: strand 5 is at 18, 18.
    const [x, y] = [4 + 14 * (i % 4), 4 + 14 * Math.floor(i / 4)]
    // Adding the row number turns the stripes into a chequerboard; with `i` alone, each column
    // would hold strands of one direction, as a row has four cells. A lying strand reaches 1.5
    // past its cell and ends right where the standing one beside it begins, which gives the look
    // of over and under.
    return (i + Math.floor(i / 4)) % 2
      ? rect(x - 1.5, y + 1.5, 17, 11, 3, lit('#ff8c72', '#de3f33'))
      : rect(x + 1.5, y - 1.5, 11, 17, 3, lit('#f2604c', '#b92a2a'))
  }).join('')
  // The woven square is 64 wide with its corner at 32, 44, so its middle is 64, 76, the point
  // about which it and the loops are turned. The loops come first, and the square hides their
  // inner ends. Its dark plate shows as a thin border, since the strands stop 1.5 inside it.
  return (
    cord(24, red) +
    bead(25, 7, '#fff0a8', '#d8962a') +
    // loops around the woven heart
    [0, 90, 180, 270]
      .map(a =>
        turned(a, 64, 76, line('M64 40c-12 0-12-18 0-18s12 18 0 18M46 56c-16 2-22-16-8-19 9-2 14 8 8 19', red, 6.5)),
      )
      .join('') +
    turned(45, 64, 76, at(32, 44, rect(1, 1, 62, 62, 9, '#8f1a20') + weave)) +
    disc(64, 76, 9, ball('#fff0a8', '#d8962a')) +
    path(istar(64, 76, 5.5), '#b9761a') +
    tassel(124, 42, '#ff7a5e', '#b32226')
  )
}

/** Peace charm: a pouch of red brocade whose field is the place for two characters. */
const ping = (): string =>
  cord(22, '#e8b04a') +
  line('M64 22c-18-14-26 6-8 8 4 .5 7-3 8-8 1 5 4 8.5 8 8 18-2 10-22-8-8z', '#e8b04a', 5) +
  path('M42 32h44l16 18v68c0 6-3 9-9 9H35c-6 0-9-3-9-9V50z', lit('#f2604c', '#a81f24')) +
  path('M42 32h44l16 18H26z', lit('#ff8a70', '#cf3a30')) +
  disc(64, 37, 4.5, '#7a1418') +
  rect(39, 45, 50, 67, 9, lit('#b8232a', '#86141d')) +
  line('M47 45h34c5.5 0 8 2.5 8 8v51c0 5.5-2.5 8-8 8H47c-5.5 0-8-2.5-8-8V53c0-5.5 2.5-8 8-8z', '#f0c25a', 2.6) +
  line('M31 60v50M97 60v50', '#ffb59e', 2, { opacity: 0.55 }) +
  path(isparkle(32.5, 119, 4), '#f0c25a') +
  path(isparkle(95.5, 119, 4), '#f0c25a') +
  tassel(127, 40, '#ffcf6a', '#cf7f24')

/** Cloud that smiles, with three bells for raindrops. */
const rainbell = (): string => {
  // `y` is the tip of the drop and `k` scales from there, so the thread meets it at any size. The
  // lowest point is 45 times `k` below, where the bell sits: for 112 and 0.85 that is 150.25. Both
  // groups need the same x, y and `k`, or bell and gleam slip off the drop.
  const drop = (x: number, y: number, k: number): string =>
    line(`M${x} 92V${y}`, '#8fa9c4', 2) +
    at(x, y, path('M0 0c9 13 15 20 15 30 0 9-7 15-15 15s-15-6-15-15C-15 20-9 13 0 0z', lit('#bfe6f8', '#3f82b8')), k) +
    at(
      x,
      y,
      line('M-9 30c0-4 2-8 4.5-12', '#fff', 3, { opacity: 0.85 }) + disc(0, 45, 5, ball('#fff0a8', '#d8962a')),
      k,
    )
  // The drops are drawn before the cloud because their threads start at 92, inside it; its lower
  // edge at 100 covers the first 8. The shaded belly is laid on the cloud before the face, which
  // therefore stays clear.
  return (
    cord(34, '#6f8fb4') +
    drop(34, 112, 0.85) +
    drop(64, 130, 1) +
    drop(95, 108, 0.85) +
    path(
      'M30 100C14 100 5 90 5 78c0-11 8-20 19-22 1-16 14-28 31-28 14 0 25 7 30 19 4-2 8-2 11-2 15 1 27 13 27 28s-12 27-27 27z',
      lit('#ffffff', '#b9cfe2'),
    ) +
    path(
      'M5 78c0 12 9 22 25 22h66c15 0 27-12 27-27 0-3-.5-6-1.5-8.5C118 78 108 86 94 86H34C19 86 9 80 6 72.5 5.3 74.5 5 76 5 78z',
      '#9db9d2',
      {
        opacity: 0.45,
      },
    ) +
    eyes(62, 68, 15, 4.5, '#34485c') +
    smile(62, 74, 5.5, '#34485c') +
    cheeks(62, 77, 26, 6.5) +
    line('M35 52c2-8 9-14 18-15', '#fff', 5)
  )
}

/** Little snowball with a blue scarf in a globe of glass. */
const snowball = (): string => {
  // A circle written as one arc. Its ends are kept 0.1 apart because an arc that returns to its
  // own starting point is not drawn at all. With a radius of 54 it reaches from y 32 to 140.
  const globe = 'M64 32a54 54 0 1 0 .1 0z'
  // Three strokes through the middle make six arms; `r` is the length of one arm.
  const flake = (x: number, y: number, r: number): string =>
    line(
      [0, 60, 120]
        .map(a => {
          // Half a stroke as an offset from the middle. For 60 degrees and `r` 5 it is 2.5 across
          // and about 4.33 down.
          const [dx, dy] = [Math.cos((a * Math.PI) / 180) * r, Math.sin((a * Math.PI) / 180) * r]
          return `M${x - dx} ${y - dy}L${x + dx} ${y + dy}`
        })
        .join(''),
      '#fff',
      1.8,
    )
  // The snow, flakes and scarf are clipped to the globe. The foot is drawn afterwards from 130 on,
  // so it covers the bottom of the glass, and the gold ball comes last to hide both the end of the
  // cord at 24 and the top of the globe at 32.
  return (
    cord(24, '#4f7fc0') +
    path(globe, lit('#d8efff', '#7fa9dc')) +
    inside(
      globe,
      path('M0 122c30-16 98-16 128 0v40H0z', lit('#ffffff', '#d3e3f5')) +
        flake(30, 66, 5) +
        flake(98, 60, 5.5) +
        flake(104, 92, 4) +
        flake(22, 94, 4) +
        disc(46, 46, 2.2, '#fff') +
        disc(84, 44, 2.2, '#fff') +
        oval(64, 132, 34, 5, '#7f9fc8', { opacity: 0.4 }) +
        disc(64, 96, 35, ball('#ffffff', '#c9dcf0')) +
        eyes(64, 88, 12, 4, '#2c3a50') +
        path('M61 95l13 2.5-12 3z', '#f0863a') +
        cheeks(64, 98, 21, 5) +
        path('M31 107c20 10 46 10 66 0l1 9c-20 12-48 12-67 0z', lit('#6fa4f0', '#2c57b0')) +
        path('M78 114l13-3 4 20-12 3z', lit('#5b90e0', '#234a9c')),
    ) +
    line('M20 80c2-16 12-29 26-36', '#fff', 5, { opacity: 0.9 }) +
    path('M32 130c19 8 45 8 64 0l9 32c1 5-1 8-6 8H29c-5 0-7-3-6-8z', lit('#7fb0ee', '#2f4f96')) +
    line('M34 134c19 7 41 7 60 0', '#fff', 2, { opacity: 0.5 }) +
    path(istar(64, 157, 7), '#ffe08a') +
    disc(64, 30, 8, ball('#fff0a8', '#d8962a'))
  )
}

/**
 * Cells start 132 apart across and 196 down, which leaves 4 free beside a width of 128. The places
 * are written out by hand, so a new charm needs its own free cell. Moving the cat or the peace
 * charm also moves the fields for characters: the plate now spans 300 to 360 by 120 to 152, the
 * pouch field 437 to 487 by 243 to 310.
 */
const CHARMS: [x: number, y: number, draw: () => string][] = [
  [2, 2, aroma],
  [134, 2, bear],
  [266, 2, cat],
  [398, 2, chime],
  [530, 2, citymap],
  [2, 198, clover],
  [134, 198, duck],
  [266, 198, knot],
  [398, 198, ping],
  [530, 198, rainbell],
  [2, 394, snowball],
]

/**
 * Each charm is drawn around x 64 of its own cell and only here shifted to its place: the bear's
 * middle ends up at 134 + 64 = 198.
 */
export const charms = (): string => CHARMS.map(([x, y, draw]) => at(x, y, draw())).join('')

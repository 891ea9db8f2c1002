// Small things that stand about in several rooms. Each is drawn around the middle of its foot.
import { at, ball, disc, down, inside, line, lit, oval, path, rect, turned } from '../brush'
import { dark, gleam, haze, leg, light, shadow, solid, times, turnedWood } from './space'

/**
 * Colours that pass through light or dark need six hex digits, since mix cuts them into three
 * pairs. A short form such as #fff would give NaN for its last channel.
 */
export const OAK = '#d9a468'
export const WALNUT = '#9a6240'
export const CREAM = '#f8eedb'
export const CORAL = '#e8775f'
export const TEAL = '#4f9f98'
export const MUSTARD = '#efb74a'
export const BLUE = '#5f8cc4'
export const LEAF = '#5fa065'
export const BRASS = '#dcae55'

/**
 * Drawn upwards from the foot at 0 to the rim at −44, so k scales it without lifting it off its
 * shelf.
 */
export const pot = (x: number, y: number, k: number, colour: string): string =>
  at(
    x,
    y,
    path('M-23-38h46l-6 34q-1 4-5 4h-24q-4 0-5-4z', turnedWood(colour)) +
      rect(-26, -44, 52, 10, 3, turnedWood(light(colour, 0.15))) +
      gleam('M-16-28l3 18'),
    k,
  )

/**
 * Grows straight up from its root and is then turned about that root. At length 60 the stalk
 * reaches −24 and the blade runs from −15 to −60, so the two overlap. The curve swells to half of
 * width on each side.
 */
const leaf = (angle: number, length: number, width: number, colour: string): string =>
  turned(
    angle,
    0,
    0,
    line(`M0 0V${-length * 0.4}`, dark(colour), 2.5) +
      path(
        `M0 ${-length * 0.25}q${-width} ${-length * 0.3} 0 ${-length * 0.75}q${width} ${length * 0.45} 0 ${length * 0.75}z`,
        solid(colour),
      ) +
      line(`M0 ${-length * 0.3}V${-length * 0.86}`, light(colour, 0.45), 1.5),
  )

/**
 * Every entry is a function that draws upwards from a root at 0, 0. They have to stay functions:
 * blossom is declared further down, and using it while this object is being built would throw.
 */
const GREENS = {
  // The leaves go from the outermost to the middle one, and each is 8 longer than the one before,
  // from 62 to 94, so the tall middle leaf lies in front.
  broad: () => [-58, 56, -30, 30, -4].map((a, i) => leaf(a, 62 + i * 8, 30, i % 2 ? dark(LEAF, 0.12) : LEAF)).join(''),
  /** spring onions, or the cat's grass */
  blades: () =>
    times(9, i => line(`M${i * 4 - 16} 0q0-30 ${i * 3 - 12}-${50 + ((i * 13) % 22)}`, i % 2 ? LEAF : '#9cc873', 4.5)),
  flowers: () =>
    [-50, 48, -16, 18].map(a => leaf(a, 46, 22, LEAF)).join('') +
    [-20, 2, 22].map((x, i) => blossom(x, i === 1 ? -56 : -42, i === 1 ? '#ff9d8a' : '#f06f6a')).join(''),
  tomatoes: () =>
    [-44, 40, -12, 14].map((a, i) => leaf(a, 56 + i * 5, 22, LEAF)).join('') +
    [-18, 14, -3, 22].map((x, i) => disc(x, -18 - i * 9, 6.5, ball('#ff8a6a', '#cf3a2f'))).join(''),
  // The arms start inside the trunk and are drawn first, which hides their joints. The trunk
  // reaches 4 below the root, into the pot.
  cactus: () =>
    line('M-10-18h-9v-16M10-26h9v-14', dark(LEAF, 0.1), 10) +
    rect(-12, -58, 24, 62, 12, turnedWood(LEAF)) +
    line('M-4-48v44M4-48v44', light(LEAF, 0.4), 1.5) +
    blossom(0, -60, '#ff9d8a'),
}

/**
 * Petals of radius 5 sit 6 from the centre and overlap their neighbours; the yellow disc covers
 * the place where they meet.
 */
const blossom = (x: number, y: number, colour: string): string =>
  at(x, y, times(5, i => turned(i * 72, 0, 0, disc(0, -6, 5, colour))) + disc(0, 0, 3.5, '#ffe08a'))

/**
 * The root sits 40 × k above the foot, 4 × k below the rim, and the pot is drawn last to hide the
 * stems' lower ends.
 */
export const plant = (x: number, y: number, k: number, kind: keyof typeof GREENS, colour = CORAL): string =>
  at(x, y - 40 * k, GREENS[kind](), k) + pot(x, y, k, colour)

/** A shoot that hangs down from a pot. */
export const vine = (x: number, y: number, leaves: number, sway: number): string =>
  times(leaves, i => {
    // Leaves hang 14 apart, and the sine moves them at most sway to either side of x.
    const [leafX, leafY] = [x + Math.sin(i * 0.7) * sway, y + i * 14]
    // Turning by 130 either way points the leaves down to alternate sides. The first leaf and each
    // third one after it are lighter.
    return at(leafX, leafY, leaf(i % 2 ? 130 : -130, 28, 17, i % 3 ? LEAF : light(LEAF, 0.2)))
  })

/**
 * The handle comes before the body, which covers its ends. The smaller brown oval leaves a ring of
 * the rim visible.
 */
export const mug = (x: number, y: number, colour: string, k = 1): string =>
  at(
    x,
    y,
    shadow(4, 0, 22, 5) +
      line('M12-21c13-2 13 15 0 14', dark(colour, 0.12), 4) +
      path('M-13-27h26v20q0 7-7 7h-12q-7 0-7-7z', turnedWood(colour)) +
      oval(0, -27, 13, 3.5, light(colour, 0.5)) +
      oval(0, -26.5, 10, 2.2, '#8a5230') +
      line('M-3-35q-5-6 0-11t0-10M5-35q-4-5 0-9', '#fff', 2.5, { opacity: 0.65 }),
    k,
  )

/**
 * Shared by books and pile, which wrap round its end. Their first picks the starting colour and
 * must not be negative, as a negative index finds no colour.
 */
const SPINES = [CORAL, TEAL, MUSTARD, BLUE, CREAM, '#a06a94']

/** Books that stand side by side, from the left foot of the first. */
export const books = (x: number, y: number, count: number, first = 0): string =>
  times(count, i => {
    // The remainder gives uneven heights from 50 to 66 that are the same on every run. With first
    // 0 they begin 50, 57, 64, 54.
    const [height, colour] = [50 + ((i * 7 + first * 5) % 17), SPINES[(i + first) % SPINES.length]]
    return (
      rect(x + i * 15, y - height, 14, height, 2, turnedWood(colour)) +
      line(`M${x + i * 15 + 3} ${y - height + 10}h8m-8 5h8`, colour === CREAM ? WALNUT : CREAM, 2)
    )
  })

/**
 * Built upwards from y, 13 for each book, so two books on a foot of 462 reach 436.
 */
export const pile = (x: number, y: number, count: number, first = 0): string =>
  times(count, i => {
    // The left edge shifts by 0, 5, 1, 6 and so on, never more than 8, so the pile looks loosely
    // stacked.
    const [left, top] = [x - 34 + ((i * 5) % 9), y - 13 * (i + 1)]
    // The cream strip ends flush with the right edge but starts 6 in from the left, so pages show
    // on one side and the spine on the other.
    return rect(left, top, 64, 13, 3, SPINES[(i + first) % SPINES.length]) + rect(left + 6, top + 3, 58, 7, 1, CREAM)
  })

/** Around its middle. */
export const cushion = (x: number, y: number, k: number, tilt: number, colour: string, striped = false): string => {
  const shape = 'M-44-40q44 8 88 0q-7 40 0 80q-44-7-88 0q7-40 0-80z'
  // The stripes run from −50 to 50, beyond the outline, and need the clip in the striped case.
  const stripes = times(4, i => line(`M-50 ${i * 18 - 27}q50 6 100 0`, CREAM, 5, { opacity: 0.8 }))
  // The outline serves as shadow, body and clip. A plain cushion gets a button in its middle
  // instead of stripes.
  const stuffed =
    at(5, 4, path(shape, dark(colour, 0.8), { opacity: 0.2 })) +
    path(shape, ball(light(colour), dark(colour, 0.16))) +
    (striped ? inside(shape, stripes) : disc(0, 0, 4, dark(colour))) +
    line('M-38-34l12 11M38-34l-12 11M-38 34l12-11M38 34l-12-11', dark(colour), 2.5, { opacity: 0.55 })
  return at(x, y, turned(tilt, 0, 0, stuffed), k)
}

/** A standing photo of two who belong together. */
export const snapshot = (x: number, y: number, k: number): string =>
  at(
    x,
    y,
    rect(-30, -48, 60, 48, 3, solid(WALNUT)) +
      rect(-25, -43, 50, 38, 1, down('#a9d8f0', '#fde6c0')) +
      path('M-20-5q0-15 11-15t11 15z', BLUE) +
      path('M0-5q0-14 10-14t10 14z', CORAL) +
      [-9, 10].map(head => disc(head, -28, 7.5, '#4a332c') + disc(head, -25.5, 6, '#fbd5b5')).join(''),
    k,
  )

/**
 * The glow goes first so that the lamp stands in front of it. The bulb precedes the shade, whose
 * lower edge passes through the bulb's centre, so only the lower half shows.
 */
export const deskLamp = (x: number, y: number, colour: string): string =>
  at(
    x,
    y,
    haze(48, -30, 56, 44, '#fff0b0', 0.75) +
      oval(0, -3, 24, 6, solid(colour)) +
      line('M0-4-14-56 26-92', dark(BRASS, 0.15), 5) +
      disc(-14, -56, 5, BRASS) +
      turned(-24, 36, -84, disc(36, -68, 9, '#fff8d8') + path('M10-68q2-32 26-32t26 32z', solid(colour))),
  )

/** A chair from behind, pushed up to a table. */
export const chair = (x: number, foot: number, colour: string, seat: string, k = 1): string =>
  at(
    x,
    foot,
    shadow(4, -10, 72, 13) +
      [-36, 40].map(side => leg(side, -100, -20, dark(colour, 0.3), 0, 11)).join('') +
      rect(-52, -118, 106, 22, 10, solid(seat)) +
      rect(-52, -102, 104, 12, 4, solid(colour)) +
      line('M-47-44h94', dark(colour, 0.15), 6) +
      times(4, i => line(`M${i * 18 - 27}-102v-72`, dark(colour, 0.08), 6)) +
      [-1, 1].map(side => leg(side * 45, -180, 0, colour, side * 5, 13)).join('') +
      path('M-56-190q56-14 112 0v22q-56-10-112 0z', solid(colour)) +
      gleam('M-48-188q30-7 56-6', 2.5),
    k,
  )

export const teddy = (x: number, y: number, k: number): string => {
  const fur = ball('#e0aa72', '#a56c3c')
  // Mirrors a disc about the middle line, so paws and ears stay symmetrical.
  const pair = (dx: number, top: number, r: number) => disc(-dx, top, r, fur) + disc(dx, top, r, fur)
  const face = oval(0, -52, 10, 8, CREAM) + [-9, 9].map(eye => disc(eye, -62, 2.4, '#3a2620')).join('')
  const body = pair(22, -28, 9) + oval(0, -22, 21, 22, fur) + pair(17, -8, 10) + pair(17, -76, 8)
  const bow = path('M0-38-12-45v14zM0-38l12-7v14z', CORAL)
  // The head must follow the body, which contains the ears, to cover their lower parts; the face,
  // nose and bow then go on top.
  return at(x, y, body + oval(0, -59, 23, 20, fur) + face + disc(0, -55, 3, '#3a2620') + bow, k)
}

/**
 * The given point is where the ball touches the ground, so its centre is r higher: a foot at 590
 * with r 13 gives 577.
 */
export const toyBall = (x: number, y: number, r: number, colour: string): string =>
  shadow(x + 4, y, r * 1.3, r * 0.3) +
  disc(x, y - r, r, ball(light(colour, 0.35), dark(colour, 0.15))) +
  line(`M${x - r * 0.8} ${y - r * 1.5}q${r} ${r * 0.2} ${r * 1.1} ${r * 1.4}`, CREAM, r * 0.16)

/** Woven from cane, by its upper left corner. */
export const basket = (x: number, y: number, width: number, height: number): string => {
  // The sides slope in by 6 each, so the bottom edge runs back by width − 12. For 72 that is 60,
  // and the width has to stay above 12.
  const shape = `M${x} ${y}h${width}l-6 ${height}h${12 - width}z`
  // Odd rows start 8 further right, half of the 16 that one dash and its gap take, which staggers
  // the strokes like weaving.
  const row = (i: number) =>
    line(`M${x + (i % 2) * 8} ${y + 9 + i * 9}h${width}`, '#a87840', 3, { 'stroke-dasharray': '7 9', opacity: 0.6 })
  // One row fits per full 9 of height: 54 gives six, and less than 9 gives none. The clip trims
  // the rows at the sloping sides, and the rim comes last to cover the upper edge.
  return (
    path(shape, lit('#efcf94', '#c4955a')) +
    inside(shape, times(Math.floor(height / 9), row)) +
    rect(x - 3, y - 4, width + 6, 9, 4, solid('#e0b878'))
  )
}

export const knob = (x: number, y: number): string => disc(x, y, 5, ball('#fff0b8', dark(BRASS)))

/** A door, or the front of a drawer. */
export const panel = (x: number, y: number, width: number, height: number, colour: string): string =>
  rect(x, y, width, height, 3, dark(colour, 0.3)) +
  rect(x + 1.5, y + 1.5, width - 3, height - 4, 2, solid(light(colour, 0.08)))

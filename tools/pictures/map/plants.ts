// Nine plants in squares of 256, and two bands of far wood below them: once in colour, once as their coverage.
import { rng } from '../../../src/core/random'

type Colours = readonly string[]
/**
 * Each list runs from dark to light, because `tone` takes its light as a position in it.
 */
const GRASS = ['#4d7d35', '#5f9340', '#74a84c', '#8dba5c']
const LEAVES = ['#2f5c2e', '#3d7337', '#4f8a41', '#68a24f', '#86b962']
const NEEDLES = ['#1f4429', '#2a5532', '#37683c', '#4a7d48']
const BARK = '#5a4330'
/**
 * The ground within a square of 256, just above its lower edge.
 */
const FOOT = 254

/**
 * Returns the same text on each call, as the random numbers start anew from one seed. Colours and
 * coverage rely on this to match shape for shape. One more or one fewer random call changes
 * everything drawn after it.
 */
function drawings(): string {
  const random = rng(23)
  const between = (a: number, b: number) => a + (b - a) * random()
  // `share` runs from 0 to just below 1: with n = 4 it is 0, 0.25, 0.5, 0.75.
  const times = (n: number, draw: (share: number) => string) =>
    Array.from({ length: n }, (_, i) => draw(i / n)).join('')
  /** @param light 0 to 1 */
  const tone = (colours: Colours, light: number) =>
    colours[Math.max(0, Math.min(colours.length - 1, Math.floor((light + between(-0.2, 0.2)) * colours.length)))]
  // Each bend's control point stands straight above its foot, so the stalk leaves the ground
  // upright, 2w wide, and leans only towards the tip.
  const blade = (x0: number, y0: number, x: number, y: number, w: number, colour: string) =>
    `<path d="M${x0 - w} ${y0}Q${x0 - w} ${(y0 + 2 * y) / 3} ${x} ${y}Q${x0 + w} ${(y0 + 2 * y) / 3} ${x0 + w} ${y0}z" fill="${colour}"/>`
  const oval = (x: number, y: number, rx: number, ry: number, turn: number, colour: string) =>
    `<ellipse transform="translate(${x} ${y})rotate(${turn})" rx="${rx}" ry="${ry}" fill="${colour}"/>`

  /** Stalks that fan out from the ground, each with what `tip` puts on it. */
  const tuft = (n: number, height: number, w: number, tip = (_x: number, _y: number) => '') =>
    times(n, share => {
      const lean = between(-1, 1)
      // Stalks at the sides are up to 35 % shorter, which rounds the tuft. With a height of 194
      // the tips lie between 60 and about 191.
      const [x, y] = [128 + 112 * lean, FOOT - height * between(0.5, 1) * (1 - 0.35 * lean * lean)]
      // Later stalks lie in front and are lighter, since the share is also the light.
      return blade(128 + 60 * lean + between(-22, 22), FOOT, x, y, w, tone(GRASS, share)) + tip(x, y)
    })
  const blossom = (petals: number, r: number, colour: string, heart: string) => (x: number, y: number) =>
    times(petals, a =>
      oval(
        x + r * Math.cos(a * 2 * Math.PI),
        y + r * Math.sin(a * 2 * Math.PI),
        0.8 * r,
        (2.6 * r) / petals,
        a * 360,
        colour,
      ),
    ) + oval(x, y, r / 2, r / 2, 0, heart)
  const spike = (colours: Colours, w: number, h: number) => (x: number, y: number) =>
    times(14, k => oval(x + between(-w, w) * (0.3 + k), y + h * k, 3.5, 3, 0, tone(colours, 1 - k)))
  /** Leaves in an oval, lit from the top left. */
  const foliage = (x: number, y: number, rx: number, ry: number, n: number, size: number) =>
    times(n, () => {
      // The root spreads the leaves evenly over the oval; without it they would crowd in the
      // middle.
      const [a, r] = [between(0, 2 * Math.PI), Math.sqrt(random())]
      const [dx, dy] = [r * Math.cos(a), r * Math.sin(a)]
      return oval(x + rx * dx, y + ry * dy, size, size / 2, between(0, 180), tone(LEAVES, 0.5 - 0.15 * dx - 0.3 * dy))
    })
  // Eleven clumps wind inwards around the crown, so those nearer the middle cover the outer ones
  // and the branches.
  const broadleaf = (n: number, size: number) =>
    blade(128, FOOT, 128, 60, 9, BARK) +
    times(6, k => blade(128, 200, 55 + 175 * k, between(80, 120), 4, BARK)) +
    times(11, k =>
      foliage(128 + 78 * Math.cos(k * 15) * (1 - k / 2), 106 + 62 * Math.sin(k * 15) * (1 - k / 2), 40, 34, n, size),
    )
  const conifer = (n: number, w: number) =>
    blade(128, FOOT, 128, 2, 7, BARK) +
    times(n, k => {
      // Boughs go from the bottom up, from 82 wide on either side to about 6, so the upper ones
      // lie over the lower.
      const [y, reach] = [208 - 200 * k, between(-1, 1) * (82 - 76 * k)]
      return oval(
        128 + reach / 2,
        y + Math.abs(reach) / 4 + 4,
        Math.abs(reach) * 0.55 + 4,
        w * (1 - k / 2),
        25 * Math.sign(reach),
        tone(NEEDLES, 0.5 - reach / 200),
      )
    })
  /** The trees at its ends come again at the other, so that the band repeats. */
  const wood = (top: number, n: number, width: number, tree: () => string) =>
    `<path d="M0 ${top + 100}h768v28H0z" fill="${NEEDLES[0]}"/>` +
    times(n, k => {
      // Steps of 7 mix the order, so that neighbours do not always overlap the same way: of 19
      // trees, number 3 goes to place 21 % 19 = 2. n must not be a multiple of 7, or places would
      // repeat. At 0.49 a tree is about 125 high and stays inside its band of 128.
      const [x, h, drawn] = [((k * n * 7) % n) * (768 / n) + between(-8, 8), between(0.33, 0.49), tree()]
      // A tree is at most 77 wide on either side at a width of 0.6, so 80 keeps each copy that
      // reaches into the sheet.
      const places = [x - 768, x, x + 768].filter(at => at > -80 && at < 848)
      return places
        .map(
          at =>
            `<g transform="translate(${at - 128 * width} ${top + 128 - 256 * h})scale(${Math.round(width * 100)}e-2 ${Math.round(h * 100)}e-2)">${drawn}</g>`,
        )
        .join('')
    })

  // The position in the list decides the square, row by row: the conifer, at index 8, starts at
  // 512, 512.
  const plants = [
    tuft(120, 194, 3.5),
    tuft(60, 120, 3.5) + tuft(26, 174, 2, blossom(5, 7, '#f6cd37', '#d98a1e')),
    tuft(60, 105, 3.5) + tuft(26, 150, 2, blossom(10, 8, '#f8f5ea', '#efbf35')),
    tuft(55, 120, 3.5) + tuft(30, 194, 2, spike(['#66449f', '#8a63c9', '#b392e6'], 6, 42)),
    tuft(55, 200, 3.5) +
      tuft(26, 232, 2, (x, y) => oval(x, y + 2, 5, 20, (x - 128) / 5, tone(['#9c8258', '#c2ab7c', '#dccba0'], 0.5))),
    tuft(50, 150, 5) + tuft(55, 234, 2, spike(['#cdb422', '#ecd22f', '#fbe95a'], 10, 24)),
    foliage(128, 130, 112, 108, 620, 12),
    broadleaf(130, 7),
    conifer(260, 4),
  ]
  return (
    plants
      .map((plant, i) => `<g transform="translate(${(i % 3) * 256} ${Math.floor(i / 3) * 256})">${plant}</g>`)
      .join('') +
    wood(768, 19, 0.52, () => broadleaf(34, 14)) +
    wood(896, 29, 0.6, () => conifer(70, 9))
  )
}

const sheet = (colour: string): string => `<path d="M0 0h768v1024H0z" fill="${colour}"/>`

/** Each shape lies on a fatter copy of itself: colour runs on beneath the clear parts, so no rim shows. */
export function plantColours(): string {
  const shapes = drawings()
  // The stroke adds 3 on every side. All the fat copies come before all the true shapes, so none
  // of them covers a true one.
  return sheet(LEAVES[2]) + shapes.replace(/fill="(#\w+)"/g, 'fill="$1" stroke="$1" stroke-width="6"') + shapes
}

/**
 * Only the drawings are turned white; the black sheet is joined on afterwards. A colour must have
 * six digits to be found, so a short or named one would stay and spoil the coverage.
 */
export const plantCoverage = (): string => sheet('#000') + drawings().replace(/#\w{6}/g, '#fff')

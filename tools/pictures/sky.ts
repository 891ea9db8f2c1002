// The pictures of the sky. The renderer colours them, so they are grey: what counts is form and light.
import { rng } from '../../src/core/random'
import { at, down, path, rect } from './brush'
import { type Grey, grey, noise, smooth } from './noise'

interface Puff {
  x: number
  y: number
  r: number
}

/** A heap of puffs on a flat base, `width` to either side and `height` tall; one unit is half a cell's width. */
function heap(seed: number, width: number, height: number): Puff[] {
  const random = rng(seed)
  const along = (n: number, puff: (x: number, dome: number) => Puff): Puff[] =>
    Array.from({ length: n }, (_, i) => {
      const x = ((i + 0.5 + (random() - 0.5) * 0.4) / n) * 2 - 1
      return puff(x * width, Math.sqrt(1 - x * x))
    })
  const count = Math.round(width * 13)
  return [
    ...along(count, (x, dome) => ({ x, y: 0.07, r: 0.095 + (0.04 + 0.08 * random()) * dome })),
    ...along(Math.round(count * 0.7), (x, dome) => {
      const r = (0.2 + 0.16 * random()) * height * (0.5 + dome)
      // Never so high that it floats free of the base.
      return { x: x * 0.8, y: Math.min(r + 0.06, Math.max(0.08, height * dome * (0.6 + 0.4 * random()) - r)), r }
    }),
  ]
}

const CLOUDS = [
  heap(11, 0.78, 0.66),
  heap(23, 0.84, 0.42),
  heap(37, 0.6, 0.62),
  heap(44, 0.84, 0.36),
  heap(59, 0.74, 0.54),
  heap(67, 0.5, 0.4),
]

/** 3 × 3 cells, twice as wide as high, six of them with a cloud: brightness above, opacity below. */
export function clouds(): Grey {
  const size = 1024
  const [cellWidth, cellHeight] = [size / 3, size / 6]
  const billow = noise(5, 5)

  /** How deep a place lies in the cloud; negative outside. */
  const depth = (cloud: number, x: number, y: number): number => {
    const ragged = billow(x * 5 + cloud * 40, y * 5 + cloud * 9) * 0.16 // wisps at the edge
    let most = -1
    let sum = 0
    for (const puff of CLOUDS[cloud]) {
      const inside = 1 - Math.hypot(x - puff.x, (y - puff.y) * 1.08) / puff.r
      most = Math.max(most, inside)
      if (inside > 0) sum += inside ** 2.5
    }
    const base = smooth(-0.08, 0.06, y + ragged * 0.3)
    return ((sum > 0 ? sum ** 0.4 : most) + ragged * smooth(-0.25, 0.1, most)) * base - (1 - base) * 0.25
  }

  return grey(size, size, (px, py) => {
    const row = py % (size / 2)
    const cloud = Math.floor(px / cellWidth) + 3 * Math.floor(row / cellHeight)
    if (cloud >= CLOUDS.length) return py < size / 2 ? 0.9 : 0
    // One unit is half the cell's width; the base lies a little above its lower edge.
    const x = ((px % cellWidth) / cellWidth) * 2 - 1
    const y = 0.82 - (row % cellHeight) / cellHeight
    const here = depth(cloud, x, y)
    if (py >= size / 2) {
      const edge = smooth(1, 0.9, Math.abs(x)) * smooth(0.82, 0.76, y) * smooth(-0.18, -0.12, y)
      return smooth(0.02, 0.3, here) * edge
    }
    // Lit where the cloud falls away towards the top left, grey towards its base.
    const slope = Math.min(1, Math.max(-1, (here - depth(cloud, x - 0.05, y + 0.08)) * 2.2))
    return 0.86 + 0.13 * slope + 0.1 * smooth(0, 0.5, y) - 0.05 * smooth(0.5, 1.2, here)
  })
}

/** Two thin strips of evening cloud, white on black, one above the other; the sky shows them stretched. */
export function bands(): Grey {
  const [width, height] = [512, 192]
  const streaks = noise(71, 5)
  return grey(width, height, (px, py) => {
    const strip = py < height / 2 ? 0 : 1
    const x = px / width
    const y = (py % (height / 2)) / (height / 2)
    const drift = 0.12 * Math.sin(x * 5 + strip * 2.4)
    const veil =
      streaks(x * 6 + strip * 50, (y + drift) * 9) * 0.9 + streaks(x * 22 + 9, (y + drift) * 30 + strip * 70) * 0.25
    const middle = 0.5 + drift * 0.9
    const body = Math.exp(-(((y - middle) / (strip ? 0.15 : 0.2)) ** 2))
    const ends = smooth(0, 0.28, x) * smooth(1, 0.7, x) * smooth(0, 0.12, y) * smooth(1, 0.88, y)
    return ends * body * smooth(-0.35, 0.7, veil) * 0.62
  })
}

/** Seas of the moon: place and size on a disc of radius 1. */
const MARIA = [
  [-0.36, -0.34, 0.3],
  [-0.05, -0.42, 0.2],
  [0.28, -0.28, 0.24],
  [0.5, -0.04, 0.17],
  [0.34, 0.16, 0.15],
  [-0.56, 0.02, 0.26],
  [-0.34, 0.28, 0.2],
  [0.72, -0.34, 0.09],
] as const

/** The full moon in a faint ring of its own light. */
export function moon(): Grey {
  const size = 256
  const radius = 100
  const rough = noise(83, 5)
  const random = rng(97)
  const craters = Array.from({ length: 46 }, () => {
    const [a, d] = [random() * 2 * Math.PI, Math.sqrt(random()) * 0.92]
    return { x: Math.cos(a) * d, y: Math.sin(a) * d, r: 0.025 + random() ** 4 * 0.09 }
  })
  return grey(size, size, (px, py) => {
    const [x, y] = [(px + 0.5 - size / 2) / radius, (py + 0.5 - size / 2) / radius]
    const d = Math.hypot(x, y)
    const halo = 0.16 * smooth(1.27, 0.98, d)
    if (d > 1.02) return halo
    let sea = 0
    for (const [mx, my, r] of MARIA) {
      sea = Math.max(sea, smooth(1.12, 0.72, Math.hypot(x - mx, y - my) / r + rough(x * 5, y * 5) * 0.45))
    }
    let shade = 0.93 - 0.26 * sea + rough(x * 9 + 40, y * 9) * 0.07 - 0.1 * d ** 6
    for (const crater of craters) {
      const [dx, dy] = [(x - crater.x) / crater.r, (y - crater.y) / crater.r]
      const out = Math.hypot(dx, dy)
      // The wall towards the light lies in shade, the far one shines.
      if (out < 1.25) shade += (dx + dy) * 0.05 * smooth(0.2, 0.85, out) * smooth(1.25, 1, out)
    }
    return halo + (shade - halo) * smooth(1.01, 0.985, d)
  })
}

/** Draws a building again on the other side where it reaches over the edge: the strip goes round the horizon. */
const round = (x: number, width: number, shapes: string): string =>
  at(x, 0, shapes) + (x + width > 1024 ? at(x - 1024, 0, shapes) : '')

const tone = (value: number): string => `#${Math.round(value).toString(16).padStart(2, '0').repeat(3)}`

const windows = (rows: string, colour: string): string =>
  path(rows, 'none', { stroke: colour, 'stroke-width': 2.4, 'stroke-dasharray': '2 2.6' })

/** One house: lit towards the left, shaded on its right side, with rows of windows that the night lights. */
function tower(width: number, height: number, shade: number, floor: number): string {
  const top = floor - height
  const side = Math.max(3, width * 0.28)
  const rows = Array.from(
    { length: Math.floor((height - 8) / 7) },
    (_, i) => `M3 ${top + 7 + i * 7}H${width - side - 2}`,
  )
  return (
    rect(0, top, width, height, 0, down(tone(shade + 12), tone(shade - 8))) +
    rect(width - side, top, side, height, 0, tone(shade - 34)) +
    windows(rows.join(''), tone(shade - 26))
  )
}

function city(): string {
  const random = rng(29)
  const floor = 147
  let picture = ''
  // A far row, paler and lower, then the near one with the landmarks.
  for (let x = 0; x < 1024; ) {
    const width = 22 + random() * 26
    picture += round(x, width, tower(width, 34 + random() * 36, 206 + random() * 14, floor))
    x += width - 2
  }
  for (let x = 8; x < 1010; ) {
    const width = 20 + random() * 24
    const hill = 0.5 + 0.5 * Math.sin((x / 1024) * 4 * Math.PI - 1.2)
    const height = 30 + hill * 62 + random() * 30
    const crown =
      random() < 0.3
        ? path(`M${width * 0.2} ${floor - height}l${width * 0.3}-9 ${width * 0.3} 9z`, tone(170))
        : random() < 0.4
          ? rect(width * 0.25, floor - height - 5, width * 0.4, 6, 0, tone(176))
          : ''
    picture += round(x, width, crown + tower(width, height, 168 + random() * 34, floor))
    x += width + random() * 16
  }
  const spire =
    rect(11, 14, 3, 20, 0, tone(190)) +
    path('M4 147 9 34h7l5 113z', tone(196)) +
    path('M12.5 34H16l5 113h-8.5z', tone(158))
  const ball = `<circle cx="12.5" cy="52" r="9" fill="${tone(205)}"/><path d="M12.5 43a9 9 0 0 1 0 18z" fill="${tone(165)}"/>`
  return picture + at(318, 0, spire + ball) + at(806, 0, tower(26, 128, 184, floor) + path('M0 19 26 9v10z', tone(184)))
}

function town(): string {
  const random = rng(31)
  const floor = 79
  const house = (width: number, height: number, shade: number): string => {
    const top = floor - height
    return (
      rect(0, top, width, height, 0, tone(shade)) +
      rect(width * 0.7, top, width * 0.3, height, 0, tone(shade - 30)) +
      path(`M-3 ${top}l5-${width * 0.26}h${width - 4}l5 ${width * 0.26}z`, tone(shade - 52)) +
      windows(`M4 ${top + 6}H${width * 0.62}M4 ${top + 13}H${width * 0.62}`, tone(shade - 28))
    )
  }
  const tree = (r: number): string =>
    `<circle cx="${r}" cy="${floor - r * 1.1}" r="${r}" fill="${tone(138)}"/>` +
    `<circle cx="${r * 0.75}" cy="${floor - r * 1.35}" r="${r * 0.6}" fill="${tone(156)}"/><path d="M${r * 0.4} ${floor}h${r * 1.2}v-${r}h-${r * 1.2}z" fill="${tone(132)}"/>`
  let picture = ''
  for (let x = 0; x < 1024; ) {
    if (random() < 0.34) {
      const r = 7 + random() * 6
      picture += round(x, 2 * r, tree(r))
      x += r * 1.5
    } else {
      const width = 24 + random() * 22
      picture += round(
        x,
        width + 3,
        random() < 0.16
          ? tower(width * 0.7, 40 + random() * 18, 188, floor)
          : house(width, 14 + random() * 18, 184 + random() * 30),
      )
      x += width * 0.95
    }
  }
  // pagoda on its hill
  const roofs = [0, 1, 2, 3, 4].map(
    i =>
      path(`M${-4 + i * 2} ${64 - i * 11}h${36 - i * 4}l-5-5h-${26 - i * 4}z`, tone(140)) +
      rect(4 + i * 1.6, 64 - i * 11, 20 - i * 3.2, 8, 0, tone(200)),
  )
  return picture + at(596, 0, rect(2, 64, 24, 15, 0, tone(196)) + roofs.join('') + rect(13, 6, 2, 12, 0, tone(150)))
}

/** Two silhouettes that go round the horizon: a city, and under it a country town. */
export const skyline = (): string => city() + at(0, 155, town())

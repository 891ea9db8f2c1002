// Water on the windscreen: drops that run, a film that thickens until the blades cut it, and the washer's spray. Wet snow
// sticks as a flake and then melts into a drop.
import type { Context } from './paint'
import { dropOldest, falling, isPlain, keepOnly, type Pane, picture, type Weather, wholeNumber } from './pane'
import { isSwept, type Sweep, sweepPath } from './wipers'

type Random = () => number

interface Drop {
  x: number
  y: number
  r: number
  /** opacity */
  a: number
  /** px/s downwards */
  vy: number
  /** s that it still sticks as a flake */
  frozen: number
}

/** Each drop is one picture to draw: 320 take a slow phone about 1 ms. */
const MOST = { drops: 320, plainDrops: 120, flakes: 80, plainFlakes: 32 }
/** Drops are drawn in such parts of a pixel: a canvas takes whole numbers as they are, and makes garbage of fractions. */
const FINE = 16

const dropPicture = (): HTMLCanvasElement =>
  picture(32, g => {
    const rim = g.createRadialGradient(16, 16, 2, 16, 16, 16)
    rim.addColorStop(0, 'rgb(210 225 240 / .1)')
    rim.addColorStop(0.72, 'rgb(160 180 200 / .22)')
    rim.addColorStop(0.9, 'rgb(30 40 55 / .45)')
    rim.addColorStop(1, 'rgb(30 40 55 / 0)')
    disc(g, 16, 16, 16, rim)
    disc(g, 11.52, 10.88, 2.88, 'rgb(255 255 255 / .85)')
  })

function disc(g: Context, x: number, y: number, r: number, color: string | CanvasGradient): void {
  g.fillStyle = color
  g.beginPath()
  g.arc(x, y, r, 0, 2 * Math.PI)
  g.fill()
}

export function createDrops(random: Random) {
  const drops: Drop[] = []
  let sprite: HTMLCanvasElement | null = null

  const add = (x: number, y: number, r: number, a: number, frozen = 0): void => {
    drops.push({ x, y, r, a, vy: 0, frozen })
  }

  function rain({ W, roof, dash }: Pane, weather: Weather, dt: number): void {
    const { rain, storm, kmh } = weather
    const most = isPlain(weather) ? MOST.plainDrops : MOST.drops
    dropOldest(drops, most)
    const count = wholeNumber(rain * (36 + 0.9 * kmh) * (1 + 1.5 * storm) * dt, random)
    const size = (kmh > 40 ? 0.7 : 1) * (1 + 0.3 * storm)
    for (let i = Math.min(count, most - drops.length); i > 0; i--) {
      const r = (1 + 3.4 * random() * random()) * size
      add(random() * W, roof + random() * (dash - roof), r, 0.5 + 0.4 * random())
    }
  }

  /** The middle, where the road is, stays easier to read. */
  function stick({ W, roof, dash }: Pane, weather: Weather, dt: number): void {
    const most = isPlain(weather) ? MOST.plainFlakes : MOST.flakes
    dropOldest(drops, most)
    const count = wholeNumber(weather.snow * (5 + 0.06 * Math.min(100, weather.kmh)) * dt, random)
    for (let i = Math.min(count, most - drops.length); i > 0; i--) {
      const across = random()
      const aside = across > 0.35 && across < 0.65 ? (across < 0.5 ? -0.2 : 0.2) : 0
      add((across + aside) * W, roof + random() * (dash - roof), 2 + 2.5 * random(), 0.65, 3 + 4 * random())
    }
  }

  /** Water runs down; from 25 km/h on the wind holds it, and then drives it up. */
  function move({ roof, dash }: Pane, weather: Weather, dt: number): void {
    const wind = 0.45 * Math.max(0, weather.kmh - 25)
    const drying = (falling(weather, weather.rain) > 0 ? 0.004 : 0.035) * dt
    const follows = Math.min(1, 1.5 * dt)
    keepOnly(drops, drop => {
      if (drop.frozen > 0) {
        drop.frozen = Math.max(0, drop.frozen - dt)
        return true
      }
      drop.vy += (6 + 1.5 * drop.r - wind - drop.vy) * follows
      drop.y += drop.vy * dt
      drop.a -= drying
      return drop.a > 0 && drop.y >= roof && drop.y <= dash + 10
    })
  }

  return {
    drops,
    add,
    prepare(): void {
      sprite = dropPicture()
    },
    fall(pane: Pane, weather: Weather, dt: number): void {
      if (falling(weather, weather.snow) > 0) stick(pane, weather, dt)
      if (falling(weather, weather.rain) > 0) rain(pane, weather, dt)
    },
    move,
    sweep: (over: Sweep): void => keepOnly(drops, ({ x, y, r }) => !isSwept(over, x, y, r)),
    draw(g: Context): void {
      g.save()
      g.scale(1 / FINE, 1 / FINE)
      for (let i = 0; i < drops.length; i++) {
        const { a, frozen } = drops[i]
        const x = Math.round(FINE * drops[i].x)
        const y = Math.round(FINE * drops[i].y)
        const r = Math.round(FINE * drops[i].r)
        g.globalAlpha = Math.min(1, a)
        if (frozen > 0) {
          g.fillStyle = '#eaf3fb'
          g.beginPath()
          g.ellipse(x, y, r, 0.7 * r, 0.3, 0, 2 * Math.PI)
          g.fill()
        } else if (sprite) g.drawImage(sprite, x - r, y - r, 2 * r, 2 * r)
      }
      g.restore()
    },
  }
}

/** The film's mask is this much smaller than the screen in each direction. */
const MASK = 8
/** Its opacity has 8 bits: less than this at once would round to nothing. */
const LEAST = { wet: 0.02, dry: 0.03 }

export function createFilm() {
  let mask: Context | null = null
  /** opacity of the thickest part, which no blade reaches */
  let density = 0
  /** opacity that waits to be painted */
  let pending = 0

  function clear(): void {
    density = pending = 0
    mask?.clearRect(0, 0, mask.canvas.width, mask.canvas.height)
  }

  function paint(operation: GlobalCompositeOperation, color: string): void {
    if (!mask) return
    mask.globalCompositeOperation = operation
    mask.fillStyle = color
    mask.fillRect(0, 0, mask.canvas.width, mask.canvas.height)
  }

  /**
   * Lays on or takes off what was pending. In so thin a coat 8 bits lose the colour: it brings only its opacity, and all
   * the water gets the colour of the hour.
   */
  function coat(operation: GlobalCompositeOperation, { night }: Weather): void {
    paint(operation, `rgb(0 0 0 / ${pending.toFixed(3)})`)
    pending = 0
    const n = Math.min(1, night)
    paint('source-in', `rgb(${[196 - 146 * n, 206 - 150 * n, 216 - 148 * n].map(Math.round).join(' ')})`)
  }

  return {
    get density(): number {
      return density
    },
    clear,

    fit({ W, H }: Pane): void {
      mask ??= document.createElement('canvas').getContext('2d')
      if (mask) Object.assign(mask.canvas, { width: Math.ceil(W / MASK), height: Math.ceil(H / MASK) })
      density = pending = 0
    },

    tick(weather: Weather, dt: number): void {
      const wet = falling(weather, weather.rain)
      if (wet > 0) {
        pending += wet * dt * 0.1 * (1 + 2.2 * weather.storm)
        if (pending < LEAST.wet) return
        density = Math.min(1, density + pending * (1 - density))
        coat('source-over', weather)
      } else if (density > 0) {
        pending += 0.08 * dt
        if (pending < LEAST.dry) return
        density -= pending
        coat('destination-out', weather)
        if (density < 0.02) clear()
      }
    },

    sweep(over: Sweep): void {
      if (!mask || !density) return
      mask.globalCompositeOperation = 'destination-out'
      mask.fillStyle = '#000'
      for (const pivot of over.pivots) {
        sweepPath(mask, pivot, over, 1 / MASK, 0.5)
        mask.fill()
      }
    },

    draw(g: Context, storm: number): void {
      if (!mask || !density) return
      const { canvas } = mask
      g.globalAlpha = 0.58 + 0.12 * storm
      // The best quality reads sixteen pixels for each one of the screen.
      g.imageSmoothingQuality = 'medium'
      g.drawImage(canvas, 0, 0, canvas.width * MASK, canvas.height * MASK)
      g.globalAlpha = 1
    },
  }
}

/** Washer water on its way from a nozzle. */
interface Jet {
  x: number
  y: number
  tx: number
  ty: number
  /** s of its flight; negative until it begins */
  t: number
  dur: number
  r: number
}

const JETS = 70

export function createSpray(random: Random, land: (x: number, y: number, r: number, a: number) => void) {
  const jets: Jet[] = []
  return {
    jets,
    start({ W, roof, dash }: Pane): void {
      for (const nozzle of [0.38 * W, 0.62 * W]) {
        for (let i = 0; i < JETS; i++) {
          jets.push({
            x: nozzle,
            y: dash + 4,
            tx: nozzle + 0.34 * W * (random() - 0.5),
            ty: dash - 30 - 0.62 * (dash - roof) * random(),
            t: -0.22 * random(),
            dur: 0.22 + 0.14 * random(),
            r: 1.6 + 3.6 * random(),
          })
        }
      }
    },
    tick(dt: number): void {
      keepOnly(jets, jet => {
        jet.t += dt
        if (jet.t < jet.dur) return true
        land(jet.tx, jet.ty, jet.r, 0.55 + 0.4 * random())
        return false
      })
    },
    draw(g: Context): void {
      g.strokeStyle = 'rgb(215 232 250 / .55)'
      g.lineCap = 'round'
      for (const { x, y, tx, ty, t, dur, r } of jets) {
        if (t <= 0) continue
        const [from, to] = [Math.max(0, t / dur - 0.18), t / dur]
        g.lineWidth = 0.6 * r
        g.beginPath()
        g.moveTo(x + (tx - x) * from, y + (ty - y) * from)
        g.lineTo(x + (tx - x) * to, y + (ty - y) * to)
        g.stroke()
      }
    },
  }
}

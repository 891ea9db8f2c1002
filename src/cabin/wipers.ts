// Two blades that share one angle. Angles run counter-clockwise from the right, with y upwards: the screen has y downwards.
import type { Context } from './paint'
import type { Pane } from './pane'

/** s: half a stroke, and the pause between intermittent strokes */
const UP = 0.55
const STROKE = 2 * UP
const INT_GAP = 3.5
/** strokes after the washer, and how long they wait for the water */
const WASH = { strokes: 3, wait: 0.3 }

const DEGREE = Math.PI / 180
/** at rest along the lower edge; at the top of the sweep towards the left pillar */
export const A0 = -8 * DEGREE
const A1 = { portrait: 116 * DEGREE, landscape: 146 * DEGREE }

/** A pivot and the reach of its blade. The rubber begins at a share of it. */
export interface Pivot {
  x: number
  y: number
  r: number
}
const RUBBER = 0.16

/** What a blade passed over. */
export interface Sweep {
  pivots: readonly Pivot[]
  lo: number
  hi: number
}

export type WiperMode = 0 | 1 | 2

/** @param passed in front of the blade, by this much beyond its tip */
export function isSwept({ pivots, lo, hi }: Sweep, x: number, y: number, passed = 0): boolean {
  for (const pivot of pivots) {
    const d = Math.sqrt((x - pivot.x) ** 2 + (y - pivot.y) ** 2)
    if (d <= RUBBER * pivot.r || d >= pivot.r + passed) continue
    const angle = Math.atan2(pivot.y - y, x - pivot.x)
    if (angle >= lo && angle <= hi) return true
  }
  return false
}

/** Begins a path around what both blades passed over, `scale` times as large, in a canvas. */
export function sweepPath(g: Context, { x, y, r }: Pivot, { lo, hi }: Sweep, scale: number, beyond: number): void {
  g.beginPath()
  g.arc(x * scale, y * scale, r * scale + beyond, -hi, -lo)
  g.arc(x * scale, y * scale, RUBBER * r * scale, -lo, -hi, true)
  g.closePath()
}

/** @param wipe a stroke begins or ends: it can be heard */
export function createWipers(wipe: () => void) {
  let mode: WiperMode = 0
  /** s into the stroke; negative while it waits to start */
  let phase = 0
  let isStroking = false
  let gap = 0
  let washLeft = 0
  let pivots: Pivot[] = []
  let top = A1.portrait

  function angle(at = phase): number {
    if (at <= 0) return A0
    const share = at < UP ? at / UP : 2 - at / UP
    return A0 + (top - A0) * (0.5 - 0.5 * Math.cos(Math.PI * share))
  }

  function start(wait = 0): void {
    isStroking = true
    phase = -wait
  }

  function endStroke(): void {
    phase = 0
    washLeft = Math.max(0, washLeft - 1)
    isStroking = washLeft > 0 || mode === 2
    if (!isStroking && mode === 1) gap = INT_GAP
    wipe()
  }

  function stroke(dt: number): void {
    const before = phase
    phase += dt
    if (phase >= STROKE) endStroke()
    else if (before <= 0 && phase > 0) wipe()
  }

  return {
    get mode(): WiperMode {
      return mode
    },
    get isStroking(): boolean {
      return isStroking
    },
    get pivots(): readonly Pivot[] {
      return pivots
    },
    get top(): number {
      return top
    },

    fit({ W, H, dash, roof, hz }: Pane): void {
      const isLandscape = W > H
      const height = dash - roof
      const reach = isLandscape ? 0.96 * height : Math.min(0.86 * height, Math.max(0.46 * W, 1.3 * (dash - hz)))
      top = isLandscape ? A1.landscape : A1.portrait
      pivots = [
        { x: 0.28 * W, y: dash + 20, r: reach },
        { x: (isLandscape ? 0.66 : 0.7) * W, y: dash + 22, r: 0.9 * reach },
      ]
    },

    setMode(wanted: number): void {
      mode = Math.max(0, Math.min(2, Math.trunc(wanted))) as WiperMode
      if (!mode || isStroking) return
      gap = 0
      start()
    },

    /** One stroke. */
    mist(): void {
      if (!isStroking) start()
    },

    wash(): void {
      washLeft = WASH.strokes
      if (!isStroking) start(WASH.wait)
    },

    reset(): void {
      mode = 0
      phase = gap = washLeft = 0
      isStroking = false
    },

    /** @param sweep gets what the blades passed over: over the top it is two ways */
    tick(dt: number, sweep: (over: Sweep) => void): void {
      const before = angle()
      const isOverTop = isStroking && phase < UP && phase + dt >= UP
      if (isStroking) stroke(dt)
      else if (mode === 2) start()
      else if (mode === 1) {
        gap -= dt
        if (gap <= 0) start()
      }
      const now = angle()
      const pass = (a: number, b: number) => {
        sweep({ pivots, lo: Math.min(a, b) - 0.02, hi: Math.max(a, b) + 0.02 })
      }
      if (isOverTop) {
        pass(before, top)
        pass(top, now)
      } else if (now !== before) pass(before, now)
    },

    draw(g: Context): void {
      const a = angle()
      const [c, s] = [Math.cos(a), -Math.sin(a)]
      g.lineCap = 'round'
      for (const { x, y, r } of pivots) {
        const line = (from: number, color: string, width: number, aside = 0): void => {
          const [dx, dy] = [aside * s, -aside * c]
          g.strokeStyle = color
          g.lineWidth = width
          g.beginPath()
          g.moveTo(x + from * r * c + dx, y + from * r * s + dy)
          g.lineTo(x + r * c + dx, y + r * s + dy)
          g.stroke()
        }
        line(0, '#22252b', 3)
        line(0.2, '#0d0e10', 5.5)
        line(0.2, 'rgb(255 255 255 / .14)', 1, 1.8)
      }
    },
  }
}

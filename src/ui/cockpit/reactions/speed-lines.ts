// Lines that rush out of the horizon at speed: two pictures, drawn once for a screen and shown by turns.
import { clamp, ease } from '../../../core/math'
import { rng } from '../../../core/random'
import type { Game } from '../../../shell/game'
import { element } from '../../kit/element'
import { cockpitLayout as layout } from '../layout-record'

export interface SpeedLines {
  /** The screen has a new size. */
  buildSpeedFx(): void
  /** Every frame; in a drive and out of it. */
  updateSpeedFx(dt: number): void
}

const LINES = 70
/** Fainter than this is nothing. */
const LEAST = 0.01

/** How strong the lines are: they come with 50 km/h. */
export function lineOpacity(kmh: number, topMode: boolean): number {
  // The first part is spent at 100 km/h, then two slower ones add on: 130 gives 0.42 + 0.13 =
  // 0.55, 220 gives 0.63, and the top mode lifts that to 0.78.
  const fast = 0.42 * ease((kmh - 50) / 50)
  const faster = 0.13 * clamp((kmh - 100) / 30, 0, 1) + 0.08 * clamp((kmh - 150) / 70, 0, 1)
  return fast + faster + (topMode && kmh > 30 ? 0.15 : 0)
}

function drawLines(canvas: HTMLCanvasElement, seed: number): void {
  const { W, H, hz } = layout
  // Setting the width also wipes a canvas and resets its pen, so a rebuild never draws over the
  // lines of the old size.
  canvas.width = W
  canvas.height = H
  const pen = canvas.getContext('2d')
  if (!pen) return
  // A fixed seed gives the same picture again at the same screen size.
  const random = rng(seed)
  const inner = 0.32 * Math.min(W, H)
  const outer = Math.hypot(W, H)
  for (let i = 0; i < LINES; i++) {
    const angle = 2 * Math.PI * random()
    // Lines start at 0.32 to 0.576 of the shorter side, which keeps the space around the horizon's
    // centre free.
    const from = inner * (1 + 0.8 * random())
    const to = Math.min(outer, from + inner * (0.5 + 1.2 * random()))
    pen.strokeStyle = `rgba(255,255,255,${(0.18 + 0.3 * random()).toFixed(2)})`
    pen.lineWidth = 1 + 1.8 * random()
    pen.beginPath()
    pen.moveTo(W / 2 + from * Math.cos(angle), hz + from * Math.sin(angle))
    pen.lineTo(W / 2 + to * Math.cos(angle), hz + to * Math.sin(angle))
    pen.stroke()
  }
}

export function createSpeedLines(game: Game): SpeedLines {
  // The index of the canvas on show, or -1 for neither.
  let shown = -1
  let untilSwap = 0
  const written = ['', '']
  const canvases = (): HTMLCanvasElement[] => ['speedfx', 'speedfx2'].map(id => element<HTMLCanvasElement>(id))

  function show(index: number, opacity: number): void {
    shown = index
    canvases().forEach((canvas, i) => {
      const text = i === index ? opacity.toFixed(2) : '0'
      // Called every frame, so the page is touched only when the two-digit text changes.
      if (text === written[i]) return
      written[i] = text
      canvas.style.opacity = text
      canvas.classList.toggle('hidden', index < 0)
    })
  }

  return {
    buildSpeedFx() {
      canvases().forEach((canvas, i) => {
        drawLines(canvas, 17 + 101 * i)
      })
      show(-1, 0)
    },

    updateSpeedFx(dt) {
      const { sim, mode, cockpit } = game
      const kmh = mode === 'drive' && sim ? Math.abs(sim.p.v) * 3.6 : 0
      // At rest it leaves early only once the lines are gone; otherwise it must go on, to take
      // them away.
      if (!kmh && shown < 0) return
      const opacity = lineOpacity(kmh, mode === 'drive' && !!sim?.king && cockpit.kingFxEnabled())
      untilSwap -= dt
      const swaps = untilSwap <= 0
      // The pictures change every 0.09 s up to 50 km/h and every 0.055 s from 120; 85 km/h gives
      // 0.0725.
      if (swaps) untilSwap = 0.09 - 0.035 * clamp((kmh - 50) / 70, 0, 1)
      if (opacity <= LEAST) show(-1, 0)
      else show(swaps || shown < 0 ? Number(shown === 0) : shown, opacity)
    },
  }
}

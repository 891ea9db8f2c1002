// When the cabin's picture is painted, and with what: it is as large as the screen, so it is painted only when something
// on it has changed, and its pixels are given back while nobody drives.
import { activeCareer } from '../../career/careers'
import type { Game } from '../../shell/game'
import { carById, type TaxiCar, type Vehicle } from '../../taxi/cars'
import { driven } from './drive-commands'
import { type CockpitLayout, cockpitLayout as layout, type Rect } from './layout-record'

export interface Cabin {
  drawCabin(): void
  /** Every frame: the cabin darkens with the street, step by step. */
  updateCabinLight(): void
}

export interface CabinLook {
  /** colour of the mood light, empty without one */
  glow: string
  roofOpen: boolean
  /** the mirror's camera; empty where the vehicle can't have one */
  eMirror: 'on' | 'off' | 'none' | ''
  /** 0 to 1 */
  dark: number
  side: readonly Rect[] | null
}

export type CabinPainter = (
  canvas: HTMLCanvasElement,
  W: number,
  H: number,
  density: number,
  layout: CockpitLayout,
  car: Vehicle & Partial<TaxiCar>,
  look: CabinLook,
) => void

/** Steps between day and night. */
const STEPS = 12

/**
 * @param paint null until there is a cabin to paint
 * @param moodLight colour of a mood light, empty for none
 */
export function createCabin(game: Game, paint: CabinPainter | null, moodLight: (id: string) => string): Cabin {
  let light = 0

  function drawCabin(): void {
    const canvas = document.getElementById('cabin') as HTMLCanvasElement
    const driving = game.mode === 'drive' && !!game.sim
    const career = activeCareer(game.data)
    const car = career === 'bus' || career === 'freight' ? game.sim?.car : carById(game.data.career.car)
    document.getElementById('app')!.classList.toggle('taxi-convertible', driving && !!car?.convertible)
    canvas.classList.toggle('hidden', !driving || !paint)
    if (driving && car && paint) {
      paint(canvas, layout.W, layout.H, game.cockpit.pixelRatio(), layout, car, {
        glow: moodLight(game.data.career.glow),
        roofOpen: !!car.convertible && game.cockpit.roofIsOpen(),
        eMirror: driven(game)?.mirrorState?.() ?? '',
        dark: light / STEPS,
        side: layout.sm.frames.length ? layout.sm.frames : null,
      })
    } else canvas.width = canvas.height = 0
    game.cockpit.layoutRoofButton()
  }

  return {
    drawCabin,
    updateCabinLight() {
      const step = Math.round(game.renderer.cabinDark * STEPS)
      if (step === light) return
      light = step
      drawCabin()
    },
  }
}

// When the cabin's picture is painted, and with what: it is as large as the screen, so it is painted only when something
// on it has changed, and its pixels are given back while nobody drives.
import type { drawCabin } from '../../../cabin/frame'
import { activeCareer } from '../../../career/careers'
import type { Game } from '../../../shell/game'
import { carById } from '../../../taxi/garage/cars'
import { element } from '../../kit/element'
import { cockpitLayout as layout } from '../layout-record'

export interface Cabin {
  drawCabin(): void
  /** Every frame: the cabin darkens with the street, step by step. */
  updateCabinLight(): void
}

export type CabinPainter = typeof drawCabin

/** Steps between day and night. */
const STEPS = 12

/** @param moodLight colour of a mood light, empty for none */
export function createCabin(game: Game, paint: CabinPainter, moodLight: (id: string) => string): Cabin {
  let light = 0

  function drawCabin(): void {
    const canvas = element<HTMLCanvasElement>('cabin')
    const driving = game.mode === 'drive' && !!game.sim
    const career = activeCareer(game.data)
    const isHeavy = career === 'bus' || career === 'freight'
    const car = isHeavy ? game.sim?.car : carById(game.data.career.car)
    element('app').classList.toggle('taxi-convertible', driving && !!car?.convertible)
    canvas.classList.toggle('hidden', !driving)
    if (layout.sm.big !== (driving && isHeavy)) game.cockpit.layoutSideMirrors()
    if (driving && car) {
      paint(canvas, layout.W, layout.H, game.cockpit.pixelRatio(), layout, car, {
        glow: moodLight(game.data.career.glow),
        roofOpen: !!car.convertible && game.cockpit.roofIsOpen(),
        eMirror: game.sim?.mirrorState() ?? '',
        dark: light / STEPS,
        side: layout.sm.on ? layout.sm.rects : null,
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

import type { Windscreen } from '../cabin/glass'
import type { Game } from '../shell/game'
import type { Sim } from '../sim/sim'

/**
 * Lets the weather of the drive onto the glass.
 * @returns to be called in every frame; outside a drive there is no glass
 */
export function createGlassLayer(game: Game, glass: Windscreen, canvas: HTMLCanvasElement): (dt: number) => void {
  let shown = false
  /** the drive that the water on the glass belongs to */
  let drive: Sim | null = null

  function show(on: boolean): void {
    if (on === shown) return
    shown = on
    canvas.classList.toggle('hidden', !on)
    if (!on) glass.release()
  }

  return dt => {
    const { mode, renderer, data, sim } = game
    show(mode === 'drive' && !!sim)
    if (!shown || !sim) return
    if (sim !== drive) {
      drive = sim
      glass.reset()
      glass.draw()
    }
    const { wet, storm, snow } = sim.weatherState
    const sheltered = sim.sheltered()
    glass.scale(renderer.gl.getPixelRatio())
    glass.weather(wet, data.career.rainFx !== false, renderer.night, renderer.q < 2, storm, snow, sheltered)
    if (!game.paused && glass.tick(dt, Math.abs(sim.p.v) * 3.6)) glass.draw()
  }
}

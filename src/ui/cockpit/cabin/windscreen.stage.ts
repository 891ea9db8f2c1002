// The glass in every weather, over a plain street. #land shows it on its side, #night by night.
import { drawCabin } from '../../../cabin/frame'
import { createWindscreen } from '../../../cabin/windscreen'
import { rng } from '../../../core/random'
import { carById } from '../../../taxi/garage/cars'
import { windscreen } from '../geometry/screen'
import type { CockpitLayout } from '../layout-record'

/** Weather: rain, storm, snow; then s of it, km/h, and what the driver does at the end. */
const SCENES: Record<string, [weather: readonly [number, number, number], seconds: number, kmh: number, act?: string]> =
  {
    rain: [[0.6, 0, 0], 6, 30],
    film: [[1, 0, 0], 25, 40],
    wiped: [[1, 0, 0], 25, 40, 'wipe'],
    storm: [[1, 1, 0], 5, 70],
    flash: [[1, 1, 0], 3, 20, 'flash'],
    snow: [[0, 0, 1], 20, 30],
    wash: [[0, 0, 0], 1, 0, 'wash'],
    leaves: [[0, 0, 0], 900, 40],
  }

/**
 * Builds a pane for each scene, runs its weather ahead in a loop without waiting, lets the
 * driver's act happen, and draws the glass once. The result is a still picture, not an animation.
 */
export default function glasses(host: HTMLElement): void {
  const [W, H] = location.hash.includes('land') ? [844, 390] : [390, 844]
  const night = location.hash.includes('night') ? 1 : 0
  const street = night ? '#101a33, #202a44 40%, #26262a 41%, #303034' : '#6f9fd0, #cfe0ea 40%, #6d6f70 41%, #77797a'
  host.style.cssText = 'display: flex; flex-wrap: wrap; gap: 8px; background: #444'
  for (const [[rain, storm, snow], seconds, kmh, act] of Object.values(SCENES)) {
    const pane = document.createElement('div')
    pane.style.cssText = `position: relative; width: ${W}px; height: ${H}px; background: linear-gradient(${street})`
    const [surface, cabin] = [0, 1].map(() => document.createElement('canvas')) as [
      HTMLCanvasElement,
      HTMLCanvasElement,
    ]
    surface.style.position = cabin.style.position = 'absolute'
    // The cabin is appended after the glass and so lies over it.
    pane.append(surface, cabin)
    host.append(pane)

    const layout = windscreen(W, H, 0)
    const look = { glow: '', roofOpen: false, eMirror: '', dark: night, side: null } as const
    drawCabin(cabin, W, H, devicePixelRatio, layout, carById('c1'), look)
    // A new generator with the same seed for each pane keeps the random numbers alike from one
    // load to the next, so pictures can be compared.
    const glass = createWindscreen({ wipe() {}, random: rng(5) })
    // Advances in steps of 1/30 s as a drive would: 25 s make about 750 ticks, and the 900 s of
    // `leaves` about 27,000.
    const pass = (time: number) => {
      for (let t = 0; t < time; t += 1 / 30) glass.tick(1 / 30, kmh)
    }
    glass.init(surface)
    glass.resize(W, H, devicePixelRatio, layout as CockpitLayout)
    // Set before time passes, so that the whole run happens in this weather.
    glass.weather(rain, true, night, false, storm, snow, false)
    pass(seconds)
    if (act === 'wipe') glass.mist()
    if (act === 'flash') glass.bolt(1)
    if (act === 'wash') glass.wash()
    // A short time after the act decides what the picture catches. The flash gets 0.04 s, which is
    // two ticks (at 0 and 0.033), the wipe 0.8 s or about 24, and the others 0.2 s.
    pass(act === 'wipe' ? 0.8 : act === 'flash' ? 0.04 : 0.2)
    glass.draw()
  }
}

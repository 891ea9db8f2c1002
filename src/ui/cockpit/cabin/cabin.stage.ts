// The cabin of every kind of vehicle over a plain street. #land shows them on their side, #night by night.
import { type CabinLook, drawCabin } from '../../../cabin/frame'
import { CARS, carById } from '../../../taxi/garage/cars'
import { windscreen } from '../geometry/screen'

/**
 * Paints a row of sample cabins, one canvas per entry of `CABINS`, to compare vehicles, roof and
 * mirror states by eye. The address hash is read once and picks screen shape and light; both words
 * may stand in it together.
 */
const TRUCK = { id: 'freight_box', freight: true, dash: '#20262e' }
const BUS = { id: 'bus', bus: true, longBody: true, dash: '#23282f' }
const CONVERTIBLE = carById('c8')

const CABINS: [car: Parameters<typeof drawCabin>[5], look: Partial<CabinLook>][] = [
  ...CARS.slice(0, 7).map(car => [car, {}] as (typeof CABINS)[number]),
  [CONVERTIBLE, {}],
  [CONVERTIBLE, { roofOpen: true }],
  [BUS, {}],
  [TRUCK, { eMirror: 'off' }],
  [TRUCK, { eMirror: 'on' }],
]

export default function cabins(host: HTMLElement): void {
  const isLandscape = location.hash.includes('land')
  const [W, H] = isLandscape ? [844, 390] : [390, 844]
  host.style.cssText = 'display: flex; flex-wrap: wrap; gap: 8px; background: #444'
  const dark = location.hash.includes('night') ? 1 : 0
  for (const [car, look] of CABINS) {
    const canvas = document.createElement('canvas')
    // The street is the canvas's CSS background, so it shows wherever the painter leaves pixels
    // transparent.
    const street = dark ? '#101a33, #202a44 40%, #26262a 41%, #303034' : '#6f9fd0, #cfe0ea 40%, #6d6f70 41%, #77797a'
    canvas.style.background = `linear-gradient(${street})`
    // One mirror, placed to fit the chosen shape: upright it ends at x 300 + 72 = 372 of 390.
    const side = isLandscape
      ? ([{ side: 'l', x: 60, y: 150, w: 90, h: 56 }] as const)
      : ([{ side: 'r', x: 300, y: 320, w: 72, h: 45 }] as const)
    // `look` is spread last, so an entry's own roof or mirror setting wins over these defaults.
    const given = { glow: dark ? '#3fb6ff' : '', roofOpen: false, eMirror: '', dark, side, ...look } as const
    drawCabin(canvas, W, H, devicePixelRatio, windscreen(W, H, 0), car, given)
    host.append(canvas)
  }
}

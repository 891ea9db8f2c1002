// The sky's colours: one mesh around the camera, painted at its corners when the light changes.
import { BufferAttribute, BufferGeometry, Mesh, type MeshBasicMaterial } from 'three'
import { mixc, type Rgb } from '../geometry'
import { onSphere } from './clouds'
import type { Daylight } from './daylight'

/** metres */
export const DOME_R = 850

/** The glow of a low sun on its own side, and opposite. */
const TWI_SUN: Rgb = [1.0, 0.6, 0.28]
const TWI_ANTI: Rgb = [0.56, 0.54, 0.76]

/** @param rings rad above the horizon, from the lowest to the zenith */
export function createDome(material: MeshBasicMaterial, rings: readonly number[]) {
  const el: number[] = []
  const az: number[] = []
  for (let i = 1; i < rings.length; i++) {
    const [low, high] = [rings[i - 1], rings[i]]
    for (let j = 0; j < 18; j++) {
      const a0 = (j * Math.PI) / 9
      const a1 = ((j + 1) * Math.PI) / 9
      el.push(low, low, high, low, high, high)
      az.push(a0, a1, a1, a0, a1, a0)
    }
  }
  const color = new BufferAttribute(new Float32Array(el.length * 3), 3)
  const geometry = new BufferGeometry()
  const points = el.flatMap((e, i) => onSphere(e, az[i], DOME_R))
  geometry.setAttribute('position', new BufferAttribute(new Float32Array(points), 3))
  geometry.setAttribute('color', color)
  const mesh = new Mesh(geometry, material)
  mesh.renderOrder = -2
  mesh.frustumCulled = false

  /** A colour for each height, and over it the glow of a low sun. */
  function paint({ bandGlow, bandAz }: Daylight, colorAt: (el: number) => Rgb): void {
    for (let i = 0; i < el.length; i++) {
      const c = colorAt(el[i])
      color.setXYZ(i, ...(bandGlow > 0.01 ? glowing(c, el[i], Math.cos(az[i] - bandAz), bandGlow) : c))
    }
    color.needsUpdate = true
  }
  return { mesh, paint }
}

/** `towards` is 1 on the sun's side and -1 opposite. */
function glowing(c: Rgb, el: number, towards: number, glow: number): Rgb {
  const up = Math.min(1, Math.max(0, el + 0.02) / 0.06)
  const lowSun = Math.max(0, 1 - el / 0.9)
  const lowAnti = Math.max(0, 1 - el / 0.5)
  const warm = glow * 0.95 * Math.max(0, towards) ** 1.6 * lowSun * lowSun * up
  const cool = glow * 0.7 * Math.max(0, -towards) ** 1.2 * lowAnti * up
  return mixc(mixc(c, TWI_SUN, warm), TWI_ANTI, cool)
}

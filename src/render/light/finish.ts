// What shade and lamps add to the lights of a scene at an hour. Plain numbers first, then their way into the materials.
import { clamp } from '../../core/math'
import { mixc, mulc, type Rgb, unit, type Vec3, WHITE } from '../geometry'
import { lighting } from '../look/uniforms'
import type { Shadows } from './tile'

export interface Finish {
  shadows: Shadows
  /** towards the side that the sun warms, and the share of a surface's colour that this adds */
  sunSide: Vec3
  sunGlow: Rgb
  /** the same right below a street lamp */
  lampLight: Rgb
  skyGain: Rgb
  /** what colours fade to, as shares of their brightness, and how far; below 0 they come out stronger */
  faded: readonly [...Rgb, far: number]
}

/** All 0 to 1. */
export interface Weather {
  /** darkness by the clock, and of the clouds */
  night: number
  gloom: number
  snow: number
}

const SUN_GLOW = { high: [0.52, 0.36, 0.1], low: [1.55, 0.95, 0.26] } as const satisfies Record<string, Rgb>
const LAMP_LIGHT: Rgb = [1.95, 1.12, 0.46]
const SNOW_LIGHT: Rgb = [1.4, 1.45, 1.58]
const MOONLIT: Rgb = [0.55, 0.9, 1.9]
/** the hour at which shadows change sides */
const HIGHEST_SUN = 12.7

/**
 * Shadows are drawn, not surveyed: a true noon would leave none, and a true morning no sun in the street. They keep to one
 * side until the sun is past its height, and grow only so far.
 * @param sunX of a sun that stands still and high: 1 in the east, -1 in the west
 */
export function finishAt(anyHour: number, { night, gloom, snow }: Weather, sunX?: number): Finish {
  const hour = ((anyHour % 24) + 24) % 24
  const low = clamp(Math.abs(hour - 12) / 5.5, 0, 1) ** 2
  const strength = clamp(1.2 - 1.75 * night, 0, 1) * clamp(1 - 1.45 * gloom, 0, 1)
  const side = sunX ?? Math.tanh(1.8 * (HIGHEST_SUN - hour))
  const [x, , z] = unit([-side, 0, 0.72])
  // Blue where no lamp shines. Under rain clouds awnings and signs are all the colour there is.
  const far = 0.36 * night * night - 0.35 * gloom * (1 - snow) * (1 - night)
  return {
    shadows: { x, z, ofHouses: 0.12 + strength * (0.46 + 0.24 * low), ofThings: 0.9 + 1.2 * low, strength },
    sunSide: unit([side, sunX ? 0 : 0.08 + 0.8 * low * low, -0.3]),
    sunGlow: mulc(mixc(SUN_GLOW.high, SUN_GLOW.low, low), strength),
    lampLight: mulc(LAMP_LIGHT, clamp((night - 0.25) / 0.6, 0, 1) * (1 - 0.6 * snow)),
    skyGain: mixc(WHITE, SNOW_LIGHT, snow * gloom * (1 - night)),
    faded: [...(far > 0 ? MOONLIT : WHITE), far],
  }
}

/** Under a roof. */
export const indoors = (): Finish => finishAt(12, { night: 0, gloom: 1, snow: 0 })

/** Gives the finish to all lit materials. */
export function finishWith({ shadows, sunSide, sunGlow, lampLight, skyGain, faded }: Finish): void {
  lighting.sunSide.value.fromArray(sunSide)
  lighting.sunGlow.value.fromArray(sunGlow)
  lighting.lampLight.value.fromArray(lampLight)
  lighting.skyGain.value.fromArray(skyGain)
  lighting.faded.value.fromArray(faded)
  lighting.shadeDepth.value = Math.min(1, 1.5 * shadows.strength)
  const x = shadows.x * shadows.ofThings
  const z = shadows.z * shadows.ofThings
  lighting.shadow.value.set(x, z, shadows.strength)
  const tall = 1.5
  const share = 1 / (tall * (x * x + z * z))
  lighting.stroke.value.set(tall * x, tall * z, share * x, share * z)
}

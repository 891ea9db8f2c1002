// What the hour and the weather do to light, sky, fog and lamps. Plain numbers first, then their way into the scene.
import type { DirectionalLight, Fog, HemisphereLight } from 'three'
import { clamp } from '../../core/math'
import { lin, mixc, mulc, type Rgb, unit, type Vec3, WHITE } from '../geometry'
import { uniforms } from '../look/uniforms'

interface SkyColors {
  /** overhead */
  top: Rgb
  /** at the horizon */
  bot: Rgb
  fog: Rgb
}

export interface Environment extends SkyColors {
  /** light of the sky, 0.32 at night to 1 at full day */
  amb: number
  /** 0 by day, 1 at night */
  night: number
  /** 0 up to 24 */
  hour: number
}

const row = (h: number, top: string, bot: string, fog: string, amb: number, night: number) => ({
  h,
  top: lin(top),
  bot: lin(bot),
  fog: lin(fog),
  amb,
  night,
})

/** A clear day. */
const SKY = [
  row(0, '#070b1c', '#1c2340', '#1a2036', 0.32, 1),
  row(5, '#0b1128', '#2a2f4a', '#262b40', 0.36, 1),
  row(6.3, '#3a5a8c', '#f2b38a', '#b9a7a0', 0.72, 0.3),
  row(8, '#4f8fd6', '#cfe3f3', '#c9d8e4', 1, 0),
  row(16, '#4a8ad3', '#d5e4ef', '#cad7e2', 1, 0),
  row(18, '#5a6fa8', '#f5a66b', '#caa18a', 0.82, 0.2),
  row(19.3, '#1f2a55', '#a4607a', '#5a4a62', 0.5, 0.7),
  row(20.5, '#0a1026', '#262b4d', '#1f2440', 0.34, 1),
  row(24, '#070b1c', '#1c2340', '#1a2036', 0.32, 1),
]

const RAIN: SkyColors = { top: lin('#6c747d'), bot: lin('#949ba2'), fog: lin('#8c949b') }
const RAIN_NIGHT: SkyColors = { top: lin('#0a0d13'), bot: lin('#171b23'), fog: lin('#151920') }

const mix = (a: number, b: number, t: number): number => a + (b - a) * t

export function envAt(hour: number): Environment {
  const h = ((hour % 24) + 24) % 24
  const next = SKY.findIndex(r => r.h > h)
  const a = SKY[next - 1]
  const b = SKY[next]
  const t = (h - a.h) / (b.h - a.h)
  return {
    top: mixc(a.top, b.top, t),
    bot: mixc(a.bot, b.bot, t),
    fog: mixc(a.fog, b.fog, t),
    amb: mix(a.amb, b.amb, t),
    night: mix(a.night, b.night, t),
    hour: h,
  }
}

/** The same hour under clouds (`gloom`) and in a storm, both 0 to 1. */
function wetEnv(env: Environment, gloom: number, storm: number): Environment {
  const overcast = gloom * (1 - env.night) * (1 - 0.7 * storm)
  const shade = 1 - 0.48 * overcast
  const tint = (part: keyof SkyColors, darker: number, share: number) => {
    const rain = mulc(mixc(RAIN[part], RAIN_NIGHT[part], env.night), 1 - darker * storm)
    return mulc(mixc(env[part], rain, share * gloom), shade)
  }
  return {
    top: tint('top', 0.4, 0.85),
    bot: tint('bot', 0.4, 0.85),
    fog: tint('fog', 0.3, 0.9),
    amb: env.amb * (1 - 0.3 * gloom - 0.22 * storm) * (1 - 0.27 * overcast),
    night: env.night,
    hour: env.hour,
  }
}

/** 0 outside the interval, 1 at its peak, straight lines between. */
const bump = (h: number, from: number, peak: number, to: number): number =>
  Math.max(0, Math.min((h - from) / (peak - from), (to - h) / (to - peak)))

/** How strongly dawn or dusk glows, 0 to 1. */
const twilight = (h: number): number => Math.max(bump(h, 5.6, 6.4, 8), bump(h, 16.8, 18.4, 19.6))

/** Everything that follows from one hour and weather. Colours are linear, directions have length 1. */
export interface Daylight {
  env: Environment
  /** darkness by the clock, whatever the weather */
  night: number
  gloom: number
  storm: number
  /** how far lamps are lit: at night and on dark rainy days */
  lampN: number
  /** self-illumination of windows and signs */
  glow: number
  fogC: Rgb
  /** where the fog starts, in metres, before headlamps push it away */
  fogNear0: number
  hemiSky: Rgb
  hemiI: number
  sunFrom: Vec3
  sunColor: Rgb
  sunI: number
  ptsOpacity: number
  stars: number
  cloudColor: Rgb
  cloudOpacity: number
  /** towards the sun, or the moon at night */
  sunDir: Vec3
  sunShown: boolean
  sunTint: Rgb
  moonUp: boolean
  /** strength of the glow above the low sun, and the sun's azimuth */
  bandGlow: number
  bandAz: number
  waterSunColor: Rgb
  waterHaze: number
  /** what street and clouds throw back into the shade, strength included: from above, and from below */
  fill: Fill
}

interface Fill {
  above: Rgb
  below: Rgb
}

const FILL = {
  day: { above: [0.36, 0.5, 0.82], below: [2.0, 2.05, 2.25] },
  twilight: { above: [0.6, 0.85, 1.45], below: [1.45, 1.5, 1.9] },
  night: { above: [0.06, 0.2, 0.72], below: [0.2, 0.24, 0.44] },
  rain: { above: [1.2, 1.38, 1.68], below: [1.5, 1.66, 1.9] },
} as const satisfies Record<string, Fill>

const mixFill = (a: Fill, b: Fill, t: number): Fill => ({
  above: mixc(a.above, b.above, t),
  below: mixc(a.below, b.below, t),
})

/** Changes with every 5 game minutes and every step of the weather: only then is the light computed anew. */
export const daylightKey = (hour: number, gloom = 0, storm = 0): number =>
  (Math.floor(hour * 12) * 32 + Math.round(gloom * 20)) * 8 + Math.round(storm * 5)

export function daylightAt(hour: number, gloom = 0, storm = 0): Daylight {
  const clear = envAt(hour)
  const env = gloom ? wetEnv(clear, gloom, storm) : clear
  const { night, hour: h } = clear
  const day = clamp((env.amb - 0.32) / 0.68, 0, 1)

  const phase = ((h - 6) / 12) * Math.PI
  const dark = h < 5.5 || h > 19.8
  const x = dark ? -0.4 : Math.cos(phase)
  const y = dark ? 0.7 : Math.max(0.12, Math.sin(phase))
  const sunColor: Rgb = night > 0.8 ? [0.64, 0.76, 1] : h > 16.5 || h < 8 ? [1, 0.75, 0.48] : [1, 0.95, 0.86]

  const low = (h > 5.6 && h < 8) || (h > 16.8 && h < 19.6)
  const moonUp = night > 0.5
  const sunY = low ? 0.08 + 0.25 * Math.abs(Math.sin(phase)) : y

  const clouds = mixc(WHITE, env.bot, 0.25 + 0.4 * Math.max(0, night - 0.1))
  const fair = 0.85 * (1 - 0.85 * night)
  const glint = (moonUp ? 0.25 : low ? 1.1 : 0.55) * (1 - gloom) * (1 - 0.5 * storm)
  return {
    env,
    night,
    gloom,
    storm,
    lampN: Math.max(night, 0.62 * gloom + 0.15 * storm),
    glow: Math.max(night, 0.25 * gloom) * 0.96,
    fogC: env.fog,
    fogNear0: (moonUp ? 40 : 90) * (1 - 0.5 * gloom - 0.25 * storm),
    hemiSky: mixc(env.top, [0.86, 0.93, 1], 0.62),
    hemiI: 0.42 + 0.98 * day,
    sunFrom: [100 * x, 100 * y, -35],
    sunColor,
    sunI: (0.12 + 2.5 * day) * (1 - 0.7 * gloom - 0.2 * storm),
    ptsOpacity: Math.max(0, (night - 0.3) / 0.7) * 0.95,
    stars: Math.max(0, night - 0.3) * (1 - gloom),
    cloudColor: gloom ? mixc(clouds, mulc(env.bot, 0.8), gloom) : clouds,
    cloudOpacity: mix(fair, 0.95, gloom),
    sunDir: moonUp ? unit([-0.45, 0.42, -0.8]) : unit([x, sunY, -0.35]),
    sunShown: (low || moonUp) && gloom < 0.4,
    sunTint: moonUp ? [0.9, 0.9, 0.85] : [1, 0.72, 0.45],
    moonUp,
    bandGlow: twilight(h) * Math.max(0, 1 - 2.5 * gloom) * (1 - Math.max(0, night - 0.3) / 0.7),
    bandAz: Math.atan2(-0.35, x),
    waterSunColor: mulc(sunColor, glint),
    waterHaze: 1 - 0.7 * gloom,
    fill: mixFill(mixFill(mixFill(FILL.day, FILL.twilight, twilight(h)), FILL.rain, gloom), FILL.night, night),
  }
}

/** Where the fog closes, in metres, for a view of so many road segments; wide water stretches it by `sea`. */
export const fogFar = ({ night, gloom, storm }: Daylight, view: number, sea = 1): number =>
  (night > 0.5 ? 480 : 700) * (view / 150) * sea * (1 - 0.42 * gloom - 0.22 * storm)

/** Gives the light to the scene's lamps and fog, and to the materials that shine, reflect or are wet. */
export function shineOn(scene: { fog: Fog; hemi: HemisphereLight; sun: DirectionalLight }, light: Daylight): void {
  scene.fog.color.fromArray(light.fogC)
  scene.hemi.color.fromArray(light.hemiSky)
  scene.hemi.groundColor.setRGB(0.25, 0.23, 0.21)
  scene.hemi.intensity = light.hemiI
  scene.sun.position.fromArray(light.sunFrom)
  scene.sun.color.fromArray(light.sunColor)
  scene.sun.intensity = light.sunI
  uniforms.wetSky.value.fromArray(light.fogC)
  uniforms.glow.value = light.glow
  uniforms.waterTop.value.fromArray(light.env.top)
  uniforms.waterSun.value.fromArray(light.sunDir)
  uniforms.waterSunCol.value.fromArray(light.waterSunColor)
  uniforms.waterHaze.value = light.waterHaze
}

// What the hour and the rain do to the district's sky, fog and light. Plain numbers first, then their way into the scene.

import { Color, DirectionalLight, Fog, HemisphereLight, Mesh, MeshBasicMaterial, type Scene } from 'three'
import { clamp, ease } from '../../../core/math'
import { rng } from '../../../core/random'
import type { Point } from '../../../delivery/district/geometry'
import { BOTH_SIDES, drawn, mixc, mulc, type Rgb, WHITE } from '../../geometry'
import { type Finish, finishAt, finishWith } from '../../light/finish'
import { materials } from '../../look/materials'
import { FEW, lighting, uniforms } from '../../look/uniforms'
import type { Resources } from '../../resources'
import { behindAll } from '../../sky/clouds'
import { type Daylight, daylightAt } from '../../sky/daylight'
import { createDome } from '../../sky/dome'

const row = (hour: number, sky: string, ambient: number, sun: number, sunColor: string, night: number) => {
  return { hour, sky: new Color(sky), ambient, sun, sunColor: new Color(sunColor), night }
}

const SKY = [
  row(0, '#121a30', 0.55, 0.25, '#9fb4ff', 1),
  row(5.5, '#121a30', 0.55, 0.25, '#9fb4ff', 1),
  row(7, '#a9c0ca', 1.6, 2, '#ffffff', 0),
  row(16.5, '#a9c0ca', 1.6, 2, '#ffffff', 0),
  row(18.2, '#d2a58b', 1.35, 1.5, '#ffbf87', 0.2),
  row(19.4, '#4c4767', 0.85, 0.55, '#d09aa8', 0.7),
  row(20.4, '#121a30', 0.55, 0.25, '#9fb4ff', 1),
  row(24, '#121a30', 0.55, 0.25, '#9fb4ff', 1),
]

/** By day and at night: a rainy sky, and the light from above and from below. */
const RAIN = ['#889b9e', '#10151d'] as const
const ABOVE = ['#ffffff', '#8ea4e0'] as const
const BELOW = ['#777766', '#3a3a44'] as const

const wrapped = (hour: number): number => ((hour % 24) + 24) % 24

export function skyAt(anyHour: number, rain: boolean) {
  const hour = wrapped(anyHour)
  const next = SKY.findIndex(it => it.hour > hour)
  const [a, b] = [SKY[next - 1], SKY[next]]
  const t = (hour - a.hour) / (b.hour - a.hour)
  const mix = (key: 'ambient' | 'sun' | 'night') => a[key] + (b[key] - a[key]) * t
  const night = mix('night')
  const atNight = ([day, dark]: readonly [string, string]) => new Color(day).lerp(new Color(dark), night)
  return {
    night,
    color: a.sky
      .clone()
      .lerp(b.sky, t)
      .lerp(atNight(RAIN), rain ? 0.85 : 0),
    fogNear: (90 - 50 * night) * (rain ? 0.67 : 1),
    fogFar: (420 - 190 * night) * (rain ? 0.62 : 1),
    ambient: mix('ambient') * (rain ? 0.75 + 0.1 * night : 1),
    above: atNight(ABOVE),
    below: atNight(BELOW),
    sun: mix('sun') * (rain ? 0.375 + 0.125 * night : 1),
    sunColor: a.sunColor.clone().lerp(b.sunColor, t),
    /** of windows and signs, of the street lamps, and of the headlight */
    glow: 0.96 * night,
    lampGlow: Math.max(0, (night - 0.3) / 0.7) * 0.95,
    beam: clamp((night - 0.25) / 0.5, 0, 1),
  }
}

/** rad above the horizon. Between the houses one sees little more than the lowest. */
const RINGS = [-0.5, -0.02, 0.03, 0.07, 0.12, 0.18, 0.25, 0.33, 0.45, 0.7, Math.PI / 2]
/** rad at which the sky is lightest, and from which it is as deep as overhead */
const [LIGHTEST, DEEPEST] = [0.08, 0.5]
/** In dry weather, the share of the open sky's colours; in rain, factors on its own. */
const OPEN_SKY = 0.8
const OVERCAST = { low: 1.25, top: 0.55 }

const AFTER_SOLIDS = 100

/** The fog's colour at the horizon, so that the ground fades into it; lighter above it, and deep overhead. */
function skyColors(fog: Rgb, { env }: Daylight, rain: boolean): (el: number) => Rgb {
  const low = rain ? mulc(fog, OVERCAST.low) : mixc(fog, env.bot, OPEN_SKY)
  const top = rain ? mulc(fog, OVERCAST.top) : mixc(fog, env.top, OPEN_SKY)
  return el => mixc(mixc(fog, low, ease(el / LIGHTEST)), top, ease((el - LIGHTEST) / (DEEPEST - LIGHTEST)) ** 0.7)
}

/** m: the field of drops around the rider, and a drop; m/s */
const DROPS = { count: 420, field: 44, height: 14, length: 0.9, half: 0.012, speed: 14 }

function rainMesh(resources: Resources): Mesh {
  const { count, field, height, length, half } = DROPS
  const random = rng(77)
  const geometry = drawn(B => {
    for (let drop = 0; drop < count; drop++) {
      const [x, y, z] = [(random() - 0.5) * field, random() * height, (random() - 0.5) * field]
      for (const [dx, dz] of [
        [half, 0],
        [0, half],
      ]) {
        B.quad(
          [x - dx, y, z - dz],
          [x + dx, y, z + dz],
          [x + dx, y - length, z + dz],
          [x - dx, y - length, z - dz],
          null,
          WHITE,
        )
      }
    }
  }, '')
  const material = new MeshBasicMaterial({
    color: '#d4e0e6',
    opacity: 0.4,
    transparent: true,
    depthWrite: false,
    ...BOTH_SIDES,
  })
  return Object.assign(new Mesh(resources.keep(geometry), resources.keep(material)), {
    frustumCulled: false,
    visible: false,
  })
}

export class DistrictSky {
  now = skyAt(12, false)
  finish!: Finish
  private light!: Daylight
  private key: number | null = null
  private readonly fog = new Fog('#fff')
  private readonly ambient = new HemisphereLight()
  /** What the street throws back into the shade: without it walls are murky by day, and roads black at night. */
  private readonly fill = new HemisphereLight()
  private readonly sun = new DirectionalLight()
  private readonly dome: ReturnType<typeof createDome>
  private readonly rain: Mesh
  private fall = 0

  constructor(scene: Scene, resources: Resources) {
    this.dome = createDome(resources.keep(behindAll(materials().sky.clone())), RINGS)
    resources.keep(this.dome.mesh.geometry)
    // After the houses: it costs only the pixels that they leave.
    this.dome.mesh.renderOrder = AFTER_SOLIDS
    this.rain = rainMesh(resources)
    // The same drops once more, close around him: the far ones are too thin to be seen on a phone.
    const near = this.rain.clone()
    near.visible = true
    near.scale.set(0.3, 1, 0.3)
    this.rain.add(near)
    this.sun.position.set(-12, 24, -8)
    scene.fog = this.fog
    scene.background = this.fog.color
    scene.add(this.ambient, this.fill, this.sun, this.dome.mesh, this.rain)
    this.set(12, false)
  }

  /** It changes with each game minute, and at once with the rain. */
  set(hour: number, rain: boolean): void {
    const key = Math.round(wrapped(hour) * 60) + (rain ? 10000 : 0)
    if (key === this.key) return
    this.key = key
    this.now = skyAt(hour, rain)
    const { now, fog, ambient, fill, sun } = this
    fog.color.copy(now.color)
    fog.near = now.fogNear
    fog.far = now.fogFar
    ambient.color.copy(now.above)
    ambient.groundColor.copy(now.below)
    ambient.intensity = now.ambient
    sun.color.copy(now.sunColor)
    sun.intensity = now.sun
    this.finish = finishAt(hour, { night: now.night, gloom: rain ? 1 : 0, snow: 0 }, Math.sign(sun.position.x))
    const light = daylightAt(hour, rain ? 0.6 : 0)
    this.light = light
    this.dome.paint(light, skyColors([now.color.r, now.color.g, now.color.b], light, rain))
    const { above, below } = light.fill
    fill.color.setRGB(...above)
    fill.groundColor.setRGB(...below)
    this.rain.visible = rain
  }

  /** In every frame: the materials of the street are the taxi's too. */
  update({ x, z }: Point, isWet: boolean, dt: number, reduced: boolean): void {
    if (!reduced) this.fall = (this.fall + DROPS.speed * dt) % (DROPS.height / 2)
    this.rain.position.set(x, -this.fall, z)
    this.dome.mesh.position.set(x, 0, z)
    uniforms.glow.value = this.now.glow
    uniforms.wet.value = isWet ? 1 : 0
    uniforms.snow.value = 0
    uniforms.wetSky.value.copy(this.now.color)
    uniforms.waterTop.value.setRGB(...this.light.env.top)
    uniforms.waterSun.value.set(...this.light.sunDir)
    uniforms.waterSunCol.value.setRGB(...this.light.waterSunColor)
    lighting.ownBeam.value = 0
    // A wet road mirrors the next traffic light of a drive.
    lighting.mirrored.value[FEW.lamps].w = 0
    finishWith(this.finish)
    materials().pts.opacity = this.now.lampGlow
  }
}

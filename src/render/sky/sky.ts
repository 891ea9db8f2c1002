// The sky stands around the camera, shrunk to fit before the far plane: dome, stars, clouds, evening bands, sun or moon,
// and a ring of distant buildings, so that every street leads towards a city.
import {
  AdditiveBlending,
  BufferAttribute,
  BufferGeometry,
  HemisphereLight,
  Mesh,
  type MeshBasicMaterial,
  MeshLambertMaterial,
  type PerspectiveCamera,
  Points,
  PointsMaterial,
  type Scene,
  Sprite,
  SpriteMaterial,
  type Texture,
} from 'three'
import { clamp } from '../../core/math'
import { type Random, rng } from '../../core/random'
import { Buf, Fr, fp, fx, fz, lin, mixc, type Rgb, type Vec3 } from '../geometry'
import { behindPane } from '../look/atlases/window-lights'
import { materials } from '../look/materials'
import { addPatch } from '../look/shaders/patches'
import { surfaces, uniforms } from '../look/uniforms'
import { behindAll, createBands, createClouds, onSphere } from './clouds'
import type { Daylight } from './daylight'
import { createDome, DOME_R } from './dome'
import { type FetchPicture, wishFor } from './pictures/wish'
import { bandAtlas, cloudAtlas, sunMoon } from './sky-art'

/** metres */
const STAR_R = 800
const SUN_R = 700
/** the nearest building of the ring */
export const RING_R = 560

/** rad above the horizon */
const RINGS = Array.from({ length: 11 }, (_, i) => -0.15 + i * 0.172)

export interface SkyPlace {
  /** road height at the player */
  roadY: number
  /** simulation seconds */
  t: number
  /** 0 to 1: flattens the ring beside wide water */
  shoreFade: number
  ring: boolean
}

export type Sky = ReturnType<typeof createSky>

/** `lost` tells whether the graphics context is gone: clouds that arrive then are dropped. */
export function createSky(scene: Scene, fetchPicture?: FetchPicture, lost: () => boolean = () => false) {
  const M = materials()
  const random = rng(3)
  const dome = createDome(M.sky, RINGS)
  const stars = createStars(random)
  const clouds = createClouds(random)
  const ring = createRing()
  const glow = { map: M.glowTex, color: '#ffe0b0', fog: false, depthWrite: false, blending: AdditiveBlending }
  const sun = new Sprite(behindAll(new SpriteMaterial(glow)))
  sun.scale.set(160, 160, 1)
  const fill = new HemisphereLight()
  scene.add(dome.mesh, stars, clouds.mesh, sun, ring, fill)

  let bands: Mesh<BufferGeometry, MeshBasicMaterial> | undefined
  let art: { sun: Texture; moon: Texture } | undefined
  let light: Daylight | undefined

  function pickSun(): void {
    const moon = !!light?.moonUp
    const map = (moon ? art?.moon : art?.sun) ?? M.glowTex
    const size = moon ? 38 : art ? 160 : 200
    sun.scale.set(size, size, 1)
    if (sun.material.map === map) return
    sun.material.map = map
    sun.material.needsUpdate = true
  }

  function poseBands(): void {
    if (!bands || !light) return
    bands.visible = light.bandGlow > 0.01
    bands.material.opacity = Math.min(1, 1.1 * light.bandGlow)
    bands.rotation.y = -light.bandAz
  }

  const askClouds = wishFor('clouds', fetchPicture, picture => {
    if (!lost()) clouds.dress(cloudAtlas(picture))
  })
  const askMoon = wishFor('moon', fetchPicture, picture => {
    art = sunMoon(picture)
    pickSun()
  })
  const askBands = wishFor('bands', fetchPicture, picture => {
    bands = createBands(bandAtlas(picture))
    scene.add(bands)
    poseBands()
  })
  askClouds()

  return {
    dome: dome.mesh,
    stars,
    clouds: clouds.mesh,
    sun,
    ring,

    /** Lays out the clouds: they cover the same share of the screen's height at any focal length (page pixels). */
    size: clouds.size,

    /** Asks for the pictures that are missing. */
    loadArt(): void {
      askClouds()
      askMoon()
      askBands()
    },

    /** Takes the colours of an hour. */
    paint(now: Daylight): void {
      light = now
      dome.paint(now, el => colorAt(now, el))
      fill.color.setRGB(...now.fill.above)
      fill.groundColor.setRGB(...now.fill.below)
      stars.material.opacity = now.stars
      stars.visible = now.stars > 0
      clouds.mesh.material.color.setRGB(...now.cloudColor)
      clouds.mesh.material.opacity = now.cloudOpacity
      sun.visible = now.sunShown
      sun.material.color.setRGB(...now.sunTint)
      pickSun()
      poseBands()
    },

    /** Stands everything around the camera. Returns the scale that fits the dome before its far plane. */
    follow(camera: PerspectiveCamera, { roadY, t, shoreFade, ring: ringOn }: SkyPlace): number {
      const k = (camera.far - 30) / DOME_R
      for (const part of [dome.mesh, stars, clouds.mesh, bands]) {
        part?.position.copy(camera.position)
        part?.scale.setScalar(k)
      }
      clouds.mesh.rotation.y = 0.004 * t
      const across = Math.min(1, 1.05 * k)
      ring.position.set(camera.position.x, roadY, camera.position.z)
      ring.scale.set(across, across * (1 - shoreFade), across)
      ring.visible = ringOn && shoreFade < 0.99
      if (light)
        sun.position
          .set(...light.sunDir)
          .multiplyScalar(SUN_R * k)
          .add(camera.position)
      return k
    },
  }
}

const colorAt = ({ env, fogC }: Daylight, el: number): Rgb =>
  el < 0.02 ? fogC : mixc(mixc(fogC, env.bot, Math.min(1, el / 0.08)), env.top, clamp(el / 1.2, 0, 1) ** 0.7)

function createStars(random: Random): Points<BufferGeometry, PointsMaterial> {
  const points = new Float32Array(260 * 3)
  for (let i = 0; i < points.length; i += 3) {
    const az = random() * Math.PI * 2
    points.set(onSphere(0.08 + random() * 1.3, az, STAR_R), i)
  }
  const geometry = new BufferGeometry()
  geometry.setAttribute('position', new BufferAttribute(points, 3))
  const look = { color: '#fff', size: 1.6, sizeAttenuation: false, fog: false, transparent: true, opacity: 0 }
  const stars = new Points(geometry, new PointsMaterial({ ...look, depthWrite: false }))
  stars.frustumCulled = false
  return stars
}

/** m: bays and storeys of far buildings, wide enough to be seen */
const PANE = { bay: 5, storey: 5.5 }
/** by which a far building's colour is multiplied */
export const LIGHT_SIDE: Rgb = [1.24, 1.16, 1.04]
export const DARK_SIDE: Rgb = [0.6, 0.67, 0.78]

/**
 * Seventy grey blocks around the horizon. They stand askew, so that each shows a lighter and a darker side; nothing else of
 * them is ever seen.
 */
function createRing(): Mesh {
  const random = rng(11)
  const shape = rng(12)
  const B = new Buf('t')
  for (let i = 0; i < 70; i++) {
    const a = (i / 70) * Math.PI * 2 + random() * 0.05
    const distance = RING_R + random() * 120
    const w = 14 + random() * 26
    const height = 30 + random() * 110
    const color = lin(random() < 0.5 ? '#6c7482' : '#7c8492')
    const side = shape() < 0.5 ? -1 : 1
    const turned = a + side * (0.3 + 0.5 * shape())
    const F = Fr([Math.cos(a) * distance, -6, Math.sin(a) * distance], -Math.sin(turned), Math.cos(turned))
    const at = 4 * i
    const block = (x: number, y0: number, y1: number) => {
      const z = 0.6 * x
      const [v0, v1] = [y0 / PANE.storey, y1 / PANE.storey]
      const wall = (x0: number, z0: number, x1: number, z1: number, out: Vec3, shade: Rgb) => {
        const corners = [fp(F, x0, y0, z0), fp(F, x1, y0, z1), fp(F, x1, y1, z1), fp(F, x0, y1, z0)] as const
        const bays = Math.round(Math.hypot(x1 - x0, z1 - z0) / PANE.bay)
        B.quad(...corners, out, [color[0] * shade[0], color[1] * shade[1], color[2] * shade[2]], null, [
          at,
          v0,
          at + bays,
          v0,
          at + bays,
          v1,
          at,
          v1,
        ])
      }
      wall(-x, z, x, z, fz(F, 1), LIGHT_SIDE)
      wall(side * x, -z, side * x, z, fx(F, side), DARK_SIDE)
    }
    let foot = 0
    let half = w
    for (let steps = Math.floor(height / 50); steps >= 0; steps--) {
      const top = steps ? foot + (height - foot) * (0.5 + 0.35 * shape()) : height
      block(half, foot, top)
      foot = top
      half *= 0.72
    }
  }
  const geometry = B.geom()!
  // Both sides of a block take the light of its front: the sun would make up for the dark one.
  const normal = geometry.attributes.normal as BufferAttribute
  for (let k = 0; k < normal.count; k++) if (k % 12 >= 6) normal.copyAt(k, normal, k - 6)
  const ring = new Mesh(
    geometry,
    farWindows(paleFog(new MeshLambertMaterial({ vertexColors: true }), feetInHaze('vPane.y', 1, 11))),
  )
  ring.renderOrder = 1
  ring.frustumCulled = false
  return ring
}

const FOG = '0.7 * smoothstep(fogNear, fogFar, vFogDepth)'
/** The fog's share: all of it at the height `from`, and what is left at the height `to`. */
export const feetInHaze = (height: string, from: number, to: number): string =>
  `mix(1.0, ${FOG}, smoothstep(${from}.0, ${to}.0, ${height}))`

/** A faint grid of windows; by night some are lit, as in the street. */
const farWindows = (material: MeshLambertMaterial): MeshLambertMaterial =>
  addPatch(material, {
    key: 'vq-ring-v2',
    uniforms: { glow: uniforms.glow, windowLights: surfaces.windowLights },
    vertexHead: 'varying vec2 vPane;',
    vertexPosition: 'vPane = uv;',
    head: `uniform float glow;\nvarying vec2 vPane;\n${behindPane}`,
    color: `vec2 fine = fwidth(vPane);
vec2 inside = 1.0 - smoothstep(0.28 - fine, 0.28001 + fine, abs(fract(vPane) - 0.5));
float pane = mix(inside.x * inside.y, 0.3, smoothstep(0.3, 0.6, max(fine.x, fine.y)));
diffuseColor.rgb *= 1.0 - 0.3 * pane;`,
    emission: 'totalEmissiveRadiance += behind(vPane).rgb * pane * glow;',
  })

/**
 * Takes only part of the fog. At night it closes before the ring, and blocks in the sky's own colour would still cut the
 * low clouds behind them into straight-edged patches.
 */
export const paleFog = (material: MeshLambertMaterial, share = FOG): MeshLambertMaterial =>
  addPatch(material, {
    key: 'vq-ring-fog-v1',
    edit(shader) {
      shader.fragmentShader = shader.fragmentShader.replace(
        '#include <fog_fragment>',
        `gl_FragColor.rgb = mix(gl_FragColor.rgb, fogColor, ${share});`,
      )
    },
  })

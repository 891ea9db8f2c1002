// The map's horizon: a ring of hills, and silhouettes where cities and towns lie. A frame works out a twelfth of the
// directions at most, and what is drawn eases towards them.
import {
  CylinderGeometry,
  DoubleSide,
  Group,
  Mesh,
  MeshLambertMaterial,
  RepeatWrapping,
  SRGBColorSpace,
  Texture,
  type Vector3,
} from 'three'
import { ease } from '../../core/math'
import { addPatch, glsl } from '../look/shaders/patches'
import { textureImage } from '../look/texture-image'
import { mipmapped } from '../look/textures'
import { type FetchPicture, wishFor } from '../sky/pictures/wish'
import { DARK_SIDE, feetInHaze, LIGHT_SIDE, paleFog, RING_R } from '../sky/sky'
import { TAU } from './kit'
import { type CitySpot, cityAt, hillAt, type Land, townAt, wetAt } from './skyline-shape'

const SKY_N = 144
const PER_FRAME = 12
/** m: a move that works out all directions at once, and one that starts a sweep */
const JUMP = 400
const SWEEP = 25
/** of the gap, a second */
const EASE = 0.8
const HILL_R = 1.12 * RING_R
/** rows of the picture, of 234 */
const CITY = { radius: 1.02 * RING_R, repeats: 5, y: 0, h: 147, aspect: 6.95 }
const TOWN = { radius: 0.99 * RING_R, repeats: 12, y: 155, h: 79, aspect: 12.9 }
/** the first level of quality without silhouettes */
const NO_BANDS = 4

export interface Horizon {
  /** its scale, and how far it is flattened beside wide water */
  scale: number
  flat: number
  roadY: number
  night: number
  /** of quality */
  level: number
}

/** Column j has its top in vertex j and its foot in vertex j + SKY_N + 1. `raise` sets a column. */
function createRing(
  radius: number,
  foot: number,
  material: MeshLambertMaterial,
  snap: number,
  raise: (shape: CylinderGeometry, j: number, value: number) => void,
) {
  const shape = new CylinderGeometry(radius, radius, 1, SKY_N, 1, true)
  const { position, normal, uv } = shape.attributes
  for (let i = 0; i < position.count; i++) {
    const a = ((i % (SKY_N + 1)) / SKY_N) * TAU
    position.setXYZ(i, Math.cos(a) * radius, foot, Math.sin(a) * radius)
    normal.setXYZ(i, -Math.cos(a), 0, -Math.sin(a))
  }
  const mesh = Object.assign(new Mesh(shape, material), { renderOrder: 1, frustumCulled: false })
  const drawn = new Float32Array(SKY_N).fill(-1)
  const target = new Float32Array(SKY_N)
  return {
    mesh,
    target,
    approach(share: number): void {
      let moved = false
      for (let j = 0; j < SKY_N; j++) {
        const gap = target[j] - drawn[j]
        if (!gap) continue
        drawn[j] = Math.abs(gap) < snap ? target[j] : drawn[j] + share * gap
        raise(shape, j, drawn[j])
        if (!j) raise(shape, SKY_N, drawn[j])
        moved = true
      }
      if (moved) position.needsUpdate = uv.needsUpdate = true
    },
  }
}

/** It rises from the horizon, so that a far city shows its tallest towers only. */
function createBand({ radius, repeats, y, h, aspect }: typeof CITY, material: MeshLambertMaterial) {
  const height = (TAU * radius) / (repeats * aspect)
  const top = 1 - (y + 1.5) / 234
  return createRing(radius, -6, material, 0.008, ({ attributes: { position, uv } }, j, share) => {
    position.setY(j, -6 + height * share)
    uv.setXY(j, (j / SKY_N) * repeats, top)
    uv.setXY(j + SKY_N + 1, (j / SKY_N) * repeats, top - ((h - 3) / 234) * share)
  })
}

export function createSkyline(land: Land, spots: readonly CitySpot[], fetchPicture?: FetchPicture) {
  const night = { value: 0 }
  const map = new Texture()
  const silhouettes = addPatch(
    paleFog(
      new MeshLambertMaterial({ color: 0xa3adba, map, alphaTest: 0.5, side: DoubleSide }),
      feetInHaze('vUp', 0, 50),
    ),
    {
      key: 'map-skyline-band-v3',
      uniforms: { night },
      vertexHead: 'varying float vUp;',
      vertexPosition: 'vUp = position.y;',
      head: 'uniform float night;\nvarying float vUp;',
      color: `float tone = sampledDiffuseColor.g;
diffuseColor.rgb *= mix(${glsl(DARK_SIDE)}, ${glsl(LIGHT_SIDE)}, smoothstep(0.3, 0.48, tone));`,
      emission: `{
  vec2 grid = vMapUv * vec2(205.0, 45.0);
  vec2 pane = step(vec2(0.25, 0.3), fract(grid)) * step(fract(grid), vec2(0.75));
  float lit = step(0.8, fract(43758.5453 * sin(dot(floor(grid), vec2(12.9898, 78.233)))));
  totalEmissiveRadiance += vec3(1.0, 0.78, 0.45) * 0.9 * night * lit * pane.x * pane.y;
}`,
    },
  )
  const dress = (image: HTMLImageElement) =>
    mipmapped(Object.assign(map, { image, colorSpace: SRGBColorSpace, wrapS: RepeatWrapping }))
  const askPicture = wishFor('skyline', fetchPicture, dress, textureImage)
  askPicture()
  const hills = createRing(
    HILL_R,
    -12,
    paleFog(new MeshLambertMaterial({ color: 0x5f706a })),
    0.2,
    (shape, j, height) => shape.attributes.position.setY(j, height),
  )
  const city = createBand(CITY, silhouettes)
  const town = createBand(TOWN, silhouettes)
  const rings = [hills, city, town]
  const node = new Group().add(...rings.map(({ mesh }) => mesh))
  node.visible = false

  const eye = { x: Number.POSITIVE_INFINITY, y: 0, height: 0 }
  const sweptFrom = { x: 0, y: 0 }
  /** the next direction of a sweep, 0 when none runs */
  let turn = 0
  let lastTime = 0

  function sweep(count: number): void {
    if (!turn) Object.assign(sweptFrom, eye)
    for (let j = turn; j < turn + count; j++) {
      const a = (j / SKY_N) * TAU
      const wet = wetAt(land, eye, a)
      hills.target[j] = hillAt(land, eye, a, wet, HILL_R)
      city.target[j] = cityAt(spots, eye, a)
      town.target[j] = wet ? 0 : townAt(eye, a, city.target[j])
    }
    turn = (turn + count) % SKY_N
  }

  return {
    node,
    state: () => ({ hills, city, town, at: eye, sweptFrom, turn, night: night.value }),
    update({ x, z }: Vector3, t: number, view: Horizon): void {
      askPicture()
      const hasJumped = Math.hypot(x - eye.x, -z - eye.y) > JUMP
      eye.x = x
      eye.y = -z
      eye.height = view.roadY
      if (hasJumped) {
        turn = 0
        sweep(SKY_N)
      } else if (turn || Math.hypot(eye.x - sweptFrom.x, eye.y - sweptFrom.y) > SWEEP) sweep(PER_FRAME)
      for (const ring of rings) ring.approach(hasJumped ? 1 : Math.min(1, EASE * Math.abs(t - lastTime)))
      lastTime = t
      night.value = ease((view.night - 0.25) / 0.4)
      node.position.set(x, view.roadY, z)
      node.scale.set(view.scale, view.scale * (1 - view.flat), view.scale)
      city.mesh.visible = town.mesh.visible = !!map.image && view.level < NO_BANDS
    },
  }
}

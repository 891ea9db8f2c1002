// Clouds, and the thin bands that the low sun lights in the evening. Whatever stands is in front of them.
import { BufferAttribute, BufferGeometry, type Material, Mesh, MeshBasicMaterial, type Texture } from 'three'
import type { Random } from '../../core/random'
import { BOTH_SIDES, mixc, type Rgb } from '../geometry'
import { addPatch } from '../look/shaders/patches'
import { BAND_ATLAS, CLOUD_ATLAS, cloudTex } from './sky-art'

/** metres */
const CLOUD_R = 700
const BAND_R = 720

const CLOUDS = 26
const BAND_SEG = 12
const BAND_GOLD: Rgb = [1, 0.62, 0.3]
const BAND_PINK: Rgb = [0.82, 0.4, 0.52]

/** Just above the ring of buildings. Radians; the azimuth counts from the sun. */
const BANDS = [
  { az: -0.34, width: 1.0, el: 0.2, cell: 0 },
  { az: 0.36, width: 0.78, el: 0.25, cell: 1 },
  { az: 0.04, width: 0.66, el: 0.3, cell: 0 },
  { az: -0.86, width: 0.6, el: 0.23, cell: 1 },
  { az: 0.86, width: 0.52, el: 0.18, cell: 0 },
]

/** Elevation and azimuth in radians. */
export const onSphere = (el: number, az: number, r = 1): [number, number, number] => [
  Math.cos(el) * Math.cos(az) * r,
  Math.sin(el) * r,
  Math.cos(el) * Math.sin(az) * r,
]

/** Draws behind everything that stands: some buildings of the ring are farther away than clouds and sun. */
export const behindAll = <M extends Material>(material: M): M =>
  addPatch(material, {
    key: 'vq-sky-behind-v1',
    edit(shader) {
      // With z at 0.99999 of w, the divide leaves a depth just short of the far plane's 1, so real
      // distance no longer counts in the depth test; w stays, and with it the perspective. It goes
      // before this include because gl_Position is already projected there.
      const end = '#include <logdepthbuf_vertex>'
      shader.vertexShader = shader.vertexShader.replace(end, `gl_Position.z = 0.99999 * gl_Position.w;\n${end}`)
    },
  })

/**
 * Clouds dissolve towards the horizon, up to the height of the towers where the fog closes (m): those have the sky's own
 * colour there, and would cut the clouds behind them into straight-edged patches.
 */
const aboveHaze = (material: MeshBasicMaterial): MeshBasicMaterial =>
  addPatch(material, {
    key: 'vq-clouds-v1',
    vertexHead: 'varying float vUp;',
    vertexPosition: `vUp = position.y / ${CLOUD_R.toFixed(1)};`,
    head: 'varying float vUp;',
    edit(shader) {
      // Takes the place of the usual fog blend, so only alpha changes. vUp times fogFar is about
      // the height the line of sight reaches where the fog closes: at vUp 0.2 and fogFar 653 that
      // is 131 m and nearly full alpha; at fogFar 235 it is 47 m, below 50, and the cloud is gone.
      shader.fragmentShader = shader.fragmentShader.replace(
        '#include <fog_fragment>',
        'gl_FragColor.a *= smoothstep(50.0, 140.0, vUp * fogFar);',
      )
    },
  })

export function createClouds(random: Random) {
  const each = Array.from({ length: CLOUDS }, () => {
    const az = random() * Math.PI * 2
    const el = 0.06 + random() * 0.28
    return { at: onSphere(el, az), size: 0.75 + random() * 0.5 }
  })
  const position = new BufferAttribute(new Float32Array(CLOUDS * 12), 3)
  const uv = new BufferAttribute(new Float32Array(each.flatMap(() => [0, 0, 1, 0, 1, 1, 0, 1])), 2)
  const geometry = new BufferGeometry()
  geometry.setAttribute('position', position)
  geometry.setAttribute('uv', uv)
  geometry.setIndex(each.flatMap((_, k) => [0, 1, 2, 0, 2, 3].map(i => 4 * k + i)))
  const mesh = new Mesh(
    geometry,
    aboveHaze(
      behindAll(
        new MeshBasicMaterial({
          map: cloudTex(),
          transparent: true,
          depthWrite: false,
          opacity: 0.9,
          ...BOTH_SIDES,
        }),
      ),
    ),
  )
  mesh.renderOrder = -1
  // three keeps the bounding sphere it once computed, and the corners here start at zero and move
  // later, so culling could go by a stale one.
  mesh.frustumCulled = false

  let drawn = true
  /** half a cloud in metres; 0 until the screen has a size */
  let half = 0

  function layOut(): void {
    if (!half) return
    each.forEach(({ at: [dx, dy, dz], size }, k) => {
      // Drawn clouds are squares and ignore size; painted ones are twice as wide as high. With
      // half 65 and size 1 they reach 91 m and 45.5 m from their centre.
      const w = drawn ? half : 1.4 * half * size
      const h = drawn ? half : 0.7 * half * size
      // Horizontal length of the direction. Divided by it, the a terms form a level unit vector
      // and the b terms one pointing up; both are at right angles to the direction, so the quad
      // faces the centre without leaning.
      const flat = Math.hypot(dx, dz)
      for (let corner = 0; corner < 4; corner++) {
        const a = corner === 1 || corner === 2 ? w : -w
        const b = corner > 1 ? h : -h
        position.setXYZ(
          4 * k + corner,
          CLOUD_R * dx + (a * dz - b * dx * dy) / flat,
          CLOUD_R * dy + b * flat,
          CLOUD_R * dz - (a * dx + b * dy * dz) / flat,
        )
      }
    })
    position.needsUpdate = true
  }

  return {
    mesh,
    size(canvasHeight: number, focal: number): void {
      half = (65 * canvasHeight) / focal
      layOut()
    },
    /** Changes the drawn clouds for the painted ones. */
    dress(map: Texture): void {
      const { cols, rows, n } = CLOUD_ATLAS
      mesh.material.map?.dispose()
      mesh.material.map = map
      for (let k = 0; k < CLOUDS; k++) {
        // Cells count from the top row, v from the bottom. With 4 columns and 2 rows, cell 5
        // starts at u 0.25, v 0.
        const u = ((k % n) % cols) / cols
        const v = 1 - (Math.floor((k % n) / cols) + 1) / rows
        uv.array.set([u, v, u + 1 / cols, v, u + 1 / cols, v + 1 / rows, u, v + 1 / rows], 8 * k)
      }
      uv.needsUpdate = true
      // Set before layOut, which picks the shape by it. If size has not been called yet, layOut
      // leaves at once and the next size call uses the new shape.
      drawn = false
      layOut()
    },
  }
}

export function createBands(map: Texture): Mesh<BufferGeometry, MeshBasicMaterial> {
  const position: number[] = []
  const color: number[] = []
  const uv: number[] = []
  const index: number[] = []
  // Half a texel, kept off at top and bottom so that filtering does not draw in the neighbouring
  // cell. The image must be there already, as its height is read at once.
  const clear = 0.5 / (map.image as { height: number }).height
  for (const { az, width, el, cell } of BANDS) {
    const half = width / BAND_ATLAS.aspect[cell] / 2
    const top = 1 - cell / BAND_ATLAS.rows - clear
    const bottom = 1 - (cell + 1) / BAND_ATLAS.rows + clear
    for (let j = 0; j <= BAND_SEG; j++) {
      const a = az + (j / BAND_SEG - 0.5) * width
      const c = mixc(BAND_GOLD, BAND_PINK, Math.min(1, Math.abs(a) / 1.2))
      // Lower corner of the previous column, taken before this one is pushed: at j = 1 of the
      // first band 6 numbers are in, so q is 0 and the triangles are 0 2 3 and 0 3 1. At j = 0 it
      // points into the band before, hence the skip.
      const q = position.length / 3 - 2
      if (j > 0) index.push(q, q + 2, q + 3, q, q + 3, q + 1)
      position.push(...onSphere(el - half, a, BAND_R), ...onSphere(el + half, a, BAND_R))
      color.push(...c, ...c)
      uv.push(j / BAND_SEG, bottom, j / BAND_SEG, top)
    }
  }
  const geometry = new BufferGeometry()
  geometry.setAttribute('position', new BufferAttribute(new Float32Array(position), 3))
  geometry.setAttribute('color', new BufferAttribute(new Float32Array(color), 3))
  geometry.setAttribute('uv', new BufferAttribute(new Float32Array(uv), 2))
  geometry.setIndex(index)
  const look = { map, vertexColors: true, fog: false, transparent: true, depthWrite: false, ...BOTH_SIDES }
  const bands = new Mesh(geometry, new MeshBasicMaterial({ ...look, opacity: 0 }))
  bands.renderOrder = -1.5
  bands.frustumCulled = false
  return bands
}

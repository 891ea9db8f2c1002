// Pictures in the sky that come and go.
import {
  type BufferGeometry,
  Mesh,
  MeshBasicMaterial,
  type MeshBasicMaterialParameters,
  type PerspectiveCamera,
} from 'three'
import { BOTH_SIDES, canvas, tex } from '../geometry'

/** Where the road runs, and how large the sky is drawn. */
export interface SkyStage {
  cam: PerspectiveCamera
  /** scale of the sky's distances */
  scale: number
  /** rad, m */
  roadTh: number
  roadY: number
}

export type SkyMesh = Mesh<BufferGeometry, MeshBasicMaterial>

/** A run of colours from left to right. */
export function runTex(width: number, height: number, stops: readonly (readonly [number, string])[]) {
  const picture = canvas(width, height)
  const pen = picture.getContext('2d')!
  const run = pen.createLinearGradient(0, 0, width, 0)
  for (const [at, color] of stops) run.addColorStop(at, color)
  pen.fillStyle = run
  pen.fillRect(0, 0, width, height)
  return tex(picture, false)
}

/** Something in the sky that fades in: hidden, and behind everything that stands. */
export function skyMesh(geometry: BufferGeometry, look: MeshBasicMaterialParameters): SkyMesh {
  const common = { transparent: true, opacity: 0, depthWrite: false, fog: false, ...BOTH_SIDES }
  const mesh = new Mesh(geometry, new MeshBasicMaterial({ ...common, ...look }))
  mesh.renderOrder = -1
  mesh.frustumCulled = false
  mesh.visible = false
  return mesh
}

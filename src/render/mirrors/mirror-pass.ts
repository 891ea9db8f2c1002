// One look back: the street as a mirror's camera sees it, drawn into the mirror's picture. What only the windscreen shows
// is hidden for a moment, and everything is as it was when the pass ends, also when it fails.

import { Color, Mesh, type Object3D, type PerspectiveCamera, Points, type WebGLRenderTarget } from 'three'
import { materials } from '../look/materials'
import { lighting } from '../look/uniforms'
import type { Renderer } from '../renderer'
import type { SceneObject } from '../scene-object'
import type { SceneryGroup } from '../streaming/scenery-group'
import { type Range, SIGHT } from '../streaming/visibility'
import { CHUNK_M } from '../street/builder'

/** m: the sky's dome at scale 1 */
const DOME_R = 850

const background = new Color()

/**
 * @param isLite without signs and street lamps
 * @param height page pixels of the glass
 * @returns triangles drawn, but for people
 */
export function rearPass(
  R: Renderer,
  camera: PerspectiveCamera,
  target: WebGLRenderTarget,
  G: SceneObject,
  height: number,
  isLite: boolean,
): number {
  const { gl, scene, fog, sky, scenery } = R
  const { dome } = sky
  const { mirror } = R.visibleRanges(G.p.z, G.p.psi)
  const hidden: Object3D[] = []
  const hide = (object: Object3D | undefined): void => {
    if (!object?.visible) return
    object.visible = false
    hidden.push(object)
  }
  const before = { near: fog.near, far: fog.far, background: scene.background, backdrop: scenery.backdrop?.visible }
  const beamWas = lighting.ownBeam.value
  const domeWas = { position: dome.position.clone(), scale: dome.scale.x }
  try {
    for (const object of forwardOnly(R)) hide(object)
    hideStreet(R, mirror, isLite, hide)
    if (scenery.backdrop) scenery.backdrop.visible = mirror.from < 0
    dome.position.copy(camera.position)
    dome.scale.setScalar((camera.far - 20) / DOME_R)
    scene.background = background.copy(fog.color)
    // High beams push the fog away in front of the car only.
    fog.near = Math.min(R.daylight?.fogNear0 ?? fog.near, SIGHT.fogNear)
    fog.far = Math.min(fog.far, SIGHT.rear)
    lighting.ownBeam.value = 0
    R.rageBadge?.update(G, camera, R.sinceStep, height, true)
    const take = () => {
      gl.setRenderTarget(target)
      gl.render(scene, camera)
    }
    const people = R.makeWalkers().inMirror(camera, () => R.traffic.inMirror(camera, take))
    return gl.info.render.triangles - people
  } finally {
    R.placeRageBadge(G)
    gl.setRenderTarget(null)
    Object.assign(fog, { near: before.near, far: before.far })
    scene.background = before.background
    lighting.ownBeam.value = beamWas
    if (scenery.backdrop) scenery.backdrop.visible = !!before.backdrop
    dome.position.copy(domeWas.position)
    dome.scale.setScalar(domeWas.scale)
    for (const object of hidden) object.visible = true
  }
}

/** What the driver sees only ahead. */
const forwardOnly = ({ markers, energyBay, signals }: Renderer): Object3D[] => [
  markers.pin,
  markers.flag,
  markers.turnSign.sprite,
  markers.turnSign.ribbon.mesh,
  energyBay.word,
  ...signals.heads.flatMap(({ glow, dot }) => [glow, dot]),
]

/**
 * The ground of a stretch reaches so far to both sides that no camera would ever leave one out: only those behind the car
 * stay, without their small details.
 */
function hideStreet(
  { scenery }: Renderer,
  { from, to }: Range,
  isLite: boolean,
  hide: (object: Object3D | undefined) => void,
): void {
  const { text, venueText } = materials()
  const thin = (group: SceneryGroup, end: number): void => {
    if (end < from || group.userData.z0 > to) {
      hide(group)
      return
    }
    hide(group.userData.detail)
    if (!isLite) return
    for (const part of group.children) {
      if (part instanceof Points) hide(part)
      else if (part instanceof Mesh && (part.material === text || part.material === venueText)) hide(part)
    }
  }
  for (const group of scenery.chunks.values()) thin(group, group.userData.z0 + CHUNK_M)
  for (const group of scenery.inObj.values()) thin(group, group.userData.zEnd ?? group.userData.z0)
  for (const { g } of scenery.ghosts) hide(g)
}

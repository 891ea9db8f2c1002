// The two beams that a lighthouse sweeps over the sky at night, and the flash when one meets the eye.
import {
  AdditiveBlending,
  BufferAttribute,
  CylinderGeometry,
  Group,
  Mesh,
  MeshBasicMaterial,
  Sprite,
  SpriteMaterial,
  Vector3,
} from 'three'
import { clamp } from '../../core/math'
import type { Landmark } from '../../map/road/records'
import { BOTH_SIDES } from '../geometry'
import { materials } from '../look/materials'
import { firstPatch } from '../look/shaders/patches'
import { SIDES, TAU } from './kit'
import { standAt } from './places'
import { LANTERN_Y, towerX } from './waterside'

/** rad/s */
const SPIN = TAU / 20
/**
 * 2.5 degrees in radians.
 */
const TILT = (2.5 * TAU) / 360
/** m */
const BEAM_LEN = 420
const BEAM_R0 = 0.6
const BEAM_R1 = 18
const NEAR_FULL = 2500
const FAR_GONE = 6000

export interface Weather {
  night: number
  gloom: number
  storm: number
}

/** 0 to 1, at d metres. */
export function beamLevel(d: number, { night, gloom, storm }: Weather): number {
  // Full gloom and storm cut the reach to 0.3 * 6000 = 1800 m. The distance term still falls over
  // 3500 m, so even at the lantern it is then only 1800 / 3500, about 0.51.
  const reach = FAR_GONE * Math.max(0.3, 1 - 0.45 * gloom - 0.25 * storm)
  return clamp((night - 0.15) / 0.6, 0, 1) * clamp((reach - d) / (FAR_GONE - NEAR_FULL), 0, 1)
}

/** Along +x, fading towards its end. */
function cone(): CylinderGeometry {
  const shape = new CylinderGeometry(BEAM_R1, BEAM_R0, BEAM_LEN, 14, 10, true)
  // The cylinder is built along y with its wide end on top. The quarter turn lays that end towards
  // +x, and the shift puts the narrow end at x = BEAM_R0, so that scaling along x keeps the
  // lantern as the origin.
  shape.rotateZ(-TAU / 4).translate(BEAM_R0 + BEAM_LEN / 2, 0, 0)
  const { position } = shape.attributes
  // Three array entries belong to one vertex, hence i / 3. The grey is 1 at the lantern, about
  // 0.33 halfway and 0 at the end. With additive blending black adds nothing, so the colour alone
  // does the fading.
  const grey = position.array.map(
    (_, i) => Math.max(0, 1 - (position.getX(Math.floor(i / 3)) - BEAM_R0) / BEAM_LEN) ** 1.6,
  )
  return shape.setAttribute('color', new BufferAttribute(grey, 3))
}

export function createBeams(landmark: Landmark) {
  const light = { blending: AdditiveBlending, transparent: true, depthWrite: false, fog: false }
  const varying = 'varying vec3 vFacing;\nvarying vec3 vToEye;'
  // The patch dims the surface where it is seen edge-on, which softens the outline of the cone.
  // Both beams share this material, so one opacity sets them both.
  const material = firstPatch(
    new MeshBasicMaterial({ ...light, ...BOTH_SIDES, color: '#ffd99a', vertexColors: true }),
    {
      key: 'lighthouse-beam-v2',
      vertexHead: varying,
      vertexPosition: 'vFacing = normalMatrix * normal;\nvToEye = -(modelViewMatrix * vec4(position, 1.0)).xyz;',
      head: varying,
      color: 'diffuseColor.a *= pow(abs(dot(normalize(vFacing), normalize(vToEye))), 1.5);',
    },
  )
  const shape = cone()
  const beams = SIDES.map(sign => ({ sign, mesh: new Mesh(shape, material) }))
  const halo = new Sprite(new SpriteMaterial({ ...light, map: materials().glowTex, color: '#ffdfa6' }))
  const node = new Group().add(halo, ...beams.map(({ mesh }) => mesh))
  node.visible = false
  const v = new Vector3()
  /** of the last picture; without a level, only the distance is true */
  const now = { id: landmark.id, level: 0, d: 0, k: 1, flash: 0, angle: 0 }
  return {
    node,
    now,
    /** @param limit m: nothing is drawn farther away */
    update(eye: Vector3, limit: number, t: number, weather: Weather): void {
      // Must come first: the lines below need the true position and turn, while the last frame
      // left the node pulled towards the eye and without its turn about y.
      standAt(node, landmark)
      v.set(towerX(landmark.dw), LANTERN_Y, 0).applyQuaternion(node.quaternion).add(node.position).sub(eye)
      const d = v.length()
      const level = beamLevel(d, weather)
      node.visible = level > 0.01
      now.d = d
      now.level = node.visible ? level : 0
      if (!node.visible) return
      // Beyond 0.85 of the limit the node is drawn nearer and smaller by the same factor, which
      // looks the same from the eye. With d = 2000 and limit = 500, k is 0.2125 and the lantern is
      // drawn at 425 m.
      const k = Math.min(1, (0.85 * limit) / d)
      node.position.copy(eye).addScaledVector(v, k)
      node.rotation.y = 0
      node.scale.setScalar(k)
      const angle = t * SPIN
      // The level part of the way from eye to lantern, measured along the beam with sign +1. It is
      // negative while that beam points towards the eye.
      const along = v.x * Math.cos(angle) - v.z * Math.sin(angle)
      const fat = clamp(d / 900, 1, 3)
      for (const { sign, mesh } of beams) {
        // Shortened just enough that its end stays within the limit.
        const away = sign * Math.cos(TILT) * along + v.y * Math.sin(TILT)
        // Solves for the length at which the beam's axis meets a sphere of radius limit / k around
        // the eye, in metres before scaling. With the numbers above, a beam pointing straight away
        // has 2353 - 2000 = 353 m, so it is scaled to 0.84 of its length.
        const room = Math.sqrt(Math.max(0, away * away - d * d + (limit / k) ** 2)) - away
        mesh.scale.set(clamp(room / (BEAM_R0 + BEAM_LEN), 0.02, 1), fat, fat)
        mesh.rotation.set(0, sign > 0 ? angle : angle + Math.PI, TILT)
      }
      // The high power keeps the flash short: 1 in line with the eye, about 0.4 at 10 degrees off.
      // Either beam can cause it, so there are two in a turn. The `|| 1` avoids dividing by zero
      // when the eye is straight above or below.
      const flash = (Math.abs(along) / (Math.hypot(v.x, v.z) || 1)) ** 60
      now.k = k
      now.flash = flash
      now.angle = angle
      const breathe = 0.92 + 0.08 * Math.sin(1.1 * t)
      const far = clamp((d - 300) / 2600, 0, 1)
      material.opacity = level * (0.16 + 0.56 * far)
      halo.material.opacity = Math.min(1, level * breathe * (0.3 + 0.25 * far + (0.35 + 0.1 * far) * flash))
      halo.scale.setScalar(Math.max(8, 0.02 * d) * (1 + 1.1 * flash) * breathe)
    },
  }
}

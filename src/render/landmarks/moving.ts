// The parts of landmarks that move and are seen from kilometres away. A far one is drawn small and near, which looks the
// same and keeps it before the far plane; its fog still follows its true distance.
import { Group, type Material, Mesh, MeshLambertMaterial, type Object3D, Vector3 } from 'three'
import { clamp, ease } from '../../core/math'
import type { Landmark } from '../../map/road/records'
import type { Vec3 } from '../geometry'
import { mapArt } from '../look/map-art'
import { addPatch } from '../look/shaders/patches'
import { glowPatch } from '../look/shaders/street-patch'
import { Kit } from './kit'
import { standAt } from './places'
import { skinMaterial } from './skin'

/** m between which they fade into the fog */
const SPIN_SHOW = 3500
const SPIN_FAR = 5000
/** the most fog before that: the outline stays */
const SPIN_FOG = 0.72

export interface Moment {
  /** s of the drive, and of the shift's clock */
  t: number
  shiftTime: number
  /** m to the camera */
  d: number
  /** the scale at which it is drawn */
  k: number
  /** 1 where it has faded away */
  gone: number
}

export interface Motion {
  /** the point whose distance counts */
  center: Vec3
  tick(now: Moment): void
}

/** Draws a piece into a group of its own below `parent`. */
export type AddPiece = (parent: Object3D, draw: (kit: Kit) => void) => Group
export type BuildMoving = (node: Group, add: AddPiece, landmark: Landmark) => Motion

export function createMoving(landmark: Landmark, build: BuildMoving) {
  const uniforms = { pulled: { value: 1 }, dissolved: { value: 0 } }
  const fogged = (material: Material): Material =>
    addPatch(material, {
      key: `${material.customProgramCacheKey()}-landmark-spin-v1`,
      uniforms,
      head: 'uniform float pulled;\nuniform float dissolved;',
      edit(shader) {
        const fog = `max(${SPIN_FOG} * smoothstep(fogNear, fogFar, vFogDepth / pulled), dissolved)`
        shader.fragmentShader = shader.fragmentShader.replace(
          '#include <fog_fragment>',
          `gl_FragColor.rgb = mix(gl_FragColor.rgb, fogColor, ${fog});`,
        )
      },
    })
  const plain = fogged(glowPatch(new MeshLambertMaterial({ vertexColors: true })))
  const skinned = fogged(skinMaterial())
  const add: AddPiece = (parent, draw) => {
    const kit = Kit.apart(!!mapArt.detail)
    draw(kit)
    const group = new Group()
    for (const [buffer, material] of [
      [kit.to.B, plain],
      [kit.to.Lm, skinned],
    ] as const) {
      const geometry = buffer.geom()
      if (geometry) group.add(new Mesh(geometry, material))
    }
    parent.add(group)
    return group
  }

  const node = new Group()
  node.visible = false
  const motion = build(node, add, landmark)
  const centre = new Vector3()
  const now: Moment & { id: string } = { id: landmark.id, t: 0, shiftTime: 0, d: 0, k: 1, gone: 0 }
  return {
    node,
    /** of the last picture; beyond its reach only the distance is true */
    now,
    /** @param limit m: nothing is drawn farther away */
    update(eye: Vector3, limit: number, t: number, shiftTime: number): void {
      standAt(node, landmark)
      now.d = centre.fromArray(motion.center).applyQuaternion(node.quaternion).add(node.position).distanceTo(eye)
      node.visible = now.d < SPIN_FAR
      if (!node.visible) return
      now.t = t
      now.shiftTime = shiftTime
      now.k = Math.min(1, limit / now.d)
      now.gone = clamp((now.d - SPIN_SHOW) / (SPIN_FAR - SPIN_SHOW), 0, 1)
      node.position.lerp(eye, 1 - now.k)
      node.scale.setScalar(now.k)
      uniforms.pulled.value = now.k
      uniforms.dissolved.value = ease(now.gone)
      motion.tick(now)
    },
  }
}

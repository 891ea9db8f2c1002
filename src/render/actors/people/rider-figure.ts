// The rider put together, with joints to pose him by: the player's in every frame, those in traffic once.
import {
  Bone,
  type BufferGeometry,
  Group,
  type Material,
  Mesh,
  type Object3D,
  Quaternion,
  Skeleton,
  SkinnedMesh,
  Vector3,
} from 'three'
import { clamp } from '../../../core/math'
import type { Resources } from '../../resources'
import { VISOR, visorMaterial } from './helmet'
import { deliveryRiderRig as RIG, riderGeometry } from './rider'
import { LEG } from './street-walker'

export interface Leg {
  side: number
  upper: Object3D
  lower: Object3D
  foot: Object3D
}

export interface Arm {
  side: number
  upper: Bone
  lower: Bone
  hand: Object3D
  /** at rest */
  shoulder: Vector3
  rest: { upper: Quaternion; lower: Quaternion }
}

/** m by which he is raised, and the angles of his legs */
export const SEATED = { lift: 0.09, thigh: -1.075, shin: 1.425, foot: -0.35 }

const DOWN = new Vector3(0, -1, 0)
const direction = new Vector3()
const bend = new Vector3()
const elbow = new Vector3()
const inverse = new Quaternion()

/** Hangs `part` into `parent`. */
export function hang<T extends Object3D>(parent: Object3D, part: T, x = 0, y = 0, z = 0): T {
  part.position.set(x, y, z)
  parent.add(part)
  return part
}

/** Both directions in the rider's own frame; they are made unit vectors. */
function point({ upper, lower }: Pick<Arm, 'upper' | 'lower'>, upperArm: Vector3, forearm: Vector3): void {
  upper.quaternion.setFromUnitVectors(DOWN, upperArm.normalize())
  lower.quaternion.setFromUnitVectors(DOWN, forearm.normalize()).premultiply(inverse.copy(upper.quaternion).invert())
}

/** Brings the wrist to `target`, in the rider's own frame, or as near as it gets. The elbow points down and outwards. */
export function reach(arm: Arm, target: Vector3): void {
  const { upperArm, forearm } = RIG
  direction.subVectors(target, arm.upper.position)
  const distance = clamp(direction.length(), 0.03, upperArm + forearm - 0.001)
  direction.normalize()
  const along = (upperArm ** 2 - forearm ** 2 + distance ** 2) / (2 * distance)
  const height = Math.sqrt(Math.max(0, upperArm ** 2 - along ** 2))
  bend.set(arm.side * 0.22, -1, 0)
  bend.addScaledVector(direction, -bend.dot(direction)).normalize()
  elbow.copy(direction).multiplyScalar(along).addScaledVector(bend, height)
  point(arm, elbow, direction.subVectors(target, arm.upper.position).sub(elbow))
}

export class RiderFigure {
  readonly root = new Group()
  readonly body: SkinnedMesh
  readonly visor: Mesh
  readonly label: Mesh
  /** his right one first */
  readonly legs: readonly Leg[]
  readonly arms: readonly Arm[]

  constructor(resources: Resources, labelMaterial?: Material) {
    const { root } = this
    const parts = riderGeometry()
    for (const geometry of Object.values(parts)) resources.keep(geometry)
    const mesh = (geometry: BufferGeometry) => new Mesh(geometry, resources.plain)
    // A material that serves skinned and stiff meshes would look for its shader anew in every frame.
    this.body = hang(root, new SkinnedMesh(parts.body, resources.keep(resources.lit({ vertexColors: true }))))
    this.body.frustumCulled = false
    this.visor = hang(root, new Mesh(parts.visor, resources.keep(visorMaterial())), ...VISOR.pivot)
    this.visor.rotation.x = VISOR.raised
    this.label = hang(root, new Mesh(parts.uniformLabel, labelMaterial ?? resources.plain))

    this.legs = [-1, 1].map(side => {
      const upper = hang(root, new Group(), side * LEG.hipX, LEG.hipY)
      const lower = hang(upper, new Group(), 0, -LEG.thigh)
      // Mirrored, so that the stripe runs down the outside of both.
      hang(upper, mesh(parts.thigh)).scale.x = hang(lower, mesh(parts.shin)).scale.x = side
      return { side, upper, lower, foot: hang(lower, mesh(parts.shoe), 0, -LEG.shin) }
    })

    const trunk = hang(root, new Bone())
    this.arms = [-1, 1].map(side => {
      const [shoulder, elbow, wrist] = [RIG.shoulder, RIG.elbow, RIG.wrist].map(
        ([x, y, z]) => new Vector3(side * x, y, z),
      )
      const upper = hang(trunk, new Bone(), shoulder.x, shoulder.y, shoulder.z)
      const lower = hang(upper, new Bone(), 0, -RIG.upperArm)
      point({ upper, lower }, elbow.clone().sub(shoulder), wrist.sub(elbow))
      const rest = { upper: upper.quaternion.clone(), lower: lower.quaternion.clone() }
      return { side, upper, lower, hand: hang(lower, mesh(parts.hand), 0, -RIG.forearm), shoulder, rest }
    })
    root.updateMatrixWorld(true)
    this.body.bind(resources.keep(new Skeleton([trunk, ...this.arms.flatMap(({ upper, lower }) => [upper, lower])])))
  }

  sit(): void {
    for (const { upper, lower, foot } of this.legs) {
      upper.rotation.x = SEATED.thigh
      lower.rotation.x = SEATED.shin
      foot.rotation.x = SEATED.foot
    }
  }
}

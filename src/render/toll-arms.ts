// The barrier arms of the toll plaza ahead: one mesh, one arm for each lane.
import { Euler, Matrix4, Quaternion, type Scene, Vector3 } from 'three'
import { emptyFrame } from '../world/frames'
import { Instances, shareRows } from './actors/instances'
import { Buf, ID, type Rgb } from './geometry'
import { colors } from './look/colors'
import { materials } from './look/materials'
import type { SceneObject } from './scene-object'
import { box } from './shapes'
import { TOLL_PIVOTS } from './street/highway/toll-pivots'

/** m of road before and behind the player in which arms are drawn */
const AHEAD = 350
const BEHIND = 60
/** m */
const PIVOT_H = 1.05
/** rad at full lift */
const LIFT = 1.35

const STRIPES: readonly [Rgb, Rgb][] = [
  [colors.red, [0.35, 0.02, 0.02]],
  [colors.white, [0.3, 0.3, 0.3]],
]

function armGeometry() {
  const arm = new Buf('b')
  for (let k = 0; k < 6; k++) box(arm, ID, k / 2, (k + 1) / 2, -0.06, 0.06, -0.05, 0.05, ...STRIPES[k % 2])
  return arm.geom()!
}

export class TollArms {
  readonly mesh = new Instances(armGeometry(), materials().instanced, shareRows([TOLL_PIVOTS.length])[0])
  private readonly frame = emptyFrame()
  private readonly matrix = new Matrix4()
  private readonly at = new Vector3()
  private readonly turn = new Quaternion()
  private readonly angles = new Euler(0, 0, 0, 'YXZ')
  private readonly size = new Vector3(1, 1, 1)

  constructor(scene: Scene) {
    scene.add(this.mesh)
  }

  update({ toll, world, p }: SceneObject): void {
    const { mesh } = this
    mesh.visible = false
    if (!toll || toll.z > p.z + AHEAD || toll.z < p.z - BEHIND) return
    const f = world.frame(toll.z, this.frame)
    TOLL_PIVOTS.forEach((u, lane) => {
      // A toll state of an older save may hold fewer lanes: those arms stay down.
      this.turn.setFromEuler(this.angles.set(0, -f.th, LIFT * (toll.lift[lane] ?? 0)))
      this.at.set(f.x + f.rx * u, f.y + PIVOT_H, f.z + f.rz * u)
      mesh.setMatrixAt(lane, this.matrix.compose(this.at, this.turn, this.size))
    })
    mesh.count = TOLL_PIVOTS.length
    mesh.visible = true
    mesh.rows.send(mesh.count)
  }
}

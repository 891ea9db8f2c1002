// The green cabinets at which a rider swaps his battery.
import { MeshBasicMaterial, type Object3D } from 'three'
import type { Grid } from '../../../delivery/district/grid'
import { modelBatch, turn, Y } from '../../actors/ebike/shape-kit'
import type { Resources } from '../../resources'

export function makeCabinets(root: Object3D, map: Grid, resources: Resources): void {
  // Unlit, so scene lights and shade leave its colour alone.
  const lamp = resources.keep(new MeshBasicMaterial({ color: '#bdf5c9' }))
  modelBatch(resources, root, b => {
    for (const { x, z, yaw, door } of map.cabinets) {
      const [sin, cos, q] = [Math.sin(yaw), Math.cos(yaw), turn(Y, yaw)]
      // Turns cabinet axes into world ones; at yaw 0, `across` is +x and `out` is +z. Height comes
      // from the ground at the door, so all boxes share one foot.
      const at = (across: number, up: number, out: number) =>
        [x + cos * across + sin * out, map.height(door.x, door.z) + up, z - sin * across + cos * out] as const
      b.box(at(0, 0.95, 0), [0.9, 1.9, 0.55], '#2f8f5b', q)
      b.box(at(0, 1.96, 0), [0.5, 0.12, 0.3], lamp, q)
      for (const up of [0.4, 0.8, 1.2, 1.6]) {
        for (const across of [-0.21, 0.21]) {
          // Centred on the front face, 0.55 / 2 = 0.275, so half its 0.02 stands out. The lamp
          // reaches 0.29, just proud of that.
          b.box(at(across, up, 0.275), [0.36, 0.33, 0.02], '#277a4d', q)
          b.box(at(across + 0.11, up + 0.1, 0.285), [0.05, 0.03, 0.01], lamp, q)
        }
      }
    }
  })
}

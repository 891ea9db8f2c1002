// The road as it is laid may lie a few metres off the map. A landmark's ground stands on the road, so what moves above it
// takes over the frame in which the ground was last drawn.
import type { Object3D } from 'three'
import type { Landmark } from '../../map/road/records'
import type { Frame, Vec3 } from '../geometry'

/** m: farther off, the ground belongs to a road that is only shown as a guess */
const MOST_OFF = 10

const laid = new Map<string, Frame>()

/** @param origin of the chunk that `F` counts from */
export function groundDrawn({ id, x, y }: Landmark, F: Frame, origin: Vec3): void {
  const frame = { ...F, ox: F.ox + origin[0], oy: F.oy + origin[1], oz: F.oz + origin[2] }
  if (Math.hypot(frame.ox - x, frame.oz + y) < MOST_OFF) laid.set(id, frame)
}

export function standAt(node: Object3D, { id, x, y, h }: Landmark): void {
  const F = laid.get(id)
  node.position.set(F?.ox ?? x, F?.oy ?? 0, F?.oz ?? -y)
  node.rotation.y = F ? -Math.atan2(F.rz, F.rx) : -h
}

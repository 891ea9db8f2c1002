// The player's delivery e-bike; those of the traffic are simpler (in-traffic.ts). It faces +z and stands on y = 0; +x is its rider's left.
import { Group, type Material, MeshBasicMaterial, type MeshLambertMaterial } from 'three'
import { mixc, type Vec3 } from '../../geometry'
import type { Resources } from '../../resources'
import { hang } from '../people/rider-figure'
import { buildBox, type DeliveryBox } from './box'
import { ALLOY, AMBER, BRAKE, MUDGUARD, PAINT, TRIM, TYRE, WHEEL_RADIUS } from './finishes'
import { HALF_BASE } from './gloves'
import { axleProfileGeometry, type ModelBatch, modelBatch, ORIGIN, towards, turn, X } from './shape-kit'
import { steeringParts } from './steering'

export interface BikeModel {
  bike: Group
  /** turns about y to steer */
  front: Group
  /** within it; its origin lies below the front axle */
  steeringParts: Group
  /** rear and front; they turn about x */
  wheels: readonly Group[]
  box: DeliveryBox
  bikePaint: MeshLambertMaterial
  brakeMaterial: MeshBasicMaterial
}

/** m from the steering axis to the front axle */
const RAKE = 0.14

/** x and radius in turn */
const PROFILES = {
  tyre: [-0.064, 0.181, -0.064, 0.221, -0.045, 0.252, 0, WHEEL_RADIUS, 0.045, 0.252, 0.064, 0.221, 0.064, 0.181],
  rim: [-0.062, 0.11, -0.062, 0.179, -0.054, 0.189, 0.054, 0.189, 0.062, 0.179, 0.062, 0.11],
  disc: [-0.009, 0.055, -0.009, 0.142, 0.009, 0.142, 0.009, 0.055],
}

function wheel(b: ModelBatch, isFront: boolean): void {
  const at = (x: number, r: number, angle: number): Vec3 => [x, r * Math.cos(angle), r * Math.sin(angle)]
  b.append(axleProfileGeometry(PROFILES.tyre, 24), ORIGIN, TYRE)
  b.append(axleProfileGeometry(PROFILES.rim, 24), ORIGIN, ALLOY)
  b.cylinder(ORIGIN, 0.022, 0.172, 12, ALLOY)
  // The rear hub is the motor.
  b.cylinder(ORIGIN, isFront ? 0.056 : 0.116, isFront ? 0.148 : 0.15, 16, TRIM)
  for (let j = 0; j < 8; j++)
    b.box(at(0, 0.115, (j * Math.PI) / 4), [0.082, 0.102, 0.022], TRIM, turn(X, (j * Math.PI) / 4))
  if (!isFront) return
  b.append(axleProfileGeometry(PROFILES.disc, 20), [-0.083, 0, 0], ALLOY)
  for (let j = 0; j < 10; j++) b.cylinder(at(-0.093, 0.116, (j * Math.PI) / 5), 0.009, 0.002, 8, TRIM)
}

function body(b: ModelBatch, paint: Material, brake: Material): void {
  // biome-ignore format: sections
  b.fairing(paint, [0.48, -0.22, 0.14, 0.23], [0.54, -0.21, 0.19, 0.235], [0.72, -0.18, 0.18, 0.215], [0.845, -0.125, 0.162, 0.215], [0.878, -0.11, 0.145, 0.2])
  // The seat, and the footboard with its ribbed mat
  b.round([0, 0.903, -0.105], [0.354, 0.126, 0.55], 0.037, TRIM)
  b.round([0, 0.293, 0.13], [0.416, 0.085, 0.62], 0.025, paint)
  b.round([0, 0.3435, 0.145], [0.383, 0.014, 0.56], 0.006, TRIM)
  for (let rib = 0; rib < 8; rib++) b.box([0, 0.352, 0.055 * rib], [0.35, 0.003, 0.008], TYRE)
  // Mudguard, tail lamp and number plate
  b.append(axleProfileGeometry(MUDGUARD, 16, -1.95, 1.3), [0, WHEEL_RADIUS, -HALF_BASE], TRIM)
  b.round([0, 0.691, -0.516], [0.27, 0.13, 0.035], 0.014, TRIM)
  b.round([0, 0.691 + 0.016, -0.538], [0.224, 0.062, 0.018], 0.008, brake)
  // From above the box hides that lamp: a second one hangs at the end of the rack.
  b.box([0, 0.785, -0.955], [0.27, 0.07, 0.03], TRIM)
  b.box([0, 0.785, -0.966], [0.24, 0.05, 0.02], brake)
  b.box([0, 0.559, -0.68], [0.126, 0.085, 0.012], TRIM)
}

function flank(b: ModelBatch, s: number): void {
  // Swing arm, frame, grab rail and reflector
  b.rod([s * 0.095, WHEEL_RADIUS, -HALF_BASE], [s * 0.13, 0.405, -0.16], 0.032, TRIM)
  b.rod([s * 0.13, 0.4, -0.15], [s * 0.13, 0.82, -0.24], 0.023, ALLOY)
  b.rod([s * 0.19, 0.805, -0.36], [s * 0.23, 0.805, -0.59], 0.013, ALLOY)
  b.box([s * 0.188, 0.568, -0.16], [0.006, 0.019, 0.31], AMBER)
  // The shock absorber in its spring
  const low: Vec3 = [s * 0.135, 0.32, -0.52]
  const high: Vec3 = [s * 0.135, 0.76, -0.33]
  b.rod(low, high, 0.015, ALLOY)
  for (let j = 0; j < 6; j++) b.cylinder(mixc(low, high, 0.3 + 0.09 * j), 0.033, 0.019, 8, TRIM, towards(low, high))
}

export function buildBike(resources: Resources, mirrorMaterial?: Material): BikeModel {
  const bikePaint = resources.mat(PAINT)
  const brakeMaterial = resources.keep(new MeshBasicMaterial({ color: BRAKE.off }))
  const bike = new Group()
  const front = hang(bike, new Group(), 0, 0, HALF_BASE - RAKE)
  const parts = hang(front, new Group(), 0, 0, RAKE)
  const wheels = [hang(bike, new Group(), 0, WHEEL_RADIUS, -HALF_BASE), hang(front, new Group(), 0, WHEEL_RADIUS, RAKE)]
  for (const group of wheels) modelBatch(resources, group, b => wheel(b, group.parent === front))
  modelBatch(resources, bike, b => {
    body(b, bikePaint, brakeMaterial)
    for (const s of [-1, 1]) flank(b, s)
  })
  modelBatch(resources, parts, b => steeringParts(b, bikePaint, mirrorMaterial))
  const box = buildBox(resources, bike)
  return { bike, front, steeringParts: parts, wheels, box, bikePaint, brakeMaterial }
}

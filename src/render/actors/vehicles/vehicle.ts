// Two meshes for each kind of vehicle: the painted body, and what has the same colours on all of them.

import { BufferAttribute, type BufferGeometry } from 'three'
import type { VehicleType } from '../../../sim/traffic/car'
import { Buf, UP } from '../../geometry'
import { AFTER_GROUND } from '../../look/shaders/vehicle-patch'
import { CONTACT_SHADOW, type Draft, FixedBuf } from './draft'
import { wheel } from './parts'
import { SHAPES } from './shapes'
import { CARDEF, type VehicleDef, vehicleTypes } from './table'

export interface VehicleGeometry {
  body: BufferGeometry
  fixed: BufferGeometry
  def: VehicleDef
}

interface Axles {
  /** m ahead of the rear, and behind the front */
  rear: number
  front: number
  /** of their wheels, m */
  radius: number
}

const LIGHT: Axles = { rear: 0.85, front: 0.9, radius: 0.33 }
const AXLES: Readonly<Partial<Record<VehicleType, Axles>>> = {
  truck: { rear: 1.1, front: 1, radius: 0.48 },
  bus: { rear: 1.9, front: 2.3, radius: 0.48 },
  semi: { rear: 1.2, front: 1.1, radius: 0.52 },
}

const axlesOf = (type: VehicleType): Axles => AXLES[type] ?? LIGHT

/** m */
export const wheelRadius = (type: VehicleType): number => axlesOf(type).radius

/** m: shadows overlap, and each kind's lies above those of the kinds that are drawn before it */
const SHADOW = { y: 0.015, step: 0.0016 }

/** Of the mesh that holds a kind's shadow. */
export const shadowOrder = (type: VehicleType): number => AFTER_GROUND + vehicleTypes.indexOf(type)

/** New geometries, which whoever asks for them frees. `low` leaves details out. */
export function carGeom(type: VehicleType, low = false): VehicleGeometry {
  const def = CARDEF[type]
  const { L, W } = def
  const { rear, front, radius } = axlesOf(type)
  const v: Draft = {
    ...def,
    body: new Buf('b'),
    fixed: new FixedBuf(),
    hw: W / 2,
    rear: L / 2,
    front: -L / 2,
    axles: [rear, L - front],
    radius,
    low,
  }
  SHAPES[type](v)
  for (const s of v.axles) for (const side of [-1, 1]) wheel(v, s, side * (v.hw - 0.12), radius, 0.24)
  const [x, z] = [0.98 * v.hw, v.rear - 0.05]
  const y = SHADOW.y + SHADOW.step * vehicleTypes.indexOf(type)
  v.fixed.quad([-x, y, z], [x, y, z], [x, y, -z], [-x, y, -z], UP, CONTACT_SHADOW)
  const build = Float32Array.from({ length: 2 * v.body.nv }, (_, i) => (i % 2 ? def.brake : v.hw))
  return { body: v.body.geom()!.setAttribute('build', new BufferAttribute(build, 2)), fixed: v.fixed.geom()!, def }
}

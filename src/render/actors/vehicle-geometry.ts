// The vehicles of the street, for a scene of its own.
import { memo } from '../../core/memo'
import { type EbikeGeometry, ebikeGeom } from './ebike/in-traffic'
import { knownType } from './vehicles/table'
import { carGeom, type VehicleGeometry } from './vehicles/vehicle'

/** `yawOffset` turns a model for a scene whose yaw 0 faces +z. */
export type VehicleModel = (VehicleGeometry | EbikeGeometry) & { yawOffset: number }

/** Each is made once for the page, and never freed. */
export const vehicleGeometry = memo(
  (type: string): VehicleModel => ({
    ...(type === 'ebike' ? ebikeGeom() : carGeom(knownType(type))),
    yawOffset: -Math.PI,
  }),
)

/*
 * Gathers the method objects that run on a Sim, keeping their exact types.
 */
import { boundarySlide } from './boundary-slide'
import { drivable } from './drivable'
import { highwayKerbs } from './highway-kerbs'
import { kerb } from './kerb'
import { roadEdge } from './road-edge'

export const edgeRooms = [roadEdge, drivable, boundarySlide, kerb, highwayKerbs] as const

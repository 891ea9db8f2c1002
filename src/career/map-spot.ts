import { isNumber, isRecord } from '../core/checks'
import { C } from '../world/constants'
import type { MapSpot } from './record'

const LEGS: unknown[] = [0, 1, 2, 3]
const PHASES: unknown[] = ['street', 'main', 'rural']
/** m beside the map's line where the road can still lie */
const FARTHEST = 10

/** Whether a saved place on the map is well formed. Only the map can tell whether it is there. */
export const isMapSpot = (at: unknown): at is MapSpot =>
  isRecord(at) &&
  typeof at.node === 'string' &&
  at.node !== '' &&
  LEGS.includes(at.leg) &&
  PHASES.includes(at.ph) &&
  isNumber(at.s) &&
  at.s >= 0 &&
  isNumber(at.lat) &&
  Math.abs(at.lat) <= FARTHEST &&
  isNumber(at.lane) &&
  Math.abs(at.lane) <= C.HALF

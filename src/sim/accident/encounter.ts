// How two vehicles met, from where they are. Positions on the ground in metres; a heading `yaw` points to (sin, cos).
import { wrapAngle } from '../../core/math'
import type { Box } from '../contact/boxes'

export interface VehiclePose {
  x: number
  z: number
  yaw: number
  /** m/s, negative in reverse */
  v?: number
  width?: number
  length?: number
}

/** The other one hit the player from behind, was hit by him, was beside him, came towards him, or crossed his way. */
export type Encounter = 'rear' | 'ahead' | 'side' | 'front' | 'cross'

/** A turn of the other vehicle, from where it began. */
export interface TurnEvidence {
  /** 0 at its start, 1 at its end */
  progress: number
  fromX: number
  fromZ: number
  fromYaw: number
  dir: 'L' | 'R'
  /** the directions that its lane allowed, as letters; null when that is not known */
  allowed: string | null
  /** the player passed it on the right, off the lanes */
  rightPass: boolean
}

export interface TurnFacts {
  carTurn: boolean
  /** the turn cut across the player's way */
  carTurnCut: boolean
  carTurnIllegal: boolean
  carRightPass: boolean
}

/** m: less overlap across is no hit from behind; less to the side of a lane's middle, or of another's way, is none */
const SCRAPE = 0.45
const ASIDE = 0.75
/** m/s sideways */
const DRIFTS = 0.3
/** rad: a car that has turned so far has visibly begun */
const BEGUN = 0.15

/** The game's headings run the other way round. */
export const yawOf = (th: number): number => Math.PI - th

export const vehiclePose = ({ x, z, th, w, len }: Box, v?: number): VehiclePose => ({
  x,
  z,
  yaw: yawOf(th),
  v,
  width: w,
  length: len,
})

/** m to the right of the line that runs through `from` along its heading */
export const lateralFrom = (from: Pick<VehiclePose, 'x' | 'z' | 'yaw'>, { x, z }: { x: number; z: number }): number =>
  (z - from.z) * Math.sin(from.yaw) - (x - from.x) * Math.cos(from.yaw)

/** @param sameWay cosine of the angle up to which two drive the same way */
export function classify(rider: VehiclePose, car: VehiclePose, sameWay: number): Encounter {
  const heading = rider.yaw + ((rider.v ?? 0) < 0 ? Math.PI : 0)
  const facing = Math.cos(car.yaw - heading)
  if (facing < -sameWay) return 'front'
  if (facing <= sameWay) return 'cross'
  const along = (rider.x - car.x) * Math.sin(car.yaw) + (rider.z - car.z) * Math.cos(car.yaw)
  // The two may be deep in each other by now: how far they overlap lengthwise tells nothing.
  const beside =
    rider.width !== undefined && car.width !== undefined
      ? Math.abs(lateralFrom(car, rider)) > (rider.width + car.width) / 2 - SCRAPE
      : Math.abs(along) < (car.length ?? 4.5) / 2
  return beside ? 'side' : along > 0 ? 'rear' : 'ahead'
}

/** What counts is how far a car has really turned, and whether it came into the player's way. */
export function turnFacts(rider: VehiclePose, car: VehiclePose, turn: TurnEvidence | null): TurnFacts {
  if (!turn || !(turn.progress >= 0 && turn.progress < 1)) {
    return { carTurn: false, carTurnCut: false, carTurnIllegal: false, carRightPass: false }
  }
  const { fromX, fromZ, fromYaw, dir, allowed, rightPass } = turn
  const start = { x: fromX, z: fromZ, yaw: fromYaw }
  const hasBegun = Math.abs(wrapAngle(car.yaw - fromYaw)) >= BEGUN || Math.abs(lateralFrom(start, car)) >= ASIDE
  const cameFromAside = Math.abs(lateralFrom(rider, start)) >= ASIDE
  const reach = ((rider.width ?? 0) + (car.width ?? 0)) / 2 + SCRAPE
  return {
    carTurn: true,
    carTurnCut: !rightPass && hasBegun && cameFromAside && Math.abs(lateralFrom(rider, car)) <= reach,
    carTurnIllegal: allowed !== null && !allowed.includes(dir),
    carRightPass: rightPass,
  }
}

/**
 * Whether the player moves out of his lane towards the other one; a swing of the nose or a way back is no such thing.
 * @param offset m from the middle of the lane
 * @param velocity m/s sideways
 * @param other m from the player to the other one, to the same side
 */
export const lateralCut = (offset: number, velocity: number, other: number): boolean =>
  Math.abs(offset) > SCRAPE &&
  Math.abs(velocity) > DRIFTS &&
  offset * velocity > 0 &&
  Math.abs(other) > ASIDE &&
  other * velocity > 0

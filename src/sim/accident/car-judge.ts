// The judge of collisions between cars.
import { CAR_TALK_LINES } from './car-talk'
import type { VerdictProfile } from './evidence'
import { CAR_EXCUSES } from './excuses'
import { create, type JudgeTalk } from './judge'

/**
 * A hit from behind weighs 3 and reaches `full` alone. The `cutin` bounds are exclusive: in a side
 * collision a lane change 1 s ago weighs -4, one 2 s ago -2, one 3 s ago nothing.
 */
export const CAR_C: VerdictProfile = {
  full: 3,
  main: 1.5,
  mainShares: [0.6, 0.9],
  minorShares: [0.1, 0.4],
  parking: true,
  fraudHits: 3,
  stoppedKmh: 3.6,
  carFast: 70,
  rainCar: 50,
  riderFast: 70,
  rainRider: 50,
  carSlow: 15,
  steady: 3,
  lowVisKmh: 30,
  cutin: [1.5, 3],
  sameHeading: 0.64,
  lines: [4, 4, 5, 5, 6, 7],
  window: 60,
  bell: 3,
  sameCar: 10,
  speed: 3,
  settle: 1,
  wait: 1,
  claimCap: 100,
}

export const CAR_TALK: JudgeTalk = { lines: CAR_TALK_LINES, excuse: CAR_EXCUSES }

export const carVerdict = create(CAR_C, CAR_TALK)

import { PLAZA } from './plaza-outline'
import type { Gore } from './route'

/** Measures of highways, in segments of 5 m unless a unit is given. */
export const HW = {
  /** an exit ramp, and an entry ramp of older roads */
  RN: 26,
  /** the long ramp: `ON_SN` segments of transition, a circle of `ON_RADIUS` metres, `ON_SN` of transition */
  ON_RN: 30,
  ON_SN: 10,
  ON_RADIUS: 175,
  /** where the two branches of a fork have separated, with a long ramp and with a short one */
  ON_NOSE: 16,
  NOSE: 14,
  /** width of a long ramp's lane, m */
  ON_WIDTH: 5,
  /** peak curve of the short ramp */
  RC: 0.16,
  /** the merge */
  MN: 24,
  /** the road after a fork that the fork's scenery draws */
  GN: 30,
  /** the branch not taken, as far as the fork's scenery draws it: city street, main line, past a service area */
  CITY_STUB: 240,
  MAIN_STUB: 160,
  SA_STUB: 116,
  /** toll plaza: widening, plaza, narrowing behind an entry; the barrier stands at the start of plaza segment `BAR` */
  WN: 8,
  TN: 10,
  IN_NN: 10,
  BAR: 6,
  /** the link road from an exit into the city */
  CN: 16,
  ENTRY_NAME: '城区收费站',
  /** service area: ramp out, plaza, ramp back; `ANG` heading of the ramps, rad; `PAVE` paving beside the lanes, m */
  SA: {
    RN: 16,
    PN: 40,
    BN: 16,
    ANG: (16 * Math.PI) / 180,
    /** the shortest main line that gets a service area */
    MIN: 400,
    PAVE: 3.5,
  },
  /** a service area with its ramps and its merge */
  SA_LEN: 96,
  PLAZA,
  noseSegments(g: Pick<Gore, 'kind' | 'rampProfile' | 'wide'>): number {
    return (g.kind === 'on' && g.rampProfile) || g.wide ? HW.ON_NOSE : HW.NOSE
  },
}

/** The straight road after a service area. */
export const SA_K0 = 20

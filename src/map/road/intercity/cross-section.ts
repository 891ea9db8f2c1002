// Measures of the roads between cities, in metres unless stated. From a city a motorway runs as a street, swings out to its
// toll plaza, and swings back in to the main line.
import { C } from '../../../world/constants'
import { HW } from '../../../world/highway/constants'
import { CARRIAGE, HW_OFF } from '../../network/measures'
import { shift } from '../s-bend'

/** from the junction's centre: an ordinary street */
export const CITY = 150
/** own lane from the centre line at a plaza: those of both directions stand side by side, an island of 2 m between */
export const PLAZA_C = HW.PLAZA.PW + 1

/** The bends before and behind a plaza: how far each moves the road out, and its segments. */
export const CITY_BEND = { D: PLAZA_C - CARRIAGE, n: 33 }
export const MAIN_BEND = { D: PLAZA_C - HW_OFF, n: 46 }
export type PlazaBend = typeof CITY_BEND

/** Segments of a plaza: the widening, all of it, and those before the barrier. */
export const WID0 = 9
export const GATE = WID0 + HW.TN + 10
export const BAR = WID0 + HW.BAR

export const lengthOfBend = ({ D, n }: PlazaBend): number => shift(D, n).along

/** from a city junction's centre to the main line */
export const mainStart = (): number => CITY + lengthOfBend(CITY_BEND) + GATE * C.SEG + lengthOfBend(MAIN_BEND)

/** from the barrier into a city to the junction's centre */
export const gateFromCity = (): number => CITY + lengthOfBend(CITY_BEND) + (GATE - BAR) * C.SEG

/** the fork of a service area lies this far before its middle */
export const SA_GO = (HW.SA.RN + HW.SA.PN / 2) * C.SEG

/** Lateral places: signs beside the main line, a ramp and a country road; limit signs beside the main line. */
export const POST_U = { main: C.HALF + 3.9, ramp: C.HALF + 1.5, country: C.HALF + 2.4, limit: C.HALF + 3.7 }

// What a passenger can bear. Everything stays below what the tyres hold (8.5 m/s²), or hard steering would cost nothing.

/** m/s² to the side: it costs comfort, does so within a junction, and makes people sick */
export const TURN_LAT = 6
export const JUNCTION_TURN_LAT = 7
export const SICK_TURN_LAT = 6
/** m/s: slower turns are not felt */
export const TURN_MIN_V = 5

/** km/h off the lanes: the loss grows from nothing at the first to all of it at the second */
export const WALK_COMFORT_KMH = [5, 20] as const

/** s between two notices, and between two complaints, of rain through the open roof */
export const ROOF_SOAK_TOAST = 30
export const ROOF_SOAK_LINE = 16

/** rad of drift for which a racer begins to pay, and for which he pays all; yuan for one turn, and for one ride */
export const DRIFT_TIP_FROM = 0.05
export const DRIFT_TIP_FULL = 0.25
export const DRIFT_TIP_MAX = 4
export const DRIFT_TIP_CAP = 20

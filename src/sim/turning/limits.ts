// Where, and how fast, the entertainment handling takes a turn. Metres of the car's front from the stop line.

/** A junction is watched from here on. */
export const TURN_PLAN_PRE = 25
/** Steering means a turn from here on; earlier it changes lanes. */
export const TURN_PRE = 8
/** The earliest point where a turn begins. */
export const TURN_LEAD = 4.5
/** Behind the stop line: whoever hasn't turned here goes straight on. */
export const TURN_LATE = 17
/** The speed here is the one with which the turn is entered. */
export const TURN_APPROACH_D = 60
/** rad towards a side: this much means a turn even before the junction, and inside it */
export const TURN_EARLY_PSI = 0.35
export const TURN_PSI = 0.16
/** km/h at which no turn can be made */
export const TURN_MAX_KMH = 120
/** m/s², the braking before a turn that nobody minds, and the hardest that a turn may ask for */
export const TURN_SLOW_BRAKE = 3
export const TURN_HARD_BRAKE = 7
/** m behind a junction until which the car helps to turn there */
export const TURN_OVER = 5

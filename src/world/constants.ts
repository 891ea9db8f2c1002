/** Measures of the road, metres unless stated. */
export const C = {
  /** length of one segment along the centre line */
  SEG: 5,
  /** segments of a junction exit that the junction's own scenery furnishes */
  STUB: 18,
  /** segments of road surface that a junction exit draws, all flat: the main road stays flat as long */
  STUB_ROAD: 40,
  LANE: 3.5,
  /** half the width of the three same-direction lanes */
  HALF: 5.25,
  /** sidewalk */
  WALK: 4.5,
  /** order and fare metres for one driven metre */
  SCALE: 4,
  /** driver's eye above the road */
  CAM_H: 1.25,
  /** s, signal timing of a junction without its own; red is what the cycle leaves */
  CYCLE: 56,
  GREEN: 45,
  YELLOW: 3,
  /** width of the two oncoming lanes of a two-way road */
  OW: 7,
} as const

/** Old town, residential, business, new area. */
export type District = 0 | 1 | 2 | 3

/** By district: the chance that a road decided at a junction is two-way. */
export const TWO_P = [0.05, 0.5, 0.95, 0.95] as const

/** City speed limits, km/h. */
export const LIM = { city: 80, slow: 60 } as const

/** Clothes of people on the sidewalks, and passengers. */
export const PAX_COLORS = [
  '#e74c3c',
  '#3498db',
  '#f1c40f',
  '#9b59b6',
  '#1abc9c',
  '#e67e22',
  '#ecf0f1',
  '#34495e',
] as const

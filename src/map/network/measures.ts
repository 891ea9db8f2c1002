// The measures of the map, in metres. Those of a junction follow from the road's own, so that both always agree.
import { C } from '../../world/constants'
import { HW } from '../../world/highway/constants'
import { EXIT_L2, EXIT as ROAD_EXIT } from '../../world/junction-shape'
import { arc, line, type Pieces } from '../geometry/pieces'

/** The lane line runs this far right of a road's centre line, and a motorway's own lanes this far. */
export const CARRIAGE = C.OW / 2
export const HW_OFF = 6.2

/** On the lane line: the stop line before a junction's centre, and where each way through it ends behind the centre. */
export const STOP = ROAD_EXIT.R.y + CARRIAGE
const EXIT = { S: ROAD_EXIT.S.y - STOP, R: ROAD_EXIT.R.x + CARRIAGE, L: -EXIT_L2.x - CARRIAGE } as const

export const MEASURES = {
  CARRIAGE,
  HW_OFF,
  STOP,
  EXIT,
  /** straight road at both ends of a street */
  LEAD: 120,
  /** a ramp's usual radius, and the straight that each must hold */
  HUB_R: 180,
  HUB_LINE: 130,
  /** a motorway may bend with this radius so near a motorway junction */
  JCT_R: 300,
  JCT_NEAR: 1500,
  /** from a city's junction to where a motorway's main line begins */
  GATE_ROOM: 700,
  /** radius of the bends into and out of a spur's loop */
  SPUR_IN: 25,
  /** straight road on each side of a station, depot or place, and their distance from the junctions */
  STATION_HALF: 50,
  DEPOT_HALF: 60,
  DEPOT_FROM: 170,
  PLACE_HALF: 45,
  PLACE_FROM: 140,
  /** between two looks for water; the first probe, the last, and how far water is followed */
  SHORE: { step: 40, from: 10, near: 520, far: 1200 },
} as const

/** Every hub ramp begins like the road's own long ramp. */
export const OFF_RAMP: Pieces = Array.from({ length: HW.ON_RN }, (_, k) => {
  const turn = (C.SEG / HW.ON_RADIUS) * Math.min(1, k / HW.ON_SN, (HW.ON_RN - k) / HW.ON_SN)
  return turn ? arc(C.SEG / turn, turn) : line(C.SEG)
})

/** A ramp that slants into its motorway so near its end and at less than this angle is merging, not crossing. */
export const MERGE = { metres: HW.MN * C.SEG, sine: Math.sin((20 * Math.PI) / 180) }

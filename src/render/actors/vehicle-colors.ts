// The paint of the traffic.
import { Color } from 'three'
import type { VehicleType } from '../../sim/traffic/car'
import { colors } from '../look/colors'

const table = (...hex: string[]): readonly Color[] => hex.map(value => new Color(value))

/** By the colour index of a car. The last two mark the car to follow, and the rival of a street race. */
const CARH = table(
  '#e8e8e6',
  '#222326',
  '#aeb3b9',
  '#8c1d24',
  '#2b4a78',
  '#f4f4f2',
  '#44484e',
  '#c9a13f',
  '#2f6b4f',
  '#e0241b',
  '#7ee02a',
)

/** Fleets have their own. */
const FLEETS: Partial<Record<VehicleType, readonly Color[]>> = {
  taxi: [new Color(...colors.taxi)],
  bus: [new Color(...colors.bus)],
  truck: table('#e9ecee', '#3a6fb0'),
  semi: table('#c0392b', '#2e5aa8', '#e0a526', '#e9ecee'),
  amb: table('#f4f4f2'),
}

export function colOf(type: VehicleType, col = 0): Color {
  const fleet = FLEETS[type]
  return fleet ? fleet[col % fleet.length] : (CARH[col] ?? CARH[0])
}

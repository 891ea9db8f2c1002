// One line of the strip at the top of the phone: which way, how far, and what to do there.
import { formatDistance } from '../../../core/figures'
import { cityMap } from '../../../map/loaded'
import type { Direction } from '../../../world/junction'
import { mapUnder, type PhoneDrive } from './drive'

export interface GuideLine {
  /** '' to a pickup, "to", "turn", "hw" or "chase"; with " wrong" after it the driver is making a mistake */
  className: string
  arrow: string
  distance: ShownDistance | null
  /** follows the distance, with a blank of its own where there is one */
  label: string
  tip: string
  /** average speed on a stretch of highway that is measured */
  chip: { className: string; text: string } | null
  /** what comes after it */
  next: { arrow: string; text: string } | null
  /** whether a bus is on time */
  status?: { text: string; tone: string }
}

export interface ShownDistance {
  value: string
  unit: string
}

export const TURN_SIGNS: Record<Direction, { arrow: string; label: string; tip: string }> = {
  R: { arrow: '↱', label: '右转', tip: '到路口向右打方向' },
  L: { arrow: '↰', label: '左转', tip: '到路口向左打方向' },
  S: { arrow: '↑', label: '直行', tip: '路口直走' },
}

/** Completes a line with what it leaves out. */
export const stripLine = (line: Partial<GuideLine> & Pick<GuideLine, 'arrow' | 'tip'>): GuideLine => ({
  className: '',
  distance: null,
  label: '',
  chip: null,
  next: null,
  ...line,
})

export const warned = (className: string, isWrong: boolean): string => (isWrong ? `${className} wrong` : className)

/** Road metres as the phone shows them: distances are longer there than they are driven. */
export const shownDistance = ({ distanceScale }: Pick<PhoneDrive, 'distanceScale'>, metres: number): ShownDistance =>
  formatDistance(metres, distanceScale)

export const kmh = ({ p }: Pick<PhoneDrive, 'p'>): number => p.v * 3.6

/** km/h; the driver is told to slow down to 30, and a little above it is let pass */
const SLOW_ENOUGH = 32

/** A turn is near, and the car too fast for it. */
export const tooFastToTurn = (sim: PhoneDrive, metres: number): boolean =>
  metres < sim.turnWarnD() && kmh(sim) > SLOW_ENOUGH

export const SLOW_DOWN = '先减速到 30 以下再拐'

/** m ahead of the car where the road's bend is looked at, and from which bend on it counts */
const BEND_AT = 120
const BEND = 0.02

/** The road under the car. On the map the world already names the street beyond the next junction. */
export function roadName(sim: Pick<PhoneDrive, 'world' | 'p'>): string {
  const map = mapUnder(sim, cityMap())
  const edge = map?.world.locate(sim.world, sim.p.z)?.edge
  return (edge && map?.queries.edge(edge)?.name) || sim.world.road
}

/** The road before the car where it goes to nothing but a place: straight on, or round a bend. */
export function roadAhead(sim: PhoneDrive, straight: string): Pick<GuideLine, 'arrow' | 'tip'> {
  const curve = sim.world.segAt(sim.p.z + BEND_AT)?.curve ?? 0
  if (Math.abs(curve) <= BEND) return { arrow: '↑', tip: straight }
  const isRight = curve > 0
  return { arrow: isRight ? '↗' : '↖', tip: `沿${roadName(sim)}前方${isRight ? '右' : '左'}转弯` }
}

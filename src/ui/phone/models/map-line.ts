// The strip on the seven-city map, where the way is planned from end to end.
import { cityMap } from '../../../map/loaded'
import { FRONT } from '../../../sim/contact/boxes'
import { type MapGuidance, mapUnder, type PhoneDrive } from './drive'
import { TOLL_SLOWLY, TOLL_TOO_FAST, tooFastForToll } from './highway-line'
import {
  type GuideLine,
  kmh,
  SLOW_DOWN,
  shownDistance,
  stripLine,
  TURN_SIGNS,
  tooFastToTurn,
  warned,
} from './strip-line'

export function mapGuideLine(sim: PhoneDrive, guide: MapGuidance | null): GuideLine | null {
  return guide && (tollLine(sim) ?? actionLine(sim, guide))
}

function actionLine(sim: PhoneDrive, { kind, dir, d, label, tip, next }: MapGuidance): GuideLine {
  const arrives = kind === 'arrive' && !dir
  // At 0 the car is turning: who speeds up out of the corner needs no warning of it.
  const isTooFast = !arrives && dir !== 'S' && d > 0 && tooFastToTurn(sim, d)
  return stripLine({
    className: warned('turn', isTooFast),
    arrow: arrives ? '⚑' : TURN_SIGNS[dir ?? 'S'].arrow,
    distance: shownDistance(sim, d),
    label: ` ${label}`,
    tip: isTooFast ? SLOW_DOWN : tip,
    next: next && { arrow: next.dir === 'end' ? '⚑' : TURN_SIGNS[next.dir].arrow, text: `然后 ${next.text}` },
  })
}

/** A toll plaza on the way, if it comes now or behind the next junction. */
function tollLine(sim: PhoneDrive): GuideLine | null {
  const map = mapUnder(sim, cityMap())
  const front = sim.p.z + FRONT
  const toll = map?.world.tollAt(sim.world, front)
  if (!map || !toll || toll.zToll <= front) return null
  const edge = map.world.locate(sim.world, toll.zToll)?.edge
  const steps = sim.nav?.plan.steps.slice(sim.nav.i, sim.nav.i + 2) ?? []
  const way = [map.world.locate(sim.world, sim.p.z)?.edge, ...steps.map(step => step.edge)]
  if (!edge || !way.includes(edge)) return null
  const gap = toll.zToll - front
  const isTooFast = tooFastForToll(kmh(sim), gap)
  return stripLine({
    className: warned('hw', isTooFast),
    arrow: '↑',
    distance: shownDistance(sim, gap),
    label: ` ${toll.name || '收费站'}`,
    tip: isTooFast ? TOLL_TOO_FAST : TOLL_SLOWLY,
  })
}

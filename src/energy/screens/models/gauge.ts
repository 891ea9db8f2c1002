// The gauge of the dashboard; null when there is none.
import { energyPercent, formatEnergyRange, reserveLabel } from '../../../ui/kit/energy/energy-texts'
import type { EnergyKind, EnergyTone, EnergyView } from '../../view'
import { rangeOf, toneOf } from './words'

export interface EnergyGaugeModel {
  visible: boolean
  kind: EnergyKind
  percent: number
  rangeLabel: string
  tone: EnergyTone
  /** refuelling or charging runs */
  filling: boolean
  /** all of it in words */
  label: string
}

export function projectEnergyGauge(view: EnergyView | null): EnergyGaugeModel | null {
  if (!view?.enabled) return null
  const percent = energyPercent(view)
  const range = view.reserve ? reserveLabel(view) : `续航 ${formatEnergyRange(view.rangeKm)}`
  return {
    visible: true,
    kind: view.kind,
    percent,
    rangeLabel: rangeOf(view),
    tone: toneOf(view),
    filling: view.session?.phase === 'running',
    label: `${view.label || '油量'} ${percent}%，${range}`,
  }
}

/*
 * Draws one energy reading from a finished model: a ring with the icon of its kind inside, then
 * percentage and range. It keeps no state and works nothing out but the ring's tone.
 */
import './energy-gauge.css'
import type { EnergyGaugeModel } from '../../../energy/screens/models/gauge'
import type { EnergyTone } from '../../../energy/view'
import { EnergyKindIcon } from '../../kit/energy/energy-icon'
import { RingGauge, type RingTone } from '../../kit/ring-gauge'

/**
 * Critical and reserve share a ring tone; only the wrapper's `tone-` class tells them apart.
 */
const RINGS: Record<EnergyTone, RingTone> = { normal: 'ok', low: 'warn', critical: 'bad', reserve: 'bad' }

/** Fuel or charge under the speed: how much there is, and how far it goes. */
export const EnergyGauge = ({ model }: { model: EnergyGaugeModel }) => (
  <div class={`energy-gauge tone-${model.tone}${model.filling ? ' filling' : ''}`} role="img" aria-label={model.label}>
    <RingGauge size="hud" value={model.percent} tone={model.filling ? 'load' : (RINGS[model.tone] ?? 'ok')}>
      <EnergyKindIcon kind={model.kind} />
    </RingGauge>
    <b>{model.percent}%</b>
    <small>{model.rangeLabel}</small>
  </div>
)

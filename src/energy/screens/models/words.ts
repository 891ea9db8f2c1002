// What all that tells of energy has in common.
import { formatEnergyRange, reserveLabel } from '../../../ui/kit/energy/energy-texts'
import type { EnergyTone, EnergyView } from '../../view'

export interface SheetButton {
  label: string
  action: string
  disabled?: boolean
  why?: string
}

export const WORDS = {
  ev: { verb: '充电', noun: '电量', station: '充电站', full: '充满', done: '已充' },
  fuel: { verb: '加油', noun: '油量', station: '加油站', full: '加满', done: '已加' },
}

/**
 * At least one minute is shown: 0.3 rounds to 0 and is lifted to 1, while 3.6 becomes 4.
 */
export const inMinutes = (minutes: number): string => `约 ${Math.max(1, Math.round(minutes))} 分钟`
/**
 * Reserve wins over whatever tone the view brings; an empty tone counts as normal.
 */
export const toneOf = ({ reserve, tone }: EnergyView): EnergyTone => (reserve ? 'reserve' : tone || 'normal')
export const rangeOf = (view: EnergyView): string =>
  view.reserve ? reserveLabel(view) : formatEnergyRange(view.rangeKm)

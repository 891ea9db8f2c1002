// Fuel or charge in one line, on the cards on which the driver waits or roams.
import type { EnergyKind, EnergyTone, EnergyView } from '../../../energy/view'
import { energyPercent, energyRouteLine, formatEnergyRange, reserveLabel } from '../../kit/energy/energy-texts'

export interface EnergyEntry {
  kind: EnergyKind
  tone: EnergyTone
  percent: number
  name: string
  levelLabel: string
  rangeLabel: string
  /** the next station on the way, on the map */
  nextStop: string
  /** of the button that shows the stations nearby */
  label: string
  action: string
  /** why the station here can't be used yet */
  guidance: string
  /** why no orders come */
  pausedNotice: string
  cancelAction: string | null
  cancelLabel: string
}

export function projectEnergyEntry(view: EnergyView | null): EnergyEntry | null {
  if (!view) return null
  const { kind, trip, near, reserve } = view
  const [name, verb] = kind === 'ev' ? ['电量', '充电'] : ['油量', '加油']
  const percent = energyPercent(view)
  const levelName = view.label || name
  const isHere = Boolean(trip?.inStation)
  const here = near.here
  return {
    kind: kind === 'ev' ? 'ev' : 'fuel',
    tone: reserve ? 'reserve' : view.tone || 'normal',
    percent,
    name: levelName,
    levelLabel: `${levelName} ${percent}%`,
    rangeLabel: reserve ? reserveLabel(view) : `续航 ${formatEnergyRange(view.rangeKm)}`,
    nextStop: energyRouteLine(view),
    label: `去${verb}`,
    action: 'energy:nearby',
    guidance: here && !here.canOpen ? here.reason : '',
    pausedNotice: trip?.paused ? (isHere ? '站内补能，已暂停新单' : `前往${verb}，已暂停新单`) : '',
    cancelAction: trip?.paused && trip.stationId ? 'energy:nav-cancel' : null,
    cancelLabel: isHere ? '取消导航' : '取消前往',
  }
}

/*
 * Turns a prepared vehicle energy record into one line of a card. It has a short form with the
 * full range alone, and a long form with pips, percent and the range left; `showLevel` decides
 * between them.
 */
import './energy-line.css'
import { clamp } from '../../../core/math'
import { EnergyKindIcon } from './energy-icon'
import type { VehicleEnergy } from './energy-texts'

const PIPS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]

/** Only an empty vehicle shows no pip. */
const litPips = (percent: number): number => (percent > 0 ? clamp(Math.round(percent / 10), 1, 10) : 0)

export function EnergyVehicleLine({ energy }: { energy: VehicleEnergy }) {
  const [full, level] = energy.kind === 'ev' ? ['满电', '电量'] : ['满箱', '油量']
  const fullRange = `${full}续航 ${energy.fullRangeLabel}`
  // The short form ignores `tone` and stays `normal`, since a colour would hint at a level that
  // isn't shown.
  if (energy.showLevel === false) {
    return (
      <div class="energy-line normal">
        <EnergyKindIcon kind={energy.kind} />
        <span>{energy.fuel ? `${fullRange} · ${energy.fuel}` : fullRange}</span>
      </div>
    )
  }
  // 26 percent lights 3 pips. 4 percent would round to 0 but is raised to 1, so a nearly empty
  // vehicle still differs from an empty one.
  const lit = litPips(energy.percent)
  return (
    <div class={`energy-line ${energy.tone}`}>
      <EnergyKindIcon kind={energy.kind} />
      <span class="pips" aria-hidden="true">
        {PIPS.map(pip => (
          <i key={pip} class={pip <= lit ? 'on' : ''} />
        ))}
      </span>
      <b>{`${level} ${energy.percent}%`}</b>
      <span>{`续航 ${energy.rangeLabel}`}</span>
      <small>{fullRange}</small>
    </div>
  )
}

/*
 * Draws one of two line pictures in a 24 by 24 box; the size is given in em, so the icon grows
 * with the text around it.
 */
import type { EnergyKind } from '../../../energy/view'

const PUMP =
  'M5 20V5.5A1.5 1.5 0 0 1 6.5 4h6A1.5 1.5 0 0 1 14 5.5V20M3.5 20h12M7.5 7.5h4v3h-4zM14 11h1.5a1.5 1.5 0 0 1 1.5 1.5V16a1.5 1.5 0 0 0 3 0V8.5L17 5.5'
const BATTERY =
  'M4.5 7h13A1.5 1.5 0 0 1 19 8.5v7a1.5 1.5 0 0 1-1.5 1.5h-13A1.5 1.5 0 0 1 3 15.5v-7A1.5 1.5 0 0 1 4.5 7zM21.5 10.5v3M11.5 9 9 12.5h4L10.5 15.5'

/** A pump or a battery, drawn in the colour of the text beside it. */
export function EnergyKindIcon({ kind }: { kind: EnergyKind }) {
  // Both paths are strokes without a fill, so `currentColor` on the stroke is enough to colour
  // them. A kind other than `ev` gets the pump.
  return (
    <svg class="energy-icon" viewBox="0 0 24 24" width="1.25em" height="1.25em" aria-hidden="true">
      <path
        d={kind === 'ev' ? BATTERY : PUMP}
        fill="none"
        stroke="currentColor"
        stroke-width="1.8"
        stroke-linecap="round"
        stroke-linejoin="round"
      />
    </svg>
  )
}

/*
 * Draws a place in a hexagon coloured by metal. `rank` is the text shown, while `place` alone
 * chooses the colours.
 */
import { useState } from 'preact/hooks'

/** Light, dark and rim of gold, silver and bronze. */
const METALS = [
  ['#ffe9a8', '#d99a1e', '#8f5d0b'],
  ['#f4f7fb', '#a3aebd', '#5b6675'],
  ['#f6c49a', '#b5682f', '#6e3812'],
]

let medals = 0

/** A pointed hexagon with a place on it. */
export function CityKingMedal({ rank, place = 0 }: { rank: number | string; place?: number }) {
  // `url(#…)` looks ids up in the whole document, so each medal needs its own; the state keeps it
  // unchanged across redraws.
  const [id] = useState(() => `medal-${++medals}`)
  // Place 2 takes silver; 0, or 4 and beyond, finds no entry and falls back to gold.
  const [light, dark, rim] = METALS[place - 1] ?? METALS[0]
  // 99 keeps size 16, 100 shrinks to 11.
  const small = String(rank).length > 2
  return (
    <svg class="rank-medal" viewBox="0 0 36 40" width="36" height="40" aria-hidden="true">
      <linearGradient id={id} x2=".4" y2="1">
        <stop stop-color={light} />
        <stop offset="1" stop-color={dark} />
      </linearGradient>
      <path d="M18 1 34.5 10.5v19L18 39 1.5 29.5v-19z" fill={rim} />
      <path d="M18 3.5 32.3 11.8v16.4L18 36.5 3.7 28.2V11.8z" fill={`url(#${id})`} />
      <text x="18" y="20.5" text-anchor="middle" dominant-baseline="central" font-size={small ? 11 : 16} fill={rim}>
        {rank}
      </text>
    </svg>
  )
}

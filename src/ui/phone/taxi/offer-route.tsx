import { useMemo } from 'preact/hooks'
import { Choice } from '../choice'
import { MapAreas, MapStreets } from '../mini-map'
import type { OfferRouteSnapshot } from '../models/offer-route'

export const SHOW_ROUTE = '在大地图上看这单的路线'

/** Units and degrees by which the car moves at once: with its mark the whole map is painted, and less can't be seen. */
const STEP = 0.5
const TURN = 3
const inSteps = (value: number, step: number): number => Math.round(value / step) * step

/** How far the passenger is, and where the ride goes; a press opens the large map. */
export function OfferRoute({ route }: { route: OfferRouteSnapshot }) {
  const { height, areas, streets, approach, trip, pick, dest, player, playerRot } = route
  const still = useMemo(
    () => (
      <>
        <MapAreas areas={areas} />
        <MapStreets look="po-map-st" streets={streets} />
        {trip && <polyline class="po-map-trip" points={trip} />}
        <polyline class="po-map-pick" points={approach} />
        {dest && <circle class="po-map-dest" cx={dest[0]} cy={dest[1]} r="15" />}
        <circle class="po-map-from" cx={pick[0]} cy={pick[1]} r="15" />
      </>
    ),
    [streets],
  )
  const place = player.map(at => inSteps(at, STEP)).join(',')
  return (
    <Choice class="po-map" action="nav:sheet" label={SHOW_ROUTE}>
      <svg class="phone-map pm-real" viewBox={`0 0 200 ${height}`} aria-hidden="true">
        {still}
        <g transform={`translate(${place}) rotate(${inSteps(playerRot, TURN)}) scale(3.4)`}>
          <circle class="pm-me" r="5.6" />
          <path class="pm-arrow" d="M0-3.4 2.7 2.7 0 1.4-2.7 2.7z" />
        </g>
      </svg>
    </Choice>
  )
}

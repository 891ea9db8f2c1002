// The small map on an order that rings: how far the passenger is, and where the ride goes. North up.

import type { MapLine, MapPoint } from '../../../map/loaded'
import type { TaxiOffer } from '../../../taxi/types'
import type { PhoneDrive } from './drive'
import {
  areasInBox,
  around,
  boundsOf,
  degrees,
  isInside,
  type MapArea,
  type MapStreet,
  onRealMap,
  phoneMapPose,
} from './map-shapes'
import { thinned } from './map-surroundings'
import { type Projection, pointsOf, textOf } from './point-text'

export interface OfferRouteSnapshot {
  height: number
  areas: MapArea[]
  streets: MapStreet[]
  /** to the passenger, and with him */
  approach: string
  trip: string
  pick: MapPoint
  dest: MapPoint | null
  player: MapPoint
  /** degrees */
  playerRot: number
}

const OFFER_MAP_HEIGHT = 100
/** m between the points of both ways */
const SPACING = 60
/** m: a short way is shown with the streets around it */
const LEAST = 600
/** Units that stay free at the sides, and above and below */
const FREE_X = 40
const FREE_Y = 36

export interface OfferPaths {
  toPick: MapLine | null
  trip: MapLine | null
}

const paths = new WeakMap<TaxiOffer, OfferPaths>()

/** Both ways of an offer, from where the car was when it rang. */
export function offerPaths(sim: PhoneDrive, offer: TaxiOffer): OfferPaths {
  let known = paths.get(offer)
  if (!known) {
    const routing = onRealMap(sim)?.routing
    const { mapPick, mapDest } = offer
    known = {
      toPick: (mapPick && routing?.pathTo(sim, mapPick, SPACING)) ?? null,
      trip: (mapPick && mapDest && routing?.pathBetween(mapPick, mapDest, SPACING)) ?? null,
    }
    paths.set(offer, known)
  }
  return known
}

interface Layout {
  project: Projection
  still: Omit<OfferRouteSnapshot, 'player' | 'playerRot'>
}

const layouts = new WeakMap<TaxiOffer, Layout | null>()

/** Laid out once; from then on only the car moves on it. */
export function projectOfferRoute(sim: PhoneDrive, offer: TaxiOffer): OfferRouteSnapshot | null {
  if (!onRealMap(sim) || !offer.mapPick) return null
  if (!layouts.has(offer)) layouts.set(offer, layOut(sim, offer))
  const layout = layouts.get(offer)
  if (!layout) return null
  const [x, y, bearing] = phoneMapPose(sim)
  return { ...layout.still, player: layout.project(x, y), playerRot: degrees(bearing) }
}

function layOut(sim: PhoneDrive, offer: TaxiOffer): Layout | null {
  const map = onRealMap(sim)!
  const { toPick, trip } = offerPaths(sim, offer)
  const [carX, carY] = phoneMapPose(sim)
  const box = toPick?.length ? boundsOf([[[carX, carY]], toPick, trip]) : null
  if (!box || !toPick) return null
  const [x0, y0, x1, y1] = box
  const metres = Math.max(
    Math.max(LEAST, x1 - x0) / (200 - FREE_X),
    Math.max(LEAST, y1 - y0) / (OFFER_MAP_HEIGHT - FREE_Y),
  )
  const middle: MapPoint = [(x0 + x1) / 2, (y0 + y1) / 2]
  const project: Projection = (x, y) => [
    100 + (x - middle[0]) / metres,
    OFFER_MAP_HEIGHT / 2 - (y - middle[1]) / metres,
  ]
  const seen = around(middle, 100 * metres + 60, 200 * metres + 60)
  const end = (line: MapLine | null) => {
    const point = line?.at(-1)
    return point ? project(point[0], point[1]) : null
  }
  return {
    project,
    still: {
      height: OFFER_MAP_HEIGHT,
      areas: areasInBox(map, seen, project, 1 / metres),
      streets: map.routing
        .overview()
        .filter(({ kind, pts }) => kind !== 'loop' && pts.some(point => isInside(point, seen)))
        .map(({ kind, pts }) => ({ kind, points: textOf(thinned(pts, project)) })),
      approach: pointsOf(toPick, project),
      trip: pointsOf(trip ?? [], project),
      pick: end(toPick)!,
      dest: end(trip),
    },
  }
}

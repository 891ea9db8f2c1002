// What stands beside the roads: energy stations, depots, the taxi's places, and where drives begin.
import { isCityId } from '../../atlas/cities'
import type { MapContent } from '../tables/content'
import type { Depot, Place, Side } from '../tables/rows'
import { grouped } from './grouped'
import type { Roads } from './roads'
import type { MapStation, StartSpot } from './types'

export const SIDES: readonly Side[] = [1, -1]
export const sideMark = (side: Side): string => (side > 0 ? '+' : '-')

export function buildSites(roads: Roads, { STATIONS, DEPOTS: depots, PLACES: places, START }: MapContent) {
  // A row without a side yields two stations, so a row `x` becomes `x+` and `x-`, in the order of
  // SIDES. The sign is added for a row with one side too. `id`, `side` and `name` must follow the
  // spread, or the row's own values would win.
  const stations: readonly MapStation[] = STATIONS.flatMap(row =>
    (row.side ? [row.side] : SIDES).map(side => ({
      ...row,
      id: row.id + sideMark(side),
      side,
      name: row.name ?? `顺路能源 · ${roads.edge(row.edge)?.name}站`,
    })),
  )
  const placeById = grouped(places, place => place.id)

  return {
    stations,
    stationsOn: grouped(stations, station => station.edge),
    depots,
    depot: (city: string): Depot | null => depots.find(depot => depot.city === city) ?? null,
    depotsOn: grouped(depots, depot => depot.edge),
    places,
    // Should two places share an id, the first in the table is the one found.
    place: (id: string): Place | null => placeById(id)[0] ?? null,
    placesIn: grouped(places, place => place.city),
    placesOn: grouped(places, place => place.edge),

    // The check comes first because START is read by city and its row is taken apart at once,
    // which would throw for an unknown name.
    start(city: string): StartSpot | null {
      if (!isCityId(city)) return null
      const [node, leg, s] = START[city]
      return { node, leg, s }
    },
  }
}

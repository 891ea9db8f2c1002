// Stations, depots and places: each needs a straight, dry stretch of its own.
import type { MapNetwork } from '../network/build'
import type { MapEdge } from '../network/types'
import type { Depot, Place } from '../tables/rows'
import { type Check, check, straightOver } from './check'

/** m between a site's end and a bridge */
const DRY = 30

const isSide = (side: unknown): boolean => side === 1 || side === -1

/**
 * The checks that all sites share. half is the site's reach on either side of c, and fromEnds the
 * least distance of c from both ends of the road. who goes straight into the message, so it brings
 * its own space if it needs one.
 */
function ground(map: MapNetwork, who: string, edge: MapEdge, c: number, half: number, fromEnds: number): void {
  check(c >= fromEnds && c <= edge.len - fromEnds, `${who}离路口太近`)
  check(straightOver(edge.pieces, c - half, c + half), `${who}前后不是直路`)
  check(!map.bridgeNear(edge.id, c, half + DRY), `${who}挨着桥`)
}

function streetOf(map: MapNetwork, who: string, site: Depot | Place): MapEdge {
  const edge = map.edge(site.edge)
  check(edge?.kind === 'street' && map.node(edge.a)!.city === site.city, `${who}不在这座城的街上`)
  return edge
}

function clearOfStations(map: MapNetwork, who: string, { edge, c }: Depot | Place, half: number): void {
  for (const station of map.stationsOn(edge)) {
    // Centre to centre, and regardless of the side: a site across the street from a station needs
    // the same distance.
    check(Math.abs(station.c - c) >= half + map.STATION_HALF, `${who}挨着加油站 ${station.id}`)
  }
}

export const stations: Check = (map, { STATIONS }) => {
  for (const { id, edge: edgeId, c, side = 1 } of STATIONS) {
    const edge = map.edge(edgeId)
    check(edge?.kind === 'street' || edge?.kind === 'prov', `${id} 不在街道或省道上`)
    check(isSide(side), `${id} 的 side 不对`)
    // Measured to the station's near end, so its whole length stays out of the straight lead at a
    // junction.
    ground(map, `${id} `, edge, c, map.STATION_HALF, map.LEAD + map.STATION_HALF)
  }
}

export const depots: Check = map => {
  for (const depot of map.depots) {
    const who = `${depot.city} 的货运仓库`
    // Compares objects, not values: of two rows for one city the lookup can give back just one, so
    // the other fails here even if it is an exact copy.
    check(map.depot(depot.city) === depot, `${who}不止一座`)
    const edge = streetOf(map, who, depot)
    check(isSide(depot.side), `${who}的 side 不对`)
    ground(map, who, edge, depot.c, map.DEPOT_HALF, map.DEPOT_FROM)
    clearOfStations(map, who, depot, map.DEPOT_HALF)
  }
}

export const places: Check = map => {
  const { PLACE_HALF, PLACE_FROM, DEPOT_HALF } = map
  for (const place of map.places) {
    const { id, name, c, side } = place
    const who = `地点 ${id}（${name}）`
    check(map.place(id) === place, `${who} id 重复`)
    const edge = streetOf(map, who, place)
    check(!edge.one, `${who}在单行道上`)
    check(isSide(side), `${who}的 side 不对`)
    check(place.kind && name, `${who}缺种类或名字`)
    ground(map, who, edge, c, PLACE_HALF, PLACE_FROM)
    clearOfStations(map, who, place, PLACE_HALF)
    check(
      map.depotsOn(edge.id).every(depot => Math.abs(depot.c - c) >= PLACE_HALF + DEPOT_HALF),
      `${who}挨着货运仓库`,
    )
    // Places may face each other across the street. On the same side their centres must be two
    // half-lengths apart, so that they touch at most.
    for (const other of map.placesOn(edge.id)) {
      check(
        other === place || other.side !== side || Math.abs(other.c - c) >= 2 * PLACE_HALF,
        `${who}和 ${other.id} 挤在同一侧`,
      )
    }
    check([0, 1, 2, 3].includes(place.area), `${who}片区 area 不对`)
    // The street on which a drive in this city begins has to stay free of places.
    const { node, leg } = map.start(place.city)!
    check(map.traverse(node, leg)?.edge !== edge, `${who}在出发点那条街上`)
  }
}

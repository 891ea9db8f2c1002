// The roads that a run can take from one city to the next: on the map, or generated ones.
import { corridor, type LinkId, type RoadKind, roadSeconds, roadSeed } from '../atlas/links'
import { mapRoute, mapRoutes } from '../atlas/map-routes'
import { saveVersion } from '../core/save-version'

/** One direction of a link on one kind of road. A run stores it whole. */
export interface FreightRoute {
  id: RoadKind
  name: string
  /** as the board shows them: "4–6" */
  minutes: string
  /** priced distance */
  km: number
  /** a light truck's, in 0.1 yuan, until `tollRoute` has converted it */
  tollMinor: number
  /** the deadline counts from this */
  dueSeconds: number
  corridorId: LinkId
  highwayName: string
  note: string
  /** of its generated road */
  seed: number
  map?: { version: number }
}

export const routes: readonly Pick<FreightRoute, 'id' | 'name'>[] = [
  { id: 'highway', name: '高速线' },
  { id: 'provincial', name: '省道线' },
]

/** The long way of a king run, through several cities. */
export const KING_ROUTE = { id: 'king', name: '王者联运' } as const

/** Set once, from the page's address, when the truck's screens arrive. */
export const freightSwitches = { mapFreight: true }

interface RoadSetting {
  freight?: { legacyRoads?: unknown }
}

/** A run on generated roads passes a toll plaza where it joins the highway, unless the player chose the old roads. */
export const entryTollFor = (career?: RoadSetting): boolean => career?.freight?.legacyRoads !== true

/** New offers lie on the map. A run ends on the roads it was taken on. */
export const mapMode = (career?: RoadSetting): boolean =>
  freightSwitches.mapFreight && career?.freight?.legacyRoads !== true

/** "4–6" */
export const minutesOf = (fastest: number, slowest = fastest): string =>
  `${Math.max(2, Math.floor(fastest / 60) - 1)}–${Math.ceil(slowest / 60)}`

export function routesFor(origin: string, destination: string, onMap = mapMode()): FreightRoute[] {
  const link = corridor(origin, destination)
  if (!link) return []
  return routes.flatMap(({ id, name }) => {
    const way = onMap ? mapRoute(origin, destination, id) : { km: link.km, seconds: roadSeconds(link, id) }
    if (!way || (id === 'highway' && !link.highwayName)) return []
    return {
      id,
      name,
      minutes: minutesOf(way.seconds),
      km: way.km,
      tollMinor: id === 'highway' ? (link.tollMinor ?? 0) : 0,
      dueSeconds: way.seconds,
      ...(onMap && { map: { version: mapRoutes.version } }),
      corridorId: link.id,
      highwayName: link.highwayName ?? '',
      note: link.note,
      seed: roadSeed(link, origin, id),
    }
  })
}

/** A king run's route has legs, and names the roads of the map that they take. */
interface RoutedRun {
  route: { id: string; legs?: readonly { id: string }[]; roads?: readonly string[]; hub?: unknown }
}

type RunRouteOptions = { only: string[]; noRing: boolean } | { avoid: ('prov' | 'corridor')[]; skip: string[] }

/** What keeps the map's route planner on the roads that a run was priced for. */
export function mapRouteOpts({ route }: RoutedRun): RunRouteOptions {
  if (route.legs) return { only: [...(route.roads ?? [])], noRing: !route.hub }
  return { avoid: [route.id === 'highway' ? 'prov' : 'corridor'], skip: ['haijiang:prov'] }
}

/** 1 highways, 2 provincial roads, 3 both. */
export const roadMask = ({ route }: RoutedRun): number =>
  (route.legs ?? [route]).reduce((mask, leg) => mask | (leg.id === 'highway' ? 1 : 2), 0)

/** Games that know only five cities would call a record with these damaged; from this version on they ask for an update. */
const LATER_IDS: readonly unknown[] = ['nanwan', 'yunhu', 'haiwan', 'wanqing', 'linghu', 'huwan']
const SEVEN_CITIES = 6

interface FreightInSave {
  v?: unknown
  career?: { freight?: unknown }
  shift?: object | null
}

const mentions = (value: unknown): boolean =>
  typeof value === 'object' && value !== null ? Object.values(value).some(mentions) : LATER_IDS.includes(value)

const mentionsNewCities = ({ career, shift }: FreightInSave): boolean =>
  mentions(career?.freight) || (!!shift && 'freight' in shift && mentions(shift.freight))

export function raiseSaveVersion(save: FreightInSave): void {
  if (mentionsNewCities(save)) saveVersion.raise(save, SEVEN_CITIES)
}

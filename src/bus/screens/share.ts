// A line and its company as cards and notes speak of them.
import type { Save } from '../../career/record'
import type { BusFigures, RoutePresentation } from '../../social/notes/career-stats'
import { initialState, routeOf, stateStar } from '../career'
import { WORLD_GENERATION } from '../config'
import { BusWorld } from '../drive/world'
import { projectBusHighlights } from '../highlights'
import { inspect } from '../inspect/save'
import { busRouteContent } from '../route-texts'
import { routeDefinition, routeIds, selectedRoute } from '../routes'

const ANY_LINE = {
  passes: false,
  passengers: '公交乘客',
  heading: '下一站，等你上车',
  lead: '进站停稳，把乘客一站站送到。',
  note: '下一班，再出发。',
}

type Source = Partial<{ routeId: string; routeName: string; passes: boolean }>

/** By the record alone, never by the line that is selected now: an old receipt keeps its own. */
function route({ routeId, routeName, passes }: Source): RoutePresentation {
  const number = routeName?.split(' ')[0]
  const id = routeId ?? (number === undefined ? '101' : routeIds.includes(number) ? number : 'unknown')
  const line = routeDefinition(id)
  if (!line) return { id, name: routeName ?? '公交线路', ...ANY_LINE }
  const { heading, lead, note } = busRouteContent[id]
  const { theme, passengers } = line
  return {
    id,
    name: routeName ?? line.route.name,
    passes: passes ?? line.passes,
    theme,
    passengers,
    heading,
    lead,
    note,
  }
}

/** Null for a save that can't be trusted. */
function figures(save: Save): BusFigures | null {
  if (!inspect(save).ok) return null
  const bus = save.career.bus ?? initialState()
  const routeId = selectedRoute(bus)
  const last = bus.lastReceipt
  const fun = last && route(last).id === routeId && last.fun
  return {
    app: 'bus',
    busRuns: bus.totals.runs,
    busComplete: bus.totals.completeRuns,
    busRoute: route({ routeId }),
    busKm: bus.totals.actualMeters / 1000,
    busStars: stateStar(routeOf(bus)),
    busMembers: routeOf(bus).cycle.activeMembers,
    busHighlight: fun ? projectBusHighlights(fun, true).shareText : '',
  }
}

/** The road of a line as a new run finds it. */
function world(routeId: string): BusWorld | null {
  const line = routeDefinition(routeId)
  return (
    line &&
    new BusWorld(line.route, {
      bridgeVersion: 1,
      tunnelVersion: 4,
      worldGenerationVersion: WORLD_GENERATION,
      energyVersion: 1,
    })
  )
}

export const busShare = { route, figures, world }
export type BusShare = typeof busShare

// What a driver collects on a line with a character: photos at its sights, and moments with its regular passengers.
import type { RouteCard, RouteProfile } from '../manifest'
import type { BusRun } from '../record'
import { eligibility, isStanding } from './docking'
import type { BusStation } from './record'
import { isActive, isInterrupted, type ServiceResult } from './result'
import type { Service } from './service'

/** Ids of the manifest's cards, in the order in which they were had. */
export interface RouteExperience {
  version: 1
  visits: string[]
  encounters: string[]
}

export interface VisitAction {
  id: string
  label: string
  done: boolean
  text: string
}

export interface ExperienceSummary {
  profile: RouteProfile
  cards: Omit<RouteCard, 'index'>[]
  /** bridges and tunnels on the legs that were served */
  landmarks: string[]
  smooth: boolean
}

/** The doors have closed at a stop: whoever is met there says his word, if anybody got on or off. */
export function served({ experience, routeSnapshot }: BusRun, station: BusStation, result: ServiceResult): void {
  if (!experience || (!station.boarded && !station.deliveredOnTime)) return
  for (const { id, index, text } of routeSnapshot.encounters ?? []) {
    if (index !== station.index || experience.encounters.includes(id)) continue
    experience.encounters.push(id)
    result.events.push({ type: 'toast', a: text, b: 'info' })
    result.checkpoint = true
  }
}

/** A photo is for those who came all the way. */
function cameByTheLine({ nextStopIndex: index, serviceLegs, legTravel, stations, cfgSnapshot }: BusRun): boolean {
  if (index === 0) return true
  const [from, to] = [stations[index - 1], stations[index]]
  const slack = cfgSnapshot.doors.longitudinalTolerance
  return (
    from.legal &&
    serviceLegs.slice(0, index - 1).every(Boolean) &&
    legTravel[index - 1].ranges.some(([start, end]) => start <= from.z + slack && end >= to.z - slack)
  )
}

/** The photo that can be taken here and now. */
export function visit(service: Service): VisitAction | null {
  const { run, p } = service
  const { experience, door } = run
  const sight = run.routeSnapshot.visits?.find(({ index }) => index === run.nextStopIndex)
  if (!sight || !experience || !isActive(run) || isInterrupted(run) || !isStanding(run, p)) return null
  const isDocked = door.phase === 'closed' ? eligibility(service, p).ok : door.phase === 'readyToClose'
  if (!isDocked || !cameByTheLine(run)) return null
  const done = experience.visits.includes(sight.id)
  return { id: sight.id, label: done ? '已留影' : sight.action, done, text: sight.text }
}

export function collect(service: Service): { ok: true; text: string } | { ok: false; reason: string } {
  const action = visit(service)
  if (!action || action.done) return { ok: false, reason: '请在观景站停稳后留影' }
  service.run.experience!.visits.push(action.id)
  return { ok: true, text: action.text }
}

export function summary({ experience, routeSnapshot: route, serviceLegs, stats }: BusRun): ExperienceSummary | null {
  if (!experience) return null
  const { stops, structures = [] } = route
  const cards = (list: 'visits' | 'encounters') =>
    (route[list] ?? [])
      .filter(({ id }) => experience[list].includes(id))
      .map(({ id, name, text }) => ({ id, name, text }))
  const passed = structures.filter(({ start, end }) =>
    serviceLegs.some((isServed, leg) => isServed && stops[leg].z < start && stops[leg + 1].z > end),
  )
  const { brake, turn, crash, scrape } = stats.events
  return {
    profile: route.profile!,
    cards: [...cards('visits'), ...cards('encounters')],
    landmarks: passed.map(({ name }) => name),
    smooth: brake + turn + crash + scrape === 0,
  }
}

// How filling up fits into a timetable: at the stations of the route, or docked at a service area with the doors closed.
import { stations, ZONE_RANGE } from '../../energy/stations'
import { stops } from '../../energy/stops'
import { key } from '../../energy/vehicles'
import type { EnergyStation, RoadRect } from '../../world/stations/station'
import { isServiceArea } from './rest-stop'
import type { BusRoom } from './sim'

/** m around the bus that are searched */
const SEARCH = { behind: 60, ahead: 2000 }
/** m before a service area's stop from which its pump is wherever the bus is: the dock decides */
const AT_HAND = 60
const ANYWHERE = 99

export const refuelling = {
  energyKey(): string {
    return key('bus', this.run.vehicleId)
  },

  energyStationsAhead(): EnergyStation[] {
    const { p, run } = this
    const found = this.world
      .energyStations(p.z - SEARCH.behind, p.z + SEARCH.ahead)
      .filter(({ venue, layoutVersion }) => venue === 'city' && layoutVersion === 2)
    const stop = run.stations[run.nextStopIndex]
    if (stop && isServiceArea(stop)) {
      const zone = { z0: p.z - 1, z1: p.z + 1, u0: -ANYWHERE, u1: ANYWHERE }
      const place = { z: stop.z - p.z < AT_HAND ? p.z : stop.z, zone, side: 1 } as const
      const id = `bus-${run.routeId}-${stop.index}`
      found.push({ id, kind: 'sa_fuel', venue: 'sa', name: `${stop.name} · 加油`, ...place })
    }
    return found.sort((a, b) => a.z - b.z)
  },

  energyRefusal(station: EnergyStation): string {
    if (this.run.door.phase !== 'closed') return '先关门再加油'
    return station.venue === 'sa' ? this.service.eligibility().reason : stations.energyRefusal.call(this, station)
  },

  energyShownBay(): RoadRect | null {
    const { here, ahead } = this.energyNearInfo()
    const next = here?.layoutVersion === 2 ? here : ahead.find(({ station }) => station?.layoutVersion === 2)?.station
    return (next && next.z - this.p.z <= ZONE_RANGE && this.energyBay(next)?.zone) || null
  },

  energyNav(id: string): boolean {
    const isFound = stops.energyNav.call(this, id)
    if (isFound) this.energyCloseList()
    return isFound
  },

  energyOrderStage(): string {
    return 'tour'
  },

  energyWarning(): string {
    const who = this.energy?.session?.venue === 'sa' ? '团客在服务区休息' : '乘客在车上等候'
    return `${who}，补能时间计入本趟用时`
  },

  /** The timetable does not wait. */
  energyIdle(): void {
    this.run.elapsedSeconds = this.t
    this.keepTime()
  },

  energyOnDuty(): boolean {
    return true
  },

  energyShowAll(): boolean {
    return true
  },

  /** What was paid stands in the fuel record, and is settled with the run. */
  energyCharge(): void {},
} satisfies BusRoom

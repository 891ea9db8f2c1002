// What careers, navigation and phone may ask of the map's world. Types only: they get the thing from `cityMap().world`.
// Questions are answered from the road that is laid and lay none; without an answer they give null or an empty list.
import type { World } from '../../world/world'
import type { MapLine, MapPosition, StreetKind } from '../loaded'
import type { Hop, StartSpot } from '../network/types'
import type { BoardRow, EndSpot, Incident, LaidDepot, Landmark, MainToll, ResumeSpot } from './records'

/** What the world of a road trip is made from. */
export interface TripStart {
  day: number
  bridgeVersion?: number
  tunnelVersion?: number
  energyVersion?: number
  energyStationVersion?: number
  taxiStationLayoutVersion?: number
  trip: { seed: number; milestone: { city: string; index: number } }
}

export interface ThingAhead {
  kind: 'hub' | 'sa' | 'toll' | 'city'
  name: string
  /** m of the map's centre line */
  d: number
}

/** A stretch of a street; its points are world X and Z. */
export interface StreetLine {
  id: string
  kind: StreetKind
  pts: MapLine
}

export interface SignalTiming {
  /** s */
  off: number
  g: number
  y: number
  cycle: number
}

/** `c` counts metres of an edge's centre line from its a end; `side` is 1 for the drive from a to b, -1 for the other. */
export interface MapWorldQueries {
  /** Makes a new `World` a road of the map. Set its `incidentDay` first. Throws where the map has no such road. */
  install<W extends World>(world: W, start: StartSpot): W
  /** the world of a road trip's leg */
  create(shift: TripStart): World
  /** As `install`; the car belongs at `RESUME_CAR`. Throws at a spot that doesn't fit, and leaves the world as it was. */
  resume<W extends World>(world: W, spot: ResumeSpot): W
  /** null where a drive can't go on: near junctions, forks, plazas and incidents, on bridges and slopes */
  resumeSpot(world: World, z: number): ResumeSpot | null
  RESUME_CAR: number

  locate(world: World, z: number): MapPosition | null
  here(world: World, z: number): { loc: MapPosition; hop: Hop } | null
  /** m of the lane line since the junction, and back */
  laneAt(edge: string, c: number, side: number): number | null
  canonAt(edge: string, s: number, side: number): number | null
  /** the first road position from `minZ` on at which that place is laid */
  zOf(world: World, edge: string, c: number, side: number, minZ?: number): number | null
  /** stretches around a place of the world */
  streetsNear(x: number, z: number, radius: number): readonly StreetLine[]

  /** `DEPOT_LEAD` m before the city's depot; throws for an unknown city */
  depotStart(city: string): StartSpot
  /** m of the lane line from the junction before it */
  depotOffset(city: string): number
  depotAt(world: World, city: string): LaidDepot | null
  DEPOT_LEAD: number

  /** the plaza whose barrier lies at most 80 m behind, or that begins within 400 m */
  tollAt(world: World, z: number): (MainToll & { zToll: number }) | null
  /** where the road begins to swing out to the next city's plaza */
  gateAhead(world: World, z: number, range: number): number | null
  /** what comes along a road between cities, the nearest first */
  ahead(world: World, z: number): readonly ThingAhead[]
  /** the green board behind the plaza of a motorway that leaves a city */
  boardAt(edge: string, fwd: boolean): readonly BoardRow[]
  /** m: the city stretch; own lane from the centre line on the motorway and at a plaza; junction to main line */
  corridor: Readonly<{ CITY: number; HW_OFF: number; PLAZA_C: number; mainStart(): number }>

  /** `mine`: the entry is the main road, as it always is for the player */
  signal(node: string, leg: number, mine: boolean): SignalTiming | null
  incidents(edge: string, day: number): readonly Incident[]
  /** nothing of that day within 30 m */
  incidentClear(edge: string, c: number, day: number): boolean
  landmarks(): readonly Landmark[]
  endSpots(): readonly EndSpot[]
  /** what its signs and boards say, beyond the names of roads and interchanges */
  signTexts(): string[]

  // For the console and for checks
  /** the home city's quarters with their centres */
  hoods(): readonly { id: string; name: string; x: number; y: number }[]
  /** @param end of a road between cities: the city stretch at that end */
  hoodOf(edge: string, end?: 'a' | 'b'): string | null
  /** the layouts that are kept, the longest unused first */
  layoutCache(): { size: number; weight: number; budget: number; ids: string[] }
}

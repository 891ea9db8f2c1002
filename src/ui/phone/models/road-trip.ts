// The phone on a road trip: where the car is and what lies ahead, and the ticket that was bought for it.

import { cityName } from '../../../atlas/cities'
import { formatClock, formatDistance, formatMinutes, formatMoney, twoDigits } from '../../../core/figures'
import { clamp } from '../../../core/math'
import type { EnergyView } from '../../../energy/view'
import { cityMap } from '../../../map/loaded'
import { CLOCK_RATE } from '../../../sim/moment'
import { catalog } from '../../../trip/catalog'
import type { Journey } from '../../../trip/record'
import { TICKET_MIN, type Ticket, ticket } from '../../../trip/ticket'
import { energyRouteLine } from '../../kit/energy/energy-texts'
import { type MapGuidance, mapUnder, type PhoneDrive } from './drive'
import { type EnergyEntry, projectEnergyEntry } from './energy-entry'
import { roadName } from './strip-line'

export interface TripTicketModel {
  no: string
  origin: string
  /** it continues an earlier one */
  renewed: boolean
  weather: string
  traffic: string
  start: string
  free: boolean
  price: string
  until: string
  phase: Ticket['phase']
  hours: string
  minutes: string
  short: string
  /** game minutes */
  grace: number
  /** percent */
  used: number
}

/**
 * An end outranks the rest: with it, nav and go are null, and tags, ahead and energyNext are
 * empty. Without it, guidance still takes away tags and go, so a card shows either the way or the
 * plain facts of the trip.
 */
export interface RoamCard {
  kind: 'roam'
  road: string
  where: string
  nav: { dest: string; at: string; left: string; span: string; chain: string[] } | null
  tags: { kind: 'km' | 'time' | 'rain' | 'snow' | 'sun'; text: string }[]
  ahead: { kind: 'hub' | 'sa' | 'toll' | 'city'; name: string; d: string }[]
  energyNext: string
  energy: EnergyEntry | null
  book: boolean
  /** the trip may end where the car stands */
  end: { name: string; kind: 'spot' | 'sa'; line: string } | null
  /** a place worth the way */
  go: { id: string; name: string } | null
}

/**
 * Game minutes in a day. The end of a ticket may lie past midnight, and dividing by this tells on
 * which day.
 */
const DAY = 1440

/**
 * The type of a shift does not declare a trip, hence the cast. A shift without one gives null,
 * which projectTripTicket takes as no road trip.
 */
export const journeyOf = (sim: Pick<PhoneDrive, 'shift'>): Journey | null =>
  (sim.shift as { trip?: Journey }).trip ?? null

/** Null outside a road trip. */
export function projectTripTicket(sim: PhoneDrive): TripTicketModel | null {
  const journey = journeyOf(sim)
  if (!journey) return null
  const { start = 0, clock } = sim.shift
  const { seq, options, price } = journey
  const { until, left, grace, phase } = ticket({ start, clock })
  // Undefined for an id that the catalog lacks. Then time?.clock equals no start, so the bare
  // clock time is printed and time.name is never touched.
  const time = catalog.time.find(({ id }) => id === options.time)
  // Rounded up before it is split, so the minutes cannot come out as 60: 125.2 left becomes 126,
  // then 2 and '06'.
  const minutes = Math.ceil(left)
  const [h, m] = [Math.floor(minutes / 60), twoDigits(minutes % 60)]
  // A ticket counts as renewed when the drive was resumed, or when it is not the first and starts
  // at another time than the chosen one. The end is named tomorrow when its day number is higher:
  // clock 1430 and until 1500 give days 0 and 1. The used share keeps one decimal, so a third
  // comes out as 33.3.
  return {
    no: String(seq).padStart(4, '0'),
    origin: cityName(options.origin),
    renewed: Boolean(sim.resumed) || (start !== time?.clock && seq > 1),
    weather: nameIn(catalog.weather, options.weather),
    traffic: nameIn(catalog.traffic, options.traffic),
    start: start === time?.clock ? `${time.name} ${formatClock(start)}` : formatClock(start),
    free: price.free,
    price: price.free ? '首趟免单' : formatMoney(price.payMinor),
    until: `${Math.floor(until / DAY) > Math.floor(clock / DAY) ? '明天' : '今天'} ${formatClock(until)}`,
    phase,
    hours: String(h),
    minutes: m,
    short: `${h}:${m}`,
    grace: Math.ceil(grace),
    used: Math.round(clamp(1 - left / TICKET_MIN, 0, 1) * 1000) / 10,
  }
}

/**
 * An id that is missing from the list is shown as it is.
 */
const nameIn = (options: readonly { id: string; name: string }[], id: string): string =>
  options.find(option => option.id === id)?.name ?? id

export function projectRoam(sim: PhoneDrive, guide: MapGuidance | null, energy: EnergyView | null): RoamCard {
  // The map under the car can be missing while cityMap() itself is loaded. Then there is no edge
  // and nothing ahead, but book stays true, as it asks only for the loaded map.
  const map = mapUnder(sim, cityMap())
  const edge = map?.world.locate(sim.world, sim.p.z)?.edge
  const end = sim.endOffer ?? null
  const entry = energyOnTheRoad(sim, energy)
  const isPlain = !end && !guide
  return {
    kind: 'roam',
    road: roadName(sim),
    where: where(sim),
    nav: end || !guide ? null : way(sim, guide, edge),
    tags: isPlain ? tags(sim) : [],
    ahead: end || !map ? [] : map.world.ahead(sim.world, sim.p.z).map(thing => ahead(sim, thing)),
    energyNext: energy && !entry && !end ? energyRouteLine(energy) : '',
    energy: entry,
    book: Boolean(cityMap()),
    end: end && { name: end.name, kind: end.kind, line: `这趟 ${km(sim)} 公里 · 到过 ${cities(sim)} 座城` },
    go: (isPlain && sim.suggest && { id: sim.suggest.id, name: sim.suggest.name }) || null,
  }
}

function where(sim: PhoneDrive): string {
  // A drive need not have locate. Without it, or without a place, the line stays empty.
  const place = sim.locate?.()
  if (!place) return ''
  // A connector or a ring lies outside one city.
  if (place.k === 'road' && place.from === place.to) return `${cityName(place.to)}城外`
  if (place.k === 'road') return `${cityName(place.from)} → ${cityName(place.to)}`
  // Whatever is neither road nor city reads as nearly there.
  return place.k === 'city' ? `${cityName(place.city)}市区` : `快到${cityName(place.city)}了`
}

export const far = ({ distanceScale }: PhoneDrive, metres: number): string => {
  const { value, unit } = formatDistance(metres, distanceScale)
  return `${value} ${unit}`
}

/** Game time that so many seconds of driving take. */
export const spanOf = (seconds: number): string => formatMinutes(Math.max(1, Math.round(seconds * CLOCK_RATE)))

function way(sim: PhoneDrive, { dest, left, secs }: MapGuidance, edge = ''): RoamCard['nav'] {
  // Driving seconds become game minutes here. The arrival adds them to the clock unrounded, while
  // spanOf rounds them and never goes below 1, so the two may differ by a fraction of a minute.
  const minutes = secs * CLOCK_RATE
  return {
    dest: dest.name,
    at: formatClock(sim.shift.clock + minutes),
    left: far(sim, left),
    span: spanOf(secs),
    chain: (sim.nav && cityMap()?.routing.chain(sim.nav.plan, sim.nav.i, edge)) ?? [],
  }
}

const ahead = (
  sim: PhoneDrive,
  { kind, name, d }: { kind: 'hub' | 'sa' | 'toll' | 'city'; name: string; d: number },
) => ({
  kind,
  name: kind === 'city' ? `到${name}` : name,
  d: far(sim, d),
})

/**
 * One decimal below 100 km and none from there on: 7.26 gives '7.3', 123.4 gives '123'. A missing
 * distance counts as 0.
 */
export const kmText = (km = 0): string => km.toFixed(km < 100 ? 1 : 0)

const km = ({ shift }: PhoneDrive): string => kmText(shift.today.km)

/**
 * Without a journey the count is 1; with one, the length of its list stands.
 */
const cities = (sim: PhoneDrive): number => journeyOf(sim)?.visited.cities.length ?? 1

function tags(sim: PhoneDrive): RoamCard['tags'] {
  return [
    { kind: 'km', text: `这趟 ${km(sim)} 公里` },
    { kind: 'time', text: `开了 ${tripDriveTime(sim)}` },
    weather(sim),
  ]
}

export function tripDriveTime(sim: PhoneDrive): string {
  // These are seconds of the odometer and are not turned into game time, unlike in spanOf: 3725 s
  // are 62 minutes, shown as 1 hour and 2 minutes.
  const minutes = Math.floor((journeyOf(sim)?.odometer.seconds ?? 0) / 60)
  const hours = Math.floor(minutes / 60)
  return hours ? `${hours} 小时 ${minutes % 60} 分` : `${minutes} 分钟`
}

function weather(sim: PhoneDrive): RoamCard['tags'][number] {
  // The storm is asked for before the rain, because a storm that also counts as rain would
  // otherwise be shown as plain rain.
  if (sim.stormy()) return { kind: 'rain', text: '雷雨' }
  if (sim.raining()) return { kind: 'rain', text: '下雨' }
  return sim.snowing() ? { kind: 'snow', text: '下雪' } : { kind: 'sun', text: '晴' }
}

/** Fuel and charge are told of only when they are low, or when the car is on its way to a station. */
function energyOnTheRoad(sim: PhoneDrive, view: EnergyView | null): EnergyEntry | null {
  // A trip without a station id is treated as none, so it cannot bring up the entry by itself.
  const pause = view?.trip?.stationId ? view.trip : null
  const isGoing = pause?.reason === 'navigation'
  const entry = projectEnergyEntry(view)
  if (!view || !entry || !(view.tone !== 'normal' || pause?.inStation || isGoing)) return null
  const station = pause?.stationName || (view.kind === 'ev' ? '充电站' : '加油站')
  // Cancelling is offered only on the way, and only while there is a route to drop: one in the
  // energy view, or a navigation that leads to a station.
  const canCancel = isGoing && Boolean(view.navTo || sim.nav?.dest.kind === 'station')
  // The entry is spread first, so the notice and the cancel fields below win over its own.
  return {
    ...entry,
    pausedNotice: pause?.inStation ? '站内补能' : isGoing ? `前往${station}` : '',
    cancelAction: canCancel ? 'energy:nav-cancel' : null,
    cancelLabel: '取消前往',
  }
}

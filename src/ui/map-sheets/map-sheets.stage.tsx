// The sheets of the map without a drive behind them: `map-sheets#place`, `#trip` or `#big`.
import { render } from 'preact'
import type { Career } from '../../career/record'
import { network } from '../../map/network/build'
import { requireMap } from '../../sim/map-drive'
import { driveFrom } from '../../sim/on-map/guided-drive.fixture'
import { bookPlaces } from '../../taxi/map/road-book'
import { kerbOf, mapShift, take } from '../../taxi/map/shift.fixture'
import { MapSheet } from './big-map/map-sheet'
import { projectMapSheet } from './big-map/project'
import { sheetFit } from './big-map/view'
import { projectTaxiBook } from './road-book/place-book'
import { RoadbookView } from './road-book/road-book'
import { projectTripBook } from './road-book/trip-book'

/**
 * Every second place gets an entry, starting with the second, so the book has both dark and lit
 * dots. The key alone lights a place; the 1 isn't read.
 */
function placeBook() {
  const { sim } = mapShift('linchuan', { career: { roads: { 人民路: 7 } } })
  sim.career.places = Object.fromEntries(bookPlaces('linchuan').flatMap(({ id }, i) => (i % 2 ? [[id, 1]] : [])))
  return projectTaxiBook(sim, requireMap())
}

/**
 * The cast covers a career that has just the fields given here. The null stands where the
 * controller passes the painting, so the page is drawn without it.
 */
function tripBook() {
  const career = { trip: { totals: { km: 120 }, footprint: { cities: ['haizhou'], roads: ['linhai:hw'] } } } as Career
  const { sim } = driveFrom(network().start('linchuan')!, { career })
  Object.assign(sim.shift, {
    trip: { odometer: { seconds: 4000 }, visited: { cities: ['linchuan'], roads: ['linhai:prov'] } },
  })
  sim.navTo('city:yunhu')
  return projectTripBook(sim, requireMap(), null)
}

/**
 * Answers `size` alone: each one fits the map anew and renders into the same host. Panning,
 * zooming and closing are ignored.
 */
function showBigMap(host: HTMLElement): void {
  const { sim } = mapShift()
  take(sim, kerbOf('海州站', 'haizhou'))
  function draw(action: string): void {
    const [verb, width, height] = action.split(':')
    const size = [Number(width), Number(height)] as const
    if (verb !== 'size') return
    render(<MapSheet snapshot={projectMapSheet(sim, 'pax', sheetFit(sim, size), size)!} onAction={draw} />, host)
  }
  // The sheet can't measure itself before it is rendered, so the first size is made up.
  draw('size:360:480')
}

/**
 * `#big` and `#trip` are told apart by the hash; anything else shows the places.
 */
export default function stage(host: HTMLElement): void {
  const which = location.hash.slice(1)
  if (which === 'big') showBigMap(host)
  else render(<RoadbookView snapshot={which === 'trip' ? tripBook() : placeBook()} onAction={() => {}} />, host)
}

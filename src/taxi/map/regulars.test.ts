/*
 * Checks that regulars with a city or a route have real places on the map, are offered there and
 * can be driven. The first test goes through the episodes of each one, with two sets of past
 * choices, and asks who calls. The second draws offers until the regular is the passenger, then
 * rides to the bill.
 */
import { expect, test } from 'vitest'
import { HOME_CITY } from '../../atlas/cities'
import { installTexts } from '../passengers/texts/install'
import { REGULARS, regEp } from '../regulars/regulars'
import { placeFor } from './places'
import { driveTo, mapShift } from './shift.fixture'

installTexts()

test.each(REGULARS.filter(({ city, route }) => city || route))(
  '$id waits at places of the map, and is offered there',
  regular => {
    const { id, city, route, eps } = regular
    for (const f of [{}, { 2: 'stay' }]) {
      for (const ep of eps.keys()) {
        const { at, dest, dir, h } = regEp(regular, { ep, f })!
        // A regular with a city rides inside it; one with a route leaves from home on the way out
        // and from the route's far city otherwise.
        const from = city ?? (dir === 'out' ? HOME_CITY : route!)
        const to = city ?? (dir === 'out' ? route! : HOME_CITY)
        expect([placeFor(at!, from)?.name, placeFor(dest, to)?.name]).toEqual([at, dest])

        const { sim } = mapShift(from, { career: { regs: { [id]: { ep, f, last: -1, reunions: 0 } } } })
        // A local has his turn once the ride home has been offered.
        if (city) sim.shift.taxiMap!.ret = { city, n: 0 }
        expect(sim.regularsNow(h?.[0] ?? 20, dir === 'back').map(call => call.regular.id)).toContain(id)
      }
    }
  },
)

test.each(REGULARS.filter(({ city, route }) => city || route))('$id calls, and is driven', regular => {
  const { id, city, route } = regular
  const { h, dir, dest } = regEp(regular, { ep: 0 })!
  const from = city ?? (dir === 'out' ? HOME_CITY : route!)
  const { sim } = mapShift(from, { career: { grow: 1e6 }, shift: { clock: (h?.[0] ?? 20) * 60 } })
  sim.shift.today.trips = 1
  // Offers are drawn until this regular turns up; the cap ends a hopeless search.
  for (let tries = 0; tries < 2000 && sim.offer?.pax.reg?.id !== id; tries++)
    Object.assign(sim, { offer: sim.makeOffer() })
  expect(sim.offer?.mapDest?.name).toBe(dest)
  sim.accept()
  driveTo(sim, 'bill')
  expect(sim.career.regs![id]).toMatchObject({ ep: 1 })
})

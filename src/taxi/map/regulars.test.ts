import { expect, test } from 'vitest'
import { HOME_CITY } from '../cities'
import { installTexts } from '../passengers/texts/install'
import { REGULARS, regEp } from '../regulars'
import { placeFor } from './places'
import { mapShift } from './shift.fixture'

installTexts()

test.each(REGULARS.filter(({ city, route }) => city || route))(
  '$id waits at places of the map, and is offered there',
  regular => {
    const { id, city, route, eps } = regular
    for (const f of [{}, { 2: 'stay' }]) {
      for (const ep of eps.keys()) {
        const { at, dest, dir, h } = regEp(regular, { ep, f })!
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

/*
 * Checks which pool of lines a passenger speaks from when his kind, the car, the weather, the roof
 * and the driver's tier compete. Each case starts a trip through riding and compares the chosen
 * pool by identity, so similar wording elsewhere doesn't pass. The last tests count remarks over
 * time.
 */
import { expect, test } from 'vitest'
import type { Career } from '../../career/record'
import type { Sim } from '../../sim/sim'
import { coast, dayShift, drive, EmptyRoadSim, StraightWorld, testOptions } from '../../sim/test-drive.fixture'
import { carById } from '../garage/cars'
import { L } from '../talk/lines'
import { VEHICLE_CHAT, vehicleDialoguePool } from './car-talk'
import { kindOf } from './passenger-kinds'
import { STAR_GREET } from './talk'
import { installTexts } from './texts/install'

installTexts()

interface Setting {
  roofOpen?: boolean
  rain?: boolean
  grow?: number
}

/** The second ride of a shift, with the meter started; and all that is said on it. */
function riding(car: string, kind: string, { roofOpen, rain = false, grow = 0 }: Setting = {}) {
  const said: string[] = []
  // The seed and the straight empty road keep the traffic and the map from influencing what is
  // said.
  const sim: Sim = new EmptyRoadSim(
    testOptions(1, {
      world: new StraightWorld(1),
      car: carById(car),
      career: { grow } as Career,
      shift: dayShift({ roofOpen }),
      emit: (type, ...[text]) => void (type === 'say' && said.push(text as string)),
    }),
  )
  sim.raining = () => rain
  // Without a service multiplier a car for groups can't switch to the party lines, whatever the
  // drawn offer held.
  Object.assign(sim, { offer: { ...sim.makeOffer()!, hwy: '', km: 5, serviceMultiplier: undefined } })
  // The top tier's greeting needs trips % 3 to be 1, so with 0 it could not come up.
  sim.shift.today.trips = 1
  sim.offer!.pax.tag = kindOf(kind)
  sim.accept()
  const order = sim.order!
  order.stage = 'ready'
  sim.startTrip()
  // No question and no song may take the place of a remark.
  order.qMax = 0
  order.songPlanned = false
  return { sim, order, said }
}

/**
 * Read only after the texts are installed; before that, each of these would be undefined.
 */
const { c1, gtOpen, gtClosed, gtRainOpen, gtOpenTired, quiet, spaceKid, business, gtFast, gtHighway } = VEHICLE_CHAT

// A grow of 1e6 reaches the tier that STAR_GREET needs. A hurried passenger gets no ordinary car
// line, yet rain on the convertible still reaches him, since the pool for roof and weather ignores
// his kind.
test.each<[string, string, Setting, unknown]>([
  ['c1', 'elder', {}, c1!.greet],
  ['c1', 'elder', { rain: true }, L.elderGreet],
  ['c1', 'normal', { rain: true }, L.rainGreet],
  ['c1', 'hurry', {}, L.hurryGreet],
  ['c1', 'tired', {}, L.tiredGreet],
  ['c1', 'neighbor', { grow: 1e6 }, STAR_GREET],
  ['c1', 'hurry', { grow: 1e6 }, L.hurryGreet],
  ['c4', 'elder', { grow: 1e6 }, L.elderSport],
  ['c5', 'kid', {}, spaceKid!.greet],
  ['c7', 'boss', {}, business!.greet],
  ['c8', 'normal', {}, gtClosed!.greet],
  ['c8', 'normal', { roofOpen: true }, gtOpen!.greet],
  ['c8', 'tired', { roofOpen: true }, gtOpenTired!.greet],
  ['c8', 'tired', {}, quiet!.greet],
  ['c8', 'hurry', { roofOpen: true, rain: true }, gtRainOpen!.greet],
])('in %s a passenger of the kind %s, with %j, has his greeting', (car, kind, setting, pool) => {
  const { sim, order } = riding(car, kind, setting)
  // Otherwise a misspelt group could match a greeting that is undefined too.
  expect(pool).toBeDefined()
  expect(sim.greetPool(order)).toBe(pool)
})

// Cruising starts at 60 and too fast lies above 120, so 59 falls back to the closed roof. On the
// ramp the speed counts as 0, whatever it is.
test.each([
  ['hw', 130, gtFast],
  ['hw', 100, gtHighway],
  ['hw', 59, gtClosed],
  ['ramp', 100, gtClosed],
])('the convertible on "%s" at %i km/h', (hz, kmh, group) => {
  const { sim, order } = riding('c8', 'normal')
  Object.assign(sim, { hz })
  sim.p.v = kmh / 3.6
  expect(vehicleDialoguePool(sim, order, 'ride')).toBe(group!.ride)
})

test('every third remark is about the car', () => {
  const { sim, order } = riding('c1', 'student')
  const keys = Array.from({ length: 5 }, () => sim.rideTopic(order).key)
  expect(keys).toEqual(['vehicle', 'chat', 'chat', 'vehicle', 'chat'])
})

test('a passenger remarks on a long stand without a reason, but not at his destination', () => {
  const remarks = (toGo: number) => {
    const { sim, order } = riding('c1', 'normal')
    // Both runs stand equally long; only the distance left differs, and 25 already counts as being
    // there.
    order.destZ = sim.p.z + toGo
    drive(sim, 25, coast)
    return order.passengerIdleChat!.cursor
  }
  expect([remarks(500), remarks(25)]).toEqual([1, 0])
})

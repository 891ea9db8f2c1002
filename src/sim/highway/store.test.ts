/*
 * Puts a taxi with a passenger at the shop door of a service area and asks the simulation what the
 * phone shows and whether a purchase succeeds. The cases move the car, the order or the shift away
 * from that ready state. Messages land in `said` in the order they are emitted, so a test can
 * check their sequence too.
 */
import { expect, it } from 'vitest'
import type { TaxiOrder } from '../../taxi/types'
import type { World } from '../../world/world'
import type { Sim, SimOptions } from '../sim'
import { dayShift, highwayRoad, testDrive } from '../test-drive.fixture'

/** A highway run that passes through a service area, and where its plaza begins. */
function serviceArea(): { world: World; plaza: number } {
  const { world, route } = highwayRoad()
  return { world, plaza: route.sa!.zPlaza0 }
}

/** At the door, with a passenger; what he and the phone say is kept. */
function atDoor(options: Partial<SimOptions> = {}): { sim: Sim; said: unknown[] } {
  const said: unknown[] = []
  const { world, plaza } = serviceArea()
  // An event without text is kept by its type, which is why a bare 'phone' ends the list after a
  // purchase.
  const emit = (...[type, text]: unknown[]) => void said.push(text ?? type)
  const sim = testDrive(1, { world, emit, shift: dayShift({ energyVersion: 1 }), ...options })
  Object.assign(sim.p, { z: plaza + 120, x: 4, v: 0.2 })
  sim.order = { stage: 'trip', pax: { name: '小林' }, comfort: 95 } as TaxiOrder
  said.length = 0
  return { sim, said }
}

// The door zone runs from 105 to 135 m along the plaza, and the phone shows the shop from 6 m
// before it to 3 m behind. So 95 gives null, 100 a hint, 137 "passed" and 139 null again. An empty
// reason means that one can buy.
it.each<[string, Partial<Sim['p']> & { along?: number }, reason: string | null]>([
  ['at the door', {}, ''],
  ['10 m before it', { along: 95 }, null],
  ['5 m before it', { along: 100 }, '再往前 5 米到便利店门口'],
  ['just behind it', { along: 137 }, '已过便利店'],
  ['4 m behind it', { along: 139 }, null],
  ['still rolling', { v: 0.4 }, '先停稳'],
  ['in the left lane', { x: 1.5 }, '靠右停到便利店门口'],
])('a taxi %s', (_, { along = 120, ...more }, reason) => {
  const { sim } = atDoor()
  Object.assign(sim.p, more, { z: sim.p.z - 120 + along })
  expect(sim.storeView()?.reason ?? null).toBe(reason)
  expect(sim.storeBuy('water')).toBe(reason === '')
})

it('something shared is paid by the shift, cheers the passenger, and happens once a ride', () => {
  const { sim, said } = atDoor()
  // Base prices times the shift's factor, rounded to whole yuan: 15 becomes 17 and 12 becomes 13,
  // which takes a factor from 1.1 to just under 1.125.
  expect(sim.storeView()!.items.map(item => item.priceLabel)).toEqual(['¥3.0', '¥9.0', '¥11.0', '¥17.0', '¥13.0'])
  // An unknown id must not use up the ride's one treat, or the coffee below would fail.
  expect(sim.storeBuy('tea')).toBe(false)
  expect(sim.storeBuy('coffee')).toBe(true)
  expect(said).toEqual(['这杯咖啡来得正好，谢谢师傅！', '和乘客一起喝了咖啡 · 舒适度 +15', 'phone'])
  // 95 + 15 is capped at 100; the 13 yuan go to the shift's store spending.
  expect([sim.order!.comfort, sim.shift.today.store]).toEqual([100, 13])
  expect(sim.storeBuy('water')).toBe(false)
  expect(sim.storeView()).toMatchObject({ note: '这一单已经和乘客一起吃喝过了', items: [] })
})

it('everyone pays the same in a daily challenge', () => {
  const { sim } = atDoor()
  sim.shift.daily = { key: 20260101, seed: 1, name: '', h0: 8, n: 0, e: 0, today: true }
  expect(sim.storeView()!.items.map(item => item.priceLabel)).toEqual(['¥3.0', '¥8.0', '¥10.0', '¥15.0', '¥12.0'])
})

it('nobody shops alone, nor while he refuels', () => {
  const { sim } = atDoor()
  sim.energy!.stranded = { seq: 1, clock: 600 }
  expect(sim.storeView()).toMatchObject({ ready: false, reason: '补能中' })
  // Without an order there is no catalogue, so the view vanishes instead of giving a reason.
  sim.order = null
  expect(sim.storeView()).toBeNull()
})

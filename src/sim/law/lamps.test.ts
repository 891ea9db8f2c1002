/*
 * Checks the headlamps against the clock, flashed signals, oncoming cars and drivers who lose
 * their temper. Each case starts from evening(), whose sim writes what it emits into told. Time
 * passes through drive(), or by setting sim.t where only the gaps between urgings count.
 */
import { expect, it } from 'vitest'
import type { Career } from '../../career/record'
import type { TaxiOrder } from '../../taxi/types'
import type { SimOptions } from '../sim'
import { brake, dayShift, drive, straightDrive, trafficCar } from '../test-drive.fixture'
import type { OncomingCar } from '../traffic/car'

function evening(options: Partial<SimOptions> = {}, clock = 1200) {
  const told: string[] = []
  const emit = (...[type, text]: unknown[]) => void told.push(type === 'toast' ? String(text) : String(type))
  const sim = straightDrive({ shift: dayShift({ clock, end: 1e4 }), emit, ...options })
  return { sim, told }
}
const someoneComes = (z: number) => ({ z, x: -7, v: 0, len: 4.5, it: null }) as unknown as OncomingCar

// On from 18.5 h, off from 6.3 h: 18:29 is 18.48 and too early, 6:18 is exactly 6.3 and no longer
// below it.
it.each([
  [18 * 60 + 29, 0],
  [18 * 60 + 30, 1],
  [6 * 60 + 17, 1],
  [6 * 60 + 18, 0],
])('at minute %i the lamps are %i', (clock, lamp) => {
  expect(evening({}, clock).sim.signalState.lamp).toBe(lamp)
})

it('one flash asks nobody, and that is told once for ever; two ask the car ahead to move over', () => {
  const career = {} as Career
  const { sim, told } = evening({ career })
  const car = trafficCar({ z: 60, v: 5 })
  sim.cars = [car]
  // The first two flashes each run out after 1.2 s, but the tip is spent on the first. The third
  // and fourth lie 0.5 s apart and make a double one.
  for (const pause of [2, 2, 0.5, 0]) {
    sim.flash()
    expect(sim.beam()).toBe(2)
    drive(sim, pause, brake)
  }
  expect(told.filter(text => text.includes('闪一下'))).toHaveLength(1)
  expect(told.filter(text => text.includes('让道了'))).toHaveLength(1)
  expect(career.flash2Tip).toBe(true)
  expect(car.tx).toBe(0)
})

it('the entertainment handling dips for those who come, the real one costs the bonus for lawful driving', () => {
  const order = () => ({ stage: 'trip', flags: {}, pax: { tag: { mul: 1 } } }) as unknown as TaxiOrder
  const easy = evening().sim
  easy.order = order()
  // The other car stands and the brake is held, so it stays within the 150 m that count as
  // meeting.
  easy.onc = [someoneComes(easy.p.z + 142)]
  easy.setHi()
  drive(easy, 2, brake)
  expect([easy.beam(), easy.lawful(easy.order)]).toEqual([1, true])

  const { sim, told } = evening({ career: { steerReal: true } as Career })
  sim.order = order()
  sim.onc = [someoneComes(sim.p.z + 142)]
  sim.setHi()
  // 4 s exceed the 1.5 s forgiven; the flag set then keeps the toast from coming again.
  drive(sim, 4, brake)
  expect([sim.beam(), sim.lawful(sim.order)]).toEqual([2, false])
  expect(told.filter(text => text.includes('没有守法奖励'))).toHaveLength(1)
})

it('who is urged again and again may lose his temper, but only by real urging', () => {
  const { sim } = evening()
  const car = trafficCar({ z: 60 })
  // A draw of 0.35 lies between 30 % and 40 %, so only the sixth urging angers him; the one at 1 s
  // follows too soon to count.
  sim.chance = () => 0.35
  const angry = [0, 1, 4, 8, 12, 16].map(t => {
    sim.t = t
    return sim.urgeAhead(car, 'horn')
  })
  // 0 %, not counted, 10, 20, 30 and 40 %.
  expect(angry).toEqual([false, false, false, false, false, true])
  expect([sim.rage?.car, sim.rage?.by]).toEqual([car, 'horn'])
  sim.rageEnd()
  Object.assign(sim.eventState, { hasRaged: false })
  sim.t = 40
  // After 24 s of quiet the count starts again at 1.
  expect(sim.urgeAhead(car, 'horn')).toBe(false)
  expect(sim.signalState.urges).toBe(1)
})

it('a car in the left lane makes way to the right only, and a bus never to the left', () => {
  const { sim } = evening()
  const asked = (more: object) => {
    const car = trafficCar({ z: 60, ...more })
    sim.cars = [car]
    sim.yieldAhead(car)
    return car.tx
  }
  expect(asked({ x: -3.5 })).toBe(0)
  for (let i = 0; i < 5; i++) expect(asked({ x: 0, type: 'bus' })).toBe(3.5)
})

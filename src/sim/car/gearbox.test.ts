/*
 * Drives a car through pedal and lever inputs and compares the gear with the log of toast texts
 * and other event types that `emit` received.
 */
import { expect, it } from 'vitest'
import type { TaxiOrder } from '../../taxi/types'
import { brake, coast, drive, gas, straightDrive } from '../test-drive.fixture'

function car(kmh: number) {
  const heard: unknown[] = []
  const sim = straightDrive({ emit: (type, ...values) => heard.push(type === 'toast' ? values[0] : type) })
  sim.p.v = kmh / 3.6
  return { sim, heard }
}

it('a gear wished on the way engages once the car stands', () => {
  const { sim, heard } = car(10)
  // 10 km/h is 2.8 m/s, above the 0.8 at which the lever shifts at once; the repeated wish adds no
  // second toast.
  sim.setGear('R')
  sim.setGear('R')
  expect([sim.p.gear, heard]).toEqual(['D', ['先踩刹车停下来，停稳就挂上 R']])
  drive(sim, 2, brake)
  expect([sim.p.gear, heard.at(-1)]).toEqual(['R', 'sfx'])
})

it.each([
  ['the accelerator', (sim: ReturnType<typeof car>['sim']) => drive(sim, 0.1, gas)],
  ['the lever', (sim: ReturnType<typeof car>['sim']) => sim.setGear('D')],
])('%s takes the wish back', (_, act) => {
  const { sim } = car(10)
  sim.setGear('R')
  act(sim)
  drive(sim, 3, brake)
  expect(sim.p.gear).toBe('D')
})

it('passengers at the doors hold lever and car', () => {
  const { sim, heard } = car(0)
  sim.order = { stage: 'board' } as TaxiOrder
  // This drive must come before the lever: `gearBox` records the lock that `setGear` then reads.
  drive(sim, 1, gas)
  sim.setGear('R')
  expect([sim.p.gear, sim.p.z, heard]).toEqual(['D', 30, ['乘客上下车呢，等一下再换挡']])
})

it('the way back is explained once, and never to someone who knows it', () => {
  const { sim, heard } = car(0)
  // Letting go resets the count, so two presses of 1.7 s stay below 1.8 s each instead of adding
  // up.
  drive(sim, 1.7, brake)
  drive(sim, 0.1, coast)
  drive(sim, 1.7, brake)
  expect(heard).toEqual([])
  drive(sim, 4, brake)
  expect(heard).toEqual(['要倒车：点一下刹车旁边的 R 挡，再踩油门'])
  const expert = car(0)
  expert.sim.setGear('R')
  expert.sim.setGear('D')
  drive(expert.sim, 4, brake)
  expect(expert.heard).toEqual(['sfx', 'sfx'])
})

/*
 * Checks the speed formulas by number: the pull over the last stretch, its extra energy use, and
 * the motorway speeds of the cars in the garage.
 */
import { expect, it } from 'vitest'
import { CARS, carById } from '../../taxi/garage/cars'
import { boostExtra, boostNet, boostTop, hwTarget, hwTopOf, speedDrainOf } from './top-speed'

const free = Number.POSITIVE_INFINITY

/** Seconds at full throttle between two shares of the top speed. */
function seconds(from: number, to: number): number {
  const [D, V] = [3, 30]
  const T = boostTop(D, V, free)
  let t = 0
  // Adds up the acceleration in steps of 0.01 s. The pull fades to nothing at 1.05 × T, so `to`
  // has to stay below that or the loop hardly ends.
  for (let v = from * T; v < to * T; t += 0.01) v += 0.01 * (boostNet(v, D, V) + boostExtra(v, D, V, free, T))
  return t
}

it('the last stretch takes its time', () => {
  expect(seconds(0.95, 1)).toBeCloseTo(6.5, 0)
  expect(seconds(0.95, 1.04)).toBeCloseTo(21.5, 0)
})

it('a hard limit stretches as well, and fades out at its end', () => {
  const [D, V, cap] = [2, 30, 15]
  expect(boostTop(D, V, cap)).toBe(cap)
  expect(boostExtra(0.94 * cap, D, V, cap, cap)).toBe(0)
  // At the limit the plain drive gives 1.12 m/s², and the stretch leaves about 0.59 of it.
  expect(boostNet(cap, D, V) + boostExtra(cap, D, V, cap, cap)).toBeGreaterThan(0)
  const end = 1.05 * cap
  expect(boostNet(end, D, V) + boostExtra(end, D, V, cap, cap)).toBeCloseTo(0)
})

it('energy use rises over the stretch only', () => {
  const shares = [0.95, 1, 1.05, 2]
  expect(shares.map(x => speedDrainOf(x * 30, 30, true))).toEqual([1, expect.closeTo(1.125), expect.closeTo(1.5), 1.5])
  expect(speedDrainOf(40, 30, false)).toBeCloseTo(1.2)
})

it('on the motorway every car reaches its target', () => {
  // `hwTopOf` picks the `V` at which drag eats up the drive at the target speed, so `boostTop`
  // gives that target back.
  const kmh = CARS.map(car => Math.round(boostTop(car.acc, hwTopOf(car), free) * 36) / 10)
  expect(kmh).toEqual([127.8, 136.8, 142.2, 149.4, 136.8, 136.1, 142.8, 201])
  expect(hwTarget(carById('c8'), true) * 3.6).toBeCloseTo(145.8)
})

/*
 * Composes a small class from two tables and checks that a subclass can override an operation and
 * call super, and that a name clash throws.
 */
import { expect, test } from 'vitest'
import { compose, type Operations } from './compose'

class Car {
  speed = 10
}
interface Car extends Operations<typeof rooms> {}

const handling = {
  faster(by: number): number {
    this.speed += by
    return this.speed
  },
} satisfies ThisType<Car>

const naming = {
  get label(): string {
    return `${this.speed} m/s`
  },
} satisfies ThisType<Car>

const rooms = [handling, naming] as const
compose(Car, ...rooms)

class Truck extends Car {
  override faster(by: number): number {
    // With 4, the composed operation adds 2 to the initial 10 and returns 12.
    return super.faster(by / 2)
  }
}

test('a variant overrides an operation and reaches the one it replaces', () => {
  const truck = new Truck()
  expect(truck.faster(4)).toBe(12)
  expect(truck.label).toBe('12 m/s')
  expect(Object.keys(truck)).toEqual(['speed'])
})

test('two tables may not claim one name', () => {
  // The prototype already holds this name from the call above, so one new table is enough to
  // clash.
  expect(() => compose(Car, { faster: () => 0 })).toThrow('faster')
})

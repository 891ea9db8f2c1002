/*
 * Times simulation steps at a junction with the same brake input throughout and gives their mean
 * in µs; placing the car and filling the road are done before the clock starts.
 */
import { brake, TICK } from '../../src/sim/test-drive.fixture'
import { atJunction } from '../../src/sim/traffic/city-tour.fixture'
import type { Figure } from '../figures'

export const junctionFigures: Figure[] = [
  {
    name: 'simulation step at a two-way junction',
    unit: 'µs',
    measure() {
      // Two cycles of its light, in the rush hour.
      const steps = 112 / TICK
      const { sim } = atJunction(5, { before: 2, x: 0, phase: 40 })
      sim.fillRoad()
      const start = performance.now()
      for (let step = 0; step < steps; step++) sim.step(TICK, brake)
      return ((performance.now() - start) * 1000) / steps
    },
  },
]

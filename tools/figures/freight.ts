/*
 * Times the truck's steps, its checkpoint and the inspection of its save, and weighs the save and
 * the port depot. The depot is shown in a page; the rest is driven by TestHaulier without one.
 * underWay gives the checkpoint and the save the same starting point, and wrapping it in once lets
 * two figures use one save.
 */
import { once } from '../../src/core/memo'
import { steerTruck } from '../../src/freight/drive/pilot.fixture'
import { hauling, TestHaulier } from '../../src/freight/haulier.fixture'
import { inspect } from '../../src/freight/inspect/save'
import type { Figure } from '../figures'
import { freightScenes } from '../scenes/freight'
import { sceneFigures } from './scene-weight'

/** 20 km into a run on generated roads, in traffic; the last checkpoint lies half a minute back. */
function underWay(): TestHaulier {
  const driver = new TestHaulier(
    hauling({ legacyRoads: true }, ({ km }) => km > 20),
    false,
  )
  // Stores as the run passes 12, 14, 16 and 18 km, so that it carries earlier checkpoints when it
  // stops beyond 20.
  for (const km of [12, 14, 16, 18]) driver.until(({ run }) => run.km > km).stored()
  return driver.until(({ run }) => run.km > 20)
}

const saved = once(() => underWay().stored())

function ms(work: () => unknown): number {
  const begun = performance.now()
  work()
  return performance.now() - begun
}

/** µs, without the test driver's own looks: they cost half as much again. */
function driveStep(legacyRoads?: true): number {
  const { sim } = new TestHaulier(
    hauling({ legacyRoads, selected: 'freight_heavy' }, undefined, 'provincial'),
    false,
  ).until(({ run }) => run.km > 1)
  const { step } = sim
  const steps = 6000
  let spent = 0
  // The replaced step puts the clock round the simulation alone while steerTruck goes on calling
  // sim.step as usual. The original was taken off its object, so call has to give it sim again.
  // 300 ms spent over 6000 steps would come out as 50 µs.
  sim.step = (dt, input) => {
    spent += ms(() => step.call(sim, dt, input))
  }
  for (let n = 0; n < steps; n++) steerTruck(sim)
  return (spent * 1000) / steps
}

export const freightFigures: Figure[] = [
  { name: "truck's step on the map", unit: 'µs', measure: () => driveStep() },
  { name: "truck's step on generated roads", unit: 'µs', measure: () => driveStep(true) },
  ...sceneFigures("truck's port depot", freightScenes['freight-heavy']),
  {
    name: "truck's checkpoint after 20 km",
    unit: 'ms',
    measure() {
      const { sim } = underWay()
      return ms(() => sim.snapshot())
    },
  },
  { name: "truck's save after 20 km", unit: 'kB', measure: () => JSON.stringify(saved()).length / 1000 },
  {
    name: "truck's save inspected",
    unit: 'ms',
    measure() {
      // Fetched before the clock starts, or the drive of 20 km could be counted as inspection.
      const save = saved()
      return ms(() => inspect(save))
    },
  },
]

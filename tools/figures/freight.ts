import { once } from '../../src/core/memo'
import { hauling, TestHaulier } from '../../src/freight/haulier.fixture'
import { inspect } from '../../src/freight/inspection/save'
import type { Figure } from '../figures'

/** 20 km into a run on generated roads, in traffic; the last checkpoint lies half a minute back. */
const underWay = once(() => {
  const driver = new TestHaulier(
    hauling({ legacyRoads: true }, ({ km }) => km > 20),
    false,
  )
  for (const km of [12, 14, 16, 18]) driver.until(({ run }) => run.km > km).stored()
  return driver.until(({ run }) => run.km > 20)
})

function ms(work: () => unknown): number {
  const begun = performance.now()
  work()
  return performance.now() - begun
}

export const freightFigures: Figure[] = [
  {
    name: "truck's checkpoint after 20 km",
    unit: 'ms',
    measure() {
      const { sim } = underWay()
      return ms(() => sim.snapshot())
    },
  },
  { name: "truck's save after 20 km", unit: 'kB', measure: () => JSON.stringify(underWay().stored()).length / 1000 },
  {
    name: "truck's save inspected",
    unit: 'ms',
    measure() {
      const save = underWay().stored()
      return ms(() => inspect(save))
    },
  },
]

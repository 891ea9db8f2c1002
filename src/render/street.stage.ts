// The street as the driver sees it. The hash says which: #seed=1&z=30&hour=10&level=0, any figure of the weather (wet, gloom,
// storm, snowCover), turn=1 for navigation to the right and -1 to the left, beam=2 for high beams. Page tests drive on.

import type { Career } from '../career/record'
import { newToday } from '../career/today'
import { rng } from '../core/random'
import { deviceClock } from '../shell/clock'
import { createPackages } from '../shell/packages/packages'
import { SKY_PICTURES } from '../shell/packages/sky-pictures'
import { Sim } from '../sim/sim'
import { carById } from '../taxi/garage/cars'
import { Renderer } from './renderer'
import type { SceneObject } from './scene-object'

/** @param furnish puts more into the drive */
export default async function street(host: HTMLElement, furnish?: (sim: Sim) => void): Promise<void> {
  // Names not listed here collect in `more` and are laid over the weather below. A default applies
  // only where the hash lacks the name: `hour=` with no figure gives 0, not 10.
  const { seed = 1, hour = 10, level = 0, z = 30, x = 3.5, v = 0, yaw = 0, turn = 0, beam = 0, ...more } = given()
  const canvas = document.createElement('canvas')
  canvas.style.cssText = 'display: block; width: 100%; height: 100vh'
  host.style.overflow = 'hidden'
  host.append(canvas)

  const clock = hour * 60
  const sim = new Sim({
    shift: {
      kind: 'day',
      clock,
      end: clock + 600,
      today: newToday([]),
      taxiStationLayoutVersion: 2,
      energyVersion: 1,
      tunnelVersion: 4,
      bridgeVersion: 1,
    },
    career: {} as Career,
    car: carById('c1'),
    chance: rng(seed),
  })
  // For z=30 this asks for 6 + 200 = 206. The road is laid before the car is placed and its next
  // junction looked up.
  sim.world.ensure(Math.ceil(z / 5) + 200)
  Object.assign(sim.p, { z, x, v, psi: yaw })
  const it = sim.world.nextInter(z)
  const navigation: Partial<SceneObject> = {
    beam: () => beam as 0 | 1 | 2,
    // The distance counts from the starting z, so it stays the same when a test drives the car on.
    // Without a turn or a junction there is no navigation.
    nextTurn: () => (turn && it ? { it, dir: turn > 0 ? 'R' : 'L', d: it.zStop - z } : null),
  }
  Object.assign(sim, navigation)
  Object.assign(sim.weatherState, more)
  furnish?.(sim)

  const { load } = createPackages(SKY_PICTURES, deviceClock)
  await Promise.all(Object.keys(SKY_PICTURES).map(load))
  const renderer = new Renderer(canvas, { fetchPicture: load })
  // The size comes from the layout, so the canvas has to be in the host by now.
  const { clientWidth: W, clientHeight: H } = canvas
  renderer.setLevel(level)
  // The focal length follows the width, but never less than 0.6 of the height: 400 by 1000 gives
  // 0.72 · 600 = 432.
  renderer.resize(W, H, devicePixelRatio, { hz: H * 0.4, f: 0.72 * Math.max(W, H * 0.6) })
  Object.assign(globalThis, { VQ: { renderer, sim } })
  // What the queue builds after one picture can show in the next, hence several rounds. Anything
  // built in the last round waits for a render by the caller.
  for (let i = 0; i < 3; i++) {
    renderer.render(sim)
    renderer.scenery.queue.buildAll()
    await new Promise(requestAnimationFrame)
  }
}

function given(): Record<string, number> {
  const entries = [...new URLSearchParams(location.hash.slice(1))]
  return Object.fromEntries(entries.map(([name, value]) => [name, Number(value)]))
}

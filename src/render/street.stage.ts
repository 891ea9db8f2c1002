// The street as the driver sees it. The hash says which: #seed=1&z=30&hour=10&level=0, and any figure of the drive (wet,
// gloom, storm, snowCover).
import { rng } from '../core/random'
import { newToday } from '../core/today'
import type { Career } from '../shell/save/record'
import { Sim } from '../sim/sim'
import { carById } from '../taxi/cars'
import { Renderer } from './renderer'

export default async function street(host: HTMLElement): Promise<void> {
  const { seed = 1, hour = 10, level = 0, z = 30, yaw = 0, ...more } = given()
  const canvas = document.createElement('canvas')
  canvas.style.cssText = 'display: block; width: 100%; height: 100vh'
  host.style.overflow = 'hidden'
  host.append(canvas)
  const clock = hour * 60
  const sim = new Sim({
    shift: { kind: 'day', clock, end: clock + 600, today: newToday([]) },
    career: {} as Career,
    car: carById('c1'),
    chance: rng(seed),
  })
  sim.world.ensure(Math.ceil(z / 5))
  Object.assign(sim, more)
  Object.assign(sim.p, { z, psi: yaw })

  const renderer = new Renderer(canvas)
  const { clientWidth: W, clientHeight: H } = canvas
  renderer.setLevel(level)
  renderer.resize(W, H, devicePixelRatio, { hz: H * 0.4, f: 0.72 * Math.max(W, H * 0.6) })
  for (let i = 0; i < 3; i++) {
    renderer.render(sim)
    await new Promise(requestAnimationFrame)
  }
}

function given(): Record<string, number> {
  return Object.fromEntries(
    [...new URLSearchParams(location.hash.slice(1))].map(([name, value]) => [name, Number(value)]),
  )
}

// What a bus driver sees on the ground. The hash is that of the street's stage: without more, the danger zone of a right
// turn so many metres ahead (#corner=14); #dock=0 shows a dock that waits, 1 one that is reached, 2 an excellent stop.
import type { Sim } from '../../sim/sim'
import { BUS_BODY } from '../../sim/traffic/city-tour.fixture'
import type { Renderer } from '../renderer'
import type { DockView } from '../scene-object'
import street from '../street.stage'

export default async function longBody(host: HTMLElement): Promise<void> {
  const given = new URLSearchParams(location.hash.slice(1))
  await street(host, (sim: Sim) => {
    const { p, world } = sim
    sim.body = { ...BUS_BODY, driverForward: 6.4, driverLeft: 0.6, cameraHeight: 2.2 }
    sim.cars = []
    if (given.has('dock')) {
      const state = Number(given.get('dock'))
      const zone = { u0: 2.5, u1: 5.15, z0: p.z + 13, z1: p.z + 17 }
      const outer = { u0: 1.9, u1: 5.2, z0: p.z + 10, z1: p.z + 22 }
      const dock: DockView = { runId: 'stage', visible: true, ready: state > 0, excellent: state > 1, zone, outer }
      Object.assign(sim, { dockingView: () => dock })
      return
    }
    p.z = world.nextInter(p.z)!.zStop - BUS_BODY.front - Number(given.get('corner') ?? 14)
    sim.setBlink(1)
  })
  // The zone fades in by the drive's time.
  const { renderer, sim } = (globalThis as unknown as { VQ: { renderer: Renderer; sim: Sim } }).VQ
  for (; sim.t < 0.6; sim.t += 0.1) renderer.render(sim)
}

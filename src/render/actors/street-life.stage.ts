// People and small things of the street, to look at: #show=walkers near and far, standing, walking and jogging;
// #show=triangles standing and knocked over; #show=queue at a bus stop. The street's own switches hold too.
import { rng } from '../../core/random'
import type { Sim } from '../../sim/sim'
import { Walkers } from '../../sim/walkers/set'
import { newWalker } from '../../sim/walkers/walker'
import { emptyFrame } from '../../world/frames'
import street from '../street.stage'

/** m ahead: the last two lie on either side of the change to the simple bodies */
const ROWS = [7, 13, 21, 23]
const STRIDES = [0, 0.3, 0.52]

const SHOWS: Record<string, (sim: Sim) => void> = {
  walkers({ world, p }) {
    const R = rng(3)
    const people = ROWS.flatMap((ahead, row) =>
      STRIDES.map((amp, i) => {
        const f = world.frame(p.z + ahead, emptyFrame())
        const u = p.x + (i - 1) * (1.2 + 0.5 * row) + (row % 2) * 0.9
        const place = { wx: f.x + f.rx * u, wy: f.y, wz: f.z + f.rz * u, yaw: i ? 1.3 : 0 }
        return { ...newWalker(0, R), ...place, amp, gait: 1.4, d2: ahead }
      }),
    )
    Walkers.prototype.update = function () {
      this.out.splice(0, this.out.length, ...people)
    }
  },
  triangles({ world, p }) {
    const wreck = { kind: 'car', v: 0, len: 4.5, w: 1.8, parked: true, hazardAlways: true } as const
    world.obst = [0, 1].map(i => {
      const x = p.x - 2 * i
      return { ...wreck, z: p.z + 30 + 6 * i, x, warning: { z: p.z + 9, x, fallen: i > 0 } }
    })
  },
  queue(sim) {
    sim.world.busStops = [{ index: 0, name: '', z: sim.p.z + 22, edgeU: 5.25 }]
    Object.assign(sim, { busWaitingCount: () => 8 })
  },
}

export default (host: HTMLElement): Promise<void> =>
  street(host, sim => {
    sim.cars = []
    SHOWS[new URLSearchParams(location.hash.slice(1)).get('show') ?? 'walkers'](sim)
  })

// A highway run as its driver sees it, or an underpass or bridge in town. The hash names the place and how many metres
// before it the car stands, and takes all that the street's stage takes: #tunnel=60&hour=21. `#exit=20&theme=3` shows
// another landmark, `#sea=0`, `#river=0` and `#canal=40` made-up water, `#stops=6` the panels of bus stops.
import { BUS_CONFIG } from '../../../bus/config'
import type { Sim } from '../../../sim/sim'
import { C } from '../../../world/constants'
import type { HighwayRoute } from '../../../world/highway/route'
import type { Segment } from '../../../world/segments'
import type { ShoreEnd } from '../../../world/structures/records'
import type { World } from '../../../world/world'
import street from '../../street.stage'
import { addDrawings } from '../objects'
import { stationSign } from '../signs/stop-sign'
import { STATIONS, sampleRun } from './highway.fixture'

/**
 * Gives the road position of a place in metres, after putting into the world whatever it needs. A
 * place calls `run` only if it needs a highway.
 */
type Place = (world: World, run: () => HighwayRoute) => number

/**
 * Takes the start of the first segment that fits, in road order. The limit of 20000 makes a vain
 * search end in an error instead of going on forever.
 */
function first(world: World, is: (s: Segment) => unknown): number {
  for (let i = world.first; i < 20000; i++) if (is(world.seg(i))) return i * C.SEG
  throw new Error('This road has no such place: try another seed')
}

const onRun =
  (is: (s: Segment) => unknown): Place =>
  (world, run) => {
    // Called for its effect alone, before the search. The search then passes over segments without
    // `hw`, such as a tunnel in town.
    run()
    return first(world, s => s.hw && is(s))
  }

const shore =
  (k: 'sea' | 'river'): Place =>
  (world, run) => {
    // The water begins 60 m before the returned place, which is where the car stands by default.
    const from = run().zSec0! + 50
    // The first number swings between 19 and 29. It depends on z alone, so the end of one segment
    // agrees with the start of the next and the shoreline has no steps.
    const end = (z: number): ShoreEnd => [24 + 5 * Math.sin(z / 60), k === 'sea' ? 900 : 110, 14, 0, k, k === 'sea']
    for (const s of world.segs) if (s.z >= from - 60 && s.hw === 'hw') s.wR = { k, a: end(s.z), b: end(s.z + C.SEG) }
    return from
  }

const PLACES: Record<string, Place> = {
  underpass: world => first(world, s => s.tunnel),
  bridge: world => first(world, s => s.bridge),
  entry: (_, run) => run().gOn!.z,
  plaza: (_, run) => run().zTollIn!,
  section: (_, run) => run().zSec0!,
  viaduct: onRun(s => s.bridge),
  tunnel: onRun(s => s.tunnel),
  service: (_, run) => run().sa!.zPlaza0,
  fork: (_, run) => run().gOff!.z,
  exit: (_, run) => run().zToll!,
  sea: shore('sea'),
  river: shore('river'),
  canal(world) {
    const [from, to] = [90, 120]
    const canal = { from, to, bank: 12, waterY: world.segAt(from)!.y1 - 1.6 }
    const bridge = {
      ...canal,
      version: 1,
      style: 'canal',
      upEnd: from,
      downStart: to,
      crestY: 0,
      rise: 0,
      name: '',
    } as const
    // Clears 65 to 145 m before the segments are marked: the bridge takes 90 to 120, the banks 75
    // to 90 and 120 to 135.
    world.clearAround(from - 25, to + 25, [])
    for (const s of world.segs) {
      if (s.z >= from && s.z < to) s.bridge = bridge
      else if (s.z >= from - 15 && s.z < to + 15) s.canalBank = canal
    }
    return from
  },
  stops(world) {
    addDrawings({
      busPlatform: (chunk, { z, u, index }) => stationSign(chunk, chunk.frameAt(z, u), BUS_CONFIG.route, index),
    })
    world.at({ t: 'bstop', z: 60, u: 2.6 })
    world.at({ t: 'busPlatform', z: 60, u: 4.2, index: 6 })
    return 60
  },
}

export default function highway(host: HTMLElement): Promise<void> {
  const given = new URLSearchParams(location.hash.slice(1))
  // The order of PLACES decides, not that of the hash: `#exit=20&tunnel=60` shows the tunnel.
  const name = Object.keys(PLACES).find(place => given.has(place)) ?? 'section'
  return street(host, ({ world, p }: Sim) => {
    const run = () => sampleRun(world, Number(given.get('run') ?? 1), STATIONS[Number(given.get('theme') ?? 0)])
    // The place is called first, for it may still lay the run or the water. `#canal=40` puts the
    // car at 90 - 40 = 50; then the world is asked for 200 segments beyond it.
    p.z = PLACES[name](world, run) - Number(given.get(name) ?? 60)
    world.ensure(Math.ceil(p.z / C.SEG) + 200)
  })
}

// The road as the renderer sees it. The simulation trims road behind the car that a mirror, or a driver who turns round,
// still sees: this window keeps it a little longer. It makes no road and never extends where one may drive.
import { C } from '../../world/constants'
import type { RoadFrame } from '../../world/frames'
import { HW } from '../../world/highway/constants'
import type { Gore } from '../../world/highway/route'
import type { Intersection } from '../../world/junction'
import type { Segment } from '../../world/segments'
import type { World } from '../../world/world'
import { goreEnd } from './visibility'

/** segments kept beyond each end of the range */
const MARGIN = 40

/** Reads as the world that it shows. */
export interface RoadView extends World {
  readonly source: World
  /** Takes in what the range shows now. */
  update(from: number, to: number): RoadView
}

interface Kept<T> {
  items: Map<number | string, T>
  live: readonly T[] | null
}

export function createRoadView(source: World): RoadView {
  const segments = new Map<number, Segment>()
  const junctions: Kept<Intersection> = { items: new Map(), live: null }
  const forks: Kept<Gore> = { items: new Map(), live: null }
  let key = ''

  const at = (i: number): Segment | null => source.segs[i - source.first] ?? segments.get(i) ?? null

  /** Where the road ends that the world itself keeps for a fork. */
  const forkRoadEnd = (g: Gore): number => g.z + (HW.GN + 1) * C.SEG

  const view: RoadView = Object.assign(Object.create(source), {
    source,

    segAt: (z: number): Segment | null => at(Math.floor(z / C.SEG)),
    seg: (i: number): Segment => at(i) ?? source.seg(i),
    ensure: (i: number): void => source.ensure(i),

    frame(z: number, o: RoadFrame): RoadFrame {
      if (z >= 0 || source.first > 0) return source.frame.call(view, z, o)
      // Before its beginning the road goes on straight back.
      source.frame(0, o)
      o.x += Math.sin(o.th) * z
      o.z -= Math.cos(o.th) * z
      return o
    },

    update(from: number, to: number): RoadView {
      const lo = Math.max(0, Math.floor(from / C.SEG) - MARGIN)
      const hi = Math.ceil(to / C.SEG) + MARGIN
      const now = `${lo}:${hi}:${source.first}:${source.last()}:${source.version}:${source.venueN ?? 0}`
      if (now === key && junctions.live === source.inters && forks.live === source.gores) return view
      key = now
      keepSegments(lo, hi)
      view.first = Math.max(source.first, lo)
      // Not in a loop, which would make a pair of each.
      segments.forEach((_, i) => {
        view.first = Math.min(view.first, i)
      })
      view.segs = []
      for (let i = view.first; i <= Math.min(hi, source.last()); i++) view.segs.push(at(i)!)
      view.inters = keep(junctions, source.inters, {
        id: it => it.id,
        isSeen: it => it.zEnd >= from && it.zStop <= to,
        isLive: it => it.zEnd >= source.first * C.SEG,
      })
      view.gores = keep(forks, source.gores, {
        id: g => g.id,
        isSeen: g => (g.kind === 'off' && !g.hub ? forkRoadEnd(g) : goreEnd(g)) >= from && g.z <= to,
        isLive: g => forkRoadEnd(g) >= source.first * C.SEG,
      })
      return view
    },
  })

  function keepSegments(lo: number, hi: number): void {
    const { first } = source
    segments.forEach((segment, i) => {
      const isReplaced = i >= first && source.segs[i - first] !== segment
      if (i < lo || i > hi || isReplaced) segments.delete(i)
    })
    for (let i = Math.max(lo, first); i <= Math.min(hi, source.last()); i++) segments.set(i, source.segs[i - first])
  }

  return view
}

interface Rules<T> {
  id(item: T): number | string
  isSeen(item: T): boolean
  /** The world would still list it: when it does not, a turn took it away. */
  isLive(item: T): boolean
}

function keep<T>(kept: Kept<T>, live: T[], { id, isSeen, isLive }: Rules<T>): T[] {
  kept.live = live
  for (const [key, item] of kept.items) {
    if (!isSeen(item) || (isLive(item) && !live.includes(item))) kept.items.delete(key)
  }
  for (const item of live) if (isSeen(item)) kept.items.set(id(item), item)
  return [...kept.items.values()]
}

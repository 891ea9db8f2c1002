// Where the map's roads cross water.

import { C } from '../../world/constants'
import type { Bridge } from '../../world/structures/records'
import type { World } from '../../world/world'
import { network } from '../network/build'
import { isIntercity } from '../network/legs'
import { removeObjects } from '../scenery/placing'
import { type Stretch, zAt } from './traversal'

/** m of grass that slope down to a canal, and the water below the road */
export const BANK = 12
const CANAL_DEPTH = 1.6
/** m before and behind a canal without buildings, so that it is seen */
const OPEN = 30
/** m of bridge beyond the water at each end */
const PAD = { sea: 30, other: 8 }

/** Bridges every crossing that lies whole inside the stretch. */
export function bridges(w: World, stretch: Stretch): void {
  const { run, i0, n } = stretch
  for (const { c0, c1, kind, name } of network().waterCrossings(run.edge.id)) {
    const pad = kind === 'sea' ? PAD.sea : PAD.other
    const ends = [zAt(stretch, c0 - pad), zAt(stretch, c1 + pad)]
    const first = Math.floor(Math.min(...ends) / C.SEG)
    const last = Math.ceil(Math.max(...ends) / C.SEG)
    const bridge = first >= i0 && last < i0 + n ? w.markBridge(first, last) : null
    if (!bridge) continue
    bridge.style = kind === 'sea' ? 'sea' : isIntercity(run.edge) ? 'river' : 'canal'
    bridge.name = name
    if (bridge.style === 'canal') layCanal(w, bridge, first, last)
    // Kerbs and guard rails keep cars on the deck; the rails of a sea bridge would cost each of them hundreds of checks.
    w.obst = w.obst.filter(o => o.bridge !== bridge)
  }
}

function layCanal(w: World, bridge: Bridge, first: number, last: number): void {
  bridge.waterY = Math.min(w.seg(first).y1, w.seg(last - 1).y2) - CANAL_DEPTH
  const canalBank = Object.assign(bridge, { bank: BANK })
  for (const i of [first - 2, first - 1, last, last + 1]) {
    const s = w.segs[i - w.first]
    if (s) s.canalBank = canalBank
  }
  const [from, to] = [bridge.from - OPEN, bridge.to + OPEN]
  removeObjects(w, from, to, o => o.t === 'box' && o.z1 >= from && o.z0 <= to)
}

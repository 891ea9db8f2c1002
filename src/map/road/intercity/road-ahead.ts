// What comes along a road between cities.

import { cityName, tollName } from '../../../atlas/cities'
import { C } from '../../../world/constants'
import type { World } from '../../../world/world'
import { network } from '../../network/build'
import { isIntercity } from '../../network/legs'
import { cityOf } from '../dispatch'
import { locate } from '../positions'
import type { ThingAhead } from '../queries'
import type { MainToll } from '../records'
import { driven, runAlong, runOf } from '../traversal'
import { gateFromCity } from './cross-section'

/** m: a plaza counts from this far before its beginning to this far behind its barrier */
const TOLL = { before: 400, behind: 80 }

/**
 * Probes one segment length at a time from 80 m behind `z` up to 400 m ahead; the first hit wins,
 * and null means no plaza in that window.
 */
export function tollAt(w: World, z: number): (MainToll & { zToll: number }) | null {
  for (let d = -TOLL.behind; d <= TOLL.before; d += C.SEG) {
    const s = w.segAt(z + d)
    // All segments of a plaza share one `zb`, even those past the barrier, so the barrier itself
    // is tested: at z = 1000 one at 900 is dropped.
    if (s?.mt && s.zb! >= z - TOLL.behind) return { zToll: s.zb!, ...s.mt }
  }
  return null
}

export function gateAhead(w: World, z: number, range: number): number | null {
  // Segment indices count from the road's start, so `first` turns them into places in `segs`.
  for (let k = Math.max(0, Math.floor(z / C.SEG) - w.first); k < w.segs.length; k++) {
    const s = w.segs[k]
    if (s.z >= z + range) break
    if (s.hw && s.tripAt?.k === 'exit') return s.z
  }
  return null
}

/** Estimates along the centre line: good for a card, not for placing anything. */
export function ahead(w: World, z: number): ThingAhead[] {
  const map = network()
  const at = locate(w, z)
  let run = at && runOf(at.from, at.leg)
  if (!at || !run || !isIntercity(run.edge)) return []
  // Lane metres scaled to the centre line: 505 of a 1010 m lane on a 1000 m edge gives 500.
  let c = (at.s * run.edge.len) / run.len
  let rampLeft = 0
  const ramp = at.hub ? map.hub(at.hub) : null
  // On a ramp, `at.s` counts ramp metres. Distances therefore start where the ramp joins its next
  // road, plus what is left of it: 200 m into 600 adds 400.
  if (ramp) {
    run = runAlong(map.edge(ramp.to.edge)!, ramp.to.fwd)
    c = ramp.to.c
    rampLeft = Math.max(0, ramp.len - at.s)
  }
  const { edge } = run
  const things: ThingAhead[] = []
  const add = (kind: ThingAhead['kind'], name: string, there: number, always = false): void => {
    // `always` keeps the road's end listed, at distance 0 plus the ramp's rest, even when the
    // estimate has overshot it.
    if (always || there > c) things.push({ kind, name, d: Math.max(0, there - c) + rampLeft })
  }
  for (const { name, from, to } of ramp ? [] : map.hubsFrom(edge.id, run.fwd)) {
    add('hub', `${name} · ${map.edge(to.edge)!.name}`, from.c)
  }
  for (const { name, s } of edge.sa) add('sa', name, driven(run, s))
  const end = map.node(run.to)!
  if (end.jct) add('hub', end.name!, edge.len, true)
  else {
    const city = cityOf(end.id)
    if (edge.kind === 'corridor') add('toll', tollName(city), edge.len - gateFromCity())
    add('city', cityName(city), edge.len, true)
  }
  return things.sort((a, b) => a.d - b.d)
}

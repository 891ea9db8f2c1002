// A service area of a motorway. The road is laid through it; for who passes by, as much straight road takes its place.
// Either counts as the main line, 5 m of the map for each segment.
import { strHash } from '../../../core/hash'
import { C } from '../../../world/constants'
import { HW } from '../../../world/highway/constants'
import type { Gore, HighwayRoute } from '../../../world/highway/route'
import type { World } from '../../../world/world'
import { HW_OFF } from '../../network/measures'
import { mapTag, next, penZ, tag } from '../dispatch'
import type { MapWorld } from '../records'
import { scratch } from '../scratch'
import type { Run } from '../traversal'
import { POST_U, SA_GO } from './cross-section'
import { aside, hangDecor } from './decor'
import { advanceGantries, announce } from './notices'

/** What traffic and rules read of a fork's route. No order leads over a fork of the map. */
export const forkRoute = (w: World, key: string, sign: string): HighwayRoute => ({
  seed: strHash(key),
  name: w.road,
  sign,
  tname: '',
  zGore: penZ(w),
  zGoal: penZ(w),
})

function serviceFork(w: World, key: string, name: string): Gore {
  const g = w.gore('sa', forkRoute(w, key, ''))
  const zPlaza0 = g.z + HW.SA.RN * C.SEG
  const zPlaza1 = zPlaza0 + HW.SA.PN * C.SEG
  g.rt.sa = { goreId: g.id, name, zGore: g.z, zPlaza0, zPlaza1, taken: null, n: 0, kG: 0, n2: 0 }
  return g
}

export function saPart(w: MapWorld, run: Run): void {
  const { id, name } = run.edge.sa.find(area => area.id === w.mq.sa)!
  const key = id + (run.fwd ? '+' : '-')
  advanceGantries(w, { kind: 'sa', b: '加油 充电 餐饮' })
  if (!w.lite) announce(w, { t: 'hsign', u: POST_U.main, z: penZ(w) - 120, a: name, b: '服务区 →', sa: true })
  const g = serviceFork(w, key, name)
  g.mq = Object.freeze({ ...w.mq, ph: 'sas' })
  w.saPath(g, HW.SA_LEN, !w.lite)
  // The navigation leads to its stops by these ids.
  for (const o of w.segs.slice(-HW.SA_LEN).flatMap(s => s.sp)) {
    if (o.t === 'sabay') o.station.id = `map:${key}:${o.station.kind === 'sa_ev' ? 'ev' : 'fuel'}`
  }
  finish(w, run, g)
}

export function saSkip(w: MapWorld, run: Run): void {
  const g = w.gores.find(({ kind, z }) => kind === 'sa' && z === penZ(w))!
  w.hwSA(g.rt, false)
  finish(w, run, g)
}

function finish(w: MapWorld, run: Run, g: Gore): void {
  const mapAt = mapTag(run)
  for (const [k, s] of w.segs.slice(-HW.SA_LEN).entries()) tag(s, mapAt, w.mq.s! + C.SEG * k, w.mq.tag!)
  // Both directions' plazas lie side by side: the other's fork is as far beyond their middle as this one is before it.
  const origin = aside(g.GF, 2 * SA_GO, 0)
  const { road, dist } = w
  const { name } = g.rt.sa!
  hangDecor(w, 'sa', g.i + 1, origin, () => {
    const start = { ...aside(origin, 0, -2 * HW_OFF), th: origin.th + Math.PI }
    const small = scratch(start, road, 0, strHash(`${name}:opp`), dist)
    small.wideRamps = 1
    small.saPath(serviceFork(small, name, name), HW.SA_LEN, true)
    return small
  })
  next(w, 'main2')
}

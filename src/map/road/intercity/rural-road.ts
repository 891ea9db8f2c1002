// The middle of a provincial road: two-way, with shoulders in place of sidewalks, over the land's hills.
import { C } from '../../../world/constants'
import { turnBetween } from '../../geometry/pieces'
import { CARRIAGE } from '../../network/measures'
import { layout } from '../../scenery/layout'
import { place } from '../../scenery/placing'
import { stations } from '../../scenery/stations'
import { cityOf, enterEdge, exitTag, mapTag, next, penZ, tag } from '../dispatch'
import type { MapWorld } from '../records'
import { SHORE_PROFILES, shore } from '../shores'
import { height, proj, type Run, type Stretch } from '../traversal'
import { bridges } from '../water-bridges'
import { CITY, POST_U } from './cross-section'
import { welcomeSign } from './notices'
import { overpasses } from './overpasses'

/** Segments before its end: where the next city begins, and its welcome sign. */
const ARRIVAL = 10
const WELCOME = 8
/** m from a junction: nearer things are those of the city stretch */
const COUNTRY = CITY + 10

export function rural(w: MapWorld, run: Run): void {
  const { lim } = run.edge
  const s0 = proj(w, run, CARRIAGE, w.mq.s!).s
  const n = Math.max(1, Math.round((run.len - CITY - s0) / C.SEG))
  const stretch: Stretch = { run, i0: w.last() + 1, n, s0, off: CARRIAGE }
  const z = penZ(w)
  enterEdge(w, run, C.OW)
  if (w.lim !== lim) w.lims.push({ z, lim, why: '' })
  w.lim = lim
  w.limWhy = ''
  layCountryRoad(w, stretch)
  w.at({ t: 'sign', u: POST_U.ramp, z: z + 2, lim })
  if (!w.lite) place(w, stretch, layout(run.edge).items, (from, to) => from >= COUNTRY && to <= run.len - COUNTRY)
  stations(w, stretch)
  bridges(w, stretch)
  overpasses(w, stretch)
  shore(w, stretch, SHORE_PROFILES.country)
  welcomeSign(w, z + Math.max(0, n - WELCOME) * C.SEG, cityOf(run.to))
  w.after = false
  next(w, 'city1', { s: s0 + n * C.SEG })
}

function layCountryRoad(w: MapWorld, { run, n, s0 }: Stretch): void {
  const mapAt = mapTag(run)
  const arriving = exitTag(run)
  for (let k = 0; k < n; k++) {
    const laneS = s0 + C.SEG * k
    const end = laneS + C.SEG
    const s = w.add(turnBetween(run.pieces, laneS, end) * C.SEG, height(run, end, CARRIAGE), 0, true)
    s.ow = C.OW
    s.openL = 1
    s.openR = 1
    s.dist = w.dist
    tag(s, mapAt, laneS, k < n - ARRIVAL ? w.mq.tag! : arriving)
  }
}

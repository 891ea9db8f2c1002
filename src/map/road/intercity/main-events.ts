// What happens along a motorway's main line, and where: in metres of its own lane line, `HW_OFF` right of the centre.
import { wrapAngle } from '../../../core/math'
import { C } from '../../../world/constants'
import type { World } from '../../../world/world'
import { turnBetween } from '../../geometry/pieces'
import { network } from '../../network/build'
import { HW_OFF } from '../../network/measures'
import type { MapEdge } from '../../network/types'
import { along, lane, poseOn, type Run, runOf } from '../traversal'
import { mainStart, SA_GO } from './cross-section'

export interface MainEvent {
  ph: 'sa' | 'hub' | 'cont' | 'gate1'
  at: number
  hub?: string
  sa?: string
  /** the motorway that follows it */
  onto: MapEdge
}

/** The motorway that goes on from the junction at the end of `run`; null at a city. */
export function onward({ to, toLeg }: Run): Run | null {
  const leg = network().node(to)!.moves?.[toLeg]
  return leg === undefined ? null : runOf(to, leg)
}

/** Where the main line ends: it swings out to the plaza of the next city, or meets the next motorway. */
export const gateInAt = (run: Run): number =>
  onward(run) ? run.lines(HW_OFF).len : along(run, run.edge.len - mainStart(), HW_OFF)

/** The end of the main line, then the forks of its service areas and of its interchanges. */
export function mainEvents(run: Run): [end: MainEvent, ...forks: MainEvent[]] {
  const map = network()
  const { edge } = run
  const after = onward(run)
  return [
    { ph: after ? 'cont' : 'gate1', at: gateInAt(run), onto: (after ?? run).edge },
    ...edge.sa.map(({ id, s }): MainEvent => ({ ph: 'sa', at: lane(run, s, HW_OFF) - SA_GO, sa: id, onto: edge })),
    ...map.hubsFrom(edge.id, run.fwd).map(
      ({ id, from, to }): MainEvent => ({
        ph: 'hub',
        at: along(run, from.c, HW_OFF),
        hub: id,
        onto: map.edge(to.edge)!,
      }),
    ),
  ]
}

/** The curve of a segment from `motorwayS` on. The first of a stretch also takes out what the heading was off. */
export function motorwayCurve(w: World, run: Run, motorwayS: number, isFirst: boolean): number {
  const path = run.lines(HW_OFF)
  const end = motorwayS + C.SEG
  return C.SEG * (isFirst ? wrapAngle(poseOn(path, end)[2] - w.th) : turnBetween(path.pieces, motorwayS, end))
}

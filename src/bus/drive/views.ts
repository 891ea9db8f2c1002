// What phone, meters and street read of a bus run. Reading changes nothing.
import { clamp } from '../../core/math'
import type { DockView } from '../../render/scene-object'
import { NAV_D, type NavInstruction } from '../../sim/navigation/navigation'
import type { TargetPreview } from '../../sim/navigation/target-preview'
import type { Intersection } from '../../world/junction'
import { type FunView, funView } from '../fun/fun'
import { type OnePassView, onePassView } from '../fun/skill'
import type { RouteTurn } from '../manifest'
import { waiting } from '../passengers'
import type { BusRun } from '../record'
import { doorZ } from '../service/door-pose'
import { type VisitAction, visit } from '../service/experience'
import { isActive, isInterrupted } from '../service/result'
import { doorView, type ServiceView } from '../service/view'
import type { Remark } from './cabin-chat'
import type { BusRoom, BusSim } from './sim'

export interface BusView extends ServiceView {
  /** game minutes */
  clock: number
  km: number
  routeId: string
  vehicleName: string
  fun: FunView | null
  visit: VisitAction | null
  onePass: OnePassView
  passengerChat: Remark | null
}

export interface BusTurnHint extends NavInstruction, Pick<RouteTurn, 'id' | 'start' | 'end'> {
  dir: 'L' | 'R'
  /**
   * Metres from the bus's front to the turn's start, negative once the front is inside the turn.
   */
  d: number
  /** else a bend of the road, whose `it` has only its two ends */
  junction: boolean
}

/** m: a platform comes into view, and a turn is still the next one behind its end */
const DOCK_SEEN = 400
const TURN_BEHIND = 8
const PIN = { color: '#62dba1', behindKerb: 0.5 }

/**
 * Keeps one object per bend, so repeated hints for a turn carry the same `it`. The weak keys let
 * entries go together with their route.
 */
const bends = new WeakMap<RouteTurn, Intersection>()

/**
 * A junction is found by exact equality of its stop line with the turn's `signalZ`. If none
 * matches, the turn gets the same reduced place as a bend: the cast hides that its other fields
 * are absent.
 */
function placeOf({ world }: BusSim, turn: RouteTurn): Intersection {
  const junction = turn.junction && world.inters.find(({ zStop }) => zStop === turn.signalZ)
  if (junction) return junction
  if (!bends.has(turn)) bends.set(turn, { id: turn.id, dir: null, zStop: turn.start, zEnd: turn.end } as Intersection)
  return bends.get(turn)!
}

/**
 * The first turn in the list that is not yet passed decides the answer, even when it is too far
 * off and gives null. This relies on the route listing its turns in driving order. For a turn from
 * 200 to 230, a front at 236 still gets it with `d` = -36; at 239 it is passed, since 230 + 8 <
 * 239.
 */
export function nextBusTurn(sim: BusSim, junctionOnly: boolean): BusTurnHint | null {
  if (sim.run.offRoute || sim.over) return null
  const front = sim.p.z + sim.body.front
  for (const turn of sim.world.route.turns) {
    const { id, dir, start, end, junction = false } = turn
    if (end + TURN_BEHIND < front || (junctionOnly && !junction)) continue
    const d = start - front
    return d > NAV_D ? null : { bus: true, junction, id, dir, start, end, d, it: placeOf(sim, turn) }
  }
  return null
}

function kingText({ phase, remainingSec, value }: FunView): string {
  if (phase === 'active') return `${Math.ceil(remainingSec)}s`
  // Rounded down and capped at 99, so a charge of 99.7 reads 99% and a full figure never shows
  // before the phase itself changes.
  return phase === 'ready' ? '就绪' : phase === 'exhausted' ? '已用完' : `${Math.min(99, Math.floor(value))}%`
}

/** The bar of the horn, and the row of excellent stops. */
function projectBusFun(fun: FunView | null, doorsOpen: boolean) {
  // A run without the game gives null here; the defaults keep the shape whole while `visible`
  // hides the bar.
  const { phase = 'charging', percent = 0, combo = 0 } = fun ?? {}
  const statusText = fun ? kingText(fun) : ''
  return {
    king: { profile: 'bus' as const, visible: !!fun, phase, title: '鸣笛', statusText, percent },
    combo: { visible: !doorsOpen && combo >= 2, label: '优秀', count: `×${combo}` },
    active: phase === 'active',
  }
}

export function passengerFlowOf(run: BusRun) {
  const { phase, profile, plannedAlight, plannedBoard, alightCursor, boardCursor } = doorView(run)
  const { openingSeconds, closingSeconds } = run.cfgSnapshot.doors
  const isClosing = phase === 'doorsClosing'
  // Progress of the door's movement, from 0 to 1. A duration of zero would divide by zero, so 1
  // takes its place. Closing runs the other way: with 2 s to close and the timer at 0.5, the share
  // is 0.25 and the doors are still 0.75 open.
  const share = clamp(run.door.timer / ((isClosing ? closingSeconds : openingSeconds) || 1), 0, 1)
  const openFraction = isClosing ? 1 - share : share
  return {
    phase,
    profile,
    alightTotal: plannedAlight,
    boardTotal: plannedBoard,
    alightCursor,
    boardCursor,
    openFraction,
  }
}

export const views = {
  view(): BusView {
    const { service, run } = this
    // The getter of `service` has already bound it to the present run, so this view and the fields
    // read from `run` below describe the same record.
    const view = service.view()
    const onePass = onePassView(run, view.eligibility, this.doorZ())
    return {
      ...{ ...view, clock: this.shift.clock, km: run.stats.km },
      ...{ routeId: run.routeId, vehicleName: run.cfgSnapshot.vehicle.name },
      ...{ visit: visit(service), fun: funView(run), onePass, passengerChat: this.chat.view() },
    }
  },

  doorZ(): number {
    // This calls the imported function, not the method itself.
    return doorZ(this.world, this.p, this.body)
  },

  busMeter(): ReturnType<typeof projectBusFun> {
    const { run } = this
    // Any phase but closed counts as open, moving doors included, so the combo stays hidden until
    // they have shut completely.
    return projectBusFun(funView(run), run.door.phase !== 'closed')
  },

  /** Null while the doors are closed. */
  passengerFlow(): ReturnType<typeof passengerFlowOf> | null {
    const { run } = this
    return run.door.phase === 'closed' ? null : passengerFlowOf(run)
  },

  /** Each area is what the whole body covers while the door is within its limits. */
  dockingView(): DockView {
    const { run, body } = this
    const { runId, door, stations, nextStopIndex } = run
    const stop = stations[nextStopIndex]
    // Past the last station there is no stop, and the zone is left out along with the flags.
    if (!stop || !isActive(run) || isInterrupted(run)) return { runId, visible: false, ready: false, excellent: false }
    const { doors } = run.cfgSnapshot
    // Gaps run from the platform's edge to the body's near side, and the body's place follows from
    // the door's. With the edge at 6, a width of 2.5 and gaps of 0.1 to 0.4, the area spans 3.1 to
    // 5.9 across. With the stop at 500, the door 4 ahead of the body's origin, 6 m to front and
    // rear and 1 m of tolerance, it spans 489 to 503 along.
    const area = (nearest: number, furthest: number, along: number) => ({
      u0: stop.edgeU - furthest - body.width,
      u1: stop.edgeU - nearest,
      z0: stop.z - body.doorForward - body.rear - along,
      z1: stop.z - body.doorForward + body.front + along,
    })
    // Negative while the door is still short of the stop.
    const past = this.doorZ() - stop.z
    // Eligibility is asked only while the doors are closed. From the moment they move, the values
    // held on the station itself are shown.
    const docking = door.phase === 'closed' ? this.service.eligibility() : { ok: true, ...stop }
    return {
      runId,
      visible: past >= -DOCK_SEEN && past <= doors.passedAfter,
      ready: docking.ok && !docking.dockingIssue,
      excellent: docking.ok && !!docking.excellent,
      zone: {
        ...area(doors.excellentMinimumGap, doors.excellentMaximumGap, doors.excellentLongitudinal),
        doorZ: stop.z,
        doorU: stop.edgeU - (doors.excellentMinimumGap + doors.excellentMaximumGap) / 2,
      },
      outer: area(doors.minimumGap, doors.maximumGap, doors.longitudinalTolerance),
    }
  },

  /** Puts the pin on the next stop. */
  aim(): void {
    const { run, world } = this
    const stop = run.offRoute || this.over ? undefined : run.stations[run.nextStopIndex]
    // Called at the end of a step, this leaves marker and target untouched while the stop stays
    // the same. Both are replaced together below, so comparing the marker is enough; with no stop
    // and no marker, both sides are undefined.
    if (stop?.z === this.marker?.z) return
    this.marker = stop ? { kind: 'dest', z: stop.z, u: stop.edgeU + PIN.behindKerb, col: PIN.color } : null
    this.target = stop ? { w: world, z: stop.z, turns: [], zs: [], zCap: world.serviceEnd } : null
  },

  navTarget(): TargetPreview | null {
    return this.target
  },

  busWaitingCount(stop: number): number {
    return waiting(this.run, stop)
  },
} satisfies BusRoom

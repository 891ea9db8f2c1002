// Whether the doors may open where the bus stands, and how that stop would count.
import { lookUp } from '../../core/plain-data'
import type { DoorRules } from '../config'
import { stopExcellent, stopIssue } from '../fun/approach'
import type { BusRun } from '../record'
import { type DoorPose, doorPose } from './door-pose'
import type { DockingIssue } from './record'
import { type BusPose, isActive } from './result'
import type { Service } from './service'

export interface DockingCheck {
  ok: boolean
  /** empty when it is ok */
  reason: string
  /** the reason, or how the stop counts */
  message: string
  /** only when it is ok */
  excellent?: boolean
  dockingIssue?: DockingIssue
}

/** A bus that stands exactly on a limit is inside it. */
const EPS = 1e-6

export const ENDED = '本班已结束'

const GAP_ISSUE = { close: '离站台太近', far: '离站台太远' }

const SMOOTH_ISSUE = {
  reverse: '本站倒车超过 1 米',
  turn: '本站进站有急转',
  brake: '本站进站有急刹',
  scrape: '本站进站有剐蹭',
  crash: '本站进站有碰撞',
  red: '本站进站前闯了红灯',
  recovery: '本站进站时回过线路',
  slow: '本站进站太慢',
}

export const dockingReview = (issue?: DockingIssue): string =>
  issue ? `乘客差评：${GAP_ISSUE[issue]}，上下车不方便` : ''

/**
 * A true answer also tells the compiler that `p` is not null, which `eligibility` relies on when
 * it hands `p` to `doorPose`. The speed must be strictly below its limit, while the standing time
 * may fall short by EPS, so that a sum of many small steps still reaches it.
 */
export function isStanding({ stableSeconds, cfgSnapshot: { doors } }: BusRun, p: BusPose | null): p is BusPose {
  return !!p && Math.abs(p.v) < doors.stopSpeed && stableSeconds + EPS >= doors.stableSeconds
}

/**
 * Takes both signs: with a limit of 2, both -2 and 2 pass, and 2.1 does not. NaN fails.
 */
const within = (value: number, limit: number): boolean => Math.abs(value) <= limit + EPS

/** Why no door opens now, wherever the bus stands. */
function hindrance(run: BusRun): string {
  // The first reason that applies is the one shown, so the order here is the order of the
  // messages.
  if (!isActive(run)) return ENDED
  if (run.terminalOvershot) return '请返回终点'
  if (run.offRoute) return '请返回线路'
  // Comparing with `false` also catches an index past the last stop, where the station is
  // undefined. Later code may therefore index `stations` without a check.
  if (run.stations[run.nextStopIndex]?.finalized !== false) return '本站已处理'
  return run.door.phase === 'closed' ? '' : '请完成上下客后关门'
}

/**
 * Tells the driver the first thing to correct, or gives an empty string. The distance to the kerb
 * does not refuse the doors here; `gapIssue` grades it afterwards.
 */
function misplacement({ longitudinal, angle, gap, bodyGap }: DoorPose, doors: DoorRules): string {
  if (!within(longitudinal, doors.longitudinalTolerance)) {
    return longitudinal > 0 ? '已过站位，请后退调整' : '再向前靠近站位'
  }
  if (!within(angle, doors.maximumAngle)) return '把车身摆正'
  // The sum stands for both values: if either is NaN or infinite, so is the sum.
  return Number.isFinite(gap + bodyGap) ? '' : '请返回站点附近'
}

/**
 * A body corner over the platform counts as too close even when the door itself has a good gap.
 */
function gapIssue({ gap, bodyGap }: DoorPose, doors: DoorRules): DockingIssue {
  if (bodyGap < -EPS || gap < doors.minimumGap - EPS) return 'close'
  return gap > doors.maximumGap + EPS ? 'far' : ''
}

const isOnTheMark = ({ longitudinal, gap, angle }: DoorPose, doors: DoorRules): boolean =>
  within(longitudinal, doors.excellentLongitudinal) &&
  gap >= doors.excellentMinimumGap - EPS &&
  gap <= doors.excellentMaximumGap + EPS &&
  within(angle, doors.excellentAngle)

/**
 * Expects a pose that `misplacement` has accepted, so each path here allows the doors. What
 * remains is how the stop counts: a bad gap is told first, then a rough approach.
 */
function judge(run: BusRun, door: DoorPose): DockingCheck {
  const { doors } = run.cfgSnapshot
  const index = run.nextStopIndex
  const dockingIssue = gapIssue(door, doors)
  // The first stop has no leg before it, so its approach passes as smooth, as it does in a run
  // without `fun`.
  const isSmooth = !run.fun || index === 0 || stopExcellent(run, index, dockingIssue)
  const excellent = !dockingIssue && isSmooth && isOnTheMark(door, doors)
  const allowed = (message: string): DockingCheck => ({ ok: true, reason: '', message, excellent, dockingIssue })
  if (dockingIssue) return allowed(`可以开门，${GAP_ISSUE[dockingIssue]}会影响乘客评价`)
  if (isSmooth) return allowed(excellent ? '优秀停靠，可以开门' : '正常停靠，可以开门')
  return allowed(`正常停靠 · ${lookUp(SMOOTH_ISSUE, stopIssue(run, index)) ?? '本站进站不够平稳'}，可以开门`)
}

const notYet = (reason: string): DockingCheck => ({ ok: false, reason, message: reason })

/**
 * The order matters: `hindrance` proves that the next station exists, and `isStanding` that there
 * is a pose, before `doorPose` uses both.
 */
export function eligibility({ run, world, vehicle }: Service, p: BusPose | null): DockingCheck {
  const hindered = hindrance(run)
  if (hindered) return notYet(hindered)
  if (!isStanding(run, p)) return notYet('先停稳')
  const door = doorPose(world, p, vehicle.body, run.stations[run.nextStopIndex])
  const misplaced = misplacement(door, run.cfgSnapshot.doors)
  return misplaced ? notYet(misplaced) : judge(run, door)
}

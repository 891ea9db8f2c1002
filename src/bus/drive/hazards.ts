// Contacts, red lights and kerbs. Whatever they cost goes into the run, once for each thing and each junction.
import { isCount, isRecord } from '../../core/checks'
import { money } from '../../core/money'
import type { CrashKind } from '../../sim/contact/crash'
import type { Hittable } from '../../sim/contact/targets'
import type { Intersection } from '../../world/junction'
import { light } from '../../world/signals'
import type { BusRun, SignalPass } from '../record'
import type { ServiceResult } from '../service/result'
import { scoreLossText } from './feedback'
import type { BusRoom } from './sim'

/** s for which touching a wall again is the same contact */
const SAME_WALL = 1.5
/** m/s: who creeps over a stop line has not run it */
const RUNS = 1.5

function passAt({ signalStates }: BusRun, { id }: Intersection): SignalPass {
  if (!isRecord(signalStates![id])) signalStates![id] = {}
  return signalStates![id]
}

export const hazards = {
  /** Nobody quarrels with a bus: it pays, also when it is hit from behind. */
  verdictOn(): boolean {
    return false
  },

  crash(impact: number, label: CrashKind, hit?: Hittable, why = ''): undefined {
    const { stats } = this.run
    const kind = label === '剐蹭' ? 'scrape' : 'crash'
    const before = stats.repairMinor
    const result = this.record(kind, this.contactWith(hit))
    if (!result.checkpoint && this.crashCd > 0) return
    this.pauseCrashes()
    this.feelCrash(impact)
    this.emit('sfx', kind)
    const repair = stats.repairMinor - before
    const what = why || (kind === 'scrape' ? '公交剐蹭' : '公交碰撞')
    if (repair > 0) this.emit('toast', `${what} · 维修 ${money(repair / 10)}${scoreLossText(result.facts[0])}`, 'bad')
  },

  /** The id under which touching something is booked. */
  contactWith(hit?: Hittable): string {
    const { run, t } = this
    const known = hit ? this.contacts.get(hit) : run.collision && t <= run.collision.until && run.collision.id
    if (known) return known
    run.nextDrivingEvent = (isCount(run.nextDrivingEvent) ? run.nextDrivingEvent : 0) + 1
    const id = `collision-${run.nextDrivingEvent}`
    if (hit) this.contacts.set(Object.assign(hit, { crashed: true }), id)
    else run.collision = { id, until: t + SAME_WALL }
    return id
  },

  record(kind: 'scrape' | 'crash' | 'red', id: string | number): ServiceResult {
    const result = this.service.recordEvent(kind, id)
    if (!result.checkpoint) return result
    if (this.mistakes) this.mistakes.push(result)
    else {
      this.advanceFun(result, this.run.nextStopIndex)
      this.feedback(result)
    }
    return result
  },

  /** A red light is fined when the bus ran into the junction on red, and it is still red at the far end. */
  rules(offRoad: boolean): void {
    const { run, t } = this
    const front = this.frontZ()
    for (const it of this.world.inters) {
      if (it.dir === 'R' || front < it.zStop) continue
      const pass = run.signalStates![it.id]
      if (pass?.entered && !pass.done && front >= it.zEnd) {
        pass.done = true
        if (light(it, t) === 'r') this.redFine(it)
      }
      if (it.zStop > this.maxFront && light(it, t) === 'r' && this.p.v > RUNS) passAt(run, it).entered = true
    }
    if (offRoad && !this.onWalk) this.leaveRoad()
  },

  redFine({ id }: Intersection): void {
    const { stats } = this.run
    const before = stats.finesMinor
    const { facts } = this.record('red', id)
    if (stats.finesMinor === before) return
    this.emit('toast', `闯红灯 · 罚款 ${money((stats.finesMinor - before) / 10)}${scoreLossText(facts[0])}`, 'bad')
    this.emit('flash')
    this.emit('sfx', 'fine')
  },

  /** In a right turn the inner rear wheels of a long bus can't help it. */
  leaveRoad(): void {
    const why = this.walkWhy()
    const corner = why && this.bodyTurnAt()
    if (!corner) {
      this.emit('toast', '公交车身靠近路沿，减速回到车道内', 'bad')
      return
    }
    this.shakeAtLeast(0.2)
    const pass = passAt(this.run, corner)
    if (!pass.walkCut) this.emit('toast', why, 'info')
    pass.walkCut = true
  },
} satisfies BusRoom

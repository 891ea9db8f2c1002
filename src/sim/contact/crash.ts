// What a collision costs, and how it is felt.
import { r1 } from '../../core/math'
import { repairFee, type Verdict } from '../accident/verdicts'
import type { ContactRoom } from './state'
import type { Hittable } from './targets'

export type CrashKind =
  '追尾' | '被追尾' | '撞车' | '倒车撞车' | '剐蹭' | '撞上电动车' | '撞上施工围挡' | '撞上隧道墙壁' | '撞上桥梁护栏'

/** s: a car that was hit shows its hazard lights, and a parked one drives off */
export const HAZARD_SEC = 5
const LEAVE_AFTER = 2
/** s between two crashes that are felt, and paid for */
const COOLDOWN = 1.3
/** yuan */
const INSURANCE = 50
const LOST_DELIVERY = 20

export const crashes = {
  /**
   * Books a collision once for each thing that is hit: a judge has the word where somebody else may be to blame.
   * @param impact m/s
   * @param c nothing for a kerb or rail
   * @param why told instead of the kind
   * @returns the verdict, null when there was none, undefined when nothing was booked
   */
  crash(impact: number, kind: CrashKind, c?: Hittable, why = ''): Verdict | null | undefined {
    const isJudged = this.verdictOn(kind, c)
    const again = Boolean(c?.crashed)
    if (c?.kind === 'car' && !this.demo) this.startle(c)
    if (kind !== '被追尾') this.spoilDrift()
    // Another car is another accident, however soon it comes.
    if ((!isJudged || again) && this.crashCd > 0) return
    if (again && this.bumpCd > 0) return
    if (again) this.bumpCd = COOLDOWN
    else this.pauseCrashes()
    if (c?.kind === 'car') this.contactState.crashT = this.t
    this.feelCrash(impact)
    this.emit('sfx', kind === '剐蹭' ? 'scrape' : 'crash')
    if (this.demo || again) return

    if (c) c.crashed = true
    const verdict = isJudged && c ? this.settleBlame(impact, kind, c, why) : null
    if (!verdict) {
      if (kind === '被追尾') this.claimInsurance()
      else this.payRepair(impact, kind, why)
    }
    this.shockPassenger(kind, verdict ? verdict.share === 1 : kind === '被追尾')
    return verdict
  },

  /** For so many seconds no crash is felt, or paid for. */
  pauseCrashes(seconds = COOLDOWN): void {
    this.crashCd = seconds
  },

  settleBlame(impact: number, kind: CrashKind, c: Hittable, why: string): Verdict {
    const { today } = this.shift
    const verdict = this.verdictJudge(kind, c)
    const before = today.repair
    this.verdictSettle(verdict, kind, c, impact)
    if (c.mapIncident && c.parked) {
      const what = c.accidentScene ? '撞上事故车' : '撞上违停车'
      this.emit('toast', `${what}了！修车 ¥${r1(today.repair - before)}`, 'bad')
      return verdict
    }
    const isVictim = kind === '被追尾'
    const what = isVictim ? '被后车追尾了' : why || `${kind}了`
    this.emit('toast', `${what}！手机上看事故定责`, isVictim ? 'info' : 'bad')
    return verdict
  },

  /** Whoever is hit puts his hazard lights on; who was parked leaves. */
  startle(car: Hittable): void {
    if (!car.parked) {
      car.hazardUntil = this.t + HAZARD_SEC
      return
    }
    const parked = this.world.obst.find(o => o === car)
    if (!parked || parked.accidentScene || parked.leaveAt) return
    parked.leaveAt = this.t + LEAVE_AFTER
    this.parkedLeaving.push(parked)
  },

  claimInsurance(): void {
    this.emit('toast', `被后车追尾了！对方保险赔你 ¥${INSURANCE}`, 'bad')
    this.addBonus('ins', INSURANCE)
    this.emit('coins', INSURANCE)
  },

  payRepair(impact: number, kind: CrashKind, why: string): void {
    const rider = kind === '撞上电动车'
    const fee = kind === '剐蹭' ? Math.round(10 + 10 * this.chance()) : repairFee(impact)
    const repair = this.ownRepair(rider ? fee + LOST_DELIVERY : fee)
    this.shift.today.repair += repair
    this.count('crashes')
    this.breakStreak()
    this.emit('toast', `${why || `${kind}了`}！${rider ? '修车加赔偿' : '修车'} ¥${repair}`, 'bad')
  },

  shockPassenger(kind: CrashKind, blameless: boolean): void {
    const { order } = this
    if (order?.stage !== 'trip') return
    const shock = blameless ? 10 : kind === '剐蹭' ? 15 : 32
    order.comfort -= shock * order.pax.tag.mul
    order.calm = 0
    if (!blameless) order.flags.crash = true
    this.react('crash', true)
  },
} satisfies ContactRoom

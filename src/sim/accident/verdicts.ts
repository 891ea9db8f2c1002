// Which collisions are judged, who pays for them, and the verdict on the phone. One long contact is one accident.
// The money is booked at once. The quarrel on the phone comes afterwards and changes nothing, so it can be saved, shown again
// or dropped.
import { PRICE_K } from '../../core/money'
import { type Box, boxOverlap, vehicleBox, withRoom } from '../contact/boxes'
import type { CrashKind } from '../contact/crash'
import type { Hittable } from '../contact/targets'
import { CAR_C, carVerdict } from './car-judge'
import type { VerdictCard } from './card'
import type { VerdictFacts } from './evidence'
import type { Judgement } from './judge'
import type { AccidentRoom } from './state'
import { type Settlement, verdictCard } from './verdict-card'

/** What a collision was like at the moment of impact: the wrecks stand still. */
export interface Impact {
  c: Hittable
  /** s */
  t: number
  /** m/s, the other one and the player */
  v: number
  pv: number
  /** m and m/s, the player across the road */
  x: number
  xv: number
  box: Box | null
}

export interface Verdict extends Judgement {
  facts: VerdictFacts
  plot: ReturnType<typeof carVerdict.script>
}

/** A card that waits for the phone, or is on it. */
export interface VerdictEntry {
  /** s of the drive: the collision, and when the card appeared */
  at: number
  shownAt: number | null
  /** s on the phone */
  life: number
  model: VerdictCard
}

/** Something that the player has crashed into: when it was left, null while they touch. */
export interface VerdictContact {
  c: Hittable
  away: number | null
}

const JUDGED: readonly CrashKind[] = ['追尾', '被追尾', '撞车', '倒车撞车', '剐蹭']

/** m by which two may be pushed apart and still touch; s apart after which the next touch is another accident */
const SLACK = 0.2
const PARTED = 0.5
/** ms of checking and stamping after the quarrel, and s to read the verdict */
const STAMPED = 4200
const READ = 5

/** Yuan for a repair after an impact in m/s. */
export const repairFee = (impact: number): number => Math.round(Math.min(60, 30 + 2 * Math.max(0, impact)))

export const verdicts = {
  /** To be called before a collision changes any speed. */
  noteHit(c: Hittable, v: number, pv: number, box: Box | null = null): void {
    const { x, xv } = this.p
    this.accidentState.impact = { c, t: this.t, v, pv, x, xv, box }
  },

  /** Whether there is somebody to quarrel with. Who is parked where he may be has nothing to answer for. */
  verdictOn(kind: CrashKind, c?: Hittable): boolean {
    if (this.demo || !c || !JUDGED.includes(kind)) return false
    if (c.parked) return Boolean(c.accidentScene || c.parkingViolation) && this.world.obst.some(o => o === c)
    if (c.kind === 'xcar' || this.onc.some(car => car === c) || this.ghosts.some(car => car === c)) return true
    return this.cars.some(car => car === c && !car.amb)
  },

  verdictJudge(kind: CrashKind, c: Hittable): Verdict {
    const facts = this.verdictFacts(kind, c)
    const judgement = carVerdict.judge(facts)
    return { ...judgement, facts, plot: carVerdict.script(facts, judgement, this.chance) }
  },

  /**
   * Books what the verdict costs, and has the phone show it. The newest one waits for the phone alone: what the others
   * cost is booked.
   */
  verdictSettle(verdict: Verdict, kind: CrashKind, c: Hittable, impact: number): void {
    const fee = kind === '剐蹭' ? Math.round(10 + 10 * this.chance()) : repairFee(impact)
    const money =
      verdict.verdict === 'even' ? { claim: 0, want: 0, repair: 0, capped: false } : this.share(verdict, fee)
    if (verdict.share < 1) {
      this.count('crashes')
      this.breakStreak()
    }
    const { plot } = verdict
    const life = (plot.events.reduce((sum, { gap }) => sum + gap, 0) + STAMPED) / 1000 + READ
    const model = verdictCard(++this.verdictSeq, c, verdict, money, kind === '被追尾' ? Math.max(0, impact) : impact)
    this.verdicts = [{ at: this.t, shownAt: null, life, model }]
  },

  /** Each pays his part of a repair; the other party's insurer has a limit for each shift. */
  share({ share, hold }: Verdict, fee: number): Settlement {
    const { today } = this.shift
    const want = Math.round(fee * share)
    const left = Math.max(0, CAR_C.claimCap! - (today.bk?.ins ?? 0))
    const isPaid = want > 0 && !hold
    const claim = isPaid ? Math.min(want, left) : 0
    this.addBonus('ins', claim)
    const repair = share < 1 ? this.ownRepair(Math.round(fee * (1 - share))) : 0
    today.repair += repair
    return { claim, want, repair, capped: isPaid && want >= left }
  },

  /** What the player pays of a repair. */
  ownRepair(fee: number): number {
    const own = this.perk === 'ping' ? Math.round(fee * 0.7) : fee
    return this.daily ? own : Math.round(own * PRICE_K)
  },

  /** Runs after the collisions of each step. */
  verdictTick(): void {
    this.followContacts()
    const { t, verdictView: shown } = this
    if (shown && t - shown.shownAt! > shown.life) this.verdictClose()
    const next = this.verdicts[0]
    if (this.verdictView || !next) return
    if (Math.abs(this.p.v) >= CAR_C.settle && t - next.at < CAR_C.wait) return
    this.verdicts.shift()
    next.shownAt = t
    this.verdictView = next
    this.emit('phone')
  },

  /** The card waits, as a ringing order does, while time passes in which nobody drives: something lies over the phone. */
  verdictWait(seconds: number): void {
    if (this.verdictView) this.verdictView.shownAt! += seconds
  },

  /** Takes the card off the phone. */
  verdictClose(): boolean {
    if (!this.verdictView) return false
    this.verdictView = null
    this.emit('phone')
    return true
  },

  /** Whether a verdict has the player's attention: nobody else asks for it then. */
  verdictBusy(): boolean {
    return this.verdictView !== null || this.verdicts.length > 0
  },

  /** Ends an accident when the two have parted; then the next touch is a new one. */
  followContacts(): void {
    const { accidentState: past } = this
    this.trackContacts(this.cars)
    this.trackContacts(this.world.obst)
    this.trackContacts(this.onc)
    this.trackContacts(this.ghosts)
    for (const it of this.world.inters) this.trackContacts(it.cross)
    if (!past.touching.length) return

    const me = withRoom(vehicleBox(this.playerPose(), this.body), SLACK, SLACK)
    const near = this.collisionTargets()
    past.touching = past.touching.filter(contact => {
      const { c } = contact
      if (!this.verdictOn('剐蹭', c)) return false
      if (near.some(({ o, box }) => o === c && boxOverlap(me, box))) {
        contact.away = null
        return true
      }
      contact.away ??= this.t
      if (this.t - contact.away < PARTED) return true
      c.crashed = false
      return false
    })
  },

  trackContacts(things: readonly Hittable[]): void {
    for (let i = 0; i < things.length; i++) if (things[i].crashed) this.trackContact(things[i])
  },

  trackContact(c: Hittable): void {
    if (this.accidentState.touching.some(contact => contact.c === c) || !this.verdictOn('剐蹭', c)) return
    this.accidentState.touching.push({ c, away: null })
  },
} satisfies AccidentRoom

// The load on the road: how it is felt and heard, what damages it, and what a title is judged by.
import { clamp } from '../../core/math'
import type { Verdict } from '../../sim/accident/verdicts'
import { type CrashKind, crashes } from '../../sim/contact/crash'
import type { Hittable } from '../../sim/contact/targets'
import { C } from '../../world/constants'
import type { Phase } from '../record'
import { damage, loadShare, titleStats } from '../run'
import { OPERATION } from '../terms'
import type { TruckSim } from './truck'

/** m/s from which fragile cargo sways; the share of its limit at which it warns; points lost; s between two sounds */
const SWAY = { speed: 8, warning: 0.72, points: 1.5, sound: 2.5 }
/** m/s at which the load's locks are heard */
const LOCKS = 15 / 3.6
/** m that a full load presses the seat down */
const SINKS = 0.045
/** m/s²: a hard brake, and where it is let go */
const BRAKE = { hard: 7.2, released: 4 }
/** km/h through a barrier */
const TOO_FAST = 35
/** m that a kerb lifts the view; s of the lift, and until there can be another */
const KERB = { lift: 0.006, most: 0.008, pulse: 0.3, quiet: 0.35 }

/** `age` is null without a pulse. */
export const newKerb = () => ({ age: null as number | null, quiet: 0, lift: 0 })

export const care = {
  /** Fragile cargo is swung with more than this share of what it bears. */
  isSwung(share: number): boolean {
    const { run, p } = this
    const isAtRisk = run.phase === 'transit' && run.offer.cargo === 'fragile' && Math.abs(p.v) > SWAY.speed
    return isAtRisk && !this.contactState.isBlocked && Math.abs(p.alat) > share * run.rules.fragileTurn
  },

  cargoSwayWarning(): boolean {
    return this.isSwung(SWAY.warning)
  },

  /** Every step with the load aboard. */
  cargoTick(dt: number): void {
    const { run, cargoNoise, t } = this
    run.transitSeconds += dt
    if (!cargoNoise.locked && Math.abs(this.p.v) > LOCKS) {
      cargoNoise.locked = true
      this.emit('sfx', 'car_lock')
    }
    if (t >= cargoNoise.next && this.cargoSwayWarning()) {
      cargoNoise.next = t + SWAY.sound
      this.emit('sfx', 'freight_shift')
    }
    run.swaySeconds = this.isSwung(1) ? run.swaySeconds + dt : 0
    if (run.swaySeconds <= run.rules.fragileHold || !damage(run, SWAY.points)) return
    run.swaySeconds = 0
    titleStats(run).swayDamage++
    this.emit('toast', '转向太猛，易碎品完整度下降；提前减速更稳', 'info')
  },

  cargoCameraOffset(): number {
    const { run } = this
    const q = clamp(run.operationSeconds / OPERATION, 0, 1)
    const moved = q * q * (3 - 2 * q)
    const aboard =
      run.phase === 'loading' ? moved : run.phase === 'unloading' ? 1 - moved : Number(run.phase === 'transit')
    return -SINKS * loadShare(run) * aboard
  },

  /** One soft lift where a wheel meets the kerb, and a steady jolt only far beyond it. */
  curbFeedback(dt: number): void {
    const { kerb, p } = this
    const isMoving = Math.abs(p.v) > 0.15
    const touches = isMoving && this.onWalk && !this.junction
    kerb.quiet = touches ? 0 : kerb.quiet + dt
    if (kerb.quiet > KERB.quiet) kerb.age = null
    else if (kerb.age !== null) kerb.age += dt
    else if (touches) kerb.age = 0
    const isLifted = isMoving && kerb.age !== null && kerb.age < KERB.pulse
    let target = isLifted ? KERB.lift * Math.sin((Math.PI * kerb.age!) / KERB.pulse) ** 2 : 0
    if (touches) {
      const { x0, x1 } = this.playerBounds()!
      const beyond = Math.max(x1 - C.HALF, -C.HALF - this.world.owAt(p.z) - x0)
      target += clamp((beyond - 0.25) / 0.25, 0, 1) * KERB.lift * Math.sin(18 * this.t)
    }
    kerb.lift += (clamp(target, -KERB.most, KERB.most) - kerb.lift) * (1 - Math.exp(-12 * dt))
    if (!target && Math.abs(kerb.lift) < 1e-5) kerb.lift = 0
    this.bump = kerb.lift
  },

  /** Judges the speed at a barrier; true when it was too high. */
  rushesBarrier(): boolean {
    const isFast = this.p.v * 3.6 > TOO_FAST
    if (isFast && this.run.rules.version !== 1) {
      this.order.flags.tollFast = true
      this.emit('toast', 'ETC 车道冲太快了！限速 20，这单没有守法奖励', 'bad')
    }
    return isFast
  },

  payToll(minor: number): void {
    this.run.tollMinor += minor
    if (minor) this.emit('toast', `ETC 过路费 ¥${minor / 10}，已计入本单支出`, 'info')
  },

  crash(impact: number, kind: CrashKind, c?: Hittable, why = ''): Verdict | null | undefined {
    const { run, shift } = this
    if (run.rules.version === 1) return void this.legacyCrash(impact, kind, c, why)
    const { today } = shift
    const [repair, insurance] = [today.repair, today.bk?.ins]
    const verdict: Verdict | null | undefined = crashes.crash.call(this, impact, kind, c, why)
    if (verdict || today.repair !== repair || today.bk?.ins !== insurance) titleStats(run).impacts++
    const blame = verdict ? 1 - verdict.share : Number(today.repair !== repair)
    if (blame > 0 && this.harmCargo(impact, kind, why, blame)) {
      this.emit('toast', `货物完整度 ${run.health}%，影响货主小费和口碑`, 'info')
    }
    return verdict
  },

  /** @param blame the driver's share of it */
  harmCargo(impact: number, kind: CrashKind, why: string, blame: number): boolean {
    const { run } = this
    if (why) run.swings = (run.swings ?? 0) + 1
    const points = kind === '剐蹭' ? 2 : clamp(0.6 * impact, 4, 15)
    return damage(run, points * (run.offer.cargo === 'fragile' ? 1.4 : 1) * blame)
  },

  /** Under the old rules nobody is judged. */
  legacyCrash(impact: number, kind: CrashKind, c: Hittable | undefined, why: string): void {
    const { run } = this
    if (this.crashCd > 0 || c?.crashed) return
    if (c) c.crashed = true
    titleStats(run).impacts++
    this.pauseCrashes(1.5)
    // Hard or not, each feels the same.
    this.feelCrash(1)
    this.emit('sfx', kind === '剐蹭' ? 'scrape' : 'crash')
    if (kind === '被追尾') {
      this.emit('toast', '被后车追尾，货损和修车由对方承担', 'info')
      return
    }
    const repair = kind === '剐蹭' ? 12 : Math.min(60, Math.round(25 + 2 * impact))
    this.count('crashes')
    this.shift.today.repair += repair
    const harm = this.harmCargo(impact, kind, why, 1) ? `，货物完整度 ${run.health}%` : ''
    this.emit('toast', `${why || kind} · 修车 ¥${repair}${harm}`, 'bad')
  },

  /** @param phase when the step began */
  titleDriving(dt: number, km: number, phase: Phase): void {
    const { p } = this
    const stats = titleStats(this.run)
    if (phase === 'pickup' || phase === 'transit') stats[this.real() ? 'realSeconds' : 'funSeconds'] += dt
    if (phase === 'transit') {
      stats.loadedKm += km
      if (this.snowing()) stats.snowKm += km
    }
    const slowing = -p.acc * Math.sign(p.v)
    if (slowing < BRAKE.released) stats.brakeHeld = false
    else if (!stats.brakeHeld && slowing > BRAKE.hard && Math.abs(p.v) > 0.5) {
      stats.brakeHeld = true
      stats.hardBrakes++
    }
  },
} satisfies ThisType<TruckSim>

// The yellow zone before a warehouse: stopping in it, and the seconds of loading and unloading.
import type { StopMarker } from '../../taxi/types'
import { C } from '../../world/constants'
import { isFinalLeg } from '../king/legs'
import { isOperating, type Operation } from '../run'
import { OPERATION } from '../terms'
import type { TruckSim } from './truck'

/** m before and behind the warehouse that are painted, and that count; m from the centre line; rad off the road */
const ZONE = { painted: 18, reach: 14, from: 1.8, heading: 0.26 }
const YELLOW = 'rgba(232,179,65,0.42)'
/** m/s, and s */
const STILL = { speed: 0.25, time: 0.7 }
/** s into the work: three times something is moved, then the door closes */
const CUES = [0.16, 1.08, 1.96, 2.65]

/** m behind a bay where it is missed */
export const OVERSHOT = 38

export interface BayAnswer {
  /** what may be done now */
  action?: Operation
  reason: string
}

export const bay = {
  /** The leg ends at a warehouse, or has not begun. */
  hasBay(): boolean {
    return this.run.phase !== 'transit' || isFinalLeg(this.run)
  },

  /** Puts the pin at a road position, and the zone if a bay is there. */
  showTarget(z: number): void {
    if (!Number.isFinite(z)) this.clearMarker()
    else if (this.marker?.z !== z || !!this.zone !== this.hasBay()) {
      const zone = { z0: z - ZONE.painted, z1: z + ZONE.painted, u0: 1.6, u1: C.HALF - 0.1, col: YELLOW }
      this.marker = { kind: 'dest', z, u: C.HALF + 1.1, col: null } satisfies StopMarker
      this.zone = this.hasBay() ? zone : null
    }
  },

  canOperate(): BayAnswer {
    const { run, p } = this
    const isPickup = run.phase === 'pickup'
    if (!isPickup && run.phase !== 'transit') return { reason: run.phase === 'loading' ? '装货中' : '卸货中' }
    if (!this.hasBay()) return { reason: '沿途过境，前往下一段' }
    if (!isPickup && !run.arrivalAnnounced) return { reason: '驶向目的城市' }
    const isInLane = p.x >= ZONE.from && p.x <= C.HALF - this.body!.width / 2 && Math.abs(p.psi) <= ZONE.heading
    if (!isInLane || Math.abs(p.z - this.targetZ()) > ZONE.reach) return { reason: '驶入右侧黄色装卸区' }
    if (Math.abs(p.v) >= STILL.speed || this.stood < STILL.time) return { reason: '请先停稳' }
    return isPickup ? { action: 'load', reason: '确认装货' } : { action: 'unload', reason: '确认卸货' }
  },

  /** The key that confirms. */
  primary(): void {
    const { action } = this.canOperate()
    if (action) this.emit('freight-operation', action)
  },

  cargoDoor(move: 'open' | 'close'): string {
    return `${this.car.id === 'freight_pickup' ? 'tailgate' : 'cargo'}_${move}`
  },

  /** The save holds that the work has begun. */
  openDoors(): void {
    const { p } = this
    p.v = p.thr = p.brk = 0
    this.emit('sfx', this.cargoDoor('open'))
    this.emit('freight-input-clear')
  },

  /** True while the truck is loaded or unloaded. */
  operationTick(dt: number): boolean {
    const { run } = this
    this.stood = Math.abs(this.p.v) < STILL.speed ? this.stood + dt : 0
    run.elapsedSeconds = this.t
    run.damageCooldown = Math.max(0, run.damageCooldown - dt)
    if (!isOperating(run)) return false
    const before = run.operationSeconds
    run.operationSeconds += dt
    for (const cue of CUES) {
      if (before >= cue || run.operationSeconds < cue) continue
      this.emit('sfx', cue === CUES.at(-1) ? this.cargoDoor('close') : 'freight_move')
    }
    if (run.operationSeconds >= OPERATION) this.finishOperation()
    return true
  },

  finishOperation(): void {
    const { run } = this
    if (run.phase === 'loading') {
      run.phase = 'transit'
      this.planRoute()
      this.emit('toast', '装货完成，出发吧', 'good')
      this.emit('freight-checkpoint')
      return
    }
    run.phase = 'completed'
    run.kingProgress?.completed.fill(true)
    this.over = true
    this.emit('freight-complete')
  },
} satisfies ThisType<TruckSim>

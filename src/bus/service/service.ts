// The stop service of a run that is being driven. It knows poses and presses, and no simulation; all that it decides it
// writes into the run at once, so the run can be saved between any two of its operations.
import type { World } from '../../world/world'
import type { BusVehicle } from '../config'
import { inspectService } from '../inspect/service'
import { onboardCount } from '../passengers'
import type { BusRun } from '../record'
import { type DockingCheck, eligibility } from './docking'
import { requestDoor } from './doors'
import { recordEvent } from './quality'
import { initService } from './record'
import { type BusPose, isLocked, type Motion, newResult, type ServiceResult } from './result'
import { endService } from './score'
import { type Recovery, recover, step } from './step'
import { type ServiceView, serviceView } from './view'

export class Service {
  /** where the bus was last seen; whoever moves it between two steps says so here */
  p: BusPose | null
  private readonly stepResult: ServiceResult

  /**
   * @param run set it anew when a transaction has replaced the save
   * @throws the inspector's reason for a run that can't be trusted
   */
  constructor(
    public run: BusRun,
    readonly world: World,
  ) {
    const { ok, reason } = inspectService(initService(run))
    if (!ok) throw new Error(reason)
    const { p } = run
    this.p = p ? { z: p.z, x: p.u, psi: p.psi, v: p.v } : null
    this.stepResult = newResult(run)
  }

  get vehicle(): BusVehicle {
    return this.run.cfgSnapshot.vehicle
  }

  onboardCount(): number {
    return onboardCount(this.run)
  }

  locked(): boolean {
    return isLocked(this.run)
  }

  eligibility(p = this.p): DockingCheck {
    return eligibility(this, p)
  }

  /** The one button: it opens at a stop, and closes once everyone is aboard. */
  requestDoor(): ServiceResult {
    return requestDoor(this)
  }

  /** The answer is the same record every time: the caller may add to it, but it holds only until the next step. */
  step(dt: number, p: BusPose, motion?: Motion): ServiceResult {
    const result = this.stepResult
    result.checkpoint = result.clearInput = result.completed = false
    result.events.length = result.facts.length = 0
    this.p = p
    step(this, dt, p, motion, result)
    result.locked = this.locked()
    return result
  }

  /** A scrape, a crash or a red light. Without `checkpoint` in the answer, it cost nothing. */
  recordEvent(kind: string, id?: string | number): ServiceResult {
    const result = newResult(this.run)
    recordEvent(this.run, kind, id, result)
    return result
  }

  recover(): Recovery {
    return recover(this)
  }

  finish(complete: boolean): BusRun {
    return endService(this.run, complete)
  }

  view(p = this.p): ServiceView {
    return serviceView(this, p)
  }
}

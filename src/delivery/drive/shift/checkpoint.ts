// When the rider may act, and what a save takes along of him.
import type { Save } from '../../../career/record'
import { verdictState } from '../../../sim/accident/saved-verdicts'
import { deliveryConfig } from '../../constants'
import type { RiderPose } from '../../record'
import { snapshot, startPose } from '../../run'
import { copyPose, runOf } from '../../shift'
import { world } from '../../world'
import { DeliveryRide } from '../ride'
import type { RiderShift } from './shift'

const { window: HIT_WINDOW } = deliveryConfig.verdict

/** Rider and bike where the save left them. Between two shifts he has nothing to do at the door where he stood. */
export function savedRide(data: Save): DeliveryRide {
  const run = runOf(data)
  const { mode, x, z, yaw, bike } = run?.pose ?? data.career.delivery?.pose ?? startPose()
  const ride = new DeliveryRide(world().map, bike)
  const heading = run ? yaw : Math.atan2(bike.x - x, bike.z - z)
  if (mode === 'walking') Object.assign(ride, { mode, x, z, yaw: heading, walkBasis: heading })
  ride.rideDistance = run?.rideDistance ?? 0
  return ride
}

export const checkpoint = {
  /** Time passes. */
  running(): boolean {
    return !this.disposed && !this.paused && !this.saving && !this.receipt && !this.stage.hidden()
  },

  /** The phone can be used, also during an errand. */
  slideAllowed(): boolean {
    return this.running() && this.fade?.phase !== 'out'
  },

  inputAllowed(): boolean {
    return this.slideAllowed() && !this.handling && !this.errand && !this.lift
  },

  release(): void {
    this.keys.clear()
    this.stage.screen.release()
    this.input = {}
  },

  paint(): void {
    if (!this.disposed) this.stage.screen.paint()
  },

  pause(): void {
    if (this.disposed) return
    this.release()
    this.paused = true
    this.stage.motor(0, false)
    this.paint()
  },

  /** Always on the street: in a building the ride waits at its door. */
  at(): RiderPose {
    return copyPose(this.ride)
  },

  /** @param save the live one, or a transaction's candidate */
  snapshot(save: Save): void {
    if (this.disposed) return
    snapshot(save, this.ride, this.time)
    const run = runOf(save)
    const hits = this.rules.hitLog.map(({ at }) => at)
    if (run) run.verdict = verdictState.capture(hits, this.time, HIT_WINDOW, this.verdictView, this.verdicts)
  },

  verdictRestore(saved: unknown): void {
    this.rules.hitLog = verdictState.restore(this, saved, this.time, HIT_WINDOW).map(at => ({ at }))
  },

  /** Progress that is in the live save already. */
  save(): void {
    void this.stage.save()
  },

  /**
   * Changes a copy of the save, as it is at this moment, and writes it.
   * @param done after the write, with the change's result, unless the visit is over by then
   * @param refused when nothing was begun; a write that failed waits for the player instead
   */
  async book<Result>(
    kind: string,
    label: string,
    change: (candidate: Save) => Result,
    done?: (result: Result) => void,
    refused?: () => void,
  ): Promise<boolean> {
    let result: Result
    const mutation = (candidate: Save) => {
      this.snapshot(candidate)
      result = change(candidate)
    }
    const isWritten = await this.stage.transact(kind, label, mutation, () => {
      if (!this.disposed) done?.(result)
      this.paint()
    })
    if (!isWritten && !this.disposed && !this.saving) refused?.()
    this.paint()
    return isWritten
  },
} satisfies ThisType<RiderShift>

// About once a minute something happens on the way. In a daily challenge every draw spends a stored number: so there is
// one for each lottery, and none for a moment that doesn't suit.
import { between } from '../../core/random'
import type { OrderStage } from '../../taxi/types'
import type { EventRoom } from './state'

/** s between two lotteries, until the next look when the moment doesn't suit, and between two ambulances */
const INTERVAL = [35, 65] as const
const LOOK_AGAIN = 3
const AMBULANCE_GAP = [200, 320] as const
/** A draw below the first brings an ambulance, below the second an e-bike, from the third on a rage driver. */
const SHARE = { ambulance: 0.35, ebike: 0.7, rage: 0.95 }
/** s of the drive without one */
const RAGE_EARLIEST = 180
/** A rider who finds no shop tries again so often, after so many seconds. */
const RETRY = { times: 3, after: 2.5 }
/** m/s below which, and m from a junction and before a fork within which, nothing begins */
const CALM = { v: 6, junction: 20, fork: 250 }
const AT_THE_KERB: readonly (OrderStage | undefined)[] = ['board', 'ready', 'arrive', 'alight']

export const lottery = {
  events(dt: number): void {
    this.ambTick(dt)
    this.ebikeTick(dt)
    this.workTick()
    if (this.eventState.looks > 0 && !this.ebike) this.retryEbike(dt)
    this.eventState.nextIn -= dt
    if (this.eventState.nextIn > 0) return
    if (this.suitsEvent()) this.drawEvent()
    else this.eventState.nextIn = LOOK_AGAIN
  },

  suitsEvent(): boolean {
    const { p } = this
    if (AT_THE_KERB.includes(this.order?.stage) || p.v < CALM.v || this.hz) return false
    return !this.world.inInter(p.z, CALM.junction) && !this.hwAhead(CALM.fork)
  },

  retryEbike(dt: number): void {
    this.eventState.sinceLook += dt
    if (this.eventState.sinceLook <= RETRY.after) return
    this.eventState.sinceLook = 0
    this.eventState.looks--
    if (this.suitsEvent() && this.spawnEbike()) this.eventState.looks = 0
  },

  /** An event that can't be is not replaced by another. */
  drawEvent(): void {
    const R = this.eR()
    const r = R()
    if (r >= SHARE.rage) {
      if (!this.eventState.hasRaged && !this.rage && !this.amb && this.t > RAGE_EARLIEST) this.spawnRage()
    } else if (r < SHARE.ambulance) {
      if (!this.amb && this.t > this.eventState.noAmbulanceUntil) {
        this.spawnAmb()
        this.eventState.noAmbulanceUntil = this.t + between(R, AMBULANCE_GAP)
      }
    } else if (r < SHARE.ebike && !this.ebike && !this.spawnEbike()) {
      this.eventState.looks = RETRY.times
      this.eventState.sinceLook = 0
    }
    this.eventState.nextIn = between(R, INTERVAL)
  },
} satisfies EventRoom

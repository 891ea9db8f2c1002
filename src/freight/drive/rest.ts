// Against fatigue: standing at a service area or a station, a nap there, and the shop.
import type { StoreCatalog, StoreItem } from '../../sim/highway/store'
import { fatigueOf, isUnderWay, relieve, storeBuy } from '../run'
import { fatigue } from '../terms'
import type { TruckSim } from './truck'

/** m/s */
const STANDING = 0.3

/** One stop: whether its beginning and its end were told, and the points that it has taken away. None of it is saved. */
export const newRest = () => ({ napping: false, told: false, done: false, recovered: 0 })

/**
 * Composed into TruckSim, so `this` is the running drive, and its `rest` holds the state of the
 * current stop.
 */
export const resting = {
  restVenue(): 'sa' | 'station' | null {
    const { p, world } = this
    // The sign of the speed is dropped, so rolling back at 0.5 m/s counts as driving just as
    // rolling forward does.
    if (!isUnderWay(this.run) || Math.abs(p.v) > STANDING) return null
    if (world.segAt(p.z)?.hw === 'sa') return 'sa'
    return world.energyBodyStationAt(p.z, p.x) ? 'station' : null
  },

  // A nap outranks the rest. Without fatigue the answer is null even at a venue, so nobody who is
  // fresh can lie down.
  restState(): 'nap' | 'rest' | null {
    if (this.rest.napping) return 'nap'
    return this.restVenue() && fatigueOf(this.run) > 0 ? 'rest' : null
  },

  /** @param wasRested he had no fatigue before this step's way: rolling a little is no new rest */
  restTick(seconds: number, wasRested = false): void {
    const { run, rest } = this
    const venue = this.restVenue()
    const before = fatigueOf(run)
    // Leaving the venue, or merely rolling, ends the stop: the next one tells its beginning and
    // end again and counts its points from zero.
    if (!venue) {
      rest.napping = rest.told = rest.done = false
      rest.recovered = 0
      return
    }
    if (before >= 1 && !rest.told) {
      rest.told = true
      this.emit('toast', '停车休息中，疲劳慢慢恢复', 'info')
    }
    if (before) relieve(run, seconds * fatigue.rest[venue] * (rest.napping ? fatigue.rest.napRate : 1))
    // Counts only what time takes away. Points that the shop removes between two ticks are already
    // gone from `before`, so coffee doesn't help towards `freshMin`.
    rest.recovered += before - fatigueOf(run)
    if (fatigueOf(run)) return
    // Has to be read before `done` is set below. With `wasRested`, the trace of fatigue from
    // creeping forward in this same step isn't announced as a finished rest.
    const isNews = before > 0 && !rest.done && !wasRested
    rest.napping = false
    rest.done = true
    if (!before) return
    const isFresh = rest.recovered >= fatigue.rest.freshMin
    if (isFresh) run.freshKm = fatigue.rest.freshKm
    const told = isFresh ? `休息好了，精神饱满：接下来 ${run.freshKm} km 疲劳增长减半` : '休息好了，疲劳已清零'
    if (isNews) this.emit('toast', told, 'good')
    this.emit('phone')
  },

  fatigueHint(): string {
    const area = this.areaAhead()
    // An empty name means an area without one and gets the general word; only null sends him to a
    // filling station.
    return area === null ? '到路边加油站停车歇一会' : `前方${area || '服务区'}买杯咖啡提提神`
  },

  sight(): 'clear' | 'asleep' | 'blurred' {
    if (this.rest.napping) return 'asleep'
    return fatigueOf(this.run) >= fatigue.blur ? 'blurred' : 'clear'
  },

  canNap(): boolean {
    return this.restState() === 'rest' && !this.energy?.session
  },

  startNap(): void {
    if (this.canNap()) this.setNap(true, '小睡一会，画面会变暗；随时可以叫醒')
  },

  wake(): void {
    if (this.rest.napping) this.setNap(false, '醒了，继续赶路吧')
  },

  setNap(napping: boolean, told: string): void {
    this.rest.napping = napping
    this.emit('toast', told, 'info')
    this.emit('phone')
  },

  storeCatalog(): StoreCatalog | null {
    const { run } = this
    if (this.rest.napping || !isUnderWay(run)) return null
    return {
      title: '服务区便利店',
      note: '提神醒脑 · 花费从本单扣',
      fatigue: fatigueOf(run),
      tired: fatigue.tired,
      rest: this.restState(),
      canNap: this.canNap(),
      fresh: !!run.freshKm,
      items: fatigue.items.map(({ relief, ...item }) => ({ ...item, effect: `疲劳 -${relief}` })),
    }
  },

  storeApply({ id }: StoreItem): string | null {
    // The fatigue in the text is read after the purchase, so it is what remains. A purchase that
    // fails passes its null on.
    const bought = storeBuy(this.run, id)
    return bought && `买了${bought.name}，精神好多了 · 疲劳 ${Math.round(fatigueOf(this.run))}`
  },
} satisfies ThisType<TruckSim>

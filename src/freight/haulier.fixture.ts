// A truck driver for tests: his saves, and his runs from the first warehouse to the last.
import type { FreightShift, Save } from '../career/record'
import { NEWEST_LOG } from '../core/newest-log'
import { clone } from '../core/plain-data'
import { rng } from '../core/random'
import { newGame } from '../shell/save/defaults'
import { bringMap } from '../sim/on-map/city-map'
import { MapFreightSim } from './drive/map-sim'
import { type Habits, steerTruck } from './drive/pilot.fixture'
import { FreightSim } from './drive/road-sim'
import type { TruckSim } from './drive/truck'
import { inspect } from './inspect/save'
import { install } from './install'
import { offers, routesForOffer } from './offers'
import type { FreightCareer, FreightOffer } from './record'
import { beginOperation } from './run'
import { start } from './start'

export type Hauling = Save & { shift: FreightShift }

/** He has just installed the App, and has `cash` yuan left. */
export function newHaulier(record: Partial<FreightCareer> = {}, cash = 0): Save {
  const save = newGame()
  Object.assign(save.career, { grow: 30, cash: 5500 + cash, led: undefined, seenVer: NEWEST_LOG, homeApp: 'freight' })
  install(save)
  const owned = [...new Set(['freight_van', record.selected ?? 'freight_van'])]
  Object.assign(save.career.freight!, { dispatchSeed: 137, owned, ...record })
  return save
}

/** He has taken the first offer that suits him, on its first road unless one is named. */
export function hauling(
  record: Partial<FreightCareer> = {},
  suits = (_: FreightOffer) => true,
  road?: string,
): Hauling {
  const save = newHaulier(record)
  const offer = offers(save.career).find(suits)!
  start(save, offer.id, road ?? routesForOffer(offer, 'car')[0].id, 7)
  return save as Hauling
}

/** The run is over, as if it had been driven. */
export function unloaded(save: Hauling): Hauling {
  const run = Object.assign(save.shift.freight, { phase: 'completed', arrivalAnnounced: true })
  if (run.kingProgress) Object.assign(run.kingProgress, { legIndex: run.route.legs!.length - 1 }).completed.fill(true)
  return save
}

export class TestHaulier {
  sim!: TruckSim
  /** toasts and sounds */
  told: string[] = []

  /** @param alone nobody else is on the road */
  constructor(
    public save: Hauling,
    private readonly alone = true,
  ) {
    this.enter()
  }

  get run() {
    return this.save.shift.freight
  }

  private enter(): void {
    if (this.run.map) bringMap()
    const { shift, career } = this.save
    this.sim = new (this.run.map ? MapFreightSim : FreightSim)({
      ...{ shift, career, chance: rng(3) },
      emit: (type, ...[first]) => void ((type === 'toast' || type === 'sfx') && this.told.push(first as string)),
    })
    if (this.alone) Object.assign(this.sim, { onc: [], traffic: () => void this.sim.cars.splice(0) })
  }

  /** What the storage would hold now. Throws when the inspector refuses it. */
  stored(): Hauling {
    this.sim.snapshot()
    const save = clone(this.save)
    const { ok, reason } = inspect(save)
    if (!ok) throw new Error(reason)
    return save
  }

  reload(): this {
    this.save = this.stored()
    this.enter()
    return this
  }

  /** As the game does it: the change is made on a copy, which then is the save. */
  confirm(): void {
    const { action } = this.sim.canOperate()
    if (!action) return
    this.save = this.stored()
    beginOperation(this.run, action)
    const { shift, career } = this.save
    Object.assign(this.sim, { shift, career, energy: shift.energy ?? null }).openDoors()
  }

  /** Drives, loads and unloads until it is so. */
  until(isSo = (sim: TruckSim): unknown => sim.over, habits: Habits = {}, seconds = 6000): this {
    const end = this.sim.t + seconds
    for (let steps = 0; !isSo(this.sim); steps++) {
      const { t, p } = this.sim
      if (t > end || steps > seconds * 60)
        throw new Error(`Stuck in ${this.run.phase} at ${p.z}, ${p.x}: ${this.told.slice(-6)}`)
      steerTruck(this.sim, habits)
      this.confirm()
    }
    return this
  }
}

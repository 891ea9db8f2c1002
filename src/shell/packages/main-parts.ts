// The parts of the game that most visits never need: the careers beside the taxi, and large screens outside the drive.
// Each is a package whose module enters it in the `Game`. Its rules for the save are not in it: saving never waits.

import busAddress from '../../bus/screens/bus.package?package'
import { shiftKind } from '../../career/careers'
import type { Save } from '../../career/record'
import deliveryAddress from '../../delivery/screens/delivery.package?package'
import familyAddress from '../../family/screens/family.package?package'
import freightAddress from '../../freight/screens/freight.package?package'
import tripAddress from '../../trip/screens/trip.package?package'
import mapSheetsAddress from '../../ui/map-sheets/sheets.package?package'
import logAddress from '../../ui/update-log/log.package?package'
import type { Clock } from '../clock'
import type { Game } from '../game'
import { saveRules } from '../save/rules'
import garageAddress from './garage.package?package'
import { createPackages, type PackageSource, packageModule } from './packages'
import passengersAddress from './passengers.package?package'

/** One row a part. */
export const MAIN_PARTS: Record<string, PackageSource> = {
  delivery: packageModule(deliveryAddress),
  bus: packageModule(busAddress),
  family: packageModule(familyAddress),
  freight: packageModule(freightAddress),
  garage: packageModule(garageAddress),
  log: packageModule(logAddress),
  mapSheets: packageModule(mapSheetsAddress),
  passengers: packageModule(passengersAddress),
  trip: packageModule(tripAddress),
}

/** What the package of a part exports as default. */
export interface MainPart {
  /** Called once, when it has arrived. */
  install(game: Game): void
  /** names for the page global */
  outside?: object
}

/** Whatever has no row, as the taxi, is there from the start. */
export interface MainParts {
  ready(name: string): boolean
  /** Fetches a part without a word. False when it has not come in time; it is entered all the same if it comes late. */
  load(name: string): Promise<boolean>
  /** True when the parts are there. Else the player waits for them, and `proceed` follows if he is still where he was. */
  prepare(names: string | readonly string[], proceed: () => unknown): boolean
  /** Waits for the parts without which the first screen of this save is not the right one. */
  loadForSave(): Promise<void>
}

const WAITING = { waiting: '正在加载，请稍候', failed: '加载失败，请重试' }

function neededAtStart(save: Save): string[] {
  const { career } = save
  const unseenReceipts = (['bus', 'freight'] as const).filter(id => career[id]?.lastReceipt?.acknowledged === false)
  const names = [shiftKind(save), career.homeApp, ...unseenReceipts, saveRules.trip.recoverable(save) && 'trip']
  return names.filter(name => typeof name === 'string')
}

export function createMainParts(game: Game, clock: Clock, sources = MAIN_PARTS): MainParts {
  const packages = createPackages(sources, clock)
  const installed = new Set<string>()
  /** the home screen was shown without them */
  const missed = new Set<string>()

  const ready = (name: string): boolean => !Object.hasOwn(sources, name) || installed.has(name)

  function install(name: string, part: MainPart): void {
    if (installed.has(name)) return
    part.install(game)
    installed.add(name)
    Object.assign(globalThis.VQ ?? {}, part.outside)
    // A press that waits for it goes on by itself.
    const idle = game.mode === 'garage' && !game.preparation.pending && !game.transactions.open
    if (missed.delete(name) && idle) game.firstScreen.start()
  }

  async function load(name: string): Promise<boolean> {
    if (ready(name)) return true
    try {
      install(name, (await packages.load(name)) as unknown as MainPart)
    } catch (error) {
      console.warn(`[package] ${name}`, error)
      if ((error as { code?: string }).code === 'timeout') packages.onArrive(name, () => void load(name))
    }
    return ready(name)
  }

  async function insist(names: string[]): Promise<void> {
    if ((await Promise.all(names.map(load))).includes(false)) throw new Error(`Not loaded: ${names}`)
  }

  return {
    ready,
    load,

    prepare(names, proceed) {
      const lacking = [names].flat().filter(name => !ready(name))
      if (lacking.length) game.preparation.waitFor(() => insist(lacking), WAITING, proceed)
      return !lacking.length
    },

    async loadForSave() {
      const names = neededAtStart(game.data)
      await Promise.all(names.map(load))
      for (const name of names) if (!ready(name)) missed.add(name)
      if (missed.size) game.cockpit.toast(WAITING.failed, 'bad')
    },
  }
}

// The saved game on every storage that the device offers. No single write and no single read is trusted.

import type { Save } from '../../career/record'
import type { Clock } from '../clock'
import type { CloudSave } from '../cloud/cloud-save'
import type { Parse } from './copies'
import { createDatabase } from './database'
import { createLocalStore } from './local-store'
import { readSave } from './reading'
import { createRereading } from './rereading'
import { createRestores } from './restores'
import { missingStore, NAMESPACE, PROBE_KEY, type Store } from './store'
import { diagnostics, newVault, pickBackend, probe, type StorageFlags } from './vault'
import { createWriting } from './writing'

export const SAVE_KEY = 'save/1'

export interface ListedCopy {
  id: string
  data: Save
  /** ms since 1970, 0 when unknown */
  savedAt: number
}

export const deviceStores = (clock: Clock, host: Store = missingStore('nmq')): Store[] => [
  host,
  createLocalStore(() => globalThis.localStorage, PROBE_KEY, clock.now),
  createDatabase(() => globalThis.indexedDB, NAMESPACE, clock),
]

export type SaveStorage = ReturnType<typeof createStorage>

export function createStorage(stores: readonly Store[], clock: Clock, cloud: CloudSave | null = null) {
  const vault = newVault(stores, `${NAMESPACE}/${SAVE_KEY}`, clock, cloud)
  const writing = createWriting(vault)
  const rereading = createRereading(vault, writing)
  const restores = createRestores(vault, writing, rereading.unconfirmed)
  let probed: Promise<StorageFlags['backend']> | null = null

  async function probeAll(): Promise<StorageFlags['backend']> {
    await Promise.all(vault.channels.map(probe))
    pickBackend(vault)
    return vault.flags.backend
  }

  return Object.assign(vault.flags, {
    /** Finds out what can be written. A retry asks every store again. */
    init(retry = false): Promise<StorageFlags['backend']> {
      if (retry) writing.renew()
      if (retry || !probed) probed = probeAll()
      return probed
    },
    readSave(parse: Parse, timeout?: number) {
      rereading.forget()
      return readSave(vault, parse, timeout)
    },
    recheck: rereading.recheck,
    reopen: rereading.reopen,
    lookForOtherPage: writing.outOfDate,

    /** Refused while a switch to another copy is under way: only its own writes may come then. */
    set: (text: string, reset = false): Promise<boolean> =>
      vault.flags.restoring ? Promise.resolve(false) : writing.write(text, { reset }),
    flush: writing.flush,
    label: writing.label,
    confirmedRaw: writing.confirmedRaw,

    acknowledge: restores.acknowledge,
    restore: restores.restore,
    keepBeside: restores.keepBeside,
    setRetaining: restores.setRetaining,
    importSave: restores.importSave,

    recoveryList: (): ListedCopy[] => vault.found.map(({ id, data, stamp }) => ({ id, data, savedAt: stamp })),
    earlierList: (): ListedCopy[] => vault.earlier.map(({ id, data, savedAt }) => ({ id, data, savedAt })),
    /** copies of other progress that the player has not chosen between */
    unseen: (): number => vault.found.filter(({ id }) => vault.line && !vault.line.archives.includes(id)).length,
    invalidSaves: () => vault.unreadable.map(copy => ({ ...copy })),
    diagnostics: () => diagnostics(vault),
    isAsync: (): boolean => !['ls', 'none', null].includes(vault.flags.backend),
  })
}

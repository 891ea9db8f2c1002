import { type Store, settle } from '../../shell/storage/store'
import { probeThrough, putThrough } from '../host-store'
import type { HostStorage } from '../stand-in'

/** This host empties the browser's storages as it likes: a save counts only once it is in its own. */
export function createStore(storage: HostStorage): Store {
  const read: Store['read'] = (key, timeout) => settle(storage.get(key) as Promise<string | null>, timeout)
  return {
    name: 'sorvik',
    label: 'Sorvik本地存储',
    required: true,
    read,
    put: putThrough(storage.set, read),
    probe: () => probeThrough(storage.available(), storage.set, read),
  }
}

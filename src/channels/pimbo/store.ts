import { PROBE_KEY, type Store, settle } from '../../shell/storage/store'
import { keyLists, probeThrough, putThrough } from '../host-store'
import type { HostStorage } from '../stand-in'

/** This host answers with nothing for a key that it failed to read, too: only its list of keys says that one is absent. */
export function createStore(storage: HostStorage): Store {
  const keyList = keyLists(storage.keys)

  const read: Store['read'] = async (key, timeout, pass) => {
    const answer = await settle(storage.get(key), timeout)
    if (!answer.ok) return answer
    const text = answer.v ?? null
    if (text !== null && text !== '') return { ok: true, v: text as string }
    const list = await keyList(timeout, pass)
    if (!list.ok) return list
    if (list.v && !list.v.includes(key)) return { ok: true, v: null }
    return list.v && text === '' ? { ok: true, v: '' } : { ok: false }
  }

  return {
    name: 'pim',
    label: 'Pimbo 本地存储',
    read,
    put: putThrough(storage.set, read),
    async probe() {
      const found = await probeThrough(storage.available(), storage.set, read)
      if (found.writable) storage.remove(PROBE_KEY).catch(() => {})
      return found
    },
  }
}

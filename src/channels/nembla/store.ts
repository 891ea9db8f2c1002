// The save in the storage of "nembla". Its answers for a missing key differ from build to build, so that neither an
// error nor an empty answer alone ever means "no save".
import { isRecord } from '../../core/checks'
import type { HostBridge } from '../../shell/channel'
import {
  type Answer,
  failureDetail,
  missingStore,
  PROBE_KEY,
  type Probe,
  type Store,
  settle,
  TIMEOUT,
} from '../../shell/storage/store'
import { keyLists, putThrough } from '../host-store'
import { getBuildVersion, offers } from './build-version'

/** Older builds, in thousands, lose what they are given. */
const MIN_CLIENT = 9460
const NOT_FOUND = /(data|key|数据|缓存).*(not found|不存在|未找到)/i

const member = (answer: Answer<unknown>, name: string): unknown => {
  const record = answer.ok ? answer.v : answer.error
  return typeof record === 'object' && record !== null ? (record as Record<string, unknown>)[name] : undefined
}

/** Undefined when the host sent none; null when he sent nothing in its place. */
const dataOf = (answer: Answer<unknown>): unknown =>
  answer.ok && isRecord(answer.v) && Object.hasOwn(answer.v, 'data') ? (answer.v.data ?? null) : undefined

export function createStore(host: HostBridge): Store {
  const keyList = keyLists(async () => member({ ok: true, v: await host.call('getStorageInfo') }, 'keys'))
  const write = (key: string, data: string) => host.call('setStorage', { key, data })

  const read: Store['read'] = async (key, timeout, pass) => {
    const answer = await settle(host.call('getStorage', { key }), timeout)
    const data = dataOf(answer)
    // What is no text is told from a save by its reader.
    if (data !== undefined && data !== null && data !== '') return { ok: true, v: data as string }
    const complaint = answer.ok ? '' : String(member(answer, 'errMsg') ?? member(answer, 'message'))
    const saidMissing = data === null || NOT_FOUND.test(complaint)
    if (!offers(host, 'getStorageInfo')) {
      if (saidMissing) return { ok: true, v: null }
      return { ok: false, detail: data === '' ? '返回空字符串；键清单接口不可用' : failureDetail(answer) }
    }
    const list = await keyList(timeout, pass)
    const keys = list.ok ? list.v : null
    if (keys ? !keys.includes(key) : saidMissing) return { ok: true, v: null }
    if (keys && data === '') return { ok: true, v: '' }
    const what = data === '' ? '返回空字符串' : data === null ? '返回空值' : failureDetail(answer)
    return { ok: false, detail: `${what}；键清单：${list.ok ? '未确认缺失' : failureDetail(list)}` }
  }

  async function tryWriting(): Promise<Pick<Probe, 'writable' | 'detail'>> {
    const value = JSON.stringify(`p${Date.now()}`)
    const written = await settle(write(PROBE_KEY, value), TIMEOUT)
    if (!written.ok) return { writable: false, detail: `探测写入：${failureDetail(written)}` }
    const answer = await settle(host.call('getStorage', { key: PROBE_KEY }), TIMEOUT)
    host.call('removeStorage', { key: PROBE_KEY }).catch(() => {})
    if (dataOf(answer) === value) return { writable: true, detail: '读写已确认' }
    return { writable: false, detail: `探测回读：${answer.ok ? '结果不一致' : failureDetail(answer)}` }
  }

  const absent = missingStore('nmq')
  return {
    ...absent,
    read,
    put: putThrough(write, read),

    async probe() {
      if (!offers(host, 'getStorage')) return absent.probe()
      const build = await getBuildVersion(host)
      // An unknown build is read, for it may hold a save, but never written.
      if (!build) return { present: true, writable: false, detail: '客户端版本未知' }
      const present = build / 1000 >= MIN_CLIENT
      if (present && offers(host, 'setStorage')) return { present, build, ...(await tryWriting()) }
      return { present, build, writable: false, detail: '客户端版本或写入接口不支持' }
    },
  }
}

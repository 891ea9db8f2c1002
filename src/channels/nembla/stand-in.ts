// Stands in for the app "nembla". Its options: `build`, `lateBuild` (told only when asked), `without` (operations that
// it lacks), `launchData`.
import type { HostBridge } from '../../shell/channel'
import { controls, hostError, type Shelf, withFaults } from '../stand-in'

/**
 * 9520 in thousands, above the 9460 that the store needs before it writes.
 */
const BUILD = 9_520_000

export function standInHost(shelf: Shelf, account: Shelf): HostBridge {
  // Reads the controls at each call, so a test can change them after the host was made.
  const launchOptions = () => {
    const { build = BUILD, launchData } = controls().options
    return { miniToolEnv: { buildVersion: build }, miniToolSnapshotInfo: launchData }
  }
  const followStatus = async () => ({ follow_status: (await account.get('followed')) ? 1 : 0 })
  const operations: Record<string, (values: never) => Promise<unknown>> = withFaults({
    // A missing key is an error here, worded so that the store's `NOT_FOUND` recognises it.
    async getStorage({ key }: { key: string }) {
      const data = await shelf.get(key)
      if (data === undefined) throw hostError('getStorage:fail data not found')
      return { data }
    },
    setStorage: ({ key, data }: { key: string; data: string }) => shelf.set(key, data),
    removeStorage: ({ key }: { key: string }) => shelf.remove(key),
    getStorageInfo: async () => ({ keys: await shelf.keys() }),
    getLaunchOptions: async () => launchOptions(),
    vibrateShort: async () => ({}),
    // A test finds what was posted among the calls.
    postNote: async () => ({}),
    postComment: async () => ({}),
    getFollowStatus: followStatus,
    // Writes before it reads, so the answer already tells of the new status.
    followAuthor: () => account.set('followed', 'yes').then(followStatus),
  })
  // `hasOwn` keeps inherited names such as `toString` from passing for operations.
  const has = (name: string): boolean =>
    Object.hasOwn(operations, name) && !(controls().options.without as string[] | undefined)?.includes(name)
  return {
    has,
    miniTool: () => Object.fromEntries(Object.entries(operations).filter(([name]) => has(name))),
    // Null makes `getBuildVersion` fall back to asking through `getLaunchOptions`.
    launchOptions: () => (controls().options.lateBuild ? null : launchOptions()),
    // Rejects instead of throwing, so callers meet a lacking operation as a failed promise.
    call: (name, values) => (has(name) ? operations[name](values as never) : Promise.reject(hostError(`no ${name}`))),
  }
}

// The cloud save of "pimbo", with the smallest policy that loses nothing. A device without a save takes the cloud's. A
// save that comes from the cloud's copy is uploaded over it. Whatever else differs waits for the player: the clock never
// decides. A cloud that can't be read whole is never written.
import type { Clock } from '../../shell/clock'
import type { CloudChoice, CloudSave, CloudStart, CloudState } from '../../shell/cloud/cloud-save'
import type { CloudOutcome, CloudTrace } from '../../shell/cloud/trace'
import type { ReadResult } from '../../shell/storage/reading'
import { IMPORT } from '../../shell/storage/restores'
import { type CloudCopy, createArchives, type Survey } from './archives'
import { createDescent, descendsFrom, marksIn, sameProgress } from './descent'
import type { HostCloud } from './stand-in'

/** ms until the start calls the cloud slow, and until it is asked again after a failure */
const SLOW = 2000
const AGAIN = 60_000

const SYNCED = ['synced', '云端已同步'] as const
const OFFLINE = ['held', '云端暂时连不上，稍后自动重试'] as const
const DIFFERENT = ['conflict', '云端有另一份进度，等你选择'] as const
const STATES: Record<CloudOutcome, readonly [CloudState['kind'], string]> = {
  unavailable: ['held', '这里用不了云存档'],
  'list-failed': OFFLINE,
  'download-failed': OFFLINE,
  invalid: ['held', '云端的存档读不了，已暂停同步'],
  hold: ['held', '云端还没确认，稍后自动重试'],
  'waiting-local': ['held', '等本机存档确认后再同步'],
  empty: ['syncing', '等待上传'],
  'local-newer': ['syncing', '等待上传'],
  restored: SYNCED,
  same: SYNCED,
  conflict: DIFFERENT,
  differs: DIFFERENT,
}
const CHANGED = '云端进度有更新，请重新选择'
const UNCONFIRMED = '切换还没确认，两份进度都在，请重试'

/**
 * Every sync is a look, which surveys the cloud and compares it with the device, and then
 * `settle`, which uploads or tells the player why not. `prepare` must come first, since it sets
 * the `game` that the rest reads.
 */
export function createCloudSave(host: HostCloud, clock: Clock): CloudSave {
  const archives = createArchives(host)
  const descent = createDescent()
  let game: Pick<CloudStart, 'parse' | 'storage'> | null = null
  let state: Pick<CloudState, 'kind' | 'message'> = { kind: 'idle', message: '' }
  let trace: CloudTrace | null = null
  // The last survey that came through. A failed list leaves it in place, so a standing conflict
  // keeps its choices.
  let survey: Survey | null = null
  /** One look at the cloud at a time; of those that saves ask for, only one waits. */
  let queue: Promise<unknown> = Promise.resolve()
  let looks = 0
  let waits = false
  let cancelRetry: (() => void) | undefined

  const local = (): string | null => game!.storage.confirmedRaw()

  function tell(kind: CloudState['kind'], message: string): void {
    state = { kind, message }
    cloud.onChange?.()
  }

  function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
    looks++
    const result = queue.then(work).finally(() => {
      looks--
      cloud.onChange?.()
    })
    // The caller gets the failure from `result`; the queue goes on without it, or one rejection
    // would stop all later looks.
    queue = result.catch(error => console.error('[cloud]', error))
    return result
  }

  /** Copies that this device's progress does not hold. */
  function foreign(): CloudCopy[] {
    // With marks b.3 and a.5 a copy marked a.4 is held, since 4 is not past 5, while a.6 or c.1 is
    // foreign unless its progress is the same.
    const own = local()
    const isHeld = ({ mark, raw }: CloudCopy) =>
      descendsFrom(descent.marks(), mark) || (!!own && sameProgress(raw, own))
    return survey?.copies.filter(copy => !isHeld(copy)) ?? []
  }

  // The order matters. Readable foreign progress is a conflict even if another copy can't be read,
  // and an unreadable copy rules out both 'empty' and 'local-newer', the outcomes that allow an
  // upload. With 'newer' and 'failed' together the answer is 'download-failed'.
  function compare({ copies, unreadable }: Survey): CloudOutcome {
    const own = local()
    if (game!.storage.provisional) return 'waiting-local'
    if (foreign().length) return own ? 'conflict' : 'waiting-local'
    if (unreadable.length) return unreadable.includes('failed') ? 'download-failed' : 'invalid'
    if (!copies.length) return 'empty'
    return own && copies.some(({ raw }) => sameProgress(raw, own)) ? 'same' : 'local-newer'
  }

  async function look(trigger: CloudTrace['trigger'], found?: () => void): Promise<CloudOutcome> {
    const capabilities = host.capabilities()
    const now: CloudTrace = { at: clock.now(), trigger, capabilities }
    // Set before the first return, because `conclude` and `probe` write the outcome into it.
    trace = now
    cloud.onChange?.()
    if (Object.values(capabilities).includes(false)) return 'unavailable'
    const seen = await archives.survey(now, game!.parse, found)
    if (!seen) return 'list-failed'
    survey = seen
    return compare(seen)
  }

  function conclude(outcome: CloudOutcome): void {
    trace!.outcome = outcome
    const [kind, message] = STATES[outcome]
    // A conflict stands until a look has shown that it is over.
    if (state.kind !== 'switching' && !(state.kind === 'conflict' && outcome === 'list-failed')) tell(kind, message)
    cancelRetry?.()
    if (kind === 'held' && outcome !== 'unavailable') cancelRetry = clock.after(AGAIN, syncSoon)
  }

  /** Uploads what the last look allows. */
  async function settle(outcome: CloudOutcome): Promise<void> {
    const { parse, storage } = game!
    const own = local()
    // The progress is equal but the marks may not be. Without taking them in, the next save would
    // differ from the copy and not descend from it, and the player would be asked about their own
    // progress.
    if (outcome === 'same')
      descent.adopt(survey!.copies.map(({ mark }) => mark).filter(mark => !descendsFrom(descent.marks(), mark)))
    const mayUpload = (outcome === 'empty' || outcome === 'local-newer') && storage.canSave && !storage.restoring
    if (!own || !mayUpload) return conclude(outcome)
    if (!(await archives.upload(own, parse, survey!.copies[0]))) return conclude('hold')
    trace!.outcome = outcome
    cancelRetry?.()
    // Not through `conclude`, which would still say that 'local-newer' waits for its upload.
    tell(...SYNCED)
  }

  function syncSoon(): void {
    if (!game || waits || state.kind === 'conflict' || state.kind === 'switching') return
    waits = true
    void inTurn(async () => {
      // Cleared before the look reads the save, so a save that comes during the look or its upload
      // queues one more.
      waits = false
      await settle(await look('auto'))
    })
  }

  /** The one copy that a device without a save may take. */
  function restorable(result: ReadResult): CloudCopy | undefined {
    const isEmpty = result.status === 'empty' && !result.provisional
    return isEmpty && survey?.copies.length === 1 && !survey.unreadable.length ? survey.copies[0] : undefined
  }

  function choices(): CloudChoice[] {
    const own = state.kind === 'conflict' || state.kind === 'switching' ? local() : null
    if (!own) return []
    const others = foreign().map(({ uuid, fileId, raw, data }) => ({
      id: uuid,
      write: fileId,
      label: '云端进度',
      raw,
      data,
    }))
    // Keeping the local save replaces all the others, so its `write` joins their file ids, such as
    // `f1,f2`. If one changes, this choice is stale too.
    const write = others.map(other => other.write).join()
    return [{ id: 'local', write, label: '本机进度', raw: own, data: game!.parse(own) }, ...others]
  }

  async function switchTo(id: string, write: string | undefined): Promise<boolean> {
    const { storage } = game!
    // The player chose from an older look. Only a fresh one that still shows a conflict, with the
    // same id and `write`, lets the switch go on.
    const outcome = await look('sync')
    conclude(outcome)
    const all = choices()
    const chosen = all.find(choice => choice.id === id && choice.write === write)
    if (outcome !== 'conflict' || !chosen) {
      tell(state.kind, outcome === 'list-failed' ? OFFLINE[1] : CHANGED)
      return false
    }
    const time = clock.now().toString(36)
    const losers = all.filter(choice => choice !== chosen).map(({ raw }, i) => ({ id: `cloud-${time}-${i}`, raw }))
    const before = descent.from
    // Adopted before the import, so that saves marked from here on cover each copy that was
    // compared, the chosen and the rejected.
    descent.adopt(survey!.copies.map(({ mark }) => mark))
    tell('switching', '正在切换进度…')
    if (await storage.importSave(chosen.raw, losers, true)) return true
    // While storage is still restoring, the switch is undecided and the marks stay; otherwise they
    // go back, or the next look would take the cloud's copy for one that this device already
    // holds.
    if (!storage.restoring) descent.from = before
    tell(storage.restoring ? 'switching' : 'conflict', UNCONFIRMED)
    return false
  }

  const cloud: CloudSave = {
    title: 'Pimbo 云存档',
    account: '当前 Pimbo 账号',
    onChange: null,
    decorate: descent.decorate,
    saved: syncSoon,
    sync: () => inTurn(async () => settle(await look('sync'))),

    snapshot() {
      const unreadable = survey?.unreadable ?? []
      const count = (why: string) => unreadable.filter(reason => reason === why).length
      return {
        ...state,
        busy: looks > 0,
        choices: choices(),
        unreadable: unreadable.length
          ? { count: unreadable.length, newer: count('newer'), failed: count('failed') }
          : null,
        trace: trace && { ...trace, ...archives.history },
      }
    },

    prepare(result, { parse, storage, waiting }) {
      game = { parse, storage }
      descent.from = result.status === 'loaded' ? marksIn(result.raw) : []
      if (result.status === 'error') return Promise.resolve(result)
      return new Promise(begin => {
        // One object for every call of `waiting`, so that `found` and `slow` add up whichever
        // comes first.
        const wait = { found: false, slow: false, skip: () => go(result) }
        let begun = false
        const cancel = clock.after(SLOW, () => waiting(Object.assign(wait, { slow: true })))
        function go(save: ReadResult): void {
          begun = true
          cancel()
          begin(save)
        }
        const found = () => begun || waiting(Object.assign(wait, { found: true }))
        const first = async () => {
          const outcome = await look('start', found)
          // Once the game has begun, the cloud's copy is a second progress like any other.
          const copy = begun ? undefined : restorable(result)
          if (!copy) {
            // The game begins before `settle`, so that an upload does not hold up the start.
            wait.skip()
            return settle(outcome)
          }
          descent.from = marksIn(copy.raw)
          conclude('restored')
          go({ status: 'loaded', data: parse(copy.raw), raw: copy.raw, recovered: true, source: 'cloud' })
        }
        // A look that throws must not keep the player out: the game begins with the device's own
        // result.
        inTurn(first).catch(wait.skip)
      })
    },

    probe: () =>
      inTurn(async () => {
        // No `conclude` and no `settle` follow: the trace and the survey are renewed, but nothing
        // is uploaded, and the kind and message stay.
        const outcome = await look('manual')
        trace!.outcome = outcome === 'conflict' ? 'differs' : outcome
      }),

    // While an earlier switch is unconfirmed, `id` and `write` are ignored and storage is asked to
    // restore that import instead.
    choose: (id, write) =>
      game!.storage.restoring ? game!.storage.restore(IMPORT, '') : inTurn(() => switchTo(id, write)),
  }
  return cloud
}

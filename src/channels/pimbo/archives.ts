// The game's files in the player's cloud: listed, fetched, judged and written, with a trace of every call. Whatever the
// host answers is checked.
import type { Save } from '../../career/record'
import { isRecord } from '../../core/checks'
import type { ArchiveTrace, CloudTrace, HostFailure } from '../../shell/cloud/trace'
import type { Parse } from '../../shell/storage/copies'
import { stampIn } from '../../shell/storage/other-page'
import { type Answer, NAMESPACE, settle } from '../../shell/storage/store'
import { marksIn } from './descent'
import type { Archive, HostCloud } from './stand-in'

/**
 * A file that was fetched and parsed: the text as it came, the save in it, and the first mark
 * found in the text.
 */
export interface CloudCopy extends Archive {
  raw: string
  data: Save
  mark: string
}

export interface Survey {
  copies: CloudCopy[]
  /** why each of the others can't be played */
  unreadable: ('failed' | NonNullable<ArchiveTrace['check']>)[]
}

const NAME = `${NAMESPACE}-save`
/** ms for one call */
const PATIENCE = 8000
const TRACED = 4

const fieldOf = (value: unknown, name: string): unknown => (isRecord(value) ? value[name] : undefined)
/**
 * Both identifiers must be texts, as `updateArchive` needs the pair to name the file that it
 * replaces.
 */
const isArchive = (value: unknown): value is Archive =>
  ['uuid', 'fileId'].every(name => typeof fieldOf(value, name) === 'string')

export function createArchives(host: HostCloud) {
  /** by their `fileId` */
  let known = new Map<string, CloudCopy>()
  // Outlives a single survey: the last upload and the last failure of any call made here.
  const history: Pick<CloudTrace, 'upload' | 'lastFailure'> = {}

  // Notes the failure in `history` and returns it for the trace. An answer that arrived but lacks
  // what was expected counts as a failure too, with a message of its own.
  function failed(method: string, answer: Answer<unknown>): HostFailure & { status: 'failed' } {
    const error = answer.ok ? { errMsg: '返回内容无法识别' } : answer.timeout ? { errMsg: '超时' } : answer.error
    const failure = { errno: fieldOf(error, 'errno'), errMsg: fieldOf(error, 'errMsg') }
    history.lastFailure = { at: Date.now(), method, ...failure }
    return { status: 'failed', ...failure }
  }

  const textIn = (answer: Answer<unknown>, name: string): string | undefined => {
    const value = answer.ok && fieldOf(answer.v, name)
    return typeof value === 'string' ? value : undefined
  }

  // An empty path is a failure, but an empty file is not: it goes on to the parser as `''`. The
  // size is in bytes of UTF-8, so a Chinese character usually counts 3.
  async function download(archive: Archive, trace: ArchiveTrace): Promise<string | undefined> {
    const file = await settle(host.getArchiveData(archive), PATIENCE)
    trace.filePath = textIn(file, 'filePath')
    trace.download = trace.filePath ? { status: 'ok' } : failed('getArchiveData', file)
    if (!trace.filePath) return undefined
    const contents = await settle(host.readFile(trace.filePath), PATIENCE)
    const raw = textIn(contents, 'data')
    trace.read = raw === undefined ? failed('readFile', contents) : { status: 'ok', bytes: new Blob([raw]).size }
    return raw
  }

  const copyOf = (archive: Archive, raw: string, parse: Parse): CloudCopy => {
    const { uuid, fileId } = archive
    return { uuid, fileId, name: NAME, raw, data: parse(raw), mark: marksIn(raw)[0] }
  }

  // A trace without a copy means that the entry can't be played. `check` stays unset when the
  // download failed, and `survey` then reports `failed`.
  async function judge(entry: unknown, parse: Parse, fresh: boolean): Promise<[ArchiveTrace, CloudCopy?]> {
    if (!isArchive(entry)) return [{ check: 'metadata' }]
    const trace: ArchiveTrace = { uuid: entry.uuid, fileId: entry.fileId }
    // Reuse rests on a `fileId` keeping its contents. A survey started by hand passes `fresh` and
    // fetches everything again.
    let copy = fresh ? undefined : known.get(entry.fileId)
    if (copy) trace.cached = true
    else {
      const raw = await download(entry, trace)
      if (raw === undefined) return [trace]
      try {
        copy = copyOf(entry, raw, parse)
      } catch (error) {
        // `newer` is kept for the two codes about the save's version; whatever else the parser
        // throws makes the file `invalid`.
        return [
          { ...trace, check: /^save-(newer|version)$/.test(String(fieldOf(error, 'code'))) ? 'newer' : 'invalid' },
        ]
      }
    }
    return [{ ...trace, check: 'ok', savedAt: stampIn(copy.raw) }, copy]
  }

  return {
    history,

    /**
     * What lies in the cloud now; null when not even that is known. Fills in the trace.
     * @param found told when there is something to fetch
     */
    async survey(trace: CloudTrace, parse: Parse, found?: () => void): Promise<Survey | null> {
      const answer = await settle(host.getArchiveList(), PATIENCE)
      const all = answer.ok && fieldOf(answer.v, 'saves')
      // No list is not the same as an empty one: null says that nothing is known, while an empty
      // list gives a survey without copies.
      if (!Array.isArray(all)) {
        trace.list = failed('getArchiveList', answer)
        return null
      }
      const ours = all.filter(entry => fieldOf(entry, 'name') === NAME)
      trace.list = { status: 'ok', total: all.length, ours: ours.length }
      // Told before the downloads start, and not at all when no entry bears the game's name.
      if (ours.length) found?.()
      const judged = await Promise.all(ours.map(entry => judge(entry, parse, trace.trigger === 'manual')))
      // Of 6 files the trace shows 4 and `more` is 2; the survey itself still covers all 6.
      trace.archives = judged.slice(0, TRACED).map(([told]) => told)
      trace.more = Math.max(0, judged.length - TRACED)
      const copies = judged.flatMap(([, copy]) => copy ?? [])
      // Replaced as a whole, so files that left the cloud are forgotten, and those that failed are
      // fetched again next time.
      known = new Map(copies.map(copy => [copy.fileId, copy]))
      return { copies, unreadable: judged.flatMap(([told, copy]) => (copy ? [] : (told.check ?? 'failed'))) }
    },

    /** The host refuses it when the copy that it replaces has changed meanwhile. */
    async upload(raw: string, parse: Parse, over: Archive | undefined): Promise<boolean> {
      const method = over ? 'updateArchive' : 'createArchive'
      const file = { name: NAME, data: raw }
      // Set before the call, so that a trace taken meanwhile shows the upload as pending.
      history.upload = { method, status: 'pending', at: Date.now() }
      // Picks the two identifiers, because `over` may be a whole `CloudCopy` whose text and save
      // don't belong in the request.
      const call = over
        ? host.updateArchive({ uuid: over.uuid, fileId: over.fileId, ...file })
        : host.createArchive(file)
      const answer = await settle(call, PATIENCE)
      // Success needs both identifiers in the answer; without them the upload counts as failed.
      const stored = answer.ok && isArchive(answer.v) ? answer.v : null
      history.upload = { method, at: Date.now(), ...(stored ? { status: 'ok' } : failed(method, answer)) }
      // The next survey finds the new file here and needn't download what was just sent.
      if (stored) known.set(stored.fileId, copyOf(stored, raw, parse))
      return !!stored
    },
  }
}

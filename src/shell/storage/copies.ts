// What the storage knows of single copies of the save: their age, their line, and which of two is newer.
import type { Save, SaveLine, StorageFields } from '../../career/record'
import type { ChannelName } from './store'

export type Parse = (raw: string) => Save

/** A valid copy as it was read. */
export interface Copy {
  raw: string
  data: Save
  stamp: number
  name: ChannelName
  backup: boolean
  line: SaveLine | null
}

/** A copy as it is kept beside the save: its text without the choices of an older line. */
export interface Archived {
  id: string
  raw: string
}

/** A copy of another line of play that must not be lost. */
export interface FoundCopy extends Copy {
  id: string
  archive: Archived
}

/** The latest time that a date can hold, in ms: a stamp beyond it is damage, and counting up from it would stand still. */
const LAST_MOMENT = 8.64e15

/** In the order in which they are trusted, behind the host's own. */
const BROWSER: readonly ChannelName[] = ['ls', 'idb']

const COPY_ID = /^[a-z0-9-]{1,80}$/
export const validId = (id: unknown): id is string => typeof id === 'string' && COPY_ID.test(id)

export const isMoment = (at: unknown): at is number => typeof at === 'number' && at >= 0 && at <= LAST_MOMENT

const stampOf = ({ _savedAt }: StorageFields): number => (isMoment(_savedAt) ? _savedAt : 0)

function isLine(value: unknown): value is SaveLine {
  const line = value as Partial<SaveLine> | null
  return (
    line?.version === 1 &&
    Object.keys(line).length === 4 &&
    validId(line.id) &&
    Array.isArray(line.pending) &&
    Array.isArray(line.archives) &&
    line.archives.every(validId)
  )
}

export const unknownLine = (): Error => Object.assign(new Error('unknown save line'), { code: 'save-version' })

/** The line of a stored save. A mark that this game does not understand may not be ignored. */
function lineOf(stored: StorageFields): SaveLine | null {
  if (!Object.hasOwn(stored, '_recovery')) return null
  if (!isLine(stored._recovery)) throw unknownLine()
  return stored._recovery
}

/** Throws for a text that is no save of this game. */
export function readCopy(raw: unknown, parse: Parse, name: ChannelName, backup: boolean): Copy {
  if (typeof raw !== 'string') throw new Error('invalid storage value')
  const data = parse(raw)
  const stored = JSON.parse(raw) as StorageFields
  return { raw, data, stamp: stampOf(stored), name, backup, line: lineOf(stored) }
}

/** Old saves carry no time: finished trips and days tell a career from a fresh start. */
export function newer(a: Copy, b: Copy): boolean {
  const differences = [
    a.stamp - b.stamp,
    (a.data.career.trips || 0) - (b.data.career.trips || 0),
    (a.data.career.days || 0) - (b.data.career.days || 0),
    Number(b.backup) - Number(a.backup),
    BROWSER.indexOf(b.name) - BROWSER.indexOf(a.name),
  ]
  return (differences.find(difference => difference !== 0) ?? 0) > 0
}

export const newest = <Kind extends Copy>(copies: readonly Kind[]): Kind | undefined =>
  copies.reduce<Kind | undefined>((best, copy) => (best && !newer(copy, best) ? best : copy), undefined)

export function archiveOf(id: string, raw: string): Archived {
  const { _recovery, ...save } = JSON.parse(raw) as Save & StorageFields
  return { id, raw: JSON.stringify(save) }
}

/** @param id for a copy that was kept under one; others are called after their line or their channel */
export function foundCopy(copy: Copy, id = copy.line?.id ?? `legacy-${copy.name}`): FoundCopy {
  return { ...copy, id, archive: archiveOf(id, copy.raw) }
}

/**
 * Whether a channel's copies of other lines may be overwritten without a loss: each is kept in an archive, or is an
 * older state of one that is.
 */
export function preserved(
  foreign: readonly FoundCopy[],
  listed: readonly FoundCopy[],
  archives: readonly Archived[],
): boolean {
  return foreign.every(copy => {
    const known = listed.find(({ id }) => id === copy.id)
    if (!known) return false
    const text = known.archive.raw
    const kept = archives.some(({ id, raw }) => id === copy.id && raw === text)
    return kept && (copy.archive.raw === text || newer(known, copy))
  })
}

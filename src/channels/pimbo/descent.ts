// Which save comes from which. Every write gets a mark of its visit and its number in it, and carries the last marks of
// the visits before. So a device knows its own earlier states in the cloud, even if it never heard that they arrived.
import { isRecord } from '../../core/checks'
import { strHash } from '../../core/hash'

/**
 * The marks that a stored save carries: its own first. One that was written without the cloud is known by its text, for
 * it may be uploaded before the first write of the visit has marked it.
 */
export function marksIn(raw: string): string[] {
  const marks: unknown = JSON.parse(raw)._pimCloud?.marks
  const own = Array.isArray(marks) ? marks.filter(mark => typeof mark === 'string') : []
  return own.length ? own : [`text-${raw.length}-${strHash(raw)}.0`]
}

/** Visits in a row without the cloud. After more the player is asked, and loses nothing. */
const REMEMBERED = 24

const partsOf = (mark: string): [visit: string, write: number] => [mark.split('.')[0], Number(mark.split('.')[1])]

export const descendsFrom = (marks: readonly string[], ancestor: string): boolean => {
  const [visit, write] = partsOf(ancestor)
  return marks.map(partsOf).some(([own, last]) => own === visit && last >= write)
}

/** The same progress, whenever and wherever it was stored. */
export function sameProgress(a: string, b: string): boolean {
  const progress = (raw: string): string => {
    const { career, shift, challenge } = JSON.parse(raw)
    return JSON.stringify([career, shift, challenge])
  }
  return progress(a) === progress(b)
}

export function createDescent() {
  const visit = crypto.getRandomValues(new Uint32Array(2)).reduce((id, n) => id + n.toString(36), '')
  let writes = 0
  const descent = {
    /** what the live save comes from, the latest first */
    from: [] as string[],
    marks: (): string[] => [`${visit}.${writes}`, ...descent.from].slice(0, REMEMBERED),
    /** The live save has taken these in, or replaces them by the player's will. */
    adopt(marks: string[]): void {
      descent.from = [...new Set([...marks, ...descent.from])]
    },
    decorate(save: object): void {
      writes++
      if (isRecord(save)) save._pimCloud = { marks: descent.marks() }
    },
  }
  return descent
}

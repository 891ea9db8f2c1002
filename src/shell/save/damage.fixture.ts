import { isRecord } from '../../core/checks'
import { parseSave } from './parse'

type Fields = Record<string, unknown>

const DAMAGES = [undefined, null, 'x', true, {}, 1e308, -1]

function* paths(value: unknown, path: string[] = []): Generator<string[]> {
  // The first entry of a list stands for all.
  const keys = Array.isArray(value) ? Object.keys(value).slice(0, 1) : isRecord(value) ? Object.keys(value) : []
  for (const key of keys) {
    yield [...path, key]
    yield* paths((value as Fields)[key], [...path, key])
  }
}

function damaged(save: object, path: string[], damage: unknown): string {
  const copy = structuredClone(save) as Fields
  path.slice(0, -1).reduce((record, key) => record[key] as Fields, copy)[path.at(-1)!] = damage
  return JSON.stringify(copy)
}

/** The save's text with one wrong value, for each of those in each field whose path matches. */
export function* damagedCopies(save: object, within: RegExp): Generator<[where: string, raw: string]> {
  for (const path of paths(save)) {
    for (const damage of within.test(path.join('.')) ? DAMAGES : []) {
      yield [`${path.join('.')} = ${JSON.stringify(damage)}`, damaged(save, path, damage)]
    }
  }
}

/** The damages that the parser lets through and after which `playOn` throws, and those at which the parser itself breaks. */
export async function sweep(save: object, within: RegExp, playOn: (raw: string) => Promise<void>): Promise<string[]> {
  const held: string[] = []
  // Many damages are repaired to the same save.
  const played = new Set<string>()
  for (const [where, raw] of damagedCopies(save, within)) {
    let read: string
    try {
      read = JSON.stringify(parseSave(raw))
    } catch (refusal) {
      if (refusal instanceof TypeError || refusal instanceof RangeError) held.push(`${where}: ${refusal}`)
      continue
    }
    if (played.has(read)) continue
    played.add(read)
    await playOn(raw).catch(error => held.push(`${where}: ${String(error).slice(0, 160)}`))
  }
  return held
}

import { isRecord } from '../../core/checks'

type Fields = Record<string, unknown>

const DAMAGES = [undefined, null, 'x', true, {}, 1e308]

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

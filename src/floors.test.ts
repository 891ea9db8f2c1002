/*
 * Holds the modules under `src/` to their layers: a path gives a floor number, and the parsed
 * imports of a file are compared with it. One glob serves both kinds of test, its keys as the file
 * list for the static checks and its loaders for the last test, which runs the modules and watches
 * for errors and timers.
 */
import { readFileSync } from 'node:fs'
import { dirname, join } from 'node:path/posix'
import { parseSync } from 'vite'
import { expect, test, vi } from 'vitest'

/** The first row that fits a file says on which floor it stands; a file may import from its own floor and below. */
const FLOORS: [RegExp, number][] = [
  [/^(main|vq)(\.ts)?$|^(shell|channels)\//, 5],
  [/(^|\/)screens\/|^ui\//, 4],
  [/^(render|cabin)\//, 3],
  [/^(sim|career|taxi|bus|freight|trip|delivery|energy|family|social)\//, 2],
  [/^(world|atlas|map)\//, 1],
  [/^core\//, 0],
]
/**
 * Order matters: `freight/screens/x.ts` fits two rows and gets 4, not 2, because the row of the
 * screens comes first.
 */
const floorOf = (file: string) => FLOORS.find(([files]) => files.test(file))?.[1]
/** Beyond `src/` there is only data. */
const isData = (file: string) => file.startsWith('../')

const modules = import.meta.glob(['./**/*.{ts,tsx}', '!./**/*.{test,fixture,stage}.{ts,tsx}'])
const files = Object.keys(modules).map(path => path.slice(2))

/** What a file really loads; `import type` is gone after compilation, and counts only when asked for. */
function importsOf(file: string, withTypes = false): string[] {
  const code = readFileSync(new URL(file, import.meta.url), 'utf8')
  const { staticImports, staticExports, dynamicImports } = parseSync(file, code).module
  // A plain export has no source module and becomes an empty string below, which the filter on the
  // leading dot drops.
  const reexports = staticExports.flatMap(statement => statement.entries.filter(entry => withTypes || !entry.isType))
  // Paths are resolved from the importing file: `../core/money` in `freight/board.ts` becomes
  // `core/money`. One that leaves `src/` keeps its leading `../`, which `isData` looks for.
  return [
    ...staticImports
      .filter(({ start }) => withTypes || !code.startsWith('import type', start))
      .map(it => it.moduleRequest.value),
    ...reexports.map(it => it.moduleRequest?.value ?? ''),
    ...dynamicImports.map(it => code.slice(it.moduleRequest.start + 1, it.moduleRequest.end - 1)),
  ]
    .filter(request => request.startsWith('.') && !request.endsWith('?inline'))
    .map(request => join(dirname(file), request))
}

test('every file stands on a floor', () => {
  expect(files.filter(file => floorOf(file) === undefined)).toEqual([])
})

test('no file imports from a floor above its own', () => {
  // The 9 puts a target without a floor above all others, so importing it is reported as climbing.
  const climbing = files.flatMap(file =>
    importsOf(file)
      .filter(target => !isData(target) && (floorOf(target) ?? 9) > (floorOf(file) ?? 9))
      .map(target => `${file} imports ${target}`),
  )
  expect(climbing).toEqual([])
})

test('the rules know nothing of the shell or the screens, not even a type', () => {
  const knowing = files
    .filter(file => floorOf(file)! <= 2)
    .flatMap(file => importsOf(file, true).map(target => `${file} imports ${target}`))
  expect(knowing.filter(line => / imports (shell|ui)\//.test(line))).toEqual([])
})

test('importing any module touches no page and starts no clock', async () => {
  vi.useFakeTimers()
  const faults: string[] = []
  for (const [file, load] of Object.entries(modules)) {
    await load().catch(error => faults.push(`${file}: ${error}`))
    if (vi.getTimerCount() > 0) faults.push(`${file} started a timer`)
    // Cleared after each module, or one timer would be blamed on all that follow.
    vi.clearAllTimers()
  }
  vi.useRealTimers()
  expect(faults).toEqual([])
})

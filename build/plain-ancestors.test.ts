/*
 * Builds a page's styles for an old browser and compares the name and the text of the resulting
 * file. Nested rules under a known outermost class must come out just as if they had been written
 * flat.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, type Rolldown } from 'vite'
import { expect, onTestFinished, test } from 'vitest'
import { plainAncestors } from './plain-ancestors'

/** The name and the text of a game's only styles. */
async function built(styles: string) {
  const root = await mkdtemp(join(tmpdir(), 'styles-'))
  onTestFinished(() => rm(root, { recursive: true }))
  await writeFile(join(root, 'main.css'), styles)
  await writeFile(join(root, 'main.js'), "import './main.css'")
  const options = { root, configFile: false as const, logLevel: 'silent' as const, plugins: [plainAncestors()] }
  const rolldownOptions = { input: join(root, 'main.js') }
  // This target has no CSS nesting, so the build has to flatten the rules, which is where `:is(`
  // comes from.
  const { output } = (await build({
    ...options,
    build: { target: 'chrome80', rolldownOptions },
  })) as Rolldown.RolldownOutput
  const file = output.find(({ fileName }) => fileName.endsWith('.css')) as Rolldown.OutputAsset
  return [file.fileName, file.source]
}

test('steps behind an outermost class simply follow it, and the file is named by what that makes of its styles', async () => {
  const nested = await built('.shop { & header { .land & { color: red } } }')
  // Name and text are both compared, so the hash must come from the changed text.
  expect(nested).toEqual(await built('.land .shop header { color: red }'))
  // `.wide` is not among the outermost classes, so its `:is(` stays.
  const other = await built('.shop { & header { .wide & { color: red } } }')
  expect(other[1]).toContain(':is(')
  expect(other[0]).not.toBe(nested[0])
})

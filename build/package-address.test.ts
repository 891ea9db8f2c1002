import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { expect, test } from 'vitest'
import { packageAddress } from './package-address'

test('a package is a file of its own that can be asked for at new addresses', async () => {
  const root = await mkdtemp(join(tmpdir(), 'package-'))
  await writeFile(join(root, 'package.json'), '{ "type": "module" }')
  await writeFile(join(root, 'songs.js'), 'export default { songs: 3 }')
  await writeFile(
    join(root, 'main.js'),
    "import address from './songs?package'\nglobalThis.loadSongs = query => import(/* @vite-ignore */ address + query)",
  )
  const rolldownOptions = { input: join(root, 'main.js'), output: { entryFileNames: 'game.js' } }
  const options = { root, base: './', configFile: false as const, logLevel: 'error' as const }
  await build({ ...options, plugins: [packageAddress()], build: { rolldownOptions } })
  await import(/* @vite-ignore */ join(root, 'dist/game.js'))
  const load = (globalThis as unknown as { loadSongs(query: string): Promise<{ default: unknown }> }).loadSongs
  const [first, again, anew] = await Promise.all(['', '', '?retry=1'].map(load))
  expect([first.default, first === again, first === anew]).toEqual([{ songs: 3 }, true, false])
  await rm(root, { recursive: true })
})

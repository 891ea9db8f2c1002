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
    "import address from './songs?package'\nexport const load = query => import(/* @vite-ignore */ address + query)",
  )
  const lib = { entry: 'main.js', formats: ['es' as const], fileName: 'game' }
  await build({ root, base: './', configFile: false, logLevel: 'error', plugins: [packageAddress()], build: { lib } })
  const { load } = await import(/* @vite-ignore */ join(root, 'dist/game.js'))
  const [first, again, anew] = await Promise.all(
    ['', '', '?retry=1'].map(load as (query: string) => Promise<{ default: unknown }>),
  )
  expect([first.default, first === again, first === anew]).toEqual([{ songs: 3 }, true, false])
  await rm(root, { recursive: true })
})

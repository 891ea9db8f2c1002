/*
 * Builds a game that imports a folder of recordings, runs it, and reads the file behind the
 * address it was given.
 */
import { mkdir, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { expect, onTestFinished, test } from 'vitest'
import { recordings } from './recordings'

test('the recordings of a folder are one file, and no module', async () => {
  const root = await mkdtemp(join(tmpdir(), 'recordings-'))
  onTestFinished(() => rm(root, { recursive: true }))
  await mkdir(join(root, 'songs'))
  // Any bytes will do, for the plugin only encodes them.
  await writeFile(join(root, 'songs/night.mp3'), 'la')
  await writeFile(join(root, 'songs/home.mp3'), 'lalala')
  await writeFile(join(root, 'main.js'), "import address from './songs?recordings'\nglobalThis.songs = address")
  const rolldownOptions = { input: join(root, 'main.js'), output: { entryFileNames: 'game.js' } }
  const options = { root, base: './', configFile: false as const, logLevel: 'silent' as const }
  await build({ ...options, plugins: [recordings()], build: { rolldownOptions } })
  // Running the game puts the address on globalThis. It is a full file URL, since it is worked out
  // from the place of game.js.
  await import(/* @vite-ignore */ join(root, 'dist/game.js'))
  const { songs } = globalThis as unknown as { songs: string }
  expect(songs).toMatch(/\.json$/)
  // Keys are the file names without their ending; 'la' becomes 'bGE='.
  expect(JSON.parse(await readFile(new URL(songs), 'utf8'))).toEqual({ home: btoa('lalala'), night: btoa('la') })
})

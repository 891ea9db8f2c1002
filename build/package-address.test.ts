/*
 * Builds small games in temporary folders with the two plugins together, and looks at the chunks
 * that come out or runs them. One helper writes the files, builds them and returns the output
 * folder with its chunks. The tests cover how a package is fetched, how code is divided between
 * packages and the first load, and which imports make the build fail.
 */
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build, type Rolldown } from 'vite'
import { expect, onTestFinished, test } from 'vitest'
import { firstLoad } from './first-load'
import { packageAddress } from './package-address'

/** Builds a game of the given files; those named "late…" may come only on demand. */
async function built(files: Record<string, string>) {
  const root = await mkdtemp(join(tmpdir(), 'package-'))
  // Registered before anything is written, so the folder also goes when the build fails.
  onTestFinished(() => rm(root, { recursive: true }))
  // Node decides by this file that the built game.js is an ES module.
  await writeFile(join(root, 'package.json'), '{ "type": "module" }')
  for (const [name, text] of Object.entries(files)) await writeFile(join(root, name), text)
  const plugins = [packageAddress(), firstLoad({ main: /main\.js$/, files: { rules: /\.js$/ }, onDemand: [/\/late/] })]
  const rolldownOptions = { input: join(root, 'main.js'), output: { entryFileNames: 'game.js' } }
  // With a relative base the package's address follows from where game.js lies, so it can be
  // imported from disk.
  const options = { root, base: './', configFile: false as const, logLevel: 'silent' as const }
  const { output } = (await build({ ...options, plugins, build: { rolldownOptions } })) as Rolldown.RolldownOutput
  return { dist: join(root, 'dist'), chunks: output.filter(file => file.type === 'chunk') }
}

test('a package is a file of its own that can be asked for at new addresses', async () => {
  const { dist } = await built({
    'songs.js': 'export default { songs: 3 }',
    'main.js':
      "import address from './songs?package'\nglobalThis.loadSongs = query => import(/* @vite-ignore */ address + query)",
  })
  await import(/* @vite-ignore */ join(dist, 'game.js'))
  const load = (globalThis as unknown as { loadSongs(query: string): Promise<{ default: unknown }> }).loadSongs
  // Modules are kept by address: the same one twice gives the same object, while a query makes a
  // fresh copy.
  const [first, again, anew] = await Promise.all(['', '', '?retry=1'].map(load))
  expect([first.default, first === again, first === anew]).toEqual([{ songs: 3 }, true, false])
})

/**
 * `road` is needed by the start and a package, `receipt` by both packages, `doors` and the styles
 * by the bus alone.
 */
const TWO_CAREERS = {
  'main.js': `import bus from './late-bus?package'; import truck from './late-truck?package'; import { road } from './road'
    console.log(bus, truck, road())`,
  'road.js': "export const road = () => console.log('ROAD')",
  'receipt.js': "export const receipt = () => console.log('RECEIPT')",
  'doors.js': "export const doors = () => console.log('DOORS')",
  'depot.css': '.depot { color: red }',
  'late-bus.js': `import './depot.css'; import { doors } from './doors'; import { receipt } from './receipt'
    import { road } from './road'; export default { doors, receipt, road }`,
  'late-truck.js': "import { receipt } from './receipt'; export default { receipt }",
}

test('a package holds its own code and styles, and needs nothing but the first load', async () => {
  const { chunks } = await built(TWO_CAREERS)
  // The logged words and the class name survive minifying, so they show which chunk a module went
  // to.
  const holding = (word: string) => chunks.find(chunk => chunk.code.includes(word))!
  const early = chunks.find(chunk => chunk.fileName === 'game.js')!.imports
  expect(holding('DOORS').name).toBe('late-bus')
  // The start never imports `receipt`, but two packages do, so it has to move into the first load
  // rather than into a third file.
  expect(early).toContain(holding('RECEIPT').fileName)
  // Whatever a chunk imports is already among the imports of game.js.
  expect(chunks.flatMap(chunk => chunk.imports).filter(file => !early.includes(file))).toEqual([])
  // Only chunks are searched, so finding the selector means that the styles travel inside the
  // package's script.
  expect(holding('.depot').name).toBe('late-bus')
})

// In the first case main.js reaches the truck through road.js. In the second the bus takes in the
// truck, which is a package itself, so it counts as shared and lands in the first load.
test.each([
  ['the first load', 'road.js', "export { default as road } from './late-truck'"],
  ['two packages', 'late-bus.js', "export { default } from './late-truck'"],
])('on-demand code that is imported by %s stops the build, which names the importer', async (_, file, text) => {
  await expect(built({ ...TWO_CAREERS, [file]: text })).rejects.toThrow(
    new RegExp(`late-truck.js must come on demand.*${file}`),
  )
})

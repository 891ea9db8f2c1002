import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import { longestFirst } from '../tools/longest-first.ts'
import { PATIENCE } from './page.ts'

const LONGEST = ['careers', 'life', 'shift', 'freight', 'hosts', 'channels', 'sharing', 'apps', 'controls', 'webkit']

export default defineConfig({
  root: fileURLToPath(new URL('..', import.meta.url)),
  test: {
    include: ['e2e/**/*.e2e.ts'],
    globalSetup: 'e2e/setup.ts',
    sequence: { sequencer: longestFirst(LONGEST.map(name => `/${name}.e2e`)) },
    // Each file has a browser of its own; a process of its own would only take time.
    isolate: false,
    // A page takes more than one core: the game, its sound and software WebGL run side by side.
    maxWorkers: Math.max(2, Math.round(0.75 * availableParallelism())),
    // Against endless loops only: whoever waits for a state gives up by himself.
    testTimeout: 1_200_000,
    hookTimeout: 300_000,
    expect: { poll: { timeout: PATIENCE } },
  },
})

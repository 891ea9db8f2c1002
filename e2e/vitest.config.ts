import { availableParallelism } from 'node:os'
import { basename } from 'node:path'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'
import { BaseSequencer, type TestSpecification } from 'vitest/node'
import { PATIENCE } from './page.ts'

/** They take minutes: begun last, they would be waited for when all others have ended. */
const LONGEST = ['careers', 'life', 'shift', 'freight', 'hosts', 'channels', 'sharing', 'apps', 'controls']

class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]) {
    const turn = ({ moduleId }: TestSpecification) => {
      const place = LONGEST.indexOf(basename(moduleId, '.e2e.ts'))
      return place < 0 ? LONGEST.length : place
    }
    return (await super.sort(files)).toSorted((a, b) => turn(a) - turn(b))
  }
}

export default defineConfig({
  root: fileURLToPath(new URL('..', import.meta.url)),
  test: {
    include: ['e2e/**/*.e2e.ts'],
    globalSetup: 'e2e/setup.ts',
    sequence: { sequencer: LongestFirst },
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

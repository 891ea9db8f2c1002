import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vitest/config'

export default defineConfig({
  root: fileURLToPath(new URL('..', import.meta.url)),
  test: {
    include: ['e2e/**/*.e2e.ts'],
    globalSetup: 'e2e/setup.ts',
    // Software WebGL needs several cores for one page.
    maxWorkers: 4,
    // Against endless loops only: whoever waits for a state gives up by himself.
    testTimeout: 300_000,
    hookTimeout: 300_000,
  },
})

import { defineConfig } from 'vitest/config'
import { packageAddress } from './build/package-address.ts'
import { startPage } from './build/start-page.ts'

export default defineConfig({
  base: './',
  plugins: [packageAddress(), startPage()],
  build: {
    // Phones whose browser no store ever updated.
    target: ['chrome80', 'safari14.1', 'firefox80'],
    assetsInlineLimit: 0,
    // kB; the music is the largest
    chunkSizeWarningLimit: 3500,
    sourcemap: false,
    rolldownOptions: {
      output: {
        // Floor by floor: files that load side by side, and stay in the cache when what lies above them changes.
        codeSplitting: {
          groups: [
            { name: 'three', test: /node_modules\/three/ },
            { name: 'street', test: /src\/render\// },
            { name: 'rules', test: /src\/(core|world|sim|taxi|career)\// },
          ],
        },
      },
    },
  },
  test: {
    environment: 'node',
    include: ['src/**/*.test.{ts,tsx}', 'build/**/*.test.ts'],
    // Against endless loops only: on a busy machine a test of a second takes ten.
    testTimeout: 60_000,
  },
})

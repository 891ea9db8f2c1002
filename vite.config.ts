import { defineConfig } from 'vitest/config'
import { firstLoad } from './build/first-load.ts'
import { packageAddress } from './build/package-address.ts'
import { startPage } from './build/start-page.ts'

/** What a taxi driver's start must not wait for: the build fails when anything but one package imports it. */
const ON_DEMAND = [
  /src\/(bus|freight|trip|delivery)\/(drive|screens)\//,
  /src\/bus\/(service\/|fun\/|(plan|start-run|settle|route-texts)\.ts)/,
  /src\/render\/(delivery|landmarks)\//,
  /src\/map\/(?!loaded\.ts)/,
]

/** Floor by floor: files that load side by side, and stay in the cache when what lies above them changes. */
const FILES = {
  three: /node_modules\/three/,
  rules: /src\/(core|world|atlas|sim|taxi|career)\/(?!screens)/,
  street: /src\/render\//,
  screens: /src\/|node_modules\//,
}

export default defineConfig({
  base: './',
  plugins: [packageAddress(), firstLoad({ main: /src\/main\.ts$/, files: FILES, onDemand: ON_DEMAND }), startPage()],
  build: {
    // Phones whose browser no store ever updated.
    target: ['chrome80', 'safari14.1', 'firefox80'],
    assetsInlineLimit: 0,
    // kB; the music is the largest
    chunkSizeWarningLimit: 3500,
    sourcemap: false,
  },
  test: {
    environment: 'node',
    include: ['src/**/*.test.{ts,tsx}', 'build/**/*.test.ts'],
    // Against endless loops only: on a busy machine a test of a second takes ten.
    testTimeout: 60_000,
  },
})

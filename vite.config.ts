import { defineConfig } from 'vitest/config'
import { edition } from './build/edition.ts'
import { firstLoad } from './build/first-load.ts'
import { lastingFunctions } from './build/lasting-functions.ts'
import { leanThree } from './build/lean-three.ts'
import { packageAddress } from './build/package-address.ts'
import { plainAncestors } from './build/plain-ancestors.ts'
import { recordings } from './build/recordings.ts'
import { startPage } from './build/start-page.ts'
import { longestFirst } from './tools/longest-first.ts'

/** What a taxi driver's start must not wait for: the build fails when anything but one package imports it. */
const ON_DEMAND = [
  /src\/(bus|freight|trip|delivery)\/(drive|screens)\//,
  /src\/bus\/(service\/|fun\/|(plan|start-run|settle|route-texts|forecast|highlights)\.ts)/,
  /src\/freight\/(offers|start|settle|board|king\/(chains|offer)|road\/recording)\.ts/,
  /src\/family\/(screens\/|home\/(commands|remarks)|messages\/taxi-lines)/,
  /src\/ui\/(apps|update-log|phone\/(bus|freight))\//,
  /src\/render\/(delivery|landmarks|map-pictures)\//,
  /src\/render\/street\/bus-landscapes/,
  /src\/(social\/(notes\/|screens\/(?!rank-lines))|render\/pictures)/,
  /src\/map\/(?!loaded\.ts)/,
  /src\/(sim\/on-map|taxi\/(map|passengers\/texts)|ui\/map-sheets)\//,
]

/** What only other hosts have: the page of the usual channel holds none of it. */
const OTHER_HOSTS = /src\/(channels\/(nembla|pimbo|sorvik|stand-in)|(shell|ui\/settings)\/cloud\/)/
const SHARING = /src\/(shell\/sharing\/|social\/(?!ad-buffs|challenge|road-collection))/
const REFUSED = (process.env.CHANNEL || 'oxa') === 'oxa' ? [...ON_DEMAND, OTHER_HOSTS, SHARING] : ON_DEMAND

/**
 * Files that load side by side, each with what it needs of the lower floors. The last is the largest: while it is still on
 * its way, `shell/start/ahead.ts` begins with the street.
 */
const FILES = {
  three: /node_modules\/three/,
  street: /src\/(render|shell\/start\/ahead)/,
  game: /src\/|node_modules\//,
}

/** Minutes of careless play, and whole shifts at the wheel. */
const LONGEST_TESTS = ['/damage/', '/life/', 'damage.test', 'careless', 'drive/sim.test', 'routes.test', 'ride.test']

export default defineConfig({
  base: './',
  plugins: [
    edition(),
    leanThree(),
    lastingFunctions(/^(three|street|game|(map|bus|freight|trip|delivery)\.package)$/),
    packageAddress(),
    plainAncestors(),
    recordings(),
    firstLoad({ main: /src\/main\.ts$/, files: FILES, onDemand: REFUSED }),
    startPage(),
  ],
  build: {
    // Phones whose browser no store ever updated.
    target: ['chrome80', 'safari14.1', 'firefox80'],
    // Such targets get a class's fields set one by one. As definitions, that makes a browser keep a large record like `Sim` as
    // a slow dictionary.
    rolldownOptions: { transform: { assumptions: { setPublicClassFields: true } } },
    assetsInlineLimit: 0,
    // kB; the music is the largest
    chunkSizeWarningLimit: 3500,
    sourcemap: false,
  },
  test: {
    environment: 'node',
    include: ['src/**/*.test.{ts,tsx}', '{build,tools}/**/*.test.ts'],
    sequence: { sequencer: longestFirst(LONGEST_TESTS) },
    // Against endless loops only: on a busy machine a test of a second takes half a minute.
    testTimeout: 1_200_000,
  },
})

import { gzipSync } from 'node:zlib'
import type { GamePage } from '../e2e/page'
import { Sim } from '../src/sim/sim'
import { coast, dayShift, TICK, testDrive, testOptions } from '../src/sim/test-drive'
import { World } from '../src/world/world'
import { scenes } from './scenes'

export interface Figure {
  name: string
  unit: string
  /** One run; `game` is a new visitor's page, not opened yet. */
  measure(game: () => Promise<GamePage>): number | Promise<number>
}

/** What `npm run bench` measures. Add a row for whatever must not grow slow or heavy unseen. */
export const figures: Figure[] = [
  {
    name: 'road generated',
    unit: 'km/s',
    measure() {
      const kilometres = 20
      const start = performance.now()
      const world = new World(1, 1, 4, 1, 1, 2)
      for (let km = 1; km <= kilometres; km++) {
        world.ensure(km * 200)
        world.trim((km - 1) * 1000)
      }
      return (kilometres * 1000) / (performance.now() - start)
    },
  },
  {
    // Laid in one call while the car drives.
    name: 'highway run laid',
    unit: 'ms',
    measure() {
      const runs = 20
      const worlds = Array.from({ length: runs }, (_, i) => new World(i, 1, 4, 1, 1, 2))
      for (const world of worlds) world.ensure(200)
      const start = performance.now()
      for (const world of worlds) {
        world.hwRoute(110, { seed: world.seed, name: '', sign: '', tname: '', zGore: 430, zGoal: 4000 })
      }
      return (performance.now() - start) / runs
    },
  },
  {
    name: 'simulation step',
    unit: 'µs',
    measure() {
      const steps = 3000
      const sim = testDrive(1)
      const input = { ...coast }
      const start = performance.now()
      for (let step = 0; step < steps; step++) {
        sim.autoInput(input)
        sim.step(TICK, input)
      }
      return ((performance.now() - start) * 1000) / steps
    },
  },
  {
    // With everything that a drive has: traffic, lights, orders and energy.
    name: 'simulation step in the rush hour',
    unit: 'µs',
    measure() {
      const steps = 6000
      const shift = dayShift({ clock: 8 * 60, energyVersion: 1, energyStationVersion: 1, taxiStationLayoutVersion: 2 })
      const sim = new Sim(testOptions(5, { shift }))
      const input = { ...coast }
      const start = performance.now()
      for (let step = 0; step < steps; step++) {
        sim.autoInput(input)
        sim.step(TICK, input)
      }
      return ((performance.now() - start) * 1000) / steps
    },
  },
  {
    name: 'compressed size before the home screen',
    unit: 'kB',
    async measure(newGame) {
      const game = await newGame()
      const bodies: Promise<Buffer>[] = []
      game.page.on('response', response => bodies.push(response.body()))
      await scenes.home!(game)
      const sizes = (await Promise.all(bodies)).map(body => gzipSync(body).length)
      return sizes.reduce((sum, size) => sum + size, 0) / 1000
    },
  },
]

/*
 * Gathers the figures of the benchmark in one table, its own and those of the modules beside it.
 * Each row measures itself: the plain ones run the road generator or the simulation in this
 * process, while those about scenery and download size ask for a new game page and read from it.
 * Draw calls and triangles of all the streets come from a single look, whose promise is kept in a
 * variable of the module. Timed rows do their preparation before they take the start time, so that
 * only the work in question counts.
 */
import { gzipSync } from 'node:zlib'
import type { Response } from 'playwright-core'
import { goHome } from '../e2e/drive'
import { drawFewPixels, type GamePage } from '../e2e/page'
import { Sim } from '../src/sim/sim'
import { coast, dayShift, TICK, testDrive, testOptions } from '../src/sim/test-drive.fixture'
import { World } from '../src/world/world'
import { appFigures } from './figures/apps'
import { busFigures } from './figures/bus'
import { districtFigures } from './figures/district'
import { driveFigures } from './figures/drives'
import { familyFigures } from './figures/family'
import { freightFigures } from './figures/freight'
import { highwayFigures } from './figures/highway'
import { junctionFigures } from './figures/junction'
import { layoutFigures } from './figures/layout'
import { mapRouteFigures } from './figures/map-routes'
import { mapTaxiFigures } from './figures/map-taxi'
import { mapWorldFigures } from './figures/map-world'
import { riderFigures } from './figures/rider'
import { sharingFigures } from './figures/sharing'
import { shiftFigures } from './figures/shift'
import { streetLifeFigures } from './figures/street-life'
import { tripFigures } from './figures/trip'

export interface Figure {
  /**
   * Also the key under which a result is stored and compared, so a renamed figure loses its
   * comparison with older results.
   */
  name: string
  unit: string
  /** One run; `game` is a new visitor's page, not opened yet. */
  measure(game: () => Promise<GamePage>): number | Promise<number>
  /** Every run comes to the same: one is enough. */
  exact?: boolean
  /** It is about what painting costs: the page's layers are put together. */
  drawn?: boolean
}

/** Fixed streets, looked at from the home screen: without mirrors. */
const STREETS = {
  'old town': { district: 0, hour: 8.5 },
  'residential street': { district: 1, hour: 8.5 },
  'business street': { district: 2, hour: 8.5 },
  'new area': { district: 3, hour: 8.5 },
  night: { district: 2, hour: 22 },
  junction: { district: 2, hour: 8.5, before: 20 },
} satisfies Record<string, { district: number; hour: number; before?: number }>

interface StreetFigures {
  calls: number
  triangles: number
  /** ms to build 200 m of its scenery */
  building: number
}

/**
 * Drives to each street in the page, counts what one picture of it takes and times the building of
 * one piece of its scenery.
 */
async function lookAtStreets(game: GamePage): Promise<Record<string, StreetFigures>> {
  // Has to come before the page is opened, as an init script acts only on documents loaded after
  // it.
  await game.page.addInitScript(drawFewPixels)
  await goHome(game)
  // This function runs inside the page: it can't reach this module's variables, so STREETS is
  // handed over as an argument.
  return game.read(({ Sim, carById, rng, dbg }, streets) => {
    const { today } = dbg.demo().shift
    const renderer = dbg.renderer()
    const { gl, scenery } = renderer

    // The district follows from the seed, so seeds are tried from 1 upwards until one starts in
    // the district wanted. The same seed wins each time, which keeps the counts comparable.
    const driveIn = (district: number, hour: number) => {
      for (let seed = 1; ; seed++) {
        // The clock is in minutes: 8.5 hours become 510. Each attempt gets its own copy of the
        // day, so a rejected simulation can't leave traces in the next.
        const shift = { kind: 'day', clock: hour * 60, end: 1e9, today: structuredClone(today) }
        const sim = new Sim({ shift, career: {}, car: carById('c1'), chance: rng(seed) })
        if (sim.world.dist === district) return sim
      }
    }
    const look = ({ district, hour, before }: { district: number; hour: number; before?: number }) => {
      const sim = driveIn(district, hour)
      const input = { steer: 0, gas: false, brake: false }
      // Ten seconds of driving, 600 steps of 1/60 s, before anything is looked at.
      for (let step = 0; step < 600; step++) {
        sim.autoInput(input)
        sim.step(1 / 60, input)
      }
      // Puts the car at a fixed distance from the stop line: 20 m for the junction.
      if (before) sim.p.z = sim.world.nextInter(sim.p.z).zStop - before
      // Scenery is queued while a picture is rendered. Building the whole queue after each of them
      // keeps half-built streets out of the count.
      for (let picture = 0; picture < 3; picture++) {
        renderer.render(sim)
        scenery.queue.buildAll()
      }
      // With autoReset on, the counters would start anew at each render call. Off, they add up all
      // the passes that make up one picture.
      gl.info.autoReset = false
      gl.info.reset()
      renderer.render(sim)
      const { calls, triangles } = gl.info.render
      gl.info.autoReset = true
      // Stops the measurement, as a street without walkers would give low figures that look like
      // progress.
      if (!renderer.walkers.logic.out.length) throw new Error('A street without its people counts too little')

      // Drops the piece of 200 m after the car's own, so that the update below has to build it
      // again: at 450 m that is number 3.
      scenery.dropChunk(Math.floor(sim.p.z / 200) + 1)
      const start = performance.now()
      // Where the car stands, the street isn't looked through again.
      scenery.update(sim.world, sim.p.z + 2, sim)
      return { calls, triangles, building: performance.now() - start }
    }
    return Object.fromEntries(Object.entries(streets).map(([name, street]) => [name, look(street)]))
  }, STREETS)
}

/** One look serves all figures that are the same each time. */
let looked: ReturnType<typeof lookAtStreets> | undefined

/**
 * Makes a row that picks one number out of the common look.
 */
const countIn = (street: string, name: string, unit: 'calls' | 'triangles'): Figure => ({
  name: `${name}, ${street}`,
  unit,
  exact: true,
  async measure(newGame) {
    // The promise is stored at once, not its result, so whichever of these figures comes first
    // opens the page and the others wait for the same look.
    looked ??= newGame().then(lookAtStreets)
    return (await looked)[street][unit]
  },
})

/** What `npm run bench` measures. Add a row for whatever must not grow slow or heavy unseen. */
export const figures: Figure[] = [
  ...mapRouteFigures,
  ...mapWorldFigures,
  ...mapTaxiFigures,
  {
    name: 'road generated',
    unit: 'km/s',
    measure() {
      const kilometres = 20
      const start = performance.now()
      const world = new World(1, 1, 4, 1, 1, 2)
      for (let km = 1; km <= kilometres; km++) {
        // ensure counts segments and trim counts metres: 200 segments of 5 m are the next
        // kilometre. Trimming one kilometre behind keeps the road short, as in a real drive.
        world.ensure(km * 200)
        world.trim((km - 1) * 1000)
      }
      // Metres per millisecond are kilometres per second: 20,000 m in 40 ms make 500.
      return (kilometres * 1000) / (performance.now() - start)
    },
  },
  {
    // Laid in one call while the car drives.
    name: 'highway run laid',
    unit: 'ms',
    measure() {
      const runs = 20
      // Laying a run changes its world, so each of the 20 runs gets a world and a seed of its own,
      // made before the clock starts.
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
      // A copy, because autoInput writes into the object that it is given and coast is shared.
      const input = { ...coast }
      const start = performance.now()
      for (let step = 0; step < steps; step++) {
        sim.autoInput(input)
        sim.step(TICK, input)
      }
      // Milliseconds times 1000 are microseconds: 30 ms for 3000 steps make 10 µs a step.
      return ((performance.now() - start) * 1000) / steps
    },
  },
  {
    // With everything that a drive has: traffic, lights, orders and energy.
    name: 'simulation step in the rush hour',
    unit: 'µs',
    measure() {
      const steps = 6000
      // The clock counts minutes, so this is 8 in the morning.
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
  ...junctionFigures,
  ...highwayFigures,
  {
    name: '200 m of scenery built',
    unit: 'ms',
    async measure(newGame) {
      // Takes a look of its own for every run instead of the shared one, since times differ from
      // run to run where counts don't.
      const streets = Object.values(await lookAtStreets(await newGame()))
      return streets.reduce((sum, { building }) => sum + building, 0) / streets.length
    },
  },
  ...driveFigures,
  ...riderFigures,
  ...districtFigures,
  ...shiftFigures,
  ...layoutFigures,
  ...Object.keys(STREETS).flatMap(street => [
    countIn(street, 'draw calls', 'calls'),
    countIn(street, 'triangles', 'triangles'),
  ]),
  ...streetLifeFigures,
  ...busFigures,
  ...freightFigures,
  ...tripFigures,
  ...familyFigures,
  ...sharingFigures,
  ...appFigures,
  {
    name: 'compressed size before the home screen',
    unit: 'kB',
    exact: true,
    async measure(newGame) {
      const game = await newGame()
      const responses: Response[] = []
      // Listening starts before the page is opened, or the first responses would be missed.
      game.page.on('response', response => responses.push(response))
      // Sound comes with the first touch. A newcomer's map is fetched while the game is being built, which doesn't wait for it.
      await game.page.addInitScript(`new MutationObserver(() => {
        if (!document.documentElement.classList.contains('booting')) window.stoodAt ??= performance.now()
      }).observe(document, { subtree: true, attributeFilter: ['class'] })`)
      await game.open('?debug')
      // Waits for the running game and for the moment noted by the observer, which the next step
      // reads.
      await game.until(vq => vq.dbg.demo()?.t > 0 && Reflect.has(window, 'stoodAt'))
      const early: string[] = await game.page.evaluate(
        'performance.getEntries().filter(entry => entry.startTime < stoodAt).map(entry => entry.name)',
      )
      const isMap = (url: string) => /(map|detail|ground|plants|landmarks)\.package/.test(url)
      // Counts what was requested before the home screen stood, without the map packages that load
      // alongside.
      const needed = responses.filter(response => early.includes(response.url()) && !isMap(response.url()))
      const bodies = needed.map(response => response.body())
      // Each body is compressed here by itself, so the figure doesn't depend on how the server
      // sends it.
      const sizes = (await Promise.all(bodies)).map(body => gzipSync(body).length)
      return sizes.reduce((sum, size) => sum + size, 0) / 1000
    },
  },
]

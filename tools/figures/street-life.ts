/*
 * Measures a crowd at a red light in two ways: the time of one walkers' update in a bare
 * simulation, and the draw calls and triangles of the same kind of scene in a real page. The page
 * is counted once, and both of its figures read that one result.
 */
import { driveOff, goHome } from '../../e2e/drive'
import type { GamePage } from '../../e2e/page'
import { watchCrowd } from '../../e2e/street-life'
import { TICK } from '../../src/sim/test-drive.fixture'
import { atJunction } from '../../src/sim/traffic/city-tour.fixture'
import { peopleAround } from '../../src/sim/walkers/street.fixture'
import type { Figure } from '../figures'

/** The windscreen's picture, first in line at red. */
async function countCrowd(game: GamePage) {
  await goHome(game)
  await driveOff(game)
  await watchCrowd(game)
  return game.read(({ dbg }) => {
    const { gl, scene, cam } = dbg.renderer()
    dbg.renderer().setLevel(0)
    dbg.renderer().render(dbg.sim())
    gl.render(scene, cam)
    return { ...gl.info.render } as Record<'calls' | 'triangles', number>
  })
}

/**
 * Holds the promise and not its result, so a second figure that asks while the first still waits
 * opens no second page. A failed count is kept as well, and fails both.
 */
let counted: ReturnType<typeof countCrowd> | undefined

export const streetLifeFigures: Figure[] = [
  {
    name: 'one update of 26 walkers at a red light',
    unit: 'µs',
    measure() {
      const { sim, it } = atJunction(5, { before: 2, x: 0, phase: 40 })
      const { set, update } = peopleAround(sim)
      sim.fillRoad()
      // Forgetting this junction's crowd before each update lets people be added again. It stops
      // at 26, or after 200 rounds, when the check below throws.
      for (let round = 0; round < 200 && set.list.length < 26; round++) {
        set.crowds.delete(it)
        update(TICK)
      }
      if (set.list.length < 26) throw new Error(`Only ${set.list.length} people came`)
      // To the end of the red.
      const frames = 16 / TICK
      const start = performance.now()
      for (let frame = 0; frame < frames; frame++) {
        sim.t += TICK
        update(TICK)
      }
      // ms to µs, shared among the frames: 48 ms over 960 frames would be 50 µs.
      return ((performance.now() - start) * 1000) / frames
    },
  },
  ...(['calls', 'triangles'] as const).map(
    (unit): Figure => ({
      name: `${unit === 'calls' ? 'draw calls' : unit}, a crowd crosses`,
      unit,
      exact: true,
      async measure(newGame) {
        counted ??= newGame().then(countCrowd)
        return (await counted)[unit]
      },
    }),
  ),
]

import { driveOff, goHome } from '../e2e/drive'
import type { GamePage } from '../e2e/page'

/** What `npm run shot -- NAME` can show: each brings a freshly opened browser page to the moment of the picture. */
export const scenes: Record<string, (game: GamePage) => Promise<unknown>> = {
  home: goHome,
  drive: game => cruise(game, 8.5 * 60),
  'drive-night': game => cruise(game, 22 * 60),
  'drive-rain': game => cruise(game, 15 * 60, { a: 0, b: 1440 }),
  'drive-snow': game => cruise(game, 9 * 60, { a: 0, b: 1440, kind: 'snow' }),
  async 'drive-king'(game) {
    await cruise(game, 11 * 60)
    await game.read(vq => void vq.dbg.sim().startKing())
    await game.until(vq => vq.dbg.sim().king.t < 20)
  },
}

/** Some way down the street, at a game minute and in a weather. */
async function cruise(game: GamePage, clock: number, rain: unknown = null) {
  await goHome(game)
  await driveOff(game)
  const arrival = await game.read(
    (vq, [clock, rain]) => {
      const sim = vq.dbg.sim()
      Object.assign(sim.shift, { clock, rain })
      // The way there needs no pictures: they take their time here.
      const input = { steer: 0, gas: false, brake: false }
      for (let step = 0; sim.p.z < 120 && step < 3600; step++) {
        sim.autoInput(input)
        sim.step(1 / 60, input)
      }
      return sim.t
    },
    [clock, rain] as const,
  )
  await game.until((vq, arrival) => vq.dbg.sim().t > arrival + 1, arrival)
}

/*
 * Stages meetings in the street: a drive begins, the moment is played until its condition holds,
 * and the simulation is frozen for the picture. The shared wrapper does the first and last part,
 * so a moment must leave the drive running.
 */
import { driveOff, goHome } from '../../e2e/drive'
import type { GamePage } from '../../e2e/page'
import { emptyStreet, followUntil, live, ringForChase, watchCrowd } from '../../e2e/street-life'
import { hold } from './junction'

const scene = (moment: (game: GamePage) => Promise<unknown>) => async (game: GamePage) => {
  await goHome(game)
  await driveOff(game)
  await moment(game)
  await hold(game)
}

const event = (spawn: string, until: string, pedals?: 'hold') =>
  scene(async game => {
    await emptyStreet(game)
    // The event is called by its method name, after the street was emptied, so that no other
    // traffic from before gets in its way.
    await game.read(({ dbg }, spawn) => void dbg.sim()[spawn](), spawn)
    await live(game, until, pedals)
  })

export const streetLifeScenes = {
  crosswalk: scene(watchCrowd),
  'crosswalk-night': scene(async game => {
    await watchCrowd(game)
    await game.read(({ dbg }) => {
      // The end is counted past midnight: 1800 is six in the morning, which keeps it later than
      // the clock at 1320.
      Object.assign(dbg.sim().shift, { clock: 22 * 60, end: 30 * 60 })
      dbg.sim().wxTick(0)
    })
  }),
  ambulance: event('spawnAmb', 'sim.p.z - sim.amb.z < 24'),
  'ambulance-past': event('spawnAmb', 'sim.amb.z - sim.p.z > 9'),
  ebike: event('spawnEbike', 'sim.ebike.z - sim.p.z < 11', 'hold'),
  'ebike-fallen': scene(async game => {
    await emptyStreet(game)
    await game.read(({ dbg }) => void dbg.sim().spawnEbike())
    await live(game, "sim.ebike.phase === 'ride'", 'hold')
    // He would often be back at the kerb before the taxi is there.
    await game.read(({ dbg }) => {
      // This waits for the phase 'ride', as the first wait in this scene has just made sure that
      // the ebike is in it.
      dbg.sim().ebike.dur = 20
    })
    await live(game, 'sim.ebike.hit && sim.ebike.t > 1', 'hold')
    await game.read(({ dbg }) => {
      // After the fall the taxi is set back 5 m, which opens a gap between it and the ebike.
      dbg.sim().p.z -= 5
    })
  }),
  rage: event('spawnRage', "sim.rage.phase === 'away'"),
  'rage-mirror': event('spawnRage', "sim.rage.phase === 'tail' && sim.p.z - sim.rage.car.z < 22"),
  chase: scene(async game => {
    await ringForChase(game)
    await game.read(({ dbg }) => void dbg.sim().accept())
    await followUntil(game, 'sim.order.chase?.t > 16')
  }),
}

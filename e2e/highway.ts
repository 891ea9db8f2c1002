// Brings the taxi to the places of a highway ride by really driving there.
import { boardForHighway, pilot } from '../src/sim/highway/pilot.fixture'
import type { GamePage } from './page'

/** Hands the page the pilot, and from now on only he moves the drive. */
export async function takePilot(game: GamePage) {
  await game.page.evaluate(`Object.assign(globalThis, { pilot: ${pilot}, boardForHighway: ${boardForHighway} })`)
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    Object.assign(sim, { ownStep: sim.step, step() {} })
  })
}

/** Lets the pilot drive by a `plan` until `condition` holds: code that knows `sim`, the car `p` and the ride's highway `route`. */
export async function driveUntil(game: GamePage, condition: string, plan = '{}') {
  await game.page.evaluate(`{
    const sim = VQ.dbg.sim()
    const { p, step } = sim
    const route = sim.order?.hw
    sim.step = sim.ownStep
    for (let n = 0; !(${condition}); n++) {
      if (n > 60 * 900) throw new Error('The pilot is stuck at ' + p.z + ' m')
      pilot(sim, ${plan})
    }
    sim.step = step
    VQ.dbg.phone()
  }`)
}

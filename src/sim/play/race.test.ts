/*
 * Plays the race from a traffic light: a rival pulls up beside the waiting player, and the result
 * depends on what he does next. challenged brings the sim to the waiting state, each case then
 * plays its own start, and the race, the rival's mark, the day's takings and the toasts are
 * compared. The last test covers a racer who is called but finds nobody waiting.
 */
import { expect, it } from 'vitest'
import type { Sim } from '../sim'
import type { DriveInput } from '../state'
import { brake, coast, drive, gas, TICK } from '../test-drive.fixture'
import { aloneAtJunction } from '../traffic/city-tour.fixture'

/** Drives up to a light that turns yellow 50 m before him, and waits there. */
function challenged() {
  const { sim, it, told } = aloneAtJunction({ before: 200, x: 0, phase: 32.5, v: 12 })
  // A fixed chance makes each run the same.
  sim.chance = () => 0.3
  Object.assign(sim.playState, { raceIn: 0 })
  const input = { ...coast }
  // Gives up after 30 s of sim time; without a race the expectation below fails.
  for (let step = 0; step < 30 / TICK && !sim.race; step++) {
    sim.autoInput(input)
    sim.step(TICK, input)
  }
  expect(sim.race).toMatchObject({ state: 'wait', finish: it.zStop + 100, car: { col: 10, rival: true } })
  return { sim, told }
}

function atGreen(sim: Sim, input: DriveInput): void {
  // Coasts through the red, so that the input under test begins with the green.
  while (sim.race!.state === 'wait') sim.step(TICK, coast)
  drive(sim, 15, input)
}

it.each<[string, (sim: Sim) => void, prize: number | undefined, said: string[]]>([
  ['who floors it wins', sim => atGreen(sim, gas), 50, ['绿灯！冲！', '起步较量赢了 · 奖金 +¥50']],
  ['who sleeps loses', sim => atGreen(sim, brake), undefined, ['绿灯！冲！', '输了，对方扬长而去']],
  [
    'who runs the red light has no result',
    sim => {
      // Puts him 40 m on while the race still waits, so neither the green nor a result is
      // announced.
      sim.p.z += 40
      drive(sim, 15, gas)
    },
    undefined,
    [],
  ],
])('%s', (_, play, prize, said) => {
  const { sim, told } = challenged()
  // Taken before the play, because `sim.race` is null afterwards.
  const { car } = sim.race!
  play(sim)
  expect([sim.race, car.rival, sim.shift.today.bk?.race]).toEqual([null, false, prize])
  // Keeps only the race's own words from the toasts, in the order they came; others drop out.
  expect(told.flatMap(text => text.match(/绿灯！冲！|起步较量.*¥50|输了.*/) ?? [])).toEqual(said)
})

it('a racer whose rival drives through becomes an ordinary car', () => {
  const { sim, it } = aloneAtJunction({ before: 30, x: 0, phase: 5, v: 15 })
  sim.callRacer(it)
  const { car } = sim.playState.racer!
  drive(sim, 4, gas)
  expect([sim.playState.racer, sim.race, car.rcome]).toEqual([null, null, false])
})

/*
 * Turns left with two fingers at a junction whose light and traffic are set through the debug
 * handle. The road is emptied before oncoming cars are sent, and those ahead are remembered in the
 * page, so that the end can show whether one was lost.
 */
import { driveOff, goHome } from './drive'
import { fingers } from './fingers'
import { approachJunction, sendOncoming, wait } from './junction'
import type { GamePage } from './page'
import { expect, test } from './test'

async function middle({ page }: GamePage, selector: string) {
  const { x, y, width, height } = (await page.locator(selector).boundingBox())!
  return { x: x + width / 2, y: y + height / 2, rim: 0.42 * width }
}

test('a driver waits at red, sees a car cross, and turns left through the oncoming traffic, of which none vanishes', async ({
  game,
}) => {
  await goHome(game)
  await driveOff(game)
  await approachJunction(game, { before: 3, x: -3.5, phase: 45 })
  await game.read(vq => {
    vq.dbg.sim().cars.length = vq.dbg.sim().onc.length = 0
  })
  // The approach sets 45 s of the cycle, so this ends at 49, past the start of red at 48.
  await wait(game, 4)
  await sendOncoming(game, 25)
  await game.until(({ dbg }) => {
    const { world, p } = dbg.sim()
    // Positive once a car is past u = 0 in its own direction: u = -2 with dir -1 gives 2.
    return world.nextInter(p.z).cross.some((car: { u: number; dir: number }) => car.u * car.dir > 0)
  })
  await game.read(({ dbg }) => dbg.sim().setBlink(-1))
  await wait(game, 5)
  const waiting = await game.read(({ dbg }) => {
    const sim = dbg.sim()
    // Kept in the page, because the later includes() compares identities and a copy handed to the
    // test would match nothing.
    Object.assign(globalThis, {
      seen: sim.onc.filter((car: { z: number }) => car.z - sim.p.z < 100 && car.z > sim.p.z),
    })
    return sim.onc.filter((car: { v: number; z: number }) => car.v < 0.5 && car.z - sim.p.z < 60).length
  })
  expect(waiting).toBeGreaterThan(0)

  const hand = await fingers(game)
  const [gas, wheel] = [await middle(game, '#gas'), await middle(game, '#wheel')]
  const onRim = (angle: number) =>
    [wheel.x + wheel.rim * Math.sin(angle), wheel.y - wheel.rim * Math.cos(angle)] as const
  await hand.down(2, ...onRim(0))
  // Six moves end at -3 rad, about 172° to the left of the top.
  for (let angle = -0.5; angle >= -3; angle -= 0.5) await hand.move(2, ...onRim(angle))
  await hand.down(1, gas.x, gas.y)
  await game.until(vq => vq.dbg.sim().turnIt)
  await hand.up(2)
  await game.until(vq => vq.dbg.sim().p.z > vq.dbg.sim().turnState.taken.it.zEnd)
  const after = await game.read(({ dbg }) => {
    const { accidentState, onc, turnState } = dbg.sim()
    const { seen } = globalThis as unknown as { seen: object[] }
    return {
      dir: turnState.taken.dir,
      isHit: !!accidentState.impact,
      lost: seen.filter(car => !onc.includes(car)).length,
    }
  })
  expect(after).toEqual({ dir: 'L', isHit: false, lost: 0 })
})

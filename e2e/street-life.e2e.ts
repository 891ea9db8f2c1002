/*
 * Brings rare moments of a drive about and checks what the player sees of them. The helpers step
 * the simulation without drawing, up to a condition on it. A whole chase is followed to its
 * payment, then a crowd, an e-bike, an angry driver and an ambulance appear without a new shader
 * program.
 */
import { driveOff, goHome } from './drive'
import { slideAlong } from './fingers'
import { buildStreet, emptyStreet, followUntil, live, ringForChase, watchCrowd } from './street-life'
import { expect, test } from './test'

test('a ride behind the red car, from the offer to the tip', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await emptyStreet(game)
  await ringForChase(game)
  await game.page.waitForSelector('text=跟车单')
  await slideAlong(game, '#ph-slide')
  await game.until(vq => vq.dbg.sim().order)
  await followUntil(game, 'sim.order.chase?.t > 10')
  await game.read(({ dbg }) => {
    // The waiting chat is taken away so that the phone has the chase's progress to show.
    dbg.sim().order.chatQ = null
    dbg.phone()
  })
  await game.page.waitForSelector('text=跟车进度')
  await followUntil(game, "sim.order.stage === 'paid'")
  const { chase, tip } = await game.read(vq => vq.dbg.sim().order.result)
  expect([chase, tip >= 30]).toEqual(['ok', true])
  await game.page.waitForSelector('text=跟车')
})

test('people cross at red and the assists know of them; no event compiles a shader', async ({ game }) => {
  await goHome(game)
  await driveOff(game)
  await watchCrowd(game)
  await game.until(vq => vq.dbg.sim().assistPedestrians.some((w: { act?: { k: string } }) => w.act?.k === 'cross'))
  const programs = () => game.read(vq => vq.dbg.renderer().gl.info.programs.length)

  await emptyStreet(game)
  // Counted once the street is built, so that only the events can add to it.
  const before = await programs()
  await game.read(({ dbg }) => void dbg.sim().spawnEbike())
  await live(game, 'sim.ebike.z - sim.p.z < 14', 'hold')
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    const car = { kind: 'car', type: 'suv', z: sim.p.z + 15, x: 0, v: 9, vd: 9, len: 4.7, w: 1.95, col: 1 }
    sim.cars.push(car)
    sim.rageFromFlash(car, 'horn')
    sim.spawnAmb()
    sim.amb.z = sim.p.z - 22
    // From here the drive stands still, and the drawing that follows shows exactly this moment.
    sim.step = () => {}
  })
  await buildStreet(game)
  const shown = await game.read(({ dbg }) => {
    const { rageBadge, traffic } = dbg.renderer()
    return [rageBadge.sprite.visible, traffic.ebike.group.visible]
  })
  expect([shown, await programs()]).toEqual([[true, true], before])
})

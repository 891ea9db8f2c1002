// The ways through the game that page tests and pictures take, with the debug hooks open.
import type { GamePage } from './page'

/** A new visitor's way to the home screen. */
export async function goHome(game: GamePage, query = '?debug') {
  await game.open(query)
  const { width, height } = game.page.viewportSize()!
  await game.press(width < height ? '#pick >> text=竖屏' : '#pick >> text=横屏')
  await game.press('text=就这样，出发')
  await game.until(vq => vq.dbg.demo()?.t > 0)
}

/** Before the first drive in a car the wheel can be placed: leaves it where it is. */
export const keepWheel = (game: GamePage) => game.press('text=好了，出车')

/** Most tests put things onto a road that goes on whatever they do. */
export type Roads = 'generated' | 'map'

/** Switches the taxi from the map to generated streets. */
async function chooseGenerated(game: GamePage) {
  await game.press('[data-act="taxi-roads:legacy"]')
  await game.page.waitForSelector('[data-act="taxi-roads:map"]')
}

/** Begins a new player's early shift, up to where he places the wheel. */
export async function getIn(game: GamePage, roads: Roads = 'generated') {
  if (roads === 'generated') await chooseGenerated(game)
  await game.press('text=出早班')
  await game.press('text=知道了，出车！')
  await game.page.waitForSelector('#wedit')
}

/** Begins an early shift. */
export async function driveOff(game: GamePage, roads?: Roads) {
  await getIn(game, roads)
  await keepWheel(game)
  await game.until(vq => vq.dbg.sim()?.t > 0)
}

/** Lets the taxi drive itself for some seconds. Nothing is drawn: pictures take their time in software. */
export const pass = (game: GamePage, seconds: number) =>
  game.read((vq, seconds) => {
    const sim = vq.dbg.sim()
    const input = { steer: 0, gas: false, brake: false }
    for (let step = 0; step < seconds * 60; step++) {
      sim.autoInput(input)
      sim.step(1 / 60, input)
    }
  }, seconds)

/** Waits until the phone rings, and keeps it ringing. */
export const awaitOffer = (game: GamePage) =>
  game.until(({ dbg }) => {
    const { offer } = dbg.sim()
    return offer && Object.assign(offer, { ttl: 600, ttl0: 600 })
  })

/** Takes the next order and has its passenger sit in the car: somebody who talks. */
export async function ride(game: GamePage) {
  await awaitOffer(game)
  await game.read(vq => {
    const sim = vq.dbg.sim()
    sim.offer.pax.tag = { id: 'normal', label: '', mul: 1 }
    sim.accept()
    sim.order.stage = 'ready'
    sim.startTrip()
  })
}

/** Runs into a car that stands right before the taxi. */
export const crash = (game: GamePage) =>
  game.read(vq => {
    const sim = vq.dbg.sim()
    const { p } = sim
    const standing = { kind: 'car', type: 'car', v: 0, vd: 0, len: 4.5, w: 1.8, col: 2 }
    sim.cars = [{ ...standing, z: p.z + 2.1, x: p.x, tx: p.x }]
    Object.assign(p, { v: 10, psi: 0 })
    sim.step(1 / 60, { steer: 0, gas: false, brake: false })
  })

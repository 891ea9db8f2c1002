// Regulars, for page tests and pictures.
import { driveOff, goHome } from './drive'
import type { GamePage } from './page'

/** Lets the phone ring with the next episode of this regular, at an hour that suits it. */
export async function regularCalls(game: GamePage, id: string) {
  await game.until(({ dbg }, id) => {
    const sim = dbg.sim()
    const calls = [8, 12, 18, 22].flatMap(hour => sim.regularsNow(hour, false))
    const call = calls.find(({ regular }: { regular: { id: string } }) => regular.id === id)
    if (call) sim.offer = { ...sim.offerOf(call, 8), ttl: 600, ttl0: 600 }
    sim.emit('phone')
    return !!call
  }, id)
}

/** A new player's first shift, with this regular on the phone. */
export async function meet(game: GamePage, id: string) {
  await goHome(game)
  await driveOff(game)
  await regularCalls(game, id)
}

/** He sits in the car, and asks his question. */
export async function hearQuestion(game: GamePage) {
  await game.read(({ dbg }) => {
    const sim = dbg.sim()
    sim.accept()
    sim.order.stage = 'ready'
    sim.startTrip()
    sim.order.qT = 0
  })
  await game.until(vq => vq.dbg.sim().order.chatQ)
}

export async function bringToBill(game: GamePage) {
  await game.read(({ dbg }) => {
    dbg.sim().order.stage = 'alight'
    dbg.sim().finish()
  })
  await game.page.waitForSelector('#phone[data-stage="bill"]')
}

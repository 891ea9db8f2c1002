// One life, from the first visit through every career, by touch. Between the presses the test drivers take the wheel.
import { buy, openApp, pressAction } from './apps'
import { driveBusUntil } from './bus'
import { end, goToHomeOf, leaveReceipt, receiptOf, saved, start, underWay, type Way } from './careers'
import { openFamilyHome, pressAtHome } from './family'
import { slideAlong } from './fingers'
import { driveUntil as driveTruckUntil, toBay } from './freight'
import { driveUntil, firstOffer } from './map-taxi'
import type { GamePage } from './page'
import { bringToBill, hearQuestion, regularCalls } from './regulars'
import { deliverMeal, fetchMeal } from './rider'
import { travel } from './trip'

/** What the life is watched by. */
export interface Witness {
  /** a screen that is worth a look */
  see(screen: string): Promise<unknown>
  /** A shift has its receipt. @param gained yuan by which the savings have changed since it began */
  settled(way: Way, gained: number): Promise<unknown>
}

/**
 * Yuan at this moment; shifts are judged by the difference of two readings.
 */
const cash = (game: GamePage): Promise<number> => game.read(vq => vq.dbg.data().career.cash)

/** Nobody meets the test driver by chance. */
const clearRoad = (game: GamePage) =>
  game.read(({ dbg }) => {
    const sim = dbg.sim()
    // The traffic function is replaced by one that empties the list of cars whenever it is called.
    // This lives in the running page only, so a reload undoes it.
    Object.assign(sim, { onc: [], traffic: () => sim.cars.splice(0) })
    sim.eventState.nextIn = 1e9
  })

/**
 * The order matters: the first shift earns before a home is bought, and each career is installed
 * before it is worked. The witness is awaited at every step, so the game is not pressed further
 * while a screen is being looked at.
 */
export async function live(game: GamePage, { see, settled }: Witness) {
  async function reloadAndGoOn() {
    await saved(game)
    // Waits until saving reports success, since the reload drops whatever is only in memory.
    await game.until(vq => vq.dbg.save())
    await game.page.reload()
    await pressAction(game, 'resume')
    await underWay(game)
  }

  /** @param work from the home screen to the receipt */
  async function shift(way: Way, work: () => Promise<unknown>, before?: number) {
    // The first shift passes 0, which ??= keeps, so the savings are not read before that shift has
    // begun. Later shifts read them here.
    before ??= await cash(game)
    await work()
    await receiptOf(game, way)
    await see(`${way}-receipt`)
    // The second reading comes when the receipt is up and before it is left, so nothing done
    // afterwards counts towards the shift.
    await settled(way, (await cash(game)) - before)
    await leaveReceipt(game, way)
  }

  async function install(career: Way) {
    await game.page.evaluate('vqBoost()')
    await saved(game)
    await openApp(game, `career:${career}`)
    await see(`${career}-install`)
    await pressAction(game, `${career}-install`)
    // The press is through only when the home app has changed; a picture taken earlier could still
    // show the old one.
    await game.until((vq, career) => vq.dbg.data().career.homeApp === career, career)
    await see(`${career}-home`)
  }

  async function firstShift() {
    await firstOffer(game)
    await see('first-offer')
    await slideAlong(game, '#ph-slide')
    await game.until(vq => vq.dbg.sim().order)
    await driveUntil(game, "sim.order?.stage === 'paid'")
    await see('first-bill')
    // Reloads with the first bill open, so that going on from a paid order is tried too.
    await reloadAndGoOn()
    await regularCalls(game, 'zhou')
    await hearQuestion(game)
    await see('regular')
    await game.press('[data-act="chat:1"]')
    await bringToBill(game)
    await end(game, 'taxi')
  }

  async function settleDown() {
    for (const _ of [1, 2, 3]) await game.page.evaluate('vqBoost()')
    await openFamilyHome(game)
    await see('households')
    for (const action of ['pick:kid', 'born', 'home-tab:home', 'home-housing', 'wish:home']) {
      // Each choice waits for the one before it to be saved.
      await saved(game)
      await pressAtHome(game, action)
    }
    // The last wish of the loop asks for confirmation, and the home is bought only with this yes.
    await game.press('[data-confirm=accept]')
    await pressAtHome(game, 'home-big-read:home')
    await see('own-home')
    await pressAtHome(game, 'close')
    await openApp(game, 'app:garage')
    await buy(game, 'buy:c2')
    await buy(game, 'charm-buy:cat')
    await see('garage')
    await pressAction(game, 'app-close')
  }

  async function challenge() {
    await pressAction(game, 'daily')
    await game.until(vq => vq.dbg.sim()?.offer)
    await see('challenge')
    // The reload comes while an offer is up, another moment from which the shift must go on.
    await reloadAndGoOn()
    await end(game, 'taxi')
  }

  async function trip() {
    await start(game, 'trip')
    await underWay(game)
    await see('trip')
    await clearRoad(game)
    await travel(game, 'city:haizhou', "sim.journey.milestone.city === 'haizhou'")
    await reloadAndGoOn()
    await see('trip-arrived')
    await end(game, 'trip')
  }

  async function bus() {
    await start(game, 'bus')
    await game.page.waitForSelector('#busdoor.cue')
    await game.press('#busdoor')
    await driveBusUntil(game, 'run.stations[0].boarded >= 2', { waits: true })
    await see('bus-stop')
    await reloadAndGoOn()
    await driveBusUntil(game, 'run.nextStopIndex === 3')
    await see('bus')
    await end(game, 'bus')
  }

  // Expects the truck on its way to the bay. The slide begins the phase, and waiting for it first
  // is essential: the condition of the last line, being a "not equal", would otherwise be true
  // before the work had started.
  async function operate(phase: string) {
    await toBay(game)
    await saved(game)
    await see(`freight-${phase}`)
    await slideAlong(game, '#ph-slide')
    await game.until((vq, phase) => vq.dbg.sim().run.phase === phase, phase)
    // The condition is text, so the phase is pasted in: for 'loading' it reads run.phase !==
    // 'loading'.
    await driveTruckUntil(game, `run.phase !== '${phase}'`)
  }

  async function freight() {
    await start(game, 'freight')
    await underWay(game)
    await clearRoad(game)
    await operate('loading')
    await driveTruckUntil(game, 'run.km > 2')
    await reloadAndGoOn()
    // Needed a second time, because the reload brought the usual traffic back.
    await clearRoad(game)
    await driveTruckUntil(game, 'run.arrivalAnnounced')
    // No call of end() follows: finishing the unloading leads to the receipt for which shift()
    // waits.
    await operate('unloading')
  }

  async function delivery() {
    await start(game, 'delivery')
    await see('ride-choice')
    await pressAction(game, 'pick-go')
    await underWay(game)
    await fetchMeal(game)
    await reloadAndGoOn()
    await see('rider')
    await deliverMeal(game)
    await end(game, 'delivery')
  }

  // The 0 stands for the savings at the start, so the whole first balance counts as gained.
  await shift('taxi', firstShift, 0)
  await settleDown()
  await shift('taxi', challenge)
  await shift('trip', trip)
  // The entries come in the order written: bus, freight, delivery.
  for (const [way, work] of Object.entries({ bus, freight, delivery }) as [Way, typeof bus][]) {
    await install(way)
    await shift(way, work)
  }
  // The last installation left delivery as the home app, so the way back to taxi is taken before
  // the final shift.
  await goToHomeOf(game, 'taxi')
  await see('home')
  // A shift without a single ride still gets its receipt and is settled like the others.
  await shift('taxi', async () => {
    await start(game, 'taxi')
    await underWay(game)
    await see('taxi-again')
    await end(game, 'taxi')
  })
  // The ledger is opened after a reload, so it shows what was stored.
  await game.page.reload()
  await openApp(game, 'app:ledger')
  await see('ledger')
}

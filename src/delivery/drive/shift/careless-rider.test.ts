// Somebody who presses whatever his phone and his buttons know, in any order, crashes, runs dry and closes the page.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { pick, type Random, rng } from '../../../core/random'
import { newFam } from '../../../family/record'
import { newRider } from '../../rider.fixture'
import { inspect } from '../../save/check-save'
import { orders } from '../../shift'
import { world } from '../../world'
import { insideGoal } from './building'
import { openShift, reloaded, type TestShift } from './shift.fixture'

// Waits are moved on by hand with advanceTimersByTimeAsync instead of being sat out.
beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

/**
 * Pressed whether or not they make sense at that moment; the shift has to ignore what does not
 * fit.
 */
const ACTIONS = [
  ...['pause', 'end', 'offers', 'browse-close', 'offer-next', 'report', 'spare', 'target:swap', 'bell', 'swap-alt'],
  ...['cust-yes', 'cust-no', 'fam-reply', 'page:main', 'page:shift', 'phone-collapse', 'phone-expand', 'verdict-ok'],
  ...['mount', 'dismount', 'drop-door', 'floor:cancel', 'adjust', 'view:chase', 'hand:right', 'sound'],
]

function anyAction({ hud, shift }: TestShift, chance: Random): string {
  // Any floor on the pad, so often the wrong one.
  if (shift.lift && chance() < 0.5) return `floor:${pick(chance, shift.lift.floors)}`
  const { action, alt = { action } } = shift.context()
  // Accepting is listed twice, which makes it twice as likely as skipping the same offer.
  const offers = shift.pool.offers.flatMap(({ id }) => [`accept:${id}`, `accept:${id}`, `offer-skip:${id}`])
  const own = orders(shift.data).flatMap(({ id }) => [`target:${id}`, `transfer:${id}`])
  // Seven times in ten he does what is at hand. Where there is no alternative or slide, the main
  // action fills the gap and so weighs more.
  return pick(
    chance,
    chance() < 0.7 ? [action, alt.action, hud().phone.slide?.action ?? action] : [...ACTIONS, ...offers, ...own],
  )
}

function mishap({ shift, put }: TestShift, chance: Random): void {
  const { ride, run, traffic } = shift
  if (!run || shift.inside || shift.errand) return
  // Rolled apart from the rest, so the battery can run dry in the same mishap. Of the others, 30%
  // put him at a cabinet, 35% hit a bound or walker and 35% a car.
  if (chance() < 0.1) run.battery = 0
  if (chance() < 0.3) put(pick(chance, world().cabinets).door)
  else if (chance() < 0.5) ride.impact(10 * chance(), pick(chance, ['bounds', 'walker:3']), chance() < 0.2)
  else {
    const car = pick(chance, traffic.agents)
    const rider = { x: ride.x, z: ride.z, yaw: ride.yaw, v: 10 * chance() }
    ride.impact(10 * chance(), `traffic:${car.id}`, chance() < 0.5, { rider, car: { ...car, turning: false } })
  }
}

/** What the device refuses is written at the player's next press. */
async function retried({ game, ls, shift, written }: TestShift): Promise<void> {
  await written()
  // The faults are cleared before each retry, or the write could be refused again and the loop
  // would go on.
  while (game.transactions.open) {
    ls.faults = []
    shift.action('retry')
    await vi.advanceTimersByTimeAsync(600)
    await written()
  }
}

// The seed fixes every choice, so a failing run can be repeated.
test.each([2, 13])('whatever he does, his shift is sound and every sum is booked once (%i)', async seed => {
  const chance = rng(seed)
  const save = newRider({ gear: { spare: true, bigBox: true } }, seed)
  save.career.fam = { ...newFam(), picked: true }
  let it = await openShift(save)
  let closedMinor = 0
  for (let turn = 0; turn < 350; turn++) {
    const { shift } = it
    if (chance() < 0.05) it.ls.faults = Array(4).fill('lose')
    // Replaces up to nine waiting answers with a single one, which is yes one time in ten.
    it.seen.answers.splice(0, 9, chance() < 0.1)
    shift.action(anyAction(it, chance))
    await vi.advanceTimersByTimeAsync(20)
    await retried(it)
    // Undoes a pause or an open adjustment left by the press; a paused shift would let no time
    // pass.
    shift.action('adjust-done')
    shift.action('resume')

    if (shift.inside) {
      const { x, z } = insideGoal(shift.inside)
      // Puts him straight at his next goal, so that the next press finds something to do there.
      Object.assign(shift.inside.walker, { x, z })
    } else if (shift.targetOrder() && !shift.errand && chance() < 0.4) it.arrive()
    if (chance() < 0.05) mishap(it, chance)
    await it.pass(2 * chance())
    await retried(it)

    const { receipt } = shift
    if (receipt) {
      // A closed shift is added once and its receipt cleared, which also lets time run again.
      closedMinor += receipt.netMinor + (receipt.claimMinor ?? 0)
      shift.receipt = null
    }
    const { postedIncomeMinor = 0, postedCostMinor = 0, postedClaimMinor = 0 } = shift.run ?? {}
    // Closed shifts plus what the present one has posted, in tenths: 120 closed, 50 income and 20
    // cost give 15, so cash should be 1015.
    const earned = (closedMinor + postedIncomeMinor - postedCostMinor + postedClaimMinor) / 10
    const { cash, led } = shift.data.career
    const { gross, tips, bonus, energy, repair, fines } = led!
    expect(inspect(shift.data).reason).toBeUndefined()
    expect([cash, led!.net]).toEqual([expect.closeTo(1000 + earned), expect.closeTo(earned)])
    expect(gross + tips + bonus - energy - repair - fines).toBeCloseTo(earned)
    // JSON would turn NaN into null and hide it, so it is written out as text first.
    expect(JSON.stringify([it.hud(), shift.data], (_, value) => (Number.isNaN(value) ? 'NaN' : value))).not.toMatch(
      /NaN|undefined/,
    )
    // About one turn in fifty ends with the page closed and opened again, with no faults left
    // over.
    if (chance() > 0.02) continue
    it.ls.faults = []
    it = await reloaded(it)
  }
  // Without some deliveries the sums above would hold while proving little.
  expect(it.shift.profile!.totals.delivered).toBeGreaterThan(2)
})

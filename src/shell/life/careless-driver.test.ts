// Somebody who presses whatever is on his phone, in any order, drives into others, runs dry and closes the page.
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Shift } from '../../career/record'
import { pick, type Random, rng } from '../../core/random'
import { coast, TICK, trafficCar } from '../../sim/test-drive.fixture'
import { createEnergyPanels } from '../../ui/cockpit/energy/energy'
import { createPhoneActions } from '../../ui/cockpit/phone/phone-actions'
import { createEvents } from '../../ui/cockpit/reactions/events'
import { createPhoneModels } from '../../ui/phone/phone-models'
import type { Game } from '../game'
import { inspect } from '../save/rules'
import { Life } from './life.fixture'

beforeEach(() => {
  vi.useFakeTimers({ now: new Date(2026, 11, 26) })
  // Math.random is seeded apart from the test's own chance, so a failing run can be repeated press
  // for press.
  vi.spyOn(Math, 'random').mockImplementation(rng(3))
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * A name that stands twice, such as accept or bus:door, has two places in the list that pick draws
 * from. Nothing is sorted by career: a bus driver presses freight:load too, and his shift must
 * survive it.
 */
const ACTIONS = [
  ...['accept', 'start', 'end', 'collect', 'accept', 'start', 'end', 'collect', 'reject', 'cancel', 'halt', 'resume'],
  ...['msg', 'call', 'rate:4', 'chat:0', 'verdict-ok', 'store:buy:water', 'nav:map', 'nav:cancel', 'trip:end-skip'],
  ...[
    'energy:nearby',
    'energy:start',
    'energy:stop',
    'energy:done',
    'energy:leave',
    'energy:rescue',
    'energy:nav-cancel',
  ],
  ...['bus:door', 'bus:door', 'bus:visit', 'freight:load', 'freight:unload', 'freight:nap', 'freight:wake'],
]

const phone = createPhoneModels({ medal: () => '' })

/** A screen on which nothing is seen: whatever it is told, it does nothing. */
const unseen = <T extends object>(known: object = {}): T =>
  new Proxy(known, { get: (target, name) => Reflect.get(target, name) ?? (() => undefined) }) as T

/** Gives the game a phone that can be pressed, and lets it hear what the drive reports. */
function takePhone(game: Game): (action: string) => void {
  const doAct = createPhoneActions(game)
  const drivingInput = () => game.mode === 'drive' && !game.paused
  // The spread keeps what the cockpit already has, and the proxy answers the rest with functions
  // that do nothing. It has no trap for writing, so onEvent, set below, lands on the object behind
  // it and is found again there.
  game.cockpit = unseen({ ...game.cockpit, doAct, drivingInput })
  game.trip = unseen({ ...game.trip, ticketOpen: () => false })
  game.cockpit.onEvent = createEvents(game, unseen(), { notices: unseen(), king: unseen(), slowMotion: unseen() })
  game.energy = createEnergyPanels(game, unseen(), { mountSheet: () => unseen(), mountRescue: () => unseen() })
  return doAct
}

function drive({ sim }: Game, seconds: number, wild: boolean): void {
  const input = { ...coast }
  for (let step = 0; sim && step < seconds / TICK; step++) {
    // Out of 200 steps, 0 to 149 give gas, 150 to 180 neither gas nor brake, and 181 to 199 brake,
    // while the wheel swings from side to side.
    if (wild) Object.assign(input, { steer: Math.sin(step / 50), gas: step % 200 < 150, brake: step % 200 > 180 })
    else sim.autoInput(input)
    sim.step(TICK, input)
  }
}

function mishap({ sim }: Game, chance: Random): void {
  // With energy on, a fifth of the calls empty it and half of the rest, 0.8 × 0.5 = 0.4, end in
  // the collision below; without energy that is 0.5.
  if (sim?.energyOn() && chance() < 0.2) sim.energy!.level = 0
  else if (sim && chance() < 0.5) {
    // This one car replaces all traffic, just ahead in the same line, so the next drive runs into
    // it.
    sim.cars = [trafficCar({ z: sim.p.z + 2.1, x: sim.p.x, tx: sim.p.x })]
    Object.assign(sim.p, { v: 10, psi: 0 })
  }
}

/**
 * JSON would write NaN as null and hide it, so it is turned into text first: { fare: NaN } yields
 * {"fare":"NaN. The up to 40 characters before it show which field is broken.
 */
const broken = (record: unknown): string[] =>
  JSON.stringify(record, (_, value) => (Number.isNaN(value) ? 'NaN' : value))?.match(/.{0,40}(NaN|undefined)/g) ?? []

test.each(['taxi', 'bus', 'freight', 'trip'] as const)(
  '%s: whatever he does, his shift is sound and can be settled',
  async work => {
    const chance = rng(5)
    // A share of 0 keeps Life from failing writes by itself. It draws from the same chance as the
    // test, so one more draw anywhere changes all that follows.
    const life = new Life(chance, 0)
    await life.begin()
    for (let shifts = 0; shifts < 2; shifts++) {
      await life.start(work, false)
      await life.resume()
      expect(life.game.sim).not.toBeNull()
      let press = takePhone(life.game)
      for (let turns = 0; turns < 40 && life.save.shift; turns++) {
        drive(life.game, 3 * chance(), chance() < 0.1)
        press(pick(chance, ACTIONS))
        mishap(life.game, chance)
        // Timers are faked, so what a press has set going only gets on when time is moved by hand.
        await vi.advanceTimersByTimeAsync(1000)
        const { game, save } = life
        if (game.sim) expect([...broken(save), ...broken(phone.project(game.sim, game))]).toEqual([])
        for (const career of ['bus', 'freight', 'trip'] as const) expect(inspect(career, save).reason).toBeFalsy()
        // About one turn in twenty goes on to close the page and open it again.
        if (chance() > 0.05 || !save.shift) continue

        await Promise.all([game.saves.save(), vi.advanceTimersByTimeAsync(20_000)])
        const { today } = structuredClone(save.shift) as Exclude<Shift, { kind: 'delivery' }>
        await life.open(life.stored)
        expect(life.save.shift).toMatchObject({ today })
        await life.resume()
        // Opening builds a new game, and the old press would still act on the one left behind.
        press = takePhone(life.game)
      }
      // A press may have ended the shift already, and then there is nothing left to settle.
      if (life.save.shift) await life.finish(work)
    }
  },
)

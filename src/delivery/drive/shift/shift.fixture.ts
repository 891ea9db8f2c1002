// A shift without a page, over the game's real saving, and a rider who works it.
import { vi } from 'vitest'
import type { Save } from '../../../career/record'
import { rng } from '../../../core/random'
import type { Game } from '../../../shell/game'
import { reopened, testGame } from '../../../shell/test-game.fixture'
import type { Point } from '../../district/geometry'
import type { DeliveryOffer } from '../../orders/offers'
import { newRider, someOffer } from '../../rider.fixture'
import { alongTheLine } from '../test-rider.fixture'
import { insideGoal } from './building'
import { hudModel } from './models/hud-model'
import { RiderShift } from './shift'
import type { Stage } from './stage'
import { nextDoor } from './targeting'

const nothing = () => {}
const STEP = 0.05

export type TestShift = Awaited<ReturnType<typeof visit>>

/** Needs the test's own timers. Without `save`, what the device has stored. */
async function visit(made: ReturnType<typeof testGame>, save?: Save) {
  const { game, seen, idb } = made
  idb.present = idb.writable = false
  // The timers are fake, so awaiting load() at once could wait on a timer that nobody moves. It is
  // started, given 100 ms, and only then awaited.
  const loading = game.loading.load()
  await vi.advanceTimersByTimeAsync(100)
  await loading
  if (save) game.data = save
  game.data.career.deliveryRideSet = true
  // Stores the save that was just put in place, so that a later reload finds it on the device.
  await game.saves.save()

  const heard = { sounds: [] as string[], left: false }
  const stage: Stage = {
    picture: {
      ...{ night: 0, heading: () => 0, draw: nothing, holdBag: nothing, placeBag: nothing },
      ...{ cut: nothing, resetLook: nothing, enter: nothing, leave: nothing },
      stats: () => ({ calls: 0, triangles: 0, geometries: 0, textures: 0 }),
    },
    screen: { paint: nothing, release: nothing, resize: nothing, forgetPhonePlace: nothing },
    chance: rng(5),
    portraitOnly: false,
    hidden: () => false,
    reducedMotion: () => false,
    data: () => game.data,
    save: () => game.saves.saveIfPossible(),
    transaction: () => game.transactions.open,
    transact: (...change) => game.transactions.begin('delivery', ...change),
    play: name => heard.sounds.push(name),
    motor: nothing,
    soundSwitched: nothing,
    tell: text => seen.toasts.push(text),
    confirm: Object.assign(async () => seen.answers.shift() ?? false, { isOpen: () => false }),
    // Of the actions handed to the stage only a retry does anything here; the rest are dropped.
    act: action => action === 'retry' && game.transactions.retry(),
    share: nothing,
    leave() {
      heard.left = true
    },
  }
  const shift = new RiderShift(stage, false)
  // Through this snapshot the game's own saves take in the running shift; reloading in mid-shift
  // depends on it.
  game.delivery = { open: true, snapshot: (save: Save) => shift.snapshot(save) } as Game['delivery']
  // He steers by the line alone, and would wait behind a car for ever.
  shift.ride.traffic = null

  const written = async () => {
    // Ends when the transaction is committed, but also when its write has failed and it stands
    // open without being busy, so callers must look at which it was.
    while (game.transactions.open?.busy) await vi.advanceTimersByTimeAsync(500)
  }
  async function pass(seconds: number, eachFrame: () => void = nothing): Promise<void> {
    // pass(2) makes 40 frames of 0.05 s, or fewer if the receipt appears. Each frame waits for a
    // transaction it opened, so the next one starts from settled data.
    for (let frame = 0; frame < seconds / STEP && !shift.receipt; frame++) {
      eachFrame()
      shift.frame(STEP)
      if (game.transactions.open) await written()
    }
  }
  function put(place: Point & { yaw?: number }): void {
    // Rider and bike are moved together, and the yaw falls back to 0 unless the place brings one.
    for (const pose of [shift.ride, shift.ride.bike])
      Object.assign(pose, { x: place.x, z: place.z, yaw: place.yaw ?? 0 })
  }
  function take(fields: Partial<DeliveryOffer> = {}): void {
    // The pool holds this offer alone, and the far-off nextAt keeps others from joining it. The
    // fields must not change the id, because the next line accepts offer:0 by name.
    shift.pool = { offers: [someOffer({ promiseSeconds: 300, ...fields })], nextAt: 1e9 }
    shift.action('accept:offer:0')
  }
  const arrive = () => put(nextDoor(shift.targetOrder()!))
  async function fetch(fields: Partial<DeliveryOffer> = {}): Promise<void> {
    take(fields)
    arrive()
    shift.action('pickup')
    // Two seconds let the pickup run to its end, so the order is in the box when fetch resolves.
    await pass(2)
  }
  return { ...made, shift, heard, pass, written, put, take, arrive, fetch, hud: () => hudModel(shift) }
}

export const openShift = (save: Save = newRider({}, 2)): Promise<TestShift> => visit(testGame(), save)

/** The page is closed and opened again. */
export async function reloaded(before: TestShift): Promise<TestShift> {
  // Must finish first: the new visit gets no save and knows only what was stored.
  await before.game.saves.save()
  return visit(reopened(before))
}

/** One frame's decisions of a rider who takes one order at a time, and does what the screen offers. */
export function work(shift: RiderShift): void {
  const { card, slide } = hudModel(shift).phone
  const { inside, navState, ride } = shift
  const here = shift.context()
  shift.input = {}
  // The open lift panel is answered before inputAllowed is asked, and the floor comes from the
  // layout, so this rider never picks a wrong one.
  if (shift.lift) shift.action(`floor:${inside!.layout.spec.floor}`)
  else if (!shift.inputAllowed()) return
  else if (inside) {
    const { x, z } = insideGoal(inside)
    // Indoors he is set straight onto the goal instead of walking there; the action follows only
    // if the context then allows it.
    Object.assign(inside.walker, { x, z })
    if (shift.context().allowed) shift.action(shift.context().action)
  } else if (card?.kind === 'offer' && card.carrying === 0) {
    // Offers tagged 门禁 (a guarded gate) are skipped, so this rider takes only orders to whose door
    // he can ride.
    shift.action(card.tags.includes('门禁') ? `offer-skip:${card.id}` : slide!.action)
  } else if (card?.kind === 'call' || card?.kind === 'water') shift.action('cust-yes')
  else if (['pickup', 'deliver', 'enter', 'water'].includes(here.action)) {
    // He brakes first and acts in a later frame if need be, because the action is not allowed
    // while the bike is moving.
    shift.input = { brake: true }
    if (here.allowed) shift.action(here.action)
  } else if (ride.mode === 'walking') ride.mount(true)
  else shift.input = navState ? alongTheLine(ride, navState) : { brake: true }
}

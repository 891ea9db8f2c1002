// A refusal of the inspector stops the saves of all careers, and what it accepts must be playable.
import { expect, onTestFinished, test, vi } from 'vitest'
import type { Save } from '../career/record'
import { rng } from '../core/random'
import { damagedCopies } from '../shell/save/damage.fixture'
import { parseSave } from '../shell/save/parse'
import { coast, TICK } from '../sim/test-drive.fixture'
import { envelopeOf, NO_INVITATIONS } from '../ui/career-sheets'
import { World } from '../world/world'
import { boardModel } from './board'
import { isShift } from './career'
import { type Hauling, hauling, TestHaulier, unloaded } from './haulier.fixture'
import { inspect } from './inspect/save'
import type { FreightCareer } from './record'
import { projectFreightPhone } from './screens/phone'
import { feeGroups, highlights, review } from './screens/receipt-texts'
import { projectReceipt } from './screens/snapshots'
import { settle } from './settle'
import { titlesModel } from './titles'

/**
 * Hands back the driver and not the save, so a caller can go on steering it or take what it
 * stores.
 */
const inTransit = (save: Hauling, alone = true) =>
  new TestHaulier(save, alone).until(({ run }) => run.phase === 'transit')

test.each<[string, Partial<FreightCareer>, boolean]>([
  ['a heavy truck on the map, steered for real', { selected: 'freight_heavy' }, true],
  ['a box truck on generated roads', { selected: 'freight_box', legacyRoads: true }, false],
  ['a van on generated roads, steered for real', { legacyRoads: true }, true],
])('whatever the driver of %s does, the game can be saved', (_, record, steerReal) => {
  // The spy only watches: an error that is logged and not thrown would otherwise pass unnoticed.
  const logged = vi.spyOn(console, 'error')
  const random = rng(11)
  const driver = inTransit(
    hauling(record, ({ cargo }) => cargo === 'fragile'),
    false,
  )
  driver.save.career.steerReal = steerReal
  for (let round = 1; round <= 30; round++) {
    // Taken anew each round, since a reload may have put another simulation in its place.
    const { sim } = driver
    // The cube keeps the sign but favours small angles: a draw of 0.75 gives 0.5, then 0.125. Gas
    // and brake are drawn apart, so both can be held at once.
    const input = { steer: (random() * 2 - 1) ** 3, gas: random() < 0.85, brake: random() < 0.15 }
    sim.setGear(random() < 0.15 ? 'R' : 'D')
    // Starting between 0 and 3 makes a round last one to four simulated seconds with the same
    // input held.
    for (let t = random() * 3; t < 4; t += TICK) sim.step(TICK, input)
    if (random() < 0.2) sim.towRescue()
    // A transaction inspects the live save as it is, without a checkpoint.
    expect(inspect(driver.save)).toEqual({ ok: true })
    projectFreightPhone(sim)
    if (round % 10 === 0) driver.reload()
  }
  // Without an impact the drive would have proved nothing about crashes.
  expect(driver.run.titleStats!.impacts).toBeGreaterThan(0)
  expect(logged).not.toHaveBeenCalled()
  logged.mockRestore()
})

/** All that the screens would show of it, from the road to the next board. */
function playOn(save: Save): string {
  const shown: unknown[] = [boardModel(save), titlesModel(save.career, true)]
  if (isShift(save.shift)) {
    const driver = new TestHaulier(save as Hauling)
    for (let step = 0; step < 3; step++) driver.sim.step(TICK, { ...coast, gas: true })
    shown.push(projectFreightPhone(driver.sim).card)
    driver.stored()
    settle(unloaded(driver.save), true)
  }
  // Read after the settling above, which may have written a new receipt; without any receipt its
  // screens are skipped.
  const { lastReceipt } = save.career.freight ?? {}
  const receipt = lastReceipt && projectReceipt(lastReceipt, envelopeOf(null), NO_INVITATIONS)
  if (receipt) shown.push(receipt, feeGroups(receipt, true), highlights(receipt), review(receipt))
  expect(inspect(save)).toEqual({ ok: true })
  // JSON would turn NaN into null and hide it, so it is written out as text for the caller's
  // pattern to find.
  return JSON.stringify([shown, save.career.cash], (_, value) => (Number.isNaN(value) ? 'NaN' : value))
}

function settled(): Save {
  const save = unloaded(hauling({ points: 24 }, ({ king }) => !!king))
  settle(save, true)
  return save
}

const underWay = (record: Partial<FreightCareer>) => inTransit(hauling(record)).stored()

// The pattern picks the paths to damage; its lookahead leaves a branch out, so
// shift.freight.offer.cargo is tried but nothing under priceBreakdown.
test.each<[string, () => Save, RegExp]>([
  ['a run on the map', () => underWay({}), /^shift\.(?!freight\.offer\.priceBreakdown)/],
  ['a checkpoint on generated roads', () => underWay({ legacyRoads: true }), /^shift\.freight\.checkpoint\.(?!graph)/],
  ['a record with its receipt', settled, /^career\.freight/],
])('a damaged field of %s is refused, or does no harm', (_, make, within) => {
  // Collected instead of failing at once, so that one run names every harmful field.
  const harmful: string[] = []
  // A road that is laid without end shall fail the test, not fill the memory.
  const { add } = World.prototype
  World.prototype.add = function (this: World, ...values) {
    if (this.segs.length > 5000) throw new Error('endless road')
    return add.apply(this, values)
  }
  // Runs after a failure too, so the limit never leaks into another test.
  onTestFinished(() => void Object.assign(World.prototype, { add }))
  for (const [where, raw] of damagedCopies(make(), within)) {
    let save: Save
    // A throw here counts as a refusal; one from the inspection or the play below counts as harm.
    try {
      save = parseSave(raw)
    } catch {
      continue
    }
    try {
      if (inspect(save).ok) expect(playOn(save)).not.toMatch(/NaN|undefined/)
    } catch (error) {
      harmful.push(`${where}: ${String(error).slice(0, 90)}`)
    }
  }
  expect(harmful).toEqual([])
})

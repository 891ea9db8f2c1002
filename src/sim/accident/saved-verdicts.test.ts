/*
 * Saves a drive with two verdict cards as plain data and reads it back into a fresh drive. A sound
 * record brings back cards, numbering and recent hits without touching the money. A damaged one
 * loses its cards, while its hit log is still sifted entry by entry as long as version and length
 * are right.
 */
import { expect, it } from 'vitest'
import { clone } from '../../core/plain-data'
import { straightDrive, trafficCar } from '../test-drive.fixture'
import { type SavedVerdicts, verdictState } from './saved-verdicts'

// biome-ignore lint/suspicious/noExplicitAny: the record is broken on purpose
type Damaged = any

/** A drive with one card on the phone and one that waits, saved as text. */
function saved(): SavedVerdicts {
  const sim = straightDrive()
  // By 56 s the first card has had its time, so the second takes its place and the third has to
  // wait. At 65 s the hit of 3 s is 62 s old and stays out of the record.
  for (const t of [3, 56, 60]) {
    sim.t = t
    const car = trafficCar({ z: 33 + t })
    sim.cars.push(car)
    sim.crash(5, '追尾', car)
    sim.verdictTick()
  }
  sim.t = 65
  return clone(sim.verdictSnapshot())
}

it('a resumed drive shows the same cards for their whole time, books nothing, and counts the hits of the last minute', () => {
  const record = saved()
  const sim = straightDrive()
  sim.t = 65
  sim.verdictRestore(record)
  expect(record.cards).toHaveLength(2)
  expect(sim.verdictView).toEqual({ ...record.cards[0], at: 65, shownAt: 65 })
  expect(sim.verdicts.map(({ model }) => model)).toEqual([record.cards[1].model])
  expect(sim.shift.today).toMatchObject({ repair: 0, bonus: 0 })
  const { life } = sim.verdictView!
  sim.t = 65 + life - 0.1
  sim.verdictTick()
  expect(sim.verdictView?.model.id).toBe(2)
  sim.t = 65 + life + 0.1
  // One tick both closes the expired card and shows the next.
  sim.verdictTick()
  expect(sim.verdictView?.model.id).toBe(3)
  // push returns the new length, so the index finds the car just added; verdictOn accepts only
  // cars in the drive's lists. Numbering goes on from the highest restored id, 3.
  sim.crash(5, '追尾', sim.cars[sim.cars.push(trafficCar({})) - 1])
  expect([sim.verdicts[0].model.id, sim.accidentState.hits.length]).toEqual([4, 3])
})

// At 65 s the hit of 4 s is 61 s old and 70 s lies ahead, so both go. 'toString' is a name that
// plain objects inherit, and 4097 is one above the limit.
it.each<[string, (record: Damaged) => void, hits: number[]]>([
  ['a field too many', ({ cards }) => Object.assign(cards[0].model.amount, { after: '' }), [56, 60]],
  ['a field too few', ({ cards }) => delete cards[1].model.amount, [56, 60]],
  ['a text as a number', ({ cards }) => Object.assign(cards[0].model.events[0], { p: '50' }), [56, 60]],
  ['a bar beyond its end', ({ cards }) => Object.assign(cards[0].model, { p: 101 }), [56, 60]],
  ['an unknown grade', ({ cards }) => Object.assign(cards[0].model, { verdict: 'toString' }), [56, 60]],
  ['a third card', ({ cards }) => cards.push(cards[0]), [56, 60]],
  ['hits of the future, of long ago, and nonsense', r => r.hitLog.push(70, 4, -1, null, '61', 64), [56, 60, 64]],
  ['too many hits', r => Object.assign(r, { hitLog: Array(4097).fill(60) }), []],
  ['a newer version', r => Object.assign(r, { version: 2 }), []],
])('%s restores no card, and of the hits what is sound', (_, damage, hits) => {
  const record = saved()
  damage(record)
  const sim = straightDrive()
  sim.t = 65
  sim.verdictRestore(record)
  expect([sim.verdictView, sim.verdicts, sim.verdictSeq, sim.accidentState.hits]).toEqual([null, [], 0, hits])
})

it('nonsense restores nothing', () => {
  const sim = straightDrive()
  for (const nonsense of [undefined, null, 7, 'cards', [], { version: 1 }]) {
    expect(verdictState.restore(sim, nonsense, 65, 60)).toEqual([])
  }
})

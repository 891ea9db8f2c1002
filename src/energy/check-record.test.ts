/*
 * Checks that a sound energy record passes, and that one with damage in it fails with the expected
 * reason. A refuelled taxi is built through the session and receipt functions themselves, then
 * changed by path and handed to the checker. The checker answers with the first rule that fails,
 * so a damage has to leave the earlier rules content for its own reason to show. Two further tests
 * cover a truck and a rescue still under way.
 */
import { expect, test } from 'vitest'
import type { Career } from '../career/record'
import { checkShift } from './check-record'
import { post } from './receipts'
import { newShift, type ShiftEnergy } from './records'
import { advance, newSession, options, select, start } from './refuelling'
import { rescueSession } from './rescue'

const career = { cars: ['c1'], energy: { vehicles: { 'taxi:c1': { level: 0.2 } } } } as unknown as Career

/** A taxi that has filled up and was not yet driven on. */
function refuelled(): ShiftEnergy {
  // The number has to be that of the station below, since record, session and receipt are matched
  // by it.
  const energy = { ...newShift(career, 'taxi:c1'), seq: 1 }
  const station = {
    seq: 1,
    stationId: 'a',
    stationName: '加油站',
    stationKind: 'fuel' as const,
    level: 0.2,
    clock: 430,
  }
  const [full] = options(energy.profile, 0.2)
  const session = advance(start(select(newSession(station), energy.profile, full!)), energy.profile, 9)
  // The level is copied from the session because the checker lets the two differ by 1e-4 at most.
  return post({ ...energy, session, level: session.level }, 434)!.state
}

const merged = { kind: 'merged', venue: 'merged', count: 2 }
const pause = { wasListening: true, stationId: 'a', stationName: '加油站', reason: 'station' }
const unreadable = '补能进度无法识别'
const listening = '补能听单状态无法识别'
const receipts = '补能收据无法识别'
const counts = '补能收据次数无法识别'

/** Puts values at places of a record: "session.level". */
function damage(record: ShiftEnergy, changes: Record<string, unknown>): unknown {
  for (const [path, value] of Object.entries(changes)) {
    // The path 'receipts.0.seq' leads to the receipts, then to entry 0, and seq is set there. A
    // path of one name leaves nothing to walk, so the record itself is the owner.
    const names = path.split('.')
    const last = names.pop()!
    // biome-ignore lint/suspicious/noExplicitAny: the damage is what no type allows
    const owner = names.reduce((found: any, name) => found[name], record)
    owner[last] = value
  }
  return record
}

// The money rows show how exact a damage must be: the receipt holds 2110, so a paidMinor of 2111
// breaks the sum, while 0 paid and 2110 for rescues keeps the sum and fails only at the rescue
// rule after it.
test.each<[reason: string, changes: Record<string, unknown>]>([
  [unreadable, { version: 2 }],
  [unreadable, { key: 'taxi:constructor' }],
  [unreadable, { key: 'taxi:c2' }],
  [unreadable, { 'profile.kind': 'ev' }],
  [unreadable, { 'profile.fullCostMinor': 0.5 }],
  ['补能价格无法识别', { 'profile.priceK': 0 }],
  [unreadable, { km: -1 }],
  [unreadable, { startLevel: 1.2 }],
  [unreadable, { seq: 1.5 }],
  [unreadable, { 'warned.reserve': 1 }],
  [unreadable, { nav: 7 }],
  [listening, { manualListenHalt: null }],
  [listening, { listenPause: { ...pause, reason: '' } }],
  [listening, { listenPause: { ...pause, stationExitZ: -1 } }],
  [receipts, { receipts: {} }],
  [receipts, { 'receipts.0': null }],
  [receipts, { 'receipts.0.seq': 0 }],
  [receipts, { 'receipts.0.seq': 2 }],
  [receipts, { 'receipts.0.toLevel': 0.1 }],
  [receipts, { 'receipts.0.kind': 'well' }],
  [receipts, { 'receipts.0': { ...refuelled().receipts[0], ...merged, count: 1 } }],
  [counts, { 'receipts.0.sessions': 1 }],
  [counts, { 'receipts.0': { ...refuelled().receipts[0], ...merged, sessions: 2, rescues: 1, rescueMinor: 0 } }],
  ['补能收据与费用不一致', { paidMinor: 2111 }],
  ['救援收据与费用不一致', { paidMinor: 0, rescueMinor: 2110 }],
  [unreadable, { 'session.seq': 0 }],
  [unreadable, { 'session.fromLevel': 1.1 }],
  [unreadable, { level: 0.9 }],
  [unreadable, { 'session.minutesDone': 99 }],
  [unreadable, { 'session.venue': 'rescue' }],
  ['补能收据与进度不一致', { 'session.posted': false }],
  ['补能收据与进度不一致', { 'session.paidMinor': 5 }],
  ['补能收据与进度不一致', { 'session.phase': 'running' }],
  [unreadable, { stranded: { seq: 2, clock: 1 } }],
  [unreadable, { offAt: { clock: 1, km: 1 } }],
])('"%s" for a record with %j', (reason, changes) => {
  const energy = refuelled()
  expect(checkShift(energy)).toEqual({ ok: true })
  // The damage is written in place, so receipts and profile are copied first and their originals
  // stay as they were.
  energy.receipts = energy.receipts.map(receipt => ({ ...receipt }))
  energy.profile = { ...energy.profile }
  expect(checkShift(damage(energy, changes))).toEqual({ ok: false, reason })
})

test('no record, and the pause of a truck driver', () => {
  expect(checkShift([])).toEqual({ ok: false, reason: '补能进度缺失' })
  const truck = newShift(career, 'freight:freight_van')
  expect(checkShift(truck)).toEqual({ ok: true })
  // The pause is well formed; it fails because only a taxi may have one.
  expect(checkShift({ ...truck, listenPause: pause })).toEqual({ ok: false, reason: listening })
})

test('a rescue on its way is sound, and needs its price', () => {
  // Nothing is posted yet, so the session needs no receipt, and the stranding bears the record's
  // own number.
  const energy = { ...newShift(career, 'taxi:c1'), seq: 1, level: 0, stranded: { seq: 1, clock: 1 } }
  const session = rescueSession({ seq: 1, orderStage: 'none', clock: 1 }, energy.profile)
  expect(checkShift({ ...energy, session })).toEqual({ ok: true })
  expect(checkShift({ ...energy, session: { ...session, rescuePriceMinor: undefined } }).ok).toBe(false)
})

import { expect, test, vi } from 'vitest'
import { MSGS } from '../../family/messages/taxi-lines'
import type { Game } from '../../shell/game'
import { newGame } from '../../shell/save/defaults'
import { dayShift } from '../../sim/test-drive.fixture'
import { newWeatherState } from '../../sim/weather-state'
import { createFamilyMessages } from './messages'

/** With the least of every draw: the first message after 45 s, the next after 150. */
async function onTheRoad(data = { ...newGame(), shift: dayShift() }, lines = async () => ({ MSGS })) {
  const sim = {
    ...{ shift: data.shift, order: { stage: 'trip' }, offer: null, kingPts: 0, startKing: vi.fn() },
    weatherState: newWeatherState(),
  }
  const phone = { text: '', toast: '' }
  const game = {
    data,
    sim,
    transactions: {},
    packages: { load: lines },
    saves: { save() {} },
    sound: { play() {} },
    cockpit: {
      showFamilyMessage: (message: { text: string } | null) => (phone.text = message?.text ?? ''),
      toast: (text: string) => (phone.toast = text),
    },
  } as unknown as Game
  const messages = createFamilyMessages(game, () => 0)
  messages.resetMessages()
  /** Whether a message is on the phone after some seconds. */
  async function after(seconds: number): Promise<boolean> {
    for (let tick = 0; tick < seconds * 4; tick++) {
      await null
      messages.tickMessages(0.25)
    }
    return phone.text !== ''
  }
  return { ...messages, data, phone, after, change: (more: object) => Object.assign(sim, more) }
}

test('a message comes in its time, stays nine seconds and is found in the chat; a shift has three, reload or not', async () => {
  const { after, data, phone } = await onTheRoad()
  expect([await after(44.75), await after(0.25)]).toEqual([false, true])
  expect(data.career.fam.log[0].t).toBe(phone.text)
  expect([await after(8.75), await after(0.25), await after(149.75), await after(0.25)]).toEqual([
    true,
    false,
    false,
    true,
  ])

  const reloaded = await onTheRoad(structuredClone(data))
  await reloaded.after(2000)
  expect(reloaded.data.career.fam.log).toHaveLength(3)
})

test.each([{ order: null }, { order: { stage: 'bill' } }, { order: { stage: 'trip', chatQ: {} } }, { ending: true }])(
  'with %j it waits, four seconds at a time',
  async busy => {
    const { after, change } = await onTheRoad()
    change(busy)
    expect(await after(45)).toBe(false)
    change({ order: { stage: 'pickup' }, ending: false })
    expect([await after(3.75), await after(0.25)]).toEqual([false, true])
  },
)

test('lines that did not come are asked for again', async () => {
  const lines = vi.fn(async () => ({ MSGS })).mockRejectedValueOnce(new Error('offline'))
  const { after } = await onTheRoad(undefined, lines)
  expect([await after(45), await after(4)]).toEqual([false, true])
})

test('a storm brings it forward, an offer takes it away, and a road trip has none', async () => {
  const { after, change, hurryMessage, data } = await onTheRoad()
  hurryMessage()
  expect(await after(5)).toBe(true)
  change({ offer: {} })
  expect(await after(0.25)).toBe(false)
  change({ offer: null })
  Object.assign(data.shift, { kind: 'trip' })
  expect(await after(150)).toBe(false)
})

test.each([
  [{ kingPts: 2 }, 3, 0],
  [{ kingPts: 7 }, 8, 1],
  [{ king: {} }, 0, 0],
  [{ daily: {} }, 0, 0],
])('an answer with %j leaves %d points, and a second press adds none', async (drive, points, crowned) => {
  const { after, change, reply, phone } = await onTheRoad()
  const sim = change(drive)
  await after(45)
  reply()
  reply()
  expect([sim.kingPts, sim.startKing.mock.calls.length, phone.text]).toEqual([points, crowned, ''])
  expect(phone.toast.includes('+1')).toBe(points > 0)
})

/*
 * Plays the family's messages against a hand-made game whose phone is two strings, the message and
 * the toast. Each test picks a kind of shift, lets seconds pass in quarter steps and reads the
 * phone. Every draw is 0, so the waits are the same in each run.
 */
import { expect, test, vi } from 'vitest'
import { MSGS } from '../../family/messages/taxi-lines'
import type { Game } from '../../shell/game'
import { newGame } from '../../shell/save/defaults'
import { dayShift } from '../../sim/test-drive.fixture'
import { newWeatherState } from '../../sim/weather-state'
import { createFamilyMessages } from './messages'

/** With the least of every draw: the first message comes after 45 s. */
async function onTheRoad(kind: string, lines = async () => ({ MSGS })) {
  const data = { ...newGame(), shift: { ...dayShift(), kind } }
  const sim = { ...data, order: { stage: 'trip' }, addKingPoint() {}, weatherState: newWeatherState() }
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
  // On a taxi shift this already asks for the lines once.
  messages.resetMessages()
  /** Whether a message is on the phone after some seconds. */
  async function after(seconds: number): Promise<boolean> {
    for (let tick = 0; tick < seconds * 4; tick++) {
      // Lets a pending load settle between two ticks; without it the loop would end before the
      // lines arrive.
      await null
      messages.tickMessages(0.25)
    }
    return phone.text !== ''
  }
  return { ...messages, phone, after }
}

test('lines that did not come are asked for again; an answer takes the message from the phone, and says what it was worth', async () => {
  const lines = vi.fn(async () => ({ MSGS })).mockRejectedValueOnce(new Error('offline'))
  const { after, phone, reply } = await onTheRoad('day', lines)
  // The load at the reset is the one that fails, so 45 s bring nothing; a later one succeeds
  // within the next 4 s.
  expect([await after(45), await after(4)]).toEqual([false, true])
  reply()
  expect(phone).toEqual({ text: '', toast: '给家里回了条语音 · 家里人给你加油，王者值 +1' })
})

test('a road trip has none, and a message that was read is gone', async () => {
  const [trip, taxi] = [await onTheRoad('trip'), await onTheRoad('day')]
  // The taxi's 9 s follow on its 45, so its message is gone by second 54.
  expect([await trip.after(150), await taxi.after(45), await taxi.after(9)]).toEqual([false, true, false])
})

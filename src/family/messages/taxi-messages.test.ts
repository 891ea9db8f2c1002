import { expect, test, vi } from 'vitest'
import { newGame } from '../../shell/save/defaults'
import { topMode } from '../../sim/play/top-mode'
import type { Sim } from '../../sim/sim'
import { dayShift } from '../../sim/test-drive.fixture'
import { newWeatherState } from '../../sim/weather-state'
import { newPace } from './pace'
import { MSGS } from './taxi-lines'
import { answerHome, hearFromHome, worry } from './taxi-messages'

/** With the least of every draw: the first message after 45 s, the next after 150. */
const least = () => 0

function onTheRoad({ career, shift } = { ...newGame(), shift: dayShift() }) {
  const sim = {
    ...{ career, shift, order: { stage: 'trip' }, offer: null },
    ...{ playState: { kingPts: 0 }, addKingPoint: topMode.addKingPoint, startKing: vi.fn() },
    weatherState: newWeatherState(),
  } as unknown as Sim
  const pace = newPace(least)
  /** Whether a message is on the phone after some seconds. */
  function after(seconds: number): boolean {
    for (let tick = 0; tick < seconds * 4; tick++) hearFromHome(pace, 0.25, sim, () => MSGS, least)
    return !!pace.noti
  }
  return { sim, pace, after, change: (more: object) => Object.assign(sim, more) }
}

test('a message comes in its time, stays nine seconds and is found in the chat; a shift has three, reload or not', () => {
  const { after, pace, sim } = onTheRoad()
  expect([after(44.75), after(0.25)]).toEqual([false, true])
  expect(sim.career.fam.log[0].t).toBe(pace.noti!.t)
  expect([after(8.75), after(0.25), after(149.75), after(0.25)]).toEqual([true, false, false, true])

  const reloaded = onTheRoad(structuredClone({ ...newGame(), career: sim.career, shift: sim.shift as never }))
  reloaded.after(2000)
  expect(reloaded.sim.career.fam.log).toHaveLength(3)
})

test.each([{ order: null }, { order: { stage: 'bill' } }, { order: { stage: 'trip', chatQ: {} } }, { ending: true }])(
  'with %j it waits, four seconds at a time',
  busy => {
    const { after, change } = onTheRoad()
    change(busy)
    expect(after(45)).toBe(false)
    change({ order: { stage: 'pickup' }, ending: false })
    expect([after(3.75), after(0.25)]).toEqual([false, true])
  },
)

test.each([{ offer: {} }, { order: { stage: 'arrive' } }, { order: { stage: 'bill' } }])(
  'a storm brings it forward, and %j takes it away',
  urgent => {
    const { after, change, pace } = onTheRoad()
    worry(pace, least)
    expect(after(5)).toBe(true)
    change(urgent)
    expect(after(0.25)).toBe(false)
  },
)

test.each([
  [{ playState: { kingPts: 2 } }, 3, 0],
  [{ playState: { kingPts: 7 } }, 8, 1],
  [{ king: {} }, 0, 0],
  [{ daily: {} }, 0, 0],
])('an answer with %j leaves %d points, and a second press adds none', (drive, points, crowned) => {
  const { after, change, pace, sim } = onTheRoad()
  change(drive)
  after(45)
  expect([answerHome(pace, sim), answerHome(pace, sim)]).toEqual([points > 0, null])
  expect([sim.playState.kingPts, vi.mocked(sim.startKing).mock.calls.length]).toEqual([points, crowned])
})

/*
 * Drives a straight road under a given plan and checks what the weather does to the state and what
 * it reports. `under` collects the emitted events, and `wait` turns game minutes into seconds of
 * driving, so that notices, bolts and grip arise from the ordinary ticks. Some cases set speed,
 * thunder or the order directly to reach one rule.
 */
import { expect, it } from 'vitest'
import type { Career } from '../career/record'
import type { TaxiOrder } from '../taxi/types'
import { CLOCK_RATE } from './moment'
import type { Sim, SimOptions } from './sim'
import { brake, dayShift, drive, straightDrive } from './test-drive.fixture'
import type { WeatherPlan } from './weather-plan'

/** A drive under a sky, and what it reports. */
function under(rain: WeatherPlan, clock: number, options: Partial<SimOptions> = {}) {
  const told: unknown[][] = []
  const emit = (...event: unknown[]) => void told.push(event)
  const sim = straightDrive({ shift: dayShift({ clock, rain, end: 1e4 }), emit, ...options })
  return { sim, told }
}
/** Lets game minutes pass. */
const wait = (sim: Sim, minutes: number) => drive(sim, minutes / CLOCK_RATE, brake)

it('rain with a storm is announced, falls, flashes, eases and ends', () => {
  const { sim, told } = under({ a: 600, b: 660, sa: 620, sb: 640 }, 590)
  const bolts: number[] = []
  const seen: string[] = []
  for (let minute = 590; minute < 665; minute += 0.5) {
    wait(sim, 0.5)
    // Bolts must be looked for before `splice` empties the list. The time noted is the end of the
    // half-minute step.
    if (told.some(([type]) => type === 'bolt')) bolts.push(sim.t)
    seen.push(
      ...told.splice(0).flatMap(([type, value]) => (type === 'rain' || type === 'storm' ? `${type} ${value}` : [])),
    )
  }
  // Rain counts from half strength, at 604. The storm is announced after 610, begins at 622, is
  // over after 637.5, and the rain ends at 660.
  expect(seen).toEqual(['rain true', 'storm 1', 'storm 2', 'storm 3', 'rain false'])
  expect(bolts.length).toBeGreaterThan(1)
  for (let i = 1; i < bolts.length; i++) expect(bolts[i] - bolts[i - 1]).toBeGreaterThanOrEqual(11.9)
  expect([sim.weatherState.wet, sim.weatherState.storm, sim.weatherState.grip]).toEqual([0, 0, 1])
})

it('a drive that is taken up again in the rain goes on as it was, without a word', () => {
  const { sim, told } = under({ a: 500, b: 660 }, 600)
  // At 600 the rain is long under way, so its notices start out as `BEGUN` and are not repeated.
  expect(told.filter(([type]) => type === 'toast' || type === 'rain')).toEqual([])
  expect([sim.weatherState.wet, sim.weatherState.gloom, sim.raining(), sim.signalState.lamp]).toEqual([1, 1, true, 1])
})

it('snow is no rain: it stays, and lets fast cars slide', () => {
  const real = { career: { steerReal: true } as Career }
  const { sim, told } = under({ a: 500, b: 700, kind: 'snow' }, 600, real)
  expect([sim.weatherState.wet, sim.weatherState.storm, sim.weatherState.snow, sim.weatherState.snowCover]).toEqual([
    0, 0, 1, 1,
  ])
  expect([sim.raining(), sim.snowing(), sim.precipitating()]).toEqual([false, true, true])
  expect(sim.weatherState.gloom).toBe(0.7)
  expect(sim.weatherState.grip).toBeCloseTo(1 - 0.08, 5)
  sim.p.v = 25
  // No time passes, but the grip is worked out anew: 25 m/s is 90 km/h, where (90 - 15) / 75 = 1
  // brings the full loss of 0.27 for sliding.
  sim.wxTick(0)
  expect(sim.weatherState.grip).toBeCloseTo(1 - 0.08 - 0.27, 5)
  expect(told.every(([type]) => type !== 'rain')).toBe(true)
})

it('a storm is enough talk of rain, rain is not enough of a storm', () => {
  const { sim } = under({ a: 500, b: 700 }, 600)
  const talk = (...kinds: ('rain' | 'storm')[]) => {
    // One order is shared by all kinds of a call, so marks carry over. A storm sets the mark of
    // rain too, while rain sets only its own.
    const order = {}
    return kinds.map(kind => Boolean(sim.weatherPool(order, kind)))
  }
  expect(talk('storm', 'rain')).toEqual([true, false])
  expect(talk('rain', 'storm')).toEqual([true, true])
})

it.each([
  ['ping', 1],
  ['bear', 0],
])('thunder frightens a child once, with %s on the mirror %i times', (charm, frights) => {
  const { sim } = under({ a: 500, b: 900, sa: 520, sb: 880 }, 600, { charm })
  const order = { stage: 'trip', pax: { name: '', sex: 'male', tag: { id: 'kid' } }, cd: {}, comfort: 90, calm: 5 }
  sim.order = order as unknown as TaxiOrder
  for (let i = 0; i < 3; i++) {
    // Thunder is due at once and near enough to frighten. The three claps come a second apart,
    // within the 15 seconds of `FRIGHT_AGAIN`, so comfort falls by 3 only once, to 87.
    Object.assign(sim.weatherState, { boom: { t: sim.t, near: 0.6 } })
    drive(sim, 1, brake)
  }
  expect(order.comfort).toBe(90 - 3 * frights)
})
